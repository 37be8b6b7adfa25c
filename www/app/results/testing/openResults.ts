/*
 * Runs the logic of the results page on a sample case for tests, without rendering a component.
 * The case is prepared in the server's store before sign-in; then the route is opened, the case
 * entered and the tab built from the values that the route fetched. The result is handed out only
 * when the metadata of the rental car documents has been asked for and the work of `leaveBehind`
 * has ended.
 */
import { vi } from 'vitest'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { usePageData } from '../../shell/navigation.ts'
import { openOffice } from '../../testing/office.ts'
import type { DeviceOptions } from '../../testing/platform.ts'
import { withResults, type ResultsServices } from '../services.ts'
import { useResultsTab, type ResultsPageValues } from '../tab/resultsTab.ts'

interface Opening {
  sample?: number
  /** Changes the case on the server first. */
  prepare?: (record: CaseRecord) => unknown
  device?: DeviceOptions
  areEntriesSaved?: boolean
  /** Begins what is still running when the page has read its case. */
  leaveBehind?: (services: ResultsServices, record: CaseRecord) => Promise<unknown>
}

/** The results page of a sample case, without its screen. */
export async function openResults({
  sample = 1,
  prepare = () => {},
  device,
  areEntriesSaved = true,
  leaveBehind,
}: Opening = {}) {
  const office = await openOffice()
  const caseId = sampleCaseId(sample)
  const cases = office.world.store.collection<CaseRecord>('case')
  cases.update(caseId, prepare)
  const app = await office.signIn(undefined, device)
  const services = withResults(app.services)
  await services.navigation.go('inner.case-edit-results-data', { caseId })
  await services.caseService.enterCase(caseId)
  // Begun before the tab is built but awaited after it, so that this work overlaps the opening of
  // the page.
  const leftBehind = leaveBehind?.(services, cases.get(caseId)!)
  const tab = app.run(() =>
    useResultsTab(
      services,
      usePageData<ResultsPageValues>(),
      async () => areEntriesSaved,
      (calculation) => services.outdatedAmounts.doubtsAbout(calculation),
    ),
  )
  // Fails the test if the request has not come within 15 seconds.
  await vi.waitUntil(() => office.control.received('rentalCarDocumentMeta').length, { timeout: 15_000, interval: 5 })
  await leftBehind
  return {
    ...office,
    dialogs: app.dialogs,
    services,
    caseId,
    tab,
    // Reads the store at each call, so a test sees the state after its latest step.
    stored: () => cases.get(caseId)!.result as CaseRecord['result'] & Record<string, unknown>,
    patches: () => office.control.received('casePatch').map(({ body }) => body as object[]),
  }
}
