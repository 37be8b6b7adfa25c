/*
 * Runs the dashboard and its case overview together against a test server, without mounting a
 * page. Each test gets a fresh app; openDashboard starts the dashboard, takes its first widget and
 * opens that widget's first tab. From there the tests search, filter, page and open cases, then
 * compare the list with the requests that the server received. Server failures and delays are
 * arranged through app.control, mostly just before the request they are meant for.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { entryKey, writeEntry } from '../fields/keptEntries.ts'
import type { UserWidget } from '../session/userWidgetService.ts'
import { createTestDashboard, type TestDashboard } from './testing/testDashboard.ts'
import { useCaseOverview } from './useCaseOverview.ts'
import { useDashboard } from './useDashboard.ts'

let app: TestDashboard
beforeEach(async () => void (app = await createTestDashboard()))
afterEach(() => app.close())

async function openDashboard() {
  // Composables run through app.run, so that they belong to the app that afterEach closes.
  const dashboard = app.run(() => useDashboard(app.needs))
  dashboard.start()
  await vi.waitUntil(() => dashboard.page.widgets)
  const widget = dashboard.page.widgets![0]!
  const overview = app.run(() => useCaseOverview(widget, dashboard, app.needs))
  await overview.openFirstTab()
  const numbers = () => overview.list.tableData.map((row) => row.case_no)
  /** Waits for what an event set going. */
  const settled = () => vi.waitUntil(() => !overview.list.isLoading)
  return { dashboard, overview, widget, numbers, settled }
}
/**
 * Undefined as long as the list has asked for nothing.
 */
const lastQuery = () => app.control.received('overviewTableData').at(-1)?.query

test('cases are found by tags, and the searches are remembered', async () => {
  const { dashboard, overview, widget, numbers, settled } = await openDashboard()
  expect(numbers()).toHaveLength(10)

  const [city, ...others] = await dashboard.getSearchSuggestions('ham')
  expect([city, others]).toMatchObject([{ column: 'vehicle_owner_city', text: 'ham', count: 7 }, []])
  // The second tag is wrapped in invisible direction marks, as copied text can be. toTag removes
  // them, which is why the query below contains plain lumo.
  const tags = [city!, dashboard.toTag('\u202Alumo\u202C')]
  dashboard.searchTerms[widget.id] = tags
  // One tag counts 7 cases and the other has no count, so neither starts a search. The single
  // request is the one from opening the dashboard.
  for (const tag of tags) dashboard.onAddSearchTerm(tag, widget.id)
  expect(app.control.received('overviewTableData')).toHaveLength(1)
  expect(overview.isSearchWaiting.value).toBe(true)

  dashboard.doSearch(widget.id)
  await settled()
  expect(overview.isSearchWaiting.value).toBe(false)
  // A tag with a column is sent as column:text and one without as its bare text, joined by a
  // comma. Both have to fit, which leaves one case.
  expect([lastQuery()?.search, numbers()]).toEqual(['vehicle_owner_city:ham,lumo', ['HH-4090']])
  expect(dashboard.page.searchHistory).toMatchObject([[{ column: 'vehicle_owner_city' }, { text: 'lumo' }]])

  dashboard.clearSearch(widget.id)
  await settled()
  expect(numbers()).toHaveLength(10)
  // Without a widget id there is no field to fill, so the call does nothing.
  dashboard.onAddSearchTermFromHistory(dashboard.page.searchHistory[0]!)
  expect(dashboard.isShowingSearchResults(widget.id)).toBe(false)
  dashboard.onAddSearchTermFromHistory(dashboard.page.searchHistory[0]!, { widgetId: widget.id })
  await settled()
  expect(numbers()).toEqual(['HH-4090'])
})

test('a suggestion for a single case searches at once', async () => {
  const { dashboard, widget, numbers, settled } = await openDashboard()
  // The typed hyphen is the non-breaking one; it is turned into a plain one before the server is
  // asked.
  const [plate] = await dashboard.getSearchSuggestions('HH\u2011KW')
  // The tag goes into the field first, because the search event carries only the widget's id and
  // not the tag.
  dashboard.searchTerms[widget.id] = [plate!]
  // The suggestion counts exactly one case, so adding it is enough and doSearch isn't called here.
  dashboard.onAddSearchTerm(plate!, widget.id)
  await settled()
  expect(numbers()).toEqual(['HH-4102'])
})

// Choosing a state while the history is open leads back to the online tab. The filter survives
// opening the tab again, and choosing the same state a second time sends an empty filter.
test('a state filters every later load, until it is chosen again', async () => {
  const { dashboard, overview, widget, numbers, settled } = await openDashboard()
  await overview.openTab('history')
  dashboard.toggleFilterState('SENT', widget.id)
  await settled()
  expect(overview.list.tab).toBe('online')
  expect([numbers(), dashboard.getFilterAsText(widget.id)]).toEqual([['HB-2083', 'HH-4090'], ' - Report sent'])
  await overview.openTab('online')
  expect(lastQuery()?.filter).toBe('SENT')
  dashboard.toggleFilterState('SENT', widget.id)
  await settled()
  expect([lastQuery()?.filter, numbers().length, dashboard.getFilterAsText(widget.id)]).toEqual(['', 10, ''])
})

test("the title names the widget's own state whenever its cases are listed", async () => {
  const { userWidgetService } = app.needs
  const [own] = await userWidgetService.get()
  // Saved before the dashboard opens, so the very first load is already filtered by it.
  await userWidgetService.saveSettings(own!.id, { ...own!.settings, filters: { STATUS: 'SENT' } })
  const { dashboard, widget, numbers, settled } = await openDashboard()
  const title = () => dashboard.getFilterAsText(widget.id)
  expect([numbers(), title()]).toEqual([['HB-2083', 'HH-4090'], ' - Report sent'])
  // ALL lifts the widget's own filter for now. Choosing it again ends that choice, and the saved
  // state applies once more.
  for (const expected of [' - All', ' - Report sent']) {
    dashboard.toggleFilterState('ALL', widget.id)
    await settled()
    // The title may contain the bare translation key, which counts as the word here.
    expect(title().replace('global.case.caseState.ALL', 'All')).toBe(expected)
  }
  expect(numbers()).toEqual(['HB-2083', 'HH-4090'])
})

test('only the newest request fills the list', async () => {
  const { dashboard, widget, numbers, settled } = await openDashboard()
  app.control.disturb('overviewTableData', { kind: 'delay', milliseconds: 150 })
  dashboard.toggleFilterState('CLOSED', widget.id)
  // The first request has to be on its way before the second choice; otherwise there would be no
  // late answer to ignore.
  await vi.waitUntil(() => lastQuery()?.filter === 'CLOSED')
  dashboard.toggleFilterState('SENT', widget.id)
  await settled()
  // Waits beyond the delay of 150 milliseconds, so that the outdated answer has had its chance to
  // overwrite the list.
  await new Promise((resolve) => setTimeout(resolve, 200))
  expect([numbers(), app.needs.state.loading]).toEqual([['HB-2083', 'HH-4090'], false])
})

test('widgets appear although history and states cannot be had', async () => {
  for (const resource of ['overviewTableHistory', 'caseStates'])
    app.control.disturb(resource, { kind: 'fail', status: 500 })
  const { numbers } = await openDashboard()
  expect(numbers()).toHaveLength(10)
})

test('a failed list says so and offers nothing to page through', async () => {
  // A failed load writes a warning, which would only clutter the test output.
  vi.spyOn(console, 'warn').mockReturnValue()
  const { overview } = await openDashboard()
  app.control.disturb('overviewTableData', { kind: 'fail', status: 500 })
  await overview.openTab('online')
  // Opening a tab clears the old rows first, so after a failure the list is empty and has no
  // button for more.
  expect(overview.list).toMatchObject({ hasFailed: true, tableData: [], enableShowMore: false })
  expect(app.needs.state.loading).toBe(false)
})

test('when no more rows come, the old ones stay with their buttons, and the next try asks for the same', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const { overview, numbers } = await openDashboard()
  app.control.disturb('overviewTableData', { kind: 'fail', status: 500 })
  await overview.showMore()
  // The limit of the failed try is kept, to show that the next one doesn't count up from it.
  const limit = lastQuery()?.limit
  expect([numbers().length, overview.list]).toMatchObject([
    10,
    { hasFailed: true, enableShowMore: true, enableShowLess: true },
  ])
  await overview.showMore()
  // The second try succeeds and brings all 12 cases.
  expect([numbers().length, overview.list.hasFailed, lastQuery()?.limit]).toEqual([12, false, limit])
})

test.each([
  ['a connection', () => void (app.needs.state.online = false)],
  ['an answer', () => app.control.disturb('userWidgets', { kind: 'break' })],
])('without %s the stored widgets lead to the cases on the device', async (_, lose) => {
  const { needs, user } = app
  lose()
  needs.caseOffline.getGeneral.mockReturnValue([{ id: 'w', name: 'case.overview' }] satisfies UserWidget[])
  const { overview, dashboard, widget } = await openDashboard()
  expect(overview.list).toMatchObject({ tab: 'offline', offlineData: [{ id: 'kept' }] })
  expect(app.control.received('overviewTableData')).toHaveLength(0)

  // Who may not keep cases on the device has no such tab; the one in its place is another.
  user.allowOffline = false
  const other = app.run(() => useCaseOverview(widget, dashboard, needs))
  await other.openFirstTab()
  expect([other.list.tab, other.list.tableData]).toEqual(['online', []])
  // Nothing opens the tab again here: the list has to fill by itself once the app is online.
  needs.state.online = true
  await vi.waitUntil(() => other.list.tableData.length === 10)
})

test('a case that is gone leaves the list; one dropped from the device is listed no longer', async () => {
  const { overview, numbers } = await openDashboard()
  const { needs } = app
  const [row] = overview.list.tableData
  // Rejected with a bare string, which viewCase has to recognise as well as an Error.
  needs.caseService.pingExistenceAndViewCase.mockRejectedValueOnce('case.not.found')
  await overview.viewCase(row!.id)
  expect([numbers().includes(row!.case_no), needs.messageService.error.mock.calls]).toEqual([false, []])
  // The server has 12 cases, and the removed row is taken off the total too.
  expect(overview.list.total).toBe(11)

  await overview.openTab('offline')
  // The device has to be empty before the deletion, because the list is read anew as soon as the
  // removal has succeeded.
  needs.overviewWidgetOffline.getWidgetCaseData.mockReturnValue([])
  await overview.dropOfflineCase('kept')
  await nextTick()
  expect([needs.caseAnywhere.remove.mock.calls, overview.list.offlineData]).toEqual([[['kept']], []])
})

test('who deletes a case from the device reads what is lost, and what is not', async () => {
  const { overview } = await openDashboard()
  const { caseAnywhere, messageService, storage } = app.needs
  const keysShown = async (): Promise<string[]> => {
    await overview.dropOfflineCase('7')
    const [{ text }] = messageService.confirmDelete.mock.lastCall as unknown as [{ text: string }]
    // Picks from the question what follows each dropOfflineCase key: nothing for the plain loss,
    // .inPart or .entries for the others. The closing sentence has another key and isn't matched.
    return text.match(/(?<=dropOfflineCase)[.]?\w*/g)!
  }
  expect(await keysShown()).toEqual([''])
  caseAnywhere.isSentInPart.mockReturnValue(true)
  const draft = { value: 'x', text: 'x', replaces: '', at: 0 }
  const stored = storage.getStorage()
  const leaveEntry = (caseId: string) =>
    writeEntry(stored, entryKey(stored, `/inner/case/view/${caseId}`, '|a'), { label: 'a', draft, unanswered: [] })
  // An entry for case 77 must not count for case 7, although the id begins the same.
  leaveEntry('77')
  expect(await keysShown()).toEqual(['.inPart'])
  leaveEntry('7')
  expect(await keysShown()).toEqual(['.inPart', '.entries'])
})

test('while a case is being opened, no other one is', async () => {
  const { state, caseService } = app.needs
  const { viewCase } = (await openDashboard()).overview
  // The first opening hangs on this promise until the test resolves it.
  const answer = Promise.withResolvers<void>()
  caseService.pingExistenceAndViewCase.mockReturnValueOnce(answer.promise)
  const opening = viewCase('1')
  // Returns at once without asking the service, so it can be awaited while the first is still
  // pending.
  await viewCase('2')
  expect([caseService.pingExistenceAndViewCase.mock.calls, state.loading]).toEqual([[['1']], true])
  answer.resolve()
  await opening
  await viewCase('2')
  expect([caseService.pingExistenceAndViewCase.mock.calls.length, state.loading]).toEqual([2, false])
})

// More is offered up to and including equality, so 10 rows of 10 cases still have the button and
// 10 of 9 don't. Five rows are too few to reduce and 50 too many to extend. With 5 cases, showing
// fewer than 10 rows would change nothing worth a button.
test.each([
  // Shown rows, cases on the server: more, fewer
  [10, 12, true, true],
  [10, 10, true, true],
  [10, 9, false, true],
  [10, 5, false, false],
  [5, 100, true, false],
  [50, 100, false, true],
])('%i rows of %i cases', async (linesPerPage, row_count, more, less) => {
  const overviewTable = {
    ...app.needs.overviewTable,
    // Only row_count matters for the buttons, so the answer can do without rows. The height
    // follows linesPerPage and not the rows received: 5 lines give 5 * 62 + 1, so 311px.
    getTableData: async () => ({ row_count, columns: [], rows: [] }),
  }
  const dashboard = app.run(() => useDashboard(app.needs))
  const widget = { id: 'w', name: 'case.overview', settings: { linesPerPage } }
  const { list, getTableData } = app.run(() => useCaseOverview(widget, dashboard, { ...app.needs, overviewTable }))
  await getTableData()
  expect([list.enableShowMore, list.enableShowLess, list.tableHeight]).toEqual([
    more,
    less,
    `${linesPerPage * 62 + 1}px`,
  ])
})
