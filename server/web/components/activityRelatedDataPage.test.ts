/*
 * Sends the actions of a contract's cost-rate page to a running server and compares the answers
 * with the contract in the store. One server serves the whole run, so contracts and rate sets
 * changed by one test stay changed for those after it; many tests add a contract of their own and
 * so start from fresh rates. `open` signs a visitor in on a contract and returns the helpers:
 * `form` builds JSON from the stored rates, `call` or `save` sends it, `stored` and `data` read
 * back what came of it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { ContractRateData, SavedRates, Versioned } from '../../../www/zod/mervalo/costrates/base/records.ts'
import type { Garage } from '../../../www/zod/mervalo/repDb/repDbFormula.ts'
import type { ContractListData } from '../../../www/zod/standIn/records.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { previewOf } from '../../calculation/preview.ts'
import { newDoor } from '../../calculation/testing/testContract.ts'
import { withRates, type CostRates } from '../../costRates/rates.ts'
import { listRateSets, rateSetsIn, type RateSet } from '../../costRates/rateSets.ts'
import { hourly } from '../../costRates/standardRates.ts'
import { accountOf } from '../../offlineService/accounts.ts'
import {
  addContract,
  changeContract,
  findContract,
  listContracts,
  type Contract,
} from '../../offlineService/contracts.ts'
import { operations } from '../../offlineService/operations.ts'
import { sampleCaseId } from '../../sampleCases/buildCase.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { Visitor } from '../testing/visitor.ts'

let server: RunningServer
// `void` keeps the hook from returning the server, because Vitest takes a function returned by
// `beforeAll` for a teardown step. Closing is left to `afterAll`.
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/**
 * Matches a part of the name and takes the first hit. An unknown name gives undefined despite the
 * `!`, and the test then fails where it first reads the contract.
 */
const named = (name: string): Contract =>
  listContracts(server.world.store, 'nordlicht').find((contract) => contract.name.includes(name))!

async function open({ id }: Contract) {
  const visitor = await (await new Visitor(server).signIn()).open(id)
  // Looks the contract up again at each call, so it shows the effect of an action only when called
  // after it.
  const stored = () => findContract(server.world.store, id)
  const call = (action: string, fields: Record<string, string>) =>
    visitor.call('vehicleRepair.activityRelatedDataPage', action, fields)
  // Starts from the rates stored at the moment of the call, not from those the page was opened
  // with. The form therefore carries the set chosen right then, which the server compares with the
  // stored one before it saves.
  const form = (changes: CostRates): string => JSON.stringify(withRates(stored().costRateFactors, changes))
  return {
    stored,
    call,
    form,
    data: async () => (await visitor.page<ContractRateData & Versioned>('activityRelatedDataPage')).data,
    // Sends no `ratesVersion`, so the check for outdated forms is passed over and the status tells
    // about the rates alone: 200 when they are stored, 422 when a lock refuses them.
    save: async (LabourCostFactor: CostRates[string]) =>
      (await call('onSaveFactors', { factors: form({ LabourCostFactor }) })).status,
  }
}

/**
 * Puts a new contract on the first rate set that has a parent, since locks and bounds come down
 * from there. The choice goes through the page's own action, so it is stored before the helpers
 * are returned.
 */
async function inCityBranch(known?: Partial<Contract>) {
  const rates = await open(addContract(server.world.store, { clientId: 'nordlicht', ...known }))
  const { id } = listRateSets(server.world.store, 'nordlicht').find(({ parentId }) => parentId)!
  await rates.call('onSelectCostRate', { costRateId: id })
  return rates
}

test('who loads a rate set that is meant for another insurer is told so, also when the insurer changes afterwards', async () => {
  const { store } = server.world
  const { id: costRateId } = listRateSets(store, 'nordlicht').find(({ isDefault }) => !isDefault)!
  const restrict = (restrictions: RateSet['restrictions']) =>
    rateSetsIn(store).update(costRateId, (set) => void (set.restrictions = restrictions))
  // The value '1' under 983 comes out as Hafenstern Versicherung in the message expected below.
  restrict({ 983: '1' })
  const contract = addContract(store, { clientId: 'nordlicht', positions: newDoor })
  // Writes the insurer into the stored contract and calculates a preview from the result, so each
  // name replaces the one before. Without anything to tell, `messages` is undefined and not an
  // empty list.
  const messagesFor = (name: string) =>
    previewOf(changeContract(store, contract.id, ({ parties }) => void (parties.insurer = { name }))).common!.messages
  const { call } = await open(contract)
  await call('onSelectCostRate', { costRateId })
  // The short name, other capitals and an added “AG” still count as the same insurer, and a
  // contract without a name gets no message either.
  for (const name of ['Hafenstern Versicherung', 'Hafenstern', 'HAFENSTERN Versicherung AG', ''])
    expect(messagesFor(name), name).toBeUndefined()
  expect(messagesFor('Seeadler Direkt')).toEqual([
    'The rate set “Markenwerkstatt” is meant for Hafenstern Versicherung, not for the insurer of this contract.',
  ])
  // Also leaves the set unrestricted for the later tests, which run on the same server.
  restrict({})
  await call('onSelectCostRate', { costRateId })
  expect(messagesFor('Seeadler Direkt')).toBeUndefined()
})

test('a saved wage changes the total; saving what was loaded changes nothing', async () => {
  const before = named('WEB-107')
  const rates = await open(before)
  // The rates go out through the page's JSON and come back unedited. The comparison covers the
  // whole contract, so a value that changed its shape on the way, or a new result, would fail it.
  await rates.call('onSaveFactors', { factors: JSON.stringify((await rates.data()).costRateFactors) })
  expect(rates.stored()).toEqual(before)
  await rates.save({ bodyWage1: hourly(200), bodyWage2: hourly(200) })
  expect(rates.stored().result!.net).toBeGreaterThan(before.result!.net)
})

test('a wage that was typed in the app and not calculated there counts on the web', async () => {
  const cases = server.world.store.collection<CaseRecord>('case')
  const calculation = () => cases.get(sampleCaseId(1))!.calculations.calculations[0]!
  const before = calculation()
  // Writes the wage straight into the case, as `carBody1`, and leaves the calculated costs as they
  // were. The web has to notice the difference by itself and show the wage as `bodyWage1`.
  cases.update(sampleCaseId(1), ({ calculations }) => {
    calculations.calculations[0]!.repair_wages.carBody1 = 200
  })
  const number = String(before.zav_contract_number)
  // The list is loaded before the contract is opened, so its total must already rest on the new
  // wage and equal the stored gross amount.
  const { contracts } = (await (await new Visitor(server).signIn()).page<ContractListData>('contractListPage')).data
  const rates = await open(findContract(server.world.store, number))
  expect((await rates.data()).costRateFactors.LabourCostFactor).toMatchObject({ bodyWage1: hourly(200) })
  expect(contracts.find(({ id }) => id === number)!.total).toBe(rates.stored().result!.gross)
  expect(calculation().result_costs_repair_net).toBeGreaterThan(before.result_costs_repair_net as number)
})

test.each([
  ['standard', ['Bremen', 'Hamburg', 'Hamburg']],
  ['austria', ['Wien']],
  ['switzerland', ['Biel']],
  ['poland', []],
] as const)(
  'the repairer database has repairers with rates in the currency of the contract: %s',
  async (profile, cities) => {
    const { call } = await open(addContract(server.world.store, { clientId: 'nordlicht', profile }))
    // An empty search leaves the contract's profile as the one thing that tells the cases apart.
    // The order of the cities counts, and for Poland the loop below has nothing to open.
    const found = (await (await call('searchRepDb', {})).json()) as { data: { id: number; city: string }[] }
    expect(found.data.map(({ city }) => city)).toEqual(cities)
    for (const { id, city } of found.data)
      expect(await (await call('getRepDbGarage', { garageId: String(id) })).json()).toMatchObject({ city })
  },
)

test.each(['Hafenstern Versicherung', 'Birkental VVaG', 'Birkental'])(
  'a repairer is offered with the rates that he has agreed with the insurer of the contract: %s',
  async (name) => {
    const parties = { insurer: { name } }
    const { call } = await open(addContract(server.world.store, { clientId: 'nordlicht', parties }))
    // The repairer is the same in the three cases, so the partner listed first can differ only
    // through the insurer. `toContain` lets the short “Birkental” match a longer name.
    const { insurancePartner } = (await (await call('getRepDbGarage', { garageId: '1' })).json()) as Garage
    expect(insurancePartner![0]!.name).toContain(name)
  },
)

test('the locks of a chosen set hold, whatever the form says of them', async () => {
  const rates = await inCityBranch()
  expect((await rates.data()).hierarchyData.inheritedCostRates).toMatchObject({
    LabourCostFactor: { bodyWage1: hourly(156), blockedPositions: { mechanicWage1: 1, bodyWage1: 3 } },
  })
  // `mechanicWage1` is held at 149, so 150 is refused even though the form sends no locks.
  // `bodyWage1` has 156 as its lower bound: 155.99 fails, 190 passes, and 156 passes after it,
  // because the bound is the inherited wage and not the one saved last. `electricWage1` has no
  // lock and may drop to 1.
  const steps: [CostRates[string], number][] = [
    [{ mechanicWage1: hourly(150), blockedPositions: {} }, 422],
    [{ bodyWage1: hourly(155.99) }, 422],
    [{ bodyWage1: hourly(190), electricWage1: hourly(1), blockedPositions: {} }, 200],
    [{ bodyWage1: hourly(156) }, 200],
  ]
  // One after the other, because each form is built from what the step before has stored.
  for (const [changes, status] of steps) expect(await rates.save(changes)).toBe(status)
  expect(rates.stored().costRateFactors.LabourCostFactor).toMatchObject({
    mechanicWage1: hourly(149),
    bodyWage1: hourly(156),
    blockedPositions: { mechanicWage1: 1 },
  })

  // The same forbidden wage now comes by the two offline operations, called without a web request.
  // The first throws the refusal; the second accepts the call but must leave the wage at 149.
  const costRateFactors = rates.form({ LabourCostFactor: { mechanicWage1: hourly(150) } })
  const account = accountOf(server.world.store, 'nordlicht')
  const fromPhone = { contractId: rates.stored().id, costRateFactors }
  expect(() => operations.saveZidadOfflineCostRates!(fromPhone, server.world, account)).toThrow('422')
  const modifications = { costRateFactors: JSON.parse(costRateFactors) as unknown }
  operations.saveOfflineModifications!({ contractId: rates.stored().id, modifications }, server.world, account)
  expect(rates.stored().costRateFactors.LabourCostFactor!.mechanicWage1).toEqual(hourly(149))
})

test('a locked wage by the time unit is not changed by way of the units in an hour', async () => {
  const rates = await inCityBranch({ profile: 'austria' })
  // The conversion stores nothing, so its answer has to be saved before the contract counts in
  // units. A wage of 149 an hour is 14.9 a unit at ten units an hour; with twenty, the same 14.9
  // would make 298, which is why the number of units is refused.
  const reply = await rates.call('onTimeUnitChange', { timeUnit: 'M', factors: '{}' })
  const { costRateFactors } = (await reply.json()) as ContractRateData
  await rates.call('onSaveFactors', { factors: JSON.stringify(costRateFactors) })
  expect(await rates.save({ timeUnitsPerHour: 20 })).toBe(422)
})

test('a page that has missed the choice of a set does not save the old rates into it', async () => {
  const rates = await open(addContract(server.world.store, { clientId: 'nordlicht' }))
  // Taken before the choice, so it still names the old set. No `ratesVersion` goes with it, and
  // the 409 comes from comparing the two sets.
  const factors = rates.form({})
  const { id } = listRateSets(server.world.store, 'nordlicht').find(({ parentId }) => parentId)!
  await rates.call('onSelectCostRate', { costRateId: id })
  expect((await rates.call('onSaveFactors', { factors })).status).toBe(409)
})

test('a save over the rates of somebody else is held back once; a repeated one and a chosen set are not', async () => {
  const rates = await open(addContract(server.world.store, { clientId: 'nordlicht' }))
  const opened = await rates.data()
  // Builds on the rates as first opened, like a page that is not reloaded; what varies is the wage
  // and the version that the page claims to know.
  async function save(wage: number, { ratesVersion = '' }: SavedRates) {
    const factors = JSON.stringify(
      withRates(opened.costRateFactors as CostRates, { LabourCostFactor: { bodyWage1: hourly(wage) } }),
    )
    return (await (await rates.call('onSaveFactors', { factors, ratesVersion })).json()) as SavedRates
  }
  const wage = () => rates.stored().costRateFactors.LabourCostFactor!.bodyWage1

  const first = await save(150, opened)
  // The version is old by now, but the form would lead to exactly the rates that are stored, so
  // nobody's work is lost and no warning is due.
  expect(await save(150, opened)).toEqual({ ratesVersion: first.ratesVersion })
  const warning = await save(160, opened)
  expect([warning.isOutdated, wage()]).toEqual([true, hourly(150)])
  // The warning brought the stored version along. Sent back with it, the same form goes through,
  // so the user is held up once.
  await save(160, warning)
  expect(wage()).toEqual(hourly(160))

  const costRateId = String(rates.stored().rateSetId)
  const chosen = (await (await rates.call('onSelectCostRate', { costRateId })).json()) as Versioned
  expect(chosen.ratesVersion).toBe((await rates.data()).ratesVersion)
})

test('another time unit converts typed wages and bounds, and counts once it is saved', async () => {
  const rates = await inCityBranch({ profile: 'austria' })
  // The 170 is typed but not saved, and must come back as 17 a unit; the inherited bound of 156
  // becomes 15.6 in the same way.
  const factors = rates.form({ LabourCostFactor: { electricWage1: hourly(170) } })
  const reply = (await (await rates.call('onTimeUnitChange', { timeUnit: 'M', factors })).json()) as ContractRateData
  expect(reply).toMatchObject({
    costRateFactors: { LabourCostFactor: { electricWage1: { value: 17 } } },
    additionalData: {
      dataTimeUnitName: 'WU',
      isManufacturerTimeUnitSystem: true,
      inheritedCostRates: { LabourCostFactor: { bodyWage1: { value: 15.6 } } },
    },
  })
  // Still by the hour, since the action only converts the form. The save that follows is what
  // switches the contract.
  expect(rates.stored().costRateFactors.LabourCostFactor!.timeUnit).toBe('STD')
  expect((await rates.call('onSaveFactors', { factors: JSON.stringify(reply.costRateFactors) })).status).toBe(200)
  expect((await rates.data()).additionalData.isManufacturerTimeUnitSystem).toBe(true)
})

// The 400 rows cover a wage that is no number, a group that is no object, broken JSON and
// `constructor`, a name that plain objects inherit and a careless lookup would find. An empty form
// is accepted yet changes nothing. HH-4079 cannot be written to, so even well-formed requests get
// 423.
test.each([
  ['WEB-105', 'onSaveFactors', { factors: '{"LabourCostFactor":{"bodyWage1":{"value":"much","mode":1}}}' }, 400],
  ['WEB-105', 'onSaveFactors', { factors: '{"LabourCostFactor":7}' }, 400],
  ['WEB-105', 'onSaveFactors', { factors: '{' }, 400],
  ['WEB-105', 'onSaveFactors', { factors: '{}' }, 200],
  ['WEB-105', 'onSelectCostRate', { costRateId: '21' }, 404],
  ['WEB-105', 'onTimeUnitChange', { timeUnit: 'constructor', factors: '{}' }, 400],
  ['HH-4079', 'onSaveFactors', { factors: '{"LabourCostFactor":{"labourLumpSum":5}}' }, 423],
  ['HH-4079', 'onSelectCostRate', { costRateId: '12' }, 423],
])('%s stays as it is after %s with %j', async (name, action, fields, status) => {
  const before = named(name)
  const rates = await open(before)
  expect((await rates.call(action, fields)).status).toBe(status)
  expect(rates.stored()).toEqual(before)
})

test('what few repairs need starts closed, and glass unless the contract is calculated for it', async () => {
  const rates = await open(addContract(server.world.store, { clientId: 'nordlicht' }))
  // Loads the page anew at each call and keeps the ids of closed chapters in page order.
  const closed = async () => (await rates.data()).chapters.flatMap(({ id, open }) => (open ? [] : id))
  const rarelyNeeded = ['WearoutCalculationFactorChapter', 'CustomFactorChapter', 'MetadataFactorChapter']
  expect(await closed()).toEqual(['GlassFactorChapter', ...rarelyNeeded])
  await rates.call('onSaveFactors', { factors: rates.form({ CalculationFactor: { isGlassCalculation: true } }) })
  expect(await closed()).toEqual(rarelyNeeded)
})
