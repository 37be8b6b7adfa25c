/*
 * Opens on-screen keyboards with real clicks, presses their keys and checks the text, the events
 * and what remains after closing. A test first fills the page through show, then types through
 * press, which waits for keys because they are drawn only after a module has loaded. Closing
 * matters as much as typing, since it settles whether the text is kept or restored and whether a
 * change event is sent.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import '../../styles/theme.css'
import { answeringPage } from '../testing/answeringPage.ts'
import { markup, setMarkup, type Markup } from './markup.ts'
import { keyboardOf, wrappervirtualkeyboardExtension } from './virtualKeyboard.ts'

const field = (id: string) => document.getElementById(id) as HTMLInputElement
const keyboard = () => document.querySelector('.ui-keyboard')

/**
 * The keyboards are prepared twice on purpose: an input that has one already must not get further
 * buttons.
 */
function show(fields: Markup, settings: object = {}): void {
  answeringPage(() => {}, { decimalSeparator: ',', ...settings })
  setMarkup(document.body, fields)
  zavInstance.prepareVirtualKeyboards()
  zavInstance.prepareVirtualKeyboards()
}

/**
 * Each key is looked up just before its press, so one that appears only after the previous press
 * is found too.
 */
async function press(...keys: string[]): Promise<void> {
  for (const key of keys)
    await userEvent.click(await vi.waitUntil(() => document.querySelector(`[data-skbtn="${key}"]`)))
}

test('shift and AltGr hold for one key, and an accent joins its letter', async () => {
  show(markup`<textarea id="a" class="virtualKeyboard"></textarea>`, { languageIso: 'cs_CZ' })
  const changed = vi.fn()
  field('a').addEventListener('change', changed)
  await userEvent.click(field('a'))
  // Shift holds for "A" alone, so the later "e" is small. In a textarea {enter} inserts a line
  // break and leaves the keyboard open; {a} closes it, and only then is the one change event sent.
  await press('{shift}', 'A', '\u0301', '{alt}', '€', '{enter}', 'e', '{a}')
  expect([field('a').value, keyboard(), changed.mock.calls.length]).toEqual(['Á€\ne', null, 1])
  // One keyboard has two buttons, one for opening and one for closing, so four would mean it was
  // prepared twice.
  expect(document.querySelectorAll('.btnVirtualKeyboard')).toHaveLength(2)
})

test('a layout that is set late counts, Tab takes the keyboard along, and Escape brings the old text back', async () => {
  show(markup`<input id="a" class="virtualKeyboard"><input id="b" class="virtualKeyboard" value="7">`, {
    isHideVirtualKeyboardIcons: 'true',
  })
  // The layout is read at each opening, so setting it after the keyboard was prepared is early
  // enough.
  field('a').dataset.keyboardLayout = 'custom-float-negative'
  await userEvent.click(field('a'))
  await press('-', '1', ',', '5')
  // Tab moves the focus, which closes the first keyboard and opens that of the next input. Escape
  // later restores "7", the text at that opening.
  await userEvent.keyboard('{Tab}')
  await press('q')
  expect([field('a').value, field('b').value]).toEqual(['-1,5', '7q'])
  await userEvent.keyboard('{Escape}')
  expect([field('b').value, keyboard(), field('b').nextElementSibling!.className]).toEqual([
    '7',
    null,
    'hidden-keyboard-icon',
  ])
})

test('the button opens and closes the keyboard, and goes with its input', async () => {
  show(markup`<input id="a" class="virtualKeyboard virtualKeyboardObserver">`)
  // Of the two buttons one is hidden at a time, so the same query finds the opening button first
  // and the closing one afterwards.
  const button = page.getByRole('button', { name: 'Keyboard' })
  await button.click()
  await press('q')
  await button.click()
  expect([field('a').value, keyboard()]).toEqual(['q', null])
  field('a').hidden = true
  // The button reacts to the changed attribute through an observer, hence a little later.
  await expect.poll(() => button.query()).toBeNull()
})

test('a caller opens the keyboard itself, hears of every key, and removes it when it closes', async () => {
  show(markup`<input id="a" value="x">`)
  const texts: string[] = []
  for (const name of ['keyboardChange', 'canceled'])
    field('a').addEventListener(name, () => texts.push(field('a').value))
  // Destroying from within beforeClose is allowed: the keyboard already counts as closed, so the
  // nested close() returns at once. The text is restored before "canceled" is told, which is why
  // the listener hears "x" last.
  wrappervirtualkeyboardExtension(field('a'), {
    fromFlex: true,
    'on-keyboard-beforeClose': (_, own) => own.destroy(),
  }).onIconClickVirtualKeyboard({ isoLanguageCustom: 'it' })
  await press('è', '{c}')
  expect([texts, keyboardOf(field('a')), document.body.children.length]).toEqual([['xè', 'x'], undefined, 1])
})

test('unlocking releases only what locking has locked', () => {
  show(
    markup`<p><input class="lockable"><input class="lockable" readonly><input type="checkbox" class="lockable"><input></p>`,
  )
  // A check box is locked by disabling it, as readonly has no effect on one. The second input was
  // readonly beforehand and has to stay so after unlocking.
  const states = () =>
    [...document.querySelectorAll('input')].map(({ readOnly, disabled }) =>
      readOnly ? 'read' : disabled ? 'off' : 'on',
    )
  zavInstance._lockUnlockInput(true, 'p')
  expect(states()).toEqual(['read', 'read', 'off', 'on'])
  zavInstance._lockUnlockInput(false, document.body)
  expect(states()).toEqual(['on', 'read', 'on', 'on'])
})

test('the text goes on at its end wherever the field was pressed, until a further press places the cursor', async () => {
  show(markup`<input id="a" class="virtualKeyboard" value="300,00">`)
  // Near the left edge, so the browser itself puts the cursor before the first digit.
  const position = { x: 2, y: 8 }
  // The keys are there at once from the second opening on.
  for (const key of ['1', '2']) {
    await userEvent.click(field('a'), { position })
    await press(key, '{a}')
  }
  await userEvent.click(field('a'), { position })
  // Without this wait the second press could come before the opening has moved the cursor to the
  // end. Once open, the press keeps its place, and "4" lands in front of "300,0012".
  await vi.waitUntil(keyboard)
  await userEvent.click(field('a'), { position })
  await press('4', '{a}')
  expect(field('a').value).toBe('4300,0012')
  // Text selected by the press is kept selected on opening, so "5" replaces all of it.
  field('a').addEventListener('click', () => field('a').select())
  await userEvent.click(field('a'))
  await press('5')
  expect(field('a').value).toBe('5')
})

test('its Enter key searches in a search field, and only ends the typing elsewhere', async () => {
  show(markup`<input id="a" class="virtualKeyboard" enterkeyhint="search"><input id="b" class="virtualKeyboard">`)
  const searched: string[] = []
  // The simulated Enter bubbles, so it is heard on the body. Field b only closes its keyboard and
  // adds nothing.
  document.body.addEventListener('keyup', ({ key, target }) => {
    if (key === 'Enter') searched.push((target as HTMLInputElement).value)
  })
  for (const id of ['a', 'b']) {
    await userEvent.click(field(id))
    await press(id, '{enter}')
  }
  expect([searched, keyboard()]).toEqual([['a'], null])
})

test('cancelling brings back a stored text that is longer than the field allows', async () => {
  show(markup`<input id="a" class="virtualKeyboard" maxlength="3" value="stored">`)
  await userEvent.click(field('a'))
  // Backspace leaves "store", still above the limit of 3, and {c} has to put back all six
  // characters.
  await press('{bksp}', '{c}')
  expect(field('a').value).toBe('stored')
})

test('what a real keyboard types while ours is open is told once', async () => {
  show(markup`<input id="a" class="virtualKeyboard"><input>`)
  const changed = vi.fn()
  field('a').addEventListener('change', changed)
  await userEvent.click(field('a'))
  await vi.waitUntil(keyboard)
  // On Tab the browser sends its own change event before the blur that closes the keyboard. The
  // keyboard notes that text as told and sends no second event.
  await userEvent.keyboard('12{Tab}')
  expect([field('a').value, changed.mock.calls.length]).toEqual(['12', 1])
})
