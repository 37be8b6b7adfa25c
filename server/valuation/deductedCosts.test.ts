/*
 * Runs one sample case through a started server and checks two answers of a valuation about tyres:
 * the doubts about repair costs that it has taken over, and the names of entered amounts that are
 * for tyres although their tread counts already. Tests write tread depths straight into the stored
 * case, put a cost into a condition report or a contract, and enter amounts by PATCH requests.
 * They share server and case, so what one test leaves is there for the next. The rows of the
 * middle test instead bring back what they kept at their start.
 */
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest'
import type { ValuationRecord } from '../../www/app/valuation/types.ts'
import { startServer, type RunningServer } from '../app.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { newReport, reportsIn } from '../conditionReport/report.ts'
import { schemes } from '../conditionReport/schemes.ts'
import { edits, sampleCase } from '../testing/sampleCase.ts'
import { readyToValue } from './testing/readyToValue.ts'

let server: RunningServer
/**
 * The server is handed over as a function because it is assigned only in beforeAll, after this
 * line has run.
 */
const { id, store, cases, report, contract, request, keep, bringBack } = sampleCase(() => server)
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

const tyres = { price: 120, count: 4 }
const newTyres = tyres.price * tyres.count

function wearTo(depth: number): void {
  cases().update(id, ({ vehicle_data: { vehicle_axle: axles } }) => {
    for (const axle of axles!.mounted!)
      Object.assign(axle, { price: tyres.price, tread_depth_left_outer: depth, tread_depth_right_outer: depth })
  })
}

/**
 * A report with a wheels position has to be stored first, or find yields nothing to take the id
 * from. The considered amount is spread last, so `more` can replace the 480 of repair cost but not
 * that amount.
 */
const consider = (amount: number, more: object = {}): unknown =>
  request('caseStateAssessmentItem', 'PATCH', {
    parameters: { itemId: report().positions.find(({ key }) => key === 'wheels')!.id },
    body: edits({ repair_cost_total: newTyres, ...more, dealer_proc_price_considered: amount }),
  })
const deduct = (members: object): unknown => request('caseValuation', 'PATCH', { body: edits(members) })

/**
 * The first request asks for a valuation and its answer is dropped; the doubts are read by the
 * second. Each call thus reflects the tread and entries of that moment.
 */
function toldOfValue(): unknown {
  request('caseValuation', 'GET', { query: { valuate: 'true' } })
  return request<{ content: ValuationRecord }>('caseValuation', 'GET').content.valuation.doubts
}

test('a value says that it is less by new tyres and by the wear of the old ones, also where that was found later', () => {
  cases().update(id, (record) => void readyToValue(record))
  reportsIn(store()).set(id, newReport(schemes[1]!, 'en', 40))
  wearTo(8)
  consider(newTyres)
  deduct({ 'valuation/repair_costs': newTyres })
  expect(toldOfValue()).toEqual([])
  // Only the tread changes here; the 480 that were entered before stay, and the doubt arises from
  // the wear alone.
  wearTo(2)
  expect(toldOfValue()).toEqual([{ kind: 'wornTyres' }])
  deduct({ 'valuation/values_source': 'ASSESSOR', 'valuation/sales_price_other_gross': 9000 })
  expect(toldOfValue(), 'no wear is off a price of the assessor’s own').toEqual([])
  deduct({ 'valuation/values_source': 'ZAV' })
  consider(newTyres / 2)
  expect(toldOfValue(), 'what goes beyond the wear').toEqual([])
})

const newTyre = { type: 1, processNumber: 12030, repairCode: 'E', price: tyres.price } as const
const change = (way: string, description: string) => () =>
  deduct({ [`valuation/${way}_in_details`]: [{ description, gross: 300 }] })
/** A decrease that is what the report has for tyres and rims. */
function lose(amount: number): void {
  // Nothing is considered in the purchase price, so the loss counts solely as a reduction in
  // value. Entering the same amount as decrease ties it to the report: 480 is known as new tyres,
  // 77 is not.
  reportsIn(store()).set(id, newReport(schemes[1]!, 'en', 40))
  consider(0, { repair_cost_total: amount, value_red_there_of_above_average: amount })
  deduct({ 'valuation/decrease_in_value': amount })
}
/**
 * A function, since the rows of the table are built before any server runs and the result exists
 * only after the recalculation in the test.
 */
const repairCost = () => contract().result!
test.each([
  ['a decrease in value', change('decrease', 'Reifen abgefahren'), ['decrease_in_value']],
  ['a scratch', change('decrease', 'Streifen an der Tür'), []],
  ['what else wears', change('decrease', 'Bremsen abgefahren'), []],
  ['the losses of a condition report', () => lose(newTyres), ['decrease_in_value']],
  ['losses for anything else', () => lose(77), []],
  ['an increase in value', change('increase', 'Neue Reifen'), [], ['increase_in_value']],
  ['a second set that the case lacks', change('increase', 'Satz Winterreifen'), []],
  ['a repair', () => deduct({ 'valuation/repair_costs': repairCost().net }), ['repair_costs']],
  ['what wear leaves of it', () => deduct({ 'valuation/repair_costs': repairCost().claim.net }), []],
  ['another amount than its cost', () => deduct({ 'valuation/repair_costs': 33 }), []],
])('what is entered for tyres beside their tread is known: %s', (_, enter, ofWorn, ofNew: string[] = []) => {
  const untouched = keep()
  // Registered before the first change, so that a row that fails also leaves the case as it was.
  onTestFinished(() => bringBack(untouched))
  cases().update(id, (record) => void readyToValue(record))
  changeContract(store(), contract().id, (own) => (own.positions = [{ ...newTyre, nfaPercentage: 60 }]))
  // Has to come before enter(), as two rows read the cost of this result.
  recalculateContract(store(), contract().id)
  const namesAt = (depth: number): unknown => {
    wearTo(depth)
    return request<{ content: ValuationRecord }>('caseValuation', 'GET').content.valuation.amounts_for_tyres
  }
  enter()
  // Worn tyres at 2 are valued first, then good ones at 8, with the same entries. A row without a
  // fourth member expects no names for the good ones.
  expect([namesAt(2), namesAt(8)]).toEqual([ofWorn, ofNew])
})

test.each([
  ['neue Reifen mit Montage', true],
  ['tread below the limit', true],
  ['Bordsteinschaden', false],
  ['Felge und Reifen beschädigt', false],
  ['Winterreifen fehlen', false],
  ['', false],
])('new tyres that were typed with their fitting are known by what is written of them: "%s"', (comment, isTold) => {
  cases().update(id, (record) => void readyToValue(record))
  reportsIn(store()).set(id, newReport(schemes[1]!, 'de', 40))
  wearTo(2)
  // 480 + 60 = 540 is no longer the price of the tyres alone, so the comment has to tell what the
  // cost is for.
  const withFitting = newTyres + 60
  consider(withFitting, { comment, repair_cost_total: withFitting })
  deduct({ 'valuation/repair_costs': withFitting })
  expect(toldOfValue()).toEqual(isTold ? [{ kind: 'wornTyres' }] : [])
})
