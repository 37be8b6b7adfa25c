/*
 * Mounts the case overview, the inbox and the forwarding dialog in a browser, with a server whose
 * answers are mocked. The tests read the visible text and the accessible names, tap buttons and
 * wait for the page to follow. The two tests of the overview share showCases, whose array of
 * stored records plays the device: what a test takes out of it is gone for the page too.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import type { Services } from '../services.ts'
import { showPage } from '../testing/showPage.ts'
import CaseOverviewWidget from './CaseOverviewWidget.vue'
import ForwardCaseDialog from './ForwardCaseDialog.vue'
import InboxTab from './InboxTab.vue'

const textOf = (element: Element): string => (element as HTMLElement).innerText.replaceAll(/\s+/g, ' ').trim()
/**
 * The accessible names of all labelled elements inside, in document order. Buttons and notes that
 * are mere icons can be told apart by them.
 */
const namesOf = (element: Element): string[] =>
  [...element.querySelectorAll('[aria-label]')].map(({ ariaLabel }) => ariaLabel!)

/** The list of the cases that the server has, with what the device holds of them. */
async function showCases(rows: Record<string, string>[], onDevice: object[] = []) {
  const columns = ['case_no', 'case_state', 'lock_user_id']
  // The answer has the server's form: each row carries its values in the order of the columns,
  // with null where a test gave none. The case number doubles as the id, so a record in onDevice
  // belongs to a row when its id equals that number.
  const answer = {
    row_count: rows.length,
    columns: columns.map((id) => ({ id })),
    rows: rows.map((row) => ({ id: row.case_no, values: columns.map((id) => row[id] ?? null) })),
  }
  // A copy that both mocks of caseOffline read at every call. It is returned to the test, which
  // can change what the device holds after the page is mounted.
  const stored = [...onDevice] as ReturnType<Services['caseOffline']['find']> & object[]
  const dashboard = {
    searchTerms: {},
    page: { searchHistory: [] },
    getTableFilters: () => undefined,
    getFilterAsText: () => '',
    getFETranslationOrBEValue: (column: string) => column,
    isShowingSearchResults: () => false,
    toTag: (text: string) => ({ text }),
  }
  const page = await showPage(CaseOverviewWidget, {
    props: { widget: { id: '1', name: 'case.overview' }, dashboard },
    stored: { user: { id: 'anna', allowOffline: true } },
    prepare({ caseOffline, server }) {
      vi.spyOn(server, 'send').mockResolvedValue(answer as never)
      // Without an id all records are found, with one only those that match it.
      vi.spyOn(caseOffline, 'find').mockImplementation(({ id } = {}) =>
        stored.filter((record) => !id || record.id === id),
      )
      vi.spyOn(caseOffline, 'isOfflineId').mockImplementation((id) => stored.some((record) => record.id === id))
    },
  })
  onTestFinished(page.close)
  const items = () => [...page.root.querySelectorAll('li')]
  // The rows come with an asynchronous answer, so the page is handed over only when all of them
  // are in the list.
  await vi.waitUntil(() => items().length === rows.length)
  return { ...page, items, stored }
}

// The signed-in user is anna. Her own lock on a case is therefore not mentioned, while ben's is. A
// deletable record shows the refusal in place of the case's state, and offers deletion in place of
// sending back.
test('a row tells who works on the case, and what of it is stuck on the device, where only the refused one can be deleted', async () => {
  const { items } = await showCases(
    [
      { case_no: 'free', case_state: 'Open' },
      { case_no: 'mine', case_state: 'Open', lock_user_id: 'anna' },
      { case_no: 'hers', case_state: 'Open', lock_user_id: 'ben' },
      { case_no: 'taken along', case_state: 'Open' },
      { case_no: 'refused', case_state: 'Open' },
    ],
    [{ id: 'taken along' }, { id: 'refused', deletable: true }],
  )
  expect(items().map((item) => [...item.querySelectorAll('.state-pill')].map(textOf))).toEqual([
    ['Open'],
    ['Open'],
    ['Open'],
    ['Open', 'On this device'],
    ['Upload refused'],
  ])
  expect(items().map(namesOf)).toEqual([
    ['Take along for offline work'],
    ['Take along for offline work'],
    ['Somebody is working on this case', 'Take along for offline work'],
    ['Send back to the server'],
    ['Delete from this device'],
  ])
})

test('a case that was sent back is read anew from the server', async () => {
  const { items, services, stored } = await showCases([{ case_no: 'HH-1' }], [{ id: 'HH-1' }])
  // Sending back is reduced to its effect on the device: the only record disappears, and the
  // promise resolves to undefined.
  vi.spyOn(services.caseAnywhere, 'toggleOfflineState').mockImplementation(async () => void stored.pop())
  const { send } = services.server
  // Mounting has already caused requests, so the count is taken just before the tap and one more
  // is expected.
  const before = vi.mocked(send).mock.calls.length
  items()[0]!.querySelector<HTMLElement>('[aria-label="Send back to the server"]')!.click()
  await expect.poll(() => vi.mocked(send).mock.calls.length).toBe(before + 1)
})

test('the order whose button was tapped is imported; one that was taken back no longer can be', async () => {
  const inboxEntries = [{ id: '1' }, { id: '2', order_state: 'REVOKED' }, { id: '3' }]
  const page = await showPage(InboxTab, {
    props: { overview: { id: '1', name: 'case.overview' }, hasRefresh: false },
    // Every request gets this same answer, the one for the import as well as the one for the list.
    prepare: ({ server }) => vi.spyOn(server, 'send').mockResolvedValue({ status: 'SUCCESS', data: { inboxEntries } }),
  })
  onTestFinished(page.close)
  const actions = () => [...page.root.querySelectorAll('.inbox__actions')].map(textOf)
  await expect.poll(actions).toEqual(['Import', 'Revoked', 'Import'])
  page.root.querySelector<HTMLElement>('li:last-child .button--main')!.click()
  // Only the tapped entry changes; the first one can still be imported.
  await expect.poll(actions).toEqual(['Import', 'Revoked', 'Being imported'])
})

// The typed name fits both ben and ben2, so it can't decide who is meant and the button stays
// disabled. Picking the second option settles it, and close receives that very entry.
test('of two colleagues with one name only a picked one gets the order', async () => {
  const settingsDataList = ['ben', 'ben2'].map((code) => ({ code, value: 'Ben Okafor' }))
  const close = vi.fn()
  const { root, ...page } = await showPage(ForwardCaseDialog, {
    props: { title: 'Forward', orderId: '7', close },
    prepare: ({ server }) => vi.spyOn(server, 'send').mockResolvedValue({ settingsDataList }),
  })
  onTestFinished(page.close)
  const forward = root.querySelector<HTMLButtonElement>('.button--main')!
  const field = page.field('Colleague')
  field.focus()
  // Yields false until both options are there, which keeps the wait going, and then the options
  // themselves.
  const options = await vi.waitUntil(() => {
    const found = root.querySelectorAll<HTMLElement>('[role="option"]')
    return found.length === 2 && found
  })
  field.value = 'Ben Okafor'
  // Setting the value from code fires no event, so the component has to be told of the typing.
  field.dispatchEvent(new InputEvent('input', { bubbles: true }))
  await vi.waitUntil(() => field.value === 'Ben Okafor')
  expect(forward.disabled).toBe(true)
  options[1]!.click()
  await vi.waitUntil(() => !forward.disabled)
  forward.click()
  await expect.poll(() => close.mock.calls).toEqual([[settingsDataList[1]]])
})
