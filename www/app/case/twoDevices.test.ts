/*
 * Sets a text that one session could not save against what a second sign-in stores meanwhile, and
 * checks which of the two the server keeps. The first session works through its form, the second
 * writes straight through its services. The order carries the meaning: the case is locked before
 * the connection breaks, and the second writes only after the first has left its field. The last
 * test closes the case in the store instead.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../server/samples/caseRecord.ts'
import { fieldSpecs, startFormUser, type FormUser } from '../testing/formUser.ts'
import { openOffice } from '../testing/office.ts'

let office: Awaited<ReturnType<typeof openOffice>>
beforeEach(async () => {
  office = await openOffice()
  for (const name of ['warn', 'error'] as const) vi.spyOn(console, name).mockReturnValue()
})

const field = 'Claim number'
const onServer = (anna: Awaited<ReturnType<typeof startFormUser>>): unknown => anna.stored(field)

async function typeOffline() {
  const anna = await startFormUser(office)
  await anna.visit(field)
  // Without this wait the connection could go before the case is locked, and the typing would
  // start without the right to edit.
  await vi.waitFor(() => expect(anna.services.caseService.hasUserLock()).toBe(true))
  anna.goOffline()
  await anna.type(field, 'EARLY')
  await anna.leaveField(field)
  return anna
}
/**
 * Writes past the form, so `id` must be a key of `fieldSpecs`. Each call signs in anew and enters
 * the case before it saves.
 */
async function typeElsewhere(id: string, value: string): Promise<void> {
  const { services } = await office.signIn()
  const { member, save } = fieldSpecs[id]!
  await services.caseService.enterCase(sampleCaseId(1))
  await save(services, sampleCaseId(1), [{ op: 'replace', path: member, value }])
}

test('an old text waits for an answer when the user has typed a newer one on another device', async () => {
  const anna = await typeOffline()
  await typeElsewhere(field, 'LATE')
  anna.comeOnline()
  await vi.waitFor(() => expect(anna.field(field)!.offer.value?.storedText).toBe('LATE'))
  expect([onServer(anna), anna.field(field)!.edit.value.value]).toEqual(['LATE', 'EARLY'])

  anna.field(field)!.offer.value!.save()
  await vi.waitFor(() => expect(onServer(anna)).toBe('EARLY'))
})

test('it goes by itself, and the page stays as it is, when the other device has changed something else', async () => {
  const anna = await typeOffline()
  await typeElsewhere('Claim location', 'Bremen')
  // Compared by identity below: a page built anew would bring another field object, even with the
  // same text.
  const page = anna.field(field)
  anna.comeOnline()
  await vi.waitFor(() => expect(onServer(anna)).toBe('EARLY'))
  expect(anna.field(field)).toBe(page)
})

test.each([
  ['the field is left again', 'leaveField', field],
  ['the user goes on', 'visit', 'Damage description'],
] as const)('after a dead spot that nobody has noticed, an old text waits, too, when %s', async (_, step, id) => {
  const anna = await startFormUser(office)
  await anna.visit(field)
  await vi.waitFor(() => expect(anna.services.caseService.hasUserLock()).toBe(true))
  // Only the save breaks. `goOffline` is not called, so no return of the connection can set off a
  // repeat.
  office.control.disturb('casePatch', { kind: 'break' })
  await anna.type(field, 'EARLY')
  await anna.leaveField(field)
  await vi.waitFor(() => expect(anna.field(field)!.edit.state.value).toBe('refused'))

  await typeElsewhere(field, 'LATE')
  // The second row has gone on to another field, so the first one is visited again before its
  // offer is read.
  await anna[step](id)
  await anna.visit(field)
  await vi.waitFor(() => expect(anna.field(field)?.offer.value?.storedText).toBe('LATE'))
  expect(onServer(anna)).toBe('LATE')
})

// `pass` brings the moment of a repeat: the first row pushes the faked timers on by 130 seconds,
// the second visits another field.
test.each([
  ['when its time comes', async () => void (await vi.advanceTimersByTimeAsync(130_000))],
  ['when the user goes on', async (anna: FormUser) => anna.visit('Damage description')],
] as const)('a value that was saved after a lost save is repeated over nothing newer %s', async (_, pass) => {
  const anna = await startFormUser(office)
  await anna.visit(field)
  await vi.waitFor(() => expect(anna.services.caseService.hasUserLock()).toBe(true))
  // Only the timeouts are faked, and they still run on with real time, so the steps before `pass`
  // need no pushing.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  office.control.disturb('casePatch', { kind: 'break' })
  await anna.type(field, 'FIRST')
  await anna.leaveField(field)
  await vi.waitFor(() => expect(anna.field(field)!.edit.state.value).toBe('refused'))
  await anna.type(field, 'SECOND')
  await anna.leaveField(field)
  await vi.waitFor(() => expect(onServer(anna)).toBe('SECOND'))
  // That the server has the value is not enough: the page must know it, too, before the other
  // device writes.
  await vi.waitFor(() => expect(anna.field(field)!.edit.state.value).toBe('saved'))

  await typeElsewhere(field, 'LATE')
  await pass(anna)
  await anna.visit(field)
  await vi.waitFor(() => expect(anna.field(field)?.edit.value.value).toBe('LATE'))
  expect([onServer(anna), anna.field(field)!.offer.value]).toEqual(['LATE', undefined])
})

test('who goes on as soon as the connection is back is told what was held back', async () => {
  const anna = await typeOffline()
  await typeElsewhere(field, 'LATE')
  anna.comeOnline()
  // Nothing is awaited before this, so the user leaves before an offer at the field could reach
  // him.
  await anna.visit('Damage description')
  await vi.waitFor(() => expect(anna.dialogs.shown.at(-1)?.text).toContain('Claim number: “EARLY”'))
  expect(onServer(anna)).toBe('LATE')
})

test('whatever a closed case refuses, its page learns that a colleague has closed it', async () => {
  const { services } = await office.signIn()
  const { caseCalculationsService, caseService, navigation } = services
  const caseId = sampleCaseId(1)
  await navigation.go('inner.case-view', { caseId })
  await caseService.enterCase(caseId)
  // Changed directly in the store, so this session has not closed the case itself. It learns of it
  // from the 423 of a request that is no save of a field.
  office.world.store.collection<CaseRecord>('case').update(caseId, (record) => void (record.case_state = 'CLOSED'))
  await expect(caseCalculationsService.createCaseCalculation(caseId)).rejects.toMatchObject({ status: 423 })
  await vi.waitFor(() => expect(caseService.hasCaseStateLock()).toBe(true))
  expect(caseService.getCanIEditTheCase()).toBe(false)
})
