/*
 * Checks that the fields typed in a case and the cost rates of its contract keep meaning the same.
 * Typed fields go through withCaseRates into rates and often on into calculate, where a new door
 * shows their effect as sums. The other way, fillParameters and passChangedRates write rates into
 * the fields. Both alter the calculation they are given, so the order of calls matters within a
 * test. Several tests make the round trip: a change is passed on, then back, and the first rates
 * must come out again.
 */
import { expect, test } from 'vitest'
import { calculate } from '../calculation/calculate.ts'
import { cents } from '../calculation/money.ts'
import { sumRows } from '../calculation/reportTables.ts'
import { contractWith, newDoor } from '../calculation/testing/testContract.ts'
import { ratesOfBodyShop } from './bodyShopRates.ts'
import {
  fillParameters,
  makersUnitsIn,
  passChangedRates,
  takeTimeUnits,
  unitsPerHourIn,
  wagesFor,
  withCaseRates,
  type CaseRates,
} from './caseRates.ts'
import { profiles } from '../samples/profiles.ts'
import { valueOf, withRates, type CostRates } from './rates.ts'
import { ratesFor } from './sampleSets.ts'
import { percent, standardRates } from './standardRates.ts'

type Fields = Record<string, unknown>
const vat = 19
const typed = (
  repair_parameters: Fields,
  additional_parameters: Fields = {},
  repair_wages: Fields = {},
): CaseRates => ({
  repair_parameters,
  additional_parameters,
  repair_wages,
})
/**
 * With nothing typed, the door costs 612 for parts, 322.40 for labour (2.6 hours at 124), 234.60
 * for paint labour (1.7 hours at 138), 85.16 for paint material and 12.24 for small parts (2
 * percent of the parts), together 1266.40. The sums expected below are best read against these.
 */
const costsWith = (calculation: CaseRates) =>
  calculate(contractWith(newDoor, withCaseRates(standardRates(), calculation, vat)))

const manufacturer = { lacquerMethod: { code: 'manufacturer' } }
const lumpSum = { selLacquerEuroSeparatedMaterial: 1 }

// Zero and null differ: a body wage of 0 makes the labour free, null brings back the contract's
// 124. A wage by the unit is multiplied by the units in an hour: 10 * 10 * 2.6 = 260, or 312 with
// twelve units. Discounts build on each other: half off the parts leaves 306, small parts shrink
// with them to 6.12, and a tenth off the new total of 954.28 gives 858.85. New for old and
// appreciation lower the claim, not the net, and the claim stops at 0.
test.each<[string, CaseRates, Fields]>([
  ['nothing', typed({}), { net: 1266.4 }],
  ['another paint method', typed({ lacquerMethod: { code: 'azt' } }), { paintLabor: 239.7 }],
  ['work that costs nothing', typed({}, {}, { carBody1: 0 }), { labor: 0 }],
  ['an emptied wage', typed({}, {}, { carBody1: null }), { labor: 322.4 }],
  ['wages by the unit', typed({ timeUnitsOfManufacturer: true }, {}, { carBody1: 10 }), { labor: 260 }],
  [
    'wages by the unit of a maker who counts twelve of them in an hour',
    typed({ timeUnitsOfManufacturer: true, timeUnitsPerHour: 12 }, {}, { carBody1: 10 }),
    { labor: 312 },
  ],
  ['material in the rate', typed({}, { selLacquerManufacturer: 1 }, { lacquerFree: 200 }), { paint: 340 }],
  [
    'a flat paint wage',
    typed({ lacquerWorkFlatrate: 90 }, { selLacquerManufacturerSeparatedLabour: 1 }),
    { paintLabor: 90 },
  ],
  ['a material index', typed({ lacquerMaterialIndex: 150 }), { paintMaterial: 127.74 }],
  ['a dearer point of material', typed({ lacquerMaterialChargePerPoint: 8.4 }), { paintMaterial: 170.32 }],
  ['the colour mixed once', typed({ lacquerAdjustmentMixingColours: 1 }), { paintLabor: 262.2 }],
  ['better paint', typed({ ...manufacturer, lacquerAquaPremium: true }), { paintMaterial: 93.5 }],
  ['an index that the method hides', typed({ ...manufacturer, lacquerMaterialIndex: 150 }), { paintMaterial: 85 }],
  [
    'the manufacturer’s prices',
    typed({ ...manufacturer, lacquerLevelPrice4: 40, lacquerMaterialConstant: 20 }),
    { paintMaterial: 88 },
  ],
  ['material as a share', typed({ lacquerMaterialPercentage: 50 }, lumpSum), { paintMaterial: 117.3 }],
  [
    'material as an amount',
    typed({ lacquerMaterialFlatrate: 70 }, { ...lumpSum, selLacquerManufacturerSeparatedMaterialLumpsum: 1 }),
    { paintMaterial: 70 },
  ],
  [
    'special paint and disposal',
    typed({ specialLacquerAward: 14.84, lacquerDisposalCosts: 3 }),
    { paintMaterial: 103 },
  ],
  [
    'special paint where the wage includes the material',
    typed({ specialLacquerAward: 14.84 }, { selLacquerManufacturer: 1 }, { lacquerFree: 200 }),
    { paint: 340 },
  ],
  ['a second colour', typed({ lacquerAdditionTwoColor: true }), { paintLabor: 269.79 }],
  ['dearer parts', typed({ partsCorrection: 10 }), { parts: 673.2 }],
  ['emptied small parts', typed({ consumablesPercentage: null }), { additional: 0 }],
  ['small parts by the labour', typed({ consumablesType: 2, consumablesWagePercentage: 10 }), { additional: 32.24 }],
  ['flat small parts', typed({ consumablesType: 0, consumablesFlatAmount: 25 }), { additional: 25 }],
  [
    'procurement and transfer',
    { ...typed({ procurementCosts: 30 }), vehicle_transfer_costs: 100 },
    { additional: 142.24 },
  ],
  ['a discount on the total', typed({ discountPercentage: 10 }), { net: 1139.76 }],
  [
    'discounts on the total and on parts',
    typed({ discountPercentage: 10, partsDiscountPercentage: 50 }),
    { net: 858.85 },
  ],
  [
    'a discount as an amount',
    typed({ discountPercentage: 10, discountAmount: 66.4 }, { selDiscount: 1 }),
    { net: 1200 },
  ],
  [
    'single discounts',
    typed({ partsDiscountAmount: 12, repairWageDiscountPercentage: 50 }, { selAppreciationParts: 1 }),
    { parts: 600, labor: 161.2, totalDiscount: 0 },
  ],
  ['new for old on parts', typed({ partsNFOPercent: 50 }), { net: 1266.4, claim: { net: 960.4, gross: 1142.88 } }],
  ['an appreciation', typed({ totalValueImprovementAmount: 66.4 }), { claim: { net: 1200 } }],
  [
    'one that is only stated',
    typed({ totalValueImprovementAmount: 66.4 }, { selValueImprovement: 1 }),
    { appreciation: 66.4, claim: { net: 1266.4 } },
  ],
  [
    'more deductions than costs',
    typed({ totalNFOPercent: 50, totalPredamageAmount: 5000 }),
    { claim: { net: 0, tax: 0, gross: 0 } },
  ],
])('a new door with %s', (_name, calculation, expected) => {
  expect(costsWith(calculation)).toMatchObject(expected)
})

// Painting costs 298.08 here without any discount, so half off the labour has to leave that sum
// alone while the body work falls from 322.40 to 161.20.
test.each<[string, Fields, Fields, Fields]>([
  ['a share', { repairWageDiscountPercentage: 50 }, {}, { labor: 161.2, paintLabor: 298.08 }],
  ['an amount', { repairWageDiscountAmount: 50 }, { selAppreciationWages: 1 }, { net: 1232.8 }],
])('in an Italian contract %s off the labour is not taken off the painting, too', (_, fields, choices, expected) => {
  const before = ratesFor(profiles.italy)
  const calculation = typed(fields, { selDiscountSingleTotal: 1, ...choices })
  const after = withCaseRates(before, calculation, vat)
  const contract = contractWith(newDoor, {}, { profile: 'italy', costRateFactors: after })
  expect(calculate(contract)).toMatchObject(expected)

  // An empty case must receive the very fields that were typed to cause the change. The way back
  // then overwrites the typed fields with the old readings, so that withCaseRates takes the
  // discount out of `after` again.
  const shown = typed({})
  passChangedRates(shown, before, after, vat)
  expect(shown).toMatchObject({ repair_parameters: fields, additional_parameters: choices })
  passChangedRates(calculation, after, before, vat)
  expect(withCaseRates(after, calculation, vat)).toEqual(before)
})

// Here the discount is already in the contract and covers the painting. Correcting 10 to 5 must
// keep that reach, so the result equals a contract that had 5 from the start. Emptying the field
// removes the discount from both kinds of labour.
test('in an Italian contract a share off all labour, painting too, is still one when the app corrects it', () => {
  const offAllLabour = (share: number) =>
    withRates(ratesFor(profiles.italy), { LabourCostFactor: { discount: percent(share) } })
  const correctedTo = (share: number | null) =>
    withCaseRates(offAllLabour(10), typed({ repairWageDiscountPercentage: share }), vat)
  expect(correctedTo(5)).toEqual(offAllLabour(5))
  const contract = contractWith(newDoor, {}, { profile: 'italy', costRateFactors: correctedTo(null) })
  expect(calculate(contract)).toMatchObject({ labor: 322.4, paintLabor: 298.08 })
})

test('the report leads from the repair cost to the claim', () => {
  // These rows include tax: 1266.40 * 1.19 is 1507.02, and the predamage of 100 comes off as 119.
  const rows = sumRows(costsWith(typed({ totalPredamageAmount: 100 })), 'en').slice(-3)
  expect(rows.map(({ amount }) => amount)).toEqual(['1.507,02', '-119,00', '1.388,02'])
})

test('rates that a case cannot show outlive its calculation', () => {
  const rates = withRates(standardRates(), { EuroLacquerFactor: { materialMode: 4 } })
  // fillParameters fills no wages, so they are put in beforehand. The fields then show just what
  // the contract holds, withCaseRates finds no difference, and the material mode is not written
  // over.
  const calculation = fillParameters(typed({}, {}, wagesFor(typed({}), rates)), rates, vat)
  expect(calculation.repair_parameters).toMatchObject({ lacquerMethod: { code: 'euro' } })
  expect(withCaseRates(rates, calculation, vat)).toEqual(rates)
})

test('discounts on total and parts that were entered on the web both count, until one side is chosen, and the other comes back', () => {
  const rates = withRates(standardRates(), {
    CalculationFactor: { discount: percent(3), newForOld: percent(10) },
    SparePartFactor: { discount: percent(5), newForOld: percent(20) },
  })
  const calculation = typed({})
  passChangedRates(calculation, standardRates(), rates, vat)
  // A copy, because the same calculation is used further on. The last assertion needs it to show
  // that a choice sets fields aside without emptying them.
  const entered = structuredClone(calculation.repair_parameters)
  expect(entered).toEqual({
    ...{ discountPercentage: 3, partsDiscountPercentage: 5 },
    ...{ totalNFOPercent: 10, partsNFOPercent: 20 },
  })
  // Gives discount and new for old of the total, then of the parts. Each call starts from the
  // unchanged `rates`, so what one code set aside is back under the next.
  const countingBy = (code: number | null) => {
    Object.assign(calculation.additional_parameters, { selDiscountSingleTotal: code, selNFOSingleTotal: code })
    const { CalculationFactor: total, SparePartFactor: parts } = withCaseRates(rates, calculation, vat)
    return [total, parts].flatMap((factor) => [valueOf(factor!.discount), valueOf(factor!.newForOld)])
  }
  expect(countingBy(null)).toEqual([3, 10, 5, 20])
  expect(countingBy(1)).toEqual([undefined, undefined, 5, 20])
  expect(countingBy(2)).toEqual([3, 10, undefined, undefined])
  expect(calculation.repair_parameters).toEqual(entered)
})

test('a case and its body shops count the time units of the contract, but for wages that were typed in others', () => {
  // The second case has wages by the unit, ten to the hour. Taking over twelve would raise their
  // hourly worth by a fifth, so takeTimeUnits leaves it as it is.
  const [calculation, older] = [typed({}), typed({ timeUnitsOfManufacturer: true, timeUnitsPerHour: 10 })]
  for (const each of [calculation, older]) takeTimeUnits(each, { profile: 'wholeUnits' })
  expect([makersUnitsIn(calculation), makersUnitsIn(older)]).toEqual([12, 10])
  const shop = { time_system: 'manufacturer', repair_wage_dents: 9 }
  // The case keeps its own wages by the hour, so unitsPerHourIn gives 1, while the shop's 9 is by
  // the manufacturer's unit: 9 * 12 = 108 an hour.
  const rates = Object.fromEntries(ratesOfBodyShop(shop, unitsPerHourIn(calculation), makersUnitsIn(calculation)))
  expect(rates['repair_wages/dents']).toBe(108)
})

test('a change of the contract shows in the case, beside what was typed there meanwhile', () => {
  const before = standardRates()
  // The parts correction must survive the change of the contract. The choice of 1 sets a discount
  // on the total aside in the test above, yet the 3 percent that arrives later has to count.
  const calculation = fillParameters(typed({ partsCorrection: 8 }, { selDiscountSingleTotal: 1 }), before, vat)
  const changes: CostRates = { CalculationFactor: { discount: percent(3), selectedLacquerMethod: 5 } }
  const after = withRates(before, changes)
  passChangedRates(calculation, before, after, vat)
  // Only the paint wage depends on the method, 138 before and 141 now, so no other wage is
  // written.
  expect(calculation.repair_wages).toEqual({ lacquer: 141 })
  expect(withCaseRates(after, calculation, vat)).toMatchObject({ ...changes, SparePartFactor: { increaseDecrease: 8 } })
})

// Each row states one change twice, as the contract holds it and as the case does. The shapes can
// differ: the paint type is a bare '3' in one and a code with its label in the other.
test.each<[selectedLacquerMethod: number, factor: string, rates: Fields, fields: Fields]>([
  [1, 'EuroLacquerFactor', { type: '3' }, { lacquerType: { code: '3', value: 'Pearl' } }],
  [
    1,
    'EuroLacquerFactor',
    { isFrameworkUse: true, isReducedPreparationTime: true, maskingWorkGlassCount: 2, matBlackWindowFrameCount: 3 },
    { lacquerWithRack: true, lacquerReducedLeadTime: true, lacquerCoveringPanes: 2, lacquerMattBlackWindowFrames: 3 },
  ],
  [
    2,
    'ManufacturerLacquerFactor',
    { addition: ['P', 'B'], exemplarySheets: 2, isSurchargeForSecondColor: true },
    { lacquerAquaPremium: true, lacquerAdjustmentExemplarySheets: 2, lacquerAdditionTwoColor: true },
  ],
  [
    5,
    'AztLacquerFactor',
    { addition: ['A'], colourMixCounter: 4, maskingWorkPlasticCount: 9 },
    { lacquerAdjustmentMixingColours: 4, lacquerCoveringDismountedPlastic: 9 },
  ],
])(
  'method %s: %s with %j is the same in the case and in the contract',
  (selectedLacquerMethod, factor, rates, fields) => {
    const before = withRates(standardRates(), { CalculationFactor: { selectedLacquerMethod } })
    const after = withRates(before, { [factor]: rates })
    expect(withCaseRates(before, typed(fields), vat)).toEqual(after)

    const calculation = typed({})
    passChangedRates(calculation, before, after, vat)
    // A changed binding writes all its readings, and toEqual does not overlook a null, so this
    // also proves that no field beside those of the row was touched.
    expect(calculation.repair_parameters).toEqual(fields)
    passChangedRates(calculation, after, before, vat)
    expect(withCaseRates(after, calculation, vat)).toEqual(before)
  },
)

test('an appreciation with tax stands in the case without it, and counts the same', () => {
  const before = standardRates()
  const after = withRates(before, { CalculationFactor: { appreciation: { value: 100, mode: 5 } } })
  const calculation = typed({})
  passChangedRates(calculation, before, after, vat)
  expect(calculation.repair_parameters).toEqual({ totalValueImprovementAmount: 84.03 })
  // The contract's 100 includes tax, and the case shows 100 / 1.19 = 84.03. As the field still
  // matches that reading, nothing is written, and the rounded amount does not replace the 100.
  expect(withCaseRates(after, calculation, vat)).toEqual(after)
  const { gross, claim } = calculate(contractWith(newDoor, after))
  expect([cents(gross - claim.gross), claim.net]).toEqual([100, 1182.37])

  // The contract's own tax rate goes before the usual 19, so the same 100 now shows as 100 / 1.07
  // = 93.46.
  const taxedAtSeven = withRates(after, { CalculationFactor: { vatRate: 7 } })
  passChangedRates(calculation, after, taxedAtSeven, vat)
  expect(calculation.repair_parameters).toEqual({ totalValueImprovementAmount: 93.46 })
})

test('a new calculation is left to choose its paint type, and an emptied field changes no usual contract', () => {
  const rates = standardRates()
  expect(fillParameters(typed({}), rates, vat).repair_parameters).not.toHaveProperty('lacquerType')
  const emptied = typed({ lacquerType: null, lacquerMaterialChargePerPoint: null, lacquerAdjustmentMixingColours: 0 })
  expect(withCaseRates(rates, emptied, vat)).toEqual(rates)
})

test('only the emptied wage of a higher level stays empty, unless its whole group was emptied', () => {
  // mechanic1 and mechanic2 are emptied together, so both return to the contract's wages, as does
  // dents, which has no levels. carBody2 is emptied while carBody1 is not, so it alone is given
  // up.
  const emptied = typed({}, {}, { mechanic1: null, mechanic2: null, carBody2: null, dents: null })
  const rates = withCaseRates(standardRates(), emptied, vat)
  const { carBody2, ...others } = wagesFor(emptied, standardRates())
  expect(carBody2).toBe(132)
  expect(wagesFor(emptied, rates)).toEqual(others)
  // A second run changes nothing: the missing carBody2 compares as null, and the other emptied
  // wages fall back once more.
  expect(withCaseRates(rates, emptied, vat)).toEqual(rates)
})
