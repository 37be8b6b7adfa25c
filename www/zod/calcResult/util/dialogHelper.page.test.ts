/*
 * Runs the dialog helper against dialogs opened in a page, with the window size replaced by fixed
 * numbers. The sizing table needs only an options object; the other tests open a dialog, through
 * `openForm` or the helper's own boxes, and then query the document for what came out. What a test
 * leaves open is closed after it, since the lookups search the whole document and would otherwise
 * find elements of an earlier test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import '../../../styles/theme.css'
import { dialogOf, openDialog, type DialogOptions } from '../../global/dialog.ts'
import { markup } from '../../global/markup.ts'
import '../../testing/englishPage.ts'
import { dialogHelper } from './dialogHelper.ts'

afterEach(() => {
  for (const frame of document.querySelectorAll('dialog')) dialogOf(frame)?.close()
  vi.unstubAllGlobals()
})

/**
 * The helper reads `innerWidth` and `innerHeight` anew for each fit, so this also works on a
 * dialog that is already open.
 */
const sizeWindow = (width: number, height: number): unknown =>
  vi.stubGlobal('innerWidth', width).stubGlobal('innerHeight', height)
/**
 * The `!` only quiets the type checker: without a match this returns null, which the last test
 * relies on.
 */
const find = (selector: string) => document.querySelector<HTMLButtonElement>(selector)!

/**
 * `more` is spread last, so it can replace any of the options above it.
 */
function openForm(more?: Partial<DialogOptions>) {
  const ok = vi.fn()
  const dialog = openDialog({
    content: markup`<div><input id="line"><textarea></textarea><input type="checkbox"><input class="calcResultHandleReturn"></div>`,
    buttons: [
      { id: 'cancel', class: 'btn_cancel btn32px', click() {} },
      { id: 'ok', class: 'btn_ok btn32px', click: ok },
      { id: 'print', class: 'btn32px', title: 'Print', click() {} },
    ],
    open: dialogHelper.adjustStyles,
    ...more,
  })
  return { dialog, ok }
}

/**
 * True when the dialog took the key: `dispatchEvent` returns false once a listener has called
 * `preventDefault`. The time stamp of an event is read-only, so an own property covers it.
 */
function pressReturn(selector: string, timeStamp: number): boolean {
  const event = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true })
  Object.defineProperty(event, 'timeStamp', { value: timeStamp })
  find(selector).focus()
  return !find(selector).dispatchEvent(event)
}

// A wanted size is kept if it fits the window, otherwise it becomes the window less 10: 600 in 500
// gives 490. The maximum is always held to the window less 10, so in a window of 605 the width
// stays 600 while its limit is 595.
test.each([
  [1024, 768, 600, [600, 200, 600, 200]],
  [500, 400, 600, [490, 200, 490, 200]],
  [605, 400, 600, [600, 200, 595, 200]],
  [1024, 768, 'auto', ['auto', 200, 1014, 200]],
  [1024, 768, null, [1014, 200, 1014, 200]],
] as const)('in a window of %i by %i, a width of %s', (width, height, wanted, expected) => {
  sizeWindow(width, height)
  const options: Partial<DialogOptions> = {}
  dialogHelper.adjustDialogSize(options, wanted, 200, wanted, 200)
  expect([options.width, options.height, options.maxWidth, options.maxHeight]).toEqual(expected)
})

test('a dialog keeps inside its container, and follows the window', () => {
  const container = document.body.appendChild(document.createElement('div'))
  container.style.cssText = 'width: 320px; height: 600px'
  const { dialog } = openForm({ container, width: 400 })
  // The container's 320 less the margin of 10, as the wanted 400 is wider.
  expect(dialog.frame.offsetWidth).toBe(310)
  const resize = vi.fn()
  dialogHelper.adjustDialogSizeOnWindowResize(dialog.content, { resize }, 600, 300, 700, null)
  sizeWindow(300, 600)
  // The class was put on the content by `adjustDialogSizeOnWindowResize`. The new width is 300
  // less 10, while the height of 300 fits into 600 and stays.
  find('.calcResultDialogAutoResize').dispatchEvent(new Event('panelResize'))
  expect([dialog.frame.offsetWidth, dialog.frame.offsetHeight, resize.mock.calls.length]).toEqual([290, 300, 1])
  container.remove()
})

test('buttons have words and a fixed order, and OK has the cursor', () => {
  openForm()
  const buttons = [...document.querySelectorAll('.calcResultDlgBtn')].map(
    ({ id, textContent }) => `${id} ${textContent}`,
  )
  // Buttons without a standard class rank -1 and so come first; OK ranks 0 and Cancel 1, whatever
  // order they were given in.
  expect(buttons).toEqual(['print Print', 'ok OK', 'cancel Cancel'])
  expect(document.activeElement!.id).toBe('ok')
})

test('Return presses OK once for each press, but not when it is disabled or the key has another use', () => {
  const { ok } = openForm()
  // Here the handler returns before it notes a time stamp, so these presses have no effect on the
  // ones below.
  for (const selector of ['textarea', '[type="checkbox"]', '.calcResultHandleReturn', '#cancel'])
    expect(pressReturn(selector, 50)).toBe(false)
  // The second 100 is swallowed as a repeat, but still counts as handled. 102 is more than 1 later
  // and presses OK again.
  for (const timeStamp of [100, 100, 102]) expect(pressReturn('#line', timeStamp)).toBe(true)
  find('#ok').disabled = true
  pressReturn('#line', 200)
  expect(ok).toHaveBeenCalledTimes(2)
})

test('boxes show their texts as text, and leave the page when they are closed', () => {
  dialogHelper.showMessage('*<b>No</b>', 'common.lbl.comment')
  expect([find('h2').textContent, find('.calcResultMsgDlg').textContent]).toEqual(['Note', '<b>No</b>'])
  // Both boxes give their button the same id, so the first has to go before the second is looked
  // up.
  find('#btnExtSelOK').click()
  dialogHelper.showValidationErrors(['<b>', 'a\nb'])
  // `innerText` gives a line break element back as a line feed; `textContent` would drop it.
  expect([...document.querySelectorAll('li')].map(({ innerText }) => innerText)).toEqual(['<b>', 'a\nb'])
  find('#btnExtSelOK').click()
  expect(find('dialog')).toBeNull()
})
