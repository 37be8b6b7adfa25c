/*
 * Joins the templates of several modules into one list, from which the others here look up a
 * template by the key that a job document stores. The free text of a document falls back on that
 * template.
 */
import type { JobDocumentRecord } from '../../../www/app/distribution/records.ts'
import { assessmentReport } from '../../documents/assessmentReport.ts'
import { conditionReportForJobs, conditionReportTemplates } from '../../documents/conditionReport.ts'
import { coverLetter, declarationsOfAssignment } from '../../documents/letters.ts'
import type { DocumentTemplate } from '../../documents/template.ts'
import { valuationDocumentsForJobs } from '../../documents/valuation.ts'
import type { Job } from './jobs.ts'
import type { WrittenLanguage } from '../../language.ts'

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

/**
 * Takes any value, and gives undefined for one that is no key of the list.
 */
export const templateOf = (key: unknown): DocumentTemplate | undefined =>
  documentTemplates.find((template) => template.key === key)

/**
 * A text of the job wins even when it is empty, because ?? passes over null and undefined alone.
 */
export const freeTextOf = (job: Job, document: JobDocumentRecord, language: WrittenLanguage): string =>
  job.texts?.[document.id] ?? templateOf(document.key)?.freeText?.[language] ?? ''
