/*
 * Tests the way of changed positions to the server: a check whether new parts need equipment,
 * perhaps a dialog, then the save. Positions are added through positionsController, the open call
 * is answered by hand with reply, answer or fail, and the recorded actions are compared. A test
 * plays the dialog's part itself by calling handleModificationsAfterEquipment. The last two tests
 * cover the phone, where the choices come from mobileController and the dialog reports its end
 * through a callback.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { use } from '../../../modules.ts'
import type { ClaimsServer } from '../../testing/claimsServer.ts'
import { graphical, manual, standIn } from '../../testing/positions.ts'
import { closeSavingPage, openSavingPage } from '../../testing/savingPage.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { calculationController } from '../calculationController.ts'
import { positionsController } from '../positionsController.ts'

let server: ClaimsServer
let dialog: ReturnType<typeof openSavingPage>['equipmentDialog']
/**
 * An answer with a choice, which opens the dialog. With an empty equipmentSelection, or none at
 * all, the save follows at once.
 */
const offered = { equipmentSelection: [{ lnr: 7 }] }

// Assigns to the outer variables, so that each test works with the server and dialog of its own
// page.
beforeEach(() => ({ server, equipmentDialog: dialog } = openSavingPage()))
afterEach(closeSavingPage)

test('new parts are checked for equipment first, with the lacquer work that comes by itself', async () => {
  configurationData.lacquerAutomatics = true
  // With `true` as second argument no call starts yet; the third position sets off one check for
  // all. The manual position has no process in it.
  positionsController.addPosition(manual('Clean', 'N'), true)
  positionsController.addPosition(graphical(1234, 'I'), true)
  positionsController.addPosition(graphical(1234, 'E'))
  expect(server.calls).toEqual([expect.objectContaining({ processes: ['1234I', '1234E', '1234L'] })])
  await server.reply({ equipmentSelection: [] })
  expect(server.actions).toEqual(['checkEquipmentForProcesses', 'saveAndRecalculate'])
  // Three and not four: 1234L is part of the question, but not one of the positions sent.
  expect(server.received.added).toHaveLength(3)
})

test('saving waits for the equipment dialog, and the result shows meanwhile that it is old', async () => {
  positionsController.addPosition(graphical(1234, 'E'))
  await server.reply(offered)
  // The second argument is undefined here; on the phone it is the callback that tells whether the
  // question was answered.
  expect(dialog.showEquipmentSelection).toHaveBeenCalledWith(offered.equipmentSelection, undefined)
  expect(use('zod.controller.mainEventController').updateResult).toHaveBeenCalled()
  expect(server.calls).toHaveLength(1)
  calculationController.handleModificationsAfterEquipment()
  expect(server.actions).toEqual(['checkEquipmentForProcesses', 'saveAndRecalculate'])
})

test('who leaves the question for equipment open is asked again before anything is calculated', async () => {
  positionsController.addPosition(graphical(1234, 'E'))
  await server.reply(offered)
  const callback = vi.fn()
  // Instead of calculating, this starts the check again, which brings the dialog back.
  expect(await calculationController.recalculate(true, callback)).toBe('refused')
  await server.reply(offered)
  expect(dialog.showEquipmentSelection).toHaveBeenCalledTimes(2)
  expect(await calculationController.submit(callback, true, true)).toBe('refused')
  await server.reply(offered)
  calculationController.handleModificationsAfterEquipment()
  // The three checks come from adding the part, from recalculate and from submit. Only the
  // finished dialog lets the one save through.
  expect(server.actions).toEqual([...Array<string>(3).fill('checkEquipmentForProcesses'), 'saveAndRecalculate'])
  await server.answer()
  // Handed over twice, to recalculate and to submit, yet it may run only once.
  expect(callback).toHaveBeenCalledOnce()
  expect(await calculationController.recalculate()).toBe('notNeeded')
})

test('who leaves that question open and goes on working is not taken off the page by the next answer', async () => {
  positionsController.addPosition(graphical(1234, 'E'))
  await server.reply(offered)
  const leave = vi.fn()
  expect(await calculationController.submit(leave, true, true)).toBe('refused')
  await server.reply(offered)
  // Going on with the work gives up the waiting submit: the save that follows is answered, but
  // `leave` must not run.
  positionsController.addPosition(graphical(55, 'E'))
  await server.reply({ equipmentSelection: [] })
  await server.answer()
  expect(server.received.added).toHaveLength(2)
  expect(leave).not.toHaveBeenCalled()
})

test.each([
  ['no choice', { equipmentSelection: [] }],
  ['a choice', offered],
])('what is added while a check runs that ends with %s is checked after it', async (_, answer) => {
  positionsController.addPosition(graphical(1234, 'E'))
  positionsController.addPosition(graphical(55, 'E'))
  // The second part starts no call of its own while the first check runs.
  expect(server.calls).toHaveLength(1)
  await server.reply(answer)
  if (answer === offered) calculationController.handleModificationsAfterEquipment()
  // Only 55E is asked for, as 1234E already had its check. The save waits for both and then takes
  // both parts along.
  expect(server.calls[1]).toMatchObject({ processes: ['55E'] })
  await server.reply({})
  expect(server.received.added).toHaveLength(2)
})

test('after a failed check the changes wait for the next occasion', async () => {
  positionsController.addPosition(graphical(1234, 'E'))
  await server.fail()
  expect(use('zod.controller.mainEventController').updateResult).toHaveBeenCalled()
  // Neither a save nor a repeated check follows by itself. The flag stays set, so the next
  // handleModifications begins with the check again.
  expect(server.calls).toHaveLength(1)
  expect(calculationController.unsavedModifications).toBe(true)
  calculationController.handleModifications()
  await server.reply({})
  expect(server.actions).toEqual(['checkEquipmentForProcesses', 'checkEquipmentForProcesses', 'saveAndRecalculate'])
})

// Saving alone leaves the shown result old, so the second row expects the mark as well. In the
// third a new result is already on its way. Number() turns the flag into the expected count, 1 or
// 0.
test.each([
  { saveImmediately: false, calculateImmediately: false, actions: [], isShownAsOld: true },
  { saveImmediately: true, calculateImmediately: false, actions: ['saveAndRecalculate'], isShownAsOld: true },
  { saveImmediately: true, calculateImmediately: true, actions: ['saveAndRecalculate'], isShownAsOld: false },
])('a change that brings no new result marks the present one as old: %o', ({ actions, isShownAsOld, ...settings }) => {
  Object.assign(configurationData, settings)
  positionsController.addPosition(manual('Clean', 'N'))
  expect(server.actions).toEqual(actions)
  expect(use('zod.controller.mainEventController').updateResult).toHaveBeenCalledTimes(Number(isShownAsOld))
})

// The same graphical part sets off a check in the tests above.
test('in manual mode new positions are saved without a check', () => {
  configurationData.manualMode = true
  positionsController.addPosition(graphical(1234, 'E'))
  expect(server.actions).toEqual(['saveAndRecalculate'])
})

test('on the phone changes set the flags, and a callback runs once they are handled', async () => {
  browserData.mobileMode = true
  const store = standIn(
    'zod.controller.mobileController',
    ...(['getOfflineDvnEquipments', 'noteEquipment', 'noteChange'] as const),
  )
  positionsController.addPosition(manual('Clean', 'N'))
  expect(calculationController).toMatchObject({ unsavedModifications: true, uncalculatedModifications: true })
  const callbacks = [vi.fn(), vi.fn(), vi.fn(), vi.fn()] as const
  calculationController.handleModificationsOffline(callbacks[0])
  // Called at once, without waiting for a timer or promise, since a manual position raises no
  // question.
  expect(callbacks[0]).toHaveBeenCalledTimes(1)

  // Without a connection it goes on without choices, for all who asked meanwhile.
  positionsController.addPosition(graphical(1234, 'E'))
  store.getOfflineDvnEquipments.mockRejectedValueOnce('tamberil.noConnection')
  calculationController.handleModificationsOffline(callbacks[1])
  // Joins the lookup that is already running; both callbacks wait for its end.
  calculationController.handleModificationsOffline(callbacks[2])
  expect(callbacks[1]).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(0)

  store.getOfflineDvnEquipments.mockResolvedValueOnce(offered)
  // The failed lookup left the question unanswered, so the same part is looked up again.
  calculationController.handleModificationsOffline(callbacks[3])
  await vi.advanceTimersByTimeAsync(0)
  expect(callbacks[3]).not.toHaveBeenCalled()
  // The dialog continues the handling itself, and tells its end.
  calculationController.handleModificationsAfterEquipment()
  // Plays the end of the dialog: `true` says that the question was answered, so the last callback
  // gets `false`, nothing open. The two that ran without a connection got `true`.
  dialog.showEquipmentSelection.mock.calls[0]![1](true)
  // Whether the equipment is still open.
  expect(callbacks.map(({ mock }) => mock.calls)).toEqual([[[false]], [[true]], [[true]], [[false]]])
  // Two lookups for three requests with this part, because the second and third callback shared
  // one.
  expect(store.getOfflineDvnEquipments.mock.calls).toEqual([[['1234E']], [['1234E']]])
  expect(store.noteEquipment.mock.calls.map(([, isAnswered]) => isAnswered)).toEqual([false, true, true])
  expect(server.calls).toEqual([])
})

test('on the phone an answered question is not asked again, but the next part has its own', async () => {
  browserData.mobileMode = true
  const store = standIn(
    'zod.controller.mobileController',
    ...(['getOfflineDvnEquipments', 'noteEquipment', 'noteChange'] as const),
  )
  store.getOfflineDvnEquipments.mockResolvedValue(offered)
  const goOn = vi.fn()
  // Asks once, lets the lookup settle and then closes the dialog as answered or left open. Without
  // an argument no dialog is expected, so none is closed.
  async function ask(isAnswered?: boolean): Promise<void> {
    calculationController.handleModificationsOffline(goOn)
    await vi.advanceTimersByTimeAsync(0)
    if (isAnswered !== undefined) dialog.showEquipmentSelection.mock.lastCall![1](isAnswered)
  }
  const windscreen = graphical(1234, 'E')
  positionsController.addPosition(windscreen)
  // Left open, the question comes again with the next request; once answered, it does not. The
  // callback runs all three times, whatever became of the question.
  await ask(false)
  await ask(true)
  await ask()
  expect(goOn).toHaveBeenCalledTimes(3)
  positionsController.addPosition(graphical(5678, 'E'))
  await ask(true)
  // Removing the part also forgets its answer: the same part added anew is asked about again.
  positionsController.removePosition(windscreen.internalId)
  positionsController.addPosition(graphical(1234, 'E'))
  await ask(true)
  // Five requests, four lookups: the third request found 1234E answered and needed none.
  expect(store.getOfflineDvnEquipments.mock.calls.flat()).toEqual([['1234E'], ['1234E'], ['5678E'], ['1234E']])
})
