/*
 * Checks how paint is priced and what the rates page says about it. The discount tests calculate a
 * contract in memory. The others sign a visitor in to one server, shared by the whole run, and ask
 * the page for its data, the paint documents and the cost of a point. Each of them gets a new
 * visitor from `onRatesPage`, but contract 600002 is the same for all.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { ContractRateData } from '../../www/zod/mervalo/costrates/base/records.ts'
import { startServer, type RunningServer } from '../app.ts'
import { calculate } from '../calculation/calculate.ts'
import { contractWith, newDoor } from '../calculation/testing/testContract.ts'
import { readPdf } from '../pdf/testing/readPdf.ts'
import { Visitor } from '../web/testing/visitor.ts'
import { withCaseRates } from './caseRates.ts'
import { withRates, type Factor } from './rates.ts'
import { percent, standardRates } from './standardRates.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

const amount = (value: number) => ({ value, mode: 0 })
const underCz = (CzLacquerFactor: Factor) => ({ CalculationFactor: { selectedLacquerMethod: 3 }, CzLacquerFactor })
const kept = { discountWage: percent(50), discountMaterial: amount(5.16), discountWageInclMaterial: percent(10) }

// Without a discount the wage is 234.6 and the material 85.16. The separate ones give 234.6 × 50 %
// = 117.3 and 85.16 − 5.16 = 80; the share takes a tenth off both. An amount is taken from the
// wage first: of 239.76 the wage uses up 234.6, and the remaining 5.16 lowers the material to 80.
test.each<[string, Factor, paintLabor: number, paintMaterial: number]>([
  ['none while their boxes are unticked', kept, 234.6, 85.16],
  ['the separate ones', { ...kept, isDiscountSparePart: true }, 117.3, 80],
  ['a share of both', { ...kept, isDiscountCombined: true }, 211.14, 76.64],
  ['an amount once', { isDiscountCombined: true, discountWageInclMaterial: amount(34.6) }, 200, 85.16],
  ['an amount above the wage', { isDiscountCombined: true, discountWageInclMaterial: amount(239.76) }, 0, 80],
])('discounts behind check boxes: %s', (_, factor, paintLabor, paintMaterial) => {
  expect(calculate(contractWith(newDoor, underCz(factor)))).toMatchObject({ paintLabor, paintMaterial })
})

test('a paint discount that is typed in the case ticks its box', () => {
  const calculation = {
    repair_parameters: { lacquerWageDiscountPercentage: 50 },
    additional_parameters: { selDiscountSingleTotal: 1 },
    repair_wages: {},
  }
  // `underCz({})` ticks no box, so 117.3 can only come about if `withCaseRates` ticks it;
  // otherwise the wage would stay at 234.6.
  const rates = withCaseRates(withRates(standardRates(), underCz({})), calculation, 19)
  expect(calculate(contractWith(newDoor, rates)).paintLabor).toBe(117.3)
})

async function onRatesPage() {
  const visitor = await new Visitor(server).signIn()
  await visitor.open('600002')
  return { visitor, ...(await visitor.page<ContractRateData>('activityRelatedDataPage')).data }
}

test.each([
  ['LIF_00-EUL_CH_DE.pdf', 'Eurolack'],
  ['LIF_00-AZT_DE_EN.pdf', 'Painting by AZT'],
  ['LIF_00-910_AT_DE.pdf', 'Lackierung nach Hersteller'],
])('the document %s lies under the address that the page is given', async (file, title) => {
  const { additionalData } = await onRatesPage()
  // The base path and the file name are joined with nothing between them.
  const answer = await fetch(server.address + additionalData.lacquerInfoBasepath + file)
  expect((await readPdf(await answer.arrayBuffer()))[0]).toContain(title)
})

test('a method’s link leads to its document; another name to none', async () => {
  const { visitor } = await onRatesPage()
  const asked = await visitor.call('vehicleRepair.activityRelatedDataPage', 'getUrlByLacquerMethod', {
    lacquerMethod: '2',
  })
  const { infoLink } = (await asked.json()) as { infoLink: string }
  const status = async (link: string) => (await fetch(server.address + link, { method: 'HEAD' })).status
  // If the link did not contain 910, the replacement would change nothing and the second status
  // would be 200 as well.
  expect([await status(infoLink), await status(infoLink.replace('910', '040'))]).toEqual([200, 404])
})

// An empty category matches no key, so the typed text comes back as it is, with its comma, and
// both fields stay open.
test.each([
  ['1', { value: 3.6, readOnlyCost: true, readOnlyName: true }],
  ['', { value: '7,25', readOnlyCost: false, readOnlyName: false }],
])('the cost of a point of paint in category "%s"', async (materialPriceCategory, reply) => {
  const { visitor } = await onRatesPage()
  const fields = { lacquerType: '2', materialPriceCategory, materialPerPointCostValue: '7,25' }
  const answer = await visitor.call('vehicleRepair.activityRelatedDataPage', 'onMaterialPriceCategoryChange', fields)
  expect(await answer.json()).toEqual(reply)
})
