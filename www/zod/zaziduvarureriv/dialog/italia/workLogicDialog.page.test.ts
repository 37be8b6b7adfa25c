import { beforeEach, expect, test } from 'vitest'
import { answeringPage, outOfOrder, type Fields } from '../../../testing/answeringPage.ts'
import { activityRelatedController } from '../../controller/activityRelatedController.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { openPageForDialogs } from '../../testing/dialogs.ts'
import { graphical, loadPositions, standIn } from '../../testing/positions.ts'
import { workLogicDialog } from './workLogicDialog.ts'
import type { WorkLogicData } from './workLogicDialog/rules.ts'

/**
 * The numbers are chosen so that each sum can be recognised: complete painting gives 0.6 + 0.5 =
 * 1.1, partial painting 0.3, as the second entry has no partial time.
 */
const lists: WorkLogicData = {
  adjacentPaintPositions: [{ complete: 0.6, partial: 0.3 }, { complete: 0.5 }],
  sameParts: [
    { partNo: '10', description: 'Door <b>', count: 3 },
    { partNo: '20', description: 'Wing', count: 2 },
  ],
  adjacentMetal: ['10L', '20L'].map((partNo) => ({ partNo, description: partNo })),
  commonTimes: [
    { partNo: '30L', description: 'Sill', time: 0.25 },
    { partNo: '30R', description: 'Sill', time: 0.5 },
  ],
}

let answer: () => unknown
let requests: Fields[]
let coordinator: ReturnType<typeof standIn<'positionsModified'>>
let calculation: ReturnType<typeof standIn<'save'>>

beforeEach(async () => {
  answer = () => lists
  // Wrapped in a function so that `answer` is read at each request; a test can replace it after
  // this setup.
  requests = answeringPage(() => answer())
  await openPageForDialogs()
  coordinator = standIn('zod.controller.mainEventController', 'positionsModified')
  calculation = standIn('zod.controller.calculationController', 'save')
  configurationData.productVariant = 'solvenra'
  // The factors and the modified flag live in modules and would otherwise carry over from the test
  // before.
  activityRelatedData.resetToDefaults()
  activityRelatedController.modified = false
})

/**
 * The type leaves out null, but the query can return it, and several tests wait for that or
 * compare with it.
 */
const find = (selector: string) => document.querySelector<HTMLInputElement>(selector)!
const press = (...ids: string[]) => ids.forEach((id) => find(`#${id}`).click())
const switchOver = (...names: string[]) => press(...names.map((name) => `zidAdItWrk${name}Lbl`))
const choose = (...values: string[]) => values.forEach((value) => find(`input[value="${value}"]`).click())
/**
 * Outputs in sections that are switched off are hidden and left out, which is why the list is
 * empty at first.
 */
const times = () =>
  [...document.querySelectorAll('output')].filter((own) => own.checkVisibility()).map(({ value }) => value)
/**
 * Inputs without an id are named by their value, such as a part number.
 */
const ticked = () => [...document.querySelectorAll<HTMLInputElement>('input:checked')].map((own) => own.id || own.value)

/**
 * The table appears once the lists have been answered, so it has to be awaited.
 */
async function open(): Promise<void> {
  workLogicDialog.showWorkLogicDialog()
  await expect.poll(() => find('#zidAdItaliaWorkLogicTable')).not.toBeNull()
}

/**
 * A marker remembers that a part was deselected, so that it does not come back as chosen the next
 * time.
 */
const [automatic, manual, marker] = [1, 2, 3] as const
const item = (partNumber: string, kind: 1 | 2 | 3, more?: Partial<RepairPosition>): RepairPosition => ({
  type: 10,
  processNumber: 0,
  repairCode: 'N',
  partNumber,
  italiaWorkLogicPositionType: kind,
  ...more,
})
/**
 * Missing fields become empty between the bars: `B0003|10|3||1` is part 10 with amount 3, no time,
 * and set automatically. Other types, such as the graphical position, are left out.
 */
const stored = () =>
  positionsData.currentPositions
    .filter(({ type }) => type === 10)
    .map((own) => [own.partNumber, own.processName, own.amount, own.time, own.italiaWorkLogicPositionType].join('|'))
/**
 * Counts whatever is truthy, so a percentage other than 0 would count as well.
 */
const flagsSet = () => Object.values(activityRelatedData.VevavCalculationFactor ?? {}).filter(Boolean).length

test('all rules are switched on with their times, come back as stored, and go again', async () => {
  await open()
  expect(times()).toEqual([])
  switchOver('AdjacentPaint', 'WasteDisposal', 'SameParts', 'AdjMetal', 'DiffShade', 'CommonTimes')
  // Five times for six rules. The first is 0.6 + 0.5, the last 0.25 + 0.5 = 0.75.
  expect(times()).toEqual(['1,10', '0,60', '0,20', '0,40', '0,75'])
  expect(find('#zidAdItWrkSamePartsSel label').textContent).toBe('Door <b> (3x)')
  choose('partial', '20', '30L')
  // Partial painting leaves 0.3. Without part 20 the same parts fall from 0.60 to 0.40, and
  // without 30L the common times are just the 0.5 of 30R.
  expect(times()).toEqual(['0,30', '0,40', '0,20', '0,40', '0,50'])
  // Typed with a comma, stored as the number -0.5, and shown with two decimals when the dialog is
  // opened again.
  find('#commonTimesIndirectTime').value = '-0,5'
  const before = ticked()
  press('btnWlOK')
  expect(stored()).toEqual([
    '99991|solvenra.lbl.adjacentPaint.surcharge|2||2',
    'WASTE|solvenra.lbl.wasteDisposalCosts|||2',
    'B0003|10|3||2',
    'B0002|10L|||2',
    'B0002|20L|||2',
    'SHADE|solvenra.lbl.differentShade.surcharge|||2',
    'B0004|solvenra.lbl.commonTimes.indirect||-0.5|2',
    'B0001|30R|||2',
  ])
  // One flag for each of the six rules.
  expect([flagsSet(), activityRelatedController.modified]).toEqual([6, true])

  await open()
  expect([ticked(), find('#commonTimesIndirectTime').value]).toEqual([before, '-0,50'])
  press('btnWlOK')
  // Covers both times OK was pressed: the second one changed nothing and must not report a change.
  expect(coordinator.positionsModified.mock.calls).toEqual([[true]])

  await open()
  switchOver('AdjacentPaint', 'WasteDisposal', 'SameParts', 'AdjMetal', 'DiffShade', 'CommonTimes')
  press('btnWlOK')
  // Switching the rules off removes their positions and clears their flags.
  expect([stored(), flagsSet()]).toEqual([[], 0])
})

const same = (processName: string, kind: 1 | 2 | 3, amount: number) => item('B0003', kind, { processName, amount })

// Each case gives the positions at opening, what the user does, and what is stored after OK. The
// last figure of an expected text is the kind, so 1 turning into 2 means that an automatic
// position now belongs to the user.
test.each<[string, RepairPosition[], () => void, string[]]>([
  ['an automatic position stays', [same('10', automatic, 3)], () => {}, ['B0003|10|3||1']],
  ['another count makes it the user’s', [same('10', automatic, 2)], () => {}, ['B0003|10|3||2']],
  [
    'a deselected part leaves a marker, and a marker is taken back',
    [same('10', manual, 3), same('20', marker, 2)],
    () => choose('10', '20'),
    ['B0003|20|2||2', 'B0003|10|3||3'],
  ],
  [
    'a part that is no longer listed leaves a marker',
    [same('99', manual, 4), same('20', manual, 2)],
    () => {},
    ['B0003|20|2||2', 'B0003|99|4||3'],
  ],
  ['markers alone select all parts', [same('10', marker, 3)], () => {}, ['B0003|10|3||2', 'B0003|20|2||2']],
  ['markers go with their section', [same('10', marker, 3)], () => switchOver('SameParts'), []],
  [
    'partial painting becomes complete',
    [item('99991', automatic, { amount: 2 })],
    () => choose('complete'),
    ['99991||1||2'],
  ],
  [
    'an indirect time of 0 is none',
    [item('B0004', manual, { time: 1 }), item('B0001', manual, { processName: '30L' })],
    () => (find('#commonTimesIndirectTime').value = '0'),
    ['B0001|30L|||2'],
  ],
])('%s, also after a save has numbered the positions anew', async (_, positions, edit, expected) => {
  loadPositions(...positions)
  await open()
  // Loads the positions again while the dialog is open, now behind a graphical one. A place in the
  // list remembered from opening would point to the wrong position.
  loadPositions(graphical(55, 'E'), ...positions)
  edit()
  press('btnWlOK')
  // The number 55 shows that the graphical position is still there, in front and unchanged.
  expect([stored(), positionsData.currentPositions[0]!.processNumber]).toEqual([expected, 55])
})

test('without lists only the rules that need none can be chosen; a flag without positions is cleared', async () => {
  answer = () => ({})
  // A flag is set although no position belongs to it. The percentage is not a matter of this
  // dialog and must survive OK.
  activityRelatedData.VevavCalculationFactor = { isDeductionIdenticalParts: true, extraChargeAllLayersPercent: 9 }
  await open()
  expect([...document.querySelectorAll('[type="checkbox"]:enabled')].map(({ id }) => id)).toEqual([
    'zidAdItWrkWasteDisposal',
    'zidAdItWrkDiffShade',
    'zidAdItWrkCommonTimes',
  ])
  expect(find('#zidAdItWrkNoSameParts').checkVisibility()).toBe(true)
  press('btnWlOK')
  expect(activityRelatedData.VevavCalculationFactor).toEqual({
    isDeductionIdenticalParts: false,
    extraChargeAllLayersPercent: 9,
  })
  // Clearing the leftover flag counts as a change, though no position was touched.
  expect(coordinator.positionsModified).toHaveBeenCalledOnce()
})

test('a wrong indirect time stores nothing and comes into sight, though its section is off', async () => {
  await open()
  find('#commonTimesIndirectTime').value = 'x'
  // Switches on a valid rule, so that the empty result at the end shows that one error holds back
  // everything.
  switchOver('WasteDisposal')
  press('btnWlOK')
  expect(find('.zidAdValidationErrorDlg').textContent).toMatch(/^Indirect time: Please enter a number/)
  // Closes the error box; after that the section of the wrong field must be visible.
  press('btnExtSelOK')
  expect(find('#commonTimesIndirectTime').checkVisibility()).toBe(true)
  press('btnWlCancel')
  expect([stored(), flagsSet()]).toEqual([[], 0])
})

test('the lists are asked for after the save; until then OK does nothing, and read-only it only closes', async () => {
  // Keeps the save pending, so the test can look at the dialog while it still waits.
  const saved = Promise.withResolvers()
  calculation.save.mockReturnValue(saved.promise)
  activityRelatedData.VevavCalculationFactor = { isDeductionCommonWork: true }
  workLogicDialog.showWorkLogicDialog()
  press('btnWlOK')
  // No request has been sent before the save is done, and OK has left the waiting dialog open.
  expect([requests, Boolean(find('dialog'))]).toEqual([[], true])
  configurationData.readOnly = true
  saved.resolve('done')
  await expect.poll(() => find('#zidAdItWrkDiffShade')?.matches(':disabled')).toBe(true)
  press('btnWlOK')
  // The flag has no positions, so an ordinary OK would clear it. That it is still set shows that
  // nothing is stored in read-only mode.
  expect([find('dialog'), flagsSet()]).toEqual([null, 1])
})

test('a failed save or request ends the wait', async () => {
  // Applies to one call, so the second half of the test gets past the save and fails at the
  // request instead.
  calculation.save.mockResolvedValueOnce('failed')
  workLogicDialog.showWorkLogicDialog()
  await expect.poll(() => find('dialog')).toBeNull()
  // After a failed save the lists are not asked for at all.
  expect(requests).toEqual([])

  answer = outOfOrder
  workLogicDialog.showWorkLogicDialog()
  await expect.poll(() => find('dialog')).toBeNull()
  await expect.poll(() => find('#summaryValidation')?.textContent).toContain('Out of order')
})
