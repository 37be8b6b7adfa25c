/*
 * Runs the saves of a party's fields and flags against the server of the test and looks at both
 * ends: `patches` has what was sent, `stored` what the server holds afterwards. `control.disturb`
 * delays, breaks or fails a request, which brings out the order of the turns and the treatment of
 * lost answers. Where the user has to be told, the failure goes through `processError` and the
 * message is read from `dialogs`.
 */
import { expect, test } from 'vitest'
import type { Contract } from '../../../../server/offlineService/contracts.ts'
import { FailedRequest } from '../../shell/serverRequests.ts'
import { openParticipant } from '../testing/openParticipant.ts'
import { useFlags } from './flags.ts'
import { processError } from './saving.ts'

const replace = (path: string, value: unknown) => ({ op: 'replace', path, value })

test('what the server has is not sent, except the street; the way back to the loaded value is', async () => {
  const { saving, patches, stored } = await openParticipant()
  await saving.saveField('name1', 'Katharina Weidmann')
  await saving.saveOption('address/country', { code: 'DE', value: 'Deutschland' })
  await saving.saveField('address/street', 'Lindenallee')
  // The second save waits for its turn. By then the server has taken the empty name, which counts
  // before the loaded one, so the loaded name differs from it and is sent.
  await Promise.all([saving.saveField('name1', ''), saving.saveField('name1', 'Katharina Weidmann')])
  await saving.saveOption('address/country', { code: 'AT', value: 'Austria' })
  expect(patches()).toEqual([
    [replace('address/street', 'Lindenallee')],
    [replace('name1', '')],
    [replace('name1', 'Katharina Weidmann')],
    [replace('address/country/code', 'AT'), replace('address/country/value', 'Austria')],
  ])
  expect(stored()).toMatchObject({ name1: 'Katharina Weidmann', address: { country: { code: 'AT' } } })
})

test('after a lost answer the loaded value is sent again, since the server may have the other', async () => {
  const { saving, control, stored } = await openParticipant()
  // The request fails with status 0, so `store` marks address/city as uncertain and no longer
  // compares it. Otherwise Hamburg, the loaded value, would pass for already stored and Kiel could
  // stay on the server.
  control.disturb('caseParticipantsPatch', { kind: 'break', after: true })
  await expect(saving.saveField('address/city', 'Kiel')).rejects.toMatchObject({ status: 0 })
  await saving.saveField('address/city', 'Hamburg')
  expect(stored()!.address.city).toBe('Hamburg')
})

test('a slow save is not overtaken, and the contracts of the case follow', async () => {
  const { saving, control, stored, page, world } = await openParticipant()
  control.disturb('caseParticipantsPatch', { kind: 'delay', milliseconds: 100 })
  // Both saves start together. Without turns, Second could reach the server while First is held
  // up, and First would then overwrite it.
  await Promise.all([saving.saveField('name1', 'First'), saving.saveField('name1', 'Second')])
  expect(stored()!.name1).toBe('Second')
  const contracts = world.store.collection<Contract>('contract').all()
  expect(contracts.find(({ caseId }) => caseId === page.caseId)!.parties.owner!.name).toBe('Second')
})

test('a contract keeps what was typed in it of a party, until the case names somebody else', async () => {
  const { saving, page, world } = await openParticipant()
  const contracts = world.store.collection<Contract>('contract')
  const { id } = contracts.all().find(({ caseId }) => caseId === page.caseId)!
  const typed = { firstName: 'Katharina', phone: '040 1', poBox: '12' }
  // These values are written straight into the contract, not through a save of the party. A new
  // city has to leave them alone, whereas a new name1 means another person, to whom the first name
  // does not belong.
  contracts.update(id, ({ parties }) => Object.assign(parties.owner!, typed))
  await saving.saveField('address/city', 'Kiel')
  expect(contracts.get(id)!.parties.owner).toMatchObject({ ...typed, city: 'Kiel' })
  await saving.saveField('name1', 'Jo Meier')
  expect(contracts.get(id)!.parties.owner).not.toHaveProperty('firstName')
})

test('a choice is stored with the options whose code is the same, type included', async () => {
  const { saving, patches } = await openParticipant()
  const options = [
    { code: true, value: 'Yes' },
    { code: 'true', value: 'A text' },
  ]
  // The codes are compared strictly: true matches the first option, and the text 'true' does not,
  // so one record is sent beside the code.
  await saving.saveSelect(['tax_deduction', 'tax_deduction_value'], true, options)
  expect(patches()).toEqual([[replace('tax_deduction', true), replace('tax_deduction_value', [options[0]])]])
})

test('a case that a colleague holds refuses the save, and the page turns read-only', async () => {
  const { saving, services, dialogs, signIn, page, stored } = await openParticipant()
  await (await signIn('ben@example.org')).services.caseService.lock(page.caseId)
  await saving.saveField('name1', 'Other').catch((failure: unknown) => processError(services, failure))
  expect((await dialogs.answer()).title).toBe('The change was not saved')
  // For a refusal with status 423 `processError` also refreshes the lock, but does not wait for
  // it, so the result has to be polled.
  await expect.poll(services.caseService.getCanIEditTheCase).toBe(false)
  expect(stored()!.name1).toBe('Katharina Weidmann')
})

test('who has no connection is not asked to check the entry', async () => {
  const { services, dialogs } = await openParticipant()
  // Status 0 stands for a request without an answer. `processError` hands it to the case's error
  // handler before it gets to the message about the field.
  processError(services, new FailedRequest(0, ''))
  expect((await dialogs.answer()).title).toBe('No connection')
})

test('a result code that the case knows is told in its words only', async () => {
  const { services, dialogs } = await openParticipant()
  processError(services, new FailedRequest(409, '', { resultCode: 'CannotModifyParticipantCalculationRelevantField' }))
  expect((await dialogs.answer()).text).toMatch(/calculation/)
  // `processError` returns once the case's handler has taken a known code, so no second dialog may
  // be waiting behind the answered one.
  expect(dialogs.shown).toEqual([])
})

test('flags leave and rejoin their list in order; a refused one is told and undone', async () => {
  const { page, saving, run, patches, control, dialogs } = await openParticipant()
  // OLD is put on the page's party directly, without a save. While it is set, REGULAR is not
  // offered; it comes back below once OLD is cleared.
  page.participant.setProperty('tags', { OLD: 'Regular customer' })
  const { flags, comboFlags, flagChange, clearFlag } = run(() => useFlags(page, saving))
  const offered = () => comboFlags.value.map(({ code }) => code)
  expect(offered()).toEqual(['CALL', 'LAWYER'])

  await flagChange(comboFlags.value[0]!)
  expect(offered()).toEqual(['LAWYER'])
  control.disturb('caseParticipantsPatch', { kind: 'fail', status: 500 })
  await clearFlag('CALL')
  expect((await dialogs.answer()).title).toBe('The change was not saved')
  // The refused removal is undone: CALL is among the flags again, behind OLD as before.
  expect(flags.value.map(({ code }) => code)).toEqual(['OLD', 'CALL'])

  // Both removals start before either is answered. The second has to build on the result of the
  // first; starting from the tags as they were at the tap, it would send a list that still has OLD
  // in it.
  await Promise.all([clearFlag('OLD'), clearFlag('CALL')])
  expect(offered()).toEqual(['REGULAR', 'CALL', 'LAWYER'])
  expect(patches().at(-1)).toEqual([replace('tags', {})])
})
