/*
 * Checks the identification panel against an opened sample case: unlocking, editing descriptions,
 * notices about other cases, switching vehicles and the fallback to entry by hand. Each test opens
 * its own case and compares what is stored or shown afterwards.
 */
import { expect, test, vi } from 'vitest'
import { march2022, openIdentification, settled } from '../testing/openIdentification.ts'
import { startIdentification } from './identificationPanel.ts'
import { limitedVin } from './vinRule.ts'

test('unlocking asks first, keeps what a person has entered, and a calculated case can be identified anew', async () => {
  const { main, panel, dialogs, stored, choose } = await openIdentification({
    sample: 1,
    vehicle: { vehicle_power: 125 },
  })
  // The panel waits for the dialog and the dialog for an answer, so both must run side by side;
  // awaiting the first alone would never end.
  await Promise.all([panel.unlockMain(), dialogs.answer('USER_CANCEL')])
  expect(stored().vehicle_locked).toBe(true)

  await Promise.all([panel.unlockMain(), dialogs.answer('USER_OK')])
  expect(stored()).toMatchObject({ vehicle_locked: false, vehicle_vin: 'WNVAL15C4N2041214', vehicle_power: 125 })
  // What came from the identification is gone, whereas the VIN and the power of 125 entered by
  // hand have survived the unlocking.
  expect([stored().vehicle_fuel_code, stored().vehicle_equipment?.serial]).toEqual([undefined, undefined])

  await choose({ type: 1, manufacturer: 130 })
  await dialogs.answer(march2022)
  await settled(main)
  expect(stored()).toMatchObject({ vehicle_locked: true, vehicle_fuel_code: 'ELECTRIC' })
  expect(stored().vehicle_axle?.mounted[0]?.tread_depth_left_outer).toBe(5)
})

test('a changed description keeps its code and the catalogue’s text', async () => {
  const { panel, dialogs, stored, shown } = await openIdentification({ sample: 1 })
  await Promise.all([panel.openEditVehicleIdentificationFieldsModal(), dialogs.answer({ vehicle_body: 'Five-door' })])
  // Only the text is replaced: the code 2001 and the catalogue's wording stay beside it.
  expect(shown().vehicle_body).toBe('Five-door')
  expect(stored()).toMatchObject({ vehicle_body_code: 2001, vehicle_body_zav: 'Hatchback, 5 doors' })
})

test('the plate of another case is pointed out', async () => {
  const { page, panel } = await openIdentification()
  await page.save('vehicle_plate_number', 'HH-KW 214')
  await vi.waitUntil(() => panel.showPlateNumberNotification, { timeout: 15_000 })
  expect(panel.showVinNotification).toBe(false)
})

test('the sheet switches between the vehicles of a case', async () => {
  const { page, panel, main, services } = await openIdentification({ sample: 1 })
  page.case2.getSubVehicles().push({ id: 'other', main_vehicle: false })
  const setup = vi.spyOn(services.luvanActionSheet, 'setup').mockReturnValue()
  panel.showVehicleActionSheet()
  const [buttons] = setup.mock.lastCall!
  // The selected vehicle has the check mark. The added one is the last vehicle and so carries the
  // separator, followed by the entry for unlocking.
  expect(buttons.map(({ icon, className }) => [Boolean(icon), className])).toEqual([
    [true, undefined],
    [false, 'qv-separator'],
    [false, undefined],
  ])
  buttons[1]!.callback!()
  await settled(main)
  expect(page.case2.getSelectedVehicleId()).toBe('other')
})

test.each([
  ['an open vehicle', {}, true],
  ['a case that a colleague holds', { isHeld: true }, undefined],
  ['an identified vehicle', { sample: 1 }, undefined],
])('without identification services, %s', async (_, visit, isManual) => {
  const { page, run, services, stored } = await openIdentification(visit)
  // An empty answer means no method at all, so only the open vehicle that may be edited is
  // switched to entry by hand.
  vi.spyOn(services.userService, 'getUserServices').mockReturnValue({})
  await run(() => startIdentification(page))
  expect(stored().vehicle_manual).toBe(isManual)
})

test('a VIN is cut to 17 signs, not counting blanks', () => {
  // Without its blank the first VIN has exactly 17 signs, so no corrected `text` is returned. The
  // second has 18 and loses its last.
  expect(limitedVin.read('wnv al15c7 n2055301')).toEqual({ value: 'WNVAL15C7N2055301' })
  expect(limitedVin.read('WNVAL15C7N20553019')).toEqual({ value: 'WNVAL15C7N2055301', text: 'WNVAL15C7N2055301' })
})
