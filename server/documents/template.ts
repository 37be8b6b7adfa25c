import type { JobDocumentRecord, JobRecord } from '../../www/app/distribution/records.ts'
import type { World } from '../handler.ts'
import type { WrittenLanguage } from '../language.ts'
import type { PdfSection } from '../pdf/document.ts'
import type { CaseRecord, Participant } from '../samples/caseRecord.ts'

/** All that a template is filled from. */
export interface PrintOrder {
  world: World
  record: CaseRecord
  /** Who gets the document. */
  participant: Participant
  /** What its user has left out. */
  job: Pick<JobRecord, 'exclude_calculation' | 'print_remove_pictures'>
  document: JobDocumentRecord
  /** The markup that the user has written into it, else the template's own. */
  freeText: string
  language: WrittenLanguage
  /** Who has asked for it. */
  userId: string
}

export interface DocumentTemplate {
  key: string
  category: 'ASSESSMENT' | 'CORRESPONDENCE' | 'STATE_ASSESSMENT'
  name: Record<WrittenLanguage, string>
  /** Offered for signing jobs, too. */
  isForSigning?: boolean
  /** Offered for every case, unless this says otherwise. */
  isOfferedFor?(world: World, record: CaseRecord): boolean
  /** With one, its documents have a text that the user may edit. */
  freeText?: Record<WrittenLanguage, string>
  /** Letterhead and page numbers are added. What it throws is shown to the user as the reason of the failed document. */
  sections(order: PrintOrder): PdfSection[] | Promise<PdfSection[]>
}
