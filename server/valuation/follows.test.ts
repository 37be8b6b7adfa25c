/** What a valuation has found is renewed by the next run. What an assessor has entered stays, with a remark on what has changed since. */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { ValuationRecord } from '../../www/app/valuation/types.ts'
import { startServer, type RunningServer } from '../app.ts'
import { cents } from '../calculation/money.ts'
import { newReport, reportsIn } from '../conditionReport/report.ts'
import { schemes } from '../conditionReport/schemes.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { lossIn } from '../results/amounts.ts'
import { doubtsAboutResults, doubtsAboutTold } from '../results/doubts.ts'
import { frozenGoodsBody } from '../samples/bodies.ts'
import { edits, sampleCase } from '../testing/sampleCase.ts'
import { readyToValue } from './testing/readyToValue.ts'

let server: RunningServer
/**
 * This runs while the module loads, before there is a server, so sampleCase gets a function to ask
 * later.
 */
const { id, store, cases, stored, report, contract, request, edit, keep, bringBack } = sampleCase(() => server)
/**
 * Taken last in beforeAll, so it holds the case ready to value together with its condition report.
 * Bringing it back before each test is what lets them all edit one shared case.
 */
let untouched: ReturnType<typeof keep>
beforeAll(async () => {
  server = await startServer()
  cases().update(id, (record) => void readyToValue(record))
  reportsIn(store()).set(id, newReport(schemes[1]!, 'en', 40))
  untouched = keep()
})
beforeEach(() => bringBack(untouched))
afterAll(() => server.close())

const enter = (members: object): unknown => request('caseValuation', 'PATCH', { body: edits(members) })
/**
 * Reads without valuing anew, so a value that is out of date still shows as such here until run is
 * called.
 */
const valuation = () => request<{ content: ValuationRecord }>('caseValuation', 'GET').content.valuation
const run = (): unknown => request('caseValuation', 'GET', { query: { valuate: 'true' } })
const found = (): unknown => stored().result.valuation.replacement_value_gross
/**
 * A doubt about an own amount tells in since what has changed. Others, such as oldRepair, have no
 * such member and are passed on whole.
 */
const told = (): unknown =>
  (valuation().doubts as { kind: string; since?: object }[]).map((doubt) => doubt.since ?? doubt)
const enterDefect = (members: object): unknown =>
  request('caseStateAssessmentItem', 'PATCH', {
    parameters: { itemId: report().positions[0]!.id },
    body: edits(members),
  })
/**
 * Recalculating is part of it: the contract then has a new result for fewer parts, not one that is
 * out of date.
 */
function leaveOutParts(): void {
  changeContract(store(), contract().id, (own) => void (own.positions = own.positions.slice(0, 1)))
  recalculateContract(store(), contract().id)
}
const [repaired, unrepaired] = ['vehicle_data/vehicle_damage_previous', 'vehicle_data/vehicle_damage_unrepaired']

test.each([
  ['mileage', { 'vehicle_data/vehicle_mileage_read': 141_280 }],
  ['first registration', { 'vehicle_data/vehicle_first_registration': '2020-11-15' }],
  ['condition', { 'vehicle_data/vehicle_state_zav_code': '4' }],
])(
  'a value that was found is out of date by another %s, until the next run or until that is taken back',
  (_, change) => {
    const isOld = () => [valuation().outdated, doubtsAboutResults(store(), stored()).map(({ kind }) => kind)]
    run()
    // Kept after the run, so bringing it back restores the value together with the data it was
    // found for.
    const before = keep()
    expect(isOld()).toEqual([false, []])
    edit(change)
    expect(isOld()).toEqual([true, ['oldValue']])
    run()
    expect([isOld(), found() === before.record.result.valuation.replacement_value_gross]).toEqual([[false, []], false])
    bringBack(before)
    expect(isOld()).toEqual([false, []])
  },
)

test('the claim for a lost vehicle goes by an old value, too, unless a claim by hand counts', () => {
  run()
  edit({ 'result/vehicle/total_loss_code': 'TECHNICAL', 'vehicle_data/vehicle_mileage_read': 141_280 })
  const isOldBy = (calculation_values_source: string): boolean => {
    edit({ calculation_values_source })
    return doubtsAboutTold(store(), stored(), ['claims_amount_gross']).others.some(({ kind }) => kind === 'oldValue')
  }
  // Choosing MANUAL is not enough while no claim is entered by hand, as the claim then still rests
  // on the old value. Once 9000 is entered it no longer does, but going back to ZAV brings the
  // doubt back.
  expect(isOldBy('MANUAL')).toBe(true)
  edit({ 'result/calculation/claims_amount_gross': 9000 })
  expect([isOldBy('MANUAL'), isOldBy('ZAV')]).toEqual([false, true])
})

const far = { 'vehicle_data/vehicle_mileage_read': 190_000 }
const dented = { [unrepaired!]: 'Scratched door' }
// Beside each entry stand the choices that make it count, the change that puts it in question and
// the figure that the doubt has to name. A decrease in value counts without any choice.
test.each<[entry: string, more: object, change: object, figure: string]>([
  ['sales_price_other_gross', { values_source: 'ASSESSOR' }, far, 'mileage'],
  ['margin_assessor_gross', { margin_sel: 'ASSESSOR' }, far, 'mileage'],
  [
    'base_price_gross',
    { service: 'ZAV_MANUAL', original_price_without_equipment: 30_000 },
    { 'vehicle_data/vehicle_first_registration': '2016-05-01' },
    'registration',
  ],
  ['mileage_correction_gross', { mileage_correction_sel: 'ASSESSOR' }, far, 'mileage'],
  ['condition_correction_gross', { condition_correction_sel: 'ASSESSOR' }, dented, 'earlierDamage'],
  ['decrease_in_value_gross', {}, dented, 'earlierDamage'],
])('an own %s stays, and is named until somebody says that it is still right', (entry, more, change, figure) => {
  const members = Object.entries({ ...more, [entry]: 1700 }).map(([name, value]) => [`valuation/${name}`, value])
  enter(Object.fromEntries(members))
  run()
  const value = found()
  expect(told()).toEqual([])
  edit(change)
  // The doubt has to outlast this run, which values the changed vehicle but can't tell whether the
  // own amount still holds.
  run()
  const amount = entry.replace('_gross', '')
  expect(told()).toMatchObject([{ amount, figure }])
  expect(doubtsAboutResults(store(), stored()), 'also beside the results').toMatchObject([{ since: { amount } }])
  edit({ still_right: amount })
  expect(told()).toEqual([])
  // Only an own selling price is expected to keep the whole value as it was. Beside the other
  // entries the test leaves open whether it moves.
  if (entry.startsWith('sales')) expect(found()).toBe(value)
})

test('repair costs that were taken over follow their source; those that somebody has entered stay, and are named', () => {
  const calculated = () =>
    Number(request<{ content: ValuationRecord }>('caseValuation', 'GET').content.calculation_result!.repair_costs)
  const costs = () => valuation().repair_costs
  enter({ 'valuation/repair_costs': calculated() })
  leaveOutParts()
  expect(costs()).toBe(calculated())
  run()
  expect(told()).toEqual([])
  // 1500 without tax is 1785 at 19 percent. When the rate becomes 20, the amount with tax is the
  // one that stays, so the one without becomes 1785 / 1.2 = 1487.50.
  enter({ 'valuation/repair_costs': 1500 })
  edit({ 'result/vehicle/tax_percentage': 20 })
  expect(valuation().repair_costs_gross, 'what its user saw').toBe(1785)
  changeContract(store(), contract().id, (own) => void (own.positions = untouched.contract.positions))
  recalculateContract(store(), contract().id)
  expect(costs()).toBe(cents(1785 / 1.2))
  expect(told()).toMatchObject([{ amount: 'repair_costs', figure: 'repairCost' }])

  // A condition report is a source as well: 300 is what counts of the 900, so entering 300 takes
  // it over, and the later 450 arrives without another entry.
  enterDefect({ repair_cost_total: 900, dealer_proc_price_considered: 300 })
  enter({ 'valuation/repair_costs': 300 })
  enterDefect({ dealer_proc_price_considered: 450 })
  expect(costs()).toBe(450)
})

test('a value says that deducted costs are out of date where they come from', () => {
  enter({ 'valuation/repair_costs': contract().result!.net })
  run()
  expect(told()).toEqual([])
  // Without recalculateContract the contract keeps a result that no longer belongs to its
  // positions, and that is what the doubt is about.
  changeContract(store(), contract().id, (own) => void (own.positions = own.positions.slice(0, 1)))
  expect(told()).toEqual([{ kind: 'oldRepair' }])

  bringBack(untouched)
  enterDefect({ repair_cost_total: 900, dealer_proc_price_considered: 300 })
  enter({ 'valuation/repair_costs': 300 })
  run()
  expect(told()).toEqual([])
  // The 300 were given beside a cost of 900 and stay when that becomes 700, so it is the report
  // that is in doubt, not the entry in the valuation.
  enterDefect({ repair_cost_total: 700 })
  expect(told(), 'nobody has said what counts of another cost').toEqual([{ kind: 'oldLoss' }])
})

// The last column is the choice that has to be left: null where the damage is gone and the choice
// goes with it, REPAIRED where only the words are new.
test.each([
  ['was never there', { [repaired!]: '' }, null],
  ['is not known after all', { [repaired!]: 'Keine bekannt' }, null],
  ['is only worded anew', { [repaired!]: 'Door painted in 2023' }, 'REPAIRED'],
])('repaired damage that a value counts %s', (_, after, next) => {
  edit({ [repaired!]: 'Door painted' })
  run()
  // Found while the damage is named but not yet chosen to count. This is the value to return to
  // once the damage proves not to exist.
  const unharmed = found()
  enter({ 'valuation/accident_damage_code': 'REPAIRED' })
  run()
  expect(found()).toBeLessThan(Number(unharmed))
  edit(after)
  // Where the choice is dropped, the stored value still has its deduction, so it is outdated
  // exactly where next is null.
  expect([valuation().accident_damage_code ?? null, valuation().outdated]).toEqual([next, !next])
  run()
  expect(found() === unharmed).toBe(!next)
})

test.each(['NONE', 'REPAIRED', null])('earlier damage that comes to light is told to who has chosen "%s"', (chosen) => {
  enter({ 'valuation/accident_damage_code': chosen })
  run()
  expect(told()).toEqual([])
  // No run follows, so the doubt has to be there as soon as the damage is named.
  edit(dented)
  expect(told()).toMatchObject([{ amount: 'accident_damage_code' }])
  const named = doubtsAboutTold(store(), stored(), ['replacement_value_gross']).others
  expect(named, 'also to who reads the value').toMatchObject([{ since: { figure: 'earlierDamage' } }])
  enter({ 'valuation/accident_damage_code': 'UNREPAIRED' })
  expect(told()).toEqual([])
})

// A date equal to the first registration moves with it to 2020-06-14. The later one, 2022-11-02,
// is a date of its own and stays.
test.each([
  ['2021-06-14', '2020-06-14'],
  ['2022-11-02', '2022-11-02'],
])('a body and an extra of %s are of %s once their vehicle proves to be older than 2021-06-14', (day, next) => {
  edit({ 'vehicle_data/vehicle_first_registration': '2021-06-14' })
  cases().update(id, ({ vehicle_data: data }) => {
    data.vehicle_truck_bodies = [frozenGoodsBody(id, day)]
    data.vehicle_equipment!.optional![0]!.valuation_install_date = day
  })
  // The date is emptied before another is entered. Body and extra have to follow even across this
  // step, in which the vehicle has no date to compare theirs with.
  edit({ 'vehicle_data/vehicle_first_registration': '' })
  edit({ 'vehicle_data/vehicle_first_registration': '2020-06-14' })
  const { vehicle_equipment, vehicle_truck_bodies } = stored().vehicle_data
  expect(vehicle_truck_bodies![0]!.first_registration).toBe(next)
  expect(vehicle_equipment!.optional![0]!.valuation_install_date).toBe(next)
})

test('a valuation that starts anew knows nothing of what was decided for the deleted one', () => {
  const valued = () => {
    request('getValuationResults', 'POST', { parameters: { caseID: id } })
    return found()
  }
  enter({ 'valuation/date': null })
  const first = valued()
  const { content } = request<{ content: { optional: { kind: string; zav_id: string }[] } }>(
    'caseValuationEquipment',
    'GET',
  )
  const { kind, zav_id } = content.optional[0]!
  // One entry belongs to an extra and the next to the valuation, so a remainder of either could
  // show in the value after the deletion.
  request('caseValuationEquipment', 'PATCH', {
    parameters: { kind, equipmentId: String(zav_id) },
    body: edits({ valuation_residual_value: 4600, valuation_residual_value_sel: 'ASSESSOR' }),
  })
  enter({ 'valuation/decrease_in_value_gross': 600 })
  expect(valued()).not.toBe(first)
  request('caseValuation', 'DELETE')
  // Such damage raises a doubt about an own decrease in value, so the empty list below shows that
  // the 600 are forgotten.
  edit(dented)
  expect([valued(), told()]).toEqual([first, []])
})

test('values are taxed as is usual for owner and vehicle until somebody chooses another taxation', () => {
  const { id: participantId } = stored().participants.participants.find(({ type }) => type.includes('VO'))!
  const ownerDeducts = (value: boolean): unknown =>
    request('caseParticipantsPatch', 'PUT', { parameters: { participantId }, body: edits({ tax_deduction: value }) })
  // What a company sells has an invoice with the full tax, however old it is.
  cases().update(id, ({ admin_data, result }) => {
    // No taxation may be chosen beforehand, or the owner's right to deduct tax would have no say,
    // as the choice of neutral shows at the end.
    result.valuation.replacement_value_tax_type = null
    result.vehicle.tax_deduction = null
    admin_data.claim_date = null
  })
  edit({ 'vehicle_data/vehicle_first_registration': '2020-11-15' })
  enter({ 'valuation/zav_valueindication': 'ValuesDealerSalesPrice' })
  const shown = () => [stored().result.valuation.replacement_value_tax_type, valuation().tax_type_doc]
  ownerDeducts(true)
  run()
  const gross = found()
  expect(shown()).toEqual(['regular', 'regular'])
  ownerDeducts(false)
  expect([shown(), found()]).toEqual([['differential24', 'differential24'], gross])
  edit({ 'result/valuation/replacement_value_tax_type': 'neutral' })
  ownerDeducts(true)
  expect(shown()).toEqual(['neutral', 'neutral'])
})

test('a lost vehicle is paid to its leasing company, without tax if that deducts it, and to its keeper otherwise', () => {
  const party = (type: string, more: object) => ({ id: type, type: [type], ...more })
  const paidWith = (...parties: object[]) => {
    cases().update(id, ({ participants }) => void Object.assign(participants, { participants: parties }))
    const doubts = doubtsAboutResults(store(), stored()).map(({ kind }) => kind)
    return [lossIn(stored())?.net, doubts.includes('openInputTax')]
  }
  edit({ 'result/vehicle/tax_deduction': null, 'result/valuation/replacement_value_tax_type': 'regular' })
  // At 19 percent the value is 10,000 without tax and the salvage 1000. Whoever deducts tax gets
  // 10,000 - 1000 = 9000. For others the salvage counts with its tax, which leaves 8810.
  edit({ 'result/valuation/replacement_value_gross': 11_900, 'result/vehicle/price_salvage_gross': 1190 })
  edit({ 'result/vehicle/total_loss_code': 'ECONOMIC' })
  const [keeper, company] = [party('VO', { name1: 'Kim', tax_deduction: false }), { name1: 'Auto-Leasing GmbH' }]
  expect(paidWith(keeper)).toEqual([10_000 - 1190, false])
  expect(paidWith(keeper, party('LE', { ...company, tax_deduction: true }))).toEqual([10_000 - 1000, false])
  // The company is now the VO itself and has no tax_deduction. The amount is worked out as for one
  // who does not deduct, and openInputTax tells that the question is open.
  expect(paidWith(party('VO', company)), 'nobody has said it').toEqual([10_000 - 1190, true])
})
