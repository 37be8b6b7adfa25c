/*
 * Exercises the administration of a company: its rate sets, its company data and its list of
 * insurances. Requests go through the web actions, mostly as `anna`, and results are read from the
 * answers or, with `ratesOf`, from the store. Each test gets its own server and sign-in, so it may
 * rename, promote or delete sets without a trace in the next. Sets build on each other: a child
 * takes from its parent what it does not name itself, and locks of the parent bind it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import type {
  CompanyData,
  InsuranceRow,
  SavedSet,
  SetContext,
  SetRow,
} from '../../../www/zod/mervalo/administration/records.ts'
import type { CostRateData, Versioned } from '../../../www/zod/mervalo/costrates/base/records.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { paintMethodOf, perHour, type CostRates } from '../../costRates/rates.ts'
import { listRateSets, ratesOfSet } from '../../costRates/rateSets.ts'
import { hourly } from '../../costRates/standardRates.ts'
import { addContract, chooseRateSet, findContract } from '../../offlineService/contracts.ts'
import { Visitor } from '../testing/visitor.ts'

let server: RunningServer
let anna: Visitor
// The server has to be up before the sign-in. A new one per test also keeps the set numbers below
// valid, since some tests delete the default set or create others.
beforeEach(async () => {
  server = await startServer()
  anna = await new Visitor(server).signIn()
})
afterEach(() => server.close())

/**
 * Numbers of the sets of `nordlicht`: `standard` is the default, and `branch` inherits from
 * `brand`.
 */
const [standard, brand, branch] = [11, 12, 13]
const sets = (clientId = 'nordlicht') => listRateSets(server.world.store, clientId)
/**
 * Gives the rates that hold for the set, inherited ones included, as stored at the moment of the
 * call. The store keeps ids as text while the page sends numbers, hence the `String`.
 */
const ratesOf = (lnr: number, clientId?: string) =>
  ratesOfSet(
    server.world.store,
    sets(clientId).find(({ id }) => id === String(lnr))!,
  )

const call = (action: string, fields: Record<string, string>, visitor = anna) =>
  visitor.call('vehicleRepair.administrationPage', action, fields)
/**
 * One action creates, changes and deletes: a set without `lnr` is new, one with `lnr` is changed,
 * and `isDelete` removes it. Fields travel as text, so the flag and the context are turned into
 * strings.
 */
const crud = (context: SetContext, countryZavCode = 'D', isDelete = false) =>
  call('crudCostRate', { countryZavCode, isDelete: String(isDelete), hContext: JSON.stringify(context) })
const rowsIn = async (answer: Promise<Response>) => (await (await answer).json()) as SetRow[]
/**
 * Puts name and default flag into one string, such as “Standard 1”, so a single comparison shows
 * the order of the sets and which one is the default.
 */
const defaults = (rows: SetRow[]) => rows.map(({ set }) => `${set.benn} ${set.kzDefault}`)
const save = async (lnr: number, factors: CostRates, visitor = anna) =>
  (await call('onSaveFactors', { contextLnr: String(lnr), factors: JSON.stringify(factors) }, visitor)).status

test('only an assessor gets pages and actions, and only those of his own company', async () => {
  const dana = await new Visitor(server).signIn('dana@example.org')
  const actions = {
    administrationPage: 'onChangeCountry',
    adminPage: 'setSendToGDVState',
    companyDataPage: 'deleteContact',
  }
  // A refused page makes `page` throw, while `call` hands back the response with its status; that
  // is why the two checks differ. The fields serve the three actions alike.
  for (const [page, action] of Object.entries(actions)) {
    await expect(dana.page(page)).rejects.toThrow('403')
    expect((await dana.call(`vehicleRepair.${page}`, action, { zavCountry: 'D', data: '[]' })).status).toBe(403)
  }
  // A set of another company is answered with 404 for saving, selecting and deleting, although
  // `anna` may use these actions on her own sets.
  const foreign = Number(sets('alpenblick')[1]!.id)
  expect(await save(foreign, {})).toBe(404)
  expect((await call('onSelectCostRate', { costRateId: String(foreign) })).status).toBe(404)
  expect((await crud({ set: { lnr: foreign } }, 'D', true)).status).toBe(404)
})

test('a country has one default, which has no restrictions and cannot be deleted; names are unique there', async () => {
  const restricted = { positionValues: { 983: '2' } }
  // The first set of a country becomes its default even though it is sent with `kzDefault: 0`, and
  // it loses the restriction sent with it. The name is free here although Germany has a “Standard”
  // too.
  await crud({ ...restricted, set: { benn: 'Standard', kzDefault: 0 } }, 'PL')
  expect((await crud({ set: { benn: 'Standard' } }, 'PL')).status).toBe(422)
  // Names are compared with their capitals, so “standard” is allowed beside “Standard”. As the
  // second set it stays an ordinary one and keeps its restriction.
  const rows = await rowsIn(crud({ ...restricted, set: { benn: 'standard', kzDefault: 0 } }, 'PL'))
  expect(defaults(rows)).toEqual(['Standard 1', 'standard 0'])
  expect(rows.map(({ contexts }) => contexts[0]!.positionNames)).toEqual([{}, { 983: 'Birkental VVaG' }])
  expect((await crud({ set: rows[0]!.set }, 'PL', true)).status).toBe(422)
  // Promoting one set takes the flag from the other in the same step, so the country is not left
  // with two defaults. The German default, read afterwards, is untouched.
  const promoted = await rowsIn(crud({ set: { ...rows[1]!.set, kzDefault: 1 } }, 'PL'))
  expect(defaults(promoted)).toEqual(['Standard 0', 'standard 1'])
  expect(defaults(await rowsIn(call('onChangeCountry', { zavCountry: 'D' })))[0]).toBe('Standard 1')
})

test('a new default proposes to lock what nobody has decided about yet', async () => {
  // The answer lists the sets of the country with the new one last, which is how the tests learn
  // its number.
  const { lnr } = (await rowsIn(crud({ set: { benn: 'Fresh', kzDefault: 1 } }))).at(-1)!
  async function hierarchy() {
    const answer = await call('onSelectCostRate', { costRateId: String(lnr) })
    return ((await answer.json()) as CostRateData).additionalData!
  }
  expect(await hierarchy()).toMatchObject({ hierarchyLevel: 'TOP', isNew: true })
  // `LabourCostFactor` is sent with locks and thereby counts as decided, so it leaves
  // `newFactors`. The test adds no locks for `AztLacquerFactor`, which stays on the list.
  const sent = { ...ratesOf(lnr!), LabourCostFactor: { dentWage: hourly(140), blockedPositions: { dentWage: 1 } } }
  await save(lnr!, sent)
  const { newFactors } = await hierarchy()
  expect([newFactors?.includes('AztLacquerFactor'), newFactors?.includes('LabourCostFactor')]).toEqual([true, false])
})

test('a new set follows the default but for its own rates, within the locks, and keeps its rates when that is deleted', async () => {
  const { lnr } = (await rowsIn(crud({ set: { benn: 'Fleet', kzDefault: 0 } }))).at(-1)!
  // The 3 lets a child go up but not down: with 140 here, the 139 of the next line is refused.
  await save(standard, { LabourCostFactor: { dentWage: hourly(140), blockedPositions: { dentWage: 3 } } })
  expect(await save(lnr, { LabourCostFactor: { dentWage: hourly(139) } })).toBe(422)
  // The form repeats the inherited lock, as a page would that shows it. It must not become the
  // set's own, or it would outlive the parent's, which the next save lifts.
  expect(await save(lnr, { LabourCostFactor: { bodyWage1: hourly(99), blockedPositions: { dentWage: 3 } } })).toBe(200)
  await save(standard, { LabourCostFactor: { dentWage: hourly(150), bodyWage1: hourly(130), blockedPositions: {} } })
  // `dentWage` was not named by Fleet and follows the parent from 140 to 150. `bodyWage1` was, and
  // stays at 99 while the parent goes to 130.
  const rates = ratesOf(lnr)
  expect(rates.LabourCostFactor).toMatchObject({ dentWage: hourly(150), bodyWage1: hourly(99) })
  expect(rates.LabourCostFactor!.blockedPositions).toEqual({})

  // Fleet has to become the default first, because a default cannot be deleted. After that the 150
  // it had from the old parent must remain its own, and new contracts start with its rates.
  await crud({ set: { lnr, benn: 'Fleet', kzDefault: 1 } })
  await crud({ set: { lnr: standard } }, 'D', true)
  expect(ratesOf(lnr)).toEqual(rates)
  expect(addContract(server.world.store, { clientId: 'nordlicht' }).costRateFactors).toEqual({
    ...rates,
    GarageRulesFactor: { ...rates.GarageRulesFactor, baseGarageRule: 'Fleet' },
  })
})

test('a set names the one from which it inherits, and paints by the method whose wage it names, whatever its parent does', async () => {
  const { lnr, parent } = (await rowsIn(crud({ set: { benn: 'Fleet', kzDefault: 0 } }))).at(-1)!
  expect(parent).toEqual({ lnr: standard, name: 'Standard' })
  // Changes the method at the parent only; what is checked is the effect on Fleet.
  const method = (selectedLacquerMethod: number) => save(standard, { CalculationFactor: { selectedLacquerMethod } })
  await method(5)
  expect(paintMethodOf(ratesOf(lnr))).toBe('azt')
  await method(1)
  // Until here Fleet follows its parent, which gives “azt” at 5. Once it names a wage in
  // `EuroLacquerFactor`, the parent's return to 5 no longer moves it.
  await save(lnr, { EuroLacquerFactor: { wage: hourly(120) } })
  await method(5)
  expect(paintMethodOf(ratesOf(lnr))).toBe('euro')
})

// Runs once for a set at the top and once for one with a parent, as both must notice an outdated
// form.
test.each([standard, branch])(
  'set %i keeps what a form has never shown, until that form is sent again',
  async (lnr) => {
    const shown = (await (await call('onSelectCostRate', { costRateId: String(lnr) })).json()) as Versioned
    const send = async (wage: number, { ratesVersion = '' }: Versioned): Promise<SavedSet> => {
      const factors = JSON.stringify({ LabourCostFactor: { bodyWage1: hourly(wage) } })
      return (await call('onSaveFactors', { contextLnr: String(lnr), factors, ratesVersion })).json()
    }
    const wage = () => perHour(ratesOf(lnr).LabourCostFactor, 'bodyWage1')
    const first = await send(171, shown)
    // Sent again with the version from before the first save, as after a lost answer. It asks for
    // the 171 already stored, so it is not outdated.
    expect((await send(171, shown)).isOutdated).toBeUndefined()
    // The same old version with 172 would replace a wage the form has not shown. It is held back
    // at 171, and the answer carries the current version, with which the next attempt succeeds.
    const late = await send(172, shown)
    expect([late.isOutdated, late.ratesVersion, wage()]).toEqual([true, first.ratesVersion, 171])
    await send(172, late)
    expect(wage()).toBe(172)
  },
)

test('a rate that the form leaves out is inherited again', async () => {
  // The form names `bodyWage1` alone, so `electricWage1` has to come from `brand`.
  await save(branch, { LabourCostFactor: { bodyWage1: hourly(162) } })
  expect(ratesOf(branch).LabourCostFactor!.electricWage1).toEqual(ratesOf(brand).LabourCostFactor!.electricWage1)
})

test('a set in time units shows and takes its wages by the unit, also below a parent', async () => {
  const carla = await new Visitor(server).signIn('carla@example.org', { company: 'alpenblick' })
  const lnr = Number(sets('alpenblick').find(({ parentId }) => parentId)!.id)
  const shown = (await (await call('onSelectCostRate', { costRateId: String(lnr) }, carla)).json()) as CostRateData
  expect(shown.costRateFactors.LabourCostFactor!.bodyWage1).toMatchObject({ value: 16.2 })
  // Despite the name of the helper, 17 is a wage by the unit here, because the set counts in
  // units. At ten units an hour it reads back as 170, just as the 16.2 shown above stands for 162.
  expect(await save(lnr, { LabourCostFactor: { bodyWage1: hourly(17) } }, carla)).toBe(200)
  expect(perHour(ratesOf(lnr, 'alpenblick').LabourCostFactor, 'bodyWage1')).toBe(170)
})

test('rates from the part selection cannot break or lift a lock, and its positions are saved all the same', async () => {
  const { store } = server.world
  const { id, costRateFactors } = chooseRateSet(store, addContract(store, { clientId: 'nordlicht' }).id, branch)
  await anna.open(id)
  async function send(LabourCostFactor: object, added: object[] = []): Promise<unknown> {
    const overwrites = { italiaOverwritesAdded: [], italiaOverwritesModified: [], italiaOverwritesRemoved: [] }
    const answer = await anna.call('zaziduvarureriv.ZidAdRemoteHelper', 'saveAndRecalculate', {
      activityRelatedData: JSON.stringify({ LabourCostFactor }),
      positionsData: JSON.stringify({ added, modified: [], removed: [], ...overwrites }),
    })
    return answer.json()
  }
  // The wage is locked at 149, but unlike the rate page this action does not refuse the whole
  // request, or the new position would be lost. It reports `costRatesLocked`, returns the rates
  // that hold and stores the position.
  expect(await send({ mechanicWage1: hourly(1) }, [{ type: 1, processNumber: 5010, repairCode: 'E' }])).toMatchObject({
    costRatesLocked: true,
    activityRelatedData: { LabourCostFactor: { mechanicWage1: hourly(149) } },
  })
  expect(findContract(store, id)).toMatchObject({ costRateFactors, positions: [{ processNumber: 5010 }] })
  // An allowed wage goes through, yet the empty `blockedPositions` sent with it does not lift the
  // lock on `mechanicWage1`.
  expect(await send({ bodyWage1: hourly(170), blockedPositions: {} })).toMatchObject({ costRatesLocked: false })
  expect(findContract(store, id).costRateFactors.LabourCostFactor).toMatchObject({
    bodyWage1: hourly(170),
    blockedPositions: { mechanicWage1: 1 },
  })
})

test('company data are stored together with the settings of the default set, or not at all', async () => {
  const page = async () => (await anna.page<CompanyData>('companyDataPage')).data
  const fields = Object.fromEntries(Object.entries(await page()).filter(([name]) => name.startsWith('txt')))
  const factors = JSON.stringify({ CalculationFactor: { vatRate: 7 } })
  const send = async (txtZip: string) =>
    (await anna.call('vehicleRepair.companyDataPage', 'saveCompanyData', { ...fields, txtZip, factors })).status
  // Array elements are evaluated from left to right, so the rate is read after the request. A bad
  // postcode must stop the VAT rate as well: it is still null, not 7.
  expect([await send('2045a'), ratesOf(standard).CalculationFactor!.vatRate]).toEqual([400, null])
  expect([await send('28195'), ratesOf(standard).CalculationFactor!.vatRate]).toEqual([200, 7])
  expect((await page()).txtZip).toBe('28195')

  // The page of somebody who has not seen that, and changes something else.
  const later = { ...fields, txtCity: 'Bremen', factors, untouched: '["txtZip","vatRate"]' }
  // Comes between loading and sending the later page, whose form still holds the old postcode and
  // a rate of 7. Both are named in `untouched`, so 28195 and 16 survive, while the new city is
  // stored.
  await save(standard, { CalculationFactor: { vatRate: 16 } })
  expect((await anna.call('vehicleRepair.companyDataPage', 'saveCompanyData', later)).status).toBe(200)
  expect(await page()).toMatchObject({ txtZip: '28195', txtCity: 'Bremen' })
  expect(ratesOf(standard).CalculationFactor!.vatRate).toBe(16)
})

test('of the insurances only those change that the user has ticked or unticked', async () => {
  // `data` lists the ticked insurances. One missing there counts as unticked unless `untouched`
  // names it.
  const send = (data: string[], untouched: string[]) =>
    anna.call('vehicleRepair.adminPage', 'setSendToGDVState', {
      data: JSON.stringify(data),
      untouched: JSON.stringify(untouched),
    })
  const rows = async () => (await anna.page<{ insuranceData: InsuranceRow[] }>('adminPage')).data.insuranceData
  const [first, second] = (await rows()).map(({ lnr }) => String(lnr))
  await send([first!], [])
  // The second request does not list the first insurance as ticked, like a page loaded before that
  // tick. As it is named untouched, it keeps its tick and both are on in the end.
  await send([second!], [first!])
  expect((await rows()).flatMap(({ lnr, kzGdv }) => (kzGdv ? String(lnr) : []))).toEqual([first, second])
})
