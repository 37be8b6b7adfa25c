/*
 * Tests what becomes of a case on the device when a colleague takes it back, when an upload loses
 * its answer and when the case is dropped. Each test begins with the case already downloaded, so
 * its next attempt is an upload. The trip's control breaks requests and records those that arrive,
 * and a change of the online state makes the device look at its locks again.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { travelling, until, type Trip } from '../testing/travelling.ts'

let trip: Trip
beforeEach(async () => {
  trip = await travelling()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // An attempt gives the text of its failure, so undefined means that the case came along.
  expect(await trip.attempt()).toBeUndefined()
})

/** What the device notices of a tunnel: the server's events outlive it. */
async function passTunnel(meanwhile: () => Promise<unknown>): Promise<void> {
  const { state } = trip.services
  state.online = false
  await meanwhile()
  state.online = true
}
async function takeCase(): Promise<void> {
  const ben = await trip.signIn('ben@example.org')
  await ben.services.caseService.forceProcessThisCase(trip.caseId)
  await ben.services.caseService.enterCase(trip.caseId)
}

test('who has a case on the device is told at once when a colleague takes it back, and only once', async () => {
  await takeCase()
  expect((await trip.dialogs.answer('USER_OK')).text).toMatch(/^Ben Okafor now works on case HH-\d+ elsewhere/)
  const isTold = () => trip.services.caseOffline.getCaseById(trip.caseId)?.uploaded?.takenAway
  // The mark is set only after the dialog has been answered, so the checks below have to wait for
  // it.
  await until(isTold)
  // What is typed from now on would be lost.
  await trip.services.navigation.go('inner.case-view', { caseId: trip.caseId })
  expect(trip.services.caseService.getCanIEditTheCase()).toBe(false)
  const asked = trip.control.received('caseLock').length
  await passTunnel(async () => {})
  // A request of the test's own, sent after the tunnel. It must be the only one: a case marked as
  // taken away is not looked up again.
  await trip.services.caseService.getLockData('unknown').catch(() => {})
  expect(trip.control.received('caseLock').slice(asked)).toHaveLength(1)
  expect(await trip.attempt()).toContain('can no longer be sent')
})

test('who was out of reach is told afterwards', async () => {
  // Without the socket the takeover is not announced, and only the return of the connection can
  // reveal it.
  trip.services.controlEventsSocket.close()
  await passTunnel(takeCase)
  expect((await trip.dialogs.answer('USER_OK')).text).toContain('can no longer be sent')
})

test('a case whose upload has only lost its answer counts as taken by nobody', async () => {
  // The server handles the upload, and only its answer is lost. The record then counts as begun,
  // which keeps the look after the tunnel from reporting it as taken.
  trip.control.disturb('case', { kind: 'break', after: true })
  await trip.attempt()
  expect(trip.isMarkedOffline()).toBe(false)
  await passTunnel(async () => {})
  expect(await trip.attempt()).toBeUndefined()
  expect(trip.traces()).toEqual([])
})

test('damage and rates that are dropped with a case make its amounts on the server no older', async () => {
  const { caseAnywhere, caseCalculationsService, outdatedAmounts } = trip.services
  const doubts = async () => {
    const { content = [] } = await caseCalculationsService.getCaseCalculations(trip.caseId)
    return content.flatMap((calculation) => outdatedAmounts.doubtsAbout(calculation))
  }
  const [calculation] = (await caseCalculationsService.getCaseCalculations(trip.caseId)).content!
  // Both kinds of doubt are noted by hand, because dropping the case has to clear the one for
  // damage and the one for rates separately.
  outdatedAmounts.add(calculation!)
  outdatedAmounts.addRates(calculation!)
  expect(await doubts()).toMatchObject([{ changed: ['damage', 'rates'] }])
  await caseAnywhere.remove(trip.caseId)
  expect(await doubts()).toEqual([])
})

// Dropping does not wait for the server to lift its mark. It succeeds although the lock request
// breaks, and the mark goes only once the connection is back.
test('a case that was dropped in a tunnel is free for colleagues after it', async () => {
  await passTunnel(async () => {
    trip.control.disturb('caseLock', { kind: 'break' })
    await trip.services.caseAnywhere.remove(trip.caseId)
    await until(() => trip.control.received('caseLock').length > 1)
    expect(trip.isMarkedOffline()).toBe(true)
  })
  await until(() => !trip.isMarkedOffline())
})
