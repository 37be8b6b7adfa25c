/** What the rate set of a contract locks cannot be changed in its case either. */
import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { changeContract, chooseRateSet, findContract } from '../../../server/offlineService/contracts.ts'
import { limitsIn } from '../../../server/costRates/limits.ts'
import { withRates } from '../../../server/costRates/rates.ts'
import { listRateSets } from '../../../server/costRates/rateSets.ts'
import { percent } from '../../../server/costRates/standardRates.ts'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../server/samples/caseRecord.ts'
import type { BodyShop } from '../entities/bodyShop.ts'
import { openOffice } from '../testing/office.ts'
import { timeSystemPath, type CalculationScope } from './calculationSharedService.ts'
import { withCalculation } from './services.ts'

const caseId = sampleCaseId(1)

/**
 * The mechanic's 149, the electrician's 161, the index and the method are fixed; body work is at least 156, the discount
 * at most 5 %, the appreciation 119 euros with tax.
 */
async function openLocked() {
  const office = await openOffice()
  const { store } = office.world
  const cases = store.collection<CaseRecord>('case')
  // Reads the store at each call, so a test sees what the server holds now and not what it held
  // when the page was opened.
  const stored = () => cases.get(caseId)!.calculations.calculations[0]!
  const { id, zav_contract_number: number } = stored()
  chooseRateSet(store, number, listRateSets(store, 'nordlicht').find(({ name }) => name === 'Markenwerkstatt')!.id)
  changeContract(store, number, (contract) => {
    // The locks are laid over the factors that the contract has once its rate set is chosen, so
    // the choice has to come first.
    contract.costRateFactors = withRates(contract.costRateFactors, {
      CalculationFactor: {
        discount: percent(5),
        appreciation: { value: 119, mode: 5 },
        blockedPositions: { discount: 4, appreciation: 4, selectedLacquerMethod: 1 },
      },
      LabourCostFactor: { blockedPositions: { mechanicWage1: 1, bodyWage1: 3, electricWage1: 1, electricWage2: 1 } },
      EuroLacquerFactor: { blockedPositions: { materialIndex: 1 } },
    })
    // Derived from the factors assigned just above. Computed before them, the limits would lack
    // the locks that these tests are about.
    contract.rateLimits = limitsIn(contract.costRateFactors)
  })

  const { services: common, dialogs } = await office.signIn()
  const services = withCalculation(common)
  const { caseCalculationsService: calculations, caseCalculationSharedService: shared } = services
  await services.caseService.lockCase(caseId)
  await services.navigation.go('inner.case-edit-calculation', { caseId, calculationId: id })
  // Starts empty and is filled by initSharedCalculationScope. The tests hand this same object to
  // saveField, as an open page would.
  const page: CalculationScope = reactive({ calculation: null })
  await shared.initSharedCalculationScope(page, await calculations.getCalculation(caseId, id))
  return {
    cases,
    dialogs,
    stored,
    shared,
    page,
    rates: () => findContract(store, number).costRateFactors,
    calculate: () => calculations.calculationCalculate(caseId, id, true),
  }
}

/**
 * The last two arguments of saveField. A wage path without a digit, such as repair_wages/carBody,
 * stands for its levels 1 to 3.
 */
type Entry = [path: string, value: unknown]

// Each row has the refused entry, a part of the message, and sometimes an entry that must be saved
// first. With the time system switched on, the least body wage of 156 is told as 15.6, so 15 is
// too low. The appreciation is locked at 119 with tax but typed without it: 119 / 1.19 is 100, so
// 110 is too much.
test.each<[Entry, string, Entry?]>([
  [['repair_wages/mechanic1', 150], 'fixes this rate at 149.'],
  [['repair_wages/carBody', 155], 'at least 156.'],
  [['repair_wages/carBody1', 15], 'at least 15.6.', [timeSystemPath, true]],
  [['repair_parameters/lacquerMaterialIndex', 100], 'fixes this rate at 115.'],
  [['repair_parameters/discountPercentage', 6], 'at most 5.'],
  [['repair_parameters/totalValueImprovementAmount', 110], 'at most 100.'],
  [['repair_parameters/discountAmount', 4], 'does not allow', ['additional_parameters/selDiscount', 1]],
  [['repair_parameters/lacquerMethod', { code: 'azt' }], 'does not allow'],
])('%j is refused: %s', async (entry, told, earlier) => {
  const { shared, page, stored } = await openLocked()
  if (earlier) await shared.saveField(page, ...earlier)
  // Taken after the earlier entry, which is meant to be stored. The comparison covers the whole
  // calculation, so a refused group may not leave some of its levels changed.
  const before = stored()
  await expect(shared.saveField(page, ...entry)).rejects.toMatchObject({
    data: { resultCode: 'RateLocked', message: expect.stringContaining(told) },
  })
  expect(stored()).toEqual(before)
})

test('what the set allows counts, and a fixed wage can be typed again for its whole group', async () => {
  const { shared, page, calculate, rates } = await openLocked()
  await shared.saveField(page, 'repair_wages/carBody1', 170)
  // Goes out as electric1, electric2 and electric3. The first two are fixed at 161, and typing
  // that very value must pass, or the group could not be saved at all.
  await shared.saveField(page, 'repair_wages/electric', 161)
  await shared.saveField(page, 'repair_parameters/discountPercentage', 3)
  // Within the limit of 100 without tax. The contract keeps the amount with tax, hence 50 * 1.19 =
  // 59.5 below, in the unchanged mode 5.
  await shared.saveField(page, 'repair_parameters/totalValueImprovementAmount', 50)
  // The rates are read from the contract, not from the case, so the calculation has to run before
  // they are compared.
  await calculate()
  expect(rates()).toMatchObject({
    LabourCostFactor: { bodyWage1: { value: 170 } },
    CalculationFactor: { discount: { value: 3 }, appreciation: { value: 59.5, mode: 5 } },
  })
})

test('the rates of a body shop are taken as far as the set allows them, and the user is told', async () => {
  const { shared, page, stored, dialogs } = await openLocked()
  const shop = page.bodyShop as BodyShop
  await shared.loadBodyShopInformation(shop, page)
  // The fixed wage stays at 149 and the body wage ends at its minimum of 156, while the wage for
  // dents, which is not among the locks set above, is the shop's own.
  expect(stored().repair_wages).toMatchObject({ mechanic1: 149, carBody1: 156, dents: shop.entity.repair_wage_dents })
  expect(stored().repair_parameters.lacquerMethod).toEqual({ code: 'euro' })
  // Comparing the whole list also proves that there is one message, however many rates were held
  // back.
  expect(dialogs.shown.map(({ title }) => title)).toEqual(['Some rates were not taken over'])
})

test('a locked rate that came with a device’s copy does not count, and the case shows the one that does', async () => {
  const { cases, stored, calculate, rates } = await openLocked()
  // Writes to the store directly, past saveField, which would refuse the mechanic's wage and the
  // index. The wage for dents is changed along with them to show that a rate without a lock still
  // gets through.
  cases.update(caseId, ({ calculations: { calculations } }) => {
    Object.assign(calculations[0]!.repair_wages, { mechanic1: 1, dents: 99 })
    calculations[0]!.repair_parameters.lacquerMaterialIndex = 50
  })
  await calculate()
  expect(rates()).toMatchObject({
    LabourCostFactor: { mechanicWage1: { value: 149 }, dentWage: { value: 99 } },
    EuroLacquerFactor: { materialIndex: 115 },
  })
  // The calculation also corrects the case: the 1 and the 50 written above have given way to the
  // locked 149 and 115, so case and contract agree again.
  expect(stored()).toMatchObject({ repair_wages: { mechanic1: 149 }, repair_parameters: { lacquerMaterialIndex: 115 } })
})
