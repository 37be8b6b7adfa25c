/*
 * Drives `keepSession` with fake timers, a stand-alone event target as screen and a mocked state
 * of typing. `start` wires it to a test session, after which time is moved on or
 * `server.onSessionEnd`, which `keepSession` sets, is called as if the server had ended the
 * session. The async timer calls also let pending promises run, which the steps after the sign-out
 * need.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { offlineTokenID } from '../shell/storageService.ts'
import { keepSession } from './keepSession.ts'
import { createTestSession } from './testing/testSession.ts'

/** The text that the user is writing, until he has. */
const text = vi.hoisted(() => ({ written: undefined as Promise<void> | undefined }))
// Both functions read `text.written` at the time of the call, so a test can begin and end the
// typing midway.
vi.mock('../dialogs/endOfTyping.ts', () => ({
  isTyping: () => text.written !== undefined,
  endOfTyping: () => text.written,
}))

// The clock has to be faked before `start`, because `keepSession` notes the time and sets its
// interval at once.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * The token is stored before `keepSession` begins, and the page is an inner one, as the end of a
 * session is ignored elsewhere. `translate` returns its key, so texts can be compared as keys.
 */
function start(token: string | undefined) {
  const screen = Object.assign(new EventTarget(), { visibilityState: 'visible' as DocumentVisibilityState })
  const session = createTestSession()
  session.storage.getStorage().token = token
  const needs = {
    ...session,
    navigation: { ...session.navigation, current: 'inner.dashboard' },
    sessionService: { refreshSession: vi.fn(async () => {}) },
    i18nService: { translate: (text = '') => text },
    messageService: { error: vi.fn(async () => {}) },
  }
  keepSession(needs, screen as unknown as Document)
  return { ...needs, screen, signs: needs.sessionService.refreshSession }
}
const hour = 60 * 60_000

test('an hour on one page does not end the session; an app in the background lets it end', () => {
  const { screen, signs } = start('token')
  vi.advanceTimersByTime(hour)
  // The timer looks every minute and sends when ten have passed: at 10, 20, 30, 40, 50 and 60
  // minutes.
  expect(signs).toHaveBeenCalledTimes(6)
  screen.visibilityState = 'hidden'
  vi.advanceTimersByTime(hour)
  expect(signs).toHaveBeenCalledTimes(6)
  screen.visibilityState = 'visible'
  // An hour has passed since the last sign, so coming back sends one at once instead of at the
  // next minute.
  screen.dispatchEvent(new Event('visibilitychange'))
  expect(signs).toHaveBeenCalledTimes(7)
})

test.each([
  ['nobody is signed in', undefined, true],
  ['the server does not know the session', offlineTokenID, true],
  ['there is no connection', 'token', false],
])('nothing is sent while %s', (_, token, online) => {
  const { state, signs } = start(token)
  state.online = online
  vi.advanceTimersByTime(hour)
  expect(signs).not.toHaveBeenCalled()
})

test('a session that the server has ended leads to the sign-in, and says so', async () => {
  const { server, storage, navigation, messageService } = start('token')
  server.onSessionEnd!()
  // With no text and no part selection to wait for, the sign-out happens within the call itself.
  expect(storage.getStorage().token).toBeUndefined()
  await vi.advanceTimersByTimeAsync(0)
  expect(navigation.go).toHaveBeenCalledWith('auth.login')
  expect(messageService.error).toHaveBeenCalledWith('session.ended.Title', 'session.ended.Text')
})

test('who marks damage when the session ends signs in again after that', async () => {
  const { server, state, storage, navigation } = start('token')
  state.isPartSelectionOpen = true
  server.onSessionEnd!()
  await vi.advanceTimersByTimeAsync(hour)
  // Even after an hour the open part selection holds everything back, token included.
  expect([storage.getStorage().token, navigation.go.mock.calls]).toEqual(['token', []])
  state.isPartSelectionOpen = false
  // The wait looks again every 500 ms, so a second is enough to notice the closing.
  await vi.advanceTimersByTimeAsync(1000)
  expect(navigation.go).toHaveBeenCalledWith('auth.login')
})

test.each([
  ['leads to the sign-in when the user has written his text', 'token', undefined],
  ['ends no other that he has opened meanwhile', 'new', 'new'],
])('an ended session %s', async (_, tokenByThen, token) => {
  const { promise, resolve: end } = Promise.withResolvers<void>()
  text.written = promise
  onTestFinished(() => void (text.written = undefined))
  const { server, storage, navigation } = start('token')
  server.onSessionEnd!()
  await vi.advanceTimersByTimeAsync(5000)
  expect(navigation.go).not.toHaveBeenCalled()
  // `signInAgain` compares the token with the one it began with: `token` is still the same and is
  // removed, `new` belongs to a later session and stays.
  storage.getStorage().token = tokenByThen
  end()
  await vi.advanceTimersByTimeAsync(0)
  expect(storage.getStorage().token).toBe(token)
})

test('who has written his text after the end of the session signs in again as soon as he asks for something', async () => {
  // This promise never settles, so only a further request after the typing can end the wait.
  text.written = new Promise(() => {})
  onTestFinished(() => void (text.written = undefined))
  const { server, storage } = start('token')
  server.onSessionEnd!()
  await vi.advanceTimersByTimeAsync(0)
  // A second end while he still types neither starts another sign-in nor cuts the wait short.
  server.onSessionEnd!()
  await vi.advanceTimersByTimeAsync(0)
  expect(storage.getStorage().token).toBe('token')
  text.written = undefined
  // Now nothing is being typed, so this call releases the wait that the first one began.
  server.onSessionEnd!()
  await vi.advanceTimersByTimeAsync(0)
  expect(storage.getStorage().token).toBeUndefined()
})
