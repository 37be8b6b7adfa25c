/*
 * Builds the valuation page for tests against a test office whose store the test can change and
 * inspect. The case is prepared in that store before sign-in and navigation, so the page finds it
 * in that state when it loads. The returned handles show the page, the stored case, the dialogs
 * and the requests that the server received.
 */
import { vi } from 'vitest'
import { sampleCaseId } from '../../../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../../../server/samples/caseRecord.ts'
import { readyToValue } from '../../../../../server/valuation/testing/readyToValue.ts'
import { usePageData } from '../../../shell/navigation.ts'
import { openOffice } from '../../../testing/office.ts'
import { withVehicle } from '../../../vehicle/services.ts'
import type { TiresData } from '../../../vehicle/tyres/types.ts'
import { withValuation } from '../../services.ts'
import { createValuationPage } from '../createValuationPage.ts'
import type { ValuationPageValues } from '../valuationPage.ts'

interface Opening {
  /**
   * Number of the sample case to open.
   */
  sample?: number
  /** Changes the case on the server, which lacks nothing before. */
  prepare?: (record: CaseRecord, sampleCase: (sample: number) => CaseRecord) => unknown
  /**
   * What the frame answers when the page asks it to save the entries.
   */
  areEntriesSaved?: boolean
}

/**
 * Checks every 5 ms and gives the first truthy result; after 15 seconds it rejects.
 */
export const until = <Value>(condition: () => Value) => vi.waitUntil(condition, { timeout: 15_000, interval: 5 })

/** The valuation tab of a sample case without its screen, once it has started or asks something. */
export async function openValuationPage({ sample = 1, prepare = () => {}, areEntriesSaved = true }: Opening = {}) {
  const office = await openOffice()
  const caseId = sampleCaseId(sample)
  const cases = office.world.store.collection<CaseRecord>('case')
  // The valuation is emptied and the case completed before `prepare` runs, so a test can take away
  // just the entry it is about.
  cases.update(caseId, (record) => {
    record.result.valuation = {}
    return prepare(readyToValue(record), (other) => cases.get(sampleCaseId(other))!)
  })
  const app = await office.signIn()
  const services = withValuation(withVehicle(app.services))
  await services.navigation.go('inner.case-edit-valuation', { caseId })
  const frame = {
    entered: services.caseService.enterCase(caseId),
    saveEntries: async () => areEntriesSaved,
    findInvalidEntry: () => undefined,
    leadTo: vi.fn<(key: string) => Promise<void>>(async () => {}),
  }
  const page = app.run(() => createValuationPage(services, usePageData<ValuationPageValues>(), frame))
  const stored = () => cases.get(caseId)!
  // The page gets its tyres from the store here. Each call reads the case afresh, so a test that
  // changes the stored axles sees them at the next call.
  Object.assign(page.tiresAPI, {
    dataLoaded: true,
    getTiresData: () => stored().vehicle_data.vehicle_axle as TiresData,
  })

  // Nothing is awaited between creating the page and this line, so updates that begin later are
  // recorded.
  const updates = vi.spyOn(page, 'updateEquipment')
  /** No update of the equipment is under way. */
  const settled = () => until(() => updates.mock.settledResults.at(-1)?.type === 'fulfilled')
  // A start that asks something may not finish its update until the dialog is answered, so an open
  // dialog ends the wait too.
  await until(() => app.dialogs.shown.length > 0 || updates.mock.settledResults[0]?.type === 'fulfilled')
  return {
    ...office,
    dialogs: app.dialogs,
    leadTo: frame.leadTo,
    services,
    page,
    stored,
    settled,
    patches: () => office.control.received('caseValuation', 'PATCH').map(({ body }) => body),
    // A run is a GET with `valuate` in its query; plain reads are left out.
    runs: () => office.control.received('caseValuation', 'GET').filter(({ query }) => query.valuate),
  }
}
