/*
 * Checks which tables a position is routed to, how its hail cells read, which of its fields may be
 * changed, and that its picture is at hand. The routing and hail cases load one position, have the
 * working rows built anew and look at the first row; the others ask the rules or the renderer
 * directly. All of them work on shared objects such as configurationData and damageScope, and some
 * change them, so a calculation is opened before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { inputTypes } from '../../enum/inputTypes.ts'
import { graphical, loadPositions, manual, openCalculation } from '../../testing/positions.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { damageListIcons } from '../../util/damageListIcons.ts'
import { damageScope } from '../damageScope.ts'

// Vitest would run a function returned from here as a clean-up, so void drops whatever
// openCalculation returns.
beforeEach(() => void openCalculation())

/**
 * Gives the routing, not the tables themselves: 'pos' stands for both the material and the work
 * table. It is undefined when the position got no row. The rows stay in damageScope.positions,
 * where the hail tests below read them.
 */
function tablesOf(position: RepairPosition): string | undefined {
  loadPositions(position)
  damageScope.updateFilteredPositions()
  return damageScope.positions[0]?._table
}

const { ADDITIONAL, EXTERNAL, IFL, MAINTENANCE, HAIL_DAMAGE, REMOVED, PM_NOTALLOWED, OPEL_GOODWILL } = inputTypes
/**
 * Built like a graphical position with only the type replaced, so the cases differ from ordinary
 * ones in nothing else.
 */
const hail = (repairCode: string): RepairPosition => graphical(1234, repairCode, { type: HAIL_DAMAGE })

// Cases in pairs show what tips the balance. The manual part at price 5 with time 0 has no work
// and goes to 'mat'; a time of 0.1 is enough for 'pos'. The repair at price 5 counts as material,
// but with flatRate the price belongs to the work, which leaves 'wrk'. A work type of 50 takes the
// material away from a new part, even though it has a price.
test.each<[string, RepairPosition, string | undefined]>([
  ['a new part', graphical(1234, 'E'), 'pos'],
  ['work that only takes time', graphical(1234, 'E', { workType: 50, price: 5 }), 'wrk'],
  ['a repair', graphical(1234, 'I', { time: 1 }), 'wrk'],
  ['a repair at a price', graphical(1234, '/', { price: 5 }), 'pos'],
  ['a repair at a flat amount with material', graphical(1234, '/', { price: 5, flatRate: true }), 'wrk'],
  ['painting', graphical(1234, 'L'), 'lacquer'],
  ['a spot repair', graphical(1234, 'C'), 'spot'],
  ['risk work that takes time', graphical(1234, 'R', { withPart: false, time: 1 }), 'wrk'],
  ['risk work with a part and a time', graphical(1234, 'R', { time: 1 }), 'pos'],
  ['risk work with a part', graphical(1234, 'R', { withPart: true }), 'mat'],
  ['risk work without details', graphical(1234, 'R'), 'mat'],
  ['risk work without part and time', graphical(1234, 'R', { withPart: false }), 'wrk'],
  ['a manual part alone', manual('Bulb', 'E', { price: 5, time: 0 }), 'mat'],
  ['a manual part and its work', manual('Bulb', 'E', { price: 5, time: 0.1 }), 'pos'],
  ['manual work at a flat amount', manual('Washing', 'N', { price: 5, flatRate: true }), 'wrk'],
  ['additional work at a price', graphical(1234, 'E', { type: ADDITIONAL, price: 5 }), 'pos'],
  ['a part that another firm replaces', graphical(1234, 'E', { type: EXTERNAL, price: 5 }), 'wrk'],
  ['work from the catalogue', graphical(1234, 'N', { type: IFL }), 'wrk'],
  ['maintenance', graphical(1234, 'E', { type: MAINTENANCE, location: 1 }), 'wrk'],
  ['material for maintenance', graphical(1234, 'E', { type: MAINTENANCE, location: 2 }), 'mat'],
  ['a maintenance position of another role', graphical(1234, 'E', { type: MAINTENANCE, location: 4 }), undefined],
  ['dents', hail('I'), 'hail'],
  ['a new part because of hail', hail('E'), 'pos'],
  ['painting after hail', hail('L'), 'lacquer'],
  ['other work after hail', hail('M'), undefined],
  ['hail on nothing', { type: HAIL_DAMAGE, repairCode: 'I' }, undefined],
  ['what the calculation leaves out', graphical(1234, 'E', { type: REMOVED }), 'rem'],
  ['what the calculation refuses', graphical(1234, 'E', { type: PM_NOTALLOWED }), 'inv'],
  ['goodwill', graphical(1234, 'E', { type: OPEL_GOODWILL }), 'opelgoodwill'],
  ['what the calculation adds', graphical(1234, 'E', { type: inputTypes.AUTOMATIC }), undefined],
])('%s has its tables', (_, position, routing) => expect(tablesOf(position)).toBe(routing))

// Where both counts are given they differ, 5 and 7, so the result tells which one was taken:
// method 1 shows 7, method 2 shows 5. The 1200 is there for the separator of thousands, and the
// upper number 0 for the dash.
test.each<[string, Partial<RepairPosition>, string, string]>([
  ['D  ', { costComparision: 1, method: 2, dentsCount: 1200 }, 'Press out', '1.200'],
  ['D  ', { costComparision: 3, method: 1, dentsCount: 5, dents20Count: 7 }, 'Pull out, then paint', '7'],
  ['D  ', { costComparision: 3, method: 2, dentsCount: 5, dents20Count: 7 }, 'Press out, then paint', '5'],
  ['D  ', { costComparision: 3, method: 16, dentsCount: 5 }, 'Press out, then paint', '5'],
  ['D  ', { costComparision: 3, method: 15, dentsCount: 40 }, 'Repair and paint', '40/m²'],
  ['A', { costComparision: 1, method: 1, dentsCount: 5 }, 'Gentle repair', '5'],
  ['A', { costComparision: 3, method: 3, dentsCount: 5 }, 'Press out, then paint', '5'],
  ['CH', { costComparision: 1, method: 11, dentNumberLess: 12, dentNumberMore: 0 }, 'By size', '12 / -'],
])('in %s the dents of %o are told', (dataCountry, position, method, dents) => {
  // Country and method names are set first, so that they already hold while the row is built.
  vehicleDependentData.dataCountry = dataCountry
  configurationData.pressMethodsSwitzerland = { 11: 'By size' }
  tablesOf({ ...hail('I'), ...position })
  const [row] = damageScope.positions
  expect([row!.methodName, row!.dentsCountDisplay]).toEqual([method, dents])
})

// The table set below knows a single time, 1.5. A stored time of 1.5 gets no star, while 2 differs
// from it and gets one. The flat price of 300 is shown instead of the time, with a star although
// the time is the one from the table.
test.each<[Partial<RepairPosition>, RegExp]>([
  [{ method: 11, dentNumberLess: 8, worktime: 1.5 }, /^1,50 /],
  [{ method: 11, dentNumberLess: 8, worktime: 2 }, /^\* 2,00 /],
  [{ method: 12, dentsSize: 20, worktime: 2, manualWorkTime: 0 }, /^\* 2,00 /],
  [{ method: 11, dentNumberLess: 8, worktime: 1.5, blockWageFlatPrice: 300 }, /^\* 300,00 /],
])('the Swiss repair %o shows what is paid, with a star if it was typed', (position, text) => {
  vehicleDependentData.dataCountry = 'CH'
  configurationData.hailDamageWorkTimes = { B: { 25: { 10: 1.5 } } }
  tablesOf({ ...hail('I'), costComparision: 1, ...position })
  // The cell's own value is null, so the text has to come from the row. The purpose 'filter' asks
  // for the text that is searched.
  expect(damageScope.renderHailTimeRO(null as never, 'filter', damageScope.positions[0]!)).toMatch(text)
})

// The rules are asked about the position itself, so no tables are filled here. The expected names
// must stand in the order of the list of fields below, because filter keeps that order and toEqual
// compares it.
test.each<[string, RepairPosition, string[]]>([
  ['a new part', graphical(1234, 'E'), ['partNumber', 'price', 'workTime', 'workType', 'lacquerLevel']],
  ['a manual part', manual('Bulb', 'E'), ['amount', 'partNumber', 'price', 'workTime', 'workType', 'lacquerLevel']],
  ['painting', graphical(1234, 'L'), ['workTime', 'lacquerLevel', 'lacquerMaterial']],
  ['a spot repair', graphical(1234, 'C'), ['amount', 'spotCount']],
  ['risk work without a part', graphical(1234, 'R', { withPart: false }), ['workTime', 'workType']],
  ['material for maintenance', graphical(1234, 'E', { type: MAINTENANCE, location: 2 }), ['amount', 'price']],
  ['maintenance', graphical(1234, 'E', { type: MAINTENANCE, location: 1 }), []],
  ['additional work with a time', graphical(1234, 'N', { type: ADDITIONAL, time: 1 }), ['workTime', 'workType']],
  ['what the calculation refuses', graphical(1234, 'E', { type: PM_NOTALLOWED }), []],
])('of %s can be changed what belongs to it', (_, position, changeable) => {
  const fields = [
    'amount',
    'partNumber',
    'price',
    'workTime',
    'workType',
    'lacquerLevel',
    'lacquerMaterial',
    'spotCount',
  ]
  // A function rather than a list, so that the rules are asked again after readOnly has changed.
  const allowed = () => fields.filter((field) => damageScope.isEditAllowed(position, field))
  expect(allowed()).toEqual(changeable)
  configurationData.readOnly = true
  expect(allowed()).toEqual([])
})

test('all painting of another firm has one work number, which is changed elsewhere', () => {
  const allowed = (code: string) => damageScope.isEditAllowed(graphical(1234, code), 'workNumber')
  expect([allowed('L'), allowed('E')]).toEqual([true, true])
  // The same two positions are asked before and after, so only the new number can make the
  // difference: painting is locked, the new part is not.
  configurationData.lacquerExtWorkNumber = '77'
  expect([allowed('L'), allowed('E')]).toEqual([false, true])
})

test('the picture of each kind of position is at hand without a connection', () => {
  // Each type is drawn as an ordinary position and as an extension. Those without a picture of
  // their own for extensions give the same name twice, which does no harm to the comparison.
  const rows = Object.values(inputTypes).flatMap((type) => [{ type }, { type, isExtensionPos: true }])
  const drawn = rows.map((row) => String(damageScope.renderInputType(row.type as never, 'display', row as never)))
  const names = drawn.flatMap((cell) => /img\/(.*)\.svg/.exec(cell)?.[1] ?? [])
  // An empty list would pass the next check whatever the icons are, for instance if the pattern no
  // longer fitted the markup.
  expect(names).not.toEqual([])
  // Looks in one direction only: each drawn picture must be listed, but the list may hold others
  // too.
  expect(damageListIcons).toEqual(expect.arrayContaining(names))
})
