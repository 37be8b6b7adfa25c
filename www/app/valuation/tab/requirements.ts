import { waitFor } from '../../shell/waitFor.ts'
import type { TabServices, ValuationPage } from './valuationPage.ts'

export const technicalWording = {
  title: 'case.edit.valuation.modal.valuationEquipmentRequestCheck.title',
  text: 'case.edit.valuation.modal.valuationEquipmentRequestCheck.text',
}

/** Lets the user enter what the target still lacks. Gives whether he wants to go on; rejects when that cannot be read. */
export async function askForRequirements(
  page: ValuationPage,
  { requirementsService, state }: TabServices,
  target: 'VALUATION' | 'TECHNICAL_VALUATION',
  mandatory: boolean,
): Promise<boolean> {
  const read = () => requirementsService.getMissingCaseRequirements(page.caseId, target)
  const { additional_data } = await (page.isRunning ? waitFor(state, read) : read())
  const missing = requirementsService.filterShownRequirements(additional_data ?? [])
  // The check of the page's start is over once the user has begun a run, which makes its own.
  const isOvertaken = page.isRunning && target === 'VALUATION' && !mandatory
  if (page.isLeft || isOvertaken) return false
  if (missing.length === 0) return true

  const valuation = page.valuation2
  const wording = target === 'TECHNICAL_VALUATION' ? technicalWording : {}
  const wasManual = valuation.isManual()
  const goesOn = await requirementsService
    .showMissingCaseRequirementsModal(valuation, missing, target, mandatory, wording)
    .then(
      () => true,
      (reason: unknown) => (reason === 'USER_CANCEL' ? false : Promise.reject(reason)),
    )
  if (valuation.isManual() !== wasManual && !page.isLeft) await page.initCaseAndValuation()
  return goesOn && page.loading === 'done'
}
