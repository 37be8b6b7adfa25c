/*
 * Finds the longest time for which the progress bar stands still while a case with 50 photos comes
 * onto the device and goes back. measureTransfer first replaces the files of a sample case in the
 * store, then has longestStandstill watch each direction. The way back needs the case on the
 * device, so it can't be measured first.
 */
import type { Page } from 'playwright'
import { addFile } from '../../server/media/caseFiles.ts'
import { sampleCaseId } from '../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../server/samples/caseRecord.ts'
import type { Store } from '../../server/store.ts'
import { openDevice, signIn } from '../support.ts'
import { note } from './figures.ts'
import { grainyPhoto } from './uploads.ts'

const count = 50

/** Taps the button of the case's row. Gives the longest time in which the bar of the photos stood still. */
async function longestStandstill(page: Page, name: string): Promise<number> {
  const watching = await page.evaluateHandle(() => {
    async function watch(): Promise<number> {
      const share = () => document.querySelector<HTMLProgressElement>('[aria-labelledby="transfer-media"]')?.value
      // Passes over both a missing bar and a value of 0, so the clock starts with the first
      // progress.
      while (!share()) await new Promise(requestAnimationFrame)
      let [shown, since, longest] = [share(), performance.now(), 0]
      // Ends when the bar is full or has left the page.
      while (shown !== undefined && shown < 1) {
        await new Promise(requestAnimationFrame)
        // Taken before the value is compared, so the frame that brings the change still counts: a
        // bar that moves at 0 and then at 480 ms gives 480.
        longest = Math.max(longest, performance.now() - since)
        if (share() !== shown) [shown, since] = [share(), performance.now()]
      }
      return longest
    }
    // Wrapped, so that the handle is there at once and the click can follow while the watch runs.
    return { result: watch() }
  })
  await page.locator('.case-list__row', { hasText: 'HH-4102' }).getByRole('button', { name }).click()
  const longest = await watching.evaluate(({ result }) => result)
  return longest
}

export async function measureTransfer(address: string, store: Store): Promise<void> {
  const photo = await grainyPhoto(1600, 1200)
  store.collection<CaseRecord>('case').update(sampleCaseId(1), (record) => {
    record.media.files = []
    for (let made = 0; made < count; made++) store.setFile(addFile(record, 'photo.jpg', {}).id, 'image/jpeg', photo)
  })
  const device = await openDevice()
  const page = await device.newPage()
  await signIn(page, address, 'anna@example.org')
  note('downloadPause', await longestStandstill(page, 'Take along for offline work'))
  await page.getByRole('button', { name: 'Not now' }).click()
  await page.locator('ion-modal').waitFor({ state: 'detached' })
  note('sendBackPause', await longestStandstill(page, 'Send back to the server'))
  await device.close()
}
