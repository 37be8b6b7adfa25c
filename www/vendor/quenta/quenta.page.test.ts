/*
 * Runs the loader in a real page against a replaced `fetch`, from the login through the frame to
 * the result. Each test sets `answers` or the loader's fields, calls `execute`, and then plays the
 * framed page, either by a message to the window or by a changed fragment. What was asked is read
 * back from the last recorded request. Loader, answers and address are renewed around each test,
 * since the window and its address are shared.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ZavLoginInformation, ZavSignatureInformation } from './logins.ts'
import { Quenta } from './quenta.ts'

let loader: Quenta
let answers: Record<string, unknown>
/**
 * Answers as the server does, with a call of the function that the query names, whose argument is
 * looked up by that name. The request that ends a session names none, but nobody reads its answer.
 */
const ask = vi.fn(async (address: string | URL | Request) => {
  const callback = new URL(String(address)).searchParams.get('callback')!
  return new Response(`${callback}(${JSON.stringify(answers[callback])});`)
})
/**
 * Unless encoded, the "+" would arrive as a blank and the "&" would end the value.
 */
const login = new ZavSignatureInformation('a+b&c', '700100', 'nordlicht')
const frame = (): HTMLIFrameElement | null => document.querySelector('iframe.modelIFrame')

beforeEach(() => {
  vi.stubGlobal('fetch', ask)
  loader = new Quenta()
  // `host` has to be set before `init`, which clears old cookies only for a host that can be
  // parsed. It is the page's own origin, so the messages sent by `finish` count as coming from the
  // server.
  Object.assign(loader, { host: location.origin, productVariant: 'quintaro', onSuccess: vi.fn(), onError: vi.fn() })
  const page = `${location.origin}/zaziduvarureriv/GraphicalPartSelectionPage.html`
  loader.init(page, 'graphicSelection', document.body, 'modelIFrame')
  answers = { 'quenta.setCId': { cid: 'cid=abc' }, 'quenta.getData': '<result/>' }
})
afterEach(() => {
  // Comes first, while faked timers are still in place, so that the interval is cleared by the
  // same clock that made it. It also ends the listener on the window, through which this loader
  // would hear the next test's messages.
  loader.deleteIframe()
  vi.useRealTimers()
  history.replaceState(null, '', location.href.split('#')[0])
  vi.unstubAllGlobals()
  ask.mockClear()
})

const sent = (): URLSearchParams => new URL(String(ask.mock.lastCall![0])).searchParams
/** What the page in the frame sends when the user is done. */
const finish = (address: string, origin = location.origin): void =>
  void dispatchEvent(new MessageEvent('message', { data: { message: address }, origin }))

test('logs in, shows the page, and fetches the result once the user is done', async () => {
  await loader.execute(login, loader.getZEXXml({ az: 4711 }))
  expect(sent().get('signature')).toBe('a+b&c')
  expect(frame()!.src).toBe(
    `${location.origin}/vehicleRepair/graphicalPartSelectionPage.tmpl?cid=abc&productVariant=quintaro`,
  )
  const here = location.href.split('#')[0]!
  // Only the second word of a piece counts, so "ready_47_11" gives 47.
  finish(`${here}#ready_47_11~cid_abc`)
  await vi.waitFor(() => expect(loader.onSuccess).toHaveBeenCalledWith(loader, '<result/>'))
  expect([sent().get('az'), sent().get('cid'), sent().get('destination')]).toEqual(['47', 'abc', 'graphicSelection'])
})

// Only the first message comes from a foreign origin and is reported. The others are dropped
// silently: one names another origin, one has three pieces instead of two, and the last has no
// origin like the page's. The single request is the login.
test('takes no message from elsewhere, nor one that leads elsewhere', async () => {
  await loader.execute(login, '')
  const here = location.href.split('#')[0]!
  finish(`${here}#ready_1~cid_2`, 'https://other.example')
  finish('https://other.example/#ready_1~cid_2')
  finish(`${here}#ready_1~cid_2~x`)
  finish('javascript:alert(1)')
  expect(ask).toHaveBeenCalledOnce()
  expect(loader.onError).toHaveBeenCalledExactlyOnceWith(
    `Cross Site Scripting fault http: https: | ${location.hostname} other.example`,
  )
})

test('hands other messages of the page to the caller', async () => {
  loader.onMessage = vi.fn()
  await loader.execute(login, '')
  // The `type` keeps `message` from being taken for an address. From a foreign origin such data is
  // ignored without an error.
  const data = { type: 'chapterLoaded', message: 'x' }
  for (const origin of ['https://other.example', location.origin])
    dispatchEvent(new MessageEvent('message', { data, origin }))
  expect(loader.onMessage).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ data, origin: location.origin }))
})

test.each([
  ['#ready_4711~cid_xyz', { az: '4711', cid: 'xyz' }, '#ready=4711'],
  ['#/my_case&ready_4711~cid_xyz', { az: '4711', cid: 'xyz' }, '#ready=4711'],
  ['#ready', { az: null, cid: 'abc' }, '#ready'],
  ['#ready_1~cid_2~x', undefined, ''],
  ['#ready=4711', undefined, '#ready=4711'],
])('finds %s in its own address, once', async (hash, asked, afterwards) => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  // The second login takes the place of the first.
  await loader.execute(login, '')
  // Showing the second frame clears the first interval; two of them would look at the address
  // twice as often.
  await loader.execute(login, '')
  ask.mockClear()
  history.replaceState(null, '', hash)
  // Four looks, one every 500 ms, but at most one request: "#ready_4711" is rewritten to
  // "#ready=4711", which later looks pass over, and a bare "#ready" stops the polling. `fetch` is
  // called before the first wait, so the count can be checked at once.
  vi.advanceTimersByTime(2000)
  expect(ask).toHaveBeenCalledTimes(asked ? 1 : 0)
  if (asked) expect({ az: sent().get('az'), cid: sent().get('cid') }).toEqual(asked)
  expect(location.hash).toBe(afterwards)
})

test('logs in by password with a record and a style sheet, forgets an old session and ends the new one', async () => {
  document.cookie = 'JSESSIONID=old;path=/'
  answers['quenta.setCId'] = { cid: 'cid=abc', session: 's&1' }
  loader.productVariant = 'dorventa'
  loader.init(
    `${location.origin}/Mervalo/vehicleSelection/model.html`,
    'model',
    document.body,
    'modelIFrame',
    '/own.css',
  )
  expect(document.cookie).not.toContain('JSESSIONID')
  // A login given as a function is called only when the query is built. `execute` also renames the
  // variant, so query and frame both say "pellucor".
  await loader.execute(() => new ZavLoginInformation('700100', 'nordlicht', 'p#w'), { az: 1 })
  expect(Object.fromEntries(sent())).toMatchObject({
    pwd: 'p#w',
    ZEX: '{"az":1}',
    style: '/own.css',
    productVariant: 'pellucor',
  })
  expect(frame()!.src).toBe(`${location.origin}/Mervalo/w/vehicleSelection/model.htm?cid=abc&productVariant=pellucor`)
  loader.invalidate()
  const [address, { body }] = ask.mock.lastCall as unknown as [string, RequestInit]
  expect([address, String(body)]).toEqual([`${location.origin}/sessionKill`, 'sessionId=s%261'])
})

test.each([
  [{ error: 'Unknown account' }, 'Unknown account'],
  [{}, 'Anmeldung nicht erfolgreich. Bitte überprüfen Sie Ihre Eingabe.'],
])('the login answer %o shows no page', async (answer, text) => {
  // Without a `cid` there is no conversation to show. The server's own error text goes first, and
  // the general one fills in.
  answers['quenta.setCId'] = answer
  await loader.execute(login, '')
  expect(loader.onError).toHaveBeenCalledWith(text)
  expect(frame()).toBeNull()
})

test('sends the account to no address without encryption', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  // Plain http is accepted for the local machine only. The refusal is thrown before `fetch` and
  // reaches the caller through `onError`.
  loader.host = 'http://components.example'
  await loader.execute(login, '')
  expect(ask).not.toHaveBeenCalled()
  expect(loader.onError).toHaveBeenCalledOnce()
})

test('writes start parameters as XML', () => {
  expect(loader.getZEXXml({ a: 1, b: null, c: { d: '<x> & "y"' } })).toBe(
    '<?xml version="1.0" ?><data><a>1</a><c><d>&#60;x&#62; &#38; &#34;y&#34;</d></c></data>',
  )
  expect(loader.getZEXXml('text')).toBe('')
})
