import type { PatchOperation } from '../../shell/types.ts'
import type { CaseOffline } from '../store/caseOffline.ts'
import { caseOf, mergeAt, ok, partialOf } from './contract.ts'

/** The entries of an offer can be kept on the device; the markets can't be reached from there. */
export const SalvageServiceOffline = (store: CaseOffline) => ({
  patch(caseId: string, operations: PatchOperation[]) {
    const change = { service: 'SalvageService', method: 'patch', params: [caseId, operations] }
    store.updateCase(caseId, { changes: store.prepareChanges(caseOf(store, caseId), change).changes })
    mergeAt(store, caseId, 'salvage', partialOf(operations))
    return ok({ content: partialOf(operations.filter(({ op }) => op !== 'remove')) })
  },
})
