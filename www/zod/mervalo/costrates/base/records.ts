/** What the server sends with a set of cost rates. Only types stand here, which page and server share. */
import type { ChapterRecord } from '../../../global/pageRecord.ts'
import type { Factor } from '../../../zaziduvarureriv/model/activityRelatedData.ts'

export type { Factor }

export type LacquerFactorName = `${'Euro' | 'Manufacturer' | 'Azt' | 'Cz' | 'Cesvimap' | 'FullyManual'}LacquerFactor`
export type FactorName =
  | LacquerFactorName
  | `${'Calculation' | 'LabourCost' | 'SparePart' | 'WearoutCalculation' | 'Metadata' | 'DiscountRule'}Factor`
  | `${'Glass' | 'GarageRules' | 'Custom' | 'VevavCalculation'}Factor`

/** Factor name to factor. A tab shows only the properties that its factor holds. */
export type CostRateFactors = Record<string, Factor | undefined>

/** A wage or a discount: the mode tells what the value means. */
export interface ModeValue {
  value?: unknown
  mode?: number | null
}

/** Property to block type. */
export type BlockedPositions = Record<string, number | undefined>

export interface CostRateChapter extends ChapterRecord {
  /** Names the module that fills the frame. */
  jsFactor?: string
}

/** `key` is what the record holds, `value` what the user reads. */
export interface SelectItem {
  key: string | number
  value: string | number
  /** As a JSON text for a lacquer type that was read from the VIN. */
  optData?: string | OptionData
}
export interface OptionData {
  datastyle?: string
  dataclass?: string
  hasTypeVin?: boolean
}
export interface SelectItemGroup {
  id: string
  group: string
  options: SelectItem[]
}

export interface LacquerMethodEntry {
  intKey: number
  msgKey: string
  jsFactor?: string
  selected: boolean
  /** The place of its tab. */
  activeIndex: number
  /** Painted parts for which it has no level of their own, so that the nearest would count. */
  partsAtOtherLevel?: string[]
}
export interface LacquerTypeEntry extends SelectItem {
  isPearl?: string
  /** The number of coats. */
  level?: number | string
}

/** What the manufacturer asks for a material. `label` is a message key. */
export interface MaterialPrice {
  value: number
  label: string
}
/** By the property that takes the user's own price. */
export type MaterialPrices = Record<string, MaterialPrice>

/** The two rates of the guarantee and goodwill system; each stands under its rule key. */
export interface StandardRates {
  ruleKeys: [string, string]
  msgKey1: string
  msgKey2: string
  [ruleKey: string]: unknown
}

export interface MaterialCategory extends SelectItem {
  readOnly?: boolean
  /** Words, each followed by ";". */
  valueSep?: string
}

/** What a price category makes of the cost per point. */
export interface CategoryReply {
  value?: number | string | null
  readOnlyCost?: boolean
  readOnlyName?: boolean
}

export interface TypeSpecificCdData {
  workTimeUnitsPerHour?: number
  lacquerMaterialUnitName?: string
}

export interface HierarchyData {
  /** "TOP", "MIDDLE" or a lower level; only on the administration page. */
  hierarchyLevel?: string
  isNew?: boolean
  /** The factors of a new set that were not saved yet; all, when absent. */
  newFactors?: string[]
  /** The values and locks that come from above. */
  inheritedCostRates?: CostRateFactors
  /** Factor name to the properties that have a value of their own. */
  overriddenPositions?: Record<string, string[] | undefined>
}

/** Currency, units, number format and flags of a set. */
export interface RateContext extends HierarchyData {
  /** The country's code, such as "D". */
  lkz?: string
  dataCurrency?: string
  /** The unit in which wages are entered. */
  dataTimeUnitName?: string
  /** The unit into which the hint behind a wage converts it. */
  workTimeUnitName?: string
  dataLacquerTimeUnitName?: string
  decimalPlaces?: number
  decimalSeparator?: string
  groupingSeparator?: string
  productVariante?: string
  typeSpecificCdData?: TypeSpecificCdData
  isManufacturerTimeUnitSystem?: boolean
  isAETimeUnitSystem?: boolean
  isAztEuroLacquerInHours?: boolean
  isNetherlandsProcess?: boolean
  isCzechSlovakeiProcess?: boolean
  isVehicleOpel?: boolean
  canUseGoodwillSystemRuleset?: boolean
  /** A lock does not spread from a field to those around it. */
  dontBlockRelatedPositions?: boolean
}

export type ByLacquerFactor<Item> = Partial<Record<LacquerFactorName, Item[]>>

/** What is usual in a country. It is shown beside the fields. */
export type CountryRates = Partial<
  Record<
    | 'additionalCostsFlatAmount'
    | 'vatRate'
    | `${'sparePartsDisposalCosts' | 'procurementCostsPercent' | 'procurementCostsBiWPercent'}${'' | 'Max'}`
    | `smallSparePartPercentOf${'Part' | 'Wage'}${'' | 'Min' | 'Max'}`,
    number | null
  >
>

/** The context of a set, and what its tabs offer. */
export interface AdditionalData extends RateContext {
  /** Factor name to the properties that change no result of this server. */
  idleRates?: Record<string, string[] | undefined>
  /** False where no case could change a stored appreciation. */
  isAppreciationFinal?: boolean
  canShowPreparationAndSetupTimePercent?: boolean
  vehicleType?: string | number
  /** The vehicle's make, or all makes to choose from. */
  manufacturer?: string | number | SelectItem[]

  countrySpecificCdData?: CountryRates
  /** The earlier ones are the group "HISTORY". */
  priceDateList?: SelectItemGroup[]

  /** The company's sets. */
  garageRules?: SelectItem[]
  allTyresAge?: SelectItem[]

  /** For what a set may hold. */
  insuranceCompanies?: SelectItem[]
  serviceProviders?: SelectItem[]
  vehicleTypes?: SelectItem[]
  fleets?: SelectItem[]
  insuranceTypes?: SelectItem[]
  vehicleAgeOrigins?: SelectItem[]

  /** By `intKey`. */
  lacquerMethods?: Record<string, LacquerMethodEntry>
  lacquerTypes?: ByLacquerFactor<LacquerTypeEntry>
  addition?: ByLacquerFactor<SelectItem>
  /** For the plastic parts too. */
  maskingWorkGlassCounts?: ByLacquerFactor<SelectItem>
  matBlackWindowFrameCounts?: ByLacquerFactor<SelectItem>
  materialCategoryList?: MaterialCategory[]
  czColorCounters?: SelectItem[]
  /** 1 when AZT offers a choice of data sets. */
  hasAztDatasetCounts?: number
  aztDatasetCounts?: ByLacquerFactor<SelectItem>
  /** The codes of the lacquer types with that many coats. */
  threeLayerLacquerMode?: (string | number)[]
  fourLayerLacquerMode?: (string | number)[]
  hasLacquerMaterialByManufucturer?: boolean
  /** For the stored type and additions. */
  lacquerManufMaterial?: MaterialPrices
  /** By the number of coats. */
  opelStandardRateData?: Record<2 | 3, StandardRates>
  /** The lacquer numbers that the VIN tells. */
  colorListLFromVin?: { optData?: { colorCode?: string } }[]
  hasHintDefaultLacquerMethod?: boolean
  hintDefaultLacquerMethod?: string | string[]
  /** 1 when the document on tinted clear coat applies. */
  is2CoatTintedClear?: number
  coat2TintedClearRemotePath?: string
  /** The file name of a method's document is appended to it. */
  lacquerInfoBasepath?: string
  languagePDF?: string
  /** Vehicle type and manufacturer, as the table of documents names them. */
  vtLacquerInfoUsed?: string
  mLacquerInfoUsed?: string
}

/** The page's data, and every reply that carries a set. */
export interface CostRateData {
  costRateFactors: CostRateFactors
  additionalData?: AdditionalData
  chapters?: CostRateChapter[]
}

export interface Versioned {
  /** Names the stored rates of a contract that the form starts from. It goes back with a save; not every server has it. */
  ratesVersion?: string
}

export interface SavedRates extends Versioned {
  /** The stored rates are no longer those that the form started from. Nothing was saved. */
  isOutdated?: boolean
}

/** The same for one contract, on the web and on the phone. */
export interface ContractRateData extends Required<CostRateData> {
  hierarchyData: HierarchyData
  contextLnr?: number
  repDbDataJSON?: string
  isReadOnly: boolean
}

export interface CostRateSelection {
  set: { lnr?: number | string | null }
  contexts?: { lnr?: number }[]
}
