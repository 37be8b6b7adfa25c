import type { JobDocumentRecord } from '../../../www/app/distribution/records.ts'
import { assessmentReport } from '../../documents/assessmentReport.ts'
import { conditionReportForJobs, conditionReportTemplates } from '../../documents/conditionReport.ts'
import { coverLetter, declarationsOfAssignment } from '../../documents/letters.ts'
import { valuationDocumentsForJobs } from '../../documents/valuation.ts'
import type { World } from '../../handler.ts'
import type { PdfSection } from '../../pdf/document.ts'
import type { CaseRecord, Participant } from '../../samples/caseRecord.ts'
import type { Job } from './jobs.ts'
import type { WrittenLanguage } from '../../language.ts'

/** All that a template is filled from. */
export interface PrintOrder {
  world: World
  record: CaseRecord
  /** Who gets the document. */
  participant: Participant
  job: Job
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

/** In the order in which they are offered. */
export const documentTemplates: DocumentTemplate[] = [
  assessmentReport,
  conditionReportForJobs,
  ...valuationDocumentsForJobs,
  coverLetter,
  ...declarationsOfAssignment,
  ...conditionReportTemplates,
]

/** One party of a case makes it and signs it: no letter to others. */
export const isDeclaration = (template: DocumentTemplate): boolean => declarationsOfAssignment.includes(template)

export const templateOf = (key: unknown): DocumentTemplate | undefined =>
  documentTemplates.find((template) => template.key === key)

export const freeTextOf = (job: Job, document: JobDocumentRecord, language: WrittenLanguage): string =>
  job.texts?.[document.id] ?? templateOf(document.key)?.freeText?.[language] ?? ''
