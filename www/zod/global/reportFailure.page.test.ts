/*
 * Checks in a real browser when a failure is told to the user, and that the notice can be reached
 * and stays on the page. The tests call `reportFailure` directly or send events to a window that
 * `reportUncaughtFailures` listens to, then read the open notices from the document.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openDialog } from './dialog.ts'
import { markup } from './markup.ts'
import { reportFailure, reportUncaughtFailures } from './reportFailure.ts'
import { RequestFailure } from './requests.ts'

const text = 'That did not work. Please try again.'
const notices = () =>
  [...document.querySelectorAll('#failureNotice:popover-open')].map((each) => each.textContent.trim())

// A notice stays for ten seconds, so one from an earlier test could still be counted.
beforeEach(() => {
  document.body.replaceChildren()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => vi.restoreAllMocks())

test('failures are logged, and told in one notice that can be closed above a modal dialog', async () => {
  const dialog = openDialog({ content: markup`<p>Door</p>` })
  const errors = [new Error('first'), new Error('second')]
  for (const error of errors) reportFailure(error)
  expect(vi.mocked(console.error).mock.calls.flat()).toEqual(errors)
  // Two failures leave one notice, since a new one removes the one before.
  expect(notices()).toEqual([text])
  // A real click: outside the modal dialog the notice would be inert and the click would miss it.
  await userEvent.click(document.querySelector('#failureNotice button')!)
  expect(notices()).toEqual([])
  expect(dialog.isOpen).toBe(true)
  dialog.close()
})

test('the notice outlives the dialog in which the failure happened', async () => {
  const dialog = openDialog({ content: markup`<p>Door</p>` })
  reportFailure(new Error('broken'))
  dialog.close()
  // The browser sends the dialog's `close` event a little later, and only then does the notice
  // move.
  await expect.poll(notices).toEqual([text])
})

test('a failed request that the page has shown is not told twice', () => {
  const failure = new RequestFailure(500, 'Internal Server Error')
  zavInstance.ajaxErrorCallback(failure)
  reportFailure(failure)
  expect(notices()).toEqual([])
})

test.each([
  ['an error', () => new ErrorEvent('error', { error: new Error('broken') }), [text]],
  ['a rejection', () => new PromiseRejectionEvent('unhandledrejection', { promise: Promise.resolve() }), [text]],
  ['a remark of the browser', () => new ErrorEvent('error', { message: 'ResizeObserver loop' }), []],
])('the last resort hears of %s', (_, event, expected) => {
  // The window of the test itself would fail it.
  const page = document.body.appendChild(document.createElement('iframe')).contentWindow!
  // The listeners sit on the frame's window, but the notice appears in the document of the test,
  // where the module runs.
  reportUncaughtFailures(page)
  page.dispatchEvent(event())
  expect(notices()).toEqual(expected)
})
