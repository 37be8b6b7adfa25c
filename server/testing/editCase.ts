import { followResults } from '../results/follow.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'

/** As somebody does in the app: whatever depends on his entry follows it. */
export const editCase = (store: Store, id: string, change: (record: CaseRecord) => unknown): CaseRecord | undefined =>
  store.collection<CaseRecord>('case').update(id, (record) => {
    const before = structuredClone(record)
    change(record)
    followResults(store, record, before)
  })
