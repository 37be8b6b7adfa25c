import { mayLeaveOutDamage } from '../calculation/waitingDamage.ts'
import { mayLeaveOutEntries } from '../case/keptPages.ts'
import type { Services } from '../services.ts'

/** Whether documents may be made or sent although this device has something that the server lacks. `areMade`: see `mayLeaveOutDamage`. */
export const mayLeaveOut = async (services: Services, caseId: string, areMade?: boolean): Promise<boolean> =>
  (await mayLeaveOutEntries(services, caseId)) && mayLeaveOutDamage(services, caseId, areMade)
