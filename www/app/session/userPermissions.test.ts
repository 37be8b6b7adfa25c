/*
 * Puts the same questions about rights to one `UserPermissions` object before and after a sign-in.
 * This shows that it looks up the user each time instead of remembering the first answer.
 */
import { expect, test } from 'vitest'
import { anna, createTestSession } from './testing/testSession.ts'
import { UserPermissions } from './userPermissions.ts'

/**
 * Has an empty section next to one with a code, and options that are truthy without being `true`,
 * for the edge cases below.
 */
const user = {
  ...anna,
  permissions: ['a', 'b'],
  modules: ['module_signing'],
  services: { RENTAL: [], MEDIA_SERVICE: ['X'] },
  features: { F: ['1'] },
  options: { set: true, text: 'true', number: 1 },
}

/**
 * Each row holds a name, the question, and the answers with and without a user. Requiring none of
 * the permissions holds even without a user.
 */
const questions: [string, (rights: UserPermissions) => boolean, withUser: boolean, withoutUser: boolean][] = [
  ['all of none', (r) => r.hasPermission([]), true, true],
  ['one of none', (r) => r.hasPermissions([], true), false, false],
  ['one as text', (r) => r.hasPermission('a'), true, false],
  ['all', (r) => r.hasPermissions(['a', 'c']), false, false],
  ['any', (r) => r.hasPermissions(['a', 'c'], true), true, false],
  ['module', (r) => r.hasModule(r.MODULES.module_signing), true, false],
  ['empty section', (r) => r.hasService('RENTAL'), true, false],
  ['code in an empty section', (r) => r.hasService('RENTAL.X'), false, false],
  ['code, further parts ignored', (r) => r.hasService('MEDIA_SERVICE.X.Y'), true, false],
  ['inherited name', (r) => r.hasService('constructor'), false, false],
  ['feature', (r) => r.hasFeature('F.1'), true, false],
  ['option', (r) => r.hasOption('set'), true, false],
  ['option set to a text', (r) => r.hasOption('text'), false, false],
  ['option set to a number', (r) => r.hasOption('number'), false, false],
]

test.each(questions)('%s', (_, ask, withUser, withoutUser) => {
  const { userService } = createTestSession()
  const rights = new UserPermissions(userService)
  expect(ask(rights)).toBe(withoutUser)
  // Signs in with a copy, so that the rows can't influence each other through the shared user.
  userService.logIn('token', structuredClone(user), {})
  expect(ask(rights)).toBe(withUser)
})
