/*
 * Checks how part rows that arrive piece by piece are merged and purged, which repair codes are
 * offered, and how text markers are replaced. The functions work on module-wide objects, so a test
 * puts its state in place and then reads the result from the same objects.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { activityRelatedData } from './activityRelatedData.ts'
import { configurationData } from './configurationData.ts'
import { selectablePartsData } from './selectablePartsData.ts'

/**
 * These can be called without their object because they read selectablePartsData by name, not
 * through "this".
 */
const { addParts, getAdditionalRepairCodes, translateJsonString } = selectablePartsData

beforeEach(() => {
  selectablePartsData.resetToDefaults()
  configurationData.resetToDefaults()
  activityRelatedData.resetToDefaults()
})

describe('rows of parts', () => {
  test('rows of one part are merged, and stay as they came in the lists of the groups', () => {
    const rows = [
      { dvnLeft: 1, dvnRight: 2, rcsLeft: ['E', 'I'], rcsRight: ['E'], descId: 7, constGrps: [3, 5] },
      { dvnLeft: 1, dvnRight: 0, rcsLeft: ['I', 'L'], descId: 7, constGrps: [5], etCodeItalia: 4, infoItalia: 'x' },
    ]
    // Group 3 is named by a row but not listed as complete, and group 7 is complete but has no
    // row, so only group 5 gets an entry.
    addParts(rows, [5, 7])
    expect(selectablePartsData.partsByDvn).toEqual({
      1: { ...rows[0], rcsLeft: ['E', 'I', 'L'], etCodeItalia: 4, infoItalia: 'x' },
      2: rows[0],
    })
    expect(selectablePartsData.partsByGroup).toEqual({ 5: rows })
    // Merging writes to a copy; the row object is shared with partsByGroup and with part 2 and
    // must keep its own codes.
    expect(rows[0]!.rcsLeft).toEqual(['E', 'I'])
    addParts(rows, [5])
    expect(selectablePartsData.partsByGroup[5]).toEqual(rows)
  })

  test('older data name one group, and older hail rows none of their own', () => {
    addParts([{ dvnLeft: 1, constGrp: 3 }], [3])
    // With 10000 as the first complete group, a row is filed there although it names only group 4.
    addParts([{ dvnLeft: 2, constGrps: [4] }], [10000])
    addParts([{ dvnLeft: 3, constGrps: [3] }])
    const dvns = Object.entries(selectablePartsData.partsByGroup).map(([key, parts]) => [key, parts![0]!.dvnLeft])
    expect(dvns).toEqual([
      ['3', 1],
      ['10000', 2],
    ])
    expect(Object.keys(selectablePartsData.partsByDvn)).toEqual(['1', '2', '3'])
  })

  test('the full row completes a part that was known from a drawing only', () => {
    addParts([{ dvnLeft: 1, rcsLeft: ['E'] }])
    expect(selectablePartsData.getFullPartInfo(1)).toBeNull()
    addParts([{ dvnLeft: 1, rcsLeft: ['L'], descId: 7, desc: 'Door' }])
    expect(selectablePartsData.getFullPartInfo('1')).toMatchObject({ desc: 'Door', rcsLeft: ['E', 'L'] })
  })

  test('more members reach only parts that are known', () => {
    const log = vi.spyOn(console, 'log').mockReturnValue()
    addParts([{ dvnLeft: 1, price: 5, desc: 'Door' }])
    // JSON.parse makes "__proto__" an own key, which an object literal would not; the own-key
    // check then treats it as an unknown part.
    const delta = JSON.parse('{"1": {"price": 6}, "2": {"dvnLeft": 2}, "__proto__": {"polluted": true}}')
    selectablePartsData.mergeDeltaPartInformation(delta)
    expect(selectablePartsData.partsByDvn).toEqual({ 1: { dvnLeft: 1, price: 6, desc: 'Door' } })
    expect({}).not.toHaveProperty('polluted')
    expect(log).toHaveBeenCalledWith('Missing part data for 2')
  })

  // Hail group 10000 and those from 1 to 9999 are kept beside the shown group; 19999 is not. Part
  // 4 stays because it is asked for, 5 is in no kept group, and 99 was never known.
  test.each([
    { hail: 10000, groups: ['3', '10000'], dvns: ['1', '3', '4'] },
    { hail: 5, groups: ['3', '5'], dvns: ['1', '2', '4'] },
    { hail: 19999, groups: ['3'], dvns: ['1', '4'] },
  ])('little memory keeps the shown groups and the wanted parts (hail group $hail)', ({ hail, groups, dvns }) => {
    addParts(
      [
        { dvnLeft: 1, constGrps: [3] },
        { dvnLeft: 2, constGrps: [5] },
      ],
      [3, 5],
    )
    addParts([{ dvnLeft: 3 }], [10000])
    addParts([{ dvnLeft: 4 }, { dvnLeft: 5 }])
    selectablePartsData.purgeData(3, hail, [4, 99])
    expect(Object.keys(selectablePartsData.partsByGroup)).toEqual(groups)
    expect(Object.keys(selectablePartsData.partsByDvn)).toEqual(dvns)
  })
})

describe('repair codes offered for a part', () => {
  // The order is that of insertion: "IL" gives I, L, then hail, then R. Methods 3 and 6 add no M
  // and C for an L, and even remove delivered ones, as "ILMC" shows.
  test.each([
    { codes: 'EL', method: 1, offered: ['E', 'L', 'R', '/', 'M', 'C'] },
    { codes: 'IL', method: 3, offered: ['I', 'L', 'hail', 'R'] },
    { codes: 'ILMC', method: 6, offered: ['I', 'L', 'hail', 'R'] },
    { codes: 'E', method: 3, offered: ['E', 'R', '/'] },
    { codes: 'U', method: 1, offered: ['U', 'L', 'M', 'C'] },
    { codes: '', method: 1, offered: [] },
  ])('$codes under the lacquer method $method', ({ codes, method, offered }) => {
    activityRelatedData.CalculationFactor = { selectedLacquerMethod: method }
    expect(getAdditionalRepairCodes([...codes])).toEqual(offered)
  })

  test('part and settings add their own', () => {
    configurationData.goodwillDVNs = ',4711,'
    configurationData.newRiskExtension = true
    expect(getAdditionalRepairCodes(['E'], { dvnLeft: 471, dvnRight: 4711, optPos: true })).toContain('goodwill')
    // The search includes the commas, so 471 does not match inside ",4711,".
    expect(getAdditionalRepairCodes(['E'], { dvnLeft: 471, optPos: true })).toEqual(['E', 'R', '/', 'K'])
    expect(getAdditionalRepairCodes(['I'])).toEqual(['I'])
  })
})

test('markers of a delivered file become texts of the language, and the file stays valid', () => {
  const file = '{"a":"{120l|Mirror}","b":"{120r|x} {120|x}","c":"{121|Bumper}{7|x}","d":{"e":1}}'
  expect(translateJsonString(file)).toBe(file)
  // Number 120 splits at "@" for l and r and stays whole without a side; 121 has no text and falls
  // back to its default. The quote and backslash of 7 must be escaped, or the result would no
  // longer parse.
  selectablePartsData.translations = { 120: 'Mirror left @ Mirror right', 7: '5" \\ rim' }
  expect(JSON.parse(translateJsonString(file))).toEqual({
    a: 'Mirror left',
    b: 'Mirror right Mirror left @ Mirror right',
    c: 'Bumper5" \\ rim',
    d: { e: 1 },
  })
})
