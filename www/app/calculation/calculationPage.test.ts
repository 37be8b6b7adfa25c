/*
 * Checks the calculation page from outside: which buttons a case offers, how the capture tool
 * follows the sketch, how a calculation run renews amounts, rates and report, and what the menu
 * does to the list of calculations. One office serves the whole run, while a page is opened anew
 * before each test. A test usually calls a method of the page, then looks at the page's state and
 * at what the office has received. Failures are staged by disturbing a named operation of the
 * office, or by a spy that replaces a method of the service.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, it, test, vi } from 'vitest'
import type { SheetButton } from '../components/luvanActionSheet.ts'
import type { RepairPosition } from '../../zod/zaziduvarureriv/model/records.ts'
import { changeContract } from '../../../server/offlineService/contracts.ts'
import { insure } from '../../../server/testing/editCase.ts'
import { startTestOffice } from '../case/testing/testCases.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import { actionButtons } from './actionButtons.ts'
import { captureToolEdit } from './captureTool.ts'
import { openTestCalculation } from './testing/testCalculation.ts'

/**
 * Lives for the whole run together with its store, so a test that alters stored data may have to
 * put it back.
 */
let office: Awaited<ReturnType<typeof startTestOffice>>
let page: Awaited<ReturnType<typeof openTestCalculation>>
beforeAll(async () => {
  office = await startTestOffice()
})
beforeEach(async () => {
  page = await openTestCalculation(office)
  // Opening the page may have sent requests of its own. The log is emptied after it, not before,
  // so that expectations about received requests count from the start of the test.
  office.control.requests.length = 0
})
afterAll(() => office.close())

const locked = { vehicle_locked: true }
// The third column names what belongs to another system; 'both' sets the two flags at once. The
// expected names stand in the order in which the flags come out of the result, since the arrays
// are compared with their order.
test.each([
  ['a known vehicle', { restriction_available_repair: true, vehicle_data: locked }, '', ['zidad', 'calculate']],
  ['a reference vehicle', { vehicle_data: { ...locked, vehicle_locked_uvt: true } }, '', ['zidad', 'calculate']],
  ['a vehicle without drawings', { vehicle_data: locked }, '', ['calculate', 'manualCalculation']],
  ['an unknown vehicle', { restriction_available_repair: true, vehicle_data: {} }, '', ['identificationRequired']],
  ['a calculation of another system', { vehicle_data: locked }, 'calculation', ['ZAZCalculationSelected']],
  ['a vehicle of another system', { vehicle_data: locked }, 'vehicle', ['calculate', 'manualCalculation']],
  ['both of another system', { vehicle_data: {} }, 'both', ['ZAZVehicleSelected', 'ZAZCalculationSelected']],
])('%s offers what can be done', (_name, record, other, expected) => {
  const isOther = (what: string): boolean => other === what || other === 'both'
  const data = record as unknown as Parameters<typeof actionButtons>[0]
  const flags = actionButtons(data, isOther('vehicle'), isOther('calculation'))
  expect(Object.entries(flags).flatMap(([name, isSet]) => (isSet ? name : []))).toEqual(expected)
})

// No edit is expected where the stored tool fits the sketch already, or where another tool was
// used: 'ZIDAD' with 3 positions stays, while 'FAST_TRACK' with 0 is removed.
test.each([
  [undefined, 2, { op: 'replace', path: 'capture_tool', value: 'FAST_TRACK' }],
  ['FAST_TRACK', 0, { op: 'remove', path: 'capture_tool' }],
  [undefined, 0, undefined],
  ['FAST_TRACK', 3, undefined],
  ['ZIDAD', 3, undefined],
])('captured with %s, %i positions on the sketch', (tool, count, edit) => {
  expect(captureToolEdit(tool, count)).toEqual(edit)
})

it('keeps the capture tool in step with the sketch', async () => {
  const calculation = page.open()
  await calculation.init()
  delete calculation.page.calculation.capture_tool
  page.needs.events.broadcast('fast-track.damage-position-count-update', 1)
  // The broadcast hands back nothing to wait for, so the page is polled. The second one may go out
  // only after this has succeeded: without a tool, a count of 0 changes nothing and the last
  // expectation would prove nothing.
  await vi.waitFor(() => expect(calculation.page.calculation.capture_tool).toBe('FAST_TRACK'))
  page.needs.events.broadcast('fast-track.damage-position-count-update', 0)
  await vi.waitFor(() => expect(calculation.page.calculation.capture_tool).toBeUndefined())
})

describe('calculating', () => {
  it('takes the new amounts, and the calculation with its defaults', async () => {
    const calculation = page.open()
    await calculation.doCalculation()
    expect(office.control.received('caseCalculationsCalculate')[0]?.query.update_dossier).toBe('true')
    expect(calculation.page.calculation.additional_parameters).toMatchObject({ selLacquerManufacturer: 0 })
    // The report is waited for separately, since it may still be loading when the calculation has
    // resolved.
    await vi.waitFor(() => expect(calculation.page.calculationReport.state).toBe('AVAILABLE'))
    expect(calculation.page.calculationReport.filename).toMatch(/pdf$/)
  })

  it.each<[string, Partial<RepairPosition>]>([
    ['a part', { type: 1, processNumber: 5230, repairCode: 'E' }],
    ['dents', { type: 7, processNumber: 3010, repairCode: 'I', method: 2, dentsCount: 30 }],
  ])('says whether the total lacks %s', async (_, unpriced) => {
    const calculation = page.open()
    await calculation.doCalculation()
    expect(calculation.page.calculationResult!.lacks_amounts).toBe(false)
    const position = { lnr: 900, ...unpriced } as RepairPosition
    changeContract(office.world.store, page.contract().id, ({ positions }) => void positions.push(position))
    await calculation.doCalculation()
    expect(calculation.page.calculationResult!.lacks_amounts).toBe(true)
    // The added position is the last one, so pop takes out just that. The calculation after it
    // renews the amounts as well, which would otherwise still be those of the incomplete total.
    changeContract(office.world.store, page.contract().id, ({ positions }) => void positions.pop())
    await calculation.doCalculation()
  })

  it('keeps the typed rates when the list cannot be read again', async () => {
    const calculation = page.open()
    await calculation.initCaseCalculations()
    const { caseId, calculationId } = calculation.page
    const wage = { op: 'replace', path: 'repair_wages/dents', value: 77 } as const
    await page.needs.caseCalculationsService.patchCalculation(caseId, calculationId, [wage], false)
    // Has to come after the first reading of the list, which would otherwise take the failure.
    office.control.disturb('caseCalculations', { kind: 'fail', status: 500 })
    await calculation.doCalculation()
    expect(calculation.page.calculation.repair_wages!.dents).toBe(77)
  })

  it('lets nobody edit the rates until they are read again', async () => {
    const { state } = page.needs
    const calculation = page.open()
    // Taken before the spy is set: read from the service inside the mock, the method would be the
    // mock itself and call itself without end.
    const { getCaseCalculations } = page.needs.caseCalculationsService
    const read = vi.spyOn(page.needs.caseCalculationsService, 'getCaseCalculations')
    read.mockImplementation((caseId) => {
      expect(state.loading).toBe(true)
      return getCaseCalculations(caseId)
    })
    await calculation.doCalculation()
    // An expectation that fails inside the mock could be caught on its way out. 'fulfilled' shows
    // that the list was really asked for and that the check there passed.
    expect([read.mock.settledResults[0]?.type, state.loading]).toEqual(['fulfilled', false])
  })

  it('shows the new amounts also to a user who has gone back to the case meanwhile', async () => {
    const { navigation } = page.needs
    const calculating = page.open().doCalculation()
    navigation.current = 'inner.case-view'
    expect(navigation.reload).not.toHaveBeenCalled()
    await calculating
    expect(navigation.reload).toHaveBeenCalledOnce()
  })

  it('keeps the calculation that it shows when the list lacks it', async () => {
    const calculation = page.open()
    const shown = calculation.page.calculation
    vi.spyOn(page.needs.caseCalculationsService, 'getCaseCalculations').mockResolvedValue({
      resultCode: 'OK',
      responseStatus: 200,
      content: [],
    })
    await calculation.doCalculation()
    expect(calculation.page.calculation).toBe(shown)
  })

  // The first answer brings a text of its own, which is shown to the user; the second claims
  // success but has no content, and goes to the general handler.
  it.each([
    [{ resultCode: 'Failed', responseStatus: 500, message: 'No prices' }, 'message'],
    [{ resultCode: 'OK', responseStatus: 200 }, 'general'],
  ])('keeps the old result and its note when the answer is %o', async (body, told) => {
    const calculation = page.open()
    await calculation.doCalculation()
    const { calculationResult } = calculation.page
    // Marks the shown amounts as doubtful beforehand. A run without new amounts must not lift that
    // mark.
    page.needs.outdatedAmounts.add(calculation.page.calculation)
    office.control.disturb('caseCalculationsCalculate', { kind: 'fail', status: 200, body })
    await calculation.doCalculation()
    expect(calculation.page.calculationResult).toBe(calculationResult)
    expect(calculation.page.isResultOutdated).toBe(true)
    if (told === 'general') expect(page.needs.caseErrorHandler).toHaveBeenCalledOnce()
    else expect(page.needs.messageService.error).toHaveBeenCalledWith('common.Error', 'No prices', expect.anything())
  })

  it('leaves a refusal because of another user to the branch for edits', async () => {
    // Here the call rejects with status 423 instead of answering. The general handler takes it,
    // and messageService must not report it a second time.
    vi.spyOn(page.needs.caseCalculationsService, 'calculationCalculate').mockRejectedValue(
      new FailedRequest(423, '', { message: 'cases.business.savecase.case-locked-by-another-user' }),
    )
    await page.open().doCalculation()
    expect(page.needs.caseErrorHandler).toHaveBeenCalledOnce()
    expect(page.needs.messageService.error).not.toHaveBeenCalled()
  })
})

// Just 'DocumentReady' gives a filename. A queued document stays at 'LOADING', while an empty
// answer and a failed request both end at 'NOT_AVAILABLE' instead of rejecting.
test.each([
  [{ resultCode: 'DocumentReady', content: { filename: 'a.pdf' } }, 'AVAILABLE', 'a.pdf'],
  [{ resultCode: 'DocumentNotAvailable' }, 'NOT_AVAILABLE', ''],
  [{}, 'NOT_AVAILABLE', ''],
  [{ resultCode: 'DocumentQueued' }, 'LOADING', ''],
  [new FailedRequest(500, ''), 'NOT_AVAILABLE', ''],
])('the answer %o leaves the report %s', async (answer, state, filename) => {
  const ask = vi.spyOn(page.needs.caseCalculationsService, 'getCalculationDocumentUrl')
  if (answer instanceof Error) ask.mockRejectedValue(answer)
  else ask.mockResolvedValue(answer)
  const { calculationReport } = page.open().page
  await calculationReport.refreshFn()
  expect(calculationReport).toMatchObject({ state, filename })
})

it('asks the server for nothing while the case is on the device', async () => {
  page.needs.caseAnywhere.toOffline.mockReturnValue(true)
  const calculation = page.open()
  await calculation.init()
  expect(office.control.requests).toEqual([])
  expect(calculation.page.calculationReport.state).toBe('NONE')
})

describe('the menu', () => {
  // Opens the sheet anew for each choice and takes the buttons of the latest setup call, so that
  // they fit the present list. The first button whose text matches is used, and the promise of its
  // callback is awaited before the test looks at the outcome.
  const choose = async (calculation: ReturnType<typeof page.open>, text: string | RegExp): Promise<void> => {
    calculation.showCalculationActionSheet()
    const buttons = page.needs.luvanActionSheet.setup.mock.lastCall![0] as SheetButton[]
    await (buttons.find((button) => button.text.match(text))!.callback as () => Promise<void>)()
  }

  it('offers only a new name while the case is on the device', () => {
    page.needs.caseAnywhere.toOffline.mockReturnValue(true)
    page.open().showCalculationActionSheet()
    const buttons = page.needs.luvanActionSheet.setup.mock.lastCall![0] as SheetButton[]
    // Matching against an array also compares the length: one enabled button, and no more.
    expect(buttons.filter(({ isDisabled }) => !isDisabled)).toMatchObject([{ text: expect.stringMatching(/Rename/) }])
  })

  it('lists the calculations above what can be done with them', async () => {
    const calculation = page.open()
    await calculation.init()
    calculation.showCalculationActionSheet()
    const [buttons] = page.needs.luvanActionSheet.setup.mock.lastCall!
    expect(buttons.map(({ text, icon, className }) => [text, Boolean(icon), className])).toEqual([
      ['case.edit.calculations.calculation_ZAV', true, 'qv-separator'],
      ...['Create', 'Copy', 'Rename', 'Delete'].map((work) => [
        `case.overview.calculations.${work}Calculation`,
        false,
        undefined,
      ]),
    ])
  })

  it('creates, selects, renames and deletes', async () => {
    const { messageService, navigation } = page.needs
    const calculation = page.open()
    await calculation.init()
    messageService.successAndRerouteDialog.mockResolvedValue('YES')
    await choose(calculation, /Create/)
    // The page stays that of the first calculation although it leads to the created one, so the
    // renaming and the deletion below apply to the first.
    const [first, created] = calculation.page.caseCalculations!
    const caseId = calculation.page.caseId
    expect(navigation.go).toHaveBeenLastCalledWith('inner.case-edit-calculation', {
      caseId,
      calculationId: created!.id,
    })

    // Two answers for two renamings: the first is cancelled and must send nothing, the second
    // consists of blanks and is stored as an empty name.
    messageService.openSimpleInputModal.mockResolvedValueOnce('USER_CANCEL').mockResolvedValueOnce('  ')
    await choose(calculation, /Rename/)
    expect(office.control.received('caseCalculationsPatch')).toEqual([])
    await choose(calculation, /Rename/)
    expect(office.control.received('caseCalculationsPatch')[0]).toMatchObject({
      query: { recalculateWages: 'false' },
      body: [{ op: 'replace', path: 'displayname', value: '' }],
    })

    await choose(calculation, /Delete/)
    expect(calculation.page.caseCalculations?.map(({ id }) => id)).toEqual([created!.id])
    expect(calculation.page.caseCalculations).not.toContain(first)
    expect(navigation.go).toHaveBeenLastCalledWith('inner.case-edit-calculation', {
      caseId,
      calculationId: created!.id,
    })
  })

  it('shows which calculation counts for the case, and tells when another could not', async () => {
    const calculation = page.open()
    await calculation.init()
    const [shown] = calculation.page.caseCalculations!
    const { calculations } = calculation.page.caseData
    calculations.selected = 'another'
    // Strikes one request. The first selection therefore fails, with an HTTP status of 200 and the
    // 500 in the body, and leaves 'another'; the second goes through.
    office.control.disturb('casePatch', { kind: 'fail', status: 200, body: { responseStatus: 500 } })
    await calculation.selectCalculation(shown!)
    expect([calculations.selected, page.needs.caseErrorHandler.mock.calls.length]).toEqual(['another', 1])
    await calculation.selectCalculation(shown!)
    expect(calculations.selected).toBe(shown!.id)
  })

  it('tells as what the calculation counts that is left, where that is another kind of claim', async () => {
    const calculation = page.open()
    await calculation.init()
    // The deletion needs a calculation that remains, or the page would lead to the case instead.
    await calculation.copyCalculation()
    const { admin_data } = insure(office.world.store, calculation.page.caseId, '20')
    // The page has read the case before the store was changed, so its own data are brought up to
    // date by hand.
    Object.assign(calculation.page.caseData.admin_data, admin_data)
    await choose(calculation, /Delete/)
    expect(page.needs.messageService.success).toHaveBeenCalledWith('case.claimType', 'case.countsAs')
  })

  it('leads nobody on who has gone elsewhere meanwhile', async () => {
    const { navigation } = page.needs
    const calculation = page.open()
    await calculation.init()
    const [shown] = calculation.page.caseCalculations!
    const selecting = calculation.selectCalculation(shown!)
    // The user leaves between request and answer. The selection still counts, but no navigation
    // may follow.
    navigation.current = 'inner.dashboard'
    await selecting
    expect([calculation.page.caseData.calculations.selected, navigation.go.mock.calls]).toEqual([shown!.id, []])
  })

  it('leads to the case when no calculation is left', async () => {
    const { messageService, navigation } = page.needs
    const calculation = page.open()
    await calculation.init()
    // After the deletion the list is read again and gets an answer without content. That has to
    // count as an empty list and not as an error.
    office.control.disturb('caseCalculations', { kind: 'fail', status: 200, body: { responseStatus: 200 } })
    await choose(calculation, /Delete/)
    expect(messageService.error).not.toHaveBeenCalled()
    expect(navigation.goBack).toHaveBeenLastCalledWith('inner.case-view', { caseId: calculation.page.caseId })
  })
})

it('shows a copy whose answer was lost, and does not ask for it again', async () => {
  const calculation = page.open()
  await calculation.init()
  const before = calculation.page.caseCalculations!.length
  // The server makes the copy and the connection breaks afterwards. The page must find the copy
  // without asking again, which would produce a second one.
  office.control.disturb('caseCalculationsCopy', { kind: 'break', after: true })
  expect(await calculation.copyCalculation()).toBeDefined()
  expect(calculation.page.caseCalculations).toHaveLength(before + 1)
  expect(office.control.received('caseCalculationsCopy')).toHaveLength(1)
  expect(page.needs.messageService.error).not.toHaveBeenCalled()
})
