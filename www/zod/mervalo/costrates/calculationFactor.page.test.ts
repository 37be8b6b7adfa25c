/*
 * Draws the settings of the calculation from made-up records and checks both what the user sees
 * and what the page would store. Most cases draw the rates, act on a field found by its id, and
 * then read the field or the record. Requests are answered by a function that the test hands over,
 * so conversion by the server is played and not computed. What depends on an answer is polled,
 * whereas the effect of a click is read at once.
 */
import { expect, test } from 'vitest'
import type { Fields } from '../../testing/answeringPage.ts'
import { ratePage, type AdditionalData, type Factor } from './costratesBase.ts'
import { id, readBack } from './testing/madeUpTab.ts'
import { enter, field, setOf, showRates, type RatesPage } from './testing/ratesPage.ts'

const show = (CalculationFactor: Factor, options?: RatesPage) => showRates({ CalculationFactor }, options)
const twelfths = { typeSpecificCdData: { workTimeUnitsPerHour: 12 } }

// A stored "STD" or null shows as "H" and "AW" as "M". Undefined means that the select is hidden,
// as it is without units per hour or on the administration page; "AE" shows even without those
// units.
test.each<[string | null, RatesPage, string | undefined]>([
  ['STD', { additionalData: twelfths }, 'H'],
  [null, { additionalData: twelfths }, 'H'],
  ['AW', { additionalData: twelfths }, 'M'],
  ['AE', {}, 'AE'],
  ['STD', {}, undefined],
  ['AW', { additionalData: twelfths, members: { getPageInfo: () => ({ page: 'administrationPage' }) } }, undefined],
])('the time system of %s with %j', async (timeUnit, options, shown) => {
  await show({ timeUnit }, options)
  expect(field(id('cfTimeUnit'))?.value).toBe(shown)
})

const wageId = 'LabourCostFactor_mechanicWage1'
const rates = (timeUnit: string, value: number) => ({
  CalculationFactor: { timeUnit },
  LabourCostFactor: { mechanicWage1: { value, mode: 1 } },
})

/**
 * Types 120 over the stored 60 before it chooses the unit, so a request built from the stored
 * record would be noticed. The answer is not awaited here.
 */
async function changeTimeUnit(answer: (fields: Fields) => unknown): Promise<Fields[]> {
  const requests = await showRates(rates('STD', 60), { additionalData: twelfths, data: { contextLnr: 7 }, answer })
  enter(wageId, '120')
  enter(id('cfTimeUnit'), 'M')
  return requests
}

// At twelve units per hour, 120 an hour are 10 a unit. Four decimals appear because the answer
// turns the manufacturer's time system on.
test('another time unit has the server convert what was typed', async () => {
  const requests = await changeTimeUnit(() =>
    setOf(rates('AW', 10), { ...twelfths, isManufacturerTimeUnitSystem: true }),
  )
  await expect.poll(() => field(wageId)?.value).toBe('10,0000')
  const sent = { action: 'onTimeUnitChange', convertFactor: '12', countryZavCode: 'D', timeUnit: 'M', costRateId: '7' }
  // The list must match in length too, so a second request would fail here. The factors are
  // compared as text, which makes the order of their keys count.
  expect(requests).toMatchObject([{ ...sent, factors: JSON.stringify(rates('STD', 120)) }])
  expect(ratePage().fulfillFactors()).toEqual(rates('AW', 10))
})

test.each([
  ['fails', () => new Response('No', { status: 500 })],
  ['is refused in the answer', () => ({ exception: 'No' })],
])('when that %s, the old unit stays with the amounts as typed', async (_, answer) => {
  await changeTimeUnit(answer)
  await expect.poll(() => field(id('cfTimeUnit')).value).toBe('H')
  // The typed 120 has to survive, not the 60 that was loaded.
  expect(ratePage().fulfillFactors()).toEqual(rates('STD', 120))
})

test('a rate that keeps the server from converting is named', async () => {
  const answer = () => new Response('Unreadable', { status: 400 })
  await showRates(rates('STD', 60), { additionalData: twelfths, answer })
  enter(wageId, 'abc')
  enter(id('cfTimeUnit'), 'M')
  await expect.poll(() => document.getElementById('summaryValidation')?.innerText).toContain('1234,5')
  expect([field(wageId).value, field(id('cfTimeUnit')).value]).toEqual(['abc', 'H'])
})

// The first click unticks the glass calculation and takes the other box along; the second brings
// its tick back. With the lock, neither click may change that box.
test('glass without labour goes and comes with the glass calculation, unless it is locked', async () => {
  const glass = { isGlassCalculation: true, isGlassCalculationWithoutWork: true }
  const afterClick = () => {
    field(id('isGlassCalculation')).click()
    const { checked, disabled } = field(id('isGlassCalculationWithoutWork'))
    return { checked, disabled }
  }
  await show({ ...glass })
  expect(afterClick()).toEqual({ checked: false, disabled: true })
  expect(afterClick()).toEqual({ checked: true, disabled: false })
  await show({ ...glass, blockedPositions: { isGlassCalculationWithoutWork: 1 } })
  const kept = { checked: true, disabled: true }
  expect([afterClick(), afterClick()]).toEqual([kept, kept])
})

const quintaro = { productVariante: 'quintaro' }

// Mode 3 is unknown and becomes 5, the absolute one. A stored 0 counts as a value and is therefore
// locked, null is not; an empty entry gets a mode in one variant and stays without one otherwise.
test.each<[unknown, AdditionalData, number, boolean]>([
  [{ value: null, mode: 3 }, {}, 5, false],
  [{}, {}, Number.NaN, false],
  [{ value: 0, mode: 4 }, {}, 4, true],
  [{ value: 0, mode: 4 }, { isAppreciationFinal: false }, 4, false],
  [{}, quintaro, 5, false],
  [{ value: 9, mode: 6 }, quintaro, 6, false],
])('the appreciation %j with %j', async (appreciation, additionalData, mode, isFinal) => {
  await show({ appreciation }, { additionalData })
  expect(readBack().appreciation).toMatchObject({ mode })
  expect(field(id('appreciation')).disabled).toBe(isFinal)
})

// After the typing the record holds a number just like a stored one, so only the mark for unsaved
// input keeps the new drawing from locking it.
test('an appreciation that is only typed can still be mended after the chapters are drawn anew', async () => {
  await show({ appreciation: { value: null, mode: 5 } })
  enter(id('appreciation'), '-5')
  await ratePage().refreshChapters({ costRateFactors: ratePage().fulfillFactors() })
  expect(field(id('appreciation'))).toMatchObject({ value: '-5,00', disabled: false })
})

// Null counts as 1, the automatic mode, so both discounts show. The VAT rate never adds to the
// count, since `showVatRate` is false.
test('without the optimisation the rates for a body in white are hidden in the other tabs', async () => {
  const discountBiw = { value: 5, mode: 1 }
  const CalculationFactor = { biwOptimizationMode: null, showVatRate: false, vatRate: 7 }
  await showRates({ SparePartFactor: { discountBiw }, LabourCostFactor: { discountBiw }, CalculationFactor })
  const shown = () => [...document.querySelectorAll('[type="text"]')].filter((input) => input.checkVisibility()).length
  expect([field(id('biwOptimizationMode')).value, shown()]).toEqual(['1', 2])
  enter(id('biwOptimizationMode'), '0')
  expect(shown()).toBe(0)

  // No change event fires in a new drawing, so the hiding must follow from the record alone.
  await ratePage().refreshChapters({ costRateFactors: ratePage().fulfillFactors() })
  expect([readBack(), shown()]).toEqual([{ ...CalculationFactor, biwOptimizationMode: 0 }, 0])
})

// The elements are put into the document around the test's frame, which outlives the test unless
// they are removed. The first radio stands for "no": ticking the cross series selects the second.
test('a contract page around the rates follows the cross series', async ({ onTestFinished }) => {
  const choice = '<input type="radio" name="calculationsettings_crossCalculation">'
  const host = parent.document.createElement('div')
  host.innerHTML = `<p id="activityRelatedSelection"><i class="quentaPage"></i></p><p id="tab-contractOpening">${choice.repeat(2)}</p>`
  parent.document.body.append(host)
  onTestFinished(() => host.remove())
  await show({ crossSeries: 0 })
  for (const expected of [
    [false, true],
    [true, false],
  ]) {
    field(id('crossSeries')).click()
    expect([...host.querySelectorAll('input')].map(({ checked }) => checked)).toEqual(expected)
  }
})
