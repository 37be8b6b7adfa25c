/*
 * Drives the rim, tyre and construction time actions, and the company's predefined positions,
 * through a running server as a signed-in visitor would. All tests share the one server and its
 * store, so what one test saves is there for the next. Answers are checked through the visitor,
 * while the contract itself is read straight from the store.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { PredefinedPosition } from '../../../www/zod/standIn/records.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { listContracts } from '../../offlineService/contracts.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { Visitor } from '../testing/visitor.ts'

const helper = 'zaziduvarureriv.ZidAdRemoteHelper'
let server: RunningServer
// The void drops the assigned server, so that the hook resolves to nothing.
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/**
 * Searches the store anew at each call, which is why a second call after a request shows what that
 * request changed.
 */
const contractNamed = (name: string) => listContracts(server.world.store, 'nordlicht').find((one) => one.name === name)!
const open = async (name: string) => (await new Visitor(server).signIn()).open(contractNamed(name).id)

test('a choice of rims says what comes and what goes', async () => {
  const anna = await open('HH-4102')
  const choose = async (rim: string): Promise<unknown> =>
    (await anna.call(helper, 'updateRimSelection', { rim })).json()
  // Rim 500 is the fitted one. Choosing 502 is answered but not saved, so the next choice of 500
  // is still compared with 500 and changes nothing.
  expect(await choose('502')).toEqual({ toAdd: [502], toRemove: [500] })
  expect(await choose('500')).toEqual({ toAdd: [], toRemove: [] })
})

test('other rims have other tyres, whose size the page then asks for', async () => {
  const { caseId } = contractNamed('HH-4102')
  const cases = server.world.store.collection<CaseRecord>('case')
  // Emptied before the contract is opened, so that the counts below don't draw on tyres mounted in
  // the case record.
  cases.update(caseId!, ({ vehicle_data }) => void (vehicle_data.vehicle_axle!.mounted = []))
  const anna = await open('HH-4102')
  const unsized = async (selected: number[], deselected: number[]): Promise<number> => {
    const equipmentData = JSON.stringify({ selected, deselected })
    const answer = await anna.call(helper, 'saveAndRecalculate', { equipmentData })
    return Object.keys((await answer.json()).tiresData.tireDvnsWithNoData).length
  }
  // The calls run in this order, and the second starts from what the first saved: going from 500
  // to 502 leaves five numbers without data, going back leaves one.
  expect([await unsized([502], [500]), await unsized([500], [502])]).toEqual([5, 1])
})

test('whoever changes the predefined positions of the company keeps the paint material of the others', async () => {
  const anna = await open('HH-4102')
  const list = 'standIn.companyDataMan'
  const positions = (await (await anna.call(list, 'getPositions')).json()) as PredefinedPosition[]
  // The first position is dropped and a new one with paint material is put at the end. Those in
  // between go back as they were read, so their material has to survive the round trip.
  const changed = [...positions.slice(1), { desc: 'Blend the sill', rc: 'L', time: 1, priceLacquer: 18 }]
  await anna.call(list, 'savePositions', { positions: JSON.stringify(changed) })
  const { manualPositions } = await (await anna.call(helper, 'reloadManualPositions')).json()
  // Positions without a price for paint material yield no pair, which leaves just the two that
  // have one.
  const materials = (manualPositions as PredefinedPosition[]).flatMap(({ desc, priceLacquer }) =>
    priceLacquer ? [[desc, priceLacquer]] : [],
  )
  expect(materials).toEqual([
    ['Match colour', 6.5],
    ['Blend the sill', 18],
  ])
})

// An empty time becomes 0 and fails as not positive. The code 99990 would lie in the year 2802, as
// a year has 120 codes counted from 1970. The code 6010 is a valid time, so its 423 comes from the
// closed case and not from the value.
test.each([
  ['an unknown rim', 'HH-4102', helper, 'updateRimSelection', { rim: '101' }, 404],
  ['no construction time', 'HH-4102', helper, 'updateConstructionTime', { constructionTime: '' }, 400],
  ['one in the future', 'HH-4102', helper, 'updateConstructionTime', { constructionTime: '99990' }, 400],
  ['one for a closed case', 'HH-4079', helper, 'updateConstructionTime', { constructionTime: '6010' }, 423],
  [
    'a position without work',
    'HH-4102',
    'standIn.companyDataMan',
    'savePositions',
    { positions: '[{"desc":"A"}]' },
    400,
  ],
])('%s is refused', async (_, name, component, action, fields, status) => {
  // Compared as a whole afterwards, so that a refusal which had already changed some field would
  // show.
  const before = contractNamed(name)
  expect((await (await open(name)).call(component, action, fields)).status).toBe(status)
  expect(contractNamed(name)).toEqual(before)
})
