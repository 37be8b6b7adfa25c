import { expect, test } from 'vitest'
import type { CostRates } from '../../costRates/rates.ts'
import { hourly, percent } from '../../costRates/standardRates.ts'
import { initialData } from '../../offlineService/contractData.ts'
import { calculate } from '../calculate.ts'
import { Chance } from '../testing/choices.ts'
import { hailMethods } from '../testing/hailPanel.ts'
import { fillModels } from '../testing/partSelection.ts'
import { contractWith } from '../testing/testContract.ts'

/** In Austria and Switzerland the panel compares before all discounts, and says so. */
const ratesIn: Record<string, CostRates[]> = {
  standard: [
    {},
    { LabourCostFactor: { discount: percent(10) } },
    { LabourCostFactor: { dentWage: hourly(127.35), discount: percent(7.5) } },
    { EuroLacquerFactor: { wage: hourly(133.33), discountWage: percent(10) } },
  ],
  austria: [{}, { LabourCostFactor: { dentWage: hourly(127.35) } }],
  switzerland: [{}, { SparePartFactor: { smallSparePartPercentOfWage: 3.5 } }],
}

test.each(Object.entries(hailMethods))('the hail panel compares what the result charges by %s', (_, method) => {
  const { profile, enter, shown } = method
  for (const rates of ratesIn[profile]!)
    for (let seed = 1; seed <= 10; seed += 1) {
      const repair = {
        type: 7,
        processNumber: 8010,
        repairCode: 'I',
        costComparision: 1,
        ...enter(new Chance(seed)),
      } as const
      const contract = contractWith([repair], rates, { profile })
      fillModels(initialData(contract, 'en'))
      expect(shown(repair), JSON.stringify({ repair, rates })).toBe(calculate(contract).labor)
    }
})
