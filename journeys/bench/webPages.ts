/*
 * Measures how soon two pages show their content and how much script they send, and hands each
 * figure to note under its own name. Both functions work with a pair of devices: the first signs
 * in and is closed, and its cookies pass to the second, which then opens the page. So the sign-in
 * costs nothing in the figures, while loading the files does count.
 */
import type { RunningServer } from '../../server/app.ts'
import { openContract, signInOnWeb, submitSignIn } from '../webSupport.ts'
import { note } from './figures.ts'
import { newDevice, reaction, scriptSent } from './timing.ts'

/** On a device that has the sign-in's cookie, and none of the files yet. */
export async function measureWebPage(address: string): Promise<void> {
  const [signingIn, device] = [await newDevice(), await newDevice()]
  const form = await signingIn.newPage()
  await form.goto(`${address}/web/`)
  await submitSignIn(form, 'anna@example.org')
  await form.locator('#contracts').waitFor()
  await device.addCookies(await signingIn.cookies())
  await signingIn.close()

  const page = await device.newPage()
  // The visit returns as soon as the answer begins, so the wait for the first paint already runs
  // while the page is loading.
  await page.goto(`${address}/web/`, { waitUntil: 'commit' })
  note('webPage', await page.evaluate(() => window.painted('#contracts')))
  await page.waitForLoadState('networkidle')
  note('webScript', await scriptSent(page))
  await device.close()
}

/** The same for the largest page. Nothing is saved, so every run finds the same rates. */
export async function measureCostRates(system: RunningServer): Promise<void> {
  const [signingIn, device] = [await newDevice(), await newDevice()]
  const first = await signInOnWeb(system, { device: signingIn })
  await openContract(first, 'WEB-107', 'activityRelatedDataPage')
  const address = first.url()
  await device.addCookies(await signingIn.cookies())
  await signingIn.close()

  const page = await device.newPage()
  await page.goto(address, { waitUntil: 'commit' })
  // Finds the rows of the last chapter that is unfolded: with chapters A and B open and C closed,
  // those of B.
  const lastOpen = '#chapters > :nth-last-child(1 of :has(.chapterToggle[aria-expanded="true"])) .rateRow'
  note('ratesPage', await page.evaluate((row) => window.painted(row), lastOpen))
  await page.waitForLoadState('networkidle')
  note('ratesScript', await scriptSent(page))
  const tab = page.getByRole('tab', { name: 'AZT' })
  note('ratesTab', await reaction(page, () => tab.click(), '#aztLacquerFactor .rateRow'))
  await device.close()
}
