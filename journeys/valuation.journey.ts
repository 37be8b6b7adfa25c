/*
 * Takes one sample case through the valuation dialogs in a real browser and checks what reaches
 * the server's store. The test is one long sequence: each stage starts from the page, the stored
 * entries and the values that the stage before it has left, so the stages cannot be reordered or
 * run alone. Steps go in through the page by way of small helpers, and results are read directly
 * from the store of the same running system. The first replacement value serves as the yardstick
 * for the later amounts.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { readPdf } from '../server/pdf/testing/readPdf.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'

let system: RunningServer
// The void drops the value of the assignment, because Vitest takes a function that a beforeAll
// hook returns for a teardown.
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  // The browser goes first, so that no open page is still talking to a server that is shutting
  // down.
  await closeBrowser()
  await system.close()
})

test('a car is valued, corrected by the assessor and valued again with its documents', async () => {
  const caseId = sampleCaseId(1)
  const cases = system.world.store.collection<CaseRecord>('case')
  // Both kinds of damage must be in the record before the page opens, as the step that copies
  // earlier damage draws on them.
  cases.update(caseId, ({ vehicle_data }) =>
    Object.assign(vehicle_data, { vehicle_damage_previous: 'Door repainted', vehicle_damage_unrepaired: 'Dent' }),
  )
  // Reads the record anew at each call, so that a poll over it sees later saves.
  const stored = () => cases.get(caseId)!
  const page = await (await openDevice()).newPage()
  const dialog = page.locator('.dialog')
  // Several visible buttons can share a name, for instance while a dialog lies over the page. The
  // last one in the document is taken.
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).filter({ visible: true }).last().click()
  const field = (label: string) => page.getByLabel(label, { exact: true }).filter({ visible: true }).last()
  // Filling alone leaves the focus in the field. The blur stands for the user moving on, after
  // which the tests expect the entry to be stored.
  async function enter(label: string, text: string): Promise<void> {
    await field(label).fill(text)
    await field(label).blur()
  }
  // Use this only where the button really ends the dialog: it waits until the dialog is gone, so
  // that the next step does not meet a remainder of it. Where an entry is refused and the dialog
  // stays, tap is used instead.
  async function close(button: string): Promise<void> {
    await dialog.getByRole('button', { name: button }).click()
    await dialog.waitFor({ state: 'detached' })
  }
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/view/${caseId}`)
  await page.locator('.app-page__pages').click()
  await page.locator('ion-action-sheet').getByRole('button', { name: 'Valuation' }).click()

  // The dialog of missing data takes the date; the run then leads to the prices of the tyres.
  const day = dialog.getByRole('textbox', { name: 'Valuation date' })
  // The field takes the day in German notation, such as 05.03.2024, whatever the language of the
  // machine.
  await day.fill(new Date().toLocaleDateString('de-DE'))
  await day.blur()
  await close('Continue')
  await tap('Value the vehicle')
  // The keyboard types into whatever has the focus, so the test must first see that the run has
  // put it on the missing price.
  await expect.poll(() => page.locator('.axle__missing:focus').count()).toBe(1)
  await page.keyboard.type('95')
  // The price of the second axle is in a closed section.
  await tap('Value the vehicle')
  await expect.poll(() => page.locator('.axle__missing:focus').count()).toBe(1)
  await page.keyboard.type('95')
  await tap('Value the vehicle')
  await dialog.getByText('Replacement value 18.900,00 EUR').waitFor()
  await close('Replace')
  await page.getByRole('heading', { name: 'Values', exact: true }).waitFor()
  // Read only after the replacement is confirmed. The amounts below are derived from it: with
  // 18900, a tenth is 1890 and the assessor's price is 16900.
  const first = Number(stored().result.valuation.replacement_value_gross)

  await tap('Change the trade margin')
  await dialog.getByLabel('Assessor').check()
  await dialog.getByLabel('Share of the selling price').fill('10')
  await close('OK')
  // Checked at once, without polling: the margin has to be stored by the time the dialog has
  // closed.
  expect(stored().valuation).toMatchObject({ margin_sel: 'ASSESSOR', margin_assessor_gross: first / 10 })
  await page.getByText('Entries have changed since').waitFor()

  await page.getByRole('tab', { name: 'Vehicle' }).click()
  await tap('Condition')
  await enter('Comment on the condition', 'Well kept')
  await tap('Copy earlier damage')
  await dialog.getByLabel('Previous damage').uncheck()
  await close('OK')
  // With previous damage unchecked only the unrepaired damage, "Dent", is copied. It is appended
  // after a blank line and does not replace the comment typed before.
  await expect.poll(() => stored().valuation.condition_comment).toBe('Well kept\r\n\r\nDent')

  await tap('Increase and decrease in value')
  await enter('Decrease in value', '500')
  await tap('Itemise')
  await close('OK')
  // Opening and confirming the itemisation without a line must leave the single amount of 500 as
  // it was.
  await expect.poll(() => stored().valuation.decrease_in_value_gross).toBe(500)
  await tap('Itemise')
  await dialog.getByLabel('Description').fill('Smoker’s car')
  // Amounts of a decrease are entered as positive numbers. The negative one is refused at OK, and
  // the focus moves to the faulty field, where the test corrects it.
  await dialog.getByLabel('Amount').fill('-1000')
  await tap('OK')
  await dialog.locator('[aria-invalid="true"]:focus').fill('1000')
  await tap('Add a line')
  // Reloads before OK, so the corrected line exists only as an unsaved draft, which the page has
  // to bring back.
  await page.reload()
  await page.getByRole('tab', { name: 'Vehicle' }).click()
  await tap('Increase and decrease in value')
  await page.getByText('is not saved yet').waitFor()
  await tap('Itemise')
  await close('OK')
  // The pattern has one element and the lengths of arrays must agree, so the empty line that was
  // added does not reach the store.
  await expect.poll(() => stored().valuation.decrease_in_details).toMatchObject([{ gross: 1000, sort_order: 1 }])

  await page
    .getByRole('button', { name: /^Edit the value of/ })
    .first()
    .click()
  await field('Residual value set by').selectOption('Assessor')
  await enter('Residual value', '-1')
  await tap('Close')
  // The dialog is still open here, with the focus back on the refused residual value.
  await dialog.locator('[aria-invalid="true"]:focus').waitFor()
  await enter('Residual value', '250')
  await close('Close')
  // The equipment is stored as several lists in one object. They are joined because the test does
  // not depend on which list holds the edited item.
  const extras = () => Object.values(stored().vehicle_data.vehicle_equipment!).flat()
  expect(extras()).toContainEqual(expect.objectContaining({ valuation_residual_value_gross: 250 }))

  // No run goes without an entry that its field has not saved.
  await enter('Number of owners', '150')
  await tap('Age, mileage and owners')
  await page.getByRole('tab', { name: 'Result' }).click()
  await tap('Value again')
  await dialog.getByText('An entry is not valid').waitFor()
  await close('OK')
  // The field helper finds visible controls only, so this step also shows that closing the message
  // has led back from the result to the owners' field.
  await enter('Number of owners', '2')

  await page.getByRole('tab', { name: 'Result' }).click()
  await field('Value set by').selectOption('Assessor')
  await enter('Assessor’s selling price', String(first - 2000))
  await field('Confirmed by the assessor').click()
  await field('Kind of document').selectOption('EXPERTISE')
  await tap('Value and create documents')
  // The wait is set up before the tap, since a request that starts earlier would be missed. It is
  // awaited only afterwards.
  const opened = page.context().waitForEvent('request', (request) => request.url().includes('.pdf'))
  await tap('Valuation report')
  // This fetch runs in the test process and carries no cookies of the browser, so the address
  // alone must suffice to get the document.
  const answer = await fetch((await opened).url())
  expect([answer.url.includes('/expertise/'), answer.headers.get('content-type')]).toEqual([true, 'application/pdf'])
  expect((await readPdf(await answer.arrayBuffer())).join()).toContain('Confirmed by the assessor')
  // The decrease was itemised as 1000 but stands in the results as -1000, that is, as a deduction.
  expect(stored().valuation.results).toMatchObject({ decrease_in_value_gross: -1000 })
  expect(stored().result.valuation.replacement_value_gross).toBe(first - 2000)
  // The count does not wait: the notice has to be gone at this moment.
  expect(await page.getByText('Entries have changed since').count()).toBe(0)

  await page.goto(`${system.address}/inner/case/edit-results-data/${caseId}`)
  await page.getByRole('tab', { name: 'Vehicle value' }).click()
  const value = page.getByRole('group', { name: 'Replacement value' }).getByLabel('Gross', { exact: true })
  // Puts a different amount into the older results page, so that the replacement has something to
  // overwrite. The valuation then restores the assessor's price, 16900 if the first value was
  // 18900.
  await value.fill('1')
  await tap('Get vehicle values')
  await close('Replace')
  await expect.poll(() => stored().result.valuation.replacement_value_gross).toBe(first - 2000)
})
