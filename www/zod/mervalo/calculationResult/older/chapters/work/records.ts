import type { Closable, PositionRow } from '../../records.ts'

/** Texts are ready to be shown. */
export interface WorkRow extends PositionRow {
  /** Working position number; of goodwill work, the part. */
  capwAp?: string
  /** Trade, level and time. */
  caprKzArbaString?: string
  caprLnrStufe?: string
  caprAnz?: string
  /** The time in the BVAT grid. */
  cakpAnz?: string
  /** Dents. */
  cakpMass1?: string | number
  /** The amount. */
  cakpBetrGes?: string | number
}

export interface WorkRecord extends Closable {
  workingDataJson?: WorkRow[]
  /** It is not shown, but without it there is no main grid. */
  workingDataSubgrid?: Record<string, WorkRow[]>
  maintenanceWorkingData?: WorkRow[]
  /** Dents that are pulled before painting. */
  hailDamageWorkingData?: WorkRow[]
  /** By the method of the German Commission, and their sums. */
  hailDamageDtCommWorkingData?: WorkRow[]
  hailDamageDtCommSummWorkingData?: WorkRow[]
  hailDamageBvatWorkingData?: WorkRow[]
  /** The title of the BVAT grid. */
  methodName?: string
  hasGuaranteeGoodwillData?: boolean
  guaranteeGoodwillData?: WorkRow[]
  /** No working position numbers. */
  hideEtn?: boolean
  isUseWorkTimeUnitsOfManufacturer?: boolean
  workTimeUnitName?: string
  /** Only false gives the hail grids a column of dents. */
  isDentsCountInProtocol?: boolean
  /** Only false takes the column away. */
  hasDamageDtCommItemNumber?: boolean
  hasHailDamageFlat?: boolean
  hasHailDamageBvatItemNumber?: boolean
}
