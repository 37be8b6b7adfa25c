import type { CaseAnswer, CasePatchOptions } from '../../entities/case.ts'
import type { DataRecord } from '../../entities/paths.ts'
import type { LuvanActionSheet } from '../../components/luvanActionSheet.ts'
import type { MessageService } from '../../dialogs/messageService.ts'
import type { UserPermissions } from '../../session/userPermissions.ts'
import type { UserService } from '../../session/userService.ts'
import type { BidRecord } from '../../salvage/records.ts'
import type { AppVariantService } from '../../shell/clientSettings.ts'
import type { AppEvents } from '../../shell/events.ts'
import type { I18nService } from '../../shell/i18nService.ts'
import type { Navigation } from '../../shell/navigation.ts'
import type { SecurityService } from '../../shell/securityService.ts'
import type { ServerRequests } from '../../shell/serverRequests.ts'
import type { Option, PatchOperation, ResultCodeEnvelope, StatusEnvelope } from '../../shell/types.ts'
import type { CaseStatesService } from '../caseStatesService.ts'
import type { DisabledByWorkflowService } from '../disabledByWorkflow.ts'
import type { CaseConstants } from './constants.ts'
import type { CaseFormatting } from './format.ts'
import type { CaseNavigation } from './navigation.ts'
import type { CaseStateControl } from './states.ts'
import type { CaseVehicleRequests } from './vehicle.ts'
import type { VinCheck } from './vin.ts'

/** The case summary: a block for each area, complete or the one that was asked for. */
export interface CaseSummary {
  caseInfoSummary?: DataRecord
  vehicleSummary?: DataRecord & { photo?: string }
  participantSummary?: DataRecord[]
  calculationSummary?: { calculations_selected?: string | null; calculations?: (DataRecord & { id: string })[] }
  valuationSummary?: DataRecord
  mediaSummary?: DataRecord
  salvageSummary?: DataRecord & { salvage_last_modification_date?: string; bids?: (BidRecord & { amount: number })[] }
}

export interface VehicleNote {
  id?: string | null
  vehicle_id?: string
  note: string
  created?: string
  modified?: string
  /** The author's name and user id. */
  created_by?: string
  created_by_id?: string
}

export interface ChecklistEntry {
  id: string
  display_name: string
  copy: boolean
  original: boolean
  inavailable: boolean
}

/** Requests that send their arguments as they are. */
export interface SimpleCaseRequests {
  create(data: DataRecord): Promise<CaseAnswer>
  update(caseId: string, record: DataRecord): Promise<unknown>
  deleteCase(caseId: string): Promise<unknown>
  getMemo(caseId: string): Promise<StatusEnvelope<DataRecord | null>>
  getNumberStructureByOffice(officeId: string): Promise<StatusEnvelope<{ generation_method?: string }>>
  calculateResultBlock(caseId: string, resultBlock: string, taxType: string): Promise<unknown>
  getDocumentChecklist(caseId: string): Promise<StatusEnvelope<ChecklistEntry[]>>
  updateDocumentChecklist(caseId: string, docId: string, operations: PatchOperation[]): Promise<unknown>
  /** The users to whom an incoming order can be forwarded. */
  getClientAssignees(): Promise<ResultCodeEnvelope & { settingsDataList: Option[] }>
  getClientInsuranceCompanies(): Promise<unknown>
  /** The case id is also the id of the case's own vehicle. */
  getVehicleNotes(vehicleId: string): Promise<StatusEnvelope<VehicleNote[]>>
  addVehicleNote(vehicleId: string, note: VehicleNote): Promise<StatusEnvelope<VehicleNote>>
  deleteVehicleNote(vehicleId: string, noteId: string): Promise<StatusEnvelope>
  delay(caseId: string, report: DataRecord): Promise<unknown>
  getLockData(caseId: string): Promise<LockAnswer>
  /** Refused with HTTP 423 while another user holds the case. */
  lock(caseId: string): Promise<LockAnswer>
  forceLock(caseId: string): Promise<LockAnswer>
  unlock(caseId: string): Promise<unknown>
  forceProcessThisCase(caseId: string): Promise<unknown>
}

export interface CaseRequests extends SimpleCaseRequests {
  readonly caseSummaryBlock: typeof caseSummaryBlock
  /** `parameters` become further query parameters; with `additional_sections` "pages" the record names its pages. */
  get(caseId: string, parameters?: DataRecord, signal?: AbortSignal): Promise<CaseAnswer>
  getPart(caseId: string, parts: string[]): Promise<StatusEnvelope<DataRecord>>
  /** Opens the case. When it is gone, the user is told, and the promise rejects with "case.not.found". */
  pingExistenceAndViewCase(caseId: string): Promise<void>
  getSummary(caseId: string, blocks?: CaseSummaryBlock): Promise<ResultCodeEnvelope & { content?: CaseSummary }>
  /** The answer holds what the edits set and what the server derived from them. Patches of one case go out one after the other. */
  patch(caseId: string, operations: PatchOperation[], options?: CasePatchOptions): Promise<CaseAnswer>
  copy(caseId: string): Promise<unknown>
  massCopy(caseIds: string[]): Promise<unknown>
  massDelete(caseIds: string[]): Promise<unknown>
  /** The whole response; its text is the XML document. */
  exportCase(caseId: string, usecase: string): Promise<Response>
  updateVehicleNote(vehicleId: string, note: VehicleNote): Promise<StatusEnvelope<VehicleNote>>
  /** Warns when the server kept another case number because the wanted one is in use. */
  handleDuplicateCaseNumberResponse(answer: Partial<ResultCodeEnvelope> | undefined): Promise<void>
  sortCalculations<Item extends { sort_order?: number | null }>(calculations: Item[] | Record<string, Item>): Item[]
  getSelectedCalculation<Item extends { id?: unknown }>(calculations: Item[], selectedId: unknown): Item | undefined
  getSelectedCaseCalculationId(caseId: string): Promise<string>
}

export const caseSummaryBlock = {
  VEHICLE: 'vehicle',
  CALCULATION: 'calculation',
  VALUATION: 'valuation',
  MEDIA: 'media',
} as const
type CaseSummaryBlock = (typeof caseSummaryBlock)[keyof typeof caseSummaryBlock]

/** Who holds a case, and what else keeps it from being edited. */
export interface LockData {
  id?: string
  is_locked?: boolean
  lock_user_id?: string | null
  lock_user_name?: string | null
  lock_datetime?: string | null
  overtaking_allowed?: boolean | null
  state_locked?: boolean
  state_lock_source?: string | null
  /** Name of the state that locks the case. */
  state_lock_value?: string | null
  /** Somebody has taken the case onto a device. */
  case_offline?: boolean
  case_offline_user_id?: string | null
  case_offline_user_name?: string | null
}
export type LockAnswer = ResultCodeEnvelope & { lockdata?: LockData }

export const CASE_LOCK_SOURCE = {
  CASE_STATE: 'CASE_STATE',
  DOROZODU_ORDER_REVOKED: 'DOROZODU_ORDER_REVOKED',
} as const

/** What is known about the lock of the open case. Reactive. */
export interface CaseLockState {
  caseLockData: LockData
  canIEditTheCase: boolean
  isCaseOffline: boolean
  /** The lock could not be read or taken; the case is read-only until another try succeeds. */
  lockFailed: boolean
}

export interface CaseLock extends CaseLockState {
  readonly CASE_LOCK_SOURCE: typeof CASE_LOCK_SOURCE
  populateLockData(lockdata: LockData): CaseService
  /** Takes the lock; gives nothing when it was refused. */
  lockCase(caseId: string): Promise<CaseService | undefined>
  takeOwnership(caseId: string): Promise<void>
  forceCaseProcessing(caseId: string): Promise<void>
  removeHighestRankingLock(caseId: string): Promise<void>
  openUnlockDorozoduOrderStateModal(caseId: string): Promise<void>

  /** The lock step of a case page: reads the lock, and takes it when nobody holds it. */
  enterCase(caseId: string): Promise<void>
  /** Gives the case free once what was to be saved has reached the server. */
  leaveCase(caseId: string, saved?: Promise<unknown>): Promise<void>
  /** Reads the lock again. */
  refreshLock(caseId: string): Promise<void>
  /**
   * To be asked after a time without connection: whether the case is held for this user as before. When somebody else has it now, the
   * user is told. When it is free, somebody may have had it meanwhile, and the page shows old values: only that gives false.
   */
  isStillHeld(caseId: string): Promise<boolean>
  /** Makes the case read-only and tells the user who has taken it over. */
  tellTakeOver(caseId: string, userName?: string): Promise<void>

  isCurrentUserLockingTheCase(userId: string | null | undefined): boolean
  isCurrentUserLockingIt(userId: string | null | undefined): boolean
  /** Somebody holds the case, the signed-in user included. */
  hasUserLock(): boolean
  /** Another user holds the case. */
  isUserLockedForUser(): boolean
  hasCaseStateLock(): boolean
  hasDorozoduOrderStateLock(): boolean
  /** The open case lies on the device, and the server no longer takes it back: what was entered can only be looked up. */
  isUploadRefused(): boolean
  getCanIEditTheCase(): boolean
  getCanIEditTheCaseState(): boolean
  getIsCaseOffline(): boolean
}

export interface CaseService
  extends
    CaseRequests,
    CaseVehicleRequests,
    CaseConstants,
    CaseFormatting,
    CaseLock,
    CaseStateControl,
    CaseNavigation,
    VinCheck {}

export interface CaseServiceNeeds {
  server: ServerRequests
  events: Pick<AppEvents, 'broadcast'>
  navigation: Pick<Navigation, 'caseId' | 'current' | 'go' | 'goBack' | 'reload'>
  i18nService: Pick<I18nService, 'translate' | 'getLibraryDateFormat'>
  luvanActionSheet: Pick<LuvanActionSheet, 'setup'>
  messageService: Pick<MessageService, 'caseNotes' | 'error' | 'confirm' | 'confirmDelete'>
  userService: Pick<UserService, 'getUser'>
  userPermissions: Pick<UserPermissions, 'hasPermission'>
  securityService: Pick<SecurityService, 'isUserAllowedToOpenPage'>
  appVariantService: Pick<AppVariantService, 'getVariantId'>
  caseStatesService: CaseStatesService
  disabledByWorkflowService: Pick<DisabledByWorkflowService, 'setCaseEndPointItemCollection'>
  /** Which cases are kept on the device. */
  caseAnywhere: { toOffline(caseId?: string): boolean; isLost(caseId: string): boolean }
  /** Tells the user about a save that nobody waits for. */
  reportFailure(failure: unknown): void
}
