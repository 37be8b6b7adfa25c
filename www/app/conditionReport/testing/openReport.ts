/*
 * Sets up a condition report for tests: an office with its server, a signed-in app and the
 * report's tab, but no rendered screen. The order matters. The case and the client are changed in
 * the store before signing in, the report is started before the tab is built, and the tab has
 * finished loading before the caller gets it. What is returned lets a test act through the page or
 * its services, and then compare with what the server has stored or received.
 */
import { expect, vi } from 'vitest'
import { reportsIn } from '../../../../server/conditionReport/report.ts'
import { readPdf } from '../../../../server/pdf/testing/readPdf.ts'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import type { ServerClient } from '../../../../server/samples/users.ts'
import { usePageData } from '../../shell/navigation.ts'
import type { PatchOperation } from '../../shell/types.ts'
import { openOffice } from '../../testing/office.ts'
import { withConditionReport } from '../services.ts'
import type { ReportPageValues } from '../tab/reading.ts'
import { positionsOf } from '../tab/reportPage.ts'
import { useReportTab } from '../tab/reportTab.ts'

/**
 * Everything may be left out; openReport then starts a trade-in report on an unchanged case, for a
 * client without the partner variant, with all entries saved.
 */
interface Opening {
  /** The report is started from it before the page opens; null for none. */
  scheme?: 'lease-return' | 'trade-in' | null
  /** Changes the case on the server first. */
  prepare?: (record: CaseRecord) => unknown
  /**
   * Picks the client's product variant; left out, it counts as false.
   */
  isExpertPlusPartner?: boolean
  /**
   * What the tab hears when it asks whether its fields are saved. With false a test can play a
   * save that did not succeed.
   */
  areEntriesSaved?: boolean
}

/** The condition report of the first sample case, without its screen. */
export async function openReport({
  scheme = 'trade-in',
  prepare = () => {},
  isExpertPlusPartner,
  areEntriesSaved = true,
}: Opening = {}) {
  const office = await openOffice()
  const { store } = office.world
  const caseId = sampleCaseId(1)
  const cases = store.collection<CaseRecord>('case')
  // Has to come before the case is entered below, so that the app reads it as prepared.
  cases.update(caseId, prepare)
  store.collection<ServerClient>('client').update('nordlicht', (client) => {
    // Replaces the whole list, so the client has exactly one variant, whatever the sample data
    // gave it.
    client.productVariants = [isExpertPlusPartner ? 'corvane.expertPlusPartner' : 'corvane.expert']
  })
  const app = await office.signIn()
  const services = withConditionReport(app.services)
  const service = services.stateAssessmentService
  await services.navigation.go('inner.case-edit-state-assessment-data', { caseId })
  // The promise is kept as well as awaited, because the tab takes it as part of its surroundings.
  const entered = services.caseService.enterCase(caseId)
  await entered
  // Null leaves the case without a report. Leaving scheme out does not: the default then starts a
  // trade-in report.
  if (scheme) await service.startCaseStateAssessment(caseId, { schema_id: scheme })

  // The spy lets the real method run and merely records its calls. It is set before the first
  // visit, so that visit can find the promise of the call.
  const lookForBodyShops = vi.spyOn(services.caseCalculationSharedService, 'checkBodyShopInformationAvailable')
  /** The page as it is built anew on each visit. */
  async function visit() {
    const surroundings = { entered, areEntriesSaved: async () => areEntriesSaved }
    // Read anew on each visit. Clearing conditionReport after the spread keeps a report in the
    // page data from being handed to the new tab.
    const values = () => ({ ...usePageData<ReportPageValues>(), conditionReport: undefined })
    const visited = app.run(() => useReportTab(services, values(), surroundings))
    await visited.init()
    // Waits for the latest look for body shops, so that it does not finish in the middle of a
    // test. If there has been no call yet, there is nothing to wait for.
    await lookForBodyShops.mock.results.at(-1)?.value
    return visited
  }
  const tab = await visit()

  function position(title: string) {
    // Searches the page of the first visit, even after visit has been called again. Of several
    // positions with the same title, the first is taken.
    const found = positionsOf(tab.page).find(({ data }) => data.title === title)
    // Fails with the title as its message, which says more than an error on an undefined position
    // later on.
    expect(found, title).toBeDefined()
    return found!
  }

  // tab and page belong to the first visit. A test that calls visit again has to use the tab it
  // returns to see the page built anew.
  return {
    ...office,
    dialogs: app.dialogs,
    run: app.run,
    services,
    service,
    caseId,
    tab,
    page: tab.page,
    visit,
    position,
    // This and the next two are functions, so that a test reads the state at the time of the call
    // and not that of the opening.
    storedCase: () => cases.get(caseId)!,
    stored: () => reportsIn(store).get(caseId),
    patches: (resource = 'caseStateAssessment') =>
      office.control.received(resource, 'PATCH').map(({ body }) => body as PatchOperation[]),
    /** Stores members of a position behind the page's back. */
    async edit(title: string, members: Record<string, unknown>) {
      // Makes one replace operation per member: { comment: 'x' } becomes a replace of the path
      // comment with the value x.
      const operations = Object.entries(members).map(([path, value]) => ({ op: 'replace' as const, path, value }))
      // Goes straight to the service and returns the server's answer, without passing through the
      // tab's own handling of an edit.
      return (await service.patchCaseStateAssessmentItem(caseId, position(title).data.id, operations)).data!
    },
    async textOf(link: string | null | undefined): Promise<string> {
      const file = await services.server.getFile(link!)
      // Pages are joined and each run of white space becomes one space, so a test can look for a
      // sentence that the PDF breaks over lines or pages.
      return (await readPdf(await file.arrayBuffer())).join('\n').replaceAll(/\s+/g, ' ')
    },
  }
}
