/*
 * Checks that formattingHelperMobile changes the shared helper itself, and that formatTime, which
 * it does not replace, follows the new notation through formatFloat.
 */
import { expect, test } from 'vitest'
import { formattingHelper } from './formattingHelper.ts'
import { formattingHelperMobile } from './formattingHelperMobile.ts'

test('the one helper writes and reads plain numbers from then on', () => {
  // The copy must be taken before the call, which overwrites members in place; the last line puts
  // them back.
  const original = { ...formattingHelper }
  expect(formattingHelperMobile()).toBe(formattingHelper)
  expect(formattingHelper.formatFloat(1234.5, 2)).toBe('1234.50')
  expect(formattingHelper.formatFloat(1234.5, 0)).toBe('1235')
  expect(formattingHelper.formatCurrency(5)).toBe('5.00')
  expect(formattingHelper.formatTime(1.5)).toBe('1.50')
  expect(['1,5', '-', ' '].map((text) => formattingHelper.parseFloat(text))).toEqual([1.5, Number.NaN, null])
  expect(formattingHelper.parseInteger('1.234')).toBe(1234)
  Object.assign(formattingHelper, original)
})
