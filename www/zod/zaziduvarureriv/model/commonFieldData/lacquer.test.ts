import { beforeEach, expect, test, vi } from 'vitest'
import { contextOf, openFields, store } from '../../testing/fields.ts'
import { graphical, manual } from '../../testing/positions.ts'
import { activityRelatedData, type LacquerMethod } from '../activityRelatedData.ts'
import { commonFieldData } from '../commonFieldData.ts'
import type { DropdownEntry, FieldContext } from '../fields.ts'
import { positionsData } from '../positionsData.ts'
import type { RepairPosition, SelectablePart } from '../records.ts'
import { vehicleDependentData } from '../vehicleDependentData.ts'

/**
 * The order counts: choose stores the index plus one, so 'euro' becomes 1 and 'cz' becomes 3.
 * Moving a name would select another method.
 */
const methods: LacquerMethod[] = ['euro', 'manufacturer', 'cz', 'cesvimap', 'azt', 'fullyManual']

/**
 * Writes to the shared records, so the choice holds for whatever is asked afterwards, including
 * positions that were made before the call.
 */
function choose(method: LacquerMethod, dataCountry = 'D  '): void {
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: methods.indexOf(method) + 1 }
  vehicleDependentData.dataCountry = dataCountry
}

beforeEach(() => {
  openFields()
  // Shows of each text the end of its key.
  const end = /^.*(lbl|lacquerLevel|lackstufe|finishtyp\.plastic)\./
  // The proxy answers any key, so no text has to be listed. The greedy pattern cuts up to the last
  // marker: "zozavarudu.lbl.extentOfDamage.dataGrid.lacquerLevel.2.metal" becomes "2.metal",
  // because "lacquerLevel." stands after "lbl.".
  const messages = new Proxy<Record<string, string>>({}, { get: (_, key) => String(key).replace(end, '') })
  globalThis.zavInstance = { messages } as typeof zavInstance
})

/**
 * A part of null means a position without a part, which getLacquerLevels treats as metal.
 */
const lacquering = (part?: SelectablePart | null, more: Partial<RepairPosition> = {}): FieldContext =>
  contextOf('lacquerLevel', graphical(1, 'L', more), part)
/**
 * An entry with an empty value shows as a leading blank, as in " manualPaint". A missing list
 * gives undefined.
 */
const show = (entries: DropdownEntry[] | null) => entries?.map((entry) => entry.join(' ')).join(', ')
const valuesOf = (entries: DropdownEntry[] | null) => entries?.map(([value]) => value).join()

// Where the new part comes first, the numbers are given after the reordering, so the number in
// front differs from the one in the text key. Plastic by the euro method in A moves index 5 to the
// second place: the keys run 0, 5, 1, 2, 3, 4 and the values still run 0 to 5. CH moves index 4
// instead. The method azt differs: its entries keep their own values, and 4 merely stands before
// 1.
test.each<[LacquerMethod, string, string | null, string]>([
  ['euro', 'D', null, '0 0 / 0, 1 1 / 1, 2 2 / 2.metal, 3 3 / 3.metal, 4 4 / 4.metal'],
  ['euro', 'D', 'E', '0 0 / 0, 1 1 / 1, 2 2 / 2.plastic, 3 3 / 3.plastic, 4 4 / 4.plastic, 5 5 / 5.plastic'],
  ['euro', 'A', 'M', '0 0 / 0, 1 1 / 4.metal, 2 2 / 1, 3 3 / 2.metal, 4 4 / 3.metal'],
  ['euro', 'A', '0', '0 0 / 0, 1 1 / 5.plastic, 2 2 / 1, 3 3 / 2.plastic, 4 4 / 3.plastic, 5 5 / 4.plastic'],
  ['euro', 'CH', 'H', '0 0 / 0, 1 1 / 4.plastic, 2 2 / 1, 3 3 / 2.plastic, 4 4 / 3.plastic, 5 5 / 5.plastic'],
  ['manufacturer', 'D', 'E', '0 0 / 0, 1 1 / 1, 2 2 / 2.manuf.plastic, 3 3 / 3.manuf.plastic, 4 4 / 4.manuf.plastic'],
  ['manufacturer', 'CH', 'E', '0 0 / 0, 1 1 / 4.manuf.plastic, 2 2 / 1, 3 3 / 2.manuf.plastic, 4 4 / 3.manuf.plastic'],
  ['manufacturer', 'A', 'M', '0 0 / 0, 1 1 / 4.metal, 2 2 / 1, 3 3 / 2.metal, 4 4 / 3.metal'],
  ['azt', 'CH', 'M', '0 0, 4 azt.metal.4, 1 azt.metal.1, 2 azt.metal.2, 3 azt.metal.3'],
])('%s in %s has for material %s the levels %s', (method, country, lacquerPartType, levels) => {
  choose(method, country)
  expect(show(commonFieldData.getLacquerLevels(lacquering({ lacquerPartType })))).toBe(levels)
})

// Of the methods served by getLacquerLevels, azt alone hands the part itself to the input helper;
// the others pass on just its material. That is how a flag on the part can change the list, which
// here has no 1.
test('a part can exclude plastic levels', () => {
  choose('azt')
  const levels = commonFieldData.getLacquerLevels(lacquering({ lacquerPartType: 'E', noLacquerK2: true }))
  expect(valuesOf(levels)).toBe('0,3,5,4,2')
})

test('a method without levels is reported and has no such field', () => {
  choose('cz')
  const alert = vi.fn()
  // The list function reports an unknown method through window.alert, so the test needs a window
  // whose alert can be counted.
  vi.stubGlobal('window', { alert })
  // The stored 3 must not show through: the field answers null although the position has a level.
  const context = lacquering(null, { lacquerLevel: 3 })
  expect(commonFieldData.lacquerLevel.checkRender!(context)).toBe(false)
  expect(context.getFieldValue('lacquerLevel')).toBeNull()
  // Asking for the value has to stay silent. The field leaves before it looks up the list,
  // otherwise reading it under such a method would raise the alert.
  expect(alert).not.toHaveBeenCalled()
  expect(commonFieldData.getLacquerLevels(context)).toBeNull()
  expect(alert).toHaveBeenCalledExactlyOnceWith('Unsupported lacquer method cz')
})

// The first entry has an empty value and takes the place of the helper's own first entry. Without
// a part the metal list is asked for with neither replacement nor overhaul, which leaves the
// manual entry alone.
test.each<[SelectablePart | null, string]>([
  [null, ' manualPaint'],
  [
    { czType: 'P', czReplace: true, czOverhaul: true },
    ' manualPaint, SI replace1Plastic, SN replace2Plastic, RP repairPlastic',
  ],
  [{ czType: 'E', czReplace: true }, ' manualPaint, S replaceMetal'],
])('the method cz has for %o the levels "%s"', (part, levels) => {
  expect(show(commonFieldData.getLacquerLevelsCz(lacquering(part)))).toBe(levels)
})

test.each<[SelectablePart | null, string]>([
  [null, '0,1,2,3,4,5'],
  [{ cesviType: 'M', cesviPos: 'I' }, '0,1,2,3,5'],
  [{ cesviType: 'P', cesviPlastic: 'G' }, '0,1,2,3,4,5'],
  [{ cesviType: 'P', cesviPlastic: 'X' }, '0,1,2,3,4'],
  [{ cesviType: 'R' }, '0,2,3,4,5'],
])('the method cesvimap has for %o the levels %s', (part, levels) => {
  expect(valuesOf(commonFieldData.getLacquerLevelsCesvimap(lacquering(part)))).toBe(levels)
})

const live = (code: string) => graphical(1, code)
/**
 * A removed position is still among the related ones but must not count as work, so a live "I"
 * beside it decides the level.
 */
const removed = (code: string) => graphical(1, code, { internalState: positionsData.STATE_REMOVED })
// Each row runs the whole proposal: level for the work, conversion to the method's scale, then the
// fallback for CH. A replaced metal part without lacquerE starts at 4 and the vehicle's table
// makes it 3; a plastic part stays at 4. The manufacturers' method caps 5 at 4, and in CH that
// becomes 1. In the group "hail" just the "E" inside hail counts, so an "E" or "I" outside it
// leaves the fallback 2.
test.each<[LacquerMethod, string, SelectablePart, Record<string, unknown>, number | null]>([
  ['euro', 'D', { lacquerE: 5, lacquerI: 1 }, { E: live('E'), I: live('I') }, 5],
  ['euro', 'D', { lacquerE: 5, lacquerI: 1 }, { E: removed('E'), I: live('I') }, 1],
  ['euro', 'D', {}, { E: live('E') }, 3],
  ['euro', 'D', { lacquerPartType: 'E' }, { E: live('E') }, 4],
  ['manufacturer', 'D', { lacquerE: 5 }, { E: live('E') }, 4],
  ['manufacturer', 'D', {}, { I: live('I') }, 2],
  ['manufacturer', 'CH', {}, { E: live('E') }, 1],
  ['manufacturer', 'A', { lacquerPartType: 'E' }, { I: live('I') }, 3],
  ['azt', 'CH', { lacquerE: 5 }, {}, 1],
  ['euro', 'CH', {}, { E: removed('E') }, 2],
  ['euro', 'CH', {}, { group: 'hail', hail: { E: live('E') } }, 3],
  ['euro', 'CH', {}, { group: 'default', hail: { E: live('E') } }, 2],
  ['euro', 'CH', {}, { group: 'hail', E: live('E'), I: live('I') }, 2],
  ['manufacturer', 'CH', {}, {}, null],
  ['euro', 'D', {}, {}, null],
])('%s in %s proposes for %o beside %o level %s', (method, country, part, related, level) => {
  choose(method, country)
  // This table holds for metal parts by the euro and azt methods. A level that it doesn't list,
  // such as 5, passes unchanged.
  vehicleDependentData.lacquerLevelConvMetal = { 4: 3 }
  const context = contextOf('lacquerLevel', graphical(1, 'L'), part, related)
  expect(commonFieldData.lacquerLevel.getValue!(context)).toBe(level)
})

// The manufacturers' metal levels end at 4. A stored 0 is a real level and no gap to be filled by
// a proposal; 5 isn't in the list and is shown as 4.
test('a stored level stays, or becomes the highest that the method has', () => {
  choose('manufacturer')
  const shown = [0, 4, 5].map((lacquerLevel) => lacquering({}, { lacquerLevel }).getFieldValue('lacquerLevel'))
  expect(shown).toEqual([0, 4, 4])
})

// With the method left out, the level is parsed and capped at 4 but not reordered by country: "3"
// gives 3 and 6 gives 4. An empty level stays null.
test('a level called for without a method is one of the manufacturers', () => {
  const convert = (level: string | number | null) =>
    commonFieldData.convertDefaultLacquerLevel(level, {}, vehicleDependentData)
  expect([null, '3', 6].map(convert)).toEqual([null, 3, 4])
})

test('the way to enter a lacquer position is known by its value', () => {
  const byTime = { time: 2, price: null, manualWorkTime: 1 }
  // Choosing the time keeps the 2 hours and clears the price of 9, so the position never holds
  // both.
  expect(store('lacquerTimeType', 1, manual('x', 'L', { time: 2, price: 9, manualWorkTime: 6 }))).toMatchObject(byTime)
  const flat = store('lacquerTimeType', 6, manual('x', 'L', { time: 2, price: 300 }))
  expect(flat).toMatchObject({ time: null, price: 300, manualWorkTime: 6 })
  // A flat price without an amount isn't kept as a kind: manualWorkTime falls to 0 instead of 6.
  expect(store('lacquerTimeType', 6, manual('x', 'L', { time: 2 })).manualWorkTime).toBe(0)
  // A form that asks for the time alone leaves a flat amount as it is.
  expect(store('lacquerTime', null, { ...flat })).toEqual(flat)
})

test.each([
  ['P', 'RP', { inputSPD: 7, inputLP: 7 }, 'finishOverhaul,surface,scratchLength'],
  ['P', 'SN', {}, 'finishReplace'],
  ['I', 'R', { inputSDI: 7, inputL: 7 }, 'surface,scratchLength'],
  ['E', 'R', { inputSDE: 7, inputL: 7 }, 'surface,scratchLength'],
  ['E', 'S', {}, ''],
])('the method cz keeps the measures of part type %s on level %s in %o', (czType, piezasOP, measures, inputs) => {
  choose('cz')
  const pos = graphical(1, 'L', { piezasOP })
  expect(commonFieldData.getVisibleFieldsForCz(contextOf('lacquerLevelCz', pos)).join()).toBe(inputs)
  store('lacquerSurfaceCz', 7, pos, { czType })
  store('lacquerScratchLengthCz', 7, pos, { czType })
  // Measures that don't apply are written as null and not left out, hence the filter on the value.
  const kept = Object.entries(pos).filter(([name, value]) => name.startsWith('input') && value !== null)
  expect(Object.fromEntries(kept)).toEqual(measures)
})

// A level counts once the part has a type for the method and a level is chosen. Level 0 of
// cesvimap is the manual entry, so it leaves the work to be entered by hand. A method outside the
// Spanish ones answers false even without a part.
test.each<[LacquerMethod, SelectablePart | null, Partial<RepairPosition>, boolean]>([
  ['cz', { czType: 'P' }, { piezasOP: 'SI' }, false],
  ['cz', { czType: 'P' }, {}, true],
  ['cz', {}, { piezasOP: 'SI' }, true],
  ['cesvimap', { cesviType: 'R' }, { lacquerLevel: 2 }, false],
  ['cesvimap', { cesviType: 'R' }, { lacquerLevel: 0 }, true],
  ['cesvimap', null, { lacquerLevel: 2 }, true],
  ['fullyManual', { czType: 'P' }, { piezasOP: 'SI' }, true],
  ['euro', null, {}, false],
])('%s for %o with %o is entered by hand: %s', (method, part, members, isManual) => {
  choose(method)
  expect(commonFieldData.isManualLacquerSpain(lacquering(part, members))).toBe(isManual)
})

test.each([
  ['G', 'CC,CP,TC,TP,2C'],
  ['X', 'CC,TC'],
])('plastics of group %s can have the finishes %s', (cesviPlastic, finishes) => {
  // The descriptor may give undefined where valuesOf expects null for a missing list.
  const entries = commonFieldData.lacquerFinishCesvi.getEntries!(lacquering({ cesviType: 'P', cesviPlastic }))
  expect(valuesOf(entries ?? null)).toBe(finishes)
})

test('a flat price of another method is seen as material, and goes when time and material are entered', () => {
  choose('fullyManual')
  // A function, because store changes the position it is given; each case needs an untouched flat
  // price to start from.
  const flat = () => graphical(1, 'L', { manualWorkTime: 6, price: 300, flatRate: true })
  const shown = contextOf('lacquerLevel', flat())
  const [time, material] = [shown.getFieldValue('lacquerTimeSpain'), shown.getFieldValue('lacquerMaterialSpain')]
  // The price of 300 is seen in the material field, and the time reads 0 although none is stored.
  expect([time, material]).toEqual([0, 300])
  // The time goes in first, then the material. The second step is the one that clears the price
  // and its flat mark.
  const enter = (hours: number, amount: number) =>
    store('lacquerMaterialSpain', amount, store('lacquerTimeSpain', hours, flat()))
  const entered = { manualWorkTime: 1, price: null, flatRate: false }
  // A time of 0 is an entry like any other, so manualWorkTime becomes 1 and not 0.
  expect(enter(0, 300)).toMatchObject({ ...entered, time: 0, lacquerMaterial: 300 })
  expect(enter(2, 40)).toMatchObject({ ...entered, time: 2, lacquerMaterial: 40 })
})

// One member, lacquerMaterial, holds both an amount and an area, and isPaintedArea tells which.
// The mark must stay with the number when the method changes, otherwise 120 of money would be read
// as an area of 120.
test('an amount typed for the material is no painted area after a change of method, nor the other way round', () => {
  const name = (field: 'lacquerMaterial' | 'lacquerSurface', pos: RepairPosition) =>
    commonFieldData[field].getLabel!(contextOf(field, pos))?.toString().split('.').at(-1)
  choose('euro')
  const pos = store('lacquerMaterial', 120, graphical(1, 'L'))
  choose('manufacturer')
  expect(name('lacquerSurface', pos)).toBe('repairWageLacquerMaterialTitle')
  // The label says what a new number is, until the field has been emptied.
  expect(store('lacquerSurface', 90, pos)).toMatchObject({ lacquerMaterial: 90, isPaintedArea: false })
  // Emptying the field ends the old meaning, so the next number takes the one of the current
  // method: 30 is an area.
  store('lacquerSurface', 30, store('lacquerSurface', null, pos))
  expect(pos).toMatchObject({ lacquerMaterial: 30, isPaintedArea: true })
  choose('euro')
  expect(name('lacquerMaterial', pos)).toBe('lacquerPaintArea')
})

test.each([
  ['apart', { calculationType: 0, materialMode: 0 }, true, 50],
  ['in the wage', { calculationType: 1, materialMode: 0 }, false, 80],
  ['as a share of the wage', { calculationType: 0, materialMode: 1 }, false, 80],
])('the paint material of a part is asked for where it counts: %s', (_, EuroLacquerFactor, isAsked, stored) => {
  choose('euro')
  Object.assign(activityRelatedData, { EuroLacquerFactor })
  const pos = graphical(1, 'L', { lacquerMaterial: 80 })
  // In a table the input is disabled and not hidden, so the check needs a context that says it is
  // in one.
  const inTable = { ...contextOf('lacquerMaterial', pos), isInTable: true }
  expect(commonFieldData.lacquerMaterial.checkDisabled!(inTable)).toBe(!isAsked)
  // Where the rates already yield the material, the submitted 50 is ignored and the earlier 80
  // stays for the day the rates change back.
  expect(store('lacquerMaterial', 50, pos).lacquerMaterial).toBe(stored)
})

test('the manual table, which asks for the paint material, gets an amount also by the manufacturers’ method', () => {
  choose('manufacturer')
  expect(store('lacquerMaterial', 50, manual('Sill', 'L'))).toMatchObject({ lacquerMaterial: 50, isPaintedArea: false })
})
