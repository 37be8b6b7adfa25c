/*
 * Checks which date an invoice bears and what the dialog tells about its number beforehand.
 * invoiceNotesOf only reads what was printed, while invoiceDayOf also records the print, so the
 * tests ask for the notes first, as a user would see them.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { calculate } from '../calculation/calculate.ts'
import { contractWith, door } from '../calculation/testing/testContract.ts'
import { Store } from '../store.ts'
import { invoiceDayOf, invoiceNotesOf } from './invoiceDay.ts'

afterEach(() => void vi.useRealTimers())

test('whoever prints a number once more for another amount reads which invoice has it already', () => {
  const store = new Store(':memory:')
  const jobOf = (invoiceNumber: string, time: number) => {
    const contract = { ...contractWith([door('I', { manualWorkTime: 1, time })]), order: { invoiceNumber } }
    return { store, contract, costs: calculate(contract), language: 'de' as const }
  }
  const told = (...job: Parameters<typeof jobOf>) => invoiceNotesOf(jobOf(...job)).otherInvoiceOfNumber
  expect(told('R-1', 1)).toBeUndefined()
  invoiceDayOf(jobOf('R-1', 1))
  expect(told('R-1', 1)).toBeUndefined()
  // Another number has no earlier print, whatever its amount.
  expect(told('R-2', 2)).toBeUndefined()
  // 124 an hour, and tax.
  expect(told('R-1', 2)).toBe('147,56 EUR')
  store.close()
})

test.each([
  ['printed again keeps its date', 'R-1', 'R-1', door('E'), '30.12.2026'],
  ['keeps its date with another amount, too', 'R-1', 'R-1', door('I', { time: 9 }), '30.12.2026'],
  ['with another number has that of today', 'R-1', 'R-2', door('E'), '02.01.2027'],
  ['without a number has that of today', undefined, undefined, door('E'), '02.01.2027'],
])('an invoice %s', (_, first, second, work, day) => {
  const store = new Store(':memory:')
  const print = (invoiceNumber: string | undefined, position: typeof work, now: string) => {
    // Only the date is faked; timers go on as usual.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.parse(now) })
    // The calculation may have been deleted and made anew.
    const contract = { ...contractWith([position]), id: now, order: { invoiceNumber } }
    const job = { store, contract, costs: calculate(contract), language: 'de' as const }
    return [invoiceNotesOf(job).invoiceDated, invoiceDayOf(job)]
  }
  expect(print(first, door('E'), '2026-12-30T09:00:00Z')).toEqual([undefined, '30.12.2026'])
  // The dialog names a date only if it is not that of today.
  const told = day === '30.12.2026' ? day : undefined
  // Half past eleven at night in UTC is already 2 January in local time, so a day taken from UTC
  // would fail here.
  expect(print(second, work, '2027-01-01T23:30:00Z'), 'as the dialog has said').toEqual([told, day])
  store.close()
})
