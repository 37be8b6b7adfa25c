/*
 * Checks what signing in and out does to the stored session, the app state and the menu. Each test
 * builds a fresh test session, signs a user in with or without a client and reads the results
 * through the user service, the state or the storage.
 */
import { expect, test, vi } from 'vitest'
import { anna, createTestSession } from './testing/testSession.ts'

const client = { locale: { country: 'DE' }, productVariants: ['corvane.pro'] }
/**
 * The two differ in `application`, and only the first is offered as a choice later on.
 */
const entries = [
  { id: '1', companyname: 'A', application: 'QZ' },
  { id: '2', companyname: 'B', application: 'QB' },
]
const menu = (service: { getMenuOptions(): { href: string }[] }) => service.getMenuOptions().map(({ href }) => href)

// The permission has to be given expressly: a user without the field may not work offline.
test.each([
  [undefined, false],
  [false, false],
  [true, true],
])('server permission %s to work offline gives %s', (offline, allowOffline) => {
  const { userService, state } = createTestSession()
  userService.logIn('token', { ...anna, offline }, client, 'a@b.de')
  expect(state.user).toMatchObject({ allowOffline, email: 'a@b.de' })
  expect(userService.isLoggedIn(true)).toBe(true)
})

// With `true`, `isLoggedIn` also asks for a user; without it the token is enough. A token alone is
// therefore a reason to log out.
test('a token without a user is no session', () => {
  const { userService, storage } = createTestSession()
  storage.getStorage().token = 'token'
  expect([userService.shouldLogOut(), userService.isLoggedIn(true), userService.isLoggedIn()]).toEqual([
    true,
    false,
    true,
  ])
})

test('a sign-in keeps the widget settings, and the time format only the first time', async () => {
  const { userService, userWidgetService } = createTestSession()
  userWidgetService.get.mockResolvedValueOnce([{ id: 'w', settings: { linesPerPage: 5 } }] as never)
  userService.logIn('token', { ...anna }, client)
  // The settings arrive after `logIn` has returned, so the test waits for the time format before
  // it checks the widgets.
  await vi.waitUntil(() => userService.getSetting('TIME_FORMAT'))
  expect(userWidgetService.saveLocalSettings).toHaveBeenCalledWith('w', { linesPerPage: 5 })
  expect(userService.getSetting('TIME_FORMAT')).toEqual({
    value: 12,
    libraryPattern: 'hh:mm A',
    templatePattern: 'hh:mm a',
  })
  // A format chosen by the user is in place before the second sign-in and has to survive it.
  userService.setSetting('TIME_FORMAT', { value: 24 }).logIn('token', { ...anna }, client)
  // Leaves time for a late write, which would otherwise go unnoticed.
  await new Promise((resolve) => setTimeout(resolve, 5))
  expect(userService.getSetting('TIME_FORMAT')).toEqual({ value: 24 })
})

test('signing out leaves all but the token, and nothing of support access for the next user', () => {
  const { userService, caseOffline, state, storage } = createTestSession()
  userService.logIn('token', { ...anna }, client)
  state.supportAccess = { active: true }
  userService.logOut()
  expect(userService.isLoggedIn()).toBe(false)
  // User and client stay behind after the token is gone; signing in offline relies on them.
  expect(storage.getStorage()).toMatchObject({ user: { id: '1' }, client })
  expect(caseOffline.reset).toHaveBeenCalled()
  expect(state.supportAccess).toBeUndefined()
})

test('the menu follows from no client chosen to a switch of client', () => {
  const { userService } = createTestSession()
  userService.logInMultiClient('a@b.de', 'choice', entries)
  expect(userService.getPotentialClients()).toEqual([entries[0]])
  // Before a client is chosen the menu has neither the dashboard nor support, and no switch of
  // client.
  expect(menu(userService)).toEqual(['inner.dashboard-settings', 'inner.dashboard-information', 'auth.logout'])

  userService.discardMultiClientSession()
  // The flag on the user is what brings in the entry for switching the client.
  userService.logIn('token', { ...anna, isMultiClientUser: true }, client)
  expect(menu(userService)).toEqual([
    'inner.dashboard',
    'inner.dashboard-settings',
    'inner.dashboard-information',
    'inner.dashboard-support',
    'auth.switch-client',
    'auth.logout',
  ])
  // Gives false, not an empty list, once the choice is over.
  expect(userService.getPotentialClients()).toBe(false)
})

test('product variants of the client', () => {
  const { userService } = createTestSession()
  const { PRO, EXPERT } = userService.PRODUCT_VARIANTS
  // Before the sign-in there is no client, so no variant is held.
  expect(userService.userClientHasProductVariant(PRO)).toBe(false)
  userService.logIn('token', { ...anna }, client)
  expect([PRO, EXPERT].map((code) => userService.userClientHasProductVariant(code))).toEqual([true, false])
})
