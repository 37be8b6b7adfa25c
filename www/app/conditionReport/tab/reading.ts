/*
 * Fetches what the condition report page needs and puts it there. The first load gathers
 * everything in parallel and hands the record to the rebuild, which replaces what the page held;
 * later reads fetch only the report or the selected calculation. A page that the user has left
 * while the first load was running is not touched.
 */
import type { PageValues } from '../../pageValues.ts'
import { readReportTemplates } from '../languages/selectAvailableLanguagesModalController.ts'
import type { ConditionReportServices } from '../services.ts'
import { dataOf } from '../stateAssessmentService.ts'
import type { ReportRecord } from '../types.ts'
import { rebuild, type ReportPage } from './reportPage.ts'

/**
 * An undefined report means that it still has to be read; null already says that the case has none
 * and saves the request.
 */
export type ReportPageValues = Pick<PageValues, 'caseData' | 'conditionReport' | 'wageLevels' | 'availablePaintMethods'>

/** Null for a case without a report. A failed read rejects: it must never look like that. */
export const readReport = async (services: ConditionReportServices, page: ReportPage): Promise<ReportRecord | null> =>
  dataOf(await services.stateAssessmentService.getCaseStateAssessment(page.caseData.id)) ?? null

/**
 * Serves both as the name of the requested list and as the key under which the answer holds it.
 */
const valuationList = 'state_assessment_valuation_values'

/** All that the page shows. */
export async function readPage(services: ConditionReportServices, page: ReportPage, values: ReportPageValues) {
  const { caseCalculationsService, caseCalculationSharedService, settingsService, stateAssessmentService } = services
  const { id: caseId, calculations } = page.caseData
  // One rejection rejects the whole load before anything is assigned, so the page is never half
  // filled. Without a selected calculation that place stays undefined, and the body shops are not
  // read.
  const [schemes, calculation, record, templates, lists] = await Promise.all([
    stateAssessmentService.getStateAssessmentSchemesForCase(caseId),
    calculations?.selected ? caseCalculationsService.getCalculation(caseId, calculations.selected) : undefined,
    values.conditionReport === undefined ? readReport(services, page) : values.conditionReport,
    readReportTemplates(services),
    settingsService.comboList(valuationList),
  ])
  // Checked after the wait, since the user may have gone while the answers were coming.
  if (page.isLeft) return
  page.schemes = schemes.status === 'SUCCESS' ? (schemes.data ?? []) : []
  page.reportAvailableTemplates = templates
  page.valuationEntries = lists.settingsDataMap[valuationList] ?? []
  rebuild(page, record)
  if (calculation?.resultCode !== 'OK') return
  caseCalculationSharedService
    .initSharedCalculationScope(page, calculation, values.wageLevels, undefined, values.availablePaintMethods)
    .catch((error: unknown) => console.warn('The body shops could not be read', error))
}

/** They may have been changed in the part selection of a position, too. */
export async function readRates({ caseCalculationsService, ...services }: ConditionReportServices, page: ReportPage) {
  const { id: caseId, calculations } = page.caseData
  if (!calculations?.selected || page.isLeft) return
  // A failure rejects to the caller. If the answer gives no formatted calculation, the page keeps
  // the one it has.
  const answer = await caseCalculationsService.getCalculation(caseId, calculations.selected)
  page.calculation = services.caseCalculationSharedService.formatCalculationData(answer) ?? page.calculation
}
