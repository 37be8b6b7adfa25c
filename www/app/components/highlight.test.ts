/*
 * Checks where a text is cut; square brackets in the expected parts stand for the places found.
 */
import { expect, test } from 'vitest'
import { highlight } from './highlight.ts'

test.each([
  ['Anna Lang', 'an', ['[An]', 'na L', '[an]', 'g']],
  ['a+b (c)', '+b (', ['a', '[+b (]', 'c)']],
  ['<b>', 'x', ['<b>']],
  ['Anna', '', ['Anna']],
])('"%s" cut at "%s"', (text, search, parts) => {
  expect(highlight(text, search).map((part) => (part.isFound ? `[${part.text}]` : part.text))).toEqual(parts)
})
