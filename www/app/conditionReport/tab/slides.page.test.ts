import { expect, onTestFinished, test } from 'vitest'
import type { Component } from 'vue'
import type { CaseRecord } from '../../case/caseRecord.ts'
import type { DataRecord } from '../../entities/paths.ts'
import { writePath } from '../../entities/paths.ts'
import { entriesIn, fillFields } from '../../testing/fillFields.ts'
import { showPage } from '../../testing/showPage.ts'
import type { ReportRecord } from '../types.ts'
import CalculationSlide from './CalculationSlide.vue'
import DefinitionSlide from './DefinitionSlide.vue'
import DocumentsSlide from './DocumentsSlide.vue'
import GeneralSlide from './GeneralSlide.vue'
import { createReportPage, definitionsOf, rebuild } from './reportPage.ts'
import SummaryDialog from './SummaryDialog.vue'

/**
 * One position with a finding and a cost, and one untouched, so a text shown at the wrong position
 * is noticed.
 */
const positions = [
  { id: 'door', title: 'Door', state: 'RED', edited: true, comment: 'torn', repair_cost_total: 900 },
  { id: 'seats', title: 'Seats' },
] as const
/**
 * Just the total of the repair costs is set; the test of the totals relies on the others being
 * absent.
 */
const report = {
  id: 'R',
  title: 'Lease return',
  result_repair_cost_total: 900,
  valuation: {},
  process_definitions: [{ id: 'outside', title: 'Outside', items: positions.map((data) => ({ data })) }],
} as unknown as ReportRecord

/** A slide of a report as the server has it; it keeps what is entered. */
async function show(slide: Component, stored: ReportRecord = report) {
  const page = createReportPage({ id: 'C' } as CaseRecord)
  // The page gets a copy, so whatever is typed reaches the stored report through store alone. A
  // field that is shown but never saved would be empty on the second opening.
  rebuild(page, structuredClone(stored))
  page.valuationEntries = ['1', '2'].map((code) => ({ code, value: `Entry ${code}` }))
  page.unsavedPositions = ['seats']
  // Patch paths are written with slashes and writePath takes dots, so 'valuation/date' becomes
  // 'valuation.date'.
  const store = async (path: string, value: unknown) =>
    void writePath(stored as unknown as DataRecord, path.replaceAll('/', '.'), value)
  const tab = {
    page,
    currency: 'EUR',
    commentGreen: () => undefined,
    enableRecalculateWithRelativeVehicleValueBtn: () => false,
    isExpertPlusPartner: () => true,
    showSchemesAndStartResetButtons: () => false,
    patch: store,
    patchValuation: store,
    // A choice is stored as a code and a value; clearing it passes no entry and makes both
    // undefined.
    async patchCodeValue(name: string, entry?: { code: string; value: string }) {
      await store(`${name}_code`, entry?.code)
      await store(`${name}_value`, entry?.value)
    },
  }
  const shown = await showPage(slide, { props: { tab, definition: definitionsOf(page)[0], readOnly: false } })
  onTestFinished(shown.close)
  return shown
}

test.each([
  ['report', GeneralSlide],
  ['print', DocumentsSlide],
])('each field of the %s shows its own entry when the page is opened again', async (_, slide) => {
  // Copied because filling the fields changes the record, and the other tests share the report.
  const stored = structuredClone(report)
  const { root, close } = await show(slide, stored)
  await fillFields(root)
  const entered = entriesIn(root)
  close()
  // Compares all the entries at once, so two fields bound to the same path would show up as a
  // difference.
  expect(entriesIn((await show(slide, stored)).root)).toEqual(entered)
})

test('a total for which nobody has entered anything is no zero', async () => {
  const { root } = await show(DocumentsSlide)
  const totals = [...root.querySelectorAll('.report-totals dd')].map(({ textContent }) => textContent.trim())
  // A dash says that nothing was entered, while 0.00 would claim a result.
  expect(totals).toEqual(['900.00 EUR', '–', '–'])
})

test('the list of positions says what was found, and which one holds an entry that the server lacks', async () => {
  const { root } = await show(DefinitionSlide)
  const [door, seats] = [...root.querySelectorAll<HTMLElement>('.check-tile__open')].map(({ innerText }) => innerText)
  // The innerText contains line breaks, which [^] matches and a dot would not.
  expect(door).toMatch(/Door[^]*900\.00 EUR net[^]*torn/)
  expect([door, seats].map((text) => text!.includes('Not saved'))).toEqual([false, true])
})

// The contract number at the position decides which text appears: null leads to the company's
// rates, a number to those of the last calculated defect.
test.each([
  [/your company's rates/, null],
  [/rates of the last calculated defect/, 4711],
])('without a calculation, repairs have %s', async (rates, zav_contract_number) => {
  // The page has no calculation, as rebuild gets a report without one.
  const page = createReportPage({ id: 'C' } as CaseRecord)
  const items = [{ data: { ...positions[0], zav_contract_number } }]
  rebuild(page, { ...report, process_definitions: [{ id: 'outside', items }] } as unknown as ReportRecord)
  const { root, close } = await showPage(CalculationSlide, { props: { tab: { page }, subject: 'rates' } })
  onTestFinished(close)
  expect(root.textContent).toMatch(rates)
})

test('the summary names the cost of a position beside that position alone', async () => {
  const props = { items: report.process_definitions, currency: 'EUR', close: () => {} }
  const { root, close } = await showPage(SummaryDialog, { props })
  onTestFinished(close)
  // The cost is sought in the text of each row, so a sum printed beside the seats as well would
  // turn the second value true.
  const rows = [...root.querySelectorAll('li')].map(({ innerText }) => innerText.includes('900.00 EUR net'))
  expect(rows).toEqual([true, false])
})
