import { isDeepStrictEqual } from 'node:util'
import { expect, onTestFinished, test } from 'vitest'
import { valueAt } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import type { ContractRateData } from '../../../www/zod/mervalo/costrates/base/records.ts'
import { withTaken, type Rates, type RepDbData, type RepDbReply } from '../../../www/zod/mervalo/repDb/repDbFormula.ts'
import { calculate } from '../../calculation/calculate.ts'
import { desksAtServer } from '../../calculation/testing/desk.ts'
import { newDoor } from '../../calculation/testing/testContract.ts'
import { fillParameters } from '../../costRates/caseRates.ts'
import { changeSetRates } from '../../costRates/keepingSets.ts'
import { repairWages } from '../../costRates/caseWages.ts'
import { discountModes, paintMethodOf, valueOf, withRates, type CostRates } from '../../costRates/rates.ts'
import { listRateSets, rateSetsIn } from '../../costRates/rateSets.ts'
import { hourly, percent } from '../../costRates/standardRates.ts'
import { addContract, changeContract, chooseRateSet, findContract } from '../../offlineService/contracts.ts'
import type { Contract } from '../../contracts/contract.ts'
import { contractData } from '../../contracts/fromCase.ts'
import { isRecord } from '../../records.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { createCases } from '../../sampleCases/cases.ts'
import { replacing } from '../cases/edits.ts'

const desks = desksAtServer()
const sample = createCases().find(({ admin_data }) => admin_data.case_no === 'HH-4102')!
const shop = { id: 'rates', type_code: 'ZAV', repair_wage_carbody: 156 }
let cases = 0

/** Types into the first calculation of a case, and gives the rates that a further one begins with. */
async function ratesOfNext(
  typed: Record<string, unknown>,
  {
    shops = [] as object[],
    isCalculated = true,
    hasRates = true,
    roles = [] as string[],
    paintMethod = '',
    company = 'nordlicht',
  } = {},
) {
  const { store } = desks
  const id = `00000000-0000-4000-8000-${String((cases += 1)).padStart(12, '0')}`
  const record: CaseRecord = { ...structuredClone(sample), id, client_id: company }
  if (paintMethod) record.vehicle_data.vehicle_paint_method_code = paintMethod
  const party = structuredClone(sample.participants.participants[0]!)
  const rolesInCase = roles.length > 0 ? roles : [shops.length > 0 ? 'BS' : 'VO']
  record.participants.participants = [Object.assign(party, { type: rolesInCase, bodyshop_details: shops })]
  const contract = addContract(store, { ...contractData(record), clientId: company, positions: newDoor })
  const calculation = { ...record.calculations.calculations[0]!, zav_contract_number: Number(contract.id) }
  const noRates = { repair_parameters: {}, repair_wages: {}, additional_parameters: {} }
  Object.assign(calculation, noRates)
  if (hasRates) fillParameters(calculation, contract.costRateFactors, 19)
  record.calculations = { ...record.calculations, calculations: [calculation], selected: calculation.id }
  store.collection<CaseRecord>('case').set(id, record)
  const { app, web } = await desks.open(contract)

  const edits = Object.entries(typed).map(([path, value]) => ({ op: 'replace', path, value }))
  await app('PUT', `cases/${id}/calculations/${calculation.id}/patch`, edits)
  if (isCalculated) await app('PUT', `cases/${id}/calculations/${calculation.id}/calculate`)
  const { content } = (await app('POST', `cases/${id}/calculations`)) as { content: Calculation }
  const { lacquerType: type, ...options } = content.repair_parameters
  const [former, path] = [calculation, content].map((own) => `cases/${id}/calculations/${own.id}`) as [string, string]
  return {
    wages: content.repair_wages,
    type,
    options,
    app,
    web,
    contract,
    former,
    path,
    party: `cases/${id}/participants/${party.id}`,
  }
}

const wages = { 'repair_wages/carBody1': 139, 'repair_wages/lacquer': 149 }

test.each([
  ['typed', wages, {}, { carBody1: 139, lacquer: 149 }],
  ['typed and not calculated yet', wages, { isCalculated: false }, { carBody1: 139, lacquer: 149 }],
  ['those of the rate set, which the next one follows itself', {}, {}, {}],
  ['typed, although a body shop of the case offers its own', wages, { shops: [shop] }, { carBody1: 139, lacquer: 149 }],
  [
    'typed, where a party with rates is no body shop any more',
    wages,
    { shops: [shop], roles: ['VO'] },
    { carBody1: 139, lacquer: 149 },
  ],
  [
    'typed for another paint method, by which it paints, too',
    { 'repair_parameters/lacquerMethod': { code: 'azt' }, ...wages },
    {},
    { carBody1: 139, lacquer: 149 },
  ],
])('A further calculation begins with wages that were %s', async (_, typed, options, expected) => {
  expect((await ratesOfNext(typed, options)).wages).toEqual(expected)
})

test('A further calculation is asked about the rates of a body shop that was named after wages were typed', async () => {
  const { app, path } = await ratesOfNext(wages)
  const caseId = path.split('/')[1]!
  const stored = desks.store.collection<CaseRecord>('case')
  const record = stored.get(caseId)!
  Object.assign(record.participants.participants[0]!, { type: ['BS'], bodyshop_details: [shop] })
  stored.set(caseId, record)
  const { content } = await app<{ content: Calculation }>('POST', `cases/${caseId}/calculations`)
  expect(content.repair_wages).toEqual({})
})

test('A further calculation has the paint type that was corrected in the one before', async () => {
  const pearl = { code: '3', value: 'Pearl effect' }
  expect(await ratesOfNext({ 'repair_parameters/lacquerType': pearl })).toMatchObject({ type: { code: '3' } })
})

const smallParts = { 'repair_parameters/consumablesPercentage': 3 }
const lumpSum = { 'repair_parameters/consumablesType': 0, 'repair_parameters/consumablesFlatAmount': 25 }

test.each([
  ['a surcharge on parts', { 'repair_parameters/partsCorrection': 10 }, {}, { partsCorrection: 10 }],
  ['a share for small parts', smallParts, {}, { consumablesPercentage: 3 }],
  ['an index of paint material', { 'repair_parameters/lacquerMaterialIndex': 115 }, {}, { lacquerMaterialIndex: 115 }],
  [
    'a share for the disposal of paint',
    { 'repair_parameters/lacquerDisposalCosts': 2 },
    {},
    { lacquerDisposalCosts: 2 },
  ],
  [
    'the price of paint by its level',
    { 'repair_parameters/lacquerMethod': { code: 'manufacturer' }, 'repair_parameters/lacquerLevelPrice2': 48 },
    { paintMethod: 'manufacturer' },
    { lacquerLevelPrice2: 48 },
  ],
  ['a discount in percent', { 'repair_parameters/discountPercentage': 5 }, {}, { discountPercentage: 5 }],
  ['that on parts', { 'repair_parameters/partsDiscountPercentage': 6 }, {}, { partsDiscountPercentage: 6 }],
  ['a second colour', { 'repair_parameters/lacquerAdditionTwoColor': true }, {}, { lacquerAdditionTwoColor: true }],
  ['new for old on the paint', { 'repair_parameters/lacquerNFOPercent': 20 }, {}, { lacquerNFOPercent: 20 }],
  [
    'no masked panes, which others have',
    { 'repair_parameters/lacquerCoveringPanes': 2 },
    {},
    { lacquerCoveringPanes: 0 },
  ],
  [
    'a discount beside the rates of a body shop',
    { ...smallParts, 'repair_parameters/discountPercentage': 5 },
    { shops: [shop] },
    { discountPercentage: 5, consumablesPercentage: 2 },
  ],
  ['no lump sum, which is paid once', lumpSum, {}, { consumablesType: 1, consumablesPercentage: 2 }],
  ['nothing where a body shop offers its own rates', smallParts, { shops: [shop] }, { consumablesPercentage: 2 }],
  ['nothing of an imported one', {}, { hasRates: false, isCalculated: false }, { consumablesPercentage: 2 }],
])('What a further calculation takes over of the options that were typed: %s', async (_, typed, options, expected) => {
  expect((await ratesOfNext(typed, options)).options).toMatchObject(expected)
})

const materialShare = {
  'additional_parameters/selLacquerEuroSeparatedMaterial': 1,
  'additional_parameters/selLacquerManufacturerSeparatedMaterialLumpsum': 0,
  'repair_parameters/lacquerMaterialPercentage': 38,
}
const inWage = { 'additional_parameters/selLacquerManufacturer': 1, 'repair_wages/lacquerFree': 198 }
const paintLumpSum = {
  'additional_parameters/selLacquerEuroSeparatedMaterial': 1,
  'additional_parameters/selLacquerManufacturerSeparatedMaterialLumpsum': 1,
  'repair_parameters/lacquerMaterialFlatrate': 180,
}
const givenUp = { ...paintLumpSum, 'additional_parameters/selLacquerEuroSeparatedMaterial': 0 }

test.each([
  ['as a share of the wage', materialShare, { hours: 1.7, wage: 138, share: 0.38 }],
  ['in the wage', inWage, { hours: 1.7, wage: 198, share: 0 }],
  ['in the wage, after a lump sum was given up', { ...givenUp, ...inWage }, { hours: 1.7, wage: 198, share: 0 }],
  ['in the wage, which hides a lump sum', { ...paintLumpSum, ...inWage }, { hours: 1.7, wage: 198, share: 0 }],
  ['no lump sum, which is paid once', paintLumpSum, undefined],
])(
  'A further calculation charges paint material as it was typed for the one before: %s',
  async (_, typed, expected) => {
    async function paintOfNext({ app, path }: Further): Promise<number> {
      await app('PUT', `${path}/calculate`)
      const { content } = await app<{ content: Calculation }>('GET', path)
      const contract = findContract(desks.store, String(content.zav_contract_number))
      return calculate({ ...contract, positions: newDoor }).paint
    }
    const begun = await ratesOfNext({})
    const usual = await paintOfNext(begun)
    const paint = expected ? expected.hours * expected.wage * (1 + expected.share) : usual
    expect(await paintOfNext(await ratesOfNext(typed))).toBeCloseTo(paint)
    await correct(begun, typed)
    expect(await paintOfNext(begun), 'typed after it has begun').toBeCloseTo(paint)
    await correct(begun, { 'additional_parameters/selLacquerManufacturer': 0, ...paintLumpSum })
    expect(await paintOfNext(begun), 'paid once after all').toBeCloseTo(usual)
  },
)

test('A further calculation that begins with the rates typed for a body shop names them, too, once the case has another one', async () => {
  const { app, former, path, party } = await ratesOfNext({ 'repair_wages/carBody1': 139 }, { roles: ['BS'] })
  const kinds = async () => {
    await app('PUT', `${path}/calculate`)
    const { content } = await app<{ content: { doubts: { kind: string }[] } }>('GET', path)
    return content.doubts.map(({ kind }) => kind)
  }
  expect(await kinds()).not.toContain('formerShop')
  const lind = { name1: 'Lind', 'address/street': 'Am Deich', 'address/city': 'Husum' }
  await app('PUT', `${party}/patch`, Object.entries(lind).map(replacing))
  expect(await kinds()).toContain('formerShop')
  await app('PUT', `${former}/patch`, [replacing(['repair_wages/carBody1', 129])])
  expect(await kinds(), 'with the rates of the other one').not.toContain('formerShop')
})

test('Of two copies that compare body shops, the one with the rates of the former shop says that the other has those of the present one', async () => {
  const { app, former, party } = await ratesOfNext({ 'repair_wages/carBody1': 139 }, { roles: ['BS'] })
  const { content: copied } = await app<{ content: Calculation }>('POST', `${former}/copy`)
  const ofLind = former.replace(/[^/]+$/, copied.id)
  const doubt = async (path: string) => {
    const { content } = await app<{ content: { doubts: { kind: string }[] } }>('GET', path)
    return content.doubts.find(({ kind }) => kind === 'formerShop')
  }
  const lind = { name1: 'Lind', 'address/street': 'Am Deich', 'address/city': 'Husum' }
  await app('PUT', `${party}/patch`, Object.entries(lind).map(replacing))
  const inDoubt = { kind: 'formerShop' }
  expect([await doubt(former), await doubt(ofLind)]).toEqual([inDoubt, inDoubt])
  await app('PUT', `${ofLind}/patch`, [replacing(['repair_wages/carBody1', 149])])
  expect([await doubt(former), await doubt(ofLind)]).toEqual([{ ...inDoubt, isToCompare: true }, undefined])
})

const metallic = { 'repair_parameters/lacquerType': { code: '2', value: 'Metallic' } }
const solid = { 'repair_parameters/lacquerType': { code: '1', value: 'Solid' } }
const wage = (amount: number) => ({ 'repair_wages/carBody1': amount })
const discount = (type: 0 | 1, value: number | null) => ({
  'additional_parameters/selDiscount': type,
  [`repair_parameters/discount${type ? 'Amount' : 'Percentage'}`]: value,
})
const byUnit = { 'repair_parameters/timeUnitsOfManufacturer': true }
const paintedBy = (code: string) => ({ 'repair_parameters/lacquerMethod': { code } })
const surcharge = (share: number) => ({ 'repair_parameters/partsCorrection': share })

test.each([
  ['goes with it', wage(139), {}, wage(129), wage(129)],
  ['keeps another wage that was typed there', wage(139), wage(115), wage(129), wage(115)],
  ['goes with one by the time unit', byUnit, {}, wage(15), wage(150)],
  ['goes with a surcharge on parts', surcharge(10), {}, surcharge(8), surcharge(8)],
  ['goes with a discount in percent', discount(0, 5), {}, discount(0, 3), discount(0, 3)],
  ['has none once that is an amount, which is given once', discount(0, 5), {}, discount(1, 50), discount(0, null)],
  ['goes with the paint type', metallic, {}, solid, solid],
  ['goes with the paint method', {}, {}, paintedBy('azt'), { ...paintedBy('azt'), 'repair_wages/lacquer': 141 }],
  [
    'goes with wages that are saved together with the paint method',
    {},
    {},
    { ...paintedBy('azt'), ...wage(129), 'repair_wages/lacquer': 161 },
    { ...paintedBy('azt'), ...wage(129), 'repair_wages/lacquer': 161 },
  ],
  ['keeps another paint method', {}, paintedBy('manufacturer'), paintedBy('azt'), paintedBy('manufacturer')],
])(
  'Where rates are corrected with which a further calculation has begun, that %s',
  async (_, begun, typed, corrected, expected) => {
    const { app, former, path } = await ratesOfNext(begun)
    await app('PUT', `${path}/patch`, Object.entries(typed).map(replacing))
    await app('PUT', `${path}/calculate`)
    await app('PUT', `${former}/patch`, Object.entries(corrected).map(replacing))
    const { content } = await app<{ content: Calculation }>('GET', path)
    const held = Object.keys(expected).map((rate) => [rate, valueAt(content, rate)])
    expect(Object.fromEntries(held)).toMatchObject(expected)
  },
)

type Further = Awaited<ReturnType<typeof ratesOfNext>>
const correct = ({ app, former }: Further, values: object) =>
  app('PUT', `${former}/patch`, Object.entries(values).map(replacing))

test('A paint method goes over to a calculation that began with a further one, too, also when it was chosen without a connection', async () => {
  const { app, former, path } = await ratesOfNext({})
  const [, id, , further] = path.split('/')
  await app('PUT', `cases/${id}/patch`, [replacing(['calculations/selected', further])])
  const { content: third } = await app<{ content: Calculation }>('POST', `cases/${id}/calculations`)
  const methods = async () => {
    const { content } = await app<{ content: Calculation[] }>('GET', `cases/${id}/calculations`)
    const held = [further, third.id].map((own) => content.find((calculation) => calculation.id === own))
    return held.map((own) => valueAt(own!, 'repair_parameters/lacquerMethod/code'))
  }
  await app('PUT', `${former}/patch`, Object.entries(paintedBy('azt')).map(replacing))
  expect(await methods()).toEqual(['azt', 'azt'])
  const { casedata } = await app<{ casedata: CaseRecord }>('GET', `cases/${id}?offline=true&transferId=1`)
  casedata.calculations.calculations[0]!.repair_parameters.lacquerMethod = { code: 'manufacturer' }
  await app('PUT', `cases/${id}?offline=true`, { ...casedata, transferId: '1' })
  expect(await methods()).toEqual(['manufacturer', 'manufacturer'])
})

/** Calculates it, too. */
async function contractAt({ app }: Further, path: string): Promise<Contract> {
  await app('PUT', `${path}/calculate`)
  const { content } = await app<{ content: Calculation }>('GET', path)
  return findContract(desks.store, String(content.zav_contract_number))
}

/** As the page does it. Without rates, none is chosen any more. */
async function chooseGarage({ web }: Pick<Further, 'web'>, rates: Rates | null = { rateCarr1: 156 }): Promise<void> {
  const { data } = await web.page<ContractRateData>('activityRelatedDataPage')
  const ask = async (action: string, factors: object, repDbData: object) =>
    (
      await web.call('vehicleRepair.activityRelatedDataPage', action, {
        factors: JSON.stringify(factors),
        repDbData: JSON.stringify(repDbData),
      })
    ).json() as Promise<RepDbReply>
  const chosen: RepDbData = {
    ...(data.repDbDataJSON && (JSON.parse(data.repDbDataJSON) as RepDbData)),
    garages: { REPAIRER: rates && { companyName: 'Lind' } },
    rates: { REPAIRER: rates },
  }
  const rules = await ask('getRepDbData', data.costRateFactors, chosen)
  const merged = await ask('saveRepDbData', data.costRateFactors, chosen)
  await ask('onSaveFactors', merged, withTaken(chosen, rules))
}

function chooseOtherSet({ contract }: Further, wanted = 'Markenwerkstatt'): void {
  const { id } = listRateSets(desks.store, 'nordlicht').find(({ name }) => name === wanted)!
  chooseRateSet(desks.store, contract.id, id)
}

test.each<[string, change: (own: Further) => unknown, wage: number]>([
  ['another wage is typed', (own) => correct(own, wage(129)), 129],
  ['a garage is chosen on the web', chooseGarage, 139],
  ['another rate set is chosen', (own) => chooseOtherSet(own), 139],
])('A further calculation has this wage after %s for the one before', async (_, change, expected) => {
  const own = await ratesOfNext({ ...wage(139), ...metallic })
  await own.app('PUT', `${own.path}/calculate`)
  await change(own)
  await correct(own, solid)
  const [former, further] = await Promise.all(
    [own.former, own.path].map((path) => own.app<{ content: Calculation }>('GET', path)),
  )
  expect(former!.content.repair_wages.carBody1).not.toBe(139)
  expect(further!.content.repair_wages.carBody1).toBe(expected)
  expect(further!.content, 'the paint of the vehicle').toMatchObject({
    repair_parameters: { lacquerType: { code: '1' } },
  })
})

test('A further repair is done by the garage from the repairer database, too, until the case has another body shop', async () => {
  const own = await ratesOfNext({})
  const [, id] = own.former.split('/')
  const wageOfNext = async () => {
    const { content } = await own.app<{ content: Calculation }>('POST', `cases/${id}/calculations`)
    const { costRateFactors, repDbData } = await contractAt(own, `cases/${id}/calculations/${content.id}`)
    return [repairWages(costRateFactors).carBody1, repDbData?.taken?.rateCarr1]
  }
  const changeParties = (bodyShop: string, name: string) =>
    changeContract(desks.store, own.contract.id, ({ repDbData, parties }) => {
      Object.assign(repDbData!, { bodyShop })
      parties.garage = { name }
    })
  await chooseGarage(own)
  expect(await wageOfNext()).toEqual([156, 156])
  changeParties('Lind', 'Petersen')
  expect(await wageOfNext(), 'elsewhere').toEqual([124, undefined])
  changeParties('Lind', 'Lind')
  await correct(own, wage(149))
  expect(await wageOfNext(), 'with another wage').toEqual([149, 156])
})

test('A further calculation that gives up the garage of the one before has the wage that was typed before its choice', async () => {
  const own = await ratesOfNext(wage(139))
  const [, id] = own.former.split('/')
  await chooseGarage(own)
  const { content } = await own.app<{ content: Calculation }>('POST', `cases/${id}/calculations`)
  const further = async () => contractAt(own, `cases/${id}/calculations/${content.id}`)
  expect(repairWages((await further()).costRateFactors).carBody1).toBe(156)
  await chooseGarage(await desks.open(await further()), null)
  expect(repairWages((await further()).costRateFactors).carBody1).toBe(139)
})

test.each([
  ['a body shop of the case', 'goes to it, too', {}, [156, 5], [139, null]],
  ['a body shop of the case', 'stays there if it has rates of its own', wage(149), [149, 5], [149, 5]],
  ['another garage', 'goes to it, too', {}, [156, 5], [144, null]],
  ['another garage', 'goes to it, but for a wage of its own', wage(149), [149, 5], [149, null]],
])(
  'Where %s takes the place of a garage from the repairer database, a further calculation %s',
  async (shopInstead, _, typed, before, after) => {
    const own = await ratesOfNext({}, { shops: [{ ...shop, repair_wage_carbody: 139 }] })
    const [, id, , bodyshop_id] = own.party.split('/')
    await chooseGarage(own, { rateCarr1: 156, discParts: 5 })
    const { content } = await own.app<{ content: Calculation }>('POST', `cases/${id}/calculations`)
    const path = `cases/${id}/calculations/${content.id}`
    const rates = async () => {
      const { costRateFactors } = await contractAt(own, path)
      return [repairWages(costRateFactors).carBody1, valueOf(costRateFactors.SparePartFactor!.discount) ?? null]
    }
    await rates()
    await own.app('PUT', `${path}/patch`, Object.entries(typed).map(replacing))
    expect(await rates()).toEqual(before)
    if (shopInstead === 'another garage') await chooseGarage(own, { rateCarr1: 144 })
    else await correct(own, { bodyshop_id, bodyshop_detail_id: shop.id })
    expect(await rates()).toEqual(after)
  },
)

test('Where rates are corrected that a garage from the repairer database has agreed, a further calculation there goes with them, too', async () => {
  const own = await ratesOfNext({})
  const [, id] = own.former.split('/')
  await chooseGarage(own)
  const { content } = await own.app<{ content: Calculation }>('POST', `cases/${id}/calculations`)
  const path = `cases/${id}/calculations/${content.id}`
  const further = await contractAt(own, path)
  await correct(own, wage(149))
  changeContract(desks.store, own.contract.id, (former) => {
    former.costRateFactors = withRates(former.costRateFactors, {
      SparePartFactor: { smallSparePartPercentOfPartMax: 40 },
    })
  })
  const { costRateFactors } = await contractAt(own, path)
  expect(repairWages(further.costRateFactors).carBody1).toBe(156)
  expect(repairWages(costRateFactors).carBody1).toBe(149)
  expect(costRateFactors.SparePartFactor).toMatchObject({ smallSparePartPercentOfPartMax: 40 })
})

/** Amounts, what is said of single parts, and choices that change what the others mean. */
const ofOneRepair =
  `preDamageTotal appreciation newForOld processingPrice additionalCostsFlatAmount additionalCostsPercent
  isGlassCalculation isGlassCalculationWithoutWork withoutValuesOfAdditionallyRequiredPositions calculationWithoutWork
  labourLumpSum sparePartLumpSum procurementCost bodyInWhiteProcurementCost bracketSetProcurementCost bracketSetRentCost
  smallSparePartFlatRatePrice addition exemplarySheets wageFlatRate wageInclMaterialFlatRate materialFlatRateAbsolute
  maskingWorkGlassCount maskingWorkPlasticCount matBlackWindowFrameCount materialSpecialLacquer isFrameworkUse componentsAge
  componentsMilage`.split(/\s+/)

test('A further calculation has all rates that are entered on the web for the one before, but for those of one repair', async () => {
  const own = await ratesOfNext({})
  const [, id] = own.former.split('/')
  await contractAt(own, own.path)
  const groups = [
    'CalculationFactor',
    'LabourCostFactor',
    'SparePartFactor',
    'EuroLacquerFactor',
    'WearoutCalculationFactor',
  ]
  const isChoice = (rate: string) => /^(timeUnit|selected|blocked|hint)|Mode$|Type$|Model$/.test(rate)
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
  const { content: next } = await own.app<{ content: Calculation }>('POST', `cases/${id}/calculations`)
  for (const path of [own.path, `cases/${id}/calculations/${next.id}`]) {
    const { costRateFactors } = await contractAt(own, path)
    const lacking = entered.filter(({ group, rate, value }) => !isDeepStrictEqual(costRateFactors[group]![rate], value))
    expect(new Set(lacking.map(({ rate }) => rate))).toEqual(new Set(ofOneRepair))
  }
})

test.each([
  ['goes with it and its wage', {}, ['azt', 157]],
  ['keeps its own', paintedBy('manufacturer'), ['manufacturer', 144]],
  [
    'goes with it, but for a paint wage that was typed there and not calculated yet',
    { 'repair_wages/lacquer': 152 },
    ['azt', 152],
  ],
])(
  'Where another paint method is chosen on the web for the one before, a further calculation %s',
  async (_, typed, expected) => {
    const own = await ratesOfNext({})
    await contractAt(own, own.path)
    await own.app('PUT', `${own.path}/patch`, Object.entries(typed).map(replacing))
    changeContract(desks.store, own.contract.id, (contract) => {
      const rates = { CalculationFactor: { selectedLacquerMethod: 5 }, AztLacquerFactor: { wage: hourly(157) } }
      contract.costRateFactors = withRates(contract.costRateFactors, rates)
    })
    const { costRateFactors } = await contractAt(own, own.path)
    expect([paintMethodOf(costRateFactors), repairWages(costRateFactors).lacquer]).toEqual(expected)
  },
)

test.each<[string, typed: object, isFollowing: boolean]>([
  ['has them, too', {}, true],
  ['keeps its own where others were typed', { 'repair_wages/carBody1': 129 }, false],
])(
  'Where the rates of a body shop are taken, a further calculation %s, and the next one has all of them',
  async (_, typed, isFollowing) => {
    const paint = {
      paint_method: 'euro',
      paint_method_eurolack_rate_value: 166,
      paint_method_euro_material_index: true,
      paint_method_euro_material_charge_per_point: 1.7,
    }
    const own = await ratesOfNext({}, { shops: [{ ...shop, ...paint }] })
    await own.app('PUT', `${own.path}/calculate`)
    await own.app('PUT', `${own.path}/patch`, Object.entries(typed).map(replacing))
    const { costRateFactors: usual } = await contractAt(own, own.path)
    await correct(own, { bodyshop_id: own.party.split('/').at(-1), bodyshop_detail_id: shop.id })
    const { costRateFactors: ofShop } = await contractAt(own, own.former)
    expect(ofShop).toMatchObject({
      LabourCostFactor: { bodyWage3: { value: 156 } },
      EuroLacquerFactor: { materialPerPointCost: 1.7 },
    })
    const [, id] = own.former.split('/')
    const { content: next } = await own.app<{ content: Calculation }>('POST', `cases/${id}/calculations`)
    expect((await contractAt(own, own.path)).costRateFactors).toEqual(isFollowing ? ofShop : usual)
    expect((await contractAt(own, `cases/${id}/calculations/${next.id}`)).costRateFactors).toEqual(ofShop)
  },
)

const surcharges = { option_parts_correction: 12, option_procurement_costs: 15, option_consumables: 3 }
const ofShop = { 'repair_wages/carBody1': 156, 'repair_wages/carBody2': 156, 'repair_parameters/partsCorrection': 12 }
const singleWage = { 'repair_wages/carBody1': 149, 'repair_wages/carBody2': null, 'repair_wages/carBody3': null }

test.each<[string, corrected: object, expected: object]>([
  ['nothing', {}, { ...ofShop, 'repair_parameters/procurementCosts': 15 }],
  ['a wage', wage(149), { ...ofShop, ...wage(149) }],
  ['a wage for all levels', singleWage, { ...ofShop, ...singleWage }],
  ['a surcharge on parts', surcharge(8), { ...ofShop, ...surcharge(8) }],
  ['the wage of another trade', { 'repair_wages/electric1': 99 }, { ...ofShop, 'repair_wages/electric1': 99 }],
  [
    'the paint method and its wage',
    { ...paintedBy('azt'), 'repair_wages/lacquer': 161 },
    { ...ofShop, ...paintedBy('azt'), 'repair_wages/lacquer': 161 },
  ],
  [
    'a lump sum, which is paid once',
    lumpSum,
    { ...ofShop, 'repair_parameters/consumablesType': 1, 'repair_parameters/consumablesPercentage': 3 },
  ],
])(
  'A further calculation begins with the body shop whose rates the one before has, and with what was corrected there: %s',
  async (_, corrected, expected) => {
    const own = await ratesOfNext({}, { shops: [{ ...shop, ...surcharges }] })
    await correct(own, { bodyshop_id: own.party.split('/').at(-1), bodyshop_detail_id: shop.id })
    const [, id] = own.former.split('/')
    const begin = async () => (await own.app<{ content: Calculation }>('POST', `cases/${id}/calculations`)).content.id
    const begun = [await begin()]
    await correct(own, corrected)
    begun.push(await begin())
    await contractAt(own, own.former)
    for (const next of [...begun, await begin()]) {
      const { content } = await own.app<{ content: Calculation }>('GET', `cases/${id}/calculations/${next}`)
      const held = Object.keys(expected).map((path) => [path, valueAt(content, path)])
      expect(Object.fromEntries(held)).toMatchObject(expected)
    }
  },
)

const lind = { name1: 'Lind', 'address/street': 'Am Deich', 'address/city': 'Husum' }

test.each<[string, name: (own: Further) => Promise<unknown>]>([
  ['typed over the former', ({ app, party }) => app('PUT', `${party}/patch`, Object.entries(lind).map(replacing))],
  [
    'added after the former was deleted',
    async ({ app, party }) => {
      const parties = party.replace(/\/[^/]+$/, '')
      await app('DELETE', party)
      const { participant } = await app<{ participant: { id: string } }>('POST', parties, { type: ['BS'] })
      await app('PUT', `${parties}/${participant.id}/patch`, Object.entries(lind).map(replacing))
    },
  ],
])(
  'A further calculation begins with the wages that were typed for another body shop, which was %s',
  async (_, name) => {
    const typed = { ...singleWage, 'repair_wages/lacquer': 152 }
    for (const steps of [
      [name, (own: Further) => correct(own, typed)],
      [(own: Further) => correct(own, typed), name],
    ]) {
      const ofShop = {
        ...shop,
        paint_method: 'manufacturer',
        paint_method_man_rate_value: 168,
        repair_wage_mecanic: 142,
      }
      const own = await ratesOfNext({}, { shops: [ofShop] })
      await correct(own, { bodyshop_id: own.party.split('/').at(-1), bodyshop_detail_id: shop.id })
      await contractAt(own, own.former)
      for (const step of steps) await step(own)
      await contractAt(own, own.former)
      const [, id] = own.former.split('/')
      const { content } = await own.app<{ content: Calculation }>('POST', `cases/${id}/calculations`)
      expect(content).toMatchObject({ repair_parameters: { lacquerMethod: { code: 'manufacturer' } } })
      expect(content.repair_wages).toMatchObject({ carBody1: 149, lacquer: 152 })
      expect(content.repair_wages, 'what nobody has typed').not.toHaveProperty('mechanic1')
      const path = `cases/${id}/calculations/${content.id}`
      await contractAt(own, path)
      const { content: calculated } = await own.app<{ content: { doubts: { kind: string }[] } }>('GET', path)
      expect(calculated.doubts.map(({ kind }) => kind)).not.toContain('formerShop')
      await correct(own, wage(146))
      const { content: corrected } = await own.app<{ content: Calculation }>('GET', path)
      expect(corrected.repair_wages).toMatchObject({ carBody1: 146, lacquer: 152 })
    }
  },
)

test.each([
  [discountModes.percent, 10],
  [discountModes.amount, null],
])(
  'A further calculation has the discount on glass in percent, but no amount, which is given once: %d',
  async (mode, expected) => {
    const own = await ratesOfNext({})
    changeContract(desks.store, own.contract.id, ({ costRateFactors }) => {
      costRateFactors.GlassFactor!.fixedPriceDiscount = { value: 10, mode }
    })
    expect((await contractAt(own, own.path)).costRateFactors.GlassFactor).toMatchObject({
      fixedPriceDiscount: { value: expected },
    })
  },
)

async function calculateInItaly() {
  const own = await ratesOfNext({}, { company: 'periti-adige' })
  await contractAt(own, own.path)
  return {
    ...own,
    discountFormer: (factor: string, rate: string, share: number) =>
      changeContract(desks.store, own.contract.id, ({ costRateFactors }) => {
        costRateFactors[factor]![rate] = percent(share)
      }),
  }
}

test('In Italy, too, a further calculation has a discount on all labour on the painting as well', async () => {
  const own = await calculateInItaly()
  own.discountFormer('LabourCostFactor', 'discount', 10)
  const further = await contractAt(own, own.path)
  const paint = (rates: CostRates) => calculate({ ...further, costRateFactors: rates, positions: newDoor }).paintLabor
  const without = withRates(further.costRateFactors, { LabourCostFactor: { discount: percent(null) } })
  expect(paint(further.costRateFactors)).toBeCloseTo(0.9 * paint(without))
})

test('In Italy a further calculation has a discount on bodywork on nothing else', async () => {
  const own = await calculateInItaly()
  own.discountFormer('VevavCalculationFactor', 'discountTotalAmountBody', 7)
  expect((await contractAt(own, own.path)).costRateFactors.VevavCalculationFactor).toMatchObject({
    discountTotalAmountBody: { value: 7 },
    discountTotalAmountMechanic: { value: null },
  })
})

test('In Italy a further calculation keeps a discount that was typed there and not calculated yet', async () => {
  const own = await calculateInItaly()
  const typed = 'repair_parameters/repairWageDiscountPercentage'
  await own.app('PUT', `${own.path}/patch`, [replacing([typed, 3])])
  own.discountFormer('LabourCostFactor', 'discount', 10)
  const { content } = await own.app<{ content: Calculation }>('GET', own.path)
  expect(valueAt(content, typed)).toBe(3)
})

test.each<[string, change: (own: Further) => Promise<string>]>([
  [
    'the one before is deleted',
    async ({ app, former, path }) => {
      await app('DELETE', former)
      return path
    },
  ],
  [
    'it is copied',
    async ({ app, path }) => {
      const { content } = await app<{ content: Calculation }>('POST', `${path}/copy`)
      return path.replace(/[^/]+$/, content.id)
    },
  ],
])('A further calculation has what was entered on the web also where %s before it is calculated', async (_, change) => {
  const own = await ratesOfNext({})
  changeContract(desks.store, own.contract.id, ({ costRateFactors }) => {
    costRateFactors.SparePartFactor!.sparePartsDisposalCosts = 2
  })
  expect((await contractAt(own, await change(own))).costRateFactors).toMatchObject({
    SparePartFactor: { sparePartsDisposalCosts: 2 },
  })
})

test('A further calculation has the rate set that was chosen for the one before', async () => {
  const own = await ratesOfNext({})
  chooseOtherSet(own)
  const [, id] = own.former.split('/')
  const { content: next } = await own.app<{ content: Calculation }>('POST', `cases/${id}/calculations`)
  expect(next.repair_parameters).toMatchObject({ partsCorrection: 10, lacquerMaterialIndex: 115 })
  await own.app('PUT', `cases/${id}/calculations/${next.id}/calculate`)
  const { content } = await own.app<{ content: Calculation }>('GET', `cases/${id}/calculations/${next.id}`)
  expect(content.repair_wages).toMatchObject({ carBody1: 156, lacquer: 172 })
})

test('A further calculation has the wages of the one before, also once those of the company have risen', async () => {
  const { store } = desks
  const own = await ratesOfNext({})
  const set = rateSetsIn(store).get(own.contract.rateSetId!)!
  onTestFinished(() => void rateSetsIn(store).set(set.id, set))
  changeSetRates({ store, language: 'en' }, set, { LabourCostFactor: { bodyWage1: hourly(150) } })
  const [, id] = own.former.split('/')
  const { content: next } = await own.app<{ content: Calculation }>('POST', `cases/${id}/calculations`)
  for (const path of [own.path, `cases/${id}/calculations/${next.id}`]) {
    await own.app('PUT', `${path}/calculate`)
    const { content } = await own.app<{ content: Calculation }>('GET', path)
    expect(content.repair_wages).toMatchObject({ carBody1: 124 })
  }
})

test('A further calculation has the discount of its rate set, also where an amount was typed for the one before', async () => {
  const own = await ratesOfNext({})
  chooseOtherSet(own, 'Markenwerkstatt, Filiale Innenstadt')
  const [, id] = own.former.split('/')
  const begin = async () => (await own.app<{ content: Calculation }>('POST', `cases/${id}/calculations`)).content.id
  const begun = [await begin()]
  await correct(own, { 'additional_parameters/selAppreciationParts': 1, 'repair_parameters/partsDiscountAmount': 40 })
  for (const next of [...begun, await begin()]) {
    const { content } = await own.app<{ content: Calculation }>('GET', `cases/${id}/calculations/${next}`)
    expect(content).toMatchObject({
      additional_parameters: { selAppreciationParts: 0 },
      repair_parameters: { partsDiscountPercentage: 5 },
    })
  }
})

test('A further calculation that nobody has calculated yet goes with a corrected wage, unless it awaits the rates of a body shop', async () => {
  const ratesAfter = async (shops: object[]) => {
    const own = await ratesOfNext({}, { shops })
    await correct(own, { ...wage(129), 'repair_parameters/consumablesPercentage': 4 })
    const { content } = await own.app<{ content: Calculation }>('GET', own.path)
    return [content.repair_wages, content.repair_parameters.consumablesPercentage]
  }
  expect(await ratesAfter([])).toEqual([{ carBody1: 129 }, 4])
  expect(await ratesAfter([shop])).toEqual([{}, 2])
})

test.each([
  ['has its wage, too', false, 156],
  ['keeps its own if that was deleted before the case is sent', true, 124],
])('Where a body shop is chosen without a connection, a further calculation %s', async (_, isDeleted, wage) => {
  const own = await ratesOfNext({}, { shops: [shop] })
  await own.app('PUT', `${own.path}/calculate`)
  const [, id] = own.former.split('/')
  const { casedata } = await own.app<{ casedata: CaseRecord }>('GET', `cases/${id}?offline=true&transferId=1`)
  const [former] = casedata.calculations.calculations
  Object.assign(former!, { bodyshop_id: own.party.split('/').at(-1), bodyshop_detail_id: shop.id })
  former!.repair_wages = { ...former!.repair_wages, carBody1: 156, carBody2: 156, carBody3: 156 }
  if (isDeleted) casedata.participants.participants = []
  await own.app('PUT', `cases/${id}?offline=true`, { ...casedata, transferId: '1' })
  const { content } = await own.app<{ content: Calculation }>('GET', own.path)
  expect([content.repair_wages.carBody1, content.bodyshop_detail_id ?? null]).toEqual([
    wage,
    isDeleted ? null : 'rates',
  ])
})
