/** The records of the chapters that need no file of their own for them. */
import type { Closable, PositionRow } from '../records.ts'

export interface EquipmentRow {
  /** Equipment number. */
  caavAv?: number | string
  desc?: string
  /** 1 for one that is not shown. */
  caavKzAnzeige?: number
}

export interface EquipmentRecord extends Closable {
  listStandardEquipments?: EquipmentRow[]
  /** The message key of that list's title. */
  standardOrOptional?: string
  listSpecialEquipments?: EquipmentRow[]
  listStandardAndSpecialEquipments?: EquipmentRow[]
  listAdditionalEquipments?: EquipmentRow[]
}

/** What the vehicle's record says about where its equipment comes from. */
export interface EquipmentOrigin {
  showTipZavEquipments?: boolean
  isVinRequest?: boolean
  isVinRequestWithCommonSerialUniversalSubtypeC?: boolean
}

export interface SpoRecord extends Closable {
  /** The sum of the maker's parts, and that of their alternatives. */
  before: number
  after: number | string
}

export interface AdditionalCostRow extends PositionRow {
  /** Markup with a check box. */
  deselect?: string
  /** Part number. */
  capmEt?: string
  /** Quantity, price of one and price of all, ready to be shown. */
  cakpAnz?: string
  cakpBetrEinh?: string
  cakpBetrGes?: string
}

export interface AdditionalCostsRecord extends Closable {
  additionalCostsData?: AdditionalCostRow[]
  maintenanceAdditionalCostsData?: AdditionalCostRow[]
}

/** Its box is sent when its id is a number. */
export interface SurchargeRow extends PositionRow {
  /** False hides repair code and process number. */
  isRootNode?: boolean
  cakpBetrGes?: number
  hideCheckbox?: boolean
  isInCalc?: boolean
}

export interface SurchargeDiscountRecord extends Closable {
  surchargeDiscountData?: SurchargeRow[]
}
