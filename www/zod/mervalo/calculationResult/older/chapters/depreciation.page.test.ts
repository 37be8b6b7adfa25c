/*
 * Checks the depreciation chapter in a real browser page, through the disabled inputs that it
 * draws. A table of cases covers how saved values become text for each method, including constants
 * that cannot be used. The last test goes through the calculator's dialog to a save and checks the
 * redrawn chapter.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { DepreciationData } from '../../../../global/depreciationFormula.ts'
import { resultPage } from '../page.ts'
import { find, showResult } from '../testing/resultPage.ts'

const descriptions = ['paintOnly', 'demandHigh', 'demandLow'].map((description) => ({ description }))
/**
 * The two options cover both kinds of comparison and both kinds of text. The saved number 1 has to
 * match the string '1.0' and show its message; the saved '0.5' has to match the number 0.5, which
 * has no text and so shows as 0,50.
 */
const options = [
  { value: '1.0', text: 'demandNormal' },
  { value: 0.5, text: '' },
]
const jsonFaktors = JSON.stringify({
  faktors: [
    { id: 'MFM_SUFAKTOR', descriptions },
    { id: 'BVSK_SCHADEN', descriptions },
    ...['MFM_FMFAKTOR', 'MFM_FVFAKTOR', 'BVSK_MWERT', 'BVSK_KFAKTOR'].map((id) => ({ id, options })),
  ],
})

/** By the id without its first word; a legend follows its value. */
const shown = () =>
  Object.fromEntries(
    [...document.querySelectorAll<HTMLInputElement>('#depreciationMethodTable input:disabled')].map((input) => [
      input.id.replace('depreciation', ''),
      input.value + input.parentElement!.textContent,
    ]),
  )

// Expected values are compared with `toMatchObject`, so a case names only the inputs it is about.
// The market factor 7 matches no option and stays empty, while the old damage factor 0.8 falls
// back to its number. The RS case holds both `npFaktor` and `rs_npFaktor` to show that the
// prefixed one is taken.
test.each<[DepreciationData, object]>([
  [
    { method: 'MFM', npFaktor: 30_000, suFaktor: 0.4, akFaktor: 24, fmFaktor: 1, fvFaktor: '0.5' },
    {
      MFM_NP: '30.000,00 EUR',
      MFM_VW: ' EUR',
      MFM_SU: '0,40In demand',
      MFM_AK: '24',
      MFM_FM: 'Normal',
      MFM_FV: '0,50',
    },
  ],
  [
    { method: 'BVSK', mwertFaktor: 7, kFaktor: 1, pwertFaktor: 2.5, vbwFaktor: 20_000 },
    { Markt: '', OldDamage: 'Normal', PWert4: '2,5 %Hard to sell', ReprocurementValue: '20.000,00 EUR' },
  ],
  [
    { method: 'BVSK', kFaktor: 0.8, pwertFaktor: 8.5 },
    { OldDamage: '0,80', PWert4: '8,5 %' },
  ],
  [{ method: 'BVSK', pwertFaktor: 5 }, { PWert4: '5,0 %' }],
  [
    { method: 'MFM', suFaktor: 1, fmFaktor: 1, jsonFaktors: '{' },
    { MFM_SU: '1,00', MFM_FM: '' },
  ],
  [{ method: 'RS', npFaktor: 1, rs_npFaktor: 2, jsonFaktors: '""' }, { RS_NP: '2,00 EUR' }],
])('%j shows %j', (saved, expected) => {
  // `saved` is spread last, so a case can replace the usual constants with its own `jsonFaktors`,
  // such as the broken '{'.
  showResult({ depreciation: { jsonFaktors, result: 700, mwst: 19, ...saved } })
  expect(shown()).toMatchObject({ ...expected, Result: '700,00 EUR', MWST: '19,0 %' })
})

test('without a method there is a note, with an unknown one nothing', () => {
  const body = () => find('#pnlDepreciation .chapterBody').textContent
  showResult({ depreciation: { method: null } })
  expect(body()).toBe(zavInstance.messages['vehicleRepair.lbl.depreciationCalculation.result.notCalculated'])
  showResult({ depreciation: { method: 'XY' } })
  expect(body()).toBe('')
})

test('a save by another method replaces the table, and leaves the chapter closed', async () => {
  const figures = { ageInMonths: 24, totalGross: 3000, salePrice: 15_000, originalPrice: 30_000 }
  // The second argument answers the requests: constants and figures when the dialog asks for them,
  // otherwise the method and result that were sent, as if the save had gone through.
  showResult(
    { depreciation: { method: 'BVSK', mwst: 19, isChapterClosed: true } },
    ({ mode, selectedAlgorithm, result }) =>
      mode === 'getDepreciationConstants'
        ? { jsonFaktors, depreciationValues: 'null', labourCost: 1500, materialCost: 1000, ...figures }
        : { selectedAlgorithm, result },
  )
  await resultPage().showDepreciationDialog()
  await page.getByRole('button', { name: 'HW method' }).click()
  find('#divHW .depreciationCompute').click()
  find('#dlgBtnOk').click()
  // The redraw follows an asynchronous save, hence the polling. `toEqual` compares the whole set,
  // so an input left over from the BVSK table would fail the test.
  await expect.poll(shown).toEqual({
    HW_NP: '30.000,00 EUR',
    HW_VW: '15.000,00 EUR',
    HW_RK: '3.000,00 EUR',
    HW_AK: '24',
    HW_LK: '1.500,00 EUR',
    HW_MK: '1.000,00 EUR',
    Result: '709,20 EUR',
    MWST: '19,0 %',
  })
  // The chapter was closed before the save, so its title changes while its content stays out of
  // sight.
  expect([find('#mercantileDepreciationResult').textContent, find('#depreciationResult').checkVisibility()]).toEqual([
    'HW method',
    false,
  ])
})
