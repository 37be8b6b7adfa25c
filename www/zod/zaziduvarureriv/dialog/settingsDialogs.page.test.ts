/** The toolbar's settings and the facts of the valuation. */
import { beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { provide } from '../../modules.ts'
import { answeringPage, outOfOrder } from '../../testing/answeringPage.ts'
import { calculationController } from '../controller/calculationController.ts'
import { mobileController } from '../controller/mobileController.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { localizationData } from '../model/localizationData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { standIn } from '../testing/positions.ts'
import { editToolbarDialog } from './editToolbarDialog.ts'
import { evalDataDialog } from './evalDataDialog.ts'

/**
 * The type is a convenience: buttons and selects are fetched this way too, and the result is null
 * when the element isn't there, which some tests check.
 */
const input = (id: string) => document.getElementById(id) as HTMLInputElement
const spies = () => standIn('zod.controller.mainEventController', 'updateResult', 'updateCalcResultRecalculating')
let coordinator: ReturnType<typeof spies>

// The date format is fixed because a test compares a written date.
beforeEach(async () => {
  await openPageForDialogs()
  layoutData.resetToDefaults()
  localizationData.dateFormat = 'dd.mm.yy'
  coordinator = spies()
  standIn('zod.presenter.viewToolbar', 'showButtons', 'resize')
})

/**
 * Opens the toolbar settings as the app shows them. saveSettings hangs until the test resolves the
 * returned "written", so a test can look at the time before and after the writing. calcPreview
 * starts switched on, so one click switches it off.
 */
function openInApp(country = 'at') {
  const written = Promise.withResolvers<void>()
  const phone = { saveSettings: vi.fn(() => written.promise), changeLanguage: vi.fn(async () => {}) }
  provide('zod.controller.mobileController', phone)
  browserData.mobileMode = true
  Object.assign(mobileController.locale, { language: 'de', country })
  zavInstance.languageMenu = { en_GB: 'English', de_DE: 'Deutsch' }
  layoutData.toolbar = { calcPreview: true }
  editToolbarDialog.showEditToolbarDialog()
  return { ...phone, written }
}

test('another language waits until the settings are written', async () => {
  const { saveSettings, changeLanguage, written } = openInApp()
  input('zidAdCheck_calcPreview').click()
  input('zidAdLanguage').value = 'en_GB'
  input('btnCheckListOK').click()
  expect(saveSettings).toHaveBeenCalledWith(expect.objectContaining({ calcPreview: false }))
  // The settings are still being written at this point, so a call here would come too early.
  expect(changeLanguage).not.toHaveBeenCalled()
  written.resolve()
  await vi.waitFor(() => expect(changeLanguage).toHaveBeenCalledWith('en_GB'))
})

test.each([false, true])('the language stays when it is left alone (Swiss variant: %s)', async (isSwiss) => {
  layoutData.customForCH = isSwiss
  const { changeLanguage, written } = openInApp()
  // The Swiss variant has no language field at all, hence undefined instead of a value.
  expect(input('zidAdLanguage')?.value).toBe(isSwiss ? undefined : 'de_DE')
  expect(input('zidAdCheck_rims')).toBeNull()
  input('btnCheckListOK').click()
  written.resolve()
  // Code that waits for the same promise gets its turn before the test checks that nothing was
  // called.
  await written.promise
  expect(changeLanguage).not.toHaveBeenCalled()
})

// valuation has no box here, so it stays in layoutData but is not sent. comments has a box that is
// off, and goes out as false rather than being left out.
test('on the web the boxes that are shown are sent, and other switches stay', async () => {
  const requests = answeringPage(() => ({}))
  layoutData.toolbar = { valuation: true }
  editToolbarDialog.showEditToolbarDialog()
  input('zidAdCheck_rims').click()
  input('btnCheckListOK').click()
  expect(layoutData.toolbar).toMatchObject({ valuation: true, rims: true })
  await expect.poll(() => requests.length).toBe(1)
  // The toolbar travels as JSON text within the request.
  const sent: unknown = JSON.parse(requests[0]!.toolbar!)
  expect(sent).toMatchObject({ rims: true, comments: false })
  expect(sent).not.toHaveProperty('valuation')
})

/**
 * Months count from 0, so this is 1 March 2020. The time is noon, while a later test expects
 * midnight in the request: the hour is lost on the way through the date field.
 */
const known = { evalRegDate: new Date(2020, 2, 1, 12).getTime(), evalMileage: 5, evalContainers: [['A', 'Basic']] }
const errors = () => [...document.querySelectorAll('.zidAdValidationErrorDlg li')].map((line) => line.textContent)

/**
 * Sets the known facts anew for each entry, so that the mileage is the one thing that differs
 * between calls.
 */
function enterMileage(mileage: string): void {
  Object.assign(vehicleDependentData, known)
  evalDataDialog.showEvalDataDialog()
  input('evalMileage').value = mileage
  input('evalDataOK').click()
}

test('without a registration the calendar opens at the construction month', async () => {
  vehicleDependentData.constTime = 4711
  evalDataDialog.showEvalDataDialog()
  expect(input('evalFirstPermission').value).toBe('01.03.2009')
  // The calendar appears later than the dialog, so the test waits for it.
  await expect.poll(() => document.querySelector('.ui-datepicker'), { timeout: 15_000 }).not.toBeNull()
})

test('all that is missing is told at once', () => {
  // Without a construction time there is no date to suggest, so the registration is among the gaps
  // as well.
  vehicleDependentData.constTime = 0
  evalDataDialog.showEvalDataDialog()
  input('evalDataOK').click()
  // The name of the field stands before the colon; the wording after it is left open.
  expect(errors().map((line) => line.split(':')[0])).toEqual(['First registration', 'Mileage', 'Equipment line'])
})

test('a mileage that is no whole number keeps the dialog open', async () => {
  Object.assign(vehicleDependentData, known)
  evalDataDialog.showEvalDataDialog()
  // The field already holds 5, so the typed characters make it a fraction. saveChanges is called
  // directly to see its result.
  await userEvent.type(input('evalMileage'), ',5')
  expect(evalDataDialog.saveChanges()).toBe(false)
  expect(errors()).toEqual([expect.stringContaining('whole number')])
})

test('a mileage can be high, but not negative', async () => {
  const requests = answeringPage(() => ({ vehicleDependentData: {}, calculationResultData: {} }))
  enterMileage('-80000')
  expect(errors()).toEqual([expect.stringMatching(/^Mileage: .*negative/)])
  enterMileage('1.250.000')
  // The dots separate thousands and are dropped. The comparison covers the whole list of requests,
  // which also proves that the negative entry was never sent.
  await expect.poll(() => requests.map(({ mileage }) => mileage)).toEqual(['1250000'])
})

test('a calculation that can only be viewed sends nothing', () => {
  configurationData.readOnly = true
  enterMileage('7')
  // The dialog has closed although nothing was saved.
  expect(input('evalMileage')).toBeNull()
  expect(coordinator.updateCalcResultRecalculating).not.toHaveBeenCalled()
})

test('updates take turns, the last one counts, and a failure ends the busy state', async () => {
  const first = Promise.withResolvers<Response>()
  const answer = { vehicleDependentData: { evalMileage: 3 }, calculationResultData: { evalWarnLevel: 2 } }
  // The first request hangs until the test answers it, so the entries 2 and 3 arrive while it is
  // under way.
  const requests = answeringPage(({ mileage }) => (mileage === '1' ? first.promise : answer))
  for (const mileage of ['1', '2', '3']) enterMileage(mileage)
  await expect.poll(() => requests.length).toBe(1)
  // The first request fails, and the waiting update must go out all the same.
  first.resolve(outOfOrder())
  await expect.poll(() => vehicleDependentData.evalMileage, { timeout: 15_000 }).toBe(3)
  // 2 was overtaken by 3 before its turn came, so it is never sent.
  expect(requests.map(({ mileage }) => mileage)).toEqual(['1', '3'])
  expect(requests[1]).toMatchObject({ firstPermission: String(new Date(2020, 2, 1).getTime()), container: 'A' })
  expect(calculationResultData.evalWarnLevel).toBe(2)
  // One call for each of the two requests, the failed one included.
  expect(coordinator.updateResult).toHaveBeenCalledTimes(2)
  expect(calculationController.activeBackendCall).toBe(false)
})

test('facts that the server did not take are there for another try', async () => {
  const answer = { vehicleDependentData: { evalMileage: 8 }, calculationResultData: {} }
  // The request is already in the list when its answer is made: the first sees a length of 1 and
  // fails, the second sees 2 and succeeds.
  const requests = answeringPage(() => (requests.length > 1 ? answer : outOfOrder()))
  enterMileage('7')
  // The call marks the end of the failed attempt; reopening earlier would prove nothing.
  await vi.waitFor(() => expect(coordinator.updateResult).toHaveBeenCalledOnce())
  const reopen = () => {
    evalDataDialog.showEvalDataDialog()
    return input('evalMileage').value
  }
  // The typed 7 has survived the failure and can be sent again with OK.
  expect(reopen()).toBe('7')
  input('evalDataOK').click()
  await expect.poll(() => vehicleDependentData.evalMileage).toBe(8)
  // Now the server's 8 is shown instead of the typed 7. Each poll opens the dialog again, as the
  // field is filled on opening.
  await expect.poll(reopen).toBe('8')
})
