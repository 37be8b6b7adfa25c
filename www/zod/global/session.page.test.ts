/*
 * Checks when the page pings the server, when it signs the user out, and where it goes afterwards.
 * Time is faked and `fetch` is replaced by `answer`, which records the action of each request in
 * `actions`; the tests move the clock with `pass` and compare that list. Many of them stop one
 * millisecond before a limit and then step onto it, so that the exact moment is tested.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { startPage, ZavClass } from './zavClass.ts'

const minute = 60_000
let actions: string[]
/** What the next pings are answered with; nothing stands for a failure. */
let replies: (string | undefined)[]

/** Not a real response, whose body would arrive in real time. */
async function answer(address: string, { body }: RequestInit) {
  // A POST carries its action in the body, a GET in the query of its address.
  const action = new URLSearchParams((body as string | null) ?? address.split('?')[1]).get('action')!
  actions.push(action)
  // Once `replies` is used up, a ping gets undefined and so fails with status 500. Other actions
  // succeed with an empty text.
  const text = action === 'ping' ? replies.shift() : ''
  return { ok: text !== undefined, status: 500, headers: new Headers(), text: async () => text ?? '' }
}

beforeEach(() => {
  actions = []
  replies = []
  // Comes before `startPage`, so that timers the new page sets are faked too.
  vi.useFakeTimers()
  vi.stubGlobal('fetch', answer)
  vi.spyOn(window, 'close').mockReturnValue()
  vi.spyOn(console, 'log').mockReturnValue()
  // The new page object takes over the texts already loaded. The login page is replaced by a mock,
  // or a logout could lead the test's own page away.
  startPage(ZavClass, { messages: zavInstance.messages }).navigateToLoginPage = vi.fn()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/**
 * The async form also runs promise callbacks between the timers, which the answers of `fetch`
 * depend on.
 */
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)
/**
 * Calls the listener directly, because a real message would carry the test's own origin and
 * sender.
 */
const hear = (data: unknown, origin: string, source: Window = parent): void =>
  zavInstance.msgListener({ data, origin, source } as MessageEvent)

test("pings a minute before the server's session ends, six times at most, and signs an idle user out once", async () => {
  vi.stubGlobal('__sessionLength', 1800)
  vi.stubGlobal('__totalSessionLength', 30)
  zavInstance.pingTimeoutHook = vi.fn()
  zavInstance.ping(minute, minute)
  await pass(29 * minute - 1)
  expect(actions).toEqual([])
  await pass(minute)
  // `replies` is empty, so each ping fails; after the sixth no other follows, even in the 100
  // minutes below.
  expect(actions).toEqual(Array(6).fill('ping'))
  await pass(100 * minute)
  expect(actions.slice(6)).toEqual(['logout'])
  expect(zavInstance.pingTimeoutHook).toHaveBeenCalledOnce()
  expect(zavInstance.navigateToLoginPage).toHaveBeenCalledOnce()
})

// The session lasts 10 minutes and pings go out at minutes 3, 6 and 9. The first answer is only
// the starting point. A rise to 101 at minute 9 moves the end to 19, and one to 1000 at minute 6
// moves it to 16. As text, `1000` would sort before `999`, so that row needs a comparison by
// number.
test.each([
  [['100', '100', '100'], 10],
  [['100', '100', '101'], 19],
  [['999', '1000'], 16],
])('after the ping answers %j the session ends in minute %i', async (answers, end) => {
  replies = answers
  zavInstance.ping(10 * minute, 3 * minute)
  await pass(end * minute - 1)
  expect(actions).not.toContain('logout')
  await pass(1)
  expect(actions).toContain('logout')
})

test("a call moves the end of the session, or else the page's own timer", async () => {
  zavInstance.ping(10 * minute, 60 * minute)
  await pass(8 * minute)
  // Sent at minute 8, so the session now ends at minute 18 instead of 10.
  await zavInstance.ajaxCall({ action: 'work' })
  const fn = vi.fn()
  await pass(8 * minute)
  // The page's timer would fire after 1 ms and is set anew to one minute. If the old one kept
  // running beside it, `fn` would be called twice.
  zavInstance.sessionTimeoutInit({ tm: setTimeout(() => void fn(), 1), fn, ms: minute })
  await pass(2 * minute - 1)
  // Minute 18 less one millisecond: the page's own timer has fired and has not moved the end of
  // the session.
  expect([actions, fn.mock.calls.length]).toEqual([['work'], 1])
  await pass(1)
  expect(actions).toEqual(['work', 'logout'])
})

test('a page with unsaved input stays when its user is signed out, and offers another sign-in', async () => {
  // Stands for a page with unsaved input, which objects to being left.
  const holdPage = (event: Event): void => event.preventDefault()
  addEventListener('beforeunload', holdPage)
  zavInstance.ping(minute, 2 * minute)
  await pass(2 * minute)
  // Taken away before the checks, so that a failing one can't leave the test page holding on.
  removeEventListener('beforeunload', holdPage)
  expect(actions).toEqual(['logout'])
  expect(zavInstance.navigateToLoginPage).not.toHaveBeenCalled()
  expect(document.querySelector('#sumValidMessageBox a')).not.toBeNull()
  zavInstance.hideValidationPanel()
})

test('only the site around the page takes part in the logout, under its own name', async () => {
  const told = vi.spyOn(parent, 'postMessage').mockReturnValue()
  // Ignored, because the name in the message differs from its origin. The next is sent by the page
  // itself instead of its parent, and the third asks for a logout before any site has been
  // accepted.
  hear('setLogout;https://a.example', 'https://b.example')
  hear('setLogout;https://b.example', 'https://b.example', window)
  hear('doLogout', 'https://b.example')
  hear('setLogout;https://a.example', 'https://a.example')
  // Comes too late: `a.example` is already accepted, and the logout below is still reported to it.
  hear('setLogout;https://c.example', 'https://c.example')
  expect(actions).toEqual([])
  hear('doLogout', 'https://a.example')
  await pass(minute)
  expect(actions).toEqual(['logout'])
  expect(told).toHaveBeenCalledWith('logout', 'https://a.example')
  expect(zavInstance.navigateToLoginPage).not.toHaveBeenCalled()
})

test('the way back to another site keeps the session, and runs no script', async () => {
  zavInstance.logoutAndClose('true', 'javascript:void(0)')
  // Neither a request nor a busy page may result from the first call.
  expect([actions, document.querySelector('.busyOverlay')]).toEqual([[], null])
  zavInstance.relocate = vi.fn()
  zavInstance.logoutAndDashboard('https://a.example/dashboard')
  // Long enough for the logout and the move to the other site that follows it.
  await pass(1100)
  expect(actions).toEqual(['logout'])
  expect(zavInstance.relocate).toHaveBeenCalledWith('https://a.example/dashboard')
})
