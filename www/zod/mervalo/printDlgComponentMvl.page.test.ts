/*
 * Checks the print dialog from both ends: the body that it builds from given calculation data, and
 * the whole run from the first request to the opened print window. The tests of the body hand a
 * made-up reply straight to createDialogBodyHtml and inspect the elements. The tests of the run
 * let answeringPage give the replies and then look at the document itself. Those that open a
 * dialog also see it closed again.
 */
import { expect, test, vi } from 'vitest'
import { answeringPage, type Fields } from '../testing/answeringPage.ts'
import { PrintDlgComponentMvlClass } from './printDlgComponentMvl.ts'
import type { CalculationPrintData, Layout } from './printDlgComponentMvl/records.ts'

const printActName = 'CalculationUnifiedPrintAct'
/**
 * The default size of 9 is above 1, so a dialog opens unless a test says otherwise. The given data
 * is spread last and so overrides the calculation type 1.
 */
const replyOf = (data: CalculationPrintData, printProductListSize = 9) => ({
  collectedPrintActInfo: { printActName, printProductListSize },
  calculationPrintData: { hasPrintResult: true, getCalcType: 1, ...data },
})
const bodyOf = (data: CalculationPrintData) => new PrintDlgComponentMvlClass().createDialogBodyHtml(replyOf(data))
/**
 * One key serves as key, value and techType, so a test can steer the product by the layout's name
 * alone.
 */
const layouts = (...keys: string[]): Layout[] => keys.map((key) => ({ key, value: key, techType: key }))
/**
 * These four close the list in most of the cases below, in this order.
 */
const usual = 'FillingQuantitiesPP FillingQuantitiesLLPP InspectionReport ImagesPP'

test.each<[CalculationPrintData, string]>([
  [
    { getCalcType: 10 },
    `CalculationResultCommonReportSPO PartsOptimisationReport CalculationProtocolReportPP ${usual}`,
  ],
  [
    { getCalcType: 4, hasSummaryEvalBlock: true, isGermany: true, hasMaintenance: true },
    `evaluation CalculationProtocolReportPP IFLNotificationReportPP MaintenancePlanPP ${usual}`,
  ],
  [
    { getCalcType: 5, showItalyPrints: true, showInvoicePrint: true },
    `CalculationResultItalyReportPP CalculationProtocolReportPP CalculationInvoiceCommonReportPP CalculationPartListReportPP CalculationImagesReportPP ${usual}`,
  ],
  [
    { getCalcType: 9, isSwissProcess: true, isDepreciationInfoAllowed: true },
    'CalculationProtocolReportCHPP CostConsolidationReportPP CalculationPartListReportPP_CH AddressListPP DepreciationInformation ImagesPP',
  ],
  [
    { getCalcObsolet: 1, showInvoicePrint: true, showItalyPrints: true, isBlanketCalculationAvailable: true },
    'error FillingQuantitiesPP FillingQuantitiesLLPP InspectionReport! ImagesPP',
  ],
])('%j offers its own products', (data, expected) => {
  // The error paragraph has no value and falls back to 'error'; a ticked box gets a '!'. Elements
  // come in document order, so the order of the products is tested too.
  const offered = [...bodyOf(data).querySelectorAll<HTMLInputElement>('.error, [name="selectedPP"]')]
  expect(offered.map(({ value = 'error', checked }) => value + (checked ? '!' : '')).join(' ')).toBe(expected)
})

test.each<[Layout[] | undefined, string | undefined, string | undefined, string]>([
  [layouts('a', 'b', 'c'), 'select-one', 'a', 'Repair cost calculation, Layout'],
  [layouts('a'), 'hidden', 'a', 'Repair cost calculation'],
  [[], 'hidden', '', 'Repair cost calculation'],
  [undefined, undefined, undefined, 'Repair cost calculation'],
])('the layouts %j give a field of type %s', (calcEstimateLayouts, type, value, label) => {
  // The first cell belongs to the calculation result. Three layouts give a select, one gives a
  // hidden field, an empty list a hidden field with the value '', and no list no field at all.
  const cell = bodyOf({ calcEstimateLayouts, getCalcEstimateLayoutForProcess: 'X' }).querySelector('td')!
  const control = cell.querySelector<HTMLInputElement>('[name="layout_X"]')
  expect([control?.type, control?.value, cell.querySelector('label')!.textContent]).toEqual([type, value, label])
  // The first input is the row's checkbox. It names the product itself only when no layout field
  // stands behind it.
  expect(cell.querySelector('input')!.hasAttribute('data-print-product')).toBe(!control)
})

test.each([
  ['INSPECTION_REPORT_LL', 'InspectionReportLL'],
  ['PLAIN', 'InspectionReport'],
])('an inspection report in a layout of type %s is printed as %s', (type, product) => {
  const body = bodyOf({ inspectionReportLayouts: layouts(type), getInspectionReportLayoutForProcess: 'I' })
  expect(body.querySelector<HTMLElement>('[name="layout_I"]')!.dataset.printProduct).toBe(product)
})

test('an invoice is based on the calculation only when that type can be billed', () => {
  // Type 3 may be billed and gives the single option '3'. Type 2 may not, so its select is there
  // but empty.
  const typesFor = (getCalcType: number) =>
    [...bodyOf({ getCalcType, showInvoicePrint: true }).querySelectorAll('option')]
      .filter(({ parentElement }) => parentElement!.id === 'invoiceTypeSelect')
      .map(({ value }) => value)
  expect([typesFor(3), typesFor(2)]).toEqual([['3'], []])
})

test('one product alone opens no dialog', async () => {
  // A size of 1 is the largest that still opens no dialog.
  answeringPage(() => replyOf({}, 1))
  await new PrintDlgComponentMvlClass().printPrint({ withEval: false, printActName })
  expect(document.querySelector('dialog')).toBeNull()
  expect(document.getElementById('svTitleLabel')!.textContent).toBe(
    `no print product for print action: ${printActName}`,
  )
})

test('a double tap opens one dialog', async () => {
  answeringPage(() => replyOf({}))
  // Each tap gets an instance of its own, so whatever prevents the second dialog has to be shared
  // between instances.
  await Promise.all([1, 2].map(() => new PrintDlgComponentMvlClass().printPrint({ printActName })))
  expect(document.querySelectorAll('dialog')).toHaveLength(1)
  document.getElementById('dlgBtnCancel')!.click()
})

test('the ticked rows are printed in their layouts; a refusal keeps the dialog', async () => {
  const opened = vi.spyOn(window, 'open').mockReturnValue({} as Window)
  // Taken one by one: the first check refuses with an error, the second delivers the file name.
  // This order makes the first click on OK fail and the second succeed.
  const verdicts = [{ error: 'Images' }, { filename: 'A.pdf' }]
  const answers: Record<string, () => unknown> = {
    getDialogData: () =>
      replyOf({ inspectionReportLayouts: layouts('INSPECTION_REPORT_LL'), getInspectionReportLayoutForProcess: 'I' }),
    checkChoices: () => verdicts.shift(),
    printFeedback: () => [],
  }
  answeringPage(({ action }: Fields) => answers[action!]!())
  await new PrintDlgComponentMvlClass().printPrint({ withEval: true, printActName })
  const ok = document.querySelector<HTMLButtonElement>('#dlgBtnOk')!
  // Nothing is ticked at first, since the data doesn't mark the calculation as obsolete, and OK
  // stays disabled until a row is chosen.
  expect(ok.disabled).toBe(true)
  for (const id of ['InspectionReport', 'ImagesPP']) document.getElementById(id)!.click()
  ok.click()
  await expect.poll(() => document.querySelector('dialog #sumValidMessageBox')?.textContent).toBe('Images')
  ok.click()
  await expect.poll(() => document.querySelector('dialog[open]')).toBeNull()
  const { pathname, searchParams } = new URL(opened.mock.lastCall![0]!, location.href)
  // The ticked InspectionReport goes out as InspectionReportLL, because its only layout has that
  // type. ImagesPP has no such mapping and keeps its name.
  expect([pathname, searchParams.getAll('selectedPP[]')]).toEqual([
    '/dispatcher--/_A.pdf',
    ['InspectionReportLL', 'ImagesPP'],
  ])
  // Object.fromEntries keeps just the last of repeated keys, so the products needed getAll above.
  // The 4 is the preselected number of images, which the test never touches.
  expect(Object.fromEntries(searchParams)).toMatchObject({
    action: 'print',
    withEval: 'true',
    layout_IMAGE_PER_PAGE: '4',
  })
  opened.mockRestore()
})
