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

/**
 * The app's access to cases. Its parts call each other through the whole; `route` may put something between, such as the switch to
 * the cases that are kept on the device.
 */
export function createCaseService(
  needs: CaseServiceNeeds,
  route: (service: CaseService) => CaseService = (service) => service,
): CaseService {
  const members = shallowReactive({} as CaseService)
  const service = route(members)
  Object.assign(members, {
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
