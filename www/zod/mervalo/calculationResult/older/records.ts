/** The data of the older result page. Only types stand here, which page and server share. */
import type { BlanketValues } from '../../../calcResult/model/records.ts'
import type { DepreciationData } from '../../../global/depreciationFormula.ts'
import type { ContactOutput } from '../../templates/records.ts'
import type { VehicleRecord } from '../../vehicleChapter/rows.ts'
import type { DeductibleBIWRecord, DiscountListRecord, DiscountSumRecord } from './chapters/discounts/records.ts'
import type { DoubleRequestComparison } from './chapters/doubleRequest/records.ts'
import type { LacqueringRecord } from './chapters/lacquering/records.ts'
import type { LegendRecord, ProtocolRecord } from './chapters/protocol/records.ts'
import type {
  AdditionalCostsRecord,
  EquipmentOrigin,
  EquipmentRecord,
  SpoRecord,
  SurchargeDiscountRecord,
} from './chapters/records.ts'
import type { RiskExtensionRecord } from './chapters/riskExtension/records.ts'
import type { SparePartRecord } from './chapters/spareParts/records.ts'
import type { SummaryRecord } from './chapters/summary/records.ts'
import type { WorkRecord } from './chapters/work/records.ts'

export interface Closable {
  isChapterClosed?: boolean
}

/** A row of any grid: what the cell formatters read. */
export interface PositionRow {
  /** A recalculation sends it when the row's box is ticked. */
  id?: string | number
  /** The user has entered the position, so it is changed in the part selection and has no box. */
  isInCadv?: boolean
  isOptional?: boolean | null
  isOptionalSel?: boolean
  /** Repair code. */
  cakpRc?: string
  /** Process number. */
  cakpDvn?: number | string | null
  /** Process name. */
  cakpBenn?: string
  /** The first one stands in every number column of the row. */
  prices?: number[]
  /** How the work time was entered. */
  caprType?: number | null
  /** 1 for a derived price, 2 and 5 for one from a ranking. */
  derived?: number
  manValue?: number
  manAmount?: boolean
  manHailPrice?: boolean
  withFlattingHelp?: boolean
  countryZavCode?: string
  manPrice?: number
  pricePrefix?: string
  manPriceInclusiveMaterial?: number
}

interface InformationRecord {
  protocolWarnings?: { message: string; details?: string[] }
  optComparisionMessage?: string
}

interface ContractRecord extends Closable {
  isSwitzerlandProcess?: boolean
  /** Order reference. */
  cafiOrdNr?: string
  cafiName?: string
  /** Bill number. */
  cafiRechNr?: string
  /** The day on which it was made. */
  cafiZpErst?: string
  /** Surname and first name of the contact person. */
  cpkkName?: string
  cpkkVorname?: string
}

export interface InsuranceRecord extends Closable {
  insuranceName?: string
  /** Day of the accident. */
  cavdDatumScha?: string
  /** Policy number. */
  cavdVersschNr?: string
  /** Day of the inspection. */
  cavdDatumBesi?: string
  /** Claim number. */
  cavdSchadenNr?: string
  damageType?: string
  insuranceType?: string
  franchise?: string
  transferDeclaration?: string
  hasAddressDataOpponent?: boolean
  /** With the title above the address. */
  opponent?: ContactOutput & { cavdKzVersUm?: string }
  printManualInsuranceData?: boolean
  address?: ContactOutput
}

interface PartyRecord extends Closable {
  contactAddress?: ContactOutput
}

interface CommentRecord {
  orderComment?: string
  processComments?: { dvn: string; dvnText: string; comment: string }[]
}

/** Common, optimised, glass, ranking prices, universal subtype, alternative parts. */
export type CalcType = 1 | 2 | 3 | 8 | 9 | 10

/** A chapter is drawn when its record is there. */
export interface ChapterRecords {
  information?: InformationRecord
  contract?: ContractRecord
  vehicle?: VehicleRecord & EquipmentOrigin & Closable
  ownerAddress?: ContactOutput
  insurance?: InsuranceRecord
  driver?: PartyRecord
  garage?: PartyRecord
  calcType?: Partial<Record<`hasCalcType_${CalcType}`, boolean>>
  equipment?: EquipmentRecord
  comment?: CommentRecord
  sparePart?: SparePartRecord
  spoData?: SpoRecord
  addCosts?: AdditionalCostsRecord
  work?: WorkRecord
  lacquering?: LacqueringRecord
  surchargeDiscount?: SurchargeDiscountRecord
  summary?: SummaryRecord
  riskExtension?: RiskExtensionRecord
  discountQuinto?: DiscountListRecord
  discount?: DiscountListRecord
  deductibleBIW?: DeductibleBIWRecord
  discountSum?: DiscountSumRecord
  /** `currencyInformation` is markup. */
  blanketCalculation?: BlanketValues & { currencyInformation?: string }
  legend?: LegendRecord
  protocol?: ProtocolRecord
  depreciation?: DepreciationData & Closable
}

export interface DoubleRequestData extends DoubleRequestComparison {
  isDoubleRequest?: boolean
  /** The comparison with the earlier request must be confirmed before any result is shown. */
  doubleRequestDialogActive?: boolean
  doublerequestReason?: string[] | Record<string, string>
  countDeltaPositions?: number
  countDeltaEquipments?: number
}

export interface OlderResultData extends ChapterRecords, DoubleRequestData {
  currency?: string
  decimalPlaces?: number
  supportMail?: string
  /** False for users who write from their own mail program, and get a draft. */
  showEmailClient?: boolean
  calcTypeNum?: CalcType
  lacquerMethodLabel?: string
  /** New for old is among the deductions. */
  discountNfaInCalculate?: boolean
  /** The stored result is out of date. */
  isRecalcRequired?: boolean
  activeCountry?: string
  /** By which alternative parts were chosen last. */
  spoProfile?: string
  partLinkMode?: unknown
}
