/*
 * Drives the list of parties without its component, against a test office whose requests can be
 * disturbed. `openTab` signs in, enters the case and sets up the tab; `tap` plays the user in the
 * types dialog through the real controller. The tests follow the first party that is asked for,
 * changes of types, failed additions and the opening of panels, and compare the list with what the
 * server received or the dialogs told.
 */
import { expect, test, vi } from 'vitest'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import { openOffice } from '../../testing/office.ts'
import { ParticipantsModalController, type TypesDialogParameters } from '../types/participantsModalController.ts'
import { useParticipantsTab } from './participantsTab.ts'

/**
 * The first case starts with three parties, which the counts below build on; the second has none,
 * so entering it can bring up the dialog.
 */
const [withParties, withoutParties] = [sampleCaseId(1), sampleCaseId(12)]

async function openTab(caseId: string, heldBy?: string) {
  const office = await openOffice()
  const { services, dialogs, run } = await office.signIn()
  // The other session takes the lock before the tab's session enters the case. The other way
  // round, the case would be found free and the dialog would come up.
  if (heldBy) await (await office.signIn(heldBy)).services.caseService.lock(caseId)
  const { participants = [] } = await services.caseParticipantsService.getParticipants(caseId)
  // Entering is started but not awaited yet, because the tab has to watch the lock while this step
  // is still running.
  const entered = services.caseService.enterCase(caseId)
  const tab = run(() => useParticipantsTab(services, { caseId, entered }, participants))
  await entered

  /** Taps these types in the dialog, then OK. Gives the types as they were offered. */
  async function tap(...codes: string[]) {
    const dialog = await vi.waitUntil(() => dialogs.shown.at(-1), { timeout: 15_000 })
    const parameters = dialog.parameters.parameters as TypesDialogParameters
    const controller = new ParticipantsModalController(parameters, services.events, dialog.close)
    const types = Object.values(controller.participantsTypes).flat()
    // A tap toggles, so a type that was ticked is taken away. It also sets types that are not
    // available, which lets a test send the server a choice that it must refuse.
    for (const type of types.filter(({ code }) => codes.includes(code))) type.selected = !type.selected
    controller.okButton()
    return types
  }
  const labels = () => [...tab.participants.values()].map(({ entity }) => entity.type_label)
  return { ...office, services, dialogs, tab, tap, labels }
}

test('a case without parties asks for the first, which is made by one request', async () => {
  const { tap, labels, control } = await openTab(withoutParties)
  // Tapped as WI, LE, VO but sent as VO, LE, WI: the order comes from the offered lists, not from
  // the taps.
  await tap('WI', 'LE', 'VO')
  await expect.poll(labels).toEqual(['Vehicle owner, Leasing company, Witness'])
  expect(control.received('caseParticipants', 'POST').map(({ body }) => body)).toEqual([
    { type: ['VO', 'LE', 'WI'], type_label: 'Vehicle owner, Leasing company, Witness' },
  ])
})

test.each(['ben@example.org', 'anna@example.org'])('held by %s, it asks only after a take-over', async (holder) => {
  const { services, dialogs, tap, labels, control } = await openTab(withoutParties, holder)
  await services.caseService.refreshLock(withoutParties)
  // Not only is no dialog shown, the types are not even requested while the case is held.
  expect([dialogs.shown, control.received('caseParticipantsType')]).toEqual([[], []])
  await services.caseService.takeOwnership(withoutParties)
  await tap('CU')
  await expect.poll(labels).toEqual(['Customer'])
})

test('the types of a party are changed; those of others are not offered, and refused', async () => {
  const { tab, tap, labels, dialogs } = await openTab(withParties)
  const [id] = tab.participants.keys()
  // The opening call ends only when the dialog is answered, so the tap has to run beside it;
  // awaiting one after the other would hang. DR was ticked before and goes, WI is added.
  const [, offered] = await Promise.all([tab.openParticipantTypesDialog(id), tap('DR', 'WI')])
  expect(offered.filter(({ available }) => !available).map(({ code }) => code)).toEqual(['IN', 'BS'])
  expect(labels()[0]).toBe('Customer, Vehicle owner, Witness')

  // IN belongs to another party. The entity is written only from an accepted answer, so the label
  // stays as it was.
  await Promise.all([tab.openParticipantTypesDialog(id), tap('IN')])
  expect((await dialogs.answer()).title).toBe('The role was not changed')
  expect(labels()[0]).toBe('Customer, Vehicle owner, Witness')
})

// Of three parties, a lost answer leaves four: the server had made the party, and reading the list
// again finds it. The last fault is a refusal that arrives with status 200 and must be told like a
// failed request.
test.each([
  ['a lost answer shows the party all the same', { kind: 'break', after: true }, 4, []],
  ['a failure is told', { kind: 'fail', status: 500 }, 3, ['The party was not added']],
  ['so is a refusal', { kind: 'fail', status: 200, body: { responseStatus: 400 } }, 3, ['The party was not added']],
] as const)('adding: %s', async (_, fault, count, told) => {
  const { tab, tap, control, dialogs } = await openTab(withParties)
  control.disturb('caseParticipants', fault)
  await Promise.all([tab.openParticipantTypesDialog(), tap('LA')])
  expect(tab.participants.size).toBe(count)
  await expect.poll(() => dialogs.shown.map(({ title }) => title)).toEqual(told)
})

test('a panel opens only with both lists; a body shop without an id gets one', async () => {
  const { tab, control, dialogs } = await openTab(withParties)
  const [id, participant] = [...tab.participants][2]!
  // Only one of the two lists is refused, and with HTTP status 200, so the body alone tells that
  // it failed.
  control.disturb('caseParticipantsContactPerson', { kind: 'fail', status: 200, body: { status: 'FAIL' } })
  await tab.toggleParticipantPanel(id)
  expect((await dialogs.answer()).title).toMatch(/could not be loaded/)
  expect(tab.participantPanel.get(id)!.isOpen()).toBe(false)

  const body = { status: 'SUCCESS', data: [{ title: 'Fleet rates' }] }
  // Here the fault serves to replace the answer by a successful one, with a body shop that has no
  // id.
  control.disturb('caseParticipantsBodyShop', { kind: 'fail', status: 200, body })
  await tab.toggleParticipantPanel(id)
  expect(tab.participantPanel.get(id)!.isOpen()).toBe(true)
  // The pattern is that of a random UUID: version 4 opens the third group, and 8, 9, a or b the
  // fourth.
  expect(participant.entity.bodyshop_details).toMatchObject([
    { title: 'Fleet rates', id: expect.stringMatching(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab]/) },
  ])
})

test('a party that somebody has deleted leaves the list when it is opened', async () => {
  const { tab, control, dialogs } = await openTab(withParties)
  const [id] = tab.participants.keys()
  control.disturb('caseParticipantsBodyShop', { kind: 'fail', status: 404 })
  await tab.toggleParticipantPanel(id!)
  expect((await dialogs.answer()).text).toMatch(/no longer there/)
  expect(tab.participants.has(id!)).toBe(false)
})
