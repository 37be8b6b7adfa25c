/*
 * Checks when a user counts as typing, and that notices wait until he no longer does. The imported
 * module listens from the moment it is loaded and keeps one flag for the whole run, which passes
 * from test to test. The first test therefore needs its starting value, and later ones bring it
 * into a known state by a tap or a letter.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createServices } from '../services.ts'
import { testPlatform } from '../testing/platform.ts'
import { endOfTyping, isTyping } from './endOfTyping.ts'

let button: HTMLElement
let fields: HTMLInputElement[]
beforeEach(() => {
  document.body.innerHTML = '<button></button><input><input>'
  button = document.querySelector('button')!
  fields = [...document.querySelectorAll('input')]
})

function startTyping(): void {
  fields[0]!.focus()
  // `isTyping` needs both: the focus in a field, and an input event since the last tap or Enter.
  fields[0]!.dispatchEvent(new InputEvent('input', { bubbles: true }))
}

// The first test: nobody has typed yet.
test('a page that has just been loaded, and has put the cursor into a field, holds up nothing', async () => {
  fields[0]!.focus()
  await endOfTyping()
  expect(document.activeElement).toBe(fields[0])
})

test('whoever types into a field is left alone until he has left it, and the next one', async () => {
  button.focus()
  await endOfTyping()

  // The pauses of `endOfTyping` are timeouts of 500 ms, so 2000 ms of false time cover several of
  // them.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  try {
    const ended = vi.fn()
    startTyping()
    void endOfTyping().then(ended)
    // The flag still says typing and the focus is again in a field, so the wait goes on.
    fields[1]!.focus()
    await vi.advanceTimersByTimeAsync(2000)
    expect(ended).not.toHaveBeenCalled()
    // No click, only the focus leaves. One pause notices it and a second confirms it, about 1000
    // ms in all.
    button.focus()
    await vi.advanceTimersByTimeAsync(2000)
    expect(ended).toHaveBeenCalled()
  } finally {
    vi.useRealTimers()
  }
})

test('who types in a frame within a frame is left alone, too, until a tap there', async () => {
  let { body } = document
  // Two rounds put the text field into a frame inside a frame. Both are of this page's origin, so
  // their documents can be reached.
  for (let depth = 0; depth < 2; depth++) {
    const frame = body.appendChild(document.createElement('iframe'))
    body = frame.contentDocument!.body
  }
  body.innerHTML = '<button></button><textarea></textarea>'
  const field = body.querySelector('textarea')!
  // Ends the typing that an earlier test may have left behind.
  button.click()
  field.focus()
  // The listeners get into the frames only a moment after the focus does, so the event is repeated
  // until one hears it.
  await vi.waitFor(() => {
    field.dispatchEvent(new InputEvent('input', { bubbles: true }))
    expect(isTyping()).toBe(true)
  })
  // `click()` does not move the focus: the cursor is still in the field, yet the tap ends the
  // typing.
  body.querySelector('button')!.click()
  expect(isTyping()).toBe(false)
})

test('a notice that comes by itself takes no letters, and none of several is lost', async () => {
  const platform = testPlatform([])
  const { messageService } = createServices(platform)
  startTyping()
  for (const text of ['Ben has the case now', 'Photo 3 is too large', 'Photo 3 is too large'])
    void messageService.error('Notice', text)
  void messageService.confirm('', 'The case was closed', { onlyOk: true })
  // Nothing is on screen yet, but a notice that waits already counts as shown.
  expect([platform.dialogs.shown, messageService.isNoticeShown]).toEqual([[], true])
  button.click()
  // What he asks for now may fail for a reason of its own.
  expect(messageService.isNoticeShown).toBe(false)
  // Four were sent and three appear: the repeated one comes once, the others in the order of
  // sending.
  const texts = ['Ben has the case now', 'Photo 3 is too large', 'The case was closed']
  await vi.waitFor(() => expect(platform.dialogs.shown.map(({ text }) => text)).toEqual(texts))
})

test.each([
  ['a tap', () => button.click()],
  ['Enter', () => fields[0]!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))],
])('the answer to %s comes at once, also when the cursor has stayed in its field', async (_, ask) => {
  const platform = testPlatform([])
  const { messageService } = createServices(platform)
  startTyping()
  ask()
  void messageService.error('Not found', '')
  // Checked without any waiting, since the answer has to be there in the same step.
  expect(platform.dialogs.shown).toHaveLength(1)
  // A new letter after the request makes him a typing user again, so the second message is held
  // back.
  fields[0]!.dispatchEvent(new InputEvent('input', { bubbles: true }))
  void messageService.error('The line is dead', '')
  expect(platform.dialogs.shown.map(({ title }) => title)).toEqual(['Not found'])
})
