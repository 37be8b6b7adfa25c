/** The first visit on a poor mobile connection with a slow device: nothing is stored, everything has to come. */
import type { Page } from 'playwright'
import type { RunningServer } from '../../server/app.ts'
import { changeContract } from '../../server/offlineService/contracts.ts'
import { signIn } from '../support.ts'
import { note } from './figures.ts'
import { newDevice } from './timing.ts'

const bytesPerSecond = 1_600_000 / 8

async function slowDown(page: Page): Promise<void> {
  const browser = await page.context().newCDPSession(page)
  await browser.send('Network.enable')
  await browser.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: bytesPerSecond,
    uploadThroughput: bytesPerSecond,
  })
  await browser.send('Emulation.setCPUThrottlingRate', { rate: 4 })
}

export async function measureSlowStart(address: string): Promise<void> {
  const device = await newDevice()
  const page = await device.newPage()
  await slowDown(page)
  await page.goto(address, { waitUntil: 'commit' })
  note('slowForm', await page.evaluate(() => window.painted('input[type=password]')))
  note('slowStart', await page.evaluate(() => window.painted('#app input[type=password]')))
  note('slowLogo', await page.evaluate(() => performance.getEntriesByName('first-contentful-paint')[0]!.startTime))
  await device.close()
}

export async function measureSlowPartSelection({ address, world }: RunningServer): Promise<void> {
  changeContract(world.store, 700070, (contract) => void (contract.positions = []))
  const device = await newDevice()
  const page = await device.newPage()
  await signIn(page, address, 'anna@example.org')
  // From here on, so that what the pages of the case fetch ahead has to come over the slow line too.
  await slowDown(page)
  await page.getByRole('button', { name: 'HH-4090' }).tap()
  await page.getByRole('button', { name: 'Calculation 1' }).first().tap()
  const opened = await page.evaluateHandle(() => ({
    time: new Promise<number>((resolve) => {
      // Seen from outside, the slowed page would be searched again and again, and found up to half a second late.
      async function waitForZones({ timeStamp }: Event): Promise<void> {
        const frame = () => document.querySelector<HTMLIFrameElement>('#zidadIframe')
        while (!frame()?.checkVisibility()) await new Promise(requestAnimationFrame)
        await frame()!.contentWindow!.painted('#zidAdZoneGraphics svg')
        resolve(performance.now() - timeStamp)
      }
      addEventListener('pointerup', waitForZones, { capture: true, once: true })
    }),
  }))
  // The user reads the page first, and meanwhile the scripts come.
  const hasStarted = () =>
    Boolean(document.querySelector<HTMLIFrameElement>('#zidadIframe')?.contentWindow?.startMobileController)
  await page.waitForFunction(hasStarted)
  await page.getByRole('button', { name: 'Mark damage on the car' }).tap()
  note('slowOpen', await opened.evaluate(({ time }) => time))
  const parts = page.frame({ url: /vorAzUveMobile/ })!
  const drawn = await parts.evaluateHandle(() => ({
    time: new Promise<number>((resolve) => {
      const waitForDrawing = async ({ timeStamp }: Event): Promise<void> =>
        resolve((await window.painted('#zidAdMainSvg svg')) - timeStamp)
      addEventListener('pointerup', waitForDrawing, { capture: true, once: true })
    }),
  }))
  await parts.getByRole('button', { name: 'Front door', exact: true }).tap()
  note('slowGroup', await drawn.evaluate(({ time }) => time))
  await device.close()
}
