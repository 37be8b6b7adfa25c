/*
 * Drives the detail panel of one repair code through the real DOM: a test opens it, types or
 * clicks, submits, and then looks at the stored position and at the calls that reached the host.
 * `open` builds the working copies as a host would and hands them to `show`, which draws the panel
 * into an otherwise empty body. Panel, host and test share the same copies, so a change made by
 * one is seen by the others. Calculators and look-ups are replaced by mocks whose recorded
 * arguments contain the callbacks, and the tests call these themselves to play the user's answer.
 * Models are shared module state, so a test has to set them before it opens the panel that reads
 * them.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { load, provide, use, type ModuleId } from '../../../modules.ts'
import { positionsController } from '../../controller/positionsController.ts'
import { graphical, loadPositions, manual, openCalculation, standIn } from '../../testing/positions.ts'
import type { positionCavityUndercoatDialog } from '../../dialog/positionCavityUndercoatDialog.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { browserData } from '../../model/browserData.ts'
import { commonFieldData } from '../../model/commonFieldData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { PartPosition, PartPositions, RepairPosition, SelectablePart } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import type { PositionDetailPanel, TitleMode } from './commonPosDetails/types.ts'

const door: SelectablePart = {
  dvnLeft: 1,
  dvnRight: 2,
  desc: 'Door left@Door right',
  descId: 7,
  rcsLeft: ['E', 'I', 'L'],
  rcsRight: ['E'],
  constGrp: 10,
}

/**
 * Maps each dialog module to the operation by which the panel opens it, so that `standInDialog`
 * can put its mock under the right name.
 */
const dialogs = {
  processInfo: 'showCurrentProcessInfo',
  dentRemovalHelp: 'showDentRemovalHelp',
  parkingDentsDialog: 'showDialog',
  positionCavityUndercoatDialog: 'showDialog',
}

let coordinator: Record<string, ReturnType<typeof vi.fn>>

// The panel's module is loaded last, once the models, helpers and controller have been provided.
// The reset of `activityRelatedData` has to precede the choice of lacquer method 1, which it would
// otherwise undo.
beforeEach(async () => {
  document.body.replaceChildren()
  openCalculation()
  coordinator = standIn('zod.controller.mainEventController', 'showPartInformation')
  activityRelatedData.resetToDefaults()
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 1 }
  // The last test switches this shared flag on, and the panel then has no info button.
  browserData.mobileMode = false
  provide('zod.model.commonFieldData', commonFieldData)
  provide('zod.util.inputHelper', inputHelper)
  provide('zod.controller.positionsController', positionsController)
  await load('zod.util.formattingHelper')
  await load('zod.util.dialogHelper')
  await load('zod.presenter.positionDetails.commonPosDetails')
})

interface Opening {
  stored?: RepairPosition[]
  part?: SelectablePart
  /** The code is only looked at. */
  selected?: boolean
  /**
   * Left out, this reaches the constructor as undefined and becomes true there; false leaves out
   * the title but not the warnings.
   */
  withTitle?: TitleMode
  hosted?: boolean
}

/**
 * `position` is the object that the panel writes to, `copy` holds all working positions of the
 * part by repair code, and `told` records what the panel reported to its host.
 */
interface OpenedPanel {
  panel: PositionDetailPanel
  position: RepairPosition
  copy: Record<string, RepairPosition>
  told: ReturnType<typeof vi.fn>
}

/** Opens the panel of a repair code of part 1 as the dialog for a part does. */
function open(code: string, opening: Opening = {}): OpenedPanel {
  const { stored = [], part = door, selected = true, withTitle, hosted = true } = opening
  loadPositions(...stored)
  // The panel is opened for the left side only, so a part given to `open` needs `dvnLeft`.
  const dvn = part.dvnLeft!
  const copies: PartPositions = {}
  const copy: PartPosition = positionsController.createTemporaryPartPosition(copies, dvn)
  if (selected) positionsController.activateTemporaryPosition(copies, dvn, code)
  // A code that is neither stored nor activated has no entry yet. It gets a default position
  // marked as removed, so that the panel has something to draw while the code still counts as not
  // chosen. An entry that exists is left alone.
  copy[code] ??= {
    ...positionsController.createNewDefaultPosition(part, dvn, code, copy),
    internalState: positionsData.STATE_REMOVED,
  }
  // The host carries out what it is told instead of merely recording it. Tests can therefore check
  // the effect in `copy` as well as the calls.
  const told = vi.fn((part: number, changed: string, isSelected: boolean) => {
    if (isSelected) positionsController.activateTemporaryPosition(copies, part, changed)
    else positionsController.deactivateTemporaryPosition(copies, part, changed)
  })
  // Without a host the last argument is null, and the panel then draws no checkbox.
  const panel = show(copy[code] as RepairPosition, copy, part, withTitle, hosted ? { updateRcSelection: told } : null)
  return { panel, position: panel.position, copy: copy as never, told }
}

function show(
  position: RepairPosition,
  copy: Record<string, unknown>,
  part: SelectablePart | null,
  ...more: unknown[]
): PositionDetailPanel {
  // The element is attached before the panel is built, because lookups by id and `checkVisibility`
  // need it in the document. Replacing the former content also keeps the ids with the prefix `p_`
  // unique when a test opens several panels.
  const element = document.createElement('div')
  document.body.replaceChildren(element)
  const { getInstance } = use('zod.presenter.positionDetails.commonPosDetails')
  return getInstance(element, position, copy, part, 'p_', ...(more as []))
}

/**
 * Also used for buttons and tabs, despite the cast. It yields null for an element that was not
 * drawn, which some tests check.
 */
const input = (name: string) => document.getElementById(`p_${name}`) as HTMLInputElement
const isLocked = (name: string) => input(name).disabled || input(name).readOnly
/**
 * Looks at the row around the input, not at the input itself. A row that was never drawn counts as
 * not shown.
 */
const isShown = (name: string) => input(`${name}Row`)?.checkVisibility() ?? false
const textOf = (selector: string) => document.querySelector(selector)?.textContent ?? null
/**
 * A missing position and one marked as removed are both inactive.
 */
const isActive = (position?: RepairPosition) =>
  Boolean(position) && position!.internalState !== positionsData.STATE_REMOVED
/**
 * Setting `value` from code fires no event, so the change event is sent by hand; it bubbles to
 * reach listeners on ancestors too.
 */
function enter(name: string, text: string | number): void {
  input(name).value = String(text)
  input(name).dispatchEvent(new Event('change', { bubbles: true }))
}

/** Puts a calculator in place; the result is what the panel handed over with the last click. */
function standInDialog(name: keyof typeof dialogs): () => Promise<never[]> {
  // Call this before the click that opens the dialog. The returned function waits until the mock
  // was called, since the panel may get there asynchronously, and yields the arguments of the
  // latest call.
  const operation = vi.fn()
  provide(`zod.dialog.${name}` as ModuleId, { [dialogs[name]]: operation, calculateTotalTime: () => null } as never)
  return async () => {
    await vi.waitFor(() => expect(operation).toHaveBeenCalled())
    return operation.mock.lastCall as never[]
  }
}

test('the title names the part on its side and the work', () => {
  const stored = graphical(1, 'I', { processName: door.desc, zodInfo: 'L|EIL|2|E|', fastTrack: 1 })
  open('I', { stored: [stored] })
  expect(textOf('.zidAdExtSelMainTitle')).toBe('Door left / Door right - Repair')
  expect(textOf('.zidAdExtSelInactivePartSide')).toBe(' / ')
  expect(textOf('.zidAdFT')).toBe('FT')
  // With "rcOnly" the name of the part is dropped and only the work remains.
  open('I', { stored: [stored], withTitle: 'rcOnly' })
  expect(textOf('.zidAdExtSelMainTitle')).toBe('Repair')

  // The tags have to come back as literal text, which shows that a name typed by the user is not
  // parsed as markup.
  show(manual('<b>towing</b>', 'N'), {}, null)
  expect(textOf('.zidAdExtSelMainTitle')).toBe('<b>towing</b> - Additional costs')

  // The index becomes `poly`, so Gate is 0 and Hatch is 1. The stored position has polygon 1, and
  // the title therefore says Hatch, in spite of the manual name "my door".
  const occ = ['Gate', 'Hatch'].map((desc, poly) => ({ group: 10, side: 'B' as const, dvn: 1, rcs: ['E'], desc, poly }))
  const renamed = { processName: 'my door', isManualName: true, constructionGroupKey: 10, polygon: 1 }
  open('E', { stored: [graphical(1, 'E', renamed)], part: { ...door, occ } })
  expect(textOf('.zidAdExtSelMainTitle')).toBe('Hatch - Replace')
})

test('without a title the warnings are still shown', () => {
  // No part is passed, and the position refers to number 99, for which the panel finds none
  // either.
  show(graphical(99, 'E'), {}, null, false)
  expect(textOf('.zidAdExtSelMainTitle')).toBeNull()
  expect(textOf('.zidAdWarning')).toBe('This part is not shown in the drawings.')
  // The left side now offers E and U but not L. The same part warns for E and not for I, so the
  // warning depends on the repair code too.
  const part = { ...door, rcsLeft: ['E', 'U'], lacquerMethods: 'eh' }
  open('E', { part })
  expect(textOf('.zidAdWarning')).toBe('Paint work is not added by itself.')
  open('I', { part })
  expect(textOf('.zidAdWarning')).toBeNull()
})

test('the checkbox chooses the work and gives every field back the state that it had', () => {
  const { panel, position, told } = open('I', { selected: false })
  // The filter keeps the names that are not locked, so the empty list means that all three are
  // locked.
  expect(['workTimeHours', 'workLevel', 'isManualName'].filter((name) => !isLocked(name))).toEqual([])
  expect(input('workTimeMandatory').checkVisibility()).toBe(false)
  // A deselected panel reports no problems, although the working time is still empty.
  expect(panel.submitRcData()).toEqual([])

  input('selected').click()
  expect(told).toHaveBeenLastCalledWith(1, 'I', true)
  expect([isActive(position), panel.isSelected()]).toEqual([true, true])
  // Selecting must not simply unlock everything: the name and the flat amount were locked for
  // reasons of their own and stay so.
  expect(['workTimeHours', 'workLevel', 'processName', 'workFlat'].filter(isLocked)).toEqual([
    'processName',
    'workFlat',
  ])
  // The same empty field is a problem now that the work is chosen. Deselecting below has to take
  // the red mark away again.
  expect(panel.submitRcData()).toEqual(['Working time: Please enter a value.'])
  expect(input('workTimeHours').classList).toContain('zidAdInputInvalid')

  input('selected').click()
  expect(isActive(position)).toBe(false)
  expect(input('workTimeHours').classList).not.toContain('zidAdInputInvalid')
  expect(isLocked('workLevel')).toBe(true)
})

test('a repair that is given up takes cavity protection and underbody coating along', () => {
  const stored = ['I', 'O', 'B'].map((code) => graphical(1, code))
  standInDialog('positionCavityUndercoatDialog')
  const { copy, told } = open('I', { stored })
  // An empty string means that the attribute is present without a colour; undefined further down
  // means that it is gone.
  expect(input('CavityUndercoat').dataset.highlight).toBe('')
  input('selected').click()
  // The host hears of the repair first, then of O and B, one call for each code.
  expect(told.mock.calls).toEqual([
    [1, 'I', false],
    [1, 'O', false],
    [1, 'B', false],
  ])
  expect([isActive(copy.O), isActive(copy.B)]).toEqual([false, false])
  expect(input('CavityUndercoat').dataset.highlight).toBeUndefined()
})

test.each<[string, Opening]>([
  ['a repair that is only looked at', { selected: false }],
  ['a part without data for the paint method', { part: { ...door, lacquerMethods: 'h' } }],
])('%s changes nothing', (_, opening) => {
  // The table's values are spread last and so override the defaults of `open`, while O and B stay
  // stored in both cases.
  const { panel, copy, told } = open('I', { stored: [graphical(1, 'O'), graphical(1, 'B')], ...opening })
  expect([isActive(copy.O), isActive(copy.B)]).toEqual([true, true])
  // In the second case the position was activated beforehand, yet the panel comes up deselected,
  // because a panel with warnings may not be selected. Merely opening it must not report anything
  // to the host.
  expect([panel.isSelected(), panel.submitRcData(), told.mock.calls]).toEqual([false, [], []])
  expect(input('selected').disabled).toBe(panel.hasWarnings())
})

test('a read-only calculation is shown without being changed', () => {
  const stored = graphical(1, 'E', { price: 100, processName: 'own', isManualName: true })
  // Has to be set before the panel is opened, since the constructor reads it when it decides on
  // the selection.
  configurationData.readOnly = true
  const { panel, position } = open('E', { stored: [stored], selected: false })
  expect(input('selected')).toBeNull()
  expect(input('price').readOnly).toBe(true)
  expect(panel.submitRcData()).toEqual([])
  expect(position).toMatchObject({ price: 100, processName: 'own' })
})

test('valid fields are stored beside an invalid one', () => {
  const { panel, position } = open('N', { hosted: false })
  expect(input('selected')).toBeNull()
  enter('discount', 10)
  // Submitting is not all or nothing: the missing price is reported, and the valid discount is
  // stored all the same.
  expect(panel.submitRcData()).toEqual(['Price, net: Please enter a value.'])
  expect(position.discountPercentage).toBe(10)
  enter('price', 50)
  expect(panel.submitRcData()).toEqual([])
  expect(position.price).toBe(50)
})

test('a chapter without fields is hidden', () => {
  const isVisible = (chapter: string) => document.getElementById(`zidAdExtSel${chapter}`)!.checkVisibility()
  open('E')
  expect([isVisible('Measures'), isVisible('Work')]).toEqual([false, true])
  open('E', { part: { ...door, unitAttr: 'TEIL' } })
  expect(isVisible('Measures')).toBe(true)
  // Chapters stand side by side; a chapter inside another one would be hidden together with it.
  expect(document.querySelector('.zidAdExtSelChapter .zidAdExtSelChapter')).toBeNull()
})

test('a panel that is drawn again asks nothing of its former inputs', () => {
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 3 }
  const { panel, position } = open('L', { part: { ...door, czType: 'E', czOverhaul: true } })
  // Changes the position behind the panel's back, as a look-up would. The redraw has to take the 4
  // from the position and not from the inputs it replaces.
  Object.assign(position, { piezasOP: 'R', inputSDE: 4 })
  panel.updateAfterProcessInfo()
  expect(input('lacquerSurfaceCz').value).toBe('4,00')
})

/**
 * The expected texts below list names in this order, because `shown` filters this array.
 */
const lacquerInputs = ['Level', 'Time', 'Material', 'Surface', 'LevelCz', 'LevelCesvi', 'TimeSpain', 'MaterialSpain']
test.each([
  [1, 'Level Time Material', 'Level Time Material'],
  [2, 'Level Time Surface', 'Level Time Surface'],
  [3, 'TimeSpain MaterialSpain', 'LevelCz TimeSpain MaterialSpain'],
  [4, 'TimeSpain MaterialSpain', 'LevelCesvi TimeSpain MaterialSpain'],
  [6, 'TimeSpain MaterialSpain', 'TimeSpain MaterialSpain'],
])('lacquer method %i has its own inputs, without and with a part', (method, withoutPart, withPart) => {
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: method }
  const shown = () => lacquerInputs.filter((name) => isShown(`lacquer${name}`)).join(' ')
  // A line described by the user comes first. For methods 3 and 4 only a real part adds the level
  // input.
  show(manual('bumper', 'L'), {}, null)
  expect(shown()).toBe(withoutPart)
  open('L')
  expect(shown()).toBe(withPart)
})

test('a flat amount for paint leaves no input for the material that it includes', () => {
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 1 }
  const { panel, position } = open('L')
  enter('lacquerLevel', 2)
  enter('lacquerMaterial', '50')
  // Type 6 is the flat amount. The row of the material disappears, and submitting stores null for
  // it.
  enter('lacquerTimeType', 6)
  expect(isShown('lacquerMaterial')).toBe(false)
  enter('lacquerFlatWithMaterial', '300')
  expect(panel.submitRcData()).toEqual([])
  expect(position).toMatchObject({ price: 300, lacquerMaterial: null })
  // Back at type 1 the text "50" is there again: hiding the row cleared the stored value but not
  // the input.
  enter('lacquerTimeType', 1)
  expect([isShown('lacquerMaterial'), input('lacquerMaterial').value]).toEqual([true, '50'])
})

test('lacquer work entered by hand is marked as such once it is valid', () => {
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 6 }
  const { panel, position } = open('L')
  enter('lacquerTimeSpainHours', 'x')
  // The invalid "x" gives one problem and must not leave the mark for manual work on the position.
  expect(panel.submitRcData()).toHaveLength(1)
  expect(position.piezasPO ?? null).toBeNull()
  enter('lacquerTimeSpainHours', '2')
  expect(panel.submitRcData()).toEqual([])
  expect(position).toMatchObject({ piezasPO: 'M', time: 2 })
})

test('an unknown lacquer method is told, and the panel stays empty', () => {
  // Without a calculation factor the method is unknown, so there is no list of blocks and nothing
  // is drawn.
  activityRelatedData.CalculationFactor = null
  const panel = show(manual('bumper', 'L'), {}, null)
  expect(textOf('.zidAdMsgDlg')).toBe('Unsupported lacquer method unknown')
  expect(panel.element.childElementCount).toBe(0)
  // A name without a block yields a visible text instead of an exception, whereas "validateTime"
  // is known and draws nothing.
  expect(panel.createBlock('nonsense').toString()).toBe('nonsense not implemented!')
  expect(panel.createBlock('validateTime').isEmpty).toBe(true)
})

test('wear is entered within its limits', () => {
  open('E')
  // This id is looked up without the prefix that the other inputs carry.
  expect(document.getElementById('wearGroup')).toBeNull()
  configurationData.wearCalculation = true
  const { panel, position } = open('E')
  enter('wearAge', 4)
  // Both figures lie one outside the range from 25 to 55. The upper limit itself is accepted
  // below.
  for (const [figure, problem] of [
    [24, 'The value must be at least 25.'],
    [56, 'The value must be at most 55.'],
  ] as const) {
    enter('wearAdditional', figure)
    expect(panel.submitRcData()).toEqual([`Additional wear: ${problem}`])
  }
  enter('wearAdditional', 55)
  expect(panel.submitRcData()).toEqual([])
  expect(position).toMatchObject({ wearGroup: '6', wearAdditional: 55, wearAge: 4, wearMileage: null })
})

/**
 * This `lacquerPartType` makes the panel start with damages in plastic, as the tests with "/"
 * below expect.
 */
const bumper: SelectablePart = { ...door, lacquerPartType: 'E' }
const tab = (name: string) => input(`repairType${name}Tab`)

test('damages in plastic give work time, price and paint level', () => {
  // The index stands for the damage size: 1 goes with S and 3 with L, and null means no factors
  // for that size.
  configurationData.plasticRepairFactors = [
    null,
    { factorTime: 0.5, factorPrice: 10, lacquerLevel: 2 },
    null,
    { factorTime: 1.5, factorPrice: 30.5, lacquerLevel: 6 },
  ]
  const { panel, position, copy } = open('/', { part: bumper })
  expect(position).toMatchObject({ repairType: 'plastic', workLevel: 1, workType: 2 })
  enter('workTimeType', 2)
  enter('countLevelS', 2)
  enter('countLevelL', 1)
  expect(panel.submitRcData()).toEqual([])
  expect(position).toMatchObject({ countLevelS: 2, countLevelM: 0, countLevelL: 1 })
  // Two S and one L give 2 × 0.5 + 1 × 1.5 = 2.5 hours and 2 × 10 + 1 × 30.5 = 50.5 for the price.
  expect(position).toMatchObject({ manualWorkTime: 1, time: 2.5, price: 50.5 })
  expect(copy.L).toMatchObject({ lacquerLevel: 4 })

  const workFor = (kind: string) => {
    tab(kind).click()
    return [input('workTimeHours').value, input('price').value]
  }
  // Calculated figures belong to the plastic tab: they vanish on the others and come back with it.
  expect(['Glass', 'General', 'Plastic'].map(workFor)).toEqual([
    ['', ''],
    ['', ''],
    ['2,50', '50,50'],
  ])
  // Once the price is typed by hand, time and price follow to the other tabs instead of being
  // cleared.
  enter('price', 60)
  expect(['General', 'Plastic'].map(workFor)).toEqual([
    ['2,50', '60'],
    ['2,50', '60'],
  ])

  // Setting the counts to 0 calculates again and replaces even the price of 60 that was typed in.
  for (const name of ['countLevelS', 'countLevelL']) enter(name, 0)
  expect([input('workTimeHours').value, input('price').value, input('lacquerLevel').value]).toEqual([
    '0,00',
    '0,00',
    '0',
  ])
})

test('the paint of a plastic part comes and goes with the kind of damage', () => {
  const { panel, copy, told } = open('/', { part: bumper })
  // Opening the panel selected has already added a paint position, at level 0.
  expect(copy.L).toMatchObject({ lacquerLevel: 0 })
  // The time is entered so that the submit further down finds nothing missing.
  enter('workTimeHours', 1)
  enter('lacquerLevel', 3)
  expect(told).toHaveBeenLastCalledWith(1, 'L', true)
  tab('General').click()
  expect(isActive(copy.L)).toBe(false)
  expect(told).toHaveBeenLastCalledWith(1, 'L', false)
  // The paint returns with level 3, so switching the tab deactivated the position without losing
  // what was entered.
  tab('Plastic').click()
  expect(isActive(copy.L)).toBe(true)
  expect(panel.submitRcData()).toEqual([])
  expect(copy.L).toMatchObject({ lacquerLevel: 3 })
  // What the panel has added goes when the repair is given up.
  input('selected').click()
  expect(isActive(copy.L)).toBe(false)
})

test.each([3, 4, 6])(
  'a plastic part is painted, too, where paint method %i offers no level for it',
  (selectedLacquerMethod) => {
    activityRelatedData.CalculationFactor = { selectedLacquerMethod }
    configurationData.plasticRepairFactors = [null, { factorTime: 0.5, factorPrice: 10, lacquerLevel: 3 }]
    const { panel, copy } = open('/', { part: bumper })
    expect(isShown('lacquerLevel')).toBe(false)
    // One S damage with level 3 gives paint level 3. It must reach the paint position although
    // there is no input to carry it.
    enter('countLevelS', 1)
    expect(panel.submitRcData()).toEqual([])
    expect([isActive(copy.L), copy.L!.lacquerLevel]).toEqual([true, 3])
  },
)

test('paint that was chosen before stays as it is', () => {
  // L was stored before the panel opened, so it is not the panel's to take away when the tab
  // changes.
  const painted = open('/', { part: bumper, stored: [graphical(1, 'L', { lacquerLevel: 3 })] })
  tab('General').click()
  expect(painted.copy.L).toMatchObject({ lacquerLevel: 3, internalState: painted.copy.L!.internalState })
  expect(isActive(painted.copy.L)).toBe(true)

  // M is active already, and the panel adds no L beside it.
  const other = open('/', { part: bumper, stored: [graphical(1, 'M')] })
  expect([isActive(other.copy.M), isActive(other.copy.L)]).toEqual([true, false])

  // Looking alone creates no paint position; it appears when the checkbox is clicked.
  const lookedAt = open('/', { part: bumper, selected: false })
  expect([lookedAt.copy.L, lookedAt.told.mock.calls]).toEqual([undefined, []])
  input('selected').click()
  expect(isActive(lookedAt.copy.L)).toBe(true)
})

test('a line without part has damages in plastic but no paint of its own', () => {
  // The empty object must still be empty at the end: without a part no paint position is added.
  const copy = {}
  const panel = show(manual('bumper', '/', { repairType: 'plastic' }), copy, null)
  enter('countLevelM', 3)
  enter('workTimeHours', 1)
  expect(panel.submitRcData()).toEqual([])
  expect(panel.position).toMatchObject({ countLevelM: 3, time: 1 })
  expect([isShown('lacquerLevel'), copy]).toEqual([false, {}])
})

const windscreen: SelectablePart = { dvnLeft: 44910, desc: 'Windscreen', constGrp: 9, glasAttr: 'J', rcsLeft: ['E'] }

test('in Austria the number of damages gives price and time of a windscreen', () => {
  // Prices exist for one and two damages only, although three can be chosen.
  Object.assign(vehicleDependentData, {
    dataCountry: 'A',
    workLevelsList: [1, 2, 4],
    damagedPointsList: [1, 2, 3],
    damageCountInformation: [
      { countSpotRepair: 1, price: 18, time: 0.7 },
      { countSpotRepair: 2, price: 27, time: 0.95 },
    ],
    timeUnitsPerHour: 12,
    timeUnitsDecimals: 0,
  })
  const { panel, position } = open('/', { part: windscreen })
  expect(position).toMatchObject({ repairType: 'glass', workLevel: 4, workType: 2 })
  expect([isShown('workTimeType'), isShown('workFlatWithMaterial')]).toEqual([false, false])
  // One damage takes 0.7 hours; at 12 units an hour that is 8.4, shown without decimals as 8.
  expect([input('price').value, input('workTimeHours').value, input('workTimeUnits').value]).toEqual([
    '18,00',
    '0,70',
    '8',
  ])
  enter('countLevelGlass', 2)
  // There is no entry for 3, so price and time stay at the 27 and 0.95 found for 2, while the
  // count itself is stored as 3.
  enter('countLevelGlass', 3)
  expect(panel.submitRcData()).toEqual([])
  expect(position).toMatchObject({ countLevelGlass: 3, price: 27, time: 0.95 })

  // A stored price of 99 survives the opening. Only a change of the count replaces it with the
  // price from the table.
  const agreed = graphical(44910, '/', { repairType: 'glass', countLevelGlass: 1, price: 99, time: 0.7 })
  open('/', { part: windscreen, stored: [agreed] })
  expect(input('price').value).toBe('99,00')
  enter('countLevelGlass', 2)
  expect(input('price').value).toBe('27,00')

  // With another country the work level starts at 1 instead of 4, and the choice of the time type
  // is shown again.
  vehicleDependentData.dataCountry = 'D  '
  expect(open('/', { part: windscreen }).position.workLevel).toBe(1)
  expect(isShown('workTimeType')).toBe(true)
})

test('the two calculators of dents replace each other', async () => {
  const [askedHelp, askedDents] = [standInDialog('dentRemovalHelp'), standInDialog('parkingDentsDialog')]
  Object.assign(vehicleDependentData, {
    parkingDentTime: { 1: 0.4 },
    parkingDentOptions: [{ id: 1, desc: '', time: 0 }],
  })
  const { panel, position, copy, told } = open('I')
  // Only the presence of the attribute counts here, since its value may be an empty string.
  const marked = () => ['dentRemovalHelp', 'parkingDents'].filter((name) => 'highlight' in input(name).dataset)
  enter('workTimeType', 2)

  input('dentRemovalHelp').click()
  const [, , takeTime] = (await askedHelp()) as unknown as [unknown, unknown, (time: string) => void]
  // Plays the dialog, which writes its findings into the position before it hands over the time.
  // Dents of the other calculator are put there too, to see them cleared.
  Object.assign(position, { bulge_area: 10, parkingDents: [{ size: 1 }] })
  takeTime('3,20')
  expect([marked(), position.repairType, position.parkingDents]).toEqual([['dentRemovalHelp'], 'flattening', []])
  expect(panel.submitRcData()).toEqual([])
  expect(position).toMatchObject({ manualWorkTime: 1, time: 3.2 })

  input('parkingDents').click()
  type TakeDents = (hours: string | null, lacquer: RepairPosition) => void
  // The callback is the fifth argument here, while the other dialog takes it as the third.
  const takeDents = (await askedDents())[4] as unknown as TakeDents
  // The paint position arrives marked as removed. Taking it over has to put it among the copies
  // and report it, which makes it active.
  const lacquer = graphical(1, 'L', { lacquerLevel: 2, internalState: positionsData.STATE_REMOVED })
  takeDents('1,50', lacquer)
  expect([marked(), position.repairType, position.bulge_area]).toEqual([['parkingDents'], 'parking dents', null])
  // The time now comes from the calculator, so the fields that would contradict it are locked
  // until the result is withdrawn.
  expect(['workTimeType', 'workTimeHours', 'workType', 'workLevel'].every(isLocked)).toBe(true)
  expect([copy.L, isActive(copy.L)]).toEqual([lacquer, true])
  expect(told).toHaveBeenLastCalledWith(1, 'L', true)
  expect(panel.submitRcData()).toEqual([])
  expect(position).toMatchObject({ time: 1.5, workType: 2 })

  // Null instead of a time withdraws the calculation: the mark and the repair type go, and the
  // inputs are released.
  takeDents(null, lacquer)
  expect([marked(), position.repairType]).toEqual([[], null])
  // A hidden input that is enabled would be missed when the position is stored.
  expect(['workTimeHours', 'workType', 'workFlat'].filter(isLocked)).toEqual(['workFlat'])
})

test('parking dents need the times of the vehicle', () => {
  // No times for dents are set in this test, so the row of the button stays hidden.
  open('I')
  expect(isShown('parkingDents')).toBe(false)
})

test('the button for cavity and underbody says what is chosen and what is included', async () => {
  const asked = standInDialog('positionCavityUndercoatDialog')
  const part = { ...door, withUnderbodyProtection: { IL: true, IR: false } }
  const { panel, copy } = open('I', { part, stored: [graphical(1, 'I', { processName: 'Door' })] })
  const button = input('CavityUndercoat')
  expect([button.dataset.highlight, button.innerHTML]).toEqual([
    'green',
    'Cavity protection/<wbr><i>Underbody coating</i>',
  ])
  button.click()
  const [{ dvn, description, positionsByRc, Panel, callback }] = (await asked()) as unknown as Parameters<
    typeof positionCavityUndercoatDialog.showDialog
  >
  expect([dvn, String(description), positionsByRc, panel instanceof Panel]).toEqual([1, 'Door', copy, true])
  // The dialog works on the panel's own copies, so adding O there and calling back is enough to
  // make the button show it in bold.
  copy.O = graphical(1, 'O')
  callback()
  expect([button.dataset.highlight, button.querySelector('b')!.textContent]).toEqual(['', 'Cavity protection'])
})

const infoButton = () => document.querySelector<HTMLElement>('.btnZidAdPartInfo')

test('prices are looked up for valid input, and the panel shows what was found', async () => {
  const asked = standInDialog('processInfo')
  const { position, told, panel } = open('E', { stored: [graphical(1, 'E'), graphical(1, 'L')] })
  // Invalid input stops the look-up and opens a message that names the field.
  enter('price', 'x')
  infoButton()!.click()
  expect(textOf('.zidAdValidationErrorDlg')).toContain('Price, net: ')

  enter('price', 100)
  infoButton()!.click()
  const [dvn, done] = (await asked()) as unknown as [number, () => void]
  // The typed price is in the position before the look-up starts. Afterwards `done` has to show
  // the 120 that was put there meanwhile.
  expect([dvn, position.price]).toEqual([1, 100])
  position.price = 120
  done()
  // The paint that was stored for the part is reported to the host again after the look-up.
  expect(told).toHaveBeenLastCalledWith(1, 'L', true)
  expect([input('price').value, isLocked('price'), panel.isSelected()]).toEqual(['120,00', false, true])
})

test('the price of a part can be looked up before it is chosen', () => {
  standInDialog('processInfo')
  open('E', { selected: false })
  infoButton()!.click()
  // A code that is not chosen has its price looked up through the main controller and not through
  // the panel's own dialog.
  expect(coordinator.showPartInformation).toHaveBeenCalledExactlyOnceWith(1)
  browserData.mobileMode = true
  open('E')
  expect(infoButton()).toBeNull()
})
