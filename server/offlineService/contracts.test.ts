/*
 * Checks how a contract takes its data from a case, how work on it flows back into that case, and
 * what survives when another rate set is chosen. Before each test a new store in memory is filled
 * with the samples, and `contract` is read from it once. Tests then change the store through
 * `changeCase`, `changeContract` or `saveWork`, and compare what these return or what a later
 * lookup finds. `record()` looks the case up at each call, so it has to be called again after a
 * change.
 */
import { beforeEach, expect, test } from 'vitest'
import { calculate } from '../calculation/calculate.ts'
import { door } from '../calculation/testing/testContract.ts'
import { repairWages } from '../costRates/caseWages.ts'
import type { Call } from '../handler.ts'
import { contractOf } from './contractOfCalculation.ts'
import { calculationHandlers } from '../handlers/cases/calculations.ts'
import { listRateSets, rateSetsIn, type RateSet } from '../costRates/rateSets.ts'
import { withRates, type CostRates } from '../costRates/rates.ts'
import { hourly, percent } from '../costRates/standardRates.ts'
import { heatedWindscreen } from '../sampleCar/windscreens.ts'
import { fillWithSamples } from '../samples.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { Store } from '../store.ts'
import { readyToValue } from '../valuation/testing/readyToValue.ts'
import { valuate } from '../valuation/valuate.ts'
import { initialData } from './contractData.ts'
import { addContract, changeContract, chooseRateSet, findContract, listContracts, type Contract } from './contracts.ts'
import { contractData, vehicleOf } from '../contracts/fromCase.ts'
import { calculationIn, caseOfContract } from '../contracts/toCase.ts'
import { insure } from '../testing/editCase.ts'
import { saveWork, type SentWork } from './work.ts'

let store: Store
let contract: Contract
/**
 * The `!` only quiets the type checker. A contract that the list leaves out gives undefined, and
 * the test about deleted calculations counts on that.
 */
const named = (name: string): Contract => listContracts(store, 'nordlicht').find((own) => own.name === name)!
const record = (): CaseRecord => caseOfContract(store, contract)!
/**
 * Goes straight to the stored case, past the contract, as somebody would who edits the case
 * itself. The contract must still lead to its case, since the id comes from `record()`.
 */
const changeCase = (change: (own: CaseRecord) => void) =>
  store.collection<CaseRecord>('case').update(record().id, change)

beforeEach(() => {
  store = new Store(':memory:')
  fillWithSamples(store)
  // The samples have to be in the store before this lookup, or each test would start with
  // undefined.
  contract = named('HH-4102')
  // Vitest runs a function that `beforeEach` returns as the clean-up after the test, so each store
  // is closed before the next one is opened.
  return () => store.close()
})

const unchanged = { removed: [], modified: [], added: [] }
const noOverwrites = { italiaOverwritesRemoved: [], italiaOverwritesModified: [], italiaOverwritesAdded: [] }
/**
 * Called without arguments it sends every list, but all of them empty. The last test uses this as
 * work that changes nothing.
 */
const adding = (...added: Contract['positions']): SentWork => ({
  positionsData: { ...unchanged, ...noOverwrites, added },
})

test('a contract begins with the data of its case', () => {
  expect(contract).toMatchObject({
    parties: { owner: { name: 'Katharina Weidmann', city: 'Hamburg' }, insurer: { name: 'Hafenstern Versicherung' } },
    insurance: { claimNumber: 'HS-26-118204' },
    vehicleDetails: { plate: 'HH-KW 214', mileage: 41280 },
  })
})

// Runs twice because the new contract must not depend on which calculation the case has selected:
// the excess belongs to the claim, not to one calculation.
test.each(['the one before', 'the new one'])(
  'a further calculation has the excess of the case while %s is selected',
  (selected) => {
    // This is what the new contract should show. The same 300 is put into the case by the next
    // line.
    const insurance = { coverType: '1', deductible: { amount: 300 } }
    insure(store, record().id, '30', { deductible_partialcoverage: 300 })
    // A second contract of the same case. The calculation `without` below points to it, so the
    // case has two contracts before the further one is made.
    const other = addContract(store, contractData(record()))
    const added = { id: 'new' } as Calculation
    // `added` has no contract number, unlike `without`. That is what makes `contractOf` create a
    // contract instead of finding one.
    changeCase(({ calculations }) => {
      const without = { ...calculations.calculations[0]!, id: 'without', zav_contract_number: Number(other.id) }
      calculations.calculations.push(without, added)
      if (selected === 'the new one') calculations.selected = added.id
    })
    const further = contractOf(store, record(), added)
    expect(further).toMatchObject({ positions: [], insurance: { ...insurance, claimNumber: 'HS-26-118204' } })
    const { id } = saveWork(store, further.id, adding(door('E')), { recalculate: true })
    // The claim is what remains after the excess: the gross sum less 300. The amounts are
    // floating-point sums, hence the comparison by closeness.
    const { claim, gross } = findContract(store, id).result!
    expect(gross - claim.gross).toBeCloseTo(300)
  },
)

test('a further calculation deducts wear as the one before does', () => {
  // The job number is there as a counterpart: it stands in the same `order` as the wear setting,
  // but must not travel with it.
  changeContract(store, contract.id, (own) => void (own.order = { hasWearCalculation: true, jobNumber: 'A-1' }))
  changeCase(({ calculations }) => void calculations.calculations.push({ id: 'new' } as Calculation))
  const further = contractOf(store, record(), record().calculations.calculations.at(-1)!)
  // Wear by age alone; with a mileage of 0 the distance adds nothing to the expected fifth.
  const wornDoor = door('E', { wearAge: 5, wearMileage: 0 })
  const { claim, net } = saveWork(store, further.id, adding(wornDoor), { recalculate: true }).result!
  // The door costs 612 and loses 20 percent, so the claim is 122.40 below the net sum. The job
  // number is undefined because `contractOf` takes over just the wear terms and the price currency
  // of the earlier order.
  expect([net - claim.net, further.order?.jobNumber]).toEqual([expect.closeTo(612 * 0.2), undefined])
})

test('a further calculation has what was entered of vehicle and parties in the one before, as far as the case says nothing else', () => {
  const tyre = { ...contract.tires[0], priceMan: 210 } as Contract['tires'][0]
  // Mixes two kinds of entries. The case knows nothing of the build year and the policy holder,
  // but it has its own mileage and owner, which contradict the ones set here.
  changeContract(store, contract.id, (own) => {
    Object.assign(own, { equipment: [...own.equipment, heatedWindscreen.av], constructionTime: 6300 })
    own.tires[0] = tyre
    Object.assign(own.vehicleDetails, { buildYear: 2022, mileage: 1 })
    Object.assign(own.parties, { policyHolder: { name: 'Ute Weidmann' }, owner: { name: 'Somebody' } })
  })
  const further = contractOf(store, record(), { id: 'new' } as Calculation)
  // Where both have a value the case wins, so the mileage is 41280 and not 1, and the owner is not
  // "Somebody". What the contract alone knows is carried over.
  expect(further).toMatchObject({
    equipment: expect.arrayContaining([heatedWindscreen.av]) as number[],
    constructionTime: 6300,
    tires: { 0: { priceMan: 210 } },
    vehicleDetails: { buildYear: 2022, mileage: 41280 },
    parties: { policyHolder: { name: 'Ute Weidmann' }, owner: { name: 'Katharina Weidmann' } },
  })
})

test('a worn tyre is worth as much whether its tread was measured in millimetres or in percent', () => {
  const wear = [
    ['mm', 4.8],
    ['percent', 50],
  ].map(([unit, depth]) => {
    // The unit and the depth are changed together, as the same number means something else in the
    // other unit.
    changeCase(({ vehicle_data: data }) => {
      data.vehicle_tread_depth_unit_code = unit
      Object.assign(data.vehicle_axle!.mounted[0]!, { tread_depth_left_outer: depth })
    })
    const tyre = { ...door('E'), processNumber: 12030 }
    // This contract exists in memory only. The vehicle is read from the case anew for each unit,
    // since `contract` was read before the tread was changed.
    const worn = { ...contract, ...vehicleOf(record()), positions: [tyre], order: { hasWearCalculation: true } }
    return calculate(worn).lines[0]!.deductions?.[0]?.percent
  })
  // 4.8 mm and 50 percent must both end in a deduction of 50 percent, so the unit has no influence
  // on the price.
  expect(wear).toEqual([50, 50])
})

test('what was agreed on for one repair is not said of that in a further calculation', () => {
  // The names matter: `contractOf` drops terms that begin with `commitmentToPay`, `flatRate` or
  // `agreed` as long as the earlier calculation still exists. The terms in `ofClaim` match none of
  // these and pass.
  const agreed = { commitmentToPay: 3200, flatRateGross: 3500 }
  const ofClaim = { hasAssignment: true, replacementCarPerDay: 45 }
  changeContract(store, contract.id, ({ insurance }) => void Object.assign(insurance, agreed, ofClaim))
  const { insurance } = contractOf(store, record(), { id: 'new' } as Calculation)
  expect(insurance).toMatchObject(ofClaim)
  // `toMatchObject` ignores additional properties, so the absence of the agreed terms needs a
  // check of its own.
  expect(Object.keys(insurance).filter((name) => name in agreed)).toEqual([])
})

test('who deletes the only calculation and begins anew still has the excess', () => {
  insure(store, record().id, '20', { deductible_fullcoverage: 300 })
  // Taken before the deletion, because the calculation's id can't be read from the case
  // afterwards.
  const { id, client_id: clientId, calculations } = record()
  const parameters = { id, calculationId: calculations.calculations[0]!.id }
  // Stands in for a request to the handler and carries just the fields listed here, which is why
  // it is cast by way of `unknown`.
  const call = { world: { store }, session: { userId: 'user-anna', clientId }, headers: {}, query: {}, parameters }
  calculationHandlers.caseCalculations!.DELETE!(call as unknown as Call)
  const added = { id: 'new' } as Calculation
  // Fetched by id after the deletion, so that `contractOf` sees a case whose earlier contract no
  // longer has a calculation. It then takes that contract as deleted and keeps all its insurance
  // terms, not merely those of the claim.
  const now = store.collection<CaseRecord>('case').get(id)!
  now.calculations.calculations.push(added)
  // The added calculation names no cover type, so '2' has to come from the case or from the
  // earlier contract.
  expect(contractOf(call.world.store, now, added).insurance).toMatchObject({
    coverType: '2',
    deductible: { amount: 300 },
  })
})

test('a loss soon after midnight has the day that it had there', () => {
  // 22:30 UTC is 00:30 of the next day in Central European Summer Time, two hours ahead. Cutting
  // the date off the ISO text would give 4 July.
  changeCase(({ admin_data }) => (admin_data.claim_date = '2026-07-04T22:30:00.000Z'))
  expect(contractData(record()).insurance).toMatchObject({ dateOfLoss: '2026-07-05' })
})

test('a mileage in miles reaches the contract as kilometres', () => {
  const own = record()
  // Changes the object in hand without saving it, which is enough since `vehicleOf` gets that very
  // object. 10,000 miles are 16,093.44 km, rounded to whole kilometres.
  Object.assign(own.vehicle_data, { vehicle_mileage_read: 10_000, vehicle_mileage_read_unit_code: 'mi' })
  expect(vehicleOf(own).vehicleDetails.mileage).toBe(16_093)
})

test('a new contract has the profile and the default rates of its company', () => {
  const { profile, costRateFactors } = addContract(store, { clientId: 'alpenblick' })
  expect(profile).toBe('austria')
  expect(costRateFactors.LabourCostFactor?.bodyWage1).toEqual({ value: 12.4, mode: 2 })
})

test('a further contract of a case has the time units of its vehicle', () => {
  const { clientId, caseId } = listContracts(store, 'alpenblick').find(({ profile }) => profile === 'wholeUnits')!
  // The same company twice, once with the case and once without. The case leads to the profile of
  // its vehicle; without one the company's own profile applies.
  const profilesOf = [{ clientId, caseId }, { clientId }].map((known) => addContract(store, known).profile)
  expect(profilesOf).toEqual(['wholeUnits', 'austria'])
})

test('a list has neither the contracts of others nor those of deleted calculations', () => {
  expect(listContracts(store, 'seeland').map(({ name }) => name)).toEqual(['BI-0142'])
  // The contract itself is not touched. Losing its calculation in the case is enough to take it
  // off the list.
  changeCase((own) => (own.calculations.calculations = []))
  expect(named('HH-4102')).toBeUndefined()
})

test('a change makes the result obsolete, and only a calculation gives the case new amounts', () => {
  const { net } = contract.result!
  // A comment on the order has no bearing on the price, so the result stays valid.
  expect(saveWork(store, contract.id, { orderComment: 'Call first' }).isResultObsolete).toBe(false)
  // The added door makes the result obsolete, yet the old net sum stays readable, and the case
  // keeps it too until something is calculated.
  expect(saveWork(store, contract.id, adding(door('E')))).toMatchObject({ isResultObsolete: true, result: { net } })
  expect(record().result.calculation.costs_repair_net_zav).toBe(net)

  // Sends no work at all: the calculation runs over the door that was saved before.
  expect(saveWork(store, contract.id, {}, { recalculate: true }).isResultObsolete).toBe(false)
  const isObsolete = (change: (own: Contract) => unknown) =>
    changeContract(store, contract.id, (own) => void change(own)).isResultObsolete
  const register = ({ vehicleDetails }: Contract) => (vehicleDetails.firstRegistration = '2019-04-02')
  // The first registration alone leaves the result valid. Set together with the deduction of wear,
  // as in the next step, it no longer does.
  expect(isObsolete(register)).toBe(false)
  expect(isObsolete((own) => [(own.order = { hasWearCalculation: true }), register(own)])).toBe(true)
  // 612 for the door, 2 percent of it for small parts (12.24) and 322.40 for the rest of its
  // repair. The sum dates from the recalculation above; the change to wear has made the result
  // obsolete but given the case no new amounts.
  expect(record().result.calculation.costs_repair_net_zav).toBeCloseTo(net + 612 + 12.24 + 322.4)
})

test('rates, tyres and equipment are kept, and come back at the next start', () => {
  const axles = { 0: { mreiLnr: 7, priceMan: 99 } }
  // The rates are sent in part: one wage of a group, and null for another group. Neither may wipe
  // out what is not mentioned, so `bodyWage2` and the small parts percentage are still expected
  // below.
  saveWork(store, contract.id, {
    activityRelatedData: { LabourCostFactor: { bodyWage1: hourly(130) }, SparePartFactor: null, lacquerLayers: [2] },
    tiresData: { axles },
    equipmentData: { selected: [310], deselected: [101] },
  })
  const data = initialData(findContract(store, contract.id), 'en')
  // Number 101 is gone, 310 has come and 205 was there before. `toMatchObject` compares the length
  // of arrays as well, so a leftover 101 would fail.
  expect(data).toMatchObject({ tiresData: { axles }, vehicleDependentData: { equipment: [205, 310] } })
  expect(data.activityRelatedData).toMatchObject({
    LabourCostFactor: { bodyWage1: hourly(130), bodyWage2: hourly(132) },
    SparePartFactor: { smallSparePartPercentOfPart: 2 },
  })
})

test('rims that are chosen in the calculation are those of the case, whose vehicle is worth more by them', () => {
  const { id, equipment } = contract
  const choose = (...selected: number[]) => {
    // Equipment numbers from 500 up are treated as rims here. Those to deselect come from the
    // equipment read at the start of the test, so a rim chosen by an earlier call is not named.
    saveWork(store, id, { equipmentData: { selected, deselected: equipment.filter((av) => av >= 500) } })
    const rims = record().vehicle_data.vehicle_equipment?.optionalRim ?? []
    return {
      rims: rims.filter((rim) => rim.selected).map((rim) => rim.zav_id),
      value: valuate(readyToValue(record())).sales_price_gross,
    }
  }
  const before = choose()
  // The order counts: 502 is chosen while 501 is selected, and has to replace it in the case
  // although the request does not deselect it.
  const [listed, large] = [choose(501), choose(502)]
  expect([before, listed, large].map(({ rims }) => rims)).toEqual([[], [501], [502]])
  expect(large.value).toBeGreaterThan(listed.value)
  expect(listed.value).toBeGreaterThan(before.value)
  expect(findContract(store, id).equipment).toContain(502)
})

test('changed wages go into the case, beside those that were typed there', () => {
  // This wage is typed into the case and never into the contract, so it shows whether a change of
  // other wages overwrites it.
  changeCase((own) => (calculationIn(own, contract)!.repair_wages.mechanic1 = 99))
  changeContract(store, contract.id, ({ costRateFactors }) => {
    Object.assign(costRateFactors.LabourCostFactor!, { bodyWage1: hourly(130), dentWage: hourly(null) })
  })
  // The emptied dent wage arrives as null instead of being skipped; otherwise the case would keep
  // a wage that the contract no longer has.
  expect(calculationIn(record(), contract)?.repair_wages).toMatchObject({ mechanic1: 99, carBody1: 130, dents: null })
})

test('work that comes together with another paint method is painted as it was meant', () => {
  // The position and the new paint method arrive in one request. Its level 3 is already meant for
  // the new method, so converting it like the stored positions would paint it differently.
  const { positions } = saveWork(store, contract.id, {
    ...adding(door('L', { processNumber: 1010, lacquerLevel: 3 })),
    lacquerMethod: 'azt',
    activityRelatedData: { CalculationFactor: { selectedLacquerMethod: 5 } },
  })
  expect(positions.at(-1)).toMatchObject({ processNumber: 1010, lacquerLevel: 3 })
})

test('choosing a set copies its own and its inherited rates; that of another company is refused', () => {
  // A set with a parent, so that the wages expected below can come from both.
  const child = listRateSets(store, 'nordlicht').find(({ parentId }) => parentId)!
  const { costRateFactors } = chooseRateSet(store, contract.id, child.id)
  expect(repairWages(costRateFactors)).toMatchObject({ mechanic1: 149, carBody1: 162, electric1: 155 })
  // Given a string, `toThrow` looks for it within the error's message.
  expect(() => chooseRateSet(store, contract.id, listRateSets(store, 'seeland')[0]!.id)).toThrow('404')
})

test('another set leaves what is known of the vehicle and of what its repair renews', () => {
  // Facts about this car and its repair that happen to be stored among the rates. The spreads
  // merely group the fields and have no effect on the resulting object.
  const facts = {
    CalculationFactor: { preDamageTotal: 80, appreciation: { value: 150, mode: 4 }, newForOld: percent(10) },
    SparePartFactor: { newForOld: percent(20), priceDate: '2025-10-01', priceSource: 1 },
    EuroLacquerFactor: {
      ...{ newForOld: percent(5), materialSpecialLacquer: 80 },
      ...{ type: '3', colorName: 'Pearl white', isSurchargeForSecondColor: true },
      ...{ matBlackWindowFrameCount: 2, exemplarySheets: 3, addition: ['B'] },
    },
    WearoutCalculationFactor: { tyresTreadDepthCurrent: 4 },
  }
  changeContract(store, contract.id, (own) => void (own.costRateFactors = withRates(own.costRateFactors, facts)))
  const brand = listRateSets(store, 'nordlicht').find(({ name }) => name === 'Markenwerkstatt')!
  // The material index of 115 shows that the new set did arrive; without it the test would also
  // pass if choosing a set changed nothing.
  expect(chooseRateSet(store, contract.id, brand.id).costRateFactors).toMatchObject({
    ...facts,
    EuroLacquerFactor: { ...facts.EuroLacquerFactor, materialIndex: 115 },
  })
})

// Each row gives the rates of the former set, what was entered by hand, the rates of the new set
// and the outcome. In the first row 8 percent came from the set and goes with it, leaving null. In
// the second it was emptied by hand, and stays empty although the new set also names 8.
test.each<[what: string, ofFormerSet: CostRates, entered: CostRates, ofNewSet: CostRates, expected: CostRates]>([
  [
    'New for old that the former set has named goes with it',
    { CalculationFactor: { newForOld: percent(8) } },
    {},
    {},
    { CalculationFactor: { newForOld: percent(null) } },
  ],
  [
    'New for old that was emptied stays empty',
    { CalculationFactor: { newForOld: percent(8) } },
    { CalculationFactor: { newForOld: percent(null) } },
    { CalculationFactor: { newForOld: percent(8) } },
    { CalculationFactor: { newForOld: percent(null) } },
  ],
  [
    'A betterment is deducted as before',
    {},
    { CalculationFactor: { appreciation: { value: 150, mode: 4 }, appreciationUse: 0 } },
    { CalculationFactor: { appreciationUse: 1 } },
    { CalculationFactor: { appreciation: { value: 150, mode: 4 }, appreciationUse: 0 } },
  ],
  [
    'Another number of sample sheets stays with their addition',
    { EuroLacquerFactor: { addition: ['B'], exemplarySheets: 1 } },
    { EuroLacquerFactor: { exemplarySheets: 3 } },
    {},
    { EuroLacquerFactor: { addition: ['B'], exemplarySheets: 3 } },
  ],
  [
    'The latest prices stay',
    { SparePartFactor: { priceDate: '2025-10-01', priceSource: 1 } },
    { SparePartFactor: { priceDate: '', priceSource: 0 } },
    { SparePartFactor: { priceDate: '2025-10-01', priceSource: 1 } },
    { SparePartFactor: { priceDate: '', priceSource: 0 } },
  ],
  [
    'A car keeps its type of paint, also where the former set has named the same',
    {},
    {},
    { EuroLacquerFactor: { type: '1' } },
    { EuroLacquerFactor: { type: '2' } },
  ],
])('%s when another set is chosen', (_, ofFormerSet, entered, ofNewSet, expected) => {
  // Relies on the order of the list: the first two sets of the company are taken as the former and
  // the new one.
  const [standard, brand] = listRateSets(store, 'nordlicht')
  const name = (set: RateSet, rates: CostRates) =>
    rateSetsIn(store).update(set.id, (own) => void (own.factors = withRates(own.factors, rates)))
  name(standard!, ofFormerSet)
  name(brand!, ofNewSet)
  // The former set must be chosen before anything is entered, since an entry is recognised by its
  // difference from what that set has brought.
  chooseRateSet(store, contract.id, standard!.id)
  changeContract(store, contract.id, (own) => void (own.costRateFactors = withRates(own.costRateFactors, entered)))
  expect(chooseRateSet(store, contract.id, brand!.id).costRateFactors).toMatchObject(expected)
})

test('a set that is chosen again after it has changed brings what it names now', () => {
  const [set] = listRateSets(store, 'nordlicht')
  const name = (newForOld: unknown, exemplarySheets: number | null) => {
    const rates = { CalculationFactor: { newForOld }, EuroLacquerFactor: { addition: ['B'], exemplarySheets } }
    rateSetsIn(store).update(set!.id, (own) => void (own.factors = withRates(own.factors, rates as CostRates)))
  }
  // The contract copies 8 percent and no sheet count, then the set changes to 10 percent and 2
  // sheets. The copied 8 now differs from the set, but nobody typed it, so it must not be kept as
  // an entry.
  name(percent(8), null)
  chooseRateSet(store, contract.id, set!.id)
  name(percent(10), 2)
  const { CalculationFactor, EuroLacquerFactor } = chooseRateSet(store, contract.id, set!.id).costRateFactors
  expect([CalculationFactor?.newForOld, EuroLacquerFactor?.exemplarySheets]).toEqual([percent(10), 2])
})

test('surcharges and deductions that were chosen for an Italian repair stay with another set', () => {
  const VevavCalculationFactor = { isSurchargeDifferingColourShades: true, isDeductionCommonWork: true }
  const common = { type: 10, processNumber: 0, repairCode: 'N', italiaWorkLogicPositionType: 2 } as const
  // Made without a case, so positions and rates are exactly those set here.
  const { id, positions } = changeContract(store, addContract(store, { clientId: 'periti-adige' }).id, (own) => {
    own.costRateFactors = withRates(own.costRateFactors, { VevavCalculationFactor })
    own.positions = [
      { ...common, lnr: 1, partNumber: 'SHADE' },
      { ...common, lnr: 2, partNumber: 'B0004', time: 0.5 },
    ]
  })
  const brand = listRateSets(store, 'periti-adige').find(({ name }) => name === 'Markenwerkstatt')!
  // Makes sure that both positions were stored. Without this, the comparison below would also hold
  // for two empty lists.
  expect(positions).toHaveLength(2)
  expect(chooseRateSet(store, id, brand.id)).toMatchObject({ positions, costRateFactors: { VevavCalculationFactor } })
})

test('wages by the unit in a set are copied for the units of the vehicle, of which an hour may have more', () => {
  const { id } = listContracts(store, 'alpenblick').find(({ profile }) => profile === 'wholeUnits')!
  const brand = listRateSets(store, 'alpenblick').find(({ name }) => name === 'Markenwerkstatt')!
  // 10 units of 15.60 make 156 an hour. The vehicle counts 12 units an hour, so its wage is 156 /
  // 12 = 13, and the hour costs the same.
  expect(brand.factors.LabourCostFactor).toMatchObject({ timeUnitsPerHour: 10, bodyWage1: { value: 15.6 } })
  const { LabourCostFactor } = chooseRateSet(store, id, brand.id).costRateFactors
  expect(LabourCostFactor).toMatchObject({ timeUnitsPerHour: 12, bodyWage1: { value: 13 } })
})

test('a read-only contract takes no work, but may be left without any', () => {
  const closed = named('WEB-112')
  expect(() => saveWork(store, closed.id, adding(door('E')))).toThrow('423')
  // Empty lists are no work, so the contract comes back equal in every field instead of being
  // refused with 423.
  expect(saveWork(store, closed.id, adding())).toEqual(closed)
})
