/*
 * Checks the selection service against a whole vehicle page with sample cases: filling from the
 * case, walking the fields, loading options, locking and changing the case. Each test starts from
 * a finished `init`, so the tables already hold the case's choices. Several expectations build on
 * the steps before them within the same test, so their order matters.
 */
import { expect, test, vi } from 'vitest'
import { sampleCaseId } from '../../../../../server/sampleCases/buildCase.ts'
import { openVehiclePage } from '../../tab/testing/openVehiclePage.ts'

/** The service set up for a sample case; the twelfth knows nothing but the given members. */
async function openSelection(vehicle: Record<string, unknown> = {}, sample = 12) {
  const opened = await openVehiclePage({ sample, vehicle })
  const service = opened.page.services.vehicleIdentificationService
  await service.init(opened.page.caseId)
  return { ...opened, service }
}
const car = { vehicle_type: 'Car', vehicle_type_code: 1 }

test('an identified vehicle fills all fields, with its classification groups at the end', async () => {
  const { service } = await openSelection({}, 1)
  const groups = ['vehicle_engine', 'vehicle_body', 'vehicle_gear']
  expect(service.getClassificationGroupsFieldsKeys()).toEqual(groups)
  expect(service.getDescendantManualSelectionFields('vehicle_submodel')).toEqual(groups)
  expect(service.getDescendantManualSelectionFields('vehicle_tonnage')).toEqual([])
  expect([service.isVehicleIdentified(), service.isManualSelectionFieldLast('vehicle_gear')]).toEqual([true, true])
  expect([service.getClassificationGroupsReq(), service.getClassificationGroupsReqPhantom()]).toEqual([true, false])
  expect(service.getNextEmptyManualSelectionFieldKeyFromFieldsMeta()).toBe(false)
  expect(service.isVehicleManualLockPossible()).toBe(false)
  expect(service.getPatchDataArrayFromFieldMeta('vehicle_model')).toEqual([
    { op: 'replace', path: 'vehicle_data/vehicle_model', value: 'Alva' },
    { op: 'replace', path: 'vehicle_data/vehicle_model_code', value: 42 },
  ])

  // A reset brings back the bare base fields, so the groups are gone along with the case's data.
  service.resetSvc()
  expect([service.isVehicleIdentified(), service.getClassificationGroups()]).toEqual([false, {}])
  expect(service.getLastManualSelectionFieldKeyFromVehicleData()).toBe(false)
})

test('the walks stop at a gap, and a text without its code is no choice', async () => {
  // The manufacturer is the gap, and the model has a text but no code. `pairIn` gives false for
  // it, so even a forced fill adds no option.
  const { service } = await openSelection({ ...car, vehicle_model: 'Alva' })
  expect(service.getNextEmptyManualSelectionFieldKeyFromVehicleData()).toBe('vehicle_manufacturer')
  expect(service.getLastManualSelectionFieldKeyFromVehicleData()).toBe('vehicle_type')
  expect(service.fieldsMeta.vehicle_model).toMatchObject({ options: [], selected: service.emptyOptionField })
  expect(service.checkManualSelectionFieldReq('vehicle_model')).toBe(false)

  // This choice is in the table but not in the case. The walk over the table passes type and
  // manufacturer, then goes back to the last one that the case holds, the type.
  service.setManualSelectionFieldSelected('vehicle_manufacturer', { key: 910, value: 'Norvan' })
  expect(service.checkManualSelectionFieldReq('vehicle_model')).toBe(true)
  expect(service.getLastManualSelectionFieldKeyFromFieldsMeta()).toBe('vehicle_type')

  // Manufacturer and submodel go, as the case has neither text nor code for them. The model stays
  // because of its text.
  service.setManualSelectionFieldsFromVehicleDataFixed(true)
  expect(Object.keys(service.fieldsMeta)).toEqual(['vehicle_type', 'vehicle_model'])
  // The type was already added as an option by `init`; the second forced fill finds it listed and
  // adds no duplicate.
  expect(service.getManualSelectionFieldOptions('vehicle_type')).toEqual([{ key: 1, value: 'Car' }])
  expect(service.checkManualSelectionFieldReq('vehicle_model')).toBe(true)
  expect(Object.keys(service.cleanupNextEmptyFields().fieldsMeta)).toEqual(['vehicle_type'])
})

test('each table gets its own options, and keeps them when a request fails', async () => {
  const { service, control } = await openSelection()
  const [own, phantom] = [service.fieldsMeta.vehicle_type!, service.fieldsMetaPhantom.vehicle_type_phantom!]
  // Both loading flags are raised before the retrieving calls return, so this can't finish too
  // early.
  const loaded = () => vi.waitUntil(() => !own.loading && !phantom.loading, { timeout: 15_000 })
  service
    .retrieveManualSelectionFieldOptions('vehicle_type')
    .retrieveManualSelectionFieldOptionsPhantom('vehicle_type_phantom')
  await loaded()
  expect([own.options?.length, phantom.options]).toEqual([4, [{ key: 1, value: 'Car' }]])

  control.disturb('vehicleIdentification.vehicle_type', { kind: 'fail', status: 500 })
  // The empty row makes five options out of four. The failed request must leave these five and
  // reset the loading flag.
  service.addEmptyRowToOptions('vehicle_type', true).retrieveManualSelectionFieldOptions('vehicle_type')
  await loaded()
  expect([own.options?.length, service.isManualSelectionFieldSelected('vehicle_type')]).toEqual([5, false])

  // With `true` the four loaded options go to the caller, and the field keeps its five.
  const { content } = await service.retrieveManualSelectionFieldOptions('vehicle_type', true)
  expect([content?.length, own.options?.length]).toEqual([4, 5])
})

test('a special vehicle can be locked with a typed manufacturer and all groups chosen', async () => {
  const { service } = await openSelection({
    vehicle_type: 'Motorhome',
    vehicle_type_code: 8,
    vehicle_manufacturer: 'Self-built',
  })
  // Manufacturer, model and submodel are flat here, so the first group requires the type, which is
  // chosen.
  expect(service.checkManualSelectionFieldReq('vehicle_construction')).toBe(true)
  // The case names no groups, but `init` gave them the empty option, which is enough for locking.
  expect(service.isVehicleManualLockPossible()).toBe(true)
  service.fieldsMeta.vehicle_tonnage!.selected = false
  expect(service.isVehicleManualLockPossible()).toBe(false)
  // The empty option makes the group count again, so now the missing manufacturer alone prevents
  // the lock.
  service.addEmptyRowToOptions('vehicle_tonnage', true).fieldsMeta.vehicle_manufacturer!.value = ''
  expect([service.allClassificationGroupsSelected(), service.isVehicleManualLockPossible()]).toEqual([true, false])
})

test('the answers for an earlier case do not reach the next one', async () => {
  const { service, page } = await openSelection()
  // The second `init` resets the state while the first still waits for its answers, so the first
  // gives false and writes nothing.
  expect(await Promise.all([service.init(sampleCaseId(1)), service.init(page.caseId)])).toEqual([false, true])
  expect([service.isVehicleIdentified(), service.getClassificationGroupsFieldsKeys()]).toEqual([false, []])
})
