/*
 * Checks how the result page hands its parts on: the optimisation, the order to a partner and the
 * basket. A test draws the page with `showResult`, which takes the page's data and a function that
 * answers requests, and gives back the list of requests made. It then calls a method of
 * `resultPage()` and clicks through the dialogs. Since answers arrive later, the tests poll for
 * what the page shows before they go on. Requests are compared by position, so their order is part
 * of what is checked.
 */
import { expect, test } from 'vitest'
import { outOfOrder } from '../../../testing/answeringPage.ts'
import { alternatives, element, idsAt, textAt } from '../../../testing/partsOrders.ts'
import { resultData, resultPage } from './page.ts'
import { dataWith, find, sentList, showResult, watchRequests } from './testing/resultPage.ts'

const status = () => textAt('#summaryValidation')
/**
 * One key in `sparePart` is enough for `optimizeDLG` to see parts, even with the value false,
 * because it counts the keys.
 */
const withParts = { sparePart: { hasSparePart: false }, calcType: { hasCalcType_1: true, hasCalcType_10: true } }

// The first case is stopped by the ticked type 10, the second gets past that and is stopped by the
// missing `sparePart`. Both end before a request goes out.
test.each([
  [{ ...withParts, calcTypeNum: 10 as const }, 'alternative parts already'],
  [{}, 'no parts'],
])('there is nothing to optimise in %j', async (data, text) => {
  const requests = showResult(data)
  await resultPage().optimizeDLG()
  expect([status(), requests]).toEqual([expect.stringContaining(text), []])
})

test('the chosen alternatives are stored, and the page is drawn from the new calculation, which has what was ticked before', async () => {
  const answers: Record<string, unknown> = {
    listSpoProfiles: { 4: 'Four' },
    findAlternatives: alternatives(),
    checkAndExecuteCalculation: { updData: dataWith({ title: 'Optimised' }) },
  }
  const surchargeDiscount = { surchargeDiscountData: [{ id: 4, isInCalc: true, cakpBenn: 'Discount' }] }
  const shown = { ...withParts, calcTypeNum: 1, activeCountry: 'A', surchargeDiscount } as const
  const requests = showResult(shown, ({ action }) => answers[action!])
  watchRequests()
  // The discount starts as ticked, so this click unticks it. Its id 4 must turn up in
  // `idxSDUnchecked` at the end.
  find('#tblSurchargeDiscountMain input').click()
  await resultPage().optimizeDLG()
  // This OK belongs to the choice of the profile and starts the search for alternatives. The next
  // one, with the same id, belongs to the table and stores the choice.
  element('#dlgBtnOk')!.click()
  await expect
    .poll(() => ['#partsSummary', '#amSummary', '#amSavings'].map(textAt))
    .toEqual(['305.00', '245.00', undefined])
  expect(textAt('.suppressed .spoDvn')).toBe('▼')
  element('#dlgBtnOk')!.click()
  await expect.poll(() => textAt('.pageTitle')).toBe('Optimised')
  // In order: the profiles, the alternatives, the storing and the new calculation, whose
  // `variantSpo` is the ticked type 1.
  expect(requests).toMatchObject([
    { country: 'A' },
    { baseCalcType: '1', profileId: '4' },
    { spoFile: '{"OE-1":"cheap"}' },
    { forceRecalculate: 'true', variantSpo: '1' },
  ])
  expect(sentList('idxSDUnchecked')).toEqual(['4'])
})

test.each([
  [200, 'The order was sent. Answer of the partner: 200', 'btn_sb_ok'],
  [400, 'not taken the order. (400)', 'btn_sb_cancel'],
])(
  'all parts go to the first partner while a note hides the choice; its answer is %d',
  async (responseStatus, text, look) => {
    // The empty record is enough for one row in the table, and the customer number is what appears
    // as the note.
    const dossier = {
      error: '',
      extCustNoFromUrl: 'No. 7',
      revudadePartners: [{ partnerName: 'A' }],
      sparePartsData: [{}],
    }
    const requests = showResult({}, ({ mode }) => (mode === 'read' ? dossier : { responseStatus }))
    await resultPage().showSendDossierDlg()
    expect([textAt('#lblNote'), element('#cboRevudadePartners')!.checkVisibility()]).toEqual(['No. 7', false])
    expect(element('#tblPartsToOrder input')!.matches(':checked:disabled')).toBe(true)
    element('#dlgBtnOk')!.click()
    await expect.poll(status).toContain(text)
    // The server knows which result is chosen here.
    for (const request of requests) expect(request).not.toHaveProperty('calculationType')
    // The first partner goes out as its index, '0'.
    expect([requests[1]!.partner, element('#svCloseBtn')!.classList.contains(look)]).toEqual(['0', true])
    // A refused order leaves the dialog open, a taken one closes it.
    await expect.poll(() => Boolean(element('#sendDossierD'))).toBe(responseStatus === 400)
  },
)

/**
 * The second address has the scheme `javascript:`, for which the partner's content must show no
 * link.
 */
const partners = [
  { shopName: 'A', url: 'https://a.example' },
  { shopName: 'B', url: 'javascript:alert(1)' },
]
/**
 * Shortens the ids of the enabled buttons, so `orderBrigeBtnSend` is read as `Send`.
 */
const buttons = () => idsAt('dialog footer button:enabled').map((id) => id.replace('orderBrigeBtn', ''))

test('the basket counts as sent only when the server confirms it, and never shows the token', async () => {
  // Each click on Send uses up one reply: a failure, an empty answer, an error text and at last
  // the confirmation.
  const replies = [outOfOrder(), {}, { error: 'Closed' }, { accessToken: 'secret', mode: 1 }]
  const requests = showResult({}, ({ action }) => (action === 'showOrderBridge' ? { partners } : replies.shift()))
  await resultPage().showOrderBridge(0)
  Object.assign(element('#cboPartners')!, { value: '1' }).dispatchEvent(new Event('change'))
  expect(element('.partnerContent a')).toBeNull()
  for (const failure of [undefined, 'The server has not confirmed this step.', 'Closed']) {
    element('#orderBrigeBtnSend')!.click()
    // Read right after the click, while the request is still out: just Cancel may be pressed.
    expect(buttons()).toEqual(['Cancel'])
    await expect
      .poll(() => [buttons(), textAt('#progressbar.isFailed'), element('progress')])
      .toEqual([['Cancel', 'Send'], failure, null])
  }
  element('#orderBrigeBtnSend')!.click()
  await expect.poll(() => textAt('.ui-progressbar-overlay-sucess')).toBe('sent successfully')
  expect(requests.at(-1)).toMatchObject({ mode: '0', partner: '1' })
  // The page takes over `mode` from the confirmation as its `partLinkMode`.
  expect([buttons(), resultData().partLinkMode]).toEqual([['Cancel'], 1])
  expect(document.body.innerHTML).not.toMatch(/secret|Out of order/)
})

test('Calculate sends the rows that are ticked now, in fields that no text can shift', async () => {
  const linkPartsData = [
    { description: 'Old', isSelected: true },
    { description: 'Clip #5', partNumber: 'C', quantity: 2 },
    { description: 'Door', onStock: true, pricePerUnit: 1, listPrice: 2, partNumber: 'D', quantity: 1 },
  ]
  const answers: Record<string, unknown> = {
    showOrderBridge: { partners, linkPartsData, accessToken: 't' },
    handleOrderBridgeAction: { canCalculate: true, note: 'Not taken over: Seal' },
    recalculate: { updData: dataWith({ title: 'Anew' }) },
  }
  const requests = showResult({ partLinkMode: 2 }, ({ action }) => answers[action!])
  await resultPage().showOrderBridge(0)
  expect(element('.orderIsOut')).toBeNull()
  element('#orderBrigeBtnDelete')!.click()
  // Nothing has happened on the server yet.
  expect([element('#tblThirdPartner :checked'), element('#progressbar')]).toEqual([null, null])
  // Ticked from the bottom up on purpose of comparison: the request still lists Clip before Door,
  // in the order of the rows.
  for (const place of [2, 1]) element(`#tblThirdPartner [value="${place}"]`)!.click()
  element('#orderBrigeBtnCalculate')!.click()
  await expect.poll(() => textAt('.pageTitle')).toBe('Anew')
  await expect.poll(status).toBe('Not taken over: Seal')
  // Rows are parted by `##` and fields by `#`. The `#` in "Clip #5" becomes a blank, which gives
  // "Clip  5", and a missing value is sent as a blank, so no `##` arises within a row. The last
  // field is the place of the row: 1 for Clip, 2 for Door.
  expect(requests[1]).toMatchObject({ mode: '2', linkParts: 'Clip  5# # # #C#2#1##Door#true#1#2#D#1#2' })
})
