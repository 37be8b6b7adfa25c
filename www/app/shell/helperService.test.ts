/*
 * Checks the pure helpers on one shared instance, which is possible because none of those called
 * here keeps state. Expected values are written out, and `toBe` is used where the very same object
 * must come back.
 */
import { expect, test } from 'vitest'
import { HelperService } from './helperService.ts'

const helper = new HelperService()

test('hashes wrap to 32 bits', () => {
  // For "abc": 97, then 97 * 31 + 98 = 3105, then 3105 * 31 + 99 = 96354.
  expect([helper.hashCode(''), helper.hashCode('a'), helper.hashCode('abc')]).toEqual([0, 97, 96354])
  expect(helper.hashCode('Sonderausstattung Leder')).toBe(-2136662394)
})

test('lists are filled at the end or the front, in a copy unless asked otherwise', () => {
  const list = [1, 2]
  // The sign only picks the side: -5 means five entries, so three zeros go in front of the two.
  expect(helper.arrayPad(list, -5, 0)).toEqual([0, 0, 0, 1, 2])
  expect(helper.arrayPad(list, 1, 0)).toEqual([1, 2])
  expect(list).toEqual([1, 2])
  expect(helper.arrayPad(true, list, 3, 0)).toBe(list)
  expect(list).toEqual([1, 2, 0])
  expect(() => helper.arrayPad(list, 2.5, 0)).toThrow('length must be an integer')
  expect(() => helper.arrayPad('ab' as never, 2, 0 as never)).toThrow('must be an array')
})

test('the next member of a record', () => {
  const record = { a: 1, b: 2 }
  // An unknown name has index -1, and one more is 0, hence the first member.
  expect(['a', 'b', 'c', 1].map((name) => helper.getNextObjectKey(record, name))).toEqual(['b', -1, 'a', 'a'])
})

test('colours', () => {
  expect(helper.rgbStringToHex('rgba(0, 43, 55, 0.5)')).toBe('#002b37')
  expect(helper.rgbStringToHex('red')).toBe('red')
  expect(helper.hexToRgb('#002B37').combined()).toBe('rgb(0,43,55)')
  // The pattern wants six digits, so the short form yields nulls.
  expect(helper.hexToRgb('#fff').combined()).toBe('rgb(null,null,null)')
})

test('an offline answer is the envelope itself with its payload', () => {
  const envelope = { resultCode: 'OK', responseStatus: 200 }
  expect(helper.mimicBackendResponse({ id: 1 }, 'casedata', envelope)).toBe(envelope)
  expect(envelope).toEqual({ resultCode: 'OK', responseStatus: 200, casedata: { id: 1 } })
})
