/*
 * Gives a test an app whose store already holds a case, without going through the download. The
 * case and its additional answers are fetched through the app's services, changed as the test
 * wishes, added to `caseOffline` and saved.
 */
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import { readPath } from '../../entities/paths.ts'
import { Config } from '../../shell/config.ts'
import { openOffice } from '../../testing/office.ts'
import { askService } from '../store/askService.ts'
import type { OfflineCase } from '../store/types.ts'

/** Anna's app with a sample case put straight into its store. `stored` reads the case as the device's file has it. */
export async function withStoredCase(change: (record: OfflineCase) => void = () => {}) {
  const office = await openOffice()
  const app = await office.signIn()
  const { services, offlineDevice } = app
  const caseId = sampleCaseId(1)
  const { casedata } = await services.caseService.get(caseId, { offline: true, additional_sections: 'pages' })
  for (const resource of Config.offlineResources.minions) {
    // `dataSource` is the path to the part of the answer that is kept, stored under the resource's
    // key.
    const answer = await askService(services, resource, caseId)
    services.caseOffline.addCaseMinion(caseId, resource.key, readPath(answer, resource.dataSource!))
  }
  const record = { ...casedata, mediaFiles: { PHOTO: [] } } as OfflineCase
  // Comes after the defaults and before the save, so a test can replace `mediaFiles` too, and the
  // file holds its changes.
  change(record)
  services.caseOffline.addCase(record)
  await services.caseOffline.save()

  function stored<Value = unknown>(path: string): Value {
    // Takes the first folder of the device, so it suits a device with one owner. It reads at each
    // call, and later changes show only once they are saved.
    const [folder] = offlineDevice.records.folders.keys()
    return readPath(offlineDevice.records.json(folder!, `cases.${caseId}`), path) as Value
  }
  return { ...office, ...app, caseId, stored }
}
