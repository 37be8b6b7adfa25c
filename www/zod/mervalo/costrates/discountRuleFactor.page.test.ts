/*
 * Checks the tab for stepped discounts in a page with English texts. The first two tests cover the
 * pairing of quantity and result, once with a free result and once with a locked one. The others
 * take the steps through their dialog by clicks and typed text, and check that a read-only page
 * offers no buttons. What counts in the end is the factor that the page would save.
 */
import { expect, test } from 'vitest'
import '../../testing/englishPage.ts'
import { ratePage, type Factor } from './costratesBase.ts'
import { enter, field, showRates } from './testing/ratesPage.ts'

const editor = 'DiscountRuleFactor_discountMapEditor'
/**
 * Starts from a pair that is allowed: quantity 4 excludes no result. The single step gives 5 from
 * 1000 on.
 */
const rule = (more: Factor = {}) => ({
  DiscountRuleFactor: { discountInputFieldName: 4, discontResultFieldName: 2, discountMap: [[1000, 5]], ...more },
})
const stored = () => ratePage().fulfillFactors().DiscountRuleFactor!
/**
 * `place` picks among equal buttons, one for each row of the table.
 */
const press = (selector: string, place = 0) => document.querySelectorAll<HTMLElement>(selector)[place]!.click()

test('a result that the quantity can not act on is cleared', async () => {
  await showRates(rule())
  enter('DiscountRuleFactor_discountInputFieldName', '3')
  const { options } = field<HTMLSelectElement>('DiscountRuleFactor_discontResultFieldName')
  // Quantity 3 excludes the results 2 and 4. The stored result was 2, so it is cleared and saved
  // as null.
  expect([...options].filter(({ disabled }) => disabled).map(({ value }) => value)).toEqual(['2', '4'])
  expect(stored()).toMatchObject({ discountInputFieldName: 3, discontResultFieldName: null })
})

test('a locked result stays, and the quantities that exclude it can not be chosen', async () => {
  await showRates(rule({ discountInputFieldName: 3, blockedPositions: { discontResultFieldName: 1 } }))
  const { options } = field<HTMLSelectElement>('DiscountRuleFactor_discountInputFieldName')
  // Quantities 1, 2 and 3 all exclude result 2. The stored 3 is now disabled as an option but
  // stays selected and is saved.
  expect([...options].filter(({ disabled }) => disabled).map(({ value }) => value)).toEqual(['1', '2', '3'])
  expect(stored()).toMatchObject({ discountInputFieldName: 3, discontResultFieldName: 2 })
})

test('steps are added, changed and deleted, and stay in the order of their thresholds', async () => {
  await showRates(rule())
  press('.newEntity')
  // Point for thousands and comma for decimals: this becomes 2500.5. The second field is still
  // empty, so the first attempt has to show the alert.
  enter(`${editor}_0`, '2.500,5')
  press(`#${editor}Ok`)
  expect(document.querySelector(`#${editor} [role="alert"]`)!.checkVisibility()).toBe(true)
  enter(`${editor}_1`, '7')
  press(`#${editor}Ok`)
  expect(stored().discountMap).toEqual([
    [1000, 5],
    [2500.5, 7],
  ])

  press('.modifyEntity')
  // Moving on to the next step drops this 99; the first step keeps its 5.
  enter(`${editor}_1`, '99')
  press(`#${editor}Next`)
  for (const [threshold, percent] of [
    ['', '7'],
    ['0', '150'],
    ['0', '-5'],
    ['0', '7 %'],
  ] as const) {
    enter(`${editor}_0`, threshold)
    enter(`${editor}_1`, percent)
    press(`#${editor}Ok`)
    // Of the four attempts only the last passes: an empty threshold, 150 and -5 are refused, while
    // '7 %' is read as 7. After it the dialog is gone, so no error can be found.
    expect(document.querySelector(`#${editor} .error`) === null).toBe(threshold === '0' && percent === '7 %')
  }
  // The edited step was the second; with threshold 0 it now comes first.
  expect(stored().discountMap).toEqual([
    [0, 7],
    [1000, 5],
  ])

  press('.deleteEntity', 1)
  press(`#${editor}Ok`)
  expect(stored().discountMap).toEqual([[0, 7]])
})

test('steps that are only to be looked at have no buttons', async () => {
  await showRates(rule(), { data: { isReadOnly: true } })
  // The cells 1000,00 and 5,00 follow each other directly in the text.
  expect(field('DiscountRuleFactor_discountMap').textContent).toContain('1000,005,00')
  expect(field('DiscountRuleFactor_discountMap').querySelector('button')).toBeNull()
})
