/*
 * Drives the whole result page in a real browser, with the server replaced by a function that
 * answers each request. A test opens the page through `openPage`, clicks and types as a user
 * would, and then checks the drawn text, the recorded requests and whether leaving would be
 * questioned. The page works on records that live as long as the module, so `openPage` puts them
 * back before it renders. Answers arrive asynchronously, which is why most results are polled for.
 * Dialogs from other modules are replaced with `provide` before the click that needs them.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { calculationResultData } from '../calcResult/model/calculationResultData.ts'
import type { ResultData, ResultRow } from '../calcResult/model/records.ts'
import { calcResultHelper } from '../calcResult/util/calcResultHelper.ts'
import { provide } from '../modules.ts'
import { answeringPage, outOfOrder, type Fields } from '../testing/answeringPage.ts'
import { asksBeforeUnload } from '../testing/unloading.ts'
import { calcResultMain } from './calcResultMain.ts'
import { state } from './calcResultMain/state.ts'
import { calculationResultExtend } from './calculationResultExtend.ts'

type Data = Parameters<typeof calcResultMain.initialize>[0]

/**
 * The code is fixed to `E`, so row 1 matches the entered position `1E` in `reply`, while row 9
 * counts as not entered.
 */
const row = (dvn: number, description: string): ResultRow => ({
  processNo: String(dvn),
  processNoInternal: dvn,
  repairCodeInternal: 'E',
  partNo: 'P1',
  description,
})
const table = (...listData: ResultRow[]) => ({
  lblProcessNo: 'No.',
  lblPartNo: 'Part',
  lblDescription: 'Name',
  listData,
})
/**
 * Row 1 is entered and gets no box. The two rows with number 9 get one box to add and one to
 * remove each, so the page has four: add Sill, remove Sill, add Sill trim, remove Sill trim.
 */
const tree = (part = 'Door') => ({
  Parts: { Common: table(row(1, part)) },
  PossibleExtension: table(row(9, 'Sill'), row(9, 'Sill trim')),
})
/**
 * Without amounts nothing is typed yet; the rate of 19 turns 100 into 119.00 in the tests below.
 */
const blanket = {
  sparePartsCosts: null,
  labourCosts: null,
  lacquerCosts: null,
  vat: 19,
} as ResultData['blanketCalculation']
/**
 * `more` comes last and can replace any part of the result. The blanket record is copied because
 * typing writes into the page's record, and a shared one could carry amounts into the next test.
 */
const reply = (more: ResultData = {}) => ({
  inputPositions: ['1E'],
  inputLacquerJobNos: [],
  printData: {},
  calculationResult: { common: tree(), calcResultObsolete: false, blanketCalculation: { ...blanket! }, ...more },
})

/** Gives the requests, without those that only tell which result is shown. */
function openPage(answer: (fields: Fields) => unknown = () => reply(), more: object = {}): Fields[] {
  // The caller gets this same array, which goes on filling while the page works. A request is
  // entered before it is answered, so one that fails counts too.
  const requests: Fields[] = []
  answeringPage((fields) => (fields.action === 'changeCalcTypeByName' ? {} : (requests.push(fields), answer(fields))))
  document.body.innerHTML = '<main id="main"><article></article></main>'
  calculationResultData.resetToDefaults()
  // Left over from an earlier test, these would send a changed part again, ask before leaving, or
  // let the user go without a calculation.
  Object.assign(state, { partOverwrite: [], typedBlanket: null, hasRecalculationFailed: false })
  // A read-only page sets none of these hooks, so those of an earlier test would still give it
  // boxes and links.
  Object.assign(calcResultHelper, {
    posSelRenderer: null,
    dvnLinkFunction: null,
    partNoLinkFunction: null,
    saveBlanketCalculation: null,
  })
  // Since `more` is spread last, a test that passes a whole `reply` replaces `calculationResult`
  // entirely.
  const data = {
    ...reply(),
    chapters: [{ id: 'calculationResultChapter' }],
    clickableDvns: [1],
    vehicleType: 1,
    evalRegDate: null,
    evalMileage: null,
    evalContainers: [['BAS', 'Basic']],
    dateFormat: 'dd.mm.yy',
    currencyDecimals: 2,
    thousandsSeparator: ',',
    decimalSeparator: '.',
    ...more,
  } as unknown as Data
  calculationResultExtend.renderDust(data, calculationResultExtend.renderDustSpecific)
  return requests
}

/**
 * The cast hides that the element may be missing. Some tests rely on this and poll for null;
 * elsewhere a missing element throws at the next property access.
 */
const byId = <Kind extends HTMLElement = HTMLInputElement>(id: string) => document.getElementById(id) as Kind
const boxes = () => [...document.querySelectorAll<HTMLElement>('[role="checkbox"]')]
/**
 * One digit for each box in document order: `0110` means that the second and third are ticked.
 */
const ticks = () =>
  boxes()
    .map(({ dataset }) => dataset.checked)
    .join('')
const shownText = () => byId('calculationResultChapter').textContent
/**
 * False while a calculation runs and also when there is nothing to calculate, so waiting for true
 * means waiting for a failed run that left something to send.
 */
const isUsable = () => !byId('btnActualize').disabled

test('the boxes of a row exclude each other; a failure keeps the ticks, a result ends them', async () => {
  // Read anew at each request, so the same open page can first get a failure and later a result.
  let answer: unknown = outOfOrder()
  const requests = openPage(() => answer)
  expect([ticks(), isUsable()]).toEqual(['0000', false])
  boxes()[1]!.click()
  boxes()[1]!.click()
  expect(isUsable()).toBe(false)
  // Places 1 and 3 are ticked in different rows. Ticking 2 then clears 3, its partner in the
  // second row, which leaves `0110`.
  for (const place of [1, 3, 2]) boxes()[place]!.click()
  expect(ticks()).toBe('0110')

  byId('btnActualize').click()
  expect([shownText().includes('Calculating'), isUsable()]).toEqual([true, false])
  await expect.poll(isUsable).toBe(true)
  expect(document.querySelector('.calcResultMsgDlg')!.textContent).toBe('Error in backend call: Out of order')
  expect(ticks()).toBe('0110')
  byId('btnExtSelOK').click()

  answer = reply({ common: tree('Bonnet') })
  byId('btnActualize').click()
  await expect.poll(shownText).toContain('Bonnet')
  // The failed request is number 0, so number 1 is the repeated one. Box 2 adds Sill trim and box
  // 1 removes Sill, which shows that the failure lost neither.
  expect(JSON.parse(requests[1]!.extPosToAdd!)).toMatchObject([{ description: 'Sill trim' }])
  expect(JSON.parse(requests[1]!.extPosToRemove!)).toMatchObject([{ description: 'Sill' }])
  expect([ticks(), isUsable()]).toEqual(['0000', false])
})

test('a result that stays out of date is calculated once, then the user is asked', async () => {
  const obsolete = reply({ calcResultObsolete: true })
  let answer = obsolete
  const requests = openPage(() => answer, obsolete)
  await expect.poll(() => byId('calcResultExecuteCalculation')).not.toBeNull()
  // Both the opened page and its first answer are out of date. Calculating again by itself would
  // go on for as long as the server answers like this.
  expect(requests).toHaveLength(1)
  answer = reply()
  byId('calcResultExecuteCalculation').click()
  await expect.poll(shownText).toContain('Door')
})

test('a slow answer is not drawn over a later one, and an optimised result becomes the current one', async () => {
  const slow = Promise.withResolvers<unknown>()
  const answers = [slow.promise, reply({ spo: tree('Cheaper door') })]
  openPage(() => answers.shift())
  // The first call takes the answer that is held back until both calls have been made, the second
  // takes the ready one.
  const both = Promise.all([calcResultMain.recalculate(), calcResultMain.recalculate({ variantSpo: 1 })])
  slow.resolve(reply({ spo: tree('Older door') }))
  await both
  expect(shownText()).toContain('Cheaper door')
  calcResultMain.optimizeDLG()
  expect(document.querySelector('.calcResultMsgDlg')!.textContent).toContain('has alternative parts already')
  byId('btnExtSelOK').click()
  answers.push(reply({ spo: null }))
  await calcResultMain.recalculate()
  // The capital letter matters: `Cheaper door` doesn't contain `Door`, so this proves that the
  // common result is drawn again.
  expect(shownText()).toContain('Door')
})

test('a changed part goes with every later recalculation', async () => {
  provide('calcResult.dialog.alternativePartDialog', { openDialog: (...all) => all[4]('X-1', 12.5, false) })
  const requests = openPage()
  expect(document.querySelectorAll('.partNo .calcResultLink')).toHaveLength(1)
  document.querySelector<HTMLElement>('.partNo .calcResultLink')!.click()
  await expect.poll(shownText).toContain('Door')
  await calcResultMain.recalculate()
  // Two requests are expected: the one that the choice starts and the explicit one after it, both
  // with the same change.
  expect(requests.map(({ partOverwrite }) => partOverwrite)).toEqual(
    Array(2).fill('[{"dvn":1,"partNo":"X-1","price":12.5}]'),
  )
  // The first answer confirms the change, so the second request may call it stored.
  expect(requests.map(({ isPartOverwriteStored }) => isPartOverwriteStored)).toEqual([undefined, 'true'])
})

test('a changed part is new to the server, and holds the page, until an answer has confirmed it', async () => {
  provide('calcResult.dialog.alternativePartDialog', { openDialog: (...all) => all[4]('X-1', 12.5, false) })
  const answers = [outOfOrder(), reply(), reply()]
  const requests = openPage(() => answers.shift())
  document.querySelector<HTMLElement>('.partNo .calcResultLink')!.click()
  await expect.poll(isUsable).toBe(true)
  byId('btnExtSelOK').click()
  expect(asksBeforeUnload()).toBe(true)
  // The next change takes the failed one along.
  for (const count of [2, 3]) {
    // Called directly because the table has no row 2.
    calcResultMain.partNoLinkFunction({ processNoInternal: 2 })
    await expect.poll(() => [requests.length, asksBeforeUnload()]).toEqual([count, false])
  }
  const sent = requests.map(({ partOverwrite }) =>
    (JSON.parse(partOverwrite!) as { dvn: number }[]).map(({ dvn }) => dvn),
  )
  // The failed change of 1 travels with that of 2. The second answer confirms both, so the third
  // request carries just the new change of 2.
  expect(sent).toEqual([[1], [1, 2], [2]])
  // A failure has confirmed nothing, so the repeated change must not be announced as stored.
  expect(requests[1]!.isPartOverwriteStored).toBeUndefined()
})

test.each([
  ['pellucor', [['/parts?cid=7&dvn=1']]],
  ['zelkora', []],
])('a process number tells the host, and in %s leads to %j', async (productVariant, addresses) => {
  // The server's address comes without the process number; the page appends `&dvn=1` for the row
  // that was clicked.
  openPage(({ action }) => (action === 'recalculate' ? reply() : new Response('/parts?cid=7')), { productVariant })
  const [relocate, post] = [vi.spyOn(zavInstance, 'relocate'), vi.spyOn(parent, 'postMessage')]
  onTestFinished(() => post.mockRestore())
  relocate.mockImplementation(() => {})
  document.querySelector<HTMLElement>('.calcResultLink')!.click()
  expect(post).toHaveBeenCalledWith({ type: 'DvnClickEvent', message: 1 }, '*')
  // A poll for an empty list passes at once. Waiting for this round trip first gives an unwanted
  // relocation the time to show up.
  await calcResultMain.recalculate()
  await expect.poll(() => relocate.mock.calls).toEqual(addresses)
})

test('ticks and typed blanket amounts outlive a reloaded result; a wrong amount is not sent', async () => {
  provide('vehicleRepair.commentWidget', { showOrderCommentDialog: async (saved) => saved!(null) })
  const requests = openPage(() => reply({ common: tree('Bonnet') }))
  boxes()[0]!.click()
  byId('calcResult_blanketTab').click()
  await userEvent.fill(byId('calcResultBlanketParts'), '100')
  byId('btnComments').click()
  await expect.poll(shownText).toContain('Bonnet')
  // Unlike the result of a recalculation, a result that is merely reloaded knows nothing of the
  // ticks, so they have to stay.
  expect(ticks()).toBe('1000')
  byId('calcResult_blanketTab').click()
  expect(byId('calcResultBlanketTotalGross').value).toBe('119.00')

  await userEvent.fill(byId('calcResultBlanketLabour'), '12a')
  byId('calcResultSaveBlanketCalculation').click()
  byId('btnExtSelOK').click()
  await userEvent.fill(byId('calcResultBlanketLabour'), '50')
  byId('calcResultSaveBlanketCalculation').click()
  await expect.poll(() => byId('svTitleLabel')?.textContent).toBe('Saved')
  // The first request was the reload. `12a` sent nothing, so one save remains, with (100 + 50) ×
  // 1.19 = 178.5.
  expect(requests.slice(1).map(({ data }) => JSON.parse(data!))).toMatchObject([{ labourCosts: 50, totalGross: 178.5 }])
})

test('printing preselects what the user looks at', () => {
  const showPrintDialog = vi.fn()
  provide('calcResult.dialog.printDialog', { showPrintDialog })
  openPage(undefined, reply({ glass: tree() }))
  for (const id of ['calcResultCalcTypeSel_glass', 'calcResult_blanketTab', 'calcResult_protocolTab']) {
    byId(id).click()
    byId('btnPrint').click()
  }
  expect(showPrintDialog.mock.calls.map(([, part]) => part)).toEqual([
    'calculationResult_glass',
    'blanketCalculation',
    'protocol',
  ])
})

test('who prints before his ticks are calculated is asked whether the amounts from before may count', async () => {
  const showPrintDialog = vi.fn()
  provide('calcResult.dialog.printDialog', { showPrintDialog })
  openPage()
  boxes()[0]!.click()
  // The loop goes through both answers on the same page: after Cancel the count is still 0, so the
  // check before the second answer holds as well.
  for (const [answer, printed] of [
    ['dlgBtnCancel', 0],
    ['dlgBtnOk', 1],
  ] as const) {
    byId('btnPrint').click()
    expect(showPrintDialog).not.toHaveBeenCalled()
    byId(answer).click()
    // Printing starts after the dialog has been answered asynchronously, so the count is taken
    // once the dialog is gone.
    await expect.poll(() => document.getElementById(answer)).toBeNull()
    expect(showPrintDialog).toHaveBeenCalledTimes(printed)
  }
  // Printing with the earlier amounts doesn't use up the ticks; they still wait for a calculation.
  expect(ticks()).toContain('1')
})

test('what was ticked and typed is calculated and saved before the page is left, and after a failure the user may go without it', async () => {
  let answer: unknown = outOfOrder()
  // Only recalculations can fail here; saving the blanket amounts gets an empty answer, which
  // counts as success.
  const requests = openPage(({ action }) => (action === 'recalculate' ? answer : {}))
  const goOn = vi.fn()
  boxes()[0]!.click()
  await calculationResultExtend.submit(goOn)
  expect(goOn).not.toHaveBeenCalled()
  byId('btnExtSelOK').click()
  await calculationResultExtend.submit(goOn)
  // The second attempt lets the user go, yet the ticks are still uncalculated, so the browser
  // would still ask.
  expect([goOn.mock.calls.length, asksBeforeUnload()]).toEqual([1, true])

  answer = reply()
  await calcResultMain.recalculate()
  boxes()[0]!.click()
  byId('calcResult_blanketTab').click()
  await userEvent.fill(byId('calcResultBlanketParts'), '100')
  await calculationResultExtend.submit(goOn)
  expect([goOn.mock.calls.length, asksBeforeUnload()]).toEqual([2, false])
  // The amounts are saved before the ticks are calculated, and the page goes on after both.
  expect(requests.slice(-2).map(({ action }) => action)).toEqual(['saveBlanketCalculation', 'recalculate'])
  expect(JSON.parse(requests.at(-1)!.extPosToAdd!)).toMatchObject([{ description: 'Sill' }])
})

test('flat amounts that the server does not take keep nobody on the page for long, but are tried again by each tap', async () => {
  let answer: () => unknown = outOfOrder
  const requests = openPage(() => answer())
  const goOn = vi.fn()
  // One tap on the way out, reported as page changes so far, requests so far, and whether the
  // browser would ask. The message is there only after a failure, hence the optional click.
  const leave = async () => {
    await calculationResultExtend.submit(goOn)
    document.getElementById('btnExtSelOK')?.click()
    return [goOn.mock.calls.length, requests.length, asksBeforeUnload()]
  }
  byId('calcResult_blanketTab').click()
  await userEvent.fill(byId('calcResultBlanketParts'), '100')
  // The first tap is held back by the failure. The second tries once more and then goes on, though
  // nothing has been saved.
  expect([await leave(), await leave()]).toEqual([
    [0, 1, true],
    [1, 2, true],
  ])
  await userEvent.fill(byId('calcResultBlanketParts'), '120')
  // Corrected amounts are new work, so their first failure holds the user back again: still one
  // page change, but a third request.
  expect(await leave(), 'corrected').toEqual([1, 3, true])
  answer = () => ({})
  expect(await leave(), 'taken').toEqual([2, 4, false])
})

test('who leaves by a link, or while his ticks are being calculated, has them calculated once', async () => {
  const requests = openPage(({ action }) => (action === 'recalculate' ? reply() : new Response('/parts?cid=7')))
  const relocate = vi.spyOn(zavInstance, 'relocate').mockImplementation(() => {})
  // Counts the requests that carry a ticked extension; a request without the field counts as
  // having none.
  const sentTicks = () => requests.filter(({ extPosToAdd = '[]' }) => extPosToAdd !== '[]').length
  boxes()[0]!.click()
  document.querySelector<HTMLElement>('.calcResultLink')!.click()
  await expect.poll(() => [relocate.mock.calls.length, sentTicks()]).toEqual([1, 1])

  boxes()[0]!.click()
  byId('btnActualize').click()
  await calculationResultExtend.submit(() => {})
  // The second tick was already on its way when the page was left, so the total is 2 and not 3.
  expect([sentTicks(), asksBeforeUnload()]).toEqual([2, false])
})

test('the mail brings the result that the user looks at', async () => {
  const sendEmailFiles = vi.fn(async () => {})
  provide('calcResult.dialog.sendMailDialog', { sendEmailFiles } as never)
  openPage(undefined, { ...reply({ glass: tree() }), showEmailClient: true })
  byId('calcResultCalcTypeSel_glass').click()
  byId('btnSendEmail').click()
  // `showEmailClient` is true and the button passes its opposite, hence false.
  expect(sendEmailFiles).toHaveBeenCalledExactlyOnceWith(null, false, 'glass')
})

test('after the depreciation has changed, the print-outs are asked for anew', async () => {
  const showPrintDialog = vi.fn()
  provide('calcResult.dialog.printDialog', { showPrintDialog })
  const showDepreciationCalculationDialog = vi.fn<(saved: () => void) => void>()
  provide('calcResult.dialog.depreciationCalculationWidget', { showDepreciationCalculationDialog } as never)
  const requests = openPage(() => ({}))
  byId('btnPrint').click()
  byId('btnDepreciationCalculation').click()
  // The first argument is the callback for a successful save; calling it stands for the user
  // saving in the dialog.
  showDepreciationCalculationDialog.mock.lastCall![0]()
  await expect.poll(() => document.getElementById('svTitleLabel')?.textContent).toMatch(/saved/i)
  byId('btnPrint').click()
  // The first print gets the print data that came with the page. Saving drops it, so the second
  // print gets null.
  expect([requests.map(({ action }) => action), showPrintDialog.mock.calls.map(([data]) => data)]).toEqual([
    ['getDepreciationData'],
    [{}, null],
  ])
})

test('blanket amounts that were only typed are saved before they are printed, and wrong ones are not printed', async () => {
  const showPrintDialog = vi.fn()
  provide('calcResult.dialog.printDialog', { showPrintDialog })
  const requests = openPage()
  byId('calcResult_blanketTab').click()
  await userEvent.fill(byId('calcResultBlanketParts'), '12a')
  byId('btnPrint').click()
  byId('btnExtSelOK').click()
  await userEvent.fill(byId('calcResultBlanketParts'), '100')
  byId('btnPrint').click()
  // Saving clears the print data, so the dialog receives null. The wrong amount never got this
  // far, as the single call shows.
  await expect.poll(() => showPrintDialog.mock.calls).toEqual([[null, 'blanketCalculation']])
  expect(requests.map(({ data }) => JSON.parse(data!))).toMatchObject([{ sparePartsCosts: 100 }])
})

test('the valuation dialog names what is missing, and keeps what was typed until the server has it', async () => {
  let answer: unknown = outOfOrder()
  const requests = openPage(() => answer)
  byId('btnEval').click()
  await expect.poll(() => document.querySelector('.ui-datepicker')).not.toBeNull()
  byId('evalDataOK').click()
  expect(document.querySelector('.calcResultValidationErrorDlg')!.textContent).toMatch(
    /^First registration: .*Mileage: /,
  )
  byId('btnExtSelOK').click()
  byId('evalFirstPermission').value = '14.03.2099'
  await userEvent.fill(byId('evalMileage'), '-5')
  byId('evalDataOK').click()
  // The `s` flag lets the pattern run across line breaks, as both errors stand in one message.
  expect(document.querySelector('.calcResultValidationErrorDlg')!.textContent).toMatch(/today at the latest.*negative/s)
  byId('btnExtSelOK').click()
  expect(asksBeforeUnload()).toBe(true)
  byId('evalFirstPermission').value = '14.03.2022'
  byId('evalMileage').value = '5000'
  byId('evalDataOK').click()
  await expect.poll(() => byId('evalDataOK').disabled).toBe(false)
  expect(byId('btnExtSelOK').closest('dialog')!.textContent).toContain('Out of order')
  // The field keeps the typed 5000, while the page's record changes only after the server has
  // accepted it.
  expect([byId('evalMileage').value, state.data.evalMileage]).toEqual(['5000', null])
  byId('btnExtSelOK').click()
  answer = reply()
  byId('evalDataOK').click()
  await expect.poll(() => byId('evalDataOK')).toBeNull()
  // Months count from 0, so 2 is March. The date is sent as milliseconds of local midnight, in
  // text form.
  expect(requests[1]).toMatchObject({
    evalRegDate: String(new Date(2022, 2, 14).getTime()),
    evalMileage: '5000',
    evalContainer: 'BAS',
  })
  expect(state.data.evalMileage).toBe(5000)
})

test('the commands take one line, and the last button shows the others', async () => {
  openPage()
  const bar = document.querySelector<HTMLElement>('.chapterRightButtons')!
  const shown = () => [...bar.querySelectorAll<HTMLElement>('button:not([hidden])')]
  // Setting the width of the bar causes no resize event of the window, so it is sent by hand.
  const resizeTo = (width: string) => {
    bar.style.width = width
    dispatchEvent(new Event('resize'))
  }
  resizeTo('3000px')
  const all = shown().length
  expect(shown().map(({ id }) => id)).not.toContain('btnMoreCommands')
  resizeTo('360px')
  expect(shown().length).toBeLessThan(all)
  // Buttons in one line share their top offset, so a single distinct value means a single line.
  expect(new Set(shown().map(({ offsetTop }) => offsetTop)).size).toBe(1)
  const folded = shown().length
  byId('btnMoreCommands').click()
  // One more than all commands, because the button that folds them again stays visible.
  expect(shown()).toHaveLength(all + 1)
  expect(byId('btnMoreCommands').textContent).toBe('Less')
  byId('btnMoreCommands').click()
  expect(shown()).toHaveLength(folded)
})

test('a read-only page has no boxes, no links and no command that changes something', async () => {
  const requests = openPage(undefined, { isReadOnly: true, isRecalcWithoutChange: true })
  expect(document.querySelector('[role="checkbox"], .calcResultLink')).toBeNull()
  // The last button is left out since its presence depends on the width. Folded commands count
  // too, because hidden buttons are still enabled.
  const usable = [...document.querySelectorAll('.chapterRightButtons button:enabled:not(#btnMoreCommands)')].map(
    ({ id }) => id,
  )
  expect(usable).toEqual(['btnPrint', 'btnSendEmail', 'btnEval', 'btnSupportEmail'])
  // Called directly, past the disabled fields, to show that the function itself sends nothing on a
  // read-only page.
  await calcResultMain.updateEvalData(0, 1, 'BAS')
  byId('btnEval').click()
  await expect.poll(() => byId('evalDataOK')).not.toBeNull()
  expect(document.querySelector('.evalDataDialog :is(input, select):enabled')).toBeNull()
  // What is not known asks for nothing here.
  byId('evalDataOK').click()
  expect(document.querySelector('dialog')).toBeNull()
  expect(requests).toEqual([])
})
