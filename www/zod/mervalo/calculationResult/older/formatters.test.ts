/*
 * Runs the grid formatters without a grid, on bare values and small made-up rows, and compares the
 * text or markup that comes back. The formatters read separators, messages and the read-only flag
 * from the global page instance, so a fresh page is started before each test. The tests then go
 * through one helper that plays the part of the grid, and two of them alter the page instance
 * first to see the formatters follow it.
 */
import { beforeEach, expect, test } from 'vitest'
import { startPage, ZavClass } from '../../../global/zavClass.ts'
import { formatters, type CellValue, type FormatOptions, type Formatter } from './formatters.ts'

/**
 * The one left out takes its decimals and separators as plain arguments instead of a row and a
 * cell, so the helper below could not call it.
 */
type Name = Exclude<keyof typeof formatters, 'numberFormatterOutTable'>

/**
 * Stands in for the grid's call, with a fixed kind and row index. `String` turns markup into text,
 * so that both kinds of result compare alike.
 */
const cell = (name: Name, value: CellValue, row: object, formatoptions?: FormatOptions): string =>
  String((formatters[name] as Formatter)(value, 'display', row, { row: 3, formatoptions }))

// Tests below change the separator and the data of the page; a new start keeps that from reaching
// the next test.
beforeEach(() => {
  const messages = { 'vehicleRepair.lbl.select': 'Take', 'vehicleRepair.lbl.deselect': 'Leave' }
  startPage(ZavClass, { messages, decimalSeparator: ',', thousandsSeparator: '.', data: {} })
})

// Columns: formatter, value, row, options, expected text. Note '12,5', which is read up to the
// comma and so gives 12,00, and the case with `undefined` options, where the raw value 5.5 comes
// through despite `prices`.
test.each<[Name, CellValue, object, FormatOptions | undefined, string]>([
  ['numberFormatter', 1234.5, {}, {}, '1.234,50'],
  ['numberFormatter', -1234.5, {}, { decimalPlaces: 4 }, '-1.234,5.000'],
  ['numberFormatter', 2.5, {}, { decimalPlaces: 0 }, '3'],
  ['numberFormatter', '12,5', {}, {}, '12,00'],
  ['numberFormatter', 'none', {}, {}, ''],
  ['numberFormatter', 5, { prices: [9.99, 12] }, {}, '9,99'],
  ['numberFormatter', 5.5, { prices: [9.99] }, undefined, '5.5'],
  ['workInputFormatter', 1.5, { caprType: 4 }, {}, '▼ 1,50'],
  ['workInputFormatter', 1.5, { caprType: 0 }, {}, '? 1,50'],
  ['workInputFormatter', 1.5, { caprType: 1 }, {}, '1,50'],
  ['numberWithManualFlagFormatter', 12.5, { derived: 1, manValue: 1 }, {}, '* ! 12,50'],
  ['numberWithManualFlagFormatter', 12.5, { derived: 1, manValue: 1, countryZavCode: 'CH' }, {}, '! 12,50 *'],
  ['numberWithManualFlagFormatter', 7, { manValue: 3 }, {}, 'd 7,00'],
  ['numberWithManualFlagFormatter', 7, { derived: 2 }, {}, '@  7,00'],
  ['numberWithManualFlagFormatter', 7, { manAmount: true, withFlattingHelp: true }, {}, '7,00'],
  [
    'numberWithManualFlagFormatter',
    7,
    { manAmount: true, withFlattingHelp: true },
    { amount: true, withBulge: true },
    'A * 7,00',
  ],
  ['numberWithManualFlagFormatter', 'flat', { manHailPrice: true }, {}, '* flat'],
  ['numberWithManualFlagFormatter', null, { manValue: 1 }, {}, ''],
  ['numberWithManualPriceFormatter', 7, { manPrice: 2, pricePrefix: 'x' }, {}, 'd 7,00'],
  ['numberWithManualPriceFormatter', 7, { pricePrefix: 'x' }, {}, 'x 7,00'],
  ['numberWithManualPriceFormatter', null, { manPrice: 1 }, {}, ''],
  ['numberWithManualPriceInclusiveFlagFormatter', 7, { manPriceInclusiveMaterial: 1 }, {}, '*7,00'],
  ['percentageWithZeroFormatter', null, {}, undefined, '0,00 %'],
  ['dvnFormatter', 4711, { isRoot: false, isOwn: true }, { isVisible: 'isRoot', isLink: 'isOwn' }, ''],
  ['dvnFormatter', 4711, { isOwn: true }, { isLink: 'isOwn', isReadonly: true }, '4711'],
  ['dvnFormatter', null, { isOwn: true }, { isLink: 'isOwn' }, ''],
  [
    'btnSearchFormatter',
    null,
    { isOwn: true, dvn: 0 },
    { click: 'searchPart', disabledFlag: 'isOwn', valueColname3: 'dvn' },
    '',
  ],
])('%s shows %j of the row %j with %j as "%s"', (name, value, row, options, expected) => {
  expect(cell(name, value, row, options)).toBe(expected)
})

test('grids group by the page’s separator, other numbers by the given one', () => {
  // Set after the start, which shows that the separator is read at the time of the call. The
  // direct call two lines on ignores it and falls back to the dot.
  zavInstance.thousandsSeparator = "'"
  expect(cell('numberFormatter', 1234.5, {}, { decimalSeparator: '.' })).toBe("1'234.50")
  expect(formatters.numberFormatterOutTable(1234567.891)).toBe('1.234.567,89')
})

// The expected pieces also fix the order of the attributes: "Take" followed at once by data-action
// proves that no class was written for a row not yet selected.
test.each([
  [{ id: 'a', isOptional: true, isOptionalSel: true }, 'id="a" title="Leave" class="excludedFromCalc"'],
  [{ id: 'a', isOptional: true }, 'id="a" title="Take" data-action'],
  [{ id: 'a', isOptional: false }, 'id="a" title="Leave" class="excludedFromCalc"'],
  [{ cakpDvn: 4711, cakpRc: 'E' }, 'id="4711_E" class="ui-checkbox"'],
])('the box of %j says what a tick does', (row, attributes) => {
  expect(cell('checkboxFormatter', null, row)).toContain(attributes)
})

test('a page that is read-only has no box to leave a row out, and locks those of the surcharges', () => {
  zavInstance.data = { isReadonly: true }
  expect(cell('checkboxFormatter', null, { id: 'a' })).toBe('')
  // Unlike the box above, this one is still drawn, so the user sees its state but cannot change
  // it.
  expect(cell('checkboxTristateFormatter', null, { counts: true }, { checkedFlag: 'counts' })).toContain(
    'checked disabled',
  )
})
