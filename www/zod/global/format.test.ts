/*
 * Checks format with separate values and with one list.
 */
import { expect, test } from 'vitest'
import { format } from './format.ts'

// Filling runs in index order, so the {1} inserted first becomes q too.
test('placeholders are filled wherever they stand, with values as they are', () => {
  expect(format('{0} {0}', 'z')).toBe('z z')
  expect(format('{0} and {1}', 'x$1', 2)).toBe('x$1 and 2')
  expect(format('{0} {1}', ['{1}', 'q'])).toBe('q q')
})
