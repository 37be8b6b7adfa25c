/*
 * Asks in a dialog for the delay, sends it for the case and says that it worked. A dialog closed
 * without a report ends it with nothing sent.
 */
import { waitFor } from '../../shell/waitFor.ts'
import type { CaseInformationNeeds } from './caseInfoPage.ts'
import { delayBody, type DelayReport } from './delayReport.ts'

/** After a failure the user finds in the dialog what he has typed. */
export async function reportDelay(
  needs: Pick<CaseInformationNeeds, 'caseService' | 'messageService' | 'state'>,
  caseId: string,
  before?: DelayReport,
): Promise<void> {
  const { caseService, messageService } = needs
  const report = await messageService.openReportDelayDialog({ okButton: true, report: before })
  if (!report) return
  try {
    await waitFor(needs.state, () => caseService.delay(caseId, delayBody(report)))
  } catch (error) {
    console.warn('The delay was not reported', error)
    const buttons = { ok: { text: 'common.retry' } }
    const answer = await messageService.confirm('case.delay.error.Title', 'case.delay.error.Text', { buttons })
    // The retry goes through the whole function again and shows its own success message, hence the
    // return that follows.
    if (answer === 'USER_OK') await reportDelay(needs, caseId, report)
    return
  }
  messageService.success('case.delay.sent.Title', 'case.delay.sent.Text')
}
