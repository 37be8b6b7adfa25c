/*
 * Runs the app on a phone-sized device that it takes for its Android shell. After the sign-in it
 * compares the two stores handed out by `putIntoAndroidShell`: the token must be among the secrets
 * and inside no preference. Then it opens the camera, which never answers, loads another page as a
 * restart would, and follows the link back to the case until the server holds one file more.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { testPhoto } from '../www/app/media/testing/testPhoto.ts'
import { putIntoAndroidShell } from './androidShell.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('in its shell the app keeps the session secret, and the photo during which Android has ended it', async () => {
  const device = await openDevice(phone)
  const shell = await putIntoAndroidShell(device, '7.8.9')
  const body = Buffer.from(await (await testPhoto()).arrayBuffer())
  // The camera hands over only a path; the app fetches the picture itself from this address.
  await device.route('**/_capacitor_file_/cache/a.jpg', (route) => route.fulfill({ contentType: 'image/jpeg', body }))
  const page = await device.newPage()
  await signIn(page, system.address, 'anna@example.org')
  const [token] = [...shell.secrets].flatMap(([key, value]) =>
    key.endsWith('token') ? (JSON.parse(value) as string) : [],
  )
  expect(token).toMatch(/^[\w-]{20,}$/)
  expect([...shell.preferences.values()].filter((value) => value.includes(token!))).toEqual([])

  const caseId = sampleCaseId(1)
  const stored = () => system.world.store.collection<CaseRecord>('case').get(caseId)!.media.files.length
  const before = stored()
  const photos = `${system.address}/inner/case/edit-media-data/${caseId}`
  await page.goto(photos)
  await page.getByRole('button', { name: 'Take photo', exact: true }).click()
  await expect.poll(shell.isCameraOpen).toBe(true)

  // A full page load drops all script state, so the photo can reach the app only as a restored
  // result.
  await page.goto(`${system.address}/inner/information`)
  await page.getByText('7.8.9').waitFor()
  await page.getByRole('link', { name: 'Go to the photo' }).click()
  await page.waitForURL(photos)
  await page.getByRole('button', { name: 'Try again' }).click()
  await expect.poll(stored).toBe(before + 1)
})
