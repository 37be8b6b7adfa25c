/*
 * Checks that a figure worked out from other entries of a case either follows when one of these
 * changes or is told as a doubt until it is renewed. One table says how each source is corrected,
 * removed and put back, another how a user has each figure worked out, and the large test crosses
 * them by the origins that workedOut names. The tests after it take single rules, such as
 * taxation, rounding, earlier damage and diminution. They share one server, whose handlers they
 * call directly, and start from the same case and report, whereas the contract is not reset
 * between them.
 */
import { isDeepStrictEqual } from 'node:util'
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test } from 'vitest'
import { calculatedAmounts } from '../../www/app/results/resultsFormula.ts'
import { ownerDeductsTax } from '../../www/app/results/taxationFormula.ts'
import { ownersAfter } from '../../www/app/valuation/ownersFormula.ts'
import type { ValuationRecord } from '../../www/app/valuation/types.ts'
import { startServer, type RunningServer } from '../app.ts'
import { calculate } from '../calculation/calculate.ts'
import { monthsOf } from '../calculation/depreciationData.ts'
import { cents } from '../calculation/money.ts'
import { relativeValueOf } from '../conditionReport/relativeValue.ts'
import { isLossConsidered, newReport, reportsIn, totalOf, type Report } from '../conditionReport/report.ts'
import { schemes } from '../conditionReport/schemes.ts'
import { resultsOf } from '../documents/results.ts'
import { valuationDocument } from '../documents/valuation.ts'
import type { Call, Method, Operation } from '../handler.ts'
import { templateDocument } from '../handlers/distribution/documents.ts'
import type { Job } from '../handlers/distribution/jobs.ts'
import { printDocuments } from '../handlers/distribution/printing.ts'
import { templateOf, type PrintOrder } from '../handlers/distribution/templates.ts'
import { handlers } from '../handlers.ts'
import { changeContract, recalculateContract, type Contract } from '../offlineService/contracts.ts'
import { dayOf } from '../offlineService/fromCase.ts'
import { frozenGoodsBody } from '../samples/bodies.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import type { CaseRecord, VehicleData } from '../samples/caseRecord.ts'
import { caseField, caseFields } from '../textBlocks/caseFields.ts'
import { valuationDay } from '../valuation/entries.ts'
import { priceWhenNew } from '../valuation/caseResults.ts'
import { followReport } from '../valuation/repairCosts.ts'
import { followLosses } from '../valuation/reportedLosses.ts'
import { readyToValue } from '../valuation/testing/readyToValue.ts'
import { valuate } from '../valuation/valuate.ts'
import { nameVehicle } from '../vehicleCatalogue/identify.ts'
import { faridBusiness } from '../vehicleCatalogue/vehicles.ts'
import { resultsIn, selectedContract } from './amounts.ts'
import { doubtsAboutResults } from './doubts.ts'
import { outdatedByHand } from './outdatedByHand.ts'
import { workedOut, type Origin, type WorkedOut } from './workedOut.ts'

const id = sampleCaseId(1)
let server: RunningServer
/**
 * The case as beforeAll has prepared it: three owners, condition code 3 and a deduction of 300. It
 * is written back before each test.
 */
let untouched: CaseRecord
/** With one defect, whose loss is taken off the purchase price. */
let report: Report
// The order counts. The case is made ready first, because the new report takes its relative value
// from the updated record. The loss of 300 is put into the report's first position after that.
beforeAll(async () => {
  server = await startServer()
  untouched = cases().update(id, (record) => {
    Object.assign(readyToValue(record).vehicle_data, { vehicle_count_owner: 3, vehicle_state_general_code: '3' })
    Object.assign(record.valuation, { dealer_proc_price_considered: 300 })
    Object.assign(record.result.vehicle, { rental_car_zip: '20095', rental_car_radius: 10 })
  })!
  report = newReport(schemes[0]!, 'en', relativeValueOf(untouched))
  const loss = { value_red_there_of_above_average: 300, dealer_proc_price_considered: 300 }
  Object.assign(report.positions[0]!, { repair_cost_total: 900, ...loss, isLossCalculated: true })
})
// Puts back the case and the report, but not the contract. A test that cuts the positions of the
// contract therefore has to call what the correction gave it, or later tests would calculate with
// fewer parts.
beforeEach(() => {
  cases().set(id, untouched)
  reports().set(id, report)
})
afterAll(() => server.close())

/**
 * Functions and not constants, since the server exists only once beforeAll has run.
 */
const cases = () => server.world.store.collection<CaseRecord>('case')
const reports = () => reportsIn(server.world.store)
const stored = (): CaseRecord => cases().get(id)!

/**
 * Calls a handler without going over the network. The id is passed under several names, so that
 * one helper suits handlers that name it differently. The merged parameters stand last in the
 * call, as the spread of more would otherwise put its own incomplete parameters in their place.
 */
function request<Answer>(operation: Operation, method: Method, more: Partial<Call> = {}): Answer {
  const parameters = { id, caseId: id, caseID: id, vehicleId: id, ...more.parameters }
  const session = { token: 'anna', userId: 'user-anna', clientId: 'nordlicht' }
  const call: Call = { world: server.world, query: {}, body: undefined, headers: {}, session, ...more, parameters }
  return handlers[operation]![method]!(call) as Answer
}

/**
 * Turns each member into one replace operation, in the order of the object. The keys are paths
 * without a leading slash, and all of them go into a single request.
 */
const edit = (members: object): unknown =>
  request('case', 'PATCH', {
    body: Object.entries(members).map(([path, value]) => ({ op: 'replace', path, value: value as unknown })),
  })

/** Gives what takes the correction back. */
function correctVehicle(change: (data: VehicleData) => unknown): () => void {
  // The change is made on a clone, so that before still holds the old values for the comparison
  // and for taking the correction back.
  const before = stored().vehicle_data
  const after = structuredClone(before)
  change(after)
  // The names come from both states, so a member that the change adds or removes is found as well.
  // Only the members that differ are sent.
  const names = Object.keys({ ...before, ...after }).filter((name) => !isDeepStrictEqual(before[name], after[name]))
  // Used in both directions. A member that one state lacks is sent as null, since leaving it out
  // of the request would leave the other state's value standing.
  const write = (data: VehicleData) =>
    edit(Object.fromEntries(names.map((name) => [`vehicle_data/${name}`, data[name] ?? null])))
  write(after)
  return () => void write(before)
}

/**
 * Goes through the same edit as a user's entry, in both directions. Null stands for a case without
 * a day of the loss.
 */
function correctLossDate(day: string | null): () => void {
  const before = stored().admin_data.claim_date
  edit({ 'admin_data/claim_date': day })
  return () => void edit({ 'admin_data/claim_date': before })
}

/**
 * Keeps the first parts of the positions; 0 leaves none. By default nothing follows, so the damage
 * has changed while the calculated amounts are still those of before. With recalculate as follow
 * the amounts change along with it. This is what tells the origins damage and calculation apart in
 * the table below.
 */
function correctDamage(parts: number, follow = (_contract: string): unknown => undefined): () => void {
  const { id: number, positions } = selectedContract(server.world.store, stored())!
  const write = (some: typeof positions) => {
    changeContract(server.world.store, number, (contract) => void (contract.positions = some))
    follow(number)
  }
  // The full list was read before this cut, and the function that is returned writes it back,
  // followed by the same recalculation if there is one.
  write(positions.slice(0, parts))
  return () => write(positions)
}
const recalculate = (contract: string) => recalculateContract(server.world.store, contract)
const correctCalculation = (parts: number) => correctDamage(parts, recalculate)

/** Null for a defect that is none. */
function correctReport(amount: number | null): () => void {
  // The report is cloned before it is corrected, since the old one is needed again to take the
  // correction back.
  const before = reports().get(id)!
  // The case has to follow after the report is stored: first the total that counts in the purchase
  // price, then the losses. Taking back runs through the same steps, so the case follows the old
  // report again.
  function write(now: Report): void {
    reports().set(id, now)
    cases().update(id, (record) => {
      followReport(record, totalOf(now, 'dealer_proc_price_considered'))
      followLosses(record, now)
    })
  }
  const corrected = structuredClone(before)
  const loss = { value_red_there_of_above_average: amount, dealer_proc_price_considered: amount }
  // A loss of 450 goes with a repair cost of 2 * 450 + 50 = 950. For null the && gives null, so
  // the defect loses its repair cost together with its loss.
  Object.assign(corrected.positions[0]!, loss, { repair_cost_total: amount && 2 * amount + 50 })
  write(corrected)
  return () => write(before)
}

/**
 * Changes the setting alone. The losses in the report stay as they were worked out with the former
 * share until somebody has them recalculated, and that gap is what the tests with a share of 20
 * are about.
 */
function correctShare(share: number): () => void {
  const write = (value: number) =>
    reports().update(id, ({ settings }) => void (settings.relative_vehicle_value = value))
  const before = reports().get(id)!.settings.relative_vehicle_value!
  write(share)
  return () => void write(before)
}

/**
 * Both the case and the report are read before the deletion and both are written back, as the
 * stored report alone would not restore what the deletion changes in the case.
 */
function deleteReport(): () => void {
  const [record, before] = [stored(), reports().get(id)!]
  request('caseStateAssessment', 'DELETE')
  return () => {
    reports().set(id, before)
    cases().set(id, record)
  }
}

/** For each thing that a figure can hang on: it is corrected, or taken out. Both give what takes that back. */
const sources: Record<Origin, { correct(): () => void; remove(): () => void }> = {
  vehicle: {
    correct: () => correctVehicle((data) => nameVehicle(data, faridBusiness, 'en')),
    remove() {
      // The vehicle is removed by its own request but brought back straight in the store, as a
      // whole, since an edit would have to name each member.
      const { vehicle_data } = stored()
      request('removeVehicle', 'PUT')
      return () => void cases().update(id, (record) => void (record.vehicle_data = vehicle_data))
    },
  },
  registration: {
    correct: () => correctVehicle((data) => (data.vehicle_first_registration = '2019-02-01')),
    remove: () => correctVehicle((data) => (data.vehicle_first_registration = null)),
  },
  mileage: {
    correct: () => correctVehicle((data) => (data.vehicle_mileage_read = 241_280)),
    remove: () => correctVehicle((data) => (data.vehicle_mileage_read = null)),
  },
  owners: {
    correct: () => correctVehicle((data) => (data.vehicle_count_owner = 5)),
    remove: () => correctVehicle((data) => (data.vehicle_count_owner = null)),
  },
  previousOwners: {
    correct: () => correctVehicle((data) => (data.vehicle_count_previous_owner = 6)),
    remove: () => correctVehicle((data) => (data.vehicle_count_previous_owner = null)),
  },
  inspectedCondition: {
    correct: () => correctVehicle((data) => (data.vehicle_state_general_code = '4')),
    remove: () => correctVehicle((data) => (data.vehicle_state_general_code = null)),
  },
  lossDate: {
    correct: () => correctLossDate('2026-03-02'),
    remove: () => correctLossDate(null),
  },
  calculation: { correct: () => correctCalculation(1), remove: () => correctCalculation(0) },
  conditionReport: { correct: () => correctReport(450), remove: () => correctReport(null) },
  relativeValue: { correct: () => correctShare(20), remove: deleteReport },
  damage: { correct: () => correctDamage(1), remove: () => correctDamage(0) },
  earlierDamage: {
    correct: () => correctVehicle((data) => (data.vehicle_damage_unrepaired = 'Rust on the sill')),
    remove: () => correctVehicle((data) => (data.vehicle_damage_unrepaired = null)),
  },
}

/**
 * Asks for the valuation without valuate in the query, unlike run below, so that looking at it
 * does not stand for another run.
 */
const valuation = () => request<{ content: ValuationRecord }>('caseValuation', 'GET').content
const editValuation = (members: object): unknown =>
  request('caseValuation', 'PATCH', {
    body: Object.entries(members).map(([path, value]) => ({ op: 'replace', path, value: value as unknown })),
  })

/**
 * Asks for a margin of ten percent and writes the whole answer into the valuation. margin_sel
 * comes last in the object, so it holds even if the answer brings one of its own.
 */
function takeMargin(): void {
  const question = { parameters: { action: 'margin_calculation' }, query: { margin_percentage: '10' } }
  const { data } = request<{ data: object }>('caseValuationAction', 'GET', question)
  const members = Object.entries({ ...data, margin_sel: 'ASSESSOR' })
  editValuation(Object.fromEntries(members.map(([name, value]) => [`valuation/${name}`, value as unknown])))
}

/**
 * First enters a correction of the assessor's own, then reads the proposed one and goes over to
 * it. The value 1 makes sure that there is an entry to be replaced, also when the step is
 * repeated.
 */
function takeCorrection(): void {
  editValuation({ 'valuation/mileage_correction': 1, 'valuation/mileage_correction_sel': 'ASSESSOR' })
  const proposed = valuation().valuation.original_mileage_correction
  editValuation({ 'valuation/mileage_correction': proposed, 'valuation/mileage_correction_sel': 'ZAV' })
}

/**
 * A new bid is made each time and then chosen by the id in the answer; making it does not choose
 * it.
 */
function chooseBidOf(amount: number): void {
  const { content } = request<{ content: { id: string } }>('caseSalvageBids', 'POST', {
    body: { amount, bidder_name: 'A' },
  })
  request('caseSalvage', 'PATCH', { body: [{ op: 'replace', path: 'bids_selected', value: content.id }] })
}

function chooseBid(): void {
  // The amount hangs on the length of the model's name and on the mileage, so that a correction of
  // either brings another bid. A mileage of 241,280 takes 2412.80 off, and one that is null takes
  // off nothing.
  const { vehicle_model, vehicle_mileage_read: mileage } = stored().vehicle_data
  // For each vehicle and mileage another.
  chooseBidOf(5000 + String(vehicle_model).length - Number(mileage) / 100)
}

function chooseRent(write = (rent: number) => rent): void {
  // The lowest offer is taken. The parameter write lets the same step enter it as offered or
  // rounded.
  const { data } = request<{ data: { offer_min: number } }>('rentalPricesOffers', 'GET')
  edit({ 'result/vehicle/costs_rental_car': write(data.offer_min) })
}

function takeRepairCost(): void {
  // The source is switched in a first edit, and the calculated amounts are read after it and
  // entered as typed ones. The calculation that they come from stays the origin by which they can
  // grow old.
  edit({ calculation_values_source: 'MANUAL' })
  const amounts = Object.entries(calculatedAmounts(stored().result.calculation))
  edit(Object.fromEntries(amounts.map(([name, amount]) => [`result/calculation/${name}`, amount])))
}

function typeReportedCost(): void {
  // Enters the report's total repair cost as the net cost of the repair, so that a figure typed by
  // hand has the condition report as its origin.
  edit({ calculation_values_source: 'MANUAL' })
  edit({ 'result/calculation/costs_repair_net': totalOf(reports().get(id)!, 'repair_cost_total') })
}

const typeReportedLosses = (): unknown =>
  edit({ 'result/calculation/reduced_market_value': totalOf(reports().get(id)!, 'value_red_there_of_above_average') })

/** As the web saves one. */
function takeDiminution(): void {
  // Needs a contract that has been calculated. A tenth of the gross cost, in whole units, is saved
  // in the contract together with that cost and is then entered in the results. Keeping the repair
  // cost beside the result is what allows a later comparison with the cost as it is by then.
  const { id: number, result } = selectedContract(server.world.store, stored())!
  const amount = Math.round(result!.gross / 10)
  const depreciation = {
    selectedAlgorithm: 'RS',
    result: amount,
    repairCost: result!.gross,
  } as Contract['depreciation']
  changeContract(server.world.store, number, (contract) => void (contract.depreciation = depreciation))
  edit({ 'result/calculation/reduced_market_value': amount })
}

/**
 * Works the valuation out and stores it. The deducted amounts are not renewed by this, which is
 * why several tests below run again and still expect a doubt.
 */
const run = (): unknown => request('caseValuation', 'GET', { query: { valuate: 'true' } })
const takeCalculated = () => editValuation({ 'valuation/repair_costs': valuation().calculation_result!.repair_costs })
/** From paper, where it stands with tax. */
const typeCalculated = () =>
  editValuation({ 'valuation/repair_costs_gross': resultsIn(stored(), 'calculation').costs_repair_gross })
const takeReported = () =>
  editValuation({ 'valuation/repair_costs': valuation().state_assessment_result!.dealer_proc_price_considered })

/** For damage that the vehicle had before. */
const typeAsDecrease = () =>
  editValuation({ 'valuation/decrease_in_value_gross': resultsIn(stored(), 'calculation').costs_repair_gross })

/**
 * Enters the losses of value as a decrease, whereas takeReported enters what counts in the
 * purchase price as repair costs. The two come from different members of the report.
 */
const takeLosses = () =>
  editValuation({ 'valuation/decrease_in_value': totalOf(reports().get(id)!, 'value_red_there_of_above_average') })

/**
 * The order is that of a user who renews everything: the report recalculates its losses by the
 * present share, the valuation takes the new total, and the run deducts it. A run before the
 * taking would still deduct the old amount.
 */
function valueLessLosses(): void {
  request('caseStateAssessment', 'PUT', { parameters: { item: 'recalculate_with_relative_vehicle_value' } })
  takeReported()
  run()
}

/**
 * The counterpart for repair costs: calculate, take over, run. Without the first step a cut in the
 * positions would not have reached the amount that is taken.
 */
function valueLessRepair(): void {
  recalculate(selectedContract(server.world.store, stored())!.id)
  takeCalculated()
  run()
}

/** As offers have it: for each vehicle another. */
function typeValue(): void {
  // A formula in place of real offers, so that another registration, mileage, model or damage
  // gives another value. Seven years and 241,280 on the clock leave 40,007 - 7000 - 12,064 =
  // 20,943 before the name's length is added, and damage takes off another 900.
  const {
    vehicle_first_registration: registered,
    vehicle_mileage_read: mileage,
    vehicle_model: model,
    vehicle_damage_unrepaired: damage,
  } = stored().vehicle_data
  const years = 2026 - Number(String(registered).slice(0, 4) || 2026)
  const value = 40_007 - 1000 * years - Number(mileage) / 20 + String(model).length - (damage ? 900 : 0)
  const members = [
    'valuation/replacement_value_gross',
    'valuation/actual_cash_value_gross',
    'vehicle/price_market_gross',
  ]
  // Each member is emptied before it is filled. The vehicle that belongs to a typed value is noted
  // when the value changes, so typing the same amount over itself would note nothing. The three
  // values lie 100 apart and so cannot be mistaken for one another.
  for (const [index, member] of members.entries()) {
    edit({ [`result/${member}`]: null })
    edit({ [`result/${member}`]: value - 100 * index })
  }
}

/** How a user has each figure worked out. */
const ways: Record<keyof typeof workedOut, Record<string, () => unknown>> = {
  repairCostsCalculated: { '': takeCalculated, 'typed after it': typeCalculated },
  repairCostsReported: { '': takeReported },
  decreaseReported: { '': takeLosses },
  decreaseCalculated: { '': typeAsDecrease },
  numberOfOwners: {
    '': () => editValuation({ 'vehicle/count_owner': ownersAfter(stored().vehicle_data.vehicle_count_previous_owner) }),
  },
  valuationDate: { '': () => editValuation({ 'valuation/date': dayOf(stored().admin_data.claim_date) ?? null }) },
  condition: {
    '': () => editValuation({ 'vehicle/state_zav_code': stored().vehicle_data.vehicle_state_general_code ?? null }),
  },
  catalogueCorrection: { '': takeCorrection },
  marginInPercent: { '': takeMargin },
  values: {
    'by a run': run,
    'for the results': () => request('getValuationResults', 'POST'),
  },
  valuesLessLosses: { '': valueLessLosses },
  valuesLessRepair: { '': valueLessRepair },
  repairByHand: { '': takeRepairCost },
  repairOfReport: { '': typeReportedCost },
  diminutionOfReport: { '': typeReportedLosses },
  diminution: { '': takeDiminution },
  repairDuration: { '': () => request('caseResultWorkingDaysCalc', 'POST') },
  rentalClass: { '': () => request('rentalCarCosts', 'GET') },
  downtime: { '': () => request('downtimeCosts', 'GET') },
  rent: { '': () => chooseRent(), rounded: () => chooseRent(Math.round) },
  salvageValue: { '': chooseBid },
  priceWhenNew: {
    '': () => edit({ 'result/vehicle/price_original_gross': priceWhenNew(stored())! }),
    // To whole hundreds, so 29,030 would be entered as 29,000. The doubt has to find the price
    // when new behind such an entry as well.
    rounded: () => edit({ 'result/vehicle/price_original_gross': Math.round(priceWhenNew(stored())! / 100) * 100 }),
    'without extras': () => edit({ 'result/vehicle/price_original_gross': valuate(stored()).original_price_gross }),
  },
  typedValue: { '': typeValue },
}

/** The results and entries that differ. */
function differences(before: CaseRecord, after: CaseRecord): string[] {
  // Flattens what a user sees of a case into one object: the stored results, the entries of the
  // valuation as valuate reads them, the owners and condition, the repair amounts and the
  // valuation day. Names that are missing here could change without a test noticing.
  function all(record: CaseRecord): Record<string, unknown> {
    const { repair_costs, decrease_in_value, margin_assessor, mileage_correction } = valuate(record)
    const { vehicle_count_owner, vehicle_state_zav_code } = record.vehicle_data
    const ofVehicle = { vehicle_count_owner, vehicle_state_zav_code }
    const entries = { repair_costs, decrease_in_value, margin_assessor, mileage_correction, ...ofVehicle }
    // The day is formatted, since two date objects of the same day would differ when compared by
    // identity.
    const day = valuationDay(record).format()
    const { costs_repair_gross, claims_amount_gross, reduced_market_value } = record.result.calculation
    const repair = { costs_repair_gross, claims_amount_gross, reduced_market_value }
    return { ...record.result.valuation, ...record.result.vehicle, ...entries, ...repair, day }
  }
  const [old, now] = [all(before), all(after)]
  // A member that is missing and one that is null count as the same, so that emptying a field is
  // no difference to its not having been there.
  return Object.keys({ ...old, ...now }).filter((name) => (old[name] ?? null) !== (now[name] ?? null))
}

/**
 * Flattens the doubts to the names of the amounts they concern. An empty list means that the user
 * is told nothing.
 */
const inApp = (): string[] => doubtsAboutResults(server.world.store, stored()).flatMap(({ amounts }) => amounts)

/** Of a repair that was calculated before, both say something else. */
const outOfDate = /The valuation is out of date|Out of date, since|out of date were deducted|out of date or missing/

/**
 * The results are searched as one string, so it does not matter in which part of the document a
 * warning stands.
 */
const inReport = (): string =>
  JSON.stringify(resultsOf({ world: server.world, record: stored(), language: 'en' } as PrintOrder))

/** What the user is told of a letter that quotes all results. */
async function inLetter(): Promise<string> {
  // The document is made first with an empty job, because its texts can be filled only afterwards.
  // The text quotes every case field one after the other, and so a warning about any quoted amount
  // comes up when it is printed. An empty description means that there was none.
  const job = { texts: {} } as unknown as Job
  const document = { ...templateDocument(job, templateOf('cover-letter')!, 'en'), id: 'letter' }
  job.texts = { letter: [...caseFields.keys()].map((path) => caseField(path, 'en')).join('') }
  const participant = stored().participants.participants[0]!
  const run = { world: server.world, record: stored(), job, participant, userId: '', origin: '' }
  return (await printDocuments({ ...run, language: 'en', userLanguage: 'en' }, [document])).state_description
}

/**
 * One row for each way of working a figure out and each origin that the figure hangs on. A figure
 * without outdatedIn is taken to follow its sources by itself; for the others a doubt is expected.
 */
const rows = Object.entries<Record<string, () => unknown>>(ways).flatMap(([name, byWay]) => {
  const { from, outdatedIn }: WorkedOut = workedOut[name as keyof typeof workedOut]
  return Object.entries(byWay).flatMap(([way, workOut]) =>
    from.map((origin) => ({ name: `${name} ${way}`.trim(), origin, workOut, isFollowing: !outdatedIn })),
  )
})
/**
 * The amounts that the case fields can quote. A letter can warn about these alone, whereas the
 * report is expected to warn of all.
 */
const quoted = [...caseFields.values()].flatMap(({ amount }) => amount ?? [])

// Each row goes through one story. The figure is worked out and nothing is told; its source is
// corrected and either the figure has followed or it is told; it is worked out anew and the doubt
// ends. Then the source is put back, which makes the new figure the old one, and finally it is
// removed. After each return the case must match the first state again.
test.each(rows)(
  '$name: a change of the $origin brings a new figure, or is told until there is one',
  async ({ name, origin, workOut, isFollowing }) => {
    const empty = stored()
    // Done twice, since the later comparisons with first come after repeated rounds. The reference
    // therefore has to be the outcome of a repeated round itself.
    workOut()
    workOut()
    const first = stored()
    // What the step has brought into the case at all. It is needed at the end, when the source is
    // removed and these figures are left without it.
    const figures = differences(empty, first)
    expect([inApp(), inReport(), await inLetter()]).toEqual([[], expect.not.stringMatching(outOfDate), ''])

    const putBack = sources[origin].correct()
    // All four are read between the correction and the next round, because working out anew would
    // end the very doubts that are to be seen.
    const [then, told, report, letter] = [stored(), inApp(), inReport(), await inLetter()]
    workOut()
    // Old repair costs are told of the values that are less by them.
    const missed = differences(then, stored()).filter((name) => name !== 'repair_costs')
    // Guards against an empty proof. A figure that follows must have changed by itself, and one
    // that does not must change when worked out again; otherwise the correction would have no
    // effect and the row would show nothing.
    expect(isFollowing ? differences(first, then) : missed).not.toEqual([])
    expect(told).toEqual(expect.arrayContaining(missed))
    // The report warns whenever a figure was missed, the letter only when one of those is an
    // amount that it quotes. With nothing missed, both have to stay without a warning.
    expect([outOfDate.test(report), outOfDate.test(letter)]).toEqual([
      missed.length > 0,
      missed.some((figure) => quoted.includes(figure)),
    ])
    expect(inApp()).toEqual([])
    putBack()
    // Now the figures belong to the corrected source, so with the old one back the same names must
    // be told again.
    expect(inApp()).toEqual(expect.arrayContaining(missed))
    workOut()
    expect([differences(first, stored()), inApp()]).toEqual([[], []])

    // The first call corrects and the second takes it back at once, without working out in
    // between. The figures still fit their source then, and so no doubt may be left over from the
    // detour.
    sources[origin].correct()()
    expect([differences(first, stored()), inApp()]).toEqual([[], []])
    const bringBack = sources[origin].remove()
    // A bid holds until the case names another vehicle, and so does a value from elsewhere.
    const left = figures.filter(
      (figure) =>
        (isFollowing || missed.includes(figure)) &&
        !['salvageValue', 'typedValue'].includes(name) &&
        !differences(stored(), first).includes(figure),
    )
    // What has to be told after the removal are the figures that came from this source and still
    // stand unchanged. Those that the removal emptied or altered by itself are filtered out above,
    // as there is no old amount left to warn of.
    expect(inApp()).toEqual(expect.arrayContaining(left))
    bringBack()
    expect([differences(first, stored()), inApp()]).toEqual([[], []])
  },
)

// Three valuations that rest on an entry of the assessor and not on the catalogue alone. Even so,
// the value belongs to the vehicle that it was entered for.
test.each([
  ['a selling price of the assessor', { values_source: 'ASSESSOR', sales_price_other: 17_000 }],
  ['a manual valuation', { service: 'ZAV_MANUAL', original_price_without_equipment: 30_000, base_price: 15_000 }],
  ['a correction of the assessor', { mileage_correction: -500, mileage_correction_sel: 'ASSESSOR' }],
])('%s holds for the vehicle as it was then, until it is valued by that as it is now', (_name, entries) => {
  editValuation(Object.fromEntries(Object.entries(entries).map(([name, value]) => [`valuation/${name}`, value])))
  const told = () => [valuation().valuation.outdated, inApp().length > 0]
  run()
  // In the second half of each round the correction stays in place and the run accepts it, so the
  // corrections add up from one origin to the next. The origin stands in the expectation to show
  // which of them failed.
  for (const origin of workedOut.values.from) {
    const putBack = sources[origin].correct()
    expect([origin, ...told()]).toEqual([origin, true, true])
    putBack()
    expect(told()).toEqual([false, false])
    sources[origin].correct()
    run()
    expect(told()).toEqual([false, false])
  }
  editValuation({ 'vehicle/state_zav_code': '4' })
  expect(told()).toEqual([true, true])
  // These alone would tell that a manual valuation is of another day.
  cases().update(
    id,
    ({ vehicle_data }) => void Object.assign(vehicle_data, { vehicle_equipment: {}, vehicle_axle: {} }),
  )
  // Sets the valuation day to the day of the loss, so that correcting the latter has a valuation
  // of another day as its consequence. Extras and axles are emptied above, so they cannot be what
  // tells it.
  ways.valuationDate['']!()
  run()
  const putBack = sources.lossDate.correct()
  expect(told()).toEqual([true, true])
  putBack()
  expect(told()).toEqual([false, false])
})

// The decision is questioned when the cost crosses the value, not whenever it changes: 950 is
// still below 1000, and 1200 after 1100 confirms that it was above. For an owner who deducts tax
// 1100 is 924.37 without tax at 19 percent and stays below the value, while 1300 is 1092.44 and
// exceeds it. In the technical loss the cost plays no part.
test.each<[string, number, number, boolean, deductsTax?: boolean]>([
  ['NONE', 900, 1100, true],
  ['NONE', 900, 1100, false, true],
  ['NONE', 900, 1300, true, true],
  ['NONE', 1100, 1200, false],
  ['NONE', 900, 950, false],
  ['ECONOMIC', 1100, 900, true],
  ['ECONOMIC', 900, 800, false],
  ['TECHNICAL', 1100, 900, false],
])(
  '%s, decided for a repair of %i and a value of 1000, is named once that costs %i: %s',
  (code, then, now, isTold, deductsTax) => {
    const costs = (amount: number) => edit({ 'result/calculation/costs_repair_gross': amount })
    edit({ calculation_values_source: 'MANUAL', 'result/vehicle/tax_deduction': deductsTax ?? null })
    edit({ 'result/valuation/replacement_value_tax_type': 'differential' })
    edit({ 'result/valuation/replacement_value_gross': 1000 })
    // The cost has to stand before the code is entered, since the decision is measured against
    // what was known at that moment.
    costs(then)
    edit({ 'result/vehicle/total_loss_code': code })
    // Asks both places at once, the doubts in the app and the sentence in the report, so that they
    // cannot come apart.
    const told = () => [inApp().includes('total_loss'), /afterwards: [^.]*Assessment/.test(inReport())]
    expect(told()).toEqual([false, false])
    costs(now)
    expect(told()).toEqual([isTold, isTold])
    // Whoever has the repair done all the same has decided anew.
    edit({ 'result/vehicle/repair_approval': true })
    expect(told()).toEqual([false, false])
  },
)

// The cost of the earlier damage is taken off before the comparison. 1100 less 100 is exactly the
// value of 1000 and does not exceed it; 1100 less 50 is 1050 and does.
test('earlier damage that is repaired along makes no vehicle a total loss', () => {
  edit({ calculation_values_source: 'MANUAL', 'result/valuation/replacement_value_gross': 1000 })
  edit({ 'result/calculation/costs_repair_gross': 900 })
  edit({ 'result/vehicle/total_loss_code': 'NONE' })
  edit({ 'result/calculation/costs_repair_gross': 1100, 'result/calculation/costs_previous_damage': 100 })
  expect(inApp()).not.toContain('total_loss')
  edit({ 'result/calculation/costs_previous_damage': 50 })
  expect(inApp()).toContain('total_loss')
})

test('values are taxed as is usual for owner and vehicle until somebody chooses another taxation', () => {
  // An empty taxation means that nobody has chosen one, which is the state in which the usual one
  // is to be found.
  cases().update(id, ({ admin_data, result, vehicle_data }) => {
    result.valuation.replacement_value_tax_type = null
    Object.assign(vehicle_data, { vehicle_first_registration: '2024-11-20' })
    admin_data.claim_date = '2026-03-01'
  })
  const { id: participantId } = stored().participants.participants.find(({ type }) => type.includes('VO'))!
  const ownerDeducts = (value: boolean): unknown =>
    request('caseParticipantsPatch', 'PUT', {
      parameters: { participantId },
      body: [{ op: 'replace', path: 'tax_deduction', value }],
    })
  // The net value times 1.19 shows which tax was taken out. Under regular taxation this gives the
  // gross value again, under the differential one it gives more.
  const shown = () => {
    const { replacement_value_tax_type: taxation, replacement_value_net: net } = stored().result.valuation
    return [taxation, valuation().valuation.tax_type_doc, cents(Number(net) * 1.19)]
  }
  const gross = () => Number(stored().result.valuation.replacement_value_gross)
  // The differential tax is counted as two percent of the net value. A gross value of 10,200 is
  // 10,000 net, and 19 percent on top of that make 11,900.
  const usedCar = () => ['differential', 'differential', cents((gross() / 1.02) * 1.19)]
  ownerDeducts(false)
  run()
  expect(shown()).toEqual(usedCar())
  ownerDeducts(true)
  // No run comes between the answer and this expectation: the stored net value follows the new
  // taxation directly, and nothing is left to be told.
  expect([shown(), inApp()]).toEqual([['regular', 'regular', gross()], []])
  edit({ 'result/vehicle/tax_deduction': false })
  expect(shown()).toEqual(usedCar())

  edit({ 'result/vehicle/tax_deduction': true })
  // From here on the taxation is one that somebody chose, so a changed answer about the owner must
  // leave it alone.
  edit({ 'result/valuation/replacement_value_tax_type': 'neutral' })
  edit({ 'result/vehicle/tax_deduction': false })
  expect(shown().slice(0, 2)).toEqual(['neutral', 'neutral'])
})

test('whether the owner deducts input tax is what was answered last, and a claim that is paid without tax for it follows', () => {
  const { id: participantId } = stored().participants.participants.find(({ type }) => type.includes('VO'))!
  const answerAtOwner = (value: boolean): unknown =>
    request('caseParticipantsPatch', 'PUT', {
      parameters: { participantId },
      body: [{ op: 'replace', path: 'tax_deduction', value }],
    })
  // The answer is kept in the results and at the participant, and it can be given in either place.
  // Both have to say the same after each change, apart from the last, where null in the results is
  // read as no.
  const answers = () => [stored().result.vehicle.tax_deduction, ownerDeductsTax(stored())]
  const claim = () => stored().result.calculation.claims_amount_gross
  edit({ 'result/vehicle/tax_deduction': true })
  edit({ calculation_values_source: 'MANUAL' })
  edit({ 'result/calculation/costs_repair_net': 1000 })
  // A tax of 0 that is entered while the owner deducts input tax is understood as a consequence of
  // that. Once he no longer deducts it, the claim therefore rises from 1000 to 1000 * 1.19 = 1190,
  // and falls again when he does.
  edit({ 'result/calculation/claims_amount_tax': 0 })
  expect([answers(), claim()]).toEqual([[true, true], 1000])
  answerAtOwner(false)
  expect([answers(), claim()]).toEqual([[false, false], 1190])
  edit({ 'result/vehicle/tax_deduction': true })
  expect([answers(), claim()]).toEqual([[true, true], 1000])
  edit({ 'result/calculation/costs_repair_net': 2000 })
  expect(claim()).toBe(2000)
  edit({ 'result/vehicle/tax_deduction': null })
  // With the answer emptied the claim is paid with tax again: 2000 * 1.19 = 2380.
  expect([answers(), claim()]).toEqual([[null, false], 2380])
  // Who takes the money in place of the repair is paid without tax, whatever he is.
  edit({ 'result/calculation/claims_amount_tax': 0 })
  answerAtOwner(true)
  answerAtOwner(false)
  expect(claim()).toBe(2000)
})

const [repaired, unrepaired] = ['vehicle_data/vehicle_damage_previous', 'vehicle_data/vehicle_damage_unrepaired']

// Each row names the code chosen for the first value, the entries before and after, and the code
// that fits afterwards. The text 'Keine bekannt' says that there is no known damage, so the third
// row begins as a vehicle without any.
test.each<[string, chosen: string | null, before: object, after: object, next: string]>([
  [
    'was repaired after all',
    'UNREPAIRED',
    { [unrepaired]: 'Dent' },
    { [unrepaired]: null, [repaired]: 'Dent' },
    'REPAIRED',
  ],
  ['was never repaired', 'REPAIRED', { [repaired]: 'Dent' }, { [repaired]: null, [unrepaired]: 'Dent' }, 'UNREPAIRED'],
  ['comes to light later', null, { [repaired]: 'Keine bekannt' }, { [unrepaired]: 'Dent' }, 'UNREPAIRED'],
])('a value is told to be out of date when earlier damage %s', (_name, chosen, before, after, next) => {
  const choose = (code: string | null) => editValuation({ 'valuation/accident_damage_code': code })
  const told = () => [valuation().valuation.outdated, outOfDate.test(inReport())]
  edit(before)
  choose(chosen)
  run()
  // Kept to show at the end that the new code really gives another value. Without that the doubt
  // in between could be about nothing.
  const value = stored().result.valuation.replacement_value_gross
  expect(told()).toEqual([false, false])
  edit(after)
  expect(told()).toEqual([true, true])
  // A run alone would value the vehicle by the code of before, so the fitting one is chosen first.
  choose(next)
  run()
  expect(told()).toEqual([false, false])
  expect(stored().result.valuation.replacement_value_gross).not.toBe(value)
})

// When the description is emptied or denied, the chosen code goes with it and the value is out of
// date. When it is merely reworded, the code stays and so does the value. The last column holds
// the code that is left.
test.each([
  ['was never there', { [repaired]: '' }, null],
  ['is not known after all', { [repaired]: 'Keine bekannt' }, null],
  ['is only worded anew', { [repaired]: 'Door painted in 2023' }, 'REPAIRED'],
])('repaired damage that a value counts %s', (_name, after, next) => {
  edit({ [repaired]: 'Door painted' })
  run()
  const value = () => stored().result.valuation.replacement_value_gross
  // The value without the code, taken while the damage is already described. It serves as the
  // reference twice: the code must lower it, and the value must come back to exactly this once the
  // code is gone.
  const unharmed = value()
  editValuation({ 'valuation/accident_damage_code': 'REPAIRED' })
  run()
  expect(value()).toBeLessThan(Number(unharmed))
  edit(after)
  // Both follow from the one column: null for the code means outdated, and a code that is left
  // means not.
  expect([valuation().valuation.accident_damage_code ?? null, valuation().valuation.outdated]).toEqual([next, !next])
  run()
  expect(value() === unharmed).toBe(!next)
})

// The code counts one kind of damage while both are described. After the first field is emptied
// there is still damage of the other kind, and the code has to be gone at the end in either order.
test.each([
  ['UNREPAIRED', [unrepaired, repaired]],
  ['REPAIRED', [repaired, unrepaired]],
])('earlier damage that a value counts as %s was never there, whichever is emptied first', (chosen, paths) => {
  edit({ [repaired]: 'Door painted', [unrepaired]: 'Scratched bumper' })
  editValuation({ 'valuation/accident_damage_code': chosen })
  run()
  for (const path of paths) edit({ [path]: '' })
  expect(valuation().valuation.accident_damage_code ?? null).toBeNull()
})

// Here the code was chosen before the damage was described. The description adds nothing that the
// value did not count already, and 'Keine' in the other field adds no damage.
test('a value holds while the earlier damage that it counts is only described', () => {
  editValuation({ 'valuation/accident_damage_code': 'REPAIRED' })
  run()
  edit({ [repaired]: 'Door painted', [unrepaired]: 'Keine' })
  expect(valuation().valuation.outdated).toBe(false)
})

// A renewed value looks fresh although it still deducts the old amount. The doubt must therefore
// outlive the plain run and end only when the deducted amount is renewed as well.
test.each([
  ['losses', valueLessLosses, () => sources.mileage.correct(), 'oldLoss'],
  ['repair costs', valueLessRepair, () => sources.damage.correct(), 'oldRepair'],
] as const)(
  'another run does not hide that the deducted %s are out of date, on the page or in a document',
  (_name, renew, correct, kind) => {
    // Looks at three places, the valuation itself, the printed protocol and the results, since a
    // doubt that one of them lost would go unnoticed there.
    const told = () => {
      const { content } = valuationDocument({ world: server.world, record: stored(), language: 'en' }, 'PROTOCOL')
        .sections[0]!
      return [valuation().valuation.doubts, outOfDate.test(JSON.stringify(content)), inApp().length > 0]
    }
    renew()
    expect(told()).toEqual([[], false, false])
    const putBack = correct()
    run()
    expect(told()).toEqual([[{ kind }], true, true])
    renew()
    expect(told()).toEqual([[], false, false])
    // Needed for the repair costs in particular: their correction cuts the positions of the
    // contract, which beforeEach does not restore.
    putBack()
  },
)

// For a calculated cost of 1433 the first row enters 29 * 50 = 1450, which is recognised as that
// cost rounded. The second enters 15 * 50 = 750, about half of it, which has no tie to the
// calculation and so cannot be outdated by it.
test.each([
  ['rounded from the calculated ones', (cost: number) => Math.ceil(cost / 50) * 50, [{ kind: 'oldRepair' }]],
  ['estimated', (cost: number) => Math.ceil(cost / 100) * 50, []],
])('a corrected calculation makes deducted repair costs that were %s out of date, or not', (_name, type, doubts) => {
  const enter = (from: unknown) => editValuation({ 'valuation/repair_costs_gross': type(Number(from)) })
  const calculated = () => resultsIn(stored(), 'calculation').costs_repair_gross
  const told = () => valuation().valuation.doubts
  const first = calculated()
  enter(first)
  run()
  expect(told()).toEqual([])
  const putBack = correctCalculation(1)
  run()
  expect(told()).toEqual(doubts)
  // Typing the amount that belongs to the corrected calculation ends the doubt, by the same
  // rounding or estimate as before.
  enter(calculated())
  run()
  expect(told()).toEqual([])
  enter(first)
  putBack()
})

// The old amount is taken over after the source has changed, but the stored value was worked out
// without any repair costs. There is nothing to doubt until a run has put the old amount into it.
test.each([
  ['losses', valueLessLosses, takeReported, () => sources.mileage.correct(), 'oldLoss'],
  ['repair costs', valueLessRepair, takeCalculated, () => sources.damage.correct(), 'oldRepair'],
] as const)('%s taken over out of date are in no value before the next run', (_name, renew, take, correct, kind) => {
  renew()
  editValuation({ 'valuation/repair_costs': null })
  run()
  const putBack = correct()
  take()
  expect(valuation().valuation.doubts).toEqual([])
  run()
  expect(valuation().valuation.doubts).toEqual([{ kind }])
  putBack()
})

test('a value says that it lacks the loss for a repair cost which was corrected since, until somebody renews it', () => {
  valueLessLosses()
  const before = reports().get(id)!
  // The position whose loss counts at present, since correcting one that is not considered would
  // change nothing in the value.
  const position = before.positions.find(isLossConsidered)!
  const change = (path: string, value: number | null) =>
    request('caseStateAssessmentItem', 'PATCH', {
      parameters: { itemId: position.id },
      body: [{ op: 'replace', path, value }],
    })
  // The repair cost is corrected and the losses that belonged to it are emptied. The value then
  // lacks a loss that the report has yet to work out, and a run cannot supply it.
  change('repair_cost_total', 100)
  for (const name of ['value_red_there_of_above_average', 'dealer_proc_price_considered']) change(name, null)
  run()
  expect(valuation().valuation.doubts).toEqual([{ kind: 'oldLoss' }])
  valueLessLosses()
  expect(valuation().valuation.doubts).toEqual([])
  reports().set(id, before)
})

// Three ways in which the same losses can enter the valuation. They must be recognised as those of
// the report when rounded to tens, and also when they stand as the net amount of a single line.
test.each<[string, (loss: number) => object]>([
  ['as they are', (loss) => ({ decrease_in_value: loss })],
  ['rounded', (loss) => ({ decrease_in_value: Math.round(loss / 10) * 10 })],
  ['in a line', (loss) => ({ decrease_in_details: [{ description: 'Dent', net: loss, gross: null }] })],
])(
  'values say that the losses are older which were taken over as a decrease, until these are renewed: %s',
  (_, take) => {
    const told = () => [valuation().valuation.doubts, inApp().includes('replacement_value_gross')]
    const renewLosses = () =>
      request('caseStateAssessment', 'PUT', { parameters: { item: 'recalculate_with_relative_vehicle_value' } })
    renewLosses()
    const taken = Object.entries(take(totalOf(reports().get(id)!, 'value_red_there_of_above_average')!))
    editValuation(Object.fromEntries(taken.map(([name, value]) => [`valuation/${name}`, value as unknown])))
    run()
    expect(told()).toEqual([[], false])
    // Changes the share and nothing else, so the losses in the report are already old before
    // anybody has recalculated them.
    correctShare(20)
    expect(told()).toEqual([[{ kind: 'oldLoss' }], true])
    renewLosses()
    // The decrease is not entered again here. That the doubt ends shows that the entry has
    // followed the renewed losses of the report.
    run()
    expect(told()).toEqual([[], false])
  },
)

describe('what counts in the purchase price', () => {
  let before: Report
  // Runs after the outer beforeEach and empties the amounts of all positions, so that the tests
  // here see nothing but what they enter. The positions are copied by spreading, which leaves
  // those of before as they were for putting them back.
  beforeEach(() => {
    before = reports().get(id)!
    const nothing = {
      repair_cost_total: null,
      value_red_there_of_above_average: null,
      dealer_proc_price_considered: null,
    }
    reports().set(id, { ...before, positions: before.positions.map((position) => ({ ...position, ...nothing })) })
    editValuation({ 'valuation/decrease_in_value': null, 'valuation/repair_costs': null })
  })
  afterEach(() => void reports().set(id, before))

  const change = (path: string, value: number | null) =>
    request('caseStateAssessmentItem', 'PATCH', {
      parameters: { itemId: before.positions[0]!.id },
      body: [{ op: 'replace', path, value }],
    })
  // Values anew before it looks, so a doubt that is found here is one that a run does not end.
  function told(): unknown {
    run()
    return valuation().valuation.doubts
  }

  // The defect counts in the price with its whole repair cost, 1000 and after the correction 1200.
  // Another share would change the loss of value, but not this amount, so the decrease of 1200
  // stays current.
  test('a decrease that has the whole repair cost of a defect is no older for its loss of value', () => {
    const renewLosses = () =>
      request('caseStateAssessment', 'PUT', { parameters: { item: 'recalculate_with_relative_vehicle_value' } })
    change('repair_cost_total', 1000)
    renewLosses()
    change('dealer_proc_price_considered', 1000)
    change('repair_cost_total', 1200)
    renewLosses()
    editValuation({ 'valuation/decrease_in_value': 1200 })
    run()
    const putBack = correctShare(20)
    expect(valuation().valuation.doubts).toEqual([])
    putBack()
  })

  // The 800 is taken over as repair costs or as a decrease. Once the repair cost is 690 and the
  // amount in the price is emptied, the value lacks it, even though a loss of 270 is there.
  // Entering 650 ends the doubt without the valuation's own entry being typed again.
  test.each(['repair_costs', 'decrease_in_value'])(
    'values say that they lack it since its repair cost was corrected: %s',
    (name) => {
      change('repair_cost_total', 835)
      change('value_red_there_of_above_average', 400)
      change('dealer_proc_price_considered', 800)
      editValuation({ [`valuation/${name}`]: 800 })
      expect(told()).toEqual([])
      change('repair_cost_total', 690)
      change('dealer_proc_price_considered', null)
      change('value_red_there_of_above_average', 270)
      expect(told()).toEqual([{ kind: 'oldLoss' }])
      change('dealer_proc_price_considered', 650)
      expect(told()).toEqual([])
    },
  )
})

// Typed as 1000 net, the amount shows 1190 with tax and keeps that at 20 percent. The 300 taken
// from the report are net by their source, so they show 360 at 20 percent and 357 at 19.
test('repair costs that were typed with tax stay what they were under another tax rate; those of a source follow it', () => {
  const shown = () => valuation().valuation.repair_costs_gross
  edit({ 'result/vehicle/tax_percentage': 19 })
  const amounts = [() => editValuation({ 'valuation/repair_costs': 1000 }), takeReported].map((take) => {
    take()
    edit({ 'result/vehicle/tax_percentage': 20 })
    const after = shown()
    edit({ 'result/vehicle/tax_percentage': 19 })
    return [after, shown()]
  })
  expect(amounts).toEqual([
    [1190, 1190],
    [360, 357],
  ])
})

// A body registered on the same day as the vehicle is taken to share its date and moves with it.
// One with a later day has a date of its own and keeps it.
test.each([
  ['2021-06-14', '2020-06-14'],
  ['2022-11-02', '2022-11-02'],
])('a body registered on %s is of %s once its vehicle proves to be older than 2021-06-14', (day, next) => {
  correctVehicle((data) => (data.vehicle_first_registration = '2021-06-14'))
  cases().update(id, ({ vehicle_data }) => void (vehicle_data.vehicle_truck_bodies = [frozenGoodsBody(id, day)]))
  correctVehicle((data) => (data.vehicle_first_registration = '2020-06-14'))
  const [body] = stored().vehicle_data.vehicle_truck_bodies!
  expect(body!.first_registration).toBe(next)
})

test.each([
  ['2021-06-14', '2020-06-14'],
  ['2022-11-02', '2022-11-02'],
])('an extra fitted on %s was fitted on %s once its vehicle proves to be older than 2021-06-14', (day, next) => {
  correctVehicle((data) => (data.vehicle_first_registration = '2021-06-14'))
  // The vehicle's own extra and the one on its body are looked at together, since the rule has to
  // reach both lists.
  const extras = () => {
    const { vehicle_equipment, vehicle_truck_bodies } = stored().vehicle_data
    return [vehicle_equipment!.optional![0]!, vehicle_truck_bodies![0]!.equipment.optional![0]!]
  }
  cases().update(id, ({ vehicle_data }) => {
    vehicle_data.vehicle_truck_bodies = [frozenGoodsBody(id, day)]
    for (const kinds of [vehicle_data.vehicle_equipment!, vehicle_data.vehicle_truck_bodies[0]!.equipment])
      kinds.optional![0]!.valuation_install_date = day
  })
  correctVehicle((data) => (data.vehicle_first_registration = '2020-06-14'))
  expect(extras().map(({ valuation_install_date }) => valuation_install_date)).toEqual([next, next])
})

test('a valuation that starts anew knows nothing of what was decided for the deleted one', () => {
  // The comma gives the stored case, but after the request has brought in the results.
  const valued = (): CaseRecord => (request('getValuationResults', 'POST'), stored())
  editValuation({ 'valuation/date': null })
  const first = valued()
  const { content } = request<{ content: { optional: { kind: string; zav_id: string }[] } }>(
    'caseValuationEquipment',
    'GET',
  )
  const { kind, zav_id } = content.optional[0]!
  request('caseValuationEquipment', 'PATCH', {
    parameters: { kind, equipmentId: String(zav_id) },
    body: [
      { op: 'replace', path: 'valuation_residual_value', value: 4600 },
      { op: 'replace', path: 'valuation_residual_value_sel', value: 'ASSESSOR' },
    ],
  })
  // Shows that the residual value of 4600 does change the results. Otherwise the comparison after
  // the deletion would hold even if the decision had survived.
  expect(differences(first, valued())).not.toEqual([])
  request('caseValuation', 'DELETE')
  expect(differences(first, valued())).toEqual([])
})

test('a figure of another vehicle that the user types himself holds, also for what is looked up by it', () => {
  request('rentalCarCosts', 'GET')
  request('downtimeCosts', 'GET')
  const { rental_car_group, downtime_group } = stored().result.vehicle
  request('removeVehicle', 'PUT')
  expect(inApp()).toContain('rental_car_group')
  // The same group is emptied and then typed, so that it counts as entered by the user. Without
  // the detour the edit would change nothing, and the group would still be that of the removed
  // vehicle.
  edit({ 'result/vehicle/rental_car_group': null })
  edit({ 'result/vehicle/rental_car_group': rental_car_group })
  request('downtimeCosts', 'GET')
  expect([stored().result.vehicle.downtime_group, inApp()]).toEqual([downtime_group, []])
})

// The rent was chosen for class 5. It is told beside class 8, and taking the class back is enough
// to end this, without choosing the rent anew.
test('a rent is out of date beside a corrected class, until that is taken back', () => {
  chooseRent()
  for (const [rental_car_group, outdated] of [
    ['8', ['costs_rental_car']],
    ['5', []],
  ] as const) {
    edit({ 'result/vehicle/rental_car_group': rental_car_group })
    expect(inApp()).toEqual(outdated)
  }
})

// All three spellings are read as the number 4, yet what was typed stays as it is. The rent goes
// by the entered class, while the loss of use asks the catalogue first and so keeps its group.
test.each(['4', '04', '4 '])(
  'a smaller car than one’s own can be rented, "%s", and the loss of use stays that of the vehicle',
  (typed) => {
    request('rentalCarCosts', 'GET')
    chooseRent()
    request('downtimeCosts', 'GET')
    const { costs_rental_car: rent, downtime_group } = stored().result.vehicle
    edit({ 'result/vehicle/rental_car_group': typed })
    request('rentalCarCosts', 'GET')
    chooseRent()
    request('downtimeCosts', 'GET')
    const { vehicle } = stored().result
    expect(vehicle).toMatchObject({ rental_car_group: typed, downtime_group })
    expect(Number(vehicle.costs_rental_car)).toBeLessThan(Number(rent))
    expect(inApp()).toEqual([])
  },
)

test('the answer to an edit already tells that the diminution was worked out for another value of the vehicle', () => {
  const field = 'result/valuation/replacement_value_gross'
  edit({ [field]: 20_000 })
  takeDiminution()
  const { id: number } = selectedContract(server.world.store, stored())!
  // Saves the value of 20,000 with the diminution as one of the things it was worked out from.
  // This is what a later value of the vehicle can be compared with.
  changeContract(
    server.world.store,
    number,
    ({ depreciation }) =>
      void Object.assign(depreciation!, { vehicleValue: { net: 0, gross: 20_000 }, selectedAlgorithm: 'BVSK' }),
  )
  // Reads the doubts from the answer to the edit itself and not through inApp, since the page has
  // to show them without asking again.
  const doubtsAfter = (value: number) => (edit({ [field]: value }) as { casedata: { doubts: unknown } }).casedata.doubts
  expect(doubtsAfter(18_000)).toEqual([{ kind: 'oldFigure', amounts: ['reduced_market_value'] }])
  expect(doubtsAfter(20_000)).toEqual([])
})

test('a body keeps its first registration while that of its vehicle is emptied, and follows what is typed anew', () => {
  const register = (day: string | null) => correctVehicle((data) => (data.vehicle_first_registration = day))
  const [day, next] = ['2021-06-14', '2020-06-14']
  register(day)
  cases().update(id, ({ vehicle_data }) => void (vehicle_data.vehicle_truck_bodies = [frozenGoodsBody(id, day)]))
  // The null entries matter most. Emptying the vehicle's date must neither empty that of the body
  // nor break the tie between them, so that the next day typed is followed even after two empty
  // ones.
  const found = [null, next, null, null, day].map((typed) => {
    register(typed)
    return stored().vehicle_data.vehicle_truck_bodies![0]!.first_registration
  })
  expect(found).toEqual([day, next, next, next, day])
})

// The report's loss is set to exactly the calculated net cost, so the entered decrease could come
// from either. When the report then goes to 450 the decrease goes along; valuate gives it as a
// negative amount.
test('a decrease in value that both the report and the calculation come to follows the report', () => {
  correctReport(Number(resultsIn(stored(), 'calculation').costs_repair_net))
  takeLosses()
  correctReport(450)
  expect(valuate(stored()).decrease_in_value).toBe(-450)
})

// 1450 is 1433 rounded to fifties. 1437 would be rounded to 1450 as well and leaves the entry
// current, 1633 would become 1650 and makes it old, and going back to 1433 ends the doubt.
test('deducted repair costs that were rounded are out of date only once they would be rounded to another amount', () => {
  const costs = (amount: number) => edit({ 'result/calculation/costs_repair_gross': amount })
  edit({ calculation_values_source: 'MANUAL' })
  costs(1433)
  editValuation({ 'valuation/repair_costs_gross': 1450 })
  run()
  const told = [1437, 1633, 1433].map((cost) => (costs(cost), valuation().valuation.doubts))
  expect(told).toEqual([[], [{ kind: 'oldRepair' }], []])
})

// A found value of 17,550 would be entered as 18,000 when rounded and as 15,500 when agreed. The
// rounded one still goes by the valuation and so by the owners. The agreed one stands on its own
// and is questioned by another mileage, but not by another number of owners.
test.each([
  ['rounded', 'owners', 0, true],
  ['agreed', 'owners', 2500, false],
  ['agreed', 'mileage', 2500, true],
] as const)(
  'a replacement value that was %s in the results is out of date by another entry of %s, or not',
  (_name, origin, less, isOutdated) => {
    const field = 'result/valuation/replacement_value_gross'
    const own = () => inApp().filter((name) => name.startsWith('replacement_value'))
    run()
    const found = Number(stored().result.valuation.replacement_value_gross)
    edit({ [field]: Math.ceil(found / 500) * 500 - less })
    expect(own()).toEqual([])
    const putBack = sources[origin].correct()
    // Three, because the doubt names each replacement value member of the results, and not just
    // the one that was typed.
    expect(own()).toHaveLength(isOutdated ? 3 : 0)
    putBack()
    expect(own()).toEqual([])
  },
)

// 926.05 becomes 930 in tens and 950 in fifties. 928.10 gives the same two amounts and so does not
// make the entry old, while 310.20 gives 310 or 300 and does.
test.each([930, 950])('a diminution of 926,05 that was entered as %i is out of date with the repair', (entered) => {
  takeDiminution()
  const { id: number } = selectedContract(server.world.store, stored())!
  const workOut = (amount: number) =>
    changeContract(server.world.store, number, ({ depreciation, result }) => {
      // The present repair cost is saved along with the amount, as a diminution that is worked out
      // anew rests on the cost of that moment.
      Object.assign(depreciation!, { result: amount, repairCost: result!.gross })
    })
  workOut(926.05)
  edit({ 'result/calculation/reduced_market_value': entered })
  expect(inApp()).toEqual([])
  const takeBack = correctCalculation(1)
  expect(inApp()).toEqual(['reduced_market_value'])
  workOut(928.1)
  expect(inApp(), 'would be rounded to the same').toEqual([])
  workOut(310.2)
  expect(inApp(), 'not entered yet').toEqual(['reduced_market_value'])
  edit({ 'result/calculation/reduced_market_value': 310 })
  expect(inApp()).toEqual([])
  takeBack()
})

// The method used here takes three percent of value and repair cost together. A repair that is 2
// dearer adds 0.06, which vanishes in an amount rounded to fifties but not in an exact one, and
// 2000 add 60. A repair cost of one's own, 3000, does not stand for the calculated one, so the
// diminution cannot be carried over to the new cost.
test.each<[string, cheaper: number, isRounded: boolean, isOutdated: boolean, own?: number]>([
  ['rounded, of a repair that was a little cheaper', 2, true, false],
  ['exact, of such a repair', 2, false, true],
  ['rounded, of a repair that was much cheaper', 2000, true, true],
  ['rounded, of a repair cost of one’s own', 2, true, true, 3000],
])('a diminution holds while its method would give the same, rounded as it was: %s', (...row) => {
  const [, cheaper, isRounded, isOutdated, own] = row
  const contract = selectedContract(server.world.store, stored())!
  const repairCost = calculate(contract).gross - cheaper
  const rs_rkFaktor = own ?? repairCost
  const result = cents((15_000 + rs_rkFaktor) * 0.03)
  const entries = { rs_vwFaktor: 15_000, rs_rkFaktor, akFaktor: 40 }
  changeContract(server.world.store, contract.id, (stored) => {
    stored.depreciation = { selectedAlgorithm: 'RS', result, repairCost, ...entries }
  })
  edit({ 'result/calculation/reduced_market_value': isRounded ? Math.round(result / 50) * 50 : result })
  expect(inApp()).toEqual(isOutdated ? ['reduced_market_value'] : [])
})

// The age is saved both as an entry of the method and as what the diminution was worked out for.
// Eight years in place of six still give the same amount, one year does not.
test('a diminution holds for a vehicle of another age while its method would give the same', () => {
  // Counts back from the current year, so that the age in the test does not grow as time passes.
  const register = (yearsAgo: number) =>
    edit({ 'vehicle_data/vehicle_first_registration': `${new Date().getFullYear() - yearsAgo}-01-10` })
  register(6)
  const contract = selectedContract(server.world.store, stored())!
  const [repairCost, age] = [calculate(contract).gross, monthsOf(contract)!]
  const result = cents((15_000 + repairCost) * 0.03)
  changeContract(server.world.store, contract.id, (stored) => {
    const entries = { rs_vwFaktor: 15_000, rs_rkFaktor: repairCost, akFaktor: age }
    stored.depreciation = { selectedAlgorithm: 'RS', result, repairCost, age, ...entries }
  })
  edit({ 'result/calculation/reduced_market_value': result })
  const older = [6, 8, 1].map((years) => (register(years), inApp().includes('reduced_market_value')))
  expect(older).toEqual([false, false, true])
})

test('a diminution that was taken over is older once another is saved on the web, or a calculation without one counts', () => {
  const field = 'result/calculation/reduced_market_value'
  takeDiminution()
  const { calculations, result } = stored()
  const taken = result.calculation.reduced_market_value
  const { id: number } = selectedContract(server.world.store, stored())!
  // Alters the saved diminution alone, as if another were saved on the web, and leaves the amount
  // in the results as it was taken over.
  const correct = (amount: unknown) =>
    changeContract(
      server.world.store,
      number,
      ({ depreciation }) => void Object.assign(depreciation!, { result: amount }),
    )
  correct(100)
  expect(inApp()).toEqual(['reduced_market_value'])
  edit({ [field]: 100 })
  expect(inApp()).toEqual([])
  correct(taken)
  expect(inApp()).toEqual(['reduced_market_value'])
  // 90 is neither the saved amount of that moment nor the one before. It was typed after both were
  // known and therefore counts as agreed.
  edit({ [field]: 90 })
  expect(inApp(), 'agreed').toEqual([])

  edit({ [field]: taken })
  // The new calculation is empty and has no diminution. Selecting it leaves the amount in the
  // results without its origin, and selecting the former one gives that back.
  const { content } = request<{ content: { id: string } }>('caseCalculations', 'POST', { body: {} })
  edit({ 'calculations/selected': content.id })
  expect(inApp()).toEqual(['reduced_market_value'])
  edit({ 'calculations/selected': calculations.selected })
  expect(inApp()).toEqual([])
})

// The claim of 7650 is the value of 9800 less 2150, so the first bid fits it although it was
// chosen later. A bid of 2450 would leave 7350, and the claim is then told.
test('the claim for a lost vehicle that was entered before its bid was chosen is older than another bid', () => {
  edit({ calculation_values_source: 'MANUAL', 'result/vehicle/total_loss_code': 'ECONOMIC' })
  edit({ 'result/valuation/replacement_value_gross': 9800, 'result/vehicle/price_salvage_gross': null })
  edit({ 'result/calculation/claims_amount_gross': 7650 })
  const older = [2150, 2450].map((amount) => {
    chooseBidOf(amount)
    return outdatedByHand(stored(), server.world.store).includes('claims_amount_gross')
  })
  expect(older).toEqual([false, true])
})

test('a diminution is out of date once another repair cost is entered by hand, until somebody confirms it beside that', () => {
  const contract = selectedContract(server.world.store, stored())!
  const repairCost = calculate(contract).gross
  const result = cents((15_000 + repairCost) * 0.03)
  changeContract(server.world.store, contract.id, (own) => {
    own.depreciation = {
      selectedAlgorithm: 'RS',
      result,
      repairCost,
      rs_vwFaktor: 15_000,
      rs_rkFaktor: repairCost,
      akFaktor: 40,
    }
  })
  const [cost, diminution] = ['result/calculation/costs_repair_gross', 'result/calculation/reduced_market_value']
  edit({ [diminution]: result })
  // The calculated cost in whole units, now as an entry by hand. It still stands for the same
  // repair, so the diminution holds, and it also does when the tax on it is set to 0.
  edit({ calculation_values_source: 'MANUAL', [cost]: Math.round(repairCost) })
  expect(inApp(), 'rounded').not.toContain('reduced_market_value')
  edit({ 'result/calculation/costs_repair_tax': 0 })
  expect(inApp(), 'without its tax').not.toContain('reduced_market_value')
  // 800 more would raise the diminution by 24, three percent of it, so the entered one no longer
  // fits.
  edit({ [cost]: repairCost + 800 })
  expect(inApp()).toContain('reduced_market_value')
  // Emptied first, since typing the same amount again would not change the field. Entered anew
  // beside the higher cost, it counts as confirmed for that cost, but not for the next one of 1600
  // more.
  edit({ [diminution]: null })
  edit({ [diminution]: result })
  expect(inApp(), 'confirmed').not.toContain('reduced_market_value')
  edit({ [cost]: repairCost + 1600 })
  expect(inApp(), 'another one since').toContain('reduced_market_value')
  // With the source set back the calculated cost counts again, and that is the one the diminution
  // was worked out for.
  edit({ calculation_values_source: 'ZAV' })
  expect(inApp(), 'the calculated one again').not.toContain('reduced_market_value')
})
