/*
 * Checks that the unsaved changes of a calculation survive being turned into a record and
 * replayed. The tests load a contract, change it through the controller, take the record as JSON,
 * load a contract again and compare what the replay leaves in the store. Changed positions and
 * overwritten Italian rows both go through this round trip, the positions also on a contract that
 * was refreshed in between.
 */
import { beforeEach, expect, test } from 'vitest'
import { graphical, loadPositions, manual, openCalculation } from '../../testing/positions.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { ModificationsRecord } from '../../model/records.ts'
import { positionsController } from '../positionsController.ts'

const { getSaveData, hasModifications, restoreSavedData, removeFromItaliaOverwrite } = positionsController
beforeEach(() => void openCalculation())

/**
 * Loading gives these the server keys 100, 101 and 102 and the internal ids 0, 1 and 2; the
 * expectations below count on both.
 */
const contract = () => [graphical(1234, 'E'), graphical(55, 'E'), manual('Clean', 'N')]
/**
 * Going through JSON cuts the record off from the store's own lists, which the next load or change
 * would otherwise alter under the test.
 */
const stored = () => JSON.parse(JSON.stringify(getSaveData())) as ModificationsRecord
/** Numbers and times differ from load to load. */
const withoutTraces = ({ modified, added, ...rest }: ModificationsRecord) => ({
  ...rest,
  modified: modified.map((position) => ({ ...position, modTs: 0 })),
  added: added.map((position) => ({ ...position, internalId: 0 })),
})

/**
 * Makes one change of each kind: a price on key 100, the removal of key 101, and new work "I" on
 * the very part 55 whose "E" was just removed.
 */
function edit(): ModificationsRecord {
  const copy = positionsController.getPositionForModification(0)!
  copy.price = 9
  positionsController.modifyPosition(copy)
  positionsController.removePosition(1)
  positionsController.addPosition(graphical(55, 'I'))
  return stored()
}

test('nothing changed, nothing to send', () => {
  loadPositions(...contract())
  expect(hasModifications()).toBe(false)
  expect(Object.values(getSaveData()).flat()).toEqual([])
})

test('a record replayed on the same contract gives the same record', () => {
  loadPositions(...contract())
  const record = edit()
  expect(record).toMatchObject({ removed: [101], modified: [{ lnr: 100, price: 9 }], added: [{ repairCode: 'I' }] })
  loadPositions(...contract())
  // Replays a clone, so that the record used for the comparison cannot have been altered by the
  // replay itself.
  restoreSavedData(structuredClone(record))
  expect(withoutTraces(stored())).toEqual(withoutTraces(record))
})

test('a record replayed on a refreshed contract changes its own positions and doubles none', () => {
  loadPositions(...contract())
  const record = edit()
  // Other numbers, one position gone, and the added one has reached the server already.
  loadPositions(graphical(7, 'E', { lnr: 200 }), graphical(55, 'I', { lnr: 201 }), graphical(1234, 'E', { lnr: 100 }))
  // Key 101 is no longer loaded and 0 is no key, so both are passed over and nothing counts as
  // removed. The added "I" of part 55 meets key 201 and becomes a modification of it.
  restoreSavedData({ ...record, removed: [101, 0] })
  expect(stored()).toMatchObject({ removed: [], modified: [{ lnr: 100, price: 9 }, { lnr: 201 }], added: [] })
  expect(positionsData.currentPositions).toHaveLength(3)
  // The changed position itself is gone: it comes back as a new one.
  loadPositions(graphical(7, 'E', { lnr: 200 }))
  // Key 100 is not there any more, so its change ends in addPosition, which must not carry the old
  // key along.
  restoreSavedData(record)
  expect(stored().added).toEqual([
    expect.not.objectContaining({ lnr: 100 }),
    expect.objectContaining({ repairCode: 'I' }),
  ])
})

const { STATE_MODIFIED, STATE_ORIGINAL, STATE_REMOVED } = positionsData
test.each([
  ['L', { timeVE: 1 }, STATE_REMOVED],
  ['A', { timeSR: 1, timeLA: 2 }, STATE_MODIFIED],
  ['E', { timeSR: 1, timeME: 2, partPrice: 5 }, STATE_REMOVED],
  ['R', { timeSR: 1 }, STATE_MODIFIED],
  ['*', { timeSR: 1 }, STATE_REMOVED],
])('removing the code %s with the overwritten values %j', (code, values, state) => {
  positionsData.initializeData({ italiaOverwrites: [{ lnr: 1, processNumber: 55, ...values }] })
  // The number 0 does not name the row of part 55, so its state must stay as loaded; only the
  // second call may change it.
  removeFromItaliaOverwrite(0, null, code, true)
  expect(positionsData.italiaOverwrites![0]!.internalState).toBe(STATE_ORIGINAL)
  removeFromItaliaOverwrite(55, null, code, true)
  expect(positionsData.italiaOverwrites![0]!.internalState).toBe(state)
})

test('overwritten rows are sent by what happened to them, and replayed', () => {
  // Built anew for each load, because the store marks states and clears times on the row objects
  // themselves.
  const rows = () => ({
    allPositions: [graphical(55, 'L', { lnr: 9 })],
    italiaOverwrites: [
      { lnr: 1, processNumber: 55, timeVE: 1 },
      { lnr: 2, processNumber: 1234, timeSR: 1, timeVE: 1 },
      { lnr: 3, description: 'Clean', timeSR: 1 },
    ],
  })
  positionsData.initializeData(rows())
  positionsController.removePosition(0)
  // Only timeVE goes; timeSR remains, so row 2 is modified and not removed. Row 3 is never touched
  // and must not turn up in the record.
  removeFromItaliaOverwrite(1234, null, 'L')
  positionsData.italiaOverwrites!.push({ description: 'New', internalState: positionsData.STATE_NEW })
  const record = stored()
  expect(record).toMatchObject({
    italiaOverwritesRemoved: [1],
    italiaOverwritesModified: [{ lnr: 2, timeVE: null }],
    italiaOverwritesAdded: [{ description: 'New' }],
  })
  positionsData.initializeData(rows())
  restoreSavedData(structuredClone(record))
  // No traces have to be taken out here: the record holds keys and rows, but no changed or added
  // positions with time stamps or internal ids.
  expect(stored()).toEqual(record)
})
