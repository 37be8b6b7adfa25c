/*
 * Checks that the amounts the hail panel shows for comparison agree with what the calculation
 * charges for the same repair. Up to the last test, the pattern is to build a contract, hand its
 * initial data to fillModels and then call the panel's formulas. These formulas are not given the
 * contract: they take the repair and whatever currentRates() returns, so the models have to be
 * filled first, and again for each new contract. The other side of a comparison comes from
 * calculate or from comparisonOf, which work on the contract directly. The last test does without
 * the panel and looks at comparisonOf alone.
 */
import { expect, test } from 'vitest'
import { configurationData } from '../../../www/zod/zaziduvarureriv/model/configurationData.ts'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import {
  currentRates,
  lacquerHours,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/inputs.ts'
import {
  civdAmount,
  findCivdEffort,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/civdFormula.ts'
import { commissionWork } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/commissionFormula.ts'
import { prePressTotals } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/prePressFormula.ts'
import type { CostRates, Factor } from '../../costRates/rates.ts'
import { hourly, percent } from '../../costRates/standardRates.ts'
import { initialData } from '../../offlineService/contractData.ts'
import { calculate } from '../calculate.ts'
import { comparisonOf } from '../comparison.ts'
import { cents } from '../money.ts'
import { Chance } from '../testing/choices.ts'
import { hailMethods } from '../testing/hailPanel.ts'
import { fillModels } from '../testing/partSelection.ts'
import { contractWith } from '../testing/testContract.ts'

/**
 * The keys are the profiles that the hail methods name, and a profile without a list here would
 * stop the test at its loop. An empty entry stands for the rates as contractWith gives them. Some
 * values do not come out in whole cents, so that a difference in rounding shows: 7.5 percent of
 * 127.35 is 9.55125.
 */
const ratesIn: Record<string, CostRates[]> = {
  standard: [
    {},
    { LabourCostFactor: { discount: percent(10) } },
    { LabourCostFactor: { dentWage: hourly(127.35), discount: percent(7.5) } },
    { EuroLacquerFactor: { wage: hourly(133.33), discountWage: percent(10) } },
  ],
  austria: [{}, { LabourCostFactor: { dentWage: hourly(127.35), discount: percent(7.5) } }],
  switzerland: [
    {},
    { SparePartFactor: { smallSparePartPercentOfWage: 3.5 }, LabourCostFactor: { discount: percent(7.5) } },
  ],
}

/**
 * The entries of a method are spread over these fields, so a method that needs another
 * costComparision can replace it.
 */
const dented: RepairPosition = { type: 7, processNumber: 8010, repairCode: 'I', costComparision: 1 }

test.each(Object.entries(hailMethods))('the hail panel compares what the result charges by %s', (_, method) => {
  const { profile, enter, shown } = method
  for (const rates of ratesIn[profile]!)
    for (let seed = 1; seed <= 10; seed += 1) {
      // The loop counter is the seed of the choices, and the message of the expectation holds the
      // repair and the rates, so a failing case can be found again.
      const repair: RepairPosition = { ...dented, ...enter(new Chance(seed)) }
      const contract = contractWith([repair], rates, { profile })
      // The rates change from round to round, but shown is given just the repair. Without this
      // line it would still work with the models of the round before.
      fillModels(initialData(contract, 'en'))
      expect(shown(repair), JSON.stringify({ repair, rates })).toBe(calculate(contract).labor)
    }
})

const bodyDiscount = (value: number) => ({ discountTotalAmountBody: percent(value) })

// These names are keys of hailMethods. The profile that the method itself names is left aside
// here, because the contract is made with the Italian one.
test.each(['the Commission', 'BVAT', 'HUK'])(
  'in Italy the hail panel compares what the result charges by %s, at the wage for bodywork',
  (name) => {
    const { enter, shown } = hailMethods[name]!
    const LabourCostFactor = { dentWage: hourly(150), discount: percent(10) }
    // The third set has a discount on labour and one on bodywork together, so both sides must also
    // agree on how the two combine.
    for (const rates of [{}, { LabourCostFactor }, { LabourCostFactor, VevavCalculationFactor: bodyDiscount(5) }])
      for (let seed = 1; seed <= 10; seed += 1) {
        const repair: RepairPosition = { ...dented, ...enter(new Chance(seed)) }
        const contract = contractWith([repair], rates, { profile: 'italy' })
        fillModels(initialData(contract, 'en'))
        // The repair is the sole position, so the net total can stand for its price. One digit
        // lets the two sides differ by less than 0.05.
        expect(shown(repair), JSON.stringify({ repair, rates })).toBeCloseTo(calculate(contract).net, 1)
      }
  },
)

const pressed: RepairPosition = {
  ...{ type: 7, processNumber: 8010, repairCode: 'I', costComparision: 3, method: 3 },
  ...{ dentsCount: 30, dentsSize: 20, dents20Count: 30 },
}
/**
 * The same part as the pressed one, so that pressing and painting meet on one part as they do in a
 * real repair.
 */
const painted: RepairPosition = { ...pressed, repairCode: 'L', lacquerLevel: 3 }

test.each<Factor>([
  {},
  { isSurchargeForSecondColor: true },
  { isSurchargeForSecondColor: true, isSurchargeForMatt: true, wage: hourly(133.33), discountWage: percent(7.5) },
  { isSurchargeForWaterBased: true, pearlEffectSurchargePercent: 7 },
  { materialMode: 1, materialFlatRatePercent: 30, discountWage: percent(10) },
  { isDiscountCombined: true, discountWageInclMaterial: percent(10) },
])('dents with paint are compared as the result charges them, at %j', (EuroLacquerFactor) => {
  const contract = contractWith([pressed, painted], { EuroLacquerFactor })
  fillModels(initialData(contract, 'en'))
  // Just the painting is handed to comparisonOf. The pressing is priced apart by the panel's
  // formula below, and prePressTotals puts the two together.
  const { laquerTime, laquerMaterial: material } = comparisonOf(contract, [painted])
  const wage = commissionWork(pressed, configurationData, currentRates()).amount!
  const painting = { time: lacquerHours(laquerTime), material }
  const { labor, paint } = calculate(contract)
  // The second pair of time and material is zero, as there is no further work to add. The sum of
  // labour and paint is rounded again because adding two amounts in floating point can leave a
  // tiny remainder, which toBe would not accept.
  expect(prePressTotals(wage, painting, { time: 0, material: 0 }, currentRates())[0]).toBe(cents(labor + paint))
})

test('in Italy painting and a new part, too, are compared as the result charges them', () => {
  const italy = { profile: 'italy' } as const
  // Neither counts there.
  const EuroLacquerFactor = { isSurchargeForSecondColor: true, materialMode: 1, materialFlatRatePercent: 30 }
  const contract = contractWith([pressed, painted], { EuroLacquerFactor }, italy)
  fillModels(initialData(contract, 'en'))
  const { laquerTime, laquerMaterial: material } = comparisonOf(contract, [painted])
  const wage = commissionWork(pressed, configurationData, currentRates()).amount!
  const painting = { time: lacquerHours(laquerTime), material }
  const totals = prePressTotals(wage, painting, { time: 0, material: 0 }, currentRates())
  expect(totals[0]).toBeCloseTo(calculate(contract).net, 1)

  // A replacement and its painting, both without any time or price entered.
  const replaced = (['E', 'L'] as const).map((repairCode): RepairPosition => ({
    type: 1,
    processNumber: 8010,
    repairCode,
  }))
  // This calculation has no rates of its own, while the comparison below uses the contract with
  // the surcharge and the flat material rate. They can agree because neither counts in Italy. What
  // stands under additional is taken off the net total, since the comparison does not contain it.
  const { net, additional } = calculate(contractWith(replaced, {}, italy))
  expect(comparisonOf(contract, replaced).withLaquerPrepTime).toBeCloseTo(net - additional, 1)
})

test('CIVD is compared as the result charges it, after the discounts on painting and on its material', () => {
  const repair = { ...pressed, method: 15, length: 2000, width: 1000 }
  const contract = contractWith([repair], {
    EuroLacquerFactor: { discountWage: percent(10), discountMaterial: percent(20) },
  })
  fillModels(initialData(contract, 'en'))
  const effort = findCivdEffort(repair, configurationData)!
  // CIVD is charged as painting, so its amount is held against paint and not against labor.
  expect(civdAmount(effort, currentRates())).toBe(calculate(contract).paint)
})

test('a step of the rates that only the whole calculation reaches lowers what is compared', () => {
  const steps = [[500, 10]]
  const DiscountRuleFactor = { discountInputFieldName: 2, discontResultFieldName: 3, discountMap: steps }
  const compared = (others: RepairPosition[]) => {
    // The contract holds just the other work. The pressing is passed beside it, as something that
    // is being considered and is not yet entered.
    const { labourStep, withoutLaquerPrepTime } = comparisonOf(contractWith(others, { DiscountRuleFactor }), [pressed])
    return [labourStep, withoutLaquerPrepTime]
  }
  const other: RepairPosition = { type: 1, processNumber: 5010, repairCode: 'E' }
  // Pressing alone costs 217.60. With the other part in the contract the step is reached, and 10
  // percent or 21.76 goes off, which leaves 195.84.
  expect(compared([other])).toEqual([-10, 195.84])
  // What stands on the part already is not done as well.
  for (const own of [[], [{ ...other, processNumber: 8010 }]]) expect(compared(own)).toEqual([undefined, 217.6])
})
