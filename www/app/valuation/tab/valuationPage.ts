import { inject, type InjectionKey } from 'vue'
import type { CaseRecord } from '../../case/caseRecord.ts'
import type { LuvanAccordion } from '../../components/luvanAccordion.ts'
import type { LocaleSettings } from '../../fields/dateFormats.ts'
import type { Option } from '../../shell/types.ts'
import type { VehicleBody } from '../../vehicle/bodies/vehicleBody.ts'
import type { EquipmentCollection } from '../../vehicle/equipment/equipmentCollection.ts'
import type { VehicleServices } from '../../vehicle/services.ts'
import type { VehicleCase } from '../../vehicle/tab/vehiclePage.ts'
import type { TiresAPI } from '../../vehicle/tyres/types.ts'
import type { CaseValuation } from '../caseValuation.ts'
import type { ValuationTab } from '../constants.ts'
import type { ValuationServices } from '../services.ts'
import type { Correction, ValuationRecord } from '../types.ts'
import type { ValuationValidator } from '../valuationValidator.ts'

export type TabServices = ValuationServices & VehicleServices
type ComboBoxes = Partial<Record<string, Option[]>>
export type SlideName = 'general' | 'vehicle' | 'bodies' | 'results'

/** What is fetched before the page opens. */
export interface ValuationPageValues {
  caseAndCombo: { caseData: CaseRecord; comboBoxes: ComboBoxes }
  valuationData: ValuationRecord
}

/** An entry that a run needs, and where it is made. */
export interface MissingEntry {
  /** Of the validator's policy; the field's place on the page is marked with it as `data-entry`. */
  key: string
  label: string
  slide: SlideName
}

export interface ValuationPageState {
  readonly caseId: string
  readonly case2: VehicleCase
  readonly comboBoxes: ComboBoxes
  readonly currency: string
  readonly locale: LocaleSettings | undefined
  readonly accordion: LuvanAccordion
  readonly tiresAPI: TiresAPI
  /** The page's one record of the valuation. Each new start replaces it, so read it afresh. */
  valuation2: CaseValuation
  loading: 'underWay' | 'done' | 'failed'
  /** The chosen one, also while the question about its documents is open. */
  product: string | undefined
  availableDocuments: { key: string }[]
  selectedBody: VehicleBody | undefined
  valuationEquipment: EquipmentCollection | undefined
  /** Or the bodies, which are read with it. */
  hasEquipmentFailed: boolean
  slideIndex: number
  isRunning: boolean
  /** Documents that are pending will be asked for again. */
  isPolling: boolean
  /** A run was tried without all of its entries. */
  showsMissing: boolean
  isLeft: boolean
}

/** What follows from the state. */
export interface ValuationPageFacts {
  readonly readOnly: boolean
  readonly isOffline: boolean
  readonly isVehicleAvailable: boolean
  readonly isValuationAvailable: boolean
  /** Message key of why the catalogue cannot value this vehicle; empty when it can. */
  readonly valuateButtonTooltipText: string
  readonly canValuate: boolean
  /** None until all that it checks is loaded. */
  readonly validator: ValuationValidator | undefined
  readonly missingEntries: MissingEntry[]
  readonly shownInputs: { general: Record<'product' | 'value_indication' | 'taxation_type', boolean> }
  /** Nobody has said whether the earlier damage that the case names lowers the value. */
  readonly isAccidentOpen: boolean
  /** The general condition that was noted at the inspection is in no value. */
  readonly isStateOpen: boolean
  readonly slideNames: SlideName[]
  valuationProductHasTab(tab: ValuationTab): boolean
}

export interface StartUp {
  /** Builds the valuation anew, from this record or the server's. Never rejects: `loading` tells. */
  initCaseAndValuation(record?: ValuationRecord): Promise<void>
  showSlide(name: SlideName): Promise<void>
  /** Leads the user to the field, also in a closed section. */
  showEntry(entry: Pick<MissingEntry, 'key' | 'slide'>): Promise<void>
  /** Gives whether the server has everything that was typed; the user is told if not. */
  saveEntries(): Promise<boolean>
  /** A run would go without an entry that its field does not save. The user is led to it. */
  areEntriesValid(): Promise<boolean>
}

/** These reject when the server refuses. A field tells the user by itself; any other caller adds `.catch(caseErrorHandler)`. */
export interface FieldSaving {
  /** Takes numbers, and texts only for the paths that hold texts; see `valuationOperations`. */
  patch(path: string | Record<string, unknown>, value?: unknown): Promise<unknown>
  /** What a field binds to edit a member of the section "valuation" through `patch`. */
  field<Value>(name: string): {
    modelValue: Value | undefined
    'onUpdate:modelValue': (value: unknown) => void
    save: (value: unknown) => unknown
  }
  onTaxationTypeChange(type: { value: string; label: string } | undefined): Promise<unknown>
  /** Takes the case's, which a run or the results page may have set. */
  initTaxationType(): Promise<void>
  confirmAssessorDefinition(isConfirmed: boolean): Promise<unknown>
  resetCorrection(type: Correction): Promise<unknown>
  setRepairCostsByCalculation(): Promise<unknown>
  setRepairCostsByStateAssessment(): Promise<unknown>
  /** Somebody stands by an entry although what it goes by has changed. */
  stillRight(entry: string): Promise<unknown>
  /** One in percent follows the price. */
  openTradeMargin(): Promise<void>
  canCalculateNumberOfOwners(): boolean
  patchNumberOfOwnersByCalculation(): Promise<unknown>
  hasDamages(): boolean
  openCopyVehicleCommentModal(): Promise<void>
  handleBodySelectionChanged(body: VehicleBody, isValued: boolean): Promise<unknown>
  preselectBody(): void
  /** For changes of equipment, tyres and bodies, whose answers say nothing about the results. */
  markOutdated(): void
}

/** These tell their failures themselves. */
export interface Commands {
  storeProductAndRefreshdocTypes(): Promise<void>
  /** Gives whether the documents may go; asks only when there are any. */
  checkForExistingDocuments(title?: string, text?: string): Promise<boolean>
  getAvailableDocuments(): Promise<void>
  switchToManual(): Promise<void>
  deleteValuation(): Promise<void>
  showValuationActionSheet(): void
  editCase(): void
}

export interface EquipmentUpdate {
  /** Asks for what the target still lacks, then reads equipment, bodies and taxation type. Gives whether all of it went through. */
  updateEquipment(target: 'VALUATION' | 'TECHNICAL_VALUATION'): Promise<boolean>
  /** The reading alone. */
  reloadEquipment(): Promise<boolean>
  /** From then on, extras are shown with what they are worth whenever another age of the vehicle is stored in this valuation. */
  followAge(valuation: CaseValuation): void
}

export interface Run {
  /** Gives whether the vehicle was valued. Where it was not, the user knows why. */
  valuateVehicle(): Promise<boolean>
  /** The run, and then its documents. Ends when they are ordered. */
  checkValuationDocumentsAvailability(): Promise<void>
  /** Asks again for the documents that are pending. */
  refreshDocuments(): void
}

/** The valuation tab while it is open; reactive. */
export type ValuationPage = ValuationPageState &
  ValuationPageFacts &
  StartUp &
  FieldSaving &
  Commands &
  EquipmentUpdate &
  Run

export const valuationPageKey: InjectionKey<ValuationPage> = Symbol('valuation page')

export const useValuationPage = (): ValuationPage => inject(valuationPageKey)!
