import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { Config } from '../shell/config.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import { useForgottenPassword } from './useForgottenPassword.ts'

// Has to come before the form is opened, so that the timer of an error message is one the test can
// advance.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * The scope is there for `onScopeDispose`, which needs an active one to register with.
 */
const open = (sendEmail: (email: string) => Promise<{ code: string; message?: string }>) =>
  effectScope().run(() => useForgottenPassword({ sendEmail }, Config.emailFormat.regex))!

test.each([
  ['', false],
  ['anna', false],
  ['anna@example', false],
  ['anna@example.org', true],
])('"%s" can be sent: %s', (email, valid) => {
  const { page, isValid } = open(async () => ({ code: 'OK' }))
  page.email = email
  expect(isValid.value).toBe(valid)
})

test.each([
  ['an unknown address', async () => ({ code: 'UNKNOWN', message: 'Who?' }), 'Who?'],
  ['a refusal', () => Promise.reject(new FailedRequest(400, '', { message: 'Not now' })), 'Not now'],
])('the server says in its words about %s, for five seconds', async (_, answer, message) => {
  const { page, submit } = open(answer)
  await submit()
  expect(page).toMatchObject({ badData: true, message, submitSuccess: false })
  // The whole time an error stays; afterwards flag and text are both reset.
  vi.advanceTimersByTime(5000)
  expect(page).toMatchObject({ badData: false, message: '' })
})

test('the form makes way for the note that the e-mail is on its way, as does the error of the try before', async () => {
  // Handed out one per submit: the first try fails, the second succeeds and has to clear the
  // error.
  const answers = [{ code: 'UNKNOWN', message: 'Who?' }, { code: 'OK' }]
  const { page, submit } = open(async () => answers.shift()!)
  await submit()
  await submit()
  expect(page).toMatchObject({ submitSuccess: true, badData: false })
})
