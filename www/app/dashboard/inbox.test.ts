/*
 * Runs the inbox tab against a test server that starts with three orders, and follows them as they
 * are imported, forwarded, declined or taken by somebody else. Disturbances make a chosen request
 * fail, and broadcasts stand for the server's push events. The tests compare the rows shown, the
 * orders marked as importing or imported, and the messages given. The last test checks the
 * building of columns and rows without a server.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { inboxColumns, inboxRow, summaryOf } from './inboxRows.ts'
import { keptAnswer } from './keptAnswers.ts'
import { createTestDashboard, type TestDashboard } from './testing/testDashboard.ts'
import { useInbox } from './useInbox.ts'

let app: TestDashboard
beforeEach(async () => void (app = await createTestDashboard()))
afterEach(() => app.close())

const overview = { id: 'cases', name: 'case.overview', subWidgets: [{ id: 'inbox', name: 'inbox.overview' }] }
async function openInbox() {
  const tab = app.run(() => useInbox(overview, app.needs))
  await tab.load()
  // A function, since the rows change with each loading and have to be read afresh.
  return { ...tab, plates: () => tab.inbox.tableData.map((row) => row.plate_number) }
}

test('an order becomes a case; it is marked until the server has said so', async () => {
  const counts: unknown[] = []
  app.needs.events.on('dashboard.widgets.caseOverview.init', ({ count }) => counts.push(count))
  const { inbox, importing, importCase, plates } = await openInbox()
  const order = inbox.tableData[0]!
  await importCase(order.__id)
  // The request has been answered, yet the mark stays: only the push event tells that the case
  // exists.
  expect(importing[order.__id]).toBe(true)
  app.needs.events.broadcast('socket:inboxEntryAccepted', { message: 'success', data: { id: order.__id } })
  await vi.waitUntil(() => inbox.tableData.length === 2)
  // The event clears the mark and reloads the list, so the count reported to the widget goes from
  // three to two.
  expect([importing, plates(), counts]).toEqual([{}, ['WL-NP 12', 'PI-LO 404'], [3, 2]])
  expect(inbox.imported).toEqual([order])

  // The new case is searched by the plate of the order, which shows that the order's data went
  // into it.
  const { rows } = await app.needs.overviewTable.getTableData({
    columns: 'case_no,claim_number',
    search: 'HH-MS 821',
  })
  expect(rows).toMatchObject([{ values: ['HH-4104', 'HS-26-118377'] }])
  // Whom to ring, and when, is known in the case, too.
  const { id } = rows[0]!
  expect(await app.needs.server.get('caseParticipants', { id })).toMatchObject({
    participants: [{ type: ['CU'], name1: 'Marlene Struck' }, { type: ['IN'] }],
  })
  expect(await app.needs.server.get('vehicleNotes', { vehicleId: id })).toMatchObject({
    data: [{ note: expect.stringContaining('bitte vorher anrufen') as string }],
  })
})

test('new orders appear by themselves, and so do those that came while the connection was gone', async () => {
  // Only intervals are faked: the minute between two refreshes can be skipped, while timeouts
  // still run in real time.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  // Loading while offline shows no rows; coming back online is enough to fetch them, without
  // another call to load.
  app.needs.state.online = false
  const { inbox } = await openInbox()
  expect(inbox.tableData).toEqual([])
  app.needs.state.online = true
  await vi.waitUntil(() => inbox.tableData.length === 3)

  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  // A refresh in the background that fails leaves a warning in the console, but neither an error
  // state nor an emptied list.
  app.control.disturb('inbox.tableData', { kind: 'fail', status: 500 })
  vi.advanceTimersByTime(60_000)
  await vi.waitUntil(() => warn.mock.calls.length > 0)
  expect([inbox.hasFailed, inbox.tableData.length]).toEqual([false, 3])

  // Imports the order past the tab, so that only the next refresh can notice that it has gone.
  await app.needs.inboxTable.postEntryData({ id: inbox.tableData[0]!.__id })
  vi.advanceTimersByTime(60_000)
  await vi.waitUntil(() => inbox.tableData.length === 2)
})

test('a full inbox offers more orders', async () => {
  const tab = app.run(() =>
    useInbox({ ...overview, subWidgets: [{ ...overview.subWidgets[0]!, settings: { linesPerPage: 2 } }] }, app.needs),
  )
  const { inbox } = tab
  // Two of three orders fit at first, so more are offered; after showMore all three are there and
  // the offer ends.
  const shown = () => [inbox.tableData.length, inbox.enableShowMore, inbox.enableShowLess]
  await tab.load()
  expect(shown()).toEqual([2, true, false])
  await tab.showMore()
  expect(shown()).toEqual([3, false, false])
})

test('a refused import gives the order its menu back; a revoked one has none', async () => {
  const { inbox, importCase, show3DotMenuForInboxEntry } = await openInbox()
  const [order, , revoked] = inbox.tableData
  app.control.disturb('inbox.entryImport', { kind: 'fail', status: 500 })
  await importCase(order!.__id)
  // The failed import has taken the mark off the first order again, whereas the third is revoked
  // and has no menu in any case.
  expect([order, revoked].map((row) => show3DotMenuForInboxEntry(row!))).toEqual([true, false])
  expect(app.needs.casePermissionDenied).toHaveBeenCalledOnce()

  // The request may succeed and the import still fail later, which the server tells by this event,
  // here without naming the order.
  app.needs.events.broadcast('socket:inboxEntryAccepted', { message: 'error' })
  expect(app.needs.messageService.error).toHaveBeenCalledWith(
    'success.widgets.inbox.importSuccess.Title',
    'success.widgets.inbox.importFailure.Text',
  )
})

test('an order that a colleague was quicker to import leaves the list, with a word about it', async () => {
  const { inbox, importCase, openOrderPreview, plates } = await openInbox()
  const [first, second] = inbox.tableData.map((row) => row.__id)
  // Plays the colleague: the server has handed out the order while this tab still lists it.
  await app.needs.inboxTable.postEntryData({ id: first! })
  await importCase(first!)
  expect(plates()).toEqual(['WL-NP 12', 'PI-LO 404'])
  await app.needs.inboxTable.postEntryData({ id: second! })
  await openOrderPreview(second!)
  // The order left through somebody else, so it must not count as imported here.
  expect([plates(), inbox.imported]).toEqual([['PI-LO 404'], []])
  const notice = ['inbox.outdated.Title', 'inbox.outdated.Text']
  expect(app.needs.messageService.error.mock.calls).toEqual([notice, notice])
})

test('forwarded and declined orders leave the inbox, and the preview tells what is known', async () => {
  const { inbox, openInboxActionSheet, plates } = await openInbox()
  // Opens the menu of whichever order is first at that moment and presses a button by its
  // position: 0 shows the preview, 1 forwards, 2 declines.
  const choose = async (index: number) => {
    openInboxActionSheet(inbox.tableData[0]!)
    const [buttons] = app.needs.luvanActionSheet.setup.mock.lastCall as [{ callback: () => Promise<void> }[]]
    await buttons[index]!.callback()
  }
  await choose(0)
  expect(app.needs.messageService.memoInfo).toHaveBeenCalledWith({
    orderData: expect.objectContaining({ customer: 'Marlene Struck' }) as object,
  })
  await choose(1)
  expect(app.control.received('forwardToAssignee')).toMatchObject([
    { parameters: { forwardTo: 'user-ben' }, body: { comment: 'weitergeleitet an Ben Okafor' } },
  ])
  // The forwarded order has left, so the first row is now the next one.
  const order = inbox.tableData[0]!.__id
  const entered = () => keptAnswer(app.needs, 'decline', order).read()
  keptAnswer(app.needs, 'decline', order).note({ comment: 'too far' }, 'too far')
  // The first attempt to decline fails. The order and the entered comment must both outlast it, so
  // that the second attempt can send the same text.
  app.control.disturb('inbox.tableEntryReject', { kind: 'fail', status: 500 })
  await choose(2)
  expect([app.needs.casePermissionDenied.mock.calls.length, plates().length]).toEqual([1, 2])
  expect(entered()).toEqual({ comment: 'too far' })
  await choose(2)
  expect(entered()).toBeUndefined()
  // The failed request was recorded too and is skipped, leaving the one that succeeded.
  expect(app.control.received('inbox.tableEntryReject').slice(1)).toMatchObject([{ body: { comment: 'too far' } }])
  expect([plates(), inbox.imported]).toEqual([['PI-LO 404'], []])
})

test('an order that was forwarded without an answer has left the inbox, and the user is not told to try again', async () => {
  const { inbox, openInboxActionSheet, plates } = await openInbox()
  const forward = async () => {
    openInboxActionSheet(inbox.tableData[0]!)
    const [buttons] = app.needs.luvanActionSheet.setup.mock.lastCall as [{ callback: () => Promise<void> }[]]
    await buttons[1]!.callback()
    return [app.needs.casePermissionDenied.mock.calls.length, plates().length]
  }
  // The connection breaks before the server has acted: the user is told, and all three orders
  // remain.
  app.control.disturb('forwardToAssignee', { kind: 'break' })
  expect(await forward()).toEqual([1, 3])
  // Here the server forwards the order and only its answer is lost. The order leaves the list, and
  // the number of messages stays at one.
  app.control.disturb('forwardToAssignee', { kind: 'break', after: true })
  expect(await forward()).toEqual([1, 2])
})

test('columns, dates and the summary of an order', () => {
  const ids = ['vin', 'case_no', 'claim_type_gdv', 'order_date']
  // The type of claim has rank 1 and the vin rank 3; the others get 1000 plus their position, here
  // 1001 and 1003, and so keep their order behind them.
  expect(inboxColumns(ids).map(({ field }) => field)).toEqual(['claim_type_gdv', 'vin', 'case_no', 'order_date'])
  const row = inboxRow({ id: '1', order_date: '2026-03-09T10:00:00', case_no: '7', vin: '' }, ids)
  // The vin is empty and the case number is not part of the summary, so a single non-breaking
  // space stands in for it.
  expect([row.order_date, summaryOf(row)]).toEqual(['09.03.2026', ['\u00a0']])
  expect(inboxRow({ id: '1' }, ids).order_date).toBe('-')
  expect(summaryOf({ ...row, vin: 'V', plate_number: 'P' })).toEqual(['P', 'V'])
})
