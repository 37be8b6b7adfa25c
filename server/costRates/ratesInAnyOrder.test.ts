/**
 * Rates come from a body shop, are typed in the app and on the web pages, and are corrected in each place. Those that don't concern each other give
 * the same amounts in any order, and one that is changed and set back leaves no trace.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { valueAt } from '../../www/app/calculation/bodyShopOptionsFormula.ts'
import type { ContractRateData } from '../../www/zod/mervalo/costrates/base/records.ts'
import { calculate } from '../calculation/calculate.ts'
import { desksAtServer, type Desk } from '../calculation/testing/desk.ts'
import { applyEdits, replacing } from '../handlers/cases/edits.ts'
import { findContract, type Contract } from '../offlineService/contracts.ts'
import { sampleCaseId } from '../sampleCases/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { lacquerFactorName, withRates, type CostRates } from './rates.ts'
import { hourly, percent } from './standardRates.ts'

const desks = desksAtServer()
const id = sampleCaseId(1)
const cases = () => desks.store.collection<CaseRecord>('case')
const calculation = () => cases().get(id)!.calculations.calculations[0]!
const party = () =>
  cases()
    .get(id)!
    .participants.participants.find(({ type }) => type.includes('BS'))!
const path = () => `cases/${id}/calculations/${calculation().id}`

let desk: Desk
const calculateAgain = () => desk.app('PUT', `${path()}/calculate`)

type Values = Record<string, unknown>
/** Gives the way back. */
type Step = () => Promise<() => Promise<unknown>>

/**
 * A step reads the present values when it runs, not when it is declared, as `present` is a
 * function. What it returns sends those values back the same way, so a step can be entered again
 * later from another state.
 */
const enterIn =
  (present: () => object, send: (values: Values) => Promise<unknown>) =>
  (values: Values): Step =>
  async () => {
    // Read before sending, or the way back would hold the new values. Names that the step does not
    // enter are left out, so going back does not overwrite what other steps have entered.
    const before = Object.fromEntries(Object.keys(values).map((name) => [name, valueAt(present() as Values, name)]))
    await send(values)
    return () => send(before)
  }
const editsOf = (values: Values) => Object.entries(values).map(replacing)

const inApp = enterIn(calculation, async (values) => {
  await desk.app('PUT', `${path()}/patch`, editsOf(values))
  await calculateAgain()
})
const atShop = enterIn(
  () => party().bodyshop_details[0]!,
  async (values) => {
    const { id: partyId, bodyshop_details: shops } = party()
    await desk.app('PATCH', `cases/${id}/participants/${partyId}/body-shops/${String(shops[0]!.id)}`, editsOf(values))
    await calculateAgain()
  },
)
/** The page sends its whole form. "Paint" stands for the chosen method. */
const onWeb = enterIn(
  () => {
    const { costRateFactors: rates } = desk.contract()
    // The method is looked up anew at each reading: after the step to "azt", `Paint` is another
    // group than before it.
    return { ...rates, Paint: rates[lacquerFactorName(rates)] }
  },
  async (values) => {
    // The page is fetched for every entry because its whole form is sent back. An older copy would
    // undo what other steps have changed meanwhile.
    const { data } = await desk.web.page<ContractRateData>('activityRelatedDataPage')
    // Starting from an empty object, a path such as `LabourCostFactor/mechanicWage1` becomes a
    // group with one rate, which `withRates` can lay over the form. `Paint` is taken out because
    // no group of the form has that name.
    const { Paint, ...others } = applyEdits({}, editsOf(values)) as CostRates
    const paint = Paint && { [lacquerFactorName(data.costRateFactors as CostRates)]: Paint }
    const factors = JSON.stringify(withRates(data.costRateFactors as CostRates, { ...others, ...paint }))
    await desk.web.call('vehicleRepair.activityRelatedDataPage', 'onSaveFactors', { factors })
  },
)

const steps: Record<string, Step> = {
  'a wage in the app': inApp({ 'repair_wages/carBody1': 99 }),
  'another paint method': inApp({ 'repair_parameters/lacquerMethod': { code: 'azt' } }),
  'small parts': inApp({ 'repair_parameters/consumablesPercentage': 4 }),
  'the way to the painter': inApp({ vehicle_transfer_costs: 45 }),
  'a wage on the web': onWeb({ 'LabourCostFactor/mechanicWage1': hourly(105) }),
  'a surcharge on parts': onWeb({ 'SparePartFactor/increaseDecrease': 8 }),
  'a discount on work': onWeb({ 'LabourCostFactor/discount': percent(6) }),
  'a discount on paint': onWeb({ 'Paint/discountMaterial': percent(10) }),
  'the paint wage of the body shop': atShop({ paint_method_man_rate_value: 150 }),
  'its wage for electrics': atShop({ repair_wage_electric: 133 }),
}

let begun: [CaseRecord, Contract]
beforeAll(async () => {
  desk = await desks.open(findContract(desks.store, calculation().zav_contract_number))
  // The last pair of brackets runs the step at once. It comes before the snapshot, so that every
  // test starts with the body shop already chosen.
  await inApp({ bodyshop_id: party().id, bodyshop_detail_id: party().bodyshop_details[0]!.id })()
  begun = [cases().get(id)!, desk.contract()]
})
beforeEach(bringBack)
/**
 * `beforeEach` can name this function above because declarations are hoisted. `amountsAfter` calls
 * it too, since one test goes through several orders.
 */
function bringBack(): void {
  cases().set(id, begun[0])
  desks.store.collection<Contract>('contract').set(begun[1].id, begun[1])
}

function amounts() {
  const { parts, additional, labor, paintLabor, paintMaterial, net } = calculate(desk.contract())
  return { parts, additional, labor, paintLabor, paintMaterial, net }
}
async function amountsAfter(chosen: Step[]) {
  bringBack()
  for (const step of chosen) await step()
  return amounts()
}

test('rates that do not concern each other give the same amounts in any order', async () => {
  const all = Object.values(steps)
  const expected = await amountsAfter(all)
  expect(await amountsAfter(all.toReversed())).toEqual(expected)
  // The last five go first here, from the surcharge on parts. As in the reversed order, the
  // discount on paint is then entered before the paint method changes, and must still count after
  // it.
  expect(await amountsAfter([...all.slice(5), ...all.slice(0, 5)])).toEqual(expected)
})

test('a rate that is changed and set back leaves no trace', async () => {
  const untouched = amounts()
  const waysBack = []
  for (const [name, step] of Object.entries(steps)) {
    const before = amounts()
    const goBack = await step()
    // A step that changed no amount would make the check after going back meaningless.
    expect(amounts(), name).not.toEqual(before)
    await goBack()
    expect(amounts(), name).toEqual(before)
    // Entered again and left in place, so that the next step is tried on top of it.
    waysBack.push(await step())
  }
  // Last in, first out: the discount on paint is taken back while the method it was entered under
  // is still chosen.
  for (const goBack of waysBack.toReversed()) await goBack()
  expect(amounts()).toEqual(untouched)
})
