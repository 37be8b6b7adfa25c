import { requestOperations } from '../case/requestTable.ts'
import type { MessageService } from '../dialogs/messageService.ts'
import type { DataRecord } from '../entities/paths.ts'
import type { I18nService } from '../shell/i18nService.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import type { ResultCodeEnvelope, StatusEnvelope } from '../shell/types.ts'

/** The number under which the part selection keeps a calculation. */
interface ContractAnswer {
  /** 200 when the contract is ready. */
  responseStatus: number
  zavContractNumber: number | string
}

/** With this account the part selection asks its own service. */
export interface ZavCredentials {
  protocol: string
  /** With the path below which the service lies. */
  host: string
  customerNumber: string
  customerLogin: string
  customerSignature: string
  password?: string
  interfacePartnerNumber?: string
  productVariant?: string
}

/** Equipment that can't be in one car. */
export interface ZavExclusion {
  description?: string
}

interface ZavRequests {
  $initZAVContract(caseId: string, calculationId: string): Promise<ContractAnswer>
  getCaseStateItemZAVContract(
    caseId: string,
    itemId: string,
  ): Promise<{ data?: { zav_contract_number?: number | string } }>
  /** With `report` the answer also brings the documents of the calculation. */
  getCaseStateItemZAVCalculation(
    caseId: string,
    itemId: string,
    report?: boolean,
  ): Promise<StatusEnvelope<DataRecord & { repair_cost_total?: number }>>
  getZAVCredentialsByCase(caseId: string): Promise<ResultCodeEnvelope & { content: ZavCredentials }>
  /** The wage levels that a case can use, by work group: "MECHANIC", "CARBODY", "ELECTRIC". */
  getCaseWageLevels(caseId: string): Promise<ResultCodeEnvelope & { content: Record<string, string> }>
}

export interface ZAVApiService extends ZavRequests {
  /** Tells the user about equipment that a calculation had to leave out. */
  checkZAVExclusions(exclusions: ZavExclusion[]): Promise<void>
}

/** What the claims server knows about the contracts of the part selection. */
export function createZAVApiService(needs: {
  server: ServerRequests
  messageService: Pick<MessageService, 'error'>
  i18nService: Pick<I18nService, 'translate'>
}): ZAVApiService {
  return {
    ...requestOperations<ZavRequests>(needs.server, {
      $initZAVContract: { method: 'POST', resource: 'caseCalculationContract', takes: ['id', 'calculationId'] },
      getCaseStateItemZAVContract: {
        method: 'GET',
        resource: 'caseStateAssessmentItemContract',
        takes: ['id', 'itemId'],
      },
      getCaseStateItemZAVCalculation: {
        method: 'GET',
        resource: 'caseStateAssessmentItemCalculation',
        takes: ['id', 'itemId', 'report'],
      },
      getZAVCredentialsByCase: { method: 'GET', resource: 'caseZavCredentials', takes: ['id'] },
      getCaseWageLevels: { method: 'GET', resource: 'caseWageLevels', takes: ['id'] },
    }),

    async checkZAVExclusions(exclusions) {
      if (exclusions.length === 0) return
      const names = exclusions.flatMap(({ description }) => description ?? []).join('\n')
      const text = needs.i18nService.translate('calculation.exclusions')
      await needs.messageService.error('common.Warning', names ? `${text}\n\n${names}` : text)
    },
  }
}
