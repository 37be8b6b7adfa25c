/*
 * Turns the plain record of a condition report into objects: definitions with positions, a
 * valuation, and documents grouped by language. The constructor first builds the collections, then
 * hands one set of languages to the report and both collections, and groups the documents last.
 * Languages can be set again later through `setLanguages`, and documents through `setDocuments`,
 * which keeps the record and the groups in step.
 */
import { EntitySkeleton } from '../../entities/entitySkeleton.ts'
import { LocalesCollection, type LocaleData } from '../../entities/locales.ts'
import { TranslatableEntity } from '../../entities/translatableEntity.ts'
import type { DocumentRecord, ReportRecord, ReportValuationRecord } from '../types.ts'
import { PrintDefinitionsCollection, ProcessDefinitionsCollection } from './definitions.ts'

/** An outside workflow provides the template of a language. */
export const TEMPLATE_CODE_EXTERNAL = 'EXTERNALLY_PROVIDED'

type DocumentsByLocale = Partial<Record<string, DocumentRecord[]>>

function groupedByLocale(documents: DocumentRecord[] | null | undefined): DocumentsByLocale {
  const groups: DocumentsByLocale = {}
  // Documents in 'de', 'en' and 'de' give two under 'de' and one under 'en', in their old order.
  // Those without a `locale_key` share the empty key. Each is a shallow copy, so setting a field
  // on a grouped document leaves the record's own untouched.
  for (const document of documents ?? []) (groups[document.locale_key ?? ''] ??= []).push({ ...document })
  return groups
}

export class CaseStateAssessmentValuation extends EntitySkeleton<ReportValuationRecord> {
  /**
   * `declare` only narrows the type. A real field could be initialised after `super()` and wipe
   * the data set there.
   */
  declare data: ReportValuationRecord
  documents: DocumentsByLocale

  constructor(record?: Partial<ReportValuationRecord>) {
    super({
      relative_vehicle_value: null,
      decrease_in_value: null,
      link_condition_report: [],
      zav_product_variant: '',
      ...record,
    })
    this.documents = this.getDocumentsGroupedByLocale()
  }

  hasProductVariant(code: string): boolean {
    // An empty code is refused first, as it would otherwise equal a variant that is empty too.
    return Boolean(code) && this.data.zav_product_variant === code
  }

  getDocumentsGroupedByLocale(): DocumentsByLocale {
    return groupedByLocale(this.data.documents)
  }
}

type ReportData = Omit<ReportRecord, 'print_definitions' | 'process_definitions' | 'valuation'> & {
  print_definitions: PrintDefinitionsCollection
  process_definitions: ProcessDefinitionsCollection
  valuation: CaseStateAssessmentValuation
}

/**
 * These fill in only for keys that the record lacks; a null in the record stays null.
 */
const defaults = {
  client_id: '',
  contract_number: '',
  customer_number: '',
  document_link: '',
  documents: null,
  original_scheme_id: '',
  print_condition_certificate: '',
  print_image_destination: '',
  print_proc_price_considered: null,
  print_red_there_of_above_average: null,
  print_repair_cost_total: null,
  relative_vehicle_value: null,
  result_dealer_proc_price_considered: null,
  result_repair_cost_total: null,
  result_value_red_there_of_above_average: null,
  template_code: '',
  template_value: '',
  title: '',
  valuation_code: '',
  valuation_value: '',
  vehicle_id: '',
} as const

/** The condition report of a case. The record that it is built from keeps its plain lists. */
export class CaseStateAssessment extends TranslatableEntity(EntitySkeleton<ReportData>) {
  declare data: ReportData
  /** Null while new ones are being made. */
  documents: DocumentsByLocale | null = null

  constructor(record?: Partial<ReportRecord> | null) {
    super({
      ...defaults,
      ...record,
      print_definitions: new PrintDefinitionsCollection(record?.print_definitions),
      process_definitions: new ProcessDefinitionsCollection(record?.process_definitions),
      valuation: new CaseStateAssessmentValuation(record?.valuation),
    })
    // Needs the collections built above, because setting languages is what makes the text blocks
    // of their positions.
    this.setLanguages(record?.locales, record?.locale_default_key)
    this.setDocuments()
  }

  /** For the report and all its positions. */
  setLanguages(locales: LocaleData[] | undefined, defaultKey: string | undefined): this {
    const languages = new LocalesCollection(locales)
    // All three holders share one `LocalesCollection`. Print and process definitions have position
    // objects of their own, so both need the call.
    for (const holder of [this, this.data.print_definitions, this.data.process_definitions]) {
      holder.setAvailableLanguages(languages)
      holder.setDefaultLanguage(defaultKey ?? false)
    }
    return this
  }

  setDocuments(documents?: DocumentRecord[]): void {
    // Without an argument the record's own list is grouped again. An empty list counts as given
    // and clears the documents.
    if (documents) this.data.documents = documents
    this.documents = this.getDocumentsGroupedByLocale()
  }

  getDocumentsGroupedByLocale(): DocumentsByLocale {
    return groupedByLocale(this.data.documents)
  }

  hasTemplateFromExternalWorkflow(): boolean {
    // One language with an external template is enough.
    return this.getAvailableLanguages().getLocalesCountByPropertyValue('template_code', TEMPLATE_CODE_EXTERNAL) > 0
  }

  getValuation(): CaseStateAssessmentValuation {
    return this.data.valuation
  }
}
