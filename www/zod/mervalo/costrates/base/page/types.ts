/** The page object of every page that edits cost rates. */
import type { NumberOptions } from '../../../../global/numbers.ts'
import type { ZavInstance } from '../../../../global/zavInstance.ts'
import type { APP, blockType, COSTRATEPAGE } from '../constants.ts'
import type {
  AdditionalData,
  CostRateChapter,
  CostRateData,
  CostRateFactors,
  CostRateSelection,
  HierarchyData,
  MaterialCategory,
  TypeSpecificCdData,
  Versioned,
} from '../records.ts'
import type { ChapterModule, Descriptor, FieldRule, FieldType } from '../types.ts'
import type {
  getCostratesFactorValue,
  getformatOptions,
  getPlainText,
  getTextValue,
  renderSpanText,
} from '../values.ts'
import type { MethodChange } from './methodChange.ts'

interface PageInfo {
  page?: (typeof COSTRATEPAGE)[keyof typeof COSTRATEPAGE]
}

/** What comes with a set. They follow the set that was loaded last. */
export interface RateSettings {
  /** Unlike `additionalData` of the page's data, which stays that of the first set. */
  currentAdditionalData: AdditionalData
  dataCurrency: string
  dataTimeUnitName: string
  workTimeUnitName: string
  dataLacquerTimeUnitName: string
  decimalSeparator: string
  groupingSeparator: string
  thousandsSeparator: string
  decimalPlaces: number
  formatOptions: NumberOptions
  productVariante: string
  pageInfo: PageInfo
  typeSpecificCdData?: TypeSpecificCdData
  hasVehicleManufTimeUnit: boolean
  manufacturerUnitsPerHour: number
  isManufacturerTimeUnitSystem: boolean
  isAETimeUnitSystem: boolean
  AEUnitsPerHour: number
  isAztLacquerInHours: boolean
  isNetherlandsProcess: boolean
  isCzechSlovakeiProcess: boolean
  wordsNotAllowed2Overwrite: string[]
  isVehicleOpel: boolean
  canUseGoodwillSystemRuleset: boolean
  colorNameSeparator: string
  hierarchyData: HierarchyData | null
}

export interface Settings {
  /** The separators that the page had before its first set. */
  ownSeparators?: { decimalSeparator?: string; thousandsSeparator?: string }
  /** Set by the manufacturer's goodwill system, for the placeholders {8}, {9} and {7}. */
  manufOpelStandartRate1?: number | null
  manufOpelStandartRate2?: number | null
  manufOpelLabelLevelInfo?: string | null
  updateAddtionalData(data?: Partial<CostRateData>): void
  addWordsNotAllowed2Overwrite(category: Pick<MaterialCategory, 'valueSep'>): string[]
  /** For labels and messages, never for what a user has typed. Plain text in and out. `active` is the place of a lacquer tab. */
  setupPlaceholder(text: string, active?: number): string
}

export interface ChapterLoading {
  /** Module name to the fields of its tab, followed by the bounds that they inherit. */
  vMap: Record<string, Descriptor[] | undefined>
  /** The tabs of the lacquer chapter. A click on a header chooses its method; `activateTab` only shows it. */
  costrateTabsUI?: HTMLElement
  /** Appends the frames of `chapters` that are not there yet, then fills those of `data`. Never rejects: it tells the user. */
  renderChapterWithContent(
    chapters: CostRateChapter[] | null | undefined,
    data: CostRateData,
    callback?: () => void,
  ): Promise<void>
  /** Shows a reply that carries a record. What it does not carry stays as it is. */
  refreshChapters(reply: CostRateData): Promise<void>
  getViewData(module: Pick<ChapterModule, 'getVData'>, jsFactor: string): void
  addRules(factorModuleName: string, property: string, type: FieldType, rules: FieldRule): void
  /** The choice of a set goes with them. */
  removeFactorChapters(): void
  removeFactorChaptersContent(): void
}

export interface SetActions {
  /** Gives nothing for a selection without a set. Rejects, once the user has been told, with the page as it was. */
  onSelectCostRate(
    lkz: string | undefined,
    selection: CostRateSelection,
    currency?: string,
    callback?: () => void,
  ): Promise<CostRateData> | undefined
  onDafaultChange(lkz: string, setLnr: number | string | null | undefined): void
  onOpenLacquerInfo(data: CostRateData): void
}

export interface LockTest {
  /** With 2 only the parent locks a field, else the set itself does too. */
  blockTypeRestriction?: 1 | 2
  getParentBlockType(factorName: string, property: string): number | undefined
  /** Also true for every field of a page that is for viewing only. */
  checkBlockedTypeRestriction(factorName: string, property: string, ownBlockType?: number | null): boolean
}

/** What the kinds of page replace. */
export interface PageHooks {
  getCheckBoxVal(input: HTMLInputElement | null): boolean | null
  getPageInfo(): PageInfo
  shouldEmptyChapter(frame: Element): boolean
}

export interface CostRateMembers extends Settings, ChapterLoading, SetActions, LockTest, PageHooks {
  blockType: typeof blockType
  COSTRATEPAGE: typeof COSTRATEPAGE
  APP: typeof APP
  errorCss: string
  calculationWithoutLacquerLogic: string
  msgPrefix: string
  manufMaterials: readonly string[]
  /** Whether the page runs in the frame of the web's part selection. */
  isZidAdActivity(): boolean
  /** Reads the form into the page's record, or into a copy of it. */
  fulfillFactors(clone?: boolean): CostRateFactors
  /** A copy of the record as a set in a hierarchy saves it: with the locks of its controls, without what it inherits. */
  applyHiearchyToBlockedPositions(): CostRateFactors
  /** Rejects while a mandatory field is empty; shows nothing. */
  checkForMandatoryFields(): Promise<void>
  /** Nothing while the repair is calculated by the same paint method as in the form that was saved last. */
  methodChange(savedFactors?: string): MethodChange | null
  getCostratesFactorValue: typeof getCostratesFactorValue
  getPlainText: typeof getPlainText
  getformatOptions: typeof getformatOptions
  getTextValue: typeof getTextValue
  renderSpanText: typeof renderSpanText
}

export interface RatePageData extends CostRateData, Versioned {
  currentCRSelection?: CostRateSelection
  contextLnr?: number
  isReadOnly?: boolean
  /** The record holds input that is not saved. */
  isUnsaved?: boolean
  /** The phone's page, which reaches no dispatcher. */
  mobileMode?: boolean
  isHasVirtualKeyboard?: boolean
  isHideVirtualKeyboardIcons?: boolean
}

export type CostRatePage<Data = RatePageData> = Omit<ZavInstance, 'data'> &
  CostRateMembers &
  RateSettings & { data: Data }

/** Members are passed on alone, so they find each other through this. */
export const ratePage = (): CostRatePage => zavInstance as unknown as CostRatePage
