/*
 * Exercises the valuation of a damaged vehicle on one running server. Some tests call the
 * functions that find a replacement value and weigh a repair against it; others sign in, send the
 * helper's requests and then read the stored contract. The judging tests spread a stored contract
 * into a new object, so its facts can differ for one test without being saved. The store and the
 * client's limits are shared, however, and changed limits stay in force, so a test that depends on
 * certain limits sets them itself.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../../../app.ts'
import type { ResultTree } from '../../../../www/zod/calcResult/model/records.ts'
import { calculate } from '../../../calculation/calculate.ts'
import { evaluatedResultOf, judgementOf, replacementValueOf, warnLevelOf } from '../../../results/evaluation.ts'
import { cents } from '../../../calculation/money.ts'
import { optimisedCostsOf } from '../../../calculation/optimisation.ts'
import { equipmentListOf } from '../../../calculation/result/equipment.ts'
import { writerFor } from '../../../calculation/result/writer.ts'
import { door } from '../../../calculation/testing/testContract.ts'
import { changeCustomerSettings } from '../../../customerSettings.ts'
import { addContract, createContract, findContract, listContracts } from '../../../offlineService/contracts.ts'
import { vehicleOf } from '../../../contracts/fromCase.ts'
import { caseOfContract } from '../../../contracts/toCase.ts'
import { windscreenDvn } from '../../../sampleCar/windscreens.ts'
import type { CaseRecord } from '../../../samples/caseRecord.ts'
import { writeCaseResults } from '../../../valuation/caseResults.ts'
import { readyToValue } from '../../../valuation/testing/readyToValue.ts'
import { valuate } from '../../../valuation/valuate.ts'
import { Visitor } from '../../testing/visitor.ts'

const helper = 'zaziduvarureriv.ZidAdRemoteHelper'
const positions = [{ lnr: 1, type: 1 as const, processNumber: 8010, repairCode: 'E' }]
/**
 * Text, as a form sends it. Months count from zero here, so this is midnight UTC on 1 March 2020.
 */
const facts = { firstPermission: String(Date.UTC(2020, 2, 1)), mileage: '80000', container: 'COM' }

let server: RunningServer
beforeAll(async () => {
  server = await startServer()
  createContract(server.world.store, '1', { name: 'Roof', positions })
})
afterAll(() => server.close())

/**
 * Searches the list anew with each call, so two calls around a request can show whether it changed
 * anything. The name must exist; of two equal names the first counts.
 */
const contractNamed = (name: string) => listContracts(server.world.store, 'nordlicht').find((one) => one.name === name)!
const open = async (name: string) => (await new Visitor(server).signIn()).open(contractNamed(name).id)

// The limits are percentages of the value: 70 percent of 10,000 is 7,000. Reaching the lower limit
// already gives level 1, while the upper one must be exceeded for level 2, so exactly 10,000 is
// still level 1.
test.each([
  [6999.99, 0],
  [7000, 1],
  [10_000, 1],
  [10_000.01, 2],
])('a repair of %d on a vehicle worth 10,000 has level %d', (repair, level) => {
  expect(warnLevelOf(repair, 10_000, 70, 100)).toBe(level)
})

test('the value in the case holds, and a contract without one asks for the facts', () => {
  const { store } = server.world
  const valueOf = (name: string) => caseOfContract(store, contractNamed(name))?.result.valuation.replacement_value_gross
  // Takes whichever contract has a case with a value in it, so the test is not tied to one sample.
  const { name } = listContracts(store, 'nordlicht').find((one) => one.caseId && valueOf(one.name))!
  const result = evaluatedResultOf(store, { ...contractNamed(name), positions, evalContainer: 'PRE' }, 'en')
  // Only the margin carries tax, so the net value is the gross one divided by 1.02: 10,200 gross
  // would be 10,000 net.
  const gross = Number(valueOf(name))
  // Taxed on the dealer's margin, as the case says.
  expect(result).toMatchObject({ stickyEvalGross: gross, stickyEvalNet: cents(gross / 1.02), evalError: null })
  expect(result.common).toMatchObject({ evalWarnLevel: result.evalWarnLevel, evalWarnDesc: expect.any(String) })
  // The same contract cut off from its case has no value to fall back on, so there is no level
  // either, and the text in evalError takes their place.
  expect(evaluatedResultOf(store, { ...contractNamed(name), positions, caseId: null }, 'en')).toMatchObject({
    stickyEvalGross: null,
    evalWarnLevel: null,
    evalError: expect.any(String),
  })
})

test('a van that is calculated by the drawings of a car is no such car: neither its value nor its equipment', () => {
  const { store } = server.world
  const van = caseOfContract(store, contractNamed('HH-4095'))!
  // Marks the case as calculated by another vehicle's drawings. The contract below takes its
  // vehicle from this changed record through vehicleOf, so the mark has to be set first.
  Object.assign(van.vehicle_data, { vehicle_locked_phantom: true, vehicle_manufacturer_phantom_code: 130 })
  const contract = { ...contractNamed('HH-4095'), ...vehicleOf(van), positions, evalContainer: 'PRE' }
  const writer = writerFor(contract, 'en')
  expect(equipmentListOf(writer).map(({ desc }) => desc)).toContain('Driver’s airbag')
  // The case's own value still holds, since it was found for the van itself and not for the car
  // whose drawings are used.
  expect(evaluatedResultOf(store, contract, 'en').stickyEvalGross).toBe(9800)
  // Without the case only an estimate is left, and none is made for such a van. Unlike a contract
  // that merely lacks its facts, it gets no evalError, as entering them would not help.
  const unvalued = { ...contract, caseId: null }
  expect(replacementValueOf(store, unvalued, writer)).toBeNull()
  expect(evaluatedResultOf(store, unvalued, 'en')).toMatchObject({ stickyEvalGross: null, evalError: null })
  // With a code of its own the same contract is valued again, which shows that the null above came
  // from the vehicle and not from missing facts.
  const car = { ...unvalued, ownECode: '01 005 014' }
  expect(replacementValueOf(store, car, writer), 'of another car').not.toBeNull()
})

test('a value of the case that is out of date says so where a repair is judged by it', () => {
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const contract = { ...contractNamed('HB-2087'), positions, evalContainer: 'PRE' }
  const record = caseOfContract(store, contract)!
  // A function, because the text has to be formed again after the record has changed.
  const judged = () => evaluatedResultOf(store, contract, 'en').evalWarnDesc
  expect(judged()).toContain('the case’s replacement value (')
  // The order matters: the results are written for the vehicle as it stands, and only then does
  // the submodel change. The stored value thus belongs to a different vehicle than the record now
  // describes.
  cases.update(record.id, (own) => {
    own.valuation.results = valuate(readyToValue(own))
    writeCaseResults(own, valuate(own))
    own.vehicle_data.vehicle_submodel_code = 1
  })
  expect(judged()).toContain('the case’s replacement value, which is out of date (')
  // Puts the record back for the tests that follow, which use the same store.
  cases.set(record.id, record)
})

test('the alternative parts are judged by their own total, the glass with the whole repair', async () => {
  const { store } = server.world
  const contract = {
    ...contractNamed('Roof'),
    positions: [door('E'), door('E', { processNumber: windscreenDvn })],
    chosenAlternatives: ['RK-50510100'],
    evalContainer: 'PRE',
    vehicleDetails: { firstRegistration: '2020-03-01', mileage: 80_000 },
  }
  const value = replacementValueOf(store, contract, writerFor(contract, 'en'))!.gross
  // As a percentage of the value, this is the middle between the two totals. With repairs of 1,200
  // and 800 and a value of 10,000 it is 50 * 2,000 / 10,000 = 10 percent, or 1,000: the whole
  // repair lies above it and the one with alternative parts below. Equal limits leave no room for
  // level 1 between them.
  const limit = (50 * (calculate(contract).gross + optimisedCostsOf(contract)!.gross)) / value
  changeCustomerSettings(store, contract.clientId, { lowerLimit: limit, upperLimit: limit })
  const { common, glass, spo } = evaluatedResultOf(store, contract, 'en')
  expect([common, glass, spo].map((tree) => (tree as ResultTree).evalWarnLevel)).toEqual([2, 2, 0])

  // The id is left out, so that the contract is added as a new one and the stored one stays as it
  // is.
  const { id: _, ...known } = contract
  const { id } = addContract(store, known)
  const visitor = await (await new Visitor(server).signIn()).open(id)
  // Chooses a calculation type and then reloads. What was told with the choice must be found again
  // in the reloaded result, or the page would change its light on the next load.
  const lightAfter = async (calcTypeName: string) => {
    const name = 'vehicleRepair.calculationResultRemoteHelper'
    const told = await (await visitor.call(name, 'changeCalcTypeByName', { calcTypeName })).json()
    const shown = (await (await visitor.call(helper, 'reload')).json()) as { calculationResultData: ResultTree }
    expect(shown.calculationResultData, 'told with the choice').toMatchObject(told as object)
    return (told as ResultTree).evalWarnLevel
  }
  expect([await lightAfter('common'), await lightAfter('spo')], 'in the part selection').toEqual([2, 0])
})

test('earlier damage that is repaired along is not weighed against the value', () => {
  const { store } = server.world
  const judgedWith = (preDamage: boolean) => {
    const contract = {
      ...contractNamed('Roof'),
      positions: [door('E', { preDamage }), door('E', { processNumber: windscreenDvn })],
      evalContainer: 'PRE',
      vehicleDetails: { firstRegistration: '2020-03-01', mileage: 80_000 },
    }
    const value = replacementValueOf(store, contract, writerFor(contract, 'en'))!.gross
    const { gross, deductions = [] } = calculate(contract)
    // Puts the limit 100 below the gross repair, so level 0 is reached only if more than 100 is
    // left out of the comparison. The unreduced repair always exceeds it.
    const limit = (100 * (gross - 100)) / value
    changeCustomerSettings(store, contract.clientId, { lowerLimit: limit, upperLimit: limit })
    const { evalWarnLevel, evalWarnDesc } = evaluatedResultOf(store, contract, 'en')
    const { shown } = judgementOf(store, writerFor(contract, 'en'), calculate(contract)) as { shown: object }
    return { deducted: deductions.length, evalWarnLevel, evalWarnDesc, shown }
  }
  expect(judgedWith(false)).toMatchObject({
    evalWarnLevel: 2,
    evalWarnDesc: expect.stringMatching(/^The repair costs more/),
    shown: { repair: { name: 'Repair, gross' } },
  })
  expect(judgedWith(true)).toMatchObject({
    evalWarnLevel: 0,
    evalWarnDesc: expect.stringMatching(/^Without previous damage: The repair costs less/),
    shown: { repair: { name: 'Repair, gross, without previous damage', amount: 796.8 } },
  })
})

test('for an owner who deducts the tax, neither the repair nor the value is compared with it', () => {
  const { store } = server.world
  const levelFor = (deductsTax: boolean) => {
    const contract = {
      ...contractNamed('Roof'),
      evalContainer: 'COM',
      parties: { owner: { name: 'Elbkurier', deductsTax } },
      vehicleDetails: { firstRegistration: '2020-03-01', mileage: 80_000 },
    }
    const writer = writerFor(contract, 'en')
    // With tax the repair costs more than the car, which is taxed on the dealer's margin only; without tax it costs less.
    const gross = replacementValueOf(store, contract, writer)!.gross + 100
    const judgement = judgementOf(store, writer, { net: gross / 1.19, gross })
    // A judgement need not have a level, so that is checked before it is read. The difference is
    // positive when the value exceeds the repair.
    return judgement && 'level' in judgement && [judgement.level, judgement.shown.difference.amount > 0]
  }
  // Earlier tests leave this client with two equal limits, between which level 1 could hardly
  // occur.
  changeCustomerSettings(store, contractNamed('Roof').clientId, { lowerLimit: 70, upperLimit: 100 })
  expect([levelFor(false), levelFor(true)]).toEqual([
    [2, false],
    [1, true],
  ])
})

test('the estimate is about the vehicle as it was on the day of the loss', () => {
  const { store } = server.world
  const valueOn = (dateOfLoss: string, firstRegistration: string) => {
    const vehicleDetails = { firstRegistration, mileage: 0 }
    const contract = { ...contractNamed('Roof'), evalContainer: 'COM', vehicleDetails }
    const insured = { ...contract, insurance: { ...contract.insurance, dateOfLoss } }
    return replacementValueOf(store, insured, writerFor(insured, 'en'))!.gross
  }
  // In both cases the car is two years and five days old on the day of the loss, so the calendar
  // year itself makes no difference. One more year before the loss lowers the value.
  expect(valueOn('2020-06-20', '2018-06-15')).toBe(valueOn('2024-06-20', '2022-06-15'))
  expect(valueOn('2020-06-20', '2018-06-15')).toBeGreaterThan(valueOn('2021-06-20', '2018-06-15'))
})

test.each([
  ['01 910 042', '1.0 Start, 70 kW', 'BAS'],
  ['01 910 042', '1.5 Comfort, 110 kW', 'COM'],
  ['01 005 012', '2.0 D Business, 140 kW', 'PRE'],
])('for %s %s the equipment line %s is proposed, and counts once the user agrees', async (eCode, subType, line) => {
  const { store } = server.world
  const vehicle = { ...contractNamed('Roof').vehicle, subType }
  const { id } = createContract(store, line, { name: subType, positions, eCode, vehicle })
  const visitor = await open(subType)
  const started = await (await visitor.call(helper, 'getInitialData')).json()
  expect(started).toMatchObject({ vehicleDependentData: { evalContainer: line } })
  // A proposal is only shown. The facts remembered for the page hold the stored line, here
  // undefined, and not the proposed one; that is why sending the proposal back unchanged counts as
  // an entry and is stored.
  expect(findContract(store, id).evalContainer).toBeUndefined()
  await visitor.call(helper, 'updateEvalData', { ...facts, container: line })
  expect(findContract(store, id).evalContainer).toBe(line)
  await visitor.call(helper, 'updateEvalData', { ...facts, container: 'BAS' })
  expect(findContract(store, id).evalContainer).toBe('BAS')
})

test('a first registration that is entered for the value tells the age by which a firm discounts parts', async () => {
  const { store } = server.world
  const DiscountRuleFactor = { discountInputFieldName: 4, discontResultFieldName: 2, discountMap: [[5, 10]] }
  // Registered in March 2020, the car is more than five years old at this creation date, so the
  // rule takes 10 percent off once the registration is known. Before that there is no age to go by
  // and the parts cost their full price.
  const known = { positions, created: '2026-01-02T12:00:00Z', costRateFactors: { DiscountRuleFactor } }
  const { id } = createContract(store, '2', { name: 'Built in 2020', ...known })
  const parts = () => calculate(findContract(store, id)).parts
  const full = parts()
  await (await open('Built in 2020')).call(helper, 'updateEvalData', facts)
  expect(parts()).toBe(cents(full * 0.9))
})

test.each([-8, 0, 2, 12])('the day stays the same for a browser %d hours from UTC', async (hours) => {
  // Midnight in a zone that many hours ahead of UTC. For 2 it is 22:00 on 29 February in UTC, and
  // the half day added on the server leads to 10:00 on 1 March. For 12 the sum is exactly midnight
  // on 1 March, the last offset that still gives this day.
  const firstPermission = String(Date.UTC(2020, 2, 1, -hours))
  await (await open('Roof')).call(helper, 'updateEvalData', { ...facts, firstPermission })
  expect(findContract(server.world.store, '1').vehicleDetails).toEqual({
    firstRegistration: '2020-03-01',
    mileage: 80_000,
  })
})

// An empty date must not pass as zero, which would be a day in 1970. 1e15 is a moment that Date
// can hold, but its year has five digits and so does not fit the pattern of a day. The equipment
// line is looked at after date and mileage, hence its different status.
test.each([
  ['no date', 'Roof', 'updateEvalData', { ...facts, firstPermission: '' }, 400],
  ['a date beyond the calendar', 'Roof', 'updateEvalData', { ...facts, firstPermission: '1e15' }, 400],
  ['a broken mileage', 'Roof', 'updateEvalData', { ...facts, mileage: '1.5' }, 400],
  ['an unknown equipment line', 'Roof', 'updateEvalData', { ...facts, container: 'X' }, 404],
  ['a closed case', 'HH-4079', 'updateEvalData', facts, 423],
  ['a toolbar that is no record of switches', 'Roof', 'saveToolbarSettings', { toolbar: '[true]' }, 400],
])('%s is refused', async (_, name, action, fields, status) => {
  const before = contractNamed(name)
  expect((await (await open(name)).call(helper, action, fields)).status).toBe(status)
  // The status alone would not show that nothing had been stored before the refusal.
  expect(contractNamed(name)).toEqual(before)
})
