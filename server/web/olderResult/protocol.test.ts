/*
 * Runs the older result page against a real server and compares its risk, discount and protocol
 * chapters with amounts worked out beforehand. All tests share the one server, which is started
 * before them and closed after them. Most tests store a contract of their own, have it calculated
 * and then read the page data as a visitor who has signed in. Texts such as '612,00' are amounts
 * written for the page, while plain numbers are values that the page still has to format.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { OlderResultData } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { contractWith, door, newDoor } from '../../calculation/testing/testContract.ts'
import type { CostRates } from '../../costRates/rates.ts'
import { percent } from '../../costRates/standardRates.ts'
import { addContract, recalculateContract, type Contract } from '../../offlineService/contracts.ts'
import { contractsWithoutCase } from '../../sampleCases/contracts.ts'
import { drawn } from '../../samples/repairs.ts'
import { Visitor } from '../testing/visitor.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/**
 * Signs in a new visitor for each contract. The visitor is returned as well, so that a test can
 * send further calls in the same session.
 */
async function open(id: string) {
  const visitor = await (await new Visitor(server).signIn()).open(id, { older: true })
  return { visitor, data: (await visitor.page<OlderResultData>('calculationResultPage')).data }
}

/**
 * Line numbers are given anew from 1, whatever the positions carried, and `lastNumber` has to
 * agree with the highest of them. `known` is spread last and can replace any of the members above
 * it, such as the profile.
 */
function openWith(positions: Contract['positions'], rates?: CostRates, known?: Partial<Contract>) {
  const { id } = addContract(server.world.store, {
    clientId: 'nordlicht',
    positions: positions.map((position, index) => ({ ...position, lnr: index + 1 })),
    lastNumber: positions.length,
    costRateFactors: contractWith([], rates).costRateFactors,
    ...known,
  })
  // Has to come before the page is opened, as the result chapters are left out while there is no
  // result.
  recalculateContract(server.world.store, id)
  return open(id)
}

const filled = ({ riskExtension, discountQuinto, discount, deductibleBIW, discountSum }: OlderResultData): number =>
  [riskExtension, discountQuinto, discount, deductibleBIW, discountSum].filter(Boolean).length

test('the sample has every chapter of risks and discounts, a plain repair none', async () => {
  const sample = await open(contractsWithoutCase().find(({ profile }) => profile === 'allChapters')!.id)
  expect([filled(sample.data), filled((await openWith(newDoor)).data)]).toEqual([5, 0])
})

test('an extension stands in three grids with one box, and counts once that is ticked', async () => {
  const { visitor, data } = await openWith(newDoor.map((position) => ({ ...position, isExtensionPos: true })))
  // The net total is 612 for the part, 322.40 for the work and 319.76 for the paint, which itself
  // is 234.60 and 85.16. That makes 1254.16, and with 19 percent tax 1492.45.
  expect(data.riskExtension).toMatchObject({
    riscExtensionData: [{ cakpBetrGes: 612, isInCadv: false }],
    riscExtensionWorkData: [{ cakpBetrGes: '322,40', isInCadv: true }],
    riskLacqueringData: [{ cakpBetrGesK: '319,76', isInCadv: true }],
    lacquerWorkRisk: '234,60',
    lacquerMaterialRisk: '85,16',
    riskTotalNet: '1.254,16',
    riskTotalGross: '1.492,45',
  })
  // Only the row of the part is ticked, so its 612 leaves the risk grid and appears among the
  // spare parts of the summary.
  const ticked = { 'idx[]': [String(data.riskExtension!.riscExtensionData![0]!.id)] }
  const answer = await visitor.call('vehicleRepair.calculationResultRemoteHelper', 'recalculate', ticked)
  const { updData } = (await answer.json()) as { updData: OlderResultData }
  expect(updData.riskExtension!.hasRiskParts).toBe(false)
  expect(updData.summary!.summarySpareParts).toBe('612,00')
})

test('every discount is listed once, and surcharges are none', async () => {
  const { data } = await openWith([door('E', { discountPercentage: 25 })], {
    SparePartFactor: { increaseDecrease: 10, smallSparePartPercentOfPart: 0 },
    LabourCostFactor: { discount: percent(10) },
    CalculationFactor: { preDamageTotal: 100 },
  })
  // 25 percent of 612 is 153, and with 19 percent tax 182.07.
  expect(data.discount).toMatchObject({
    discountListPartData: [{ cakpBetrGes: 612, cakpKorrPr: 25, cakpBetrGesK: 153 }],
    discountListTotalGross: '182,07',
  })
  // The previous damage is taken from what the other changes leave. The part is 612 less 153, so
  // 459, and 504.90 with its surcharge of 10 percent. The wage is 322.40 less 32.24, so 290.16.
  // Together they are 795.06, and 695.06 remain once the 100 are deducted.
  expect(data.discountQuinto).toMatchObject({
    discountListPartData: [{ cakpKzArt: 'Previous damage', cakpBetrGes: 795.06, cakpBetrGesK: 100 }],
    discountListTotalVat: '19,00',
  })
  expect(data.discountNfaInCalculate).toBe(false)
  // The surcharge of 45.90 on the part would show up here if it were taken for a discount.
  expect(data.discountSum!.discountSumData!.map(({ cakpBetrEinh }) => cakpBetrEinh)).toEqual([153, 32.24, 100])
  expect(data.protocol!.summaryCalcType).toMatchObject([
    { summaryTotalGrossForCalcType: data.summary!.summaryTotalGross, summaryTotalNetAfterDiscounts: '695,06' },
  ])
})

test('a flat discount on a body in white is spread over the welded parts to the cent, unless it is never wanted', async () => {
  const roofs = [1, 2, 3].map(() => drawn([8010, 'E']))
  const SparePartFactor = { discountBiw: { value: 100, mode: 0 } }
  const { deductibleBIW } = (await openWith([door('E'), ...roofs], { SparePartFactor })).data
  // Four parts but three rows: the door gets no share. Three times 33.33 is only 99.99, so one row
  // carries the missing cent.
  expect(deductibleBIW!.deductibleBIWData!.map(({ cakpBetrGesK }) => cakpBetrGesK)).toEqual(['33,33', '33,34', '33,33'])
  const never = await openWith(roofs, { SparePartFactor, CalculationFactor: { biwOptimizationMode: 0 } })
  expect(never.data.deductibleBIW).toBeUndefined()
})

test('the protocol has each position in one list, with times and wages in the unit of the contract', async () => {
  const positions = [
    door('L'),
    door('E', { manualWorkTime: 4, time: 0.5 }),
    { type: 2, processName: 'Clips', repairCode: 'E', price: 3, amount: 4 } as const,
    { ...drawn([8080, 'A']), type: 4 } as const,
    { ...drawn([10010, 'I']), type: 7, dentsCount: 20, dentsSize: 30 } as const,
  ]
  const { protocol, summary } = (await openWith(positions, {}, { profile: 'austria' })).data
  // The five positions fall into five different lists, and the count of 4 leaves out the removed
  // one. Half an hour is shown as 5, since this contract has ten units an hour, and a wage of 118
  // an hour becomes 11,80 for the same reason.
  expect(protocol).toMatchObject({
    protocolCadvCount: 4,
    protocolInputRPs: [expect.stringMatching(/^L 5010 \w/)],
    manualDataRPs: [{ cakpDvn: 5010, caprAnz: 5, caprType: 4 }],
    manualPositionRPs: [{ cakpBenn: 'Clips', cakpBetrEinh: 3, cakpAnz: 4 }],
    protocolSupressedRPs: [expect.stringMatching(/^A 8080 /)],
    hailDamageProtocolDataJsonForCalcType1_10: [{ cakpMass1: 20, cakpMass2: 30 }],
    repairWorkWages: { 1: ['11,80', '12,60', '12,60'] },
  })
  expect(summary!.summaryLacquerWagePerHour).toBe('13,80')
})

test('the protocol of an Italian calculation has one bench, and its name in place of its code', async () => {
  const bench = { type: 10, repairCode: 'N', partNumber: '99999', processName: 'other', price: 90, amount: 3, time: 4 }
  const { protocol } = (await openWith([bench as RepairPosition], {}, { profile: 'italy' })).data
  // The entered amount of 3 must not come through as a quantity. The row has a price, so it shows
  // 1 instead.
  expect(protocol).toMatchObject({ manualPositionRPs: [{ cakpBenn: 'Straightening bench', cakpAnz: 1 }] })
})
