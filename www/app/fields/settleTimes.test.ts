/*
 * Lets two entries lose their answers on the way to the server, carries the device's storage over
 * to a new session and checks that the entry left over is offered there instead of sent. In
 * between, the times of sending are moved and the record on the server is changed. settleTimes has
 * to run on the kept storage before the second user starts with it.
 */
import { expect, test, vi } from 'vitest'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../server/samples/caseRecord.ts'
import { startFormUser } from '../testing/formUser.ts'
import { openOffice } from '../testing/office.ts'
import { settleTimes, type KeptEntry } from './keptEntries.ts'

test('after the clock of the device was put right, an entry of the day before goes over nothing that others have chosen since', async () => {
  const office = await openOffice()
  const before = await startFormUser(office)
  const field = 'Claim number'
  async function enter(text: string): Promise<void> {
    await before.type(field, text)
    await before.leaveField(field)
  }
  await before.visit(field)
  await vi.waitFor(() => expect(before.services.caseService.hasUserLock()).toBe(true))
  vi.spyOn(console, 'warn').mockReturnValue()
  office.control.disturb('casePatch', { kind: 'break' })
  await enter('first')
  await enter('second')
  await vi.waitFor(() => expect(before.field(field)!.edit.state.value).toBe('saved'))
  const kept = before.kill()
  // 86,400,000 ms are one day: the entries now seem to have been sent tomorrow, as if the clock
  // had run a day ahead then.
  for (const [key, entry] of Object.entries(kept))
    if (key.startsWith('keptEntry')) for (const sent of (entry as KeptEntry).unanswered) sent.at += 86_400_000

  const cases = office.world.store.collection<CaseRecord>('case')
  // The server now holds the older of the two entries, which looks just like a late arrival of the
  // first save. Only the time of sending can tell whether "second" may still go over it.
  cases.update(sampleCaseId(1), ({ admin_data }) => void (admin_data.claim_number = 'first'))
  settleTimes(kept)
  const anna = await startFormUser(office, kept)
  await anna.visit(field)
  await vi.waitFor(() => expect(anna.services.caseService.hasUserLock()).toBe(true))
  // It would be sent by now.
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect([anna.field(field)!.offer.value?.storedText, anna.stored(field)]).toEqual(['first', 'first'])
})
