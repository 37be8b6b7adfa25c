/*
 * Runs the service for commissioned vehicles against a test office with sample cases. It covers
 * finding other cases with the same claim, plate or VIN, and copying a vehicle from one case to
 * another. The copying tests compare what arrives with what has to stay behind, partly through the
 * service and partly in the stored records. Each test opens an office of its own.
 */
import { expect, test } from 'vitest'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import type { CaseRecord as StoredCase } from '../../../server/samples/caseRecord.ts'
import { newBody } from '../../../server/vehicleCatalogue/bodies.ts'
import { lockVehicle, nameVehicle, removeVehicle } from '../../../server/vehicleCatalogue/identify.ts'
import { alvaComfort } from '../../../server/vehicleCatalogue/vehicles.ts'
import type { CaseRecord } from '../case/caseRecord.ts'
import { openOffice } from '../testing/office.ts'
import { withVehicle } from './services.ts'

test('the other cases about a claim are shown in a dialog', async () => {
  const office = await openOffice()
  const { services, dialogs } = await office.signIn()
  const { caseService, caseCommissionedVehiclesService } = withVehicle(services)
  const [caseId, otherId] = [sampleCaseId(1), sampleCaseId(2)]
  await caseService.patch(otherId, [{ op: 'replace', path: 'admin_data.claim_number', value: 'S-77' }])

  // Held without waiting, because the dialog has to be answered first. `toMatchObject` also
  // compares the length of arrays, so exactly one other case must be listed.
  const shown = caseCommissionedVehiclesService.showModal(caseId, 'claim_number', 'S-77')
  expect((await dialogs.answer()).parameters).toMatchObject({ answer: { data: { cases: [{ id: otherId }] } } })
  await shown
})

// Lower case and a blank at the end must not prevent a match, while a lone dash must find nothing.
test.each([
  ['plate_number', 'hh kw214', 1],
  ['vin', 'wnval15c4n2041214 ', 1],
  ['plate_number', '-', 0],
] as const)('%s "%s" is found in %i other case', async (field, value, count) => {
  const { caseCommissionedVehiclesService: service } = withVehicle((await (await openOffice()).signIn()).services)
  expect((await service.checkVehicleCommissioned(sampleCaseId(2), field, value)).data?.row_count).toBe(count)
})

test('a case takes over the vehicle of another and keeps its own findings, unless it has been calculated', async () => {
  const office = await openOffice()
  const { caseService, caseCommissionedVehiclesService: service } = withVehicle((await office.signIn()).services)
  const source = (await caseService.get(sampleCaseId(1))).casedata as CaseRecord
  const { id } = (await caseService.create({ office_id: source.office_id })).casedata as CaseRecord

  // The last two arguments reach the server as one text, joined by a semicolon.
  await service.copyVehicleFromCase(id, 'nordlicht', source.id)
  expect(office.control.received('caseVehicleIdentCheck')[0]?.body).toEqual({
    op: 'copy',
    from: `nordlicht;${source.id}`,
  })
  const copy = (await caseService.get(id)).casedata as CaseRecord
  expect(copy.restriction_available_repair).toBe(true)
  expect(copy.vehicle_data).toMatchObject({ vehicle_vin: source.vehicle_data.vehicle_vin, vehicle_inspection: [] })
  expect(copy.vehicle_data.vehicle_mileage_read).toBeUndefined()
  // Reads the axles anew at each call and reduces them to pairs of dimension and tread depth.
  const treads = async () => {
    const { mounted = [] } = (await caseService.getAxles(id)).content ?? {}
    return mounted.map((axle) => [axle.dimension, axle.tread_depth_left_outer])
  }
  const dimension = (await caseService.getAxles(source.id)).content?.mounted?.[0]?.dimension
  // Both axles have the tyre size of the source, but no tread depth, as that is a finding about
  // the other case.
  expect(await treads()).toEqual([1, 2].map(() => [dimension, undefined]))
  // A depth of 3 is stored on axle 1 before the vehicle is copied again. The first pair must then
  // still hold 3 and the second `undefined`, so a repeated copy keeps what was measured in the
  // meantime.
  const measured = { op: 'replace', path: 'tread_depth_left_outer', value: 3 } as const
  await caseService.patchAxles(id, 'mounted', 1, [measured])
  await service.copyVehicleFromCase(id, 'nordlicht', source.id)
  expect(await treads()).toEqual([3, undefined].map((depth) => [dimension, depth]))

  // The direction is reversed here: the sample case is now the target and refuses the vehicle.
  await expect(service.copyVehicleFromCase(source.id, 'nordlicht', id)).rejects.toMatchObject({ status: 409 })
})

test('the bodies of a vehicle that is taken over have cost what they have cost, but are valued anew', async () => {
  const office = await openOffice()
  const { caseService, caseCommissionedVehiclesService: service } = withVehicle((await office.signIn()).services)
  const cases = office.world.store.collection<StoredCase>('case')
  // The part of the valuation that is expected to survive. The three members added to it below
  // must be gone after the copy, from the body and from its aggregate alike.
  const known = { original_price_gross: 48_000 }
  const valuation = { ...known, valuate: true, base_price_gross: 9000, state_zav_code: '4' }
  const box = { ...newBody('box'), valuation, aggregate: { valuation } }
  const { office_id } = cases.update(sampleCaseId(5), (record) => {
    record.vehicle_data.vehicle_truck_bodies = [box]
  })!
  const { id } = (await caseService.create({ office_id })).casedata as CaseRecord

  await service.copyVehicleFromCase(id, 'nordlicht', sampleCaseId(5))
  // `toEqual` on the whole list also shows that the rest of the body arrives unchanged.
  expect(cases.get(id)!.vehicle_data.vehicle_truck_bodies).toEqual([
    { ...box, valuation: known, aggregate: { valuation: known } },
  ])
})

test('extras of a vehicle that is taken over stay when it is identified anew, whichever the case had before', async () => {
  const office = await openOffice()
  const { caseService, caseCommissionedVehiclesService: service } = withVehicle((await office.signIn()).services)
  const cases = office.world.store.collection<StoredCase>('case')
  const { office_id } = cases.get(sampleCaseId(1))!
  const { id } = (await caseService.create({ office_id })).casedata as CaseRecord
  // Names the vehicle and then locks it, once before the copy and once after it.
  const identify = (record: StoredCase): void => {
    nameVehicle(record.vehicle_data, alvaComfort, 'en')
    lockVehicle(record, 'en')
  }
  // Gives the target an identified vehicle of its own, so that the copy has something to replace.
  cases.update(id, (record) => {
    record.vehicle_data.vehicle_vin = 'WNVAL15C7N2055301'
    identify(record)
  })
  await service.copyVehicleFromCase(id, 'nordlicht', sampleCaseId(1))
  const { vehicle_data } = cases.update(id, (record) => {
    // The extra is selected after the copy, and the vehicle is then removed and identified anew
    // within the same update. The selection has to outlast both steps.
    record.vehicle_data.vehicle_equipment!.optional!.find(({ zav_id }) => zav_id === 230)!.selected = true
    removeVehicle(record, '')
    identify(record)
  })!
  expect(vehicle_data.vehicle_equipment!.optional!.find(({ zav_id }) => zav_id === 230)!.selected).toBe(true)
})
