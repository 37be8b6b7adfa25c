/*
 * Times how long an edit without the server takes to reach IndexedDB while 20 cases are on the
 * device. It edits one field of the first case three times, and before each blur it sets a watcher
 * in the page that catches the next write.
 */
import { randomUUID } from 'node:crypto'
import { sampleCaseId } from '../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../server/samples/caseRecord.ts'
import type { Store } from '../../server/store.ts'
import { putOnDevice } from '../storedCases.ts'
import { signIn } from '../support.ts'
import { note } from './figures.ts'
import { newDevice } from './timing.ts'

/** From leaving a field until the browser's database has committed the case. */
export async function measureOfflineEdit(address: string, store: Store): Promise<void> {
  const sample = store.collection<CaseRecord>('case').get(sampleCaseId(1))!
  // Each copy gets its own id, or they would overwrite one another and leave a single case.
  const records = Array.from({ length: 20 }, () => ({ ...sample, id: randomUUID() }))
  const device = await newDevice()
  const page = await device.newPage()
  await signIn(page, address, 'anna@example.org')
  await putOnDevice(page, records)
  await page.goto(`${address}/inner/case/edit-admin-data/${records[0]!.id}`)
  const field = page.getByLabel('Claim number')
  for (const text of ['1', '2', '3']) {
    await field.fill(text)
    // The promise is wrapped in an object, since evaluateHandle would wait for a bare one, and the
    // blur that settles it comes only afterwards.
    const stored = await page.evaluateHandle(() => ({
      time: new Promise<number>((resolve) => {
        let left = 0
        addEventListener('blur', ({ timeStamp }) => (left = timeStamp), { capture: true, once: true })
        const { put } = IDBObjectStore.prototype
        // Puts the original back at the first call, so just one write is watched and the next
        // round wraps a clean method.
        IDBObjectStore.prototype.put = function (...values) {
          IDBObjectStore.prototype.put = put
          // The complete event follows the commit, while the success of the put alone would come
          // earlier.
          this.transaction.addEventListener('complete', () => resolve(performance.now() - left))
          return put.apply(this, values)
        }
      }),
    }))
    await field.blur()
    note('offlineEdit', await stored.evaluate(({ time }) => time))
  }
  await device.close()
}
