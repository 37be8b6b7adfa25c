/**
 * Takes pictures of pages on a tablet and a phone, to look at what a user sees:
 * `npx node journeys/look.ts FOLDER /inner/dashboard /inner/information ...`; USER_EMAIL names who signs in, "none" for nobody.
 */
import { closeBrowser, openDevice, phone, signIn, startSystem, tablet } from './support.ts'

const [folder = '.', ...paths] = process.argv.slice(2)
const email = process.env.USER_EMAIL ?? 'anna@example.org'
const system = await startSystem()
try {
  for (const [name, size] of Object.entries({ tablet, phone })) {
    const device = await openDevice(size)
    const page = await device.newPage()
    page.on('pageerror', (error) => console.error(`${name}: ${error.stack}`))
    page.on(
      'console',
      (entry) => ['error', 'warning'].includes(entry.type()) && console.error(`${name}: ${entry.text()}`),
    )
    if (email !== 'none') await signIn(page, system.address, email)
    for (const path of paths) {
      await page.goto(system.address + path)
      await page.waitForTimeout(1200)
      const file = `${folder}/${name}${path.replaceAll(/[^\w-]+/g, '_')}.png`
      await page.screenshot({ path: file })
      console.log(file)
    }
    await device.close()
  }
} finally {
  await closeBrowser()
  await system.close()
}
