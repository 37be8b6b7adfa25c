/*
 * Tests the dialogs and commands of the result page in a real browser, from the click or call to
 * the fields that are posted. showResult draws a page from the given data and answers its requests
 * through a callback; the list it returns collects the posted fields in order, and the tests read
 * it by index. Most checks therefore come in pairs: what was sent, and what the user sees. Later
 * steps often build on the state that earlier ones left in the dialog.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { asksBeforeUnload } from '../../../testing/unloading.ts'
import type { EvalStart } from '../../editEvalRelevantData/records.ts'
import { resultPage } from './page.ts'
import { dataWith, find, showResult } from './testing/resultPage.ts'

const input = (id: string) => find<HTMLInputElement>(`#${id}`)
const notice = () => find('#summaryValidation')?.textContent
/**
 * Cut by slice to get none, one or three containers.
 */
const lines = ['A', 'B', 'C'].map((key) => ({ key, value: `Line ${key}` }))

/**
 * Opens the valuation dialog with `start` as its stored data. The start request is requests[0], so
 * the first save is requests[1]. `answers` are used up in order by requests that are neither the
 * start nor a recalculation; once they run out, the answer is undefined, which counts as success.
 */
async function openValuation(start: EvalStart, ...answers: unknown[]) {
  const requests = showResult({}, ({ action }) => {
    if (action === 'startEditEvalRelevantData') return { dateMask1: 'dd.MM.yyyy', ...start }
    return action === 'recalculate' ? { updData: dataWith({}) } : answers.shift()
  })
  await resultPage().openEditEvalRelevantData()
  return requests
}

/**
 * Calls the handler directly and not through the button, so that a test can await it or see it
 * reject.
 */
const save = () => resultPage().editEvalRelevantData!.handleOk()

// Closes a dialog that a test left open, so that its fields are not found by the next one.
afterEach(() => find('#dlgBtnCancel')?.click())

test.each([
  [0, 'B', false, undefined],
  [1, 'B', false, 'A'],
  [3, 'B', true, 'B'],
  [3, 'Z', true, undefined],
])(
  'of %i containers with %s stored, the choice is shown: %s, and %s is sent',
  async (count, cafhCont, isShown, sent) => {
    const requests = await openValuation({ containers: lines.slice(0, count), cafhCont })
    // The row for "not evaluable" shows only when there is no container at all.
    expect([input('container').checkVisibility(), find('#trNotEvaluable').hidden]).toEqual([isShown, count > 0])
    expect(find('#dlgBtnToVehicleSelection')).toBeNull()
    await save()
    // A single container is sent without being shown, even though B was stored and A is the one on
    // offer. Of three, an unknown stored Z selects nothing.
    expect([requests[1]!.container, requests[1]!.txtMileage]).toEqual([sent, ''])
  },
)

test.each([
  ['txtMileage', '999.999', '999999'],
  ['txtMileage', '1000000', '1000000'],
  ['txtMileage', '48 200', '48200'],
  ['txtMileage', '12,7', undefined],
  ['txtMileage', '1.000.000', '1000000'],
  ['txtMileage', '-1', undefined],
  ['dpRegDate', '29.02.2024', '29.02.2024'],
  ['dpRegDate', '31.02.2024', undefined],
  ['dpRegDate', '01.01.2999', undefined],
])('%s typed as %s is sent as %s', async (id, typed, sent) => {
  const requests = await openValuation({})
  input(id).value = typed
  await save()
  // Refused input never gets posted, so requests[1] is missing and the field itself carries the
  // error: 31.02.2024 gives undefined and dpRegDate. Accepted input gives the sent text and no
  // error.
  expect([requests[1]?.[id], find('#editEvalRelevantData .error')?.id]).toEqual([sent, sent ? undefined : id])
})

test('refused valuation data stay in their dialog; saved ones are calculated and judged', async () => {
  // The one queued answer refuses the first save; the second save finds the queue empty and
  // succeeds.
  const requests = await openValuation({ mileage: 500, initialRegistrationDate: '14.03.2022' }, { error: 'Locked' })
  const showEvalResult = vi.spyOn(resultPage(), 'showEvalResult')
  await expect(save()).rejects.toThrow()
  // Two requests, the start and the refused save: nothing was recalculated.
  expect([notice(), input('txtMileage').value, requests.length]).toEqual([expect.stringContaining('Locked'), '500', 2])
  input('txtMileage').value = '600'
  input('dlgBtnOk').click()
  await expect.poll(() => showEvalResult).toHaveBeenCalled()
  expect([find('#editEvalRelevantData'), requests[2]!.dpRegDate]).toEqual([null, '14.03.2022'])
  // The two saves, before and after the mileage was changed from 500 to 600. Once changed,
  // txtMileage is no longer listed as untouched.
  const untouched = requests.slice(1, 3).map((fields) => JSON.parse(fields.untouched!) as string[])
  expect(untouched).toEqual([
    ['dpRegDate', 'txtMileage', 'container'],
    ['dpRegDate', 'container'],
  ])
})

test('the way to the vehicle selection posts nothing, and asks before something typed is lost', async () => {
  await openValuation({ can2VehicleSelection: true })
  // Stubbed so that the test page is not left.
  const menuClick = vi.spyOn(resultPage(), 'menuClick').mockReturnValue()
  expect(asksBeforeUnload()).toBe(false)
  // Filled like a user would, since the dialog has to notice the typing before it asks.
  await userEvent.fill(input('txtMileage'), '5000')
  input('dlgBtnToVehicleSelection').click()
  expect(menuClick).toHaveBeenCalledWith({ link: 'model', target: 'modelPage', post: false })
  expect([asksBeforeUnload(), input('txtMileage').value]).toEqual([true, '5000'])
})

test('the print button leaves the valuation out', async () => {
  const requests = showResult({ summary: { hasPrintResult: true } }, () => ({ error: 'No printer' }))
  input('btnPrint').click()
  resultPage().doPrint(true)
  await expect.poll(notice).toBeTruthy()
  // Looks for the value in any field, so the test does not depend on the field's name. The button
  // comes first with false, the direct call second with true.
  expect(requests.map((fields) => Object.values(fields).find((value) => value.includes('withEval')))).toEqual([
    '{"withEval":"false"}',
    '{"withEval":"true"}',
  ])
})

test('who prints or sends before his ticks are calculated is asked whether the amounts from before may count', async () => {
  const sparePart = { hasSparePart: true, sparePartData: [{ id: 'first', cakpBenn: 'Clip' }] }
  const requests = showResult({ sparePart, summary: { hasPrintResult: true } }, () => ({ error: 'No printer' }))
  find('#first').click()
  // The order counts: after cancel the tick is still waiting, so the second print asks again. The
  // request count is a running total, 0 and then 1.
  for (const [answer, sent] of [
    ['cancel', 0],
    ['ok', 1],
  ] as const) {
    input('btnPrint').click()
    await expect.poll(() => document.querySelector(`dialog .btn_${answer}`)).not.toBeNull()
    find(`dialog .btn_${answer}`).click()
    // The next round must not find the button of the old dialog.
    await expect.poll(() => document.querySelector('dialog')).toBeNull()
    await expect.poll(() => requests.length).toBe(sent)
  }
})

test('the support gets a form without copies; users with their own mail program get a draft', async () => {
  const data = { summary: {}, supportMail: 'help@example.org', showEmailClient: false, isReadonly: true }
  // The failing draft leaves a notice that the test can wait for.
  const requests = showResult(data, ({ action }) =>
    action === 'createEmailDraft' ? { error: 'No draft' } : { dossierName: 'D-1' },
  )
  expect([input('btnEval').disabled, input('btnDepreciationCalculation').disabled]).toEqual([true, true])
  input('btnSendEmail').click()
  // The second half of a double tap.
  input('btnSendEmail').dispatchEvent(new MouseEvent('click', { detail: 2, bubbles: true }))
  // The long timeout leaves room for the mail module, which is loaded on first use.
  await expect.poll(notice, { timeout: 20_000 }).toContain('No draft')
  // The first request brought the dossier's name, which is the subject here. A second tap that
  // counted could have put another request in this place.
  expect(requests[1]).toEqual({
    componentName: 'vehicleRepair.calculationResultRemoteHelper',
    action: 'createEmailDraft',
    emailsupport: 'false',
    txtSubject: 'D-1',
    cid: '7',
  })
  input('btnSupportEmail').click()
  await expect.poll(() => input('txtEmail')?.value, { timeout: 20_000 }).toBe('help@example.org')
  expect(input('fromCCAddress')).toBeNull()
})
