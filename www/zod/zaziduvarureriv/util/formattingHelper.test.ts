/*
 * Checks the shared formatting helper through its public members, with real data beans and a small
 * set of messages in place of the application's. Each test starts with fresh messages and ends
 * with the beans set back to their defaults, so a test may change separators, time units or
 * settings freely. The expected values rest on the default notation, with a point between
 * thousands and a comma before decimals. The tables double as a record of edge cases such as blank
 * input, halves, negative values and unknown keys.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest'
import { configurationData } from '../model/configurationData.ts'
import { localizationData } from '../model/localizationData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { action } from '../../global/actions.ts'
import type { ZavInstance } from '../../global/zavInstance.ts'
import { formattingHelper as helper } from './formattingHelper.ts'

/**
 * The texts hold a repeated placeholder, quotes, a line feed and angle brackets on purpose, to
 * show what is filled in and what is escaped.
 */
const texts: Record<string, string> = {
  of: '{0} of {1}',
  twice: '{0} and {0}',
  quotes: 'a "b"\n<c>',
  'vehicleRepair.lbl.unknown': '<unknown>',
  'zozavarudu.lbl.left': 'left',
  'zozavarudu.lbl.right': 'right',
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.timeUnitHours': 'h',
}

beforeEach(() => {
  // The copy keeps a message that one test adds, such as the month format, from showing up in the
  // next.
  globalThis.zavInstance = { messages: { ...texts } } as unknown as ZavInstance
})

afterEach(() => {
  // The beans are single objects shared by all tests, so a separator or unit left behind would
  // change later results.
  for (const bean of [localizationData, vehicleDependentData, configurationData]) bean.resetToDefaults()
})

describe('message strings', () => {
  // Parameters inside the message string win over those passed beside it, so "of|a|b" ignores "c".
  // "of|" carries one empty parameter, which fills {0} with nothing and leaves {1} standing. "$&"
  // must come out as typed, not as a replacement pattern.
  test.each([
    [null, undefined, ''],
    ['*A|B {0}', ['x'], 'A|B {0}'],
    ['of', ['3'], '3 of {1}'],
    ['twice', ['x'], 'x and {0}'],
    ['of|a|b', ['c'], 'a of b'],
    ['of|', undefined, ' of {1}'],
    ['of', ['$&', 2.5], '$& of 2.5'],
    ['none', undefined, null],
    ['none|a', undefined, null],
  ])('%s with %s', (text, parameters, expected) => {
    expect(helper.formatMessage(text, parameters)).toBe(expected)
  })

  test('texts for markup are escaped, with line breaks', () => {
    expect(String(helper.formatMessageEscaped('quotes'))).toBe('a &quot;b&quot;<br>&lt;c&gt;')
    expect(String(helper.formatMessageEscaped('none'))).toBe('')
    expect(String(helper.escapeQuotes("a<b & 'c'\n"))).toBe('a&lt;b &amp; &#39;c&#39;<br>')
    expect(String(helper.formatString(0))).toBe('0')
  })

  test('small text operations', () => {
    expect(helper.capitalizeFirstLetter('left side')).toBe('Left side')
    expect(helper.capitalizeFirstLetter(null)).toBe('')
    // The filler is a blank, yet zeros are expected: the argument has no effect. A text that is
    // already long enough is never cut.
    expect(helper.fillLeft('7', ' ', 3)).toBe('007')
    expect(helper.fillLeft('1234', ' ', 3)).toBe('1234')
  })
})

describe('numbers', () => {
  // With decimals, halves go up: 0.125 becomes 0,13 but -0.125 becomes -0,12. Without decimals
  // they go away from zero, so -2.5 becomes -3. The string "12,5" is read as a program number,
  // where reading ends at the comma, hence 12,0. A value that rounds to zero loses its minus sign.
  test.each<[number | string | null, number, string]>([
    [1234567.891, 2, '1.234.567,89'],
    [-1234.5, 2, '-1.234,50'],
    [-123, 1, '-123,0'],
    [1.005, 2, '1,00'],
    [0.125, 2, '0,13'],
    [-0.125, 2, '-0,12'],
    [-0.004, 2, '0,00'],
    ['12.5', 1, '12,5'],
    ['12,5', 1, '12,0'],
    [2.5, 0, '3'],
    [-2.5, 0, '-3'],
    [-0.4, 0, '0'],
    [1234, 0, '1.234'],
    [null, 2, ''],
  ])('%s with %i decimals is written %s', (value, decimals, expected) => {
    expect(helper.formatFloat(value, decimals)).toBe(expected)
  })

  test('a number input gets the plain value, markup an escaped one', () => {
    // For an input neither rounding nor grouping applies, so 1234.5 keeps its decimal and its
    // point.
    expect(helper.formatInteger(1234.5, false, true)).toBe('1234.5')
    // An apostrophe as separator shows that the quoted form escapes the finished text, separators
    // included.
    localizationData.thousandsSeparator = "'"
    expect(String(helper.formatInteger(1234, true))).toBe('1&#39;234')
  })

  test('a whole number has no decimals', () => {
    const texts = ['1.234,00', '1.234,5', '41,280', ' 12 ', '']
    // Decimals that are all zero are accepted, a real one gives not-a-number, and a blank text
    // gives null. In "41,280" the comma counts as grouping, since no decimals are allowed.
    expect(texts.map(helper.parseInteger)).toEqual([1234, Number.NaN, 41280, 12, null])
  })

  // The conditional type drops the text from the parameter list, so each row holds the remaining
  // arguments in order: decimals, mandatory, minimum, maximum. The limit 0.1 + 0.2 is slightly
  // above 0.3; scaled by 10 and rounded it is 3, so 0,3 passes and 0,4 does not.
  test.each<[string, Parameters<typeof helper.isValidFloat> extends [unknown, ...infer Rest] ? Rest : never, boolean]>([
    ['1,234', [2], false],
    ['1.500', [0], true],
    ['', [2], true],
    ['', [2, true], false],
    ['0,3', [1, true, 0, 0.1 + 0.2], true],
    ['0,4', [1, true, 0, 0.1 + 0.2], false],
  ])('"%s" as a number with %s is valid: %s', (text, rest, expected) => {
    expect(helper.isValidFloat(text, ...rest)).toBe(expected)
  })

  // "12,5" fails although no limits are given, because it can't be read as a whole number. The
  // limits themselves are allowed values, as 300 shows.
  test.each<[string, number | null, number | null, boolean]>([
    ['1.234', 1234, null, true],
    ['12,5', null, null, false],
    ['0', 1, null, false],
    ['300', null, 300, true],
  ])('"%s" as a whole number from %s to %s is valid: %s', (text, min, max, expected) => {
    expect(helper.isValidInteger(text, false, min, max)).toBe(expected)
  })

  test('rounding on the written number differs from rounding on the stored one', () => {
    expect(helper.round(1.005, 2)).toBe(1.01)
    expect(helper.roundFloat(1.005, 2)).toBe(1)
    // The text of this number is "1e-7", so moving the point has to work on an exponent that is
    // already there.
    expect(helper.round(1e-7, 2)).toBe(0)
    expect(helper.roundFloatStr('1.234,567', 2)).toBe(1234.57)
  })
})

describe('times', () => {
  // Ten units make an hour and are shown without decimals, so 1.25 hours are 12.5 units and appear
  // as 13.
  const tenPerHour = () =>
    Object.assign(vehicleDependentData, { timeUnits: 'AW', timeUnitsPerHour: 10, timeUnitsDecimals: 0 })

  test('without units of its own the vehicle counts in hours', () => {
    expect(helper.formatTime(1.234)).toBe('1,23')
    expect(helper.getDefaultTimeUnitsLabel()).toBe('h')
    Object.assign(vehicleDependentData, { timeUnitsDecimals: 1 })
    expect(helper.formatTime(1.234)).toBe('1,2')
    // For this variant times are shown with two decimals, while the one decimal of the vehicle is
    // kept for saving.
    configurationData.productVariant = 'solvenra'
    expect(helper._getConversionData()).toMatchObject({ decimals: 2, saveDecimals: 1 })
  })

  test('hours are written in the units that are asked for', () => {
    tenPerHour()
    expect(helper.formatTimeUnits(1.25, false, 'hours', 'manufacturer')).toBe('13')
    expect(helper.formatTimeUnits(1.25, false, 'hours', 'hours')).toBe('1,25')
    // With the lacquer flag the time stays in hours, although the vehicle has units of its own.
    expect(helper.formatTimeUnits(1.25, true)).toBe('1,25')
    expect(helper.getDefaultTimeUnitsLabel()).toBe('AW')
    vehicleDependentData.isManualTimeInHours = true
    expect(helper.getDefaultTimeUnitsLabel()).toBe('h')
    // Calculations have their own rate: 1.5 hours at 100 units per hour are 150, whatever the ten
    // units of the vehicle say.
    Object.assign(vehicleDependentData, { timeUnitsPerHourInCalculation: 100, timeUnitsDecimalsInCalculation: 0 })
    expect(helper.formatCalculationTime(1.5)).toBe('150')
    expect(helper.getCalculationTimeUnitsLabel()).toBe('AW')
  })

  // The third column is the unit in which the user types, the second the one that is stored.
  // "1:30" is 1.5 hours and so 15 units, and -1,25 hours are -12.5 units, stored as -13. A colon
  // is understood only where hours are typed; as vehicle units, the default here, it gives
  // not-a-number.
  test.each([
    ['1:30', 'manufacturer', 'hours', 15],
    ['15', 'hours', 'manufacturer', 1.5],
    ['-1,25', 'manufacturer', 'hours', -13],
    ['1:30', 'hours', 'default', Number.NaN],
    [':45', 'hours', 'hours', 0.75],
    ['-1:30', 'hours', 'hours', -1.5],
    [' ', 'hours', 'hours', null],
  ] as const)('"%s" typed is stored in %s', (text, save, display, expected) => {
    tenPerHour()
    expect(helper.parseTimeUnits(text, false, save, display)).toBe(expected)
  })

  // A rate of 0 can't be used for multiplying or dividing, so values pass unconverted and only the
  // decimals and the label apply.
  test('a vehicle without units per hour shows times as they are', () => {
    Object.assign(vehicleDependentData, { timeUnits: 'AW', timeUnitsPerHour: 0, timeUnitsDecimals: 1 })
    expect(helper.formatTime(1.25)).toBe('1,3')
    expect(helper.getDefaultTimeUnitsLabel()).toBe('AW')
    expect(helper.convertTimeToHours(25)).toBe(25)
  })

  test('units to hours and back', () => {
    tenPerHour()
    // Strings are read here in the user's notation: "1.000,5" is 1000.5 units, or 100.05 hours.
    // Blank text and null give null, but 0 stays 0.
    expect([25, 0, '', '1.000,5', null].map((value) => helper.convertTimeToHours(value))).toEqual([
      2.5,
      0,
      null,
      100.05,
      null,
    ])
    // In this direction a string is a program number with a decimal point: 1.25 hours times 10 is
    // 12.5, not rounded.
    expect(helper.convertTimeToUnits('1.25')).toBe(12.5)
  })

  test('an hours field takes hours with decimals or hours and minutes', () => {
    // The anchors make the pattern cover the whole text, as the pattern attribute of an input
    // does. Both checks filter out the offenders, so a failure names the texts that are wrong.
    const pattern = new RegExp(`^${helper.getTimeHoursPattern()}$`)
    expect(['1,25', '1:30', ':5', '1:', '-2'].filter((text) => !pattern.test(text))).toEqual([])
    expect(['1,255', '100:30', '-1:30'].filter((text) => pattern.test(text))).toEqual([])
  })
})

describe('part names and construction times', () => {
  const grey = (text: string) => `<span class="zidAdExtSelInactivePartSide">${text}</span>`

  // A side given for a name with "@" greys the other half and the slash. A name without "@" gets
  // its side in words only when the third field is filled, as with 4711. The last row shows that
  // the substitute for a missing name is escaped too.
  test.each([
    ['a@b', null, 'a / b'],
    ['a<b', null, 'a&lt;b'],
    ['a@b', 'R|E|||', `${grey('a')}${grey(' / ')}b`],
    ['a@b', 'L|E|||', `a${grey(' / ')}${grey('b')}`],
    ['lamp', 'L|E|4711|E|', 'lamp left'],
    ['lamp', 'L|E||E|', 'lamp'],
    [null, null, '&lt;unknown&gt;'],
  ])('%s on %s', (name, side, expected) => {
    expect(String(helper.formatPartName(name, side))).toBe(expected)
  })

  // The codes 4680 and 4690 lie on either side of a year's end: the first is the last code of
  // December 2008, the second the first of January 2009.
  test.each([
    [4711, '03/2009'],
    [4680, '12/2008'],
    [4690, '01/2009'],
    ['4890', '09/2010'],
    [2501, '10/1990'],
  ])('code %s is %s', (code, expected) => {
    expect(helper.formatConstructionTime(code)).toBe(expected)
  })

  test('the language can choose the form of months', () => {
    const key = 'mervalo.lbl.sparepartPriceInfoConstTime.format'
    zavInstance.messages[key] = 'M.YY'
    expect(helper.formatConstructionTime(4711)).toBe('3.09')
    // In small letters the form isn't recognised, so the default MM/YYYY is used.
    zavInstance.messages[key] = 'mm/yyyy'
    expect(helper.formatConstructionTime(4711)).toBe('03/2009')
  })

  test('group names show months where the setting asks for it', () => {
    expect(helper.getNameWithConstructionTime('group 2016 4711->4890')).toBe('group 2016 03/2009->09/2010')
    expect(helper.getNameWithConstructionTime('x14711 4711->')).toBe('x14711 03/2009->')
    expect(helper.getNameWithConstructionTime('group 4711')).toBe('group 4711')
    configurationData.formatConstTime = false
    expect(helper.getNameWithConstructionTime('4711->')).toBe('4711->')
  })
})

describe('icons', () => {
  const icon = (...args: Parameters<typeof helper.getSvgImage>) => String(helper.getSvgImage(...args))

  test('an icon with a click is a button that can be reached by key', () => {
    const html = icon('buttons', 'btnSearch', {
      id: 'find',
      title: 'quotes',
      cssClass: 'btnFlat24',
      status: 'fixed',
      click: action('tableHelper.search', 1),
    })
    // The tooltip keeps its line break as markup, while the label for screen readers is made from
    // the unescaped text.
    expect(html).toMatch(
      /^<button type="button" id="find" data-title="a &quot;b&quot;<br>&lt;c&gt;" class="btnFlat24" aria-label="a /,
    )
    expect(html).toContain(' data-status="fixed" data-action="tableHelper.search" data-args="[1]" tabIndex="0"><svg ')
  })

  // The class alone can make a button, or a box that is reachable by key; without either class the
  // icon is a plain box.
  test.each([
    ['btnFlat24', '<button type="button" class="btnFlat24"><svg '],
    ['zidAdToolbarBtn', '<div class="zidAdToolbarBtn" tabIndex="0"><svg '],
    [null, '<div><svg '],
  ])('an icon of class %s without a click', (cssClass, expected) => {
    expect(icon('buttons', 'btnSearch', { cssClass })).toContain(expected)
  })

  test('the picture fills its parent, and a missing one shows a red cross', () => {
    // The lookahead makes sure that the picture's own size of 24 is gone, not merely preceded by
    // the new one.
    expect(icon('buttons', 'btnSearch')).toMatch(/<svg width="100%" height="100%"(?!.* (width|height)="24")/)
    expect(icon('none', 'btnSearch')).toBe(icon('buttons', 'btnCancelRed'))
  })
})
