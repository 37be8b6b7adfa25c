/*
 * Follows repair costs from the marked damage to the position, the rates of the case and the
 * printed report. openRepair opens the editor on a test server and replaces the part selection by
 * an object that writes the damage described in `visit` into the stored contract. A test sets
 * `visit`, opens the selection and reads the cost from the entity or the store. What a test
 * changes directly in the store reaches the entities with the next getStateAssessmentData.
 * Positions have contracts of their own but share rates through the case, so many tests work on
 * two or three positions and look at what one does to the others.
 */
import { expect, it, vi } from 'vitest'
import { cents } from '../../../../server/calculation/money.ts'
import { withRates } from '../../../../server/costRates/rates.ts'
import { listRateSets, rateSetsIn } from '../../../../server/costRates/rateSets.ts'
import { hourly } from '../../../../server/costRates/standardRates.ts'
import {
  changeContract,
  chooseRateSet,
  findContract,
  recalculateContract,
} from '../../../../server/offlineService/contracts.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { writeCaseResults } from '../../../../server/valuation/caseResults.ts'
import { doubtsAboutDeduction } from '../../../../server/valuation/deductedCosts.ts'
import { readyToValue } from '../../../../server/valuation/testing/readyToValue.ts'
import { valuate } from '../../../../server/valuation/valuate.ts'
import { nameVehicle } from '../../../../server/vehicleCatalogue/identify.ts'
import { faridBusiness } from '../../../../server/vehicleCatalogue/vehicles.ts'
import type { ZavMobilePartSelection } from '../../../zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'
import { graphical } from '../../../zod/zaziduvarureriv/testing/positions.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import { dataOf } from '../stateAssessmentService.ts'
import { openEditor } from '../testing/openEditor.ts'

/** In its part selection the user marks the front door and saves; `visit` says otherwise. */
async function openRepair() {
  const test = await openEditor()
  const others: number[] = []
  // Read at each save, so a test changes it between two visits. `others` is one shared array, to
  // which further parts are pushed.
  const visit = { marks: true, isSent: true, part: 5010, others, repairCode: 'E', preDamagePercentage: 0, rates: {} }
  // Whether the last visit left damage on the device that the server does not have yet.
  let isUnsent = false
  const mark = (id: number) =>
    changeContract(test.world.store, String(id), (contract) => {
      const { part, repairCode, preDamagePercentage, rates } = visit
      const besides = others.map((other) => graphical(other, 'E'))
      // The positions are replaced and not added to, so a visit with another part drops the
      // earlier one. Rates, in contrast, are laid over those that the contract has.
      contract.positions = [{ ...graphical(part, repairCode), preDamagePercentage }, ...besides]
      contract.costRateFactors = withRates(contract.costRateFactors, rates)
    })
  const api = {
    saveContract: vi.fn(async (_id: number) => {}),
    showPartSelection: vi.fn((id: number, closed: (isSaved: boolean, isUnsent: boolean, parts: string[]) => void) => {
      isUnsent = !visit.isSent
      // Damage that is not sent leaves the contract untouched until syncContract marks it later.
      if (visit.marks && visit.isSent) mark(id)
      closed(true, isUnsent, [])
    }),
    hasModifications: async () => isUnsent,
    syncContract: async (id: number) => (mark(id), (isUnsent = false), []),
    hasLateUploads: async () => false,
    hasOpenEquipment: async () => false,
    noteUnasked: vi.fn(async (_id: number, _processes: string[]) => {}),
    purgeContract: async () => {},
    getProgressTransfer: () => 0,
    resetProgressTransfer() {},
    cancelPendingTasks() {},
  }
  const { zavZidadInstance } = test.services
  // Both ways to the part selection lead to the same object, whether it is started or found
  // stored.
  vi.spyOn(zavZidadInstance, 'getApi').mockReturnValue(api as unknown as ZavMobilePartSelection)
  vi.spyOn(zavZidadInstance, 'getStored').mockResolvedValue(api as unknown as ZavMobilePartSelection)
  // Waits until the newest dialog has this title and then answers it. Run it beside the action
  // with Promise.all, because the action does not end before its question is answered.
  async function answer(title: string | RegExp, result: string): Promise<void> {
    await expect.poll(() => test.dialogs.shown.at(-1)?.title, { timeout: 15_000 }).toMatch(title)
    await test.dialogs.answer(result)
  }
  return { ...test, api, visit, answer }
}

/** The new door of these repairs is not painted, so that their costs are plain. */
const unpaintedDoor = { kind: 'unpainted', parts: ['Front door left'] }

it('takes the marked damage as the repair cost, on a contract for each position', async () => {
  const { data, editor, enter, repair, storedPosition, visit } = await openRepair()
  await enter('value_red_there_of_above_average', 80)
  await repair.openZidad()
  // The parts alone come to 612, so the cost has to contain labour as well. The whole is 612 with
  // 2 percent on top, and 2.6 hours at 124: 624.24 + 322.40 = 946.64.
  expect(storedPosition().repair_cost_total).toBeGreaterThan(612)
  // The loss of 80 was entered for no calculated cost, and the new cost clears it.
  expect(storedPosition()).toMatchObject({ state: 'RED', value_red_there_of_above_average: null })

  editor.getNextCheckPosition()
  // The second position gets a contract but no damage, so it has no cost and does not count as
  // edited.
  visit.marks = false
  await editor.work.value.repair.openZidad()
  expect(editor.selectedPosition.value.data).toMatchObject({ repair_cost_total: null, edited: false })
  await repair.doCalculation()
  // Calculating the first position after a visit to the second must still use the contract of the
  // first.
  expect(data.zav_contract_number).toBe(storedPosition().zav_contract_number)
  expect(data.zav_contract_number).not.toBe(editor.selectedPosition.value.data.zav_contract_number)
})

it('asks for the equipment that was left open on another device', async () => {
  const { api, data, repair, tab, visit, world } = await openRepair()
  visit.part = 44_910
  await repair.openZidad()
  expect(api.noteUnasked).not.toHaveBeenCalled()
  // Two repairs were left open, but 12010 is not among the marked parts. Only the marked 44910 may
  // be passed on.
  changeContract(world.store, data.zav_contract_number!, (own) => void (own.unaskedRepairs = ['44910E', '12010E']))
  await tab.getStateAssessmentData()
  await repair.doCalculation()
  expect(api.noteUnasked.mock.calls).toEqual([[data.zav_contract_number, ['44910E']]])
})

it('counts rates that were changed in the part selection, for all positions as the page of the rates says', async () => {
  const { caseId, data, editor, repair, tab, visit, world } = await openRepair()
  await repair.openZidad()
  const before = data.repair_cost_total!
  visit.rates = { LabourCostFactor: { bodyWage1: hourly(224) }, CalculationFactor: { vehicleTransferCost: 80 } }
  await repair.openZidad()
  const doorHours = 2.6
  // The wage rises from 124 to 224, which makes 2.6 × 100 = 260 more. The 80 for the transfer is
  // not in the cost, as this door is not painted.
  expect(data.repair_cost_total).toBeCloseTo(before + doorHours * 100, 2)
  // The changed rates have moved from the contract of the position to the calculation of the case,
  // from where the other positions get them.
  const [calculation] = world.store.collection<CaseRecord>('case').get(caseId)!.calculations.calculations
  expect(calculation).toMatchObject({ repair_wages: { carBody1: 224 }, vehicle_transfer_costs: 80 })

  // The door on the other side costs the same. Its visit sets the wage back to 124, so it comes to
  // the first amount, while the first position still holds the cost at 224 and turns outdated.
  Object.assign(visit, { part: 5011, rates: { LabourCostFactor: { bodyWage1: hourly(124) } } })
  editor.getNextCheckPosition()
  await editor.work.value.repair.openZidad()
  await tab.getStateAssessmentData()
  expect([editor.selectedPosition.value.data.repair_cost_total, repair.isOutdated()]).toEqual([before, true])
  await repair.doCalculation()
  expect(data.repair_cost_total).toBe(before)
})

it('has all rates of the selected calculation, also those that the case does not know', async () => {
  const { caseId, data, repair, tab, world } = await openRepair()
  const { calculations, selected } = world.store.collection<CaseRecord>('case').get(caseId)!.calculations
  const { zav_contract_number } = calculations.find(({ id }) => id === selected)!
  // The rates are written into the contract of the selected calculation and not into its record in
  // the case. The position has to pick them up from there.
  changeContract(world.store, zav_contract_number, (contract) => {
    contract.costRateFactors = withRates(contract.costRateFactors, {
      SparePartFactor: { sparePartsDisposalCosts: 10 },
      // What was agreed about that repair is nothing for this one.
      LabourCostFactor: { labourLumpSum: 900 },
      CalculationFactor: { calculationWithoutWork: true },
    })
  })
  await repair.openZidad()
  // 10 percent of the 612 for parts are 61.20. Neither the lump sum of 900 nor the calculation
  // without work may come along, or the labour of 322.40 would change.
  expect(data.repair_cost_total).toBe(946.64 + 61.2)

  changeContract(world.store, zav_contract_number, ({ costRateFactors }) => {
    // With 5 percent the surcharge falls to 30.60. The cost stays until it is calculated again,
    // and the doubt names the rates as the reason.
    costRateFactors.SparePartFactor!.sparePartsDisposalCosts = 5
  })
  await tab.getStateAssessmentData()
  expect(data.doubts).toMatchObject([{ kind: 'outdated', changed: ['rates'] }, unpaintedDoor])
  await repair.doCalculation()
  expect(data.repair_cost_total).toBe(946.64 + 30.6)
})

// The second entry is the change in cost. A lump sum of 200 replaces 322.40 of labour, which makes
// -122.40. One of 500 replaces 612 for parts, and with the 2 percent on top that makes -114.24.
it.each([
  ['labour', 200 - 322.4, { LabourCostFactor: { labourLumpSum: 200 } }, { LabourCostFactor: { labourLumpSum: null } }],
  [
    'parts',
    (500 - 612) * 1.02,
    { SparePartFactor: { sparePartLumpSum: 500 } },
    { SparePartFactor: { sparePartLumpSum: null } },
  ],
])('takes what was agreed for the %s of one position for that alone', async (_, change, agreed, takenBack) => {
  const { data, editor, repair, visit } = await openRepair()
  await repair.openZidad()
  const whole = data.repair_cost_total!
  Object.assign(visit, { part: 5011, rates: agreed })
  editor.getNextCheckPosition()
  const second = editor.work.value
  await second.repair.openZidad()
  // The third position is worked on after the agreement and without rates of its own, to show that
  // the agreement does not spread.
  Object.assign(visit, { part: 6010, rates: {} })
  editor.getNextCheckPosition()
  const third = editor.work.value
  await third.repair.openZidad()
  const costs = () => [data, second.position.data].map((position) => position.repair_cost_total)
  expect(costs()).toEqual([whole, expect.closeTo(whole + change, 2)])
  const rearDoor = third.position.data.repair_cost_total

  // Null takes the lump sum back, and the second position returns to the whole cost. The rear door
  // is calculated anew and must not have changed either.
  Object.assign(visit, { part: 5011, rates: takenBack })
  await second.repair.openZidad()
  await third.repair.doCalculation()
  expect([...costs(), third.position.data.repair_cost_total]).toEqual([whole, whole, rearDoor])
})

it('deducts an amount for earlier damage from the claim of the repair for which it was entered', async () => {
  const { caseId, data, findings, repair, services, storedPosition, tab, visit, world } = await openRepair()
  const { id, zav_contract_number } = world.store.collection<CaseRecord>('case').get(caseId)!.calculations
    .calculations[0]!
  // The difference between the net cost and the net claim is what is deducted for earlier damage.
  const claimOf = (contract: unknown) => {
    const { claim, net } = recalculateContract(world.store, contract).result
    return cents(net - claim.net)
  }
  await services.caseCalculationsService.patchCalculation(caseId, id, [
    replaceOperation('repair_parameters/totalPredamageAmount', 250),
  ])
  await repair.openZidad()
  // The 250 belongs to the calculation of the case, so the contract of the position deducts
  // nothing.
  expect(claimOf(storedPosition().zav_contract_number)).toBe(0)

  visit.rates = { CalculationFactor: { preDamageTotal: 100 } }
  await repair.openZidad()
  await services.caseCalculationsService.calculationCalculate(caseId, id)
  // Each contract keeps its own amount: the 100 from the visit does not replace the 250, and the
  // other way round.
  expect([claimOf(storedPosition().zav_contract_number), claimOf(zav_contract_number)]).toEqual([100, 250])

  await tab.patch('relative_vehicle_value', 50)
  await findings.calculateValueReduced('repair_cost_total', data.repair_cost_total)
  // The deducted amount does not count for the loss of value: (946.64 - 100) / 2 = 423.32 at 50
  // percent.
  expect(data.value_red_there_of_above_average).toBeCloseTo((946.64 - 100) / 2, 2)
})

it('counts rates that the case does not know for all positions, though nobody has worked on its calculation', async () => {
  const { caseId, data, editor, repair, visit, world } = await openRepair()
  world.store
    .collection<CaseRecord>('case')
    .update(caseId, ({ calculations }) => delete calculations.calculations[0]!.zav_contract_number)
  // Without a contract behind the calculation of the case, this rate has no place there. It has to
  // outlast the second calculation and reach the next position all the same.
  visit.rates = { SparePartFactor: { sparePartsDisposalCosts: 10 } }
  await repair.openZidad()
  await repair.doCalculation()
  Object.assign(visit, { part: 5011, rates: {} })
  editor.getNextCheckPosition()
  const next = editor.work.value
  await next.repair.openZidad()
  expect([data.repair_cost_total, next.position.data.repair_cost_total]).toEqual([946.64 + 61.2, 946.64 + 61.2])

  // Changed from the second position this time. The first takes over the 5 percent with its next
  // calculation, which gives 30.60 instead of 61.20.
  visit.rates = { SparePartFactor: { sparePartsDisposalCosts: 5 } }
  await next.repair.openZidad()
  await repair.doCalculation()
  expect([data.repair_cost_total, next.position.data.repair_cost_total]).toEqual([946.64 + 30.6, 946.64 + 30.6])
})

it('counts rates that were changed for one position for all of them, also in a case without a calculation', async () => {
  const { caseId, data, editor, repair, tab, visit, world } = await openRepair()
  world.store
    .collection<CaseRecord>('case')
    .update(caseId, (record) => Object.assign(record.calculations, { selected: null, calculations: [] }))
  // With this code the door is painted, so paint wages and the transfer to the painter come into
  // play.
  visit.repairCode = 'L'
  await repair.openZidad()
  const before = data.repair_cost_total!
  visit.part = 5011
  visit.rates = { CalculationFactor: { vehicleTransferCost: 80 }, EuroLacquerFactor: { wage: hourly(238) } }
  editor.getNextCheckPosition()
  const next = editor.work.value
  await next.repair.openZidad()
  const paintHours = 1.7
  // 1.7 hours of paint work at 100 more each make 170. The 80 for the transfer is missing here
  // because the first position, which is painted too, has to bear it.
  expect(next.position.data.repair_cost_total).toBeCloseTo(before + paintHours * 100, 2)
  await tab.getStateAssessmentData()
  expect([repair.isOutdated(), next.repair.isOutdated()]).toEqual([true, false])
  await repair.doCalculation()
  // Calculated again, the first position has both the higher wage and the 80.
  expect(data.repair_cost_total).toBeCloseTo(before + paintHours * 100 + 80, 2)

  // A first calculation has those of the company, also before anybody has worked on it.
  const first = { id: 'first', repair_wages: {}, repair_parameters: {}, additional_parameters: {} }
  const select = (calculation?: typeof first) =>
    world.store.collection<CaseRecord>('case').update(caseId, ({ calculations }) =>
      Object.assign(calculations, {
        selected: calculation?.id,
        calculations: calculation ? [calculation] : [],
      }),
    )
  // Selecting a calculation without rates brings back those of the company, so the cost with the
  // higher wage is out of date.
  select(first)
  await tab.getStateAssessmentData()
  expect(repair.isOutdated()).toBe(true)
  select()

  const standard = listRateSets(world.store, 'nordlicht').find(({ isDefault }) => isDefault)!
  // Choosing the default set in one position gives the other its first cost back as well.
  chooseRateSet(world.store, next.position.data.zav_contract_number, standard.id)
  await repair.doCalculation()
  expect(data.repair_cost_total).toBe(before)
  select(first)
  await tab.getStateAssessmentData()
  // The cost now rests on the rates of the company, which are also those of the first calculation.
  // Selecting it changes nothing.
  expect(repair.isOutdated()).toBe(false)
})

it('charges the sample sheets of a rate set that is chosen in a position which does not pay for them', async () => {
  const { caseId, data, editor, repair, visit, world } = await openRepair()
  world.store
    .collection<CaseRecord>('case')
    .update(caseId, (record) => Object.assign(record.calculations, { selected: null, calculations: [] }))
  const [standard, other] = listRateSets(world.store, 'nordlicht')
  // The two sets differ in the number of sheets, so the contract shows from which set its rates
  // come.
  for (const [set, exemplarySheets] of [
    [standard!, 2],
    [other!, 4],
  ] as const)
    rateSetsIn(world.store).update(set.id, (stored) => {
      stored.factors = withRates(stored.factors, { EuroLacquerFactor: { addition: ['B'], exemplarySheets } })
    })
  visit.repairCode = 'L'
  await repair.openZidad()
  visit.part = 5011
  editor.getNextCheckPosition()
  const next = editor.work.value
  await next.repair.openZidad()
  // The set is chosen in the second position, but the first one is charged for the sheets. It
  // therefore needs the number 4 from a contract that is not its own.
  chooseRateSet(world.store, next.position.data.zav_contract_number, other!.id)
  await repair.doCalculation()
  expect(findContract(world.store, data.zav_contract_number!).costRateFactors.EuroLacquerFactor).toMatchObject({
    exemplarySheets: 4,
  })
})

it('has the discount that was entered for it, though another position had taken the one before', async () => {
  const { caseId, data, editor, repair, visit, world } = await openRepair()
  world.store
    .collection<CaseRecord>('case')
    .update(caseId, (record) => Object.assign(record.calculations, { selected: null, calculations: [] }))
  visit.rates = { CalculationFactor: { discount: { value: 50, mode: 0 } } }
  await repair.openZidad()
  Object.assign(visit, { part: 5011, rates: {} })
  editor.getNextCheckPosition()
  const next = editor.work.value
  await next.repair.openZidad()
  const costs = () => [data, next.position.data].map((position) => position.repair_cost_total)
  // Mode 0 is an amount and applies to the position where it was entered: 946.64 - 50 = 896.64.
  // The second position has none.
  expect(costs()).toEqual([896.64, 946.64])
  visit.rates = { CalculationFactor: { discount: { value: 10, mode: 1 } } }
  await next.repair.openZidad()
  await repair.doCalculation()
  // Mode 1 is a percentage: 946.64 × 0.9 = 851.976, rounded to 851.98. It replaces the 50 of the
  // first position and does not come on top.
  expect(costs()).toEqual([851.98, 851.98])
})

it('charges the transfer to the painter to one position only, and to the next one when that is gone', async () => {
  const { caseId, data, editor, enter, repair, tab, visit, world } = await openRepair()
  world.store.collection<CaseRecord>('case').update(caseId, ({ calculations }) => {
    calculations.calculations[0]!.vehicle_transfer_costs = 80
  })
  visit.repairCode = 'L'
  await repair.openZidad()
  editor.getNextCheckPosition()
  const doorOnTheOtherSide = 5011
  visit.part = doorOnTheOtherSide
  const next = editor.work.value
  await next.repair.openZidad()
  // Both doors are painted and cost the same, so the difference is exactly the 80 that the first
  // position bears.
  expect(next.position.data.repair_cost_total).toBeCloseTo(data.repair_cost_total! - 80, 2)
  await tab.getStateAssessmentData()
  expect([repair.isOutdated(), next.repair.isOutdated()]).toEqual([false, false])

  const before = data.repair_cost_total
  // A typed cost of 400 still counts as bearing the transfer. With 0 or no cost at all nobody
  // bears it, and the next position becomes outdated. Going back to 400 takes that back.
  for (const [cost, isLeftToNext] of [
    [400, false],
    [0, true],
    [400, false],
    [null, true],
  ] as const) {
    await enter('repair_cost_total', cost)
    await tab.getStateAssessmentData()
    expect([data.repair_cost_total, next.repair.isOutdated()]).toEqual([cost, isLeftToNext])
  }
  // Nobody has changed any rates.
  expect(next.position.data.doubts).toMatchObject([{ kind: 'outdated', changed: [] }])
  await next.repair.doCalculation()
  // Now the next position contains the transfer and reaches the amount that the first one had.
  expect([next.repair.isOutdated(), next.position.data.repair_cost_total]).toEqual([false, before])
})

it('charges no second transfer beside a cost that has most of the damage taken off as older', async () => {
  const { caseId, data, editor, enter, repair, tab, visit, world } = await openRepair()
  world.store.collection<CaseRecord>('case').update(caseId, ({ calculations }) => {
    calculations.calculations[0]!.vehicle_transfer_costs = 80
  })
  Object.assign(visit, { repairCode: 'L', preDamagePercentage: 70 })
  await repair.openZidad()
  editor.getNextCheckPosition()
  Object.assign(visit, { part: 5011, preDamagePercentage: 0 })
  const next = editor.work.value
  await next.repair.openZidad()
  const damaged = findContract(world.store, String(data.zav_contract_number)).result!.deductions!
  // Takes off the whole deduction for older damage, as a user might do by hand. The small cost
  // that remains still includes the transfer, so the next position must not be asked to bear it.
  await enter('repair_cost_total', cents(data.repair_cost_total! - damaged[0]!.net))
  await tab.getStateAssessmentData()
  expect(next.repair.isOutdated()).toBe(false)
})

it('charges a transfer that is agreed after a cost was rounded to the next position, and to one only', async () => {
  const { caseId, data, editor, enter, repair, visit, world } = await openRepair()
  visit.repairCode = 'L'
  await repair.openZidad()
  const withoutTransfer = data.repair_cost_total!
  // Rounding up makes it a typed cost from a time when no transfer was agreed. It cannot contain
  // the 80 that are set afterwards.
  await enter('repair_cost_total', Math.ceil(withoutTransfer))
  world.store.collection<CaseRecord>('case').update(caseId, ({ calculations }) => {
    calculations.calculations[0]!.vehicle_transfer_costs = 80
  })
  visit.part = 5011
  editor.getNextCheckPosition()
  const next = editor.work.value
  await next.repair.openZidad()
  expect(next.position.data.repair_cost_total).toBeCloseTo(withoutTransfer + 80, 2)
  await repair.doCalculation()
  // The next position bears the transfer by now, so a new calculation of the first one must not
  // charge it again.
  expect(data.repair_cost_total).toBe(withoutTransfer)
})

it('counts no loss of value for what was damaged before, unless another cost is entered', async () => {
  const { data, findings, enter, repair, tab, visit } = await openRepair()
  await tab.patch('relative_vehicle_value', 50)
  visit.preDamagePercentage = 20
  await repair.openZidad()
  const calculated = data.repair_cost_total!
  // With 20 percent of the damage being older, 80 percent of the calculated cost count.
  const own = calculated * 0.8
  // The calculated cost is reduced to its own share before half of it is taken. The typed 700
  // counts in full and gives 350.
  for (const [cost, counted] of [
    [calculated, own],
    [700, 700],
  ] as const) {
    if (cost !== calculated) await enter('repair_cost_total', cost)
    await findings.calculateValueReduced('repair_cost_total', data.repair_cost_total)
    expect(data.value_red_there_of_above_average).toBeCloseTo(counted * 0.5, 1)
  }
})

it('names a typed loss of value that is too high since half of the damage was found to be older, until it is renewed', async () => {
  const { data, enter, findings, repair, tab, visit } = await openRepair()
  await tab.patch('relative_vehicle_value', 50)
  await repair.openZidad()
  await enter('value_red_there_of_above_average', 480)
  const isOld = () => data.doubts!.some(({ kind }) => kind === 'changedSince')
  await repair.doCalculation()
  // Calculating the same damage again is no reason to doubt the typed loss.
  expect(isOld()).toBe(false)
  visit.preDamagePercentage = 50
  await repair.openZidad()
  // The typed amount is kept as it is, and the doubt beside it leaves the decision to the user.
  expect([data.value_red_there_of_above_average, isOld()]).toEqual([480, true])
  // Each loss is entered under the older share of the round before. A loss of 0 raises no doubt
  // when that share falls from 50 to 20 percent, while 240 does when it falls from 20 to 0.
  for (const [loss, earlier, isTooOld] of [
    [0, 20, false],
    [240, 0, true],
  ] as const) {
    await enter('value_red_there_of_above_average', loss)
    expect(isOld()).toBe(false)
    visit.preDamagePercentage = earlier
    await repair.openZidad()
    expect(isOld()).toBe(isTooOld)
  }
  await findings.calculateValueReduced('repair_cost_total', data.repair_cost_total)
  // No damage is older any more, so the renewed loss is half of the whole cost: 946.64 / 2 =
  // 473.32.
  expect([data.value_red_there_of_above_average, isOld()]).toEqual([473.32, false])
})

it('says that the cost is old until the damage is sent and calculated', async () => {
  const { control, data, repair, visit } = await openRepair()
  visit.isSent = false
  await repair.openZidad()
  // No calculation is asked for while the damage is on the device, since the server would work
  // without it.
  expect([repair.isOutdated(), control.received('caseStateAssessmentItemCalculation')]).toEqual([true, []])
  // The first try breaks off on the way. The position must go on calling its cost old and must not
  // show an amount, and the next try succeeds.
  control.disturb('caseStateAssessmentItem', { kind: 'break' })
  await repair.doCalculation()
  expect([repair.isOutdated(), data.repair_cost_total]).toEqual([true, null])
  await repair.doCalculation()
  expect([repair.isOutdated(), data.repair_cost_total! > 612]).toEqual([false, true])
})

it('says that a calculated cost is old when the rates of the case have changed, until it is calculated again or typed', async () => {
  const { answer, caseId, data, editor, enter, repair, stored, tab, textOf, world } = await openRepair()
  await repair.openZidad()
  const before = data.repair_cost_total!
  // Changes the wage in the case as somebody else would, and reads the positions again so that
  // their doubts are up to date.
  const setWage = (wage: number) => {
    world.store.collection<CaseRecord>('case').update(caseId, ({ calculations }) => {
      calculations.calculations[0]!.repair_wages.carBody1 = wage
    })
    return tab.getStateAssessmentData()
  }
  await setWage(300)
  expect([repair.isOutdated(), data.repair_cost_total]).toEqual([true, before])
  // Printing the calculation does not renew the cost, and neither does working out the loss of
  // value. The doubt has to outlast both.
  await repair.createCalculationReport()
  // The request for the loss of value sends the cost again as it is.
  await editor.work.value.findings.calculateValueReduced('repair_cost_total', before)
  await tab.getStateAssessmentData()
  expect(repair.isOutdated()).toBe(true)
  await repair.doCalculation()
  expect([repair.isOutdated(), data.repair_cost_total! > before]).toEqual([false, true])

  await setWage(200)
  editor.cancelButton()
  // The generation stops at its question about the incomplete report, so it runs beside the
  // answer.
  await Promise.all([tab.startDocumentGeneration(), answer('The report is not complete', 'USER_OK')])
  expect(await textOf(stored()!.documents[0]!.link)).toContain('Repair costs out of date: Left side')
  await enter('repair_cost_total', 500)
  await tab.getStateAssessmentData()
  // A typed cost does not depend on the rates and is not called outdated.
  expect(repair.isOutdated()).toBe(false)
})

it('names what the repair comes to by now beside a cost that was typed in its place, until somebody stands by that', async () => {
  const { caseId, data, enter, findings, repair, tab, world } = await openRepair()
  // Sets the wage and gives the figures that the doubts name as changed since the cost was
  // entered.
  const toldWith = async (wage: number) => {
    world.store.collection<CaseRecord>('case').update(caseId, ({ calculations }) => {
      calculations.calculations[0]!.repair_wages.carBody1 = wage
    })
    await tab.getStateAssessmentData()
    return repair.doubts().flatMap(({ since }) => since?.figure ?? [])
  }
  await repair.openZidad()
  // A cost of 950 stands in for the repair and gets the notice. A cost of 0 gets none, whatever
  // the repair comes to.
  for (const [cost, told] of [
    [950, ['calculation']],
    [0, []],
  ] as const) {
    await enter('repair_cost_total', cost)
    // From 124 to 124.10 the repair changes by 2.6 × 0.10 = 0.26, too little to mention. At 150 it
    // is 67.60 more.
    expect([await toldWith(124), await toldWith(124.1), await toldWith(150)]).toEqual([[], [], told])
    expect([data.repair_cost_total, repair.isOutdated()]).toEqual([cost, false])
    // Back to the first wage, so that the next round starts from the same repair.
    await toldWith(124)
  }
  await enter('repair_cost_total', 950)
  await toldWith(150)
  // The user confirms the 950, and the same wage of 150 raises no notice any more.
  await findings.stillRight('repair_cost_total')
  expect(await toldWith(150)).toEqual([])
})

it.each([
  ['USER_CANCEL', 300],
  ['USER_OK', null],
])('asks before an empty calculation removes a cost: %s leaves %s', async (result, left) => {
  const { answer, enter, repair, storedPosition, visit } = await openRepair()
  await enter('repair_cost_total', 300)
  // The visit ends without damage. The typed 300 would be lost without a question, so it goes only
  // after a confirmation.
  visit.marks = false
  await Promise.all([repair.openZidad(), answer('No damage is marked', result)])
  expect(storedPosition().repair_cost_total).toBe(left)
})

it.each([
  ['USER_CANCEL', 1],
  ['USER_OK', 2],
])('offers a new contract for one that is gone: after %s it was shown %i times', async (result, times) => {
  const { answer, api, data, repair, services, world } = await openRepair()
  await repair.openZidad()
  // The position still holds the number of a contract that the store has no longer.
  world.store.collection('contract').delete(String(data.zav_contract_number))
  const question = services.i18nService.translate('case.edit.modal.no-ZAV-contract.title')
  await Promise.all([repair.openZidad(), answer(question, result)])
  // The first showing was before the contract disappeared. A confirmed question adds the second, a
  // cancelled one adds none.
  expect(api.showPartSelection).toHaveBeenCalledTimes(times)
})

it.each(['fails', 'is cancelled'])('opens nothing when the download %s', async (end) => {
  const { api, dialogs, repair, services } = await openRepair()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  api.saveContract.mockImplementation(async () => {
    if (end === 'fails') throw new Error('Broken off')
    // Cancelling happens while the contract is being saved, so the call itself succeeds and the
    // part selection must stay closed nonetheless.
    services.caseAnywhere.cancelDownload({ zidadOnly: true })
  })
  const opening = repair.openZidad()
  if (end === 'fails') {
    // After a failure the opening does not end by itself. The test waits for the second dialog,
    // then cancels the download and answers the dialog to let it finish.
    await vi.waitUntil(() => services.state.transferStatus.failure && dialogs.shown.length === 2, { timeout: 15_000 })
    services.caseAnywhere.cancelDownload({ zidadOnly: true })
    await dialogs.answer()
  }
  await opening
  // The button has to be available again, or the user could not make another try.
  expect([api.showPartSelection.mock.calls, repair.state.zidadAvailable]).toEqual([[], true])
})

it('replaces the documents by the report of the calculation', async () => {
  const { data, repair, services, textOf, world } = await openRepair()
  await repair.openZidad()
  // Two documents, one with an error, are set on the entity. The new report has to replace both.
  data.documents = [{ link: 'old', error: 'x' }, { link: 'older' }]
  const { changes } = services.server
  const changesBefore = changes.sent
  await repair.createCalculationReport()
  // Else the page would take it for somebody else's work.
  expect(changes.sent).toBe(changesBefore + 1)
  expect(data.documents.map(({ error }) => error)).toEqual([undefined])
  expect(await textOf(data.documents[0]!.link)).toContain('612,00')
  // The first row is the damage as printed, so the report stays current. An older share of 20
  // percent or a second repair on the same part makes it outdated.
  for (const [codes, damagedBefore, outdated] of [
    ['E', null, false],
    ['E', 20, true],
    ['EL', null, true],
  ] as const) {
    changeContract(world.store, String(data.zav_contract_number), (contract) => {
      // The letters are spread into single codes, so "EL" makes two positions for one part.
      contract.positions = [...codes].map((code) => graphical(5010, code, { preDamagePercentage: damagedBefore }))
    })
    await repair.doCalculation()
    expect(data.documents).toMatchObject([{ outdated }])
  }
})

it('says in the calculation which other cost the report has by now, and that one printed before lacks this', async () => {
  const { data, enter, repair, textOf } = await openRepair()
  const notice = /The condition report goes by another repair cost: [\d.,]+ EUR without tax/
  const print = async () => (await repair.createCalculationReport(), textOf(data.documents![0]!.link))
  await repair.openZidad()
  const calculated = data.repair_cost_total!
  expect(await print()).not.toMatch(notice)
  await enter('repair_cost_total', 590)
  // The printed calculation says nothing of the 590 and is therefore outdated. Typing the
  // calculated amount again makes the same print current.
  expect(data.documents).toMatchObject([{ outdated: true }])
  await enter('repair_cost_total', calculated)
  expect(data.documents).toMatchObject([{ outdated: false }])
  await enter('repair_cost_total', 590)
  expect((await print()).match(notice)?.[0]).toContain(': 590,00 EUR')
  expect(data.documents![0]!.outdated).toBeFalsy()
  await repair.doCalculation()
  // The last print names the 590. The new calculation replaces that cost, so the notice on paper
  // is no longer true.
  expect(data.documents).toMatchObject([{ outdated: true }])
})

it('opens a document under the extension of its name', async () => {
  const { repair, services } = await openRepair()
  const opened = vi.spyOn(services.documentViewer, 'openInAppBrowser').mockReturnValue(false)
  const files = [
    { link: '/a', filename: 'sheet.xlsx' },
    { url: '/b.png' },
    { link: '/c', filename: 'report' },
    { link: '/d', filename: 'report.final' },
    {},
  ]
  // A link without an extension gets that of the file name. A missing one becomes pdf, and so does
  // "final", which is no known file type. A link that has its own stays, and the empty record
  // opens nothing, which leaves four calls for five files.
  for (const file of files) repair.openFile(file)
  expect(opened.mock.calls.map(([link]) => new URL(link!).pathname)).toEqual(['/a.xlsx', '/b.png', '/c.pdf', '/d.pdf'])
})

it('names the vehicle that it was calculated for after the case has another, and starts anew without damage', async () => {
  const { data, repair, visit, world, services, storedPosition, answer } = await openRepair()
  await repair.openZidad()
  const { vehicle_id: caseId } = data
  const change = (edit: (record: CaseRecord) => unknown) =>
    world.store.collection<CaseRecord>('case').update(caseId!, edit)
  change(({ vehicle_data }) => nameVehicle(vehicle_data, faridBusiness, 'en'))
  // An empty patch changes nothing but is answered with the position and its present doubts.
  const read = async () =>
    dataOf(await services.stateAssessmentService.patchCaseStateAssessmentItem(caseId!, data.id, []))
  // The doubt names the model from the calculation and not the one that the case has now.
  expect((await read())!.doubts).toEqual([{ kind: 'otherModel', model: 'Norvan Alva' }, unpaintedDoor])

  changeContract(
    world.store,
    String(storedPosition().zav_contract_number),
    (contract) => void (contract.positions = []),
  )
  visit.marks = false
  await Promise.all([repair.openZidad(), answer(/No damage/, 'USER_OK')])
  // With no damage left in it, the contract is not worth keeping and the position gets one for the
  // present vehicle. The number is read again because it may be another.
  expect(findContract(world.store, storedPosition().zav_contract_number!).vehicle.mainType).toBe('Farid Touring')
  visit.marks = true
  await repair.openZidad()
  expect((await read())!.doubts).toEqual([unpaintedDoor])
})

it('prints that repair cost and value are those of an earlier vehicle', async () => {
  const { answer, caseId, editor, repair, stored, tab, textOf, world } = await openRepair()
  const change = (edit: (record: CaseRecord) => unknown) =>
    world.store.collection<CaseRecord>('case').update(caseId, edit)
  await repair.openZidad()
  editor.cancelButton()
  // The valuation is made for the vehicle as it is now, so that the first report has nothing to
  // call out of date.
  change((record) => {
    const results = valuate(readyToValue(record))
    record.valuation.results = results
    writeCaseResults(record, results)
  })
  await tab.patch('cover_sheet', 'REPAIR_COST_REPORT')
  await tab.startDocumentGeneration()
  const printed = () => textOf(stored()!.documents[0]!.link)
  expect(await printed()).not.toContain('out of date')

  change(({ vehicle_data }) => nameVehicle(vehicle_data, faridBusiness, 'en'))
  await tab.getStateAssessmentData()
  // Two questions follow each other: whether to replace the first report, and whether to print an
  // incomplete one. The second answer must not be given before the first dialog has been closed.
  await Promise.all([
    tab.startDocumentGeneration(),
    answer(/^Replace/, 'USER_OK').then(() => answer('The report is not complete', 'USER_OK')),
  ])
  expect(await printed()).toMatch(/valuation is out of date.*Repair costs out of date: Left side/)
})

it.each([
  ['the price of a part is not known', 11140, 'E', 'lacksAmounts', 'Repair costs lack a price or time: Left side'],
  [
    'the paint is only estimated',
    5010,
    'L',
    'noPaintType',
    'Paint costs only estimated, without a paint type: Left side',
  ],
])('says, also on paper, that %s', async (_, part, repairCode, kind, printed) => {
  const { answer, caseId, data, editor, repair, stored, tab, textOf, visit, world } = await openRepair()
  // Without a paint type the cost of painting can only be estimated. The row without paint is not
  // touched by this.
  world.store
    .collection<CaseRecord>('case')
    .update(caseId, ({ calculations }) => delete calculations.calculations[0]!.repair_parameters.lacquerType)
  Object.assign(visit, { part, repairCode })
  await repair.openZidad()
  // Exactly one doubt is expected, so neither part may bring the notice about an unpainted door.
  expect(data.doubts).toEqual([{ kind }])
  editor.cancelButton()
  await Promise.all([tab.startDocumentGeneration(), answer('The report is not complete', 'USER_OK')])
  expect(await textOf(stored()!.documents[0]!.link)).toContain(printed)
})

it('says that new tyres are in the purchase price while the valuation deducts the worn ones, until the user enters another amount', async () => {
  const { caseId, data, enter, findings, repair, tab, visit, world } = await openRepair()
  // Gives every mounted axle the same tread depth and a tyre price, then tells whether the
  // position warns of worn tyres.
  const wornTo = async (depth: number) => {
    world.store.collection<CaseRecord>('case').update(caseId, ({ vehicle_data: { vehicle_axle: axles } }) => {
      const worn = { tread_depth_left_outer: depth, tread_depth_right_outer: depth, price: 110 }
      for (const axle of axles!.mounted!) Object.assign(axle, worn)
    })
    await tab.getStateAssessmentData()
    return repair.doubts().some(({ kind }) => kind === 'wornTyres')
  }
  const [door, leftTyre] = [5010, 12030]
  // Marks the part, calculates the repair and renews the loss of value, but does not yet take that
  // over into the purchase price.
  const renew = async (part: number) => {
    visit.part = part
    await repair.openZidad()
    await findings.calculateValueReduced('repair_cost_total', data.repair_cost_total)
  }
  await renew(leftTyre)
  expect(await wornTo(2), 'not yet in the price').toBe(false)
  await findings.copyValueAboveAverage()
  // The warning needs both: a purchase price that includes the tyres, and treads worn so far that
  // the valuation deducts them. At a depth of 8 it stays away, at 2 it appears.
  expect([await wornTo(8), await wornTo(2)]).toEqual([false, true])
  await renew(door)
  expect(await wornTo(2)).toBe(false)
  await renew(leftTyre)
  expect(await wornTo(2)).toBe(true)
  // An amount typed by the user no longer comes from the tyre repair, so it ends the warning.
  await enter('dealer_proc_price_considered', 15)
  expect(await wornTo(2)).toBe(false)
})

it('makes a value doubtful from which the price of its defects was deducted while the repair is out of date', async () => {
  const { caseId, data, findings, repair, services, world } = await openRepair()
  const cases = world.store.collection<CaseRecord>('case')
  const told = () => doubtsAboutDeduction(world.store, cases.get(caseId)!)
  await repair.openZidad()
  await findings.calculateValueReduced('repair_cost_total', data.repair_cost_total)
  await findings.copyValueAboveAverage()
  const considered = data.dealer_proc_price_considered
  // Hands the considered amount to the valuation as its repair costs, which ties the value to the
  // repair of this position.
  await services.valuationService.patch(caseId, [replaceOperation('valuation/repair_costs', considered)])
  const setWage = (wage: number) =>
    cases.update(caseId, (record) => {
      record.calculations.calculations[0]!.repair_wages.carBody1 = wage
      // The value is worked out anew each time, so a doubt cannot come from an old valuation but
      // from the repair cost behind it.
      record.valuation.results = valuate(readyToValue(record))
    })
  // 124 is the wage that the repair was calculated with, so nothing is doubtful. At 180 the repair
  // is out of date, and so is the loss that was deducted.
  setWage(124)
  expect(told()).toEqual([])
  setWage(180)
  expect(told()).toEqual([{ kind: 'oldLoss' }])
})

it('names two versions of one part that are both charged', async () => {
  const { repair, visit } = await openRepair()
  // Both headlamps belong to the same place on the vehicle, and a car can have just one of the two
  // versions.
  visit.others.push(2010, 2020)
  await repair.openZidad()
  const parts = ['LED headlamp left / Halogen headlamp left']
  expect(repair.doubts()).toEqual([{ kind: 'twoVersions', parts }, unpaintedDoor])
})

it('prints number, claim and vehicle as the case has them by now', async () => {
  const { data, repair, world, services, storedPosition } = await openRepair()
  await repair.openZidad()
  // The case is changed after the contract was made, and no new calculation follows. The contract
  // has to take over the new data all the same.
  await services.caseService.patch(data.vehicle_id!, [
    replaceOperation('admin_data/case_no', 'HH-5000'),
    replaceOperation('admin_data/claim_number', 'HS-26-9'),
    replaceOperation('vehicle_data/vehicle_plate_number', 'HH-XY 1'),
  ])
  expect(findContract(world.store, storedPosition().zav_contract_number!)).toMatchObject({
    name: expect.stringMatching(/^HH-5000 · ./),
    insurance: { claimNumber: 'HS-26-9' },
    vehicleDetails: { plate: 'HH-XY 1' },
  })
})
