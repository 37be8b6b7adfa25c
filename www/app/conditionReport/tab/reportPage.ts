/** What the page of the condition report holds, and how a record of the server gets there. */
import { reactive } from 'vue'
import type { CalculationScope } from '../../calculation/calculationSharedService.ts'
import type { CaseRecord } from '../../case/caseRecord.ts'
import type { Option } from '../../shell/types.ts'
import { CaseStateAssessment } from '../entities/caseStateAssessment.ts'
import type { CheckPosition } from '../entities/checkPosition.ts'
import type { ProcessDefinition } from '../entities/definitions.ts'
import type { ReportTemplate } from '../languages/selectAvailableLanguagesModalController.ts'
import type { Amount, PrintFlag, ReportRecord, ReportValuationRecord, SchemeEntry } from '../types.ts'

/** Before it stand the general slide, the rates and the options; behind the last definition, the documents. */
export const firstDefinitionSlide = 3

interface Slider {
  /** There is a report, and so there are slides behind the first. */
  hasData: boolean
  slideIndex: number
  next(): void
  previous(): void
  pagerClicked(index: number): void
}

type AssessmentData = Record<`result_${Amount}`, number> &
  Partial<Pick<ReportRecord, PrintFlag | 'print_image_destination' | 'cover_sheet'>> & {
    print_condition_certificate?: boolean
  }

export interface ReportPage extends CalculationScope {
  caseData: CaseRecord
  /** Nothing but another try is offered until a read has told whether there is a report. */
  loading: 'running' | 'failed' | 'done'
  isLeft: boolean
  isGenerating: boolean
  schemes: SchemeEntry[]
  reportAvailableTemplates: ReportTemplate[]
  valuationEntries: Option[]
  /** The record as it was last read. */
  scheme: ReportRecord | null
  caseStateAssessment: CaseStateAssessment
  masterData: Pick<ReportRecord, 'contract_number' | 'customer_number' | 'valuation_code' | 'valuation_value'> & {
    /** The title of the chosen scheme. */
    scheme: string | null
    relative_vehicle_value: number | string | null | undefined
    valuation: Partial<ReportValuationRecord>
  }
  assessmentData: AssessmentData
  documentURL: string | null
  areDocumentsOutdated: boolean
  /** Ids of the positions in which something was typed that the server lacks. */
  unsavedPositions: string[]
  slider: Slider
}

const totalsOf = (record: ReportRecord | null) => ({
  result_repair_cost_total: record?.result_repair_cost_total || 0,
  result_value_red_there_of_above_average: record?.result_value_red_there_of_above_average || 0,
  result_dealer_proc_price_considered: record?.result_dealer_proc_price_considered || 0,
})

const assessmentDataOf = (record: ReportRecord | null): AssessmentData => ({
  ...totalsOf(record),
  print_repair_cost_total: record?.print_repair_cost_total,
  print_red_there_of_above_average: record?.print_red_there_of_above_average,
  print_proc_price_considered: record?.print_proc_price_considered,
  print_condition_certificate: Boolean(record?.print_condition_certificate),
  print_image_destination: record?.print_image_destination,
  cover_sheet: record?.cover_sheet,
})

const masterDataOf = (record: ReportRecord | null) => ({
  contract_number: record?.contract_number ?? '',
  customer_number: record?.customer_number ?? '',
  relative_vehicle_value: record?.relative_vehicle_value ?? null,
  valuation_code: record?.valuation_code ?? null,
  valuation_value: record?.valuation_value ?? null,
  valuation: { ...record?.valuation },
})

type WithReport = Pick<ReportPage, 'caseStateAssessment'>

export const definitionsOf = ({ caseStateAssessment }: WithReport): ProcessDefinition[] =>
  caseStateAssessment.data.process_definitions.items

export const positionsOf = (page: WithReport): CheckPosition[] => definitionsOf(page).flatMap(({ data }) => data.items)

export function createReportPage(caseData: CaseRecord): ReportPage {
  const show = (index: number): void => {
    const last = page.slider.hasData ? firstDefinitionSlide + definitionsOf(page).length : 0
    page.slider.slideIndex = Math.max(0, Math.min(index, last))
  }
  const start: ReportPage = {
    caseData,
    calculation: null,
    loading: 'running',
    isLeft: false,
    isGenerating: false,
    schemes: [],
    reportAvailableTemplates: [],
    valuationEntries: [],
    scheme: null,
    caseStateAssessment: new CaseStateAssessment(),
    masterData: { ...masterDataOf(null), scheme: null },
    assessmentData: assessmentDataOf(null),
    documentURL: null,
    areDocumentsOutdated: false,
    unsavedPositions: [],
    slider: {
      hasData: false,
      slideIndex: 0,
      next: () => show(page.slider.slideIndex + 1),
      previous: () => show(page.slider.slideIndex - 1),
      pagerClicked: show,
    },
  }
  const page = reactive<object>(start) as ReportPage
  return page
}

/** It may have followed the losses of the defects. Another one that the user has typed stays in its field. */
function takeDecrease({ masterData, scheme }: ReportPage, { valuation }: ReportRecord): void {
  const [shown, known] = [masterData.valuation, scheme?.valuation]
  if (!known || (shown.decrease_in_value ?? null) !== (known.decrease_in_value ?? null)) return
  shown.decrease_in_value = known.decrease_in_value = valuation.decrease_in_value ?? null
}

type PositionMarks = ReadonlyMap<unknown, unknown>

/** They are given anew with each answer to an edit. */
export const marksIn = (page: ReportPage): PositionMarks =>
  new Map(positionsOf(page).map(({ data }) => [data, data.outdated_texts]))

/**
 * Nothing that stands in a field: the user may have changed that while the record was on its way. Nor does a position lose the
 * marks that it has got since, which `before` lacks.
 */
export function takeTotals(page: ReportPage, record: ReportRecord, before: PositionMarks): void {
  page.areDocumentsOutdated = record.documents_outdated === true
  Object.assign(page.assessmentData, totalsOf(record))
  takeDecrease(page, record)
  // Another choice of languages or rates changes them, too.
  const read = (record.process_definitions ?? []).flatMap(({ items = [] }) => items.map(({ data }) => data))
  for (const position of positionsOf(page)) {
    const { data } = position
    if (data.outdated_texts !== before.get(data)) continue
    const stored = read.find((own) => own?.id === data.id)
    data.outdated_texts = stored?.outdated_texts ?? []
    data.doubts = stored?.doubts
    data.unasked_repairs = stored?.unasked_repairs
  }
}

/** Without a report the choice of scheme stays. */
export function rebuild(page: ReportPage, record: ReportRecord | null): void {
  page.scheme = record
  Object.assign(page.masterData, masterDataOf(record), record && { scheme: record.title })
  page.assessmentData = assessmentDataOf(record)
  page.documentURL = record?.document_link?.[0] || null
  page.areDocumentsOutdated = record?.documents_outdated === true
  page.caseStateAssessment = new CaseStateAssessment(record)
  page.slider.hasData = Boolean(record)
}
