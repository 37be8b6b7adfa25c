/*
 * Runs the list of sets inside a started administration page whose requests are answered by the
 * test. Each case draws the list from made-up rows, works the buttons, dialogs and selects as a
 * user would, and checks the requests sent or the state shown. Requests and dialogs come later
 * than the click that causes them, so the helpers and tests poll for them.
 */
import { expect, test } from 'vitest'
import { markup, setMarkup } from '../../global/markup.ts'
import { startPage } from '../../global/zavClass.ts'
import { answeringPage, outOfOrder, type Fields } from '../../testing/answeringPage.ts'
import { pageClass } from '../administration/administrationPage.ts'
import type { SetContext, SetRow } from '../administration/records.ts'
import { enter, field, setOf } from './testing/ratesPage.ts'

/**
 * Set 1 is the default, and the number of a context is ten times that of its set: saving the rates
 * of set 2 sends "20".
 */
const row = (lnr: number, benn: string, context: SetContext = {}): SetRow => ({
  lnr,
  set: { lnr, benn, kzDefault: Number(lnr === 1) },
  contexts: [{ lnr: lnr * 10, benn, kzAktiv: 1, ...context }],
})
const twoSets = (): SetRow[] => [row(1, 'Standard'), row(2, 'Fleet', { positionValues: { 890: '2', 983: '7' } })]
const items = (...names: string[]) => names.map((value, index) => ({ key: index + 1, value }))

/**
 * Answers given by a test replace the usual ones by action. An action without an answer gets the
 * rows back, which suits those that expect a list of sets.
 */
async function show(rows: SetRow[], answers: Record<string, () => unknown> = {}) {
  const usual: typeof answers = {
    getContextData: () => ({ vehicleTypes: items('Car', 'Van'), manufacturers: items('Alva') }),
    onSelectCostRate: () => setOf({ CustomFactor: { rate1: 5 } }, { hierarchyLevel: 'TOP' }),
  }
  const requests = answeringPage(({ action }) => ({ ...usual, ...answers })[action!]?.() ?? rows)
  const data = {
    chapters: [{ id: 'costRatesContextChapter', jsFactor: 'context' }],
    costRateFactors: {},
    costRateContexts: rows,
    licensedCountries: ['D', 'CH'].map((key) => ({ key, value: key })),
  }
  const page = startPage(pageClass, { messages: zavInstance.messages, pageComponentName: 'sets', data })
  setMarkup(document.body, markup`<div id="content"></div>`)
  await page.renderDustSpecific(data as never)
  // Filters at the time of the call, so it can be polled for requests still to come.
  const sent = (name: string): Fields[] => requests.filter(({ action }) => action === name)
  const contexts = () => sent('crudCostRate').map(({ hContext }) => JSON.parse(hContext!) as SetContext)
  return { page, sent, contexts }
}

const all = (selector: string) => [...document.querySelectorAll<HTMLInputElement>(selector)]
const appears = (id: string) => expect.poll(() => field(id)).not.toBeNull()
async function openDialog(button: string, index = 0): Promise<void> {
  all(button)[index]!.click()
  await appears('description')
}
/** Gives whether the dialog has taken it, once its request is answered. */
async function confirmName(name: string): Promise<boolean> {
  field('description').value = name
  field('dlgBtnOk').click()
  // A refused name is marked at once and nothing is sent; an accepted one closes the dialog later.
  if (field('description').matches('.error')) return false
  await expect.poll(() => field('description')).toBeNull()
  return true
}

// With no other set in the list the new one must be the default, and a default has no
// restrictions, hence the disabled field.
test('the first set of a country becomes its default', async () => {
  const { contexts } = await show([])
  await openDialog('.newEntity')
  expect(field('vehicleType').disabled).toBe(true)
  await confirmName('Standard')
  await expect.poll(contexts).toMatchObject([{ lkz: 'D', benn: 'Standard', set: { benn: 'Standard', kzDefault: 1 } }])
})

// The set renamed is "Fleet", so its own name is accepted while that of the other set is not. The
// comparison heeds capitals: "standard" passes beside "Standard".
test.each([
  ['', false],
  ['Standard', false],
  ['standard', true],
  ['Fleet', true],
])('renaming a set to "%s" is accepted: %s; it keeps its restrictions', async (name, isAccepted) => {
  const { contexts } = await show(twoSets())
  await openDialog('.modifyEntity', 1)
  expect(await confirmName(name)).toBe(isAccepted)
  const renamed = { set: { lnr: 2, benn: name, kzDefault: 0 }, positionValues: { 890: '2', 983: '7' } }
  await expect.poll(contexts).toMatchObject(isAccepted ? [renamed] : [])
})

// The stored "2" has to return with the second click. The new vehicle type then brings
// manufacturers 1 and 2, among which the former 7 is missing, so the choice falls back to empty.
test('the default box empties the restrictions and gives them back; a vehicle type brings its manufacturers', async () => {
  await show(twoSets(), { getModelData: () => ({ manufacturers: items('Berg', 'Tal') }) })
  await openDialog('.modifyEntity', 1)
  field('isDefault').click()
  expect(field('vehicleType')).toMatchObject({ value: '', disabled: true })
  field('isDefault').click()
  expect(field('vehicleType')).toMatchObject({ value: '2', disabled: false })
  enter('vehicleType', '1')
  await expect.poll(() => all('#manufacturer option').map(({ value }) => value)).toEqual(['', '1', '2'])
  expect(field('manufacturer').value).toBe('')
})

// Set 1 is the default already, so its click sends nothing. The request for set 2 carries empty
// restrictions, and comparing with fresh rows shows that the failure has not altered those on the
// page.
test('only the radio of another set asks for a new default, and a refusal leaves the list as it was', async () => {
  const rows = twoSets()
  const { contexts } = await show(rows, { crudCostRate: outOfOrder })
  for (const radio of all('.editor-active')) radio.click()
  await expect.poll(() => all('.editor-active').map(({ checked }) => checked)).toEqual([true, false])
  await appears('summaryValidation')
  await expect.poll(() => contexts().map(({ set, positionValues }) => [set!.lnr, positionValues])).toEqual([[2, {}]])
  expect(rows).toEqual(twoSets())
})

// `stored` plays the server's list and is changed before each confirmation, as if the work were
// done and just the answer missing. The page must find that out by loading the list again.
test('a set is created and deleted although the answers get lost', async () => {
  let stored = twoSets()
  await show(stored, { crudCostRate: () => Promise.reject(new TypeError('Lost')), onChangeCountry: () => stored })
  const names = () => all('.setName').map(({ textContent }) => textContent)
  await openDialog('.newEntity')
  stored = [...stored, row(3, 'Vans')]
  await confirmName('Vans')
  expect(names()).toEqual(['Standard', 'Fleet', 'Vans'])
  all('.deleteEntity')[2]!.click()
  await appears('dlgBtnOk')
  stored = twoSets()
  field('dlgBtnOk').click()
  await expect.poll(names).toEqual(['Standard', 'Fleet'])
})

test('typed rates are dropped only with consent, and without a set nothing is saved', async () => {
  const { page, sent } = await show(twoSets())
  all('.details-control button')[1]!.click()
  await expect.poll(() => all('#costRatesGrid_2_t .selected')).toHaveLength(1)
  enter('CustomFactor_rate1', '6')
  enter('countrySelect', 'CH')
  await appears('dlgBtnCancel')
  field('dlgBtnCancel').click()
  // The refusal has to bring the select back to the country whose sets are listed.
  await expect.poll(() => field('countrySelect').value).toBe('D')
  await page.doSave()
  expect(sent('onSaveFactors')).toMatchObject([{ contextLnr: '20', factors: expect.stringContaining('"rate1":6') }])

  // After the saving nothing is unsaved, so this change goes through without a question. It takes
  // the rates away, and the count stays at one request.
  enter('countrySelect', 'CH')
  await expect.poll(() => page.data!.isSwitzerland).toBe(true)
  await expect(page.doSave()).rejects.toBeDefined()
  expect([field('CustomFactor_rate1'), sent('onSaveFactors').length]).toEqual([null, 1])
})

// One wage is locked though it equals the inherited 118, the other differs with 105 against 124.
// Saving must send the old lock 1 together with the new 4.
test('a set below another keeps its own locks, former ones and a new one', async () => {
  const wages = (body: number) => ({ mechanicWage1: { value: 118, mode: 1 }, bodyWage1: { value: body, mode: 1 } })
  const LabourCostFactor = { ...wages(105), blockedPositions: { mechanicWage1: 1 } }
  const inheritedCostRates = { LabourCostFactor: { ...wages(124), blockedPositions: {} } }
  const set = () => setOf({ LabourCostFactor }, { hierarchyLevel: 'MIDDLE', inheritedCostRates })
  const { page, sent } = await show(twoSets(), { onSelectCostRate: set })
  all('.details-control button')[1]!.click()
  await appears('LabourCostFactor_bodyWage1_hie_allow')
  enter('LabourCostFactor_bodyWage1_hie_allow', '4')
  await page.doSave()
  const saved = JSON.parse(sent('onSaveFactors')[0]!.factors!) as Record<string, object>
  expect(saved.LabourCostFactor).toMatchObject({ blockedPositions: { mechanicWage1: 1, bodyWage1: 4 } })
})

// Set 2 becomes the default while "Fleet" still has set 1 as its parent. Set 2 has no parent and
// is not named.
test('after a change of the default, the sets that still inherit from the one before are named', async () => {
  const parent = { lnr: 1, name: 'Standard' }
  const rows = (isDefault: number): SetRow[] =>
    [row(1, 'Standard'), row(2, 'Standard 2027'), { ...row(3, 'Fleet'), parent }].map((own) => ({
      ...own,
      set: { ...own.set, kzDefault: Number(own.lnr === isDefault) },
    }))
  await show(rows(1), { crudCostRate: () => rows(2) })
  expect(all('#costRatesGrid small').map(({ innerText }) => innerText)).toEqual(['inherits from Standard'])
  all('.editor-active')[1]!.click()
  await expect.poll(() => document.body.innerText).toContain('still inherit their rates from “Standard”: Fleet')
})
