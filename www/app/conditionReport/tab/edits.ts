/** The saves of the report's own fields. They reject when the server has not stored them. */
import { writePath } from '../../entities/paths.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import { refusalIn } from '../../shell/serverRequests.ts'
import { isOk, type Option, type PatchOperation } from '../../shell/types.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { tellNotSaved } from '../saveFailure.ts'
import { dataOf } from '../stateAssessmentService.ts'
import type { PrintFlag, ReportRecord } from '../types.ts'
import type { TabContext } from './tabContext.ts'

/** The server knows false and the empty text only as null. Zero is an amount, and stays one. */
const orNull = (value: unknown): unknown => (value === 0 ? 0 : value || null)

/**
 * These are the fields that are compared when a cover sheet is set or removed.
 */
export const printFlags: PrintFlag[] = [
  'print_repair_cost_total',
  'print_red_there_of_above_average',
  'print_proc_price_considered',
]

/**
 * The operations send to the server first and change the page afterwards, so a rejected save
 * leaves the page's copy as it was.
 */
export function editOperations({ services, page }: TabContext) {
  const { state, stateAssessmentService: service, valuationService } = services
  const caseId = page.caseData.id
  async function send(operations: PatchOperation[]): Promise<Partial<ReportRecord> | undefined> {
    const answer = dataOf(await service.patchCaseStateAssessment(caseId, operations))
    // An answer that says nothing about the documents keeps the mark as it is.
    page.areDocumentsOutdated = answer?.documents_outdated ?? page.areDocumentsOutdated
    return answer
  }

  /** A cover sheet brings its own choice of amounts. Without one, the server has put back that from before. */
  async function followCoverSheet(answer: Partial<ReportRecord>): Promise<void> {
    const isRemoved = answer.cover_sheet === 'NONE'
    // With a cover sheet, a flag that the answer leaves out counts as false, so a true one in the
    // page is switched off. On removal such a flag is left alone.
    const told = printFlags.filter((flag) => !isRemoved || flag in answer)
    const changed = told.filter((flag) => (answer[flag] ?? false) !== (page.assessmentData[flag] ?? false))
    for (const flag of changed) page.assessmentData[flag] = answer[flag] ?? false
    // The choice of a new cover sheet still has to be saved. On removal the server has it already.
    // These calls do not come back here, since their path is not that of the cover sheet.
    if (!isRemoved) await Promise.all(changed.map((flag) => patch(flag, answer[flag])))
  }

  async function patch(path: string, value: unknown): Promise<void> {
    const answer = (await send([replaceOperation(path, orNull(value))])) ?? {}
    if (path === 'cover_sheet') await followCoverSheet(answer)
    // Switching this amount on can bring a sum from the server, which the page takes over. An
    // empty or zero sum leaves the page's own in place.
    if (path === 'print_proc_price_considered' && answer.dealer_proc_price_considered && page.scheme)
      page.scheme.dealer_proc_price_considered = answer.dealer_proc_price_considered
  }

  return {
    patch,

    async patchCodeValue(field: 'template' | 'valuation', choice: Option | undefined): Promise<void> {
      // No choice clears both fields. Code and value go out in one request, so that they cannot be
      // stored apart.
      const { code = null, value = null } = choice ?? {}
      await send([replaceOperation(`${field}_code`, code), replaceOperation(`${field}_value`, value)])
    },

    async patchValuation(path: string, value: unknown): Promise<void> {
      const answer = await valuationService.patch(caseId, [replaceOperation(path, orNull(value))])
      // Must come before the page is written, or it would show a value that was refused.
      if (!isOk(answer)) throw refusalIn(answer)
      // The server's path has slashes, that of the page dots: valuation/decrease_in_value becomes
      // valuation.decrease_in_value. The page keeps false or an empty text as entered, although
      // null was sent.
      if (page.scheme) writePath(page.scheme, path.replaceAll('/', '.'), value ?? null)
    },

    /** The report keeps the languages that are not selected, so that they are offered again. */
    async selectSchemeLanguageTemplates(): Promise<void> {
      const report = page.caseStateAssessment
      const edited = await service.openSchemeLanguageSelectionModal(report.getAvailableLanguages()).catch(() => null)
      const selected = edited?.getSelectedAsCollection()
      const defaultKey = selected?.getDefault()?.getKey()
      // Closing the dialog, or choosing no default language, changes nothing.
      if (!edited || !selected || !defaultKey) return
      try {
        // Only the selected languages are sent, while the page takes over the full list below,
        // once the save has succeeded.
        await waitFor(state, () => patch('locales', selected.getLocalesAsArray()))
      } catch (failure) {
        return tellNotSaved(services, failure)
      }
      Object.assign(report.data, { locales: edited.getLocalesAsArray(), locale_default_key: defaultKey })
      report.setLanguages(report.data.locales, defaultKey)
    },
  }
}
