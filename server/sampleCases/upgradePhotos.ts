import type { Store } from '../store.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'

/** Earlier versions listed the sample photos as drawings, which the app does not take for photos. */
export function upgradePhotos(store: Store, samples: { id: string }[]): void {
  const cases = store.collection<CaseRecord>('case')
  const ids = new Set(samples.map(({ id }) => id))
  for (const record of cases.all()) {
    const drawings = record.media.files.filter(({ id, type }) => ids.has(id) && type === 'image/svg+xml')
    for (const file of drawings)
      Object.assign(file, { filename: file.filename.replace(/svg$/, 'jpg'), type: 'image/jpeg' })
    if (drawings.length > 0) cases.set(record.id, record)
  }
}
