/** Takes the pictures of the README from the built app: `npm run build && npx node journeys/pictures.ts`. */
import { fileURLToPath } from 'node:url'
import type { Page } from 'playwright'
import { closeBrowser, openDevice, phone, signIn, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

/** Milliseconds for photos to arrive and for things to slide into place. */
const settling = 1500

/**
 * The wait is a fixed time, and the picture is taken even if something is still moving afterwards.
 * The target path is resolved against this module and not against the working directory, so the
 * command may be started from anywhere.
 */
async function takePicture(page: Page, name: string): Promise<void> {
  await page.waitForTimeout(settling)
  await page.screenshot({ path: fileURLToPath(new URL(`../pictures/${name}.png`, import.meta.url)) })
}

const system = await startSystem()

/**
 * Returns only when the button of the calculation stands in the main area, so a caller may take a
 * picture or tap at once. Each call signs in on a device of its own, so the tablet and the phone
 * share no page state.
 */
async function openCase(size?: typeof phone): Promise<Page> {
  const page = await (await openDevice(size)).newPage()
  await signIn(page, system.address, 'anna@example.org')
  await page.getByText('HH-4102').first().tap()
  await page.locator('main').getByRole('button', { name: 'Calculation 1' }).first().waitFor()
  return page
}

// A step that fails still ends the browser and the server, in this order.
try {
  const web = await signInOnWeb(system)
  await openContract(web, 'WEB-108')
  await web.getByRole('button', { name: 'Front door', exact: true }).click()
  await takePicture(web, 'web')

  const onTablet = await openCase()
  await takePicture(onTablet, 'case')
  await onTablet.goBack()

  const onPhone = await openCase(phone)
  await onPhone.locator('main').getByRole('button', { name: 'Calculation 1' }).first().tap()
  await onPhone.getByRole('button', { name: 'Mark damage on the car' }).tap()
  await onPhone.frameLocator('#zidadIframe').locator('#zidAdZoneGraphics svg').waitFor()
  await takePicture(onPhone, 'damage')
} finally {
  await closeBrowser()
  await system.close()
}
