import type { Document, DocumentsList } from '../entities/document.ts'
import { FileEntry, FilesList } from '../entities/fileEntry.ts'
import type { Services } from '../services.ts'
import { createTurns, readingTurns } from '../shell/turns.ts'
import { accepted } from './accepted.ts'
import * as codes from './codes.ts'
import type { DocumentsService } from './documentsService.ts'
import { jobRequests } from './jobRequests.ts'
import type { JobDocumentRecord } from './records.ts'
import type { SignedDocumentsSource } from './signing/dialogs.ts'

/** For `<SortableList v-model="documents.items" v-bind="options">`. */
interface SortableDocumentOptions {
  onMove(move: { item: Document | undefined; from: number }): Promise<void>
}

const additions = ['MAIN', 'CORRESPONDENCE', 'ADDITIONAL', 'INVOICE', 'DUNNING', 'IMAGE']

const inTurn = createTurns()

type Needs = Pick<Services, 'server' | 'messageService' | 'documentViewer' | 'disabledByWorkflowService'>

/** The codes and requests of distribution, and what its screens share. It tells of no failure; its callers do. */
export function createCaseDocumentsService(needs: Needs, documentsService: DocumentsService) {
  const { getFileUrl, parseDate, parseDateTime, formatDates } = documentsService
  const { read, change } = readingTurns(inTurn)
  const service = {
    ...codes,
    TEMPLATE_CATEGORY: { ...codes.TEMPLATE_CATEGORY, STATE_ASSESSMENT: 'STATE_ASSESSMENT' } as const,
    ...jobRequests(needs.server),
    getFileUrl,
    parseDate,
    parseDateTime,
    formatDates,

    /** The queues of the jobs, by their ids. */
    inTurn: change,
    readInTurn: read,

    openDocumentLink(link: string | null | undefined): void {
      if (link) needs.documentViewer.openFileByUrl(link.endsWith('.pdf') ? link : `${link}.pdf`)
    },

    /** Asks for the channel of a new job. */
    openCreateNewDocumentConfigurationModal: (parameters?: object) =>
      needs.messageService.selectDistributionChannel(parameters),

    openSignedDocumentsModal: (source: SignedDocumentsSource) => needs.messageService.signedDocuments(source),

    async getSignedDocumentsForCase(caseId: string): Promise<FilesList> {
      const { files = [] } = await service.getDistributionTemplates(caseId, false, 'INSIGN')
      const records = files.filter(({ name }) => name === 'OTHER').flatMap(({ filesMetadata }) => filesMetadata)
      return new FilesList().setList(records.map((record) => new FileEntry(record, { type: 'OTHER' })))
    },

    /** The document takes the value once the server has it. A refusal rejects. */
    async storeDocumentField(caseId: string, document: Document, path: string, value: unknown): Promise<void> {
      const { id, job_id, participant_id } = document.getJSON() as JobDocumentRecord
      const store = () =>
        service.updateDistributionTemplate(caseId, participant_id, job_id, id, [{ op: 'replace', path, value }])
      accepted(await service.inTurn(job_id, store))
      document.setProperty(path.replace('/', '.'), value)
    },

    /** The list has been reordered by the time of `onMove`. When the server doesn't take the move, the row goes back, and it rejects. */
    getSortableDocumentOptions: (caseId: string, documents: DocumentsList | undefined): SortableDocumentOptions => ({
      async onMove({ item, from }) {
        if (!documents || !item) return
        const position = documents.getItemIndexById(item.getId())
        // Not by `sort_order`: that has gaps after a deletion, and lags behind quick moves.
        if (position < 0 || position === from) return
        try {
          await service.storeDocumentField(caseId, item, 'sort_order', position)
        } catch (failure) {
          const moved = documents.getItemById(item.getId())
          if (moved) documents.setList(documents.items.filter((other) => other !== moved).toSpliced(from, 0, moved))
          throw failure
        }
        for (const [index, document] of documents.items.entries()) document.setProperty('sort_order', index)
      },
    }),

    workflowPreventsAnyDocumentsToBeAdded: (job: { isWorkflowDefinedJob(): boolean }): boolean =>
      job.isWorkflowDefinedJob() &&
      additions.every((kind) =>
        needs.disabledByWorkflowService.endPointIsDisabled(`CASE_DISTRIBUTION_JOB_DOCUMENT_ADD_${kind}`, 'case'),
      ),
  }
  return service
}

export type CaseDocumentsService = ReturnType<typeof createCaseDocumentsService>
