import type { OpenDialog } from '../dialogs/messageService.ts'
import type { CommissionedAnswer } from './commissionedVehiclesService.ts'

export const vehicleDialogs = (open: OpenDialog) => ({
  /** Lists the other cases that a check found. */
  async commissionedVehicles(answer: CommissionedAnswer): Promise<void> {
    await open(import('./CommissionedVehiclesDialog.vue'), { answer })
  },
})
