/*
 * Follows a user whose session ends while he works: to the sign-in page, to the message about what
 * was not saved and, once he has signed in, to the value arriving after all. Each test opens an
 * office of its own and ends the session on one side only, either in the server's store or in the
 * app's storage.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Session } from '../../../server/handler.ts'
import { openOffice } from '../testing/office.ts'
import { startFormUser } from '../testing/formUser.ts'

let office: Awaited<ReturnType<typeof openOffice>>
beforeEach(async () => {
  office = await openOffice()
  // Silences the warnings and errors that the failures provoked here would print.
  for (const name of ['warn', 'error'] as const) vi.spyOn(console, name).mockReturnValue()
})

/**
 * Removes the sessions on the server alone. The app keeps its token and learns of the loss only
 * from the next answer.
 */
function endSessions(): void {
  const sessions = office.world.store.collection<Session>('session')
  for (const { token } of sessions.all()) sessions.delete(token)
}

test('a tap while a save hangs and the session has ended leads to the sign-in, which tells what was not saved', async () => {
  const anna = await startFormUser(office)
  await anna.visit('Claim number')
  // Holds the save open long enough for the connection and the session to go while it is under
  // way.
  office.control.disturb('casePatch', { kind: 'delay', milliseconds: 500 })
  await anna.type('Claim number', 'S-2')
  await anna.leaveField('Claim number')
  anna.goOffline()
  endSessions()
  await vi.waitFor(() => expect(anna.field('Claim number')!.edit.state.value).toBe('refused'))

  anna.comeOnline()
  await anna.visit('Damage description')
  await vi.waitFor(() => expect(anna.currentPage).toBe('auth.login'))
  await vi.waitFor(() => expect(anna.dialogs.shown.at(-1)?.text).toContain('Claim number: “S-2”'))

  await anna.signIn()
  await anna.visit('Claim number')
  await vi.waitFor(() => expect(anna.stored('Claim number')).toBe('S-2'))
})

test('who is on a page without a session is led to the sign-in by whatever is asked next', async () => {
  const anna = await startFormUser(office)
  const { services } = anna
  await anna.visit('Claim number')
  // Here the server's sessions stay and the app loses its token.
  delete services.storage.getStorage().token
  await expect(services.caseService.get(services.navigation.caseId!)).rejects.toThrow('401')
  await vi.waitFor(() => expect(anna.currentPage).toBe('auth.login'))
})

test('all that fails for want of a session is told once', async () => {
  const anna = await startFormUser(office)
  const { services, dialogs } = anna
  await anna.visit('Claim number')
  endSessions()
  // Each of the three requests reports its own failure, yet a single dialog may come of them.
  const ask = () => services.caseService.get(services.navigation.caseId!).catch(services.reportFailure)
  await Promise.all([ask(), ask(), ask()])
  await vi.waitFor(() => expect(dialogs.shown.at(-1)?.title).toBe('Please sign in again'))
  expect(dialogs.shown).toHaveLength(1)
})
