import type { Closable, PositionRow } from '../../records.ts'

export interface SparePartRow extends PositionRow {
  /** Part number. */
  capmEt?: string
  /** What the part search starts with. */
  capmEtSearch?: string
  /** Quantity, price of one and price of all, ready to be shown. */
  cakpAnz?: string
  cakpBetrEinh?: string
  cakpBetrGesK?: string
  /** Wear in percent and as an amount. */
  cakpMass2?: number
  cakpMass3?: number
  /** One part that stands for several process numbers. */
  isCakpCombination?: boolean
}

interface ContainedPartRow extends PositionRow {
  cakpBetrGesK?: number
}

export interface SparePartRecord extends Closable {
  hasSparePart?: boolean
  sparePartData?: SparePartRow[]
  hasSparePartForSubgrid?: boolean
  /** By the id of a combination. */
  sparePartDataSubgrid?: Record<string, ContainedPartRow[]>
  hasMaintenanceSparePart?: boolean
  maintenanceSparePartData?: SparePartRow[]
  hasHailDamageSparePart?: boolean
  hailDamageSparePartData?: SparePartRow[]
  hasWearCalculation?: boolean
  wearTyre?: string | number
  wearComponent?: string | number
  /** No part numbers, and no search for them. */
  hideEtn?: boolean
}
