/** A mail with one document that is prepared for the first party of a sample case, and what its sender reads beside both. */
import type { Doubt } from '../../../../www/app/calculation/doubts.ts'
import type { JobRecord } from '../../../../www/app/distribution/records.ts'
import type { RunningServer } from '../../../app.ts'
import { edits, type sampleCase } from '../../../testing/sampleCase.ts'
import { jobsIn } from '../jobs.ts'
import { printDocuments } from '../printing.ts'

/**
 * An empty text leaves the letter and the mail as they were created.
 */
interface MailDocument {
  documentCategory: string
  key: string
  /** Of the letter and the mail; a report has none. */
  text: string
}

/**
 * Runs the requests in the order in which they depend on each other: the job, then its document,
 * then the texts. Gives a function and not a result, so that a test can change the case in between
 * and see what is said afterwards.
 */
export function prepareMail(
  { world }: RunningServer,
  { stored, request }: ReturnType<typeof sampleCase>,
  { documentCategory, key, text }: MailDocument,
) {
  const participantId = stored().participants.participants[0]!.id
  const { data } = request<{ data: JobRecord }>('caseDistributionJobs', 'POST', {
    parameters: { participantId },
    body: { channel: 'EMail' },
  })
  const parameters = { participantId, jobId: data.id }
  request('caseDistributionJobDocsAdd', 'POST', { parameters: { ...parameters, documentCategory }, body: { key } })
  // Read from the store on each call, since the requests around it change the job.
  const job = () => jobsIn(world).get(data.id)!
  if (text) {
    const documentId = job().documents[0]!.id
    request('distributionTextBlocks', 'PUT', { parameters: { ...parameters, documentId }, body: { content: text } })
    request('caseDistributionJobs', 'PATCH', { parameters, body: edits({ email_body: text }) })
  }
  // The record and the job are fetched at the time of this call. What is said of the paper comes
  // from printing it, what is said of the mail from the doubts in the answer for the job.
  return async (): Promise<{ ofPaper: string; ofMail: Doubt[] }> => {
    const participant = stored().participants.participants[0]!
    const run = { world, record: stored(), job: job(), participant, userId: '', origin: '' }
    const paper = await printDocuments({ ...run, language: 'en', userLanguage: 'en' }, job().documents)
    const mail = await request<Promise<{ data: JobRecord }>>('caseDistributionJobs', 'GET', { parameters })
    return { ofPaper: paper.state_description, ofMail: mail.data.doubts ?? [] }
  }
}
