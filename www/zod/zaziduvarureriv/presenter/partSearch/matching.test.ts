/*
 * Pins down the text rules of the part search: how names are folded, how typed words match, what
 * is left of a part with hidden sides, and which names count within a group. The first three are
 * tables with one case per row. The last test follows one part from its listed names to the search
 * that finds it.
 */
import { expect, test } from 'vitest'
import type { PartOccurrence, SelectablePart } from '../../model/records.ts'
import { findInGroup, foldText, namesInGroup, removeHiddenParts, wordFilter } from './matching.ts'

// ß becomes SS by upper-casing alone, while the capital ẞ stays as it is and needs the
// replacement.
test.each([
  ['Tür Übergang', 'TUER UEBERGANG'],
  ['ää öß ẞ', 'AEAE OESS SS'],
])('"%s" is folded', (text, folded) => expect(foldText(text)).toBe(folded))

// Neither the dot nor the exclamation mark has a special meaning. The phrase "left door" fails
// because its words stand apart in the text.
test.each([
  ['LEFT door', true],
  ['door right', false],
  ['"door (front)" left', true],
  ['"left door"', false],
  ['do.r', false],
  ['!wing', false],
])('the words %s', (words, isHit) => expect(wordFilter(words)('Door (front) left')).toBe(isHit))

const pair = { dvnLeft: 1, dvnRight: 2, desc: 'Left @ Right' }
// toMatchObject ignores fields that are not named, so the hide flags may remain. A flag for a side
// without a number hides nothing. The frozen part makes any write to the stored data throw.
test.each<[SelectablePart, SelectablePart[]]>([
  [{ ...pair, hideLeft: true, hideRight: true }, []],
  [{ dvnLeft: 1, dvnRight: 0, hideLeft: true }, []],
  [{ dvnRight: 2, hideRight: true }, []],
  [{ dvnLeft: 1, hideRight: true }, [{ dvnLeft: 1 }]],
  [{ ...pair, hideLeft: true }, [{ dvnLeft: null, dvnRight: 2, desc: 'Right' }]],
  [{ ...pair, hideRight: true }, [{ dvnLeft: 1, dvnRight: null, desc: 'Left' }]],
  [{ ...pair, desc: 'Flap', hideLeft: true }, [{ dvnLeft: null, desc: 'Flap' }]],
])('hidden sides of %o', (part, shown) => expect(removeHiddenParts([Object.freeze(part)])).toMatchObject(shown))

test('a part is listed and found by what its row shows in this group', () => {
  const seen = (group: number, desc: string, side: PartOccurrence['side']) => ({ group, desc, side }) as PartOccurrence
  // Strip occurs twice in group 5 and is listed once, by its first occurrence, after Cover. Rail
  // belongs to group 6, and Moulding gives way to the names in the group, so neither finds the
  // part.
  const occ = [seen(5, 'Strip', 'L'), seen(6, 'Rail', 'B'), seen(5, 'Cover', 'R'), seen(5, 'Strip', 'R')]
  const part = { dvnLeft: 4711, desc: 'Moulding', partNo: 'A 12', occ }
  expect(namesInGroup(part, 5)).toMatchObject([occ[2], occ[0]])
  const found = ['strip 4711 "a 12"', 'rail', 'moulding'].map((text) => findInGroup([part], 5, text).length)
  expect(found).toEqual([1, 0, 0])
})
