import type { Closable, PositionRow } from '../../records.ts'

/** Texts are ready to be shown. */
export interface LacquerRow extends PositionRow {
  /** The level, short and in words. */
  caplLs?: string
  caplLsDesc?: string
  /** Working position number. */
  caplAp?: string
  /** Points of material. With CZ the painted area; with Cesvimap and by hand the time. */
  cakpAnz?: string | number
  /** Material, time, wage, and the amount of all. */
  caplBetrLm?: string
  caprAnz?: string
  caprBetrGes?: string
  cakpBetrGesK?: string
  /** With CZ the scratches; with Cesvimap and by hand the material. In a manual grid the time. */
  cakpMass1?: string
  /** The finish. In a manual grid the material. */
  cakpMass2?: string
  /** Of goodwill paint, the part. */
  capwAp?: string
}

/** A material by its name, and its weight in grams. */
interface LacquerAmountRow extends PositionRow {
  caksBenn?: string
  caksSum?: number
}

/** What the columns depend on. */
export interface LacquerLayout {
  /** "MANUFACTURER_SPECIFIC", "CZ", "CESVIMAP", "FULLY_MANUAL" or "AZT". Any other is the Euro method. */
  lacquerMethod?: string
  hasSpotRepairItemNumber?: boolean
  hasCzManualItemNumber?: boolean
  hasCesvimapManualItemNumber?: boolean
  hasFullyManualItemNumber?: boolean
  isWageAndMaterialFlatPerHour?: boolean
  /** The same for the paint work at risk. */
  isLacquerWorkMaterialFlatAmountRelevant?: boolean
  /** The material stands with its points, before the time. */
  isLacquerMaterialRelevant?: boolean
  /** The material stands without points, after the wage. */
  isLacquerMaterialFlatPercentRelevant?: boolean
  lacquerMaterialFlatPercentText?: string
  manualMode?: boolean
  /** Empty for hours. */
  lacquerTimeUnitName?: string
  lacquerMaterialUnitName?: string
}

export interface LacqueringRecord extends Closable, LacquerLayout {
  hasLacquering?: boolean
  lacqueringData?: LacquerRow[]
  hasCzManualLacquering?: boolean
  czManualLacqueringData?: LacquerRow[]
  hasCesvimapManualLacquering?: boolean
  cesvimapManualLacqueringData?: LacquerRow[]
  hasFullyManualLacquering?: boolean
  fullyManualLacqueringData?: LacquerRow[]
  cesvimapLacquerAmounts?: LacquerAmountRow[]
  hasHailDamageLacquering?: boolean
  hailDamageLacqueringData?: LacquerRow[]
  hasSpotRepair?: boolean
  spotRepairData?: LacquerRow[]
  hasLacquerFlatList?: boolean
  lacquerFlatListData?: LacquerRow[]
  hasGuaranteeGoodwillData?: boolean
  guaranteeGoodwillData?: LacquerRow[]
  disclaimerCZ?: string | null
}
