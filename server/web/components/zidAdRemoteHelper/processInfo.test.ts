/*
 * Checks over real calls to a running server that part information, equipment questions and saves
 * agree with what the calculation makes of the same contract. The tests share one server and its
 * store, and each creates a contract of its own, so that they don't disturb one another. A visitor
 * signs in and opens that contract before calling an action, since the actions work on the
 * contract that is open. Results are then read from the answer, and in several tests also from the
 * store, which shows whether both sides follow the same rules.
 */
import { afterAll, expect, test } from 'vitest'
import type { ProcessInfoAnswer } from '../../../../www/zod/zaziduvarureriv/dialog/processInfo/types.ts'
import type { SaveAnswer } from '../../../../www/zod/zaziduvarureriv/controller/calculationController/types.ts'
import type { EquipmentEntry } from '../../../../www/zod/zaziduvarureriv/controller/neighbours.ts'
import type { InitialData, RepairPosition, SelectablePart } from '../../../../www/zod/zaziduvarureriv/model/records.ts'
import { startServer } from '../../../app.ts'
import { calculate } from '../../../calculation/calculate.ts'
import { invalidProcessesOf } from '../../../calculation/invalidProcesses.ts'
import { withRates, type CostRates } from '../../../costRates/rates.ts'
import { initialData } from '../../../offlineService/contractData.ts'
import { changeContract, createContract, findContract } from '../../../offlineService/contracts.ts'
import { Visitor } from '../../testing/visitor.ts'

const helper = 'zaziduvarureriv.ZidAdRemoteHelper'
const server = await startServer()
const { store } = server.world
afterAll(() => server.close())

// The columns are the name, the ticked equipment, the expected price and the expected part number.
// Equipment 240 and 241 leaves the windscreen at 389. The last row ticks 251 before 250 and still
// expects the heated one at 512, so the order of ticking doesn't decide.
test.each([
  ['nothing', [], 389, '544 191 00'],
  ['a van’s auxiliary heater and seat', [240, 241], 389, '544 191 00'],
  ['heating', [250], 512, '544 191 00 H'],
  ['reflecting glass', [251], 447, '544 191 00 W'],
  ['both, of which the heating stays', [251, 250], 512, '544 191 00 H'],
])('calculation and part information agree on the windscreen of a car with %s', async (_, selected, price, no) => {
  // It is stored with the plain number, although three rows expect a suffix. The number therefore
  // has to follow the equipment that is ticked afterwards, and can't simply be read back from the
  // position.
  const positions = [{ lnr: 1, type: 1, processNumber: 44_910, repairCode: 'E', partNumber: '544 191 00' } as const]
  const { id } = createContract(store, 'nordlicht', { positions, lastNumber: 1 })
  const anna = await (await new Visitor(server).signIn()).open(id)
  await anna.call(helper, 'updateEquipment', { equipment: JSON.stringify({ selected, deselected: [] }) })

  const answer = await anna.call(helper, 'getProcessInfo', { dvn: '44910', rcsSpecific: '{"E":true}' })
  // The first entry is the current number; the earlier version with its own suffix comes second.
  expect(((await answer.json()) as ProcessInfoAnswer).parts![0]).toMatchObject({ no, price })
  // The contract is looked up again because the call has changed the equipment in the store.
  expect(calculate(findContract(store, id)).lines[0]).toMatchObject({ partNumber: no, parts: price })
  const data = await anna.call(helper, 'getFullPartDataForDvns', { 'dvns[]': '44910' })
  const shown = { partNoLeft: no, priceLeft: price }
  expect(((await data.json()) as { parts: SelectablePart[] }).parts[0]).toMatchObject(shown)
})

/** An outer door skin, for which there are data of another model series only. */
const skin = { lnr: 1, type: 1, processNumber: 5231, repairCode: 'E' } as const
/**
 * Painting of the same part, as a position of its own, so that skin and paint can be accepted
 * separately.
 */
const paint = { ...skin, lnr: 2, repairCode: 'L', lacquerLevel: 4 }
const ownTime = { manualWorkTime: 1, time: 2 } as const

// The columns are the name, rates, positions, works reported as invalid, and the amounts for
// parts, hours and paint hours. Unaccepted work counts 0 and is reported. Acceptance on the skin
// alone gives 268 and 5.8 hours but leaves 5231L invalid; the rate for the whole calculation also
// brings the 1.3 paint hours. An entry of one's own can count and still be reported: a price of
// 200 without a time leaves 5231E on the list.
test.each<[string, CostRates, RepairPosition[], string[], number[]]>([
  ['nothing', {}, [skin, paint], ['5231E', '5231L'], [0, 0, 0]],
  ['the part', {}, [{ ...skin, crossSeries: true }, paint], ['5231L'], [268, 5.8, 0]],
  ['the calculation', { CalculationFactor: { crossSeries: 1 } }, [skin, paint], [], [268, 5.8, 1.3]],
  ['own entries', {}, [{ ...skin, price: 200, ...ownTime }], [], [200, 2, 0]],
  ['an own price alone', {}, [{ ...skin, price: 200 }], ['5231E'], [200, 0, 0]],
  ['an own time for the paint, without material', {}, [{ ...paint, ...ownTime }], ['5231L'], [0, 0, 2]],
  ['own paint', {}, [{ ...paint, ...ownTime, lacquerMaterial: 40 }], [], [0, 0, 2]],
  ['a flat price for paint with its material', {}, [{ ...paint, manualWorkTime: 6, price: 90 }], [], [0, 0, 0]],
])(
  'what the part information does not list counts once it is accepted: %s',
  async (_, rates, positions, invalid, amounts) => {
    const { id } = createContract(store, 'nordlicht', { positions, lastNumber: 2 })
    changeContract(store, id, (contract) => (contract.costRateFactors = withRates(contract.costRateFactors, rates)))
    const anna = await (await new Visitor(server).signIn()).open(id)
    const answer = await anna.call(helper, 'getProcessInfo', { dvn: '5231', rcsSpecific: '{"E":true,"C":true}' })
    const information = (await answer.json()) as ProcessInfoAnswer
    // This is the same for all rows: accepting data of another series changes what is counted, not
    // what the part information says about their origin.
    expect(information).toMatchObject({ partSpecific: false, lacquerSpecific: false })
    // Spot repair is paint, and has no row of its own.
    expect(information.work).toEqual({ E: { posNo: '5231 E', workTime: 5.8, specific: false } })
    const contract = findContract(store, id)
    const costs = calculate(contract)
    expect(invalidProcessesOf(costs, contract)).toEqual(invalid)
    // The order has to match the last column of the table.
    expect([costs.parts, costs.hours, costs.paintHours]).toEqual(amounts)
  },
)

test('positions carry the names of the language that asks, but for those that a user has given', async () => {
  // The second record is laid over a copy of the first position below and marks its name as typed
  // by a user.
  const [wing, typed] = [{ type: 1, processNumber: 4011, repairCode: 'E' }, { isManualName: true }] as const
  const names = ['Front wing left@Front wing right', 'Kotflügel rechts', 'Bent wing']
  const positions = names.map((processName, index) => ({ ...wing, lnr: index + 1, processName }))
  const { id } = createContract(store, 'nordlicht', {
    vin: 'WNVAL15C3P2111821',
    positions: [...positions, { ...positions[0]!, lnr: 4, ...typed }],
  })
  const anna = await (await new Visitor(server).signIn()).open(id)
  const data = (await (await anna.call(helper, 'getInitialData', {})).json()) as InitialData
  expect(data.positionsData.allPositions.map(({ processName }) => processName)).toEqual([
    'Front wing left@Front wing right',
    'Front wing right',
    'Bent wing',
    'Front wing left@Front wing right',
  ])
  // Read directly in German from the same contract, which shows that translation happens on
  // reading. 'Bent wing' stays because it is no catalogue name, even without the mark. The fourth
  // position has a catalogue name, yet keeps its English wording because it is marked as typed.
  const german = initialData(findContract(store, id), 'de').positionsData.allPositions
  expect(german.map(({ processName }) => processName)).toEqual([
    'Kotflügel links@Kotflügel rechts',
    'Kotflügel rechts',
    'Bent wing',
    'Front wing left@Front wing right',
  ])
})

test('a save tells what the equipment that was changed on another page does to a part', async () => {
  const { id } = createContract(store, 'nordlicht', {})
  const [anna, ben] = await Promise.all(
    ['anna@example.org', 'ben@example.org'].map(async (email) => (await new Visitor(server).signIn(email)).open(id)),
  )
  // Ben's page must have been told its parts before Anna ticks anything. A save compares with what
  // the conversation was last told and otherwise with the stored contract, which by then would
  // already contain 250 and show no difference.
  await ben!.call(helper, 'getInitialData', {})
  await anna!.call(helper, 'updateEquipment', { equipment: JSON.stringify({ selected: [250], deselected: [] }) })
  const save = async () => (await (await ben!.call(helper, 'saveAndRecalculate', {})).json()) as SaveAnswer
  expect((await save()).extendedPartInformation).toMatchObject({ 44910: { priceLeft: 512 } })
  // The first save has noted the new state as told, so the second has nothing left to report.
  expect((await save()).extendedPartInformation).toEqual({})
})

test('the question for equipment marks what the VIN tells', async () => {
  const { id } = createContract(store, 'nordlicht', { vin: 'WNVAL15C3P2111821' })
  const anna = await (await new Visitor(server).signIn()).open(id)
  // A process is sent as its number followed by the repair code, here 44910 and E.
  const answer = await anna.call(helper, 'checkEquipmentForProcesses', { 'processes[]': '44910E' })
  const { equipmentSelection } = (await answer.json()) as { equipmentSelection: EquipmentEntry[] }
  expect(equipmentSelection.map(({ av, fromVin }) => [av, fromVin])).toEqual([
    [250, false],
    [251, true],
  ])
})

test('who replaces an alloy wheel is asked for the rims of the car, and it has only one kind of them', async () => {
  const { id } = createContract(store, 'nordlicht')
  const anna = await (await new Visitor(server).signIn()).open(id)
  const asked = await anna.call(helper, 'checkEquipmentForProcesses', { 'processes[]': '12011E' })
  const { equipmentSelection } = (await asked.json()) as { equipmentSelection: EquipmentEntry[] }
  const selected = equipmentSelection.map(({ av }) => av)
  expect(selected).toEqual([501, 502])
  // Both rims are ticked at once on purpose: the first is kept, and the second is denied with the
  // first as the reason.
  const answer = await anna.call(helper, 'updateEquipment', { equipment: JSON.stringify({ selected, deselected: [] }) })
  expect(await answer.json()).toMatchObject({
    equipmentResult: { equipment: [501], denials: [{ deniedAv: 502, reasonAv: 501 }] },
  })
  // The page still takes the rims from before the question for those of the car.
  const equipmentData = JSON.stringify({ selected: [502], deselected: [500] })
  // Nothing here deselects 501, which the contract has by now. It must go all the same, because
  // 502 takes its place.
  await anna.call(helper, 'saveAndRecalculate', { equipmentData })
  expect(findContract(store, id).equipment).toEqual([502])
})

test('parts that the page already holds follow the equipment, the tyres and the price list, and go back', async () => {
  const { id } = createContract(store, 'nordlicht')
  const anna = await (await new Visitor(server).signIn()).open(id)
  const factsOf = async (action: string, parameters: Record<string, string>): Promise<SaveAnswer> =>
    (await anna.call(helper, action, parameters)).json() as Promise<SaveAnswer>
  const tick = async (selected: number[], deselected: number[]) =>
    factsOf('updateEquipment', { equipment: JSON.stringify({ selected, deselected }) })
  expect(await tick([250], [])).toMatchObject({ selectablePartsDelta: { 44910: { priceLeft: 512 } } })
  // Unticking has to send the plain part again, since the page still holds the heated one at 512
  // and would go on showing it.
  expect(await tick([], [250])).toMatchObject({ selectablePartsDelta: { 44910: { partNo: '544 191 00', price: 389 } } })

  const save = async (work: object) =>
    (await factsOf('saveAndRecalculate', { tiresData: JSON.stringify(work) })).extendedPartInformation
  // The comparison is exact: a tyre price of 80 on one axle changes these two parts on both sides,
  // and no other part may be reported.
  expect(await save({ axles: { 0: { mreiLnr: '7311', brand: '-1', priceMan: 80 } } })).toEqual({
    12030: expect.objectContaining({ priceLeft: 80, priceRight: 80 }),
    12031: expect.objectContaining({ priceLeft: 80, priceRight: 80 }),
  })
  // With the typed tyre gone, the part returns to 118 instead of keeping the 80.
  expect(await save({ axles: {} })).toMatchObject({ 12031: { priceLeft: 118, priceRight: 118 } })
})
