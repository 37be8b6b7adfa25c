/*
 * Checks what painting costs under each paint method, and that the manufacturer's method keeps its
 * choices when the form is saved, converted or filled from a garage. The first test calculates a
 * contract in memory. The others go through `underMaker`, which adds a contract to the store of
 * the shared server and acts on it as a signed-in visitor. They read the rates from the page, send
 * them back changed, and calculate the contract as it was stored.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { ContractRateData } from '../../www/zod/mervalo/costrates/base/records.ts'
import { startServer, type RunningServer } from '../app.ts'
import { calculate } from '../calculation/calculate.ts'
import { previewOf } from '../calculation/preview.ts'
import { contractWith, newDoor } from '../calculation/testing/testContract.ts'
import { addContract, findContract } from '../offlineService/contracts.ts'
import { Visitor } from '../web/testing/visitor.ts'
import { withRates, type CostRates, type Factor } from './rates.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

test.each([
  [2, 'ManufacturerSpecific', 329.8],
  [3, 'CentroZaragoza', 319.76],
  [4, 'Cesvimap', 319.76],
  [5, 'AZT', 324.86],
  [6, 'LacquerFlat', 319.76],
])('method %i lists the painting under %s', (selectedLacquerMethod, block, paint) => {
  const contract = contractWith(newDoor, { CalculationFactor: { selectedLacquerMethod } })
  // The pattern has no closing quote after the amount, so a total printed with a further zero,
  // such as 329.80, matches too.
  expect(calculate(contract).paint).toBe(paint)
  expect(JSON.stringify(previewOf(contract, 'en'))).toMatch(new RegExp(`"${block}":.*"total":"${paint}`))
})

/**
 * Each call adds its own contract, so what one test saves doesn't reach the next. `shown` asks the
 * page anew every time, and `save` always chooses method 2. The material is calculated from the
 * contract found in the store, not from the rates that were sent.
 */
async function underMaker() {
  const { store } = server.world
  const { id } = addContract(store, { clientId: 'nordlicht', profile: 'maker', positions: newDoor })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  const call = (action: string, fields: Record<string, string>) =>
    visitor.call('vehicleRepair.activityRelatedDataPage', action, fields)
  const shown = async () => (await visitor.page<ContractRateData>('activityRelatedDataPage')).data.costRateFactors
  const save = async (rates: CostRates, ManufacturerLacquerFactor: Factor = {}) => {
    const changes = { CalculationFactor: { selectedLacquerMethod: 2 }, ManufacturerLacquerFactor }
    await call('onSaveFactors', { factors: JSON.stringify(withRates(rates, changes)) })
    return calculate(findContract(store, id)).paintMaterial
  }
  return { call, shown, save }
}

// The first row agrees with 1.7 × 40 + 20 = 88. With the same 1.7, the list prices 50 and 65 of
// the last test give the 85 and 110.5 of the next one.
test.each<[Factor, paintMaterial: number]>([
  [{ materialManufSt4Price: 40, materialManufConstantPrice: 20 }, 88],
  [{ materialMode: 4, materialOpelStandardRate: 'rule2' }, 30.94],
  [{ materialMode: 4, materialOpelStandardRate: 'rule1', type: '4' }, 44.56],
])('the material of a door by %j', async (factor, paintMaterial) => {
  const { shown, save } = await underMaker()
  expect(await save(await shown(), factor)).toBe(paintMaterial)
  expect((await shown()).ManufacturerLacquerFactor).toMatchObject(factor)
})

test.each([
  ['2', [], 85],
  ['3', ['P'], 110.5],
])(
  'the material of type %s with %j costs what the form lists, whether that is typed or not',
  async (type, addition, paintMaterial) => {
    const { call, shown, save } = await underMaker()
    expect(await save(await shown(), { type, addition })).toBe(paintMaterial)
    const answer = await call('onLacquerTypeChange', { lacquerType: type, addition: JSON.stringify(addition) })
    const listed = Object.entries((await answer.json()) as Record<string, { value: number }>)
    // The reply holds a label beside each value. Only the numbers go back, as if a user had typed
    // them.
    const typed = Object.fromEntries(listed.map(([name, { value }]) => [name, value]))
    expect(await save(await shown(), { type, addition, ...typed })).toBe(paintMaterial)
  },
)

test('the goodwill rate stays chosen when the rates of a garage are taken over', async () => {
  const { call, shown, save } = await underMaker()
  await save(await shown(), { materialMode: 4, materialOpelStandardRate: 'rule2' })
  const answer = await call('saveRepDbData', { factors: JSON.stringify(await shown()) })
  expect(await answer.json()).toMatchObject({ ManufacturerLacquerFactor: { materialOpelStandardRate: 'rule2' } })
})

test('a painter taken from the repairer database counts under each paint method, also the one chosen last', async () => {
  const { call, shown } = await underMaker()
  let factors = await shown()
  // The second round sends the factors that the first one returned, so 162 has to replace a wage
  // that was already taken over. A discount of null must arrive as a null value, not drop out.
  for (const [rateLack, discLackMat] of [
    [156, null],
    [162, 10],
  ]) {
    const repDbData = JSON.stringify({ garages: {}, rates: { PAINTER: { rateLack, discLackMat } } })
    const answer = await call('saveRepDbData', { factors: JSON.stringify(factors), repDbData })
    factors = (await answer.json()) as CostRates
    for (const { wage, discountMaterial } of [factors.EuroLacquerFactor!, factors.AztLacquerFactor!])
      expect([wage, discountMaterial]).toMatchObject([{ value: rateLack }, { value: discLackMat }])
  }
})

test('a goodwill rate costs the same in another time unit', async () => {
  const { call, shown, save } = await underMaker()
  const before = await save(await shown(), { materialMode: 4, materialOpelStandardRate: 'rule2' })
  const answer = await call('onTimeUnitChange', { timeUnit: 'AE', factors: JSON.stringify(await shown()) })
  const { costRateFactors, additionalData } = (await answer.json()) as ContractRateData
  expect(costRateFactors.ManufacturerLacquerFactor!.materialOpelStandardRate).toBe('rule2')
  // The contract keeps the name of the rule, and only the listed price follows the unit. 17 × 1.82
  // = 30.94 is what rule2 costs in the table above.
  expect(additionalData.opelStandardRateData![2].rule2).toBe(1.82)
  // No changes are passed here: mode and rule must come from the converted rates themselves.
  expect(await save(costRateFactors)).toBe(before)
})

test.each([
  ['2', '[]', 50],
  ['3', '["P"]', 65],
  ['9', '[]', undefined],
])('the list price of a new part in type %s with %s', async (lacquerType, addition, value) => {
  const answer = await (await underMaker()).call('onLacquerTypeChange', { lacquerType, addition })
  // For the unknown type 9 the reply has no such price, and the optional access makes that
  // undefined instead of an error.
  expect(((await answer.json()) as Record<string, Factor>).materialManufSt4Price?.value).toBe(value)
})
