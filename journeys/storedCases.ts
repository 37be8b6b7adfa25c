/** Puts cases straight into a browser's store, for what is about the work on them and not about their transfer. */
import type { Page } from 'playwright'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { caseEndpoints, casePages } from '../server/samples/workflow.ts'

/** The signed-in user has them after the next load of the page. `minions` are stored with each, by type. */
export async function putOnDevice(
  page: Page,
  records: CaseRecord[],
  minions: Record<string, unknown> = {},
): Promise<void> {
  const files = records.flatMap((record) => {
    const client = { id: record.client_id }
    const stored = { ...record, pages: casePages(client), endpoints: caseEndpoints(client), mediaFiles: { PHOTO: [] } }
    const answers = Object.entries(minions).map(([type, data]) => ({ caseId: record.id, type, data }))
    return [
      { name: `cases.${record.id}.json`, content: JSON.stringify(stored) },
      { name: `cases-minions.${record.id}.json`, content: JSON.stringify(answers) },
    ]
  })
  await page.evaluate(async (files) => {
    const resultOf = <Result>(request: IDBRequest<Result>) =>
      new Promise<Result>((resolve) => request.addEventListener('success', () => resolve(request.result)))
    const transaction = (await resultOf(indexedDB.open('Disc'))).transaction('FileStorage', 'readwrite')
    const store = transaction.objectStore('FileStorage')
    const folder = (await resultOf(store.getAllKeys())).map(String).find((path) => /^\/DATA\/offline_[^/]+$/.test(path))
    for (const { name, content } of files) store.put({ path: `${folder}/${name}`, folder, type: 'file', content })
    await new Promise((resolve) => transaction.addEventListener('complete', resolve))
  }, files)
}

/** The text of the first file of this name on the device. */
export const storedFile = (page: Page, name: string): Promise<string> =>
  page.evaluate(async (name) => {
    const resultOf = <Result>(request: IDBRequest<Result>) =>
      new Promise<Result>((resolve) => request.addEventListener('success', () => resolve(request.result)))
    const store = (await resultOf(indexedDB.open('Disc'))).transaction('FileStorage').objectStore('FileStorage')
    const files = (await resultOf(store.getAll())) as { path: string; content?: string }[]
    return files.find(({ path }) => path.endsWith(`/${name}`))?.content ?? ''
  }, name)
