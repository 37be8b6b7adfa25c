/*
 * Plays out the lock of a case between several users and devices, each with a session of its own,
 * against one test office that keeps the real lock. A session takes the lock with `enterCase`,
 * gives it back with `leaveCase` and gets it from somebody else with `takeOwnership`. What
 * `getCanIEditTheCase` says is only what that session last learned, so it can lag behind the
 * office until the session asks again or is told. The order of the calls therefore decides who
 * holds the case, and most steps are awaited one by one.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { CaseRecord } from '../../../server/samples/caseRecord.ts'
import { CaseState } from '../entities/caseState.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import { lockNotice } from './caseLockNotice.ts'
import { CaseStatesService } from './caseStatesService.ts'
import { openCaseId as id, startTestOffice } from './testing/testCases.ts'

/**
 * Assigned anew before each test, so locks, stored cases and logged requests of one test can't
 * reach the next.
 */
let office: Awaited<ReturnType<typeof startTestOffice>>
beforeEach(async () => {
  office = await startTestOffice()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => office.close())

/**
 * A patch of a single operation. `as const` keeps `op` the literal 'replace', where it would
 * otherwise widen to string.
 */
const claimNumber = (value: string) => [{ op: 'replace' as const, path: 'admin_data/claim_number', value }]
/** Lock requests and saves in the order in which the server got them. */
const received = (): string[] =>
  office.control.requests
    .map(({ operation, method }) => `${method} ${operation}`)
    .filter((request) => /Lock|Unlock|Patch/.test(request))

test('the second user can only read the case until the first has left it', async () => {
  const [anna, ben] = [await office.signIn('anna@example.org'), await office.signIn('ben@example.org')]
  await anna.caseService.enterCase(id)
  expect(anna.caseService.getCanIEditTheCase()).toBe(true)

  await ben.caseService.enterCase(id)
  expect(ben.caseService.getCanIEditTheCase()).toBe(false)
  expect(ben.caseService.isUserLockedForUser()).toBe(true)
  // Anna reads the lock and then takes it. Ben finds it held, so his entering ends after the read
  // and no second PUT follows.
  expect(received()).toEqual(['GET caseLock', 'PUT caseLock', 'GET caseLock'])
  // This message key is the one by which `caseErrorHandler` tells a lost lock from other failed
  // saves.
  await expect(ben.caseService.patch(id, claimNumber('B'))).rejects.toMatchObject({
    data: { message: 'cases.business.savecase.case-locked-by-another-user' },
  })

  await anna.caseService.leaveCase(id)
  // Ben has to enter again, since his session still goes by the lock it read while Anna was in the
  // case.
  await ben.caseService.enterCase(id)
  expect(ben.caseService.getCanIEditTheCase()).toBe(true)
})

test('a case that its user has open on two devices is free when he has left it on both', async () => {
  const [tablet, phone] = [await office.signIn('anna@example.org'), await office.signIn('anna@example.org')]
  const ben = await office.signIn('ben@example.org')
  // Reads the lock without taking it, so that asking doesn't itself keep the case from being free.
  const isFreeForBen = async (): Promise<boolean> => !(await ben.caseService.getLockData(id)).lockdata!.is_locked
  await tablet.caseService.enterCase(id)
  await phone.caseService.enterCase(id)
  await tablet.caseService.leaveCase(id)
  // The tablet has left, but the phone still has the case open: it stays locked for Ben, and the
  // phone can go on editing.
  expect([await isFreeForBen(), phone.caseService.getCanIEditTheCase()]).toEqual([false, true])
  await phone.caseService.leaveCase(id)
  expect(await isFreeForBen()).toBe(true)
})

type SignedIn = Awaited<ReturnType<typeof office.signIn>>

// Each row has the end of the test's name and what the phone does before the tablet leaves. In
// both, the phone has had to do with the case but must not keep it locked.
test.each<[string, (phone: SignedIn) => Promise<unknown>]>([
  [
    'whose app was ended long ago',
    async ({ caseService }) => {
      await caseService.enterCase(id)
      // The spy still passes on the real time while the argument is worked out. After that the
      // clock stands still two hours (7,200,000 ms) ahead, and the phone's entering lies that far
      // back.
      vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 2 * 3_600_000)
    },
  ],
  [
    'that has taken it along',
    async ({ caseService }) => {
      await caseService.getLockData(id)
      // Reading with `offline: true` is what puts the case on the device. The phone never enters
      // it.
      await caseService.get(id, { offline: true })
    },
  ],
])('a case that its user leaves is not held by his other device %s', async (_, use) => {
  // Registered before the clock is changed, so that it is set right even if an expectation fails.
  // Later tests would otherwise run with the frozen time.
  onTestFinished(() => void vi.restoreAllMocks())
  const [tablet, phone] = [await office.signIn('anna@example.org'), await office.signIn('anna@example.org')]
  await tablet.caseService.enterCase(id)
  await use(phone)
  await tablet.caseService.leaveCase(id)
  expect((await tablet.caseService.getLockData(id)).lockdata!.lock_user_id).toBeNull()
})

test('a slow save reaches the server before the case is given free, and the next page waits for both', async () => {
  const { caseService } = await office.signIn('anna@example.org')
  await caseService.enterCase(id)
  office.control.disturb('casePatch', { kind: 'delay', milliseconds: 80 })
  // The save starts here and is not awaited. Once it is answered, an empty entry goes into the
  // request log and marks that moment among the real requests.
  const save = caseService.patch(id, claimNumber('S-1')).then(() => office.control.requests.push({} as never))
  // Drops the requests of the first `enterCase`. This has to follow without an await, so that the
  // PUT of the save, which is logged later, is not lost.
  office.control.requests.length = 0

  // Not awaited, as when a user simply goes to the next page. The service gets the running save
  // and has to hold back the unlock until it is done.
  void caseService.leaveCase(id, save)
  await caseService.enterCase(id)

  const order = office.control.requests.map(({ operation, method }) => (operation ? `${method} ${operation}` : 'saved'))
  // An unlock before 'saved' would let somebody else take the case while the save is under way. A
  // GET before the unlock would show the next page a lock that is about to go.
  expect(order).toEqual(['PUT casePatch', 'saved', 'PUT caseUnlock', 'GET caseLock', 'PUT caseLock'])
  expect(caseService.getCanIEditTheCase()).toBe(true)
})

test('who loses the case to somebody else is told so and can no longer edit it', async () => {
  const [anna, ben] = [await office.signIn('anna@example.org'), await office.signIn('ben@example.org')]
  await anna.caseService.enterCase(id)
  await ben.caseService.enterCase(id)
  // The test itself joins the socket's event to `tellTakeOver`. Without this listener Anna would
  // not hear of the take-over, as in the next test.
  anna.events.on('socket:caseLockTakeOver', ({ message }) => void anna.caseService.tellTakeOver(id, message))
  const owned = vi.fn()
  ben.events.on('case:owned', owned)
  await ben.caseService.takeOwnership(id)
  expect(owned).toHaveBeenCalled()
  expect(ben.caseService.getCanIEditTheCase()).toBe(true)
  // The notice comes over the socket in its own time, after `takeOwnership` has resolved for Ben,
  // so the test has to wait for it.
  await vi.waitFor(() => expect(anna.messageService.error).toHaveBeenCalled())
  expect(anna.caseService.getCanIEditTheCase()).toBe(false)
  const part = 'case.pushNotifications.Ownership.caseLockTakeOver.Text.Part'
  // The keys stand untranslated here. The name of the new holder is set between the two parts of
  // the text.
  expect(anna.messageService.error).toHaveBeenCalledWith(
    'case.pushNotifications.Ownership.caseLockTakeOver.Title',
    `${part}1 Ben Okafor${part}2`,
  )
})

test('a refused save says so when the notice of the take-over never came', async () => {
  const [anna, ben] = [await office.signIn('anna@example.org'), await office.signIn('ben@example.org')]
  await anna.caseService.enterCase(id)
  await ben.caseService.takeOwnership(id)
  // Anna's session still believes it can edit, so `caseErrorHandler` takes its last branch and
  // calls `tellTakeOver` without a message. That reports the loss and makes the case read-only.
  await anna.caseService.patch(id, claimNumber('A')).catch(anna.caseErrorHandler)
  await vi.waitFor(() => expect(anna.messageService.error).toHaveBeenCalledTimes(1))
  expect(anna.caseService.getCanIEditTheCase()).toBe(false)

  // The second refusal finds `getCanIEditTheCase` already false, so the handler stays silent and
  // the count remains one.
  await anna.caseService.patch(id, claimNumber('A')).catch(anna.caseErrorHandler)
  expect(anna.messageService.error).toHaveBeenCalledTimes(1)
})

test('after a time without connection the app learns who had the case meanwhile', async () => {
  const [anna, ben] = [await office.signIn('anna@example.org'), await office.signIn('ben@example.org')]
  await anna.caseService.enterCase(id)
  expect(await anna.caseService.isStillHeld(id)).toBe(true)

  await ben.caseService.takeOwnership(id)
  // The answer says whether anybody holds the case, not whether Anna does. With Ben as the holder
  // it is still true, but she is told of him and loses the right to edit.
  expect(await anna.caseService.isStillHeld(id)).toBe(true)
  expect(anna.messageService.error).toHaveBeenCalledOnce()
  expect(anna.caseService.getCanIEditTheCase()).toBe(false)

  await anna.caseService.takeOwnership(id)
  await ben.caseService.takeOwnership(id)
  await ben.caseService.leaveCase(id)
  // Ben took the case and left it again, so nobody holds it now, and that gives false.
  expect(await anna.caseService.isStillHeld(id)).toBe(false)
})

test('a take-over of the case on the other device leaves this one as it is', async () => {
  const anna = await office.signIn('anna@example.org')
  await anna.caseService.enterCase(id)
  // Makes the same call as a real take-over notice, but the office still has Anna as the holder.
  // That outweighs the name in the notice.
  await anna.caseService.tellTakeOver(id, 'Ben Okafor')
  expect(anna.messageService.error).not.toHaveBeenCalled()
  expect(anna.caseService.getCanIEditTheCase()).toBe(true)
})

test('without knowing the lock a case is read-only, and what held for the last case no longer counts', async () => {
  const [anna, ben] = [await office.signIn('anna@example.org'), await office.signIn('ben@example.org')]
  await ben.caseService.enterCase(id)
  await anna.caseService.enterCase(id)
  expect(anna.caseService.isUserLockedForUser()).toBe(true)
  await anna.caseService.leaveCase(id)

  const other = sampleCaseId(2)
  // The failure hits one request only: the first `enterCase` below fails, and the second gets
  // through and clears `lockFailed`.
  office.control.disturb('caseLock', { kind: 'fail', status: 500 })
  await anna.caseService.enterCase(other)
  // Ben's lock belonged to the first case and must not be shown for this one. With no lock known,
  // editing stays off.
  expect(anna.caseService).toMatchObject({ caseLockData: {}, canIEditTheCase: false, lockFailed: true })
  await anna.caseService.enterCase(other)
  expect(anna.caseService).toMatchObject({ canIEditTheCase: true, lockFailed: false })
})

test('a closed case can be opened again by who holds it and has the right to', async () => {
  const anna = await office.signIn('anna@example.org')
  // Written straight into the store, past the service, so that the case starts with two locks: one
  // from its order and one from its state.
  const closed = office.world.store.collection<CaseRecord>('case').update(id, (record) => {
    record.case_state = 'CLOSED'
    record.dorozodu.order_state = 'REVOKED'
  })!.id
  const removed = vi.fn()
  anna.events.on('dorozodu.order.state_lock.removed', removed)
  await anna.caseService.enterCase(closed)
  // Anna holds the case, but holding it is not enough while its state or its order locks it.
  expect(anna.caseService.getCanIEditTheCase()).toBe(false)
  await expect(anna.caseService.patch(closed, claimNumber('A'))).rejects.toBeInstanceOf(FailedRequest)

  await anna.caseService.openUnlockDorozoduOrderStateModal(closed)
  expect(removed).toHaveBeenCalledOnce()
  // The lock of the state ranks below that of the order and is still there.
  expect(anna.caseService.hasCaseStateLock()).toBe(true)
  await anna.caseService.removeHighestRankingLock(closed)
  expect(anna.caseService.getCanIEditTheCase()).toBe(true)
})

test.each([
  ['revoked', { order_state: 'REVOKED' }, 'OPEN'],
  ['closed', {}, 'CLOSED'],
])('a %s case that a colleague still holds can be taken over and opened again', async (_, dorozodu, case_state) => {
  const [anna, ben] = [await office.signIn('anna@example.org'), await office.signIn('ben@example.org')]
  // `Object.assign` replaces the whole `dorozodu` member, so the second row has no order state
  // left and is locked by its state alone.
  office.world.store
    .collection<CaseRecord>('case')
    .update(id, (record) => Object.assign(record, { dorozodu, case_state }))
  await ben.caseService.enterCase(id)
  await anna.caseService.enterCase(id)
  const reload = vi.fn(async () => {})
  // Built anew at each call, because the notice depends on what the service knows at that moment.
  const offered = () => lockNotice(anna.caseService, id, reload)?.action
  // `lockNotice` passes over both state locks while somebody else holds the case, so taking it
  // over comes first. Once Anna holds it, the same function offers to open it, and after that it
  // returns nothing.
  expect(offered()?.text).toBe('case.lock.takeOver')
  await offered()!.run()
  expect(reload).toHaveBeenCalledOnce()
  expect(offered()?.text).toBe('case.lock.openAgain')
  await offered()!.run()
  expect(offered()).toBeUndefined()
})

test('without the right to it nobody is asked whether to open a closed case', async () => {
  const dana = await office.signIn('dana@example.org')
  office.world.store.collection<CaseRecord>('case').update(id, (record) => (record.dorozodu.order_state = 'REVOKED'))
  await dana.caseService.enterCase(id)
  await dana.caseService.openUnlockDorozoduOrderStateModal(id)
  await dana.caseService.showCaseStateActionSheetForCase(id)
  expect(dana.messageService.confirm).not.toHaveBeenCalled()
  expect(dana.luvanActionSheet.setup).not.toHaveBeenCalled()
  // One message for each of the two attempts, both of which end before a question or a menu
  // appears.
  expect(dana.messageService.error).toHaveBeenCalledTimes(2)
})

test('a new state locks the case, and everybody hears of it', async () => {
  const { caseService, events, luvanActionSheet } = await office.signIn('anna@example.org')
  const changed = vi.fn()
  events.on('case-state-changed', changed)
  await caseService.enterCase(id)
  await caseService.showCaseStateActionSheetForCase(id)
  const buttons = luvanActionSheet.setup.mock.lastCall![0]
  // Only the buttons for states have an icon, so the filter leaves out the rest of the menu.
  expect(buttons.filter(({ icon }) => icon).map(({ text }) => text)).toEqual(['Closed', 'Reopened'])
  // The callback doesn't hand back the running save, so the new lock has to be waited for.
  buttons.find(({ text }) => text === 'Closed')!.callback!()
  await vi.waitFor(() => expect(caseService.hasCaseStateLock()).toBe(true))
  expect(changed).toHaveBeenCalledOnce()
  expect(office.control.received('casePatch')[0]!.body).toEqual([
    { op: 'replace', path: 'case_state', value: 'CLOSED' },
    { op: 'replace', path: 'case_state_value', value: 'Closed' },
  ])
})

test('who could not open a case again closes it only after a yes', async () => {
  const { caseService, messageService } = await office.signIn('dana@example.org')
  await caseService.enterCase(id)
  // Dana could not undo a state that locks the case, so it is the LOCK_CASE action together with
  // her missing right that brings up the question.
  const closed = new CaseState({ state_code: 'CLOSED', state_value: 'Closed', action_code: 'LOCK_CASE' })
  messageService.confirm.mockResolvedValueOnce('USER_CANCEL')
  await caseService.patchCaseStateControl(id, closed)
  // A cancelled question must end before anything is sent, not merely leave the lock unset.
  expect(office.control.received('casePatch')).toEqual([])
  messageService.confirm.mockResolvedValueOnce('USER_OK')
  await caseService.patchCaseStateControl(id, closed)
  expect(caseService.hasCaseStateLock()).toBe(true)
})

test('a state that is stored after the user has gone on is not taken for that of the next case', async () => {
  const { caseService, events, navigation } = await office.signIn('anna@example.org')
  const changed = vi.fn()
  events.on('case-state-changed', changed)
  const inspected = new CaseState({ state_code: 'INSPECTED', state_value: 'Inspected' })
  const stored = caseService.patchCaseStateControl(id, inspected)
  // The user moves on while the patch is still under way. The state is stored, but the event would
  // make the page of the second case take it for its own.
  navigation.caseId = sampleCaseId(2)
  await stored
  expect(changed).not.toHaveBeenCalled()
  // The counterpart: the same state on the case that is now open does raise the event.
  await caseService.patchCaseStateControl(sampleCaseId(2), inspected)
  expect(changed).toHaveBeenCalledOnce()
})

test('a case can be closed while somebody else works on it, but only after a yes', async () => {
  const [anna, ben] = [await office.signIn('anna@example.org'), await office.signIn('ben@example.org')]
  await anna.caseService.enterCase(id)
  await ben.caseService.enterCase(id)
  const { states } = await new CaseStatesService(
    ben.requests,
    { translate: String },
    ben.luvanActionSheet,
  ).getCaseStates()
  const closed = states.find((state) => state.getProperty('state_code') === 'CLOSED')!
  ben.messageService.confirm.mockResolvedValueOnce('USER_CANCEL')
  await ben.caseService.patchCaseStateControl(id, closed)
  expect(ben.caseService.hasCaseStateLock()).toBe(false)
  // The cancel was set for one call only. This question gets the mock's usual answer, which counts
  // as a yes.
  await ben.caseService.patchCaseStateControl(id, closed)
  expect(ben.caseService.hasCaseStateLock()).toBe(true)
  await expect(anna.caseService.patch(id, claimNumber('A'))).rejects.toMatchObject({ status: 423 })
  // Anna's session knows nothing of the closing until it reads the lock again.
  await anna.caseService.refreshLock(id)
  expect(anna.caseService.getCanIEditTheCase()).toBe(false)
  // Now only who holds the case can change it.
  expect(ben.caseService.getCanIEditTheCaseState()).toBe(false)
  await expect(ben.caseService.patchCaseStateControl(id, states[0]!)).rejects.toMatchObject({ status: 423 })
  // Setting this first state lifts the lock again, but only for Anna, who holds the case. Ben's
  // identical patch was refused just before.
  await anna.caseService.patchCaseStateControl(id, states[0]!)
  expect(anna.caseService.getCanIEditTheCase()).toBe(true)
})

test('forced processing needs a yes, and then builds the page anew', async () => {
  const { caseService, messageService, navigation } = await office.signIn('ben@example.org')
  const anna = await office.signIn('anna@example.org')
  await anna.caseService.get(id, { offline: true })
  await caseService.enterCase(id)
  expect(caseService).toMatchObject({ isCaseOffline: true, canIEditTheCase: false })

  messageService.confirmDelete.mockResolvedValueOnce('USER_CANCEL')
  await caseService.forceCaseProcessing(id)
  expect(office.control.received('caseForceProcessing')).toHaveLength(0)
  await caseService.forceCaseProcessing(id)
  expect(navigation.reload).toHaveBeenCalledOnce()
  // `navigation.reload` is a mock and builds no page, so the test enters the case itself to get
  // the new lock.
  await caseService.enterCase(id)
  expect(caseService.canIEditTheCase).toBe(true)
})

test('who looks at a case that lies on a device does not keep it from coming back', async () => {
  const [anna, ben] = [await office.signIn('anna@example.org'), await office.signIn('ben@example.org')]
  await anna.caseService.get(id, { offline: true })
  await ben.caseService.enterCase(id)
  expect(ben.caseService.getCanIEditTheCase()).toBe(false)
  // Ben's visit has left no holder behind. A lock in his name would stand in the way when Anna's
  // device brings the case back.
  expect((await anna.caseService.getLockData(id)).lockdata).toMatchObject({ case_offline: true, lock_user_id: null })
})

test('a case on the device can only be read once the server has refused it', async () => {
  const { caseAnywhere, caseService } = await office.signIn('anna@example.org')
  caseAnywhere.toOffline.mockReturnValue(true)
  const notice = () => lockNotice(caseService, id, async () => {})?.text
  // On the device the case can be edited without any lock having been read.
  expect([caseService.getCanIEditTheCase(), notice()]).toEqual([true, undefined])
  caseAnywhere.isLost.mockReturnValue(true)
  expect([caseService.getCanIEditTheCase(), notice()]).toEqual([false, 'case.lock.uploadRefused'])
})

test('a case that was taken over is never free while its page is built anew, and is free once that is left', async () => {
  const [anna, ben] = [await office.signIn('anna@example.org'), await office.signIn('ben@example.org')]
  await anna.caseService.enterCase(id)
  await ben.caseService.enterCase(id)
  await ben.caseService.takeOwnership(id)
  office.control.requests.length = 0

  void ben.caseService.leaveCase(id)
  await ben.caseService.enterCase(id)
  // Leaving and entering at once sends no unlock, so there is no gap in which Anna could get the
  // case. Ben still holds it, so the read is enough and no PUT follows.
  expect([received(), ben.caseService.getCanIEditTheCase()]).toEqual([['GET caseLock'], true])

  await ben.caseService.leaveCase(id)
  // This time no entering follows, so the unlock really goes out.
  expect(received().at(-1)).toBe('PUT caseUnlock')
})
