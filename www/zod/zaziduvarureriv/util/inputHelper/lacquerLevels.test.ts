/*
 * Checks the lists of lacquer levels, the dropdowns made from them and the proposed default level.
 * Dropdowns are examined as markup text, so nothing has to be drawn on a page. The country, the
 * lacquer method and the conversion tables come from shared models that the tests set before they
 * call the helper. The texts are shortened message keys, which makes visible which text belongs to
 * which level.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { forgetModules, load } from '../../../modules.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import type { DropdownEntry } from '../../model/fields.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition, SelectablePart } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { inputHelper } from '../inputHelper.ts'

/** Shows of each level key what stands behind "lacquerLevel.". */
const messages = new Proxy<Record<string, string>>(
  {},
  { get: (_, key) => String(key).replace(/^.*(lacquerLevel|lbl|lackstufe|finishtyp\.plastic)\./, '') },
)

// The country is padded with blanks here and plain in one case below; both have to lead to the
// same numbering. The table for metal turns level 4 into 3, the empty one for plastic converts
// nothing.
beforeEach(async () => {
  globalThis.zavInstance = { messages } as typeof zavInstance
  Object.assign(vehicleDependentData, {
    dataCountry: 'D  ',
    lacquerLevelConvMetal: { 4: 3 },
    lacquerLevelConvPlastic: {},
  })
  await load('zod.util.formattingHelper')
})
// The replaced window must not reach the next test, and forgotten modules are loaded anew by the
// setup.
afterEach(() => {
  vi.unstubAllGlobals()
  forgetModules()
})

/**
 * Writes value and text of each entry side by side. A null list becomes undefined, which is what
 * the case without levels expects.
 */
const show = (entries: DropdownEntry[] | null) => entries?.map((entry) => entry.join(' ')).join(', ')

// In the Swiss and Austrian lists a number means something else than in the German ones: level 1
// has the text of level 4 for metal, and levels 2 to 4 have those of 1 to 3. The numbers of the
// AZT method stay the same in each country, only their order isn't numeric. A missing material
// counts as metal.
test.each([
  ['euro', 'D  ', 'M', '0 0 / 0, 1 1 / 1, 2 2 / 2.metal, 3 3 / 3.metal, 4 4 / 4.metal'],
  ['euro', 'D  ', 'E', '0 0 / 0, 1 1 / 1, 2 2 / 2.plastic, 3 3 / 3.plastic, 4 4 / 4.plastic, 5 5 / 5.plastic'],
  ['euro', 'CH', '0', '0 0 / 0, 1 1 / 4.plastic, 2 2 / 1, 3 3 / 2.plastic, 4 4 / 3.plastic, 5 5 / 5.plastic'],
  ['euro', 'A', 'H', '0 0 / 0, 1 1 / 5.plastic, 2 2 / 1, 3 3 / 2.plastic, 4 4 / 3.plastic, 5 5 / 4.plastic'],
  ['euro', 'A', null, '0 0 / 0, 1 1 / 4.metal, 2 2 / 1, 3 3 / 2.metal, 4 4 / 3.metal'],
  ['azt', 'CH', 'M', '0 0, 4 azt.metal.4, 1 azt.metal.1, 2 azt.metal.2, 3 azt.metal.3'],
  ['manufacturer', 'D', 'E', '0 0 / 0, 1 1 / 1, 2 2 / 2.manuf.plastic, 3 3 / 3.manuf.plastic, 4 4 / 4.manuf.plastic'],
  ['manufacturer', 'CH', 'E', '0 0 / 0, 1 1 / 4.manuf.plastic, 2 2 / 1, 3 3 / 2.manuf.plastic, 4 4 / 3.manuf.plastic'],
  ['cz', 'D  ', 'M', undefined],
] as const)('%s in country %s for material %s', (method, dataCountry, material, levels) => {
  vehicleDependentData.dataCountry = dataCountry
  expect(show(inputHelper.getLacquerLevels(material, method))).toBe(levels)
})

/**
 * Keeps order and duplicates, as both matter in the mixed list.
 */
const valuesOf = (markup: object) => [...String(markup).matchAll(/value="([^"]*)"/g)].map(([, value]) => value)
const select = (part: SelectablePart | null, method: 'euro' | 'azt' | 'cz', value: number | null, mandatory = true) =>
  inputHelper.createLacquerLevelSelection('a', '*Level', { value, mandatory, part, method })

test('a part of unknown material is offered metal levels, a line, and plastic levels', () => {
  // No part at all and a part marked as unknown have to give the same list.
  const parts: (SelectablePart | null)[] = [null, { lacquerPartType: 'unknown' }]
  for (const part of parts) {
    const markup = select(part, 'azt', 3)
    // Level 0 appears once, before the line. Level 3 occurs on both sides, once for each material,
    // and -2 is the line itself.
    expect(valuesOf(markup)).toEqual(['0', '4', '1', '2', '3', '-2', '3', '5', '4', '1', '2'])
    expect(String(markup)).toContain(`>${'━'.repeat(30)}<`)
  }
  // The material is known now, so there is no line, and the flag takes level 2 out of the plastic
  // levels.
  const known = select({ lacquerPartType: 'E', noLacquerK3: true }, 'azt', 3)
  expect(valuesOf(known)).toEqual(['0', '3', '5', '4', '1'])
})

test('Swiss calculations require a level; a method without levels has no row', () => {
  vehicleDependentData.dataCountry = 'CH'
  // The caller says that the level is optional, yet the field is drawn as required. Without a
  // value the list starts with the entry for choosing; with level 3 already set that entry is gone
  // and 0 comes first.
  const open = select({ lacquerPartType: 'M' }, 'euro', null, false)
  expect(valuesOf(open)[0]).toBe('-1')
  expect(String(open)).toContain('zidAdInputRequired')
  expect(valuesOf(select({ lacquerPartType: 'M' }, 'euro', 3, false))[0]).toBe('0')
  expect(select(null, 'cz', null).isEmpty).toBe(true)
})

test('an unknown lacquer method is told', () => {
  const alert = vi.fn()
  // The alert is called through window at the time of the call, so replacing the global is enough
  // to catch it.
  vi.stubGlobal('window', { alert })
  expect(inputHelper.getLacquerLevels('M', 'unknown')).toBeNull()
  expect(alert).toHaveBeenCalledExactlyOnceWith('Unsupported lacquer method unknown')
})

/**
 * A position without an internal state counts as selected; only the removed one doesn't.
 */
const active: RepairPosition = { type: 1 }
const removed: RepairPosition = { type: 1, internalState: positionsData.STATE_REMOVED }

// A replacement comes before a repair. Without a level of its own it gets 4, which metal converts
// to 3 and plastic keeps; a proposed 1 isn't in the table and stays. A repair without a level gets
// 2.
test.each([
  ['the level of a new part, converted for metal', { lacquerPartType: 'M' }, { E: active, I: active }, 3],
  ['the proposed level of a new part', { lacquerPartType: 'M', lacquerE: 1 }, { E: active }, 1],
  ['no conversion for plastic', { lacquerPartType: 'E' }, { E: active }, 4],
  ['a repair when the replacement was removed', { lacquerI: 3 }, { E: removed, I: active }, 3],
  ['half a part for a repair', {}, { I: active }, 2],
  ['none', {}, {}, null],
])('default level: %s', (_, part, positions, level) => {
  expect(inputHelper.getDefaultLacquerLevel(part, positions)).toBe(level)
})

test('Swiss calculations have a default level without any position', () => {
  vehicleDependentData.dataCountry = 'CH'
  // The spy works because the helper asks the model object at each call. It is restored at the end
  // of the test, since the cleanup after each test only puts back globals.
  const method = vi.spyOn(activityRelatedData, 'getLacquerMethod')
  const levels = (['azt', 'euro', 'manufacturer'] as const).map((name) => {
    method.mockReturnValue(name)
    return inputHelper.getDefaultLacquerLevel(null, null)
  })
  expect(levels).toEqual([1, 2, null])
  method.mockRestore()
})

test('Spanish methods have lists of their own', () => {
  const values = (entries: DropdownEntry[] | null) => entries?.map(([value]) => value)
  expect(values(inputHelper.getLacquerLevelsCesviMap('P', 'G'))).toEqual([-1, 1, 2, 3, 4, 5])
  expect(values(inputHelper.getLacquerLevelsCesviMap('P', 'X'))).toEqual([-1, 1, 2, 3, 4])
  expect(values(inputHelper.getLacquerLevelsCesviMap('M', null, 'I'))).toEqual([-1, 1, 2, 3, 5])
  expect(values(inputHelper.getLacquerLevelCzPlastic(true, false))).toEqual(['', 'SI', 'SN'])
  expect(
    valuesOf(inputHelper.createLacquerFinishTypeCzSelection('a', null, { piezasPO: 'P', piezasOP: 'RP' })),
  ).toHaveLength(6)
  expect(
    valuesOf(inputHelper.createLacquerFinishTypeCzSelection('a', null, { piezasPO: 'M', piezasOP: 'RP' })),
  ).toEqual([''])
})
