/*
 * Checks the box rules on plain records, without a page. A case names the kind, the row and the
 * boxes it should get, each written as its id and the list it feeds, in the order in which they
 * are returned.
 */
import { expect, test } from 'vitest'
import type { ResultRow, SelectionKind } from '../../calcResult/model/records.ts'
import { boxesOf } from './boxes.ts'

/**
 * Process 1 is entered with `E`, 2 with `R`, 3 with `M` and 9 not at all, so the number alone
 * decides between otherwise equal rows.
 */
const input = { inputPositions: ['1E', '2R', '3M'], inputLacquerJobNos: ['77 1'], lacquerMethod: 'manufacturer' }
/**
 * Builds a row that has its own number and code; the cases written as bare objects are the rows
 * that lack them.
 */
const at = (dvn: number, code: string, more?: ResultRow): ResultRow => ({
  processNoInternal: dvn,
  repairCodeInternal: code,
  ...more,
})

test.each<[SelectionKind, ResultRow, string]>([
  ['parts', at(1, 'E'), ''],
  ['work', at(1, 'A'), 'deselwork1A posToRemove'],
  ['parts', at(9, 'E', { optional: 1 }), 'selparts9E optPosToAdd'],
  ['parts', at(1, 'E', { optional: 1, parentProcessNo: 1 }), ''],
  ['work', { optional: 1, parentProcessNo: 1, descId: 5 }, 'selwork1E5 optPosToAdd'],
  ['work', { optional: 1, parentProcessNo: 9, descId: 5 }, ''],
  ['parts', { parentProcessNo: 1, descId: 5 }, 'deselparts1E5 posToRemove'],
  ['work', { parentProcessNo: 1, descId: 5 }, ''],
  ['lacquer', at(1, 'L'), 'desellacquer1L lacquerPosToRemove'],
  ['lacquer', at(3, 'L'), ''],
  ['lacquer', { jobNo: '51 01' }, 'desellacquer51_01 lacquerPosToRemove'],
  ['lacquer', { jobNo: '77 1' }, ''],
  ['lacquer', { jobNo: 'Preparation' }, ''],
  ['ext', at(1, 'E'), 'selExt1 extPosToAdd'],
  ['ext', at(9, 'E'), 'selExt9 extPosToAdd, deselExt9 extPosToRemove'],
  ['ext', { desc: 'Seal' }, 'selExtSeal extPosToAdd'],
  ['riskParts', at(1, 'R'), ''],
  ['riskParts', at(2, 'R'), 'selPart2 partPosToAdd'],
  ['riskParts', at(9, 'R'), 'selPart9 partPosToAdd, deselPart9 posToRemove'],
  ['riskWork', at(9, 'R'), ''],
])('a row of %s, %o, gets "%s"', (kind, row, boxes) => {
  expect(
    boxesOf(kind, row, input)
      .map(({ id, list }) => `${id} ${list}`)
      .join(', '),
  ).toBe(boxes)
})

test('only the manufacturer’s method has preparation rows to leave out', () => {
  // The same job number gets a box in the table above, so the method alone makes the difference.
  expect(boxesOf('lacquer', { jobNo: '51 01' }, { ...input, lacquerMethod: '' })).toEqual([])
})
