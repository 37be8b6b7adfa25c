import type { OpenDialog } from '../dialogs/messageService.ts'
import type { CommissionedAnswer } from './commissionedVehiclesService.ts'

export const vehicleDialogs = (open: OpenDialog) => ({
  /** Lists the other cases that a check found. `copyTo` is the case that may take over the vehicle of one. */
  async commissionedVehicles(answer: CommissionedAnswer, copyTo?: string): Promise<void> {
    await open(import('./CommissionedVehiclesDialog.vue'), { answer, copyTo })
  },
})
