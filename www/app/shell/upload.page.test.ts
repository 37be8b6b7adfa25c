/*
 * Plays uploads of ServerRequests through a real XMLHttpRequest object that never sends anything.
 * startUpload replaces send, so a request stays open until a test dispatches load or progress
 * events on it. The tests then look at the headers, the result or rejection, the end of the
 * session, and the time limit on silence.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { ServerRequests } from './serverRequests.ts'
import { longestSilence } from './transport.ts'

afterEach(() => {
  vi.useRealTimers()
  // The spies sit on the shared prototype; left in place, their recorded calls would run on into
  // the next test.
  vi.restoreAllMocks()
})

/** Starts an upload whose line the test plays. */
function startUpload(address = '[ws_domain]/files/7') {
  const send = vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(() => {})
  const setHeader = vi.spyOn(XMLHttpRequest.prototype, 'setRequestHeader')
  vi.spyOn(XMLHttpRequest.prototype, 'abort').mockImplementation(function (this: XMLHttpRequest) {
    this.dispatchEvent(new ProgressEvent('abort'))
  })
  const server = new ServerRequests({ selectedApiDomain: 'claims.example', token: 'secret' })
  const [onProgress, onSessionEnd] = [vi.fn(), vi.fn()]
  server.onSessionEnd = onSessionEnd
  const result = server.upload('POST', address, new Blob(['photo']), { onProgress })
  const request = send.mock.contexts[0] as XMLHttpRequest
  function answer(status: number, body: unknown): void {
    // On the prototype both are read-only getters, so own properties have to hide them.
    Object.defineProperties(request, {
      status: { value: status },
      response: { value: new Blob([JSON.stringify(body)]) },
    })
    request.dispatchEvent(new ProgressEvent('load'))
  }
  // The calls are pairs of name and value, with names spelled as the upload wrote them; a header
  // that was not set reads as undefined.
  return { result, request, answer, onProgress, onSessionEnd, headers: Object.fromEntries(setHeader.mock.calls) }
}

test.each([
  ['[ws_domain]/files/7', 'secret'],
  ['https://elsewhere.example/files/7', undefined],
])('an upload to %s carries the token %s', async (address, token) => {
  const { result, answer, headers } = startUpload(address)
  answer(201, { id: 'f1' })
  expect(await result).toMatchObject({ status: 201, data: { id: 'f1' } })
  expect([headers['access-token'], headers['content-type']]).toEqual([token, 'application/octet-stream'])
})

test('an upload notices the end of the session', async () => {
  const { result, answer, onSessionEnd } = startUpload()
  answer(401, { resultCode: 'SessionExpired' })
  await expect(result).rejects.toMatchObject({ status: 401, data: { resultCode: 'SessionExpired' } })
  expect(onSessionEnd).toHaveBeenCalledOnce()
})

test('an upload tells its progress, and is given up only when there is none', async () => {
  vi.useFakeTimers()
  const { result, request, onProgress } = startUpload()
  const failed = vi.fn()
  void result.catch(failed)
  // Each wait ends 1 ms short of the limit, but both together exceed it. The upload survives this
  // only if progress starts the count again.
  for (const loaded of [1, 2]) {
    await vi.advanceTimersByTimeAsync(longestSilence - 1)
    request.upload.dispatchEvent(new ProgressEvent('progress', { loaded, total: 5 }))
  }
  expect(onProgress).toHaveBeenLastCalledWith({ loaded: 2, total: 5 })
  expect(failed).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(longestSilence)
  expect(failed).toHaveBeenCalledWith(expect.objectContaining({ status: 0 }))
})
