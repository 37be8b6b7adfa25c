/*
 * Gathers the actions in the row of one document: storing a field, removing it after a question,
 * editing its free text, showing its error and opening its file. Changes to the text and the
 * removal go through the job, while the rest is handed to the services. The functions share the
 * record that is read once from the document when the actions are made.
 */
import type { Document } from '../../entities/document.ts'
import type { DistributionJob } from '../job/distributionJob.ts'
import type { JobDocumentRecord } from '../records.ts'
import type { DistributionServices } from '../services.ts'
import { accepted } from '../accepted.ts'
import { withEditor } from '../../editor/services.ts'

/** What the user can do with one document of a job. */
export function documentActions(services: DistributionServices, job: DistributionJob, document: Document) {
  const { caseDocumentsService, documentsService, documentViewer, messageService, reportFailure } = services
  const { textEditModalService } = withEditor(services)
  const record = document.getJSON() as JobDocumentRecord
  return {
    storeDocumentField: (path: string, value: unknown): Promise<void> =>
      caseDocumentsService.storeDocumentField(job.record.vehicle_id, document, path, value),

    async deleteDocument(): Promise<void> {
      const answer = await messageService.confirm(
        'case.edit.documents.error.DeleteAttachment.Title',
        'case.edit.documents.error.DeleteAttachment.Text',
        { buttons: { ok: { text: 'distribution.document.remove', danger: true } } },
      )
      // Any other answer than USER_OK leaves the document in the job.
      if (answer === 'USER_OK') await job.removeTemplateFromDistributionJob(document)
    },

    /** The dialog stores through the function that it gets, and stays open with the text when that fails. */
    editFreeEditableDocument(): void {
      // The ids of the job come first and that of the document last. The same ids open the dialog
      // and save the block, so the text goes back to the document that it was opened for.
      const ids = [...job.getIds(), record.id] as const
      textEditModalService
        .openTextBlockEditModal(...ids, async (block) => {
          const answer = accepted(await job.inTurn(() => documentsService.saveDistributionTextBlocks(...ids, block)))
          // Awaited before the dialog gets its answer. When the save throws, this step is skipped
          // and the failure goes to the dialog.
          await job.followRenewal()
          return answer
        })
        .catch(reportFailure)
    },

    hasUnsavedText: (): boolean => textEditModalService.hasKeptText(record.id),

    showError: (): Promise<void> =>
      messageService.error('common.Error', record.state_description ?? 'errors.unexpected.Text'),

    openDocumentLink(): void {
      // No PDF lies beside a photo.
      if (record.template_category === 'PHOTO') documentViewer.openFileByUrl(record.link)
      else caseDocumentsService.openDocumentLink(record.link)
    },

    openPlaceholderDocumentLink: (link: string): void => caseDocumentsService.openDocumentLink(link),
  }
}
