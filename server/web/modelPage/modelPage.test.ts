/*
 * Drives the vehicle and equipment pages through a running server, as a browser would, and checks
 * what ends up in the contract. Each test gets its own server and a signed-in visitor who has
 * opened the same contract, so a test may alter it freely. A test usually prepares the contract
 * directly in the store, posts a form, then looks at the stored contract, the data of a page or
 * the status of the answer. The helpers below read the store and the page anew at each call, so
 * their results have to be taken before a post when old and new are compared.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { ModelPageData } from '../../../www/zod/standIn/modelPage/records.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { changeContract, findContract, recalculateContract, type Contract } from '../../offlineService/contracts.ts'
import { tyreSizes } from '../../sampleCar/tyres.ts'
import { heatedWindscreen, windscreenDvn } from '../../sampleCar/windscreens.ts'
import { sampleCaseId } from '../../sampleCases/buildCase.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { readyToValue } from '../../valuation/testing/readyToValue.ts'
import { valuate } from '../../valuation/valuate.ts'
import { Visitor } from '../testing/visitor.ts'

const id = '600005'
const [mira, van] = ['019100400020001', '029100600020001']

let server: RunningServer
let anna: Visitor
beforeEach(async () => {
  server = await startServer()
  anna = await (await new Visitor(server).signIn()).open(id)
})
// Returns the promise of close, so that vitest waits for the server to end before the next test
// starts one.
afterEach(() => server.close())

const stored = () => findContract(server.world.store, id)
/**
 * Goes past the pages and their checks. Object.assign replaces whole members, so a test that
 * changes one name of the vehicle has to spread the rest of it.
 */
const change = (members: Partial<Contract>) =>
  changeContract(server.world.store, id, (one) => Object.assign(one, members))
const vehiclePage = async () => (await anna.page<ModelPageData>('modelPage')).data

/** The first fields are those that the user has changed. */
const post = (page: string, changed: Record<string, string>, more: Record<string, string> = {}) =>
  anna.request('dispatcher--/menu', {
    componentName: `vehicleRepair.${page}`,
    target: 'globalNext',
    'changed[]': Object.keys(changed),
    ...changed,
    ...more,
  })

test.each([
  ['true', false],
  ['false', true],
])(
  'another main type with removeParts %s: positions are left %s, and the result follows',
  async (removeParts, areLeft) => {
    // The "x" is no code. Its field only has to be among the changed ones for the vehicle in
    // selSubType to be taken; without selSubType the same "x" is refused, as a test further down
    // shows.
    await post('modelPage', { txtECode: 'x' }, { selSubType: mira, removeParts })
    const { vehicle, eCode, positions, result, isResultObsolete } = stored()
    // The stored code is the first eight digits of the chosen one in groups: 019100400020001
    // becomes "01 910 040". The page still gets the full number.
    expect([vehicle.mainType, eCode, isResultObsolete]).toEqual(['Mira', '01 910 040', false])
    expect([positions.length > 0, result!.net > 0]).toEqual([areLeft, areLeft])
    expect((await vehiclePage()).facts.initialECode).toBe(mira)
  },
)

test('a van has no drawings and its own equipment; a freely named vehicle has none to choose', async () => {
  change({ equipment: [101, 206] })
  await post('modelPage', { txtECode: 'x' }, { selSubType: van })
  // Of the two numbers only 206 remains for the van; 101 is dropped with the car.
  expect(stored()).toMatchObject({ vehicleKey: '', equipment: [206] })
  await post('modelPage', { chkDisengaged: 'true' }, { txtManufacturer: 'Own', txtMainType: 'Kit' })
  expect((await vehiclePage()).vehicle).toMatchObject({ eCode: '', names: ['Own', 'Kit', ''] })
  expect((await anna.page('equipmentPage')).data).toMatchObject({ groups: [] })
})

test('a freely named vehicle that is calculated by the drawings of a car has the windscreen and rims that are chosen', async () => {
  change({ ownECode: '', positions: [{ type: 1, processNumber: windscreenDvn, repairCode: 'E', lnr: 1 }] })
  expect((await anna.page('equipmentPage')).data).toMatchObject({ groups: [{ id: 'rims' }, { id: 'windscreen' }] })
  // Calculated here because the change above only writes to the store. This gives the price of the
  // parts with the plain windscreen, to compare with the heated one.
  const { parts } = recalculateContract(server.world.store, id).result!
  await post('equipmentPage', { windscreen: String(heatedWindscreen.av) })
  expect(stored().result!.parts).toBeGreaterThan(parts)
})

test('positions that are kept for a vehicle without drawings say which part they are for', async () => {
  // Taken before the post: the positions get a name of their own, but the total must not move.
  const { net } = stored().result!
  await post('modelPage', { txtECode: 'x' }, { selSubType: van })
  expect(stored().positions).toMatchObject(
    ['Front', 'Front', 'Rear', 'Rear'].map((place) => ({ processName: `${place} door left`, isManualName: true })),
  )
  expect(stored().result!.net).toBe(net)
})

test('the same vehicle chosen again keeps its names and all its equipment', async () => {
  const own = { vehicle: { ...stored().vehicle, mainType: 'Alva Taxi' }, equipment: [101, 230] }
  const { vin } = change(own)
  // Choosing the code that the page already shows must not reset "Alva Taxi" to the name in the
  // catalogue. The choice still counts, which shows in vinAtLastChoice.
  await post('modelPage', { chosenByHand: 'true' }, { selSubType: (await vehiclePage()).vehicle.eCode })
  expect(stored()).toMatchObject({ ...own, vinAtLastChoice: vin })
})

test('only changed fields are stored, and removeParts alone removes nothing', async () => {
  const before = stored()
  const changed = { txtMiles: '12.345', txtConstructionTime: '03/2021' }
  // The fields of the third argument are posted but not listed in "changed[]", so changedFieldsIn
  // skips them. That is why the old VIN, the vehicle and the positions survive although other
  // values were sent.
  await post('modelPage', changed, { txtVin: 'OLD', selSubType: mira, removeParts: 'true' })
  expect(stored()).toMatchObject({ vin: before.vin, eCode: before.eCode, positions: before.positions })
  // The dot in "12.345" is read as a separator of thousands, not as a decimal point.
  expect((await vehiclePage()).vehicle).toMatchObject({ cafiMilesTacho: '12345', constructionMonth: '03/2021' })
})

test.each<[Contract['profile'], string, ModelPageData['additionalInfo']]>([
  ['italy', 'txtMiles', undefined],
  ['austria', 'txtKilometerMiles', 'mileage'],
  ['switzerland', 'txtMiles', 'full'],
])('miles are asked for only where odometers count them: %s', async (profile, nameOnFirstPage, additionalInfo) => {
  change({ profile })
  // The first page names the field differently by profile, yet the value has to arrive in the same
  // member of the vehicle.
  await post('contractOpeningPage', { [nameOnFirstPage]: '1200' })
  const { data } = await anna.page<ModelPageData & { chapters: unknown[] }>('modelPage')
  // The second chapter exists only where there is additional information, so Italy has one chapter
  // and the other two have two.
  expect(data).toMatchObject({ vehicle: { cafiMilesTacho: '1200' }, chapters: { length: additionalInfo ? 2 : 1 } })
  expect(data.additionalInfo).toBe(additionalInfo)
})

// The three cases are a code without a chosen vehicle, a month far in the future and a day that
// does not exist.
test.each<Record<string, string>>([{ txtECode: 'x' }, { txtConstructionTime: '01/2999' }, { lastMFK: '31.02.2024' }])(
  'with %o nothing is stored, but on the way back the rest is',
  async (wrong) => {
    const before = stored()
    expect((await post('modelPage', { txtMiles: '5', ...wrong })).status).toBe(400)
    expect(stored()).toEqual(before)
    // Going forward, one wrong field holds back the whole form. Going back must stay possible, so
    // the wrong field is dropped and the 5 miles are kept.
    await post('modelPage', { txtMiles: '5', ...wrong }, { target: 'globalBack' })
    const vehicleDetails = { ...before.vehicleDetails, miles: 5 }
    // The time of change is copied from the result, since it cannot be known beforehand;
    // everything else must be as before.
    expect(stored()).toEqual({ ...before, vehicleDetails, modified: stored().modified })
  },
)

test('a new contract is identified by its VIN until somebody has chosen a vehicle', async () => {
  const vin = 'WNVMR10C0N2090105'
  change({ vin, positions: [] })
  expect((await vehiclePage()).facts.doVinRequest).toBe(true)
  const ask = async (typed: string) => (await anna.call('vehicleRepair.modelPage', 'vinRequest', { vin: typed })).json()
  // Small letters are accepted, while a VIN that is cut short gives an empty answer instead of an
  // error.
  expect([await ask(vin.toLowerCase()), await ask('WNVMR10C')]).toEqual([{ eCode: mira }, {}])
  await post('modelPage', { txtECode: 'x' }, { selSubType: van })
  expect((await vehiclePage()).facts.doVinRequest).toBe(false)
})

test('equipment: ticks come and go, one of a kind is fitted, and what the app has added stays', async () => {
  change({ equipment: [101, 205, 250, 501, 401] })
  await post('equipmentPage', { av101: '', av210: '210', rims: '502', windscreen: '0' })
  // Traced from the start: 101 is unticked, 210 ticked, 501 gives way to 502, and "0" takes out
  // 250 without adding a number. 205 and 401 were not in the form and stay.
  expect(stored().equipment.toSorted()).toEqual([205, 210, 401, 502])
  // 210 is a valid extra but not a rim, so it is not found in the group that the field names.
  expect((await post('equipmentPage', { rims: '210' })).status).toBe(404)
})

test('extras and rims that are ticked in one calculation are those of the case, whose vehicle is worth more by them, and of the others', async () => {
  const { store } = server.world
  // Reads the case again at each call, so that the value follows what the last post has passed on
  // to it.
  const record = () => readyToValue(store.collection<CaseRecord>('case').get(sampleCaseId(3))!)
  const [first, second] = record().calculations.calculations.map((own) => String(own.zav_contract_number))
  await anna.open(first!)
  const tick = async (changed: Record<string, string>) => {
    await post('equipmentPage', changed)
    // Only the first contract was posted to; the equipment of the second shows whether the choice
    // went through the case to the other calculation.
    return { value: valuate(record()).equipment_gross, other: findContract(store, second!).equipment }
  }
  const before = valuate(record()).equipment_gross
  const { value, other } = await tick({ av402: '402', rims: '502' })
  expect(value).toBeGreaterThan(before)
  expect(other).toEqual(expect.arrayContaining([402, 502]))
  const { value: former, other: back } = await tick({ av402: '' })
  // Unticking 402 must lower the value again and reach the other contract too, so removal is
  // passed on just like addition.
  expect(former).toBeLessThan(value)
  expect(back).not.toContain(402)
})

test('the glass that a VIN tells is fitted, unless another was chosen', async () => {
  // The two VINs differ in one character, and that alone decides whether 251 is fitted.
  const [plain, reflecting] = ['WNVAL15C0N2090105', 'WNVAL15C0P2090105']
  const heated = [205, 250]
  change({ equipment: [205] })
  await post('modelPage', { txtVin: reflecting })
  expect(stored().equipment).toEqual([205, 251])
  await post('contractOpeningPage', { txtVin: plain })
  // Glass that came with a VIN leaves with it, and a VIN typed on the first page works the same
  // way as one typed here.
  expect(stored().equipment).toEqual([205])
  change({ equipment: heated })
  await post('modelPage', { txtVin: reflecting })
  // 250 was chosen, so the VIN that would bring 251 changes nothing.
  expect(stored().equipment).toEqual(heated)
})

test('a new tyre size drops the brand and price of its axle only', async () => {
  const [first, second] = tyreSizes
  const own = { mreiLnr: first!.lnr, brand: 1, priceMan: 99 }
  change({ tires: { 0: own, 1: own, 100: own } })
  // One case for each axle: the same size again, which keeps brand and price; another size, which
  // drops both; and an empty one, which removes the entry.
  const sizes = { axle0: String(first!.lnr), axle1: String(second!.lnr), axle100: '' }
  await anna.call('standIn.vehicleWidgets', 'saveTires', sizes)
  const chosen = { mreiLnr: sizes.axle1, priceAvg: second!.price }
  expect(stored().tires).toEqual({ 0: own, 1: chosen })

  // A price entered before any size was known belongs to no other tyre, so it stays when the first
  // size is chosen.
  change({ tires: { 1: { priceMan: 180 } } })
  await anna.call('standIn.vehicleWidgets', 'saveTires', { axle1: sizes.axle1 })
  expect(stored().tires).toEqual({ 1: { ...chosen, priceMan: 180 } })
})

test('a read-only contract takes none of it', async () => {
  change({ profile: 'readOnly' })
  const answers = [
    await post('modelPage', { txtMiles: '5' }),
    await post('equipmentPage', { av210: '210' }),
    await anna.call('standIn.vehicleWidgets', 'saveTires', { axle0: '' }),
  ]
  // Status 423 means "locked". The pages and the tyre widget are separate ways in, so each is
  // tried on its own.
  expect(answers.map(({ status }) => status)).toEqual([423, 423, 423])
})
