/*
 * Checks the number of digits, a country prefix, and that countries without a listed number accept
 * any postcode.
 */
import { expect, test } from 'vitest'
import { isPostcodeOf } from './postcodeFormula.ts'

test.each([
  ['DE', '20457', true],
  ['DE', '1230', false],
  ['AT', ' A-1230', true],
  ['GB', 'EC1A 1BB', true],
  ['DE', '', true],
  [undefined, '1230', true],
])('for %s, %o is %s', (country, postcode, fits) => expect(isPostcodeOf(country, postcode)).toBe(fits))
