/*
 * Tests how a garage's rate set is exchanged for another, either through a search field with a
 * load button or through a plain select. Each test shows a page with set 11 stored, picks by
 * typing or clicking, and checks the requests, the messages and whether the form may be saved.
 * Where a set is loaded, the faked answer is a complete set that replaces the rates on the page.
 */
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import '../../testing/englishPage.ts'
import { ratePage } from './costratesBase.ts'
import { enter, field, setOf, showRates } from './testing/ratesPage.ts'
import { validator } from './validator.ts'

const garageRules = [
  { key: 11, value: 'Standard' },
  { key: 12, value: 'Markenwerkstatt' },
]
/**
 * Only the selected key differs between the stored set and the loaded one, which makes the two
 * easy to tell apart.
 */
const rules = (selectedGarageRule: number) => ({
  GarageRulesFactor: { baseGarageRule: '2024', selectedGarageRule, searchGarageRule: null },
})

test('a set that is picked by its name is loaded once, and the context stays', async () => {
  const additionalData = { garageRules, productVariante: 'pellucor' }
  const answer = () => setOf(rules(12), additionalData)
  const requests = await showRates(rules(11), { additionalData, answer, data: { contextLnr: 7 } })
  const search = () => field('GarageRulesFactor_searchGarageRule')
  const load = () => field('GarageRulesFactor_searchGarageRuleBtn').click()

  // Typing a full name is not enough, since no option was picked. The button then empties the
  // field, opens the list and sends nothing.
  await userEvent.fill(search(), 'Markenwerkstatt')
  search().blur()
  load()
  expect([search().value, search().ariaExpanded, requests]).toEqual(['', 'true', []])

  // A part from the middle of the name is enough to find Markenwerkstatt.
  await userEvent.fill(search(), 'werks')
  document.querySelector<HTMLElement>('[role="option"]')!.click()
  const before = search()
  load()
  // Loading builds the tab anew, so a different search element shows that the answer has been
  // applied. For a moment there may be none at all.
  await vi.waitUntil(() => search() && search() !== before)
  // Nothing is picked in the new field, so this click must not send a second request.
  load()
  expect(requests).toMatchObject([{ action: 'onSelectCostRate', costRateId: '12' }])
  expect(ratePage().data.contextLnr).toBe(7)
  // The loaded rates count as saved, so leaving them as they are is no unsaved change.
  expect(ratePage()).toMatchObject({ savedFactors: JSON.stringify(ratePage().fulfillFactors(true)) })
  expect(ratePage().fulfillFactors().GarageRulesFactor).toMatchObject({ baseGarageRule: '2024' })
})

test('who picks the set that is in use reads that nothing is loaded, and how to get its new rates', async () => {
  const requests = await showRates(rules(11), { additionalData: { garageRules, productVariante: 'pellucor' } })
  await userEvent.fill(field('GarageRulesFactor_searchGarageRule'), 'Standard')
  document.querySelector<HTMLElement>('[role="option"]')!.click()
  const isTold = () => document.body.innerText.includes('This set is already in use here')
  // Picking alone must not bring the message; it belongs to the click on the button.
  expect(isTold()).toBe(false)
  field('GarageRulesFactor_searchGarageRuleBtn').click()
  await expect.poll(isTold).toBe(true)
  expect(requests).toEqual([])
})

test('rates that are typed and not saved are only replaced by a set when the user agrees', async () => {
  const LabourCostFactor = { mechanicWage1: { value: 100, mode: 1 } }
  const answer = () => setOf({ ...rules(12), LabourCostFactor })
  const requests = await showRates({ ...rules(11), LabourCostFactor }, { additionalData: { garageRules }, answer })
  // Marks the present rates as saved, so that the 120,00 typed next is the only unsaved change.
  Object.assign(ratePage(), { savedFactors: JSON.stringify(ratePage().fulfillFactors(true)) })
  enter('LabourCostFactor_mechanicWage1', '120,00')
  const list = () => field('GarageRulesFactor_selectedGarageRule')
  // Cancel puts the select back to 11 and sends nothing, which the empty list of requests in the
  // second round confirms. OK then loads 12, and the typed 120,00 gives way to the 100,00 of that
  // set.
  for (const [button, set] of [
    ['dlgBtnCancel', '11'],
    ['dlgBtnOk', '12'],
  ] as const) {
    enter(list().id, '12')
    await expect.poll(() => document.getElementById(button)).not.toBeNull()
    expect(requests).toEqual([])
    document.getElementById(button)!.click()
    await expect.poll(() => list().value).toBe(set)
  }
  await expect.poll(() => field('LabourCostFactor_mechanicWage1').value).toBe('100,00')
})

test('the rates are not saved while a picked set waits to be loaded', async () => {
  await showRates(rules(11), { additionalData: { garageRules, productVariante: 'pellucor' } })
  const search = field('GarageRulesFactor_searchGarageRule')
  // The fields are gathered first, because the validator reads the data of the page.
  const isValid = () => {
    ratePage().fulfillFactors()
    return validator.validate(ratePage().data, false, true)
  }
  async function pick(name: string): Promise<boolean> {
    await userEvent.fill(search, name)
    document.querySelector<HTMLElement>('[role="option"]')!.click()
    return isValid()
  }
  // Picking another set blocks saving, picking the one in use lifts the block. The steps must run
  // in this order, since each starts from the choice before it.
  expect([isValid(), await pick('Markenwerkstatt'), await pick('Standard')]).toEqual([true, false, true])
  await pick('Markenwerkstatt')
  // Emptying the field gives up the pick, so saving is allowed again.
  await userEvent.fill(search, '')
  search.blur()
  expect(isValid()).toBe(true)
})

// The server answers with an error, so the select must not go on showing 12 while the rates of 11
// are in force.
test('the select goes back to the stored set when the other can not be loaded', async () => {
  await showRates(rules(11), { additionalData: { garageRules }, answer: () => ({ error: 'Gone' }) })
  enter('GarageRulesFactor_selectedGarageRule', '12')
  await expect.poll(() => field('GarageRulesFactor_selectedGarageRule').value).toBe('11')
})

test.each([
  ['on the phone', garageRules, true],
  ['without any in the country', [], false],
])('%s no other set is offered', async (_, sets, mobileMode) => {
  const additionalData = { garageRules: sets, productVariante: 'pellucor' }
  await showRates(rules(11), { additionalData, data: { mobileMode } })
  // Neither the search field nor the select may be there; looking for both covers either form of
  // the chapter.
  expect(document.querySelector('#GarageRulesFactorChapter :is(input, select)')).toBeNull()
})
