import { requestOperations } from '../case/requestTable.ts'
import type { DataRecord } from '../entities/paths.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import { createTurns } from '../shell/turns.ts'
import type { PatchOperation } from '../shell/types.ts'
import { notingUnstored } from '../shell/unstored.ts'
import type { EquipmentByKind } from '../vehicle/caseEditService.ts'
import type {
  EquipmentTarget,
  TradeMargin,
  ValuationAnswer,
  ValuationDocumentRecord,
  ValuationRecord,
} from './types.ts'

type Answer<Content> = Promise<ValuationAnswer<Content>>

interface PlainRequests {
  getValuation(caseId: string): Answer<ValuationRecord>
  getAvailableDocuments(caseId: string): Answer<{ key: string }[]>
  /** The values of the vehicle, by the blocks of the case's results. */
  getValuationResults(caseId: string): Answer<Partial<Record<'valuation' | 'vehicle', DataRecord>>>
}

export interface ValuationRequests extends PlainRequests {
  /** `key` confirms a back-dated valuation. */
  valuate(caseId: string, valuationType: string, key?: string): Answer<ValuationRecord>
  /** Gives the parts of the record that have changed. */
  patch(caseId: string, operations: PatchOperation[]): Answer<Partial<ValuationRecord>>
  deleteValuation(caseId: string): Answer<ValuationRecord>
  getEquipment(caseId: string, key?: string): Answer<EquipmentByKind>
  equipmentPatch(target: EquipmentTarget, operations: PatchOperation[]): Answer<DataRecord>
  /** Orders a new document, or tells how the existing ones stand. With `wait` the server holds its answer until they are ready. */
  getValuationDocumentOfType(
    caseId: string | undefined,
    docType: string | undefined,
    create?: boolean,
    wait?: boolean,
  ): Answer<{ files?: ValuationDocumentRecord[] }>
  /** `margin` is read in the price type of the results. */
  calculateValuationResultsTradeMargin(
    caseId: string,
    values: { margin?: number | string; margin_percentage?: number | string },
  ): Promise<ValuationAnswer & { data?: TradeMargin }>
}

/** The changes of a case take turns, so that a run sees every edit that was made before it. */
const inTurn = createTurns()

export function valuationRequests(server: ServerRequests): ValuationRequests {
  return {
    ...requestOperations<PlainRequests>(server, {
      getValuation: { method: 'GET', resource: 'caseValuation', takes: ['id'] },
      getAvailableDocuments: { method: 'GET', resource: 'caseValuationAvailableDocuments', takes: ['caseId'] },
      getValuationResults: { method: 'POST', resource: 'getValuationResults', takes: ['caseID'] },
    }),
    valuate: (id, valuationType, key) =>
      inTurn(id, () => server.get('caseValuation', { id, valuate: true, valuationType, key: key || undefined })),
    patch: (id, operations) =>
      inTurn(id, () => notingUnstored(server.patch('caseValuation', { id }, operations), operations)),
    deleteValuation: (id) => inTurn(id, () => server.delete('caseValuation', { id })),
    getEquipment: (id, key) => server.get('caseValuationEquipment', { id, key: key || undefined }),
    equipmentPatch: (target, operations) =>
      inTurn(target.id, () =>
        notingUnstored(server.patch('caseValuationEquipment', { ...target }, operations), operations),
      ),
    getValuationDocumentOfType: (id, docType, create = false, wait = false) =>
      id && docType
        ? server.get('caseValuationDocumentForType', { id, docType, create, wait })
        : Promise.reject('ValuationService.getValuationDocumentOfType(): needed parameters not provided'),
    calculateValuationResultsTradeMargin: (id, values) =>
      server.get('caseValuationAction', { id, action: 'margin_calculation', ...values }),
  }
}
