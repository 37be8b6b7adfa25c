/*
 * Holds for each channel what a new job starts with, what keeps it from going on and how its
 * documents leave. Callers look up the rules by the job's channel, ask for an obstacle first and
 * deliver later. Each delivery ends in one new entry in the outbox of the store, unless it throws
 * before. Mail and signing also give back fields that the finished job keeps.
 */
import type { Channel, ChannelFilter } from '../../../www/app/distribution/codes.ts'
import type { JobRecord } from '../../../www/app/distribution/records.ts'
import { inOwnLanguage, wordingOf } from '../../documents/wording.ts'
import { joined } from '../../joined.ts'
import { escape } from '../../escape.ts'
import { filled, sayIn } from '../../language.ts'
import { addToOutbox } from '../../outbox.ts'
import type { CaseRecord, Participant } from '../../samples/caseRecord.ts'
import { failingAddress } from '../../samples/recipients.ts'
import { fillCaseFields } from '../../textBlocks/fillCaseFields.ts'
import type { Job } from './jobs.ts'
import type { Attachment, Run } from './printing.ts'
import { openSigning } from './signing.ts'

type JobFields = Partial<JobRecord>

interface ChannelRules {
  filter: ChannelFilter
  /** What a new job starts with. */
  defaults?(start: Pick<Run, 'record' | 'participant' | 'language'>): JobFields
  /** The code of what keeps the job from going on. */
  obstacle?(job: Job): string | undefined
  /** Sends the documents off. What it gives goes into the finished job; what it throws is the reason of the failed one. */
  deliver(run: Run, attachments: Attachment[]): Promise<Partial<Job>> | Partial<Job> | void
}

/**
 * Pieces that are empty after trimming vanish, as `flatMap` drops their empty arrays: "a; ;b"
 * gives two addresses, an undefined list none. Duplicates stay.
 */
export const addressesIn = (...lists: (string | undefined)[]): string[] =>
  lists.flatMap((list) => list?.split(';') ?? []).flatMap((address) => address.trim() || [])

/**
 * A participant without a filled mail contact gives an empty string, which the mail's `obstacle`
 * later reports as a missing recipient.
 */
const mailOf = ({ address }: Participant): string =>
  address.contacts.find(({ name, value }) => name === 'E-Mail' && value)?.value ?? ''

const subjectOf = ({ admin_data, vehicle_data }: CaseRecord): string =>
  joined([admin_data.case_no, vehicle_data.vehicle_plate_number, admin_data.claim_number], ' · ')

/** Without a recipient of its own a job goes to its participant. */
function putInOutbox(
  run: Run,
  attachments: Attachment[],
  sending: { recipients?: string[]; body?: string } = {},
): void {
  const { world, record, participant, job } = run
  // `sending` is spread after the defaults and so replaces the participant's name and the empty
  // body. A subject that the user has emptied stays empty, since `??` falls back only if there is
  // none.
  addToOutbox(world.store, {
    clientId: record.client_id,
    channel: job.channel_value || job.channel,
    recipients: [participant.name1],
    subject: job.email_subject ?? subjectOf(record),
    body: '',
    ...sending,
    attachments,
  })
}

function sendMail(run: Run, attachments: Attachment[]): Partial<Job> {
  const { email_to, email_cc, email_bcc, email_body = '' } = run.job
  const recipients = addressesIn(email_to, email_cc, email_bcc)
  // Comes before the outbox is touched: one such address among the three lists stops the mail for
  // all of them.
  if (recipients.some((address) => address.toLowerCase() === failingAddress)) {
    const reason = sayIn(run.userLanguage)(
      'The mailbox {0} does not exist. Nothing was sent.',
      'Das Postfach {0} gibt es nicht. Es wurde nichts gesendet.',
    )
    throw new Error(filled(reason, failingAddress))
  }
  // Who copies text from a letter brings its case fields along.
  const body = fillCaseFields(email_body, { ...inOwnLanguage(run), currency: wordingOf(run).currency })
  putInOutbox(run, attachments, { recipients, body })
  // Both versions are kept: the body with the amounts that were sent, and the one with its fields,
  // from which a copy of the job starts again.
  return { email_body: body, body_with_fields: email_body }
}

async function askForSignature(run: Run, attachments: Attachment[]): Promise<Partial<Job>> {
  // The signing has to be open before the message is written, for the message consists of its
  // link. That link is escaped because it stands both in an attribute and in the text.
  const signing = await openSigning(run)
  const link = escape(signing.insign_link)
  putInOutbox(run, attachments, { body: `<p><a href="${link}">${link}</a></p>` })
  return signing
}

/**
 * The case number lands in markup as it is, so the caller has to escape it, as `defaults` does.
 */
const greetings = {
  en: (caseNumber: string) =>
    `<p>Dear Sir or Madam,</p><p>Please find attached our documents on the case ${caseNumber}.</p><p>Kind regards</p>`,
  de: (caseNumber: string) =>
    `<p>Sehr geehrte Damen und Herren,</p><p>anbei erhalten Sie unsere Unterlagen zum Fall ${caseNumber}.</p><p>Mit freundlichen Grüßen</p>`,
}

export const channels: Record<Channel, ChannelRules> = {
  EMail: {
    filter: 'EMAIL',
    defaults: ({ record, participant, language }) => ({
      email_to: mailOf(participant),
      email_subject: subjectOf(record),
      email_body: greetings[language](escape(record.admin_data.case_no)),
    }),
    obstacle({ email_to }) {
      const addresses = addressesIn(email_to)
      if (addresses.length === 0) return 'recipient.missing'
      // One wrong address is enough to refuse the list. "a@b" passes, "a@" and "a b@c" do not.
      return addresses.every((address) => /^[^\s@]+@[^\s@]+$/.test(address)) ? undefined : 'recipient.invalid'
    },
    deliver: sendMail,
  },
  DorozOdu: {
    filter: 'CLAIM_NET',
    obstacle: ({ recipient_id }) => (recipient_id ? undefined : 'recipient.missing'),
    deliver(run, attachments) {
      const { distribution_option_value, recipient_id = '' } = run.job
      // The entry shows the chosen recipient's name, and the id if the name is missing or empty.
      putInOutbox(run, attachments, { recipients: [distribution_option_value || recipient_id] })
    },
  },
  inSign: { filter: 'INSIGN', defaults: () => ({ insign_state: 'NONE' }), deliver: askForSignature },
  Print: { filter: 'PRINT', deliver: putInOutbox },
  Connect: { filter: 'CONNECT_PORTAL', deliver: putInOutbox },
  PerSaldo24: { filter: 'PER_SALDO_24', deliver: putInOutbox },
}
