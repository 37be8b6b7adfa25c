/** The app in a browser that has no connection: its files come from the service worker. */
import { cp, mkdtemp, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright'
import { afterAll, expect, onTestFinished, test } from 'vitest'
import { writeServiceWorker } from '../scripts/serviceWorker.ts'
import { built, startServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { putOnDevice } from './storedCases.ts'
import { closeBrowser, openDevice, signIn, startSystem, tablet } from './support.ts'

// Only the browser is shared. Each test starts a server of its own and ends it through
// onTestFinished.
afterAll(closeBrowser)

async function newPage(): Promise<Page> {
  // Service workers are allowed on this device, since without one there would be nothing here to
  // test.
  const device = await openDevice(tablet, 'allow')
  // Before its server ends, which would wait for the open page.
  onTestFinished(() => device.close())
  return device.newPage()
}

/** A server whose built files a test may change. */
async function startOnCopy() {
  // The cleanups run in reverse order of registration: a page opened after this call is closed
  // first, then the server, and the folder goes last. With force, removal also succeeds when a
  // test has already deleted the folder.
  const folder = await mkdtemp(join(tmpdir(), 'built-app-'))
  onTestFinished(() => rm(folder, { recursive: true, force: true }))
  // The compressed twins are left out, because a test that changes or renames a file would leave
  // them as they were, and the server could go on delivering the old contents.
  await cp(built, folder, { recursive: true, filter: (path) => !/\.(br|gz)$/.test(path) })
  const system = await startServer({ built: folder })
  onTestFinished(() => system.close())
  return { system, folder }
}

/**
 * A controller exists only once the worker has taken charge of this page, and from then on it can
 * answer its requests. The long limit leaves time for storing all files.
 */
const untilKept = (page: Page) =>
  page.waitForFunction(() => navigator.serviceWorker.controller, undefined, { timeout: 90_000 })
const cacheNames = (page: Page) => page.evaluate(() => caches.keys())

test('without a connection the app reloads and opens pages that were never visited', async () => {
  const { system, folder } = await startOnCopy()
  const record = system.world.store.collection<CaseRecord>('case').get(sampleCaseId(1))!
  const page = await newPage()
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  await signIn(page, system.address, 'anna@example.org')
  await putOnDevice(page, [record])
  await untilKept(page)
  await page.context().setOffline(true)
  // The offline switch need not reach a worker, so the server has none of the files any more either.
  await rm(folder, { recursive: true })
  // The browser's own cache has the files too, but promises nothing.
  await (await page.context().newCDPSession(page)).send('Network.clearBrowserCache')

  await page.reload()
  await page.getByRole('heading', { name: 'Dashboard' }).waitFor()
  await page.goto(`${system.address}/inner/case/view/${record.id}`)
  await tap('Pages of this case')
  await page.locator('ion-action-sheet').getByRole('button', { name: 'Vehicle', exact: true }).click()
  await page.getByLabel('Power', { exact: true }).filter({ visible: true }).waitFor()
  // Runs the fetch inside the page, where the worker can answer it. A request that fails
  // altogether counts as false, just like an error status.
  const reaches = (path: string) =>
    page.evaluate(
      (path) =>
        fetch(path).then(
          ({ ok }) => ok,
          () => false,
        ),
      path,
    )
  // The first is a built file that was never opened, which the worker has kept. The second must
  // fail: answers of the API are not kept, and the case shown above came from the device's own
  // storage.
  expect([await reaches('/vorAzUveMobile.html'), await reaches(`/api/cases/${record.id}`)]).toEqual([true, false])
})

test('a case counts as taken along only when the app itself is kept', async () => {
  const { system, folder } = await startOnCopy()
  // The name is looked up by its beginning, because the rest of it is produced by the build.
  // Taking away this single file before sign-in is enough to make the storing of the app fail.
  const name = (await readdir(join(folder, 'assets'))).find((one) => one.startsWith('SettingsPage'))!
  const file = join(folder, 'assets', name)
  await rename(file, `${file}.away`)
  const page = await newPage()
  await signIn(page, system.address, 'anna@example.org')
  const row = page.locator('.case-list__row', { hasText: 'HH-4102' })
  await row.getByRole('button', { name: 'Take along for offline work' }).click()
  await page.getByText('The app could not be stored').waitFor()

  await rename(`${file}.away`, file)
  await page.getByRole('button', { name: 'Try again' }).click()
  // This question comes only after the app has been stored completely, hence the long limit. The
  // button in the row shows afterwards that the case now counts as taken along.
  await page.getByRole('button', { name: 'Not now' }).click({ timeout: 90_000 })
  await row.getByRole('button', { name: 'Send back to the server' }).waitFor()
  // Looks in all caches for the file that had been missing. Without ignoreVary, a stored answer
  // could be passed over because of differing request headers. If nothing is found, the result is
  // undefined and the check fails.
  expect(
    await page.evaluate(async (path) => (await caches.match(path, { ignoreVary: true }))?.ok, `/assets/${name}`),
  ).toBe(true)
})

test('nothing is kept for a user who may not work offline', async () => {
  const system = await startSystem()
  onTestFinished(() => system.close())
  const page = await newPage()
  await signIn(page, system.address, 'ben@example.org')
  // The list must be on the screen before registrations are counted. On a page that is still
  // starting, zero would prove nothing.
  await page.getByText('HH-4102').first().waitFor()
  expect(await page.evaluate(async () => (await navigator.serviceWorker.getRegistrations()).length)).toBe(0)
})

test('one reload brings a new version, and the old files stay until no page uses them', async () => {
  const { system, folder } = await startOnCopy()
  const page = await newPage()
  await signIn(page, system.address, 'anna@example.org')
  await untilKept(page)
  const [old] = await cacheNames(page)

  const startPage = join(folder, 'index.html')
  // A change to the start page alone stands for a new version. The worker has to be written again
  // after it, as a browser installs a new worker only when its script differs.
  await writeFile(startPage, (await readFile(startPage, 'utf8')).replace('<body', '<body data-version="new"'))
  await writeServiceWorker(folder)
  await page.reload()
  // Asks the browser to look for a new worker now instead of at a time of its own choosing. The
  // void keeps the result from being handed out of the page.
  await page.evaluate(async () => void (await (await navigator.serviceWorker.ready).update()))
  const isWaiting = () => page.evaluate(async () => (await navigator.serviceWorker.ready).waiting !== null)
  await expect.poll(isWaiting, { timeout: 90_000 }).toBe(true)
  // The new start page is already shown while the new worker is still waiting, so one reload is
  // enough to see the new version.
  expect(await page.locator('body').getAttribute('data-version')).toBe('new')
  const names = await cacheNames(page)
  // Both caches exist side by side, the old one first, because the open page may still need files
  // from it.
  expect(names).toEqual([old, expect.any(String)])

  // Opened before the old page closes, and still blank, so it does not count as a user of the old
  // files.
  const next = await page.context().newPage()
  await page.close()
  await expect
    .poll(async () => {
      // Leaving for a blank page frees the old worker of its last page, so that the waiting one
      // can take over. The caches can be read only from the app's own address, hence the visit to
      // a small picture there. The round is repeated until the old cache is gone.
      await next.goto('about:blank')
      await next.goto(`${system.address}/img/app-icon.svg`)
      return cacheNames(next)
    })
    .toEqual([names[1]])
})
