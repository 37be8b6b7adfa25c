/*
 * Saves work on contract 1 and calculates it, to see when paint is added by itself. Each test
 * begins with a new store in memory, while the calls of `mark` within a test build on each other.
 */
import { beforeEach, expect, test } from 'vitest'
import type { ModificationsRecord, RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { calculate } from '../calculation/calculate.ts'
import { door } from '../calculation/testing/testContract.ts'
import { Store } from '../store.ts'
import { createContract, findContract } from './contracts.ts'
import { saveWork, type SentWork } from './work.ts'

let store: Store
beforeEach(() => {
  store = new Store(':memory:')
  createContract(store, '1')
})

/** Marks the work, and unmarks that of the given codes. */
function mark(added: RepairPosition[], codes = '', more: SentWork = { lacquerAutomatics: true }) {
  const removed = findContract(store, '1').positions.filter(({ repairCode }) => codes.includes(repairCode!))
  const positionsData = {
    added,
    modified: [],
    removed: removed.map(({ lnr }) => lnr!),
    ...{ italiaOverwritesAdded: [], italiaOverwritesModified: [], italiaOverwritesRemoved: [] },
  } satisfies ModificationsRecord
  // `more` replaces the default as a whole, so `{}` leaves `lacquerAutomatics` out.
  return calculate(saveWork(store, '1', { ...more, positionsData }))
}

/** The new door costs 946.64 without paint; a repaired one has other paint. */
test('paint comes with new work as the part needs it, changes and goes with it', () => {
  // 946.64 + 319.76 = 1266.40.
  expect(mark([door('E')])).toMatchObject({ net: 1266.4, paint: 319.76 })
  const repaired = mark([door('I', { time: 1, manualWorkTime: 1 })], 'E')
  // The repaired door is still marked, so equal amounts show that paint entered by hand is not
  // counted on top of the automatic one.
  expect(repaired.paint).toBe(mark([door('L', { lacquerLevel: 2 })]).paint)
  expect(mark([], 'IL').net).toBe(0)
})

test.each<[string, RepairPosition[], SentWork?]>([
  ['a user who has not chosen it', [door('E')], {}],
  ['a spot repair', [door('E'), door('C')]],
  ['paint that was taken out', [door('E'), door('L', { type: 4 })]],
  ['a part that comes in its colour', [door('E', { processNumber: 5060 })]],
  ['a part that only may have to be replaced', [door('E', { isExtensionPos: true })]],
])('no paint comes with %s', (_, added, more) => {
  // A row without a third entry passes `undefined`, for which `mark` uses its default; only the
  // first row does without the automatic paint.
  expect(mark(added, '', more).lines.filter(({ position }) => position.type === 5)).toEqual([])
})

test('who takes the paint away from a part wants none, and others who open the contract change nothing', () => {
  mark([door('E'), door('L')])
  // The price without paint: the automatic one does not step in for what was removed.
  expect(mark([], 'L').net).toBe(946.64)
  mark([door('E', { processNumber: 5011 })])
  // Work saved without the choice leaves the total at the paint of one new part.
  expect(mark([door('A', { processNumber: 5190 })], '', {}).paint).toBe(319.76)
})
