import { expect, test } from 'vitest'
import { positionsFor } from './repairs.ts'

test('the typed lines of a van tell left from right', () => {
  const lines = positionsFor('heavy', false).map(({ processName, repairCode }) => `${processName} ${repairCode}`)
  expect(lines).toEqual(expect.arrayContaining(['Crash box left E', 'Crash box right E']))
  expect(lines).toEqual([...new Set(lines)])
})
