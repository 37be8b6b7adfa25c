/*
 * Checks what the chapters show for small hand-made records. A test passes its records to
 * `showResult`, which puts the page into the document, and then reads the result back through
 * `find` and `rowTexts`; an expected row is written as its cell texts with a bar between them.
 * Where a control has to reach the page, a mock takes the place of the page's method. Number texts
 * are expected in the form 1.234,50.
 */
import { expect, test, vi } from 'vitest'
import { chapterTable } from '../../../global/templates.ts'
import { fillChapter, toBlanketCalculationValueInput } from './cells.ts'
import type { SummaryRecord } from './chapters/summary/records.ts'
import { resultPage } from './page.ts'
import { find, rowTexts, showResult } from './testing/resultPage.ts'

// The first case carries both a warning and a comparison message, and asks for the warning with
// its detail directly behind it.
test.each([
  [{ protocolWarnings: { message: 'No price', details: ['<b>Bar'] }, optComparisionMessage: 'Less' }, 'No price<b>Bar'],
  [{ optComparisionMessage: 'Less' }, 'Less'],
  [undefined, 'Nothing calculated yet'],
])('the information %j says "%s"', (information, text) => {
  showResult({ information })
  // The text still contains "<b>", which it would not if the detail had been parsed as markup.
  expect(find('#pnlCalculationResultInformation').textContent).toContain(text)
})

// The day is in the record in both cases, so its row can only be missing because of the Swiss
// flag, not for want of a value.
test.each([
  [false, ['Invoice number|R1', 'Created on|1.2.', 'Contact person|Berg']],
  [true, ['Invoice number|R1', 'Contact person|Berg']],
])('a contract has its day unless it is Swiss (%s)', (isSwitzerlandProcess, rows) => {
  showResult({ contract: { isSwitzerlandProcess, cafiRechNr: 'R1', cafiZpErst: '1.2.', cpkkName: 'Berg' } })
  // The first two rows of the table are not compared.
  expect(rowTexts('#contractChTableLeft tr').slice(2)).toEqual(rows)
})

test('the insurer’s address stands below the data, the opponent last; comments are text', () => {
  const opponent = { cavdKzVersUm: 'Third party', format: 'Quay 2' }
  const addresses = {
    hasAddressDataOpponent: true,
    opponent,
    printManualInsuranceData: true,
    address: { format: 'Ring 1' },
  }
  showResult({
    insurance: { cavdSchadenNr: 'S-1', ...addresses },
    comment: { processComments: [{ dvn: '8010', dvnText: 'Roof', comment: '<i>bent</i>' }] },
  })
  // The `s` flag lets the dots run across line breaks, so the pattern checks the order of the four
  // texts and not what stands between them.
  expect(find('#pnlInsurance').textContent).toMatch(/S-1.*Insurer’s address.*Ring 1.*Third party.*Quay 2/s)
  expect(rowTexts('#tblProcessComments tr')[1]).toBe('8010|Roof|<i>bent</i>')
})

test('a blanket amount tells the page of its changes, unless the page is read-only', () => {
  // The contract panel merely lends its body here. `fillChapter` does nothing when that body is
  // missing, so the page has to be shown before the first call.
  const show = () =>
    fillChapter('pnlContract', chapterTable({ trs: [{ tds: [toBlanketCalculationValueInput('a', '1')] }] }))
  showResult({})
  const update = (resultPage().updateBlanketCalculationValues = vi.fn())
  show()
  find('#a').dispatchEvent(new Event('change', { bubbles: true }))
  expect(update).toHaveBeenCalledWith(find('#a'))
  // The flag is read when the cell is built, so the input drawn before stays enabled until `show`
  // replaces it.
  zavInstance.data!.isReadonly = true
  show()
  expect(find<HTMLInputElement>('#a').disabled).toBe(true)
})

/**
 * The part number has a space and its search form has none, so that a test can tell which of the
 * two is passed on.
 */
const bumper = {
  id: 'b',
  isInCadv: true,
  isCakpCombination: true,
  cakpRc: 'E',
  cakpDvn: 1010,
  capmEt: '1 A',
  capmEtSearch: '1A',
}
/**
 * The contained parts are keyed by the id of the row they belong to, here the bumper's "b". Their
 * process numbers stand in ascending order, so the unfolded table can't be right without sorting.
 */
const sparePart = {
  hasSparePart: true,
  sparePartData: [bumper, { id: 'c', cakpBenn: '<b>Clip', isOptional: true, cakpMass2: 20, cakpMass3: 1234.5 }],
  hasSparePartForSubgrid: true,
  sparePartDataSubgrid: { b: [900, 1030].map((cakpDvn) => ({ cakpDvn, cakpBetrGesK: 5 })) },
}

test('parts show their wear and marks; an empty list hides its block', () => {
  const more = { hasWearCalculation: true, wearTyre: '30', hideEtn: true, hasMaintenanceSparePart: true }
  showResult({ sparePart: { ...sparePart, ...more } })
  // Ten cells are expected in both rows. With `hideEtn` set, the bumper's "1 A" turns up in none
  // of them, and 1234.5 comes out as 1.234,50.
  expect(rowTexts('#tblSparePartMain tbody tr')).toEqual(['||E|1010||||||', '||||<b>Clip||||20,00|1.234,50'])
  // A row's element id is the table id and the row id joined by an underscore.
  expect(find('.optionalPostion').id).toBe('tblSparePartMain_c')
  expect(rowTexts('#tblSparePartsWearCalc tr')).toEqual(['Tyres|30|Components|'])
  // The maintenance flag is set but no list comes with it, and the list decides.
  expect(find('#pnlCalculationResultSparePartMaintenance').hidden).toBe(true)
})

test('a combination unfolds to its process numbers from the highest down, in a table that is built once', async () => {
  showResult({ sparePart })
  find('.details-control').click()
  const table = find('.containedParts')
  // Polled, because the contained rows arrive some time after the click; `:has(td)` leaves out the
  // heading row. The order must be numeric: compared as texts, "900" would rank above "1030".
  await expect.poll(() => rowTexts('.containedParts table tr:has(td)')).toEqual(['1030||5,00', '900||5,00'])
  find('.details-control').click()
  expect(table.checkVisibility()).toBe(false)
  find('.details-control').click()
  // The third click must show the table from the first one again. A rebuilt table would make the
  // count 2.
  expect([table.checkVisibility(), document.querySelectorAll('.containedParts').length]).toEqual([true, 1])
})

test('the search button names its row and its grid; a page that is read-only has no controls', () => {
  showResult({ sparePart: { ...sparePart, hasHailDamageSparePart: true, hailDamageSparePartData: [{}, bumper] } })
  const searchPart = (resultPage().searchPart = vi.fn())
  // Drawn again after the mock is in place, so that the buttons under test come from a drawing
  // that already had it.
  resultPage().render()
  find('#tblSparePartHailDamage .viewEntity').click()
  // In order: the search form of the part number, the repair code, the process number, the row
  // index as text, and the table id. An empty row stands before the bumper, hence "1".
  expect(searchPart).toHaveBeenCalledWith('1A', 'E', 1010, '1', 'tblSparePartHailDamage')
  zavInstance.data!.isReadonly = true
  resultPage().render()
  expect(find('.resultGrid :is(a, button, input)')).toBeNull()
})

test('on a narrow page the name keeps room for a long word', () => {
  showResult({ sparePart })
  find('article').style.width = '300px'
  // `offsetWidth` counts padding and border too, so a change of cell padding alone can shift this
  // number.
  expect(find('#tblSparePartMain th.dt-left').offsetWidth).toBe(208)
})

/**
 * The total of 97 deliberately differs from the 100 of the single row, which shows that the sums
 * are taken from the record and not added up on the page.
 */
const wages = {
  hasSummaryWageCosts: true,
  summaryWages: [
    { title: 'Body', flatPrice: true, nameFlatPrice: ' flat', hours: '2', pricePerHour: '50', totalPrice: '100' },
  ],
  summaryWageHoursTotal: '2',
  summaryWageTotal: '97',
}
const wageHead = ['Labour', '||Hours|Per hour|Amount']

// Texts arrive ready formatted, and a row depends on its text: "0,00" still gets a row, the empty
// `summaryTotalNet` gets none. Wear is given as 12,50 and shown as -12,50. The discount case runs
// 100, then -3, then 97. With a lump sum the hourly price and the amount vanish from the wage row,
// and 80 against 81 tells the block's figure from the one under the total.
test.each<[SummaryRecord, string[]]>([
  [
    {
      hasSummaryMaterialCosts: true,
      summaryWearApplied: '12,50',
      summaryConsumables: '3',
      summaryMaterialTotal: '0,00',
    },
    ['Wear|-12,50', 'Sum of parts|0,00', 'Total', 'Parts|0,00'],
  ],
  [wages, [...wageHead, 'Body flat||2|50|100', 'Sum of labour||2||97', 'Total', 'Labour|97']],
  [
    {
      ...wages,
      hasSummaryWageDiscount: true,
      summaryWageTotalBefore: '100',
      discountInProcent: ' 3 %',
      wageDiscount: '-3',
    },
    [
      ...wageHead,
      'Body flat||2|50|100',
      'Subtotal||2||100',
      'Discount 3 %|-3',
      'Sum of labour|97',
      'Total',
      'Labour|97',
    ],
  ],
  [
    { ...wages, hasSummaryLabourLumpSum: true, summaryWorkLumpSum: '80', summaryWorkLumpSumTotal: '81' },
    [...wageHead, 'Body flat||2', 'Labour, flat amount||2||80', 'Total', 'Labour|81'],
  ],
  [
    { hasSummaryLacquerCosts: true, summaryLacquerWageMaterialTotal: '9' },
    ['Painting', 'Sum of painting|9', 'Total', 'Painting|9'],
  ],
  [
    {
      hasAdditionalCostsFlatAmount: true,
      additionalCostsPercent: 5,
      additionalCostsFlatSumAmount: '4',
      summaryTotalNet: '',
    },
    ['Total', 'Additional costs (flat 5%)|4'],
  ],
  [
    {
      wearTotalNet: '1',
      wearTotalNetRound: '2',
      wearTotalVat: '3',
      wearTotalGross: '4',
      currencyInformation: '<b>EUR',
    },
    ['Total', 'After wear, net|1', 'Rounded|2', 'Tax|3', 'After wear, gross|4', '<b>EUR'],
  ],
])('summary %# has the rows that its values allow', (summary, rows) => {
  showResult({ summary })
  // Rows without any text are dropped before comparing, so spacer rows don't matter.
  expect(rowTexts('#tblSummary tr').filter(Boolean)).toEqual(rows)
})

test('the evaluation has its traffic light, or its error alone', () => {
  const summary = { hasSummaryEvalBlock: true, summaryEvalWarnLevel: { level: 1, desc: 'Close' } } as const
  showResult({ summary })
  // Level 1 has to give the yellow light, with the description as its alternative text.
  expect(find('#imgWarnLevel').outerHTML).toMatch(/yellow.*alt="Close"/)
  showResult({ summary: { ...summary, summaryEvalError: 'No value' } })
  resultPage().showEvalResult()
  // The error must replace the light even after `showEvalResult` has run again: no image is left,
  // and the message box holds the error text.
  expect([find('#imgWarnLevel'), find('#sumValidMessageBox').textContent]).toEqual([null, 'No value'])
})
