import { submitSignIn } from '../webSupport.ts'
import { note } from './figures.ts'
import { newDevice, scriptSent } from './timing.ts'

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
  await page.goto(`${address}/web/`, { waitUntil: 'commit' })
  note('webPage', await page.evaluate(() => window.painted('#contracts')))
  await page.waitForLoadState('networkidle')
  note('webScript', await scriptSent(page))
  await device.close()
}
