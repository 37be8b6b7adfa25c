/*
 * Follows the flat amounts from typing through the request to the totals and the message for the
 * host. The helpers type into the labour field, read all five fields and catch what is posted to
 * the parent window. Several tests hold back or spoil an answer, to check the turn-taking of
 * requests and what happens to amounts that are not yet sent.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { outOfOrder } from '../../../../testing/answeringPage.ts'
import { resultPage } from '../page.ts'
import { dataWith, find, showResult } from '../testing/resultPage.ts'

/**
 * The null for paint has to show as an empty field, and the handler in the note has to be gone
 * once the note is cleaned.
 */
const blanketCalculation = {
  sparePartsCosts: 2000,
  lacquerCosts: null,
  totalNet: 2000,
  totalGross: 2380,
  currencyInformation: '<i onclick="steal()">EUR</i>',
}

const inputs = () => [...document.querySelectorAll<HTMLInputElement>('#blanketCalculationTable input')]
/**
 * In the order of the table: parts, labour, paint, net, gross.
 */
const texts = () => inputs().map(({ value }) => value)
/**
 * `dispatchEvent` returns false once a listener has called `preventDefault`, so true here means
 * that the browser would ask.
 */
const asksBeforeLeaving = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }))

/**
 * Setting `value` fires nothing by itself; the change event stands for leaving the field.
 */
function typeLabour(text: string): void {
  Object.assign(find('#blanketCalculationLabourCosts'), { value: text }).dispatchEvent(
    new Event('change', { bubbles: true }),
  )
}

/**
 * Nothing is really posted. The returned array is the mock's own list of calls, so it goes on
 * filling after this function has returned.
 */
function hostMessages() {
  const post = vi.spyOn(parent, 'postMessage').mockReturnValue()
  onTestFinished(() => post.mockRestore())
  return post.mock.calls
}

// The minus is lost because `updateBlanketCalculationValues` takes the absolute value, and the
// result is written back with grouping.
test.each([
  ['-1234,5', '1.234,50'],
  ['1.234,50', '1.234,50'],
  ['12.5', '12,50'],
  ['1 234,5', '1.234,50'],
  ['1,234.50', '1.234,50'],
])('%s is shown and sent as "%s"; the totals follow, and only the host hears of them', async (typed, labour) => {
  const answer = { totalNet: null, totalGross: 3849.06 }
  const lastCallData = { clientLocation: 'https://host.example/claims?id=1', caktAz: '1', cid: '7' }
  const requests = showResult({ blanketCalculation }, () => answer, { lastCallData })
  const told = hostMessages()
  typeLabour(typed)
  await expect.poll(texts).toEqual(['2.000,00', labour, '', '', '3.849,06'])
  expect(requests).toMatchObject([{ spareParts: '2.000,00', labour, paintwork: '' }])
  // Only the origin of the client's address is used as the target, without path and query.
  expect(told).toEqual([[{ type: 'updBlanketCalculationEvent', message: answer }, 'https://host.example']])
})

test('what is no amount stays in its field with the reason, and the server keeps the amount from before', async () => {
  const requests = showResult({ blanketCalculation }, () => ({}))
  typeLabour('12,345')
  await expect.poll(() => find('#summaryValidation')?.textContent).toContain('at most 2 decimals')
  expect([texts()[1], find('#blanketCalculationLabourCosts').matches('.error')]).toEqual(['12,345', true])
  // Without an input there is no check, and the amounts come from each field's `defaultValue`. The
  // refused text never got there, so labour is still empty.
  resultPage().updateBlanketCalculationValues()
  await expect.poll(() => requests).toMatchObject([{ spareParts: '2.000,00', labour: '' }])
})

test('the newest amounts are sent last, and an overtaken answer is dropped', async () => {
  const first = Promise.withResolvers<object>()
  const requests = showResult({ blanketCalculation }, ({ labour }) =>
    labour === '1,00' ? first.promise : { totalNet: 3 },
  )
  const told = hostMessages()
  typeLabour('1')
  await expect.poll(() => requests).toHaveLength(1)
  typeLabour('2')
  typeLabour('3')
  first.resolve({ totalNet: 1 })
  // While "1" waits, "2" and "3" both join the queue. The answer to "1" is dropped since newer
  // amounts exist, the next turn already sends "3", and the last turn finds nothing unsent: two
  // requests and one message.
  await expect.poll(() => texts()[3]).toBe('3,00')
  expect([requests.map(({ labour }) => labour), told.length]).toEqual([['1,00', '3,00'], 1])
})

test('amounts that the server has not got outlive a redraw, and are sent again before the page is left', async () => {
  const answers = [outOfOrder(), { totalNet: 2005 }]
  const requests = showResult({ blanketCalculation }, () => answers.shift())
  const told = hostMessages()
  typeLabour('5')
  await expect.poll(() => find('#summaryValidation')?.textContent).toContain('Out of order')
  resultPage().render()
  // The failed 5,00 is still kept as unsent and wins over the record, while the totals are the
  // record's old ones.
  expect([texts(), told, asksBeforeLeaving()]).toEqual([['2.000,00', '5,00', '', '2.000,00', '2.380,00'], [], true])
  const redirect = vi.spyOn(resultPage(), 'redirect').mockReturnValue()
  find('#btnBackGo').click()
  await expect.poll(() => redirect).toHaveBeenCalled()
  // Going back sends the amounts once more, and after that success nothing is left to ask about.
  expect([requests[1]!.labour, asksBeforeLeaving()]).toEqual(['5,00', false])
})

test('a recalculation right after typing does not bring the older amounts back', async () => {
  const first = Promise.withResolvers<object>()
  let labourCosts = 0
  const requests = showResult({ blanketCalculation }, ({ labour }) => {
    // A request without `labour` is the recalculation; it answers with the amount the server has
    // at that moment.
    if (labour === undefined) return { updData: dataWith({ blanketCalculation: { labourCosts } }) }
    labourCosts = Number.parseInt(labour)
    return first.promise.then(() => ({}))
  })
  hostMessages()
  typeLabour('1')
  await expect.poll(() => requests).toHaveLength(1)
  typeLabour('2')
  const recalculated = resultPage().recalculateForce(null, true)
  first.resolve({})
  await recalculated
  // The recalculation has to wait for both amounts. Sent any earlier, it would have answered with
  // 1.
  expect(requests.map(({ labour, action }) => labour ?? action)).toEqual(['1,00', '2,00', 'recalculate'])
  expect(texts()[1]).toBe('2,00')
})

test('a reload in the middle of typing asks first', () => {
  showResult({ blanketCalculation })
  expect(asksBeforeLeaving()).toBe(false)
  // No change event follows, so only the difference between `value` and `defaultValue` gives the
  // typing away.
  inputs()[1]!.value = '12'
  expect(asksBeforeLeaving()).toBe(true)
})

test('read-only, all fields are disabled; the note is cleaned', async () => {
  showResult({ blanketCalculation, isReadonly: true })
  expect(inputs().map(({ disabled }) => disabled)).toEqual([true, true, true, true, true])
  // Polled, as the cleaned note appears later than the table. The tag stays and its handler goes.
  await expect.poll(() => find('#pnlBlanketCalculation .lblSpan').innerHTML).toBe('<i>EUR</i>')
})
