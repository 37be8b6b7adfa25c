/*
 * Mounts the dialog of missing data in a real page and drives it like a user: it types, selects
 * and clicks, then looks at what was patched and how the dialog closed. showDialog builds a real
 * CaseValuation over a mocked patch and opens the dialog with a single requirement of the
 * valuation's own area. Since it passes mandatory as false, Continue does not ask the server for
 * requirements again, and the dialog's own checks decide.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import type { Case } from '../../entities/case.ts'
import { partialOf } from '../../offline/twins/contract.ts'
import type { PatchOperation } from '../../shell/types.ts'
import { showPage, type } from '../../testing/showPage.ts'
import { km, miles } from '../../vehicle/mileage/testing/testValuation.ts'
import { CaseValuation, type ValuationNeeds } from '../caseValuation.ts'
import CaseRequirementsDialog from './CaseRequirementsDialog.vue'

async function showDialog(field: string, message?: string, valuation = {}, previousOwners?: string) {
  // Answers like a server that has stored the change: what was set comes back as content, while
  // removals are left out.
  const patch = vi.fn(async (_id: string, operations: PatchOperation[]) => ({
    resultCode: 'OK',
    content: partialOf(operations.filter(({ op }) => op !== 'remove')),
  }))
  // Any path but the tax rate yields previousOwners, which is undefined unless a test passes it.
  const getProperty = (path: string) => (path === 'result.vehicle.tax_percentage' ? 19 : previousOwners)
  const caseInstance = { getId: () => 'case', getProperty, getLocale: () => undefined }
  const caseValuation = CaseValuation.create(
    { valuationService: { patch } } as unknown as ValuationNeeds,
    caseInstance as unknown as Case,
    { valuation, vehicle: { mileage_read_unit_code: 'km' } },
  )
  const missingRequirements = [{ location: 'VALUATION', field, message }]
  const close = vi.fn()
  const settingsDataMap = { mileage_unit: [km, miles], mileage_source: [{ code: 'read', value: 'Read' }] }
  const page = await showPage(CaseRequirementsDialog, {
    props: { parameters: { caseValuation, missingRequirements, target: 'VALUATION', mandatory: false }, close },
    // One answer serves whatever goes through send, so the lists of units and sources are there
    // for the mileage section.
    prepare: (services) => vi.spyOn(services.server, 'send').mockResolvedValue({ settingsDataMap }),
  })
  onTestFinished(page.close)
  // The sections appear only after the asynchronous build, so the tests get the page once a first
  // input exists.
  await expect.poll(() => page.root.querySelector('input')).not.toBeNull()
  const button = (text: string) =>
    [...page.root.querySelectorAll('button')].find((each) => each.textContent.includes(text))
  return { ...page, patch, close, button, caseValuation }
}

test('another unit than kilometres leaves the manual valuation as the way on', async () => {
  const { field, button, close, caseValuation } = await showDialog('mileage')
  await type(field('Mileage'), '52000')
  await expect.poll(() => button('Continue')!.ariaDisabled).toBe('false')
  await userEvent.selectOptions(field('Unit'), 'miles')
  await expect.poll(() => button('Continue')!.ariaDisabled).toBe('true')
  // Turning manual lifts the unit check, the only one still failing, so the same press also closes
  // the dialog, with true for the conversion.
  button('Convert to manual')!.click()
  await expect.poll(() => close.mock.calls).toEqual([[true]])
  expect(caseValuation.getData()).toMatchObject({
    valuation: { service: 'ZAV_MANUAL' },
    vehicle: { mileage_read: 52_000, mileage_read_unit_code: 'mi' },
  })
})

test('Continue takes the date under the cursor, and stays while the server lacks it', async () => {
  const { field, button, close, patch, dialogs } = await showDialog('valuation_date')
  const down = new Error('No answer')
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Two calls of patch are rejected; later ones fall back to the answering mock, so the second
  // press succeeds.
  patch.mockRejectedValueOnce(down).mockRejectedValueOnce(down)
  await type(field('Valuation date'), '03/03/2026')
  button('Continue')!.click()
  expect((await dialogs.answer()).text).toContain('not saved yet')
  expect(close).not.toHaveBeenCalled()

  await expect.poll(() => button('Continue')!.ariaDisabled).toBe('false')
  button('Continue')!.click()
  await expect.poll(() => close.mock.calls).toEqual([[false]])
  expect(patch).toHaveBeenLastCalledWith('case', [{ op: 'replace', path: 'valuation/date', value: '2026-03-03' }])
})

test('Continue stays at a number that its field does not save', async () => {
  const { field, button, close, patch } = await showDialog('count_owner')
  await type(field('Number of owners'), '150')
  await userEvent.click(button('Continue')!)
  // The refused number takes the focus back, and neither a patch nor a close may have happened.
  await expect.poll(() => document.activeElement).toBe(field('Number of owners'))
  expect([close.mock.calls, patch.mock.calls]).toEqual([[], []])
})

// With 19 percent tax, 11900 entered gross is stored as 11900 / 1.19 = 10000; entered net, it is
// stored unchanged.
test.each([
  ['gross', {}, 10_000],
  ['net', { gross_values: false }, 11_900],
])('an amount is entered %s, as on the page behind, and stored without tax', async (side, valuation, value) => {
  const { field, patch, root } = await showDialog('valuation_base_price', undefined, valuation)
  expect(root.textContent).toContain(side)
  await type(field('Base value'), '11900')
  await userEvent.tab()
  await expect.poll(() => patch.mock.lastCall?.[1]).toEqual([{ op: 'replace', path: 'valuation/base_price', value }])
})

test('a date that the server finds too early says why, until it is changed', async () => {
  const { root, caseValuation } = await showDialog('valuation_date', 'TOO_LOW', { date: '2001-01-01' })
  expect(root.textContent).toContain('before the first registration')
  // The reason belongs to the refused date 2001-01-01 only, so another date removes it without
  // asking the server.
  caseValuation.setProperty('valuation.date', '2026-01-01')
  await expect.poll(() => root.textContent).not.toContain('before the first registration')
})

test('the number of owners can follow from the previous ones, which the vehicle page has', async () => {
  // Two previous owners make the button offer 2 + 1 = 3, and the press stores that at once.
  const { button, patch, field } = await showDialog('count_owner', undefined, {}, '2')
  button('Use previous owners + 1: 3')!.click()
  await expect.poll(() => button('Continue')!.ariaDisabled).toBe('false')
  expect(field('Number of owners')).toHaveProperty('value', '3')
  expect(patch).toHaveBeenLastCalledWith('case', [{ op: 'replace', path: 'vehicle/count_owner', value: 3 }])
})
