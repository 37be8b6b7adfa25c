/*
 * Checks when `sendWaitingWork` begins to send what is left on the device, and which entries it
 * tries again. The first test walks through a login with a choice of company and watches for the
 * moment the kept files are looked up. The second replaces the unseen pages with a mock, lets a
 * visit end in different ways and moves the clock on by a minute.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { entryKey, writeEntry } from '../fields/keptEntries.ts'
import { keptFiles } from '../media/grid/keptFiles.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import { steadyTime } from '../shell/steadyTime.ts'
import { openOffice } from '../testing/office.ts'
import { sendWaitingWork } from './waitingWork.ts'

/**
 * `vi.mock` is moved above the imports, so the function its factory returns has to be hoisted as
 * well.
 */
const open = vi.hoisted(() => vi.fn<(path: string) => Promise<boolean>>())
vi.mock('./unseenPages.ts', () => ({ unseenPages: () => open }))

test('files left on the device wait until their user has chosen a company, and are not sent by whoever signs in next, or before his cases on the device are at hand', async () => {
  const { services } = (await openOffice()).open({ stored: { user: { id: 'user-anna' } } })
  const { loginService, userService } = services
  // An empty list of owners leaves nothing to send; only the time and the argument of the lookup
  // matter.
  const look = vi.spyOn(keptFiles, 'ownersFrom').mockResolvedValue([])
  sendWaitingWork(services)
  const email = 'carla@example.org'
  const { accessToken, potential_clients } = await loginService.loginUser(email, 'test', false)
  userService.logInMultiClient(email, accessToken, potential_clients)
  const { user, client, ...chosen } = await loginService.loginUserToClient(
    potential_clients![0]!.id,
    email,
    accessToken,
    false,
  )
  // Choosing the company has answered, but `logIn` has not been called with it yet.
  expect(look).not.toHaveBeenCalled()

  // Holds back `resume` so that the test can look at the time between login and the offline cases
  // being at hand.
  const opened = Promise.withResolvers<void>()
  const open = vi.spyOn(services.caseOffline, 'resume').mockReturnValue(opened.promise)
  userService.discardMultiClientSession()
  userService.logIn(chosen.accessToken, user!, client!, email)
  await vi.waitFor(() => expect(open).toHaveBeenCalled())
  expect(look).not.toHaveBeenCalled()
  opened.resolve()
  // Exactly one lookup, for the user who has now signed in and not for the stored 'user-anna'.
  await vi.waitFor(() => expect(look.mock.calls).toEqual([[`${user!.id}/`]]))
})

/** Of an earlier visit, or before the restart. */
const older = { value: 150, at: 1 }

test.each([
  { what: 'whose page does not open', isTriedAgain: true, visit: () => Promise.reject(new Error('Nothing has come')) },
  { what: 'whose case could not be locked', isTriedAgain: true, visit: async () => false },
  { what: 'that gets no answer', isTriedAgain: true, visit: async () => true, isSent: true },
  {
    what: 'whose case somebody has deleted',
    isTriedAgain: false,
    visit: () => Promise.reject(new FailedRequest(404, '')),
  },
  { what: 'that was refused, or whose record somebody has deleted', isTriedAgain: false, visit: async () => true },
])('an entry $what is tried again a minute later: $isTriedAgain', async ({ isTriedAgain, visit, isSent }) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const { services } = await (await openOffice()).signIn()
  // Has to come before `sendWaitingWork` sets its interval. `setTimeout` and `Date` stay real.
  vi.useFakeTimers({ toFake: ['setInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const stored = services.storage.getStorage()
  function keep(page: string, unanswered = [older]): void {
    const typed = { value: 150, text: '150', replaces: 120, at: 0 }
    writeEntry(stored, entryKey(stored, page, '|Power'), { label: 'Power', typed, unanswered })
  }
  keep('/first')
  // The mock is shared by all rows, so calls from the row before must go first.
  open.mockReset().mockImplementation((path) => {
    // An attempt stamped during the visit is still unanswered, so the page is not done even though
    // the visit gives true.
    if (isSent) keep(path, [older, { value: 150, at: steadyTime() }])
    return visit()
  })
  sendWaitingWork(services)
  await vi.waitFor(() => expect(open).toHaveBeenCalledTimes(1))

  // A second page shows that the next round has run. Without it, a missing second call for
  // '/first' would prove nothing.
  keep('/second')
  vi.advanceTimersByTime(60_000)
  await vi.waitFor(() => expect(open).toHaveBeenLastCalledWith('/second', expect.anything()))
  expect(open.mock.calls.filter(([path]) => path === '/first')).toHaveLength(isTriedAgain ? 2 : 1)
})
