/*
 * Tests how the slot decides between rewriting the open dialog and putting another above it, and
 * which notices a closing tells. A small dialog kit keeps the open dialogs in `screen`, so that
 * order and number can be read at any moment. It closes a dialog in two ways: through the signal,
 * as the slot does, or through `back`, which the slot learns of only from the resolved promise.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createAppState, type AppState, type ModalData } from '../shell/appState.ts'
import type { DialogKit, DialogOptions } from '../shell/dialogKit.ts'
import { AppEvents } from '../shell/events.ts'
import { MessageSlot } from './messageSlot.ts'

const page = {}
let state: AppState
let events: AppEvents
let slot: MessageSlot
/** Texts of the dialogs on screen, the newest last, each with a way to close it as the back key does. */
let screen: { message: ModalData; back: () => void }[]
const texts = () => screen.map(({ message }) => message.text)

const dialogs: DialogKit = {
  openCount: 0,
  closeAll: async () => {},
  open: <Result>(_: object, parameters = {}, options: DialogOptions = {}) =>
    new Promise<Result | undefined>((resolve) => {
      const dialog = {
        message: (parameters as { message: ModalData }).message,
        back: () => close(undefined),
      }
      const close = (result?: Result) => {
        screen.splice(screen.indexOf(dialog), 1)
        resolve(result)
      }
      screen.push(dialog)
      // The slot aborts with the answer as the reason, so `ok()` makes this promise resolve with
      // "USER_OK".
      options.signal?.addEventListener('abort', () => close(options.signal?.reason as Result))
      // Without this call a notice would count as readable only once it is closed, and `await
      // slot.tell(...)` would hang.
      options.afterOpen?.()
    }),
}

beforeEach(() => {
  screen = []
  state = createAppState()
  events = new AppEvents()
  slot = new MessageSlot(dialogs, events, state)
})

test('of several messages the user reads the last one, in one dialog', async () => {
  const cancelled = vi.fn()
  events.onAppWide('modal:cancel', cancelled)
  state.loading = true
  const first = slot.tell(page, { text: 'first', parameters: { bindHtml: true } })
  await slot.tell(page, { text: 'second' })
  await first
  expect(texts()).toEqual(['second'])
  // `bindHtml` of the first message must not survive, or the second text would be taken for
  // markup. The slot lays the empty message under each new one for that.
  expect(state.modalData).toMatchObject({ text: 'second', parameters: {} })
  expect(state.loading).toBe(false)

  slot.cancel()
  expect(texts()).toEqual([])
  await slot.tell(page, { text: 'third' })
  expect(texts()).toEqual(['third'])
  // `cancel` removes the dialog from the slot's list before it aborts, so `show` finds nothing
  // left to remove and does not raise the notice again.
  expect(cancelled).toHaveBeenCalledOnce()
})

test('a question keeps its own text; a message that comes meanwhile is shown above it', async () => {
  const answer = slot.show(page, { text: 'Delete 3 photos?' })
  await slot.tell(page, { text: 'The server is busy' })
  expect(texts()).toEqual(['Delete 3 photos?', 'The server is busy'])
  slot.cancel()
  expect(texts()).toEqual(['Delete 3 photos?'])
  slot.ok()
  expect(await answer).toBe('USER_OK')
})

test('a question over a message ends alone', async () => {
  await slot.tell(page, { text: 'Saved' })
  const answer = slot.show(page, { text: 'Delete?' })
  slot.cancel()
  expect(await answer).toBe('USER_CANCEL')
  expect(texts()).toEqual(['Saved'])
  // `modalData` follows the newest dialog and falls back to the one beneath it.
  expect(state.modalData.text).toBe('Saved')
})

test('OK is told to the pages while the dialog is still open, a cancel only to the app', async () => {
  const heard: string[] = []
  events.on('modal:ok', () => heard.push(`ok ${screen.length}`))
  events.on('modal:cancel', () => heard.push('page heard cancel'))
  events.onAppWide('modal:cancel', () => heard.push(`cancel ${screen.length}`))
  void slot.show(page, {})
  slot.ok()
  void slot.show(page, {})
  slot.cancel()
  // With no dialog open the notice is still raised, which gives "cancel 0"; only the closing is
  // skipped.
  slot.cancel()
  expect(heard).toEqual(['ok 1', 'cancel 1', 'cancel 0'])
})

test('a dialog closed by the back key, or never shown, counts as cancelled', async () => {
  const cancelled = vi.fn()
  events.onAppWide('modal:cancel', cancelled)
  const closed = slot.show(page, {})
  screen[0]!.back()
  expect(await closed).toBe('USER_CANCEL')

  vi.spyOn(console, 'error').mockImplementationOnce(() => {})
  vi.spyOn(dialogs, 'open').mockRejectedValueOnce(new Error('no room'))
  await slot.tell(page, { text: 'lost' })
  // One from the back key, one from the failed opening. `tell` resolves in that case too, although
  // `afterOpen` was never called.
  expect(cancelled).toHaveBeenCalledTimes(2)
  await slot.tell(page, { text: 'next' })
  expect(texts()).toEqual(['next'])
})
