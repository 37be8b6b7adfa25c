/** A further calculation of a case begins with the rates of the one before, whole, and is on its own once it was calculated. */
import { isDeepStrictEqual } from 'node:util'
import { expect, onTestFinished, test } from 'vitest'
import { valueAt } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { calculate } from '../../calculation/calculate.ts'
import { desksAtServer } from '../../calculation/testing/desk.ts'
import { newDoor } from '../../calculation/testing/testContract.ts'
import { changeSetRates, deleteSet } from '../../costRates/keepingSets.ts'
import { discountModes, paintMethodOf, withRates, type CostRates } from '../../costRates/rates.ts'
import { listRateSets, rateSetsIn } from '../../costRates/rateSets.ts'
import { hourly, percent } from '../../costRates/standardRates.ts'
import type { Contract } from '../../contracts/contract.ts'
import { addContract, changeContract, chooseRateSet, findContract } from '../../offlineService/contracts.ts'
import { contractData } from '../../contracts/fromCase.ts'
import { isRecord } from '../../records.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { createCases } from '../../sampleCases/cases.ts'
import { replacing } from '../cases/edits.ts'

const desks = desksAtServer()
const sample = createCases().find(({ admin_data }) => admin_data.case_no === 'HH-4102')!
/**
 * Both values differ from what the case has otherwise, so a test can tell that they came from the
 * shop. The wage is by the hour.
 */
const shop = { id: 'rates', type_code: 'ZAV', repair_wage_carbody: 156, option_parts_correction: 12 }
/**
 * Counted up for the id of the next case, so that tests don't meet in one case. Rate sets and the
 * user's options are still common to them.
 */
let cases = 0

/** A case with one calculation, which was calculated, and a body shop. */
async function openCase(company = 'nordlicht') {
  const { store } = desks
  const id = `00000000-0000-4000-8000-${String((cases += 1)).padStart(12, '0')}`
  const record: CaseRecord = { ...structuredClone(sample), id, client_id: company }
  const party = { ...structuredClone(sample.participants.participants[0]!), type: ['BS'], bodyshop_details: [shop] }
  record.participants.participants = [party]
  // The contract is built from the record before the calculation below is stripped of its rates,
  // and it gets the new door as its only work, so that there is something to calculate.
  const contract = addContract(store, { ...contractData(record), clientId: company, positions: newDoor })
  const noRates = { repair_parameters: {}, repair_wages: {}, additional_parameters: {} }
  // The number ties the calculation to the contract just added, which is how changes on the web
  // reach it later.
  const first = { ...record.calculations.calculations[0]!, ...noRates, zav_contract_number: Number(contract.id) }
  record.calculations = { ...record.calculations, calculations: [first], selected: first.id }
  store.collection<CaseRecord>('case').set(id, record)
  const { app } = await desks.open(contract)
  const all = `cases/${id}/calculations`
  const calculate = (own: string) => app('PUT', `${all}/${own}/calculate`)
  // The first one has to be calculated before a test begins a further one, because these tests are
  // about what follows a calculated one.
  await calculate(first.id)
  const own = {
    ...{ id, app, contract, first: first.id, calculate },
    begin: async () => (await app<{ content: Calculation }>('POST', all)).content.id,
    // All values of one call go out as a single patch, with one replacement for each path in the
    // order of the keys.
    edit: (calculation: string, values: object) =>
      app('PUT', `${all}/${calculation}/patch`, Object.entries(values).map(replacing)),
    show: async (calculation: string) => (await app<{ content: Calculation }>('GET', `${all}/${calculation}`)).content,
    takeShop: () => own.edit(first.id, { bodyshop_id: party.id, bodyshop_detail_id: shop.id }),
    /** In the form of the cost rates. */
    enterOnWeb: (rates: CostRates) =>
      changeContract(store, contract.id, (stored) => {
        // This writes to the stored contract directly and not through the app's routes, as an
        // entry on the web would. Nothing is calculated by it.
        stored.costRateFactors = withRates(stored.costRateFactors, rates)
      }),
    async contractOf(calculation: string): Promise<Contract> {
      // Calculating comes first, and the contract number is read afterwards from what the
      // calculation then shows. It also ends the time in which a further calculation follows the
      // one before, so a test calls this after its last change.
      await calculate(calculation)
      return findContract(store, (await own.show(calculation)).zav_contract_number)
    },
  }
  return own
}
type Case = Awaited<ReturnType<typeof openCase>>

const wage = (amount: number | null) => ({ 'repair_wages/carBody1': amount })
const azt = { 'repair_parameters/lacquerMethod': { code: 'azt' } }
const pearl = { 'repair_parameters/lacquerType': { code: '3', value: 'Pearl' } }

// A row changes the first calculation in one way and names what a further one must then show. Some
// expected values were not typed but follow from the change, such as the paint wage of 141 that
// comes with the azt method.
test.each<[string, change: (own: Case) => unknown, shown: Record<string, unknown>]>([
  ['a wage', (own) => own.edit(own.first, wage(139)), wage(139)],
  ['another paint method', (own) => own.edit(own.first, azt), { ...azt, 'repair_wages/lacquer': 141 }],
  ['another type of paint', (own) => own.edit(own.first, pearl), pearl],
  [
    'the rates of a body shop',
    (own) => own.takeShop(),
    { ...wage(156), 'repair_parameters/partsCorrection': 12, bodyshop_detail_id: 'rates' },
  ],
  ['a wage on the web', (own) => own.enterOnWeb({ LabourCostFactor: { bodyWage1: hourly(145) } }), wage(145)],
  [
    'another rate set',
    ({ contract }) => chooseRateSet(desks.store, contract.id, setNamed('Markenwerkstatt').id),
    { 'repair_wages/lacquer': 172, 'repair_parameters/lacquerMaterialIndex': 115 },
  ],
  [
    'a wage without a connection',
    async ({ id, app }) => {
      // The device fetches the whole case, changes it on its own and sends it back under the same
      // transfer id, so the wage arrives within the case and not as a patch.
      const { casedata } = await app<{ casedata: CaseRecord }>('GET', `cases/${id}?offline=true&transferId=1`)
      casedata.calculations.calculations[0]!.repair_wages.carBody1 = 133
      await app('PUT', `cases/${id}?offline=true`, { ...casedata, transferId: '1' })
    },
    wage(133),
  ],
])(
  'a further calculation has %s of the one before, also where that is entered after it was begun, until it is calculated',
  async (_, change, expected) => {
    const own = await openCase()
    // Two are begun before the change. One is calculated at once and must keep its rates; the
    // other is left open and must follow.
    const [calculated, begun] = [await own.begin(), await own.begin()]
    await own.calculate(calculated)
    const before = await own.show(calculated)
    await change(own)
    // The list is complete before the loop starts, so the second one is begun after the change but
    // before the open one is calculated.
    for (const further of [begun, await own.begin()]) {
      // The first round reads what is shown before calculating, and the second what that
      // calculation left, so a value that is only displayed but not kept fails in the second
      // round.
      for (const step of ['shown', 'calculated']) {
        const content = await own.show(further)
        const held = Object.keys(expected).map((path) => [path, valueAt(content, path)])
        expect(Object.fromEntries(held), step).toMatchObject(expected)
        await own.calculate(further)
      }
    }
    // Calculating once more must not fetch the changed rates either, so wages and parameters are
    // compared whole with those from before the change.
    await own.calculate(calculated)
    const { repair_wages, repair_parameters } = await own.show(calculated)
    expect({ repair_wages, repair_parameters }).toEqual({
      repair_wages: before.repair_wages,
      repair_parameters: before.repair_parameters,
    })
  },
)

/**
 * The name has to match in full, as one set's name is the beginning of another's. Rows above use
 * this only inside their callbacks, which run after it is defined.
 */
const setNamed = (wanted: string) => listRateSets(desks.store, 'nordlicht').find(({ name }) => name === wanted)!

test('what is entered in a further calculation stays, and all else goes with the one before', async () => {
  const own = await openCase()
  const further = await own.begin()
  await own.edit(further, { ...wage(115), 'repair_parameters/partsCorrection': 5 })
  // From here on wages are shown in units of which ten make an hour: 115 typed by the hour reads
  // 11.5, and the 99 that comes from the one before reads 9.9.
  await own.edit(further, { 'repair_parameters/timeUnitsOfManufacturer': true })
  await own.edit(own.first, { ...wage(139), 'repair_wages/mechanic1': 99, 'repair_parameters/partsCorrection': 8 })
  const { repair_wages, repair_parameters } = await own.show(further)
  expect([repair_wages, repair_parameters.partsCorrection]).toMatchObject([{ carBody1: 11.5, mechanic1: 9.9 }, 5])
  await own.edit(further, { 'repair_wages/mechanic1': 12 })
  // Emptying the typed wage lets it follow the one before again, so it ends at 97 and not at 12 or
  // nothing.
  await own.edit(further, { 'repair_wages/mechanic1': null })
  await own.edit(own.first, { 'repair_wages/mechanic1': 97 })
  // An emptied correction, unlike an emptied wage, counts as entered: it stays null although the
  // one before has 8. The contract holds wages by the hour, so 11.5 is 115 again there.
  await own.edit(further, { 'repair_parameters/partsCorrection': null })
  expect((await own.contractOf(further)).costRateFactors).toMatchObject({
    LabourCostFactor: { bodyWage1: { value: 115 }, mechanicWage1: { value: 97 } },
    SparePartFactor: { increaseDecrease: null },
  })
})

// A row returns the id to look at, which is the further calculation itself or its copy.
test.each<[string, change: (own: Case, further: string) => Promise<string>]>([
  [
    'the one before is deleted',
    async ({ app, id, first }, further) => {
      await app('DELETE', `cases/${id}/calculations/${first}`)
      return further
    },
  ],
  [
    'it is copied',
    async ({ app, id }, further) =>
      (await app<{ content: Calculation }>('POST', `cases/${id}/calculations/${further}/copy`)).content.id,
  ],
])('a further calculation keeps what it has begun with where %s', async (_, change) => {
  const own = await openCase()
  await own.edit(own.first, wage(139))
  // One rate is entered in the app and one on the web, so both ways have to survive. The further
  // one is begun after both and is not calculated before the one before is gone or the copy is
  // made.
  own.enterOnWeb({ SparePartFactor: { sparePartsDisposalCosts: 2 } })
  const further = await change(own, await own.begin())
  expect((await own.show(further)).repair_wages.carBody1).toBe(139)
  expect((await own.contractOf(further)).costRateFactors).toMatchObject({
    LabourCostFactor: { bodyWage1: { value: 139 } },
    SparePartFactor: { sparePartsDisposalCosts: 2 },
  })
})

test('a further calculation has the wages of the one before, also once those of the company have risen, or its rate set is gone', async () => {
  const { store } = desks
  const [own, set] = [await openCase(), setNamed('Markenwerkstatt, Filiale Innenstadt')]
  chooseRateSet(store, own.contract.id, set.id)
  // Registered before the set is changed and deleted, so it is put back for other tests even if an
  // expectation fails.
  onTestFinished(() => void rateSetsIn(store).set(set.id, set))
  const keeper = { store, language: 'en' } as const
  // Read once the set is chosen, so these are the wages of that set before its body wage goes to
  // 190.
  const before = (await own.show(own.first)).repair_wages
  changeSetRates(keeper, set, { LabourCostFactor: { bodyWage1: hourly(190) } })
  expect((await own.show(await own.begin())).repair_wages).toEqual(before)
  deleteSet(keeper, set)
  expect((await own.show(await own.begin())).repair_wages).toEqual(before)
})

test('the options that a user likes are those of the first calculation of his cases, and of no further one', async () => {
  const own = await openCase()
  const likes = (consumablesPercentage: number | null) =>
    own.app('PUT', 'calculation-options', { repair_parameters: { consumablesPercentage } })
  await likes(6)
  // The liked 6 is taken back after the test, as it would otherwise reach calculations of other
  // cases. The empty step drops the answer, since nothing is to be returned here.
  onTestFinished(() => likes(null).then(() => {}))
  expect((await own.show(await own.begin())).repair_parameters.consumablesPercentage).toBe(2)
  await own.app('DELETE', `cases/${own.id}/calculations/${own.first}`)
})

/** Amounts, and what is said of single parts. */
const ofOneRepair =
  `preDamageTotal appreciation newForOld processingPrice additionalCostsFlatAmount additionalCostsPercent
  isGlassCalculation isGlassCalculationWithoutWork withoutValuesOfAdditionallyRequiredPositions calculationWithoutWork
  labourLumpSum sparePartLumpSum procurementCost bodyInWhiteProcurementCost bracketSetProcurementCost bracketSetRentCost
  smallSparePartFlatRatePrice addition exemplarySheets wageFlatRate wageInclMaterialFlatRate materialFlatRateAbsolute
  maskingWorkGlassCount maskingWorkPlasticCount matBlackWindowFrameCount materialSpecialLacquer isFrameworkUse componentsAge
  componentsMilage`.split(/\s+/)

// Changes the rates that the contract holds in these groups, apart from choices, and looks for
// those that a further calculation lacks. A rate that the contract doesn't hold at all isn't
// covered.
test('a further calculation has all rates that were entered on the web for the one before, but for those of one repair', async () => {
  const own = await openCase()
  const groups = [
    ...['CalculationFactor', 'LabourCostFactor', 'SparePartFactor', 'EuroLacquerFactor'],
    'WearoutCalculationFactor',
  ]
  // These change what the others mean.
  const isChoice = (rate: string) => /^(timeUnit|selected|blocked|hint)|Mode$|Type$|Model$/.test(rate)
  // Gives a value of the same kind: a record keeps its other fields and gets 7, a boolean is
  // turned round, a string becomes '3' and a list has one code. A value of another kind could be
  // refused or read differently.
  const other = (rate: unknown): unknown => {
    if (isRecord(rate)) return { ...rate, value: 7 }
    return typeof rate === 'boolean' ? !rate : typeof rate === 'string' ? '3' : Array.isArray(rate) ? ['B'] : 7
  }
  const entered = groups.flatMap((group) =>
    Object.entries(own.contract.costRateFactors[group]!)
      .filter(([rate]) => !isChoice(rate))
      .map(([rate, value]) => ({ group, rate, value: other(value) })),
  )
  changeContract(desks.store, own.contract.id, ({ costRateFactors }) => {
    for (const { group, rate, value } of entered) costRateFactors[group]![rate] = value
  })
  const { costRateFactors } = await own.contractOf(await own.begin())
  const lacking = entered.filter(({ group, rate, value }) => !isDeepStrictEqual(costRateFactors[group]![rate], value))
  // Holds in both directions: a rate that gets lost without being listed fails, and so does a
  // listed one that is carried over. Names are compared without their group, so one that is
  // lacking in several groups counts once.
  expect(new Set(lacking.map(({ rate }) => rate))).toEqual(new Set(ofOneRepair))
})

/**
 * With 1 the material is a lump sum, with 0 it is a share. What is given in `more` comes last and
 * would win over these two.
 */
const materialBy = (amount: 0 | 1, more: object) => ({
  'additional_parameters/selLacquerEuroSeparatedMaterial': 1,
  'additional_parameters/selLacquerManufacturerSeparatedMaterialLumpsum': amount,
  ...more,
})
const inWage = { 'additional_parameters/selLacquerManufacturer': 1 }
const paintLumpSum = materialBy(1, { 'repair_parameters/lacquerMaterialFlatrate': 180 })

// The third column is the paint amount of the further calculation, and null stands for the amount
// before anything was entered. 336.6 is 198 × 1.7 in both rows with material in the wage, so the
// lump sum of 180 adds nothing there.
test.each<[string, entered: object, paint: number | null]>([
  ['material as a share of the wage', materialBy(0, { 'repair_parameters/lacquerMaterialPercentage': 38 }), 323.75],
  ['material in the wage', { ...inWage, 'repair_wages/lacquerFree': 198 }, 336.6],
  [
    'material in the wage, which hides a lump sum',
    { ...paintLumpSum, ...inWage, 'repair_wages/lacquerFree': 198 },
    336.6,
  ],
  ['no lump sum for material, which is paid once', paintLumpSum, null],
  [
    'no lump sum for all, which is paid once',
    {
      ...inWage,
      'additional_parameters/selLacquerManufacturerSeparatedLabour': 1,
      'repair_parameters/lacquerCompleteFlatrate': 900,
    },
    null,
  ],
])('a further calculation charges paint as the one before: %s', async (_, entered, expected) => {
  const own = await openCase()
  // Both calculations are charged for the same door, so a difference in paint can come only from
  // the rates. The contract is fetched first, which calculates it.
  const paintOf = async (calculation: string) =>
    calculate({ ...(await own.contractOf(calculation)), positions: newDoor }).paint
  // Has to be read before the entry, as it is what remains once a lump sum is not passed on.
  const usual = await paintOf(own.first)
  await own.edit(own.first, entered)
  expect(await paintOf(await own.begin())).toBeCloseTo(expected ?? usual, 2)
})

test('a discount is that of a further calculation, too, in Italy on the same work, but an amount is given once, also as new for old on paint', async () => {
  const [own, inItaly] = [await openCase(), await openCase('periti-adige')]
  await own.edit(own.first, { 'additional_parameters/selDiscount': 1, 'repair_parameters/discountAmount': 50 })
  // As an amount this is given once and is not passed on, whereas the percentages entered beside
  // it are.
  const newForOld = { value: 40, mode: discountModes.amount }
  own.enterOnWeb({ GlassFactor: { fixedPriceDiscount: percent(10) }, EuroLacquerFactor: { newForOld } })
  inItaly.enterOnWeb({ VevavCalculationFactor: { discountTotalAmountBody: percent(7) } })
  const { costRateFactors } = await own.contractOf(await own.begin())
  expect(costRateFactors).toMatchObject({
    CalculationFactor: { discount: { value: null } },
    GlassFactor: { fixedPriceDiscount: { value: 10 } },
  })
  // The amount is gone as a whole here, while the discount above stays as an entry whose value is
  // null.
  expect(costRateFactors.EuroLacquerFactor!.newForOld).toBeUndefined()
  // The 7 percent must stay on body work: neither the mechanics' discount nor the one on labour
  // may take it up.
  expect((await inItaly.contractOf(await inItaly.begin())).costRateFactors).toMatchObject({
    LabourCostFactor: { discount: { value: null } },
    VevavCalculationFactor: { discountTotalAmountBody: { value: 7 }, discountTotalAmountMechanic: { value: null } },
  })
})

test('whoever changes the rates of a further calculation on the web has them on its own', async () => {
  const own = await openCase()
  const further = await own.begin()
  // Gives the further calculation a contract before it was calculated, so there is something to
  // change on the web.
  await own.app('POST', `cases/${own.id}/calculations/${further}/contract`)
  const { zav_contract_number: number } = await own.show(further)
  changeContract(desks.store, number, (stored) => {
    stored.costRateFactors = withRates(stored.costRateFactors, { CalculationFactor: { selectedLacquerMethod: 5 } })
  })
  // Comes after the change on the web, so a further calculation that still followed would show 139
  // and not the 124 it began with. The method stored as 5 reads back as azt.
  await own.edit(own.first, wage(139))
  const { costRateFactors } = await own.contractOf(further)
  expect([paintMethodOf(costRateFactors), (await own.show(further)).repair_wages.carBody1]).toEqual(['azt', 124])
})
