import type { Contract } from '../contracts/contract.ts'
import { selectedContract } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'

/** The function that it answers with brings the case and its selected calculation back to how they are now. */
export function keepCase(store: Store, id: string): () => void {
  const cases = store.collection<CaseRecord>('case')
  const record = cases.get(id)!
  const contract = selectedContract(store, record)!
  return () => {
    cases.set(id, record)
    store.collection<Contract>('contract').set(contract.id, contract)
  }
}
