import { requestOperations } from '../case/requestTable.ts'
import type { DataRecord } from '../entities/paths.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import type { ResultCodeEnvelope } from '../shell/types.ts'

export interface ValuationService {
  /** The values of the vehicle, by the blocks of the case's results. */
  getValuationResults(
    caseId: string,
  ): Promise<ResultCodeEnvelope & { content?: Partial<Record<'valuation' | 'vehicle', DataRecord>> }>
}

export const createValuationService = (server: Pick<ServerRequests, 'send'>): ValuationService =>
  requestOperations<ValuationService>(server, {
    getValuationResults: { method: 'POST', resource: 'getValuationResults', takes: ['caseID'] },
  })
