/*
 * Checks how a maintenance plan is written to the stored positions and read back from them. The
 * helper save builds a new PlanChoice from what is stored, lets the test edit it and writes it
 * with savePositions, so successive calls act like successive visits to the tab. Most cases start
 * with begin, which saves the large plan with two pieces of work checked, and then compare the
 * short texts that stored makes of the positions.
 */
import { beforeEach, expect, test } from 'vitest'
import { addDialogData } from '../../model/addDialogData.ts'
import type { MaintenancePlan } from '../../model/maintenancePlan.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { graphical, loadPositions } from '../../testing/positions.ts'
import { PlanChoice } from './choice.ts'
import { savePositions } from './saving.ts'

/**
 * The oil has the same number and code as the work gearOil below. This one process is thus both
 * material and work, and is stored as two positions.
 */
const oil = { dvn: 99032, rc: 'A', desc: 'Gear oil', stnr: 1, amount: 2, price: 16 }
const washer = { dvn: 777, rc: 'E', desc: 'Washer', stnr: 2, amount: 1, price: 1 }
const gearOil = { type: 'R', dvn: 99032, rc: 'A', desc: 'Change gear oil', materials: [oil, washer] }
const wipers = { type: 'Z', dvn: 88, rc: 'P', desc: 'Check wipers' }
const pads = { type: 'R', dvn: 55, rc: 'E', desc: 'Replace pads' }
const large: MaintenancePlan = { dvn: 900, rc: 'A', desc: 'Large', activities: [gearOil, wipers, pads] }
/**
 * Has the number of the large plan and differs by its code alone, so a comparison by number would
 * take the two for the same plan.
 */
const small: MaintenancePlan = { dvn: 900, rc: 'B', desc: 'Small', activities: [] }
const plans = [large, small]

/** Gives whether positions were migrated. */
function save(edit: (choice: PlanChoice) => void): boolean {
  const choice = new PlanChoice(plans)
  edit(choice)
  return savePositions(choice, { nextInspectionMileage: 30_000 }, String)
}
/**
 * Writes a position as type/location, number and code: 6/2 777E is the washer as material of the
 * plan, and 3/- 99032A is an ordinary position without a location. Sorting makes the order of
 * storage irrelevant.
 */
const stored = (): string[] =>
  positionsData.currentPositions
    .map(({ type, location, processNumber, repairCode }) => `${type}/${location ?? '-'} ${processNumber}${repairCode}`)
    .toSorted()

function begin(...positions: RepairPosition[]): void {
  loadPositions(...positions)
  save((choice) => {
    choice.selectPlan(large)
    for (const activity of [gearOil, wipers]) choice.check(activity, true)
  })
}

// Makes 99032 known as an additional repair process. That decides which type the oil gets when it
// leaves the plan, and under which name.
beforeEach(() => {
  addDialogData.additionalRepairProcesses = [{ dvn: 99032, rc: 'A', desc: 'Gear oil, changed' }]
})

test('a plan takes over the ordinary positions of its optional work, and is shown again as it was saved', () => {
  // The work with pads is not checked by begin. It ends up in the plan because an ordinary
  // position 55E exists when the plan is selected.
  begin(graphical(55, 'E'))
  expect(stored()).toEqual(['6/1 900A', '6/2 777E', '6/2 99032A', '6/3 55E', '6/3 99032A', '6/4 88P'])
  expect(positionsData.maintenancePlanPositions).toEqual(['99032A', '777E', '88P', '55E'])
  const { plan, selectedPositions, allMaterials, planModified } = new PlanChoice(plans)
  expect([plan, selectedPositions.size, planModified]).toEqual([large, 3, false])
  expect(allMaterials).toMatchObject([{ selected: true, amount: 2, price: 16 }, { selected: true }])
})

// With another plan or none, the oil becomes the ordinary 3/- 99032A. Its work then finds this
// twin and is removed, the wipers go because of their location, and the washer goes because 777 is
// neither a process nor a known part. Work that was unchecked leaves nothing behind, so there the
// result is false.
test.each<[string, (choice: PlanChoice) => void, string[], boolean]>([
  ['unchecking work', (choice) => choice.check(gearOil, false), ['6/1 900A', '6/4 88P'], false],
  [
    'unchecking a material',
    (choice) => void (choice.allMaterials[1]!.selected = false),
    ['6/1 900A', '6/2 99032A', '6/3 99032A', '6/4 88P'],
    false,
  ],
  ['another plan of the same number', (choice) => choice.selectPlan(small), ['3/- 99032A', '6/1 900B'], true],
  ['no plan', (choice) => choice.selectPlan(undefined), ['3/- 99032A'], true],
])('%s', (_name, edit, positions, hasMigrated) => {
  begin()
  expect([save(edit), stored()]).toEqual([hasMigrated, positions])
})

test('an unticked material stays unticked whatever else is checked, until its own work is checked again', () => {
  loadPositions()
  const choice = new PlanChoice(plans)
  // Gives the price of a ticked material and false for an unticked one.
  const ticked = () => choice.allMaterials.map(({ selected, price }) => selected && price)
  choice.selectPlan(large)
  choice.check(gearOil, true)
  choice.allMaterials[0]!.selected = false
  choice.check(wipers, true)
  choice.check(pads, true)
  expect(ticked()).toEqual([false, 1])
  choice.allMaterials[1]!.selected = false
  choice.check(gearOil, false)
  choice.check(gearOil, true)
  expect(ticked()).toEqual([16, 1])
})

test('what was entered for the work of a part outlasts the plan, also where the work comes with its material', () => {
  // Shares the key 55E with the work it belongs to, so both compete for the one ordinary position.
  const padSet = { dvn: 55, rc: 'E', desc: 'Pads', amount: 1, price: 79 } as const
  const plan = { ...large, activities: [{ ...pads, materials: [padSet] }] }
  loadPositions({ ...graphical(55, 'E'), price: 61, manualWorkTime: 1, time: 3 })
  const edit = (change: (choice: PlanChoice) => void): void => {
    const choice = new PlanChoice([plan])
    change(choice)
    savePositions(choice, {}, String)
  }
  // Left out of the plan it stays as it is, and is not taken in by the next save.
  edit((choice) => {
    choice.selectPlan(plan)
    choice.check(choice.plan!.activities[0]!, false)
  })
  // Saving without an edit shows that the ordinary position is not taken in merely because the
  // plan is read again.
  edit(() => {})
  expect(stored()).toEqual(['1/- 55E', '6/1 900A'])

  edit((choice) => choice.check(choice.plan!.activities[0]!, true))
  // The material is written first and takes over the ordinary position with its price of 61. The
  // work becomes a new position and copies the working time from there.
  expect(positionsData.currentPositions).toMatchObject([
    { location: 2, price: 61 },
    { location: 1 },
    { location: 3, manualWorkTime: 1, time: 3 },
  ])
})

test('a quantity of 0 stays, and none gives way to no proposal', () => {
  begin()
  // The first row gets 0 and the second null. The washer's plan proposes 1, which must not come
  // back when the choice is read again.
  save(({ allMaterials }) => allMaterials.forEach((row, index) => (row.amount = [0, null][index])))
  expect(new PlanChoice(plans).allMaterials.map(({ amount }) => amount ?? null)).toEqual([0, null])
})

test('of work that leaves the plan, the position with amount and price stays', () => {
  begin()
  save((choice) => choice.selectPlan(undefined))
  // The name comes from the catalogue of additional processes, not from the plan, which calls it
  // Gear oil.
  expect(positionsData.currentPositions).toMatchObject([{ amount: 2, price: 16, processName: 'Gear oil, changed' }])
})

test('work that a plan lists twice is charged once, however often it is saved', () => {
  const plan = { ...large, activities: [pads, { ...pads, footnote: 'In dusty countries' }] }
  loadPositions()
  // The second pass starts from the positions that the first one stored, so a repeat that arises
  // on reading them would show as well.
  for (let time = 0; time < 2; time++) {
    const choice = new PlanChoice([plan])
    choice.selectPlan(plan)
    choice.check(pads, true)
    savePositions(choice, {}, String)
  }
  expect(stored()).toEqual(['6/1 900A', '6/3 55E'])
})
