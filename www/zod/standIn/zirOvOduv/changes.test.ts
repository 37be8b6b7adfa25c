/*
 * Work is marked on a made-up part through `setWork` and `setDent`, and the tests then read from
 * the positions' store which work and which paint level are left. In `openPart` a new part has
 * paint level 4 and a repaired one level 2, so the numbers expected below show which work the
 * paint has followed. The module under test remembers levels and withdrawn positions by DVN for as
 * long as it is loaded, so each test has to take its part from `openPart`. Settings such as
 * automatic paint are set after that call.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { inputTypes } from '../../zaziduvarureriv/enum/inputTypes.ts'
import { activityRelatedData } from '../../zaziduvarureriv/model/activityRelatedData.ts'
import { configurationData } from '../../zaziduvarureriv/model/configurationData.ts'
import { positionsData } from '../../zaziduvarureriv/model/positionsData.ts'
import type { RepairCode } from '../../zaziduvarureriv/model/records.ts'
import { selectablePartsData } from '../../zaziduvarureriv/model/selectablePartsData.ts'
import { graphical, loadPositions, openCalculation } from '../../zaziduvarureriv/testing/positions.ts'
import { setDent, setWork } from './changes.ts'
import { state, type Side } from './state.ts'

let lastDvn = 54

/** Each time another part: what was chosen for one is remembered as long as the page is open. */
function openPart(): Side {
  // The calculation is opened first, then the part and its group are put in by hand, because
  // `choose` takes the group's key from `state.group`. A second call replaces `partsByDvn` and the
  // group of the first.
  openCalculation()
  const dvn = ++lastDvn
  const part = { dvnLeft: dvn, desc: 'Wing', lacquerE: 4, lacquerI: 2 }
  selectablePartsData.partsByDvn = { [dvn]: part }
  state.group = { key: 10, parts: [part], positions: {} }
  return { part, dvn, name: 'Wing', codes: ['E', 'I', 'L', 'A'], isRight: false, polygon: '1' }
}

// The last two columns belong together: each code is marked in turn, and the number at the same
// place is the level after it. In the first row level 1 gives way to 4 for the new part, returns
// as 1 with the repair and becomes 4 again.
test.each<[string, number, RepairCode[], number[]]>([
  ['that the user has chosen for a repair returns with it', 1, ['E', 'I', 'E'], [4, 1, 4]],
  ['of a repair follows the work', 2, ['E', 'I', 'E'], [4, 2, 4]],
  ['that the user has chosen stays while the part is an old one', 3, ['A', 'I'], [3, 3]],
])('a new part is painted as one, by either method; a level %s', (_, level, codes, levels) => {
  // The paint can be stored under either code, and the levels have to come out the same.
  for (const method of ['L', 'M']) {
    const side = openPart()
    loadPositions(graphical(side.dvn, 'I', { time: 1 }), graphical(side.dvn, method, { lacquerLevel: level }))
    const paint = codes.map((code) => {
      setWork(side, code, true)
      return positionsData.getPositionByDvnAndRc(side.dvn, method)?.lacquerLevel
    })
    expect(paint).toEqual(levels)
  }
})

test('paint that comes with the work by itself, as the user has chosen, follows other work and goes with it', () => {
  const side = openPart()
  configurationData.lacquerAutomatics = true
  // Each row holds the code, whether it is wanted, and all that should be left afterwards, with
  // the paint level behind its code. Level 4 turns to 2 with the repair, and the last row leaves
  // nothing.
  const changes: [RepairCode, boolean, string[]][] = [
    ['E', true, ['E', 'L4']],
    ['I', true, ['I', 'L2']],
    ['E', true, ['E', 'L4']],
    ['E', false, []],
  ]
  for (const [code, isWanted, work] of changes) {
    setWork(side, code, isWanted)
    const left = positionsData.currentPositions.map((own) => `${own.repairCode}${own.lacquerLevel ?? ''}`)
    // The order in the store is of no concern here, so it is sorted away.
    expect(left.toSorted()).toEqual(work)
  }
})

test.each<[string, 'whole' | 'cap', 'whole' | 'cap']>([
  ['after', 'whole', 'cap'],
  ['before', 'cap', 'whole'],
])(
  'a part that comes with a new one, as the cap of a mirror does, is painted as new, also when marked %s that',
  (_, ...order) => {
    const cap = openPart()
    const whole = openPart()
    whole.part.includedDvns = [cap.dvn]
    // Opening the second part has replaced the list that held the first, so both are entered
    // again. Without the cap in it, its paint could not be fitted when the whole is marked.
    selectablePartsData.partsByDvn = { [cap.dvn]: cap.part!, [whole.dvn]: whole.part! }
    const paint = () => positionsData.getPositionByDvnAndRc(cap.dvn, 'L')?.lacquerLevel
    for (const marked of order) {
      if (marked === 'whole') setWork(whole, 'E', true)
      else setWork(cap, 'L', true)
    }
    expect(paint()).toBe(4)
    // The cap's paint was marked on its own and so outlasts the whole. It only falls back from 4
    // to 1, the level without a new part.
    setWork(whole, 'E', false)
    expect(paint()).toBe(1)
  },
)

test('a measured dent is painted as any other repair, unless the user has taken the paint out', () => {
  const side = openPart()
  configurationData.lacquerAutomatics = true
  // `setDent` reads the typed numbers through this global, for which plain `Number` is enough
  // here.
  vi.stubGlobal('zavInstance', { parseNumber: Number })
  const measure = (workTime: string): string => {
    setDent(side, { side: side.dvn, bulgeArea: '4', dFactor: '1', workTime })
    // Paint that was taken out stays in the store as a position of type `REMOVED`, which must not
    // count as marked work.
    const marked = positionsData.currentPositions.filter(({ type }) => type === inputTypes.GRAPHICAL)
    return marked.map(({ repairCode }) => repairCode).join('')
  }
  expect(measure('2')).toBe('IL')
  setWork(side, 'L', false)
  // The repair is already there at the second measurement, so `changeWork` returns before it comes
  // to adding paint. Only the time and the dent's values change.
  expect(measure('3')).toBe('I')
  vi.unstubAllGlobals()
})

test('paint that is taken out before its new part was sent does not come back from the calculation', () => {
  const side = openPart()
  configurationData.lacquerAutomatics = true
  setWork(side, 'E', true)
  setWork(side, 'L', false)
  // The removed entry keeps the paint from being added again, and `parentRepairCode` says with
  // which work it would have come.
  expect(positionsData.currentPositions).toMatchObject([
    { type: inputTypes.GRAPHICAL, repairCode: 'E' },
    { type: inputTypes.REMOVED, repairCode: 'L', parentRepairCode: 'E' },
  ])
  setWork(side, 'L', true)
  // Choosing the paint again has to replace the removed entry, not stand beside it: exactly two
  // positions are left.
  expect(positionsData.currentPositions.map(({ type }) => type)).toEqual([inputTypes.GRAPHICAL, inputTypes.GRAPHICAL])
})

// The part has paint but no work at first. The third column is the level while the work is ticked:
// level 1 rises to 2 for the repair and is 1 again once the tick is gone.
test.each<[RepairCode, number, number]>([
  ['I', 1, 2],
  ['I', 2, 2],
  ['E', 2, 4],
])('work %s that was ticked by mistake leaves paint of level %i as it was', (code, level, meanwhile) => {
  const side = openPart()
  loadPositions(graphical(side.dvn, 'L', { lacquerLevel: level }))
  const paint = [true, false].map((isWanted) => {
    setWork(side, code, isWanted)
    return positionsData.getPositionByDvnAndRc(side.dvn, 'L')?.lacquerLevel
  })
  expect(paint).toEqual([meanwhile, level])
})

test('paint that a repair did not need goes with it, and costs what it should when it is chosen for the new part', () => {
  const side = openPart()
  loadPositions(graphical(side.dvn, 'I', { time: 1 }), graphical(side.dvn, 'L', { lacquerLevel: 0 }))
  const paint = (['E', 'L'] as const).map((code) => {
    setWork(side, code, true)
    return positionsData.getPositionByDvnAndRc(side.dvn, 'L')?.lacquerLevel
  })
  // `undefined` means that no paint position was found after the change to a new part. The paint
  // chosen next starts at 4 and not at the former 0.
  expect(paint).toEqual([undefined, 4])
})

test('paint that was entered by hand by Cesvimap stays with the part that is replaced after all', () => {
  // The method is set in data that all tests share, so the reset is registered before the change
  // and also runs when an expectation fails.
  onTestFinished(() => activityRelatedData.resetToDefaults())
  const side = openPart()
  activityRelatedData.initializeData({ CalculationFactor: { selectedLacquerMethod: 4 } })
  loadPositions(graphical(side.dvn, 'I', { time: 1 }), graphical(side.dvn, 'L', { lacquerLevel: 0, time: 2 }))
  setWork(side, 'E', true)
  // Level 0 alone would let the paint go with the repair, as in the test before. Here the hours
  // that were entered have to keep it.
  expect(positionsData.getPositionByDvnAndRc(side.dvn, 'L')).toMatchObject({ time: 2 })
})

test('paint by the codes of Centro Zaragoza has no number, which would make it cheaper than in the newer part selection', () => {
  onTestFinished(() => activityRelatedData.resetToDefaults())
  const side = openPart()
  activityRelatedData.initializeData({ CalculationFactor: { selectedLacquerMethod: 3 } })
  const levels = (['L', 'E', 'I'] as const).map((code) => {
    setWork(side, code, true)
    return positionsData.getPositionByDvnAndRc(side.dvn, 'L')?.lacquerLevel
  })
  // `null` is a paint position without a level; a missing position would give `undefined` and fail
  // the test.
  expect(levels).toEqual([null, null, null])
})
