/*
 * Drives real dialogs in a browser page with clicks, keys and changing window sizes, and reads the
 * outcome back from the DOM. The look under test comes from the shared `browserData` object, so a
 * test changes it before the step that reads it. Before each test that state is put back, the
 * dialogs gathered in `opened` are closed and the page is emptied. Lookups go to the last dialog
 * in the document: while a message box is open they mean the box, afterwards the dialog behind it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import '../../../../styles/theme.css'
import { openDialog, type Dialog, type DialogOptions } from '../../../global/dialog.ts'
import { markup, setMarkup } from '../../../global/markup.ts'
import { forgetModules } from '../../../modules.ts'
import { browserData, type BrowserStyle } from '../../model/browserData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { dialogHelper } from '../dialogHelper.ts'

const opened: Dialog[] = []

beforeEach(async () => {
  // `splice(0)` hands over the list and empties it at once, so a dialog isn't carried into a later
  // test. Some tests have closed theirs already, so `close` must bear a second call.
  for (const dialog of opened.splice(0)) dialog.close()
  document.body.replaceChildren()
  forgetModules()
  await page.viewport(1000, 700)
  // The object is changed in place because the code under test holds the same one by import. With
  // these values the buttons stand in the order OK, Cancel.
  Object.assign(browserData, { style: 'new', touch: false, mobileMode: false })
  layoutData.customForCH = false
})

/**
 * The fields are the cases of the Enter test below: two where Enter confirms, and three that keep
 * the key for themselves.
 */
const content = markup`<div><input id="name"><textarea id="note"></textarea><input type="checkbox" id="tick">
  <button id="more"></button><input id="own" class="zidAdHandleReturn"></div>`

/** Opens a dialog as its callers do, with Cancel before OK. */
function open(options: Partial<DialogOptions> = {}) {
  // Collects the names in the order of the clicks. A test that passes its own `buttons` replaces
  // the two below, and then this list stays empty.
  const pressed: string[] = []
  const dialog = openDialog({
    content,
    buttons: ['Cancel', 'OK'].map((name) => ({
      id: `btnExtSel${name}`,
      class: `btn_${name.toLowerCase()} btn32px`,
      click: () => pressed.push(name),
    })),
    ...options,
  })
  opened.push(dialog)
  dialogHelper.adjustStyles(dialog.content)
  return { dialog, pressed }
}

const newest = (): HTMLDialogElement => [...document.querySelectorAll('dialog')].at(-1)!
/**
 * Searches the newest dialog alone, because a message box and the dialog behind it can both hold a
 * `#btnExtSelOK`.
 */
const find = <E extends HTMLElement = HTMLButtonElement>(selector: string): E => newest().querySelector<E>(selector)!
const labels = () => [...newest().querySelectorAll('.zidAdDlgBtn')].map(({ textContent }) => textContent)
const sizeOf = (element: Element) => [element.clientWidth, element.clientHeight]

test.each<[BrowserStyle, string[]]>([
  ['new', ['OK', 'Cancel']],
  ['iOS', ['Cancel', 'OK']],
  ['Android', ['Cancel', 'OK']],
])('the style %s labels the buttons in its own order', (style, order) => {
  browserData.style = style
  const { dialog, pressed } = open()
  // Callers do this again after they have drawn their content.
  dialogHelper.adjustStyles(dialog.content)
  // Two labels and not four, although the styles ran twice: the second run replaces the text
  // buttons, and takes their ids from `data-id`, so that no `btnExtSelOKOriOri` arises.
  expect(labels()).toEqual(order)
  find('#btnExtSelOK').click()
  // The dialog's own button is hidden but keeps the handler. The text button passes its click on
  // to it, so both ways give one entry each.
  find('#btnExtSelOKOri').click()
  expect(pressed).toEqual(['OK', 'OK'])
  expect(find('.zidAdDialogClose').checkVisibility()).toBe(style === 'new')
})

test('a dialog is named by its title, or by what it says', () => {
  const names = [{ title: 'Paint <1>' }, { content: markup`<p>Saved</p>` }].map((options) => {
    const { frame } = open(options).dialog
    return document.getElementById(frame.getAttribute('aria-labelledby')!)!.textContent
  })
  expect(names).toEqual(['Paint <1>', 'Saved'])
})

test('a button that is disabled does nothing until somebody enables the visible one', async () => {
  const pressed = vi.fn()
  open({ buttons: [{ id: 'ok', class: 'btn_ok btn32px', disabled: true, click: pressed }] })
  await userEvent.keyboard('{Enter}')
  find('#ok').click()
  expect(find('#ok').dataset.disabled).toBe('1')
  expect(pressed).not.toHaveBeenCalled()
  // Only the visible button is enabled here. Its click handler enables the hidden one before
  // passing the click on, as `click()` on a disabled button does nothing.
  find('#ok').disabled = false
  find('#ok').click()
  expect(pressed).toHaveBeenCalledOnce()
})

test('a dialog without buttons can be left on a phone', () => {
  browserData.style = 'Android'
  const options: DialogOptions = { content }
  // The sizes are written into `options` itself, so this has to come before the dialog is opened
  // with them.
  dialogHelper.adjustDialogSize(options, 300, 'auto', 300, 'auto')
  const { dialog } = open(options)
  find('#btnDlgOK').click()
  expect(dialog.isOpen).toBe(false)
})

test.each([
  ['#name', 1],
  ['#tick', 1],
  ['#note', 0],
  ['#more', 0],
  ['#own', 0],
])('Enter in %s presses OK %i times, also when it comes twice', async (selector, times) => {
  const { dialog, pressed } = open()
  // `open` has adjusted the styles once already; a repeated run must not make Enter count double.
  dialogHelper.adjustStyles(dialog.content)
  const seen = vi.fn()
  find(selector).addEventListener('keydown', seen)
  find(selector).focus()
  await userEvent.keyboard('{Enter}{Enter}')
  expect(pressed).toHaveLength(times)
  // Where Enter presses OK, the field's own listener must not hear the key at all, neither the
  // first nor the second time. Elsewhere it hears both.
  expect(seen).toHaveBeenCalledTimes(times ? 0 : 2)
})

test('Enter belongs to an open calculator', async () => {
  const { dialog, pressed } = open()
  // The popup's presence in the frame is enough to hold Enter back: the focus stays in `#name`,
  // where the key would otherwise press OK.
  dialog.frame.append(Object.assign(document.createElement('div'), { className: 'calculator-popup' }))
  find('#name').focus()
  await userEvent.keyboard('{Enter}')
  expect(pressed).toEqual([])
})

test.each([
  ['closes a dialog', {}, false],
  ['is refused by a dialog that must be answered', { closeOnEscape: false }, true],
  ['is refused while the dialog is busy', { mayClose: () => false }, true],
])('Escape %s', async (_, options, isOpen) => {
  const close = vi.fn()
  const { dialog } = open({ ...options, close })
  // Without other input between, browsers close a dialog on the second request whatever the page says.
  await userEvent.keyboard('{Escape}{Escape}')
  expect(dialog.isOpen).toBe(isOpen)
  expect(close).toHaveBeenCalledTimes(isOpen ? 0 : 1)
})

test('sizes that are larger than the window leave a margin', () => {
  const size = (defX: number | null, defY: number | 'auto', maxX = 1, maxY = 1) => {
    const options: DialogOptions = { content }
    dialogHelper.adjustDialogSize(options, defX, defY, maxX, maxY)
    return [options.width, options.height]
  }
  // The window is 1000 by 700. A width of 1000 still fits and stays; a height of 701 doesn't and
  // becomes 700 - 10 = 690.
  expect(size(1000, 701)).toEqual([1000, 690])
  expect(size(null, 'auto')).toEqual([990, 'auto'])
  browserData.mobileMode = true
  // In mobile mode the last two numbers count instead of the first two, so 600 by 480 wins over 1
  // by 1.
  expect(size(1, 1, 600, 480)).toEqual([600, 480])
})

test('a dialog follows the window and stays in its middle', async () => {
  const owner = { resize: vi.fn() }
  const dialog = dialogHelper.openSized({ content }, [800, 600, 300, 300], owner)
  opened.push(dialog)
  const turnTo = async (width: number, height: number) => {
    // Moved to the corner first, so that a right position afterwards must have been worked out
    // anew and isn't left over from the last turn.
    dialog.moveTo(0, 0)
    await page.viewport(width, height)
    dialog.content.dispatchEvent(new Event('panelResize'))
    const { left, right, top, bottom } = dialog.frame.getBoundingClientRect()
    return [left, top, right, bottom]
  }
  expect(await turnTo(700, 500)).toEqual([5, 5, 695, 495])
  // The dialog grows back to the 800 by 600 it was opened with, though it had shrunk to 690 by
  // 490: left (1000 - 800) / 2 = 100, top (700 - 600) / 2 = 50.
  expect(await turnTo(1000, 700)).toEqual([100, 50, 900, 650])
  browserData.mobileMode = true
  expect(await turnTo(390, 844)).toEqual([10, 5, 380, 839])
  expect(owner.resize).toHaveBeenCalledTimes(3)
})

test('a reload asks first while a dialog that can be confirmed holds what the user has entered', () => {
  // `dispatchEvent` returns false once a listener has prevented the default, which is how a page
  // makes the browser ask; hence the negation.
  const asks = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }))
  const openWith = (...kinds: string[]) => {
    const buttons = kinds.map((kind) => ({ class: kind, click: () => {} }))
    const dialog = dialogHelper.openSized({ content: markup`<p><input></p>`, buttons }, [500, 300, 500, 300])
    opened.push(dialog)
    return dialog
  }
  const enter = ({ content: fields }: Dialog) =>
    fields.querySelector('input')!.dispatchEvent(new Event('input', { bubbles: true }))
  // A dialog with OK but no Cancel doesn't count as taking input, so what is typed here must not
  // make the reload ask.
  enter(openWith('btn_ok'))
  const dialog = openWith('btn_cancel', 'btn_ok')
  expect(asks()).toBe(false)
  enter(dialog)
  expect(asks()).toBe(true)
  dialog.close()
  expect(asks()).toBe(false)
})

test('the page knows whether a dialog covers it, also when its dialogs were thrown away', async () => {
  const isCovered = () => document.documentElement.classList.contains('zidAdCovered')
  const open = (width: number | null) => {
    opened.push(dialogHelper.openSized({ content: markup`<p></p>` }, [width, null, 300, 300]))
    return opened.at(-1)!
  }
  open(500)
  expect(isCovered()).toBe(false)
  const dialog = open(null)
  expect(isCovered()).toBe(true)
  dialog.close()
  expect(isCovered()).toBe(false)
  // The frame is taken out without `close`, so nothing reports the end of the dialog. The class
  // goes a little later, which is why the next line waits.
  open(null).frame.remove()
  await vi.waitFor(() => expect(isCovered()).toBe(false))
})

test('a dialog of the app fills the screen, but what only tells something is as large as its text', () => {
  browserData.mobileMode = true
  open()
  // The window less 10 pixels left and right and 5 above and below: 1000 - 20 = 980 and 700 - 10 =
  // 690.
  expect(sizeOf(newest())).toEqual([980, 690])
  dialogHelper.showMessage('*text', '*title')
  expect([newest().clientWidth < 600, newest().clientHeight < 200]).toEqual([true, true])
  find('#btnExtSelOK').click()
  dialogHelper.showValidationErrors(['a < b', 'c'])
  expect([...newest().querySelectorAll('li')].map(({ textContent }) => textContent)).toEqual(['a < b', 'c'])
  expect(newest().clientWidth).toBeLessThan(600)
})

test('in the app the button that goes on stands at the end, whatever the device is', () => {
  browserData.mobileMode = true
  open()
  // The style is still `new`, which would put OK first; mobile mode overrules it.
  expect(labels()).toEqual(['Cancel', 'OK'])
})

test('the field that an error is about comes into sight, and the title of its dialog stays there', () => {
  Object.assign(browserData, { style: 'iOS', touch: true })
  const { dialog } = open({
    content: markup`<div><p style="height: 900px"></p><input class="zidAdInputInvalid"></div>`,
    title: 'Part',
    height: 400,
  })
  dialogHelper.showValidationErrors(['a'])
  expect(dialog.content.scrollTop).toBeGreaterThan(0)
  // `scrollIntoView` scrolls all scrollable ancestors, so the frame could move as well and take
  // the title out of sight.
  expect(dialog.frame.scrollTop).toBe(0)
})

test.each(['{Enter}', '{Escape}'])('a message lies over the dialog that shows it, until %s', async (key) => {
  const { dialog, pressed } = open()
  const done = vi.fn()
  dialogHelper.showMessage('*<b>one</b>\ntwo', '*title', null, done)
  // `innerText` gives the line break as it is rendered, and the tags show that the message was
  // escaped.
  expect(find('.zidAdMsgDlg').innerText).toBe('<b>one</b>\ntwo')
  expect(document.activeElement).toBe(find('#btnExtSelOK'))
  await userEvent.keyboard(key)
  expect(done).toHaveBeenCalledOnce()
  expect(newest()).toBe(dialog.frame)
  // The key that closed the box must not reach the dialog behind, where Enter would press OK.
  expect(pressed).toEqual([])
})

test("buttons added before and after the styles stand beside the dialog's own ones", () => {
  const clicked = vi.fn()
  const { dialog } = open({
    open: (element) => void dialogHelper.addButton(element, 'before', 'btnPrint', '*a "b"', clicked),
  })
  dialogHelper.addButton(dialog.content, 'after', 'btnUnknown', '*c', clicked)
  // Only this second run flattens `after`, turning `btnUnknown` into `btnFlatUnknown`. It also
  // loses `btn32px`, so it gets no text button and the labels stay two.
  dialogHelper.adjustStyles(dialog.content)
  const buttons = [...newest().querySelectorAll<HTMLElement>('.ui-dialog-buttonpane > .btnFlatDlg')]
  expect(buttons.map(({ id }) => id)).toEqual(['before', 'after'])
  expect(find('#before').dataset.title).toBe('a "b"')
  expect(find('#after').className).toBe('btnFlatDlg btnFlatUnknown zidAdDlgBtnFlat32')
  for (const button of buttons) button.click()
  expect(clicked).toHaveBeenCalledTimes(2)
  expect(labels()).toEqual(['OK', 'Cancel'])
})

test('inputs drawn again hold what was typed, and tell of it', () => {
  const draw = () =>
    setMarkup(
      document.body,
      markup`<div role="tablist" id="tabs"><button role="tab" aria-selected="true"></button><button role="tab"></button></div>
      <input id="text"><input type="checkbox" id="tick"><input type="checkbox" id="locked" disabled>
      <input type="radio" name="side" value="l"><input type="radio" name="side" value="r">
      <select id="many" multiple><option>1</option><option>2</option><option>3</option></select>`,
    )
  const element = <E extends Element = HTMLInputElement>(selector: string) => document.querySelector<E>(selector)!
  draw()
  element('[role=tab]').ariaSelected = 'false'
  element('[role=tab]:last-child').ariaSelected = 'true'
  element('#text').value = 'typed'
  for (const input of ['#tick', '#locked', '[value=r]']) element(input).checked = true
  for (const option of element<HTMLSelectElement>('#many').options) option.selected = option.value !== '2'
  const storage = {}
  dialogHelper.backupInput(document.body, storage)
  // Draws blank inputs with the same ids. The listeners are added afterwards, because those on the
  // old elements would be gone.
  draw()
  const clicked = vi.fn()
  const changed: string[] = []
  document.body.addEventListener('change', ({ target }) => changed.push((target as HTMLInputElement).value))
  for (const clickable of ['[role=tab]:last-child', '#tick']) element(clickable).addEventListener('click', clicked)
  dialogHelper.restoreInput(document.body, storage)
  expect(element('#text').value).toBe('typed')
  // `:checked` also matches selected options; they have no id, so their values 1 and 3 stand in
  // the list.
  expect([...document.querySelectorAll<HTMLInputElement>(':checked')].map(({ id, value }) => id || value)).toEqual([
    'tick',
    'locked',
    'r',
    '1',
    '3',
  ])
  expect(clicked).toHaveBeenCalledTimes(2)
  // The text field tells nothing and the disabled checkbox can't be clicked. `on` is the value of
  // `#tick`; `l` reports although it stays unchecked; a multiple select gives its first chosen
  // value, 1.
  expect(changed).toEqual(['on', 'l', 'r', '1'])
})
