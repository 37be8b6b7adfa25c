/*
 * Drives the service package actions through a running server: a visitor signs in, opens a
 * contract and calls the helper component, and the outcome is read straight from the server's
 * store. The tests share one server, so stored changes last from one to the next. The first needs
 * the contract's positions as the samples have them, while the second sets its own before it opens
 * the contract.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../../app.ts'
import { changeContract, listContracts } from '../../offlineService/contracts.ts'
import { drawn } from '../../samples/repairs.ts'
import { Visitor } from '../testing/visitor.ts'

const helper = 'zaziduvarureriv.ZODRemoteHelper'
let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/**
 * Looks into the store on each call, so it has to be called again after an action to see the
 * change.
 */
const contractNamed = (name: string) => listContracts(server.world.store, 'nordlicht').find((one) => one.name === name)!
const open = async (name: string) => (await new Visitor(server).signIn()).open(contractNamed(name).id)

test('a package adds the parts that are missing, once, and takes only these away again', async () => {
  const anna = await open('HH-4102')
  const { positions: own } = contractNamed('HH-4102')
  const [headlamp, hoses] = [703, 704]
  // Saves a selection, checks that the same packages come back as preselected, and returns the
  // stored positions. A package comes back only while all its parts are replaced.
  async function save(ids: number[], dvns: number[]) {
    const fields = {
      services: JSON.stringify(ids.map((id) => ({ id }))),
      dvnsFromServer: JSON.stringify(dvns.map(String)),
    }
    await anna.call(helper, 'saveVazeZaviziServicesSelection', fields)
    const start = (await (await anna.call(helper, 'getInitialFGData')).json()) as { preselectedServices: string }
    expect(JSON.parse(start.preselectedServices)).toEqual(ids.map((id) => ({ id })))
    return contractNamed('HH-4102').positions
  }
  const dvns = [2010, 2050, 2110, 2120, 2200]
  // Only the parts of the hoses: the contract already replaces 2010 and 2050, so the headlamp adds
  // nothing.
  const added = [2110, 2120, 2200].map((processNumber) => ({ processNumber, repairCode: 'E' }))
  expect(await save([headlamp, hoses], dvns)).toMatchObject([...own, ...added])
  expect(await save([hoses], dvns)).toMatchObject([...own, ...added])
  const numbers = (await save([hoses], dvns)).map(({ lnr }) => lnr)
  // No part is wanted by number here, but the chosen package still needs its own. Equal numbers
  // show that the positions were kept, not removed and added anew.
  expect((await save([hoses], [])).map(({ lnr }) => lnr)).toEqual(numbers)
  expect(await save([], [])).toEqual(own)
})

test('a package whose parts are only repaired or refitted is not chosen; taken and given up, it leaves them as they were', async () => {
  const { id } = contractNamed('HH-4102')
  const own = [drawn([2010, 'I', 1]), drawn([2050, 'A'])].map((position, index) => ({ ...position, lnr: index + 1 }))
  changeContract(server.world.store, id, (contract) => void (contract.positions = own))
  const anna = await open('HH-4102')
  const start = async () => (await (await anna.call(helper, 'getInitialFGData')).json()) as object
  const work = () =>
    contractNamed('HH-4102').positions.map(({ processNumber, repairCode }) => `${processNumber}${repairCode}`)
  expect(await start()).toMatchObject({ dvnsByHand: [] })
  await anna.call(helper, 'saveVazeZaviziServicesSelection', { services: '[{"id":703}]' })
  // 2010I gives way to the replacement, while 2050A stays beside 2050E. Both replacements come
  // from the package, so none counts as chosen by hand.
  expect([work(), await start()]).toMatchObject([
    ['2050A', '2010E', '2050E'],
    { preselectedServices: '[{"id":703}]', dvnsByHand: [] },
  ])
  // Missing parameters count as empty lists, which gives the package up. The 2010I that had given
  // way is put back at the end, hence the sorting below.
  await anna.call(helper, 'saveVazeZaviziServicesSelection', {})
  expect(work().toSorted()).toEqual(['2010I', '2050A'])
})

// The second case is readable JSON but no array. The third names a package that exists, so it is
// the contract that causes the refusal.
test.each([
  ['an unknown package', 'HH-4102', '[{"id":1}]', 404],
  ['no list', 'HH-4102', '{}', 400],
  ['a read-only contract', 'HH-4079', '[{"id":701}]', 423],
])('%s is refused', async (_, name, services, status) => {
  const before = contractNamed(name)
  const answer = await (await open(name)).call(helper, 'saveVazeZaviziServicesSelection', { services })
  expect([answer.status, contractNamed(name)]).toEqual([status, before])
})
