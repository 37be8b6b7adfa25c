/*
 * Checks that typed repair lines name the side of paired parts.
 */
import { expect, test } from 'vitest'
import { positionsFor } from './repairs.ts'

test('the typed lines of a van tell left from right', () => {
  const lines = positionsFor('heavy', false).map(({ processName, repairCode }) => `${processName} ${repairCode}`)
  expect(lines).toEqual(expect.arrayContaining(['Deformationselement links E', 'Deformationselement rechts E']))
  // The set drops repeats, so equality means no line occurs twice.
  expect(lines).toEqual([...new Set(lines)])
})
