/*
 * Checks when an amount that somebody has judged or typed is doubted because the figures behind it
 * have changed. `enter` goes through `editCase`, while repair cost, mileage and bids are changed
 * directly in the store. `named` then reads the stored case again and lists the doubted amounts,
 * so an empty list also means that nothing else in the case is in doubt.
 */
import { beforeEach, expect, test } from 'vitest'
import type { ResultPart } from '../../www/app/results/resultsFormula.ts'
import { fillWithSamples } from '../samples.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { editCase } from '../testing/editCase.ts'
import { Store } from '../store.ts'
import { doubtsAboutResults } from './doubts.ts'

let store: Store
beforeEach(() => {
  store = new Store(':memory:')
  fillWithSamples(store)
  return () => store.close()
})

const id = sampleCaseId(1)
const stored = (): CaseRecord => store.collection<CaseRecord>('case').get(id)!

function enter(part: ResultPart, members: object): void {
  editCase(store, id, (record) => {
    Object.assign(record.result[part], members)
  })
}

/** As many times what the repair cost at first. */
const repairFor = (times: number) =>
  store.collection<CaseRecord>('case').update(id, ({ result }) => {
    result.calculation.costs_repair_gross_zav = 3000 * times
  })

const named = (): string[] => doubtsAboutResults(store, stored()).flatMap(({ amounts }) => amounts)

// An approval is doubted only above 1.1 times the cost it was given at: 1.05 holds, as does a
// cheaper 0.5, but 1.2 does not. A diminution is doubted in both directions, at 1.5 as well as at
// 0.6.
test.each([
  [
    'a diminution of one’s own',
    'calculation',
    { reduced_market_value: 300 },
    { reduced_market_value: 450 },
    [1.2, 0.8],
    [1.5, 0.6],
  ],
  [
    'the approval of a repair',
    'vehicle',
    { repair_approval: true, repair_approval_date: '2026-03-02' },
    { repair_approval_date: '2026-03-20' },
    [1.05, 0.5],
    [1.2],
  ],
] as const)(
  '%s is out of date once the repair is quite another, until it is judged anew',
  (_, part, members, anew, like, other) => {
    repairFor(1)
    enter(part, members)
    for (const times of like) {
      repairFor(times)
      expect(named(), `${times} times`).toEqual([])
    }
    // The doubt bears the name of the first member, so `repair_approval` has to stand before its
    // date.
    const [name] = Object.keys(members)
    for (const times of other) {
      repairFor(times)
      expect(named(), `${times} times`).toEqual([name])
    }
    // Judging anew makes the cost of this moment the basis, 0.6 or 1.2 times the first one. So the
    // doubt is gone until the cost moves to 3 times.
    enter(part, anew)
    expect(named()).toEqual([])
    repairFor(3)
    expect(named()).toEqual([name])
    enter(part, { [name!]: null })
    expect(named()).toEqual([])
  },
)

test('of a lost vehicle nobody asks for another diminution', () => {
  repairFor(1)
  enter('calculation', { reduced_market_value: 300 })
  repairFor(4)
  enter('vehicle', { total_loss_code: 'ECONOMIC' })
  expect(named()).toEqual([])
})

test('a repair that is approved again on the same day holds once its date is emptied and entered anew', () => {
  repairFor(1)
  const approval = { repair_approval: true, repair_approval_date: '2026-03-02' }
  enter('vehicle', approval)
  repairFor(2)
  // The same date typed over itself would be no change, and the old cost would stay noted.
  // Emptying it in between makes a new judgement at the doubled cost.
  for (const date of [null, approval.repair_approval_date]) enter('vehicle', { repair_approval_date: date })
  expect(named()).toEqual([])
})

test('a salvage value that was told for another vehicle, or is a share of another value, is out of date, but no bid is', () => {
  const worth = (replacement_value_gross: number) => enter('valuation', { replacement_value_gross })
  const isNamed = () => named().includes('price_salvage_gross')
  const type = (price_salvage_gross: number | null) => enter('vehicle', { price_salvage_gross })
  // The comma sets the value first and then gives whether the salvage value is doubted at it.
  const worthBy = (values: number[]) => values.map((value) => (worth(value), isNamed()))
  worth(17_550)
  type(5270)
  // 5,270 is about 30 percent of 17,550. It is doubted at 14,350, but no longer once the value is
  // back.
  expect(worthBy([17_000, 14_350, 17_550]), 'a share').toEqual([false, true, false])
  type(4080)
  expect(worthBy([14_350, 17_550]), 'told by a buyer').toEqual([false, false])
  const drive = (kilometres: number) =>
    store.collection<CaseRecord>('case').update(id, (record) => {
      record.vehicle_data.vehicle_mileage_read = kilometres
    })
  drive(141_280)
  expect(isNamed()).toBe(true)
  for (const amount of [null, 4080]) type(amount)
  expect(isNamed(), 'entered again').toBe(false)

  const bid = { id: 'bid', amount: 4310, bidder_name: 'Autohof' }
  store.collection<CaseRecord>('case').update(id, ({ salvage }) => void (salvage.bids = [bid]))
  type(4310)
  // This is again a change of 100,000 kilometres, as large as a doubt could need, but the typed
  // amount now equals a bid.
  drive(41_280)
  expect(isNamed(), 'the amount of a bid').toBe(false)
})
