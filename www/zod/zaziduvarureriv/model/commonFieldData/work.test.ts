/*
 * Checks the work fields of commonFieldData through the same steps as an input: a position is
 * built, wrapped in a context or changed by store, and the resulting values, texts and visibility
 * are compared. Many cases first write to the imported data objects, which the fields read when
 * they are called, so such settings must come before the call they are meant for. The expected
 * kinds of work are numbers: 1 total time, 2 flat wage, 3 added and 4 subtracted time, 5 hardship,
 * 6 flat amount with material.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { contextOf, openFields, store } from '../../testing/fields.ts'
import { graphical, manual } from '../../testing/positions.ts'
import { activityRelatedData } from '../activityRelatedData.ts'
import { commonFieldData } from '../commonFieldData.ts'
import { configurationData } from '../configurationData.ts'
import { layoutData } from '../layoutData.ts'
import type { RepairPosition, SelectablePart } from '../records.ts'
import { vehicleDependentData } from '../vehicleDependentData.ts'

// The tests change shared data objects and do not put the old values back themselves.
beforeEach(openFields)

// The order of the numbers counts too, as it is that of the dropdown. In the last row repair work
// offers just 1 and 2, and the stored 3 is appended so that it stays selectable.
describe('the ways to enter work', () => {
  test.each<[RepairPosition, number[]]>([
    [graphical(1, 'E'), [1, 2, 5, 3, 4]],
    [manual('door', 'E'), [1, 2]],
    [graphical(1, 'A', { type: 3 }), [1, 2]],
    [graphical(1, 'I'), [1, 2]],
    [graphical(1, '/'), [1, 2, 6]],
    [graphical(1, 'J', { type: 3 }), [1, 2, 3, 4]],
    [manual('towing', 'N'), [1, 2]],
    [graphical(1, 'I', { manualWorkTime: 3 }), [1, 2, 3]],
  ])('for %o are %j', (pos, kinds) => {
    const entries = commonFieldData.workTimeType.getEntries!(contextOf('workTimeType', pos))
    expect(entries?.map(([kind]) => kind)).toEqual(kinds)
  })

  // The first choice keeps the 80 because it is read from the input of the new kind before the
  // members are emptied. The second finds no hours to add, since time is already null, and so
  // falls back to 0 although 3 was chosen.
  test('a chosen kind empties the members of the others, and without a value the catalogue holds', () => {
    const pos = graphical(1, 'E', { time: 2, workFlatRate: 80, supplementDifficulty: 1, manualWorkTime: 1 })
    store('workTimeType', 2, pos)
    expect(pos).toMatchObject({ time: null, workFlatRate: 80, supplementDifficulty: null, manualWorkTime: 2 })
    store('workTimeType', 3, pos)
    expect(pos).toMatchObject({ time: null, workFlatRate: null, manualWorkTime: 0 })
  })
})

/**
 * One wage for each way of counting: mode 0 has no hourly equivalent, 1 is hourly, 2 is multiplied
 * by timeUnitsPerHour and 3 by ten.
 */
const rates = {
  mechanicWage1: { mode: 0, value: 90 },
  bodyWage1: { mode: 1, value: 60 },
  bodyWage2: { mode: 2, value: 8 },
  electricWage1: { mode: 3, value: 8 },
  timeUnitsPerHour: 10,
}
// Null and -1 both lead to body work on level 1. Level 3 falls back to bodyWage2, so 8 times 10
// gives 80. Type 50 has no wage, type 60 uses the body wage until there is a dentWage, and level 0
// gives 0 even without any factors.
test.each([
  [rates, null, null, 60],
  [rates, -1, -1, 60],
  [rates, 2, 3, 80],
  [rates, 3, 1, 80],
  [rates, 1, 1, null],
  [rates, 50, 1, null],
  [rates, 60, 1, 60],
  [{ ...rates, dentWage: { mode: 1, value: 75 } }, 60, 3, 75],
  [null, 2, 1, null],
  [null, 2, 0, 0],
])('%o: type %s on level %s costs %s an hour', (factor, workType, workLevel, wage) => {
  activityRelatedData.LabourCostFactor = factor
  expect(commonFieldData.getSelectedWagePerHour(activityRelatedData, workType, workLevel)).toBe(wage)
})

// The position for the door has no part and the graphical ones have one, which is why code E
// differs between them. A price replaces the time for E without a part and for plastic, but not
// for glass. Type 3 is an additional position, where the part alone is not enough.
test.each<[RepairPosition, boolean]>([
  [manual('door', 'E'), true],
  [manual('door', 'E', { price: 100 }), false],
  [graphical(1, 'E'), false],
  [graphical(1, 'I'), true],
  [graphical(1, 'N'), false],
  [graphical(1, '/', { repairType: 'plastic' }), true],
  [graphical(1, '/', { repairType: 'plastic', price: 20 }), false],
  [graphical(1, '/', { repairType: 'glass', price: 20 }), true],
  [graphical(1, 'R', { withPart: true }), false],
  [graphical(1, 'R', { withPart: false }), true],
  [graphical(1, 'A'), false],
  [graphical(1, 'A', { type: 3 }), true],
])('%o needs a time or flat wage: %s', (pos, required) => {
  expect(commonFieldData.isTimeOrFlatRequired(contextOf('workTime', pos))).toBe(required)
})

// One hour at the body wage of 60 equals 50 plus 10, and equal costs already warn; with 51 the new
// part costs 61 and nothing is shown. Added time, as in the fourth row, has no total to compare.
// Two values of -1 give the waiting text even without any repair costs.
test.each<[SelectablePart, Partial<RepairPosition>, string | null]>([
  [
    { replaceParts: 50, replaceWork: 10 },
    { time: 1 },
    'costs 60,00 EUR (part 50,00, labour 10,00), repairing it 60,00 EUR',
  ],
  [{ replaceParts: 51, replaceWork: 10 }, { time: 1 }, null],
  [{ replaceParts: 60 }, { manualWorkTime: 2, workFlatRate: 70 }, 'labour 0,00), repairing it 70,00 EUR'],
  [{ replaceParts: 60 }, { manualWorkTime: 3, time: 9 }, null],
  [{ replaceParts: 60 }, {}, null],
  [{ replaceParts: 0, replaceWork: 0 }, { time: 1 }, null],
  [{ replaceParts: -1, replaceWork: -1 }, {}, 'Comparing the costs'],
  [{}, { time: 1 }, null],
])('with %o, repair work %o warns: %s', (part, members, warning) => {
  activityRelatedData.LabourCostFactor = rates
  const context = contextOf('workTimeWarning', graphical(1, 'I', members), part)
  const text = commonFieldData.workTimeWarning.getValue!(context)
  // Visibility and text must agree, or an empty warning would be shown.
  expect(commonFieldData.workTimeWarning.checkHidden!(context)).toBe(warning === null)
  if (warning) expect(text).toContain(warning)
  else expect(text).toBeNull()
})

describe('the catalogue work', () => {
  const noDefault = 'None in the catalogue'
  // Gives the three texts in the order number, time, missing time, with a dash for a field that is
  // hidden.
  const show = (code: string, part: SelectablePart | null) =>
    (['defaultWorkNumber', 'defaultWorkTime', 'noDefaultWorkTime'] as const).map((name) => {
      const context = contextOf(name, graphical(1, code), part)
      return commonFieldData[name].checkHidden!(context) ? '-' : commonFieldData[name].getValue!(context)
    })
  // The last letter of the id is the side. For L the left number is 1, like that of the position
  // in show; otherwise it is 2, and the entries for the right are expected to be found although no
  // dvnRight is given.
  const answer = (id: string, state: string): SelectablePart => ({
    dvnLeft: id.endsWith('L') ? 1 : 2,
    workStates: { [id]: state },
    workTimes: { [id]: 15 },
    workNumbers: { [id]: '4711' },
  })

  // Without a part nothing is shown, and a part without workStates counts as still loading. After
  // that the state decides, and the text for invalid also depends on the code: repair work has its
  // own.
  test.each<[string, SelectablePart | null, string[]]>([
    ['B', null, ['-', '-', '-']],
    ['B', { dvnLeft: 1 }, ['Loading ...', 'Loading ...', '-']],
    ['B', answer('BL', 'ok'), ['4711', '15 units', '-']],
    ['B', answer('BR', 'ok'), ['4711', '15 units', '-']],
    ['B', answer('BL', 'redirect'), ['Part of other work', 'Part of other work', '-']],
    ['B', answer('BL', 'invalid'), [noDefault, '-', noDefault]],
    [
      'I',
      answer('IL', 'invalid'),
      ['The manufacturer does not provide for this work.', '-', 'The manufacturer does not provide for this work.'],
    ],
    ['B', answer('BL', 'noTime'), ['', '-', noDefault]],
    ['B', { dvnLeft: 1, workStates: { BL: 'ok' } }, [noDefault, ' units', '-']],
  ])('for code %s and %o is %j', (code, part, texts) => {
    Object.assign(vehicleDependentData, { timeUnits: 'units', timeUnitsPerHour: 10, timeUnitsDecimals: 0 })
    expect(show(code, part)).toEqual(texts)
  })

  // This part gives the loading text in the table above, so the difference comes from isMobile
  // alone.
  test('is not asked for on the phone', () => {
    layoutData.isMobile = true
    const text = 'Only available on the web page'
    expect(show('B', { dvnLeft: 1 })).toEqual([text, text, '-'])
  })
})

// The origin is 1 for a number of one's own, 2 once the work is external and 0 without a number.
// Ticking workExternal also changes the origin of a number already entered, and clearing the
// number gives 0 although the tick remains.
test('a work number remembers whether it was entered for an outside firm', () => {
  const pos = graphical(1, 'I')
  expect(store('workNumber', '12', pos)).toMatchObject({ workPositionNumber: '12', workPositionNumberOrigin: 1 })
  store('workExternal', true, pos)
  expect(pos.workPositionNumberOrigin).toBe(2)
  expect(store('workNumber', '13', pos).workPositionNumberOrigin).toBe(2)
  expect(store('workNumber', null, pos)).toMatchObject({ workPositionNumber: null, workPositionNumberOrigin: 0 })
})

// Storing the number of a row must leave the configured 900 as it is, and reading it in a table
// must return 1004, not 900.
test('a table numbers its rows of paint work, whatever number an outside firm has', () => {
  configurationData.lacquerExtWorkNumber = '900'
  const pos = store('workNumber', '1004', graphical(1, 'L'))
  expect(pos).toMatchObject({ workPositionNumber: '1004', workPositionNumberOrigin: 1 })
  expect(configurationData.lacquerExtWorkNumber).toBe('900')
  const context = { ...contextOf('workNumber', pos), isInTable: true }
  expect(commonFieldData.workNumber.getValue!(context)).toBe('1004')
})

// Nothing is offered until newRiskExtension is set. Hardship, kind 5, is a time and kind 2 an
// amount, so they give one field each, and a position that is itself an extension gets neither.
test('extensions ask for time beside times and for an amount beside flat amounts', () => {
  const offered = (members: Partial<RepairPosition>) =>
    (['extensionTime', 'extensionPrice'] as const).filter(
      (name) => !commonFieldData[name].checkHidden!(contextOf(name, graphical(1, 'E', members))),
    )
  expect(offered({})).toEqual([])
  configurationData.newRiskExtension = true
  expect(offered({ manualWorkTime: 5 })).toEqual(['extensionTime'])
  expect(offered({ manualWorkTime: 2 })).toEqual(['extensionPrice'])
  expect(offered({ isExtensionPos: true })).toEqual([])
})

// The entries keep the order of the vehicle's list and are not sorted. Type 50 is added for code E
// although the list lacks it.
test('the kinds of work are those of the vehicle, and for replacements also time alone', () => {
  vehicleDependentData.workTypesList = [60, 1]
  const entries = (code: string) => commonFieldData.workType.getEntries!(contextOf('workType', graphical(1, code)))
  expect(entries('I')).toEqual([
    [60, 'D / Dent removal'],
    [1, '1 / Mechanic'],
  ])
  expect(entries('E')?.at(-1)).toEqual([50, 'T / Time only'])
})

// Only a factor of 1 rules the checkbox out; 0 and null both leave it to the type, and type 2 is
// not among those allowed.
test.each([
  [1, 0, true],
  [3, null, true],
  [2, 0, false],
  [1, 1, false],
])('type %i in a calculation with cross series %s can be cross-series: %s', (type, crossSeries, isOffered) => {
  activityRelatedData.CalculationFactor = { crossSeries }
  const pos = graphical(1, 'E', { type: type as 1 })
  expect(commonFieldData.crossSeries.checkRender!(contextOf('crossSeries', pos))).toBe(isOffered)
})

// The three inputs share the member time, and manualWorkTime decides which of them shows it. 0
// counts as total time.
test.each([
  [0, 'workTime'],
  [1, 'workTime'],
  [3, 'workTimeAdd'],
  [4, 'workTimeSubtract'],
])('hours of kind %i are shown as that kind alone', (manualWorkTime, shown) => {
  const pos = graphical(1, 'E', { manualWorkTime, time: 1 })
  const fields = (['workTime', 'workTimeAdd', 'workTimeSubtract'] as const).filter(
    (name) => contextOf(name, pos).getFieldValue(name) === 1,
  )
  expect(fields).toEqual([shown])
})

describe('the time of the Italian insurers’ table', () => {
  test.each([
    ['I', 'workTime', 'workTimeType'],
    ['L', 'lacquerTime', 'lacquerTimeType'],
  ] as const)('is shown for work %s, and counts until another is entered', (code, name, kindName) => {
    const pos = graphical(1, code, { italiaTime: 1.5, italiaWorkLevel: '2avg' })
    expect(contextOf(name, pos).getFieldValue(name)).toBe(1.5)
    // The kind is stored first and then the same 1.5 hours again. Neither may turn the insurers'
    // time into one entered by hand, so the position has to equal a fresh one.
    for (const field of [kindName, name] as const) store(field, field === name ? 1.5 : 1, pos)
    expect(pos).toEqual(graphical(1, code, { italiaTime: 1.5, italiaWorkLevel: '2avg' }))
    // Emptying the input drops the insurers' time together with its level.
    store(name, null, pos)
    expect(pos).toMatchObject({ italiaTime: null, italiaWorkLevel: null, manualWorkTime: 0 })
  })
})
