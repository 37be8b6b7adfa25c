/*
 * Checks how a label text is cleaned and spread over the drawn lines, with a measure that makes
 * widths countable by hand.
 */
import { expect, test } from 'vitest'
import { formatText, splitIntoLines, type LabelLine } from './labelLines.ts'

/** Every letter is one wide. */
const measure = (text: string) => text.length
/**
 * Builds equal lines, by default with ample room and a drawn width of 5.
 */
const drawn = (count: number, line: Partial<LabelLine> = {}): LabelLine[] =>
  Array.from({ length: count }, () => ({ x: 0, width: 5, isTranslated: true, ...line }))

test.each([
  { text: 'one\ntwo\nthree', lines: drawn(3), result: ['one', 'two', 'three'] },
  { text: 'one\ntwo', lines: drawn(3), result: ['one', 'two', ''] },
  { text: 'one\ntwo\nthree', lines: drawn(2), result: ['one two', 'three'] },
  { text: 'Windscreenwasher', lines: drawn(2), result: ['Windscreenwasher', ''] },
  { text: 'left / right door lock', lines: drawn(2), result: ['left / right', 'door lock'] },
  // The room that the first drawn line had is used.
  { text: 'aa bb cc dd', lines: drawn(2, { width: 20 }), result: ['aa bb cc dd', ''] },
  { text: 'aa bb cc dd', lines: drawn(2, { width: 20, isTranslated: false }), result: ['aa bb cc', 'dd'] },
  // The edge of the drawing.
  { text: 'aa bb cc dd', lines: drawn(2, { width: 20, x: 96 }), result: ['aa bb', 'cc dd'] },
])('%j', ({ text, lines, result }) => {
  // The drawing ends at 100, so a line at x = 96 has room for 4: "aa" and "bb" fit, and "cc" moves
  // on.
  expect(splitIntoLines(text, lines, 100, measure)).toEqual(result)
})

test('stored line breaks become real ones', () => {
  // The doubled backslash makes this a stored backslash and n, not a line break.
  expect(formatText('  Holder \\n for the  lamp ')).toBe('Holder\nfor the lamp')
  expect(formatText(null)).toBeNull()
})
