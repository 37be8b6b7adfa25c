import { describe, expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import type { CaseAnswer, CaseCollaborators, CaseData } from './case.ts'
import { CaseEntity } from './caseEntity.ts'
import { CaseFactoryService } from './caseFactoryService.ts'
import { EntitySkeleton } from './entitySkeleton.ts'

interface Vehicle {
  vin: unknown
}

function setUp(answer: Partial<CaseAnswer> = {}) {
  const get = vi.fn(async (): Promise<CaseAnswer> => ({ resultCode: 'OK', ...answer }))
  const patch = vi.fn(async (): Promise<CaseAnswer> => ({ resultCode: 'OK', ...answer }))
  class CaseService {
    /**
     * A private field cannot be read through a Vue proxy, so `format` would throw if a reactive
     * case wrapped its services.
     */
    #formatted = 0
    get = get
    patch = patch
    format(record: CaseData): CaseData {
      // The counter leaves a mark in the record that tells how often it was formatted.
      return Object.assign(record, { formatted: ++this.#formatted })
    }
    isZAZSelected = (): boolean => true
  }
  // The Audatex stub says yes for every case until the selected vehicle is asked for; then the id
  // must be `Q`.
  const collaborators: CaseCollaborators<Vehicle> = {
    caseService: new CaseService(),
    audatexService: { caseHasAudatexVehicleFromQapter: (record, selectedOnly) => !selectedOnly || record.id === 'Q' },
    // Reads the record while the vehicle is built, so `vin` proves that the data was set first.
    createVehicle: (caseInstance) => ({ vin: caseInstance.getProperty('vehicle_data.vehicle_vin') }),
  }
  return { factory: new CaseFactoryService(collaborators), get, patch }
}

/**
 * A function, because cases change their record in place and each test needs a fresh one.
 */
const record = (): CaseData => ({
  id: '7',
  vehicle_data: { vehicle_vin: 'V' },
  sub_vehicles: [{ id: 'a' }, { id: 'b' }],
})

describe('loading a case', () => {
  it('takes over a record that is there without a request', async () => {
    const { factory, get } = setUp()
    const onDataRetrieved = vi.fn()
    const given = record()
    const caseInstance = await factory.getCase('7', { onDataRetrieved }).init(given)
    expect(caseInstance.getData()).toBe(given)
    expect([given['formatted'], caseInstance.getVehicle()]).toEqual([1, { vin: 'V' }])
    // The callback belongs to `retrieveData`, which a given record bypasses.
    expect([get, onDataRetrieved].map((called) => called.mock.calls.length)).toEqual([0, 0])
  })

  it('reads it from the server otherwise, and keeps the vehicle when it reads again', async () => {
    const { factory } = setUp({ casedata: record() })
    const onDataRetrieved = vi.fn()
    const caseInstance = await factory.getCase('7', { onDataRetrieved }).init()
    const vehicle = caseInstance.getVehicle()
    expect(vehicle).toEqual({ vin: 'V' })
    await caseInstance.retrieveData()
    // `init` builds the vehicle and a reload replaces just the data, so pages can hold on to the
    // facade.
    expect(caseInstance.getVehicle()).toBe(vehicle)
    expect(onDataRetrieved.mock.calls).toEqual([[caseInstance], [caseInstance]])
  })

  it('fails with the request', async () => {
    const { factory, get } = setUp()
    get.mockRejectedValue(new Error('offline'))
    const caseInstance = factory.getCase('7')
    await expect(caseInstance.init()).rejects.toThrow('offline')
    // The rejection leaves `init` before the vehicle is built.
    expect(caseInstance.getVehicle()).toBeUndefined()
  })
})

describe('storing in a case', () => {
  it('sends several values in order and merges the answer', async () => {
    const { factory, patch } = setUp({ casedata: { sub_vehicles: [{ id: 'c' }] } })
    const caseInstance = factory.generateCaseEntityFromCaseData(record())
    await caseInstance.storeProperties({ 'vehicle_data.vehicle_uvt': true, 'vehicle_data.vehicle_phantom': null })
    const operations = [
      { op: 'replace', path: 'vehicle_data/vehicle_uvt', value: true },
      { op: 'remove', path: 'vehicle_data/vehicle_phantom' },
    ]
    expect(patch.mock.calls).toEqual([['7', operations, undefined]])
    // The answer merges by index: `c` takes the place of `a`, and `b` stays because the answer has
    // no second element.
    expect(caseInstance.getSubVehicles()).toEqual([{ id: 'c' }, { id: 'b' }])
    // The value was sent but not written locally, and the answer did not bring it back.
    expect(caseInstance.hasProperty('vehicle_data.vehicle_uvt')).toBe(false)
    // No values make no operations, so the number of requests stays at one.
    await caseInstance.storeProperties({})
    expect(patch).toHaveBeenCalledTimes(1)
  })

  it('sends a single null as a value, also for a page that made the case reactive', async () => {
    const { factory, patch } = setUp()
    const given = record()
    const caseInstance = reactive(await factory.getCase('7').init(given))
    // Unlike `storeProperties`, which turns null into a removal, this method sends it as a
    // `replace`.
    const answer = await caseInstance.storeProperty('vehicle_data.vehicle_manual', null, { updateCaseNo: true })
    const operations = [{ op: 'replace', path: 'vehicle_data/vehicle_manual', value: null }]
    expect(patch).toHaveBeenCalledWith('7', operations, { updateCaseNo: true })
    // An answer without `casedata` leaves the record as it was.
    expect([answer, given]).toEqual([{ resultCode: 'OK' }, { ...record(), formatted: 1 }])
    await expect(caseInstance.init(given)).resolves.toBe(caseInstance)
  })
})

describe('questions to a case', () => {
  const about = (members: CaseData) => setUp().factory.generateCaseEntityFromCaseData(members)

  // A missing member means the case's own id. One that holds null counts as a selection, since
  // presence is what is checked.
  it.each([
    [{ id: '7' }, '7', false],
    [{ id: '7', vehicles_selected: 'b' }, 'b', true],
    [{ id: '7', vehicles_selected: null }, null, true],
  ])('which vehicle is selected in %j', (members, id, selected) => {
    expect([about(members).getSelectedVehicleId(), about(members).hasSelectedVehicle()]).toEqual([id, selected])
  })

  // Only the first dot separates section from code: `PRINT.A.1` looks for `A.1` in `PRINT`. A
  // section alone needs just to exist.
  it.each([
    ['PRINT', true],
    ['PRINT.A.1', true],
    ['PRINT.B', false],
    ['OTHER', false],
    ['OTHER.A.1', false],
  ])('whether it has the service %s', (service, expected) => {
    expect(about({ services: { PRINT: ['A.1'] } }).hasService(service)).toBe(expected)
  })

  it('what a missing member stands for, who else has the record, and the rest', () => {
    const given: CaseData = { nothing: null, sub_vehicles: [{ id: 'a', main_vehicle: true }] }
    const caseInstance = about(given)
    // A main vehicle does not count as a sub-vehicle, so a list with nothing else gives false.
    expect([caseInstance.getId(), caseInstance.hasSubVehicles()]).toEqual(['', false])
    expect([caseInstance.getProperty('missing', 5), caseInstance.getProperty('nothing', 5)]).toEqual([5, null])
    // Keys are taken literally here: `a.b` becomes one member of that name, not a path as in
    // `setProperty`.
    caseInstance.setProperties({ 'a.b': 1 })
    expect(given['a.b']).toBe(1)
    // Both cases pass the vehicle check with the id `Q`, so the task id alone decides.
    expect(
      [about({ id: 'Q' }), about({ id: 'Q', audatex: { task_id: 't' } })].map((it) => it.hasZAZAudanetTask()),
    ).toEqual([false, true])
  })
})

it('lets any object know its case', () => {
  class Body extends CaseEntity(EntitySkeleton) {}
  const caseInstance = setUp().factory.getCase('7')
  // The case is null until it is set, and `setCase` returns the object for chaining.
  expect([new Body({}).getCase(), new Body({}).setCase(caseInstance).getCase()]).toEqual([null, caseInstance])
})
