/** Who uses a screen reader, a keyboard or large contrast finds names, labels and readable texts on every page. */
import type { Page } from 'playwright'
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { faultsIn } from './axe.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem, tablet } from './support.ts'

/**
 * Set by the hook and not at declaration, so `system` may be read only inside hooks and tests:
 * while the tests are being collected it is still undefined.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  // The browser goes first, so that no open page is left calling a server that has stopped.
  await closeBrowser()
  await system.close()
})

/** Looks at the page, or at the part selection when that covers it. What is still fading in gets another look. */
async function expectNoFaults(page: Page, where: string): Promise<void> {
  // `isVisible` answers at once without waiting, so a caller must first have waited for the
  // content it wants checked. When the frame is chosen, the page around it is not looked at.
  const frame = (await page.locator('#zidadIframe').isVisible()) ? page.frame({ url: /vorAzUveMobile/ })! : page
  // Comparing with an empty list, not with a count, makes a failure print each broken rule with
  // its markup, under the name given in `where`.
  await expect.poll(() => faultsIn(frame), { message: where }).toEqual([])
}

test.each([
  ['phone', phone],
  ['tablet', tablet],
])('on a %s', async (_, size) => {
  const page = await (await openDevice(size)).newPage()
  await page.goto(system.address)
  // A page that has not rendered yet has no faults and would pass, so something of the page is
  // awaited before each check.
  await page.getByLabel('E-mail').waitFor()
  await expectNoFaults(page, 'sign-in')
  await signIn(page, system.address, 'anna@example.org')
  await page.getByText('HH-4102').waitFor()
  await expectNoFaults(page, 'dashboard')
  for (const path of ['settings', 'support', 'information', `case/edit-admin-data/${sampleCaseId(1)}`]) {
    await page.goto(`${system.address}/inner/${path}`)
    // These pages share no text to wait for, so the first child of `main` stands for "rendered".
    await page.locator('main > *').first().waitFor()
    await expectNoFaults(page, path)
  }

  await page.getByRole('button', { name: 'Menu' }).click()
  await expectNoFaults(page, 'menu')
  await page.keyboard.press('Escape')
  // Closing the menu by keyboard must give the focus back to the button that opened it, or a
  // keyboard user would lose their place.
  await expect.poll(() => page.locator(':focus').getAttribute('aria-label')).toBe('Menu')

  await page.goto(`${system.address}/inner/case/view/${sampleCaseId(1)}`)
  const calculation = page.locator('main').getByRole('button', { name: 'Calculation 1' }).first()
  await calculation.waitFor()
  await expectNoFaults(page, 'case')
  await calculation.click()
  await page.getByText('3.516,19').first().waitFor()
  await expectNoFaults(page, 'calculation')

  await page.getByRole('button', { name: 'Mark damage on the car' }).click()
  const parts = page.frameLocator('#zidadIframe')
  await parts.locator('#zidAdZoneGraphics svg').first().waitFor()
  await expectNoFaults(page, 'zones')
  // A phone keeps the construction groups behind a dropdown, which has to be open before "Front
  // door" can be clicked; the tablet shows them directly. The side is likewise an extra step on
  // the phone only.
  if (size === phone) await parts.locator('#zidAdConstructionGroupsDropdown').click()
  await parts.getByRole('button', { name: 'Front door', exact: true }).click()
  await parts.locator('#zidAdMainSvg [data-trans="Front door"]').click()
  if (size === phone) await parts.getByRole('button', { name: 'left', exact: true }).click()
  await parts.getByRole('dialog').getByRole('checkbox', { name: 'Replace' }).first().click()
  await expectNoFaults(page, 'part')
  await parts.getByRole('button', { name: 'OK', exact: true }).click()
  await parts.getByRole('button', { name: 'Damage', exact: true }).click()
  await parts.getByRole('heading', { name: 'Spare parts' }).waitFor()
  await expectNoFaults(page, 'damage list')
})

describe('the pages of a case, with all their slides', () => {
  const caseId = sampleCaseId(5)
  let page: Page
  // One page, signed in once, serves all tests of this block. Each test starts by going to an
  // address, so it does not depend on where the one before it ended.
  beforeAll(async () => {
    page = await (await openDevice(phone)).newPage()
    await signIn(page, system.address, 'anna@example.org')
  })
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first()

  async function checkSlides(where: string): Promise<void> {
    await expectNoFaults(page, where)
    // The handles are collected once, before the first click. With three tabs and the first one
    // open they are tabs 2 and 3; a query repeated after clicking tab 2 would find tab 1
    // unselected and lead back to it.
    for (const slide of await page.locator('.slide-pager [role="tab"][aria-selected="false"]').elementHandles()) {
      // A phone hides the tabs where there are many.
      await slide.dispatchEvent('click')
      await expectNoFaults(page, `${where}, ${await slide.textContent()}`)
    }
  }

  async function check(address: string, shown: string): Promise<void> {
    // The participant's id is read from the store when the test runs, since the table of addresses
    // is built before the server exists. An address without `:party` passes through the
    // replacement unchanged.
    const [party] = system.world.store.collection<CaseRecord>('case').get(caseId)!.participants.participants
    await page.goto(`${system.address}/inner/case/${address.replace(':case', caseId).replace(':party', party!.id!)}`)
    // The same text can also stand in a slide that is hidden, so only visible matches count.
    await page.locator('main').getByText(shown).filter({ visible: true }).first().waitFor()
    await checkSlides(address)
  }

  test.each([
    ['edit-participants-data/:case', 'Seeadler'],
    ['edit-participant-details-data/:case/:party', 'Street'],
    ['add-participant-contact/:case/:party', 'Phone'],
    ['add-participant-body-shop/:case/:party', 'Paint rate'],
    ['participant-from-address-book/:case/:party', 'address book'],
    ['edit-vehicle-data/:case', 'Tavo'],
    ['edit-calculation/:case', 'Repair cost'],
    ['edit-salvage-data/:case', 'Harburg'],
    ['edit-results-data/:case', 'Print configuration'],
    ['edit-documents-data/:case', 'Seeadler'],
  ])('%s', (address, shown) => check(address, shown))

  test('the dispatches', async () => {
    await check('edit-documents-data-participants/:case', 'Insurance')
    for (const name of [/^Insurance/, 'New dispatch', 'E-mail']) await button(name).click()
    await button('Generate documents').waitFor()
    await expectNoFaults(page, 'dispatch')
  })

  test('the photos and their editor', async () => {
    await check('edit-media-data/:case', 'Tap a photo')
    for (const name of [/^Front/, 'Edit']) await button(name).click()
    await page.locator('.photo-kit__photo').waitFor()
    await expectNoFaults(page, 'photo editor')
  })

  test('the condition report', async () => {
    await check('edit-state-assessment/:case', 'Scheme')
    await page.getByLabel('Scheme').selectOption('Return of a leased vehicle')
    await button('Start').click()
    await page.locator('.slide-pager').waitFor()
    await checkSlides('condition report')
  })

  test('the valuation', async () => {
    // This address does not go through `check`, because the dialog about missing data comes first
    // and has to be examined and closed before the slides can be.
    await page.goto(`${system.address}/inner/case/edit-valuation/${caseId}`)
    await button('Cancel').waitFor()
    await expectNoFaults(page, 'what the valuation lacks')
    await button('Cancel').click()
    await page.locator('ion-modal').waitFor({ state: 'detached' })
    await checkSlides('valuation')
  })
})
