/*
 * Tests of the spare-part tab: the panels for small parts, the two surcharge boxes, the price date
 * with its source, and what differs by country. Each draws a record holding nothing but
 * `SparePartFactor` through `show`, and `readBack` gives that factor after the form has been read
 * into it. Where a change must reach the record at once, the test looks into the page's data
 * instead, before any read-back.
 */
import { expect, test } from 'vitest'
import { ratePage, type AdditionalData, type Factor } from './costratesBase.ts'
import { enter, field, showRates } from './testing/ratesPage.ts'

const id = (property: string): string => `SparePartFactor_${property}`
const show = (SparePartFactor: Factor, additionalData?: AdditionalData) =>
  showRates({ SparePartFactor }, { additionalData })
const readBack = (): Factor => ratePage().fulfillFactors().SparePartFactor!

const flat = { smallSparePartFlatRatePrice: 10 }
const shares = { smallSparePartPercentOfPart: 2, smallSparePartPercentOfWage: 3 }

// The models are numbered 0 for the flat rate, 1 for the share of parts and 2 for the share of
// wages. In the second row the flat rate is missing, so the first panel is the share of parts and
// opening it stores 1, not 0.
test.each<[Factor, string, number]>([
  [{ ...flat, ...shares, smallSparePartCalculationModel: 2 }, 'smallSparePartPercentOfWage', 0],
  [{ ...shares, smallSparePartCalculationModel: 2 }, 'smallSparePartPercentOfWage', 1],
  [
    { ...flat, ...shares, smallSparePartCalculationModel: 0, smallMaterialAccordionByDefault: 1 },
    'smallSparePartPercentOfPart',
    2,
  ],
])('the open panel is the model for small parts: %j', async (factor, open, afterOpeningTheFirst) => {
  await show(factor)
  // Closed panels keep their inputs in the document, so only the visible ones tell which panel is
  // open.
  const shown = [...document.querySelectorAll('input')].filter((input) => input.checkVisibility())
  expect(shown.map((input) => input.id)).toEqual([id(open)])
  field(id('smallSparePartCalculationModel-header0')).click()
  expect(readBack().smallSparePartCalculationModel).toBe(afterOpeningTheFirst)
})

test('the two ways to show a surcharge exclude each other', async () => {
  const boxes = () => ['surchargeSeparated', 'surchargeInProtocolOly'].map((name) => field(id(name)))
  // A ticked box counts as 'ticked' even when it is disabled, which is why the locked case below
  // asks for `disabled` separately.
  const states = () => boxes().map(({ checked, disabled }) => (checked ? 'ticked' : disabled ? 'off' : 'open'))
  await show({ surchargeSeparated: true, surchargeInProtocolOly: true })
  expect(states()).toEqual(['ticked', 'off'])
  // The first click unticks the first box and thereby opens the second. Without it the second
  // would still be disabled and ignore its click.
  boxes()[0]!.click()
  boxes()[1]!.click()
  expect(states()).toEqual(['off', 'ticked'])

  // With both ticked the first box won above. Here the second is locked and can't be unticked, so
  // the first has to give way.
  await show({
    surchargeSeparated: true,
    surchargeInProtocolOly: true,
    blockedPositions: { surchargeInProtocolOly: 1 },
  })
  expect([states(), boxes()[1]!.disabled]).toEqual([['off', 'ticked'], true])
})

test('a price date tells its source at once; looking at the tab chooses none', async () => {
  const group = (name: string, key: string) => ({ id: name, group: name, options: [{ key, value: key }] })
  const priceDateList = [group('CURRENT', '2026-10-01'), group('HISTORY', '2026-07-01')]
  await show({ priceDate: null, priceSource: 0 }, { priceDateList })
  expect(readBack().priceDate).toBeNull()
  enter(id('priceDate'), '2026-07-01')
  // Read from the page's data without a read-back, since the source must be there as soon as the
  // date changes.
  expect(ratePage().data.costRateFactors.SparePartFactor!.priceSource).toBe(1)
  enter(id('priceDate'), '2026-10-01')
  expect(readBack()).toEqual({ priceDate: '2026-10-01', priceSource: 0 })
})

test('a country has its own hints and labels', async () => {
  const factor = {
    sparePartsDisposalCosts: null,
    sparePartsDisposalCostsMax: null,
    procurementCostProc: null,
    ...shares,
  }
  // The usual rate of 0 gives no hint, so only two are expected: 3 as '3,00%' and 50 as '50,00
  // EUR'.
  const countrySpecificCdData = {
    sparePartsDisposalCosts: 3,
    sparePartsDisposalCostsMax: 50,
    procurementCostsPercent: 0,
  }
  await show({ ...factor, hasSmalPartsMsgKeySwitzerland: null }, { countrySpecificCdData })
  const hints = [...document.querySelectorAll('.inputSpanText')].map(({ textContent }) => textContent)
  expect(hints).toEqual(['(usual 3,00%)', '(usual 50,00 EUR)'])
  expect(field(id('smallSparePartPercentOfWage_label')).textContent).toBe('Consumables (%)')
})
