/*
 * Checks the position store through its public object: the filling, the sort order, the lookups
 * and the free names for manual lines. Both stores are reset before each test, since they are
 * shared by the whole module; a test then fills them with positions built by `part` and `line`.
 * Results are mostly compared as `internalId`s, which are the places in the argument list of
 * `fill`, so inserting or moving a position there shifts the expected numbers.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { inputTypes } from '../enum/inputTypes.ts'
import { positionsData } from './positionsData.ts'
import type { RepairPosition } from './records.ts'
import { selectablePartsData } from './selectablePartsData.ts'

const { GRAPHICAL, MANUAL, ADDITIONAL, MAINTENANCE, HAIL_DAMAGE, ITALIA_POST_CALC, EXTERNAL, OPEL_GOODWILL } =
  inputTypes

const part = (processNumber: number, repairCode: string, more: Partial<RepairPosition> = {}): RepairPosition => ({
  type: GRAPHICAL,
  processNumber,
  repairCode,
  ...more,
})
/**
 * The process number stays absent here rather than 0, because the sort order and the duplicate
 * check tell the two apart.
 */
const line = (processName: string, repairCode: string, more: Partial<RepairPosition> = {}): RepairPosition => ({
  type: MANUAL,
  processName,
  repairCode,
  ...more,
})
const fill = (...allPositions: RepairPosition[]) => positionsData.initializeData({ allPositions })
const ids = (positions: readonly RepairPosition[] | undefined) => positions?.map(({ internalId }) => internalId)

beforeEach(() => {
  positionsData.resetToDefaults()
  selectablePartsData.resetToDefaults()
})

describe('filling', () => {
  test('every position is numbered and found under its part, code, group and kind', () => {
    // Must come before the filling, which looks up the group of a part while it indexes. Part 5
    // has no group key of its own and so lands in 8, the first of its groups.
    selectablePartsData.addParts([{ dvnLeft: 5, constGrps: [8, 9] }])
    fill(
      part(5, 'E'),
      part(3, 'I', { constructionGroupKey: 12 }),
      part(4, 'I', { type: HAIL_DAMAGE, constructionGroupKey: 12, costComparision: 1, method: 2 }),
      line('Door', 'E'),
      part(5, 'I', { type: OPEL_GOODWILL, processName: 'Action' }),
      part(5, 'E', { internalState: positionsData.STATE_MODIFIED }),
    )
    expect(ids(positionsData.currentPositions)).toEqual([0, 1, 2, 3, 4, 5])
    expect(positionsData.allPositions[5]!.internalState).toBe(positionsData.STATE_ORIGINAL)
    // Positions 0 and 5 both stand at part 5 with code E. The index keeps the later one, while the
    // lists by group and by kind keep both.
    expect(positionsData.getPositionByDvnAndRc('5', 'E')).toBe(positionsData.allPositions[5])
    expect(positionsData.getManPositionByDescAndRc('DOOR', 'E')).toBe(positionsData.allPositions[3])
    expect(ids(positionsData.positionsByGroup[8])).toEqual([0, 4, 5])
    expect(ids(positionsData.positionsByGroup[12])).toEqual([1, 2])
    expect(ids(positionsData.positionsByGroup[0])).toEqual([2])
    expect(ids(positionsData.positionsByInputType[HAIL_DAMAGE])).toEqual([2])
    // Hail positions are listed among the graphical ones too, and sorting by part gives 3, 4, 5,
    // 5. The two positions of part 5 compare as equal and keep their order.
    expect(ids(positionsData.positionsByInputType[GRAPHICAL])).toEqual([1, 2, 0, 5])
    expect(ids(positionsData.goodwillPositionsByProcessNumber[5])).toEqual([4])
    expect(positionsData).toMatchObject({ pressMethod: 2, pressPositions: [{ internalId: 2 }] })
  })

  test('a second filling forgets the first and its changes', () => {
    fill(part(4, 'I', { type: HAIL_DAMAGE, costComparision: 1 }))
    // Stands for a change made after the filling, which the next filling has to drop.
    positionsData.newPositions.push(part(1, 'E'))
    positionsData.initializeData({ allPositions: [], italiaOverwrites: [{ lnr: 7, internalState: 3 }] })
    expect(positionsData).toMatchObject({ newPositions: [], pressPositions: [], currentPositions: [] })
    expect(positionsData.getPositionByDvnAndRc(4, 'I')).toBeNull()
    expect(positionsData.italiaOverwrites).toEqual([{ lnr: 7, internalId: 0, internalState: 0 }])
  })
})

// Part number 0 counts as present here, so index 5 leads. An empty code follows a filled one (4
// before 3), and the line without a description compares as an empty text, ahead of both doors.
test('positions of parts come first by part and code, then lines by description', () => {
  const positions = [
    line('Roof', 'E'),
    line('Door', 'L'),
    line('Door', 'E'),
    part(5, ''),
    part(5, 'E'),
    part(0, 'E'),
    { type: MANUAL },
  ]
  const sorted = positions.toSorted(positionsData.comparePositions)
  expect(sorted.map((position) => positions.indexOf(position))).toEqual([5, 4, 3, 6, 2, 1, 0])
  expect(positionsData.comparePositions(part(5, ''), { type: GRAPHICAL, processNumber: 5 })).toBe(0)
})

describe('finding', () => {
  beforeEach(() =>
    fill(
      part(1, 'E', { type: EXTERNAL }),
      part(2, 'E', { type: ADDITIONAL }),
      part(3, 'E', { type: HAIL_DAMAGE }),
      line('Door', 'E'),
      part(4, 'X', { type: MAINTENANCE, processName: 'Oil' }),
      part(2, 'I', { type: OPEL_GOODWILL, processName: 'Paint' }),
      part(9, 'N', { type: ITALIA_POST_CALC, partNumber: 'A' }),
      part(8, 'N', { type: ITALIA_POST_CALC, partNumber: 'A' }),
    ),
  )

  // Graphical and external positions share the index by part and code, so a search for one finds
  // the other. Maintenance has no such index: its list is searched, and without a part number only
  // positions that have none themselves can match, which is why "oil" fails and part 4 succeeds.
  test('a place may be taken by another kind; only the exact kind exists', () => {
    expect(positionsData.findPosition(GRAPHICAL, 1, null, 'E')).toMatchObject({ type: EXTERNAL })
    expect(positionsData.findPosition(EXTERNAL, null, 'door', 'E')).toMatchObject({ type: MANUAL })
    expect(positionsData.findPosition(MAINTENANCE, null, 'oil', 'X')).toBeNull()
    expect(positionsData.findPosition(MAINTENANCE, 4, null, 'X')).toMatchObject({ internalId: 4 })
    expect(positionsData.doesPositionExist(GRAPHICAL, 1, null, 'E')).toBe(false)
    expect(positionsData.doesPositionExist(EXTERNAL, 1, null, 'E', true)).toBe(true)
    expect(positionsData.doesPositionExist(MANUAL, 0, 'DOOR', 'E')).toBe(true)
  })

  // The last column is the expected `internalId`. Goodwill actions are matched by part and name,
  // so code Z still finds the stored I; maintenance positions match by part or by name, whatever
  // the code.
  test.each([
    ['a part and code', part(1, 'E'), 0],
    ['a description and code', line('DOOR', 'E'), 3],
    ['another code of the line', line('Door', 'L'), undefined],
    ['a goodwill action', part(2, 'Z', { type: OPEL_GOODWILL, processName: 'PAINT' }), 5],
    ['another action of the part', part(2, 'I', { type: OPEL_GOODWILL, processName: 'Wax' }), undefined],
    ['a maintenance position of the part, whatever its code', part(4, 'R', { type: MAINTENANCE }), 4],
    ['a maintenance position by description', line('OIL', 'R', { type: MAINTENANCE }), 4],
  ])('the stored counterpart of %s', (_, position, internalId) => {
    expect(positionsData.getExistingPosition(position)?.internalId).toBe(internalId)
  })

  test('common positions of a part', () => {
    // The method can be called detached, since the lookups read the store directly and not through
    // `this`. Part 1 is external and part 3 is hail, so neither counts as common under E.
    const has = positionsData.doesCommonPositionExist
    expect([has(1, 'E'), has(2, 'E'), has(3, 'E'), has(3, 'hail'), has(2, 'hail')]).toEqual([
      false,
      true,
      false,
      true,
      false,
    ])
    expect([has(2, 'goodwill'), has(1, 'goodwill')]).toEqual([true, false])
    // The index holds the same object as `allPositions`, so a changed state takes effect without a
    // new filling.
    positionsData.allPositions[1]!.internalState = positionsData.STATE_REMOVED
    expect(has(2, 'E')).toBe(false)
  })

  test('duplicates are other positions at the same place', () => {
    const [stored] = positionsData.allPositions
    expect(positionsData.checkForDuplicate(stored!)).toBe(false)
    expect(positionsData.checkForDuplicate(part(1, 'E'))).toBe(true)
    // A process number of 0 is still a number to this check, so it looks under part 0 and never
    // compares the description with the stored door.
    expect(positionsData.checkForDuplicate(part(0, 'E', { processName: 'Door' }))).toBe(false)
    expect(positionsData.checkForDuplicate(line('door', 'E', { internalId: 7 }))).toBe(true)
  })

  test('lists of parts, each once', () => {
    // Part 2 has an ordinary and a goodwill position but appears once. Parts 4, 8 and 9 are
    // missing because maintenance and Italian positions are not indexed by part.
    expect(positionsData.getSelectedProcessNumbers()).toEqual([1, 2, 3])
    expect(positionsData.getHailProcessNumbers()).toEqual([])
    expect(positionsData.getHailProcessNumbers(true)).toEqual([3])
    // Both positions have part number A. The list is sorted by part, 8 before 9, and the last
    // match is taken, although 9 was filled in first.
    expect(positionsData.getItaliaAddPosByPartNo('A')).toMatchObject({ processNumber: 9 })
  })
})

test('a description that is taken gets the next free number', () => {
  fill(line('DOOR', 'E'), line('Door (2)', 'E'), line('Roof(9)', 'E'), line('Wing', 'I', { type: HAIL_DAMAGE }))
  expect(positionsData.checkManualDescription('Door', 'E')).toBe('Door (3)')
  expect(positionsData.checkManualDescription('Door', 'I')).toBe('Door')
  expect(positionsData.checkManualDescription('Roof(9)', 'E')).toBe('Roof(10)')
  // With the hail flag the code passed in is ignored and the name is looked up under I, where Wing
  // is taken.
  expect(positionsData.checkManualDescription('Wing', 'E', true)).toBe('Wing (2)')
  // Above 2^53 an ordinary number cannot represent every integer: adding 1 to this one gives the
  // same value again, and the search for a free name would never end.
  fill(line('Sticker (10000000000000000)', 'E'))
  expect(positionsData.checkManualDescription('Sticker (10000000000000000)', 'E')).toBe('Sticker (10000000000000001)')
})
