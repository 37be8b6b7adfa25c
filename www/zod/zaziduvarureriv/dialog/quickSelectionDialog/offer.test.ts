/*
 * Checks when the quick selection may open, which codes and rows it offers, and when the paint
 * method rules an entry out. The cases set the edition, the vehicle type and the part data
 * straight in the shared model objects that offer.ts reads. The setup before each test therefore
 * has to restore them, and it also provides part 55, which some tests change.
 */
import { beforeEach, expect, test } from 'vitest'
import { vehicleTypes } from '../../enum/vehicleTypes.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { GraphicEntry } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { openCalculation } from '../../testing/positions.ts'
import { firstCode, isQuickSelectionPossible, offeredCodes, rowsOf, whyUnavailable } from './offer.ts'

const lamp: GraphicEntry = { dvn: 55, desc: 'Lamp', rcsLeft: ['E'] }
const roof: GraphicEntry = { dvn: 60, desc: 'Roof', rcsLeft: ['I', 'L'] }

// The paint method chosen here is one that looks for the letter e, which the last test depends on.
beforeEach(() => {
  openCalculation()
  activityRelatedData.resetToDefaults()
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 1 }
})

// Brisklane counts only entries with E, so the roof alone is refused although the setting is on.
// Solvenra wants the dialog by itself unless there is exactly one entry.
test.each([
  ['', true, [lamp], false, true],
  ['', true, [], true, false],
  ['', false, [lamp, roof], false, false],
  ['', false, [lamp], true, true],
  ['brisklane', false, [lamp, roof], false, true],
  ['brisklane', true, [roof], false, false],
  ['solvenra', false, [lamp], false, false],
  ['solvenra', false, [lamp, roof], false, true],
])('edition "%s", setting %s, case %#', (productVariant, quickSelection, entries, multiple, isPossible) => {
  Object.assign(configurationData, { productVariant, quickSelection })
  expect(isQuickSelectionPossible(entries, multiple)).toBe(isPossible)
})

// The changed lamp stands second in the list, so one part that needs measures must be enough to
// refuse both. The car accepts the same LFM part of type B that the truck refuses.
test.each([
  ['TRUCK', 'LFM', 'I', true],
  ['TRUCK', 'LFM', 'B', false],
  ['TRUCK', 'QM', 'I', false],
  ['TRUCK', 'TEIL', null, false],
  ['TRUCK', null, null, true],
  ['CAR', 'LFM', 'B', true],
] as const)('a %s with a part in %s of type %s needs no measures: %s', (type, unitAttr, componentType, isPossible) => {
  vehicleDependentData.vehicleType = vehicleTypes[type]
  Object.assign(selectablePartsData.partsByDvn[55]!, { unitAttr, componentType })
  expect(isQuickSelectionPossible([roof, lamp], false)).toBe(isPossible)
})

// E leads the list even though the roof doesn't have it, while R, M and C come from extending its
// codes. After the switch to brisklane there is no choice of codes, so E is kept and the roof
// loses its row.
test('the codes are those of the entries, and the first of them stands in for one that none has', () => {
  expect(offeredCodes([roof])).toEqual(['E', 'I', 'R', 'L', 'M', 'C'])
  expect([firstCode([roof], 'E'), firstCode([roof], 'L'), firstCode([roof, lamp], 'E')]).toEqual(['I', 'L', 'E'])
  Object.assign(configurationData, { productVariant: 'brisklane' })
  expect(firstCode([roof], 'E')).toBe('E')
  expect(rowsOf([roof, lamp], 'E', false)).toEqual([lamp])
})

// Both lamps and the glass share number 55 and become one row, with the name Lamp only once and 56
// taken from the glass. The roof drops out for lack of E. Flap and Pipe have only a dvn2, which is
// then their key. The copy made beforehand shows that merging changes no entry.
test('a selection has one row for each part that takes the code, and leaves its entries as they are', () => {
  const entries = [
    lamp,
    roof,
    { dvn: 55, dvn2: 56, desc: 'Glass', rcsLeft: ['E', 'I', 'L'], rcsRight: ['E'] },
    lamp,
    { dvn2: 70, desc: 'Flap', rcsRight: ['E'] },
    { dvn2: 71, desc: 'Pipe', rcsRight: ['E'] },
  ]
  const before = structuredClone(entries)
  const rows = rowsOf(entries, 'E', true)
  expect(rows.map(({ desc }) => desc)).toEqual(['Lamp / Glass', 'Flap', 'Pipe'])
  expect([rows[0]!.dvn2, rows[0]!.rcsLeft!.join(''), rows[0]!.rcsRight!.join('')]).toEqual([56, 'EILR/MC', 'ER/'])
  expect(entries).toEqual(before)
})

test('the letters of the entry go before those of its parts in telling whether the paint method knows it', () => {
  expect(whyUnavailable(lamp)).toBeNull()
  selectablePartsData.partsByDvn[55]!.lacquerMethods = 'h'
  expect(whyUnavailable(lamp)).toBe('zozavarudu.lbl.lackZAVEuroNotAvailable')
  expect(whyUnavailable({ ...lamp, lacquerMethods: 'e' })).toBeNull()
})
