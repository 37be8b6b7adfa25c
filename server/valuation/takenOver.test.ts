/**
 * Somebody types an amount after what the app shows him elsewhere, and then corrects what that was worked out from. Either he comes to the amounts of
 * who had it right from the beginning, or the app tells him.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { ValuationRecord } from '../../www/app/valuation/types.ts'
import { startServer, type RunningServer } from '../app.ts'
import { relativeValueOf } from '../conditionReport/relativeValue.ts'
import { newReport, reportsIn, totalOf } from '../conditionReport/report.ts'
import { schemes } from '../conditionReport/schemes.ts'
import { withRates } from '../costRates/rates.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { resultsIn } from '../results/amounts.ts'
import { doubtsAboutResults, doubtsAboutTold } from '../results/doubts.ts'
import { edits, sampleCase } from '../testing/sampleCase.ts'
import { nameVehicle } from '../vehicleCatalogue/identify.ts'
import { faridBusiness } from '../vehicleCatalogue/vehicles.ts'
import { readyToValue } from './testing/readyToValue.ts'

/**
 * Assigned in beforeAll, after sampleCase has been called below. That is why sampleCase gets a
 * function: the variable itself would still be undefined at that point.
 */
let server: RunningServer
const { id, store, cases, stored, report, contract, request, edit, keep, bringBack } = sampleCase(() => server)
const editValuation = (members: object): unknown => request('caseValuation', 'PATCH', { body: edits(members) })
const valuation = () => request<{ content: ValuationRecord }>('caseValuation', 'GET').content.valuation
const run = (): unknown => request('caseValuation', 'GET', { query: { valuate: 'true' } })

/**
 * Rounds to the nearest multiple of the unit: to(50, 1234) gives round(24.68) × 50 = 1250. What is
 * typed may thus differ a little from the amount it was taken from.
 */
const to = (unit: number, amount: unknown): number => Math.round(Number(amount) / unit) * unit
const found = (name: string): number => Number(stored().result.valuation[name])
const repairCost = (): number => Number(resultsIn(stored(), 'calculation').costs_repair_gross)
const claim = (): number => Number(resultsIn(stored(), 'calculation').claims_amount_gross)
const losses = (): number => Number(totalOf(report(), 'value_red_there_of_above_average'))

/**
 * The amounts sit inside functions because they are worked out from the case as it stands at the
 * call. On a corrected case the same entry types another amount if the correction has moved its
 * source.
 */
const entries: Record<string, () => unknown> = {
  'repair costs': () => editValuation({ 'valuation/repair_costs_gross': to(50, repairCost()) }),
  'repair costs without tax': () =>
    editValuation({ 'valuation/repair_costs_gross': Number(resultsIn(stored(), 'calculation').costs_repair_net) }),
  'what is paid of the repair': () => editValuation({ 'valuation/repair_costs_gross': claim() }),
  'the losses of the condition report': () => editValuation({ 'valuation/decrease_in_value': to(10, losses()) }),
  'the losses of the condition report, without adding tax': () =>
    editValuation({ 'valuation/decrease_in_value_gross': losses() }),
  'one of them, without adding tax': () =>
    editValuation({ 'valuation/decrease_in_details': [{ description: 'Bumper', gross: losses() }] }),
  'the repair of old damage': () => editValuation({ 'valuation/decrease_in_value_gross': repairCost() }),
  'the repair of old damage, without tax': () =>
    editValuation({ 'valuation/decrease_in_value_gross': Number(resultsIn(stored(), 'calculation').costs_repair_net) }),
  'a selling price near the one that was found': () =>
    editValuation({
      'valuation/values_source': 'ASSESSOR',
      'valuation/sales_price_other_gross': to(100, found('replacement_value_gross')),
    }),
  'a base value by hand': () =>
    editValuation({
      'valuation/service': 'ZAV_MANUAL',
      'valuation/original_price_without_equipment_gross': 30_000,
      'valuation/base_price_gross': to(100, found('replacement_value_gross')),
    }),
  'a purchase price in the results': () =>
    edit({ 'result/valuation/purchase_price_gross': to(100, found('purchase_price_gross')) }),
}

/**
 * The model is named on a copy, and the fields that differ then go through an edit. The comparison
 * is by identity, so nested objects of the copy count as changed even when their content is equal.
 */
function correctModel(): void {
  const model = structuredClone(stored().vehicle_data)
  nameVehicle(model, faridBusiness, 'en')
  const now = Object.entries(model).filter(([name, value]) => stored().vehicle_data[name] !== value)
  edit(Object.fromEntries(now.map(([name, value]) => [`vehicle_data/${name}`, value])))
}
/**
 * Keeps the first position alone. The recalculation has to follow the change, as the repair costs
 * are to come from the shortened list.
 */
function leaveOutParts(): void {
  changeContract(store(), contract().id, (own) => void (own.positions = own.positions.slice(0, 1)))
  recalculateContract(store(), contract().id)
}
const correctLoss = (): unknown =>
  request('caseStateAssessmentItem', 'PATCH', {
    parameters: { itemId: report().positions[0]!.id },
    body: edits({ value_red_there_of_above_average: 900 }),
  })
const changes: Record<string, () => unknown> = {
  model: correctModel,
  mileage: () => edit({ 'vehicle_data/vehicle_mileage_read': 141_280 }),
  registration: () => edit({ 'vehicle_data/vehicle_first_registration': '2020-11-15' }),
  condition: () => edit({ 'vehicle_data/vehicle_state_zav_code': '4' }),
  repair: leaveOutParts,
  loss: correctLoss,
}

let untouched: ReturnType<typeof keep>
const corrected: Record<string, ReturnType<typeof keep>> = {}
// The cost rate has to be in the contract before it is recalculated, and the report is begun after
// that, because its relative value is read from the stored case. The valuation runs before the
// snapshot, so that untouched already holds results to type from.
beforeAll(async () => {
  server = await startServer()
  cases().update(id, (record) => void readyToValue(record))
  changeContract(store(), contract().id, (own) => {
    own.costRateFactors = withRates(own.costRateFactors, { CalculationFactor: { preDamageTotal: 300 } })
  })
  recalculateContract(store(), contract().id)
  const begun = newReport(schemes[0]!, 'en', relativeValueOf(stored()))
  Object.assign(begun.positions[0]!, { repair_cost_total: 2000, value_red_there_of_above_average: 600 })
  reportsIn(store()).set(id, begun)
  run()
  untouched = keep()
  // Every correction starts from the untouched case, so that they do not add up. The snapshots
  // show the case with its data put right before an amount is typed.
  for (const [name, change] of Object.entries(changes)) {
    bringBack(untouched)
    change()
    run()
    corrected[name] = keep()
  }
})
afterAll(() => server.close())

/**
 * A missing amount counts as 0, so a case without a salvage price can still be compared. The
 * replacement value has to stay first: areAlike takes one percent of it as the tolerance for all
 * three, such as 200 for 20,000.
 */
const paidBy = (): number[] => {
  const { valuation: values, vehicle } = stored().result
  const amounts = [values.replacement_value_gross, values.purchase_price_gross, vehicle.price_salvage_gross]
  return amounts.map((amount) => Number(amount ?? 0))
}
/** For one percent of the vehicle's value nobody wants to be asked. */
const areAlike = (one: number[], other: number[]): boolean =>
  one.every((amount, index) => Math.abs(amount - other[index]!) <= one[0]! / 100)

const isTold = (): boolean =>
  (valuation().doubts as unknown[]).length > 0 || doubtsAboutResults(store(), stored()).length > 0

// Two ways lead to the same data. Late: type, then correct. Early: correct, then type. Both end in
// a valuation run, and the amounts must agree within the tolerance unless the late way raised a
// doubt.
test.each(Object.entries(entries))('nobody goes by an old amount unawares who has typed %s', (_, enter) => {
  bringBack(untouched)
  enter()
  run()
  const entered = keep()
  // Collects a line for a correction that fails instead of stopping there, so one run shows every
  // pair of amounts that disagrees.
  const wrong = Object.entries(changes).flatMap(([name, change]) => {
    bringBack(entered)
    change()
    run()
    // Both have to be read before the next bringBack, since they look at the case as it is stored
    // at that moment.
    const [late, isLateTold] = [paidBy(), isTold()]
    bringBack(corrected[name]!)
    enter()
    run()
    return isLateTold || areAlike(paidBy(), late) ? [] : `${name}: ${late.join()} in place of ${paidBy().join()}`
  })
  expect(wrong).toEqual([])
})

const ownValues: Record<string, () => number> = {
  replacement_value_gross: () => found('replacement_value_gross') + 1300,
  purchase_price_gross: () => to(50, found('selling_price_gross') * 0.8),
}
test.each(
  Object.keys(ownValues).flatMap((name) => ['regular', 'neutral'].map((taxation) => [name, taxation] as const)),
)('another %s than that of the valuation is only that of the vehicle as it was: taxation %s', (name, taxation) => {
  const isOld = () => doubtsAboutResults(store(), stored()).some(({ amounts }) => amounts.includes(name))
  const told = ['model', 'mileage', 'registration'].map((change) => {
    bringBack(untouched)
    edit({ 'result/valuation/replacement_value_tax_type': taxation })
    run()
    // Typed after the run, because the own value is derived from what that run found under the
    // chosen taxation.
    edit({ [`result/valuation/${name}`]: ownValues[name]!() })
    const { vehicle_data: before } = stored()
    changes[change]!()
    const isToldThen = isOld()
    const changed = Object.keys(stored().vehicle_data).filter((each) => stored().vehicle_data[each] !== before[each])
    // Puts the old vehicle data back without another valuation; a field that was absent before is
    // sent as null. The doubt has to go with that alone.
    edit(Object.fromEntries(changed.map((each) => [`vehicle_data/${each}`, before[each] ?? null])))
    return [change, isToldThen, isOld()]
  })
  expect(told).toEqual([
    ['model', true, false],
    ['mileage', true, false],
    ['registration', true, false],
  ])
})

test.each(Object.keys(changes).filter((name) => ['model', 'mileage', 'registration'].includes(name)))(
  'a letter with the claim for a lost vehicle alone says that its value has another basis by now: %s',
  (change) => {
    bringBack(untouched)
    edit({ 'result/vehicle/total_loss_code': 'ECONOMIC' })
    edit({ 'result/vehicle/price_salvage_gross': 4150 })
    edit({ calculation_values_source: 'MANUAL' })
    // The claim is the replacement value less the salvage price: 20,000 would give 15,850. It so
    // rests on the vehicle's value although the calculation's source is manual.
    edit({ 'result/calculation/claims_amount_gross': found('replacement_value_gross') - 4150 })
    const named = (...beside: string[]) => {
      const { others } = doubtsAboutTold(store(), stored(), ['claims_amount_gross', ...beside])
      return [...new Set(others.flatMap(({ amounts }) => amounts))]
    }
    // Without this check first, a doubt that was there all along would pass for one caused by the
    // change.
    expect(named()).toEqual([])
    changes[change]!()
    expect(named()).toEqual(['claims_amount_gross'])
    expect(named('replacement_value_net')).toEqual(['replacement_value_net', 'claims_amount_gross'])
  },
)
