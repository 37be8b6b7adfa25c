/*
 * Runs the controller and the requirements service against a simulated server, without the
 * dialog's screen. openDialog prepares a case record, asks the server what is missing and creates
 * the controller; each test then calls build itself, changes the valuation, and looks at the
 * enabled buttons, the result given to close and the validator left on the valuation. Failures are
 * brought about through control.disturb, to show that the dialog stays usable after them.
 */
import { expect, test, vi } from 'vitest'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { openValuation } from '../testing/openValuation.ts'
import type { ValuationIssue } from '../types.ts'
import { ValuationValidator } from '../valuationValidator.ts'
import { CaseRequirementsModalController } from './caseRequirementsModalController.ts'

const own = (field: string, message?: string): ValuationIssue => ({ location: 'VALUATION', field, message })

/** The dialog without its screen, not built yet. It shows what the server demands, unless a list is given. */
async function openDialog(prepare?: (record: CaseRecord) => unknown, list?: ValuationIssue[], mandatory = true) {
  const app = await openValuation(prepare)
  const { services, valuation, caseId } = app
  // Asked even when a list is given, so that the count of requests below starts from the same
  // point in each test.
  const { additional_data } = await services.requirementsService.getMissingCaseRequirements(caseId, 'VALUATION')
  const missingRequirements = list ?? additional_data!
  const parameters = {
    caseValuation: valuation,
    missingRequirements,
    target: 'VALUATION',
    mandatory,
    title: '',
    text: '',
  }
  const close = vi.fn()
  // The controller sets up a watcher and a scope cleanup, so it is created inside the app's run.
  const dialog = app.run(() => CaseRequirementsModalController(services, parameters, close))
  // Leaves out the request that openDialog itself has made.
  const asked = () => app.control.received('caseValuationValidationResource').length - 1
  return { ...app, dialog, close, asked }
}

test('the service asks for known targets only, filters, and turns a cancel into a rejection', async () => {
  const { services, caseId, control, valuation, dialogs } = await openValuation()
  const service = services.requirementsService
  // An unknown target is refused before a request goes out, which the next line confirms.
  await expect(service.getMissingCaseRequirements(caseId, 'CONDITION_CERT')).rejects.toContain('Missing params')
  expect(control.received('caseValuationValidationResource')).toEqual([])
  const shown = [own('vehicle_deregistration'), { location: 'ELSEWHERE' }]
  // The own field outside the shown set is dropped, whereas another area passes whatever its name.
  expect(service.filterShownRequirements([own('vehicle_identification'), ...shown])).toEqual(shown)

  const show = () => service.showMissingCaseRequirementsModal(valuation, shown, 'VALUATION', true)
  // Showing settles only when the dialog is answered, so both have to run side by side.
  expect((await Promise.all([show(), dialogs.answer(true)]))[0]).toBe(true)
  await Promise.all([expect(show()).rejects.toBe('USER_CANCEL'), dialogs.answer()])
})

test('sections stand in their own order, an area once, and what is unknown nowhere', async () => {
  const list = [
    { location: 'AXLE' },
    own('mileage'),
    own('vehicle_deregistration'),
    { location: 'AXLE' },
    own('valuation_date'),
  ]
  const { dialog } = await openDialog(undefined, list)
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Before the first build nothing has been checked, and that must not count as nothing missing.
  expect(dialog.continueEnabled()).toBe(false)
  await dialog.build()
  // The orders 0, 2 and 7 decide, not the list; the second AXLE is dropped, and the deregistration
  // has no section.
  expect(dialog.requirementsTemplates.map(({ template }) => template)).toEqual([
    'valuation_date',
    'mileage',
    'tire_data',
  ])
  expect(dialog.continueEnabled()).toBe(true)
})

test.each([true, false])(
  'the claim date is stored, and Continue asks again when mandatory is %s',
  async (mandatory) => {
    const { dialog, close, asked, stored, valuation } = await openDialog(
      (record) => delete record.valuation.date,
      undefined,
      mandatory,
    )
    await dialog.build()
    expect(dialog.continueEnabled()).toBe(false)
    dialog.apis.datePickerPopupApi.setClaimDate()
    // Setting the claim date gives no promise to wait for, so the stored record is watched
    // instead.
    await vi.waitUntil(() => stored().valuation.date, { timeout: 15_000 })
    // Without a zone, T12:00 is read as local noon. A bare date would mean midnight UTC, which is
    // the previous day in zones west of it.
    expect(new Date(`${stored().valuation.date}T12:00`).toDateString()).toBe(
      new Date(stored().admin_data.claim_date!).toDateString(),
    )
    await dialog.continue()
    // Closes with false, as nothing was converted; the server is asked once more if mandatory,
    // else not at all.
    expect([close.mock.calls, asked()]).toEqual([[[false]], Number(mandatory)])
    // Also after the rebuild that the renewed answer has begun.
    await dialog.build()
    // A build that ends after the closing must not install its validator again.
    expect(valuation.getValidator()).toBe(false)
  },
)

test('a first registration out of range holds Continue back until the server takes another', async () => {
  const { dialog, close, valuation } = await openDialog(({ vehicle_data }) => {
    vehicle_data.vehicle_first_registration = '2099-01-01'
  })
  const register = (date: string | null) => valuation.storeProperties({ 'vehicle.first_registration': date })
  await dialog.build()
  // The way to a manual valuation is shut too, since the date and not the unit is what fails.
  expect([dialog.continueEnabled(), dialog.convertToManualAndContinueEnabled()]).toEqual([false, false])
  await register('1999-01-01')
  await dialog.continue()
  // The new date lifts the refusal of 2099, but Continue asks the server, which refuses 1999 as
  // well.
  expect([close.mock.calls, dialog.firstRegistrationDateInvalid()]).toEqual([[], true])
  // An emptied date keeps the refusal; only the one after it, being neither empty nor 1999, lifts
  // it.
  await register(null)
  await register('2022-01-01')
  await dialog.continue()
  expect(close).toHaveBeenCalledWith(false)
})

test('miles can be valued manually once nothing else is missing, also when the first try breaks off', async () => {
  const { dialog, close, valuation, control, stored } = await openDialog(({ vehicle_data }) => {
    // Leaves two things missing, the unit and the number of owners, so that converting alone is
    // not enough.
    Object.assign(vehicle_data, { vehicle_mileage_read_unit_code: 'mi', vehicle_count_previous_owner: null })
    delete vehicle_data.vehicle_count_owner
  })
  // Takes the place of the unit control, which would set this function on the screen.
  dialog.apis.mileageUnitApi.getMileageUnit = () => ({ code: 'mi', value: 'miles' })
  await dialog.build()
  expect(dialog).toMatchObject({ externalMileageSource: true, selectedMileageSource: { code: 'read' } })
  expect([dialog.requiresManualValuation(), dialog.convertToManualAndContinueEnabled()]).toEqual([true, false])
  // Zero counts as a number of owners that is filled in.
  await valuation.storeProperty('vehicle.count_owner', 0)
  expect([dialog.continueEnabled(), dialog.convertToManualAndContinueEnabled()]).toEqual([false, true])

  // Hits the request that follows the conversion: the valuation is already stored as manual, but
  // the dialog stays open.
  control.disturb('caseValuationValidationResource', { kind: 'fail', status: 500 })
  await expect(dialog.convertToManualAndContinue()).rejects.toBeDefined()
  expect([close.mock.calls, stored().valuation.service]).toEqual([[], 'ZAV_MANUAL'])
  await dialog.continue()
  // A plain Continue still reports true, because the conversion of the first try is remembered.
  expect(close).toHaveBeenCalledWith(true)
})

test.each(['before', 'after'])('a validator that the page sets %s the build outlasts the dialog', async (moment) => {
  const { dialog, valuation, close } = await openDialog(undefined, [own('mileage')])
  const pages = new ValuationValidator(valuation)
  const building = dialog.build()
  if (moment === 'after') await building
  valuation.setValidator(pages)
  await building
  // Set before the build ends, the page's validator is replaced and remembered; set afterwards, it
  // replaces the dialog's own and stays.
  expect(valuation.getValidator() === pages).toBe(moment === 'after')
  dialog.cancel()
  expect(valuation.getValidator()).toBe(pages)
  expect(close).toHaveBeenCalledWith('USER_CANCEL')
})

test('lists that could not be read are read again; the way to the tyres ends the dialog only when it arrives', async () => {
  const { dialog, control, close, services, valuation } = await openDialog(undefined, [
    own('mileage'),
    { location: 'AXLE' },
  ])
  vi.spyOn(console, 'error').mockImplementation(() => {})
  control.disturb('multisettings', { kind: 'fail', status: 500 })
  await dialog.build()
  expect([dialog.hasBuildFailed, dialog.continueEnabled()]).toEqual([true, false])
  // Called without a list, build repeats the one that failed.
  await dialog.build()
  expect([dialog.hasBuildFailed, dialog.continueEnabled()]).toEqual([false, true])

  control.disturb('case', { kind: 'fail', status: 500 })
  // The failed navigation does not reject here; the dialog merely stays open.
  await dialog.redirectToTires()
  expect(close).not.toHaveBeenCalled()
  await dialog.redirectToTires()
  expect(services.navigation.router.currentRoute.value.query).toHaveProperty('vehicle-tires')
  expect([close.mock.calls, valuation.getValidator()]).toEqual([[['USER_CANCEL']], false])
})
