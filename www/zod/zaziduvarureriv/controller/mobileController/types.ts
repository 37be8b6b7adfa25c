import type { Markup } from '../../../global/markup.ts'
import type { DialogOptions } from '../../../global/dialog.ts'
import type { LacquerMethod } from '../../model/activityRelatedData.ts'
import type { ToolbarSwitches } from '../../model/layoutData.ts'
import type { Comment } from '../../model/mobileCommentData.ts'
import type {
  EntriesOfGroup,
  GroupKey,
  InitialData,
  LocationsOfGroup,
  Lookup,
  Maybe,
  ModificationsRecord,
  SelectablePart,
} from '../../model/records.ts'
import type { EquipmentResult, ProcessKey } from '../calculationController/types.ts'
import type { EquipmentChanges } from '../equipmentController.ts'
import type { EquipmentAnswer, EquipmentEntry } from '../neighbours.ts'
import type { Device } from './device.ts'

/** Number of a calculation contract. */
export type ContractId = number | string

/** Sent with every request of contract data. */
export interface Locale {
  /** Country of the vehicle data, in lower case like the others. */
  zavCountryIndicator: string
  language: string
  /** The language as it is used in this country. */
  country: string
}

export interface Account {
  customerNumber: string
  customerLogin: string
  password: string
  interfacePartnerNumber: string
  interfacePartnerSignature: string
  productVariant: string
  authURL: string
  /** Ends with "/". */
  serviceURL: string
  /** "QM3" and "CH" have a look and rules of their own. */
  customVariant: string
}

/** What a stored contract is about. */
export interface ContractInfo {
  contractId: ContractId
  vehicleKey: string
  /** Version of the vehicle's drawings. */
  lastChangeGraphics: GraphicsVersion
  /** Numbers. The server sends a text with commas, or nothing. */
  equipments: number[]
  status: 'new' | 'modified' | 'synchronized'
  /** In which the contract's words are stored. Earlier versions didn't note it. */
  language?: string
  contractName?: Maybe<string>
  orderId?: Maybe<string>
  state?: Maybe<'compiled' | 'calculated' | 'sent'>
  eCode?: Maybe<string>
  vin?: Maybe<string>
  vehicleType?: Maybe<string>
  manufacturer?: Maybe<string>
  mainType?: Maybe<string>
  subType?: Maybe<string>
  created?: Maybe<string>
  modified?: Maybe<string>
  constructionTime?: Maybe<string | number>
}
export type GraphicsVersion = string | number | null

/** The work on a contract that the server does not have yet; an empty record when there is none. */
export interface Modifications {
  positionsData?: Maybe<ModificationsRecord>
  /** On whose scale their paint levels are. */
  lacquerMethod?: LacquerMethod
  /** Null when unchanged; an empty text when the user removed it. */
  orderComment?: Maybe<string>
  processComments?: Maybe<Lookup<Comment>>
  /** Absent when unchanged; an empty text when the user removed it. */
  lacquerExtWorkNumber?: Maybe<string>
  /** How the positions were entered: paint comes by itself with new work. */
  lacquerAutomatics?: boolean
  contractInfo?: unknown
  /** What the server has taken over while the stored contract still lacks it. Then there is nothing else. */
  uploaded?: Modifications
}

export interface CostRatesData {
  costRateFactors: object
  [member: string]: unknown
}

/** An entry of the server's list of contracts. */
export interface OnlineContract {
  contractId: ContractId
  /** It is stored on this device. */
  isOffline: boolean
  [member: string]: unknown
}
export interface ContractRestriction {
  statusesId?: unknown
  contractTypes?: unknown
  networkTypes?: unknown
  partnersToRetrieve?: unknown
  folderId?: unknown
  [member: string]: unknown
}

/** One construction group as it is stored with the drawings of a vehicle. */
export interface StoredGroup {
  entries: EntriesOfGroup
  positions: LocationsOfGroup
  parts?: Maybe<SelectablePart[]>
  graphics: string
}

/** A part that a search has found. What is stored on the device lacks the last two members. */
export interface FoundPart {
  desc?: Maybe<string>
  dvnLeft?: Maybe<number>
  dvnRight?: Maybe<number>
  group?: Maybe<GroupKey>
  /** All groups that show the part. */
  groups?: Maybe<GroupKey[]>
  /** Separated by commas. */
  partNos?: Maybe<string>
  [member: string]: unknown
}

export interface TransferProgress {
  /** 0 to 100. */
  percentProgress: number
}

/** Hears how many bytes of an answer have arrived, and what the server says of its compressed size. */
export type ProgressFunction = (received: number, compressedSize: number) => void

/**
 * Tells whether the user saved anything, whether the device holds work that the server lacks (then the contract must be kept), and on
 * which parts the user's work was left out because somebody else has worked on them meanwhile.
 */
export type CloseCallback = (saveChanges: boolean, hasUnsentWork: boolean, overruled: string[]) => void

export interface State extends Account {
  device: Device
  locale: Locale
  readonly clientVersion: string
  isOffline: boolean
  /** A contract fills the screen. */
  isShown: boolean
  /** Since then. The server has it, whatever becomes of the other work. */
  hasSentEquipment: boolean
  /** The current contract: while one is shown that one, else the one downloaded last. */
  contractId: ContractId
  /** Of the current contract's vehicle; empty until there was one. */
  vehicleKey: string
  info: ContractInfo | null
  selectableParts: FoundPart[] | null
  /** Numbers and prices that the contract has in place of the catalogue's, by DVN. */
  partFacts: Lookup<SelectablePart>
  serverVersion: string
  processProgress: Lookup<TransferProgress>
  graphicsProgress: Lookup<TransferProgress>
  progressObjects: Lookup<TransferProgress>
  successCallback?: CloseCallback
  failureCallback?: () => void
  rootWindow: Window | null
  _callBack: CloseCallback | null
}

interface ServiceClient {
  invokeService<Reply>(
    method: string,
    postData?: Record<string, unknown>,
    serviceName?: string,
    progressFunction?: ProgressFunction,
    taskId?: string,
  ): Promise<Reply>
  checkDeviceConnection(): boolean
  getServerVersion(): Promise<string>
  cancelTask(id: string): void
  cancelTasks(): void
  getGraphicsProgress(contractId: ContractId): number
  getProcessProgress(contractId: ContractId): number
  resetGraphicsProgress(contractId: ContractId, value: number): void
  resetProcessProgress(contractId: ContractId, value: number): void
  onOfflineMode(): void
  onOnlineMode(): void
}

interface ContractStore {
  getLanguageCode(): string
  /** Names the drawings of a vehicle in the current language. */
  getGraphicsId(vehicleKey: string): string
  saveDataForOffline(folder: string, name: string, data: unknown): Promise<void>
  loadDataForOffline<Data>(folder: string, name: string): Promise<Data>
  /** Reads a file of the current contract. */
  getGlobalData<Data>(name: string): Promise<Data>
  getGroupData(folder: string, group: GroupKey): Promise<StoredGroup>
  getOfflineDirectories(prefix: string): Promise<string[]>
  renameOfflineDirectory(from: string, to: string): Promise<void>
  deleteFilesForOffline(folder: string): Promise<void>
  deleteOfflineFolder(prefix: string): Promise<void>
  /** Puts right what was left unfinished when the app was killed. */
  repairStore(): Promise<void>

  /**
   * Downloads a contract; `vehicleKeys` collects the vehicles whose drawings are taken care of. When it is shown next and nothing is
   * marked yet, missing drawings come while the user looks at the whole car.
   */
  saveContractForOffline(contractId: ContractId, vehicleKeys: string[], isShownNext?: boolean): Promise<void>
  saveVehicleGraphicsForOffline(
    contractId: ContractId,
    graphicsId: string,
    withVehicleData: boolean,
    lastChange: GraphicsVersion,
  ): Promise<void>
  saveGroupsForOffline(contractId: ContractId, folder: string, request: Record<string, unknown>): Promise<void>
  /** Settles when no drawings of the open contract's vehicle are on their way any more. */
  whenGraphicsCame(): Promise<void>
  getSavedContractsInfo(checkModifications: boolean): Promise<ContractInfo[]>
  getOnlineContractsInfo(
    entriesPerPage: number,
    page: number,
    restriction: Maybe<ContractRestriction>,
    includeOfflineContracts: boolean,
  ): Promise<OnlineContract[]>
  /** False when a stored contract still needs them. */
  removeGraphics(graphicsId: string): Promise<boolean>
  getLastGraphicsUpdate(graphicsId: string): GraphicsVersion | undefined
}

interface Work {
  hasModifications(content: Modifications): boolean
  hasPositionsData(record: Maybe<ModificationsRecord>): boolean
  retrieveModifications(): Modifications
  saveModificationsForOffline(folder: string): Promise<void>
  saveModifications(folder: string, contractInfo?: unknown): Promise<void>
  applyModifications(content: Modifications): void
  /** Whether the user has entered something since the work was saved last. */
  hasNewWork(): boolean
  /** The positions have changed: keeps them on the device, should the app end now. */
  noteChange(): void
  /** Whether the device holds work that the server lacks. Fails for a contract that it doesn't have. */
  findUnsentWork(contractId: ContractId): Promise<boolean>
  /** Whether an upload without an answer may still arrive, or has done so unseen. */
  hasLateUploads(contractId: ContractId): Promise<boolean>
  /** Takes back on the server what such uploads have doubled or overwritten. */
  undoLateUploads(contractId: ContractId): Promise<void>
  /**
   * Sends the stored work to the server, then brings the stored contract up to date. Resolves with the names of the parts on which
   * somebody else has worked meanwhile; there the user's work was left out.
   */
  submitModifications(contractId: ContractId): Promise<string[]>
  uploadModifications(contractId: ContractId): Promise<string[]>
  finishSynchronization(contractId: ContractId): Promise<void>
  synchronizeModifications(contractId: ContractId, uploaded: Modifications): Promise<void>
  retrieveGlobalData(contractId: ContractId): Promise<InitialData>
  retrieveContractData(contractId: ContractId): Promise<unknown>
  saveCostRates(costRatesData: CostRatesData): Promise<void>
}

interface Session {
  /** Settles when the part selection stands, or was given up and the failure callback called. */
  showPartSelection(
    contractId: ContractId,
    success?: CloseCallback,
    failure?: () => void,
    rootWindow?: Window,
  ): Promise<void>
  close(saveChanges: boolean): Promise<void>
  changeLanguage(languageCode: string): Promise<void>
  setLanguageCode(languageCode: Maybe<string>): void
  /** Plain text is shown as such. */
  showMessageDialog(content: Markup | string, options?: Partial<DialogOptions> | null, context?: Document): void
  disableComponents(isDisabled: boolean): void
  /** Makes the page object of the frame. */
  preparePage(): void
}

interface StartPreparation {
  /** Prepares the frame for a contract about to be drawn. */
  initialize(): void
  resetComponents(): Promise<void>
  /** Fetches what an earlier upload or another language left missing in the stored contract. */
  completeContract(): Promise<void>
  getGlobalAndVehicle(languageCode: string): Promise<InitialData>
  retrieveSettings(): Promise<ToolbarSwitches>
  saveSettings(settings: ToolbarSwitches): Promise<void>
  saveOrderComment(comment: Maybe<string>): void
}

interface OpenEquipment {
  /** Whether the user has answered for which equipment these repairs of the open contract are. */
  noteEquipment(processes: readonly ProcessKey[], isAnswered: boolean): Promise<void>
  /** These repairs were marked without the part selection. What was answered before counts. */
  noteUnasked(contractId: ContractId, processes: readonly ProcessKey[]): Promise<void>
  /** Whether there are repairs for which nobody was asked. */
  hasOpenEquipment(contractId: ContractId): Promise<boolean>
  findOpenEquipment(contractId: ContractId): Promise<EquipmentEntry[]>
  answerEquipment(contractId: ContractId, equipment: EquipmentChanges): Promise<EquipmentResult | undefined>
}

interface ContractTools {
  /** 0 searches descriptions, 1 and -1 process numbers, 2 asks the server for a spare-part number. */
  searchParts(
    searchType: number | string,
    searchValue: string | number,
    onlyGraphics?: boolean,
  ): Promise<FoundPart[] | undefined>
  retrieveSelectableParts(): Promise<FoundPart[] | null>
  getCalcResultData(): Promise<Record<string, unknown>>
  getRimImages(): Promise<{ rimImages?: Maybe<RimImage[]> }>
  getOfflineDvnEquipments(processes: string[]): Promise<EquipmentAnswer>
  /** DVNs joined by commas, and the JSON text of the equipment that was selected and deselected. */
  updateEquipment(dvns: string, equipment: string): Promise<Record<string, unknown>>
  /** Without an id that of the open contract. */
  updateEquipmentsInInfo(
    selected: readonly number[],
    deselected: readonly number[],
    contractId?: ContractId,
  ): Promise<void>
}
export interface RimImage {
  equipmentNumber: number
  /** PNG. */
  imageBase64: string
  name: string
}

/**
 * Runs the part selection inside the app: keeps contracts on the device, shows one of them, and talks to the offline service.
 * A failed call rejects with a text: the key "tamberil.noConnection" without a connection, "tamberil.openElsewhere" while another
 * tab works on the contract, else one that tells the operation.
 */
export interface MobileController
  extends State, ServiceClient, ContractStore, Work, Session, StartPreparation, OpenEquipment, ContractTools {}
