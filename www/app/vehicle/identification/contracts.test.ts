/*
 * Checks how a stored calculation, here called contract, follows the case it belongs to: which
 * edits of vehicle, tyres, claim and parties it takes over, and which of its own entries outlast
 * them. The tests open the same sample case, set the contract up through `change`, edit the case
 * through the page or its services, and read the contract again. The readers fetch from the store
 * at every call, so they show the state after the latest edit. Where money matters, the contract
 * is calculated anew with one or two positions of known price.
 */
import { expect, test } from 'vitest'
import { calculate } from '../../../../server/calculation/calculate.ts'
import { outdatedNotice } from '../../../../server/documents/outdatedNotice.ts'
import { changeContract, findContract, listContracts } from '../../../../server/offlineService/contracts.ts'
import { carKey } from '../../../../server/sampleCar/vehicle.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import { withVehicle } from '../services.ts'
import { openIdentification } from './testing/openIdentification.ts'

/** A Norvan Alva whose first calculation has marked parts and a result. */
async function openCalculatedCase() {
  const { world, page, main, services } = await openIdentification({ sample: 1 })
  const { store } = world
  const { id } = listContracts(store, 'nordlicht').find(({ caseId }) => caseId === page.caseId)!
  return {
    services,
    storedCase: () => store.collection<CaseRecord>('case').get(page.caseId)!,
    contract: () => findContract(store, id),
    // Object.assign replaces whole members, so a test that alters one entry of `insurance`,
    // `tires` or `parties` spreads the present ones around it. This writes to the contract past
    // the case, and so stands for what is typed in the calculation itself.
    change: (members: object) => changeContract(store, id, (contract) => Object.assign(contract, members)),
    edit: (name: string, value: string) => page.patch([replaceOperation(`vehicle_data.${name}`, value)]),
    editClaim: (name: string, value: string) => page.patch([replaceOperation(`admin_data.${name}`, value)]),
    answer: (name: string, value: boolean | null) => page.patch([replaceOperation(`result.vehicle.${name}`, value)]),
    async identifyAnew(vin: string) {
      // The removal comes before the new VIN, and the VIN before the identification, which takes
      // no argument and has to find it in the page's data.
      await main.removeAndRefreshVehicle()
      page.vehicleData.vehicle_vin = vin
      await main.runVINIdentification()
    },
  }
}

const farid = 'LVRFD20D1N1200088'

// The rows differ in what frees the contract for another model: an empty vehicle key, or no
// positions. The untouched one has marked parts and stays an Alva. The positions are compared with
// those from before the identification, so none of the three may lose or gain one.
test.each([
  ['that was begun without a vehicle takes the identified one', { vehicleKey: '', eCode: '' }, 'Farid Touring'],
  ['without positions takes another model', { positions: [] }, 'Farid Touring'],
  ['with marked parts keeps its model', {}, 'Alva'],
])('a calculation %s', async (_, members, mainType) => {
  const { contract, change, identifyAnew } = await openCalculatedCase()
  const { positions } = change(members)
  await identifyAnew(farid)
  expect(contract()).toMatchObject({ vehicleKey: carKey, vehicle: { mainType }, positions })
})

test('a calculation that is not for the vehicle of its case says so, on the screen and on paper', async () => {
  const { contract, storedCase, services, identifyAnew } = await openCalculatedCase()
  // One inner list for each calculation of the case: [[]] is a single calculation without doubts.
  const otherModel = async () =>
    (await services.caseCalculationsService.getCaseCalculations(storedCase().id)).content!.map(({ doubts }) => doubts)
  const notices = () => JSON.stringify(outdatedNotice(storedCase(), contract(), 'en'))
  expect([await otherModel(), notices()]).toEqual([[[]], '[]'])
  // The contract has marked parts and keeps its model, so it now differs from the case;
  // identifying an Alva again below takes the doubt away.
  await identifyAnew(farid)
  expect([await otherModel(), notices()]).toEqual([
    [[{ kind: 'otherModel', model: 'Norvan Alva' }]],
    expect.stringContaining('Norvan Alva'),
  ])
  await identifyAnew('WNVAL15C7N2055399')
  expect(await otherModel()).toEqual([[]])
})

test('a calculation takes the corrected VIN of the same model, with the windscreen that it tells of', async () => {
  const { contract, change, identifyAnew } = await openCalculatedCase()
  // The windscreen is the only position, so the sum of the parts is its price. The two VINs differ
  // in one letter, P against N, and lead to 447 and 389.
  change({ positions: [{ type: 1, processNumber: 44910, repairCode: 'E' }] })
  for (const [vin, paid] of [
    ['WNVAL15C7P2055399', 447],
    ['WNVAL15C7N2055399', 389],
  ] as const) {
    await identifyAnew(vin)
    expect([contract().vin, calculate(contract()).parts]).toEqual([vin, paid])
  }
})

test('a calculation takes what is changed in the case, and keeps what was set in itself', async () => {
  const { contract, change, edit } = await openCalculatedCase()
  await edit('vehicle_construction_time', '2020-03-01')
  expect(contract()).toMatchObject({ constructionTime: 6030, isResultObsolete: false })

  // The time differs from the 6030 that came from the case, so it counts as the contract's own.
  // The edit of the plate has to bring the plate and leave both of these alone.
  const own = { constructionTime: 6010, equipment: [999] }
  change(own)
  await edit('vehicle_plate_number', 'HH-XY 1')
  expect(contract()).toMatchObject({ ...own, vehicleDetails: { plate: 'HH-XY 1' } })
})

test('a new tyre costs what the mounted one does, unless another was chosen in the calculation', async () => {
  const { contract, change, services, storedCase } = await openCalculatedCase()
  const mount = (path: string, value: string | number) =>
    services.caseService.patchAxles(storedCase().id, 'mounted', 1, [replaceOperation(path, value)])
  const prices = () => calculate(contract()).lines.flatMap(({ parts }) => parts || [])
  const [front, rear] = [12030, 12230].map((processNumber) => ({ type: 1, processNumber, repairCode: 'E' }))
  change({ positions: [front, rear] })
  expect(prices()).toEqual([92, 92])
  await mount('tire_id', '7321')
  expect(prices()).toEqual([115.5, 92])
  // `tires` counts from 0 while the axles count from 1: this is the rear tyre. Mounting another
  // size at the front then moves the front price to 118, while the rear keeps to its chosen tyre
  // at 139.
  change({ tires: { ...contract().tires, 1: { mreiLnr: '7711' } } })
  await mount('dimension', '225/45 R17 94W')
  expect(prices()).toEqual([118, 139])
})

// Each row gives the edits of the front axle in order, the contract's own tyre and the price to be
// paid. A price of 0 counts as none and leaves 92. A later tyre id drops an earlier price: 130,
// then '7321', gives 115.5. A price in the contract (80) stays when a tyre is merely named, but
// gives way to 152 for another size.
test.each<[string, [path: string, value: string | number][], own: object | undefined, paid: number]>([
  ['of a size without its load', [['dimension', '215/55r18']], undefined, 152],
  ['with a price of its own', [['price', 130]], undefined, 130],
  ['that is valued at nothing, but not for nothing', [['price', 0]], undefined, 92],
  [
    'that is named again without one',
    [
      ['price', 130],
      ['tire_id', '7321'],
    ],
    undefined,
    115.5,
  ],
  [
    'of a size that nobody lists',
    [
      ['tire_id', '7321'],
      ['dimension', '235/35 R19'],
    ],
    undefined,
    118,
  ],
  [
    'of such a size with a price of its own',
    [
      ['dimension', '235/35 R19'],
      ['price', 180],
    ],
    undefined,
    180,
  ],
  ['that has a price in the calculation', [['tire_id', '7321']], { mreiLnr: '7311', priceMan: 80 }, 80],
  ['that has a price there for another size', [['dimension', '215/55 R18']], { mreiLnr: '7311', priceMan: 80 }, 152],
])('a new tyre follows the mounted one %s', async (_, edits, own, paid) => {
  const { contract, change, services, storedCase } = await openCalculatedCase()
  change({ positions: [{ type: 1, processNumber: 12030, repairCode: 'E' }], ...(own && { tires: { 0: own } }) })
  // One after the other, because the order of the edits decides the result.
  for (const [path, value] of edits)
    await services.caseService.patchAxles(storedCase().id, 'mounted', 1, [replaceOperation(path, value)])
  expect(calculate(contract()).parts).toBe(paid)
})

test('a new tyre of an axle without a size has that of the other axle, else that of the series', async () => {
  const { contract, change, services, storedCase } = await openCalculatedCase()
  change({ positions: [{ type: 1, processNumber: 12230, repairCode: 'E' }] })
  const paidAfter = async (axle: number, dimension: string) => {
    await services.caseService.patchAxles(storedCase().id, 'mounted', axle, [replaceOperation('dimension', dimension)])
    return calculate(contract()).parts
  }
  // The one position is the rear tyre. Its own size still holds when the front changes (92); once
  // emptied it takes the front's 215/55 R18 (152); with both empty the series counts (92). The
  // steps build on one another.
  expect(await paidAfter(1, '215/55 R18')).toBe(92)
  expect(await paidAfter(2, '')).toBe(152)
  expect(await paidAfter(1, '')).toBe(92)
})

test('a new spare tyre has the size of the old one', async () => {
  const { contract, change, services, storedCase } = await openCalculatedCase()
  // The spare tyre is a position of its own and follows the 'spare' axles, not the mounted ones.
  change({ positions: [{ type: 1, processNumber: 12240, repairCode: 'E' }] })
  await services.caseService.patchAxles(storedCase().id, 'spare', 1, [replaceOperation('dimension', '215/55 R18')])
  expect(calculate(contract()).parts).toBe(152)
})

test('other rims than those of the series have other tyres, whose size only the calculation may know', async () => {
  const { contract, change, services, storedCase } = await openCalculatedCase()
  await services.caseService.resetAxles(storedCase().id, 'mounted', {})
  change({ positions: [{ type: 1, processNumber: 12030, repairCode: 'E' }] })
  const wanted = () => calculate(contract()).lines.map(({ name, parts }) => [name.en, parts])
  const fitRims = async (selected: boolean) => {
    // The rim is read from the stored case at each call, since its kind and zav_id address the
    // equipment to patch.
    const { zav_id, kind } = storedCase().vehicle_data.vehicle_equipment!.optionalRim![0]!
    const rims = { id: storedCase().id, kind, zav_id }
    await withVehicle(services).caseEditService.equipmentPatch(rims, [replaceOperation('selected', selected)])
    return wanted()[0]
  }
  // Rims whose tyre size is not known leave the size out of the name and cost 118; without them
  // the series size returns with 92. Equipment 502 set in the contract itself has the same effect
  // as the rims selected in the case.
  expect(await fitRims(true)).toEqual(['Tyre left', 118])
  expect(await fitRims(false)).toEqual(['Tyre left (205/55 R16 91V)', 92])
  change({ equipment: [502] })
  expect(wanted()[0]).toEqual(['Tyre left', 118])
  change({ equipment: [] })
  expect(wanted()[0]).toEqual(['Tyre left (205/55 R16 91V)', 92])
  // The tyre chosen in the contract supplies the size that the rims leave open, so the name has
  // one again.
  change({ tires: { ...contract().tires, 0: { mreiLnr: '7711', priceAvg: 139 } } })
  expect(await fitRims(true)).toEqual(['Tyre left (225/40 R18 92Y)', 139])
})

test('rims of the size that the series has keep its tyres', async () => {
  const { contract, change, services, storedCase } = await openCalculatedCase()
  const { caseService } = services
  await caseService.resetAxles(storedCase().id, 'mounted', {})
  // The series gets the size that goes with 502, so those rims change nothing, whereas 501 moves
  // the price from 152 to 118.
  await caseService.patchAxles(storedCase().id, 'serial', 1, [replaceOperation('dimension', '215/55 R18 95T')])
  change({ positions: [{ type: 1, processNumber: 12030, repairCode: 'E' }] })
  const paidWith = (...equipment: number[]) => {
    change({ equipment })
    return calculate(contract()).parts
  }
  // The calls run from left to right on the same contract; the second 502 shows that 501 leaves
  // nothing behind.
  expect([paidWith(), paidWith(502), paidWith(501), paidWith(502)]).toEqual([152, 152, 118, 152])
})

test('a calculation is printed with the claim number that came after it, and with what was typed in itself', async () => {
  const { contract, change, editClaim } = await openCalculatedCase()
  expect(contract().insurance.coverType).toBe('0')
  const own = { policyNumber: 'HS-K-1', coverType: '2' }
  change({ insurance: { ...contract().insurance, ...own } })
  await editClaim('claim_number', 'HS-26-9')
  await editClaim('case_no', 'HH-5000')
  expect(contract()).toMatchObject({ name: 'HH-5000', insurance: { ...own, claimNumber: 'HS-26-9' } })
  // The name begins with the case number; when that becomes HH-5001, the beginning is exchanged
  // and the added ' · Front door' stays.
  change({ name: 'HH-5000 · Front door' })
  await editClaim('case_no', 'HH-5001')
  expect(contract().name).toBe('HH-5001 · Front door')
})

test('a calculation is printed with what the results say on assignment and input tax, and else with the owner’s own answer', async () => {
  const { contract, answer, services, storedCase } = await openCalculatedCase()
  const known = () => [contract().insurance.hasAssignment, contract().parties.owner?.deductsTax]
  const owner = storedCase().participants.participants.find(({ type }) => type?.includes('VO'))!
  const { caseParticipantsService: parties } = services
  await parties.updateParticipant(storedCase().id, owner.id, [replaceOperation('tax_deduction', true)])
  expect(known()).toEqual([undefined, true])
  await answer('notice_of_assignment', true)
  await answer('tax_deduction', false)
  expect(known()).toEqual([true, false])
  // Null withdraws the answer, so the owner's own true counts again in place of false; the
  // assignment keeps its answer.
  await answer('tax_deduction', null)
  expect(known()).toEqual([true, true])
})

test('a calculation knows the third party’s number plate before and after it is known who drove', async () => {
  const { contract, change, edit, services, storedCase } = await openCalculatedCase()
  const opponent = () => contract().parties.opponent
  await edit('vehicle_plate_number_opponent', 'HH-OP 77')
  expect(opponent()).toMatchObject({ name: '', plate: 'HH-OP 77' })

  const { caseParticipantsService: parties } = services
  const [caseId, type] = [storedCase().id, { type: ['OP'], type_label: '' }]
  const { participant } = await parties.createParticipant(caseId, type)
  await parties.updateParticipant(caseId, participant!.id!, [replaceOperation('name1', 'Ole Petersen')])
  expect(opponent()).toMatchObject({ name: 'Ole Petersen', plate: 'HH-OP 77' })

  // The city is typed in the contract alone; the next plate must land beside it and not replace
  // the party.
  change({ parties: { ...contract().parties, opponent: { ...opponent(), city: 'Kiel' } } })
  await edit('vehicle_plate_number_opponent', 'HH-OP 78')
  expect(opponent()).toMatchObject({ name: 'Ole Petersen', city: 'Kiel', plate: 'HH-OP 78' })
})

test('what was typed of the vehicle in a calculation outlasts the identification of another model', async () => {
  const { contract, change, identifyAnew } = await openCalculatedCase()
  const typed = { condition: 'Well kept', generalInspection: '2031-05' }
  change({ positions: [], vehicleDetails: typed })
  await identifyAnew(farid)
  expect(contract()).toMatchObject({ vehicle: { mainType: 'Farid Touring' }, vehicleDetails: typed })
})

test('a colleague’s language changes nothing in a calculation', async () => {
  const { contract, change, edit, services } = await openCalculatedCase()
  change({ vehicleDetails: { colour: 'Night blue' } })
  await services.i18nService.setLanguage('de')
  // The edit under the new language brings data of the case over again; the colour already in the
  // contract has to stay as it was.
  await edit('vehicle_plate_number', 'HH-XY 1')
  expect(contract().vehicleDetails).toMatchObject({ colour: 'Night blue', plate: 'HH-XY 1' })
})

test('a calculation has the plate which the case got with another vehicle, also when it starts anew for that', async () => {
  const { contract, change, edit, identifyAnew, services, storedCase } = await openCalculatedCase()
  await identifyAnew(farid)
  await edit('vehicle_plate_number', 'HH-FT 88')
  // The marked parts hold the contract to the Alva, yet the plate of the case reaches it.
  expect(contract()).toMatchObject({ vehicle: { mainType: 'Alva' }, vehicleDetails: { plate: 'HH-FT 88' } })
  change({ positions: [], vehicleDetails: { ...contract().vehicleDetails, condition: 'Well kept' } })
  const { calculations } = storedCase().calculations
  // With the positions gone, calculating starts the contract anew for the case's vehicle; plate
  // and condition have to survive that.
  await services.caseCalculationsService.calculationCalculate(storedCase().id, calculations[0]!.id)
  expect(contract()).toMatchObject({
    vehicle: { mainType: 'Farid Touring' },
    vehicleDetails: { plate: 'HH-FT 88', condition: 'Well kept' },
  })
})
