/*
 * Makes sample dispatch jobs from a table of short rows, each joined with the case it names and
 * one participant of that case. The common members come first and the row overrides them, and only
 * the finished job is used to create its document. The ids follow from the order of the rows, and
 * the store remembers them, so new rows belong at the end.
 */
import { templateDocument } from '../handlers/distribution/documents.ts'
import { linkTo, type Job } from '../handlers/distribution/jobs.ts'
import { documentTemplates } from '../handlers/distribution/templates.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { failingAddress } from '../samples/recipients.ts'

/**
 * Case number, what the participant is in it, and the job, made by somebody who speaks German. Among them are those that the app can't
 * make itself.
 */
const sampleJobs: [string, string, Pick<Job, 'channel'> & Partial<Job>][] = [
  ['HB-2087', 'CU', { channel: 'Print', channel_value: 'Druck' }],
  [
    'HB-2087',
    'IN',
    {
      channel: 'Connect',
      channel_value: 'Connect-Portal',
      connect_to: 'schaden@birkental.example',
      connect_plate_number: 'HB-GB 906E',
      connect_comment: '<p>Erste Schätzung; die Achsen sind noch zu vermessen.</p>',
      connect_link_valid_for_hours: 72,
    },
  ],
  [
    'HB-2087',
    'IN',
    {
      channel: 'EMail',
      channel_value: 'E-Mail',
      state: 'ERROR',
      state_text: `Das Postfach ${failingAddress} gibt es nicht. Es wurde nichts gesendet.`,
      email_to: failingAddress,
      email_subject: 'HB-2087 · erste Schätzung',
    },
  ],
  [
    'HB-2087',
    'IN',
    {
      channel: 'EMail',
      channel_value: 'E-Mail',
      distribution_job_wf_id: 'report-to-insurer',
      email_to: 'schaden@birkental.example',
      email_subject: 'HB-2087 · HB-GB 906E · BK-2026-0040117-KH-BREMEN-NORD',
      email_body:
        '<p>Sehr geehrte Damen und Herren,</p><p>anbei erhalten Sie unser Gutachten.</p><p>Mit freundlichen Grüßen</p>',
    },
  ],
  [
    'HB-2087',
    'LA',
    {
      channel: 'PerSaldo24',
      channel_value: 'PerSaldo24',
      persaldo_customer_is_company: true,
      persaldo_insurance_company_name: 'Birkental VVaG',
    },
  ],
]

/**
 * The cases must include every case number in the table, with a participant of the type in the
 * row; otherwise this throws.
 */
export function createJobs(cases: CaseRecord[]): Job[] {
  // If there is no assessment template, the jobs are still made, but with an empty list of
  // documents.
  const report = documentTemplates.find(({ category }) => category === 'ASSESSMENT')
  return sampleJobs.map(([caseNumber, type, sample], index) => {
    const { id: caseId, admin_data, participants } = cases.find((record) => record.admin_data.case_no === caseNumber)!
    // The order of the spreads matters. A row without a state stays READY and gets the assessor
    // and the date of the last change as its completion. The row with ERROR gets neither, and its
    // state replaces READY because the row is spread last.
    const job: Job = {
      id: `sample-job-${index + 1}`,
      vehicle_id: caseId,
      participant_id: participants.participants.find((participant) => participant.type.includes(type))!.id,
      state: 'READY',
      documents: [],
      merge_pdf_filename: caseNumber,
      merge_document_name_modification_allowed: true,
      image_resolution: 'MEDIUM',
      starter: { userId: admin_data.assessor_id ?? '', language: 'de', origin: '' },
      ...(!sample.state && {
        finished_by: admin_data.assessor,
        distribution_date: admin_data.case_last_modification_date,
      }),
      ...sample,
    }
    // The document is made from the job, so the job has to exist first and receives it afterwards.
    // The link needs the id of that document.
    const document = report && templateDocument(job, report, 'de')
    if (document) job.documents.push({ ...document, sort_order: 0, state: 'READY', link: linkTo(caseId, document.id) })
    return job
  })
}
