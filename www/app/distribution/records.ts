/** The records of distribution as the claims server sends them. */
import type { Doubt } from '../calculation/doubts.ts'
import type { PlaceholderLink } from '../entities/document.ts'
import type { Channel, DocumentStatus, InsignState, JobState } from './codes.ts'

export type TemplateRecord = { key: string; display_name: string; sort_order?: number }

/** A file of the case, as it is offered for a job. */
export type ListedFile = {
  id: string
  link: string
  filename: string
  lastmodified?: string
  version?: number
  description?: string
  document_type?: string
}

export interface TemplateListing {
  templates?: { name: string; entries: TemplateRecord[] }[]
  files?: { name: string; filesMetadata: ListedFile[] }[]
}

export type JobDocumentRecord = {
  id: string
  participant_id: string
  job_id: string
  template_category: string
  /** That of its template, or the id of its file. */
  key: string
  name: string
  display_name: string
  file_extension: string
  sort_order?: number | null
  state: DocumentStatus
  state_description?: string
  /** Whoever reads the document does not read all of that. */
  description_is_unprinted?: boolean
  link?: string
  version?: number
  merge?: boolean
  copy?: boolean
  /** "YYYY-MM-DD" */
  document_date?: string | null
  includes_textblock_free?: boolean
  /** Set where it stands for files still to come. */
  placeholder_category_code?: string
  placeholder_links?: PlaceholderLink[]
}

export type JobRecord = {
  id: string
  /** The id of the case. */
  vehicle_id: string
  participant_id: string
  channel: Channel
  channel_value?: string
  state: JobState
  /** Why it has failed. */
  state_text?: string | null
  documents: JobDocumentRecord[]
  /** Set where the workflow of the case has defined the job. */
  distribution_job_wf_id?: string | null
  finished_by?: string
  distribution_date?: string

  merge_pdf?: boolean
  merge_pdf_filename?: string
  merge_document_name_modification_allowed?: boolean
  exclude_calculation?: boolean
  /** Pictures are sent as files of their own, not inside the documents. */
  print_remove_pictures?: boolean
  image_resolution?: string

  /** Addresses separated by ";". */
  email_to?: string
  email_cc?: string
  email_bcc?: string
  email_subject?: string
  email_body?: string
  /** What speaks against the amounts that the mail itself quotes. */
  doubts?: Doubt[]

  recipient_id?: string
  distribution_option?: string
  distribution_option_value?: string

  insign_state?: InsignState
  insign_link?: string | null
  /** The signing is started from the app. */
  insign_send_now?: boolean
  insign_language?: string
  insign_language_value?: string
  insign_send_email?: boolean
  insign_email_to?: string
  insign_email_subject?: string
  insign_send_sms?: boolean
  insign_sms_to?: string
  insign_session_valid_until?: string
  /** The documents say what the case said before it was changed. */
  insign_outdated?: boolean

  connect_to?: string
  connect_plate_number?: string
  connect_inspection_date?: string
  connect_comment?: string
  connect_link_valid_for_hours?: number
  connect_state_assessment_images?: boolean

  persaldo_customer_is_company?: boolean
  persaldo_insurance_company_name?: string
}

export type NewJob = Pick<JobRecord, 'channel' | 'channel_value' | 'insign_send_now'>

/** A channel as the user has chosen it: its code and its name in his language. */
export interface ChosenChannel {
  code: Channel
  trans: string
}
