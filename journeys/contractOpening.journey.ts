/** The first page of a contract on the web. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { listContracts } from '../server/offlineService/contracts.ts'
import { readPdf } from '../server/pdf/testing/readPdf.ts'
import { scriptSent } from './bench/timing.ts'
import { closeBrowser, openDevice, phone, startSystem } from './support.ts'
import { goToPage, openContract, signInOnWeb, submitSignIn } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('a new contract is described, corrected, saved and printed', async () => {
  const page = await signInOnWeb(system)
  await page.getByRole('button', { name: 'New contract' }).click()
  // The selector demands the focus, so the cursor has to be in the name without a click.
  await page.locator('#cafiName:focus').fill('Door, left')
  expect(await scriptSent(page)).toBeLessThanOrEqual(120)
  await page.locator('#ownertxtLastName').fill('Okafor')
  // February 2022 ends on the 28th. The 31st has the right form but is no date, and the save is
  // held back.
  await page.locator('#regDate').fill('31.02.2022')
  await page.getByRole('button', { name: 'Save' }).click()
  await page.getByText('First registration: Please enter a date').waitFor()
  await page.locator('#regDate').fill('28.02.2022')
  await page.getByRole('button', { name: 'Save' }).click()
  await page.locator('#openContract').getByText('Door, left').waitFor()

  // This comment is not saved by hand, yet it must be in the PDF: printing has to take along what
  // is on the page.
  await page.locator('#txtOrderComment').fill('Typed after the save')
  await page.getByRole('button', { name: 'Print' }).click()
  await page.getByLabel('Inspection report').check()
  // Listens on the whole context, as the PDF may be requested from another tab, and starts before
  // the click that triggers it.
  const opening = page.context().waitForEvent('request', (request) => request.url().includes('.pdf'))
  await page.locator('#dlgBtnOk').click()
  // `page.request` shares the cookies of the page, so the PDF is fetched as the signed-in user.
  const pdf = await page.request.get((await opening).url())
  expect((await readPdf(await pdf.body())).join(' ')).toMatch(/28\.02\.2022 .*Okafor .*Typed after the save/)
})

test('opening a contract and going on changes nothing that is stored', async () => {
  const stored = () => listContracts(system.world.store, 'nordlicht')
  const before = stored()
  const page = await signInOnWeb(system)
  // Each contract is opened and left again, because a page could also store something on the way
  // out.
  for (const name of ['HH-4102', 'WEB-101', 'WEB-102', 'WEB-108', 'WEB-109', 'WEB-110']) {
    await openContract(page, name, 'contractOpeningPage')
    await goToPage(page, 'contractListPage')
  }
  expect(stored()).toEqual(before)
})

test('after saving, the page stands where it stood, and "Back" leads to the list', async () => {
  const page = await signInOnWeb(system)
  await openContract(page, 'WEB-108', 'contractOpeningPage')
  // The second round starts from a page that is itself the result of a save.
  for (const city of ['Bremen', 'Hamburg']) {
    await page.locator('#ownertxtCity').fill(city)
    const place = await page.evaluate(() => scrollY)
    // At 0 the check below would prove nothing, since a page that jumps to the top would pass as
    // well.
    expect(place).toBeGreaterThan(0)
    // A click would first scroll.
    await Promise.all([page.waitForEvent('load'), page.locator('#saveButton').dispatchEvent('click')])
    await page.getByText('Saved', { exact: true }).waitFor()
    // The dispatched click does not move the focus, so the city had it at the time of saving and
    // must have it again on the loaded page.
    await page.locator('#ownertxtCity:focus').waitFor()
    expect(await page.evaluate(() => scrollY)).toBe(place)
  }
  // The page was loaded anew twice, but one step back reaches the list: a save must not add an
  // entry to the history.
  await page.goBack()
  await page.locator('#contracts').waitFor()
})

test('on a phone the menus are one row, and what is wrong leads to its field in a folded chapter', async () => {
  const page = await signInOnWeb(system, { device: await openDevice(phone) })
  await openContract(page, 'WEB-101', 'contractOpeningPage')
  for (const bar of ['#header', '#footer']) expect((await page.locator(bar).boundingBox())!.height).toBeLessThan(90)
  await expect(page.locator('#menu_contractOpeningPage').boundingBox()).resolves.toMatchObject({ y: 0 })

  await page.locator('#ownertxtEmail').fill('nobody')
  // Folds the open chapter, which hides the wrong e-mail address. The tap on the message then has
  // to unfold it and put the cursor in the field.
  await page.locator('#pnlHolder').getByRole('button', { expanded: true }).tap()
  await page.getByRole('button', { name: 'Save' }).tap()
  await page.getByRole('button', { name: 'Please enter a valid e-mail address' }).tap()
  await page.locator('#ownertxtEmail:focus').fill('somebody@example.org')
})

test('what was entered outlives a reload and a sign-in, until it is saved or discarded', async () => {
  const page = await signInOnWeb(system)
  // Without a listener Playwright dismisses dialogs, which would answer a question about leaving
  // with no.
  page.on('dialog', (dialog) => void dialog.accept())
  await openContract(page, 'WEB-101', 'contractOpeningPage')
  await page.locator('#ownertxtCity').fill('Lübeck')
  // The check is forced because Playwright would otherwise insist that the button itself can be
  // seen and hit.
  await page.locator('#rbInsuredEvent1').check({ force: true })
  // Takes the named fields of the first form as one object, so the comparison covers more than the
  // two that were changed. Of fields with the same name the last one counts.
  const entered = () => page.evaluate(() => Object.fromEntries(new FormData(document.querySelector('form')!)))
  const before = await entered()
  // Dropping the cookies ends the session, so the reload leads to the sign-in.
  await page.context().clearCookies()
  await page.reload()
  await submitSignIn(page, 'anna@example.org')
  await page.getByText('Your entries from last time are back').waitFor()
  // The form key may differ after the reload; it only has to be there.
  await expect.poll(entered).toEqual({ ...before, formKey: expect.anything() as unknown })

  await page.locator('#summaryValidation').getByRole('button', { name: 'Discard' }).click()
  await expect.poll(() => page.locator('#ownertxtCity').inputValue()).not.toBe('Lübeck')
  await page.locator('#ownertxtCity').fill('Kiel')
  await Promise.all([page.waitForEvent('load'), page.getByRole('button', { name: 'Save' }).click()])
  await page.reload()
  await expect.poll(() => page.locator('#ownertxtCity').inputValue()).toBe('Kiel')
  // `count` does not wait. The poll for "Kiel" before it makes sure that the page is filled when
  // the message is looked for.
  expect(await page.getByText('Your entries from last time').count()).toBe(0)
})
