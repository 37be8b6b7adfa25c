/*
 * Checks the store's operations on positions: adding, changing, removing and laying records from
 * dialogs over existing ones. Each test loads a small calculation, acts mostly through the
 * controller and then reads the store, whose indexes, save lists and reports to the coordinator
 * must agree. Changes go the way a dialog takes: fetch a copy by internal id, alter it, hand it
 * back. Loaded positions have internal ids from 0 in their order, and added ones follow on. The
 * later tests cover what a change carries along to insurers' times, Italian rows and the paint of
 * the same part.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { inputTypes } from '../../enum/inputTypes.ts'
import { graphical, loadPositions, manual, openCalculation, standIn } from '../../testing/positions.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { positionsController } from '../positionsController.ts'
import { asItCounts } from './italiaOverwrites.ts'

const { addPosition, getPositionForModification, handlePosition, modifyPosition, removePosition } = positionsController
/**
 * Renewed before each test, so that reports are counted from zero.
 */
let coordinator: ReturnType<typeof openCalculation>['coordinator']
beforeEach(() => ({ coordinator } = openCalculation()))

function change(internalId: number, values: Partial<RepairPosition>): void {
  // The id must be of a position that is still there; for any other the answer is null and the
  // assignment below throws.
  const copy = getPositionForModification(internalId)!
  Object.assign(copy, values)
  modifyPosition(copy)
}

/** Every place where the store lists a position, by what the views look under. */
function placesOf(internalId: number): string[] {
  // Entries of lists read as "group 10" or "type 1", those of the indexes as key and code run
  // together, as "1234E" or "WASHN". They are compared by internal id, since a change may put
  // another object in place of the old one.
  const places: string[] = []
  const lists = { group: positionsData.positionsByGroup, type: positionsData.positionsByInputType }
  for (const [name, map] of Object.entries(lists)) {
    for (const [key, list] of Object.entries(map)) {
      for (const position of list ?? []) if (position.internalId === internalId) places.push(`${name} ${key}`)
    }
  }
  for (const map of [positionsData.positionsByProcessNumber, positionsData.manPositionsByName]) {
    for (const [key, codes] of Object.entries(map)) {
      for (const [code, position] of Object.entries(codes!))
        if (position!.internalId === internalId) places.push(key + code)
    }
  }
  if (positionsData.pressPositions.some((position) => position.internalId === internalId)) places.push('press')
  // Sorted, so that the expected lists do not depend on the order of the maps.
  return places.sort()
}

test('a new position is listed in every group of its part, a changed one only where it was chosen', () => {
  addPosition(graphical(1234, 'E'))
  // Without a chosen group the part's own groups 10 and 20 both list it; once 20 is chosen, 10
  // must let go of it.
  expect(placesOf(0)).toEqual(['1234E', 'group 10', 'group 20', 'type 1'])
  change(0, { constructionGroupKey: 20 })
  expect(placesOf(0)).toEqual(['1234E', 'group 20', 'type 1'])
  // The changed position was never saved, so it must stay a new one, with the changed value in it.
  expect(positionsData.newPositions).toEqual([expect.objectContaining({ constructionGroupKey: 20 })])
})

// Each row gives a position, the change and the places afterwards. The key that changes is the one
// by which the indexes find the position, so the old entry has to go before the new one is made.
// In the last row the pressing work turns into replacement: "press" must be gone while the hail
// lists remain.
test.each<[string, RepairPosition, Partial<RepairPosition>, string[]]>([
  ['the part', graphical(1234, 'E'), { processNumber: 55 }, ['55E', 'group 10', 'type 1']],
  ['the code', graphical(55, 'E'), { repairCode: 'I' }, ['55I', 'group 10', 'type 1']],
  ['the description', manual('Clean', 'N'), { processName: 'Wash' }, ['WASHN', 'type 2']],
  ['the type', graphical(55, 'E'), { type: inputTypes.MAINTENANCE }, ['type 6']],
  [
    'pressing to replacing',
    graphical(55, 'I', { type: inputTypes.HAIL_DAMAGE, costComparision: 1, method: 3 }),
    { costComparision: 2 },
    ['55I', 'group 0', 'group 10', 'type 1', 'type 7'],
  ],
])('changing %s leaves nothing under the old one', (_, position, values, places) => {
  loadPositions(position)
  change(0, values)
  expect(placesOf(0)).toEqual(places)
  // No pressing position is left, so the method 3 must not linger either.
  expect(positionsData.pressMethod ?? null).toBeNull()
  removePosition(0)
  expect(placesOf(0)).toEqual([])
})

test('the lists for the next save follow what happened to a position since the load', () => {
  loadPositions(graphical(1234, 'E'), graphical(55, 'E'))
  const ids = (list: RepairPosition[]) => list.map(({ internalId }) => internalId)
  // The three lists come in the order new, modified, removed.
  const lists = () =>
    [positionsData.newPositions, positionsData.modifiedPositions, positionsData.removedPositions].map(ids)
  addPosition(graphical(55, 'L'))
  // Position 2 is new, so changing it does not make it a modified one; position 0 was loaded and
  // is listed once, however often it changes.
  change(2, { lacquerLevel: 2 })
  change(0, { price: 10 })
  change(0, { price: 20 })
  expect(lists()).toEqual([[2], [0], []])
  expect(positionsData.modifiedPositions[0]).toMatchObject({ price: 20, lnr: 100, modTs: expect.any(Number) })
  removePosition(2)
  removePosition(0)
  removePosition(1)
  // The new position vanishes, as the server never knew it. The loaded ones move to the removed
  // list, and 0 leaves the modified one.
  expect(lists()).toEqual([[], [], [0, 1]])
  expect(removePosition(1)).toBe(false)
  // Removed positions are marked and stay in allPositions; of the three, none is taken out.
  expect(positionsData.allPositions).toHaveLength(3)
})

test('each change is reported once, and not at all in a batch or when nothing changed', () => {
  loadPositions(graphical(1234, 'E'))
  addPosition(graphical(55, 'E'))
  change(0, { price: 5 })
  // One report for the addition and one for the change; loading the positions gives none.
  expect(coordinator.positionsModified.mock.calls).toEqual([[false], [false]])
  // The same price again, an id that does not exist and the two calls with true must all stay
  // silent.
  change(0, { price: 5 })
  removePosition(99)
  addPosition(graphical(55, 'L'), true)
  removePosition(0, true)
  expect(coordinator.positionsModified).toHaveBeenCalledTimes(2)
  // The removal of a whole group reports by itself, even though nothing is in group 77.
  positionsController.removeAllPositionsOfGroup(77)
  expect(coordinator.positionsModified).toHaveBeenCalledTimes(3)
})

test('a chosen position ends the suppression of automatic ones', () => {
  const suppression = { type: inputTypes.REMOVED }
  loadPositions(
    graphical(1234, 'E', suppression),
    graphical(0, 'N', { ...suppression, parentProcessNumber: 1234, parentRepairCode: 'E' }),
    graphical(1234, 'L', suppression),
  )
  addPosition(graphical(1234, 'E'))
  // The suppression of "E" goes, and with it that of the line depending on "E" of 1234. The one of
  // "L" (id 2) is about other work and stays beside the new position (id 3).
  expect(positionsData.currentPositions.map(({ internalId }) => internalId)).toEqual([2, 3])
})

test('a position hidden behind another one with the same part and code is found again', () => {
  loadPositions(graphical(55, 'E'))
  // Takes the same place in the index, 55 with "E". When it goes, the index must be filled again
  // from the positions that remain.
  addPosition(graphical(55, 'E', { type: inputTypes.EXTERNAL }))
  removePosition(1)
  expect(positionsData.getPositionByDvnAndRc(55, 'E')?.internalId).toBe(0)
})

test('a position never takes the key of another one to the server', () => {
  loadPositions(manual('Clean', 'N'))
  // The spread brings the key of the stored line along. If it were kept, the server would get a
  // new line under the key of an existing one.
  addPosition({ ...positionsData.allPositions[0]!, processName: 'Wash' })
  expect(positionsController.getSaveData().added).toEqual([expect.not.objectContaining({ lnr: expect.anything() })])
})

test('a copy made before a save answer still reaches its own position', () => {
  loadPositions(graphical(55, 'E'), graphical(1234, 'E'))
  addPosition(manual('Clean', 'N'))
  // The copies carry the internal ids 1 and 2, but after the next load the same positions have 0
  // and 1.
  const [stored, added] = [getPositionForModification(1)!, getPositionForModification(2)!]
  // The answer drops the first position and numbers the others anew.
  loadPositions(graphical(1234, 'E', { lnr: 101 }), manual('Clean', 'N', { lnr: 102 }))
  stored.price = 7
  // The name is changed before the copy is handed back and the copy has no server key, so neither
  // its present name nor its old id can lead to its position; what it was when copied must do so.
  added.processName = 'Wash'
  modifyPosition(stored)
  modifyPosition(added)
  expect(positionsData.allPositions).toEqual([
    expect.objectContaining({ lnr: 101, processNumber: 1234, price: 7 }),
    expect.objectContaining({ lnr: 102, processName: 'Wash' }),
  ])
})

test('a record from a dialog is added, laid over its match or taken away', () => {
  loadPositions(graphical(55, 'E', { price: 5, partNumber: 'A1' }))
  // The record says nothing that the stored position does not say already, so there is no change
  // to report.
  expect(handlePosition(graphical(55, 'E', { price: 5 }))).toBe(false)
  expect(handlePosition(graphical(55, 'E', { price: 6 }))).toBe(true)
  // The record is laid over the match: members it leaves out, such as the part number and the key,
  // survive.
  expect(positionsData.currentPositions).toEqual([expect.objectContaining({ price: 6, partNumber: 'A1', lnr: 100 })])
  const line = manual('Clean', 'N')
  expect(handlePosition(line)).toBe(true)
  // The store must have taken a copy; otherwise the caller's later change would slip in without
  // being noticed.
  line.price = 3
  expect(positionsData.newPositions[0]!.price).toBeUndefined()
  const { STATE_REMOVED } = positionsData
  // Manual lines are matched by description without regard to case. The second removal finds
  // nothing and says so.
  expect(handlePosition(manual('CLEAN', 'N', { internalState: STATE_REMOVED }))).toBe(true)
  expect(handlePosition(manual('Clean', 'N', { internalState: STATE_REMOVED }))).toBe(false)
})

test('a calculation that may only be viewed stays as it is, and the user is told once', async () => {
  const boxes = standIn('zod.util.dialogHelper', 'showMessage')
  loadPositions(graphical(55, 'E'))
  configurationData.readOnly = true
  // A deep copy, as changes to the positions themselves would otherwise show up on both sides of
  // the comparison.
  const before = structuredClone(positionsData.allPositions)
  addPosition(graphical(1234, 'E'))
  change(0, { price: 5 })
  removePosition(0)
  handlePosition(graphical(1234, 'I'))
  positionsController.removeAllPositionsOfGroup(10)
  positionsController.restoreSavedData({ removed: [100] })
  const parts = {}
  positionsController.activateTemporaryPosition(parts, 55, 'I')
  // The working copies can still be made, but taking them over is refused.
  expect(positionsController.handleTemporaryPartPositions(parts)).toBe(false)
  expect(positionsData.allPositions).toEqual(before)
  expect(positionsController.hasModifications()).toBe(false)
  expect(coordinator.positionsModified).not.toHaveBeenCalled()
  // The message appears with a delay and has to be waited for; the many refused calls above must
  // add up to one box.
  await vi.waitFor(() => expect(boxes.showMessage).toHaveBeenCalledTimes(1))
})

test('a missing position is reported as an internal error', () => {
  const alert = vi.fn()
  // The internal errors are shown by alert, which is replaced here so that the texts can be read
  // in their order.
  vi.stubGlobal('alert', alert)
  vi.spyOn(console, 'error').mockImplementation(() => {})
  loadPositions(graphical(55, 'E'))
  removePosition(0)
  expect([getPositionForModification(0), getPositionForModification(9)]).toEqual([null, null])
  // The object is a copy of the removed position, so handing it back must fail although its id is
  // known.
  modifyPosition({ ...positionsData.allPositions[0]!, price: 1 })
  expect(alert.mock.calls.flat()).toEqual([
    'Internal error! Position already removed.',
    'Internal error! Position does not exist.',
    'Internal error! Invalid object passed for modification.',
  ])
  vi.unstubAllGlobals()
})

// A time or flat rate typed for the part drops the insurers' 1.5, while a mere change of level
// without a typed time keeps it. An insurers' time that comes with the change wins even beside a
// typed one: 2.
test.each([
  [{ manualWorkTime: 1, time: 3 }, undefined],
  [{ manualWorkTime: 2, workFlatRate: 200 }, undefined],
  [{ manualWorkTime: 0, workLevel: 2 }, 1.5],
  [{ manualWorkTime: 1, time: 3, italiaTime: 2 }, 2],
])('after %j the insurers’ time of a part is %s', (values, italiaTime) => {
  loadPositions(graphical(201, 'I', { italiaTime: 1.5, italiaWorkLevel: '2avg' }))
  change(0, values)
  expect(positionsData.getPositionByDvnAndRc(201, 'I')!.italiaTime).toBe(italiaTime)
})

// The row's typed 5 gives way when the work time of the position is set in another way, but stays
// when the change has nothing to do with time.
test.each<[Partial<RepairPosition>, number | null]>([
  [{ manualWorkTime: 2, workFlatRate: 100 }, null],
  [{ manualWorkTime: 3 }, null],
  [{ repairType: 'plastic' }, 5],
])('after %j the time that was typed for the part in the Italian result is %s', (values, timeLA) => {
  loadPositions(graphical(201, 'I', { manualWorkTime: 1, time: 3 }))
  positionsData.italiaOverwrites = [{ processNumber: 201, timeLA: 5, internalState: 0 }]
  change(0, values)
  expect(positionsData.italiaOverwrites[0]!.timeLA).toBe(timeLA)
})

test('a painting time that was typed stays when the part gets another level of paint, in the Italian result as in its position', () => {
  const typed = { manualWorkTime: 1, time: 1.5 }
  loadPositions(
    graphical(201, 'L', { lacquerLevel: 4, italiaTime: 1.7 }),
    graphical(202, 'L', { lacquerLevel: 4, ...typed }),
  )
  positionsData.italiaOverwrites = [{ processNumber: 201, timeVE: 2.2, internalState: 0 }]
  // Both parts go from level 4 to 3 and lose the insurers' time. The 2.2 typed in the row of 201
  // and the 1.5 typed in the position of 202 have to outlast that.
  for (const index of [0, 1]) change(index, { lacquerLevel: 3, italiaTime: null })
  expect(positionsData.italiaOverwrites).toMatchObject([{ timeVE: 2.2 }])
  expect(positionsData.currentPositions[1]).toMatchObject(typed)
})

test('a time that was typed in the Italian result goes with its part to another trade', () => {
  loadPositions(graphical(201, 'E'), graphical(201, 'B'))
  positionsData.italiaOverwrites = [{ processNumber: 201, timeLA: 5, timeME: null, internalState: 0 }]
  const [typed] = positionsData.italiaOverwrites
  // The steps build on each other. Changing the coating "B" (id 1) leaves the row alone. Changing
  // "E" to work type 3 moves the 5 from timeLA to timeME, type 1 keeps it there, and type 2 brings
  // it back.
  for (const [id, workType, expected] of [
    // The coating of the part.
    [1, 1, [5, null]],
    [0, 3, [null, 5]],
    [0, 1, [null, 5]],
    [0, 2, [5, null]],
  ] as const) {
    change(id, { workType })
    expect([typed!.timeLA, typed!.timeME]).toEqual(expected)
  }
})

test('a coating that is the only work on its part has the time that was typed for the row', () => {
  loadPositions(graphical(201, 'B'))
  positionsData.italiaOverwrites = [{ processNumber: 201, timeLA: 5, timeME: null, internalState: 0 }]
  // With no other work on the part the coating stands for the row, so unlike in the test above it
  // counts with the 5 and takes it along when its work type changes.
  expect(asItCounts(positionsData.allPositions[0]!).italiaTime).toBe(5)
  change(0, { workType: 1 })
  expect(positionsData.italiaOverwrites).toMatchObject([{ timeLA: null, timeME: 5 }])
})

test.each(['L', 'M', 'C'])(
  'paint of the kind %s has the painting time of the Italian result, and takes it along; a coating has none of it',
  (code) => {
    loadPositions(graphical(201, 'I'), graphical(201, code), graphical(201, 'B'))
    positionsData.italiaOverwrites = [{ processNumber: 201, timeLA: 5, timeVE: 3, internalState: 0 }]
    const [typed] = positionsData.italiaOverwrites
    // The repair counts with timeLA, the paint with timeVE and the coating with neither, since the
    // repair already has the row's working time.
    expect(positionsData.allPositions.map((position) => asItCounts(position).italiaTime)).toEqual([5, 3, undefined])
    positionsController.removePosition(1)
    // Only the painting time leaves with the paint; the row keeps the 5 of the repair.
    expect([typed!.timeLA, typed!.timeVE]).toEqual([5, null])
  },
)

test('previous damage that ticked paint has from its part goes with the part, and one of its own stays', () => {
  // In the first case the paint has just the tick that its part has too, so it is cleared with the
  // part. In the second it has a percentage of its own, 30, which stays.
  for (const [own, left] of [
    [{ preDamage: true }, { preDamage: false, preDamagePercentage: null }],
    [{ preDamagePercentage: 30 }, { preDamagePercentage: 30 }],
  ] as const) {
    loadPositions(graphical(1234, 'E', { preDamage: true }), graphical(1234, 'L', { lacquerLevel: 4, ...own }))
    removePosition(0)
    expect(positionsData.currentPositions.map(({ repairCode }) => repairCode)).toEqual(['L'])
    // The defaults make an absent member equal to an empty one, as either is a proper result.
    const { preDamage = false, preDamagePercentage = null } = positionsData.currentPositions[0]!
    expect({ preDamage, preDamagePercentage }).toMatchObject(left)
  }
})

test.each([
  ['the surface, as that of the old part', [], 1],
  ['a new part where that has come with another one, as the cap of a mirror does', [55], 4],
])('without its own replacement, the paint of a part is for %s', (_, replaced, level) => {
  // Makes 1234 come along with 55, so that replacing 55 renews 1234 as well.
  selectablePartsData.partsByDvn[55]!.includedDvns = [1234]
  loadPositions(
    graphical(1234, 'E'),
    graphical(1234, 'L', { lacquerLevel: 4 }),
    ...replaced.map((dvn) => graphical(dvn, 'E')),
  )
  // Takes away the "E" of 1234 itself. The level falls from 4 to 1 unless the "E" of 55 still
  // brings a new part; then it stays at 4.
  removePosition(0)
  expect(positionsData.getPositionByDvnAndRc(1234, 'L')?.lacquerLevel).toBe(level)
})
