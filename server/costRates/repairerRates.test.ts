/*
 * Rates offered by garages are taken into a contract's cost rates here, typed over, replaced and
 * removed again, and the resulting rates or amounts are compared. `mergeRulesFor` reads the cost
 * rates as a flat list, `mergedRates` settles which value counts, and `withRepairerRates` writes
 * the outcome back into the groups. `withTaken` keeps a record of what was taken, by which a later
 * merge tells a typed rate from a garage's. Merge and record need the same rules, made from the
 * rates as they stood before the taking.
 */
import { expect, test } from 'vitest'
import {
  garagesThatCount,
  mergedRates,
  resultingRates,
  withTaken,
  type Rates,
  type RepDbData,
} from '../../www/zod/mervalo/repDb/repDbFormula.ts'
import { calculate } from '../calculation/calculate.ts'
import { contractWith, newDoor } from '../calculation/testing/testContract.ts'
import { blockTypes } from './inheritance.ts'
import { perHour, withRates, type CostRates } from './rates.ts'
import { mergeRulesFor, withRepairerRates } from './repairerRates.ts'
import { hourly, percent, standardRates } from './standardRates.ts'
import { inTimeSystem } from './timeUnits.ts'

test('the repairer gives the rates, the painter his own, and the present ones fill the gaps', () => {
  const rates = {
    BODYSHOP: { rateCarr1: 1, rateElek1: 1 },
    REPAIRER: { rateCarr1: 110, rateMech1: null, rateLack: 120, matIndexLackPCT: 130 },
    PAINTER: { rateCarr1: 2, rateLack: 140 },
  }
  // The painter's 140 beats the repairer's 120 for paint, but his 2 for bodywork is ignored. The
  // index is a painter's field too: once there is a painter, the repairer's 130 does not count,
  // and the present 100 fills the gap, as 118 does for the null.
  const merged = mergedRates({ garages: {}, rates }, mergeRulesFor(standardRates()))
  expect(merged).toMatchObject({ rateCarr1: 110, rateMech1: 118, rateLack: 140, matIndexLackPCT: 100 })
  // Only the body shop names this rate, and it gives nothing beside a repairer. A rate missing
  // here is left untouched by `withRepairerRates`.
  expect(merged).not.toHaveProperty('rateElek1')
  const garages = { BODYSHOP: { companyName: 'B' }, REPAIRER: { companyName: 'R' }, PAINTER: { companyName: 'P' } }
  expect(garagesThatCount({ garages, rates }, mergeRulesFor(standardRates()))).toEqual([
    garages.REPAIRER,
    garages.PAINTER,
  ])
})

test('the rates of a garage go with it, but for those that were typed over them since, and another has its own', () => {
  const start = withRates(standardRates(), { SparePartFactor: { discount: percent(1) } })
  // After each round 101 is typed as the mechanic's wage. The same offer leaves it alone, a
  // changed offer puts 100 in its place. With no garage left, 101 stays because it is not what was
  // taken, while the other rates return to 124, 1 and none.
  const steps: [offered: Rates | null, expected: unknown[]][] = [
    [{ rateMech1: 100, rateCarr1: 100, discParts: 5, discWork: 3 }, [100, 100, 5, 3]],
    [{ rateMech1: 100, rateCarr1: 100, discParts: 5, discWork: 3 }, [101, 100, 5, 3]],
    [{ rateMech1: 100, rateCarr1: 110 }, [100, 110, 1, null]],
    [{ rateMech1: 100, rateCarr1: 110, discWork: 3 }, [100, 110, 1, 3]],
    [null, [101, 124, 1, null]],
  ]
  let [record, rates]: [RepDbData, CostRates] = [{ garages: {}, rates: {} }, start]
  for (const [REPAIRER, expected] of steps) {
    record.rates = { REPAIRER }
    // Made before the rates change: `withTaken` below needs them to know what the garage's rates
    // replaced.
    const rules = mergeRulesFor(rates)
    rates = withRepairerRates({ costRateFactors: rates }, rates, mergedRates(record, rules) ?? {})
    record = withTaken(record, rules)
    const { rateMech1, rateCarr1, discParts, discWork } = mergeRulesFor(rates).currentFactors
    expect([rateMech1, rateCarr1, discParts, discWork]).toEqual(expected)
    rates = withRates(rates, { LabourCostFactor: { mechanicWage1: hourly(101) } })
  }
})

test('before the rates of another garage are taken over, a discount that was agreed on with the former one is shown as what will apply', () => {
  const record = withTaken({ garages: {}, rates: { REPAIRER: { rateMech1: 128 } } }, mergeRulesFor(standardRates()))
  // The wage equals what was taken, so it gives way to 142. The discount was never the garage's,
  // so it stays at 4.
  const typed = withRates(standardRates(), { LabourCostFactor: { discount: percent(4), mechanicWage1: hourly(128) } })
  const other = { ...record, rates: { REPAIRER: { rateMech1: 142 } } }
  const told = resultingRates(other, mergeRulesFor(typed))
  const taken = withRepairerRates({ costRateFactors: typed }, typed, mergedRates(other, mergeRulesFor(typed))!)
  expect(told).toMatchObject({ rateMech1: 142, discWork: 4 })
  // What was announced must be found again in the rates once they are really taken.
  expect(mergeRulesFor(taken).currentFactors).toMatchObject(told!)
  expect(resultingRates({ garages: {}, rates: {} }, mergeRulesFor(typed)), 'without a garage').toBeUndefined()
})

test.each<[string, CostRates]>([
  ['paint with its material', { EuroLacquerFactor: { calculationType: 1, wageInclMaterial: hourly(195) } }],
  ['a lump sum for painting', { EuroLacquerFactor: { wageMode: 1, wageFlatRate: 300 } }],
  ['paint material as a share', { EuroLacquerFactor: { materialMode: 1, materialFlatRatePercent: 40 } }],
  [
    'small parts by the wage',
    { SparePartFactor: { smallSparePartCalculationModel: 2, smallSparePartPercentOfWage: 5 } },
  ],
])('a garage is paid its rates also where the company charges %s, until it is removed', (_, ofCompany) => {
  // Each of these rates brings its own way of charging along, such as an hourly wage instead of a
  // lump sum. That is why the amounts below are the same in all four cases.
  const REPAIRER = { rateLack: 151, matIndexLackPCT: 110, smallMatPCT: 3 }
  const amountsOf = (rates: CostRates) => {
    const { additional, paintLabor, paintMaterial } = calculate(contractWith(newDoor, rates))
    return [additional, paintLabor, paintMaterial]
  }
  const take = (rates: CostRates, chosen: RepDbData) => {
    const rules = mergeRulesFor(rates)
    const taken = withRepairerRates({ costRateFactors: rates }, rates, mergedRates(chosen, rules) ?? {})
    return { taken, record: withTaken(chosen, rules) }
  }
  const own = withRates(standardRates(), ofCompany)
  const { taken, record } = take(own, { garages: {}, rates: { REPAIRER } })
  expect(amountsOf(taken)).toEqual([18.36, 256.7, 93.68])
  // With the garage, its ways of charging go as well, or the company's lump sum would stay
  // switched off.
  expect(amountsOf(take(taken, { ...record, rates: {} }).taken)).toEqual(amountsOf(own))
  // Who has typed another wage keeps it as he saw it.
  const typed = withRates(taken, { EuroLacquerFactor: { wage: hourly(160) } })
  // The typed 160 differs from the taken 151, so the hourly wage stays in force: 256.7 / 151 is
  // 1.7 hours, and 1.7 × 160 = 272, even where the company has a lump sum of 300.
  expect(amountsOf(take(typed, { ...record, rates: {} }).taken)[1]).toBe(272)
})

test('the material index of a garage counts under each paint method that has one, and its discounts under all', () => {
  const [manufacturer, cz, azt] = [2, 3, 5]
  const materialAfter = (taken: Rates, atChoice: number, chosenLater = atChoice) => {
    const by = (selectedLacquerMethod: number) => ({ CalculationFactor: { selectedLacquerMethod } })
    const rates = withRates(standardRates(), by(atChoice))
    const ofGarage = withRepairerRates({ costRateFactors: rates }, rates, taken)
    // The other method is chosen after the garage's rates were written, to show whether an index
    // has waited for it.
    return calculate(contractWith(newDoor, withRates(ofGarage, by(chosenLater)))).paintMaterial
  }
  const index = { matIndexLackPCT: 120 }
  // This method has no index of its own, so the 120 is written to those that have one and changes
  // nothing here. Under method 5 it counts, even if that is chosen later.
  expect(materialAfter(index, manufacturer)).toBe(materialAfter({}, manufacturer))
  expect([materialAfter(index, azt), materialAfter(index, manufacturer, azt)]).toEqual([102.19, 102.19])
  expect([materialAfter({}, cz), materialAfter({ discLackMat: 10 }, cz)]).toEqual([85.16, 76.64])
})

test('a rate that was typed over that of a garage stays when only its painter or its rate for dents changes, but goes with the garage', () => {
  const REPAIRER = { rateMech1: 100, rateLack: 120, rateDDChosen: 130 }
  const rules = mergeRulesFor(standardRates())
  const record = withTaken({ garages: {}, rates: { REPAIRER } }, rules)
  const typed = { ...rules, currentFactors: { ...rules.currentFactors, rateMech1: 101, rateLack: 125 } }
  // The repairer stays as he was, so the 101 typed over his 100 survives the arrival of a painter.
  const joined = { ...record, rates: { REPAIRER, PAINTER: { rateLack: 120, matIndexLackPCT: 110 } } }
  expect(mergedRates(joined, typed)).toMatchObject({ rateMech1: 101, matIndexLackPCT: 110 })
  const ofPainter = withTaken(joined, typed)
  // The 125 for paint was last typed over the painter's rate. It goes with him, and the repairer's
  // 120 returns.
  expect(mergedRates({ ...ofPainter, rates: { REPAIRER } }, typed)).toMatchObject({ rateMech1: 101, rateLack: 120 })
  const ofOther = { ...REPAIRER, rateMech1: 105 }
  expect(mergedRates({ ...record, rates: { REPAIRER: ofOther } }, typed)).toMatchObject({ rateLack: 120 })
  // Another repairer replaces the typed 125 if he paints himself, as above, but not while the same
  // painter stays.
  expect(mergedRates({ ...ofPainter, rates: { ...joined.rates, REPAIRER: ofOther } }, typed)).toMatchObject({
    rateLack: 125,
  })
  const withDents = { ...record, rates: { REPAIRER: { ...REPAIRER, rateDDChosen: 125 } } }
  expect(mergedRates(withDents, typed)).toMatchObject({ rateMech1: 101, rateDDChosen: 125 })
})

test('a painter who stays is paid again as agreed once the shop of the case that had its own paint rate is replaced', () => {
  const rules = mergeRulesFor(standardRates())
  const PAINTER = { rateLack: 126 }
  const record = withTaken({ garages: {}, rates: { PAINTER } }, rules)
  const rateOf = (rateLack: number): Rates => ({ ...rules.currentFactors, rateLack })
  // The shop has put its own 120 over the painter's 126. `factorsBefore` holds the rates without
  // it, so the 120 does not pass for a typed rate.
  const ofShop = { ...rules, currentFactors: rateOf(120), factorsBefore: rateOf(126) }
  const joined = { ...record, rates: { PAINTER, REPAIRER: { rateMech1: 100 } } }
  expect(mergedRates(joined, ofShop)).toMatchObject({ rateLack: 126 })
  const withoutBoth = { ...withTaken(joined, ofShop), rates: {} }
  // With both gone, the wage from before the painter returns, neither his 126 nor the shop's 120.
  expect(mergedRates(withoutBoth, { ...rules, currentFactors: rateOf(126) })).toMatchObject({ rateLack: 138 })
})

test('taken wages are written in the unit of the form, and a locked one stays', () => {
  const typed = inTimeSystem(standardRates(), 'M', 10)
  // The minimum of 124 forbids the offered 100. Limits are checked rate by rate, so the mechanic's
  // wage and the discount are still taken.
  const rateLimits = { LabourCostFactor: { bodyWage1: hourly(124), blockedPositions: { bodyWage1: blockTypes.MIN } } }
  const taken = { rateMech1: 100, rateCarr1: 100, discParts: 5 }
  const { LabourCostFactor: wages, SparePartFactor } = withRepairerRates(
    { costRateFactors: typed, rateLimits },
    typed,
    taken,
  )
  // At 10 units an hour, 100 an hour is written as 10 a unit. The locked wage is compared by the
  // hour because it is kept by the unit, too.
  expect([wages!.mechanicWage1, perHour(wages, 'bodyWage1')]).toEqual([{ value: 10, mode: 2 }, 124])
  expect(SparePartFactor!.discount).toEqual({ value: 5, mode: 1 })
})
