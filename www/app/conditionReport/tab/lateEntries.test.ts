/*
 * Writes kept entries straight into the device's storage, as if editors had closed without a
 * connection, and then watches how the report page sends them. The three tests cover a fresh
 * visit, a lost connection before the documents are made, and a conflict with an amount that was
 * changed meanwhile. Each compares what the server stores with what is left on the device.
 */
import { expect, test } from 'vitest'
import { entryKey, fieldsWithEntries, writeEntry } from '../../fields/keptEntries.ts'
import { openReport } from '../testing/openReport.ts'

/** What fields of the editor leave on the device when they close without a connection; each replaces nothing. */
async function withEntries(entries: [position: string, field: string, value: unknown][]) {
  const report = await openReport()
  const { services, position } = report
  const [stored, address] = [services.storage.getStorage(), services.navigation.router.currentRoute.value.path]
  // The index gives the time of typing: the cost of the seats gets 1, the amount beside it 2 and
  // the comment 3. Entries are sent in that order.
  for (const [index, [title, field, value]] of entries.entries()) {
    const typed = { value, text: String(value), replaces: undefined, at: index + 1 }
    const unanswered = [{ value, at: index + 1 }]
    // The key must have the form that the sending code looks up, the id of the position and the
    // field name joined by a bar.
    writeEntry(stored, entryKey(stored, address, `${position(title).data.id}|${field}`), {
      label: field,
      typed,
      unanswered,
    })
  }
  return {
    ...report,
    left: () => fieldsWithEntries(stored, address),
    storedAt: (title: string) => report.stored()!.positions.find(({ id }) => id === position(title).data.id)!,
  }
}

const typedOffline: [string, string, unknown][] = [
  ['Seats', 'repair_cost_total', 400],
  ['Seats', 'value_red_there_of_above_average', 200],
  ['Left side', 'comment-en_GB', 'dented'],
]

test('what was typed into positions without a connection counts once the page is there again, in the order in which it was typed', async () => {
  const { left, storedAt, visit } = await withEntries(typedOffline)
  const { page } = await visit()
  expect(storedAt('Seats')).toMatchObject({
    repair_cost_total: 400,
    value_red_there_of_above_average: 200,
    state: 'RED',
  })
  expect(storedAt('Left side').comment.en_GB).toBe('dented')
  expect([page.assessmentData.result_repair_cost_total, page.unsavedPositions, left()]).toEqual([400, [], []])
})

test('the totals and the documents wait for it; a break in between loses nothing', async () => {
  const { control, dialogs, left, page, tab } = await withEntries(typedOffline)
  // The break hits the first item that is sent. Generation stops at the dialog, and all three
  // entries stay for the next read.
  control.disturb('caseStateAssessmentItem', { kind: 'break' })
  await tab.startDocumentGeneration()
  expect((await dialogs.answer()).title).toBe('An entry is not saved')
  expect(left()).toHaveLength(3)
  await tab.getStateAssessmentData()
  expect([page.assessmentData.result_repair_cost_total, left()]).toEqual([400, []])
})

test("it goes over nobody else's work", async () => {
  const { edit, left, page, storedAt, tab, position } = await withEntries(typedOffline)
  // The server now has 900, which is neither the empty value that the entry replaces nor the typed
  // 400. So the position is contested, and the 200 beside it is held back as well, although its
  // own field is still empty. The comment is a text and goes through, which leaves two entries.
  await edit('Seats', { repair_cost_total: 900 })
  await tab.getStateAssessmentData()
  expect(storedAt('Seats')).toMatchObject({ repair_cost_total: 900, value_red_there_of_above_average: null })
  expect([storedAt('Left side').comment.en_GB, left().length]).toEqual(['dented', 2])
  expect(new Set(page.unsavedPositions)).toEqual(new Set([position('Seats').data.id]))
})
