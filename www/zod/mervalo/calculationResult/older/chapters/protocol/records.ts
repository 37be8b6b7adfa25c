import type { Closable, PositionRow } from '../../records.ts'
import type { LabelledAmount, Shown } from '../summary/records.ts'

/** A position as it was entered. */
export interface EnteredRow extends PositionRow {
  /** Working time. */
  caprAnz?: number
  /** Price of one piece, and the pieces. */
  cakpBetrEinh?: number
  cakpAnz?: number
  /** Count and size of the dents. */
  cakpMass1?: number | string
  cakpMass2?: number | string
}

type TypeAmount =
  | `summary${'Material' | 'AdditionalCosts' | 'Wage' | 'Lacquer'}TotalForCalcType`
  | `summaryTotal${'Net' | 'Vat' | 'Gross'}${'ForCalcType' | 'AfterDiscounts'}`
  | `summaryDiscountsTotal${'Net' | 'Vat' | 'Gross'}`
  | 'vatPartsReplacementForCalcType'

/** The totals of one type of calculation. */
export interface TypeSummary extends Partial<Record<TypeAmount, string | null>> {
  calcType: number
  calcTypeInfoProtocol?: string
  hasPartsReplacementForCalcType?: boolean
}

export interface Tip {
  message: string
  details?: string[] | null
}

type Fact =
  | 'customerNumber'
  | 'userName'
  | 'serviceVersion'
  | 'dataVersion'
  | 'manufacturer'
  | 'manufacturerNo'
  | 'modelMainType'
  | 'modelSubType'
  | 'priceDate'
  | 'lacquerCalcWithouthConstants'
  | 'lacquerScratchProofCesvimap'
  | 'cesvimapLacquerAmountsString'
  | 'repairWageDent'

type TextList =
  | 'protocolLacquerAddtionalUnit'
  | `protocolEquipments${'' | 'UniversalSubTypC'}`
  | 'optionalParts'
  | 'protocolInputRPs'
  | `protocolSupressedRPs${'' | 'WithText'}`

/** Of the hail lists, 13 is that of the German Commission's method and 14 that of the BVAT. */
type RowList =
  | 'manualDataRPs'
  | 'cadvCaravanData'
  | 'manualPositionRPs'
  | `hailDamageProtocolDataJsonForCalcType1_${10 | 13 | 14}`

/** Texts are ready to be shown. A list that is there shows its title, also when it is empty. */
export interface ProtocolRecord
  extends
    Closable,
    Partial<Record<Fact, string>>,
    Partial<Record<TextList, string[] | null>>,
    Partial<Record<RowList, EnteredRow[] | null>> {
  /** Code and name of the paint type. The code "00" stands for none. */
  caffLackartId?: string
  caffLackart?: string
  /** Construction time. */
  cafhBz?: string
  /** The wages are shown. */
  isVvdEventOwnBrand?: boolean
  /** Those of three levels: at 1 for mechanics, at 2 for bodywork, at 3 for electrics. */
  repairWorkWages?: Record<number, string[] | null | undefined> | null
  lacquerFactorAdditonal?: LabelledAmount[]
  /** How many positions were entered. */
  protocolCadvCount?: string | number
  surchargeSettingsForProtocol?: { designation?: string; workType?: string; price?: string }[] | null
  summaryCalcType?: TypeSummary[]
  /** In the order of the summaries. */
  tipsCalcType?: Tip[][]
}

/** What the summary's record holds for the protocol. */
export interface LacquerRates {
  summaryLacquerWagePerHour?: Shown
  /** Its material groups are not shown. */
  isAustriaSwitzerlandProcess?: boolean
  summaryLacquerMaterialGroups?: { title: string; pricePerUnit?: Shown }[]
  summaryLacquerConstants?: LabelledAmount[]
  summaryLacquerMaterialSpotRepairRecord?: Shown
  summaryLacquerMaterialSpotRepairPrice?: Shown
  summaryLacquerMaterialIndexLine?: Shown
}

export interface LegendRecord extends Closable {
  /** Markup. */
  disclaimer?: string
  showPriceAlternativeLegend?: boolean
  showIflBfaPositions?: boolean
  showEquipmentLegends?: boolean
}
