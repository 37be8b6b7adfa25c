/*
 * Opens dialogs and renders table cells through the global `zavInstance`, which must exist before
 * the tests run. They need a real browser, because modality, focus, key presses and visibility are
 * checked on live elements. Formatters return markup, which the tests turn into elements before
 * looking at attributes and state.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import type { Dialog } from './dialog.ts'
import { createElement, markup, type Markup } from './markup.ts'

// Some tests leave their dialog open, so the body is emptied before the next one queries it.
afterEach(() => document.body.replaceChildren())

test('a text is shown as text in a modal dialog, which goes when it is closed; no content, no dialog', () => {
  expect(zavInstance.createDlg('none', '')).toBeUndefined()
  // An unknown message key must open nothing; otherwise the query below would find a second
  // dialog.
  zavInstance.showMsgBox('common.btn.ok', 'no such key')
  const dialog = zavInstance.createDlg('note', '<b>Saved')!
  expect([...document.querySelectorAll('dialog.filterDlg:modal > #note > div')].map((one) => one.textContent)).toEqual([
    '<b>Saved',
  ])
  dialog.close()
  expect(document.body.children.length).toBe(0)
})

// Enter works only because a lone footer button gets the focus when the content is a notice. An
// input in the content rules that out, so the dialog stays open.
test.each([
  [markup`<p>Please note</p>`, false],
  [markup`<input>`, true],
])('Enter closes a notice, but nothing that takes input: %s', async (content, isOpen) => {
  const buttons = { Ok: { cssClass: 'btn_ok', click: (dialog: Dialog) => dialog.close() } }
  const dialog = zavInstance.createDlg('note', content, () => ({ buttons }))!
  await userEvent.keyboard('{Enter}')
  expect(dialog.isOpen).toBe(isOpen)
})

test('a close handler takes the place of the removal', () => {
  const close = vi.fn()
  zavInstance.createDlg('kept', 'Text', () => ({ close }))!.close()
  // The content is moved to the end of the body and hidden before the handler runs, so it can
  // still be found by its id.
  expect(close).toHaveBeenCalledWith(document.getElementById('kept'))
  expect(document.getElementById('kept')!.checkVisibility()).toBe(false)
})

test('buttons keep their ids, carry words, and take no second click while they work', async () => {
  const work = Promise.withResolvers<void>()
  const click = vi.fn(() => work.promise)
  zavInstance.createDlg(null, markup`<p>Sure?</p>`, () => ({
    buttons: {
      Cancel: { id: 'dlgBtnCancel', cssClass: 'btn_cancel btnFooter32', title: 'No' },
      Ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', click },
    },
  }))
  // `btnFooter32` is put first and duplicates are dropped. The caption "No" comes from the title,
  // while "OK" is the message that belongs to `btn_ok`.
  const buttons = [...document.querySelectorAll<HTMLElement>('footer button')]
  expect(buttons.map(({ id, className, textContent }) => [id, className, textContent])).toEqual([
    ['dlgBtnCancel', 'btnFooter32 btn_cancel', 'No'],
    ['dlgBtnOk', 'btnFooter32 btn_ok', 'OK'],
  ])
  buttons[1]!.click()
  buttons[1]!.click()
  expect(click).toHaveBeenCalledOnce()
  work.resolve()
  // The button is released in a `finally` that runs after `resolve` has returned, so an early
  // click is ignored and `waitFor` tries again.
  await vi.waitFor(() => {
    buttons[1]!.click()
    expect(click).toHaveBeenCalledTimes(2)
  })
})

const column = (formatoptions: object) => ({ col: 0, settings: { columns: [{ formatoptions }] } })
const button = (cell: Markup) => createElement<HTMLButtonElement>(cell)

test('a row button is disabled by a field of its row, or left out', () => {
  const meta = column({
    cssClass: 'deleteEntity',
    titleMsg: `Driver's "own"`,
    deleteEntityDisabled: 'locked',
    click: ['a.b', 1],
  })
  // `deleteEntityDisabled` names the field to look up, here `locked`; a row without it leaves the
  // button enabled.
  const cells = [{ locked: true }, {}].map((row) => button(zavInstance.btnFormatterDT(1, 'display', row, meta)))
  expect(cells.map(({ disabled }) => disabled)).toEqual([true, false])
  expect([cells[1]!.title, { ...cells[1]!.dataset }]).toEqual([`Driver's "own"`, { action: 'a.b', args: '[1]' }])
  expect(zavInstance.btnFormatterDT('hide', 'display', {}, meta).isEmpty).toBe(true)
})

test('a flag takes country and name from its row and the page', () => {
  // This stays set on the shared instance, as `afterEach` only clears the body.
  zavInstance.licensedCountries = { DE: 'Germany' }
  // The country completes both names: `flag` becomes `flagDE`, and `flagDEDisabled` points to the
  // row's field `fixed`.
  const meta = column({ cssClass: 'flag', flagDEDisabled: 'fixed' })
  const flag = button(zavInstance.flagFormatterDT('hide', 'display', { zavCountry: 'DE', fixed: 1 }, meta))
  expect([flag.className, flag.title, flag.disabled]).toEqual(['btnIcon16 flagDE', 'Germany', true])
})

test('lists are escaped, scroll when long, and are exported as text', () => {
  const cell = (count: number) =>
    createElement(zavInstance.listFormatter(null, { colModel: { name: 'tags' } }, { tags: Array(count).fill('<i>') }))
  // Five entries get no fixed height, the sixth brings 110px.
  expect([cell(5).style.height, cell(6).style.height, cell(1).textContent]).toEqual(['', '110px', '<i>'])
  // An export skips null and takes the `value` of an object.
  expect(zavInstance.renderList(['a', null, { value: 'b' }], 'export')).toBe('a, b')
  expect(zavInstance.renderList([null], 'display')).toBe('')
})
