/*
 * Checks that a paired part's label names its side once, whether the description holds both names
 * or one.
 */
import { expect, test } from 'vitest'
import type { SelectablePart } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { sidedPartLabel } from './imageParts.ts'

test.each([
  ['Fog lamp left@Fog lamp right', 1070, '1070 Fog lamp left'],
  ['Fog lamp left@Fog lamp right', 1071, '1071 Fog lamp right'],
  ['Fog lamp', 1071, '1071 Fog lamp right'],
])('the pair "%s" names the side of %i once', (desc, dvn, label) => {
  // sidedPartLabel looks the part up here, so it must be stored first.
  selectablePartsData.partsByDvn[dvn] = { desc, dvnLeft: 1070, dvnRight: 1071 } as SelectablePart
  expect(sidedPartLabel(dvn)).toBe(label)
})
