import type { Calculation } from '../case/calculationsService.ts'
import type { CaseRecord } from '../case/caseRecord.ts'
import type { Services } from '../services.ts'
import type { ActionButtons } from './actionButtons.ts'
import type { CalculationScope } from './calculationSharedService.ts'

/** A document that the server makes of a calculation. */
export interface DocumentState {
  state: 'NONE' | 'LOADING' | 'AVAILABLE' | 'NOT_AVAILABLE'
  /** Empty unless the document is available. */
  filename: string
  /** Asks the server again. */
  refreshFn: () => Promise<void>
}

/** All that the calculation page shows. Case and calculation are those of its address for as long as it is open. */
export interface CalculationPage extends CalculationScope {
  readonly caseId: string
  readonly calculationId: string
  caseData: CaseRecord
  calculation: Calculation
  /** Absent until they are loaded, and for cases on the device. */
  caseCalculations?: Calculation[]
  /** The calculation whose amounts are shown. */
  calculationResult?: Calculation
  /** The repair positions may have changed since these amounts were calculated. */
  readonly isResultOutdated: boolean
  calculationReport: DocumentState
  calculationProtocol: DocumentState
  breadCrumbControls: ActionButtons
  /** False while the part selection is being opened. */
  zidadAvailable: boolean
  /** The contract of the latest opening. */
  processId?: number
  /** The contract whose work the server lacks. */
  unsentContract?: number
  /** Nobody sees the page any more. */
  isLeft: boolean
}

export type CalculationNeeds = Pick<
  Services,
  | 'caseAnywhere'
  | 'caseCalculationsService'
  | 'caseErrorHandler'
  | 'casePermissionDenied'
  | 'caseService'
  | 'dialogs'
  | 'events'
  | 'i18nService'
  | 'luvanActionSheet'
  | 'messageService'
  | 'navigation'
  | 'outdatedAmounts'
  | 'settingsService'
  | 'state'
  | 'storage'
  | 'userService'
  | 'zavApiService'
  | 'zavZidadInstance'
>
