/*
 * Drives the services against a case stored on the device and checks both what they answer and
 * what then lies in the store. Each test asks `withStoredCase` for its services, some with a
 * function that first shapes the record. `stored` reads the kept case by a path, past the
 * services. The sample case 2 is not stored, so calls for it go to the server and serve as the
 * counterpart.
 */
import { expect, test, vi } from 'vitest'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import { replaceOperation as replace } from '../../entities/patchOperations.ts'
import type { DataRecord } from '../../entities/paths.ts'
import type { PageValues } from '../../pageValues.ts'
import { usePageData } from '../../shell/navigation.ts'
import type { PatchOperation } from '../../shell/types.ts'
import { withVehicle } from '../../vehicle/services.ts'
import { vehicleListIds } from '../../vehicle/tab/choices.ts'
import { withStoredCase } from '../testing/storedCase.ts'

test('the pages of a stored case get their values without the server, and other cases still come from it', async () => {
  const { services, caseId, stored } = await withStoredCase()
  const { navigation, server, settingsService, caseService } = services
  const lists = (await settingsService.comboList(vehicleListIds.join(','))).settingsDataMap
  const participantId = stored<string>('participants.participants.0.id')
  // Watching starts after the lists are fetched, so that this request is not counted.
  const asked = vi.spyOn(server, 'send')
  for (const page of [
    'edit-admin-data',
    'edit-participants-data',
    'edit-participant-details-data',
    'add-participant-body-shop',
    'edit-calculation',
    'edit-vehicle-data',
  ]) {
    await navigation.go('inner.dashboard')
    await navigation.go(`inner.case-${page}`, { caseId, participantId })
    expect(navigation.current).toBe(`inner.case-${page}`)
  }
  const { comboBoxes } = usePageData<PageValues>().vehicleTab
  // The id goes along as the message, which names the list that fails; a box may hold more than
  // the stored entries.
  for (const id of vehicleListIds) expect(comboBoxes[id], id).toEqual(expect.arrayContaining(lists[id]!))
  const { data } = await caseService.getBreadcrumbPages(caseId)
  expect(data?.getList().map(({ href }) => href)).toContain('inner.case-edit-vehicle-data')
  // The search tree of the identification is the server's alone, and the page does without it.
  expect(asked.mock.calls.filter(([, resource]) => !resource.startsWith('vehicleIdent'))).toEqual([])

  // The twin's `unlock` answers false without a request, so the request seen here proves that this
  // case went to the server.
  await caseService.unlock(sampleCaseId(2))
  expect(asked.mock.lastCall?.[1]).toBe('caseUnlock')
})

test('an edit is on the device when it is answered, and fails when the device is full', async () => {
  const { services, caseId, stored, offlineDevice } = await withStoredCase()
  // A refused value comes as a removal that carries the text; `partialOf` turns it into ''.
  const { casedata } = await services.caseService.patch(caseId, [
    { op: 'remove', path: 'admin_data/case_no', value: 'refused' },
  ])
  // No edit names the user, yet the answer has to carry the stamp just as the stored case does.
  const edited = { case_no: '', case_last_modification_username: 'Anna Lindner' }
  expect([casedata?.admin_data, stored('admin_data')]).toMatchObject([edited, edited])

  offlineDevice.records.isFullFor = 'cases'
  // The answer waits for the save, so its failure reaches the caller instead of an OK.
  await expect(services.caseService.patch(caseId, [replace('admin_data/case_no', '7')])).rejects.toThrow('No space')
  // Reading writes nothing, so no save is due and the full device doesn't matter.
  await expect(services.caseService.getPart(caseId, ['id'])).resolves.toMatchObject({ data: { id: caseId } })
  offlineDevice.records.isFullFor = null
})

test.each(['vehicle_state_inspection', 'vehicle_condition_inspection'])(
  'an entry taken out of %s stays out',
  async (field) => {
    const { services, caseId, stored } = await withStoredCase(
      (record) => (record.vehicle_data![field] = { A: 'a', B: 'b' }),
    )
    // The two edits take both ways through `patch`: the finding replaces the stored one, the
    // colour is merged. A mere merge would leave A beside B.
    const operations = [replace(`vehicle_data/${field}`, { B: 'b' }), replace('vehicle_data/vehicle_color', 'red')]
    const { casedata } = await services.caseService.patch(caseId, operations)
    expect([stored(`vehicle_data.${field}`), stored('vehicle_data.vehicle_color')]).toEqual([{ B: 'b' }, 'red'])
    expect(casedata?.vehicle_data).toMatchObject({ [field]: { B: 'b' }, vehicle_color: 'red' })
  },
)

test('axles follow their total, and are edited, copied and emptied one by one', async () => {
  // The dimension carries the axle's number, so that a copied value shows which axle it came from.
  const axle = (axle_number: number) => ({
    id: axle_number,
    kind: 'mounted',
    axle_number,
    dimension: `R${axle_number}`,
  })
  const { services, caseId, stored } = await withStoredCase((record) =>
    Object.assign(record.vehicle_data!, {
      vehicle_number_of_axles_total: 4,
      vehicle_axle: { mounted: [axle(1), axle(2)] },
    }),
  )
  const cases = services.caseService
  const column = (kind: string, name: string) =>
    stored<DataRecord[]>(`vehicle_data.vehicle_axle.${kind}`).map((one) => one[name] ?? null)
  // Two of four axles are stored, and none of the other kind; the call fills both kinds up to the
  // total and writes that back.
  await cases.getAxles(caseId)
  expect(column('unmounted', 'axle_number')).toEqual([1, 2, 3, 4])
  await cases.patchAxles(caseId, 'mounted', 3, [replace('price', 90)])
  await cases.patchAxles(caseId, 'mounted', 9, [replace('price', 1)])
  expect(column('mounted', 'price')).toEqual([null, null, 90, null])

  // Copies axle 2 to those behind it. R2 thus reaches axles 3 and 4, and the 90 on axle 3 gives
  // way to the missing price of axle 2, as the checks below show.
  expect((await cases.copyAxleFields(caseId, 'mounted', 2)).content).toMatchObject([
    { axle_number: 3 },
    { axle_number: 4 },
  ])
  await cases.copyAxleKind(caseId, 'mounted', 'unmounted')
  expect(column('unmounted', 'dimension')).toEqual(['R1', 'R2', 'R2', 'R2'])
  // The ids don't travel with a copy: axles 3 and 4 were added on the device and stay without one.
  expect([column('mounted', 'price')[2], column('mounted', 'id')]).toEqual([null, [1, 2, null, null]])

  await cases.resetAxles(caseId, 'mounted', {})
  await cases.patch(caseId, [replace('vehicle_data/vehicle_number_of_axles_total', 1)])
  await cases.getAxles(caseId)
  // With the total at 1 just the first axle is left in both kinds. The emptied one has lost its
  // dimension, the other still has R1 from the earlier copy.
  expect([column('mounted', 'dimension'), column('unmounted', 'dimension')]).toEqual([[null], ['R1']])
})

test('inspections and notes are added, changed and removed', async () => {
  const { services, caseId, stored } = await withStoredCase((record) => {
    record.vehicle_data!.vehicle_inspection = []
    delete record.notes
  })
  const cases = services.caseService
  const [first, second] = [await cases.createInspection(caseId), await cases.createInspection(caseId)]
  await cases.patchInspection(caseId, second.inspection!.id, [replace('/comment', 'wet')])
  await cases.removeInspection(caseId, first.inspection!.id)
  // The second keeps its 2 after the first is gone, as the rest is not numbered anew.
  expect(stored('vehicle_data.vehicle_inspection')).toEqual([{ ...second.inspection, sort_order: 2, comment: 'wet' }])

  const [one, two] = [
    await cases.addVehicleNote(caseId, { note: 'one' }),
    await cases.addVehicleNote(caseId, { note: 'two' }),
  ]
  await cases.updateVehicleNote(caseId, { id: two.data!.id, note: 'changed' })
  for (const id of [one.data!.id!, 'unknown']) await cases.deleteVehicleNote(caseId, id)
  expect(stored('notes')).toMatchObject([{ id: two.data!.id, note: 'changed', created_by: 'Anna Lindner' }])
})

test('a party loses a type, which is then free; a deleted party frees its own', async () => {
  const { services, caseId, stored } = await withStoredCase(
    (record) => (record.participants = { participants: [{ id: 'p', type: ['CU', 'VO'] }] }),
  )
  const parties = services.caseParticipantsService
  async function types(partyId?: string) {
    const all = Object.values((await parties.getParticipantTypes(caseId, partyId)).content!).flat()
    return {
      selected: all.filter((one) => one.selected).map(({ code }) => code),
      taken: all.filter((one) => !one.available).map(({ code }) => code),
    }
  }
  expect((await parties.updateParticipant(caseId, 'p', [replace('type', ['CU'])])).participant).toEqual({
    type: ['CU'],
  })
  const { participant } = await parties.createParticipant(caseId, { type: ['BS'] })
  expect(participant).toMatchObject({ sort_order: 2, vehicle_id: caseId, address: { country: { code: 'DE' } } })
  // The contacts stem from the blank party, whose address is merged with the one that names the
  // country and not displaced by it.
  expect(participant?.address.contacts?.length).toBeGreaterThan(0)
  // CU is the party's own, VO was given up and is free, and BS now belongs to the new party.
  expect(await types('p')).toEqual({ selected: ['CU'], taken: ['BS'] })
  await parties.deleteParticipant(caseId, 'p')
  expect(await types()).toEqual({ selected: [], taken: ['BS'] })
  expect(stored('participants.participants')).toEqual([participant])
  services.storage.getStorage().client!.locale = { country: 'ch' }
  const { participant: swiss } = await parties.createParticipant(caseId, { type: ['CU'] })
  expect(swiss?.address.country).toEqual({ code: 'CH', value: 'Schweiz' })
})

test("a party's persons and body shops are kept, and a chosen body shop gives the calculation its rates", async () => {
  const { services, caseId, stored } = await withStoredCase((record) => {
    // The party stands second, so that a mixed-up position would write to 'other' and show.
    record.participants = { participants: [{ id: 'other' }, { id: 'p' }] }
    record.calculations = { calculations: [{ id: 'k1' }, { id: 'k2', repair_wages: { mechanic: 1, paint: 2 } }] }
  })
  const { caseParticipantsService: parties, caseCalculationsService: calculations } = services
  const [first, second] = [
    await parties.addPerson(caseId, 'p', {}),
    await parties.addPerson(caseId, 'p', { name: 'B' }),
  ]
  await parties.updatePerson(caseId, 'p', second.data!.id as string, [replace('name', 'C')])
  await parties.deletePerson(caseId, 'p', first.data!.id as string)
  expect(stored('participants.participants.1.contact_person')).toMatchObject([{ name: 'C', participant_id: 'p' }])

  const shop = { id: 's', calculation_mappings: { repair_wages: { mechanic: 120 } } }
  // The shop brings its own id, so the second call replaces the first entry and one is left.
  for (const _ of [1, 2]) await parties.addBodyShop(caseId, 'p', shop)
  expect((await parties.getBodyShops(caseId, 'p')).data).toHaveLength(1)
  const choice = [replace('bodyshop_id', 'p'), replace('bodyshop_detail_id', 's')]
  // The slice leaves out `bodyshop_id`. A shop's id without its party finds no rates, so no
  // `content` comes back.
  expect((await calculations.patchCalculation(caseId, 'k2', choice.slice(1))).content).toBeUndefined()
  expect((await calculations.patchCalculation(caseId, 'k2', choice)).content).toMatchObject(shop.calculation_mappings)
  // The shop has a wage for `mechanic` alone: 1 becomes 120, while `paint` keeps its 2.
  expect(stored('calculations.calculations')).toMatchObject([
    { id: 'k1' },
    { bodyshop_id: 'p', repair_wages: { mechanic: 120, paint: 2 } },
  ])
})

test('a calculation takes the rates of a body shop that the server has worked out, and waits for those of others', async () => {
  const { services, caseId, stored } = await withStoredCase()
  const party = stored<{ id: string; bodyshop_details: DataRecord[] }[]>('participants.participants').find(
    (one) => one.bodyshop_details.length > 0,
  )!
  const choose = (shopId: unknown) =>
    services.caseCalculationsService.patchCalculation(caseId, stored('calculations.selected'), [
      replace('bodyshop_id', party.id),
      replace('bodyshop_detail_id', shopId),
    ])
  const { content } = await choose(party.bodyshop_details[0]!.id)
  expect(content?.repair_wages?.mechanic1).toBeGreaterThan(0)
  const { caseParticipantsService: parties } = services
  // The edit also sets the shop's `calculation_mappings` to null, so its former rates may no
  // longer be taken.
  await parties.updateBodyShop(caseId, party.id, party.bodyshop_details[0]!.id as string, [
    replace('repair_wage_mecanic', 160),
  ])
  // A shop added on the device has wages of its own but no `calculation_mappings`, from which a
  // calculation takes its rates.
  const { data } = await parties.addBodyShop(caseId, party.id, { repair_wage_carbody: 90, time_system: 'hours' })
  const wages = stored('calculations.calculations.0.repair_wages')
  for (const id of [party.bodyshop_details[0]!.id, data!.id]) {
    // The choice itself is kept for both shops, and the wages stay as they were.
    expect((await choose(id)).content).toBeUndefined()
    expect(stored('calculations.calculations.0')).toMatchObject({ bodyshop_detail_id: id, repair_wages: wages })
  }
})

test('wages follow the time system, and so do those that a body shop brings', async () => {
  const { services, caseId, stored } = await withStoredCase()
  const calculation = 'calculations.calculations.0'
  const wages = () => stored<Record<string, number>>(`${calculation}.repair_wages`)
  const patch = (operations: PatchOperation[], recalculate?: boolean) =>
    services.caseCalculationsService.patchCalculation(caseId, stored(`${calculation}.id`), operations, recalculate)
  const useUnits = (isOn: boolean) => [replace('repair_parameters/timeUnitsOfManufacturer', isOn)]
  const hourly = wages()

  const { content } = await patch(useUnits(true))
  expect([content?.repair_wages?.mechanic1, wages().mechanic1]).toEqual([11.8, 11.8])
  await patch(useUnits(false))
  // Strict equality: the way into units and back may leave no rounding residue.
  expect(wages()).toEqual(hourly)
  // With `recalculate` false the flag changes alone and the wages keep their hourly figures.
  await patch(useUnits(true), false)
  expect(wages()).toEqual(hourly)

  const party = stored<{ id: string; bodyshop_details: DataRecord[] }[]>('participants.participants').find(
    (one) => one.bodyshop_details.length > 0,
  )!
  const shop = party.bodyshop_details[0]!
  await patch([replace('bodyshop_id', party.id), replace('bodyshop_detail_id', shop.id)])
  // The shop's wage is by the hour and the calculation in units, ten to the hour, so it is divided
  // by 10 on the way in.
  expect(wages().mechanic1).toBeCloseTo(Number(shop.repair_wage_mecanic) / 10)
  expect(stored(`${calculation}.repair_parameters.timeUnitsOfManufacturer`)).toBe(true)
})

test('the wages of a body shop go with it, whichever time system those of the next one are in', async () => {
  const shopWith = (id: string, isInUnits: boolean, repair_wages: DataRecord) => ({
    id,
    calculation_mappings: { repair_parameters: { timeUnitsOfManufacturer: isInUnits }, repair_wages },
  })
  const { services, caseId, stored } = await withStoredCase((record) => {
    record.participants!.participants![0]!.bodyshop_details = [
      shopWith('dear', true, { mechanic1: 19.9, lacquerFree: 21 }),
      shopWith('bodywork', false, { carBody1: 90 }),
    ]
  })
  const patch = (operations: PatchOperation[]) =>
    services.caseCalculationsService.patchCalculation(caseId, stored('calculations.selected'), operations)
  const wages = () => stored<DataRecord>('calculations.calculations.0.repair_wages')
  await patch([replace('repair_parameters/timeUnitsOfManufacturer', true)])
  // The wages before a shop is chosen. One that the calculation lacks is expected as null
  // afterwards, hence the default.
  const { mechanic1, lacquerFree = null } = wages()
  for (const id of ['dear', 'bodywork'])
    await patch([replace('bodyshop_id', stored('participants.participants.0.id')), replace('bodyshop_detail_id', id)])
  // The 19.9 and 21 of the first shop leave with it and the earlier wages return; 90 by the hour
  // comes in as 9 by the unit.
  expect(wages()).toMatchObject({ mechanic1, lacquerFree, carBody1: 9 })
})

test('tyres edited and copied on the device end up as online', async () => {
  const { services, caseId } = await withStoredCase()
  const cases = services.caseService
  const tire_title = 'Fjell 3 205/55 R16 91V'
  const tyre = { tire_title, tire_id: '7321', dimension: '205/55 R16', price: 115.5, price_calculated: true }
  const given = Object.entries(tyre).map(([path, value]) => replace(path, value))
  const removed = (path: string): PatchOperation => ({ op: 'remove', path })

  // Runs the same steps on either case; the fixed total and the reset give both the same start.
  async function work(id: string) {
    await cases.patch(id, [replace('vehicle_data/vehicle_number_of_axles_total', 3)])
    await cases.getAxles(id)
    await cases.resetAxles(id, 'mounted', {})
    await cases.patchAxles(id, 'mounted', 1, given)
    await cases.patchAxles(id, 'mounted', 3, [replace('tread_depth_left_outer', 7), replace('twins', true)])
    // Axle 1 passes its tyre on to 2 and 3, but the tread depth of 7 and the `twins` of axle 3 are
    // not overwritten.
    await cases.copyAxleFields(id, 'mounted', 1)
    await cases.patchAxles(id, 'mounted', 2, [removed('tire_title')])
    await cases.patchAxles(id, 'mounted', 3, [
      replace('price', 90),
      replace('price_calculated', false),
      removed('tire_id'),
    ])
    await cases.patchAxles(id, 'mounted', 3, [replace('tire_title', 'Own make')])
    await cases.patchAxles(id, 'serial', 1, [replace('dimension', '225/45 R17 91W')])
    await cases.patchAxles(id, 'serial', 2, [replace('dimension', '205/55 R16 91V')])
    await cases.copyAxleKind(id, 'serial', 'mounted')
    const members = [...Object.keys(tyre), 'tread_depth_left_outer', 'twins']
    // Empty texts, false and missing values all become null, so it doesn't matter how each side
    // stores an empty field.
    return (await cases.getAxles(id)).content!.mounted!.map((axle) =>
      members.map((member) => (Reflect.get(axle, member) as unknown) || null),
    )
  }
  const online = await work(sampleCaseId(2))
  expect(await work(caseId)).toEqual(online)
  // The spelled-out rows also catch a change that hits both sides alike. On axle 1 the copied
  // serial dimension replaces the tyre's and takes its id and price away, but not its title. Axle
  // 3, for which no serial dimension was entered here, keeps its own make, its 90 and its 7.
  expect(online).toEqual([
    [tire_title, null, '225/45 R17 91W', null, null, null, null],
    [null, null, '205/55 R16 91V', null, null, null, null],
    ['Own make', null, '205/55 R16', 90, null, 7, true],
  ])
})

test('equipment is ticked, also among the rims, entered and removed', async () => {
  const {
    services,
    caseId: id,
    stored,
  } = await withStoredCase(
    (record) => (record.vehicle_data!.vehicle_equipment = { optionalRim: [{ zav_id: 5, selected: false }] }),
  )
  const { caseEditService } = withVehicle(services)
  // The request says 'optional', yet entry 5 lies under `optionalRim` and has to be found there.
  await caseEditService.equipmentPatch({ id, kind: 'optional', zav_id: 5 }, [replace('/selected', true)])
  for (const description of ['a', 'b', 'b'])
    await caseEditService.equipmentAdd({ id, kind: 'additional' }, { description, selected: true })
  // The ids come as text although they are stored as numbers. Removing 97 and 98 leaves the third
  // entry, 99, so the same description twice has made two entries.
  for (const zav_id of ['97', '98']) await caseEditService.equipmentRemove({ id, kind: 'additional', zav_id })
  expect(stored('vehicle_data.vehicle_equipment')).toMatchObject({
    optionalRim: [{ selected: true }],
    additional: [{ zav_id: 99, description: 'b', user_input: true }],
  })
})
