import { use } from '../../modules.ts'
import { reservePortalWindow } from '../controller/calculationController/portal.ts'

export const zavodiDudezDialog = {
  /** The server makes the portal's address from the positions, so they are saved first. */
  showZavodiDudezDialog(): void {
    zavInstance.zavodiDudezClicked = true
    reservePortalWindow()
    void use('zod.controller.calculationController').invokeSaveAndRecalculate(true, true, undefined, {
      enforceSubmit: true,
    })
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.zavodiDudezDialog': typeof zavodiDudezDialog
  }
}
