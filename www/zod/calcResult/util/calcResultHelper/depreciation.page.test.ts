/*
 * Draws saved depreciations through renderDepreciationResult into a detached element and compares
 * the text that comes out. One table of cases covers the rows of the four methods, the other the
 * data for which no table is drawn. The cases share one set of saved values and one text of
 * constants, and each case overrides what it needs. The currency is set on the shared inputHelper
 * before each drawing, because the amounts read it from there.
 */
import { expect, test } from 'vitest'
import type { DepreciationData } from '../../../global/depreciationFormula.ts'
import { inputHelper } from '../inputHelper.ts'
import { renderDepreciationResult } from './depreciation.ts'

const descriptions = ['paintOnly', 'boltedParts', 'panelsRepaired'].map((description) => ({ description }))
/**
 * The second option has an empty text, so fvFaktor 2 gives an empty cell. A value without an
 * option, such as mwertFaktor 3, gives one too.
 */
const options = [
  { value: '1', text: 'demandNormal' },
  { value: '2', text: '' },
]
const jsonFaktors = JSON.stringify({
  faktors: [
    ...['MFM_SUFAKTOR', 'BVSK_SCHADEN'].map((id) => ({ id, descriptions })),
    ...['MFM_FMFAKTOR', 'MFM_FVFAKTOR', 'BVSK_MWERT', 'BVSK_KFAKTOR'].map((id) => ({ id, options })),
  ],
})
const saved = { jsonFaktors, result: 1700, mwst: 19, akFaktor: 24, npFaktor: 1, vwFaktor: 2, rkFaktor: 3 }

function drawn(depreciationData: DepreciationData | null): HTMLElement {
  const element = document.createElement('div')
  inputHelper.currency = 'EUR'
  renderDepreciationResult(element, 'calcResult', { depreciationData })
  return element
}

// The cells are joined by a bar. A legend stands in the cell of its value, so it follows the
// number without a bar, as after "0.60".
test.each<[DepreciationData, string]>([
  [
    { method: 'MFM', suFaktor: 0.6, fmFaktor: 1, fvFaktor: 2 },
    '1.00 EUR|2.00 EUR|3.00 EUR|0.60Body panels straightened|24|Normal||1,700.00 EUR|19.0 %',
  ],
  [
    { method: 'BVSK', mwertFaktor: 1, kFaktor: 1, pwertFaktor: 0.6, vbwFaktor: 4 },
    'Normal|Normal|0.6 %Bolted parts replaced|4.00 EUR|1,700.00 EUR|19.0 %',
  ],
  [{ method: 'BVSK', mwertFaktor: 3, kFaktor: 0.8, pwertFaktor: 0.55, mwst: null }, '|0.80|0.6 %| EUR|1,700.00 EUR| %'],
  [
    { method: 'HW', hw_npFaktor: 4, hw_vwFaktor: 5, hw_rkFaktor: 6, hw_lkFaktor: 7, hw_mkFaktor: 8, jsonFaktors: '""' },
    '4.00 EUR|5.00 EUR|6.00 EUR|24|7.00 EUR|8.00 EUR|1,700.00 EUR|19.0 %',
  ],
  [
    { method: 'RS', rs_npFaktor: 4, rs_vwFaktor: 5, rs_rkFaktor: 6 },
    '4.00 EUR|5.00 EUR|6.00 EUR|24|1,700.00 EUR|19.0 %',
  ],
])('the table of %j', (data, values) => {
  // The case comes last in the spread, so its mwst of null replaces the saved 19 and leaves only "
  // %".
  const view = drawn({ ...saved, ...data })
  expect(view.querySelector('.calcResultSubTitle')!.textContent).toBe(`${data.method} method`)
  expect([...view.querySelectorAll('td')].map((cell) => cell.textContent).join('|')).toBe(values)
  expect(view.querySelector('th:empty')).toBeNull()
})

// Null data draws nothing at all. The last case also shows that a method's name ends up as text
// and not as an element.
test.each([
  [null, ''],
  [{ method: null }, 'The diminution in value has not been calculated yet.'],
  [{ method: 'undefined' }, 'The diminution in value has not been calculated yet.'],
  [{ method: '<b>X' }, 'unsupported method <b>X'],
])('%j shows "%s"', (data, text) => {
  expect(drawn(data).textContent).toBe(text)
})
