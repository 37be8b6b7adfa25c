/*
 * Runs the update task page against a simulated server and checks what it sends, what it redraws
 * and when it refuses to save. Each test draws the page through show(), which hands back the page,
 * the recorded requests and the poll function, so that a test polls when it wants instead of
 * waiting for the timer. The stored task has both boxes ticked, which makes the time and the
 * interval subject to the checks from the start.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { listenForActions } from '../../global/actions.ts'
import { startPage } from '../../global/zavClass.ts'
import { answeringPage, type Fields } from '../../testing/answeringPage.ts'
import { NotSaved } from '../administration/savingPage.ts'
import { input } from './chapter.ts'
import { DeltaUpdateTaskClass } from './deltaUpdateTask.ts'
import type { DeltaUpdateData } from './records.ts'

const stored: DeltaUpdateData = {
  pageComponentDef: 'task',
  taskType: 'AM',
  taskTime: '02:00',
  taskInterval: 60,
  filesUpdates: [],
}

/**
 * The timer is replaced before render(), which would otherwise start real polling. The poll is
 * found by its delay of 30 seconds, as other code may set intervals too.
 */
function show(answer: (fields: Fields) => unknown = () => ({})) {
  const requests = answeringPage(answer)
  const timers = vi.spyOn(window, 'setInterval').mockReturnValue(0 as never)
  onTestFinished(() => timers.mockRestore())
  document.body.innerHTML = '<div id="main"><article></article></div>'
  const data = { ...stored, title: 'Updates', chapters: [{ id: 'pnlDeltaUpdate' }] }
  const separators = { decimalSeparator: ',', thousandsSeparator: '.' }
  const page = startPage(DeltaUpdateTaskClass, { messages: zavInstance.messages, ...separators, data })
  page.render()
  const poll = timers.mock.calls.find(([, delay]) => delay === 30_000)![0] as () => void
  timers.mockRestore()
  return { page, requests, poll }
}

// With "." as the thousands separator "1.440" means 1440. 1000000 is the highest interval allowed,
// one less than the value refused in the next test.
test.each([
  ['1000000', '1000000'],
  ['1.440', '1440'],
  ['1 440', '1440'],
])('the interval %s is sent as %s, also by a second save', async (typed, autoInterval) => {
  const { page, requests } = show()
  input('deltaInterval').value = typed
  await page.doSave('saveButton')
  await page.doSave('saveButton')
  const record = { taskType: 'AM', rbsCheckPrices: 'M', autoTime: '02:00', autoInterval }
  expect(requests.map(({ data }) => JSON.parse(data!))).toMatchObject([record, record])
})

// The three values break the required, timeOfDay and maximum rules in turn.
test.each([
  ['deltaTime', ''],
  ['deltaTime', '25:00'],
  ['deltaInterval', '1000001'],
])('%s "%s" is saved only without the automatic import, and not sent then', async (id, value) => {
  const { page, requests } = show()
  input(id).value = value
  await expect(page.doSave('saveButton')).rejects.toThrow(NotSaved)
  // Unticking the import skips the checks and disables both fields, so the exact comparison below
  // finds neither in the record.
  input('rbsAutomaticImport').click()
  await page.doSave('saveButton')
  expect(requests.map(({ data }) => JSON.parse(data!))).toEqual([{ taskType: 'M', rbsCheckPrices: 'M' }])
})

test('a wrong entry holds the user until it is given up', async () => {
  const { page } = show()
  listenForActions()
  page.redirect = vi.fn<typeof page.redirect>()
  input('deltaTime').value = ''
  page.menuClick({ post: true, target: 'contractListPage' })
  await expect.poll(() => document.querySelector('#summaryValidation .webButton')).not.toBeNull()
  expect(page.redirect).not.toHaveBeenCalled()
  document.querySelector<HTMLButtonElement>('#summaryValidation .webButton')!.click()
  expect(page.redirect).toHaveBeenCalledWith(expect.objectContaining({ target: 'contractListPage', post: false }))
})

test('a new drawing shows the task of the reply, unless something is typed and not saved', async () => {
  // The reply drops the "M" of the stored "AM", so the price box must lose its tick.
  const { page } = show(() => ({ data: { ...stored, taskType: 'A' }, totalPendingUpdates: 2 }))
  await page.checkSpareParts()
  expect([input('rbsAutomaticImport').checked, input('rbsCheckPrices').checked]).toEqual([true, false])
  expect(document.getElementById('svTitleLabel')!.textContent).toContain('Found: 2 file')
  // The reply to the deletion still says 60; the typed 15 has to outlive the redraw.
  input('deltaInterval').value = '15'
  await page.deleteProtocol()
  expect(input('deltaInterval').value).toBe('15')
})

test('polls follow an update to its end without covering the page', async () => {
  const states = [
    [true, 'Running'],
    [false, 'Done'],
  ] as const
  // The answer reads this variable when the request is made, and the loop below assigns it anew
  // for each poll.
  let state: (typeof states)[number]
  const { poll } = show(() => ({ data: { executingUpdateTask: state[0], filesUpdates: [{ deltaStatus: state[1] }] } }))
  for (state of states) {
    // The second reply says that nothing runs any more, yet "Done" must still reach the table,
    // because the poll before it had seen a running update.
    poll()
    expect(document.querySelector('.busyOverlay')).toBeNull()
    await expect.poll(() => input('tblDeltaUpdateHistory').textContent).toContain(state[1])
  }
})
