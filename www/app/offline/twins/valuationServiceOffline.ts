/*
 * Answers valuation calls from a case held in the local store. Reads come straight from the stored
 * case, while an edit is first queued as a change under the service's name and then applied to the
 * stored valuation, so a later read shows it. Both steps work on the same case id.
 */
import { readPath, type DataRecord } from '../../entities/paths.ts'
import type { PatchOperation } from '../../shell/types.ts'
import type { EquipmentTarget } from '../../valuation/types.ts'
import type { CaseOffline } from '../store/caseOffline.ts'
import { caseOf, editEntry, mergeAt, ok, partialOf, success } from './contract.ts'

/** What the server would answer with: the values that are set now. */
const setBy = (operations: PatchOperation[]): DataRecord => partialOf(operations.filter(({ op }) => op !== 'remove'))

/** Each save reads the case afresh and writes only its own part, so that it undoes nothing that other pages have stored. */
export function ValuationServiceOffline(store: CaseOffline) {
  function queue(caseId: string, method: string, params: unknown[]): void {
    const { changes } = store.prepareChanges(caseOf(store, caseId), { service: 'ValuationService', method, params })
    store.updateCase(caseId, { changes })
  }

  return {
    getValuation: (caseId: string) => ok({ content: caseOf(store, caseId).valuationData }),
    getEquipment: (caseId: string) => ok({ ...success(), content: caseOf(store, caseId).valuationEquipment ?? {} }),

    patch(caseId: string, operations: PatchOperation[]) {
      queue(caseId, 'patch', [caseId, operations])
      mergeAt(store, caseId, 'valuationData', partialOf(operations))
      // Removals go into the merge above but not into this answer: one replace and one remove give
      // an answer built from the replace alone.
      return ok({ content: setBy(operations) })
    },

    equipmentPatch(target: EquipmentTarget, operations: PatchOperation[]) {
      const { id, kind, equipmentId } = target
      queue(id, 'equipmentPatch', [target, operations])
      // A kind with nothing stored counts as an empty list, so the search below gives -1.
      const items = readPath<DataRecord[]>(caseOf(store, id).valuationEquipment, kind) ?? []
      // Compared as text, so a stored 12 matches an id of '12'.
      const position = items.findIndex(({ zav_id }) => String(zav_id) === String(equipmentId))
      editEntry(store, id, `valuationEquipment/${kind}`, position, operations)
      return ok({ ...success(), content: partialOf(operations) })
    },
  }
}
