/** Help, release notes and statistics in the web menu; comments, settings and damage report in that of the part selection. */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { readPdf } from '../server/pdf/testing/readPdf.ts'
import { closeBrowser, openCalculation, openDevice, startSystem } from './support.ts'
import { chooseInMenu, goToPage, openContract, signInOnWeb } from './webSupport.ts'

let system: RunningServer
// One system serves all tests of this file, so what a test stores there, such as a contract or a
// user's setting, is still there for the tests after it. The `void` keeps the hook from returning
// the system: Vitest looks at what a `beforeAll` returns, and would call a function as its
// cleanup.
beforeAll(async () => void (system = await startSystem()))
// The browser goes first, so that no open page still talks to the server while that shuts down.
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

const details = 'Notes and reports'
const outOfOrder = { kind: 'fail', status: 500, body: 'Out of order' } as const
/**
 * A function and not a value, so that each call reads the store as it is then, after the page has
 * saved.
 */
const stored = () => findContract(system.world.store, 1)

/**
 * The contract is put into the store before the sign-in, so that the list has it when it first
 * loads. The wait for a part's button at the end means that a caller gets a drawing that is ready
 * for use.
 */
async function openEmptyContract(): Promise<Page> {
  createContract(system.world.store, '1', { name: 'Empty contract' })
  const page = await signInOnWeb(system)
  await openContract(page, 'Empty contract')
  await page.getByRole('button', { name: 'Front door', exact: true }).waitFor()
  return page
}

/**
 * Without `exact` a name fits as a part of a longer one: "SQL statistics" would also find "Switch
 * SQL statistics off", and the click would fail on two matches.
 */
async function chooseHelp(page: Page, entry: string): Promise<void> {
  await page.locator('#menu_help').click()
  await page.getByRole('link', { name: entry, exact: true }).click()
}

test('the help keeps its level and finds each word anew; the release notes come at sign-in for who wants them', async () => {
  const page = await signInOnWeb(system, { email: 'dana@example.org' })
  // A frame locator looks for its frame at each use, so it can be made before the dialog is open.
  const help = page.frameLocator('#helpDialog iframe')
  await chooseHelp(page, 'Help on this page')
  await help.getByRole('heading', { name: 'Contracts' }).waitFor()
  await page.getByLabel('Level').selectOption('expert')
  await help.getByText('Country and edition').waitFor()
  // `fill` replaces the earlier word, so the second round searches from the topic that the first
  // one opened.
  for (const [word, topic] of [
    ['impact', 'Part selection'],
    ['colleague', 'Finding your way'],
  ]) {
    await page.locator('#helpSearch').fill(word!)
    await page.locator('#helpSearch').press('Enter')
    await page.locator('.helpHits').getByRole('button', { name: topic }).click()
    await help.getByRole('heading', { name: topic }).waitFor()
  }
  await page.locator('.zidAdDialogClose').click()
  await chooseHelp(page, 'Release notes')
  await page.locator('#show_on_startup').uncheck()
  // The wait is set up before the key is pressed, as a quick answer would otherwise be missed. The
  // second sign-in starts once the server has answered.
  await Promise.all([page.waitForResponse('**/dispatcher--/call'), page.keyboard.press('Escape')])

  // No device is given, so this opens another browser context. The level "expert" below can then
  // not come from what the first one stored.
  const next = await signInOnWeb(system, { email: 'dana@example.org' })
  await next.getByRole('dialog', { name: 'Release notes' }).getByRole('button', { name: 'OK' }).click()
  await chooseHelp(next, 'Help on this page')
  expect(await next.getByLabel('Level').inputValue()).toBe('expert')
})

test('SQL statistics list what each request ran, until they are switched off', async () => {
  const page = await signInOnWeb(system)
  await chooseHelp(page, 'SQL statistics')
  await page.getByRole('dialog', { name: 'SQL statistics' }).getByRole('button', { name: 'Close' }).click()
  await openContract(page, 'HH-4102')
  // The dialog was closed above, so its rows need only be in the document; the default wait would
  // want to see them.
  await page.locator('tbody', { hasText: 'getInitialData' }).locator('.sql').first().waitFor({ state: 'attached' })
  await chooseHelp(page, 'Switch SQL statistics off')
  // The menu entry stays in the document within a hidden item, hence "attached" here too.
  await page.locator('li[hidden] > #menu_sqlStatisticsOff').waitFor({ state: 'attached' })
  // `count()` does not wait, but `goToPage` has by then waited for the list to be the current
  // page.
  await goToPage(page, 'contractListPage')
  expect(await page.locator('#sqlStatisticsDialog').count()).toBe(0)
})

test('the damage report cannot be overwritten before it is loaded, outlasts a failed save, and prints what it shows', async () => {
  const page = await openEmptyContract()
  const confirm = page.locator('#dlgBtnOk')
  // Set before the dialog asks for its data. The test counts on one spoilt answer only, since "Try
  // again" must then load the report.
  system.control.disturb('getDamageDialogJson', outOfOrder)
  await chooseInMenu(page, details, 'Damage report')
  await page.getByText('Out of order').waitFor()
  expect([await confirm.isDisabled(), await page.locator('#printDmgReport').isDisabled()]).toEqual([true, true])
  await page.getByRole('button', { name: 'Try again' }).click()
  await page.getByLabel('Description of the damage').fill('Dent <left>')
  expect(await page.locator('#table_vg input').count()).toBe(16)
  // Ticked in the reverse order of the list expected below: 5_5 and then 1_1 are stored as 1_1,
  // 5_5, so the order of the clicks must not matter.
  for (const id of ['chkBox_5_5', 'chkBox_1_1']) await page.locator(`label[for="${id}"]`).click()
  system.control.disturb('setDamageDialogJson', outOfOrder)
  await confirm.click()
  await page.getByText('Out of order').waitFor()
  // Nothing is typed again between the two clicks, so the stored report proves that the dialog
  // kept its input when the first save failed.
  await confirm.click()
  await confirm.waitFor({ state: 'detached' })
  expect(stored().damageReport).toEqual({
    damageDesc: 'Dent <left>',
    selCheckBoxes: ['chkBox_1_1', 'chkBox_5_5'],
    accidentDesc: '',
  })

  await chooseInMenu(page, details, 'Damage report')
  await page.locator('#chkBox_5_5:checked').waitFor()
  expect(await page.getByLabel('Description of the damage').inputValue()).toBe('Dent <left>')

  // This text is not confirmed with the OK button, so finding it in the PDF shows that the print
  // takes what stands in the dialog.
  await page.getByLabel('Description of the accident').fill('While parking')
  // Listens on the whole context, so a PDF that opens in another tab is caught as well, and
  // listens before the click that causes the request.
  const printing = page.context().waitForEvent('request', (request) => request.url().includes('.pdf'))
  await page.locator('#printDmgReport').click()
  // Fetches the same address again to get at the bytes. `page.request` shares the cookies of the
  // page, so the server sees the same signed-in user.
  const printed = await page.request.get((await printing).url())
  expect((await readPdf(await printed.body()))[0]).toMatch(/Dent <left> .* While parking/)
  expect(await confirm.isVisible()).toBe(true)
})

test('saving the settings saves the work first, and the page starts anew with them', async () => {
  const page = await openEmptyContract()
  await chooseInMenu(page, 'Settings', 'Part selection')
  await page.getByLabel('First work number').fill('70')
  await page.getByLabel('Style: iOS').check()
  // Forgets the calls made while the contract was opened, so that only those from the save onwards
  // are compared.
  system.control.requests.length = 0
  await Promise.all([page.waitForEvent('load'), page.locator('#dlgBtnSave').click()])
  const steps = ['saveAndRecalculate', 'saveGraphicalPartSelectionData', 'reloadAllData']
  // Other operations may come in between. These three must each come once and in this order, as a
  // repeated call would make the list longer.
  expect(system.control.requests.map(({ operation }) => operation).filter((name) => steps.includes(name))).toEqual(
    steps,
  )
  await chooseInMenu(page, 'Settings', 'Part selection')
  expect(await page.getByLabel('First work number').inputValue()).toBe('70')
  await page.locator('#optGroupsZodStyleIOS:checked').waitFor()
})

test('a comment written in the app is uploaded, and shows on the web as it was typed', async () => {
  // Has a tag and a ready-made entity. Text put in as markup would lose the "<b>", and one
  // decoding too many would turn "&amp;" into "&".
  const text = 'a <b> &amp; c'
  const app = await (await openDevice()).newPage()
  await openCalculation(app, system.address, 'HH-4102')
  await app.getByRole('button', { name: 'Mark damage on the car' }).click()
  const parts = app.frameLocator('#zidadIframe')
  await chooseInMenu(parts, details, 'Comment')
  // With `:focus` the locator waits until the dialog has put the focus into the field, so that
  // nothing takes it away during the typing.
  await parts.locator('#txtOrderCommentDlg:focus').fill(text)
  await parts.locator('#dlgBtnOk').click()
  await parts.getByRole('button', { name: 'Done' }).click()
  // The upload runs after the click on "Done" has returned, so the number of calls is asked for
  // repeatedly until it is one.
  await expect.poll(() => system.control.received('saveOfflineModifications')).toHaveLength(1)
  await app.locator('#zidadIframe').waitFor({ state: 'hidden' })

  const page = await signInOnWeb(system)
  await openContract(page, 'HH-4102')
  await chooseInMenu(page, details, 'Comment')
  expect(await page.locator('#txtOrderCommentDlg').inputValue()).toBe(text)
})
