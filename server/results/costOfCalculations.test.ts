/*
 * Checks that a repair cost or claim typed by hand from the totals of several calculations is
 * named as out of date once those totals change. openCase builds one case with two calculations
 * and hands out functions that all work on that same record. enter passes the record and its
 * earlier state to followResults, while correct, select and remove change the calculations alone,
 * so the typed amount stays and can fall behind.
 */
import { expect, onTestFinished, test } from 'vitest'
import { cents, sum } from '../calculation/money.ts'
import { useCalculation } from '../offlineService/toCase.ts'
import { fillWithSamples } from '../samples.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { Store } from '../store.ts'
import { followResults } from './follow.ts'
import { outdatedByHand } from './outdatedByHand.ts'

/** A case with a second calculation, of what was found while the car was taken apart. */
function openCase() {
  const store = new Store(':memory:')
  fillWithSamples(store)
  const record = store.collection<CaseRecord>('case').get(sampleCaseId(1))!
  onTestFinished(() => store.close())
  const { calculations } = record.calculations
  const [first] = calculations as [Calculation]
  // A deep copy, since costs assigns to the calculation itself and would otherwise change both.
  // The id must differ for select to tell them apart.
  const further = { ...structuredClone(first), id: 'further' }
  calculations.splice(1, Infinity, further)
  const costs = (calculation: Calculation, gross: number): void => {
    const net = cents(gross / 1.19)
    for (const block of ['costs_repair', 'claims_amount'])
      Object.assign(calculation, { [`result_${block}_gross`]: gross, [`result_${block}_net`]: net })
    useCalculation(record)
  }
  costs(first, 2147.32)
  costs(further, 861.17)
  const enter = (members: object, change?: (own: CaseRecord) => unknown): void => {
    // Copied before anything changes, since followResults gets the state before and after.
    const before = structuredClone(record)
    change?.(record)
    Object.assign(record.result.calculation, members)
    followResults(store, record, before)
  }
  enter({}, (own) => (own.calculation_values_source = 'MANUAL'))
  return {
    enter,
    totals: () => calculations.map((own) => Number(own.result_costs_repair_gross)),
    correct: () => costs(further, 1290.4),
    select(id = first.id) {
      record.calculations.selected = id
      useCalculation(record)
    },
    remove() {
      // A new array: totals goes on reading the former one, with both calculations in it.
      record.calculations.calculations = [first]
    },
    isNamed: (amount: string) => outdatedByHand(record, store).includes(amount),
  }
}

/**
 * To the nearest 50: 2147.32 and 861.17 make 3008.49, and so 3000.
 */
const roundedSum = (totals: number[]): number => Math.round(sum(totals) / 50) * 50

test.each<[string, string, (totals: number[]) => number]>([
  ['a repair cost', 'the sum of all calculations', sum],
  ['a repair cost', 'that sum, rounded', roundedSum],
  ['a repair cost', 'another calculation than the selected one', ([, further]) => further!],
  ['a claim', 'the sum of all calculations', sum],
])('%s by hand is out of date once what it was entered after has changed: %s', (kind, _, totalIn) => {
  const { enter, totals, correct, select, remove, isNamed: isOutdated } = openCase()
  const amount = kind === 'a claim' ? 'claims_amount_gross' : 'costs_repair_gross'
  const isNamed = () => isOutdated(amount)
  // Reads the totals when called, so the second call enters the corrected sum, 3437.72 instead of
  // 3008.49.
  const renew = () => enter({ [amount]: totalIn(totals()) })
  renew()
  expect(isNamed()).toBe(false)
  select('further')
  expect(isNamed(), 'while only another one is selected').toBe(false)
  select()
  correct()
  expect(isNamed()).toBe(true)
  renew()
  expect(isNamed()).toBe(false)
  remove()
  expect(isNamed(), 'after one was deleted').toBe(true)
})

test('the claim for a lost vehicle is not taken for the sum of all calculations that is near it', () => {
  const { enter, correct, isNamed } = openCase()
  enter({}, (record) => {
    Object.assign(record.result.vehicle, { total_loss_code: 'ECONOMIC', price_salvage_gross: 990 })
    Object.assign(record.result.valuation, { replacement_value_gross: 4000 })
  })
  // The value of 4000 less 990 of salvage is 3010, only 1.51 off the sum of 3008.49. When the
  // correction moves that sum to 3437.72, the claim still is what the loss comes to.
  enter({ claims_amount_gross: 3010 })
  correct()
  expect(isNamed('claims_amount_gross')).toBe(false)
})
