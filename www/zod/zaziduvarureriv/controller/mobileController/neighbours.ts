/** The modules around the offline controller, which are loaded once a contract is open. */
import { use, type Modules } from '../../../modules.ts'

export const coordinator = (): Modules['zod.controller.mainEventController'] =>
  use('zod.controller.mainEventController')
export const calculation = (): Modules['zod.controller.calculationController'] =>
  use('zod.controller.calculationController')
export const positions = (): Modules['zod.controller.positionsController'] => use('zod.controller.positionsController')
export const dialogHelper = (): Modules['zod.util.dialogHelper'] => use('zod.util.dialogHelper')
