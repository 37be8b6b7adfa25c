/** The results of a case: amounts, rental car and loss of use, and what of them is printed. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { resultsOf } from '../server/documents/results.ts'
import type { PrintOrder } from '../server/documents/template.ts'
import { changeContract, recalculateContract } from '../server/offlineService/contracts.ts'
import { selectedContract } from '../server/results/amounts.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem, tablet } from './support.ts'

/**
 * Both tests use this server, the first on sample case 1 and the second on sample case 6, so their
 * entries don't mix. Entries are made on the page, and the checks read the case record from the
 * store or build the printed results from it.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Fetched at each call, so a poll on it sees each new state of the record.
 */
const stored = () => system.world.store.collection<CaseRecord>('case').get(sampleCaseId(1))!
/**
 * Builds the content of the print without making a PDF. The cast is needed because only three
 * fields of the order are given. As JSON it is a single line, line breaks being escaped, so a
 * pattern with ".*" can reach across all of it.
 */
const printed = () => JSON.stringify(resultsOf({ world: system.world, record: stored(), language: 'en' } as PrintOrder))

test('an assessor completes the results, and chooses what the report shows', async () => {
  const { store } = system.world
  // A claim on liability has no excess.
  changeContract(store, selectedContract(store, stored())!.id, ({ insurance }) => void (insurance.coverType = '2'))
  const page = await (await openDevice(tablet)).newPage()
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const show = (name: string) => page.getByRole('tab', { name }).click()
  const field = (name: string) => page.getByLabel(name, { exact: true })
  // Labels such as "Net" and "Gross" occur in more than one group, so the group has to be named as
  // well.
  const inGroup = (group: string, name: string) =>
    page.getByRole('group', { name: group }).getByLabel(name, { exact: true })
  await signIn(page, system.address, 'anna@example.org')
  await page.getByText('HH-4102').first().click()
  await page.locator('.app-page__pages').click()
  await page.locator('ion-action-sheet').getByRole('button', { name: 'Results' }).click()

  await field('Total loss').selectOption('No total loss')
  await field('Repair approved').selectOption('No')
  // The day comes first: 03/02/2031 is the third of February and is stored as 2031-02-03.
  await page.getByRole('textbox', { name: 'Date of the approval' }).fill('03/02/2031')
  await field('Comprehensive').fill('300')
  await tap('Work out from the working hours')
  await expect.poll(() => field('Duration of the repair').inputValue()).toMatch(/^\d+$/)
  // Read once, after the duration has appeared, so the entries made before the calculation must
  // have been saved by then.
  expect(stored().result.vehicle).toMatchObject({
    total_loss_code: 'NONE',
    repair_approval: false,
    repair_approval_date: '2031-02-03',
    deductible_fullcoverage: 300,
  })

  // A rate of 190 is refused. Working out must then stop with a message instead of using the last
  // valid rate, and goes on only after the field is corrected.
  await field('Tax rate').fill('190')
  await tap('Work out from the working hours')
  await page.getByText('Correct or save it first').waitFor()
  await tap('OK')
  await field('Tax rate').fill('19')

  await show('Repair')
  // The amount comes from the calculation and is locked until "By hand" is switched on.
  expect(await field('Parts').isEditable()).toBe(false)
  await field('By hand').click()
  await field('Parts').fill('1234')

  // The calculator is tapped while the amount is still on its way.
  await show('Further costs')
  system.control.disturb('casePatch', { kind: 'delay', milliseconds: 300 }, 2)
  await inGroup('Disposal', 'Net').fill('100')
  await inGroup('Disposal', 'Work out tax and gross').click()
  // 19 percent of 100 is 19, which makes 119,00. This sum comes out only if the calculator uses
  // the amount that was still being saved when it was tapped.
  await expect.poll(() => inGroup('Disposal', 'Gross').inputValue()).toBe('119,00')
  await inGroup('Disposal', 'Tax').fill('')
  await tap('Get rental prices')
  await tap('Show offers')
  await page.getByRole('radio', { name: 'Lowest' }).check()
  await tap('Use this price')
  await page.getByRole('button', { name: 'Offers as PDF' }).waitFor()
  await tap('Get loss of use')
  await expect.poll(() => field('Loss-of-use class regardless of age').inputValue()).toBe('E')
  // An emptied amount has to be sent as null, not as 0 or as an empty text.
  expect(system.control.received('casePatch').map(({ body }) => body)).toContainEqual([
    { op: 'replace', path: 'result/vehicle/costs_disposal_tax', value: null },
  ])
  // The pattern also fixes the order: total loss, parts, disposal, rental car, loss of use.
  expect(printed()).toMatch(/No total loss.*1\.234,00 EUR.*119,00 EUR.*Rental car per day.*Loss of use per day/)

  await inGroup('Disposal', 'Print: Gross').click()
  await expect.poll(printed).not.toContain('119.00')
  await show('Overview')
  await tap('Save choice as …')
  await field('Name').fill('Without disposal')
  await tap('Save')
  // Switches to another configuration and back, to show that the saved one keeps its own choice
  // and brings the rental car back.
  await field('Print configuration').selectOption('Nur Reparatur')
  await expect.poll(printed).not.toContain('Rental car')
  await field('Print configuration').selectOption('Without disposal')
  await expect.poll(printed).toContain('Rental car')

  // After this the page has nothing left in memory, so what it shows must have been stored.
  await page.reload()
  // Reads the text of the chosen option, since inputValue would return the option's value, as
  // "false" for "No" on the next line.
  expect(await field('Print configuration').locator(':checked').textContent()).toContain('Without disposal')
  expect(await field('Repair approved').inputValue()).toBe('false')
  await show('Further costs')
  await page.getByRole('button', { name: 'Offers as PDF' }).waitFor()
  expect(await inGroup('Disposal', 'Print: Gross').getAttribute('aria-checked')).toBe('false')

  await show('Overview')
  // Zero is an entry like any other and is printed. Only an empty field, as further down, takes
  // the line out of the print.
  await field('In percent').fill('0')
  await field('In percent').blur()
  await expect.poll(printed).toContain('Excess in percent')
  for (const name of ['In percent', 'Tax rate']) await field(name).fill('')
  await show('Further costs')
  // The tax rate was emptied after the percentage, so once its null is stored the print below can
  // be checked without polling.
  await expect.poll(() => stored().result.vehicle.tax_percentage).toBe(null)
  // Without a rate there is nothing to work tax and gross out with.
  expect(await inGroup('Disposal', 'Work out tax and gross').isDisabled()).toBe(true)
  expect(printed()).not.toContain('Excess in percent')
})

test('who has agreed on a claim reads what has changed since, and stands by it or takes it back', async () => {
  const page = await (await openDevice(phone)).newPage()
  await signIn(page, system.address, 'anna@example.org')
  const { store } = system.world
  const id = sampleCaseId(6)
  const results = () => store.collection<CaseRecord>('case').get(id)!.result.calculation
  const openRepair = async () => {
    // Loads the page anew by its address, so a change made directly in the store shows up. On the
    // phone the sections are in a list instead of tabs.
    await page.goto(`${system.address}/inner/case/edit-results-data/${id}`)
    await page.getByRole('combobox', { name: 'Section' }).selectOption({ index: 1 })
  }
  await openRepair()
  await page.getByLabel('By hand', { exact: true }).click()
  // There before the first amount, so that no field moves at it.
  const copy = page.getByRole('button', { name: 'Copy from the calculation' })
  await copy.waitFor()
  const group = page.getByRole('group', { name: 'Claim amount' })
  const claim = group.getByLabel('Gross', { exact: true })
  await claim.fill('1000')
  await claim.blur()
  await group.getByText('Entered by hand.').waitFor()
  // Keeps the first count positions and removes the rest: with 1, a single one stays. The
  // recalculation is a step of its own, without which the stored result would still belong to the
  // old positions.
  const repairOf = (count: number) => {
    const contract = selectedContract(store, store.collection<CaseRecord>('case').get(id)!)!
    changeContract(store, contract.id, ({ positions }) => void positions.splice(count))
    recalculateContract(store, contract.id)
  }
  repairOf(1)
  await openRepair()
  await page.getByText(/^Claim amount: entered at a damage of/).waitFor()
  await page.getByRole('button', { name: 'Still right' }).click()
  // The notice must go away while the amount stays at 1000: standing by it confirms the claim and
  // changes nothing.
  await page.locator('.results__notice').waitFor({ state: 'detached' })
  expect(results().claims_amount_gross).toBe(1000)

  await copy.click()
  await page.getByRole('button', { name: 'Replace', exact: true }).click()
  await group.getByText('Entered by hand.').waitFor({ state: 'detached' })
  // The copied claim equals the amount kept from the calculation, and the mark of an entry by hand
  // is gone.
  expect(results().claims_amount_gross).toBe(results().claims_amount_gross_zav)
  // A remark would push the fields away while somebody is typing, and waits until he has left them.
  const field = (name: string) => page.getByLabel(name, { exact: true })
  await field('Diminution in value').fill('100')
  await field('Parts').fill('900')
  // Moves from one field straight into the next, so the parts are saved while somebody is still in
  // the form.
  await field('Labour').tap()
  await page.locator('[data-field=costs_parts]').getByText('Entered by hand.').waitFor()
  // The mark awaited above shows that the save is through, so a missing notice means that it is
  // held back and not merely late.
  expect(await page.locator('.results__notice').count()).toBe(0)
  await field('Labour').blur()
  await page.getByText(/^Diminution in value: entered at a repair cost of/).waitFor()
})
