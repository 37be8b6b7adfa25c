/*
 * Runs a complete page object against the document and checks what its members do there: the
 * status panel, the cover of a busy page, and the writing and typing of numbers. Each test starts
 * a new page with fake timers, so delays can be stepped through to the millisecond, and the body
 * is emptied afterwards so that no panel carries over.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { markup } from './markup.ts'
import { startPage, ZavClass } from './zavClass.ts'

const panel = () => document.querySelector<HTMLElement>('#summaryValidation')
const title = () => panel()!.querySelector('#svTitleLabel')!.textContent
const entries = () => [...panel()!.querySelectorAll('li')].map((entry) => entry.innerHTML)
const look = () => panel()!.querySelector('#svCloseBtn')!.className

beforeEach(() => {
  vi.useFakeTimers()
  startPage(ZavClass, {
    messages: {
      'common.lbl.statusBarHeaderException': 'Failed',
      'common.lbl.statusBarHeaderPostSave': 'Saved<br><i>all</i>',
    },
  })
})

afterEach(() => {
  vi.useRealTimers()
  document.body.replaceChildren()
})

test('a failure stays until it is closed, with its text as text', () => {
  zavInstance.showExceptions(null)
  expect(panel()).toBeNull()
  // A plain string is escaped, while a `Markup` value keeps its tags.
  zavInstance.showExceptions(['<i>one</i>', markup`<b>two</b>`])
  expect([title(), entries()]).toEqual(['Failed', ['&lt;i&gt;one&lt;/i&gt;', '<b>two</b>']])
  expect(look()).toContain('btn_sb_cancel')
  vi.advanceTimersByTime(60_000)
  expect(panel()!.hidden).toBe(false)
  panel()!.querySelector('button')!.click()
  // Closing hides the panel and empties its list, but leaves the element in the document.
  expect([panel()!.hidden, entries()]).toEqual([true, []])
})

test('a notice closes by itself and not the message that came after it', () => {
  zavInstance.showSavePostInfo()
  // Only the line break of a message survives as a tag. It adds nothing to `textContent`, so the
  // title below reads "Saved" directly followed by the escaped rest.
  expect(panel()!.querySelector('#svTitleLabel')!.innerHTML).toBe('Saved<br>&lt;i&gt;all&lt;/i&gt;')
  expect([title(), look()]).toEqual(['Saved<i>all</i>', expect.stringContaining('btn_sb_ok')])
  vi.advanceTimersByTime(1000)
  zavInstance.showInfo('no key')
  expect(title()).toBe('no key')
  // The clock stands at 3900 ms, but the second message is only 2900 ms old, so the first notice's
  // timer must not have closed the panel.
  vi.advanceTimersByTime(2900)
  expect(panel()!.hidden).toBe(false)
  // At 4000 ms the second message is 3000 ms old and a lasting one takes over, which the earlier
  // closing must not hide.
  vi.advanceTimersByTime(100)
  zavInstance.showInfo('stays', true)
  vi.advanceTimersByTime(10_000)
  expect([panel()!.hidden, panel()!.className]).toEqual([false, 'quentaStyles'])
  zavInstance.hideAnimateValidationPanel()
  vi.advanceTimersByTime(600)
  expect(panel()!.hidden).toBe(true)
})

test('input errors are listed, and none closes the panel', () => {
  zavInstance.showAdaptedExceptions({ a: 'x', b: 'y' }, 'Both')
  expect([title(), entries()]).toEqual(['Both', ['x', 'y']])
  zavInstance.showValidationErrors({}, [{ message: 'too long' }, 'missing'])
  expect(entries()).toEqual(['too long', 'missing'])
  zavInstance.showValidationErrors({}, [])
  expect(panel()!.hidden).toBe(true)
})

test('a busy page is covered once, above everything', () => {
  zavInstance.ajaxStart()
  zavInstance.ajaxStart()
  const covers = document.querySelectorAll('.busyOverlay')
  expect(covers.length).toBe(1)
  expect(document.elementFromPoint(5, 5)).toBe(covers[0])
  // One stop uncovers the page after two starts: the calls aren't counted.
  zavInstance.ajaxStop()
  expect(document.querySelector('.busyOverlay')).toBeNull()
})

test('numbers are written into inputs and other elements', () => {
  document.body.innerHTML = '<input value="1234.5"><span></span>'
  const [input, span] = document.body.children
  // With null the number is taken from the input's own value.
  zavInstance.formatNumber(null, input, { withGrouping: true })
  zavInstance.formatNumber(2, span)
  expect([(input as HTMLInputElement).value, span!.textContent]).toEqual(['1,234.50', '2.00'])
})

test('a number input takes digits, separators and the minus only', () => {
  document.body.innerHTML = '<input class="number">'
  zavInstance.setKeypressNumberOnly('.number')
  // `dispatchEvent` gives false when a handler has prevented the default, which means that the key
  // was refused.
  const isTaken = (key: string) =>
    document.querySelector('input')!.dispatchEvent(new KeyboardEvent('keypress', { key, cancelable: true }))
  expect([...'5,-.a '].filter(isTaken)).toEqual([...'5,-.'])
})
