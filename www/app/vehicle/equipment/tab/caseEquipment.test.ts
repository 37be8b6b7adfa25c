/*
 * Drives the equipment state of an opened vehicle page through reads, edits, lost answers and
 * refused saves, and compares what it shows with what `stored()` says was kept. The cases about
 * equipment begin with openEquipment, which runs the start step before handing out the state.
 * `control.disturb` spoils the next answer to a named request, or each one when given Infinity.
 * The last case needs only the page and mocks the request for pictures.
 */
import { expect, test, vi } from 'vitest'
import { openVehiclePage } from '../../tab/testing/openVehiclePage.ts'
import { optionalKinds, serialKinds } from '../equipmentCollection.ts'
import type { ManualEquipmentData } from '../manual/addManualEquipmentModalController.ts'
import { caseEquipmentOf, startEquipment } from './caseEquipment.ts'
import { zavImagesOf } from './zavImages.ts'

async function openEquipment(visit?: Parameters<typeof openVehiclePage>[0]) {
  const opened = await openVehiclePage(visit)
  await opened.run(() => startEquipment(opened.page))
  const equipment = caseEquipmentOf(opened.page)
  const shown = (kinds: readonly string[]) =>
    equipment
      .equipmentCollection!.getEquipmentMerged(kinds)
      .filter(equipment.filterEquipment)
      .map((item) => item.getDescription())
  return { ...opened, equipment, shown }
}
const entry = (kind: string, description: string) => ({ kind, description, selected: true, user_input: true })

test('shown and counted is what counts for the value, or all when all is printed; a search also looks into packages', async () => {
  const { page, equipment, shown } = await openEquipment()
  expect([shown(serialKinds), equipment.getEquipmentTabCounters(serialKinds)]).toEqual([[], '(0)'])
  page.vehicleData.vehicle_print_all_equipment = true
  // Eight rows against a count of six: both use filterEquipment, but the counter also wants an
  // item to be selected.
  expect([shown(serialKinds).length, equipment.getEquipmentTabCounters(serialKinds)]).toEqual([8, '(6)'])

  // The search ignores case, and 'Winter package' is found by what it contains, not by its own
  // name.
  equipment.searchText.$ = 'HEATED'
  expect(shown(optionalKinds)).toEqual(['Heated front seats', 'Heated steering wheel', 'Winter package'])
  // The unsaved row passes whatever the search says, since filterEquipment lets items through that
  // are not persisted.
  expect(shown(['additional'])).toEqual([''])
  expect(equipment.getEquipmentTabCounters(serialKinds)).toBe('(1)')
  await expect.poll(() => equipment.accordion.shownGroups.length).toBe(3)
})

test('quick ticks arrive in their order', async () => {
  const { equipment, control, stored } = await openEquipment()
  const roof = equipment.equipmentCollection!.getEquipmentKind('optionalPossible')![0]!
  // Only the first patch is held up, for 60 ms. Sent side by side, the second would overtake it
  // and the late `false` would win; taking turns leaves `true`.
  control.disturb('caseEquipmentPatch', { kind: 'delay', milliseconds: 60 })
  await Promise.all([roof.storeProperty('selected', false), roof.storeProperty('selected', true)])
  expect(stored().vehicle_equipment!.optionalPossible![0]!.selected).toBe(true)
})

test('an item whose creation lost its answer is not created again, and can be deleted', async () => {
  const { equipment, control, stored } = await openEquipment()
  const collection = equipment.equipmentCollection!
  const create = () => collection.createAndAppendEquipment('additional', entry('additional', 'Roof box'))
  // `after: true` loses the answer once the server has stored the item, so the caller sees status
  // 0 although the box exists.
  control.disturb('caseEquipmentAdd', { kind: 'break', after: true })
  await expect(create()).rejects.toMatchObject({ status: 0 })
  await create()
  expect(stored().vehicle_equipment!.additional).toMatchObject([{ description: 'Roof box' }])
  // The removal is addressed by kind and ZAV id, so it also checks that the second creation gave
  // the collection the stored record.
  await collection.deleteEquipment(collection.getEquipmentKind('additional')!.at(-1)!)
  expect(stored().vehicle_equipment!.additional).toEqual([])
})

test('manual entries come back into the dialog when the save fails, and outlive the vehicle', async () => {
  const { page, equipment, control, dialogs, shown } = await openEquipment()
  const manualEquipment = { optional: [entry('optional', 'Sport seats')], additional: [], serial: [] }
  const editing = equipment.openAddManualEquipmentModal('optional')
  await vi.waitUntil(() => dialogs.shown.length, { timeout: 15_000 })
  // The refusal comes as HTTP 200 with a FAIL status in the body, which `confirmed` turns into a
  // failure.
  control.disturb('caseEquipmentManual', { kind: 'fail', status: 200, body: { status: 'FAIL' } })
  await dialogs.answer({ manualEquipment })
  await vi.waitUntil(() => dialogs.shown.length, { timeout: 15_000 })
  const { kept } = dialogs.shown[0]!.parameters.modalData as ManualEquipmentData
  // A draft is noted here so that the later checks can show that it goes away with the successful
  // save.
  kept.note({ added: manualEquipment.optional, removed: [], userInput: '', kind: 'optional' }, 'Sport seats')
  expect(equipment.keptManualChanges()).toBeDefined()
  const again = (await dialogs.answer({ manualEquipment })).parameters.modalData as ManualEquipmentData
  expect(again).toMatchObject({ manualEquipment, failure: { status: 200 } })
  await editing
  expect(equipment.keptManualChanges()).toBeUndefined()
  expect(shown(['optional']).slice(-2)).toEqual(['Parking package', 'Sport seats'])
  expect(equipment.canCreateEquipment('optional')).toBe(true)

  // Without the vehicle the catalogue's items go, while the typed entry stays.
  await page.case2.getVehicle()!.identification.main.removeAndRefreshVehicle()
  await expect.poll(() => shown(optionalKinds), { timeout: 15_000 }).toEqual(['Sport seats'])
  expect(equipment.canCreateEquipment('optional')).toBe(false)
})

test('a colleague’s case takes no equipment', async () => {
  const { equipment } = await openEquipment({ isHeld: true })
  await expect(equipment.saveCaseManualEquipment({ additional: [entry('additional', 'Box')] })).rejects.toMatchObject({
    status: expect.any(Number),
  })
})

test('a failed read keeps the collection and allows no entries; offline the manual settings are not asked for', async () => {
  const { page, equipment, control } = await openEquipment()
  const before = equipment.equipmentCollection
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Infinity keeps the manual request failing for the second read too, so that read can only
  // succeed by not sending it.
  control.disturb('caseEquipmentManual', { kind: 'fail', status: 200, body: { status: 'FAIL' } }, Infinity)
  await equipment.getCaseEquipment()
  expect([equipment.equipmentCollection === before, equipment.hasLoadFailed]).toEqual([true, true])

  vi.spyOn(page.services.caseAnywhere, 'toOffline').mockReturnValue(true)
  await equipment.getCaseEquipment()
  expect([equipment.equipmentCollection === before, equipment.hasLoadFailed]).toEqual([false, false])
  expect(equipment.canCreateEquipment('additional')).toBe(false)
})

// Fourteen characters are below the shortest code of 15, so nothing is asked for and nothing
// shown. Five images are kept whole, while six are too many and are cut to the first four.
test.each([
  [14, 3, 0],
  [15, 5, 5],
  [15, 6, 4],
])('an e-code of %i characters and %i images give %i pictures', async (length, count, pictures) => {
  const { page } = await openVehiclePage({ vehicle: { vehicle_zav_e_code: '1'.repeat(length) } })
  const content = Array.from({ length: count }, (_, index) => ({ imageBase64: `AA${index}` }))
  vi.spyOn(page.services.caseEditService, 'getZavImages').mockResolvedValue({ resultCode: 'OK', content })
  await zavImagesOf(page).getZavImages()
  expect(zavImagesOf(page).lightboxData).toEqual(
    content.slice(0, pictures).map(({ imageBase64 }) => ({ url: `data:image/png;base64,${imageBase64}` })),
  )
})
