/*
 * Plays through the sign-in page against a test session whose server gives prepared answers.
 * `openPage` builds the page and waits for its start; the tests then fill the login model, call
 * the page's steps and compare the form and message shown, the requests sent, the stored session
 * and the navigation. Tests that need a PIN set one up first through another session over the same
 * credentials store.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { FailedRequest } from '../shell/serverRequests.ts'
import { anna, createTestSession, memoryStore } from './testing/testSession.ts'
import { useClientSelect } from './useClientSelect.ts'
import { useLogin } from './useLogin.ts'

// Just these two are replaced, so dates and intervals keep running as usual while messages and
// countdowns wait to be advanced.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(() => void vi.useRealTimers())

/**
 * The code and any extra fields travel in the data of the failed request, where the page looks for
 * them.
 */
const refusal = (resultCode: string, more = {}) => new FailedRequest(403, '', { resultCode, ...more })
const session = { accessToken: 'token', user: anna, client: { application: 'QZ' } }

/**
 * Waits for `start`, because until then the page is not ready and `form` is undefined.
 */
async function openPage(options: Parameters<typeof createTestSession>[0] = {}) {
  const needs = createTestSession(options)
  const login = effectScope().run(() => useLogin(needs))!
  await login.start()
  // A refusal ends `loginByPassword` and with it the race. After a success the race ends as soon
  // as the PIN question is up, while the sign-in itself is still pending.
  const signIn = async (answer: unknown, email = 'a@b.de', password = 'secret') => {
    needs.server.answers.login = answer
    Object.assign(login.page.loginModel, { email, password })
    // A success waits here for the question about the PIN.
    await Promise.race([login.loginByPassword(), vi.waitUntil(() => login.page.isUserAuthenticated)])
  }
  // Form and message together, since a message can take the place of the form.
  const shown = () => [login.form.value, login.page.message]
  return { ...needs, login, signIn, shown }
}

test('empty fields are refused without a request, and the message goes by itself', async () => {
  const { login, server, shown } = await openPage()
  await login.loginByPassword()
  expect(shown()).toEqual(['password', 'showBadCredentials'])
  // Together with the next step this makes 6000 ms: the message is still there after 5900 and gone
  // after the last 100.
  vi.advanceTimersByTime(5900)
  expect(shown()).toEqual(['password', 'showBadCredentials'])
  vi.advanceTimersByTime(100)
  expect(shown()).toEqual(['password', undefined])
  expect(server.requests).toEqual([])
})

// Each row gives the result code, further data, the form and the message. An undefined form means
// that the refusal is shown in its place. `AccountExpired` is explained only with the message it
// is known by.
test.each([
  ['BadCredentials', {}, 'password', 'showBadCredentials'],
  ['AccountLocked', {}, undefined, 'showUserIsLocked'],
  ['UserSessionRunning', {}, undefined, 'showTakeOverSession'],
  ['AccountDeactivated', {}, undefined, 'showClientIsDeactivated'],
  ['AccountExpired', { message: 'clients.business.user.expired' }, 'password', 'showAccountExpired'],
  ['AccountExpired', { message: 'other' }, 'password', undefined],
  ['Unknown', {}, 'password', 'showOtherRefusal'],
])('refusal %s %o', async (code, more, form, message) => {
  const { signIn, shown, state } = await openPage()
  await signIn(refusal(code, more))
  expect(shown()).toEqual([form, message])
  expect(state.loading).toBe(false)
})

test('without an answer the user is told to check the connection, until the next try', async () => {
  const { signIn, shown } = await openPage()
  // Status 0 plays the request that got no answer.
  await signIn(new FailedRequest(0, ''))
  expect(shown()).toEqual(['password', 'showNoConnection'])
  // The next try clears the old message, and its success leads on to the PIN question.
  await signIn(session)
  expect(shown()).toEqual(['setPin', undefined])
})

test('a running session is taken over with the same credentials', async () => {
  const { login, signIn, server } = await openPage()
  await signIn(refusal('UserSessionRunning'))
  // A refusal ends the second try at once, where a success would wait for the PIN question.
  server.answers.login = refusal('BadCredentials')
  await login.takeOverSession()
  // The second login request carries the credentials of the first, with the flag that takes the
  // session over.
  expect(server.bodies('login')[1]).toEqual({ cred1: 'a@b.de', cred2: 'secret', resumeUserSession: true })
})

test('the code of a second factor goes with the token that asked for it', async () => {
  const { login, signIn, server, shown } = await openPage()
  await signIn(refusal('MultiFactorAuthenticationRequiredTotp', { accessToken: 'half' }))
  expect(shown()).toEqual(['twoFactor', undefined])
  expect(login.page.twoFA.method).toBe('TOTP')
  // No code is typed yet, so this sends nothing; the list of requests below holds only the second
  // call.
  await login.loginByCode()
  login.page.loginModel.code = '123456'
  server.answers.loginWithTwoFA = refusal('BadCredentials')
  await login.loginByCode()
  expect(server.requests.filter(({ resource }) => resource === 'loginWithTwoFA')).toMatchObject([
    { parameters: { tan: '123456' }, body: { cred1: 'a@b.de' }, options: { headers: { 'Access-Token': 'half' } } },
  ])
  // The refused code leads back to the password, with a message of its own instead of the one for
  // bad credentials.
  expect(shown()).toEqual(['password', 'showBadCode'])

  // Asking for a second factor again must not bring back the code typed before.
  await signIn(refusal('MultiFactorAuthenticationRequiredTotp', { accessToken: 'half' }))
  expect(login.page.loginModel.code).toBe('')
})

test('a new code can be asked for every 16 seconds', async () => {
  const { login, signIn, server } = await openPage()
  await signIn(refusal('MultiFactorAuthenticationRequiredSms', { accessToken: 'half' }))
  server.answers.login = refusal('MultiFactorAuthenticationRequiredSms', { accessToken: 'next' })
  // A lookup of an element by its id finds nothing here, so the test needs no real page.
  vi.stubGlobal('document', { getElementById: () => null })
  await login.requestNewCode()
  // The token of the new answer replaces `half`, so the next code is sent with `next`.
  expect(login.page).toMatchObject({ showTimer: true, timeCounter: 16, twoFA: { accessToken: 'next' } })
  // Fifteen ticks take the counter from 16 to 1. The note that a code was sent has gone in the
  // meantime.
  vi.advanceTimersByTime(15_000)
  expect(login.page).toMatchObject({ showTimer: true, timeCounter: 1, showNewCodeSend: false })
  // The sixteenth tick would reach 0; instead the timer is hidden and the counter is back at 16
  // for the next round.
  vi.advanceTimersByTime(1000)
  expect(login.page).toMatchObject({ showTimer: false, timeCounter: 16 })
  vi.unstubAllGlobals()
})

test('after the password a PIN can be set, or not', async () => {
  const { login, signIn, shown, storage, navigation, userService } = await openPage()
  await signIn(session)
  expect(shown()).toEqual(['setPin', undefined])
  // The password was accepted, but there is no session until the question about the PIN is
  // answered.
  expect(userService.isLoggedIn()).toBe(false)

  const { loginModel } = login.page
  // Four digits are too few, even though both entries agree.
  Object.assign(loginModel, { pin: '1234', confirmPin: '1234' })
  await login.setPin()
  expect(shown()).toEqual(['setPin', 'pinLengthRequired'])
  // Long enough now, but the last digit differs.
  Object.assign(loginModel, { pin: '12345', confirmPin: '12346' })
  await login.setPin()
  expect(shown()).toEqual(['setPin', 'pinMismatch'])
  // Whoever does not want to be asked again gets on with both fields empty.
  Object.assign(loginModel, { pin: '', confirmPin: '', velmoraNotAskPin: true })
  await login.setPin()
  // Navigation happens in the sign-in that `signIn` left pending, so its end has to be waited for.
  await vi.waitUntil(() => navigation.go.mock.calls.length > 0)
  expect(navigation.go).toHaveBeenCalledWith('inner.dashboard')
  expect(storage.getStorage()).toMatchObject({ token: 'token', velmoraNotAskPin: true, user: { email: 'a@b.de' } })
})

test('a user of several clients gets to choose, under the e-mail of the sign-in', async () => {
  const { login, signIn, storage, navigation } = await openPage()
  const client = { id: '1', companyname: 'A', application: 'QZ' }
  // The two entries differ in `application`. Only the one with `QZ` is stored below, as an
  // expected array has to match in length too.
  await signIn({ accessToken: 'choice', potential_clients: [client, { ...client, id: '2', application: 'QB' }] })
  // The e-mail field is emptied to show that the stored name comes from the credentials that were
  // sent, not from the field.
  Object.assign(login.page.loginModel, { email: '', pin: '12345', confirmPin: '12345' })
  await login.setPin()
  await vi.waitUntil(() => navigation.go.mock.calls.length > 0)
  expect(navigation.go).toHaveBeenCalledWith('middle.client-select')
  expect(storage.getStorage()).toMatchObject({ username: 'a@b.de', isMultiClient: true, potential_clients: [client] })
})

test('the brenna edition knows no PIN', async () => {
  // No PIN question holds up the sign-in, so it has already navigated when `signIn` returns.
  const { signIn, navigation } = await openPage({ variant: 'brenna' })
  await signIn(session)
  expect(navigation.go).toHaveBeenCalledWith('inner.dashboard')
})

// The stored session opens only if its user may work offline and has the e-mail the PIN was set
// for.
test.each([
  ['the user of the PIN', { allowOffline: true, email: 'a@b.de' }, true],
  ['a user who may not work offline', { allowOffline: false, email: 'a@b.de' }, false],
  ['somebody else', { allowOffline: true, email: 'c@d.de' }, false],
])('without a connection a PIN opens the stored session of %s: %s', async (_, user, opens) => {
  // Shared by two sessions: the first sets the PIN, the second finds it on opening and shows the
  // pad.
  const credentials = memoryStore()
  await createTestSession({ credentials }).loginService.setPin('12345', 'a@b.de', 'secret')
  const opened = await openPage({ credentials })
  const { login, server, state, storage, shown, caseOffline } = opened
  expect(shown()).toEqual(['pinPad', undefined])
  state.online = false
  server.answers.login = new FailedRequest(0, '')
  // Signing in and out again leaves user and client in the storage but no token, which is the
  // state a PIN is meant to open.
  opened.userService.logIn('earlier', { ...anna, offline: user.allowOffline }, {}, user.email).logOut()
  login.page.loginModel.pin = '12345'
  await login.loginByPin()
  expect(storage.getStorage().token).toBe(opens ? 'signed-in-offline' : undefined)
  expect(caseOffline.initialize.mock.calls.length).toBe(opens ? 1 : 0)
  // An opened session needs no request. In the other cases the credentials behind the PIN are
  // tried on the server once.
  expect(server.bodies('login').length).toBe(opens ? 0 : 1)

  state.online = true
  // A page set up anew over the same storage, now with a connection, tells the user who is still
  // signed in offline that it is back.
  const { page } = effectScope().run(() => useLogin(opened))!
  expect(page.message).toBe(opens ? 'showConnectionIsBack' : undefined)
})

// What does not come from the server itself counts as no connection, even a body that can't be
// parsed. A real refusal must not open the stored session.
test.each([
  ['no answer', new FailedRequest(0, ''), true],
  ['a gateway that gave up', new FailedRequest(504, ''), true],
  ['the page of a hotel', new SyntaxError('Unexpected token <'), true],
  ['a proxy without a server', new FailedRequest(503, ''), true],
  ['a refusal', refusal('BadCredentials'), false],
])('with a network but %s a PIN opens the stored session: %s', async (_, answer, opens) => {
  const credentials = memoryStore()
  await createTestSession({ credentials }).loginService.setPin('12345', 'a@b.de', 'secret')
  const { login, server, storage, state, userService, caseOffline, navigation } = await openPage({ credentials })
  server.answers.login = answer
  userService.logIn('earlier', { ...anna, offline: true }, {}, 'a@b.de').logOut()
  login.page.loginModel.pin = '12345'
  await login.loginByPin()
  // Opening the stored session also switches the app to offline, although the network was there at
  // the start.
  expect([storage.getStorage().token, state.online]).toEqual(opens ? ['signed-in-offline', false] : [undefined, true])
  expect(navigation.go.mock.calls).toEqual(opens ? [['inner.dashboard']] : [])
  // It would be waited for in vain.
  expect(caseOffline.upsertGeneralData).not.toHaveBeenCalled()
  // The pad is emptied whether the session opened or not.
  expect(login.page.loginModel.pin).toBe('')
})

test('without a connection, who has worked for several companies here chooses between them', async () => {
  const opened = await openPage()
  const { login, loginService, server, state, storage, userService, navigation } = opened
  const stored = storage.getStorage()
  // Leaves a stored session for one company under the given API domain, each with a user id of its
  // own.
  const enter = (selectedApiDomain: string, id: string) => {
    stored.selectedApiDomain = selectedApiDomain
    const client = { id, companyname: `Company ${id}`, application: 'QZ' }
    userService.logIn('earlier', { ...anna, id: `anna-${id}`, offline: true }, client, 'a@b.de').logOut()
  }
  // Company 9 comes first, so that `one.example` is the selected domain at the end. Only its
  // companies 1 and 2 are offered later.
  enter('two.example', '9')
  for (const id of ['1', '2']) enter('one.example', id)
  // Nobody types his address the same way each time.
  await loginService.setPin('12345', 'A@b.de ', 'secret')
  state.online = false
  login.page.loginModel.pin = '12345'
  await login.loginByPin()
  expect(navigation.go).toHaveBeenLastCalledWith('middle.client-select')

  const dialogs = { confirm: vi.fn(), error: vi.fn() }
  // Reads the offline token and the list that the sign-in by PIN has just stored, so it can't be
  // set up earlier.
  const choice = useClientSelect({ ...opened, messageService: dialogs, reportFailure: vi.fn() })
  expect(choice.clients.map(({ companyname }) => companyname)).toEqual(['Company 1', 'Company 2'])
  await choice.enter(choice.clients[0]!)
  expect(stored).toMatchObject({ token: 'signed-in-offline', client: { id: '1' }, user: { id: 'anna-1' } })
  // The choice is answered from the device: the dashboard opens and no request for the client goes
  // out.
  expect([navigation.go.mock.lastCall, server.bodies('multiLogin')]).toEqual([['inner.dashboard'], []])
})

test('who would rather type the password keeps the PIN until one was accepted', async () => {
  const credentials = memoryStore()
  await createTestSession({ credentials }).loginService.setPin('12345', 'a@b.de', 'secret')
  const { login, loginService, signIn, shown } = await openPage({ credentials })
  // Passes over the pad without removing the PIN, which is why the way back below still works.
  login.switchToPassword()
  await signIn(new FailedRequest(0, ''))
  expect(shown()).toEqual(['password', 'showNoConnection'])
  login.switchToPin()
  expect(shown()[0]).toBe('pinPad')

  login.switchToPassword()
  await signIn(session)
  // The accepted password removes the old PIN before the question for a new one is asked.
  expect([shown()[0], loginService.isPinAvailable()]).toEqual(['setPin', false])
})

test('a wrong PIN empties the pad', async () => {
  const credentials = memoryStore()
  await createTestSession({ credentials }).loginService.setPin('12345', 'a@b.de', 'secret')
  const { login, shown } = await openPage({ credentials })
  login.page.loginModel.pin = '54321'
  await login.loginByPin()
  expect(shown()).toEqual(['pinPad', 'pinInvalid'])
  expect(login.page.loginModel.pin).toBe('')
})

// Five entries, none with all five digits: neither a message nor an emptied pad may follow, and
// the four digits typed last stay.
test('taps on "Sign in" before all digits are typed are no tries', async () => {
  const credentials = memoryStore()
  await createTestSession({ credentials }).loginService.setPin('12345', 'a@b.de', 'secret')
  const { login, shown } = await openPage({ credentials })
  for (const pin of ['', '', '', '', '1234']) {
    login.page.loginModel.pin = pin
    expect(login.canTryPin()).toBe(false)
    await login.loginByPin()
  }
  expect([...shown(), login.page.loginModel.pin]).toEqual(['pinPad', undefined, '1234'])
})

test('a second tap on a wrong PIN is no second try', async () => {
  const { login, loginService, shown } = await openPage()
  const openRecord = vi.spyOn(loginService, 'getCredentialsByPin')
  login.page.loginModel.pin = '99999'
  // Both calls start before either has finished, and the credentials may be opened just once.
  await Promise.all([login.loginByPin(), login.loginByPin()])
  expect(openRecord).toHaveBeenCalledOnce()
  // No PIN is stored in this test, so the password form is shown with the message.
  expect(shown()).toEqual(['password', 'pinInvalid'])
})

test('when the next page can not be opened, the form comes back', async () => {
  const { login, signIn, shown, navigation } = await openPage()
  // Fails the first navigation only, the one that follows the PIN step.
  navigation.go.mockRejectedValueOnce(new Error('not loaded'))
  await signIn(session)
  await login.setPin()
  // The form is hidden while the page is being left and returns once the failure has been handled.
  await vi.waitUntil(() => login.form.value !== undefined)
  expect(shown()).toEqual(['password', undefined])
})
