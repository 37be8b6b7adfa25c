/*
 * Drives the state behind the bodies slide against a test server, from the question whether a
 * vehicle can have bodies to loading, adding, deleting, unlocking and searching. Faults are set up
 * with `control.disturb` just before the request that is to meet them, and questions to the user
 * are answered through `dialogs`.
 */
import { expect, test, vi } from 'vitest'
import { openVehiclePage } from '../../tab/testing/openVehiclePage.ts'
import { frozenBox, openBodies, openBody, refusal } from '../testing/openBodies.ts'
import { saveVehicleFirstRegistration } from '../../tab/technical/technicalData.ts'
import { bodiesOf, isBodyPossible } from './bodiesPanel.ts'

const firstRegistration = 'vehicle_first_registration'

test('vans, lorries and vehicles entered by hand have bodies, for users with the service', async () => {
  const { page } = await openVehiclePage()
  const isPossible = (vehicle_type_code: number, vehicle_locked: boolean, vehicle_manual = false) => {
    Object.assign(page.vehicleData, { vehicle_type_code, vehicle_locked, vehicle_manual })
    return isBodyPossible(page)
  }
  // The third vehicle has type 1 and is not locked, so it passes only because it was entered by
  // hand.
  expect([isPossible(2, true), isPossible(4, true), isPossible(1, false, true)]).toEqual([true, true, true])
  // Each fails one half of the condition: type 1 is locked but can't have a body, type 4 could but
  // is not locked.
  expect([isPossible(1, true), isPossible(4, false)]).toEqual([false, false])
  vi.spyOn(page.services.securityService, 'userHasService').mockReturnValue(false)
  expect(isPossible(4, true)).toBe(false)
})

test('a new body is selected, also when only its answer was lost; a refusal is told', async () => {
  const { panel, titles, control, dialogs, storedBodies } = await openBodies(openBody('a', { body_type: 'Flatbed' }))
  await panel.addBody()
  // The server still makes the body and only the answer is lost. The panel then reads the list
  // again, finds it longer than before and selects its last body.
  control.disturb('vehicleBodies', { kind: 'break', after: true })
  await panel.addBody()
  // The first body has a type but is not locked, so it goes by its place as well.
  expect(titles().slice(0, 3)).toEqual(['Unidentified body 1', 'Unidentified body 2', 'Unidentified body 3'])
  const newest = storedBodies().at(-1)!.id
  expect([panel.selectedBody()?.getId(), titles().length, dialogs.shown]).toEqual([newest, storedBodies().length, []])

  // A refusal yields no body, and `orFail` throws before `selectBody` is called, so the former
  // selection stays.
  control.disturb('vehicleBodies', refusal)
  await panel.addBody()
  await dialogs.answer()
  expect(panel.selectedBody()?.getId()).toBe(newest)
})

test('a body that came with the vehicle shows its first registration when that is corrected beside it', async () => {
  const { page, panel } = await openBodies(openBody('a', { first_registration: '2022-05-09' }))
  const shown = () => panel.selectedBody()?.getProperty('first_registration')
  page.vehicleData.vehicle_construction_time_by = null
  // The first save gives the vehicle the same day as the body, so the second corrects a date that
  // both share.
  for (const day of ['2022-05-09', '2021-05-09']) await saveVehicleFirstRegistration(page, firstRegistration, day)
  await expect.poll(shown).toBe('2021-05-09')
})

test('a list that the server refuses is a failure, not a vehicle without bodies', async () => {
  const { panel, control } = await openBodies()
  expect(panel.state.hasLoadFailed).toBe(false)
  // The refusal comes with HTTP status 200 and no data, so nothing rejects by itself; `loadBodies`
  // has to notice that there is no list.
  control.disturb('vehicleBodies', refusal)
  await panel.loadBodies()
  expect(panel.state.hasLoadFailed).toBe(true)
})

test('a case on the device shows its bodies without the server, but offers no change', async () => {
  const { page, control } = await openVehiclePage({ vehicle: { vehicle_truck_bodies: [frozenBox()] } })
  // Must come before `bodiesOf`, which asks this once, when the panel's state is made.
  vi.spyOn(page.services.caseAnywhere, 'toOffline').mockReturnValue(true)
  control.disturb('vehicleBodies', { kind: 'break' })
  const panel = bodiesOf(page)
  await panel.loadBodies()
  expect([panel.selectedBody()?.isLocked(), panel.state.hasLoadFailed, panel.isReadOnly()]).toEqual([true, false, true])
})

test('deleting asks first, then shows the first body, or none', async () => {
  const { panel, dialogs, storedBodies } = await openBodies(openBody('a'), openBody('b'))
  panel.selectBody(panel.caseVehicleBodies.getBody('b'))
  const deleteSelected = async (answer: string) => {
    // The deletion waits for the dialog, so both must run together; awaiting the deletion alone
    // would never end.
    await Promise.all([panel.deleteBody(panel.selectedBody()!), dialogs.answer(answer)])
    return [panel.selectedBody()?.getId(), storedBodies().length]
  }
  expect(await deleteSelected('USER_CANCEL')).toEqual(['b', 2])
  expect(await deleteSelected('USER_OK')).toEqual(['a', 1])
  expect(await deleteSelected('USER_OK')).toEqual([undefined, 0])
})

test('a body is unlocked only with consent', async () => {
  const { panel, body, dialogs } = await openBodies(frozenBox())
  await Promise.all([panel.unlockBody(body), dialogs.answer('USER_CANCEL')])
  expect(body.isLocked()).toBe(true)
  await Promise.all([panel.unlockBody(body), dialogs.answer('USER_OK')])
  expect([body.isLocked(), body.isAggregatePossible()]).toEqual([false, false])
})

test('the count leaves own entries out, and the search leaves the row for typing in', async () => {
  const { panel, body } = await openBodies(frozenBox())
  const equipment = body.getEquipment()
  await equipment.createAndAppendEquipment('additional', { description: 'Door curtain' })
  await equipment.getEquipmentKind('optionalPossible')![0]!.storeProperty('selected', true)
  // The door curtain is an additional entry, and neither the serial nor the optional kinds take it
  // in.
  expect(panel.getBodySerialAndOptionalEquipmentCount(body)).toBe(3)
  panel.state.hgv.equipmentFilter = 'DOOR '
  const found = equipment.getEquipmentMerged(['optional', 'additional']).filter(panel.filterBodyEquipment)
  // The search text is trimmed and put in lower case, so "DOOR " finds both doors. The empty
  // description is the row not yet stored, which passes any search.
  expect(found.map((item) => item.getDescription())).toEqual(['Side door', '', 'Door curtain'])
})
