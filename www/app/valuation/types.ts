import type { DataRecord } from '../entities/paths.ts'
import type { ResultCodeEnvelope, StatusEnvelope } from '../shell/types.ts'

/** The valuation's addresses answer with members of both envelopes. A run that fails comes with HTTP 200 and `status` "FAIL". */
export type ValuationAnswer<Content = unknown> = ResultCodeEnvelope &
  Partial<Omit<StatusEnvelope, 'message'>> & { content?: Content }

/** Something that a valuation needs, and that the case lacks or holds wrongly. */
export interface ValuationIssue {
  location: string
  field?: string
  /** Which party, with the location "PARTICIPANT". */
  id?: string | number
  /** The reason; without one the value is plainly invalid. */
  message?: string
  data?: { min?: unknown; max?: unknown; source?: string; [parameter: string]: unknown }
}

export interface ValuationDocumentRecord {
  id: string
  state: 'NONE' | 'PENDING' | 'READY'
  /** The document type in capitals. */
  category: string
  properties?: { id: string; value?: unknown }[]
  filename?: string
  /** Once it is ready. */
  link?: string
  created?: string
}

/** An amount stands net under its name, and with tax under the name with "_gross". */
export type Amounts<Name extends string> = Record<Name | `${Name}_gross`, number>

export type Correction = `${'initial_registration' | 'mileage' | 'owner' | 'condition'}_correction`

/** These add up to `total`; a deduction is negative. */
export type ValueLine =
  | 'base_price'
  | Correction
  | 'equipment'
  | 'tires_correction'
  | 'bodies_value'
  | 'increase_in_value'
  | 'decrease_in_value'

/** What the last run has found. Net prices and margins follow the taxation type, all else the standard rate. */
export type ValuationResults = Amounts<
  | 'original_price'
  | ValueLine
  | 'total'
  | 'repair_costs'
  | 'sales_price'
  | 'margin'
  | 'purchase_price'
  | 'actual_cash_value'
  | 'market_value'
> &
  Partial<Amounts<'margin_assessor'>> & {
    tax_type: string
    bodies: ({ id: string; title: string } & Amounts<'value'>)[]
  }

export interface ValuationRecord extends DataRecord {
  id?: string
  valuation: DataRecord & { results?: ValuationResults; dossier_id?: string | number | null }
  vehicle?: DataRecord
  calculation_result?: { repair_costs?: number | null }
  state_assessment_result?: { dealer_proc_price_considered?: number | null }
}

/** `kind` is the list that the item belongs to. */
export interface EquipmentTarget {
  id: string
  kind: string
  equipmentId: string | number
}

export type TradeMargin = Partial<Record<'margin_percentage' | 'margin_assessor' | 'margin_assessor_gross', number>>
