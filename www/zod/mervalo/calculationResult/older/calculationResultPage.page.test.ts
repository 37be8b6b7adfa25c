/*
 * These tests draw a result page from made-up data, act on it by clicks or through resultPage(),
 * and check what the document shows and which requests went out. showResult takes the page data
 * and a function that answers the requests, and gives back the list of requests, which grows as
 * the page sends more. Most answers are built by answerOf around a total, so a changed total tells
 * that a reply has been drawn, and an unchanged one that it was refused or has not come.
 * Recalculations run asynchronously, so a test either awaits the call or polls the document after
 * a click.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { markup } from '../../../global/markup.ts'
import { outOfOrder } from '../../../testing/answeringPage.ts'
import { asksBeforeUnload } from '../../../testing/unloading.ts'
import { fillChapter } from './cells.ts'
import { columns } from './columns.ts'
import { formatters } from './formatters.ts'
import { resultData, resultPage } from './page.ts'
import { recalculateStored } from './recalculation.ts'
import { resultGrid } from './resultGrid.ts'
import { dataWith, find, sentList, showResult, shownChapters, watchRequests } from './testing/resultPage.ts'

/**
 * The row "own" carries a process number and a part number, while "first" and "second" supply the
 * boxes that the tests tick as #first and #second.
 */
const sparePart = {
  hasSparePart: true,
  sparePartData: [
    { id: 'own', isInCadv: true, cakpDvn: 4711, capmEt: '1 A' },
    { id: 'first', cakpBenn: 'Clip' },
    { id: 'second', cakpBenn: 'Seal' },
  ],
}
const totalOf = (summaryTotalNet: string) => ({ sparePart, summary: { summaryTotalNet } })
/**
 * The keys in more replace those of totalOf as a whole: a summary given there drops the total.
 */
const answerOf = (total: string, more = {}) => ({ updData: dataWith({ ...totalOf(total), ...more }) })

/**
 * Functions rather than constants, since a redraw may put new elements in place of the old ones.
 */
const button = () => find<HTMLButtonElement>('#btnActualize')
const total = () => find('#summaryTotalNet').textContent
const status = () => find('#summaryValidation').textContent

// Runs after a failed test too, so that faked timers do not reach the next one.
afterEach(() => void vi.useRealTimers())

test('the chapters stand in their order, and a redraw leaves one of everything in the footer', () => {
  // The chapters are given in another order than the one expected below, so the order has to come
  // from the page.
  showResult({ comment: { orderComment: 'Soon' }, ...totalOf('1'), driver: {} })
  resultPage().render()
  expect(shownChapters()).toEqual([
    'pnlContract',
    'pnlVehicle',
    'pnlDriver',
    'pnlComment',
    'pnlSparePart',
    'pnlSummary',
  ])
  // A second drawing that added to the footer instead of replacing it would give two matches.
  expect(find('#footerCenter').textContent.match(/01 910 042/g)).toHaveLength(1)
  expect(document.querySelectorAll('#btnActualize:disabled')).toHaveLength(1)
})

test('the basic edition hides the contract and its link; a double request has no information without its record', () => {
  // The flag alone is set, without newDoubleRequestBean, so no information chapter may appear.
  showResult({ isDoubleRequest: true }, undefined, { productVariant: 'brisklane' })
  expect(shownChapters()).toEqual(['pnlVehicle'])
  expect(find('.chapterLinks').innerText.trim()).toBe('Vehicle')
})

test('a closed chapter is drawn and folded, and its link opens it', () => {
  const closed = { isChapterClosed: true, orderComment: 'Soon' }
  const requests = showResult({ vehicle: closed, ownerAddress: { format: 'Main Street' }, comment: closed })
  // The comment is closed as well, but adds no request; the list holds just these two, in this
  // order.
  expect(requests.map(({ chapterId }) => chapterId)).toEqual(['pnlVehicle', 'pnlOwner'])
  expect(find('#ownerTblLeft').checkVisibility()).toBe(false)
  find('#li_vehicleRepair_calculationResult_pnlOwner a').click()
  expect(find('#ownerTblLeft').checkVisibility()).toBe(true)
})

test('ticks enable the button, and travel with the switches of the surcharges', async () => {
  const newDoubleRequestBean = { positions: [3, 5] }
  const requests = showResult({ ...totalOf('1'), newDoubleRequestBean }, () => answerOf('2'))
  watchRequests()
  // The grid is filled into a table found by its id, so the table has to be there first.
  fillChapter('pnlContract', markup`<table id="tblSurchargeDiscountMain"></table>`)
  const formatoptions = { disabledFlag: 'hideCheckbox', checkedFlag: 'isInCalc' }
  const boxes = columns.name({ render: formatters.checkboxTristateFormatter, formatoptions })
  // Row 1 hides its box and row "x" has no numeric id, so neither turns up in the lists sent. Row
  // 2 starts as checked, row 4 as unchecked.
  const surcharges = [{ id: 1, hideCheckbox: true }, { id: 2, isInCalc: true }, { id: 'x' }, { id: 4 }]
  resultGrid('tblSurchargeDiscountMain', [boxes], surcharges)

  // Clicks first, then reads the button, so each entry of the list below is the state right after
  // its own click.
  const enabledAfter = (box: string) => (find(box).click(), !button().disabled)
  const surcharge = '#tblSurchargeDiscountMain_2 input'
  // After the fourth click both parts are unticked again, and after the sixth the surcharge is
  // back where it began; these are the two places where the button goes off. The last click leaves
  // "second" as the one tick to send.
  const clicks = ['#first', '#second', '#first', '#second', surcharge, surcharge, '#second']
  expect(asksBeforeUnload()).toBe(false)
  expect(clicks.map(enabledAfter)).toEqual([true, true, true, false, true, false, true])
  expect(asksBeforeUnload()).toBe(true)
  button().click()
  // The second click must not send again: the list of requests below has to hold exactly one.
  button().click()
  await expect.poll(total).toBe('2')
  expect(requests).toMatchObject([{ action: 'recalculate', positions: '3,5', equipments: '', doubleRequest: 'false' }])
  expect(['idx', 'idxSDChecked', 'idxSDUnchecked'].map(sentList)).toEqual([['second'], ['2'], ['4']])
  expect(sentList('idxSDUntouched')).toEqual(['2', '4'])
  // With the reply the ticks count as sent, so the button is off and leaving asks nothing.
  expect([button().disabled, asksBeforeUnload()]).toEqual([true, false])
})

// One answer fails as a request, the other arrives properly but carries an error in its body; both
// have to end the same way.
test.each([
  [outOfOrder, 'Out of order'],
  [() => ({ error: 'No rates', title: 'Refused' }), 'No rates'],
])('a recalculation that fails keeps result and ticks, and can be tried again', async (answer, told) => {
  showResult(totalOf('1'), answer)
  find('#first').click()
  await resultPage().recalculateForce(null, true)
  expect(status()).toContain(told)
  expect([total(), find<HTMLInputElement>('#first').checked, button().disabled]).toEqual(['1', true, false])
})

test('amounts that a stored change has overtaken are marked when the recalculation fails, and the button stays', async () => {
  showResult(totalOf('1'), outOfOrder)
  await recalculateStored()
  expect([shownChapters()[0], find('#pnlInformation').textContent]).toEqual([
    'pnlInformation',
    expect.stringContaining('out of date'),
  ])
  // Ticking and unticking leaves no selection, which would normally turn the button off. Here it
  // has to stay on, because the amounts shown are still out of date.
  find('#first').click()
  find('#first').click()
  expect(button().disabled).toBe(false)
})

test('a recalculation that succeeds takes away the failure before it, but no other notice', async () => {
  // Each request takes the next answer from the list, so the test allows exactly three.
  const answers = [outOfOrder, () => answerOf('2'), () => answerOf('3')]
  showResult(totalOf('1'), () => answers.shift()!())
  await resultPage().recalculateForce(null, true)
  await resultPage().recalculateForce(null, true)
  expect(status()).not.toContain('Out of order')
  // This notice does not come from a recalculation, so the successful one that follows has to
  // leave it in place.
  zavInstance.showExceptions('No mail')
  await resultPage().recalculateForce(null, true)
  expect([total(), status()]).toEqual(['3', expect.stringContaining('No mail')])
})

test('a result that is out of date is calculated once by itself, then by the button', async () => {
  const stale = { isRecalcRequired: true, isDoubleRequest: true, information: {} }
  // The answer is out of date again, so a page that recalculated on every such result would never
  // stop. One request is expected, then the button is enabled without a tick.
  const requests = showResult({ ...stale, newDoubleRequestBean: { positions: [3] } }, () => ({
    updData: dataWith(stale),
  }))
  expect(find('#pnlInformation').textContent).toContain('Calculating')
  await expect.poll(() => find('#pnlInformation').textContent).toContain('out of date')
  expect(requests).toMatchObject([{ action: 'checkAndExecuteCalculation', checkDoubleRequest: 'true', positions: '' }])
  expect(button().disabled).toBe(false)
})

test('of two changes of the type the later one holds, whichever is answered last', async () => {
  const late = Promise.withResolvers()
  // Type 3 is held back until type 10 has been answered and drawn. The form carries the type as
  // text, hence the comparison with '3'.
  showResult(totalOf('1'), ({ calcType }) => (calcType === '3' ? late.promise : answerOf('optimised')))
  const first = resultPage().changeCalcType(3)
  await resultPage().changeCalcType(10)
  // The older answer arrives last and must not replace "optimised".
  late.resolve(answerOf('glass'))
  await first
  expect(total()).toBe('optimised')
})

test('ticks that were not sent are only given up for another type when the user says so', async () => {
  const requests = showResult(totalOf('1'), () => answerOf('glass'))
  find('#first').click()
  // Cancelling comes first and keeps the tick, so the second round has to ask again before it may
  // send.
  for (const answer of ['cancel', 'ok']) {
    // Awaited after the click, since the change waits for the dialog to be answered.
    const change = resultPage().changeCalcType(3)
    await expect.poll(() => document.querySelector(`dialog .btn_${answer}`)).not.toBeNull()
    find(`dialog .btn_${answer}`).click()
    await change
    expect([requests.length, total()]).toEqual(answer === 'ok' ? [1, 'glass'] : [0, '1'])
  }
})

test('a change of the type that fails ticks the type that is shown again', async () => {
  showResult({ ...totalOf('1'), calcTypeNum: 10 }, outOfOrder)
  // Real radio buttons of one group: a click on type 1 unticks type 10 by itself, so the page has
  // to tick 10 again after the failure.
  const entries = [1, 3, 10].map(
    (n) => markup`<p id="lblCalcType${n}"><input type="radio" name="t" id="rbCalcType${n}"></p>`,
  )
  fillChapter('pnlContract', markup`${entries}`)
  // Type 3 is missing from the record and is therefore hidden.
  resultPage().updateCalcTypes({ 1: true, 10: true }, 10)
  expect(find('p[hidden]').id).toBe('lblCalcType3')
  find('#rbCalcType1').click()
  await resultPage().changeCalcType(1)
  expect(find('input:checked').id).toBe('rbCalcType10')
})

test('a changed part is pointed out for three seconds after the recalculation, once', async () => {
  showResult(totalOf('1'), () => answerOf('2', { insurance: {} }))
  const scrolled = vi.spyOn(window, 'scrollTo')
  // Place '0' is the first row, "own". The price goes in with a decimal point and is shown as
  // "1.234,50".
  resultPage().fillChangedValues('0', '2 B', '1234.50')
  expect(find('#tblSparePartMain_own').textContent).toMatch(/2 B.*1\.234,50/)
  // Faked before the recalculation that starts the three seconds, and limited to the timeouts, so
  // that the rest of the clock runs on.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await resultPage().recalculateForce(null, true)
  expect(scrolled).toHaveBeenLastCalledWith({ top: 1150 })
  expect(find('.ui-state-highlight').id).toBe('tblSparePartMain_own')
  vi.advanceTimersByTime(3000)
  // The mark belongs to the first redraw after the change, so this one may not set it again.
  await resultPage().recalculateForce(null, true)
  expect(find('.ui-state-highlight')).toBeNull()
})

test('the evaluation in the status panel is the new one; a contract that was locked meanwhile loses the button', async () => {
  const evaluated = (summaryEvalValue: string) => ({ summary: { hasSummaryEvalBlock: true, summaryEvalValue } })
  // partLinkMode stands beside updData, not in it, and still has to reach the page's data. The
  // summary of evaluated replaces the one with the total.
  const answer = { ...answerOf('2', { ...evaluated('9.000'), isReadonly: true }), partLinkMode: 'linked' }
  const requests = showResult(evaluated('5.000'), () => answer)
  await resultPage().recalculateForce({ showEvalResultAsInfo: true, linkParts: ['a', 'b'] }, true)
  expect(find('#tblEvalResultInfo').textContent).toContain('9.000')
  // A list is sent as one text joined by "##". The button is gone altogether, not just disabled,
  // hence null.
  expect([requests[0]!.linkParts, resultData().partLinkMode, button()]).toEqual(['a##b', 'linked', null])
})

test('the question before a recalculation sends nothing until it is confirmed', async () => {
  const requests = showResult(totalOf('1'), () => answerOf('2'))
  resultPage().recalculate('', 'Really?')
  // Looks for the open dialog, so that one closed before cannot be hit.
  find('dialog[open] .btn_cancel').click()
  expect(requests).toEqual([])
  resultPage().recalculate('', 'Really?')
  find('dialog[open] .btn_ok').click()
  await expect.poll(total).toBe('2')
})

test('a double request covers the page until it is confirmed, and comes back when it was put aside', async () => {
  showResult({ summary: { hasPrintResult: true }, doubleRequestDialogActive: true }, () => answerOf('2'))
  // An element may keep its place and still be invisible, so visibility is checked too; a missing
  // element counts as not seen.
  const seen = () =>
    ['#dRCancel', '#btnBackGo'].map((id) => Boolean(find(id)?.checkVisibility({ visibilityProperty: true })))
  expect(shownChapters()).toEqual(['pnlDoubleRequest', 'pnlContract', 'pnlVehicle'])
  expect(seen()).toEqual([true, false])
  resultPage().doClose(null, find('#dRCancel'))
  expect(seen()).toEqual([false, true])
  expect(find('.pageHeading button:enabled')).toBeNull()
  // While the double request is put aside, the button brings it back into view.
  button().click()
  expect(seen()).toEqual([true, false])
  await resultPage().recalculateForce(null, true)
  expect([total(), ...seen()]).toEqual(['2', false, true])
})

// Without a query the parameters start with "?", after one they go on with "&", and a cid that is
// already there is not added twice.
test.each([
  ['/parts', '/parts?cid=7&dvn=4711'],
  ['/parts?tab=1', '/parts?tab=1&cid=7&dvn=4711'],
  ['/parts?cid=7', '/parts?cid=7&dvn=4711'],
])('a process number leads from %s to %s', async (address, expected) => {
  showResult(totalOf('1'), () => new Response(address))
  // Replaced by an empty function, because a real change of address would leave the test page.
  const relocate = vi.spyOn(zavInstance, 'relocate').mockImplementation(() => {})
  find('a.dvn_4711').click()
  await expect.poll(() => relocate.mock.calls).toEqual([[expected]])
})

test('chapters from the server are cleaned, and shown by what they hold now', async () => {
  const table = '<table><tr><td>new<img src="x" onerror="alert(1)"></td></tr></table>'
  // Three kinds of answer: markup replaces the content, an empty text empties it, and a text that
  // starts as a function leaves the old content alone.
  showResult(totalOf('1'), () => ({ filled: table, emptied: '', skipped: 'function () {}' }))
  // Every item starts hidden, so one that is visible afterwards was shown because of its new
  // content.
  const item = (key: string) => markup`<li id="li_${key}" hidden><div class="icePnlClpsblCnt">old</div></li>`
  fillChapter('pnlContract', markup`${['filled', 'emptied', 'skipped'].map(item)}`)
  await resultPage().reloadCalc()
  expect([find('#pnlContract li:not([hidden])').id, find('#li_skipped').textContent]).toEqual(['li_filled', 'old'])
  expect(find('[onerror]')).toBeNull()

  // The part after the dash gives way to the new name, so "Parts - Common" becomes "Parts Glass";
  // the last argument hides the chapter.
  find('#pnlSparePart .chapterTitle').textContent = 'Parts - Common'
  resultPage().updateChapter('pnlSparePart', 'Glass', true)
  expect([find('#pnlSparePart .chapterTitle').textContent, find('#pnlSparePart').hidden]).toEqual(['Parts Glass', true])
})
