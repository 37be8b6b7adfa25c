/*
 * Adds a position priced at 300 to a sample case, recalculates it, and checks whether that amount
 * counts as repair cost or is only paid along with it. Towing and a rental car have to stay out
 * wherever the repair is weighed against the vehicle's value, bids or a purchase price, while a
 * part with a similar name has to count. Both tests work on one case on one server, so they begin
 * with keep and end with bringBack.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { besideRepairIn } from '../../www/app/results/repairAmountsFormula.ts'
import type { ValuationRecord } from '../../www/app/valuation/types.ts'
import { startServer, type RunningServer } from '../app.ts'
import { calculate } from '../calculation/calculate.ts'
import { percent } from '../costRates/standardRates.ts'
import { evaluatedResultOf } from './evaluation.ts'
import { resultsOf } from '../calculation/resultTypes.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { CompromiseDeclarationPP } from '../print/compromiseDeclaration.ts'
import { edits, sampleCase } from '../testing/sampleCase.ts'
import { isRepairDearer, resultsIn } from './amounts.ts'
import { bidsIn } from './bids.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())
/**
 * The server is handed over as a function because beforeAll assigns it only after this line has
 * run.
 */
const { store, cases, stored, contract, request, edit, id, keep, bringBack } = sampleCase(() => server)

/** Whether the repair is held for dearer than the vehicle: by the case, the web and a settlement. */
function areDearer(): unknown[] {
  const own = contract()
  const results = resultsOf(own)
  // The settlement is printed in English since the sentence looked for below is the English one.
  const job = { store: store(), contract: own, costs: results[0]!.costs, results, language: 'en' as const }
  const settlement = JSON.stringify(CompromiseDeclarationPP.content(job))
  return [
    isRepairDearer(stored()),
    evaluatedResultOf(store(), own, 'en').evalWarnLevel === 2,
    settlement.includes('The repair costs more than'),
  ]
}

test.each([
  ['Abschleppen', true],
  ['Mietwagen, 5 Tage', true],
  ['Abschleppöse', false],
])('%s is paid with the repair, but is it a part of it?', (processName, isBeside) => {
  const kept = keep()
  const before = calculate(contract())
  // The bid carries the repair cost from before the new position. It is for another repair once
  // the present cost is more than 1 percent off that.
  cases().update(id, ({ salvage }) => void (salvage.bids = [{ id: 'b1', amount: 500, repair_cost: before.gross }]))
  changeContract(store(), contract().id, ({ positions }) => {
    positions.push({ type: 2, processNumber: 0, processName, repairCode: 'N', price: 300 })
  })
  recalculateContract(store(), contract().id)
  const { gross, net } = contract().result!
  // 300 and 19 percent of tax make 357. The total grows by that in either case, as the position is
  // paid anyway.
  expect(gross).toBeCloseTo(before.gross + 357)
  cases().update(id, ({ result }) => {
    // The value lies 100 above the old repair cost, so that the 357 alone decide: counted, they
    // make the repair 257 dearer than the vehicle, and left out, it stays 100 below.
    Object.assign(result.valuation, { replacement_value_gross: before.gross + 100, replacement_value_net: null })
  })
  const isDearer = !isBeside
  expect(areDearer()).toEqual([isDearer, isDearer, isDearer])
  expect(
    bidsIn(stored()).every((bid) => bid.other_repair_cost),
    'whether bids are for another repair',
  ).toBe(isDearer)
  expect(besideRepairIn(resultsIn(stored(), 'calculation'), 'claims_amount')).toBeCloseTo(isBeside ? 357 : 0)

  edit({ calculation_values_source: 'MANUAL' })
  expect(areDearer(), 'by hand, where nobody has changed it').toEqual([isDearer, isDearer, isDearer])

  const offered = () => request<{ content: ValuationRecord }>('caseValuation', 'GET').content.calculation_result
  const repair = isBeside ? before.net : net
  expect(offered()?.repair_costs, 'what lowers a purchase price').toBe(repair)
  // Sending back the very amount that was offered does not turn it into an entered one, so the
  // source stays the calculation.
  request('caseValuation', 'PATCH', { body: edits({ 'valuation/repair_costs': repair }) })
  expect(stored().valuation.repair_costs_source).toBe('CALCULATION')

  // This is 20 above the value. If the 357 were still taken off an entered cost, towing would
  // leave it below the value.
  edit({ 'result/calculation/costs_repair_gross': before.gross + 120 })
  expect(isRepairDearer(stored()), 'an agreed cost is that of the repair').toBe(true)
  bringBack(kept)
})

test('a discount on the total is off the towing, too', () => {
  const kept = keep()
  changeContract(store(), contract().id, ({ positions, costRateFactors }) => {
    positions.push({ type: 2, processNumber: 0, processName: 'Abschleppen', repairCode: 'N', price: 300 })
    costRateFactors.CalculationFactor!.discount = percent(10)
  })
  recalculateContract(store(), contract().id)
  // The discount comes first and the tax after it: 300 less 10 percent is 270, and with 19 percent
  // 321.30.
  expect(besideRepairIn(resultsIn(stored(), 'calculation'), 'costs_repair')).toBe(321.3)
  bringBack(kept)
})
