import { chromium, type Browser, type BrowserContext, type Page } from 'playwright'
import { startServer, type RunningServer } from '../server/app.ts'

export const tablet = { width: 1180, height: 820 }
export const phone = { width: 390, height: 844 }

let browser: Browser | undefined

/** A device of its own: nothing is stored on it yet. */
export async function openDevice(size = tablet): Promise<BrowserContext> {
  browser ??= await chromium.launch({
    executablePath: process.env.CHROMIUM_PATH ?? '/usr/bin/chromium',
    args: ['--no-sandbox'],
  })
  return browser.newContext({ viewport: size, hasTouch: true, locale: 'en-GB', serviceWorkers: 'block' })
}

export async function closeBrowser(): Promise<void> {
  await browser?.close()
  browser = undefined
}

export const startSystem = (): Promise<RunningServer> => startServer()

/** Signs in on the sign-in page without setting a PIN, and waits for the dashboard. */
export async function signIn(page: Page, address: string, email: string, password = 'test'): Promise<void> {
  await page.goto(address)
  await page.getByLabel('E-mail').fill(email)
  await page.getByLabel('Password').fill(password)
  await page.getByRole('button', { name: 'Sign in' }).click()
  await page.getByRole('button', { name: 'Continue' }).click()
  await page.waitForURL('**/inner/dashboard')
}
