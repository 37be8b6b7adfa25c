/*
 * Pins down how the tree text is read, how a search term is widened by synonyms, and which filter
 * an opening begins with.
 */
import { expect, test } from 'vitest'
import { firstFilter, matchesTerm, readTree, termFor } from './searchRules.ts'

test('underscores become blanks in texts, but not in the markers or in identifiers', () => {
  const file = { text: 'Front__door_NOT_INCLUDED', type: 'FILE', identifier: 'a_1' }
  expect(readTree(JSON.stringify({ children: [file] }))).toEqual([{ ...file, text: 'Front door NOT_INCLUDED' }])
  for (const none of [undefined, 'null', '{}']) expect(readTree(none)).toEqual([])
})

// Only the first term holding the input counts: `fender` takes `wing#fender`, so Bonnet is not
// found. `roof#` is in neither term, and its empty second word matches every text.
test.each([
  ['FENDER', 'Front wing', true],
  ['fender', 'Bonnet', false],
  ['bonn', 'Bonnet', true],
  ['win', 'Front wing', true],
  ['win', 'Windscreen', true],
  [' door ', 'Door', true],
  ['roof#', 'Bonnet', true],
])('the search for "%s" in "%s": %s', (typed, text, isFound) => {
  expect(matchesTerm(text, termFor(typed, ['wing#fender', 'fender#bonnet']))).toBe(isFound)
})

// Without a group even given parts yield `allVin`.
test.each([
  [{ constructionGroupId: 0, dvns: [1] }, null, 'allVin'],
  [{ constructionGroupId: 5, dvns: [1] }, 5, 'dvns'],
  [{ constructionGroupId: 5 }, 5, 'constructionGroup'],
  [{}, 5, 'allVin'],
])('%j with the group %s begins with the filter %s', (search, group, filter) => {
  expect(firstFilter(search, group)).toBe(filter)
})
