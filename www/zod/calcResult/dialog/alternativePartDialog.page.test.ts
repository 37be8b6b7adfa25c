/*
 * Plays the dialog through in a real page, from the first request to what the caller is told. Each
 * test gives a function that answers the requests, opens the dialog over part A1, types or clicks
 * as a user would, and then looks at the fields, the tables and the calls of `submitted`. The form
 * exists only after the part data has come, so a test waits for `isDrawn` before it touches a
 * field.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { dialogOf } from '../../global/dialog.ts'
import { answeringPage, outOfOrder, type Fields } from '../../testing/answeringPage.ts'
import '../../testing/englishPage.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { alternativePartDialog } from './alternativePartDialog.ts'

// The helpers look through the whole document by id, so a dialog left open would answer for the
// one of the next test.
afterEach(() => {
  for (const frame of document.querySelectorAll('dialog')) dialogOf(frame)?.close()
})

/**
 * Untidy on purpose: the rows aren't in order of number, one number has blanks around it, one
 * price is a text, one description holds tags that must show as plain text, and the default price
 * has more decimals than a field takes.
 */
const partData = {
  defaultPartNo: 'OE1',
  defaultPrice: 12.345,
  partsData: [
    { partNo: 'B2', desc: '<b>Used</b>', price: '7.5' },
    { partNo: ' A1 ', desc: 'Copy', price: 9 },
  ],
}
/**
 * The `!` is only for the types: where nothing matches, null comes back, and several tests expect
 * just that.
 */
const find = (selector: string) => document.querySelector<HTMLInputElement>(selector)!
const rowsOf = (selector: string): string[] =>
  [...document.querySelectorAll<HTMLTableRowElement>(`${selector} tbody tr`)].map(({ cells }) =>
    [...cells].map(({ textContent }) => textContent.trim()).join('|'),
  )
const entry = (): string[] => [find('#partNo').value, find('#price').value]
/**
 * Setting a value by script fires no event, yet the marks on the fields and the note that the user
 * has chosen both hang on `input`.
 */
const type = (selector: string, value: string): unknown =>
  Object.assign(find(selector), { value }).dispatchEvent(new Event('input'))
function search(text: string): void {
  type('#searchPartNo', text)
  find('#executeSearch').click()
}

/**
 * The "*" before the price is cut off before the form is drawn, so the field starts with 9.00.
 */
function open(dvn = 1010) {
  const submitted = vi.fn()
  alternativePartDialog.openDialog(dialogHelper, dvn, 'A1', '*9.00', submitted)
  return submitted
}
const isDrawn = () => vi.waitFor(() => expect(find('#partNo')).not.toBeNull())

/**
 * `requests` already holds the loading of the part here, so a test that counts searches starts
 * from 1.
 */
async function openLoaded(data: object = partData, hits: (fields: Fields) => unknown = () => []) {
  const requests = answeringPage((fields) => (fields.action === 'loadPartData' ? data : hits(fields)))
  const submitted = open()
  await isDrawn()
  return { requests, submitted }
}

test('the current part is chosen at first, and another row takes its place', async () => {
  const { submitted } = await openLoaded()
  expect(rowsOf('.altPartChoice').slice(1, 3)).toEqual(['Catalogue|OE1|12.35', 'Current|A1|9.00'])
  expect(rowsOf('#forPartTable')).toEqual(['A1|Copy|9.00', 'B2|<b>Used</b>|7.50'])
  expect(entry()).toEqual(['A1', '9.00'])
  // Row ids follow the order of the data, not the sorted one on screen: 0 is B2, though A1 stands
  // first.
  find('#forPartTable [data-rowid="0"] td').click()
  type('#price', '1')
  // The row is already selected, so only the table's own click listener can bring 7.50 back over
  // the typed 1.
  find('#forPartTable [data-rowid="0"] td').click()
  find('#btnPartSearchOK').click()
  expect(submitted.mock.calls).toEqual([['B2', 7.5, false]])
  expect(find('dialog')).toBeNull()
})

test('a look changes nothing, and a price that was typed stays beside another number', async () => {
  const { submitted } = await openLoaded({ ...partData, defaultPartNo: 'A1' }, () => [{ etn: 'A1', prices: [5] }])
  expect(entry()).toEqual(['A1', '9.00'])
  // Nothing was typed or clicked, so OK closes without a call, even though number and price could
  // be submitted.
  find('#btnPartSearchOK').click()
  expect([submitted.mock.calls, find('dialog')]).toEqual([[], null])

  const own = vi.fn()
  alternativePartDialog.openDialog(dialogHelper, 1010, 'A1', '4.20', own)
  await isDrawn()
  expect(entry()).toEqual(['A1', '4.20'])
  // The hit A1 is marked as the current part, but marking must not fill the fields, or its 5.00
  // would replace the user's 4.20.
  search('A1x')
  await vi.waitFor(() => expect(rowsOf('#extSearchTable')).toEqual(['A1||5.00']))
  expect(entry()).toEqual(['A1', '4.20'])
  type('#partNo', 'A2')
  find('#btnPartSearchOK').click()
  expect(own.mock.calls).toEqual([['A2', 4.2, false]])
})

// The catalogue's own part is meant while the price is less than a cent away: 12.34 and 12.35 both
// lie half a cent from 12.345. From 12.35 to 12.34 is a whole cent, which binary fractions make
// slightly less, so the rounding decides. Without a default price even 0 counts as typed. A number
// of 18 characters is marked, yet accepted.
test.each([
  [12.345, 'OE1', '12.34', [null, null, true]],
  [12.345, 'OE 1', '12.35', [null, null, true]],
  [12.345, 'OE1', '7.35', ['OE1', 7.35, true]],
  [12.35, 'OE1', '12.34', ['OE1', 12.34, true]],
  [null, 'OE1', '0', ['OE1', 0, true]],
  [12.345, '123456789012345678', '1', ['123456789012345678', 1, false]],
])('at a default price of %s, %s for %s', async (defaultPrice, partNo, price, expected) => {
  const { submitted } = await openLoaded({ ...partData, defaultPrice })
  type('#partNo', partNo)
  type('#price', price)
  find('#btnPartSearchOK').click()
  expect(submitted.mock.calls).toEqual([expected])
})

test.each([
  ['', '', [/^Part number: /, /^Price, net: /]],
  ['1234567890123456789', 'x', [/at most 18/, /enter a number/]],
  ['', '-0.01', [/^Part number: /, /must not be negative/]],
])('"%s" for "%s" is marked and refused, and stays as typed', async (partNo, price, errors) => {
  const { submitted } = await openLoaded()
  type('#partNo', partNo)
  type('#price', price)
  expect(document.querySelectorAll('.calcResultInputInvalid')).toHaveLength(2)
  find('#btnPartSearchOK').click()
  const told = [...document.querySelectorAll('.calcResultValidationErrorDlg li')].map(({ textContent }) => textContent)
  expect(told).toEqual(errors.map((error) => expect.stringMatching(error)))
  expect([entry(), submitted.mock.calls]).toEqual([[partNo, price], []])
})

test('a search needs three characters; of two answers the later search counts, and a failure ends the waiting', async () => {
  const slow = Promise.withResolvers<unknown>()
  const hits = [
    { etn: 'X1', desc: 'Two prices', prices: [5, 6] },
    { etn: 'X2', desc: 'No price', prices: [] },
  ]
  const answers: Record<string, unknown> = { old: slow.promise, new: hits, bad: outOfOrder() }
  const { requests } = await openLoaded(partData, ({ partNo }) => answers[partNo!])
  // The blank is trimmed before counting, which leaves two characters, and no request goes out.
  search('ab ')
  expect([find('.calcResultMsgDlg').textContent, requests.length]).toEqual(['Please enter at least 3 characters.', 1])
  find('#btnExtSelOK').click()

  search('old')
  search('new')
  await vi.waitFor(() => expect(rowsOf('#extSearchTable')).toEqual(['X1|Two prices|', 'X2|No price|']))
  // The first search answers after the second, and its number is no longer the latest, so "late"
  // must not reach the table.
  slow.resolve([{ etn: 'late' }])
  search('bad')
  await vi.waitFor(() => expect(find('#executeSearchThrobber').hidden).toBe(true))
  expect(find('#summaryValidation').checkVisibility()).toBe(true)
  search('new')
  expect(find('#summaryValidation').checkVisibility()).toBe(false)
  await vi.waitFor(() => expect(find('#executeSearchThrobber').hidden).toBe(true))
  // With two prices the list shows none, but choosing the row still takes the first, 5.
  find('#extSearchTable [data-rowid="0"] td').click()
  expect(entry()).toEqual(['X1', '5.00'])
  find('#extSearchTable [data-rowid="1"] td').click()
  expect(entry()).toEqual(['X2', ''])
})

test('the answer for an earlier part is dropped, and a failed one can be asked for again', async () => {
  const slow = Promise.withResolvers<unknown>()
  const answers = [slow.promise, outOfOrder(), partData]
  answeringPage(() => answers.shift())
  open(1)
  const submitted = open(2)
  slow.resolve({ ...partData, defaultPartNo: 'OTHER' })
  await vi.waitFor(() => expect(find('.dialogRetry')).not.toBeNull())
  // Without part data OK does nothing: the dialog stays open and can still ask again.
  find('#btnPartSearchOK').click()
  expect([find('#partNo'), submitted.mock.calls]).toEqual([null, []])
  find('.dialogRetry button').click()
  await isDrawn()
  expect(rowsOf('.altPartChoice')[1]).toContain('OE1')
})
