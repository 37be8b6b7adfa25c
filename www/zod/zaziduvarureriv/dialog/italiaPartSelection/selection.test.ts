/*
 * Plays short scripts of taps and typed times on a `Selection` and compares the outcome, written
 * as one line of text, with the expected one. A second table starts from stored positions instead,
 * and a last test from a part without times. The first two share the times of `door`, so the
 * expected numbers can be traced through `timesOf`, `matchLevel` and `marksOf`.
 */
import { expect, test } from 'vitest'
import type { RepairPosition, SelectablePart } from '../../model/records.ts'
import { timesOf, type Code } from './levels.ts'
import { Selection, shownCodes } from './selection.ts'

/**
 * Each list holds least, average and most for I, then for A, then for L; the last one holds
 * replacement, removal and painting. For I, 1 hour stands in cells 1 and 3, which tests that a
 * chosen cell is kept. For L, all nine cells are equal.
 */
const door: SelectablePart = {
  timesItaliaEasy: [0.5, 1, 1.2, 0.3, 0.4, 0.5, 1.2, 1.2, 1.2],
  timesItaliaMedium: [1, 1.5, 2, 0.6, 0.7, 0.8, 1.2, 1.2, 1.2],
  timesItaliaHard: [2.5, 3, 4, 0.9, 1, 1.1, 1.2, 1.2, 1.2],
  timesItaliaReplace: [2.2, 0.75, 1.25],
}

const signs = { selected: '=', outOfRange: '~', invalid: '!' }

/** For each chosen work: its time, its level, and the marked cells. */
const stateOf = ({ selected, entered, levels, marks }: Selection): string =>
  shownCodes
    .filter((code) => selected.has(code))
    .map((code) => {
      // Such as `~1 ~2` for a time between two cells: 110 lies between 100 in cell 1 and 120 in
      // cell 2 of I.
      const cells = Object.entries(marks[code] ?? {}).map(([cell, mark]) => signs[mark!] + cell)
      return [code, entered[code] ?? '-', levels[code] ?? '-', ...cells].join(' ')
    })
    .join(', ')

/**
 * `never` lets steps with different kinds of first argument share a record.
 */
const steps: Record<string, (selection: Selection, code: never, value: number) => void> = {
  toggle: (selection, code) => selection.toggle(code),
  title: (selection, code) => selection.tapTitle(code),
  cell: (selection, code, cell) => selection.tapCell(code, cell),
  type: (selection, code, time) => selection.type(code, time),
  clear: (selection, code) => selection.type(code, undefined),
  // A column belongs to no code, so its cell stands in the place of the code.
  column: (selection, cell) => selection.tapColumn(Number(cell)),
  replace: (selection) => selection.tapReplacement(),
}

/**
 * 2.2, 0.75 and 1.25 hours in hundredths, each in cell 9, the replacement.
 */
const replaced = 'E 220 E =9, A 75 E =9, L 125 E =9'

test.each([
  ['title I', 'A 70 - =4, I 150 - =4, L 120 - =4'],
  ['title A', 'A 70 2avg =4'],
  ['title I; title I', 'A 70 - =4, L 120 - =4'],
  ['cell I 8; toggle I; title I', 'A 70 - =4, I 150 2avg =4, L 120 - =4'],
  ['cell I 2; cell I 2', ''],
  ['cell I 0; type I 100', 'I 100 1avg =1'],
  ['cell I 3; type I 100', 'I 100 2min =3'],
  ['cell I 0; type I 110', 'I 110 * ~1 ~2'],
  ['cell I 0; type I 20', 'I 20 * ~0'],
  ['cell I 0; type I 401', 'I 401 * ~8'],
  ['cell I 0; type I 220', 'I 220 * ~5 ~6'],
  ['cell I 0; clear I', 'I - * ~0'],
  ['cell I 7; type I abc', 'I NaN 3avg =7'],
  ['toggle L; type L abc', 'L NaN - !4'],
  ['toggle L; type L 120', 'L 120 2avg =4'],
  ['toggle L; type L 90', 'L 90 * ~4'],
  ['toggle L; type L 125', 'L 125 E =9'],
  ['toggle E', replaced],
  ['title I; replace', replaced],
  ['title I; cell L 9', replaced],
  ['title I; toggle E', 'E 220 E =9, A 70 * ~9, L 120 * ~9'],
  ['replace; type A 80', 'E 220 E =9, A 80 * ~9, L 125 E =9'],
  ['replace; type E abc', 'E NaN E !9, A 75 E =9, L 125 E =9'],
  ['replace; toggle A', ''],
  ['replace; cell I 9', ''],
  ['replace; cell L 9', 'E 220 E =9, A 75 E =9'],
  ['replace; type L 90; cell L 9', replaced],
  ['replace; type A 80; toggle I', 'A 80 * =5, I 150 - =4, L 125 E =9'],
  ['replace; cell A 0', 'A 30 1min =0, L 125 E =9'],
  ['replace; column 8', 'A 110 3max =8, I 400 3max =8, L 120 3max =8'],
  ['column 8; column 8', 'A 110 3max =8, I 400 3max =8, L 120 3max =8'],
])('%s', (script, expected) => {
  const selection = new Selection(timesOf(door))
  // A step reads as name, code and value; `abc` becomes not-a-number and so stands for an
  // unreadable time.
  for (const [name, code, value] of script.split('; ').map((step) => step.split(' ')))
    steps[name!]!(selection, code as never, Number(value))
  expect(stateOf(selection)).toBe(expected)
})

/**
 * Names a level but no time; the times expected from it are those of the replacement.
 */
const quick = { italiaWorkLevel: 'S' }

test.each<[string, Partial<Record<Code, Partial<RepairPosition>>>, string]>([
  ['from the quick selection', { E: quick, A: quick, L: quick }, replaced],
  ['a replacement alone', { E: {} }, replaced],
  ['a replacement whose removal is in its time', { E: {}, L: {} }, 'E - -, L 125 E =9'],
  ['a replacement without paint', { E: { italiaTime: 3 }, A: {} }, 'E 300 * ~9, A 75 E =9'],
  ['paint by the time of the catalogue', { I: { italiaTime: 1.5 }, L: {} }, 'I 150 2avg =4, L - -'],
  ['the time of a replacement', { A: { italiaTime: 0.75 } }, 'A 75 E =9'],
  ['a time that binary numbers miss', { A: { italiaTime: 1.1 } }, 'A 110 3max =8'],
  ['a time from the standard selection', { I: { manualWorkTime: 1, time: 3.5 } }, 'I 350 * ~7 ~8'],
  ['a flat wage from the standard selection', { I: { manualWorkTime: 2, workFlatRate: 200 } }, 'I - -'],
  ['a level from elsewhere', { I: { italiaTime: 1, italiaWorkLevel: '02avg' } }, 'I 100 02avg =1'],
])('stored positions: %s', (_, positions, expected) => {
  // In the cases below, 1.1 hours times 100 isn't exactly 110 in binary and matches cell 8 of A
  // only once rounded. The level `02avg` is none of `levelCodes`, so it is kept while the mark is
  // found by the time.
  const selection = new Selection(timesOf(door))
  selection.restore(positions as Partial<Record<Code, RepairPosition>>, true)
  expect(stateOf(selection)).toBe(expected)
})

// With no cells to compare, a typed time gets the level `*` and no mark.
test('a part without lists of times takes typed ones', () => {
  const selection = new Selection(timesOf({}))
  selection.toggle('I')
  selection.type('I', 150)
  expect(stateOf(selection)).toBe('A - -, I 150 *, L - -')
})
