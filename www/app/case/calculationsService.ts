import type { Doubt } from '../calculation/doubts.ts'
import type { DocumentViewer } from '../dialogs/documentViewer.ts'
import type { MessageService } from '../dialogs/messageService.ts'
import { deepMerge, type DataRecord } from '../entities/paths.ts'
import type { AppState } from '../shell/appState.ts'
import type { I18nService } from '../shell/i18nService.ts'
import { refusalIn, type Parameters, type ServerRequests } from '../shell/serverRequests.ts'
import { isOk, type PatchOperation, type ResultCodeEnvelope } from '../shell/types.ts'
import { readDate } from './dates.ts'
import { requestOperations } from './requestTable.ts'

export interface Calculation extends DataRecord {
  id: string
  sort_order?: number | null
  /** The user's own name for it. */
  displayname?: string
  /** Absent for calculations of the maker's own system. */
  calculation_source?: string
  /** Made in another system; the part selection can't open it. */
  not_velmora_calculation?: boolean
  zav_contract_number?: number | string | null
  calculated?: string
  /** What the server knows to speak against its amounts. */
  doubts?: Doubt[]
  capture_tool?: string
  /** Its damage was marked on drawings, perhaps on those of a reference vehicle that was removed since. */
  has_drawings?: boolean
  /** Single parts have a new-for-old deduction of their own. */
  has_worn_parts?: boolean
  /** Single parts have a deduction for previous damage. */
  has_damaged_parts?: boolean
  /** New parts whose price depends on equipment for which nobody was asked yet. */
  unasked_repairs?: string[]
  /** The paths of those that change no amount. */
  idle_fields?: string[]
  repair_parameters?: DataRecord
  repair_wages?: DataRecord
  additional_parameters?: DataRecord
}
export type CalculationAnswer<Content = Calculation> = ResultCodeEnvelope & { content?: Content }
export type DocumentAnswer = Partial<ResultCodeEnvelope> & { content?: { link?: string; filename?: string } }

interface CalculationRequests {
  getCaseCalculations(caseId: string): Promise<CalculationAnswer<Calculation[]>>
  copyCalculation(caseId: string, calculationId: string): Promise<CalculationAnswer>
  /** The answer names the calculation that is selected now. */
  deleteCalculation(
    caseId: string,
    calculationId: string,
  ): Promise<CalculationAnswer<{ calculations_selected?: string | null }>>
  getCalculationDocumentUrl(caseId: string, calculationId: string): Promise<DocumentAnswer>
  getCalculationProtocolUrl(caseId: string, calculationId: string): Promise<DocumentAnswer>
  updateCalculationConfigOptions(data: DataRecord): Promise<unknown>
}

export interface CaseCalculationsService extends CalculationRequests {
  /** `parameters` become further query parameters. */
  getCalculation(caseId: string, calculationId: string, parameters?: Parameters): Promise<CalculationAnswer>
  createCaseCalculation(caseId: string): Promise<CalculationAnswer>
  /** The answer holds what the server changed. */
  patchCalculation(
    caseId: string,
    calculationId: string,
    operations: PatchOperation[],
    recalculateWages?: boolean,
  ): Promise<CalculationAnswer<Partial<Calculation>> & { hasLockedRates?: boolean; doubts?: Doubt[] }>
  calculationCalculate(
    caseId: string,
    calculationId: string,
    updateDossier?: boolean | string,
  ): Promise<CalculationAnswer>
  getCalculationDocument(calculationId: string, vehicleId: string, filename: string): Promise<Blob>

  /** A copy in the form that the pages read. */
  format(calculation: Partial<Calculation>): Calculation & { repair_parameters: { priceDate: Date | '' } }
  /** Shows the report of a calculation, or its protocol. */
  openCalculationDocument(caseId: string, calculationId: string, protocol?: boolean): Promise<void>
  /**
   * Asks whether the calculation may forget a contract that the part selection no longer has. `callback` then repeats what was
   * refused because of it. Rejects when the contract could not be forgotten.
   */
  handleNoZavContractError(caseId: string, calculation: Partial<Calculation>, callback: () => unknown): Promise<void>

  getCalculationTypeLabelKey(calculation?: Partial<Calculation>): string
  getCalculationLabel(calculation?: Partial<Calculation>): string
  /** The user's own name for it, or else its label. */
  nameOf(calculation: Calculation): string
  /** The same where the user chooses among calculations: a copy has the name of its original. */
  fullNameOf(calculation: Calculation): string
  isZAZCalculation(calculation?: Partial<Calculation>): boolean
  isAxImportCalculation(calculation?: Partial<Calculation>): boolean
  isAxQapterCalculation(calculation?: Partial<Calculation>): boolean
  /** Resolves with the new name, or with "USER_CANCEL". */
  openRenameCalculationModal(calculation: Partial<Calculation>): Promise<string>
}

interface CalculationsServiceNeeds {
  server: ServerRequests
  state: Pick<AppState, 'forceCalculationDeletion'>
  i18nService: Pick<I18nService, 'translate'>
  messageService: Pick<MessageService, 'noZAVContractForCase' | 'openSimpleInputModal'>
  documentViewer: Pick<DocumentViewer, 'openFileByUrl'>
}

const calculationId = ['id', 'calculationId']

/** Requests about the calculations of a case, and what tells their kinds apart. */
export function createCalculationsService(needs: CalculationsServiceNeeds): CaseCalculationsService {
  const { server, state, i18nService, messageService, documentViewer } = needs

  const service: CaseCalculationsService = {
    ...requestOperations<CalculationRequests>(server, {
      getCaseCalculations: { method: 'GET', resource: 'caseCalculations', takes: ['id'] },
      copyCalculation: { method: 'POST', resource: 'caseCalculationsCopy', takes: calculationId },
      deleteCalculation: { method: 'DELETE', resource: 'caseCalculations', takes: calculationId },
      getCalculationDocumentUrl: { method: 'GET', resource: 'caseCalculationDocumentUrl', takes: calculationId },
      getCalculationProtocolUrl: { method: 'GET', resource: 'caseCalculationProtocolUrl', takes: calculationId },
      updateCalculationConfigOptions: { method: 'PUT', resource: 'caseCalculationConfigOptions', takes: ['body'] },
    }),

    getCalculation: (id, calculation, parameters) =>
      server.get('caseCalculations', { id, calculationId: calculation, ...parameters }),

    createCaseCalculation: (id) => server.post('caseCalculations', { id }, {}),

    patchCalculation: (id, calculation, operations, recalculateWages = true) => {
      const { forceCalculationDeletion } = state
      const parameters = { id, calculationId: calculation, forceCalculationDeletion, recalculateWages }
      return server.put('caseCalculationsPatch', parameters, operations)
    },

    calculationCalculate: (id, calculation, update_dossier = true) => {
      const parameters = { id, calculationId: calculation, update_dossier }
      return server.put('caseCalculationsCalculate', parameters, parameters)
    },

    getCalculationDocument: (calculation, vehicleId, filename) =>
      server.get('caseCalculationDocuments', { calculationId: calculation, vehicleId, filename }, { answer: 'blob' }),

    format(calculation) {
      const copy = deepMerge({ repair_parameters: { priceDate: '' } } as DataRecord, calculation) as ReturnType<
        typeof service.format
      >
      const { priceDate } = copy.repair_parameters
      copy.repair_parameters.priceDate = priceDate ? readDate(priceDate) : ''
      return copy
    },

    async openCalculationDocument(caseId, calculation, protocol = false) {
      const ask = protocol ? service.getCalculationProtocolUrl : service.getCalculationDocumentUrl
      const { resultCode, content } = await ask(caseId, calculation)
      if (resultCode === 'DocumentReady') documentViewer.openFileByUrl(content?.link)
    },

    async handleNoZavContractError(caseId, calculation, callback) {
      const { id = '', zav_contract_number } = calculation
      if ((await messageService.noZAVContractForCase(String(zav_contract_number ?? ''))) !== 'USER_OK') return
      const operation: PatchOperation = { op: 'replace', path: 'zav_contract_number', value: null }
      const answer = await service.patchCalculation(caseId, id, [operation], false)
      if (!isOk(answer)) throw refusalIn(answer)
      calculation.zav_contract_number = null
      callback()
    },

    getCalculationTypeLabelKey: (calculation) =>
      calculation ? `case.edit.calculations.calculation_${calculation.calculation_source || 'ZAV'}` : '',
    getCalculationLabel(calculation) {
      const key = service.getCalculationTypeLabelKey(calculation)
      return key && i18nService.translate(key, { sort_order: calculation?.sort_order ?? '' })
    },
    nameOf: (calculation) => calculation.displayname || service.getCalculationLabel(calculation),
    fullNameOf(calculation) {
      const label = service.getCalculationLabel(calculation)
      return calculation.displayname ? `${calculation.displayname} (${label})` : label
    },
    isZAZCalculation: (calculation) => calculation?.not_velmora_calculation ?? false,
    isAxImportCalculation: (calculation) => calculation?.calculation_source === 'ZAZ_AX_IMPORT',
    isAxQapterCalculation: (calculation) => calculation?.calculation_source === 'ZAZ_AX_QAPTER',

    async openRenameCalculationModal({ displayname }) {
      const inputValue = displayname ?? ''
      const area = 'case.edit.calculations'
      return (await messageService.openSimpleInputModal(`${area}.rename`, `${area}.name`, { inputValue })).trim()
    },
  }
  return service
}
