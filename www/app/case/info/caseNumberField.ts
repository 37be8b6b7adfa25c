/** The number of a case: typed, or made by the server from what the user chooses. */
import type { PreparedCase } from '../../dashboard/newCaseData.ts'
import { readPath } from '../../entities/paths.ts'
import { savedAlways, type Save } from '../../fields/useEdit.ts'
import { isRefusal, nothingToSave } from '../../fields/useSaving.ts'
import { isAnswerLost } from '../../shell/serverRequests.ts'
import { isSuccess } from '../../shell/types.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { caseNumbers } from '../caseNumbers.ts'
import { prepare, type CaseInformationNeeds, type InfoPage } from './caseInfoPage.ts'
import { renumberOperations } from './caseNumber.ts'

export function caseNumberField(
  needs: CaseInformationNeeds,
  caseId: string,
  page: InfoPage,
  /** `onRenumbered`: the page has the whole case anew. */
  { save, onRenumbered }: { save: Save<string>; onRenumbered: () => void },
) {
  const { caseErrorHandler, caseService, messageService } = needs

  /** A number that another case has was not taken, and no case gives up its number; the field then shows the one that holds. */
  const saveCaseNumber = savedAlways(async (typed: string) => {
    const value = typed.trim()
    page.caseNumberLocked = true
    try {
      const answer = value ? ((await save(value)) as { resultCode?: string }) : undefined
      if (answer && answer.resultCode !== 'CaseNoDuplicated') {
        if (isRefusal(answer)) page.caseNumberLocked = false
        else caseNumbers[caseId] = value
        return answer
      }
      const { data } = await caseService.getPart(caseId, ['case_no'])
      page.case.admin_data.case_no = String(data?.case_no ?? '')
      return nothingToSave
    } catch (error) {
      page.caseNumberLocked = false
      throw error
    }
  })

  /** Gives the case as the server has it now. When its answer was lost, the case says whether it has a new number. */
  async function renumber(prepared: PreparedCase) {
    const { admin_data } = page.case
    const renumbering = caseService.patch(caseId, renumberOperations(prepared, admin_data), { updateCaseNo: true })
    const failure = await renumbering.then(
      () => undefined,
      (error: unknown) => error,
    )
    if (failure && !isAnswerLost(failure)) throw failure
    const answer = await caseService.get(caseId)
    if (failure && readPath(answer.casedata, 'admin_data.case_no') === admin_data.case_no) throw failure
    return answer
  }

  async function changeCaseNumber(): Promise<void> {
    const { office_id } = page.case
    const { MANUAL } = needs.caseNumberService.CONST.GENERATION_METHOD
    try {
      const structure = office_id ? await caseService.getNumberStructureByOffice(office_id) : undefined
      if (structure && !isSuccess(structure)) return
      if (structure?.data?.generation_method === MANUAL) {
        page.caseNumberLocked = false
        return
      }
      const prepared = await needs.prepareCase()
      if (!prepared) return
      const { casedata } = await waitFor(needs.state, () => renumber(prepared))
      if (!casedata)
        return await messageService.error('errors.UnknownResponseFormatTitle', 'errors.UnknownResponseFormatText')
      page.case = prepare(caseService.format(casedata))
      onRenumbered()
    } catch (error) {
      caseErrorHandler(error)
    }
  }

  let numbering: Promise<void> | undefined
  /**
   * Lets the user type another number or, where the server makes the numbers, choose what it is made of. A double tap asks only once,
   * since each answer uses up a number.
   */
  const editCaseNumber = (): Promise<void> => (numbering ??= changeCaseNumber().finally(() => (numbering = undefined)))

  return { saveCaseNumber, editCaseNumber }
}
