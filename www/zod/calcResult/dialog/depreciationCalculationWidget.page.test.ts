/*
 * Works the depreciation dialog in a browser, from loading the constants to saving the result.
 * `open` answers the first request with constants and figures and leaves later ones to the test,
 * which then fills fields, moves sliders and reads results and the status line. Numbers are shown
 * with a decimal comma, but travel to the server with a point. The widget is a single object that
 * keeps its state, so each opening begins by resetting it.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { ConstantsAnswer, DepreciationConstants } from '../../global/depreciationFormula.ts'
import { answeringPage, outOfOrder, type Fields } from '../../testing/answeringPage.ts'
import { asksBeforeUnload } from '../../testing/unloading.ts'
import { depreciationCalculationWidget as widget } from './depreciationCalculationWidget.ts'

/**
 * The method is the part of the id before the underscore: "MFM_FMFAKTOR" belongs to MFM. The
 * option 0.5 has no text, so its number has to be shown instead.
 */
const choice = (id: string) => ({
  id,
  algorithm: id.split('_')[0],
  selected: '1.0',
  options: [
    { value: '0.5', text: '' },
    { value: '1.0', text: 'demandNormal' },
  ],
})
/**
 * The correlation knows only the age of 24 months. The exclusions come as the text of functions:
 * that of HW can be worked out and excludes ages above 30, that of RS is no such rule and has to
 * be reported.
 */
const constants: DepreciationConstants = {
  faktors: [
    ...['MFM_FMFAKTOR', 'MFM_FVFAKTOR', 'BVSK_MWERT', 'BVSK_KFAKTOR'].map(choice),
    { id: 'BVSK_SCHADEN', descriptions: [{ description: 'paintOnly' }, {}, { description: 'panelsRepaired' }] },
  ],
  correlation: { 24: 0.9 },
  exclusions: [
    { algorithm: 'HW', exclusionFunc: '(NP, VW, RK, M) => M > 30 ? 1 : 0' },
    { algorithm: 'RS', exclusionFunc: '() => alert(1)' },
  ],
}
/**
 * The material cost is left out, so a test that needs it must type it or add it to the answer.
 */
const figures = { ageInMonths: 24, totalGross: 3000, salePrice: 15_000, originalPrice: 30_000, labourCost: 1500 }

const field = (id: string) => document.getElementById(id) as HTMLInputElement
const valuesOf = (...ids: string[]) => ids.map((id) => field(id).value)
/**
 * A hidden panel counts as no message, even if its old text is still in it.
 */
const status = () => document.querySelector('#summaryValidation:not([hidden])')?.textContent ?? ''
const click = (name: string) => page.getByRole('button', { name, exact: true }).click()
function slide(id: string, value: number): void {
  field(id).valueAsNumber = value
  field(id).dispatchEvent(new Event('input'))
}

/**
 * Constants and saved values are JSON texts inside the answer; "null" means that nothing has been
 * saved yet. What a test passes in `answer` goes over the usual figures.
 */
async function open(answer: Partial<ConstantsAnswer> = {}, save: (fields: Fields) => unknown = () => ({})) {
  const requests = answeringPage(
    (fields) =>
      fields.mode === 'getDepreciationConstants'
        ? { jsonFaktors: JSON.stringify(constants), depreciationValues: 'null', ...figures, ...answer }
        : save(fields),
    { decimalSeparator: ',', thousandsSeparator: '.' },
  )
  Object.assign(widget, { oMFM: {}, oBVSK: {}, oHW: {}, oRS: {}, jsonResult: null, renderDepreciationChapter: null })
  await widget.showDepreciationCalculationDialog()
  return requests
}

test('a depreciation is worked out and saved, and a failed save loses nothing', async () => {
  // The first save fails and the next one gets `reply`.
  const reply = { selectedAlgorithm: 'HW', result: 894.6 }
  const requests = await open({}, vi.fn().mockImplementationOnce(outOfOrder).mockReturnValue(reply))
  const redraw = (widget.renderDepreciationChapter = vi.fn())
  expect(valuesOf('MFM_NPFAKTOR', 'MFM_su', 'BVSK_klasse', 'result')).toEqual(['30.000,00', '0,20', '0,0', ''])
  await click('OK')
  expect(status()).toContain('Please give a number')
  await click('HW method')
  await click('Calculate')
  // Only the material cost is missing, so it is the only field marked.
  expect([...document.querySelectorAll('.error')].map(({ id }) => id)).toEqual(['HW_MKFAKTOR'])
  await userEvent.fill(field('HW_MKFAKTOR'), '1000')
  await click('Calculate')
  expect([...valuesOf('HW_MKFAKTOR', 'result', 'selectedAlgorithm'), status()]).toEqual([
    '1.000,00',
    '709,20',
    'HW',
    '',
  ])

  await userEvent.fill(field('HW_NPFAKTOR'), '0')
  await click('Calculate')
  expect(status()).toContain('price when new must not be 0')
  // OK must not save what can't be worked out: the count stays at 1, the request for the
  // constants.
  await click('OK')
  expect([status(), requests.length]).toEqual([expect.stringContaining('price when new must not be 0'), 1])
  await userEvent.fill(field('HW_NPFAKTOR'), '28000')
  await userEvent.fill(field('HW_RKFAKTOR'), '6000')
  // The amounts have changed since the last calculation. The first OK therefore only works out the
  // new result and tells so; saving takes another one.
  await click('OK')
  expect([status(), field('result').value]).toEqual([expect.stringContaining('worked out from them'), '894,60'])
  await click('OK')
  // After the failure the dialog is still open and leaving the page would ask first, so the next
  // OK can send the same values again.
  await expect.poll(status).toContain('Out of order. (500)')
  expect(asksBeforeUnload()).toBe(true)
  await click('OK')
  await expect.poll(status).toContain('has been saved')
  expect(document.querySelector('dialog')).toBeNull()
  expect(asksBeforeUnload()).toBe(false)
  expect(requests).toHaveLength(3)
  // The price typed for HW goes out for RS too, since the methods share it. The field for `vbw`
  // was never filled, which gives "NaN".
  expect(requests[2]).toMatchObject({
    np: '28000',
    rs_np: '28000',
    hw_mk: '1000',
    vbw: 'NaN',
    su: '0.2',
    fm: '1.0',
    mwert: '1',
  })
  expect(requests[2]).toMatchObject({ ak: '24', hw_m: '24', rs_m: '24', selectedAlgorithm: 'HW', result: '894.6' })
  // The chapter is drawn once, after the save that worked, not after the failed one.
  expect([widget.jsonResult, widget.oHW.hw_mk, redraw.mock.calls.length]).toEqual([reply, 1000, 1])
})

// The slider ends at 120, but the field beside it keeps 130, and that is the age to reckon with.
// An empty saved `suFaktor` falls back to 0,20.
test('a saved depreciation opens with its method, and an age beyond the slider counts', async () => {
  const saved = { vbwFaktor: 20_000, pwertFaktor: 2.5, mwertFaktor: 0.5, akFaktor: 130, suFaktor: '' }
  const amounts = { npFaktor: 30_000, vwFaktor: 10_000, rkFaktor: 5000 }
  await open({
    depreciationValues: JSON.stringify({ ...saved, ...amounts, selectedAlgorithm: 'BVSK', result: 1234.5 }),
  })
  // The bar at the end gives an empty last entry: the saved repair costs don't appear in the field
  // of HW.
  expect(valuesOf('result', 'selectedAlgorithm', 'monthAgeRS', 'sliderRS', 'MFM_su', 'HW_RKFAKTOR')).toEqual(
    '1.234,50|BVSK|130|120|0,20|'.split('|'),
  )
  expect(field('BVSK_MWERT').querySelector(':checked')!.textContent).toBe('0,50')
  expect(field('BVSK_PWERT_DESC').textContent).toBe('Body panels straightened')
  await click('Calculate')
  expect(field('result').value).toBe('600,00')
  // There is no correlation for 130 months, so the old result is cleared too. At 24 months there
  // is one, and moving the slider of RS sets the age for the other methods as well.
  widget.getDepreciationResult('MFM')
  expect([field('result').value, status()]).toEqual(['', expect.stringContaining('no result')])
  slide('sliderRS', 24)
  slide('sliderMFMSU', 0.4)
  widget.getDepreciationResult('MFM')
  expect(valuesOf('result', 'slider', 'monthAgeHW')).toEqual(['700,00', '24', '24'])
})

test('an amount is shared only when it is edited, and a text that is no number stays and is refused', async () => {
  await open({ evaluationResultGross: 10_000 })
  // Entering the field takes out the thousands separator. Leaving it unchanged puts it back, and
  // HW keeps its own 15.000,00.
  await userEvent.click(field('MFM_VWFAKTOR'))
  expect(field('MFM_VWFAKTOR').value).toBe('9000,00')
  await userEvent.fill(field('MFM_RKFAKTOR'), '12x')
  // "12x" reaches the field of RS just as typed, so that the user can correct it; no result comes
  // of it.
  await click('Calculate')
  expect(valuesOf('MFM_VWFAKTOR', 'HW_VWFAKTOR', 'RS_RKFAKTOR', 'result')).toEqual(['9.000,00', '15.000,00', '12x', ''])
  await userEvent.fill(field('MFM_RKFAKTOR'), '-3000')
  await click('Calculate')
  expect([field('result').value, status()]).toEqual(['', expect.stringContaining('no negative amount')])
  await click('Cancel')
  await expect.poll(() => document.querySelector('dialog')).toBeNull()
  expect(status()).toBe('')
})

test('an unknown age is asked for; an exclusion and a rule that can’t be read are told, and keep the result', async () => {
  await open({ ageInMonths: null, materialCost: 1000 })
  const outcomeOf = (method: 'HW' | 'RS') => {
    widget.getDepreciationResult(method)
    return [field('result').value, field('result').classList.contains('depreciationExcluded'), status()]
  }
  expect(outcomeOf('RS')).toEqual(['', false, expect.stringContaining('Please give a number')])
  // 36 months are above the 30 of the rule. HW still gives its result, but marked as excluded; RS
  // gives one without the mark and says that its rule could not be checked.
  slide('sliderHW', 36)
  expect(outcomeOf('HW')).toEqual(['628,20', true, expect.stringContaining('vehicles of this age')])
  expect(outcomeOf('RS')).toEqual(['540,00', false, expect.stringContaining('could not be checked')])
})

test('without constants no dialog opens; inside the claims product they are asked for the claim', async () => {
  const requests = await open({ jsonFaktors: '""' })
  expect([document.querySelector('dialog'), status()]).toEqual([null, expect.stringContaining('no constants')])
  // The claim must be in place before the dialog is opened again, since the second request carries
  // its id, as the text "7", and goes to another component.
  vi.stubGlobal('module', { getViewInstance: async () => ({ data: { claim: { id: 7 } } }) })
  zavInstance.serverBasePath = '/zelkora/'
  await widget.showDepreciationCalculationDialog()
  expect(requests[1]).toMatchObject({ componentName: 'zelkora.depreciationRemoteHelper', claimId: '7' })
})
