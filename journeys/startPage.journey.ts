/*
 * Opens the start page in fresh browser contexts against one running server and checks what a
 * first visit downloads and what the user can do before the app's own script has arrived. Two
 * tests read the scripts that loadStartPage collects. The others change the browser or use
 * Playwright routes to hold back or abort script requests, so that the moment before the app is
 * ready lasts as long as a test needs. Routes and init scripts have to be in place before the page
 * is opened or reloaded, as they don't act on what has already been loaded.
 */
import { gzipSync } from 'node:zlib'
import type { Page, Response } from 'playwright'
import { afterAll, expect, test } from 'vitest'
import { closeBrowser, openDevice, phone, startSystem, tablet } from './support.ts'

const system = await startSystem()
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/** Stands in the sign-in form of the app, and not in that of the page before it. */
const ofApp = 'Forgotten your password?'

/** Every script that a new device loads until the sign-in form of the app stands. */
async function loadStartPage(): Promise<string[]> {
  const page = await (await openDevice(tablet)).newPage()
  const scripts: Response[] = []
  // The listener must be there before goto, or the first scripts would be missing from the list.
  page.on('response', (response) => {
    if (response.request().resourceType() === 'script') scripts.push(response)
  })
  await page.goto(system.address)
  await page.getByRole('button', { name: ofApp }).waitFor()
  // Only these are read: a script that the page fetches ahead later may still be on its way when the browser is closed.
  return Promise.all(scripts.map((response) => response.text()))
}

test('the English start page holds no German text', async () => {
  const script = (await loadStartPage()).join()
  // The English text has to be found as well: with an empty or wrong download, the absence of the
  // German one would prove nothing.
  expect([script.includes('No connection'), script.includes('Keine Verbindung')]).toEqual([true, false])
})

test('the start page needs at most 350 KB of compressed script', async () => {
  const sizes = (await loadStartPage()).map((script) => gzipSync(script).length)
  // Gives a clear failure when no script was caught, where reduce without a start value would
  // throw on an empty list.
  expect(sizes).not.toEqual([])
  // A KB is 1000 bytes here, so the limit is 350,000 bytes, summed over scripts that are
  // compressed one by one.
  expect(sizes.reduce((sum, size) => sum + size) / 1000).toBeLessThanOrEqual(350)
})

test('a browser that lacks what the app needs is told so, in place of a sign-in that fails', async () => {
  const device = await openDevice(phone)
  await device.addInitScript(() => {
    // Runs before the page's own scripts, so they find a browser without this function. The
    // language is overridden too, since the context is set to en-GB and the message is expected in
    // German.
    Reflect.deleteProperty(Promise, 'withResolvers')
    Object.defineProperty(navigator, 'language', { value: 'de-AT' })
  })
  const page = await device.newPage()
  await page.goto(system.address, { waitUntil: 'networkidle' })
  await expect
    .poll(() => page.locator('body').innerText())
    .toMatch(/Browser ist zu alt.*Safari \d+\.\d.*Aktualisieren/s)
  // count() doesn't wait, so it stands after the message has appeared.
  expect(await page.getByRole('textbox').count()).toBe(0)
})

/** A first visit on which the app itself comes only when it is let through. */
async function openBeforeApp(): Promise<{ page: Page; letApp: () => void }> {
  const page = await (await openDevice(phone)).newPage()
  const { promise, resolve } = Promise.withResolvers<void>()
  await page.route(/assets\/index-.*\.js/, (route) => promise.then(() => route.continue()))
  // Waiting for the load event, as goto does by default, could block here: the script held back by
  // the route may delay that event until letApp is called.
  await page.goto(system.address, { waitUntil: 'commit' })
  return { page, letApp: resolve }
}

test('on the first visit one can type while the app is still coming, and goes on in the same place', async () => {
  const { page, letApp } = await openBeforeApp()
  const password = page.getByLabel('Password')
  await page.getByLabel('E-mail').fill('anna@example.org')
  // The caret ends up between the two letters, so "es" typed later makes "test". That only works
  // if focus, text and caret survive the arrival of the app.
  await password.pressSequentially('tt')
  await page.keyboard.press('ArrowLeft')
  const place = await password.boundingBox()
  letApp()
  await page.getByRole('button', { name: ofApp }).waitFor()
  expect(await password.boundingBox()).toEqual(place)
  await page.keyboard.type('es')
  await page.keyboard.press('Enter')
  await page.getByLabel('New PIN').waitFor()
})

test('who has signed in before the app has come is signed in when it is there', async () => {
  const { page, letApp } = await openBeforeApp()
  await page.getByLabel('E-mail').fill('anna@example.org')
  await page.getByLabel('Password').fill('test')
  await page.getByRole('button', { name: 'Sign in' }).tap()
  await page.getByRole('button', { name: 'Please wait' }).waitFor()
  letApp()
  await page.getByLabel('New PIN').waitFor()
})

test('a device that has been here before shows no form until the app knows whether it needs one', async () => {
  const { page, letApp } = await openBeforeApp()
  // The first visit is let through completely. Only the reload has its app script aborted, so what
  // shows then comes from before the app.
  letApp()
  await page.getByRole('button', { name: ofApp }).waitFor()
  await page.unrouteAll()
  await page.route(/assets\/index-.*\.js/, (route) => route.abort())
  await page.reload()
  await page.getByRole('img', { name: 'Motor claims' }).waitFor()
  expect(await page.getByRole('textbox').count()).toBe(0)
})

// Either script may fail: the one of the app or the one with the English texts, which this en-GB
// device needs.
test.each(['index', 'en'])('who loses the connection while the app is coming can try again: %s', async (script) => {
  const page = await (await openDevice(phone)).newPage()
  await page.route(new RegExp(`assets/${script}-.*\\.js`), (route) => route.abort())
  await page.goto(system.address)
  const retry = page.getByRole('button', { name: 'Try again' })
  await retry.waitFor()
  // The block has to go before the tap, or the second attempt would be aborted like the first.
  await page.unrouteAll()
  await retry.tap()
  await page.getByRole('button', { name: ofApp }).waitFor()
})
