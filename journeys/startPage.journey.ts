import { gzipSync } from 'node:zlib'
import type { Response } from 'playwright'
import { afterAll, expect, test } from 'vitest'
import { closeBrowser, openDevice, phone, startSystem, tablet } from './support.ts'

const system = await startSystem()
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/** Every script that a new device loads until the sign-in form stands. */
async function loadStartPage(): Promise<string[]> {
  const page = await (await openDevice(tablet)).newPage()
  const scripts: Response[] = []
  page.on('response', (response) => {
    if (response.request().resourceType() === 'script') scripts.push(response)
  })
  await page.goto(system.address)
  await page.getByRole('button', { name: 'Sign in' }).waitFor()
  // Only these are read: a script that the page fetches ahead later may still be on its way when the browser is closed.
  return Promise.all(scripts.map((response) => response.text()))
}

test('the English start page holds no German text', async () => {
  const script = (await loadStartPage()).join()
  expect([script.includes('No connection'), script.includes('Keine Verbindung')]).toEqual([true, false])
})

test('the start page needs at most 350 KB of compressed script', async () => {
  const sizes = (await loadStartPage()).map((script) => gzipSync(script).length)
  expect(sizes).not.toEqual([])
  expect(sizes.reduce((sum, size) => sum + size) / 1000).toBeLessThanOrEqual(350)
})

test('a browser that lacks what the app needs is told so, in place of a sign-in that fails', async () => {
  const device = await openDevice(phone)
  await device.addInitScript(() => {
    Reflect.deleteProperty(Promise, 'withResolvers')
    Object.defineProperty(navigator, 'language', { value: 'de-AT' })
  })
  const page = await device.newPage()
  await page.goto(system.address, { waitUntil: 'networkidle' })
  await expect
    .poll(() => page.locator('body').innerText())
    .toMatch(/Browser ist zu alt.*Safari \d+\.\d.*Aktualisieren/s)
  expect(await page.getByRole('textbox').count()).toBe(0)
})
