/*
 * Times the switch between the vehicle tab and the photos tab of one sample case that holds many
 * photos. createManyPhotos fills that case in the store, and measureCaseTabs then opens the same
 * case in a browser and switches back and forth. Each switch runs through timeToPage, and the
 * results go to note.
 */
import type { Page } from 'playwright'
import { addFile } from '../../server/media/caseFiles.ts'
import { sampleCaseId } from '../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../server/samples/caseRecord.ts'
import type { Store } from '../../server/store.ts'
import { signIn } from '../support.ts'
import { note } from './figures.ts'
import { newDevice, reaction } from './timing.ts'

const caseId = sampleCaseId(3)

export function createManyPhotos(store: Store): void {
  const cases = store.collection<CaseRecord>('case')
  const record = cases.get(caseId)!
  // Read before the loop adds files, so that only the original photos are repeated. With 3 of
  // them, count 3 takes samples[0] again and names the copy photo-4.jpg. The case needs at least
  // one file to copy from.
  const samples = record.media.files.map(({ id }) => store.getFile(id)!)
  for (const file of record.media.files) file.assessment = true
  for (let count = samples.length; count < 200; count++) {
    const { type, bytes } = samples[count % samples.length]!
    store.setFile(addFile(record, `photo-${count + 1}.jpg`, { assessment: true }).id, type, bytes)
  }
  cases.set(caseId, record)
}

async function timeToPage(page: Page, name: string, selector: string): Promise<number> {
  await page.getByRole('button', { name: 'Pages of this case' }).tap()
  const entry = page.locator('ion-action-sheet').getByRole('button', { name, exact: true })
  await entry.waitFor()
  const time = await reaction(page, () => entry.tap(), selector)
  // The next call looks for an action sheet again and must not find this one while it is still
  // closing.
  await page.locator('ion-action-sheet').waitFor({ state: 'detached' })
  return time
}

/** Goes back and forth between the vehicle and the photos. The first time the pages load their code, as for a user. */
export async function measureCaseTabs(address: string): Promise<void> {
  const device = await newDevice()
  const page = await device.newPage()
  await signIn(page, address, 'anna@example.org')
  await page.goto(`${address}/inner/case/view/${caseId}`)
  await page.locator('.case-facts').first().waitFor()
  for (let time = 0; time < 3; time++) {
    note('vehicle', await timeToPage(page, 'Vehicle', '.vehicle-slide'))
    note('media', await timeToPage(page, 'Photos and files', '.photo-tile'))
    await page.waitForFunction(() => document.querySelector('.photo-tile')?.ariaBusy === 'false')
    const asked = await page.evaluate(
      () =>
        new Set(performance.getEntriesByType('resource').flatMap(({ name }) => (name.includes('&rand=') ? name : [])))
          .size,
    )
    // Resource entries pile up as long as the document lives, so the last round covers all three.
    // The Set counts an address once, however often it was fetched.
    if (time === 2) note('thumbnails', asked)
  }
  await device.close()
}
