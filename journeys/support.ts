import { once } from 'node:events'
import { rm } from 'node:fs/promises'
import { createServer as createHttpServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import {
  chromium,
  type Browser,
  type BrowserContext,
  type Frame,
  type JSHandle,
  type Locator,
  type Page,
} from 'playwright'
import { createServer } from 'vite'
import { installedChromium } from '../scripts/setup.mjs'
import { startServer, type RunningServer, type ServerOptions } from '../server/app.ts'

export const tablet = { width: 1180, height: 820 }
export const phone = { width: 390, height: 844 }

let browser: Browser | undefined

/** What was thrown in a page and caught by nobody. It fails the journey; one that expects an error takes it out of here. */
export const uncaughtErrors: string[] = []

/** Two taps that follow faster than this are a double tap, whose second half the app ignores when the first has opened something. */
const betweenTaps = 400

const lastTaps = new WeakMap<Page, number>()

/** A finger needs a moment to get to the next button. */
async function afterAMoment(page: Page, tap: () => Promise<void>): Promise<void> {
  const wait = (lastTaps.get(page) ?? 0) + betweenTaps - Date.now()
  if (wait > 0) await page.waitForTimeout(wait)
  await tap()
  lastTaps.set(page, Date.now())
}

/** Taps on an element and on a place as a finger does. */
function tapLikeAFinger(page: Page): void {
  const { touchscreen } = page
  const touch = touchscreen.tap.bind(touchscreen)
  touchscreen.tap = (x, y) => afterAMoment(page, () => touch(x, y))

  const locators = Object.getPrototypeOf(page.locator('html')) as Locator & { isLikeAFinger?: true }
  if (locators.isLikeAFinger) return
  const { tap } = locators
  locators.isLikeAFinger = true
  locators.tap = function (this: Locator, options) {
    return afterAMoment(this.page(), () => tap.call(this, options))
  }
}

/** A device of its own: nothing is stored on it yet. */
export async function openDevice(size = tablet, serviceWorkers: 'allow' | 'block' = 'block'): Promise<BrowserContext> {
  browser ??= await chromium.launch({
    executablePath: installedChromium(),
    headless: !process.env.HEADED,
    args: ['--no-sandbox'],
  })
  const device = await browser.newContext({ viewport: size, hasTouch: true, locale: 'en-GB', serviceWorkers })
  // On a busy machine the sources alone can take half a minute to arrive.
  device.setDefaultTimeout(60_000)
  device.on('page', tapLikeAFinger)
  device.on('weberror', (failure) => uncaughtErrors.push(failure.error().stack || String(failure.error())))
  return device
}

export async function closeBrowser(): Promise<void> {
  await browser?.close()
  browser = undefined
}

/** Stores a picture of each open page in the folder, and gives the page's address beside it. */
export async function pictureOpenPages(folder: string): Promise<string[]> {
  await rm(folder, { recursive: true, force: true })
  const pages = browser?.contexts().flatMap((device) => device.pages()) ?? []
  return Promise.all(
    pages.map(async (page, index) => {
      const path = join(folder, `${index + 1}.png`)
      const problem = await page.screenshot({ path, timeout: 10_000 }).then(
        () => '',
        (error: unknown) => ` (no picture: ${String(error)})`,
      )
      return `${path}  ${page.url()}${problem}`
    }),
  )
}

/** With `LATENESS=300` the answers come late and in any order, which shows where a journey or the app doesn't wait for them. */
export async function startSystem(options?: ServerOptions): Promise<RunningServer> {
  const system = await startServer({ notesRequests: true, ...options })
  system.control.lateness = Number(process.env.LATENESS ?? 0)
  return system
}

const file = (name: string) => fileURLToPath(new URL(name, import.meta.url))

/** Serves the sources in place of the built app: only they can be called from a test. */
export async function startSystemOnSources(): Promise<RunningServer> {
  // Vite's script in the page throws when nobody answers its socket.
  const sockets = createHttpServer().listen(0, '127.0.0.1')
  await once(sockets, 'listening')
  const ws = { server: sockets, clientPort: (sockets.address() as AddressInfo).port }
  const pages = await createServer({
    configFile: file('../vite.config.ts'),
    cacheDir: `${process.env.VITE_CACHE ?? file('../.cache/vite')}-journey-${process.env.VITEST_POOL_ID ?? 0}`,
    server: { middlewareMode: true, hmr: false, watch: null, ws },
    appType: 'spa',
  })
  const system = await startSystem({ pages: pages.middlewares })
  return {
    ...system,
    async close() {
      await system.close()
      await pages.close()
      sockets.close()
    },
  }
}

/** Gives the exports of a source file as the page has them. As a text, since the test runner would change the import. */
export const loadSource = <Exports>(page: Page | Frame, path: string): Promise<JSHandle<Exports>> =>
  page.evaluateHandle<Exports>(`import('${path}')`)

/** Signs in on the sign-in page without setting a PIN, and waits for the dashboard. */
export async function signIn(page: Page, address: string, email: string, password = 'test'): Promise<void> {
  await page.goto(address)
  await page.getByLabel('E-mail').fill(email)
  await page.getByLabel('Password').fill(password)
  await page.getByRole('button', { name: 'Sign in' }).click()
  await page.getByRole('button', { name: 'Continue' }).click()
  await page.waitForURL('**/inner/dashboard')
}

/** Signs Anna in on the sign-in page that is open, and sets a PIN for work without a connection. */
export async function signInWithPin(page: Page, pin: string): Promise<void> {
  await page.getByLabel('E-mail').fill('anna@example.org')
  await page.getByLabel('Password').fill('test')
  await page.getByRole('button', { name: 'Sign in' }).click()
  await page.getByLabel('New PIN').fill(pin)
  await page.getByLabel('Repeat the PIN').fill(pin)
  await page.getByRole('button', { name: 'Continue' }).click()
}

/** Signs in and goes from the dashboard to the first calculation of a case. */
export async function openCalculation(
  page: Page,
  address: string,
  caseNumber: string,
  email = 'anna@example.org',
): Promise<void> {
  await signIn(page, address, email)
  await page.getByText(caseNumber).first().tap()
  await page.locator('main').getByRole('button', { name: 'Calculation 1' }).first().tap()
}
