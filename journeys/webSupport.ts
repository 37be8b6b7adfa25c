/** The way into the web pages, by the clicks that a user makes. */
import type { BrowserContext, FrameLocator, Page } from 'playwright'
import type { RunningServer } from '../server/app.ts'
import { openDevice } from './support.ts'

/** Fills in the sign-in form that the page shows. `company` is for a user who works for several. */
export async function submitSignIn(page: Page, email: string, company?: string): Promise<void> {
  await page.locator('[name="email"]').fill(email)
  await page.locator('[name="password"]').fill('test')
  await page.locator('#signInForm button').click()
  if (!company) return
  await page.locator('[name="company"]').selectOption({ label: company })
  await page.locator('#signInForm button').click()
}

interface WebVisit {
  email?: string
  company?: string
  language?: 'en' | 'de'
  device?: BrowserContext
}

/** Signs in, by default as Anna on a tablet of her own, and waits for the list of contracts. */
export async function signInOnWeb(system: RunningServer, visit: WebVisit = {}): Promise<Page> {
  const { email = 'anna@example.org', company, language = 'en', device = await openDevice() } = visit
  const page = await device.newPage()
  await page.goto(`${system.address}/web/`)
  if (language !== 'en') {
    await page.locator('[name="langID"]').selectOption(language)
    await page.locator(`html[lang="${language}"]`).waitFor()
  }
  await submitSignIn(page, email, company)
  await page.locator('#menu_contractListPage[aria-current]').waitFor()
  return page
}

/** Goes by the menu to the page of this name, such as "graphicalPartSelectionPage". */
export async function goToPage(page: Page, name: string): Promise<void> {
  const entry = page.locator(`#menu_${name}`)
  if (await entry.getAttribute('aria-current')) return
  if (!(await entry.isVisible())) await page.locator('#menu_administration').click()
  await entry.click()
  await page.locator(`#menu_${name}[aria-current]`).waitFor({ state: 'attached' })
}

/** From the list: opens the first contract whose row holds the text, such as a case number, and goes to one of its pages. */
export async function openContract(page: Page, text: string, pageName = 'graphicalPartSelectionPage'): Promise<void> {
  await page.getByRole('row').filter({ hasText: text }).first().getByRole('button').first().click()
  await page.locator('#ulMainMenu [aria-current]').waitFor()
  await goToPage(page, pageName)
}

/** The same in the older pages. */
export async function openInOlderPages(page: Page, text: string, pageName: string): Promise<void> {
  await page.getByRole('row').filter({ hasText: text }).first().getByRole('button').nth(1).click()
  await page.locator('.otherWays button').click()
  await page.locator('#ulMainMenu [aria-current]').waitFor()
  await goToPage(page, pageName)
}

/** Signs in and opens a contract in the older part selection. */
export async function openOlderPartSelection(system: RunningServer, contract: string): Promise<Page> {
  const page = await signInOnWeb(system)
  await openInOlderPages(page, contract, 'graphicalPartSelectionPage')
  return page
}

/** The first amount in a text, with two decimals in the notation of any country. */
export const amountIn = (shown: string): number => Number(/\d[^A-Z]*/.exec(shown)![0].replaceAll(/\D/g, '')) / 100

/** Clicks with Shift on a part of the drawing, which opens its extended selection. */
export const openPart = (page: Page, name: string): Promise<void> =>
  page
    .locator(`#zidAdMainSvg [data-trans="${name}"]`)
    .first()
    .click({ modifiers: ['Shift'] })

/** A line of the part selection's main menu, below its heading. */
export async function chooseInMenu(page: Page | FrameLocator, heading: string, entry: string): Promise<void> {
  await page.locator('#btnZidadMainMenu, #btnZidadTitleMainMenu').click()
  const line = page.getByRole('menuitem', { name: heading, exact: true }).first()
  if ((await line.getAttribute('aria-expanded')) === 'false') await line.click()
  await page.getByRole('menuitem', { name: entry }).click()
}
