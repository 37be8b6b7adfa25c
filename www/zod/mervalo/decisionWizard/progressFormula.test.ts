/*
 * Tests the record of the user's way through the wizard, and the text for file sizes, without a
 * browser. A small template of four pages and a helper that plays the page's elements stand in for
 * the dialog. The tests chain the states that recordPage and stepBack return, and check the stored
 * values, the order of pages and the page on which the wizard would open.
 */
import { expect, test } from 'vitest'
import { sizeText } from './files.ts'
import { findPage, no, noProgress, recordPage, startPageId, stepBack, yes, type Reading } from './progressFormula.ts'
import type { ProgressAndResult, WizardPage } from './records.ts'

const saving = (...ids: string[]) => ids.map((id) => ({ id, text: id }))
const action = (id: string) => ({ id, value: yes })
/**
 * "a" and "b" have no reading in the helper below, so they count as buttons.
 */
const form: WizardPage = { id: 1, type: 'formPage', dataToSave: saving('text', 'empty', 'files', 'photo', 'a', 'b') }
const question: WizardPage = { id: 2, type: 'yesNo', actions: [action('btnYes2')], dataToSave: saving('photo') }
const outcome: WizardPage = { id: 10, type: 'lastPage', paragraphs: [{ main: 'm', sub: 's' }], actions: [action('go')] }
const pages: WizardPage[] = [form, question, { id: 9, type: 'lastPage' }, outcome]

/**
 * Records a page as if its elements held these readings; without an action id it records as when
 * the user leaves without using a button.
 */
function record(state: ProgressAndResult, page: WizardPage, actionId?: string, photo = 'data:image/1') {
  const readings: Record<string, Reading> = {
    text: { kind: 'input', value: 'Dent' },
    empty: { kind: 'input', value: '' },
    files: { kind: 'input', value: [] },
    photo: { kind: 'picture', value: photo },
  }
  return recordPage(
    state,
    pages,
    page,
    (id) => readings[id] ?? { kind: 'other' },
    actionId ? action(actionId) : undefined,
  )
}
const lastValues = ({ progress }: ProgressAndResult) =>
  Object.fromEntries(progress.at(-1)!.values.map(({ id, value }) => [id, value]))

test('a form stores what is not empty, and of its buttons the one that was used', () => {
  const state = record(noProgress(), form, 'a')
  // The empty text is missing because an empty string isn't stored, while the empty file list is.
  expect(lastValues(state)).toEqual({ text: 'Dent', files: [], photo: 'data:image/1', a: yes, b: no })
  // Recorded again without an action, "a" and "b" keep their stored answers.
  expect(record(state, form)).toEqual(state)
})

test('without an action a question keeps its answer and takes the new picture', () => {
  expect(lastValues(record(noProgress(), question, undefined, ''))).toEqual({})
  const answered = record(noProgress(), question, 'btnYes2')
  expect(lastValues(record(answered, question, undefined, 'data:image/2'))).toEqual({
    btnYes2: yes,
    photo: 'data:image/2',
  })
})

test('a page that is recorded again moves to the end, where the next opening begins', () => {
  const state = record(record(record(noProgress(), form), question), form)
  // Page 1 was recorded first and then again after page 2, so its old entry is gone and the new
  // one stands last.
  expect(state.progress.map(({ page }) => page)).toEqual([2, 1])
  expect([startPageId(noProgress()), startPageId(record(state, question))]).toEqual([1, 2])
})

test('an outcome lists all outcomes, and holds until the user goes back', () => {
  const reached = record(record(noProgress(), question, 'btnYes2'), outcome, 'go')
  expect(reached.result).toMatchObject([
    { id: 9, value: no },
    { id: 10, value: yes, text: ['m', 's'] },
  ])
  expect(startPageId(reached)).toBe(99_999)
  // The last recorded page is 10, not 99,999, so no entry is dropped; only the result is emptied,
  // and page 10 opens. In the next line page 10 is the current one, its entry goes too, and page 2
  // is left.
  expect(startPageId(stepBack(reached, 99_999))).toBe(10)
  expect(startPageId(stepBack(reached, 10))).toBe(2)
})

test('an id that no page has counts as a position', () => {
  // 9 is a real id. No page has the id 3, so the third page is taken, whose id is 9. There is no
  // fifth page.
  expect([9, 3, 5].map((id) => findPage(pages, id)?.id)).toEqual([9, 9, undefined])
})

// For 1,300,000 bytes the logarithm to base 2 is about 20.3, which gives power 2: 1,300,000 /
// 1,048,576 is 1.24 when rounded. 1000 stays in bytes because its logarithm is just below 10.
test.each([
  [0, '0 B'],
  [1000, '1000 B'],
  [1024, '1 KB'],
  [1536, '1.5 KB'],
  [1_300_000, '1.24 MB'],
])('%i bytes are %s', (bytes, text) => {
  expect(sizeText(bytes)).toBe(text)
})
