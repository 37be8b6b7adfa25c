/** What the list and the forms both ask and tell about a job. */
import type { MessageService } from '../dialogs/messageService.ts'
import type { DistributionJob } from './job/distributionJob.ts'

export async function mayDelete(messageService: MessageService): Promise<boolean> {
  const answer = await messageService.confirm(
    'case.edit.documents.modal.DeleteJob.Title',
    'case.edit.documents.modal.DeleteJob.Text',
    { buttons: { ok: { text: 'common.Delete', danger: true } } },
  )
  return answer === 'USER_OK'
}

export const showReason = (messageService: MessageService, job: DistributionJob): Promise<void> =>
  messageService.error('common.Error', job.record.state_text || 'errors.unexpected.Text')
