/*
 * Times how the app's pages come up and react, and hands each figure to `note` under its name.
 * Each function works on a device of its own and closes it at the end.
 */
import { signIn } from '../support.ts'
import { note } from './figures.ts'
import { newDevice, reaction, scriptSent } from './timing.ts'

export async function measureStart(address: string): Promise<void> {
  const device = await newDevice()
  const page = await device.newPage()
  await page.goto(address, { waitUntil: 'commit' })
  note('start', await page.evaluate(() => window.painted('#app input[type=password]')))
  // Scripts may still be loading after the first paint, so the network must fall quiet before they
  // are counted.
  await page.waitForLoadState('networkidle')
  note('script', await scriptSent(page))
  await device.close()
}

/** Goes from the case list to a case and back, changing a field there. The first time the pages load their code, as for a user. */
export async function measurePages(address: string): Promise<void> {
  const device = await newDevice()
  const page = await device.newPage()
  await signIn(page, address, 'anna@example.org')
  const row = page.getByRole('button', { name: 'HH-4101' })
  const openCase = async () => {
    await row.waitFor()
    note('case', await reaction(page, () => row.tap(), '.case-facts'))
  }
  const openList = async () => {
    await page.getByRole('button', { name: 'Menu' }).tap()
    const entry = page.getByRole('button', { name: 'Dashboard' })
    note('list', await reaction(page, () => entry.tap(), '.case-list__cells'))
  }
  for (let time = 0; time < 3; time++) {
    await openCase()
    await openList()
  }

  await openCase()
  await page.getByRole('button', { name: 'Case information' }).tap()
  const field = page.getByLabel('Claim number')
  await field.fill('4711')
  // The promise is wrapped in an object because `evaluateHandle` would otherwise wait for it, and
  // the blur only comes with the Tab below. This way the listener is in place first, and the
  // result is awaited afterwards.
  const left = await page.evaluateHandle(() => ({
    time: new Promise<number>((resolve) =>
      addEventListener(
        'blur',
        ({ timeStamp }) =>
          new PerformanceObserver((list) => {
            const request = list.getEntries().find(({ name }) => name.includes('/api/'))
            // Both times count from the same origin in the page, so their difference is the delay
            // from leaving the field to the start of the request.
            if (request) resolve(request.startTime - timeStamp)
          }).observe({ type: 'resource' }),
        { capture: true, once: true },
      ),
    ),
  }))
  await field.press('Tab')
  note('field', await left.evaluate(({ time }) => time))
  await device.close()
}
