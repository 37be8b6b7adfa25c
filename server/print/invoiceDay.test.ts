import { afterEach, expect, test, vi } from 'vitest'
import { calculate } from '../calculation/calculate.ts'
import { contractWith, door } from '../calculation/testing/testContract.ts'
import { Store } from '../store.ts'
import { invoiceDayOf } from './invoiceDay.ts'

afterEach(() => void vi.useRealTimers())

test.each([
  ['printed again keeps its date', 'R-1', 'R-1', door('E'), '30.12.2026'],
  ['with another amount has that of today', 'R-1', 'R-1', door('I', { time: 9 }), '02.01.2027'],
  ['with another number has that of today', 'R-1', 'R-2', door('E'), '02.01.2027'],
  ['without a number has that of today', undefined, undefined, door('E'), '02.01.2027'],
])('an invoice %s', (_, first, second, work, day) => {
  const store = new Store(':memory:')
  const print = (invoiceNumber: string | undefined, position: typeof work, now: string) => {
    vi.useFakeTimers({ toFake: ['Date'], now: Date.parse(now) })
    const contract = { ...contractWith([position]), order: { invoiceNumber } }
    return invoiceDayOf({ store, contract, costs: calculate(contract) })
  }
  expect(print(first, door('E'), '2026-12-30T09:00:00Z')).toBe('30.12.2026')
  expect(print(second, work, '2027-01-01T23:30:00Z')).toBe(day)
  store.close()
})
