/*
 * Runs ticked result rows through the position model and the server's calculation, and checks that
 * the positions and amounts change as the rows promised. The helper tick looks up the box of a
 * row, files the row under the list that the box names and applies it at once, which changes
 * positionsData. A contract built afterwards from the current positions shows the effect. The
 * earlier tests take their rows from a server preview, the later ones use handmade rows and look
 * at the resulting positions. Positions are module state, so each test loads its own before it
 * ticks.
 */
import { beforeEach, expect, test } from 'vitest'
import { calculate } from '../../../../../server/calculation/calculate.ts'
import { previewOf } from '../../../../../server/calculation/preview.ts'
import { contractWith } from '../../../../../server/calculation/testing/testContract.ts'
import type { ResultRow, SelectionKind } from '../../../calcResult/model/records.ts'
import { blockAt } from '../../../calcResult/util/calcResultHelper/blocks.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { graphical, loadPositions, manual, openCalculation } from '../../testing/positions.ts'
import { boxesOf } from './boxes.ts'
import { hasTicks, setTick } from './pending.ts'
import { applyTicks } from './saving.ts'

beforeEach(() => {
  openCalculation()
  activityRelatedData.initializeData({ CalculationFactor: { selectedLacquerMethod: 2 } })
})

function tick(id: string, kind: SelectionKind, rows: ResultRow[]): void {
  // Each box is paired with its row, because the pending list stores the row object itself.
  const boxes = rows.flatMap((row) => boxesOf(kind, row).map((box) => ({ ...box, row })))
  // The first box whose id starts with the given text wins. If there is none, the destructuring
  // throws, so a row that is wrongly not offered fails the test here.
  const { list, row } = boxes.find((box) => box.id.startsWith(id))!
  setTick(list, row, true)
  applyTicks()
}

const hours = (time: number, more?: object) => ({ manualWorkTime: 1, time, ...more })
const repair = graphical(5010, 'I', hours(1))
/**
 * A function, because the positions have to be read again after each tick.
 */
const contract = () => contractWith(positionsData.currentPositions)

const blocks = {
  work: 'Work.Common.Hours',
  ext: 'PossibleExtension',
  riskWork: 'RiskExtension.Work',
  riskParts: 'RiskExtension.Parts',
}

// The last column is the expected change in hours. Replacing 4090 brings 9.5 hours, but an
// existing repair of 1 hour is dropped, which leaves 8.5. In the same way the extension of 5010
// brings 2.6 hours and drops 1, which leaves 1.6. Risk work of 2 hours is added in full to a
// repair or a replacement. A row that is left out gives a negative number.
test.each<[string, keyof typeof blocks, RepairPosition[], number]>([
  ['selWork5010R', 'riskWork', [repair, graphical(5010, 'R', hours(2))], 2],
  ['selWork5010R', 'riskWork', [graphical(5010, 'E', { manualWorkTime: 5 }), graphical(5010, 'R', hours(2))], 2],
  ['selPart4090', 'riskParts', [graphical(4090, 'R', { withPart: true })], 9.5],
  ['selPart4090', 'riskParts', [graphical(4090, 'I', hours(1)), graphical(4090, 'R', { withPart: true })], 9.5 - 1],
  ['selExt5010', 'ext', [graphical(5010, 'I', hours(1, { extensionTime: 0.5 }))], 0.5],
  ['selExt5010', 'ext', [repair, graphical(5010, 'E', { isExtensionPos: true })], 2.6 - 1],
  ['selExt5010', 'ext', [graphical(5010, '/', hours(1)), graphical(5010, 'E', { isExtensionPos: true })], 2.6 - 1],
  ['selExtSeal', 'ext', [manual('Seal', 'I', hours(3, { isExtensionPos: true }))], 3],
  ['deselwork8080A', 'work', [graphical(8010, 'E')], -0.4],
  ['selwork2060E', 'work', [graphical(2060, 'E')], 0.3],
])('%s changes what the server calculates, and is not offered again', (id, kind, positions, moreHours) => {
  // Asks for a new preview on each call, so the check after the tick sees the new state. The empty
  // list covers a block that has vanished because its last row was taken.
  const rows = () => blockAt(previewOf(contract()).common!, blocks[kind].split('.'))?.listData ?? []
  loadPositions(...positions)
  const before = calculate(contract())
  tick(id, kind, rows())
  const after = calculate(contract())
  expect(after.hours - before.hours).toBeCloseTo(moreHours)
  // Only the direction of the price is compared: 0.4 hours less must also lower the net total.
  expect(Math.sign(after.net - before.net)).toBe(Math.sign(moreHours))
  // The ticked row may still be listed, but must not offer the same box again.
  expect(
    rows()
      .flatMap((row) => boxesOf(kind, row))
      .filter((box) => box.id.startsWith(id)),
  ).toEqual([])
  expect(hasTicks()).toBe(false)
})

const flatWage = { manualWorkTime: 2, workFlatRate: 100, extensionPrice: 50 }

// Both positions carry an extension price of 50, so the row has to say '50,00' and the net total
// has to rise by 50.00. The comma comes from the preview's text, the point from toFixed.
test.each([
  ['a new part at the price of the catalogue', graphical(5010, 'E', flatWage)],
  ['a typed repair', manual('Seal', 'I', flatWage)],
])('the extension of a flat wage raises the total of %s by what its row says', (_name, position) => {
  loadPositions(position)
  // Taken before the tick, since the total of the old state cannot be had from the positions
  // afterwards.
  const before = previewOf(contract())
  const rows = blockAt(before.common!, [blocks.ext])!.listData!
  tick('selExt', 'ext', rows)
  expect([rows[0]!.total, (calculate(contract()).net - before.stickyTotalNet).toFixed(2)]).toEqual(['50,00', '50.00'])
})

// The totals can be checked against each other. 919,20 less 2 × 100 for the parts leaves 719,20 of
// labor, so the part in the first case costs 268,00. With a flat rate of 100 that makes 368,00. A
// price of 90 together with the mark 6 leaves no labor at all.
test.each<[Partial<RepairPosition>, string]>([
  [{}, '987,20'],
  [{ price: 100, amount: 2 }, '919,20'],
  [hours(3), '640,00'],
  [{ manualWorkTime: 2, workFlatRate: 100 }, '368,00'],
  [{ manualWorkTime: 6, price: 90 }, '90,00'],
])('a risk part with %j costs as much when it is replaced after all', (entered, total) => {
  loadPositions(graphical(5230, 'R', { withPart: true, crossSeries: true, ...entered }))
  const rows = blockAt(previewOf(contract()).common!, blocks.riskParts.split('.'))!.listData!
  expect(rows[0]!.total).toBe(total)
  tick('selPart', 'riskParts', rows)
  const { parts, labor } = calculate(contract())
  // The sum is written with a comma to match the text of the row.
  expect((parts + labor).toFixed(2).replace('.', ',')).toBe(total)
})

test('a repaired risk part that is replaced after all is painted as a new one', () => {
  const paint = { lacquerLevel: 2, parentProcessNumber: 4090, parentRepairCode: 'I' }
  // The paint hangs below the repair 'I', which the tick removes. It has to survive that, move to
  // the replacement and get the level of a new part.
  loadPositions(graphical(4090, 'I', hours(1)), graphical(4090, 'R', { withPart: true }), graphical(4090, 'L', paint))
  tick('selPart', 'riskParts', blockAt(previewOf(contract()).common!, blocks.riskParts.split('.'))!.listData!)
  // Sorting by code makes the order predictable. The list has to match in length too, so the
  // repair and the risk position must both be gone. The replacement starts out flagged as an
  // extension, because the repair still exists when it is added, and must have lost the flag at
  // the end.
  expect(positionsData.currentPositions.toSorted((a, b) => a.repairCode!.localeCompare(b.repairCode!))).toMatchObject([
    { repairCode: 'E', isExtensionPos: false },
    { repairCode: 'L', lacquerLevel: 4 },
  ])
})

/**
 * The process number is a text here, while the expected positions hold the number 55, so these
 * rows also test the conversion.
 */
const row = (code: string, more?: ResultRow): ResultRow => ({
  processNoInternal: '55',
  repairCodeInternal: code,
  description: 'Lamp',
  ...more,
})
/**
 * Has no process number of its own, which sends it down the path that identifies a row by its
 * parent and text number.
 */
const clip: ResultRow = { parentProcessNo: '1234', descId: '9', description: 'Clip', partNo: 'C1' }

// Type 4 is expected wherever a row is left out, type 1 where one is taken over. The codes do not
// always follow the row: an extension with code 'E' is left out as 'R', and an optional 'I' is
// added as 'E'.
test.each<[string, SelectionKind, ResultRow, Partial<RepairPosition>]>([
  ['deselparts55E', 'parts', row('E', { combiType: 'parts' }), { type: 4, processNumber: 55, removedCombi: 1 }],
  ['deselparts1234E9', 'parts', clip, { type: 4, parentProcessNumber: 1234, processNameTextNumber: 9 }],
  ['desellacquer55L', 'lacquer', row('L'), { type: 4, processNumber: 55, repairCode: 'L' }],
  ['desellacquer51_01', 'lacquer', { jobNo: '51 01' }, { type: 4, workPositionNumber: '51 01', repairCode: 'L' }],
  ['selExt55', 'ext', row('A', { descId: '8' }), { type: 1, repairCode: 'A', processNameTextNumber: 8 }],
  ['deselExt55', 'ext', row('E'), { type: 4, processNumber: 55, repairCode: 'R' }],
  ['deselPart55', 'riskParts', row('R'), { type: 4, processNumber: 55, repairCode: 'R' }],
  ['selwork55I', 'work', row('I', { optional: 1 }), { type: 1, processNumber: 55, repairCode: 'E' }],
])('%s adds a position', (id, kind, ticked, added) => {
  loadPositions(graphical(1234, 'E'))
  tick(id, kind, [ticked])
  // The list must hold exactly this one position, so the loaded 1234 is not among the new ones.
  expect(positionsData.newPositions).toMatchObject([added])
})

// The group and polygon come from the risk position. As the group must hold one entry only, the
// risk position has to leave it.
test('a risk part that is taken over stays in its drawing', () => {
  loadPositions(graphical(4090, 'R', { constructionGroupKey: 7, polygon: 3 }))
  tick('selPart4090', 'riskParts', [row('R', { processNoInternal: 4090 })])
  expect(positionsData.positionsByGroup[7]).toMatchObject([{ repairCode: 'E', polygon: 3 }])
})

test('a row that is left out twice makes one position', () => {
  loadPositions()
  // The second tick still finds its box, so it is the applier's check for an existing removal that
  // prevents the duplicate. Two different rows leave two positions.
  for (const ticked of [row('E'), clip, row('E'), clip]) tick('desel', 'parts', [ticked])
  expect(positionsData.newPositions).toHaveLength(2)
})

// Each case hits another reason for offering nothing. The typed painting is stored as 'Sill' and
// shown as 'SILL', so the lookup by description must not depend on case. Hail damage blocks the
// painting row although its position has the code 'I'.
test.each<[string, SelectionKind, ResultRow, RepairPosition[]]>([
  ['the user’s own part', 'parts', row('E'), [graphical(55, 'E')]],
  ['an option of a part that is not replaced', 'parts', { ...clip, optional: 1 }, []],
  ['the painting of hail damage', 'lacquer', row('L'), [graphical(55, 'I', { type: 7 })]],
  ['typed painting', 'lacquer', { jobNo: '51', description: 'SILL' }, [manual('Sill', 'M')]],
  ['a risk part that is replaced', 'riskParts', row('R'), [graphical(55, 'E')]],
  ['risk work without other work', 'riskWork', row('R', { timeHours: '1' }), [graphical(55, 'R', hours(1))]],
  ['risk work without a time', 'riskWork', row('R'), [graphical(55, 'R'), graphical(55, 'E')]],
  ['an extension of no known position', 'ext', { desc: 'Seal' }, []],
])('%s has no box', (_name, kind, shown, positions) => {
  loadPositions(...positions)
  expect(boxesOf(kind, shown)).toEqual([])
})
