/*
 * Opens the input panel of a repair position in the document, works its fields as a user would and
 * checks what submitting writes. A stored position is copied, its fields are drawn and
 * initialised, clicks and change events alter them, and submit returns the messages and fills the
 * copy. The cost rates, configuration, vehicle and browser data are shared objects that the fields
 * depend on. They are reset before each test, so a test that needs other settings must make them
 * before it opens the panel.
 */
import { beforeEach, expect, test } from 'vitest'
import { markup, setMarkup } from '../../global/markup.ts'
import { forgetModules, load, provide } from '../../modules.ts'
import { copyForEditing } from '../controller/positionsController/copies.ts'
import { graphical, manual } from '../testing/positions.ts'
import { activityRelatedData } from './activityRelatedData.ts'
import { browserData } from './browserData.ts'
import { commonFieldData } from './commonFieldData.ts'
import { configurationData } from './configurationData.ts'
import type { EditablePosition, RepairPosition, SelectablePart } from './records.ts'
import { vehicleDependentData } from './vehicleDependentData.ts'
import { inputHelper } from '../util/inputHelper.ts'

beforeEach(async () => {
  document.body.replaceChildren()
  forgetModules()
  browserData.mobileMode = false
  for (const bean of [activityRelatedData, configurationData, vehicleDependentData]) bean.resetToDefaults()
  // Must come after the loop, whose reset would discard it. Method 1 is euro; the test for cz
  // replaces it.
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 1 }
  provide('zod.model.commonFieldData', commonFieldData)
  provide('zod.util.inputHelper', inputHelper)
  await load('zod.util.formattingHelper')
  await load('zod.util.dialogHelper')
})

/**
 * Name, text number and part number agree with those in common and catalogueNumber below, so a
 * position built from them already holds what the catalogue gives for this part.
 */
const door: SelectablePart = {
  dvnLeft: 1,
  desc: 'door',
  descId: 7,
  rcsLeft: ['E', 'I', 'L'],
  partNoLeft: '4711',
  priceLeft: 300,
  lacquerManSize: true,
}

/** The fields that the panel of a repair code shows. */
const panels = {
  E: 'isManualName processName preDamage preDamagePercentage preDamageFlatValue amount length width measuresSelection partName partNumber defaultPartNumber price defaultPrice noDefaultPrice usedPart discount newForOld priceCorrection workExternal workNumber workTimeType workTime workFlat workTimeAdd workTimeSubtract supplementDifficulty extensionTime extensionPrice workLevel workType opt crossSeries',
  I: 'isManualName processName preDamageRemoveOnly workExternal workNumber workTimeType workTime workFlat supplementDifficulty workTimeWarning extensionTime extensionPrice workLevel workType location opt crossSeries',
  '/': 'isManualName processName preDamageRemoveOnly workExternal workNumber workTimeType workTime workFlat workFlatWithMaterial workTimeWarning workLevel workType price',
  R: 'amount length width measuresSelection withPart price workTimeType workTime workFlat workFlatWithMaterial workLevel workType opt crossSeries',
  C: 'isManualName processName preDamageRemoveOnly workExternal workExternalLacquerInfo workNumber preDamagePercentage preDamageFlatValue spotCount lacquerMaterialType crossSeries',
  L: 'isManualName processName length width measuresSelection lacquerTimeType lacquerFlatWithMaterial lacquerTime lacquerMaterial lacquerLevel workExternal workExternalLacquerInfo workNumber discount newForOld',
  lacquerCz:
    'lacquerLevelCz lacquerSurfaceCz lacquerScratchLengthCz lacquerFinishCzReplace lacquerFinishCzOverhaul lacquerTimeSpain lacquerMaterialSpain',
}

/**
 * The copy is what submit writes to. An empty list from submit means that no field had an
 * objection.
 */
interface Panel {
  copy: EditablePosition
  submit(): string[]
}

/** Opens the panel of a stored position on a working copy, as the dialogs do. */
function openPanel(
  stored: RepairPosition,
  part: SelectablePart | null = stored.processNumber ? door : null,
  panel = stored.repairCode as keyof typeof panels,
): Panel {
  // Fields work on the copy, so a test can open the same stored position again and start from its
  // old values.
  const copy = copyForEditing(stored)
  const fields = panels[panel].split(' ')
  setMarkup(document.body, markup`${fields.map((name) => inputHelper.createFieldHtml(name, 'f_', copy, { part }))}`)
  // A loop of its own, after the markup of all fields is in the document: fields act on one
  // another, as when workTimeType decides whether workTime or workFlatWithMaterial is visible.
  for (const name of fields) inputHelper.initField(name, 'f_', copy, { part })
  return {
    copy,
    submit() {
      // Batch validation encloses the whole loop, so that the messages of all fields come back
      // together from endBatchValidation.
      inputHelper.startBatchValidation()
      for (const name of fields) inputHelper.submitField(name, 'f_', copy, { part })
      return inputHelper.endBatchValidation()
    },
  }
}

/**
 * The cast hides a null: a name without an element fails only when the result is used. Besides the
 * fields' own names there are ids for their parts, such as workTimeHours.
 */
const element = <E extends HTMLElement = HTMLInputElement>(name: string): E => document.getElementById(`f_${name}`) as E
/**
 * Looks at the row around the input, and checkVisibility also says no when an ancestor isn't
 * displayed. The row must exist, even for a field that is expected to be hidden.
 */
const isShown = (name: string): boolean => element(`${name}Row`).checkVisibility()
function enter(name: string, text: string | number): void {
  // Setting a value by script fires no event, so the change event has to be sent by hand. For a
  // select the text must be the value of one of its options, otherwise nothing is selected.
  element(name).value = String(text)
  element(name).dispatchEvent(new Event('change', { bubbles: true }))
}

/** A missing flag and one that isn't set are the same, as are a missing and an empty number. */
const valuesOf = (pos: EditablePosition) =>
  Object.fromEntries(Object.entries(pos.toSimpleObject()).filter(([, value]) => value !== false && value !== 0))

const common = { processName: 'door', processNameTextNumber: 7, workLevel: -1, workType: -1 }
const catalogueNumber = { partNumber: '4711', partNumberOrigin: 0 }
// The cases cover the ways to enter work, manualWorkTime 1 to 6, along with typed part numbers,
// manual names and deductions. A position without a process number is opened with null for its
// part.
test.each<RepairPosition>([
  graphical(1, 'E', { ...common, ...catalogueNumber, manualWorkTime: 4, time: 0.5 }),
  graphical(1, 'E', { ...common, ...catalogueNumber, manualWorkTime: 5, supplementDifficulty: 0.25 }),
  graphical(1, 'E', { ...common, price: 250, partNumber: '12', partNumberOrigin: 1, preDamagePercentage: 10 }),
  graphical(1, 'I', { ...common, manualWorkTime: 3, time: 2, workPositionNumber: '9', workPositionNumberOrigin: 2 }),
  graphical(1, 'I', { isManualName: true, processName: 'gate', manualWorkTime: 2, workFlatRate: 80, workLevel: 2 }),
  graphical(1, '/', { ...common, manualWorkTime: 6, price: 500, flatRate: true }),
  graphical(1, '/', { ...common, manualWorkTime: 1, time: 1, price: 20 }),
  graphical(1, 'R', { ...common, manualWorkTime: 1, time: 1, price: 20, withPart: true }),
  graphical(1, 'C', { ...common, countSpotRepair: 2, lacquerMaterial: 0.3, preDamageFlatValue: 20 }),
  graphical(1, 'L', { ...common, manualWorkTime: 6, price: 300, flatRate: true, lacquerLevel: 2 }),
  manual('towing', 'E', { manualWorkTime: 1, time: 2, amount: 1.5 }),
])('confirming the panel of %o without a change keeps every value', (stored) => {
  const { copy, submit } = openPanel(stored)
  // Taken after the fields were initialised, so the comparison shows what submit alone changes.
  const before = valuesOf(copy)
  expect(submit()).toEqual([])
  expect(valuesOf(copy)).toEqual(before)
})

test('the chosen way to enter work shows its own input, and gives the price back when it changes', () => {
  const stored = graphical(1, '/', { ...common, manualWorkTime: 1, time: 2, price: 20 })
  const { copy, submit } = openPanel(stored)
  expect([isShown('workTime'), isShown('workFlatWithMaterial')]).toEqual([true, false])

  // Type 6 replaces the hours by a flat amount. The price input is locked meanwhile, because the
  // flat amount is what gets stored as price: 500 with flatRate set, and no time.
  enter('workTimeType', 6)
  expect([isShown('workTime'), isShown('workFlatWithMaterial')]).toEqual([false, true])
  expect(element('price').readOnly).toBe(true)
  expect(submit()).toEqual(['Flat amount with material, net: Please enter a value.'])
  enter('workFlatWithMaterial', '500,00')
  expect(submit()).toEqual([])
  expect(valuesOf(copy)).toMatchObject({ manualWorkTime: 6, price: 500, flatRate: true })
  expect(copy.time).toBeNull()

  // Back to type 1 the panel restores the 2 hours and the price of 20 it was opened with, although
  // submit has written 500 to the copy in between.
  enter('workTimeType', 1)
  expect(submit()).toEqual([])
  expect(valuesOf(copy)).toMatchObject({ manualWorkTime: 1, time: 2, price: 20 })
  expect(copy.flatRate).toBe(false)
})

test('a line without part needs a price or its work', () => {
  const { copy, submit } = openPanel(manual('door', 'E'))
  expect(submit()).toEqual(['Please enter a working time or a price.'])
  enter('price', '120')
  // With a price of 120 the time is optional. Once the price is emptied, 1,5 hours satisfy the
  // rule instead and are stored as 1.5 with manualWorkTime 1, although no type was chosen.
  expect(inputHelper.isMandatory('f_workTime')).toBe(false)
  expect(submit()).toEqual([])
  expect(copy.price).toBe(120)
  enter('price', '')
  enter('workTimeHours', '1,5')
  expect(submit()).toEqual([])
  expect(valuesOf(copy)).toMatchObject({ time: 1.5, manualWorkTime: 1 })
})

test('a part can get a name by hand, and its own name back', () => {
  const { copy, submit } = openPanel(graphical(1, 'I', { ...common, manualWorkTime: 1, time: 1 }))
  // The input shows the name with the kind of repair added, while the copy keeps the bare 'door'.
  // A manual name is stored as typed and loses its text number.
  expect(element('processName').value).toBe('door: repair')
  expect(element('processName').readOnly).toBe(true)
  element('isManualName').click()
  enter('processName', 'gate')
  submit()
  expect(copy).toMatchObject({ isManualName: true, processName: 'gate', processNameTextNumber: null })

  // The catalogue's name is back in the input at once; the copy follows only with submit.
  element('isManualName').click()
  expect(element('processName').value).toBe('door: repair')
  submit()
  expect(copy).toMatchObject({ isManualName: false, processName: 'door', processNameTextNumber: 7 })
})

test('previous damage is deducted in one way', () => {
  const { copy, submit } = openPanel(graphical(1, 'E', { ...common, preDamagePercentage: 10 }))
  enter('preDamage', 3)
  expect([isShown('preDamagePercentage'), isShown('preDamageFlatValue')]).toEqual([false, true])
  // The 10 percent are hidden now and don't count as a deduction, so the empty flat value is
  // reported. Once 50 is entered, submit clears the percentage.
  expect(submit()).toHaveLength(1)
  enter('preDamageFlatValue', '50')
  submit()
  expect(copy).toMatchObject({ preDamage: false, preDamagePercentage: null, preDamageFlatValue: 50 })
})

test('the price of a used part goes with it, unless another was typed since or the catalogue has none', () => {
  const used = graphical(1, 'E', { ...common, price: 180, signUsedPart: true })
  const priceWithout = (typed?: string, part = door) => {
    const { copy, submit } = openPanel(used, part)
    // An empty string types nothing, so the third call below differs only in its part, which has
    // no catalogue price to fall back on and therefore keeps the 180.
    if (typed) enter('price', typed)
    element('usedPart').click()
    submit()
    return copy.price
  }
  expect([priceWithout(), priceWithout('290'), priceWithout('', { ...door, priceLeft: undefined })]).toEqual([
    null,
    290,
    180,
  ])
  const { copy, submit } = openPanel(used)
  element('usedPart').click()
  // The second click makes the part a used one again and must bring back the 180 that the first
  // one took away.
  element('usedPart').click()
  submit()
  expect(copy).toMatchObject({ price: 180, signUsedPart: true })
})

test('a used part without a price has its discount for one, and that goes with it, too', () => {
  const discountWithout = (price?: number) => {
    const { copy, submit } = openPanel(
      graphical(1, 'E', { ...common, price, discountPercentage: 60, signUsedPart: true }),
    )
    element('usedPart').click()
    submit()
    return copy.discountPercentage
  }
  // Without a price the 60 percent stand in for it and go with the used part. Beside a price of
  // 180 they are an ordinary discount and stay.
  expect([discountWithout(), discountWithout(180)]).toEqual([null, 60])
})

test('the share that a used part has had in place of its price returns when that is emptied, but not for a new part', () => {
  // The share of 60 percent that applied before the price of 180 was entered. It is kept with the
  // position so that it can return.
  const formerDiscount = { discountPercentage: 60, discountType: null }
  const priced = graphical(1, 'E', { ...common, price: 180, signUsedPart: true, formerDiscount })
  const storedAfter = (change: () => void) => {
    const { copy, submit } = openPanel(priced)
    change()
    submit()
    const { signUsedPart, price, discountPercentage } = copy
    return { signUsedPart, price, discountPercentage, formerDiscount: copy.formerDiscount }
  }
  const used = { signUsedPart: true, price: 180, discountPercentage: null, formerDiscount }
  expect(storedAfter(() => {})).toEqual(used)
  expect(storedAfter(() => element('usedPart').click())).toEqual({
    signUsedPart: false,
    price: null,
    discountPercentage: null,
    formerDiscount: null,
  })
  // Emptying the price puts the 60 back in force, and formerDiscount stays for the next change.
  const emptied = { ...used, price: null, discountPercentage: 60 }
  expect(storedAfter(() => enter('price', ''))).toEqual(emptied)
  // Passes through the empty price on the way to 190: the 60 that comes back in between must
  // disappear again, or it would be deducted from the new price.
  const corrected = () => ['', '190'].forEach((text) => enter('price', text))
  expect(storedAfter(corrected)).toEqual({ ...used, price: 190 })
})

test('what was stored as new for old of a new part goes when a used one is chosen, unless another was typed since', () => {
  const shareAfter = ({ clicks = 1, typed = '', stored = {} }, position = graphical(1, 'E', common)) => {
    // The values in stored come last and so override the others. The share is 25 in each case, and
    // an odd number of clicks switches between new and used.
    const { copy, submit } = openPanel({ ...position, nfaPercentage: 25, ...stored })
    if (typed) enter('newForOld', typed)
    for (let click = 0; click < clicks; click += 1) element('usedPart').click()
    submit()
    return copy.nfaPercentage
  }
  expect(shareAfter({})).toBeNull()
  expect(shareAfter({}, manual('exhaust', 'E', { price: 412 })), 'a part that was entered by hand').toBeNull()
  expect(shareAfter({ clicks: 2 }), 'a new one after all').toBe(25)
  expect(shareAfter({ typed: '10' })).toBe(10)
  expect(shareAfter({ stored: { signUsedPart: true } }), 'what was entered for the used one').toBe(25)
})

test('the price of a part that was typed with its number goes with that, unless another was typed since', () => {
  const other = { ...common, price: 95, partNumber: 'B 12', partNumberOrigin: 1 }
  const priceAfter = (numbers: string[], typed?: string, stored: object = other) => {
    const { copy, submit } = openPanel(graphical(1, 'E', { ...common, ...stored }))
    if (typed) enter('price', typed)
    for (const number of numbers) enter('partNumber', number)
    submit()
    return copy.price
  }
  // Without its number 'B 12' the typed price of 95 has nothing to belong to. Typing the number
  // again restores it, and another number, 'B 13', keeps it.
  expect(priceAfter([''])).toBeNull()
  expect([priceAfter(['', 'B 12']), priceAfter(['B 13']), priceAfter([''], '290')]).toEqual([95, 95, 290])
  // Here the stored number is the catalogue's own, so emptying it doesn't take the price along.
  expect(priceAfter([''], undefined, { ...other, partNumber: '4711' }), 'that of the maker’s part').toBe(95)
})

test('a common size fills length and width, and gives way to what is typed', () => {
  const { copy, submit } = openPanel(graphical(1, 'L', { ...common, manualWorkTime: 1, time: 1 }))
  // The option's value holds length and width with a decimal point, while the inputs show them
  // with a comma and two places.
  enter('measuresSelection', '1|0.5')
  expect([element('length').value, element('width').value]).toEqual(['1,00', '0,50'])
  // Filling the inputs mustn't count as typing in them, or the selection would clear itself at
  // once.
  expect(element('measuresSelection').value).toBe('1|0.5')
  enter('length', '1,2')
  expect(element('measuresSelection').value).toBe('')
  submit()
  expect(copy).toMatchObject({ length: 1.2, width: 0.5 })
})

test('paint work of outside firms has one number for the whole calculation', () => {
  configurationData.lacquerExtWorkNumberDefault = '900'
  // The position has the number '12' of its own, which must survive while the shared number '900'
  // is shown in the same input.
  const stored = graphical(1, 'L', { ...common, manualWorkTime: 1, time: 1, workPositionNumber: '12' })
  const first = openPanel(stored)
  element('workExternal').click()
  expect(element('workNumber').value).toBe('900')
  expect(isShown('workExternalLacquerInfo')).toBe(true)
  first.submit()
  // Opened again, the number must be there to be confirmed.
  const second = openPanel(stored)
  // Confirmed without a click: the shared number in configurationData is enough for this panel to
  // open with outside work switched on. That is why the next click switches it off and empties the
  // number for the whole calculation.
  second.submit()
  expect(configurationData.lacquerExtWorkNumber).toBe('900')
  expect(second.copy.workPositionNumber).toBe('12')

  element('workExternal').click()
  second.submit()
  expect(configurationData.lacquerExtWorkNumber).toBe('')
})

test('work of an outside firm needs its number, which alone tells of it', () => {
  const { copy, submit } = openPanel(graphical(1, 'E', common))
  element('workExternal').click()
  expect(submit()).toHaveLength(1)
  enter('workNumber', '12')
  expect(submit()).toEqual([])
  // The switch leaves its trace in the origin: 2 marks the number as that of outside work.
  expect(copy).toMatchObject({ workPositionNumber: '12', workPositionNumberOrigin: 2 })
})

test('beside the maker’s units a line tells that the catalogue’s time counts, as long as a time can be typed', () => {
  // Set before the panel opens, because the placeholder and the hint are checked without any
  // further input.
  vehicleDependentData.timeUnitsPerHour = 10
  openPanel(graphical(1, 'E', common))
  expect([element('workTimeHours').placeholder, isShown('workTimehint')]).toEqual(['', true])
  enter('workTimeType', 2)
  expect(isShown('workTimehint')).toBe(false)
})

test('the method cz opens the inputs of the chosen level', () => {
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 3 }
  const part = { ...door, czType: 'P', czReplace: true, czOverhaul: true }
  // The panel is named here because the repair code L alone would open the fields of the other
  // lacquer methods.
  const { copy, submit } = openPanel(graphical(1, 'L', common), part, 'lacquerCz')
  const inputs = ['SurfaceCz', 'ScratchLengthCz', 'FinishCzReplace', 'FinishCzOverhaul', 'TimeSpain', 'MaterialSpain']
  // Names come out in the order of inputs, so the expected texts below must keep that order.
  const shown = () => inputs.filter((name) => isShown(`lacquer${name}`)).join(' ')
  expect(shown()).toBe('TimeSpain MaterialSpain')
  enter('lacquerTimeSpainHours', '2')
  submit()
  expect(copy).toMatchObject({ time: 2, manualWorkTime: 1 })

  enter('lacquerLevelCz', 'SI')
  expect(shown()).toBe('FinishCzReplace')
  enter('lacquerLevelCz', 'RP')
  expect(shown()).toBe('SurfaceCz ScratchLengthCz FinishCzOverhaul')
  enter('lacquerSurfaceCz', '4')
  enter('lacquerFinishCzOverhaul', 'T2')
  submit()
  expect(valuesOf(copy)).toMatchObject({ piezasOP: 'RP', inputSPD: 4, lacquerFinishCzOverhaul: 'T2' })
  // The 2 hours were submitted before a level was chosen. With level RP their input is hidden, and
  // submit clears the time rather than leaving it beside the level.
  expect(copy.time).toBeNull()
})

test.each([false, true])('the level of a lacquer position tells what the maker calls it (app: %s)', (inApp) => {
  browserData.mobileMode = inApp
  openPanel(graphical(1, 'L', common))
  expect(document.getElementById('f_lacquerLevel_info')).toBeNull()
  vehicleDependentData.lacquerLevelByManufMap = { 1: { zavLacquerLayer: 1, desc: 'Stage <1>' } }
  // The button appears only when the vehicle has names for the levels, and that is decided on
  // opening, so the panel has to be drawn anew.
  openPanel(graphical(1, 'L', common))
  document.getElementById('f_lacquerLevel_info')!.click()
  const dialog = document.querySelector('dialog')!
  expect(dialog.textContent).toContain('Stage <1>')
  // A single level needs little room: the dialog must fit its content and not fill the window, in
  // the app as on the web.
  expect(dialog.clientHeight).toBeLessThan(innerHeight / 2)
  document.getElementById('btnLacquerLevelInfoOK')!.click()
  // Closing takes the dialog out of the document; merely hiding it would fail here.
  expect(dialog.isConnected).toBe(false)
})
