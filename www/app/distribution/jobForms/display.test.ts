/*
 * Checks, as tables of plain records, what the user is shown about a job: the marks and actions in
 * the row of a document, the lines of the summary, and the word for the progress. The functions
 * under test get their input as arguments, so no page and no server is needed.
 */
import { expect, test } from 'vitest'
import type { DocumentStatus, JobState } from '../codes.ts'
import type { JobDocumentRecord, JobRecord } from '../records.ts'
import { documentTests } from './documentTests.ts'
import { progressOf } from './progress.ts'
import { hasFinishedLine, summaryLines } from './summaryLines.ts'

// The document has free text and the switches are all on, so whatever a row lacks is held back by
// the state of the job, the state of the document or its category.
test.each<[JobState, string, DocumentStatus, string]>([
  ['INITIAL', 'ASSESSMENT', 'INITIAL', 'CopyFlag DeleteAvailable FreeEditable DateAvailable DateEnabled Initial'],
  ['PREPARING', 'CORRESPONDENCE', 'MERGING', 'DeleteAvailable FreeEditable DateAvailable Spinner'],
  ['PREPARING', 'OTHER', 'ERROR', 'DeleteAvailable FreeEditable Ready Error'],
  ['PROCESSING', 'PHOTO', 'INITIAL', 'DeleteAvailable FreeEditable DateAvailable DateEnabled'],
  ['READY', 'CORRESPONDENCE', 'READY', 'DateAvailable Ready'],
])('in a job %s, a document of %s in state %s has: %s', (jobState, template_category, state, expected) => {
  const document = { template_category, state, includes_textblock_free: true } as JobDocumentRecord
  const tests = documentTests(jobState, document, { showCopy: true, showDate: true, showDelete: true })
  // Shortens the names of the tests that hold: 'showDocumentSpinner' becomes 'Spinner' and
  // 'isDocumentDateEnabled' becomes 'DateEnabled'. They come in the order of the properties in
  // documentTests, so moving one there changes the expected text.
  const holding = Object.entries(tests).flatMap(([name, holds]) =>
    holds ? name.replaceAll(/^[a-z]+|Document/g, '') : [],
  )
  expect(holding.join(' ')).toBe(expected)
})

// The values are those of the summary lines from top to bottom. An empty subject gets no line, and
// the id of a recipient stands in until there is a name for it.
test.each<[Partial<JobRecord>, unknown[], boolean]>([
  [{ channel: 'EMail', email_to: 'a@b.de;c@d.de', email_subject: '' }, ['Way', 'a@b.de; c@d.de'], true],
  [{ channel: 'DorozOdu', recipient_id: 'id' }, ['Way', 'id'], false],
  [
    { channel: 'DorozOdu', recipient_id: 'id', distribution_option_value: 'Name', distribution_date: 'x' },
    ['Way', 'Name'],
    true,
  ],
  [{ channel: 'inSign', insign_send_now: true, insign_email_subject: 'Unsent' }, ['Way - sign_now'], true],
  [{ channel: 'Connect', connect_link_valid_for_hours: 72 }, ['Way', false, '72 h'], false],
  [{ channel: 'PerSaldo24' }, ['Way', 'citizen'], false],
  [{ channel: 'Print', distribution_date: 'x' }, [], false],
])('the summary of %o', (fields, values, isFinished) => {
  const job = { channel_value: 'Way', ...fields } as JobRecord
  // The stub translates a key to its last part, which is where 'sign_now' and 'citizen' come from.
  const lines = summaryLines(job, { translate: (key) => key.split('.').at(-1)!, parseDateTime: String })
  expect([lines.map(({ value }) => value), hasFinishedLine(job)]).toEqual([values, isFinished])
})

// A document still under way keeps the job PREPARING, an error beside a finished one holds it up,
// and an empty list must not pass as PREPARED.
test.each<[JobState, DocumentStatus[], string]>([
  ['INITIAL', [], 'INITIAL'],
  ['PREPARING', ['READY', 'SCHEDULED'], 'PREPARING'],
  ['PREPARING', ['READY', 'READY'], 'PREPARED'],
  ['PREPARING', ['READY', 'ERROR'], 'HELD_UP'],
  ['PREPARING', ['ERROR'], 'HELD_UP'],
  ['PREPARING', [], 'NOTHING_LEFT'],
])('a job %s with documents in the states %j is told as %s', (job, documents, expected) => {
  expect(progressOf(job, documents)).toBe(expected)
})
