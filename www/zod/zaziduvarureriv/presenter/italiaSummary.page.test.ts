/*
 * Drives the Italian summary through its page: a result is delivered, texts are typed or buttons
 * clicked, and then the cells, the answers of the summary and the cost rates are compared. Before
 * a test the same small result is drawn over known rates, so the expected figures can be worked
 * out by hand. Ids end in the index of the row within its table, which ties the order of the rows
 * below to the ids in the tests.
 */
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { element } from '../../testing/partSelectionPage.ts'
import { activityRelatedData as rates } from '../model/activityRelatedData.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { deliver, field, openItalianPage, type } from '../testing/italianResult.ts'
import { calcResultSummary as summary } from './calcResultSummary.ts'
import { rowIds } from './italiaSummary/summaryFormula.ts'

/**
 * Body costs 2,50 × 40,00 = 100,00 and paint 10,00 × 10,00 = 100,00, so work is 200,00. With parts
 * of 100,00 the subtotal is 300,00; less 5,00 € that leaves 295,00, and 22 % VAT makes 359,90. A
 * change to one figure has to be carried through the others.
 */
const ItaliaSummary = {
  Lacquer: {
    listData: [
      { hours: '10,00' },
      { identifier: rowIds.multiLayer, percentage: null, hours: '0,00' },
      { identifier: rowIds.allLayers, percentage: null, hours: '0,00' },
      { hours: '10,00' },
    ],
  },
  Work: {
    listData: [
      { identifier: rowIds.body, hours: '2,50', wagePerHour: '40,00', discount: null, total: '100,00' },
      { identifier: rowIds.paint, hours: '10,00', wagePerHour: '10,00', discount: null, total: '100,00' },
      { identifier: rowIds.work, total: '200,00' },
    ],
  },
  Totals: {
    listData: [
      { identifier: rowIds.parts, net: '100,00', discount: '5,00 €' },
      { identifier: rowIds.work, net: '200,00', discount: null },
      { identifier: rowIds.subtotal, net: '300,00' },
      { identifier: rowIds.total, net: '295,00', discount: null, gross: '359,90' },
    ],
  },
}

const texts = (...ids: string[]): string[] => ids.map((id) => element(id).textContent)
const answers = (): boolean[] => [summary.hasModifications(), summary.hasInputErrors()]

let coordinator: ReturnType<typeof openItalianPage>
beforeEach(() => {
  coordinator = openItalianPage()
  // Labour is counted in twelfths of an hour and paint in whole hours, so saving has to convert
  // one wage and leave the other.
  rates.initializeData({
    CalculationFactor: { timeUnit: 'AW', timeUnitsPerHour: 12 },
    LabourCostFactor: { dentWage: { value: 1 } },
    CzLacquerFactor: { timeUnit: 'STD', timeUnitsPerHour: 1, wage: { value: 10, mode: 1 } },
  })
  deliver({ ItaliaSummary })
})

test('an iPhone whose number keys have no comma gets the keys for text', () => {
  const keys = () => field('sumWorkTable_wage_0').inputMode
  expect(keys()).toBe('decimal')
  const { style } = browserData
  onTestFinished(() => void (browserData.style = style))
  browserData.style = 'iOS'
  // The keyboard is chosen when the field is drawn, so the new style takes effect with another
  // result.
  deliver({ ItaliaSummary })
  expect(keys()).toBe('text')
})

test('the percentages of the painting time go through the work into the total', () => {
  type('sumLacquerTable_percentage_1', '15')
  type('sumLacquerTable_percentage_2', '50')
  expect(texts('sumLacquerTable_hours_1', 'sumLacquerTable_hours_2', 'sumWorkTable_hours_1')).toEqual([
    '1,50',
    '3,00',
    '14,50',
  ])
  // 14,50 hours at 10,00 cost 145,00, so the subtotal is 345,00, and 340,00 without the 5,00 €.
  // The 10 % leaves 306,00, but the net cell keeps the 340,00; VAT of 67,32 then makes 373,32.
  type('sumTotalsTable_discount_3', '10')
  expect(texts('sumTotalsTable_net_2', 'sumTotalsTable_net_3', 'sumTotalsTable_vat_3', 'zidAdItaliaGross')).toEqual([
    '345,00',
    '340,00',
    '67,32',
    '373,32',
  ])
})

test('an agreed amount and what the rates take off by themselves stay while the user types', () => {
  const changed = structuredClone(ItaliaSummary)
  Object.assign(changed.Work.listData[0]!, { flat: '80,00', hours: '0,00', total: '80,00' })
  Object.assign(changed.Totals.listData[0]!, { further: '10,00 %' })
  deliver({ ItaliaSummary: changed })
  expect(document.getElementById('sumWorkTable_wage_0')).toBeNull()
  // The drawn discount was 5,00 €, so the typed 20 is an amount too.
  type('sumTotalsTable_discount_0', '20')
  // 100 less 20, then less 10 %; the work costs 80 and 100.
  expect(texts('sumTotalsTable_netCorrected_0', 'sumTotalsTable_net_1', 'sumTotalsTable_net_3')).toEqual([
    '72,00',
    '180,00',
    '252,00',
  ])
})

test('a discount changes its form and stays the same; an empty one only changes its button', () => {
  type('sumWorkTable_discount_0', '12,5')
  type('sumWorkTable_wage_0', '80')
  // 2,50 hours at 80,00 cost 200,00, of which 12,5 % is 25,00. Both forms leave 175,00.
  for (const expected of [
    ['25,00', '€'],
    ['12,50', '%'],
  ]) {
    element('sumWorkTable_discount_0Type').click()
    const shown = [
      field('sumWorkTable_discount_0').value,
      ...texts('sumWorkTable_discount_0Type', 'sumWorkTable_total_0'),
    ]
    expect(shown).toEqual([...expected, '175,00'])
  }
  summary.undoModifications()
  element('sumWorkTable_discount_1Type').click()
  expect(answers()).toEqual([false, false])
  type('sumWorkTable_discount_1', '30')
  expect(texts('sumWorkTable_total_1')).toEqual(['70,00'])
})

test('a wrong text is marked, waits and keeps all from being saved; the drawn value is no change', () => {
  type('sumWorkTable_wage_0', '')
  // The empty wage was accepted and emptied the total. This text has three decimals and is
  // refused, so the empty wage goes on counting: there is a change and an error at once.
  type('sumWorkTable_wage_0', '1,234')
  expect([answers(), texts('sumWorkTable_total_0'), field('sumWorkTable_wage_0').ariaInvalid]).toEqual([
    [true, true],
    [''],
    'true',
  ])
  expect(summary.saveModifications()).toBe(false)
  deliver({ ItaliaSummary })
  expect([field('sumWorkTable_wage_0').value, summary.isUndoPossible()]).toEqual(['1,234', true])
  summary.undoModifications()
  expect([field('sumWorkTable_wage_0').value, summary.isUndoPossible()]).toEqual(['40,00', false])
  type('sumWorkTable_wage_0', '1,234')
  // This equals the drawn 40,00, so the change is dropped and saving finds nothing to hand over.
  type('sumWorkTable_wage_0', '40')
  expect(summary.saveModifications()).toBe(true)
  expect([answers(), coordinator.activityRelatedDataModified.mock.calls]).toEqual([[false, false], []])
})

test('nothing costs less than nothing: a wrong share is refused, and an amount takes off what there is', () => {
  for (const [id, text] of [
    ['sumWorkTable_wage_0', '-40'],
    ['sumTotalsTable_discount_3', '150'],
    ['sumTotalsTable_discount_3', '-10'],
  ] as const) {
    type(id, text)
    expect([field(id).ariaInvalid, ...texts('zidAdItaliaGross')]).toEqual(['true', '359,90'])
  }
  // As a percentage 400 is refused. The click keeps the text and reads it as €, where it is
  // allowed; 295,00 less 400 stops at zero.
  type('sumTotalsTable_discount_3', '400')
  element('sumTotalsTable_discount_3Type').click()
  expect([field('sumTotalsTable_discount_3').value, ...texts('zidAdItaliaGross')]).toEqual(['400', '0,00'])
})

test('changes outlast a new result until they are saved, in the units of the cost rates', () => {
  const typed = { sumWorkTable_wage_0: '50', sumWorkTable_wage_1: '11', sumWorkTable_discount_1: '3' }
  for (const [id, text] of Object.entries({
    ...typed,
    sumTotalsTable_discount_0: '7',
    sumLacquerTable_percentage_2: '9',
  }))
    type(id, text)
  deliver({ ItaliaSummary })
  summary.saveModifications()
  // 50 an hour over 12 units gives 4.1667 per unit, mode 2, while the paint wage of 11 stays per
  // hour, mode 1. A discount has mode 1 as a percentage and 0 as an amount. The dentWage shows
  // that neighbours within a changed factor survive.
  expect(rates).toMatchObject({
    LabourCostFactor: { bodyWage1: { value: 4.1667, mode: 2 }, dentWage: { value: 1 } },
    CzLacquerFactor: { wage: { value: 11, mode: 1 }, discountWage: { value: 3, mode: 1 } },
    SparePartFactor: { discount: { value: 7, mode: 0 } },
    VevavCalculationFactor: { extraChargeAllLayersPercent: 9 },
  })
  expect(coordinator.activityRelatedDataModified).toHaveBeenCalledOnce()
  deliver({ ItaliaSummary })
  expect(answers()).toEqual([false, false])
})

test('a typed paint discount ticks its box in the cost rates, and wakes no discount that was not shown', () => {
  const asleep = { value: 50, mode: 1 }
  const boxes = { isDiscountSparePart: false, isDiscountCombined: true }
  Object.assign(rates.getSelectedLacquerFactor()!, boxes, {
    discountMaterial: asleep,
    discountWageInclMaterial: asleep,
  })
  type('sumWorkTable_discount_1', '3')
  summary.saveModifications()
  // The discountMaterial hangs on the box that gets ticked, so it is emptied;
  // discountWageInclMaterial does not, and keeps its 50.
  expect(rates.getSelectedLacquerFactor()).toMatchObject({
    isDiscountSparePart: true,
    discountWageInclMaterial: asleep,
    discountWage: { value: 3 },
    discountMaterial: { value: null },
  })
})

test.each([{ readOnly: true }, { activityRelatedDataWageEditable: false }])('no fields with %j', (configuration) => {
  Object.assign(configurationData, configuration)
  deliver({ ItaliaSummary })
  expect([summary.element.querySelector('input'), ...texts('sumTotalsTable_discount_0')]).toEqual([null, '5,00 €'])
})
