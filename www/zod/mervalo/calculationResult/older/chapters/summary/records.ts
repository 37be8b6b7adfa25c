/*
 * Describes the data behind the summary chapter. Most amounts and flags are not written out as
 * members but put together from unions of names, which SummaryRecord turns into optional members.
 * A search for a full name such as summaryWageHoursTotal therefore finds its uses but not its
 * declaration.
 */
import type { Closable } from '../../records.ts'
import type { LacquerRates } from '../protocol/records.ts'

/** Ready to be shown. Zero and the empty text count as missing; a text of zeros does not. */
export type Shown = string | number | false | null | undefined

/**
 * One entry of the wages. Only the title is required, so code that reads the rest has to cope with
 * missing values.
 */
export interface WageEntry {
  title: string
  flatPrice?: boolean
  /** Follows the title of a flat price. */
  nameFlatPrice?: string
  timeUnits?: Shown
  hours?: Shown
  pricePerHour?: Shown
  totalPrice?: Shown
}

/**
 * The key is printed as the label, so it has to be a text for the reader and not a name from the
 * code.
 */
export interface LabelledAmount {
  key: string
  value: Shown
}

/**
 * All optional in the record, and a missing one works like false.
 */
type Switch =
  | 'hasPrintResult'
  | 'hasSummaryMaterialCosts'
  | 'hasSummaryAdditionalCosts'
  | 'hasSummaryWageCosts'
  | 'hasSummaryGoodwillSystemTotal'
  | 'hasSummaryLabourLumpSum'
  | 'hasSummaryWageDiscount'
  | 'hasHailFlat'
  | 'useTimeUnits'
  | 'hasSummaryLacquerCosts'
  | 'hasLacquerWithManualPrice'
  | 'hasSummarySurchargesDiscounts'
  | 'hasAdditionalCostsFlatAmount'
  | 'hasSummaryEvalBlock'
  | 'isNetherlandsProcess'

/** Each comes with its label, in a member that ends with "Text". */
export type LabelledPartsAmount =
  | 'summaryPartsInDecreaseContained'
  | 'summaryPartsDisposalCosts'
  | 'summaryPartsProcurementCosts'
  | 'summaryPartsInDecreaseAdded'
  | 'summaryConsumables'
  | 'smallMaterialFlatRate'
  | 'dentsAdhesiveMaterial'

/**
 * The second line derives the label of each amount, for example smallMaterialFlatRateText. A new
 * labelled amount thus needs only its name in the union above.
 */
type PartsValue =
  | LabelledPartsAmount
  | `${LabelledPartsAmount}Text`
  | `summary${'SpareParts' | 'PartsLumpSum' | 'WearApplied' | 'PartsProcurement' | 'MaterialTotal'}`

/**
 * The prefixes are joined with each ending in turn: HoursTotal gives both summaryWageHoursTotal
 * and summaryGoodwillSystemHoursTotal.
 */
type WageValue =
  | `summaryWage${'TimeUnitsTotal' | 'HoursTotal' | 'TotalBefore' | 'Total'}`
  | `summaryGoodwillSystem${'HoursTotal' | 'WagePerHour' | 'Total'}`
  | `summaryWorkLumpSum${'' | 'Total'}`
  | 'timeUnitName'
  | 'discountInProcent'
  | 'wageDiscount'
  | 'workTimeUnitInfo'

/**
 * Labels are members too and come with the data: franchiseLabelTotalNet stands beside the amounts.
 */
type TotalValue =
  | `summary${'AdditionalCosts' | 'Lacquer' | 'LacquerWageMaterial' | 'SurchargesDiscounts'}Total`
  | `additionalCosts${'Percent' | 'FlatSumAmount'}`
  | `summaryTotal${'Net' | 'Vat' | 'Gross'}`
  | `franchise${'' | 'Label'}Total${'Net' | 'Gross'}`
  | `vatPartsReplacement${'' | 'Label'}`
  | `wearTotal${'Net' | 'NetRound' | 'Vat' | 'Gross'}`
  | 'summaryVatLabel'

/**
 * Texts and values for the evaluation and for the notes at the foot of the table.
 */
type Note =
  | `summaryEval${'Error' | 'ValueText' | 'Value' | 'Difference'}`
  | 'currencyInformation'
  | 'feeAEValueString_0'

/**
 * The switches are plain booleans, all other generated members have the type Shown. A name that
 * moves from one union to the other changes its type.
 */
export interface SummaryRecord
  extends
    Closable,
    LacquerRates,
    Partial<Record<Switch, boolean>>,
    Partial<Record<PartsValue | WageValue | TotalValue | Note, Shown>> {
  summaryWages?: WageEntry[]
  /** What the sum of painting is made of. */
  lacquerValues?: LabelledAmount[]
  /**
   * Shown in the order of the array, above the total of surcharges and discounts.
   */
  surchargeDiscountsValues?: LabelledAmount[]
  /** 0 is green, 1 yellow, 2 red. */
  summaryEvalWarnLevel?: { level: 0 | 1 | 2; desc: string }
}
