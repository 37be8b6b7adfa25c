/**
 * Somebody types an amount after what the condition report shows him, there or elsewhere, and then corrects a defect. Either he comes to the amounts
 * of who had it right from the beginning, or he is told.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { lacksLoss } from '../../www/app/conditionReport/findingsFormula.ts'
import type { Amount } from '../../www/app/conditionReport/types.ts'
import type { ValuationRecord } from '../../www/app/valuation/types.ts'
import { startServer, type RunningServer } from '../app.ts'
import { cents } from '../calculation/money.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { resultsIn } from '../results/amounts.ts'
import { doubtsAboutResults } from '../results/doubts.ts'
import { edits, sampleCase } from '../testing/sampleCase.ts'
import { readyToValue } from '../valuation/testing/readyToValue.ts'
import { relativeValueOf } from './relativeValue.ts'
import { doubtsAboutPosition } from './repair.ts'
import { newReport, reportsIn, totalOf, type Position } from './report.ts'
import { schemes, type PositionKey } from './schemes.ts'

let server: RunningServer
/**
 * The server goes in as a function because it is not started until `beforeAll`, after this line
 * has run.
 */
const { id, store, cases, stored, report, contract, request, edit, keep, bringBack } = sampleCase(() => server)
const value = (): unknown => request('caseValuation', 'GET', { query: { valuate: 'true' } })

const [cost, loss, price] = [
  'repair_cost_total',
  'value_red_there_of_above_average',
  'dealer_proc_price_considered',
] as const satisfies Amount[]

const defects = ['front', 'left', 'keys'] as const satisfies PositionKey[]
/**
 * Looks the position up anew at each call, so that it shows the amounts of now, also after
 * `bringBack` has exchanged the state.
 */
const defect = (key: PositionKey): Position => report().positions.find((position) => position.key === key)!
const enter = (key: PositionKey, name: Amount, amount: number | null): unknown =>
  request('caseStateAssessmentItem', 'PATCH', {
    parameters: { itemId: defect(key).id },
    body: edits({ [name]: amount }),
  })
/** A new one empties what was entered for the one before, as the app does it. */
function enterCost(key: PositionKey, amount: number | null): void {
  enter(key, cost, amount)
  for (const name of [loss, price]) enter(key, name, null)
}
/**
 * The share that the report would propose, worked out here and sent as an ordinary edit: a cost of
 * 900 at a relative value of 30 gives 270. The cost must have been entered before.
 */
const takeLoss = (key: PositionKey): unknown =>
  enter(key, loss, cents((defect(key)[cost]! * report().settings.relative_vehicle_value!) / 100))
const renewLosses = (): unknown =>
  request('caseStateAssessment', 'PUT', { parameters: { item: 'recalculate_with_relative_vehicle_value' } })

const total = (name: Amount): number => totalOf(report(), name)!
const repairCost = (): number => Number(resultsIn(stored(), 'calculation').costs_repair_net)
/**
 * Rounds to the nearest multiple of the unit, as somebody does who types from memory: `to(10,
 * 274)` is 270, `to(50, 516)` is 500.
 */
const to = (unit: number, amount: number): number => Math.round(amount / unit) * unit
/**
 * Switches the calculation to manual values first, then writes each amount as an edit of its own.
 */
function enterByHand(members: object): void {
  edit({ calculation_values_source: 'MANUAL' })
  for (const [name, amount] of Object.entries(members)) edit({ [`result/calculation/${name}`]: amount as number })
}
const deduct = (members: object): unknown => request('caseValuation', 'PATCH', { body: edits(members) })

/**
 * What somebody may type after the amounts shown to him. These are functions because each runs on
 * different states and has to read the amounts of that moment: the whole cost of the keys is 180
 * at first, but 260 once "another key" has been corrected.
 */
const entries: Record<string, () => unknown> = {
  'the whole cost of a defect': () => enter('keys', loss, defect('keys')[cost]),
  'the loss of a defect, in the purchase price': () => enter('front', price, to(10, defect('front')[loss]!)),
  'all repair costs, as those of the case': () => enterByHand({ costs_repair_net: total(cost) }),
  'all losses, as the repair cost of the case': () => enterByHand({ costs_repair_net: total(loss) }),
  'all losses, as the claim': () => enterByHand({ costs_repair_net: total(cost), claims_amount_net: total(loss) }),
  'all losses, rounded, as the claim': () =>
    enterByHand({ costs_repair_net: total(cost), claims_amount_net: to(10, total(loss)) }),
  'all losses, as the diminution in value': () => edit({ 'result/calculation/reduced_market_value': total(loss) }),
  'what counts in the purchase price, as the claim': () =>
    enterByHand({ costs_repair_net: total(cost), claims_amount_net: total(price) }),
  'the repair of the case and of the defects, in the valuation': () =>
    deduct({ 'valuation/repair_costs': cents(repairCost() + total(price)) }),
  'each repair cost, as a line of the decrease in value': () =>
    deduct({ 'valuation/decrease_in_details': defects.map((key) => ({ description: key, net: defect(key)[cost] })) }),
  'all losses, rounded, as repair costs of the valuation': () =>
    deduct({ 'valuation/repair_costs': to(50, total(loss)) }),
  'all losses, in the valuation': () => deduct({ 'valuation/decrease_in_value': total(loss) }),
}

/**
 * Corrections made after the typing. None of them repeats the typed entry; whether its amount
 * still fits is what the test asks.
 */
const changes: Record<string, () => unknown> = {
  'a dearer defect'() {
    // `enterCost` has emptied the loss and the price, so both are entered again, and the loss
    // first because the price is read from it.
    enterCost('front', 1400)
    takeLoss('front')
    enter('front', price, defect('front')[loss])
  },
  'a defect that is none': () => enterCost('left', null),
  'another key': () => enterCost('keys', 260),
  'another relative value'() {
    request('caseStateAssessment', 'PATCH', { body: edits({ relative_vehicle_value: 30 }) })
    renewLosses()
  },
  'another mileage': () => edit({ 'vehicle_data/vehicle_mileage_read': 191_280 }),
  'fewer parts in the calculation'() {
    // Only the first position stays in the contract. The recalculation then brings its amounts in
    // line with that.
    changeContract(store(), contract().id, (own) => void (own.positions = own.positions.slice(0, 1)))
    recalculateContract(store(), contract().id)
  },
}

/**
 * The state with three defects and a finished valuation, before anybody types an amount from it.
 * `corrected` holds the same state after each change, by the name of the change.
 */
let untouched: ReturnType<typeof keep>
const corrected: Record<string, ReturnType<typeof keep>> = {}
beforeAll(async () => {
  server = await startServer()
  cases().update(id, (record) => void readyToValue(record))
  reportsIn(store()).set(id, newReport(schemes[0]!, 'en', relativeValueOf(stored())))
  // The order within the loop matters: the loss is worked out from the stored cost, and the price
  // is copied from the stored loss.
  for (const [key, amount] of [
    ['front', 900],
    ['left', 640],
    ['keys', 180],
  ] as const) {
    enterCost(key, amount)
    takeLoss(key)
    enter(key, price, defect(key)[loss])
  }
  value()
  untouched = keep()
  for (const [name, change] of Object.entries(changes)) {
    // Each change starts from the same state, or the corrections would add up.
    bringBack(untouched)
    change()
    renewLosses()
    corrected[name] = keep()
  }
})
afterAll(() => server.close())

/**
 * The amounts that somebody goes by in the end, with 0 for a missing one. Their order has to match
 * the list that `told` returns, since the test pairs the two by index.
 */
function paidBy(): Record<string, number> {
  const { calculation, valuation } = stored().result
  const amounts = {
    repair: calculation.costs_repair_gross,
    claim: calculation.claims_amount_gross,
    diminution: calculation.reduced_market_value,
    purchase: valuation.purchase_price_gross,
    losses: totalOf(report(), loss),
    considered: totalOf(report(), price),
  }
  return Object.fromEntries(Object.entries(amounts).map(([name, amount]) => [name, Number(amount ?? 0)]))
}

/**
 * Whether the user is warned of each amount in `paidBy`, in the same order. The purchase price
 * counts as doubted by the results or by the valuation itself. The last two, losses and
 * considered, share one answer: it is enough that any position lacks its loss or has a doubt.
 */
function told(): boolean[] {
  const doubts = doubtsAboutResults(store(), stored()).flatMap(({ amounts }) => amounts)
  const isNamed = (name: string): boolean => doubts.includes(name)
  const { content } = request<{ content: ValuationRecord }>('caseValuation', 'GET')
  const isValueDoubted = isNamed('purchase_price_gross') || (content.valuation.doubts as unknown[]).length > 0
  const isDefectNamed = report().positions.some(
    (position) => lacksLoss(position) || doubtsAboutPosition(store(), stored(), report(), position).length > 0,
  )
  return [
    ...['costs_repair_gross', 'claims_amount_gross', 'reduced_market_value'].map(isNamed),
    isValueDoubted,
    isDefectNamed,
    isDefectNamed,
  ]
}

// Compares two orders of the same steps. In the late one the amount is typed first and the defect
// corrected afterwards; in the right one the correction is already there when the amount is typed.
// Each amount must come out alike, or `told` must have named it.
test.each(Object.entries(entries))('nobody goes by an old amount unawares who has typed %s', (_, type) => {
  bringBack(untouched)
  type()
  const entered = keep()
  const wrong = Object.entries(changes).flatMap(([name, change]) => {
    bringBack(entered)
    change()
    value()
    // Read before `bringBack` puts another state in place, as both functions look at what is
    // stored now.
    const [late, isTold] = [paidBy(), told()]
    bringBack(corrected[name]!)
    type()
    value()
    return Object.entries(paidBy()).flatMap(([amount, right], index) => {
      // A difference of up to 10, or of 1 % if that is more, is accepted, as some entries are
      // rounded: 500 may be off by 10, 3000 by 30.
      const isAlike = Math.abs(late[amount]! - right) <= Math.max(10, right / 100)
      return isAlike || isTold[index] ? [] : `${name}: ${amount} ${late[amount]} in place of ${right}`
    })
  })
  // Comparing with an empty list makes a failure show all wrong amounts of this entry together,
  // not just the first.
  expect(wrong).toEqual([])
})
