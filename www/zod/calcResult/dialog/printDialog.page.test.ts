/*
 * Drives the print dialog in a real page: each test opens it with made-up data and then looks at
 * the form, at what it would post or at the messages shown. The server is replaced by
 * answeringPage, whose function supplies the reply to a request. Dialog and print frame live in
 * the page and in module state, not in the test, which is why the dialog is closed after every
 * test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { answeringPage, outOfOrder } from '../../testing/answeringPage.ts'
import { printDialog } from './printDialog.ts'
import type { PrintData } from './printDialog/records.ts'

const [common, glass, protocol] = [
  'CalculationResultCommonReportPP',
  'CalculationResultGlassReportPP',
  'CalculationProtocolReportPP',
] as const
const label = 'vehicleRepair.lbl.protocol'

/**
 * The single layout must draw no selection, as there is nothing to choose, while the two results
 * for an invoice draw one. Hence invoiceCalcType appears in the posted fields below and
 * layout_CALC_ESTIMATE does not.
 */
const printData = (more?: PrintData): PrintData => ({
  hasCalcResult: true,
  calcResultPrints: [
    [label, common],
    [label, glass],
  ],
  otherCalcResultPrints: [[label, protocol]],
  calcLayouts: [['only', 'Only']],
  calcResultsForInvoice: [
    ['1', 'Standard'],
    ['3', 'Glass'],
  ],
  ...more,
})

const byId = (id: string) => document.getElementById(id) as HTMLInputElement
const form = () => document.querySelector<HTMLFormElement>('#calcPrintForm')!
/**
 * FormData leaves out unticked boxes as a browser does, so this shows exactly what would be sent,
 * in the order of the form.
 */
const posted = () => decodeURIComponent(new URLSearchParams([...new FormData(form())] as string[][]).toString())

afterEach(printDialog.closeDialog)

// A glass print also selects result 3 for the invoice; the other rows stay with 1. The last row
// ticks nothing, and so OK must be disabled.
test.each([
  ['calculationResult_glass', `selectedPP=${glass}&invoiceCalcType=3`],
  ['calculationResult_optimized', `selectedPP=${common}&selectedPP=${glass}&invoiceCalcType=1`],
  ['calculationResult_spo', `selectedPP=${common}&selectedPP=${glass}&invoiceCalcType=1`],
  ['protocol', `selectedPP=${protocol}&invoiceCalcType=1`],
  ['blanketCalculation', 'invoiceCalcType=1'],
])('%s starts with %s', (defaultPrint, fields) => {
  answeringPage(() => ({}))
  printDialog.showPrintDialog(printData(), defaultPrint)
  expect(posted()).toBe(`${fields}&inline=false`)
  expect(byId('printOK').disabled).toBe(!fields.includes('selectedPP'))
})

test.each([true, false])('says whether the invoice lacks its number: %s', (lacksInvoiceNumber) => {
  answeringPage(() => ({}))
  printDialog.showPrintDialog(printData({ lacksInvoiceNumber }), null)
  expect(form().textContent.includes('has no number')).toBe(lacksInvoiceNumber)
})

test('says which date an invoice keeps that was printed before', () => {
  answeringPage(() => ({}))
  printDialog.showPrintDialog(printData({ invoiceDated: '30.12.2026' }), null)
  expect(form().textContent).toContain('keeps the date of its first print, 30.12.2026.')
})

test('says that another invoice was printed with this number', () => {
  answeringPage(() => ({}))
  printDialog.showPrintDialog(printData({ otherInvoiceOfNumber: '147,56 EUR' }), null)
  expect(form().textContent).toContain('An invoice for 147,56 EUR was printed with this number.')
})

test('fetches its data; a single Italian result and a product’s own layouts are posted', async () => {
  answeringPage(() => ({
    hasItaliaCalcResult: true,
    italiaCalcResultPrints: [[label, 'Own']],
    italiaCalcResultSelection: [['7', 'Seven']],
    layoutType_Own: 'OWN',
    layout_OWN: [
      ['a', '<b>A'],
      ['b', 'B'],
    ],
    hasImages: true,
  }))
  printDialog.showPrintDialog(null, null)
  // Without data the dialog opens only after the reply, so the form has to be waited for.
  await expect.poll(form).not.toBeNull()
  // OWN is the name found under layoutType_Own, and its first layout is preselected. The single
  // result 7 is posted from a hidden field.
  expect(posted()).toBe('OWN=a&partListType=7&layout_IMAGE_SIZE=small&inline=false')
  // The label must arrive as text, not as an element.
  expect(byId('OWN').textContent).toContain('<b>A')
  expect(byId('calcPrintSaveSettings')).toBeNull()
})

test('a PDF goes to a new window, anything else to the frame, whose pages are failures', async () => {
  answeringPage(() => ({}))
  function print(ppFormat: PrintData['ppFormat']): string[] {
    printDialog.showPrintDialog(printData({ ppFormat }), 'calculationResult')
    // Both are fetched before the click, because printing closes the dialog and byId would no
    // longer find them.
    const [sent, inline] = [form(), byId('calcPrintInline')]
    // Keeps the test page from really navigating, and counts the submissions.
    const submit = vi.spyOn(sent, 'submit').mockImplementation(() => {})
    byId('printOK').click()
    expect([submit.mock.calls.length, sent.isConnected]).toEqual([1, false])
    return [sent.target, inline.value]
  }
  // A format for a print-out that is not chosen changes nothing; one for a chosen print-out sends
  // the whole form to the frame.
  expect(print({ Other: 'xls' })).toEqual(['_blank', 'true'])
  expect(print({ [glass]: 'xls' })).toEqual(['printIFrame', 'false'])
  // Loading any page into the frame stands for a refusal by the server.
  document.querySelector<HTMLIFrameElement>('#printIFrame')!.srcdoc = 'No such print-out'
  await expect.poll(() => byId('sumValidMessageBox')?.textContent).toBe('No such print-out')
})

test('the options count as saved only when the server has them', async () => {
  // The first save fails and the second succeeds.
  const answers = [outOfOrder(), {}]
  answeringPage(() => answers.shift())
  // There is no box for x, so it is ignored when the dialog opens and is gone after the successful
  // save.
  const data = printData({ hiddenChapters: 'extension,x' })
  printDialog.showPrintDialog(data, null)
  printDialog.cbClick('calcPrinthideEquipment')
  byId('calcPrintSaveSettings').click()
  await expect.poll(() => byId('summaryValidation')?.textContent).toContain('Out of order')
  // The failed save must leave the record as it was.
  expect(data.hiddenChapters).toBe('extension,x')
  byId('calcPrintSaveSettings').click()
  await expect.poll(() => data.hiddenChapters).toBe('equipment,extension')
  byId('btnExtSelOK').click()
})
