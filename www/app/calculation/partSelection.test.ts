/*
 * Drives the calculation page through visits to the part selection and checks what then stands on
 * the server, on the device and on the page. Each test gets a fresh office and an opened
 * calculation. A test queues what the user does there in `test.visits`, lets a named server call
 * go wrong with `office.control.disturb`, and calls `openZidad`, `sendWork` or `doCalculation`. It
 * then looks at the requests received, the contracts still stored and the state of the page.
 * Opening the same calculation a second time with `test.open()` stands for a page that was left
 * and opened again, so what it knows must have outlived the first one.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { changeContract, recalculateContract } from '../../../server/offlineService/contracts.ts'
import { doubtsAboutParts } from '../../../server/results/repairDoubts.ts'
import { startTestOffice } from '../case/testing/testCases.ts'
import { graphical } from '../../zod/zaziduvarureriv/testing/positions.ts'
import { addTwice } from '../../zod/zaziduvarureriv/testing/testService.ts'
import { forgetModules } from '../../zod/modules.ts'
import type { CalculationNeeds } from './calculationPage.ts'
import { openTestCalculation } from './testing/testCalculation.ts'
import { useCalculation } from './useCalculation.ts'

/**
 * Both are replaced before each test. The helpers below are functions for that reason: a value
 * read here once would be undefined.
 */
let office: Awaited<ReturnType<typeof startTestOffice>>
let test: Awaited<ReturnType<typeof openTestCalculation>>
beforeEach(async () => {
  office = await startTestOffice()
  // Needs the running office, so the order of these two steps is fixed.
  test = await openTestCalculation(office)
})
afterEach(async () => {
  forgetModules()
  await office.close()
})

/** Front door: part 612, work 2.6 hours at 124. */
const door = graphical(5010, 'E')
/**
 * An empty list means that no marked work is left waiting on the device.
 */
const stored = (): Promise<unknown[]> => test.partSelection.getSavedContracts()
/**
 * Counts from the start of the test, failed requests included, so later expectations hold the
 * earlier calculations too.
 */
const calculated = () => office.control.received('caseCalculationsCalculate')

describe('closing with saving', () => {
  it('calculates with the marked parts and leaves nothing on the device', async () => {
    const calculation = test.open()
    const { calculationResult, calculation: before } = calculation.page
    // Has to be queued before `openZidad`, which plays the visit through to its end.
    test.visits.push({ added: [door], saves: true })
    await calculation.openZidad()

    const after = calculation.page.calculationResult!
    // Compared as differences, so that what the calculation held before does not matter: 612 more
    // for parts, and 2.6 × 124 = 322.40 more for labor.
    expect(Number(after.result_costs_parts) - Number(calculationResult!.result_costs_parts)).toBeCloseTo(612)
    expect(Number(after.result_costs_labor) - Number(calculationResult!.result_costs_labor)).toBeCloseTo(2.6 * 124)
    // Compares identity, not content: the page must hold a newly loaded calculation instead of the
    // old object.
    expect(calculation.page.calculation).not.toBe(before)
    // One list checks two things: there was exactly one calculation, and it was told not to update
    // the dossier. Query values are text, hence 'false' in quotes.
    expect(calculated().map(({ query }) => query.update_dossier)).toEqual(['false'])
    // The last request but one is the one that has to ask for the reload; another request for the
    // calculations follows it.
    expect(office.control.received('caseCalculations').at(-2)?.query).toEqual({ reload_from_zav: 'true' })
    expect(await stored()).toEqual([])
    expect(calculation.page).toMatchObject({ zidadAvailable: true, isResultOutdated: false })
    expect(test.needs.state.loading).toBe(false)
  })

  it('keeps work that did not reach the server, and finishes it later, once', async () => {
    const calculation = test.open()
    test.visits.push({ added: [door], saves: true })
    // A disturbance hits one call and is then used up. That is why the last `sendWork` of this
    // test gets through without anything being reset.
    office.control.disturb('saveOfflineModifications', { kind: 'fail', status: 500 })
    await calculation.openZidad()
    // As the door is missing on the server, no calculation is started. The work stays on the
    // device as one contract, and the page names it by its process id.
    expect(calculated()).toEqual([])
    expect(await stored()).toHaveLength(1)
    expect(calculation.page.unsentContract).toBe(calculation.page.processId)

    // The page is opened again, and the connection breaks once more.
    const later = test.open()
    await later.init()
    office.control.disturb('saveOfflineModifications', { kind: 'break' })
    await later.sendWork()
    expect(test.needs.messageService.error).toHaveBeenCalledOnce()
    expect(later.page.unsentContract).toBe(calculation.page.processId)

    // Taken after two failed uploads. One position more than this shows that neither of them left
    // the door behind as a second copy.
    const before = test.contract().positions.length
    await later.sendWork()
    expect(test.contract().positions).toHaveLength(before + 1)
    expect(calculated()).toHaveLength(1)
    expect(later.page.unsentContract).toBeUndefined()
    expect(await stored()).toEqual([])
  })

  it('says that the amounts are old when the new ones could not be calculated', async () => {
    const calculation = test.open()
    const { calculationResult } = calculation.page
    // The message in the body of the failed answer is what the user gets to read under the general
    // title.
    office.control.disturb('caseCalculationsCalculate', { kind: 'fail', status: 500, body: { message: 'No rates' } })
    test.visits.push({ added: [door], saves: true })
    await calculation.openZidad()
    expect(test.needs.messageService.error).toHaveBeenCalledWith('common.Error', 'No rates', expect.anything())
    // The old result stays visible and unchanged; the mark alone tells that it no longer fits the
    // parts.
    expect(calculation.page).toMatchObject({ isResultOutdated: true, calculationResult })

    // The app was closed meanwhile. The rates that were changed in the part selection must not give way to those of the case.
    const later = test.open()
    // Read before any `init`, so the mark must be known as soon as the page is there.
    expect(later.page.isResultOutdated).toBe(true)
    await later.doCalculation()
    // The first entry is the request that failed, the second the repetition. Both leave the
    // dossier alone.
    expect(calculated().map(({ query }) => query.update_dossier)).toEqual(['false', 'false'])
    // Asks a third page, to show that the mark is gone for good and not just on the page that
    // calculated.
    expect(test.open().page.isResultOutdated).toBe(false)
  })

  it('tells on which parts the work of others stands', async () => {
    // The visit itself reports the overruled parts. The dialog lists them after an empty line,
    // which the expected text includes.
    test.visits.push({ saves: true, overruled: ['Front door left'] })
    await test.open().openZidad()
    expect(test.needs.messageService.confirm).toHaveBeenCalledWith(
      'calculation.overruled.Title',
      expect.stringContaining('\n\nFront door left'),
      expect.anything(),
    )
  })

  it('shows the new amounts also on a page that was built anew below the part selection', async () => {
    const calculation = test.open()
    // `during` runs while the part selection is still open, so the page that started the visit is
    // already left when the result comes back.
    test.visits.push({ saves: true, during: () => calculation.leave() })
    // Makes the navigation say that the same case is still shown. The page that stands there now
    // is a different object and gets the amounts by a reload.
    vi.spyOn(test.needs.navigation, 'caseId', 'get').mockReturnValue(calculation.page.caseId)
    const calculate = vi.spyOn(test.needs.caseCalculationsService, 'calculationCalculate')
    await calculation.openZidad()
    // The order counts: a reload before the calculation would fetch the old amounts.
    expect(test.needs.navigation.reload).toHaveBeenCalledAfter(calculate)
  })

  it('calculates also when the contract could not be taken off the device', async () => {
    vi.spyOn(console, 'warn').mockReturnValue()
    // Taking the contract off the device fails here after a successful upload. The server has the
    // parts by then, so the calculation must still run.
    vi.spyOn(test.partSelection, 'purgeContract').mockRejectedValue(new Error('busy'))
    test.visits.push({ saves: true })
    await test.open().openZidad()
    expect(calculated()).toHaveLength(1)
  })
})

it('closing without saving changes nothing', async () => {
  const calculation = test.open()
  test.visits.push({ saves: false })
  await calculation.openZidad()
  expect(calculated()).toEqual([])
  expect(await stored()).toEqual([])
  expect(calculation.page.isResultOutdated).toBe(false)
})

describe('work that an earlier visit left on the device', () => {
  // Runs after the outer `beforeEach`, on the new office. It leaves the door on the device and a
  // server that knows nothing of it.
  beforeEach(async () => {
    test.visits.push({ added: [door], saves: true })
    office.control.disturb('saveOfflineModifications', { kind: 'fail', status: 500 })
    await test.open().openZidad()
  })

  it('is sent first and calculated, whatever the next visit brings', async () => {
    // Counted after the failed upload, so the door is not in it. The coming visit saves nothing;
    // the additional position and the calculation both stem from the earlier work.
    const before = test.contract().positions.length
    test.visits.push({ saves: false })
    await test.open().openZidad()
    expect(test.contract().positions).toHaveLength(before + 1)
    expect(calculated()).toHaveLength(1)
  })

  it('is not left out by the button that calculates', async () => {
    const calculation = test.open()
    await calculation.init()
    await calculation.doCalculation()
    // The door costs 612, and the calculation had other parts before. A sum above 612 therefore
    // shows that the door was sent before the amounts were made.
    expect(calculation.page.calculationResult!.result_costs_parts).toBeGreaterThan(612)
    expect(calculation.page.unsentContract).toBeUndefined()
  })

  it('counts once when its first upload reaches the server after all', async () => {
    const calculation = test.open()
    await calculation.sendWork()
    // Holds the door once, since `sendWork` has both uploaded and calculated.
    const amount = calculation.page.calculationResult!.result_costs_parts
    // Puts the door into the contract again behind the page's back, as a late upload would.
    addTwice(office.world.store, test.contract().id, [door])

    vi.spyOn(console, 'error').mockReturnValue()
    // With the contract's data out of reach, `doCalculation` must not calculate. The count stays
    // at the 1 that came from `sendWork`.
    office.control.disturb('getZidAdOfflineData', { kind: 'break' })
    await calculation.doCalculation()
    expect(calculated()).toHaveLength(1)
    await calculation.doCalculation()
    expect(calculated()).toHaveLength(2)
    // The same amount as before the late arrival: the door counts with 612, not with 1224.
    expect(calculation.page.calculationResult!.result_costs_parts).toBe(amount)
  })

  it('is not lost in a copy, which can be made once it is sent', async () => {
    const calculation = test.open()
    // Opens the sheet anew for each question, because the state of a button is fixed when the
    // sheet is set up. An earlier sheet would give an old answer.
    const canCopy = (): boolean => {
      calculation.showCalculationActionSheet()
      const [buttons] = test.needs.luvanActionSheet.setup.mock.lastCall!
      return !buttons.find(({ text }) => text.endsWith('CopyCalculation'))!.isDisabled
    }
    await calculation.init()
    // A copy made now would lack the work that is still on the device.
    expect(canCopy()).toBe(false)
    await calculation.sendWork()
    expect(canCopy()).toBe(true)
  })

  it('goes with its calculation when that is deleted', async () => {
    const calculation = test.open()
    await calculation.init()
    await calculation.deleteCalculation()
    expect(await stored()).toEqual([])
  })

  it('is given up with a word when its contract is gone', async () => {
    const { confirm, noZAVContractForCase } = test.needs.messageService
    const calculation = test.open()
    await calculation.init()
    // The contract disappears on the server while work for it still waits on the device, so that
    // work has nowhere to go.
    office.world.store.collection('contract').delete(test.contract().id)
    noZAVContractForCase.mockResolvedValue('USER_OK')
    await calculation.sendWork()
    // Waited for, as the calculation may still be under way when `sendWork` returns.
    await vi.waitFor(() => expect(calculated()).toHaveLength(1))
    expect(confirm.mock.lastCall![0]).toBe('calculation.unsent.lost.Title')
    expect(calculation.page.unsentContract).toBeUndefined()
    // The work is given up completely: neither the page nor the device may offer it again.
    expect(await stored()).toEqual([])
  })
})

describe('a windscreen that was marked without a connection', () => {
  const glass = graphical(44_910, 'E')
  // Reads the sum from the contract on the server, not from the page, so a stale page cannot make
  // a test pass.
  const parts = (): number => test.contract().result!.parts
  // Leaves the windscreen on the device. Which version the car has is still open, and the tests
  // below differ in who answers that and when.
  beforeEach(async () => {
    test.visits.push({ added: [glass], saves: true })
    office.control.disturb('saveOfflineModifications', { kind: 'fail', status: 500 })
    await test.open().openZidad()
  })

  it('is calculated once the user has said which one the car has', async () => {
    const before = parts()
    const ask = test.needs.messageService.openCheckboxedOptionsDialog
    const calculation = test.open()
    await calculation.init()
    // The dialog's default answer in these tests settles nothing. The work is sent, but no
    // calculation follows and the amounts count as outdated.
    await calculation.doCalculation()
    expect(ask.mock.calls[0]![2].map(({ name }) => name)).toEqual(['Heated windscreen', 'Heat-reflecting glass'])
    expect([calculated(), calculation.page.isResultOutdated]).toEqual([[], true])

    // The page is opened again. The work has left the device, but not the question.
    const later = test.open()
    // Holds for one call. It selects the version with `av` 250 and leaves the others as they came;
    // this choice adds 512 to the parts.
    ask.mockImplementationOnce(async (_title, _text, list) =>
      list.map((item) => ({ ...item, selected: item.av === 250 })),
    )
    await later.doCalculation()
    expect(parts() - before).toBeCloseTo(512)
    await later.doCalculation()
    // The dialog came twice, once without an answer and once with one. The last `doCalculation`
    // adds a second calculation but no third question.
    expect([ask.mock.calls.length, calculated().length]).toEqual([2, 2])
  })

  it('is named as open to whoever calculates elsewhere, until somebody has answered', async () => {
    const { id } = test.contract()
    // Calculates on the server's own data without the page, as another client would, and keeps
    // just the doubts about open versions.
    const doubts = () =>
      doubtsAboutParts(recalculateContract(office.world.store, id), 'en').filter(({ kind }) => kind === 'openVersion')
    const calculation = test.open()
    await calculation.sendWork()
    expect(doubts()).toEqual([{ kind: 'openVersion', parts: ['Windscreen'] }])
    // Handing the list back unchanged is an answer too: the doubt must go although this mock
    // selects nothing itself.
    test.needs.messageService.openCheckboxedOptionsDialog.mockImplementationOnce(async (_title, _text, list) => list)
    await calculation.doCalculation()
    expect(doubts()).toEqual([])
  })

  it('asks nobody when it was removed since', async () => {
    const calculation = test.open()
    await calculation.sendWork()
    // The windscreen was added last, so `pop` takes exactly that position. `void` drops the
    // removed position from the callback's result.
    changeContract(office.world.store, test.contract().id, ({ positions }) => void positions.pop())
    await calculation.doCalculation()
    // The one question comes from `sendWork`, when the windscreen was still there. The one
    // calculation comes from `doCalculation`, which has nothing left to ask.
    expect([test.needs.messageService.openCheckboxedOptionsDialog.mock.calls.length, calculated().length]).toEqual([
      1, 1,
    ])
  })

  it('is not calculated when the question fails', async () => {
    vi.spyOn(console, 'error').mockReturnValue()
    // Breaks the call behind the question, not the question's answer. The version stays unknown,
    // so nothing may be calculated and the user must learn why.
    office.control.disturb('checkEquipmentOffline', { kind: 'fail', status: 500 })
    await test.open().sendWork()
    expect(calculated()).toEqual([])
    expect(test.needs.messageService.error.mock.lastCall).toEqual([
      'calculation.notCalculated',
      'calculation.equipment.failed',
    ])
  })
})

// The second and third rows differ in how the server says no: once by the HTTP status, once with
// status 200 and the failure in the body. A check of the HTTP status alone would miss the latter.
it.each([
  ['', undefined],
  [', also when its note was lost', { kind: 'fail', status: 500 } as const],
  [', also when its note was refused', { kind: 'fail', status: 200, body: { responseStatus: 500 } } as const],
])(
  'a windscreen that was marked on the sketch of a new calculation is calculated once the user has said which one the car has%s',
  async (_, fault) => {
    const { caseCalculationsService, events, messageService, server } = test.needs
    const { content } = await caseCalculationsService.createCaseCalculation(test.caseData.id)
    // Built directly instead of with `test.open()`, because this calculation is newly created and
    // has no damage yet.
    const calculation = useCalculation(test.needs as unknown as CalculationNeeds, test.caseData, content!)
    await calculation.init()
    const ids = { caseId: test.caseData.id, calculationId: content!.id }
    await server.put('fastTrackDamagePositions', { ...ids, positionId: 'ZAVID_44910' }, { damage_type: 'BROKEN' })
    // Set up after the damage is stored and before the broadcast, so that it cannot hit the
    // preparation above.
    if (fault) office.control.disturb('caseCalculationContract', fault)
    events.broadcast('fast-track.equipment-unasked', '44910E')
    await calculation.doCalculation()
    // The open question holds the calculation back without an error message, also where the note
    // failed.
    expect([calculated(), messageService.error.mock.calls]).toEqual([[], []])

    messageService.openCheckboxedOptionsDialog.mockImplementationOnce(async (_title, _text, list) =>
      list.map((item) => ({ ...item, selected: item.av === 250 })),
    )
    await calculation.doCalculation()
    // The whole sum can be compared here, not a difference: the windscreen is the one damaged part
    // of this new calculation.
    expect(calculation.page.calculationResult?.result_costs_parts).toBeCloseTo(512)
  },
)

it.each([
  ['on another device', false],
  ['in a copy', true],
])(
  'which windscreen a car has is also asked %s, when it was marked on the sketch before, and once',
  async (_, isCopied) => {
    const { caseCalculationsService, messageService, server } = test.needs
    const list = async () => (await caseCalculationsService.getCaseCalculations(test.caseData.id)).content!
    const ids = { caseId: test.caseData.id, calculationId: (await list())[0]!.id }
    // Empties the contract first, so that the windscreen from the sketch is the one position whose
    // version can be open.
    changeContract(office.world.store, test.contract().id, (contract) => void (contract.positions = []))
    // No event is broadcast afterwards, unlike in the test above. The page has to find the open
    // question in what the server has stored.
    await server.put('fastTrackDamagePositions', { ...ids, positionId: 'ZAVID_44910' }, { damage_type: 'BROKEN' })
    if (isCopied) await caseCalculationsService.copyCalculation(test.caseData.id, ids.calculationId)
    // The last entry is the copy if one was made, otherwise the calculation that the sketch was
    // drawn for.
    const found = (await list()).at(-1)!
    // Gives a new page at each call. The first leaves the question unanswered, and the second must
    // ask it again.
    const open = () => useCalculation(test.needs as unknown as CalculationNeeds, test.caseData, found)
    await open().doCalculation()
    expect(calculated()).toEqual([])

    const ask = messageService.openCheckboxedOptionsDialog
    ask.mockImplementationOnce(async (_title, _text, entries) => entries)
    const calculation = open()
    await calculation.doCalculation()
    await calculation.doCalculation()
    // One question from each page and none from the last `doCalculation`; the two calculations
    // both belong to the second page.
    expect([ask.mock.calls.length, calculated().length]).toEqual([2, 2])
  },
)

describe('a calculation captured on the sketch', () => {
  const open = () => {
    const calculation = test.open()
    // Set on the opened page, which is enough for `openZidad` to treat the damage as coming from
    // the sketch.
    calculation.page.calculation.capture_tool = 'FAST_TRACK'
    return calculation
  }

  it('is left alone when the user thinks better of it', async () => {
    const calculation = open()
    test.needs.messageService.confirmOpenZAVTool.mockResolvedValue('USER_CANCEL')
    await calculation.openZidad()
    expect(calculation.page.zidadAvailable).toBe(true)
    // Cancelling must come before the first write, and the button has to be free again.
    expect(office.control.received('caseCalculationContract')).toEqual([])
  })

  it('is copied first, and the copy offered once the part selection is closed', async () => {
    const { confirmOpenZAVTool, successAndRerouteDialog } = test.needs.messageService
    confirmOpenZAVTool.mockResolvedValue('CONTINUE_CREATE_COPY')
    const calculation = open()
    test.visits.push({ saves: true })
    await calculation.openZidad()
    // The original and its copy.
    expect(calculation.page.caseCalculations).toHaveLength(2)
    // The offer leads away from the page, so it has to wait until the part selection has been
    // shown.
    expect(successAndRerouteDialog).toHaveBeenCalledAfter(vi.mocked(test.partSelection.showPartSelection))
    // Whoever took it for the calculation with the new damage would lose that from the claim.
    expect(successAndRerouteDialog.mock.lastCall![0].text).toContain('sketch_copied')
  })

  it('offers no copy while the case lies on the device', async () => {
    const { caseAnywhere, messageService } = test.needs
    // With the case on the device, the ordinary confirmation with a warning takes the place of the
    // dialog that offers a copy. Cancelling it is no error.
    caseAnywhere.toOffline.mockReturnValue(true)
    vi.mocked(messageService.confirm).mockResolvedValue('USER_CANCEL')
    await open().openZidad()
    expect(messageService.confirmOpenZAVTool).not.toHaveBeenCalled()
    expect(vi.mocked(messageService.confirm).mock.lastCall![1]).toMatch(/FastTrackUsedWarning/)
    expect(messageService.error).not.toHaveBeenCalled()
  })

  it('is not opened when it could not be copied, and leaves the other calculations as they are', async () => {
    const { caseCalculationsService, messageService, outdatedAmounts } = test.needs
    const { content: other } = await caseCalculationsService.createCaseCalculation(test.caseData.id)
    messageService.confirmOpenZAVTool.mockResolvedValue('CONTINUE_CREATE_COPY')
    office.control.disturb('caseCalculationsCopy', { kind: 'fail', status: 500 })
    const calculation = open()
    // Gives the opened calculation a doubt of its own. Were it passed on although no copy exists,
    // it could land on `other`, which the last expectation rules out.
    outdatedAmounts.addRates(calculation.page.calculation)
    await calculation.openZidad()
    expect(test.partSelection.showPartSelection).not.toHaveBeenCalled()
    expect(outdatedAmounts.doubtsAbout(other!)).toEqual([])
  })
})

describe('opening', () => {
  it('without a connection does not keep the service from being asked once there is one', async () => {
    const { caseData, needs, partSelection } = test
    // The first initialization happens offline. What it concludes must not stick, or the contracts
    // would stay empty once the connection is there.
    needs.state.online = false
    await needs.zavZidadInstance.initialize(caseData, true)
    needs.state.online = true
    expect(await partSelection.getOnlineContracts(10, 0)).not.toEqual([])
  })

  it('shows its progress before anything has come, and can be given up then', async () => {
    const { caseAnywhere, messageService, zavApiService } = test.needs
    // Resolved by hand: the progress dialog stays open until the test closes it.
    const closing = Promise.withResolvers<void>()
    messageService.caseTransfer.mockReturnValue(closing.promise)
    // This promise stays pending for good, so `openZidad` can end by the cancellation alone.
    vi.spyOn(zavApiService, '$initZAVContract').mockReturnValue(new Promise(() => {}))
    const calculation = test.open()
    // Not awaited, as it cannot finish yet. The dialog must have been opened by the time the call
    // returns.
    const opening = calculation.openZidad()
    expect(messageService.caseTransfer).toHaveBeenCalledOnce()
    caseAnywhere.cancelDownload({ zidadOnly: true })
    closing.resolve()
    await opening
    expect(calculation.page.zidadAvailable).toBe(true)
  })

  it('starts anew with an empty contract when the old one is gone and the user agrees', async () => {
    const contractId = test.contract().id
    office.world.store.collection('contract').delete(contractId)
    test.needs.messageService.noZAVContractForCase.mockResolvedValue('USER_OK')
    test.visits.push({ saves: false })
    await test.open().openZidad()
    // The new start may go on after `openZidad` has returned, hence the waiting.
    await vi.waitFor(() => expect(test.partSelection.showPartSelection).toHaveBeenCalledOnce())
    // Contract ids are text in the store and numbers in the part selection. Without the conversion
    // the two would differ in any case and the check would prove nothing.
    expect(vi.mocked(test.partSelection.showPartSelection).mock.calls[0]![0]).not.toBe(Number(contractId))
  })

  it('tells when the old contract could not be forgotten', async () => {
    office.world.store.collection('contract').delete(test.contract().id)
    test.needs.messageService.noZAVContractForCase.mockResolvedValue('USER_OK')
    // The link to the old contract cannot be removed from the calculation. Opening must stop there
    // and report it.
    office.control.disturb('caseCalculationsPatch', { kind: 'fail', status: 500 })
    await test.open().openZidad()
    await vi.waitFor(() => expect(test.needs.caseErrorHandler).toHaveBeenCalledOnce())
    expect(test.partSelection.showPartSelection).not.toHaveBeenCalled()
  })

  it('gives the buttons free after an answer without a contract', async () => {
    vi.spyOn(console, 'error').mockReturnValue()
    // The call succeeds, but its answer carries a failure and an empty contract number. It must be
    // handled like a failed call.
    vi.spyOn(test.needs.zavApiService, '$initZAVContract').mockResolvedValue({
      responseStatus: 503,
      zavContractNumber: '',
    })
    const calculation = test.open()
    await calculation.openZidad()
    expect(test.needs.messageService.error).toHaveBeenCalledOnce()
    expect(calculation.page.zidadAvailable).toBe(true)
  })

  it('shows a failed download until the user ends it, and a cancelled one not at all', async () => {
    vi.spyOn(console, 'error').mockReturnValue()
    const { caseAnywhere, messageService, state } = test.needs
    const closing = Promise.withResolvers<void>()
    messageService.caseTransfer.mockReturnValue(closing.promise)
    office.control.disturb('getZidAdOfflineData', { kind: 'fail', status: 500 })
    const opening = test.open().openZidad()
    // The failure appears while the dialog is still open, since `closing` is resolved further
    // down.
    await vi.waitFor(() => expect(state.transferStatus.failure).toBe('calculation.notLoaded'))
    caseAnywhere.cancelDownload({ zidadOnly: true })
    closing.resolve()
    await opening
    expect(test.partSelection.showPartSelection).not.toHaveBeenCalled()
    expect(await stored()).toEqual([])
  })

  // The second member of a row lists what is taken out of the credentials. With nothing taken out,
  // the signature is made wrong instead, so that the service refuses the sign-in.
  it.each([
    [
      'names what the account of a server lacks',
      ['password', 'productVariant'],
      'accountLacks password, productVariant',
    ],
    ['names the address that a server has not told', ['host'], 'accountLacks host'],
    ['says that an account was refused', [], 'accountRefused'],
  ])('%s', async (_name, missing, expected) => {
    vi.spyOn(console, 'error').mockReturnValue()
    const { i18nService, messageService, state, zavApiService } = test.needs
    // Returns the key followed by the names, so that the expectation can see which members were
    // reported.
    const translate = (key: string, { names = '' } = {}): string => `${key} ${names}`.trim()
    Object.assign(i18nService, { translate })
    const closing = Promise.withResolvers<void>()
    messageService.caseTransfer.mockReturnValue(closing.promise)
    const { content, ...answer } = await zavApiService.getZAVCredentialsByCase(test.open().page.caseId)
    // Setting a member to undefined makes `refusalText` count it as missing. Without `host` no
    // refusal is needed for the text; without `password` the service has to refuse first.
    const known = { ...content, ...Object.fromEntries(missing.map((name) => [name, undefined])) }
    if (missing.length === 0) known.customerSignature = 'outdated'
    vi.spyOn(zavApiService, 'getZAVCredentialsByCase').mockResolvedValue({ ...answer, content: known })
    const opening = test.open().openZidad()
    await vi.waitFor(() => expect(state.transferStatus.failure).toBe(`calculation.${expected}`))
    closing.resolve()
    await opening
  })

  it('shows nothing over another page when this one was left meanwhile', async () => {
    // Stretches the download, so that there is time to leave the page in the middle of it.
    office.control.disturb('getZidAdOfflineData', { kind: 'delay', milliseconds: 50 })
    vi.spyOn(console, 'error').mockReturnValue()
    const calculation = test.open()
    test.needs.messageService.caseTransfer.mockResolvedValue()
    const opening = calculation.openZidad()
    // Leaving has to wait until the request has reached the server; otherwise the test would cover
    // a page left before the download began.
    await vi.waitFor(() => expect(office.control.received('getZidAdOfflineData')).toHaveLength(1))
    calculation.leave()
    await opening
    expect(test.partSelection.showPartSelection).not.toHaveBeenCalled()
  })
})

describe('a case on the device', () => {
  // Columns: contract number, the user's answer, contract expected to open. The text '700021' must
  // arrive as the number 700021; 0 and undefined count as no contract, so even USER_OK opens
  // nothing.
  it.each([
    ['700021', 'USER_OK', 700021],
    ['700021', 'USER_CANCEL', undefined],
    [0, 'USER_OK', undefined],
    [undefined, 'USER_OK', undefined],
  ] as const)('with the contract %s of the other, selected calculation and %s opens %s', async (...row) => {
    const [zav_contract_number, answer, opened] = row
    const { caseAnywhere, messageService, userService } = test.needs
    messageService.confirm.mockResolvedValue(answer)
    vi.spyOn(userService, 'getUser').mockReturnValue({ id: 'anna', allowOffline: true })
    // The selected calculation is 'b', not the one on the page. Its contract is the one the device
    // can offer.
    const calculations = { selected: 'b', calculations: [{ id: 'a' }, { id: 'b', zav_contract_number }] }
    caseAnywhere.getOfflineCaseById.mockReturnValue({ ...test.caseData, calculations })
    caseAnywhere.toOffline.mockReturnValue(true)
    await test.needs.zavZidadInstance.getStored()
    const calculation = test.open()
    await calculation.openZidad()
    expect(vi.mocked(test.partSelection.showPartSelection).mock.calls.map(([id]) => id)).toEqual(opened ? [opened] : [])
    expect(calculation.page.zidadAvailable).toBe(true)
  })

  // Columns after the name: parts marked, whether the upload gets through, whether the amounts end
  // up in doubt. Marked damage decides, not the connection.
  it.each([
    ['doubts its amounts when damage was marked without a connection', [door], false, true],
    ['doubts its amounts when the server has the marked damage already', [door], true, true],
    ['keeps its amounts when somebody has only looked', [], true, false],
  ])('%s', async (_, added, isConnected, isOutdated) => {
    const { caseAnywhere, userService, outdatedAmounts, zavZidadInstance } = test.needs
    vi.spyOn(userService, 'getUser').mockReturnValue({ id: 'anna', allowOffline: true })
    const calculation = test.open()
    const own = calculation.page.calculation
    const calculations = { selected: own.id, calculations: [own] }
    caseAnywhere.getOfflineCaseById.mockReturnValue({ ...test.caseData, calculations })
    caseAnywhere.toOffline.mockReturnValue(true)
    await zavZidadInstance.initialize(test.caseData)
    // The contract has to lie on the device beforehand, because the case is opened from there.
    await test.partSelection.saveContract(Number(own.zav_contract_number))
    if (!isConnected) office.control.disturb('saveOfflineModifications', { kind: 'break' })
    test.visits.push({ added, saves: true })
    // Watched from here on, so that reads made during the preparation do not count as the first
    // result.
    const asked = vi.spyOn(test.partSelection, 'getSavedContracts')
    await calculation.openZidad()
    await vi.waitFor(() => expect(asked.mock.settledResults[0]?.type).toBe('fulfilled'))
    // Lets the steps that follow the finished read run before the check. In the last row the
    // expected value is false, which an early look would find in any case.
    await new Promise(setImmediate)
    expect(outdatedAmounts.has(own)).toBe(isOutdated)
  })
})
