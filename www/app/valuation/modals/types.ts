import type { KeptDraft } from '../../fields/keptDraft.ts'
import type { Option } from '../../shell/types.ts'
import type { ValuationEquipmentDialogOptions } from '../../vehicle/equipment/valuation/valuationEquipmentRowController.ts'
import type { PriceType } from '../constants.ts'

/** One reason for an increase or decrease in value. */
export interface DetailLine {
  description: string
  net: number | null
  gross: number | null
  sort_order: number
}

export interface ChangeInValueOptions {
  /** Dotted path of the lines in the valuation. */
  property: string
  priceType: PriceType
  title: string
  /** That was entered as a whole, in the price type. The first line begins with it. */
  amount?: number
  /** The dialog notes each change in it; the caller drops it once the lines are stored. */
  kept: KeptDraft<DetailLine[]>
}

export type ChangeInValueResult = { property: string; data: DetailLine[] } | false

export interface EditEquipmentOptions extends ValuationEquipmentDialogOptions {
  currency?: string
  /** Id of the body that carries the item, if one does. */
  owner?: string
}

export type MileageLists = Partial<Record<'mileage_unit' | 'mileage_source', Option[]>>
