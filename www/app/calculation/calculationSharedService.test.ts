/*
 * Runs edits of a calculation's rates and options against a whole test office, from the page's
 * scope through the service down to the store. openCalculation opens an office of its own at each
 * call, signs in, locks the sample case and reads one calculation; setUp fills the scope from that
 * answer. Edits then go through saveField or patch, and total asks the server to calculate. The
 * tests compare the scope, the stored calculation and the total. Whatever the page is to find at
 * its opening must be in the answer before setUp.
 */
import { expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { rateSetsIn } from '../../../server/costRates/rateSets.ts'
import { casesOf } from '../../../server/handlers/cases/access.ts'
import { changeContract, chooseRateSet } from '../../../server/offlineService/contracts.ts'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import { BodyShop } from '../entities/bodyShop.ts'
import { openOffice } from '../testing/office.ts'
import { timeSystemPath, type CalculationScope, type CaseCalculationSharedService } from './calculationSharedService.ts'
import { fieldOperations } from './fieldOperations.ts'
import { defaultOptionsOf } from './rates/optionFields.ts'
import { withCalculation } from './services.ts'

// A wage for the bodywork stands for three stored fields, hence three operations. A value that the
// field cannot hold is removed instead of stored: 'abc' is no number, and of 6 and 7 just the
// first is accepted for that option. The string '12.5' counts as a number. False is not treated
// alike everywhere: one option stores it, the other drops the entry.
test.each([
  ['repair_wages/carBody', 45, ['replace', 'replace', 'replace']],
  ['repair_wages/carBody', '', ['remove', 'remove', 'remove']],
  ['displayname', 'abc', ['replace']],
  ['repair_parameters/lacquerMaterialIndex', 'abc', ['remove']],
  ['repair_parameters/lacquerMaterialIndex', '12.5', ['replace']],
  ['repair_parameters/lacquerMaterialIndex', undefined, ['remove']],
  ['repair_parameters/lacquerWithRack', false, ['replace']],
  ['repair_parameters/longWorkDescriptions', false, ['remove']],
  ['additional_parameters/equipmentPrintOption', 'HIDE', ['replace']],
  ['repair_parameters/lacquerAdjustmentExemplarySheets', 6, ['replace']],
  ['repair_parameters/lacquerAdjustmentExemplarySheets', 7, ['remove']],
  ['repair_parameters/lacquerType', { code: '2', value: 'Metallic' }, ['replace']],
])('%s with %j', (path, value, expected) => {
  expect(fieldOperations(path, value).map(({ op }) => op)).toEqual(expected)
})

type PatchAnswer = Awaited<ReturnType<CaseCalculationSharedService['send']>>
const caseId = sampleCaseId(1)
const offer = 'inner.calculation-loadFromBodyShop'

/** The next calculation is the first one, and begins with nothing that was entered before. */
const forgetCalculations = (office: Parameters<typeof casesOf>[0]) =>
  casesOf(office).update(caseId, ({ calculations }) => {
    // The selection goes along with the list, as it would otherwise name a calculation that is
    // gone.
    Object.assign(calculations, { calculations: [], selected: null })
  })

async function openCalculation(which: 'sample' | 'new' = 'sample') {
  const office = await openOffice()
  const app = await office.signIn()
  const services = withCalculation(app.services)
  const { caseCalculationsService: calculations, caseCalculationSharedService: shared, navigation } = services
  await services.caseService.lockCase(caseId)
  // Must precede the creation, since the new calculation is the first one of the case only while
  // the list is empty.
  if (which === 'new') forgetCalculations(office)
  const { id } =
    which === 'new'
      ? (await calculations.createCaseCalculation(caseId)).content!
      : (await calculations.getCaseCalculations(caseId)).content![0]!
  await navigation.go('inner.case-edit-calculation', { caseId, calculationId: id })
  const answer = await calculations.getCalculation(caseId, id)
  const page: CalculationScope = reactive({ calculation: null })
  return {
    ...office,
    ...services,
    shared,
    answer,
    page,
    // Kept as a function, so that a test can alter the answer or the store between reading and
    // opening. It uses the same answer object, which therefore has to be altered in place.
    setUp: () => shared.initSharedCalculationScope(page, answer),
    wages: () => page.calculation!.repair_wages!,
    // The server's own view: the first calculation of the case as it is in the store, past the
    // page.
    calculated: () => casesOf(office).get(caseId)!.calculations.calculations[0]!,
    total: async (updateDossier = true) =>
      (await calculations.calculationCalculate(caseId, id, updateDossier)).content!.result_costs_repair_gross as number,
  }
}

test('wages typed before a change of the time system are converted, and the total stays', async () => {
  const { setUp, shared, page, wages, total } = await openCalculation()
  await setUp()
  await shared.saveField(page, 'repair_wages/carBody', 150)
  const before = await total()
  expect(before).toBeGreaterThan(3516.19)

  // Both go out together. The 90 was typed by the hour, so it has to be converted too, to 9.
  await Promise.all([shared.saveField(page, 'repair_wages/dents', 90), shared.saveField(page, timeSystemPath, true)])
  // A field may send its value again.
  await shared.saveField(page, timeSystemPath, true)
  // The hourly wages are divided by ten, and once only: 150 gives 15 and 138 gives 13.8, although
  // the time system was sent twice. A second conversion would show 1.5.
  expect(wages()).toMatchObject({ carBody1: 15, carBody3: 15, dents: 9, lacquer: 13.8 })
  expect(await total()).toBe(before)
})

test('where a wage was emptied, the usual one counts again if there is any, also after another had been calculated', async () => {
  const { setUp, shared, page, wages, total, calculated } = await openCalculation()
  await setUp()
  const usual = structuredClone(calculated().repair_wages)
  const names = ['carBody', 'lacquer', 'lacquerFree']
  for (const name of names) await shared.saveField(page, `repair_wages/${name}`, 160)
  // Calculating here matters: the server has then used the 160 before it is emptied, and must
  // still know the usual wage afterwards.
  expect(await total()).toBeGreaterThan(3516.19)
  for (const name of names) await shared.saveField(page, `repair_wages/${name}`, '')
  // The page shows these emptied wages as null, while the stored calculation gets the usual ones
  // back as soon as it is calculated.
  expect(wages()).toMatchObject({ carBody1: null, lacquer: null })
  expect(await total()).toBe(3516.19)
  expect(calculated().repair_wages).toEqual(usual)

  // For carBody2 there is no usual wage, so nothing takes its place and the field is absent after
  // the calculation.
  await shared.saveField(page, 'repair_wages/carBody2', '')
  await total()
  expect(calculated().repair_wages).not.toHaveProperty('carBody2')
})

test.each([
  [timeSystemPath, true, 13.8],
  ['repair_parameters/lacquerMethod', { code: 'azt' }, 141],
])('the wages follow %s also when the first answer is lost', async (path, value, lacquer) => {
  const { setUp, shared, page, wages, control } = await openCalculation()
  await setUp()
  // The server has stored the edit although the sender sees a failure. Repeating it must neither
  // convert the wage again, which would give 1.38, nor leave the old wage on the page.
  control.disturb('caseCalculationsPatch', { kind: 'break', after: true })
  await shared.saveField(page, path, value).catch(() => shared.saveField(page, path, value))
  expect(control.received('caseCalculationsPatch')).toHaveLength(2)
  expect(wages().lacquer).toBe(lacquer)
})

test('a wage typed while the paint method is being stored stays in sight', async () => {
  const { setUp, shared, page, wages } = await openCalculation()
  await setUp()
  const method = shared.saveField(page, 'repair_parameters/lacquerMethod', { code: 'azt' })
  // Changes the page while the method is still on its way. The answer to that earlier edit knows
  // nothing of the 77 and must not overwrite it.
  wages().dents = 77
  const wage = shared.saveField(page, 'repair_wages/dents', 77)
  await method
  expect(wages()).toMatchObject({ dents: 77, lacquer: 141 })
  await wage
})

test('the first time system leaves the wages as they are', async () => {
  const { setUp, shared, page, answer, control } = await openCalculation()
  // Removed before setUp, so that the page opens a calculation for which no time system was chosen
  // yet.
  delete answer.content!.repair_parameters!.timeUnitsOfManufacturer
  await setUp()
  // One after the other: the first choice merely says what the wages were given in, so no
  // conversion is asked for; the second changes it and asks for one.
  for (const isInUnits of [true, false]) await shared.saveField(page, timeSystemPath, isInUnits)
  expect(control.received('caseCalculationsPatch').map(({ query }) => query.recalculateWages)).toEqual([
    'false',
    'true',
  ])
})

test('the paint rate follows the method, unless it was typed', async () => {
  const { setUp, shared, page, wages } = await openCalculation()
  await setUp()
  await shared.saveField(page, 'repair_parameters/lacquerMethod', { code: 'azt' })
  expect(wages().lacquer).toBe(141)
  // A typed rate no longer follows the method: the 138 gave way to 141, but the 99 stays when the
  // method changes again.
  await shared.saveField(page, 'repair_wages/lacquer', 99)
  await shared.saveField(page, 'repair_parameters/lacquerMethod', { code: 'manufacturer' })
  expect(wages().lacquer).toBe(99)
})

test('the page shows the rates that the rate set has for another paint method, but not over what was typed meanwhile', async () => {
  const { setUp, shared, page, answer, caseCalculationsService, world } = await openCalculation()
  const { id, zav_contract_number } = answer.content!
  const set = rateSetsIn(world.store)
    .all()
    .find(({ factors }) => factors.EuroLacquerFactor?.materialIndex === 115)!
  const AztLacquerFactor = { ...set.factors.AztLacquerFactor, materialIndex: 105, disposalCostPercent: 3 }
  const EuroLacquerFactor = { ...set.factors.EuroLacquerFactor, materialMode: 1, materialFlatRatePercent: 40 }
  const changes = { AztLacquerFactor, EuroLacquerFactor }
  rateSetsIn(world.store).update(set.id, ({ factors }) => void Object.assign(factors, changes))
  chooseRateSet(world.store, zav_contract_number, set.id)
  // The rate set was chosen after openCalculation had read the calculation. The new reading is
  // copied into the old answer object, because setUp holds on to that one.
  Object.assign(answer, await caseCalculationsService.getCalculation(caseId, id))
  await setUp()
  const paint = page.calculation!.repair_parameters!
  const method = shared.saveField(page, 'repair_parameters/lacquerMethod', { code: 'azt' })
  // The 4 is typed while the method is still being stored. The rate set names 3 for it and 105 for
  // the material index, so the page must take over the 105 and keep the 4.
  paint.lacquerDisposalCosts = 4
  const typed = shared.saveField(page, 'repair_parameters/lacquerDisposalCosts', 4)
  await method
  expect(paint).toMatchObject({ lacquerMaterialIndex: 105, lacquerDisposalCosts: 4 })
  expect(page.calculation!.additional_parameters, 'no share of the wage').toMatchObject({ selLacquerAztSeparated: 0 })
  await typed
})

test('a rate is saved, too, where a server answers without the other options', async () => {
  const { setUp, shared, page, caseCalculationsService } = await openCalculation()
  await setUp()
  // Both option groups are null here, which the type of the answer does not foresee; hence the
  // cast. Saving must cope with it and resolve.
  const content = { repair_parameters: null, additional_parameters: null } as unknown as PatchAnswer['content']
  vi.spyOn(caseCalculationsService, 'patchCalculation').mockResolvedValueOnce({ resultCode: 'OK', content })
  await expect(shared.saveField(page, 'repair_parameters/partsCorrection', 10)).resolves.toMatchObject({ content })
})

test('a discount counts also in the calculation that follows the marking of damage', async () => {
  const { setUp, shared, page, total, outdatedAmounts } = await openCalculation()
  await setUp()
  await shared.saveField(page, 'repair_parameters/discountPercentage', 10)
  expect(outdatedAmounts.doubtsAbout(page.calculation!)).toEqual([{ kind: 'outdated', changed: ['rates'] }])
  // The total is asked for without an update of the dossier, and must count the discount even so:
  // 3516.19 less a tenth is 3164.57. The comparison allows for a difference below 0.05.
  expect(await total(false)).toBeCloseTo(3516.19 * 0.9, 1)
})

test('a refused edit rejects, and leaves the calculation as it was', async () => {
  const { setUp, shared, page, wages, caseCalculationsService, outdatedAmounts } = await openCalculation()
  await setUp()
  // The service does not throw here: the refusal arrives as an ordinary answer with status 200,
  // and patch has to turn it into a rejection.
  vi.spyOn(caseCalculationsService, 'patchCalculation').mockResolvedValue({
    resultCode: 'Refused',
    responseStatus: 200,
  })
  await expect(shared.patch('repair_wages/dents', 1, false, true, page)).rejects.toBeInstanceOf(Error)
  expect(wages().dents).toBe(136)
  expect(outdatedAmounts.doubtsAbout(page.calculation!)).toEqual([])
})

test('a rate that waits for the connection speaks against the amounts until the server tells of them', async () => {
  const { setUp, shared, page, control, outdatedAmounts } = await openCalculation()
  await setUp()
  const save = (wage: number) => shared.saveField(page, 'repair_wages/lacquer', wage)
  const doubts = () => outdatedAmounts.doubtsAbout(page.calculation!)
  // With a broken connection the rate is not given up as it is after a refusal, so the doubt is
  // raised in spite of the rejection.
  control.disturb('caseCalculationsPatch', { kind: 'break' })
  await expect(save(150)).rejects.toBeInstanceOf(Error)
  expect(doubts()).toEqual([{ kind: 'outdated', changed: ['rates'] }])
  // 138 is the wage with which the amounts were calculated. Once it is stored again, they fit
  // without a new calculation, and the doubt goes.
  await save(138)
  expect(doubts(), 'the wage of before').toEqual([])
})

test('a new calculation has the paint type that the VIN names, and misses one where there is no VIN', async () => {
  const { caseCalculationsService: calculations, shared, page, ...office } = await openCalculation()
  const typeOfNew = async () => {
    forgetCalculations(office)
    await shared.initSharedCalculationScope(page, await calculations.createCaseCalculation(caseId))
    const { errors, repair_parameters } = page.calculation!
    return [repair_parameters!.lacquerType, errors]
  }
  expect(await typeOfNew()).toEqual([{ code: '2', value: 'Metallic' }, undefined])
  // Changed in the store, where the creation of the next calculation finds it. The paint type is
  // then unknown and is marked as an error.
  casesOf(office).update(caseId, ({ vehicle_data }) => void (vehicle_data.vehicle_vin = ''))
  expect(await typeOfNew()).toEqual([undefined, { repair_parameters: { lacquerType: true } }])
})

test('an empty calculation is offered the rates of the body shop, and takes them', async () => {
  const { setUp, shared, page, wages, navigation } = await openCalculation('new')
  await setUp()
  expect(navigation.current).toBe(offer)
  const shop = page.bodyShop as BodyShop
  expect(await shared.loadBodyShopInformation(shop, page)).toBe(true)
  const { repair_wage_carbody, paint_method_man_rate_value } = shop.entity
  expect(wages()).toMatchObject({
    carBody1: repair_wage_carbody,
    carBody3: repair_wage_carbody,
    lacquer: paint_method_man_rate_value,
  })
  expect(page.calculation!.repair_parameters!.lacquerMethod).toEqual({ code: 'manufacturer' })
})

test('with another body shop the surcharges of the one before go, but not what was typed over them or beside them', async () => {
  const { setUp, shared, page, caseParticipantsService } = await openCalculation()
  await setUp()
  await shared.patch('repair_parameters/partsCorrection', 5, false, true, page)
  const [repairer] = await shared.getRepairers('ZAV')
  const partyId = String(repairer!.participant.id)
  // Stores the shop with its rates and then loads it by its ids alone, so the rates come from the
  // stored entry. Returns parts correction, procurement costs, transfer costs and consumables, in
  // this order.
  async function choose(id: string, rates: object): Promise<unknown[]> {
    await caseParticipantsService.addBodyShop(caseId, partyId, { id, title: id, time_system: 'hour', ...rates })
    await shared.loadBodyShopInformation(new BodyShop({ id, participant_id: partyId }), page)
    const { repair_parameters: options, vehicle_transfer_costs } = page.calculation!
    return [options!.partsCorrection, options!.procurementCosts, vehicle_transfer_costs, options!.consumablesPercentage]
  }
  const dear = { option_parts_correction: -10, option_procurement_costs: 40, vehicle_transfer_costs: 150 }
  expect(await choose('dear', dear)).toEqual([-10, 40, 150, 2])
  // This edit goes over a surcharge of the shop, 40 to 45, the next one beside them. Both are the
  // user's from now on.
  await shared.patch('repair_parameters/procurementCosts', 45, false, true, page)
  await shared.patch('repair_parameters/consumablesPercentage', 3, false, true, page)
  // The same id now names the transfer costs alone. So the -10 gives way to the earlier 5, the
  // typed 45 and 3 stay, and the 150 is there again; with 'plain' the 150 goes as well and leaves
  // null.
  expect(await choose('dear', { vehicle_transfer_costs: 150 })).toEqual([5, 45, 150, 3])
  expect(await choose('plain', {})).toEqual([5, 45, null, 3])
})

test('wages and paint of the body shop before go, too, where the new one names none', async () => {
  const { setUp, shared, page, caseParticipantsService } = await openCalculation()
  await setUp()
  const [repairer] = await shared.getRepairers('ZAV')
  const participant_id = String(repairer!.participant.id)
  async function choose(rates: object): Promise<string> {
    // The rates are part of the id, so equal rates mean the same shop and other rates another one.
    const id = `shop ${JSON.stringify(rates)}`
    await caseParticipantsService.addBodyShop(caseId, participant_id, { id, title: id, time_system: 'hour', ...rates })
    await shared.loadBodyShopInformation(new BodyShop({ id, participant_id }), page)
    const { repair_wages, repair_parameters, additional_parameters } = page.calculation!
    const { lacquerMethod, lacquerMaterialPercentage = null } = repair_parameters!
    const { selLacquerAztSeparated = null, selLacquerManufacturer } = additional_parameters!
    const paint = [lacquerMethod, lacquerMaterialPercentage, selLacquerAztSeparated, selLacquerManufacturer]
    // A missing field and one that is null shall count as equal: the defaults above and this
    // replacer bring both to the same text.
    return JSON.stringify([repair_wages, ...paint], (_name, value) => value ?? undefined)
  }
  const bodywork = { repair_wage_carbody: 90 }
  const alone = await choose(bodywork)
  const paint = { paint_method: 'azt', paint_method_azt_rate_value: 150, option_lacquer_material_percentage: 40 }
  // First makes sure that the second shop leaves traces, as the return to the starting state would
  // prove nothing otherwise.
  expect(await choose({ ...bodywork, repair_wage_mecanic: 199, ...paint })).not.toBe(alone)
  expect(await choose(bodywork)).toBe(alone)
})

test('the wages of a body shop go with it also when they are by another time unit since', async () => {
  const { setUp, shared, page, wages, caseParticipantsService } = await openCalculation()
  await setUp()
  const [repairer] = await shared.getRepairers('ZAV')
  const participant_id = String(repairer!.participant.id)
  async function choose(id: string, rates: object): Promise<void> {
    await caseParticipantsService.addBodyShop(caseId, participant_id, { id, title: id, time_system: 'hour', ...rates })
    await shared.loadBodyShopInformation(new BodyShop({ id, participant_id }), page)
  }
  const { mechanic1 } = wages()
  await choose('dear', { repair_wage_mecanic: 199, repair_wage_carbody: 199 })
  await shared.saveField(page, timeSystemPath, true)
  await choose('bodywork', { repair_wage_carbody: 90 })
  // The last shop names no mechanic's wage, so 199 gives way to the wage from before the first
  // shop. That one was by the hour and has to be converted, as has the shop's own 90, which
  // becomes 9.
  expect(wages()).toMatchObject({ mechanic1: Number(mechanic1) / 10, carBody1: 9 })
})

test('a body shop without an entry about paint leaves the lacquer method alone', async () => {
  const { setUp, shared, page, caseParticipantsService } = await openCalculation()
  await setUp()
  const [repairer] = await shared.getRepairers('ZAV')
  const participant_id = String(repairer!.participant.id)
  const method = () => page.calculation!.repair_parameters!.lacquerMethod
  const before = method()
  expect(before).not.toEqual({ code: 'manufacturer' })
  // Null stands for a shop that names no paint rate and leaves the method alone; 120 is a rate,
  // and sets the method. The order matters, since the method is not set back in between.
  for (const paint of [null, 120]) {
    const shop = new BodyShop({ id: 'new', repair_wage_mecanic: 100, paint_method_man_rate_value: paint })
    await caseParticipantsService.addBodyShop(caseId, participant_id, shop.entity)
    await shared.loadBodyShopInformation(new BodyShop({ id: 'new', participant_id }), page)
    expect(method()).toEqual(paint ? { code: 'manufacturer' } : before)
  }
})

type Opened = Awaited<ReturnType<typeof openCalculation>>
// Each row alters something between the reading and the opening. The last column is what
// page.bodyShop holds afterwards: a shop may well be there without being offered, and null is told
// apart from undefined.
test.each<[string, (opened: Opened) => unknown, unknown]>([
  ['has one wage', ({ answer }) => (answer.content!.repair_wages = { dents: 80 }), expect.any(BodyShop)],
  [
    'was offered them before',
    ({ state }) => (state.discardUseBodyShopInformationDialog[caseId] = true),
    expect.any(BodyShop),
  ],
  ['is worked on by now', ({ page }) => (page.mayLeadOn = () => false), expect.any(BodyShop)],
  ['needs rates of another kind', ({ answer }) => (answer.content!.calculation_source = 'ZAZ_AX_QAPTER'), null],
  ['is another system’s', ({ answer }) => (answer.content!.not_velmora_calculation = true), undefined],
  ['is missing in the answer', ({ answer }) => delete answer.content, undefined],
])('no offer for a calculation that %s', async (_name, prepare, bodyShop) => {
  const opened = await openCalculation('new')
  prepare(opened)
  await opened.setUp()
  expect(opened.page.bodyShop).toEqual(bodyShop)
  expect(opened.navigation.current).not.toBe(offer)
})

test('a copy can be told from its original, whose name it has', async () => {
  const { caseCalculationsService: calculations, answer } = await openCalculation()
  const { id } = answer.content!
  await calculations.patchCalculation(caseId, id, [{ op: 'replace', path: 'displayname', value: 'Roof' }], false)
  await calculations.copyCalculation(caseId, id)
  const { content = [] } = await calculations.getCaseCalculations(caseId)
  // nameOf gives the plain name, which the copy shares; fullNameOf adds a number that tells the
  // two apart.
  expect(content.map(calculations.nameOf)).toEqual(['Roof', 'Roof'])
  expect(content.map(calculations.fullNameOf)).toEqual(['Roof (Calculation 1)', 'Roof (Calculation 2)'])
})

test('the first calculation of a case starts with the options that the user has made his own, and follows the company in all others', async () => {
  const { setUp, shared, page, caseCalculationsService, ...office } = await openCalculation()
  const { world } = office
  await setUp()
  // The 12 and the two switches are the user's own choices. The emptied percentage is no choice
  // and keeps following the company, and the predamage amount belongs to this one case and must
  // not be passed on.
  const ownOptions = {
    'repair_parameters/partsCorrection': 12,
    'repair_parameters/totalPredamageAmount': 300,
    'repair_parameters/consumablesWagePercentage': '',
    'repair_parameters/longWorkDescriptions': true,
    'additional_parameters/printETN': true,
  }
  for (const [path, value] of Object.entries(ownOptions)) await shared.patch(path, value, false, true, page)
  await caseCalculationsService.updateCalculationConfigOptions(defaultOptionsOf(page.calculation!))

  // The company's rates change after the user's options were stored. What the user chose wins, so
  // 12 stays against 10; the percentages that were not chosen arrive with 5 and 3.
  const raised = { smallSparePartPercentOfPart: 5, smallSparePartPercentOfWage: 3, increaseDecrease: 10 }
  for (const { id } of rateSetsIn(world.store).all())
    rateSetsIn(world.store).update(id, ({ factors }) => void Object.assign(factors.SparePartFactor ?? {}, raised))
  forgetCalculations(office)
  const { content } = await caseCalculationsService.createCaseCalculation(caseId)
  expect(content).toMatchObject({
    repair_parameters: {
      partsCorrection: 12,
      consumablesPercentage: 5,
      consumablesWagePercentage: 3,
      longWorkDescriptions: true,
    },
    additional_parameters: { printETN: true },
  })
  expect(content!.repair_parameters).not.toHaveProperty('totalPredamageAmount')
})

test('what a body shop charges in one case does not become the user’s own option for all others', async () => {
  const { setUp, shared, page, caseCalculationsService, caseParticipantsService, ...office } = await openCalculation()
  await setUp()
  await shared.patch('repair_parameters/partsCorrection', 5, false, true, page)
  const [repairer] = await shared.getRepairers('ZAV')
  const participant_id = String(repairer!.participant.id)
  const rates = { title: 'dear', time_system: 'hour', option_parts_correction: 12, option_consumables: 3 }
  await caseParticipantsService.addBodyShop(caseId, participant_id, { id: 'dear', ...rates })
  await shared.loadBodyShopInformation(new BodyShop({ id: 'dear', participant_id }), page)
  expect(page.calculation!.repair_parameters).toMatchObject({ partsCorrection: 12, consumablesPercentage: 3 })

  await caseCalculationsService.updateCalculationConfigOptions(defaultOptionsOf(page.calculation!))
  forgetCalculations(office)
  const { content } = await caseCalculationsService.createCaseCalculation(caseId)
  // Behind the shop's 12 lies the typed 5, and behind its 3 the usual 2. Those are passed on, not
  // what the shop charges.
  expect(content!.repair_parameters).toMatchObject({ partsCorrection: 5, consumablesPercentage: 2 })
})

test('what the rate set of one calculation names does not become the user’s own option, either, and holds for its case alone', async () => {
  const { setUp, page, answer, caseCalculationsService, world } = await openCalculation()
  const { id, zav_contract_number } = answer.content!
  const dear = rateSetsIn(world.store)
    .all()
    .find(({ factors }) => factors.SparePartFactor?.increaseDecrease === 10)!
  chooseRateSet(world.store, zav_contract_number, dear.id)
  Object.assign(answer, await caseCalculationsService.getCalculation(caseId, id))
  await setUp()
  expect(page.calculation!.repair_parameters).toMatchObject({ partsCorrection: 10 })

  await caseCalculationsService.updateCalculationConfigOptions(defaultOptionsOf(page.calculation!))
  // A different case is used here, as the rate set was chosen for the contract of the first one
  // alone.
  const { content } = await caseCalculationsService.createCaseCalculation(sampleCaseId(2))
  expect(content!.repair_parameters).not.toHaveProperty('partsCorrection')
})

test('nor does what a garage from the repairer database charges', async () => {
  const { setUp, page, answer, caseCalculationsService, ...office } = await openCalculation()
  const { world } = office
  const { id, zav_contract_number } = answer.content!
  // Imitates a garage whose rates were taken over: the 7 is its charge, and the entry under
  // 'before' keeps the 4 that applied until then. The new calculation has to start with that 4.
  changeContract(world.store, zav_contract_number, (contract) => {
    contract.costRateFactors.SparePartFactor!.smallSparePartPercentOfPart = 7
    contract.repDbData = { garages: {}, rates: {}, taken: { smallMatPCT: 7 }, before: { smallMatPCT: 4 } }
  })
  Object.assign(answer, await caseCalculationsService.getCalculation(caseId, id))
  await setUp()
  expect(page.calculation!.repair_parameters).toMatchObject({ consumablesPercentage: 7 })

  await caseCalculationsService.updateCalculationConfigOptions(defaultOptionsOf(page.calculation!))
  forgetCalculations(office)
  const { content } = await caseCalculationsService.createCaseCalculation(caseId)
  expect(content!.repair_parameters).toMatchObject({ consumablesPercentage: 4 })
})

test('the user’s own percentage for small parts stays one where the company has come to charge an amount', async () => {
  const { setUp, shared, page, caseCalculationsService, ...office } = await openCalculation()
  const { world } = office
  await setUp()
  await shared.patch('repair_parameters/consumablesPercentage', 5, false, true, page)
  await caseCalculationsService.updateCalculationConfigOptions(defaultOptionsOf(page.calculation!))
  const amount = { smallSparePartCalculationModel: 0, smallSparePartFlatRatePrice: 40 }
  for (const { id } of rateSetsIn(world.store).all())
    rateSetsIn(world.store).update(id, ({ factors }) => void Object.assign(factors.SparePartFactor ?? {}, amount))
  forgetCalculations(office)
  const { content } = await caseCalculationsService.createCaseCalculation(caseId)
  // The type 1 has to travel with the 5, for without it the number would fall under the company's
  // new way of charging.
  expect(content!.repair_parameters).toMatchObject({ consumablesType: 1, consumablesPercentage: 5 })
})
