import { expect, onTestFinished, test } from 'vitest'
import type { CaseRecord } from '../../case/caseRecord.ts'
import { leave, showPage, type } from '../../testing/showPage.ts'
import type { ReportRecord, ReportValuationRecord } from '../types.ts'
import GeneralSlide from './GeneralSlide.vue'
import { createReportPage, rebuild } from './reportPage.ts'

async function showDecrease(valuation: Partial<ReportValuationRecord>) {
  const reportPage = createReportPage({ id: 'case' } as CaseRecord)
  rebuild(reportPage, { id: 'report', title: 'Trade-in', valuation } as ReportRecord)
  const saved: unknown[] = []
  const tab = {
    page: reportPage,
    currency: 'EUR',
    isExpertPlusPartner: () => true,
    enableRecalculateWithRelativeVehicleValueBtn: () => false,
    showSchemesAndStartResetButtons: () => false,
    // Nothing goes to a server; each save ends up in the list as a pair of path and value.
    patchValuation: async (path: string, value: unknown) => void saved.push([path, value]),
  }
  const page = await showPage(GeneralSlide, { props: { tab, readOnly: false } })
  onTestFinished(page.close)
  return { field: page.field('Decrease in the valuation, net'), saved }
}

test('a decrease in value can be changed here', async () => {
  const { field, saved } = await showDecrease({ decrease_in_value: 100, decrease_in_details: [] })
  await type(field, '120')
  await leave(field)
  // The text '120' has to arrive as the number 120. Polling allows for a save that comes after the
  // field is left.
  await expect.poll(() => saved).toEqual([['valuation/decrease_in_value', 120]])
})

test('a decrease that is the sum of lines is only shown', async () => {
  // One detail line is enough to lock the field, which still shows 500 as '500.00'.
  const { field } = await showDecrease({ decrease_in_value: 500, decrease_in_details: [{ description: 'Hail' }] })
  expect([field.value, field.disabled || field.readOnly]).toEqual(['500.00', true])
})
