/*
 * Drives saving from the edit to the outcome, against a server whose replies the tests give by
 * hand. Edits go through positionsController or straight into the data objects and may start a
 * call, which stays open until the test answers, fails, refuses or loses it. What is edited in
 * between counts as an edit during the call, so the order of the lines matters. Requests that have
 * to wait are moved on by advancing the timers. The data objects and controllers are shared by all
 * tests, which is why their state is set back before each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { provide } from '../../../modules.ts'
import { zavodiDudezDialog } from '../../dialog/zavodiDudezDialog.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import type { ClaimsServer } from '../../testing/claimsServer.ts'
import { graphical, manual, standIn } from '../../testing/positions.ts'
import { closeSavingPage, openSavingPage, settleAll, summary } from '../../testing/savingPage.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { tiresData } from '../../model/tiresData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { activityRelatedController } from '../activityRelatedController.ts'
import { calculationController } from '../calculationController.ts'
import { equipmentController } from '../equipmentController.ts'
import { positionsController } from '../positionsController.ts'

let page: ReturnType<typeof openSavingPage>
let server: ClaimsServer
/**
 * A test may call this again to begin with stored positions. Page and server are then both
 * replaced, so a server kept from before would no longer see the calls.
 */
function open(...positions: RepairPosition[]): void {
  page = openSavingPage(...positions)
  ;({ server } = page)
  configurationData.supressEquipmentSelection = true
}
// The tyres, the cost data and their flag are module state; left as they are, a change from one
// test would go out with the first call of the next.
beforeEach(() => {
  tiresData.resetToDefaults()
  activityRelatedData.resetToDefaults()
  activityRelatedController.modified = false
  open()
})
afterEach(closeSavingPage)

/**
 * Finds a row by number and repair code joined, such as '1234L', or by its name, such as 'Wash'.
 * The first match counts, and a text without a match makes the caller fail on undefined.
 */
const find = (text: string): RepairPosition =>
  positionsData.currentPositions.find(({ processNumber, processName, repairCode }) =>
    [`${processNumber}${repairCode}`, processName].includes(text),
  )!
/**
 * Edits the way the page does: the values go into a copy, and only modifyPosition makes them part
 * of the data and reports the change.
 */
function change(text: string, values: Partial<RepairPosition>): void {
  const copy = positionsController.getPositionForModification(find(text).internalId!)!
  Object.assign(copy, values)
  positionsController.modifyPosition(copy)
}
const remove = (text: string) => positionsController.removePosition(find(text).internalId)

test('a change is saved at once, with what the server needs to know', async () => {
  positionsController.addPosition(graphical(1234, 'E'))
  expect(server.calls).toEqual([
    expect.objectContaining({
      componentName: 'zaziduvarureriv.ZidAdRemoteHelper',
      action: 'saveAndRecalculate',
      saveToDb: true,
      recalculation: false,
      goodwillData: '{}',
      manufacturerGraphics: expect.any(String),
    }),
  ])
  expect(server.received.added).toHaveLength(1)
  // Nothing but positions was touched and the page is not being left, so none of these parts may
  // travel with the call.
  for (const absent of ['tiresData', 'activityRelatedData', 'equipmentData', 'layoutData', 'exitPage']) {
    expect(server.calls[0]).not.toHaveProperty(absent)
  }
  await server.answer()
  expect(calculationController).toMatchObject({ activeBackendCall: false, unsavedModifications: false })
  // The number 501 comes from the server. With it the row counts as stored, and state 0 says that
  // there is nothing left to send for it.
  expect(positionsData.allPositions).toEqual([expect.objectContaining({ lnr: 501, internalState: 0 })])
})

test('the amounts of an answer take the place of those before', async () => {
  calculationResultData.resetToDefaults()
  // Makes save ask for a calculation as well, so that the answer settles the amounts and not only
  // the positions.
  configurationData.calculateImmediately = true
  positionsController.addPosition(graphical(1234, 'E'))
  await server.answer({ calculationResultData: { stickyTotalNet: 612 } })
  expect([calculationResultData.stickyTotalNet, calculationController.uncalculatedModifications]).toEqual([612, false])
})

// Edits each kind of row in each way during a call: rows that are just being added, rows stored
// long ago, and one that is removed and added anew under the same number and code.
test('edits made while a save runs all arrive, once, by one further call', async () => {
  open(graphical(55, 'E'), graphical(55, 'L'), graphical(55, 'I'), manual('Clean', 'N'))
  positionsController.addPosition(graphical(1234, 'E'))
  await server.answer()
  // With true as the second argument the edit starts no call of its own. The two rows therefore go
  // out together with 'Wash', as the second call.
  positionsController.addPosition(graphical(1234, 'L'), true)
  positionsController.addPosition(graphical(1235, 'E'), true)
  positionsController.addPosition(manual('Wash', 'N'))

  // The call with these three is on its way.
  change('1234L', { price: 5 })
  remove('1235E')
  change('Wash', { processName: 'Polish' })
  change('55E', { price: 7 })
  remove('55L')
  remove('55I')
  positionsController.addPosition(graphical(55, 'I', { price: 9 }))
  positionsController.addPosition(graphical(7, 'E'))
  const seen = summary(positionsData.currentPositions)
  expect(server.calls).toHaveLength(2)

  await server.answer()
  // The answer knows nothing of the edits made meanwhile, so taking it over must not change what
  // the user sees.
  expect(summary(positionsData.currentPositions)).toEqual(seen)
  expect(server.calls).toHaveLength(3)
  // Modified are 1234L, Polish and 55E. Removed are 1235E, 55L and the old 55I; added are the new
  // 55I with price 9 and 7E. The rows of the second call count as stored by now, so their edits
  // are changes and removals, not additions.
  expect(server.received.modified).toHaveLength(3)
  expect(server.received.removed).toHaveLength(3)
  expect(server.received.added).toHaveLength(2)
  await settleAll(server)
  // The third call took everything along, so its answer must not lead to a fourth.
  expect(server.calls).toHaveLength(3)
  expect(summary(server.positions)).toEqual(seen)
})

test('several suppressions of one part stay apart through a save', async () => {
  const suppression = (repairCode: string) => graphical(1234, repairCode, { type: inputTypes.REMOVED })
  // Both rows have the number 1234 and differ only in the repair code. The first is sent at once
  // and the second is added during that call, so the answer for the first must not swallow the
  // second.
  positionsController.addPosition(suppression('L'))
  positionsController.addPosition(suppression('N'))
  await settleAll(server)
  expect(summary(server.positions)).toEqual(['1234 L', '1234 N'])
})

test('a row of the Italian result that is changed while a save runs keeps the change', async () => {
  // Builds new objects each time. With a shared one, the change below would also show up in the
  // answer, and the test could not tell the old value from the kept one.
  const rows = () => [{ lnr: 1, processNumber: 55, timeSR: 1 }]
  positionsData.initializeData({ italiaOverwrites: rows() })
  positionsController.addPosition(graphical(55, 'E'))
  Object.assign(positionsData.italiaOverwrites![0]!, { timeSR: 2, internalState: positionsData.STATE_MODIFIED })
  // The row was changed directly, past any controller, so the running call has to be told that
  // there is something new to send.
  calculationController.flagModified()
  // The answer brings timeSR 1 again, the value from before the change. The next call must
  // nevertheless carry the 2.
  await server.answer({ positionsData: { ...server.delivered, italiaOverwrites: rows() } })
  expect(server.received.italiaOverwritesModified).toEqual([expect.objectContaining({ lnr: 1, timeSR: 2 })])
})

test('a failed save changes nothing, frees the way and is sent again at the next occasion', async () => {
  open(graphical(55, 'E'))
  // Besides the position, equipment and cost rates go with the call. Sending uses up their flags,
  // so a failure has to put them back.
  equipmentController.addSelected(5)
  equipmentController.setWasModified(true)
  calculationController.modifiedCostrates = true
  change('55E', { price: 7 })
  const onSaved = vi.fn()
  const [wake, wait] = [vi.fn(), vi.fn()]
  // True means that the dialog for part 55 has to wait: wait is called now, and wake once the call
  // is over, even when it has failed.
  expect(calculationController.checkPendingSave([55], wake, wait)).toBe(true)
  expect(wait).toHaveBeenCalled()
  expect(page.layout.showWaitScreen).toHaveBeenCalled()
  await server.fail()
  expect(calculationController).toMatchObject({
    activeBackendCall: false,
    unsavedModifications: true,
    uncalculatedModifications: true,
    modifiedCostrates: true,
  })
  expect(equipmentController).toMatchObject({ selected: [5], wasModified: true })
  expect(page.layout.hideWaitScreen).toHaveBeenCalled()
  expect(wake).toHaveBeenCalledTimes(1)
  // A failure does not repeat the call by itself; only the next edit or request does.
  expect(server.calls).toHaveLength(1)

  const outcome = calculationController.save(onSaved)
  // This can be checked without awaiting anything, since the call goes out before save returns its
  // promise.
  expect(server.received.modified).toEqual([expect.objectContaining({ price: 7 })])
  expect(server.calls[1]).toMatchObject({ reloadCostrates: true, equipmentData: '{"selected":[5],"deselected":[]}' })
  await server.fail()
  expect(await outcome).toBe('failed')
  expect(onSaved).not.toHaveBeenCalled()
})

test('what the server stored before its answer got lost is not stored twice', async () => {
  open()
  for (const code of ['E', 'L', 'A']) positionsController.addPosition(graphical(55, code), true)
  calculationController.flagModified()
  // The server has stored all three rows, but the page never learns their numbers. Sending them
  // again as new would double them.
  await server.loseAnswer()
  // Would normally send the removal. As an answer is missing, the stored state is fetched first,
  // and when that fails too, no save follows.
  remove('55L')
  await server.fail()
  expect(server.actions).toEqual(['saveAndRecalculate', 'reload'])
  change('55A', { price: 7 })
  await settleAll(server)
  // Row L was removed after it had been stored and must disappear there as well, A has the new
  // price, and E is there only once.
  expect(summary(server.positions)).toEqual(['55 A 7', '55 E'])
  expect(calculationController.unsavedModifications).toBe(false)
})

test('a refused save keeps the work, tells the user and does not ask again by itself', async () => {
  open(graphical(55, 'E'), graphical(55, 'L'))
  positionsController.addPosition(graphical(1234, 'E'), true)
  positionsController.removePosition(find('55L').internalId, true)
  change('55E', { price: 7 })
  const seen = summary(positionsData.currentPositions)
  const onSaved = vi.fn()
  // The change of 55E has started a call already, so this request waits and becomes the second
  // call after the first refusal.
  const outcome = calculationController.save(onSaved)
  await server.refuse()
  await vi.advanceTimersByTimeAsync(1000)
  expect(server.calls).toHaveLength(2)
  await server.refuse()
  expect(await outcome).toBe('refused')
  expect(onSaved).not.toHaveBeenCalled()
  expect(page.boxes.showMessage).toHaveBeenCalledWith('common.message.saveError', expect.anything())
  // Without new edits, time alone must not bring a third call; otherwise a server that goes on
  // refusing would be asked forever.
  await vi.advanceTimersByTimeAsync(5000)
  expect(server.isIdle).toBe(true)
  expect(summary(positionsData.currentPositions)).toEqual(seen)
  expect(calculationController.unsavedModifications).toBe(true)

  void calculationController.save()
  await settleAll(server)
  // The same added, removed and changed rows go out once more and arrive, so the two refusals have
  // cost nothing.
  expect(summary(server.positions)).toEqual(seen)
  expect(calculationController.unsavedModifications).toBe(false)
})

test('the reason of a refusal is shown', async () => {
  positionsController.addPosition(graphical(55, 'E'))
  // The server's own words are shown after a star, whereas a refusal without a reason shows the
  // key of a general message.
  await server.reply({ error: 'The case is locked' })
  expect(page.boxes.showMessage).toHaveBeenCalledWith('*The case is locked', expect.anything())
  expect(positionsData.newPositions).toHaveLength(1)
})

test('requests during a call become one, which does what each of them wanted and calls back all', async () => {
  positionsController.addPosition(graphical(55, 'E'))
  // Keeps the edit below from asking for a call, so that only the three explicit requests are
  // waiting.
  configurationData.saveImmediately = false
  change('55E', { price: 3 })
  const callbacks = [vi.fn(), vi.fn(), vi.fn()]
  void calculationController.save(callbacks[0])
  void calculationController.recalculate(false, callbacks[1])
  void calculationController.submit(callbacks[2], true, false, 'nextPage')
  // The timer fires during this time, finds the call still running and starts anew, without
  // sending or calling back.
  await vi.advanceTimersByTimeAsync(2500)
  expect(server.calls).toHaveLength(1)
  await server.answer()
  expect(callbacks[0]).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(server.calls).toHaveLength(2)
  // All three are merged. The submit asked for no calculation, so that wish comes from an earlier
  // request, while trigger and exitPage come from the submit.
  expect(server.calls[1]).toMatchObject({ saveToDb: true, recalculation: true, trigger: 'nextPage', exitPage: true })
  await server.answer()
  for (const callback of callbacks) expect(callback).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(5000)
  expect(server.calls).toHaveLength(2)
})

test('a dialog waits for the request that waits, also when nothing is left to send', async () => {
  positionsController.addPosition(graphical(55, 'E'))
  // Waits behind the call for 55E. By the time its turn comes, that call has saved everything, so
  // there is nothing to send for it.
  void calculationController.save()
  const wake = vi.fn()
  calculationController.checkPendingSave([55], wake)
  await server.answer()
  // The call has ended, but a request is still waiting that could start another one, so the dialog
  // must not go on yet.
  expect(wake).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(server.calls).toHaveLength(1)
  expect(wake).toHaveBeenCalledTimes(1)
  expect(calculationController.timer).toBeNull()
  configurationData.saveImmediately = false
  change('55E', { price: 3 })
  expect(calculationController.checkPendingSave([55], wake)).toBe(false)
  // A cost comparison of a detail panel saves nothing, so nobody would wake the dialog.
  calculationController.activeBackendCall = true
  expect(calculationController.checkPendingSave([55], wake)).toBe(false)
  // One call comes from the end of the waiting. The other two come from checkPendingSave, which
  // wakes the dialog at once whenever it returns false.
  expect(wake).toHaveBeenCalledTimes(3)
})

test('equipment, tyres and cost rates that change while a call runs are kept and sent', async () => {
  equipmentController.addSelected(5)
  tiresData.modified = true
  activityRelatedController.setModified()
  positionsController.addPosition(graphical(55, 'E'))
  expect(server.calls[0]).toMatchObject({ tiresData: expect.any(String), activityRelatedData: expect.any(String) })
  // From here on the data differs from what the running call took along: equipment 6 instead of 5,
  // another axle and 3 layers instead of those sent.
  equipmentController.updateEquipment([6], [5])
  tiresData.axles = { 0: { mreiLnr: 9 } }
  activityRelatedData.lacquerLayers = 3
  calculationController.flagModified()
  // These values are older than the edits. Taking them over would undo the axle and set the layers
  // from 3 back to 2.
  await server.answer({ tiresData: { axles: {} }, activityRelatedData: { lacquerLayers: 2 } })
  expect(server.calls).toHaveLength(2)
  expect(server.calls[1]).toMatchObject({ equipmentData: '{"selected":[6],"deselected":[5]}' })
  expect(String(server.calls[1]!.tiresData)).toContain('"mreiLnr":9')
  expect(String(server.calls[1]!.activityRelatedData)).toContain('"lacquerLayers":3')
  // Nothing was edited during the second call, so now the server's values hold: the flags go down
  // and the layers become 2.
  await server.answer({ tiresData: { axles: {} }, activityRelatedData: { lacquerLayers: 2 } })
  expect([tiresData.modified, activityRelatedController.modified, activityRelatedData.lacquerLayers]).toEqual([
    false,
    false,
    2,
  ])
})

test('cost rates saved elsewhere while a call runs lead to a new calculation', async () => {
  configurationData.calculateImmediately = true
  positionsController.addPosition(graphical(55, 'E'))
  // No position changes during the call. The flag alone has to lead to another call, as the
  // amounts just delivered rest on the old rates.
  calculationController.modifiedCostrates = true
  await server.answer()
  expect(server.calls[1]).toMatchObject({ recalculation: true, reloadCostrates: true })
})

// The callback tells the cases apart: save passes false when nothing is unsaved, while recalculate
// gets as far as run, which calls back without an argument.
test.each([
  ['save', () => calculationController.save, [false]],
  ['recalculate', () => (done: () => void) => calculationController.recalculate(false, done), []],
])('%s without anything to do only calls back', async (_, operation, args) => {
  const done = vi.fn()
  expect(await operation()(done)).toBe('notNeeded')
  expect(done.mock.calls).toEqual([args])
  expect(server.calls).toEqual([])
})

test('leaving the page sends in any case; answers then start nothing new, unless the page stays', async () => {
  const done = vi.fn()
  // Nothing has been edited, so only the demand of the submit brings this call about.
  void calculationController.submit(done, true, true, 'print', true)
  expect(server.calls[0]).toMatchObject({ saveToDb: true, recalculation: true, exitPage: true, trigger: 'print' })
  expect(server.calls[0]).toHaveProperty('layoutData')
  positionsController.addPosition(graphical(55, 'E'))
  await server.answer()
  expect(done).toHaveBeenCalledTimes(1)
  // The edit for 55E was made during the submit, but the page counts as being left, so the answer
  // must not start another call.
  expect(server.calls).toHaveLength(1)
  void calculationController.submit(done, true)
  // The failure means that the page stays. Edits count again, and the one below brings about the
  // third call.
  await server.fail()
  change('55E', { price: 1 })
  expect(server.calls).toHaveLength(3)
})

test.each([true, false])('a server that cannot calculate is not asked again, saving at once: %s', async (saving) => {
  configurationData.saveImmediately = saving
  configurationData.calculateImmediately = true
  positionsController.addPosition(graphical(55, 'E'))
  // Without a result the edits stay uncalculated. If that alone were a reason to ask again, each
  // answer of this kind would start the next call without end.
  await server.answer({ calculationResultData: null })
  expect(calculationController.uncalculatedModifications).toBe(true)
  expect(server.calls).toHaveLength(1)
})

test('the edits of a tab are sent together after the batch', () => {
  calculationController.startSaveBatch()
  positionsController.addPosition(graphical(55, 'E'))
  positionsController.addPosition(graphical(55, 'L'))
  // Two additions would otherwise have started a call by now; inside the batch they are only
  // collected.
  expect(server.calls).toEqual([])
  calculationController.endSaveBatch()
  calculationController.handleModifications()
  expect(server.received.added).toHaveLength(2)
})

test('a demand to send counts until it is met, whatever the configuration says', async () => {
  configurationData.saveImmediately = false
  positionsController.addPosition(graphical(55, 'E'))
  expect(server.calls).toEqual([])
  // The argument demands sending even though saving at once is switched off.
  calculationController.flagModified(true)
  expect(server.calls).toEqual([expect.objectContaining({ saveToDb: true })])
  await server.answer()
  // The answer has met the demand, so this edit falls under the configuration again and stays on
  // the page.
  positionsController.addPosition(graphical(55, 'L'))
  expect(server.calls).toHaveLength(1)
})

test('a calculation that may only be viewed is left without saving', () => {
  // Gives the call something to send in each kind of data, so that its absence below is due to
  // readOnly and not to a lack of edits.
  positionsController.addPosition(graphical(55, 'E'), true)
  equipmentController.addSelected(5)
  tiresData.modified = true
  configurationData.readOnly = true
  calculationController.flagModified()
  expect(server.calls).toEqual([])
  void calculationController.submit(undefined, true)
  // The submit asked for saving, yet saveToDb is false. The call still goes out, as leaving the
  // page has to reach the server.
  expect(server.calls[0]).toMatchObject({ saveToDb: false, exitPage: true })
  for (const absent of ['positionsData', 'equipmentData', 'tiresData']) {
    expect(server.calls[0]).not.toHaveProperty(absent)
  }
})

test('reloading keeps unsaved edits and waits for a running call', async () => {
  open(graphical(55, 'E'), graphical(55, 'L'))
  configurationData.saveImmediately = false
  change('55E', { price: 7 })
  remove('55L')
  positionsController.addPosition(graphical(1234, 'E'))
  const seen = summary(positionsData.currentPositions)
  // Stands for a running call without there being one at the server, so the list of calls stays
  // empty until the flag is down and the wait is over.
  calculationController.activeBackendCall = true
  const outcome = calculationController.reload(true)
  expect(server.calls).toEqual([])
  calculationController.activeBackendCall = false
  await vi.advanceTimersByTimeAsync(1000)
  expect(server.calls).toEqual([expect.objectContaining({ action: 'reload', recalculation: true })])
  // Row 7 appears at the server only, as if stored from elsewhere. The reload has to bring it in
  // beside the unsaved edits instead of replacing them.
  server.positions.push(graphical(7, 'E', { lnr: 900 }))
  await server.reply({ positionsData: server.delivered, calculationResultData: {} })
  expect(await outcome).toBe('done')
  expect(summary(positionsData.currentPositions)).toEqual([...seen, '7 E'].toSorted())
  expect(calculationController).toMatchObject({ unsavedModifications: true, activeBackendCall: false })
  void calculationController.save()
  await settleAll(server)
  // The edits kept through the reload are still complete: the price of 55E, the removal of 55L and
  // the new 1234E all reach the server.
  expect(summary(server.positions)).toEqual([...seen, '7 E'].toSorted())
})

// A web address opens a window and -1 brings the message. Any other scheme, or no address, does
// neither, but in each case the wish for the search is over.
test.each([
  ['https://manuals.example/search', 1, 0],
  ['-1', 0, 1],
  ['javascript:alert(1)', 0, 0],
  [undefined, 0, 0],
])(
  'for the address %s the outside search opens %i times, and tells %i times that there are no parts',
  async (zavodiDudezEasySearchUrl, times, told) => {
    const openWindow = vi.fn()
    vi.stubGlobal('window', { open: openWindow })
    zavInstance.zavodiDudezClicked = true
    void calculationController.invokeSaveAndRecalculate(true, true, undefined, { enforceSubmit: true })
    await server.answer(zavodiDudezEasySearchUrl ? { zavodiDudezEasySearchUrl } : {})
    expect(openWindow).toHaveBeenCalledTimes(times)
    expect(zavInstance.zavodiDudezClicked).toBe(false)
    expect(page.boxes.showMessage).toHaveBeenCalledTimes(told)
  },
)

test('a wish for the outside search waits for its own call, and ends with the failure of that', async () => {
  const portal = { close: vi.fn(), location: { replace: vi.fn() } }
  vi.stubGlobal('window', { open: () => portal })
  // This call starts before the user asks for the search, so its answer has nothing to do with the
  // wish.
  void calculationController.invokeSaveAndRecalculate(true, true, undefined, { enforceSubmit: true })
  provide('zod.controller.calculationController', calculationController)
  zavodiDudezDialog.showZavodiDudezDialog()
  await server.answer({})
  // The wish is still there and the window still open: an answer without an address would have
  // ended both, had it been theirs.
  expect([zavInstance.zavodiDudezClicked, portal.close.mock.calls.length]).toEqual([true, 0])
  await vi.advanceTimersByTimeAsync(1000)
  // The second call is the one that carries the wish. Its failure has to close the window that was
  // opened in advance, or an empty one would be left behind.
  await server.fail()
  expect([zavInstance.zavodiDudezClicked, portal.close.mock.calls.length]).toEqual([false, 1])
})

test('the hosting product takes over what was saved; a host that cannot be reached holds up nobody', async () => {
  configurationData.zelkora = true
  const saveResult = vi.fn()
  const element = { graphicalPartSelection: { saveResult } }
  const host = { getElementById: () => element }
  const done = vi.fn()
  vi.stubGlobal('document', { getElementById: () => null })
  vi.stubGlobal('window', { parent: { document: host } })
  void calculationController.submit(done, true)
  // The host keeps the page open after a submit, so the server is not told that the page is being
  // left.
  expect(server.calls[0]).not.toHaveProperty('exitPage')
  await server.answer()
  expect(saveResult).toHaveBeenCalledTimes(1)
  vi.stubGlobal('window', {
    // A browser throws like this when a frame reads the document of a parent from another origin.
    // The callback has to run all the same.
    get parent() {
      throw new Error('Blocked a frame of another origin')
    },
  })
  void calculationController.submit(done, true)
  await server.answer()
  expect(done).toHaveBeenCalledTimes(2)
  // The page stays, so later edits are saved by themselves.
  expect(calculationController.inPageSubmit).toBe(false)
})

test('an answer renews the data of the vehicle and shows what became of the equipment', async () => {
  const groups = standIn('zod.presenter.constructionGroups', 'showZone', 'updateSelection')
  const dialog = standIn('zod.dialog.equipmentResultInfo', 'checkDialogRequired', 'showEquipmentResult')
  dialog.checkDialogRequired.mockReturnValue(true)
  // The zone on show has to be drawn again after the answer, because the construction groups are
  // new.
  layoutData.currentZone = 3
  const equipmentResult = { newSubtypeVariant: 1, equipment: [4, 5] }
  equipmentController.addSelected(5)
  calculationController.handleModifications()
  await server.answer({
    constructionGroups: [{ key: 30, name: 'Rear' }],
    equipmentResult,
    extendedPartInformation: { 55: { price: 12 } },
  })
  expect(vehicleDependentData.groupNamesById).toEqual({ 30: 'Rear' })
  expect(vehicleDependentData.equipment).toEqual([4, 5])
  // The answer holds only the price. The description was there before and must survive, so the
  // information is merged into the part and does not replace it.
  expect(selectablePartsData.partsByDvn[55]).toMatchObject({ desc: 'Lamp', price: 12 })
  expect(groups.showZone).toHaveBeenCalledWith(3)
  expect(groups.updateSelection).toHaveBeenCalled()
  expect(dialog.showEquipmentResult).toHaveBeenCalledWith(equipmentResult)
  expect(page.layout.hideWaitScreen).toHaveBeenCalledTimes(1)
})
