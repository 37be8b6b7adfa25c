/*
 * Opens a case from the list or deletes its copy from the device. Both actions get a case id and
 * work through the services in needs; the list is only read here, and a row leaves it through
 * removeRow or after a broadcast. The flag against opening two cases is shared by all calls on one
 * returned object.
 */
import { keptPagesOf } from '../case/keptPages.ts'
import { waitFor } from '../shell/waitFor.ts'
import type { CaseOverviewNeeds, OverviewList } from './caseOverviewList.ts'

/** What a user does with a case in the list. */
export function caseOverviewActions(
  needs: CaseOverviewNeeds,
  list: Pick<OverviewList, 'offlineData' | 'tableData'>,
  removeRow: (caseId: string) => void,
) {
  let isOpening = false
  return {
    /** Opens one case at a time: the late answer for another would take the user away from it. */
    async viewCase(caseId: string): Promise<void> {
      if (isOpening) return
      isOpening = true
      try {
        await waitFor(needs.state, () => needs.caseService.pingExistenceAndViewCase(caseId))
      } catch (error) {
        // The user has been told already.
        if (String(error).includes('case.not.found')) removeRow(caseId)
        else await needs.messageService.error('errors.request.Title', 'errors.request.Text', error)
      } finally {
        // Also reached after a failure; otherwise no further case could be opened.
        isOpening = false
      }
    },

    async dropOfflineCase(caseId: string): Promise<void> {
      const { translate } = needs.i18nService
      // The row serves only to name the case in the question. If neither list has it, the number
      // is undefined and the question is still asked.
      const row = [...list.offlineData, ...list.tableData].find(({ id }) => id === caseId)
      const loss = `dashboard.dropOfflineCase${needs.caseAnywhere.isSentInPart(caseId) ? '.inPart' : ''}`
      const texts = [
        translate(loss, { number: row?.case_no }),
        ...(keptPagesOf(needs, caseId).length > 0 ? [translate('dashboard.dropOfflineCase.entries')] : []),
        translate('case.media.prompt.DeleteFile.Text'),
      ]
      const answer = await needs.messageService.confirmDelete({
        title: 'case.media.prompt.DeleteFile.Title',
        text: texts.join(' '),
        events: { ok: 'confirm-delete-file:ok' },
        caseId,
      })
      if (answer !== 'USER_OK') return
      try {
        await needs.caseAnywhere.remove(caseId)
      } catch (error) {
        // Without the broadcast below, the lists keep showing the case that is still on the
        // device.
        return needs.reportFailure(error)
      }
      needs.events.broadcast('dashboard.widgets.caseOverview.getOfflineCases', { widgetId: false })
    },
  }
}
