/** What the dialogs of the older part-selection page ask. */
import { afterAll, expect, test } from 'vitest'
import { startServer } from '../../app.ts'
import { addContract, findContract, type Contract } from '../../offlineService/contracts.ts'
import { Visitor } from '../testing/visitor.ts'

const server = await startServer()
const { store } = server.world
afterAll(() => server.close())

/**
 * Each call adds a contract and signs in a new visitor, so a test that saves doesn't disturb the
 * others. `ask` reads the JSON, while `helper` returns the response for tests that need its
 * status.
 */
async function open(known: Partial<Contract> = {}) {
  const { id } = addContract(store, { clientId: 'nordlicht', ...known })
  const anna = await (await new Visitor(server).signIn()).open(id, { older: true })
  return {
    stored: () => findContract(store, id),
    ask: async (action: string, fields = {}) =>
      (await anna.call('zaziduvarureriv.graphicalPartSelectionPage', action, fields)).json(),
    helper: (action: string, fields = {}) => anna.call('zaziduvarureriv.ZODRemoteHelper', action, fields),
  }
}

const { ask } = await open()

// The third and fourth rows are the same dent: 4,5 units at 10 units an hour are 0,45 hours. A
// size of 0 or one far too large gives an empty time.
test.each([
  [{ bulgeArea: '12' }, '3,20'],
  [{ bulgeArea: '2,5', dFactor: '3' }, '1,20'],
  [{ bulgeArea: '1', timeUnitsPerHour: '10', timeUnitsDecimals: '1' }, '4,5'],
  [{ bulgeArea: '1', timeUnitsPerHour: 10, timeUnitsDecimals: 1, isManualTimeInHours: true }, '0,45'],
  [{ bulgeArea: '1e9' }, ''],
  [{ bulgeArea: '0' }, ''],
])('the dent %o takes "%s"', async (dent, bulgeTime) => {
  // The dent is spread last, so its own dFactor replaces the usual 2, as in the second row.
  expect(await ask('calculateBulgeTime', { data: JSON.stringify({ dFactor: '2', ...dent }) })).toEqual({ bulgeTime })
})

test('a part has the prices of both its numbers; an unknown one has a warning', async () => {
  const { prices } = await ask('readPartPrice', { dvns: '[5010]' })
  expect(prices).toMatchObject([{ avs: ['Metallic paint'] }, { avs: ['earlier version'] }])
  expect(prices[1].price).toBeLessThan(prices[0].price)
  expect(await ask('readPartPrice', { dvns: '[1]' })).toHaveProperty('warning')
})

test('a Spanish contract offers the two Spanish paint methods', async () => {
  const spain = await open({ profile: 'spain' })
  const { paintInfo } = await (await spain.helper('openPaintSelection')).json()
  // The order counts as well: it is that of the table in paintMethod.ts.
  const names = paintInfo.paintMethods.map(({ methodName }: { methodName: string }) => methodName)
  expect(names).toEqual(['EURO_LACQUER', 'MANUFACTURER_SPECIFIC', 'CZ', 'CESVIMAP', 'AZT'])
})

test('the paint method changes nothing else of the rates, and only to one that is offered', async () => {
  const { helper, stored } = await open()
  const before = stored().costRateFactors
  // This contract isn't offered CESVIMAP, so the refusal must come before anything is stored.
  expect((await helper('savePaintingMethod', { data: 'CESVIMAP' })).ok).toBe(false)
  await helper('savePaintingMethod', { data: 'AZT' })
  // 5 is the key of AZT; all other factors must come out as they were.
  const CalculationFactor = { ...before.CalculationFactor, selectedLacquerMethod: 5 }
  expect(stored().costRateFactors).toEqual({ ...before, CalculationFactor })
  expect(await (await helper('getAllDataForStart')).json()).toMatchObject({ paintSelection: 'AZT' })
})

test('a read-only contract keeps its paint method', async () => {
  const { helper } = await open({ profile: 'readOnly' })
  // AZT is accepted in the test above, so the refusal here is due to the contract and not to the
  // method.
  expect((await helper('savePaintingMethod', { data: 'AZT' })).status).toBe(423)
})
