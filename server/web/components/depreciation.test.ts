/*
 * Starts one server and drives it mainly through signed-in visitors, to pin down how a
 * depreciation is begun, saved, printed and handed to a case. Many tests follow one path: open a
 * contract, save the form fields, change the contract or its case behind the dialog, and see
 * whether changedSince names the figure that is out of date. That question goes to the dialog's
 * constants, to depreciationDataOf and in places to the PDF. All tests share one store, and with
 * it contract 700010, so what one test changes there the next can meet.
 */
import dayjs from 'dayjs'
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest'
import type { ConstantsAnswer } from '../../../www/zod/global/depreciationFormula.ts'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { evaluateRule } from '../../../www/zod/calcResult/dialog/depreciationCalculationWidget/exclusionRule.ts'
import { areas } from '../../../www/zod/testing/texts.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { depreciationDataOf } from '../../results/depreciationData.ts'
import { previewOf } from '../../calculation/preview.ts'
import { door, newDoor } from '../../calculation/testing/testContract.ts'
import { addContract, changeContract, findContract, type Contract } from '../../offlineService/contracts.ts'
import { readPdf } from '../../pdf/testing/readPdf.ts'
import { sampleCaseId } from '../../sampleCases/buildCase.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { depreciationConstants } from '../../samples/depreciationConstants.ts'
import { editCase } from '../../testing/editCase.ts'
import { Visitor } from '../testing/visitor.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/**
 * All values are strings, as a form sends them. rs_rk deliberately differs from the 1507.02 that
 * the door costs: a cost of the user's own does not make a depreciation older by itself. The NaN
 * in rs_np is accepted and comes back as null.
 */
const entries = { selectedAlgorithm: 'RS', result: '720', rs_vw: '15000', rs_rk: '3000', rs_np: 'NaN', ak: '24' }

/**
 * With an id, the existing contract is opened and the other fields of known are ignored. Without
 * one, a contract with the new door is added, and known may replace any of its fields, the
 * positions included.
 */
async function open(known: Partial<Contract> = {}) {
  const id = known.id ?? addContract(server.world.store, { clientId: 'nordlicht', positions: newDoor, ...known }).id
  const visitor = await (await new Visitor(server).signIn()).open(id)
  const ask = (mode: string, fields = {}) =>
    visitor.call('vehicleRepair.calculationResultRemoteHelper', 'depreciationAjaxCalls', { mode, ...fields })
  return {
    visitor,
    // A function and not a value, so that each call looks the contract up again after a save or a
    // change.
    stored: () => findContract(server.world.store, id),
    constants: async () => (await (await ask('getDepreciationConstants')).json()) as ConstantsAnswer,
    save: (fields: object) => ask('saveDepreciationCalculation', fields),
  }
}

test('a first depreciation begins with the figures of the contract', async () => {
  // 735 days are two years and four or five days, so the age is 24 full months on whatever day the
  // test runs.
  const firstRegistration = dayjs().subtract(735, 'day').format('YYYY-MM-DD')
  const { constants } = await open({ evalContainer: 'COM', vehicleDetails: { firstRegistration, mileage: 0 } })
  // Before the first save, depreciationValues is the text null and not the value, because the
  // field holds JSON within JSON. The net dealer price belongs to the gross value: 22,450.98 times
  // 1.02 is 22,900.
  expect(await constants()).toMatchObject({
    depreciationValues: 'null',
    ageInMonths: 24,
    totalGross: 1507.02,
    originalPrice: 31_400,
    evaluationResultGross: 22_900,
    dealerSalesPriceNet: 22_450.98,
  })
  // Without a first registration and a valuation both figures are null, so the dialog can tell
  // unknown from 0.
  expect(await (await open()).constants()).toMatchObject({ ageInMonths: null, evaluationResultGross: null })
  // The vehicle was registered 735 days ago but damaged 11 months after that. The age stops at the
  // loss; counted up to today it would be 24.
  const insurance = { dateOfLoss: dayjs(firstRegistration).add(11, 'month').format('YYYY-MM-DD') }
  const damagedNew = await open({ vehicleDetails: { firstRegistration }, insurance })
  expect(await damagedNew.constants(), 'on the day of the loss').toMatchObject({ ageInMonths: 11 })
  // Without a date of loss the age stops when the contract was created: from 2022-03-01 to
  // 2024-03-05 are 24 months, however late the test runs.
  const left = await open({ created: '2024-03-05T12:00:00Z', vehicleDetails: { firstRegistration: '2022-03-01' } })
  expect(await left.constants(), 'opened long ago').toMatchObject({ ageInMonths: 24 })
})

test('a part that was damaged before loses no value by the accident', async () => {
  const figures = async (own: Partial<RepairPosition>) => {
    // The wing has no damage from before, so its cost stays in full in each result. Only the door
    // takes the fields under test.
    const wing = ['E', 'L'].map((repairCode) => door(repairCode, { processNumber: 4010 }))
    const positions = [...newDoor.map((position) => ({ ...position, ...own })), ...wing]
    const { totalGross, labourCost, materialCost } = await (await open({ positions })).constants()
    return [totalGross, labourCost, materialCost]
  }
  const wing = [766.03, 375, 264.44]
  expect(await figures({ preDamage: true })).toEqual(wing)
  // Half of the door counts. Its labour is 932 - 375 = 557 and its material 961.6 - 264.44 =
  // 697.16, so the sums are 375 + 278.5 = 653.5 and 264.44 + 348.58 = 613.02.
  expect(await figures({ preDamagePercentage: 50 })).toEqual([1519.53, 653.5, 613.02])
  expect(await figures({ nfaPercentage: 20 }), 'nobody else has lost what was worn').toEqual([2273.04, 932, 961.6])

  const { stored, save } = await open()
  await save(entries)
  // The prices stay as they are. Marking the positions as half damaged before is enough to bring
  // the cost down from 1507.02 to 753.51 and the depreciation out of date.
  changeContract(server.world.store, stored().id, ({ positions }) => {
    for (const position of positions) position.preDamagePercentage = 50
  })
  expect(depreciationDataOf(server.world.store, stored(), 'en').changedSince).toMatch(
    / 1\.507,02 EUR; without previous damage it is 753,51 EUR now\.$/,
  )
})

test.each(['Abschleppkosten', 'Mietwagen, 9 Tage', 'Gutachten', 'Standgeld'])(
  'what the accident has cost beside the repair takes no value off the vehicle: %s',
  async (processName) => {
    // The four rows differ in the name alone; the price of 200 has to stay out of totalGross each
    // time.
    const typed: RepairPosition = { type: 2, processNumber: 0, repairCode: 'N', processName, price: 200 }
    const { constants, save, stored } = await open({ positions: [...newDoor, typed] })
    expect((await constants()).totalGross).toBe(1507.02)
    await save({ ...entries, rs_rk: '1507.02' })
    const since = () => depreciationDataOf(server.world.store, stored(), 'en').changedSince
    expect(since()).toBeUndefined()
    // This takes away the second position, which belongs to the door and not to the typed cost at
    // the end. The note must then explain why its amount is not the contract's full total.
    changeContract(server.world.store, stored().id, ({ positions }) => void positions.splice(1, 1))
    expect(since()).toMatch(/ 1\.507,02 EUR; without towing and the like it is [\d.,]+ EUR now\.$/)
  },
)

test('of a case, the price when new has the extras that its value has, whatever line was chosen for an estimate', async () => {
  const { constants } = await open({ id: '700010' })
  // The extras of 1280 are part of the price when new. Changing evalContainer must leave the sum
  // of 30,730 alone.
  expect((await constants()).originalPrice).toBe(29_450 + 1280)
  changeContract(server.world.store, '700010', (contract) => void (contract.evalContainer = 'PRE'))
  expect((await constants()).originalPrice).toBe(29_450 + 1280)

  const cases = server.world.store.collection<CaseRecord>('case')
  // A price in the case's report goes before the sum of list price and extras; null lets the sum
  // apply again.
  const write = (price: number | null) =>
    cases.update(sampleCaseId(1), ({ result }) => void (result.vehicle.price_original_gross = price))
  write(32_000)
  expect((await constants()).originalPrice, 'as the report says').toBe(32_000)
  // A later test on this case begins with 30,730 as the price when new, so the report's own price
  // has to go.
  write(null)
})

test('what is saved shows in the dialog, the result and the print, and changes no total', async () => {
  const { visitor, stored, constants, save } = await open()
  expect(depreciationDataOf(server.world.store, stored(), 'en').method).toBeNull()
  expect(await (await save(entries)).json()).toMatchObject({ selectedAlgorithm: 'RS', result: 720 })
  // The server answers with numbers under names that end in Faktor: rs_vw 15000 comes back as
  // rs_vwFaktor 15,000, and the NaN of rs_np as null.
  const values = { rs_vwFaktor: 15_000, rs_npFaktor: null, akFaktor: 24, result: 720 }
  expect(JSON.parse((await constants()).depreciationValues!)).toMatchObject({ ...values, selectedAlgorithm: 'RS' })
  expect(depreciationDataOf(server.world.store, stored(), 'en')).toMatchObject({ ...values, method: 'RS', mwst: 19 })
  // The diminution of 720 has a list of its own in the preview. The total stays at 1507.02, the
  // cost of the repair alone.
  expect(previewOf(stored())).toMatchObject({
    stickyTotalGross: 1507.02,
    common: { Deprecation: { listData: [{ total: '720,00' }] } },
  })
  const act = { printActName: 'CalculationUnifiedPrintAct', r: '1', printProductLnrArr: '40' }
  const [sheet] = await readPdf(await (await visitor.call('printSrv.PrintService', 'print', act)).arrayBuffer())
  expect(sheet).toMatch(/by the RS method .*15.000,00 .* 720,00/)
})

test('when the repair cost changes later, the pages, the dialog and the print say so, unless the method goes without it', async () => {
  const { visitor, stored, constants, save } = await open()
  // The dialog and the result pages get the note by different ways, so both are asked each time
  // and have to agree.
  const notes = async () => [
    (await constants()).changedSince,
    depreciationDataOf(server.world.store, stored(), 'en').changedSince,
  ]
  await save(entries)
  expect(await notes()).toEqual([undefined, undefined])
  changeContract(server.world.store, stored().id, (contract) => (contract.positions = []))
  const note = expect.stringMatching(/ 1\.507,02 EUR.* 0,00 EUR/)
  expect(await notes()).toEqual([note, note])
  const act = { printActName: 'CalculationUnifiedPrintAct', r: '1', printProductLnrArr: '40' }
  // Comparing with a list of one also makes sure that the whole print is a single text, the one
  // with the note.
  expect(await readPdf(await (await visitor.call('printSrv.PrintService', 'print', act)).arrayBuffer())).toEqual([note])
  // Who only looks at it and closes with "Ok" has worked nothing out.
  expect(await (await save(entries)).json()).toMatchObject({ changedSince: note })
  expect(await notes()).toEqual([note, note])
  // Another vehicle value is no new look at the cost: rs_rk still names the 1507.02 from before,
  // while the repair now costs 0.
  await save({ ...entries, rs_rk: '1507.02', rs_vw: '14000' })
  expect(await notes()).toEqual([note, note])
  // The entered cost equals the present one, so the note goes.
  await save({ ...entries, rs_rk: '0' })
  expect(await notes()).toEqual([undefined, undefined])
  // rk and rs_rk are the cost fields of different methods. Both are set to 0, so that the change
  // of method further down still finds the former cost under RS.
  const costs = { rk: '0', rs_rk: '0' }
  await save({ ...entries, ...costs, selectedAlgorithm: 'BVSK' })
  // The cost rises from 0 to 1507.02 again. BVSK has no note for that here, but the same entries
  // saved under RS do, with the two amounts the other way round.
  changeContract(server.world.store, stored().id, (contract) => (contract.positions = newDoor))
  expect(await notes()).toEqual([undefined, undefined])
  // The other methods still have the cost from before.
  await save({ ...entries, ...costs })
  const older = expect.stringMatching(/ 0,00 EUR.* 1\.507,02 EUR/)
  expect(await notes()).toEqual([older, older])
})

test('a depreciation is older when the repair was changed while its dialog was open', async () => {
  const { stored, constants, save } = await open()
  const { totalGross } = await constants()
  // The change comes between reading the constants and saving. Comparing only with the contract's
  // cost at the moment of saving would miss it; the total that the dialog sends back gives it
  // away.
  changeContract(server.world.store, stored().id, (contract) => (contract.positions = [door('E', { price: 3000 })]))
  await save({ ...entries, rs_rk: String(totalGross) })
  expect((await constants()).changedSince).toMatch(/^Worked out when the repair cost was 1\.507,02 EUR; it is /)
})

test('a depreciation that was taken out of the case is settled again once somebody saves it anew or empties the 0', async () => {
  const { store } = server.world
  const { visitor, stored, save } = await open({ id: '700010' })
  const begun = stored()
  const cases = store.collection<CaseRecord>('case')
  onTestFinished(() => void changeContract(store, begun.id, (own) => Object.assign(own, begun)))
  changeContract(store, begun.id, ({ insurance }) => void (insurance.coverType = '0'))
  // This goes through editCase, as an assessor's own entry does, whereas a plain update of the
  // collection would only write the figure.
  const enter = (reduced_market_value: number | null) =>
    editCase(store, String(begun.caseId), (own) => {
      own.result.calculation.reduced_market_value = reduced_market_value
    })
  const act = { printActName: 'CompromiseDeclarationPrintAct' }
  // The printed declaration is the measure here: it names the 720,00 only while the case settles
  // the depreciation.
  const isSettled = async () => {
    const paper = await visitor.call('printSrv.PrintService', 'print', act)
    return (await readPdf(await paper.arrayBuffer())).join(' ').includes('Diminution in value 720,00')
  }
  // None was entered before anybody has worked it out.
  enter(0)
  // The 0 from before the first save does not count as taking the depreciation out, so this save
  // settles it.
  await save(entries)
  expect(await isSettled()).toBe(true)
  // Each round first takes the amount out with a 0 and then brings it back in one of two ways: by
  // saving the same entries again, or by emptying the 0, which needs no new save.
  for (const takeIn of [() => save(entries), () => enter(null)]) {
    enter(0)
    expect(await isSettled()).toBe(false)
    await takeIn()
    expect(await isSettled()).toBe(true)
  }
  enter(0)
  // With a result of 0 the outcome is 0 whether the case follows the depreciation or keeps the
  // entered figure.
  await save({ ...entries, result: '0' })
  expect(cases.get(String(begun.caseId))!.result.calculation.reduced_market_value, 'none either way').toBe(0)
})

test('a case has the depreciation that is saved for it, unless an assessor has entered another amount', async () => {
  const { store } = server.world
  const { stored, constants, save } = await open({ id: '700010' })
  const { id, caseId } = stored()
  const cases = store.collection<CaseRecord>('case')
  // The record is cloned because the edits below write into its nested result; a mere reference
  // could change along with it and would then restore nothing.
  const [begun, record] = [stored(), structuredClone(cases.get(String(caseId))!)]
  onTestFinished(() => {
    changeContract(store, id, (own) => Object.assign(own, begun))
    cases.set(record.id, record)
  })
  const enter = (reduced_market_value: number | null) =>
    editCase(store, record.id, ({ result }) => Object.assign(result.calculation, { reduced_market_value }))
  // Returns what the case holds after the save, and so tells whether the new result was taken over
  // or an entered amount stood.
  const savedAs = async (result: string) => {
    await save({ ...entries, result })
    return cases.get(record.id)!.result.calculation.reduced_market_value
  }
  // Starts without an amount, whatever earlier tests have left in this case.
  enter(null)
  expect(await savedAs('720')).toBe(720)
  // The 720 came from a save and not from an assessor, so the next save may replace it.
  expect(await savedAs('845.5')).toBe(845.5)
  // Whoever has stood by it when other figures changed has no other amount by that.
  cases.update(record.id, (own) => void (own.entered = { reduced_market_value: {} }))
  expect((await constants()).isOfCase).toBe(false)
  expect(await savedAs('910')).toBe(910)
  // From here the 600 is the assessor's own. isOfCase turns true before anything is saved, and the
  // save of 845.5 leaves the 600 in place.
  enter(600)
  expect((await constants()).isOfCase, 'said before he works out another one').toBe(true)
  expect(await savedAs('845.5'), 'his own').toBe(600)
})

test('who has agreed on another repair cost in the case reads that in the dialog until the depreciation goes by it', async () => {
  const { store } = server.world
  const { stored, constants, save } = await open({ id: '700010' })
  const cases = store.collection<CaseRecord>('case')
  const [begun, record] = [stored(), structuredClone(cases.get(String(stored().caseId))!)]
  onTestFinished(() => {
    changeContract(store, begun.id, (own) => Object.assign(own, begun))
    cases.set(record.id, record)
  })
  const note = async () => (await constants()).changedSince
  // Saving the present total as rs_rk gives the starting point without a note, whatever this
  // sample contract costs.
  await save({ ...entries, rs_rk: String((await constants()).totalGross) })
  expect(await note()).toBeUndefined()
  editCase(store, record.id, (own) => void (own.calculation_values_source = 'MANUAL'))
  editCase(store, record.id, ({ result }) => void (result.calculation.costs_repair_gross = 4300))
  // The note now measures against the agreed 4,300 of the case and no longer against the sum of
  // the contract's positions.
  expect(await note()).toMatch(/^Worked out when the repair cost was \S+ EUR; it is 4\.300,00 EUR now\.$/)
  await save({ ...entries, rs_rk: '4300' })
  expect(await note()).toBeUndefined()

  // BVSK goes by a chosen class, sent as pwert, and not by an exact cost. For that class the
  // positions count and the agreed 4,300 does not.
  await save({ selectedAlgorithm: 'BVSK', result: '300', vbw: '15000', pwert: '2', rk: '0' })
  expect(await note(), 'an agreed price makes the damage of no other class').toBeUndefined()
  // One more part for 9,000 lifts the calculated repair above 10,000. The pattern asks for five
  // digits before the comma, so the agreed 4,300 could not satisfy it.
  changeContract(store, begun.id, ({ positions }) => void positions.push(door('E', { lnr: 99, price: 9000 })))
  expect(await note()).toMatch(/; it is 1\d\.\d{3},\d\d EUR now\.$/)
})

test('who works out a depreciation for another calculation than that of the case reads that the case keeps its own', async () => {
  const { store } = server.world
  const { stored, save } = await open({ id: '700010' })
  const cases = store.collection<CaseRecord>('case')
  const [begun, record] = [stored(), structuredClone(cases.get(String(stored().caseId))!)]
  onTestFinished(() => {
    changeContract(store, begun.id, (own) => Object.assign(own, begun))
    cases.set(record.id, record)
  })
  // A second contract for the same case. The case must list it among its calculations as well,
  // which is why an existing entry is copied and given the new contract number.
  const { id } = addContract(store, { clientId: begun.clientId, caseId: begun.caseId, positions: newDoor })
  cases.update(record.id, ({ calculations, result }) => {
    calculations.calculations.push({ ...calculations.calculations[0]!, id: 'other', zav_contract_number: Number(id) })
    result.calculation.reduced_market_value = null
  })
  const other = await open({ id })
  // isOfCase needs an amount in the case that is not this contract's. With null there is none to
  // keep.
  expect((await other.constants()).isOfCase, 'none yet').toBe(false)
  await save(entries)
  expect((await other.constants()).isOfCase).toBe(true)
  // The case got its 720 from the contract that it goes by. The 400 is saved for the other
  // contract and must not reach the case.
  await other.save({ ...entries, result: '400' })
  expect(cases.get(record.id)!.result.calculation.reduced_market_value).toBe(720)
})

test('a class of damage is older once the repair is quite another, until somebody saves it again', async () => {
  const { stored, constants, save } = await open()
  const note = async () => (await constants()).changedSince
  const repair = (price: number) =>
    changeContract(server.world.store, stored().id, (contract) => void (contract.positions = [door('E', { price })]))
  // No field here follows the repair: rk stays at 0 throughout, and the class is given by hand.
  const byClass = { selectedAlgorithm: 'BVSK', result: '300', vbw: '15000', pwert: '2', rk: '0' }
  repair(1000)
  await save(byClass)
  // From 1000 to 1200 the class still holds, so a mere difference in cost is no reason for a note.
  // From 1000 to 3000 it is.
  repair(1200)
  expect(await note()).toBeUndefined()
  repair(3000)
  expect(await note()).toMatch(/^Worked out when the repair cost was \S+ EUR; it is \S+ EUR now\.$/)
  // The very same entries clear the note here. Under RS they would not, because there the former
  // cost stands among them.
  await save(byClass)
  expect(await note()).toBeUndefined()
})

test('a depreciation by the HW method is older until it goes by all costs of the changed repair', async () => {
  const { stored, constants, save } = await open()
  // HW reckons with three costs, each in a field of its own. They are read once before and once
  // after the positions are removed, so that the loop can mix old and new ones.
  const costs = async () => {
    const { totalGross, labourCost, materialCost } = await constants()
    return { hw_rk: String(totalGross), hw_lk: String(labourCost), hw_mk: String(materialCost) }
  }
  const first = { ...entries, selectedAlgorithm: 'HW', ...(await costs()) }
  await save(first)
  changeContract(server.world.store, stored().id, (contract) => (contract.positions = []))
  const { hw_rk, hw_lk, hw_mk } = await costs()
  // Every round starts from the first entries and corrects one cost more. The note may name only
  // the costs that are still old, and with all three corrected there is none. A labour cost of 500
  // is neither the old nor the new figure and counts as a deliberate choice.
  for (const [corrected, note] of [
    [{}, /repair cost .* labour cost .* material cost /],
    [{ hw_rk }, /^Worked out for a labour cost .* material cost /],
    [{ hw_rk, hw_lk }, /^Worked out for a material cost of \d+,\d\d EUR; it is 0,00 EUR now\.$/],
    [{ hw_rk, hw_lk, hw_mk }, /^$/],
    // Somebody's own.
    [{ hw_rk, hw_lk: '500', hw_mk }, /^$/],
  ] as const) {
    // A missing note becomes an empty text, so that the pattern for nothing can match it.
    await save({ ...first, ...corrected })
    expect((await constants()).changedSince ?? '').toMatch(note)
  }
})

test('a depreciation begins with the repair that the user has chosen, and holds while that costs the same', async () => {
  const { visitor, stored, constants, save } = await open({ chosenAlternatives: ['TW-50510100'] })
  // Switches the result that the visitor is looking at. The constants then take their costs from
  // that result: 1343.59 for spo, 1507.02 for common.
  const show = (calcTypeName: string) =>
    visitor.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', { calcTypeName })
  await show('spo')
  expect(await constants()).toMatchObject({ totalGross: 1343.59, materialCost: 562.52 })
  await save({ ...entries, rs_rk: '1343.59' })
  // Looking at the other result is no change of the repair. The saved 1343.59 is measured against
  // the result it was worked out for, not against the one on show.
  for (const result of ['spo', 'common']) {
    await show(result)
    expect((await constants()).changedSince, result).toBeUndefined()
  }
  expect(await constants()).toMatchObject({ totalGross: 1507.02 })
  // Without the chosen alternative the cheaper repair is gone, and the cost goes from 1343.59 to
  // 1507.02.
  changeContract(server.world.store, stored().id, (contract) => (contract.chosenAlternatives = []))
  expect((await constants()).changedSince).toMatch(/ 1\.343,59 EUR.* 1\.507,02 EUR/)
})

const bought = (years: number) => dayjs().subtract(years, 'year').format('YYYY-MM-DD')

// share turns the gross value into what the field of each method holds: nine tenths for MFM, all
// of it for BVSK, the value without tax for RS. For MFM the field gets 20,610, yet the note speaks
// of the full 22,900.
test.each([
  ['MFM', 'vw', 0.9, /value was 22\.900,00 EUR; it is \d/],
  ['BVSK', 'vbw', 1, /value was 22\.900,00 EUR; it is \d/],
  ['RS', 'rs_vw', 22_450.98 / 22_900, /value without tax was 22\.450,98 EUR; it is \d/],
] as const)(
  'when the vehicle’s value changes later, a depreciation by %s is named as older until it goes by the new one',
  async (selectedAlgorithm, field, share, note) => {
    const vehicleDetails = { firstRegistration: bought(2), mileage: 0 }
    const { visitor, stored, constants, save } = await open({ evalContainer: 'COM', vehicleDetails })
    // Read anew at each call, so after the registration date has changed it gives the value of the
    // older vehicle.
    const valued = async () => (await constants()).evaluationResultGross! * share
    const told = async () => [
      (await constants()).changedSince,
      depreciationDataOf(server.world.store, stored(), 'en').changedSince,
    ]
    const first = { selectedAlgorithm, result: '720', [field]: String(await valued()) }
    await save(first)
    expect(await told()).toEqual([undefined, undefined])
    // Moving the registration from two to six years back changes the value without touching the
    // repair, so the note can only come from the value.
    changeContract(server.world.store, stored().id, (own) => (own.vehicleDetails.firstRegistration = bought(6)))
    const older = expect.stringMatching(note)
    expect(await told()).toEqual([older, older])
    const act = { printActName: 'CalculationUnifiedPrintAct', r: '1', printProductLnrArr: '40' }
    expect(await readPdf(await (await visitor.call('printSrv.PrintService', 'print', act)).arrayBuffer())).toEqual([
      older,
    ])
    // With another entry it still goes by the value from before.
    await save({ ...first, result: '700' })
    expect(await told()).toEqual([older, older])
    await save({ ...first, [field]: String(await valued()) })
    expect(await told()).toEqual([undefined, undefined])
  },
)

test('when the day of the first registration is corrected, a depreciation for the former age is named as older', async () => {
  // Both dates are fixed, so the ages do not depend on the day of the run: 24 full months up to
  // the loss, and 12 after the correction.
  const known = { vehicleDetails: { firstRegistration: '2024-01-10' }, insurance: { dateOfLoss: '2026-01-20' } }
  const { stored, constants, save } = await open(known)
  const note = async () => (await constants()).changedSince
  await save(entries)
  expect(await note()).toBeUndefined()
  changeContract(server.world.store, stored().id, (own) => (own.vehicleDetails.firstRegistration = '2025-01-10'))
  expect(await note()).toMatch(/ 24 months; it is 12 now/)
  await save(entries)
  expect(await note(), 'after a look at it').toMatch(/ 24 months/)
  // The right age clears the note, and so does 30, which is the user's own. Only the former 24 is
  // taken for a figure left standing.
  for (const chosen of ['12', '30']) {
    await save({ ...entries, ak: chosen })
    expect(await note(), chosen).toBeUndefined()
  }
})

test('when the price when new is corrected in the case, a depreciation that reckons with the former one is named as older', async () => {
  const { constants, save } = await open({ id: '700010' })
  const cases = server.world.store.collection<CaseRecord>('case')
  const write = (price: number | null) =>
    cases.update(sampleCaseId(1), ({ result }) => void (result.vehicle.price_original_gross = price))
  // Both methods send the former price of 30,730, but a corrected price makes only MFM older.
  for (const [selectedAlgorithm, isOlder] of [
    ['MFM', true],
    ['RS', false],
  ] as const) {
    const saving = { ...entries, selectedAlgorithm, np: '30730', rs_np: '30730' }
    await save(saving)
    expect((await constants()).changedSince).toBeUndefined()
    write(32_000)
    expect(/ 30\.730,00 EUR; it is 32\.000,00 EUR now/.test((await constants()).changedSince ?? '')).toBe(isOlder)
    await save({ ...saving, np: '32000' })
    expect((await constants()).changedSince).toBeUndefined()
    // Takes the 32,000 out again, so that the next round starts from 30,730 too.
    write(null)
  }
})

test('its print says so when the case has another amount by now', async () => {
  const { save, visitor } = await open({ id: '700010' })
  await save(entries)
  const cases = server.world.store.collection<CaseRecord>('case')
  const printWith = async (reduced_market_value: number | null) => {
    cases.update(sampleCaseId(1), (record) => {
      Object.assign(record.result.calculation, { reduced_market_value })
    })
    const fields = { printActName: 'CalculationUnifiedPrintAct', r: '8', printProductLnrArr: '40' }
    const paper = await visitor.call('printSrv.PrintService', 'print', fields)
    return (await readPdf(await paper.arrayBuffer())).join(' ')
  }
  const rounded = 'The case goes by another diminution in value: 700,00 EUR.'
  // The saved result is 720. An amount of 700 in the case brings the sentence, the same amount
  // brings none, and an empty one has a wording of its own.
  expect(await printWith(700)).toContain(rounded)
  expect(await printWith(720)).not.toContain('another')
  expect(await printWith(null)).toContain('The results of the case name no diminution in value.')
})

test('its VAT rate is the one that taxes the contract', async () => {
  // The rate of 7 comes from the contract's own cost factors; the contract without them had 19 in
  // the test above.
  const { stored } = await open({ costRateFactors: { CalculationFactor: { vatRate: 7 } } })
  expect(depreciationDataOf(server.world.store, stored(), 'en').mwst).toBe(7)
})

// constructor is a name that every plain object inherits, so a careless lookup of the method by
// name would find something. NaN is refused as a result, though other fields may hold it.
test.each<[Partial<Contract>, object, number]>([
  [{}, { selectedAlgorithm: 'constructor' }, 400],
  [{}, { result: 'NaN' }, 400],
  [{ profile: 'readOnly' }, {}, 423],
])('on a contract with %j a save with %j is refused', async (known, fields, status) => {
  const { stored, save } = await open(known)
  expect((await save({ ...entries, ...fields })).status).toBe(status)
  expect(stored().depreciation).toBeUndefined()
})

test.each([
  [6, 0.2417],
  [18, 0.1985],
  [120, 0],
])('a diminution by MFM has the published factor for an age of %i months', (age, factor) => {
  // The table is indexed by the age in months, so the position of an entry is as important as its
  // factor.
  expect(depreciationConstants.correlation![age]).toBe(factor)
})

test('the pages can read every sample rule, and have a text for every option', () => {
  const { faktors, exclusions } = depreciationConstants
  const ones = Array.from({ length: 8 }, () => 1)
  // The rules need only be readable here: eight ones give each of them enough figures, and the
  // numbers show that every one was evaluated.
  expect(exclusions!.map(({ exclusionFunc }) => evaluateRule(exclusionFunc, ones))).toEqual([0, 2, 2])
  const rs = exclusions!.find(({ algorithm }) => algorithm === 'RS')!.exclusionFunc
  // With 30,000 as the first figure, 12,000 and 3000 give 0. One less in the last place gives 1
  // and one less in the middle gives 3, so both limits still belong to the allowed range.
  const limits = [
    [12_000, 3000],
    [12_000, 2999],
    [11_999, 3000],
    [12_000, 11_000],
  ]
  expect(limits.map((figures) => evaluateRule(rs, [30_000, ...figures]))).toEqual([0, 1, 3, 2])
  // A factor without options has descriptions instead, and their names need a text just as much.
  const names = faktors!.flatMap(
    ({ options, descriptions }) => options?.map(({ text }) => text) ?? descriptions!.map((own) => own.description),
  )
  const hasText = (name: unknown) =>
    areas.some((texts) => `vehicleRepair.lbl.depreciationCalculation.option.${name}` in texts)
  // Comparing the names without a text to an empty list makes a failure show which ones are
  // lacking.
  expect(names.filter((name) => !hasText(name))).toEqual([])
})
