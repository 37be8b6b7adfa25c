/*
 * Runs ServerRequests against a stubbed global fetch and checks what goes out (address, method,
 * body, token, ids) and how answers and failures come back. Each test first sets what fetch gives,
 * then makes a request, then reads the recorded calls. The mock is shared and reset after each
 * test, so a test sees its own calls alone. The last test also replaces the clock, to tell a slow
 * answer from a silent one.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { isReactive } from 'vue'
import { FailedRequest, fillAddress, ServerRequests } from './serverRequests.ts'
import { longestSilence } from './transport.ts'

const fetchMock = vi.fn<typeof fetch>()
vi.stubGlobal('fetch', fetchMock)
afterEach(() => fetchMock.mockReset())

const json = (value: unknown, status = 200) => new Response(JSON.stringify(value), { status })
const create = () => new ServerRequests({ selectedApiDomain: 'claims.example', token: 'secret' })
/**
 * Looks at the first call since the reset, so it suits tests in which the first request is the one
 * that matters.
 */
const sent = () => {
  const [address, init] = fetchMock.mock.calls[0]!
  return { address, method: init!.method, body: init!.body, token: new Headers(init!.headers).get('Access-Token') }
}

// A place without a value goes with its slash, and null never reaches the query, though an empty
// text and false or true values do. Encoding keeps "a/../b" within one segment of the path. In the
// third row `id` comes from the body, whose other member `rest` stays out of the address.
test.each([
  ['/cases/:id/notes/:noteId', { id: '7' }, undefined, '/cases/7/notes'],
  [
    '/cases/:id',
    { id: 'a/../b', blocks: '', offline: true, none: null },
    undefined,
    '/cases/a%2F..%2Fb?blocks=&offline=true',
  ],
  ['/cases/:id/lock', {}, { id: '7', rest: 1 }, '/cases/7/lock'],
  ['/lists', { x: 'a&b=c' }, undefined, '/lists?x=a%26b%3Dc'],
])('address %s', (template, parameters, body, address) => {
  expect(fillAddress(template, parameters, body)).toBe(address)
})

test('a write without a body of its own sends its parameters as the body', async () => {
  fetchMock.mockResolvedValue(json({ resultCode: 'OK', lockdata: { id: '7' } }))
  // With no body given, `id` serves twice: it fills the path and is sent as JSON. It does not
  // return in the query, which holds the request's id alone.
  const answer = await create().put<{ lockdata: object }>('caseLock', { id: '7' })
  expect(sent()).toEqual({
    address: expect.stringMatching('^https://claims.example/api/cases/7/lock[?]requestId='),
    method: 'PUT',
    body: '{"id":"7"}',
    token: 'secret',
  })
  expect(isReactive(answer.lockdata)).toBe(true)
})

test('the server learns which language the user chose', async () => {
  fetchMock.mockResolvedValue(json({}))
  await new ServerRequests({ selectedApiDomain: 'claims.example', language: 'de' }).get('caseStates')
  expect(new Headers(fetchMock.mock.lastCall![1]!.headers).get('Accept-Language')).toBe('de')
})

// Links in answers may lead anywhere, so both ways of passing the token, header and query, compare
// origins first. A link without a host is resolved against the chosen server and counts as its
// own.
test('the token goes to no other server', async () => {
  const server = create()
  fetchMock.mockImplementation(() => Promise.resolve(new Response('x')))
  await server.getFile('https://elsewhere.example/file.pdf')
  expect(sent().token).toBeNull()
  expect(server.withToken('https://elsewhere.example/a')).toBe('https://elsewhere.example/a')
  expect(server.withToken('/files/1?type=pdf')).toBe('https://claims.example/files/1?type=pdf&access-token=secret')
})

test.each([
  ['signed-in-offline', {}],
  ['secret', { anonymous: true }],
])('requests without a token: stored "%s", options %o', async (token, options) => {
  fetchMock.mockResolvedValue(json({}))
  await new ServerRequests({ selectedApiDomain: 'claims.example', token }).get('offices', {}, options)
  expect(sent().token).toBeNull()
})

// The session ends only if the request relied on the stored token. The third row brings that very
// token as a header of its own, and still nothing is called: what decides is that the header is
// there, not its value.
test.each([
  ['the stored session', {}, 1],
  ['the session of one step', { headers: { 'Access-Token': 'step' } }, 0],
  ['the session that is being left', { headers: { 'Access-Token': 'secret' } }, 0],
  ['nobody', { anonymous: true }, 0],
])('a server that does not know %s ends the session: %o, %i', async (_, options, times) => {
  // A body can be read only once, so a function gives each call a fresh Response.
  fetchMock.mockImplementation(async () => json({}, 401))
  const server = create()
  server.onSessionEnd = vi.fn()
  await expect(server.get('offices', {}, options)).rejects.toThrow('401')
  expect(server.onSessionEnd).toHaveBeenCalledTimes(times)
})

test('failures carry status and body; without a server there is no body', async () => {
  fetchMock.mockResolvedValueOnce(json({ resultCode: 'BadCredentials' }, 401))
  await expect(create().post('login', {})).rejects.toMatchObject({
    status: 401,
    data: { resultCode: 'BadCredentials' },
  })
  // When fetch itself rejects, the error is turned into a FailedRequest with status 0, so callers
  // need to know one kind of failure only.
  fetchMock.mockRejectedValueOnce(new TypeError('network'))
  const failure = await create()
    .get('offices')
    .catch((error: unknown) => error)
  expect(failure).toBeInstanceOf(FailedRequest)
  expect(failure).toMatchObject({ status: 0, data: undefined })
})

// The status is 200 here, so only the failing JSON.parse shows that this is no answer.
test('a page that a network sends in the place of an answer counts as none', async () => {
  fetchMock.mockResolvedValue(new Response('<html>Welcome to our Wi-Fi</html>'))
  await expect(create().get('userWidgets')).rejects.toMatchObject({ status: 0, data: undefined })
})

test('a write can go without a body', async () => {
  fetchMock.mockResolvedValue(json({}))
  // Null differs from leaving the body out: the parameters then fill the address only, and nothing
  // is sent as body.
  await create().post('caseParticipantAddressBook', { caseId: '7', participantId: '8' }, null)
  expect(sent()).toMatchObject({
    address: expect.stringMatching('^https://claims.example/api/cases/7/participants/8/address-book[?]requestId='),
    body: undefined,
  })
})

test('whatever changes something has an id of its own, by which its repetition by the browser is known', async () => {
  fetchMock.mockImplementation(async () => json({}))
  const server = create()
  for (let times = 0; times < 2; times++)
    await server.delete('vehicleAxles', { caseId: '7', kind: 'mounted', axlenum: 2 })
  // Uploads don't pass through `send`, so they get their id on a path of their own.
  await server.upload('POST', server.addressOf('contentStoreVehicleFiles', { vehicleId: '7' }), 'photo')
  await server.get('offices')
  const ids = fetchMock.mock.calls.map(([address]) => new URL(String(address)).searchParams.get('requestId'))
  expect(ids).toEqual([expect.any(String), expect.any(String), expect.any(String), null])
  // Three different ids and the null of the read make four; a repeated id would make fewer.
  expect(new Set(ids).size).toBe(4)
})

test('a slow answer is waited for as long as it moves; a silent one counts as lost', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  let line!: ReadableStreamDefaultController<Uint8Array>
  fetchMock.mockImplementation(async (_address, init) => {
    // The stub has to break its stream itself when the request is aborted, as the body of a real
    // fetch does; otherwise the reader would wait forever.
    init!.signal!.addEventListener('abort', () => line.error(init!.signal!.reason))
    return new Response(new ReadableStream({ start: (controller) => void (line = controller) }))
  })
  const failed = vi.fn()
  void create().get('offices').catch(failed)
  // Each piece comes 1 ms before the limit and starts the wait anew. By the check below almost
  // three times `longestSilence` has passed without a failure.
  for (const piece of ['[', '1']) {
    await vi.advanceTimersByTimeAsync(longestSilence - 1)
    line.enqueue(new TextEncoder().encode(piece))
  }
  await vi.advanceTimersByTimeAsync(longestSilence - 1)
  expect(failed).not.toHaveBeenCalled()
  // These 2 ms carry the silence since the last piece past the limit.
  await vi.advanceTimersByTimeAsync(2)
  expect(failed).toHaveBeenCalledWith(expect.objectContaining({ status: 0 }))
})
