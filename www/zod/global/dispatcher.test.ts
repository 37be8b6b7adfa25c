/*
 * Checks how a page sends requests to the server and reacts to the answers, and how page objects
 * are built and extended. A stub stands in for `fetch`, so a test calls the page object, then
 * reads back what the stub received or what the page showed. Before each test the stub is emptied,
 * the answer is set to a small JSON success and a new page object is started. Tests that need
 * another outcome replace the answer before they call.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { reportedFailure, type RequestFailure } from './requests.ts'
import { extendPage, framePageClass, startPage, ZavClass } from './zavClass.ts'

type Answer = [body: string, init?: ResponseInit]

const fetched = vi.fn<(address: string, init: RequestInit) => Promise<Response>>()
/**
 * Read when a request is made, not when the stub is set up, so a test can still change it after
 * the setup has run.
 */
let answer: Answer | 'no connection'

beforeEach(() => {
  answer = ['{"ok":true}', { headers: { 'Content-Type': 'application/json' } }]
  // The reset also drops calls and one-time answers left from the test before, which the counts
  // and `lastCall` rely on.
  fetched.mockReset().mockImplementation(async () => {
    if (answer === 'no connection') throw new TypeError('Failed to fetch')
    return new Response(...answer)
  })
  vi.stubGlobal('fetch', fetched)
  const page = startPage(ZavClass, {
    serverBasePath: '/app/',
    cid: 7,
    messages: { 'common.message.noConnection': 'offline', 'common.message.failed': 'Failed.' },
  })
  // Replaced by spies on the page itself: the dispatcher looks these members up on `zavInstance`
  // at the time of the call, so the tests can count them.
  page.showExceptions = vi.fn()
  page.sessionTimeoutInit = vi.fn()
  // Vitest runs a function returned from `beforeEach` after the test, which gives the real `fetch`
  // back.
  return () => vi.unstubAllGlobals()
})

/** Address, form fields and method of the last request. */
function sent(): { path: string; fields: [string, string][]; method: string; headers: Headers } {
  const [address, init] = fetched.mock.lastCall!
  const url = new URL(address, 'http://server')
  // A GET carries its fields in the address, other methods in the body.
  const form = init.method === 'GET' ? url.searchParams : new URLSearchParams(init.body as string)
  // Dropped so that the remaining fields can be compared as an exact list.
  const fields = [...form].filter(([name]) => !['_', 'requestId'].includes(name))
  return { path: url.pathname, fields, method: init.method!, headers: new Headers(init.headers) }
}

test('a call carries the conversation, lists as repeated fields, and is never cached', async () => {
  // One value of each kind: the list repeats its name with brackets, null becomes an empty field,
  // and the nested record puts its key in brackets. The data has no `cid`, so the 7 of the page is
  // added at the end.
  const data = { action: 'a b', chapters: ['x', 'y'], none: null, flag: true, record: { inner: 1 } }
  await expect(zavInstance.ajaxCall(data)).resolves.toEqual({ ok: true })
  expect(sent()).toMatchObject({
    path: '/app/dispatcher--/call',
    method: 'GET',
    fields: [
      ['action', 'a b'],
      ['chapters[]', 'x'],
      ['chapters[]', 'y'],
      ['none', ''],
      ['flag', 'true'],
      ['record[inner]', '1'],
      ['cid', '7'],
    ],
  })
  const first = fetched.mock.lastCall![0]
  expect(first).toMatch(/action=a\+b&chapters%5B%5D=x&.*&_=\d+$/)
  await zavInstance.ajaxCall(data)
  // The same data gives a different address the second time, because of the changing `_` field; a
  // cached answer would need an equal one.
  expect(fetched.mock.lastCall![0]).not.toBe(first)
  expect(zavInstance.sessionTimeoutInit).toHaveBeenCalledTimes(2)
})

// The page's conversation steps in for any falsy `cid`, so 0 and the empty string become 7, while
// -1 is truthy and goes out unchanged.
test.each([
  [-1, '-1'],
  [0, '7'],
  ['', '7'],
])('conversation %j is sent as %s', async (cid, expected) => {
  await zavInstance.ajaxCall({ cid }, { type: 'POST' })
  expect(sent()).toMatchObject({ method: 'POST', fields: [['cid', expected]] })
})

// A string gets no `cid` added. The session goes between path and query, since the address is
// split at the question mark first.
test('a ready text goes out as it is, to the address that is given, with the session in it', async () => {
  zavInstance.sessionId = 'S1'
  await zavInstance.ajaxCall('{"a":1}', { url: '/app/call?action=x', method: 'POST', contentType: 'application/json' })
  expect(fetched.mock.lastCall).toMatchObject(['/app/call;jsessionid=S1?action=x', { body: '{"a":1}' }])
  expect(sent().headers.get('Content-Type')).toBe('application/json')
})

// A body that begins like markup or JSON gives way to the status text, so `<html>` with 404 reads
// "Not Found. (404)". Without a status text the general message is used, hence "Failed. (502)".
// The last row shows that status 200 still fails when JSON was asked for and something else came.
test.each<[string, Answer | 'no connection', string]>([
  ['an error page', ['<html>', { status: 404, statusText: 'Not Found' }], 'Not Found. (404)'],
  ['a text', ['Out of <b>paint</b>', { status: 500 }], 'Out of <b>paint</b>. (500)'],
  ['an error page of HTTP/2', ['<html>', { status: 502 }], 'Failed. (502)'],
  ['nothing', 'no connection', 'offline'],
  ['something else than JSON', ['oops'], 'oops. (200)'],
])('a call that is answered with %s fails and says so', async (_name, given, expected) => {
  answer = given
  const error = vi.fn()
  // `error` only listens and does not replace the page's display, so both are expected to be
  // called once.
  await expect(zavInstance.ajaxCall({}, { dataType: 'json', error })).rejects.toThrow()
  expect(zavInstance.showExceptions).toHaveBeenCalledExactlyOnceWith(expected)
  expect(error).toHaveBeenCalledTimes(1)
})

test('a caller that handles the failure is the only one to show it', async () => {
  answer = ['', { status: 503 }]
  const failed = vi.fn<(failure: RequestFailure) => void>()
  // Handling the failure with `fail` does not settle the promise; it still rejects and has to be
  // caught here.
  await zavInstance.ajaxCall({}, { fail: failed }).catch(() => {})
  expect(failed.mock.lastCall![0].status).toBe(503)
  expect(zavInstance.showExceptions).not.toHaveBeenCalled()
})

test('the page is busy from the first request to the last, or as long as a caller keeps it', async () => {
  const start = (zavInstance.ajaxStart = vi.fn(zavInstance.ajaxStart))
  const stop = (zavInstance.ajaxStop = vi.fn(zavInstance.ajaxStop))
  // Answers held open by hand let two requests overlap. The third call finds no queued answer left
  // and gets the ordinary one at once.
  const answers = [1, 2].map(() => Promise.withResolvers<Response>())
  for (const { promise } of answers) fetched.mockReturnValueOnce(promise)
  const first = zavInstance.ajaxCall({})
  expect(start).toHaveBeenCalledTimes(1)
  const second = zavInstance.ajaxCall({})
  await zavInstance.ajaxCall({}, { global: false })
  answers[0]!.resolve(new Response())
  await first
  // The second request is still open, so the end of the first must not uncover the page.
  expect(stop).not.toHaveBeenCalled()
  answers[1]!.resolve(new Response())
  await second
  await vi.waitFor(() => expect(stop).toHaveBeenCalledTimes(1))
  expect(start).toHaveBeenCalledTimes(1)

  // With `keep` set, the end of a request no longer calls `ajaxStop`, so the count stays at one.
  zavInstance.ajaxStart(true)
  await zavInstance.ajaxCall({}).always(() => {})
  // Gives a late stop the time to arrive; checked at once, the count could pass too early.
  await new Promise((resolve) => setTimeout(resolve))
  expect(stop).toHaveBeenCalledTimes(1)
  // The kept state lives in the dispatcher module, not in the page object, and would otherwise
  // last into the following tests.
  zavInstance.ajaxStop()
})

// Lists repeat the plain name here, without the brackets of `ajaxCall`. DELETE travels as POST
// with its name in `X-Requested-With`, and empty `params` still leave a question mark at the end.
test('a relayed request names service, path and query, and its real method in a header', async () => {
  const params = { sources: ['a', 'b c'], embedded: 'owner' }
  await zavInstance.ajaxCallApiDispatcher('zelkoraV1', { url: 'templates', params })
  expect(fetched.mock.lastCall![0]).toMatch(
    /^\/app\/httpClientDispatcher\/zelkoraV1\/templates\?sources=a&sources=b%20c&embedded=owner&_=/,
  )
  await zavInstance.ajaxCallApiDispatcher('zelkoraV1', { url: '/x', method: 'DELETE', params: {}, headers: { A: 'b' } })
  expect(fetched.mock.lastCall![0]).toBe('/app/httpClientDispatcher/zelkoraV1/x?')
  expect(sent().method).toBe('POST')
  expect(Object.fromEntries(sent().headers)).toMatchObject({ a: 'b', 'x-requested-with': 'DELETE' })
  // The missing key throws before any promise exists, so the call is wrapped in a function, and
  // the count of requests stays at two.
  expect(() => zavInstance.ajaxCallApiDispatcher('', { url: 'x' })).toThrow('Parameter configKey is required')
  expect(fetched).toHaveBeenCalledTimes(2)
})

test('a failed relayed request is for its caller alone', async () => {
  answer = ['', { status: 500 }]
  await expect(zavInstance.ajaxCallApiDispatcher('key', { url: 'x' })).rejects.toMatchObject({ status: 500 })
  expect(zavInstance.showExceptions).not.toHaveBeenCalled()
})

// Starting a page of the frame class replaces the one from the setup. The refusal reaches the
// caller both through `fail` and as a rejection.
test('inside the app a call sends nothing, says so and fails', async () => {
  const say = vi.fn()
  startPage(framePageClass(say), { messages: { 'common.message.needsWeb': 'needs the web' } })
  const fail = vi.fn()
  await expect(zavInstance.ajaxCall({ action: 'x' }, { fail })).rejects.toThrow('needs the web')
  expect(say).toHaveBeenCalledExactlyOnceWith('needs the web')
  expect(fail).toHaveBeenCalledTimes(1)
  expect(fetched).not.toHaveBeenCalled()
})

test('a page class adds and replaces members, also for the members of its base', () => {
  const Base = ZavClass.extend({ showInfo: vi.fn(), vMap: { a: 1 } })
  const Page = Base.extend({ getHtmlEncodedMessage: (key: string) => `[${Base.members.getHtmlEncodedMessage(key)}]` })
  const page = startPage(Page, { messages: { a: '<i>' } })
  // Taken off the page on purpose: the member has to work without `this`. The base encodes `<i>`
  // first, then the page class adds its brackets.
  const { getHtmlEncodedMessage } = page
  expect(getHtmlEncodedMessage('a')).toBe('[&lt;i&gt;]')
  expect(page.vMap).toEqual({ a: 1 })
  // Extending makes a new class and leaves the one it starts from as it was.
  expect(new ZavClass()).not.toHaveProperty('vMap')
})

test('a script adds its features to the page object that is there', () => {
  const page = startPage(ZavClass.extend({ vMap: { a: 1, b: 1 } }))
  // Records are merged key by key, so `a` stays 1 while `b` becomes 2; null replaces the function
  // that was there.
  extendPage({ vMap: { b: 2 }, relocate: null })
  expect(page).toMatchObject({ vMap: { a: 1, b: 2 }, relocate: null })
  // With no page object present, `extendPage` creates one that has the usual members too.
  delete (globalThis as Partial<typeof globalThis>).zavInstance
  extendPage({ vMap: { c: 3 } })
  expect(zavInstance).toMatchObject({ vMap: { c: 3 }, ajaxCall: expect.any(Function) })
})

test('an answer can be a refusal', () => {
  expect(reportedFailure({ error: 'Locked', title: 'Not saved' })).toEqual({ text: 'Locked', title: 'Not saved' })
  expect(reportedFailure({ exception: 'Locked' })?.text).toBe('Locked')
  // A null `error`, an empty list, a text and null itself all count as ordinary answers.
  expect([{ error: null }, [], 'text', null].map(reportedFailure)).toEqual([null, null, null, null])
})
