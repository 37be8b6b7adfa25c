/*
 * Runs the lacquer tabs in a page and checks what they would save. Each test draws one factor from
 * the standard rates, works the fields as a user does, and then reads the validity and the
 * collected factors. One table of cases covers the required fields, switches and discounts of
 * three methods. The rest deals with the type in a rate set and with the number of colours, which
 * depends on a checkbox and on locks.
 */
import { expect, test } from 'vitest'
import { standardRates } from '../../../../server/costRates/standardRates.ts'
import { COSTRATEPAGE, ratePage, unCapitalize, type Factor } from './costratesBase.ts'
import { isValid, showLacquer } from './testing/lacquerPage.ts'
import { enter, field, type RatesPage } from './testing/ratesPage.ts'

/**
 * `more` overrides single properties of the standard rates. The lists of types and colour counts
 * come after `page`, so they replace any `additionalData` given there.
 */
const show = (name: string, more: Factor = {}, page: RatesPage = {}) =>
  showLacquer(
    { [name]: { ...standardRates()[name], ...more } },
    {
      ...page,
      additionalData: {
        lacquerTypes: { [name]: [{ key: '2', value: 'Metallic' }] },
        czColorCounters: [2, 3].map((key) => ({ key, value: key })),
      },
    },
  )
/**
 * Collects the factors anew on each call, so it shows the fields as they are at that moment.
 */
const saved = (name: string) => ratePage().fulfillFactors()[name]!

test.each([
  ['CzLacquerFactor', 'isAntiScratchingCoating'],
  ['CesvimapLacquerFactor', 'isScratchResistant'],
  ['FullyManualLacquerFactor', 'isCalculationWithoutConstant'],
])('%s needs a wage and a type, and saves its switches and discounts', async (name, box) => {
  await show(name)
  // A tab that nobody touched must give back exactly what it was loaded with.
  expect(saved(name)).toEqual(standardRates()[name])
  for (const [property, value] of Object.entries({ wage: '150', type: '2' })) {
    // Each field is refilled before the next is emptied, so a failure comes from that field alone.
    enter(`${name}_${property}`, '')
    expect(isValid()).toBe(false)
    enter(`${name}_${property}`, value)
    expect(isValid()).toBe(true)
  }
  field(`${name}_${box}`).click()
  field(`${name}_isDiscountCombined`).click()
  enter(`${name}_discountWageInclMaterial`, '5')
  expect(saved(name)).toMatchObject({ wage: { value: 150 }, [box]: true, discountWageInclMaterial: { value: 5 } })
  // A label without a translation would show up as its key.
  expect(field(unCapitalize(name)).innerHTML).not.toContain('vehicleRepair.')
})

test('a rate set needs no type', async () => {
  await show(
    'CzLacquerFactor',
    { type: null },
    { members: { getPageInfo: () => ({ page: COSTRATEPAGE.ADMINISTRATION }) } },
  )
  expect(isValid()).toBe(true)
})

// `disabled` lists the state of the select at the start, after ticking and after unticking;
// `count` is what is saved then.
test.each<[string, Factor, disabled: boolean[], count: number | null]>([
  ['follows its box', {}, [true, false, true], null],
  ['stays when it is locked', { blockedPositions: { colourCount: 1 } }, [true, true, true], 3],
])('the number of colours %s', async (_, more, expected, count) => {
  await show('CzLacquerFactor', { colourCount: 3, ...more })
  const [box, select] = [field('CzLacquerFactor_isMultiColoured'), field('CzLacquerFactor_colourCount')]
  const states = [select.disabled]
  // The box starts unticked and the select disabled, yet the loaded 3 is still saved.
  expect(saved('CzLacquerFactor').colourCount).toBe(3)
  for (const _click of [1, 2]) {
    box.click()
    states.push(select.disabled)
  }
  expect([states, saved('CzLacquerFactor').colourCount]).toEqual([expected, count])
  // The third click ticks the box again and brings back the 3 that was set aside.
  box.click()
  expect(saved('CzLacquerFactor').colourCount).toBe(3)
})
