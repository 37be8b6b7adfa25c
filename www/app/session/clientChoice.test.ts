/*
 * Takes the client choice through entering, signing out and switching, against a test session
 * without a real server. What a test puts into `server.answers` under a request's name is what
 * that request gets, and a `FailedRequest` there makes it fail. The tests then read the stored
 * session, the requests sent and the page gone to. An answer has to be set before the call that
 * asks for it.
 */
import { expect, test, vi } from 'vitest'
import { FailedRequest } from '../shell/serverRequests.ts'
import { signOut, switchClient } from './signOut.ts'
import { anna, createTestSession } from './testing/testSession.ts'
import { useClientSelect } from './useClientSelect.ts'

const entry = { id: '1', companyname: 'A', application: 'QZ' }
const session = { accessToken: 'token', user: { ...anna, offline: true }, client: {} }
/**
 * Both refusals below carry the status 403, so only the result code can tell a running session
 * from an expired choice.
 */
const refusal = (resultCode: string) => new FailedRequest(403, '', { resultCode })

/**
 * Puts the user between sign-in and session: the token is `choice` and one client is on offer. The
 * question about a running session gets `answer` at once, without a dialog.
 */
function openChoice(answer = 'USER_OK' as 'USER_OK' | 'USER_CANCEL') {
  const messageService = { confirm: vi.fn(async () => answer), error: vi.fn(async () => {}) }
  const needs = { ...createTestSession(), messageService, reportFailure: vi.fn() }
  needs.userService.logInMultiClient('a@b.de', 'choice', [entry])
  return { ...needs, choice: useClientSelect(needs) }
}

test('entering a client turns the choice into a session that can be switched', async () => {
  const { choice, server, storage, navigation, caseOffline } = openChoice()
  server.answers.multiLogin = session
  // Two calls in the same moment, as from a double tap, may send one request only; a second one
  // would show up as a second body below.
  await Promise.all([choice.enter(entry), choice.enter(entry)])
  expect(server.bodies('multiLogin')).toEqual([{ client_id: '1', cred1: 'a@b.de', resumeUserSession: false }])
  const stored = storage.getStorage()
  // The session is no longer a choice, so `isMultiClient` is false, but the user keeps the mark
  // that lets him switch later.
  expect(stored).toMatchObject({
    token: 'token',
    isMultiClient: false,
    user: { isMultiClientUser: true, email: 'a@b.de' },
  })
  expect(stored.potential_clients).toBeUndefined()
  expect(caseOffline.initialize).toHaveBeenCalledWith('1')
  expect(navigation.go).toHaveBeenCalledWith('inner.dashboard')
})

test('the dashboard opens although the data for offline work can not be had', async () => {
  // `enterClient` logs the failure and goes on; this keeps that one expected message out of the
  // test output.
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const { choice, server, navigation, caseOffline, state } = openChoice()
  caseOffline.upsertGeneralData.mockRejectedValue(new Error('No room on the device'))
  server.answers.multiLogin = session
  await choice.enter(entry)
  // `loading` must be false again after the failure too, or the dashboard would open under a
  // waiting screen.
  expect([navigation.go.mock.lastCall, state.loading]).toEqual([['inner.dashboard'], false])
})

test.each([
  ['USER_OK', [false, true]],
  ['USER_CANCEL', [false]],
] as const)('a session elsewhere is taken over only when agreed: %s', async (answer, resumed) => {
  const { choice, server } = openChoice(answer)
  server.answers.multiLogin = refusal('UserSessionRunning')
  const entering = choice.enter(entry)
  // The first request has already taken its refusal when this line runs, so this answer is for the
  // second one, which is sent only after consent. With USER_OK the bodies are thus false, then
  // true; with USER_CANCEL the first stays alone.
  server.answers.multiLogin = answer === 'USER_OK' ? session : refusal('UserSessionRunning')
  await entering
  expect(
    server
      .bodies('multiLogin')
      .map((body) => (body as typeof session & { resumeUserSession: boolean }).resumeUserSession),
  ).toEqual(resumed)
})

test('an expired choice leads back to the sign-in, whatever the answer', async () => {
  // The dialog would answer Cancel here, so the way to the sign-in can't depend on the user's
  // consent.
  const { choice, server, storage, navigation } = openChoice('USER_CANCEL')
  server.answers.multiLogin = refusal('clients.business.login.bad-credentials')
  await choice.enter(entry)
  expect(storage.getStorage().token).toBeUndefined()
  expect(navigation.go).toHaveBeenCalledWith('auth.login')
})

test('a client that could not be entered is told, and can be tried again', async () => {
  const { choice, server, navigation, reportFailure } = openChoice()
  server.answers.multiLogin = new FailedRequest(0, '')
  await choice.enter(entry)
  // The very error of the request is handed on, not a new one.
  expect(reportFailure).toHaveBeenCalledWith(server.answers.multiLogin)
  server.answers.multiLogin = session
  await choice.enter(entry)
  expect(navigation.go).toHaveBeenCalledWith('inner.dashboard')
})

// The last column counts the requests: offline none is sent, and a failing one must not keep the
// token.
test.each([
  ['online', true, undefined, 1],
  ['with a failing server', true, new FailedRequest(0, ''), 1],
  ['offline', false, undefined, 0],
])('signing out %s removes the token', async (_, online, answer, requests) => {
  const needs = createTestSession()
  needs.userService.logIn('token', { ...anna }, {})
  needs.state.online = online
  needs.server.answers.logoff = answer
  await signOut(needs)
  expect(needs.userService.getToken()).toBeUndefined()
  expect(needs.server.requests).toHaveLength(requests)
  expect(needs.navigation.go).toHaveBeenCalledWith('auth.login')
})

// The last two columns are the token and the page afterwards. An answer without a token still
// leads to the choice but leaves none stored; when the server can't be asked, the old token stays
// and the sign-in opens.
test.each([
  ['to the choice', true, { accessToken: 'choice', potential_clients: [entry] }, 'choice', 'middle.client-select'],
  ['without a new session', true, {}, undefined, 'middle.client-select'],
  ['with a failing server', true, new FailedRequest(500, ''), 'token', 'auth.login'],
  ['offline', false, {}, 'token', 'auth.login'],
])('switching the client %s', async (_, online, answer, token, page) => {
  const needs = createTestSession()
  // Set by hand, since `logIn` gets no e-mail here; the name has to survive the switch in every
  // row.
  needs.storage.getStorage().username = 'a@b.de'
  needs.userService.logIn('token', { ...anna }, {})
  needs.state.online = online
  needs.server.answers.logoff = answer
  await switchClient(needs)
  expect([needs.userService.getToken(), needs.userService.getUsername()]).toEqual([token, 'a@b.de'])
  expect(needs.navigation.go).toHaveBeenCalledWith(page)
})
