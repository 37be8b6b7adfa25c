/** What the layout calls of the modules around it. */
import { use, withModule, type ModuleId, type Modules } from '../../../modules.ts'
import type { MainEventController } from '../../controller/mainEventController.ts'

export const eventCoordinator = (): MainEventController => use('zod.controller.mainEventController')

/** Calls an operation of a presenter, which is loaded for it. */
export function callPresenter<Id extends ModuleId>(id: Id, operation: keyof Modules[Id]): void {
  withModule(id, (presenter) => (presenter[operation] as () => void)())
}
