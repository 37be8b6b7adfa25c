import { followClaim } from '../offlineService/followClaim.ts'
import { followResults, workOutStored } from '../results/follow.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'

/** Kind of claim and excess, as they are entered in the app. */
export const insure = (store: Store, id: string, claim_type_id: string, excesses: object = {}): CaseRecord =>
  editCase(store, id, ({ admin_data, result }) => {
    Object.assign(admin_data, { claim_type_id })
    Object.assign(result.vehicle, excesses)
  })

/** As somebody does in the app: whatever depends on his entry follows it. */
export function editCase(store: Store, id: string, change: (record: CaseRecord) => unknown): CaseRecord {
  const cases = store.collection<CaseRecord>('case')
  const [before, record] = [cases.get(id)!, cases.get(id)!]
  change(record)
  followResults(store, record, before)
  followClaim(store, before, cases.set(id, record))
  return workOutStored(store, cases.get(id)!)
}
