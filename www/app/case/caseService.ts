import { shallowReactive } from 'vue'
import { caseConstants } from './caseService/constants.ts'
import { caseFormatting } from './caseService/format.ts'
import { caseLock, unknownLock } from './caseService/lock.ts'
import { caseNavigation } from './caseService/navigation.ts'
import { caseRequests } from './caseService/requests.ts'
import { caseStateControl } from './caseService/states.ts'
import type { CaseService, CaseServiceNeeds } from './caseService/types.ts'
import { caseVehicleRequests } from './caseService/vehicle.ts'
import { vinCheck } from './caseService/vin.ts'

/** The app's access to cases. Its parts call each other through the whole, and so reach the twin of a case on the device, too. */
export function createCaseService(needs: CaseServiceNeeds): CaseService {
  const service = shallowReactive({} as CaseService)
  Object.assign(service, {
    ...unknownLock(),
    ...caseRequests(service, needs),
    ...caseVehicleRequests(needs),
    ...caseConstants(needs),
    ...caseFormatting(service, needs),
    ...caseLock(service, needs),
    ...caseStateControl(service, needs),
    ...caseNavigation(service, needs),
    ...vinCheck,
  } satisfies CaseService)
  return service
}
