import type { Doubt } from '../calculation/doubts.ts'
import type { LocaleData } from '../entities/locales.ts'
import type { Translations } from '../entities/translatableEntity.ts'
import type { FileRecord } from '../media/store/types.ts'

export type LightState = 'GREEN' | 'YELLOW' | 'RED' | 'NONE'
export type CoverSheet = 'NONE' | 'DAMAGE_INSPECTION' | 'REPAIR_COST_REPORT' | 'ABOVE_AVERAGE_COSTS'
export type ImageDestination = 'POSITION' | 'ATTACHMENT' | 'POSITION_AND_ATTACHMENT' | 'NONE'

/** A record whose named members have a text for each language. */
interface Translated<Name extends string> {
  _translated?: Partial<Record<Name, { t9n: Translations }>>
}

export interface SchemeEntry {
  id: string
  title: string
}

export interface TextBlockRecord extends Translated<'content'> {
  id: string
  client_id: string
  item_id: string
  title: string
  content: string
  sort_order: number
}

export interface ImageCommentRecord extends Translated<'comment'> {
  id?: string
  comment?: string
}

/** A file of the case; `order` is its place among the photos of its position, from 1. */
export type ImageRecord = FileRecord & { rendered?: boolean; selected?: boolean }

export interface DocumentRecord {
  id?: string
  locale_key?: string
  filename?: string
  link?: string
  url?: string
  created?: string
  /** The repair has come to another amount since. */
  outdated?: boolean
  /** Why it was not made. */
  error?: string
}

export type Amount = 'repair_cost_total' | 'value_red_there_of_above_average' | 'dealer_proc_price_considered'

export interface PositionRecord extends Translated<'title' | 'comment'>, Record<Amount, number | null> {
  id: string
  client_id: string
  title: string
  image_upload_available: boolean
  repair_costs_available: boolean
  textblocks: Partial<TextBlockRecord>[]
  mandatory?: boolean
  sort_order?: number
  state?: LightState
  edited?: boolean
  comment?: string | null
  /** The repair cost that the server has; the editor notes it, and it is never sent. */
  _repair_cost_total?: number | null
  /** The id of the case. */
  vehicle_id?: string
  images?: ImageRecord[]
  /** The report's languages in which its title or comment is older than in another. */
  outdated_texts?: string[]
  /** What speaks against its amounts. Every answer of the server says all of that. */
  doubts?: Doubt[]
  zav_contract_number?: number | string | null
  /** Work on that contract for which nobody has said yet which equipment the car has. */
  unasked_repairs?: string[]
  /** Those of its repair calculation. */
  documents?: DocumentRecord[]
}

/** What the server answers to an edit of a position. For a repair cost it proposes the part that is above average. */
export type PositionAnswer = Partial<PositionRecord> & { value_red_there_of_above_average_temp?: number | null }

interface DefinitionItem {
  mandatory?: boolean
  sort_order?: number
  data?: Partial<PositionRecord>
}

/** A group of positions. */
export interface DefinitionRecord<Item = DefinitionItem> extends Translated<'title'> {
  id: string
  client_id: string
  scheme_id: string
  title: string
  items: Item[]
  sort_order?: number
}

export interface ReportValuationRecord {
  relative_vehicle_value: number | null
  decrease_in_value: number | null
  /** The lines that the decrease is the sum of. */
  decrease_in_details?: unknown[] | null
  /** The valuation's documents that were made together with the report. */
  link_condition_report: string[] | null
  zav_product_variant: string
  documents?: DocumentRecord[]
}

export type PrintFlag = 'print_repair_cost_total' | 'print_red_there_of_above_average' | 'print_proc_price_considered'

export interface ReportRecord
  extends
    Translated<'item_comment_state_green'>,
    Record<PrintFlag, boolean | null>,
    Record<`result_${Amount}`, number | null> {
  id?: string
  client_id: string
  vehicle_id: string
  title: string
  original_scheme_id: string
  contract_number: string | null
  customer_number: string | null
  /** In percent of the price when new. */
  relative_vehicle_value: number | null
  document_link: string[] | ''
  documents: DocumentRecord[] | null
  /** They would say something else if they were made now. */
  documents_outdated?: boolean
  print_condition_certificate: boolean | '' | null
  print_image_destination: ImageDestination | ''
  template_code: string
  template_value: string
  valuation_code: string | null
  valuation_value: string | null
  valuation: Partial<ReportValuationRecord>
  locales?: LocaleData[]
  locale_default_key?: string
  print_definitions?: Partial<DefinitionRecord>[]
  process_definitions?: Partial<DefinitionRecord>[]
  cover_sheet?: CoverSheet
  /** The report keeps its scheme for good. */
  fix?: boolean
  dealer_proc_price_considered?: number | null
}

export interface CreateOption {
  code: 'copy_considered_price' | 'refresh_valuation_documents' | 'create_state_assessment'
  /** Message key of its label. */
  value: string
  selected: boolean
}

export interface GeneratedDocuments {
  files?: DocumentRecord[]
  /** The report first; then the two documents of the valuation, if they were made. */
  link?: string[]
}
