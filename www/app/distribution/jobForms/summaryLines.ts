/*
 * Turns a job record into labelled lines that sum up how and to whom it is sent. `summaryLines`
 * puts the channel first and adds the lines that `linesByChannel` builds for it, with translation
 * and date format supplied by the caller. Empty fields leave no line.
 */
import type { Channel } from '../codes.ts'
import type { JobRecord } from '../records.ts'

interface SummaryLine {
  /** Message key. */
  label: string
  /**
   * A boolean occurs for the assessment images of `Connect`; the other values are text.
   */
  value: string | boolean
  isMarkup?: true
  /** The time that it names has run out. */
  isExpired?: boolean
}

interface Wording {
  translate(key: string): string
  parseDateTime(value: unknown): string
}

/**
 * Gives a list of one line or none, so callers can spread it without a check. Undefined and the
 * empty text both give none.
 */
const line = (label: string, value: string | undefined, more?: Partial<SummaryLine>): SummaryLine[] =>
  value ? [{ label, value, ...more }] : []

const linesByChannel: Record<Channel, (job: JobRecord, wording: Wording) => SummaryLine[]> = {
  // The subject counts only if a mail is to be sent, and a link is marked as expired only once the
  // job is `READY`.
  inSign: (job, { parseDateTime }) => [
    ...line('distribution.email.subject', job.insign_send_email ? job.insign_email_subject : undefined),
    ...line(
      'distribution.connect_link_valid_until.summaryLabel',
      job.insign_session_valid_until && parseDateTime(job.insign_session_valid_until),
      { isExpired: job.state === 'READY' && job.insign_state === 'EXPIRED' },
    ),
  ],
  // The stored `a;b` is shown as `a; b`.
  EMail: (job) => [
    ...line('distribution.email.recipients', job.email_to?.replaceAll(';', '; ')),
    ...line('distribution.email.subject', job.email_subject),
    ...line('distribution.email.body', job.email_body, { isMarkup: true }),
  ],
  DorozOdu: (job) => line('distribution.recipientName', job.distribution_option_value || job.recipient_id),
  // The line for the images is written out because `line` would drop it when the value is false.
  Connect: (job, { parseDateTime }) => [
    ...line('distribution.connect_portal.recipients', job.connect_to),
    ...line('distribution.connect_portal.comment', job.connect_comment, { isMarkup: true }),
    ...line(
      'distribution.connect_portal.inspection_date',
      job.connect_inspection_date && parseDateTime(job.connect_inspection_date),
    ),
    {
      label: 'distribution.connect_portal.state_assesment_images',
      value: Boolean(job.connect_state_assessment_images),
    },
    ...line(
      'distribution.connect_portal.link_valid_for',
      job.connect_link_valid_for_hours ? `${job.connect_link_valid_for_hours} h` : undefined,
    ),
    ...line('distribution.connect_portal.plate_number', job.connect_plate_number),
  ],
  // A customer who is not marked as a company is shown as a citizen.
  PerSaldo24: (job, { translate }) => [
    ...line('distribution.per_saldo_24.insurance_company', job.persaldo_insurance_company_name),
    ...line(
      'distribution.per_saldo_24.customer_type',
      translate(
        job.persaldo_customer_is_company
          ? 'distribution.per_saldo_24.customer_type.company'
          : 'distribution.per_saldo_24.customer_type.citizen',
      ),
    ),
  ],
  Print: () => [],
}

/** What there is to say about a job of this channel, beside its documents. */
export function summaryLines(job: JobRecord, wording: Wording): SummaryLine[] {
  // A print job gets no lines at all, not even its channel.
  if (job.channel === 'Print') return []
  const signsNow = job.channel === 'inSign' && job.insign_send_now && wording.translate('distribution.insign.sign_now')
  // Filtering first avoids a stray ` - ` when either part is missing.
  const channel = [job.channel_value, signsNow].filter(Boolean).join(' - ')
  return [...line('distribution.distributionChannel', channel), ...linesByChannel[job.channel](job, wording)]
}

/**
 * `EMail` and `inSign` have the line even without a date, `Print` has none, and the other channels
 * need a `distribution_date`.
 */
export const hasFinishedLine = ({ channel, distribution_date }: JobRecord): boolean =>
  channel === 'EMail' || channel === 'inSign' || (channel !== 'Print' && Boolean(distribution_date))
