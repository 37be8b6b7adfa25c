import { reactive } from 'vue'
import { readPath } from '../../entities/paths.ts'
import type { Navigation } from '../../shell/navigation.ts'
import { withOfflineTwin, type RoutedService } from '../../shell/offlineRouting.ts'
import type { CaseOffline } from '../store/caseOffline.ts'
import { isHolder } from '../store/merging.ts'

interface RoutingNeeds {
  caseOffline: CaseOffline
  navigation: Pick<Navigation, 'wantedCaseId'>
}

/** Their arguments name no case, so they go by the page. All others go by their own case, whichever page is open by now. */
const withoutCase = new Set([
  ...['list', 'view', 'getAll', 'comboList', 'retrieveClassificationGroups', 'retrieveClassificationGroupsPhantom'],
  ...['getLipkoTires', 'getLipkoTireManufacturers', 'getLipkoTireDimensions'],
])

/** Gives the function that joins a service to its twin. */
export function twinRouting({ caseOffline, navigation }: RoutingNeeds) {
  function isStored([first]: unknown[], operation: string): boolean {
    const caseId = withoutCase.has(operation) ? navigation.wantedCaseId : (readPath(first, 'id') ?? first)
    return typeof caseId === 'string' && caseOffline.toOffline(caseId)
  }

  /** A field lets go of what was typed when its save is answered, so the answer waits until the device has the edit. */
  async function answer(work: () => unknown): Promise<unknown> {
    const before = caseOffline.revision
    const pending = work()
    const hasWritten = caseOffline.revision !== before
    const result = await pending
    if (hasWritten) await caseOffline.save()
    return isHolder(result) ? reactive(result) : result
  }

  return <Service extends object>(name: RoutedService, service: Service, twin: object): Service =>
    withOfflineTwin(name, service, twin, isStored, answer)
}
