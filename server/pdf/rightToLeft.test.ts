/*
 * Pins the order and line breaks that Hebrew passages get, while Latin text around them stays put.
 */
import { expect, test } from 'vitest'
import { inPrintOrder } from './rightToLeft.ts'

test.each([
  ['Halter: אב גד, Berlin', 'Halter: גד_אב, Berlin'],
  ['אב 12-14 (גד)', '(גד)_12-14_אב'],
  [`${'אב '.repeat(20)}גד`, `${'אב_'.repeat(19)}אב\nגד`],
  [`אב${' '.repeat(130)}גד`, 'אב\nגד'],
  ['Straße 12', 'Straße 12'],
])('%j is set from left to right as %j', (text, printed) => {
  // No-break blanks become visible as underscores.
  expect(inPrintOrder(text).replaceAll('\u00a0', '_')).toBe(printed)
})
