/*
 * Pins down what a repair costs by running small contracts through the whole calculation and
 * comparing the amounts that come out. A contract is built from positions, from rates that differ
 * from the usual ones and from facts such as dates or the insurance; the result holds the repair
 * cost, the lines beside the total and the claim. Many expectations rest on one new door with its
 * paint, which comes to 1266.40 net. The tables are evaluated while the module loads, so constants
 * that they use have to stand above them, whereas test bodies run later and may use constants from
 * further down.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { CostRates, Factor } from '../costRates/rates.ts'
import { textIn } from '../language.ts'
import { constructionTimeOf } from '../contracts/constructionTime.ts'
import type { Contract, VehicleDetails } from '../contracts/contract.ts'
import type { ProfileName } from '../samples/profiles.ts'
import { calculate, type Costs } from './calculate.ts'
import { italianRowsOf } from './italy/rows.ts'
import { cents } from './money.ts'
import { sumRows } from './reportTables.ts'
import { writerFor } from './result/writer.ts'
import { contractWith, door, newDoor } from './testing/testContract.ts'

/**
 * Additional costs are left out of the triple, so the 2 percent for small parts, 12.24 on a door
 * of 612, don't show in the table below.
 */
const amounts = (position: RepairPosition) => {
  const { parts, labor, paint } = calculate(contractWith([position]))
  return [parts, labor, paint]
}

// Body work usually costs 124 an hour and the door has 2.6 listed hours, hence 322.40. Added time
// makes 3.6 hours or 446.40, a hardship allowance of 0.4 makes 3 hours or 372, and five hours less
// stop at 0 instead of turning negative. Painting is 234.60 for the work and 85.16 for the
// material, so a flat wage of 80 gives 165.16.
test.each<[string, RepairPosition, number[]]>([
  ['a new part with its work', door('E'), [612, 322.4, 0]],
  ['a price of its own', door('E', { price: 500 }), [500, 322.4, 0]],
  ['work by time', door('I', { manualWorkTime: 1, time: 2 }), [0, 248, 0]],
  ['a mechanic of the second level', door('I', { manualWorkTime: 1, time: 2, workType: 1, workLevel: 2 }), [0, 252, 0]],
  [
    'a level without a wage of its own',
    door('I', { manualWorkTime: 1, time: 1, workType: 3, workLevel: 3 }),
    [0, 128, 0],
  ],
  ['unpaid work', door('I', { manualWorkTime: 1, time: 1, workLevel: 0 }), [0, 0, 0]],
  ['a time that is only told', door('E', { workType: 50 }), [612, 0, 0]],
  ['pressed dents', door('I', { manualWorkTime: 1, time: 1, workType: 60 }), [0, 136, 0]],
  ['a flat wage', door('E', { manualWorkTime: 2, workFlatRate: 80 }), [612, 80, 0]],
  ['added time', door('E', { manualWorkTime: 3, time: 1 }), [612, 446.4, 0]],
  ['less time', door('E', { manualWorkTime: 4, time: 5 }), [612, 0, 0]],
  ['a hardship allowance', door('E', { manualWorkTime: 5, supplementDifficulty: 0.4 }), [612, 372, 0]],
  ['a flat price with everything', door('/', { manualWorkTime: 6, price: 300 }), [0, 300, 0]],
  ['paint on a new part', door('L', { lacquerLevel: 4 }), [0, 0, 319.76]],
  ['paint at half the price', door('L', { lacquerLevel: 4, discountPercentage: 50 }), [0, 0, 159.88]],
  ['paint for nothing', door('L', { manualWorkTime: 6, price: 300, discountPercentage: 100 }), [0, 0, 0]],
  ['a part that needs no paint', door('L', { lacquerLevel: 0 }), [0, 0, 0]],
  [
    'no paint after all',
    { type: 2, repairCode: 'L', lacquerLevel: 0, manualWorkTime: 1, time: 3, lacquerMaterial: 50 },
    [0, 0, 0],
  ],
  ['paint material of its own', door('L', { lacquerLevel: 4, lacquerMaterial: 50 }), [0, 0, 284.6]],
  ['a typed line', { type: 2, repairCode: 'E', price: 20, amount: 3, time: 0.5, manualWorkTime: 1 }, [60, 62, 0]],
  [
    'none of a typed part',
    { type: 2, repairCode: 'E', price: 20, amount: 0, time: 0.5, manualWorkTime: 1 },
    [0, 62, 0],
  ],
  ['a typed repair', { type: 2, repairCode: 'I', price: 20, time: 0.5, manualWorkTime: 1 }, [0, 62, 0]],
  ['half a litre', { type: 3, repairCode: 'A', price: 9.8, amount: 0.5 }, [4.9, 0, 0]],
  ['a treatment of two seats', { type: 14, repairCode: 'A', price: 12, amount: 2, time: 0.5 }, [24, 124, 0]],
  ['no material of a plan', { type: 6, location: 2, repairCode: 'E', price: 12, amount: 0 }, [0, 0, 0]],
  ['no pieces', { type: 13, repairCode: 'E', price: 12, amount: 0, time: 0.5 }, [0, 0, 0]],
  ['totals shared by three pieces', { type: 13, repairCode: 'E', price: 10 / 3, amount: 3, time: 1 / 3 }, [10, 124, 0]],
  ['a spot repair, not the whole part', door('C'), [0, 0, 78]],
  ['no spots', door('C', { countSpotRepair: 0 }), [0, 0, 0]],
  ['two spots on a typed line', { type: 2, repairCode: 'C', countSpotRepair: 2 }, [0, 0, 156]],
  ['half a cent', { type: 2, repairCode: 'E', price: 1.005 }, [1.01, 0, 0]],
  [
    'work from the list, by a mechanic of the second level',
    { type: 3, processNumber: 99041, repairCode: 'A' },
    [38, 113.4, 0],
  ],
  [
    'oil by the litre, with the time of one change',
    { type: 3, processNumber: 99031, repairCode: 'A', amount: 4.5, price: 11.9, manualWorkTime: 0 },
    [53.55, 47.2, 0],
  ],
  ['a total shared by three', { type: 3, repairCode: 'A', amount: 3, price: 10 / 3 }, [10, 0, 0]],
  ['a discount of its own', door('E', { discountPercentage: 15 }), [520.2, 322.4, 0]],
  ['a flat wage for painting', door('L', { manualWorkTime: 2, workFlatRate: 80 }), [0, 0, 165.16]],
  ['a flat price for painting', door('L', { manualWorkTime: 6, price: 300 }), [0, 0, 300]],
  [
    'goodwill work, at the body wage',
    { type: 17, repairCode: 'E', processNumber: 5010, time: 0.5, workType: 1 },
    [0, 62, 0],
  ],
  ['a position that is not calculated', door('E', { type: 4 }), [0, 0, 0]],
])('%s', (_name, position, expected) => {
  // The comparison is exact, so amounts have to arrive rounded to whole cents. A price of 1.005 is
  // the hard one: as a binary fraction it lies slightly below the half cent, and still 1.01 is
  // expected. Three times 10 / 3 has to come back as 10.
  expect(amounts(position)).toEqual(expected)
})

test('the amounts on paper add up', () => {
  // The net is the sum of the rounded amounts: 612 + 12.24 + 322.40 + 319.76 = 1266.40. Tax at 19
  // percent is 240.616, rounded to 240.62, and both together make 1507.02.
  const costs = calculate(contractWith(newDoor))
  expect(costs).toMatchObject({ parts: 612, additional: 12.24, labor: 322.4, paint: 319.76 })
  expect(costs).toMatchObject({ net: 1266.4, tax: 240.62, gross: 1507.02, currency: 'EUR' })
})

test('additional costs and the work of outside firms are no parts, and bring no small parts', () => {
  const positions: RepairPosition[] = [
    { type: 2, repairCode: 'N', price: 24 },
    { type: 11, repairCode: 'A', price: 140 },
  ]
  // Were one of the two counted as a part, 2 percent for small parts would come on top; 24 + 140 =
  // 164 shows that the share has nothing to apply to.
  expect(calculate(contractWith(positions))).toMatchObject({ parts: 0, additional: 164, net: 164 })
})

// With a price of 50 and one hour at 124 the firm gets 174. An hour of painting goes at the same
// 124, halved to 62, and not at the 138 that painting costs in the body shop.
test.each<[string, Partial<RepairPosition>, number]>([
  ['the listed price', { processName: 'Fahrzeugtransport' }, 140],
  ['the listed price of work on a part', { processNumber: 3010, repairCode: 'I' }, 220],
  ['a flat wage in its place', { processName: 'Vehicle transport', manualWorkTime: 2, workFlatRate: 90 }, 90],
  ['its own price and time', { processNumber: 3010, repairCode: 'I', price: 50, manualWorkTime: 1, time: 1 }, 174],
  ['a flat wage less the discount', { manualWorkTime: 2, workFlatRate: 90, discountPercentage: 50 }, 45],
  ['painting by time less the discount', { repairCode: 'L', manualWorkTime: 1, time: 1, discountPercentage: 50 }, 62],
  ['one amount with material, less the discount', { manualWorkTime: 6, price: 200, discountPercentage: 10 }, 180],
])('an outside firm is paid %s', (_name, entered, additional) => {
  // Type 11 and code A are defaults that a case may override, since the entered fields are spread
  // after them.
  const costs = calculate(contractWith([{ type: 11, repairCode: 'A', ...entered }]))
  expect(costs).toMatchObject({ parts: 0, labor: 0, additional })
})

test('work that an outside firm does on a part costs what it charges, without the discounts of the body shop', () => {
  // Both discounts are set because part 11080 is welded and goes by the second one, while door
  // 5011 goes by the first.
  const rates = { LabourCostFactor: { discount: percent(10), discountBiw: percent(20) } }
  const byFirm = { manualWorkTime: 2, workFlatRate: 200, workPositionNumber: 'RH-210', workPositionNumberOrigin: 2 }
  const costsOf = (...positions: RepairPosition[]) => calculate(contractWith(positions, rates))
  // The other door is priced under the same rates, so its own 10 percent off labour stands on both
  // sides of the comparison, and the 200 of the firm has to come out in full.
  const other = costsOf(door('E')).net
  for (const processNumber of [5011, 11080]) {
    const repair = door('I', { ...byFirm, processNumber })
    expect([costsOf(repair).net, costsOf(repair, door('E')).net]).toEqual([200, 200 + other])
    // Previous damage takes the 200 off the claim again and nothing else, so the firm's work must
    // not leave a share of small parts or other extras behind.
    expect(costsOf({ ...repair, preDamage: true }, door('E')).claim.net).toBe(other)
  }
})

/**
 * The mode tells how a value is meant: 1 is a percentage and 0 an amount of money. So percent(10)
 * takes 32.24 off labour of 322.40, and amount(22.4) leaves 300.
 */
const percent = (value: number) => ({ value, mode: 1 })
const amount = (value: number) => ({ value, mode: 0 })
/**
 * These wrappers put a factor under its key in the rates. Two results can be spread into one
 * object as long as their keys differ; with the same key the later one replaces the whole factor.
 */
const labour = (factor: Factor): CostRates => ({ LabourCostFactor: factor })
const parts = (factor: Factor): CostRates => ({ SparePartFactor: factor })
const paint = (factor: Factor): CostRates => ({ EuroLacquerFactor: factor })
const general = (factor: Factor): CostRates => ({ CalculationFactor: factor })
// Whether the 80 for the way is added goes by the name of the work: a transport or a towing is
// itself the way and stays at 140. Names that merely contain a word for towing, such as a tow bar
// or the cover of a towing eye, are work at the firm and come to 220.
test.each([
  ['Achsvermessung beim Reifenhändler', 140 + 80],
  ['Fahrzeugtransport', 140],
  ['Vehicle transport', 140],
  ['Abschleppdienst Krüger', 140],
  ['Towing service', 140],
  ['Remorquage', 140],
  ['Tow bar, wired by an electrician', 140 + 80],
  ['Abdeckung Abschleppöse lackieren', 140 + 80],
  ['Towing eye cover, painted', 140 + 80],
  ['Abschleppschutz anlernen', 140 + 80],
  ['Towing bracket, wired', 140 + 80],
])('the way to another firm is charged beside its work, but not beside a transport: %s', (processName, additional) => {
  const work = { type: 11, repairCode: 'A', processName, manualWorkTime: 2, workFlatRate: 140 } as const
  expect(calculate(contractWith([work], general({ vehicleTransferCost: 80 })))).toMatchObject({ additional })
})

/** Without small parts. */
const extra = (factor: Factor): CostRates => parts({ smallSparePartPercentOfPart: 0, ...factor })
/**
 * Input 1 compares the hours, 2 the labour, 3 the parts, 4 and 5 the years since construction and
 * first registration. Result 1 lowers the total, 2 the parts and 3 the labour, while 4 raises the
 * parts. Each pair in the map is a threshold and a percentage.
 */
const steps = (input: number, result: number, discountMap: number[][]): CostRates => ({
  DiscountRuleFactor: { discountInputFieldName: input, discontResultFieldName: result, discountMap },
})

// Rates apply in an order that the numbers give away: parts of 612 with 10 percent more are
// 673.20, 5 percent off leaves 639.54, and small parts take 2 percent of that, 12.79. A wage of 10
// by the unit counts twelve times an hour and one by the tenth ten times, so 2.6 hours cost 312 or
// 260. The cap on the surcharge is an amount of money, so 25 percent less than 612 stops at 600. A
// discount beyond the labour brings it to 0, not below.
test.each<[string, CostRates, Partial<Costs>]>([
  ['a wage by the unit', labour({ bodyWage1: { value: 10, mode: 2 }, timeUnitsPerHour: 12 }), { labor: 312 }],
  ['a wage by the tenth', labour({ bodyWage1: { value: 10, mode: 3 }, timeUnitsPerHour: 12 }), { labor: 260 }],
  ['percent off labour', labour({ discount: percent(10) }), { labor: 290.16, net: 1234.16 }],
  ['an amount off labour', labour({ discount: amount(22.4) }), { labor: 300 }],
  ['more off than there is', labour({ discount: amount(1000) }), { labor: 0, net: 944 }],
  ['a discount without a mode', labour({ discount: { value: 10, mode: null } }), { labor: 290.16 }],
  [
    'a surcharge on parts, then their discount, then small parts',
    parts({ increaseDecrease: 10, discount: percent(5) }),
    { parts: 639.54, additional: 12.79, net: 1294.49 },
  ],
  ['lower prices of parts', parts({ increaseDecrease: -25 }), { parts: 459 }],
  [
    'flat small parts',
    parts({ smallSparePartCalculationModel: 0, smallSparePartFlatRatePrice: 25 }),
    { additional: 25 },
  ],
  [
    'a flat rate without an amount, which leaves the share',
    parts({ smallSparePartCalculationModel: 0 }),
    { additional: 12.24 },
  ],
  ['small parts by labour', parts({ smallSparePartCalculationModel: 2 }), { additional: 6.45 }],
  ['the least for small parts', parts({ smallSparePartPercentOfPartMin: 20 }), { additional: 20 }],
  ['the most for small parts', parts({ smallSparePartPercentOfPartMax: 10 }), { additional: 10 }],
  ['a lump sum for parts, then its discount', parts({ sparePartLumpSum: 500, discount: percent(10) }), { parts: 450 }],
  ['a lump sum for labour', labour({ labourLumpSum: 250 }), { labor: 250, hours: 2.6 }],
  ['no labour', { ...general({ calculationWithoutWork: true }), ...labour({ labourLumpSum: 250 }) }, { labor: 0 }],
  [
    'the most that a surcharge on parts may be',
    { ...parts({ increaseDecrease: -25 }), ...general({ increaseDecreaseMax: 12 }) },
    { parts: 600 },
  ],
  [
    'disposal and procurement by their shares',
    extra({ sparePartsDisposalCosts: 2, procurementCostProc: 5 }),
    { additional: 42.84 },
  ],
  [
    'the most for both',
    extra({
      sparePartsDisposalCosts: 2,
      sparePartsDisposalCostsMax: 10,
      procurementCostProc: 5,
      procurementCostMax: 20,
    }),
    { additional: 30 },
  ],
  [
    'flat additional costs, a fee and a transfer',
    { ...extra({}), ...general({ additionalCostsFlatAmount: 50, processingPrice: 15, vehicleTransferCost: 80 }) },
    { additional: 145 },
  ],
  [
    'a share of the flat additional costs',
    { ...extra({}), ...general({ additionalCostsFlatAmount: 50, additionalCostsPercent: 40 }) },
    { additional: 20 },
  ],
  ['prices of an earlier list', parts({ priceDate: '2025-11-01' }), { parts: 605.94 }],
  ['solid paint, which is cheaper', paint({ type: '1' }), { paintLabor: 234.6, paintMaterial: 68.13 }],
  [
    'solid paint at a dearer price of its points',
    paint({ type: '1', materialPerPointCost: 5.25, materialPerPointDefaultValue: 4.2 }),
    { paintMaterial: 85.16 },
  ],
  [
    'solid paint at the price that is named as the usual one',
    paint({ type: '1', materialPerPointCost: 4.2, materialPerPointDefaultValue: 4.2 }),
    { paintMaterial: 68.13 },
  ],
  ['points that cost nothing', paint({ materialPerPointCost: 0 }), { paintMaterial: 0 }],
  [
    'preparation and masking, with their time',
    paint({ preparationTimePercent: 10, preparationTimePlasticPercent: 50, maskingWorkGlassCount: 2 }),
    { paintHours: 2.27, paintLabor: 313.26, paintMaterial: 85.16 },
  ],
  ['less preparation', paint({ preparationTimePercent: 10, isReducedPreparationTime: true }), { paintLabor: 246.33 }],
  ['a pearl surcharge on the paint', paint({ pearlEffectSurchargePercent: 10 }), { paintMaterial: 93.68 }],
  [
    'one that is meant for pearl paint alone',
    paint({ pearlEffectSurchargePercent: 10, pearlEffectRestriction: true }),
    { paintMaterial: 85.16 },
  ],
  ['a material index', paint({ materialIndex: 150 }), { paintLabor: 234.6, paintMaterial: 127.74 }],
  ['paint as a share of the wage', paint({ materialMode: 1, materialFlatRatePercent: 40 }), { paintMaterial: 93.84 }],
  ['flat paint', paint({ materialMode: 2, materialFlatRateAbsolute: 70 }), { paintMaterial: 70 }],
  ['a share for paint that nobody has entered', paint({ materialMode: 1 }), { paintMaterial: 85.16 }],
  ['an amount for paint that nobody has entered', paint({ materialMode: 2 }), { paintMaterial: 85.16 }],
  [
    'a flat wage for painting, with its share of paint',
    paint({ wageMode: 1, wageFlatRate: 200, materialMode: 1, materialFlatRatePercent: 40 }),
    { paintLabor: 200, paintMaterial: 80 },
  ],
  [
    'discounts on painting and paint',
    paint({ discountWage: percent(10), discountMaterial: amount(5.16), discountWageInclMaterial: percent(50) }),
    { paintLabor: 211.14, paintMaterial: 80 },
  ],
  [
    'a wage that includes the paint',
    paint({
      calculationType: 1,
      wageInclMaterial: 200,
      discountWageInclMaterial: percent(10),
      discountWage: percent(50),
    }),
    { paintLabor: 306, paintMaterial: 0 },
  ],
  [
    'a flat wage that includes the paint',
    paint({ calculationType: 1, wageInclMaterialMode: 1, wageInclMaterialFlatRate: 250 }),
    { paint: 250 },
  ],
  [
    'the chosen lacquer method only',
    { CalculationFactor: { selectedLacquerMethod: 5 }, ...paint({ materialIndex: 150 }) },
    { paintLabor: 239.7, paintMaterial: 85.16 },
  ],
  [
    'paint at the goodwill rate',
    {
      CalculationFactor: { selectedLacquerMethod: 2 },
      ManufacturerLacquerFactor: { materialMode: 4, materialOpelManufStxPrice: { value: 20, mode: 2 } },
    },
    { paintMaterial: 34 },
  ],
  [
    'percent off the whole',
    { CalculationFactor: { discount: percent(10) } },
    { parts: 612, totalDiscount: -126.64, net: 1139.76, gross: 1356.31 },
  ],
  ['a tax rate of its own', { CalculationFactor: { vatRate: 0 } }, { tax: 0, gross: 1266.4 }],
  [
    'the highest step that the parts reach',
    steps(3, 3, [
      [700, 20],
      [612, 10],
      [100, 5],
    ]),
    { labor: 290.16 },
  ],
  ['a step that the hours do not reach', steps(1, 1, [[3, 10]]), { net: 1266.4 }],
  ['a step by labour, on the whole', steps(2, 1, [[300, 10]]), { net: 1139.76 }],
  [
    'a step by the age of 4 years',
    steps(4, 2, [
      [3.9, 10],
      [4.1, 50],
    ]),
    { parts: 550.8 },
  ],
  [
    'a rising step by 2 years of use',
    steps(5, 4, [
      [1.9, 10],
      [2.1, 50],
    ]),
    { parts: 673.2 },
  ],
])('rates: %s', (_name, rates, expected) => {
  // No day of loss is given, so the ages run to the day on which the contract was opened: a little
  // over 4 years since construction and exactly 2 since registration. The thresholds 3.9 and 4.1,
  // or 1.9 and 2.1, lie close around them, and the lower one of each pair is reached.
  const known = {
    created: '2026-01-02T12:00:00Z',
    constructionTime: constructionTimeOf('2022-01-01'),
    vehicleDetails: { firstRegistration: '2024-01-02' },
  }
  // Only the named amounts are compared, so a case says nothing about the others. For paint, 1.7
  // hours at 138 make 234.60; 10 percent of preparation and two masked panes at 0.2 hours bring
  // them to 2.27 hours or 313.26, while the material stays at 85.16. A step is reached when its
  // threshold is equalled: parts of 612 take the one at 612 although it isn't first in the map.
  expect(calculate(contractWith(newDoor, rates, known))).toMatchObject(expected)
})

/** The rear panel is welded in: 238 for the part, and 7.4 hours at the wage of the second level, 132. */
test.each<[string, CostRates, Partial<Costs>]>([
  ['the rates of all others', parts({ discount: percent(10) }), { parts: 765, labor: 1299.2, additional: 15.3 }],
  ['a discount of their own', parts({ discount: percent(5), discountBiw: percent(50) }), { parts: 700.4 }],
  ['none at all', parts({ discount: percent(5), discountBiw: percent(0) }), { parts: 819.4 }],
  ['an amount of their own', parts({ discount: percent(5), discountBiw: amount(500) }), { parts: 581.4 }],
  ['a discount on their work', labour({ discountBiw: percent(50) }), { labor: 810.8 }],
  [
    'small parts by a share of their own, after the discounts',
    parts({ discountBiw: percent(50), smallSparePartPercentOfPartBiw: 10 }),
    { additional: 24.14 },
  ],
  [
    'small parts by a share of their work',
    parts({ smallSparePartCalculationModel: 2, smallSparePartPercentOfWageBiw: 10 }),
    { additional: 104.13 },
  ],
  [
    'a share of their own for their procurement',
    extra({ procurementCostProc: 5, bodyInWhiteProcurementCostProc: 10 }),
    { additional: 54.4 },
  ],
  [
    'at most an amount for it',
    extra({ procurementCostProc: 5, bodyInWhiteProcurementCostProc: 10, bodyInWhiteProcurementCostMax: 20 }),
    { additional: 50.6 },
  ],
  [
    'no rates of their own while their optimisation is suppressed',
    { ...parts({ discountBiw: percent(50) }), ...general({ biwOptimizationMode: 0 }) },
    { parts: 850 },
  ],
])('welded parts have %s', (_name, rates, expected) => {
  // The plain door and the welded panel make 850 in parts and 1299.20 in labour together, so each
  // expectation shows which rate took hold of which share. With 5 and 50 percent off, 581.40 and
  // 119 add up to 700.40. An amount of 500 for the welded part takes no more than its 238 and
  // doesn't reach into the door.
  const welded: RepairPosition = { type: 1, processNumber: 11080, repairCode: 'E' }
  // Small parts are split by the discounted sums: 2 percent of 612 and 10 percent of 119 are 12.24
  // + 11.90 = 24.14. By labour they are 6.448 + 97.68, rounded to 104.13. Procurement is 30.60 +
  // 23.80 = 54.40, or 50.60 once the second amount stops at 20.
  expect(calculate(contractWith([door('E'), welded], rates))).toMatchObject(expected)
})

test('what a welded part deducts goes by what its own discount has left', () => {
  const welded: RepairPosition = { type: 1, processNumber: 11080, repairCode: 'E', nfaPercentage: 10 }
  const rates = parts({ discount: percent(5), discountBiw: percent(50) })
  const { lines } = calculate(contractWith([door('E', { nfaPercentage: 10 }), welded], rates))
  // The base of a deduction is what the part's own discount leaves: 612 less 5 percent is 581.40,
  // and 238 less half is 119. Had the welded part gone by the general discount, its base would be
  // 226.10.
  expect(lines.map(({ deductions }) => deductions![0]!.of)).toEqual([581.4, 119])
})

test('an emptied wage is that of the level below', () => {
  // A value of null counts as nothing entered, not as a wage of 0. The second level and the
  // pressing of dents then both fall back to the 124 of the first level, and two hours make 248.
  const rates = labour({ bodyWage2: { value: null, mode: 1 }, dentWage: { value: null, mode: 1 } })
  const positions = [door('I', { time: 1, workLevel: 2 }), door('I', { time: 1, workType: 60 })]
  expect(calculate(contractWith(positions, rates)).labor).toBe(248)
})

test.each([
  ['maker', undefined, 74],
  ['maker', false, 100],
  ['standard', undefined, 100],
  ['standard', true, 74],
] as const)('under the rates "%s" a material of 100 (an area: %s) costs %d', (profile, isPaintedArea, material) => {
  // What the position says about the area wins over the profile, in both directions. When it is
  // undefined the profile decides: 74 for the maker's rates and the full 100 for the standard
  // ones.
  const contract = contractWith([door('L', { lacquerMaterial: 100, isPaintedArea })], {}, { profile })
  expect(calculate(contract).paintMaterial).toBe(material)
})

test('a body shop charges for what it procures only where the repair needs that', () => {
  // Each rate fills a decimal place of its own, so the sum reads like a list of what was charged:
  // 4321 is 1 + 20 + 300 + 4000, and 50,300 is the transfer with the 300 that the painter is paid.
  // The share for small parts is set to 0, since it would blur the digits.
  const rates = {
    ...parts({
      ...{ procurementCost: 1, bodyInWhiteProcurementCost: 20, bracketSetProcurementCost: 300 },
      ...{ bracketSetRentCost: 4000, smallSparePartPercentOfPart: 0 },
    }),
    ...general({ vehicleTransferCost: 50_000 }),
  }
  const work = { time: 1, manualWorkTime: 1 }
  // Repairing this welded part needs the brackets, 4300, and replacing it needs both kinds of
  // procurement as well, 4321. A new door needs just the procurement of 1.
  const sidePanel = { processNumber: 11080 }
  // The chassis rail is typed by hand, so no catalogue entry says that it is welded: replacing it
  // costs 1 and brings no brackets.
  const typed = { type: 2, processNumber: 0, processName: 'Chassis rail', ...work } as const
  const charged = [door('L'), door('I', work), door('E'), door('I', { ...sidePanel, ...work }), door('E', sidePanel)]
  const byHand = [door('N', { ...typed, price: 0 }), door('E', { ...typed, price: 90 })]
  // The spread brings an hour of work along, which the nulls take out again, so the price of 300
  // is what the painter gets.
  const byPainter = door('A', { ...typed, type: 11, price: 300, time: null, manualWorkTime: null })
  const byOtherFirm = door('I', { ...work, workPositionNumber: 'RH-210', workPositionNumberOrigin: 2 })
  // At lacquer level 0 the line has neither paint hours nor amounts for paint, so nothing sends
  // the vehicle to a painter.
  const unpainted = door('L', { lacquerLevel: 0 })
  // Each position gets a contract of its own. In a shared one a flat cost would be charged once,
  // and it couldn't be told which line had brought it.
  const costs = [...charged, ...byHand, byPainter, byOtherFirm, unpainted].map(
    (position) => calculate(contractWith([position], rates)).additional,
  )
  expect(costs).toEqual([50_000, 0, 1, 4300, 4321, 0, 1, 50_300, 50_000, 0])
  // Resin and refrigerant have a price but replace no part, so not even the procurement of 1 is
  // due.
  const resin = door('/', { ...work, processNumber: 44910, repairType: 'glass', price: 12 })
  const refrigerant = door('A', { type: 3, processNumber: 99041 })
  expect(calculate(contractWith([resin, refrigerant], rates)).additional, 'supplies').toBe(0)
  const windscreen = door('E', { processNumber: 44910 })
  // The first line offered beside the windscreen is taken up as a position, as if the user had
  // accepted it. The sum stays at 1 because the calibration itself needs nothing procured.
  const [camera] = calculate(contractWith([windscreen])).possibleLines
  expect(calculate(contractWith([windscreen, camera!.position], rates)).additional).toBe(1)
})

test('whoever pays reads what jig brackets cost apart from procurement', () => {
  const rates = parts({ bodyInWhiteProcurementCost: 30, bracketSetProcurementCost: 20, bracketSetRentCost: 150 })
  // The amounts reach the rows under two names: 30 for the part, and 20 + 150 = 170 for buying and
  // renting brackets. The checks pick single rows, so further rows don't matter.
  const rows = sumRows(calculate(contractWith([door('E', { processNumber: 11080 })], rates)), 'de')
  expect(rows).toContainEqual({ name: 'Beschaffung', amount: '30,00' })
  expect(rows).toContainEqual({ name: 'Richtwinkelsatz', amount: '170,00' })
})

test('flat rates need something that they are for', () => {
  // These amounts don't grow with the repair: 200 and 70 for painting and 25 for small parts. An
  // empty contract must come to 0 nevertheless, and a new door without paint must not bring the
  // first two.
  const rates = {
    ...paint({ wageMode: 1, wageFlatRate: 200, materialMode: 2, materialFlatRateAbsolute: 70 }),
    ...parts({ smallSparePartCalculationModel: 0, smallSparePartFlatRatePrice: 25 }),
  }
  expect(calculate(contractWith([], rates)).net).toBe(0)
  expect(calculate(contractWith([door('E')], rates)).paint).toBe(0)
})

// An hour has twelve units here. 1.33 hours are 15.96 units and 1.3 are 15.6, and both become 16.
// A quarter of an hour less stays negative as -3, and 0.02 hours, about a quarter of a unit, round
// to 0, for which no units are written.
test.each([
  [1.33, '16'],
  [1.3, '16'],
  [-0.25, '-3'],
  [0.02, undefined],
])('%d typed hours are counted as the whole units that stand beside them: %s', (time, units) => {
  const contract = contractWith([door('I', { manualWorkTime: 1, time })], {}, { profile: 'wholeUnits' })
  const { hours, labor } = calculate(contract)
  expect(writerFor(contract, 'de').time(hours).timeUnits).toBe(units)
  // The wage has to follow the rounded units and not the typed time, or the paper would contradict
  // itself: 16 units are 16/12 of 124, about 165.33, where 1.33 hours would give 164.92.
  expect(labor).toBeCloseTo((Number(units ?? 0) / 12) * 124, 2)
})

test.each<[Contract['profile'], Partial<Costs>]>([
  ['austria', { net: 1266.4, tax: 253.28, currency: 'EUR' }],
  ['switzerland', { net: 1266.4, tax: 102.58, currency: 'CHF' }],
])('tax and currency of %s', (profile, expected) => {
  // The currency is a label and nothing is converted: the net stays 1266.40 in francs as in euros.
  // Only the tax differs, 20 percent or 253.28 against 8.1 percent or 102.58.
  expect(calculate(contractWith(newDoor, {}, { profile }))).toMatchObject(expected)
})

test.each([
  [{ amount: 300 }, 300, { net: 966.4, tax: 240.62, gross: 1207.02 }],
  [{ amount: 100, percent: 10 }, 150.7, { net: 1115.7, tax: 240.62, gross: 1356.32 }],
  [{ amount: 2000 }, 1507.02, { net: 0, tax: 0, gross: 0 }],
])('a deductible of %o lowers the claim, not the repair cost', (own, deductible, claim) => {
  // Where an amount and a percentage are given, the higher one counts: 10 percent of the gross is
  // 150.70 and beats 100. It comes off the net, while the tax stays at 240.62. More than the gross
  // of 1507.02 is never deducted, so the claim ends at 0 and not below.
  const costs = calculate(contractWith(newDoor, {}, { insurance: { deductible: own } }))
  expect(costs).toMatchObject({ gross: 1507.02, deductible, claim })
})

test.each<[Contract['profile'], string, number]>([
  ['standard', '0', 0],
  ['standard', '2', 300],
  ['poland', '0', 300],
])('%s: under cover %s an excess entered before lowers the claim by %d', (profile, coverType, deductible) => {
  // The 300 stays in the contract whatever the cover is, so the calculation has to decide whether
  // it counts. The same cover that ignores it under the standard profile keeps it under the Polish
  // one.
  const insurance = { coverType, deductible: { amount: 300 } }
  expect(calculate(contractWith(newDoor, {}, { profile, insurance }))).toMatchObject({ deductible })
})

test('a credit stays one, whatever the discount and the deductible are', () => {
  const credit: RepairPosition = { type: 2, repairCode: 'E', price: -100 }
  const contract = contractWith([credit], parts({ discount: amount(0) }), {
    insurance: { deductible: { amount: 300 } },
  })
  const totals = { net: -100, tax: -19, gross: -119 }
  // A negative sum must not be treated as something to take from. The discount of 0 leaves no
  // adjustment, no share for small parts appears, and the deductible of 300 is cut to 0, so the
  // claim equals the repair cost.
  expect(calculate(contract)).toMatchObject({ ...totals, adjustments: [], deductible: 0, claim: totals })
})

test('three works of 40 units of five minutes reach the discount from ten hours', () => {
  // Each work is a third of ten hours, which no binary fraction holds exactly. A step is reached
  // at or above its threshold, so a sum that fell a trace short of 10 would lose the discount.
  const works = Array.from({ length: 3 }, () => door('I', { manualWorkTime: 1, time: 40 / 12 }))
  const { adjustments } = calculate(contractWith(works, steps(1, 1, [[10, 5]]), { profile: 'wholeUnits' }))
  expect(adjustments).toMatchObject([{ kind: 'step', percent: -5 }])
})

test('times are added as they are, not rounded like money', () => {
  // Rounded to two places like money, 0.125 hours would become 0.13.
  expect(calculate(contractWith([door('I', { manualWorkTime: 1, time: 0.125 })])).hours).toBe(0.125)
})

test('two wheels of a side cost twice the price and the listed time, or the typed time of both', () => {
  // The price goes by the amount, twice 286 or 572, but a typed time is the total for both wheels:
  // half an hour at 118 is 59 and isn't doubled.
  const costsOf = (typed: object) => {
    const { parts, labor } = calculate(contractWith([door('E', { processNumber: 12010, amount: 2, ...typed })]))
    return [parts, labor]
  }
  expect([costsOf({}), costsOf({ manualWorkTime: 1, time: 0.5 })]).toEqual([
    [572, 70.8],
    [572, 59],
  ])
})

test('risk work and extensions are priced beside the total', () => {
  // Both lines carry amounts and are told apart by their block, yet none of it reaches the net,
  // not even the small parts that 612 would otherwise bring.
  const costs = calculate(contractWith([door('R', { withPart: true }), door('L', { isExtensionPos: true })]))
  expect(costs.net).toBe(0)
  expect(costs.possibleLines).toMatchObject([
    { block: 'risk', parts: 612, labor: 322.4 },
    { block: 'extension', paintLabor: 234.6 },
  ])
})

const repaired = door('I', { manualWorkTime: 1, time: 1 })
// The entry has three states. Unset, the part of 612 is included unless another position repairs
// it; false leaves it out, and true includes it even beside a repair. A replacement in the
// contract beats even that, since the part is paid there already.
test.each<[string, object, RepairPosition[], number]>([
  ['nobody has said so', {}, [], 612],
  ['it was taken out', { withPart: false }, [], 0],
  ['the part is repaired', {}, [repaired], 0],
  ['the part is repaired, but may need a new one', { withPart: true }, [repaired], 612],
  ['the part is replaced anyway', { withPart: true }, [door('E')], 0],
])('risk work includes the part unless it must not: %s', (_, entry, others, parts) => {
  const { possibleLines } = calculate(contractWith([...others, door('R', entry)]))
  expect(possibleLines[0]).toMatchObject({ block: 'risk', parts })
})

/**
 * Nothing is typed here, so price and time come from the catalogue, and a case can spread its own
 * entries over them.
 */
const replaced = (processNumber: number): RepairPosition => ({ type: 1, processNumber, repairCode: 'E' })

// The roof itself takes 16 hours and each rail 0.4, which makes 16.8. Taking one out with a
// position of type 4 leaves 16.4. Marking a rail by hand must not add it twice, and naming it as
// an extension must not remove it. A new rail takes 0.5 instead of 0.4, hence 16.9.
test.each<[string, RepairPosition[], number]>([
  ['both are refitted', [], 16.8],
  ['one is taken out of the result', [{ type: 4, processNumber: 8080, repairCode: 'A' }], 16.4],
  ['one is marked as well', [{ type: 1, processNumber: 8080, repairCode: 'A' }], 16.8],
  [
    'one is named as a possible extension',
    [{ type: 1, processNumber: 8080, repairCode: 'A', isExtensionPos: true }],
    16.8,
  ],
  ['one is replaced', [replaced(8081)], 16.9],
])('the rails of a new roof: %s', (_name, more, hours) => {
  expect(calculate(contractWith([replaced(8010), ...more])).hours).toBe(hours)
})

// The 389 and 1.6 hours of the cover already contain the grille, which costs 46.20 and 0.2 hours
// on its own. What the user types for it counts on top: 389 + 30 and 1.6 + 1. The door of the
// other side is a part apart, so its 1.2 hours of refitting join the 2.6, and a typed half hour
// counts even beside the replacement of the same door.
test.each<[string, RepairPosition[], number[]]>([
  ['a cover with its grille', [replaced(1010), replaced(1050)], [389, 1.6]],
  ['the grille of a cover that stays', [replaced(1050)], [46.2, 0.2]],
  [
    'a price and a time entered for the grille',
    [replaced(1010), { ...replaced(1050), price: 30, manualWorkTime: 1, time: 1 }],
    [419, 2.6],
  ],
  ['a mirror with the cap of the other side', [replaced(5190), replaced(5201)], [285.8, 0.7]],
  ['a door that was to be refitted, and is replaced after all', [door('A'), door('E')], [612, 2.6]],
  ['the door of the other side is refitted', [door('A', { processNumber: 5011 }), door('E')], [612, 3.8]],
  ['a time entered for refitting it', [door('A', { manualWorkTime: 1, time: 0.5 }), door('E')], [612, 3.1]],
])('what comes with a new part is not paid again: %s', (_, positions, expected) => {
  const { parts: price, hours } = calculate(contractWith(positions))
  expect([price, hours]).toEqual(expected)
})

test('additionally required work can be listed without its amounts', () => {
  // The two rails keep their lines, which makes three with the roof, but their 0.8 hours are
  // missing from the 16.
  const rates = general({ withoutValuesOfAdditionallyRequiredPositions: true })
  const { hours, lines } = calculate(contractWith([replaced(8010)], rates))
  expect([hours, lines.length]).toEqual([16, 3])
})

test('optional work is offered once, and counts when it is taken', () => {
  // Both parts ask for the calibration of the same camera, and still a single line of 1.2 hours is
  // offered. Their own work makes the 3 hours: 2.2 for 44910 and 0.8 for 9090.
  const positions = [replaced(44910), replaced(9090)]
  const offered = calculate(contractWith(positions))
  expect(offered.hours).toBe(3)
  expect(offered.possibleLines).toMatchObject([
    { block: 'optional', name: { en: 'Calibrate front camera' }, hours: 1.2 },
  ])

  // An offered line carries a position that can go into the contract as it is. Once it is there
  // the offer has to disappear, or the work could be taken twice.
  const work = offered.possibleLines[0]!.position
  expect(calculate(contractWith([...positions, work]))).toMatchObject({ hours: 4.2, possibleLines: [] })
  // Older contracts have the number of the catalogue's name also beside another one.
  for (const processNameTextNumber of [null, work.processNameTextNumber]) {
    // The renamed work must still be recognised as the one on offer, with or without the text
    // number; otherwise the calibration would be offered again beside it.
    const renamed = { ...work, processNameTextNumber, processName: 'Camera', isManualName: true }
    const result = calculate(contractWith([...positions, renamed]))
    expect(result).toMatchObject({ hours: 4.2, possibleLines: [] })
    // The accepted work comes last among the lines here, and the typed name wins even while the
    // text number still points to the catalogue's.
    expect(result.lines.at(-1)!.name.en).toBe('Camera')
  }
  // Who repairs the part after all doesn't pay for it, unless another part needs it.
  const hoursWith = (...kept: RepairPosition[]) => calculate(contractWith([...kept, work])).hours
  // Alone, the accepted work counts 0 hours, because no part is there that needs it. Either part
  // is enough to bring it back: 2.2 + 1.2 = 3.4 or 0.8 + 1.2 = 2.
  expect([hoursWith(), hoursWith(replaced(44910)), hoursWith(replaced(9090))]).toEqual([0, 3.4, 2])
  // Who adds it from the list of further work meanwhile pays for it once.
  const listed: RepairPosition = { type: 3, processNumber: 99053, repairCode: 'A' }
  // Work from the list stands on its own and counts 1.2 hours without a part, yet together with
  // the accepted position it is still one calibration.
  expect([hoursWith(listed), hoursWith(replaced(9090), listed)]).toEqual([1.2, 2])
  // Nor does the insurer where the part was damaged before.
  const claimWith = (...kept: RepairPosition[]) => calculate(contractWith([...kept, work])).claim.net
  const damaged = { ...replaced(44910), preDamage: true }
  // As long as the undamaged part 9090 needs the calibration too, the insurer pays for it in full.
  // With the damaged windscreen alone nothing is left to claim.
  expect([claimWith(damaged), claimWith(damaged, replaced(9090))]).toEqual([0, claimWith(replaced(9090))])
  const halfDamaged = { ...replaced(44910), preDamagePercentage: 50 }
  // The half share has to reach the calibration as well, or the claim would stay above half.
  expect(claimWith(halfDamaged)).toBeCloseTo(claimWith(replaced(44910)) / 2)
})

test('new parts of an axle need one measurement, which an outside firm of the list may do', () => {
  const [arm, tieRodEnd] = [12170, 12181].map((part) => replaced(part))
  const firm: RepairPosition = {
    type: 11,
    processName: 'Achsvermessung beim Reifenhändler',
    repairCode: 'A',
    workFlatRate: 95,
  }
  // Labour is reduced to whether there is some, so the check doesn't depend on the wage. The firm
  // is recognised by its typed name, as its entry has no catalogue number.
  const offered = (...positions: RepairPosition[]) =>
    calculate(contractWith(positions)).possibleLines.map(({ name, labor }) => [name.en, labor > 0])
  expect(offered(arm!, tieRodEnd!)).toEqual([['Measure and set axles', true]])
  expect(offered(arm!, tieRodEnd!, firm)).toEqual([])
})

// Typed wear replaces just what it names: five years without a mileage keep the 20,000 km of the
// vehicle, so 20 + 4 = 24. Wear by age and use stops at 50, and the typed additional 25 come on
// top, hence 75. In group 1 even the additional wear is ignored.
test.each<[string, RepairPosition, Factor, number]>([
  ['by the age and mileage of the vehicle', door('E'), {}, 16],
  ['by those that were typed', door('E', { wearGroup: '6', wearAge: 5, wearMileage: 50_000 }), {}, 30],
  ['at most half by use, and the additional wear', door('E', { wearAge: 30, wearAdditional: 25 }), {}, 75],
  ['not in group 1', door('E', { wearGroup: '1', wearAdditional: 25 }), {}, 0],
  ['not of the material for a repair', door('/', { price: 612 }), {}, 0],
  ['not of the wax that protects a repaired part', door('O', { price: 612 }), {}, 0],
  ['not of a refrigerant that is filled in', door('A', { type: 3, processNumber: 99041, price: 612 }), {}, 0],
  [
    'not of one that was taken along with the new condenser',
    { type: 2, repairCode: 'E', processNameTextNumber: 199_041, parentProcessNumber: 2090, price: 612 },
    {},
    0,
  ],
  ['not of a used part', door('E', { signUsedPart: true }), {}, 0],
  ['not of an adhesive set', door('E', { processNumber: 9130, price: 612 }), {}, 0],
  ['of a used part by what was typed for it', door('E', { signUsedPart: true, wearAge: 5 }), {}, 24],
  [
    'of a tyre by its tread and age',
    door('E', { processNumber: 12030, price: 612 }),
    { tyresTreadDepthCurrent: 4.8, tyresAge: 2 },
    55,
  ],
  ['of a tyre as of any part while nothing is known of it', door('E', { processNumber: 12030, price: 612 }), {}, 16],
  [
    'of a tyre by what was typed for it',
    door('E', { processNumber: 12030, price: 612, wearAge: 5 }),
    { tyresTreadDepthCurrent: 4.8 },
    24,
  ],
])('wear, %s, lowers the claim and not the repair cost', (_name, position, factor, percentage) => {
  // Opened one day after the third anniversary of its registration, the contract counts three full
  // years as 12 percent and 20,000 km as 4, which gives the usual 16.
  const known = {
    created: '2026-01-02T12:00:00Z',
    vehicleDetails: { firstRegistration: '2023-01-01', mileage: 20_000 },
    order: { hasWearCalculation: true },
  }
  const rates = {
    WearoutCalculationFactor: factor,
    ...parts({ discount: percent(50), smallSparePartPercentOfPart: 0 }),
  }
  const { claim, lines, net } = calculate(contractWith([position], rates, known))
  // The base is 306, since the discount of 50 percent comes off before the wear. 306 times 16 is
  // 4896, so 16 percent are 48.96.
  const wear = Math.round(306 * percentage) / 100
  // Where nothing has worn, the list of deductions is undefined and not empty.
  expect(lines[0]!.deductions).toEqual(
    percentage ? [{ kind: 'wear', of: 306, percent: percentage, amount: wear }] : undefined,
  )
  expect(net - claim.net).toBeCloseTo(wear)
})

// 60,000 km count as 12 percent, and no registration is given, so age adds nothing. A reading goes
// before the 90,000 that the owner declares. A mileage of 0 counts as not read, and then the
// declared 60,000 goes before the estimate of 5000. The 37,282 miles are converted to about 60,000
// km.
test.each<[string, VehicleDetails, number]>([
  ['read', { mileage: 60_000, mileageDeclared: 90_000 }, 12],
  ['that the odometer counts as miles', { miles: 37_282 }, 12],
  [
    'that its owner names, where nobody can read it',
    { mileage: 0, mileageDeclared: 60_000, mileageEstimated: 5000 },
    12,
  ],
  ['estimated', { mileageEstimated: 60_000 }, 12],
  ['unknown', {}, 0],
])('a part has worn by the kilometres %s', (_, vehicleDetails, percent) => {
  const contract = contractWith([door('E')], {}, { vehicleDetails, order: { hasWearCalculation: true } })
  expect(calculate(contract).lines[0]!.deductions?.[0]?.percent ?? 0).toBe(percent)
})

test.each([
  ['measured at its wheel', {}, {}, [['wear', 50]]],
  ['entered for the calculation', { tyresTreadDepthCurrent: 3.2 }, {}, [['wear', 75]]],
  ['measured, but once where new for old was typed for it', {}, { nfaPercentage: 40 }, [['newForOld', 40]]],
])('a tyre has worn to the tread that was %s', (_, WearoutCalculationFactor, typed, deducted) => {
  // Measured treads are kept by the part number of the tyre. A tread in the rates goes before the
  // measured one, 75 instead of 50 percent, and new for old typed for the tyre takes the place of
  // wear, so its ageing isn't deducted twice.
  const known = { treads: { 12030: 4.8 }, order: { hasWearCalculation: true } }
  const tyre = door('E', { processNumber: 12030, price: 112, ...typed })
  const { lines } = calculate(contractWith([tyre], { WearoutCalculationFactor }, known))
  expect(lines[0]!.deductions!.map(({ kind, percent }) => [kind, percent])).toEqual(deducted)
})

test('a part has worn until the day of the loss, however late it is calculated', () => {
  const known = {
    created: '2026-01-02T12:00:00Z',
    vehicleDetails: { firstRegistration: '2023-01-01' },
    order: { hasWearCalculation: true },
  }
  // Only full years count, at 4 percent each: by the opening on 2 January 2026 three have passed,
  // while on 30 December 2025 it is still two.
  const wearWith = (dateOfLoss?: string) =>
    calculate(contractWith([door('E')], {}, { ...known, insurance: { dateOfLoss } })).lines[0]!.deductions
  expect(wearWith()).toMatchObject([{ percent: 12 }])
  expect(wearWith('2025-12-30')).toMatchObject([{ percent: 8 }])
})

test.each<[string, Partial<RepairPosition>, number]>([
  ['previous damage in full', { preDamage: true, nfaPercentage: 10 }, 467.2],
  ['a share of it', { preDamagePercentage: 25 }, 116.8],
  ['an amount for it, once for the position', { preDamageFlatValue: 100 }, 100],
  ['an amount above the cost of the part alone, also from its paint', { preDamageFlatValue: 600 }, 600],
  ['new for old, of the part', { nfaPercentage: 10 }, 30.6],
])('a position deducts %s from the claim, after the discounts', (_name, deducted, expected) => {
  // Both discounts halve the amounts first: 306 for the part and 161.20 for its work, together
  // 467.20. A quarter of that is 116.80, and new for old takes 10 percent of the 306 alone.
  const rates = {
    ...parts({ discount: percent(50), smallSparePartPercentOfPart: 0 }),
    ...labour({ discount: percent(50) }),
  }
  const costs = calculate(contractWith([door('E', deducted), door('L')], rates))
  expect(costs.net).toBe(786.96)
  // Deductions show in the gap between net and claim. A flat amount of 600 exceeds the 467.20 of
  // the new part, so the remaining 132.80 come from the paint line of the same door. An amount of
  // 100 is taken once, although the door has two lines.
  expect(costs.net - costs.claim.net).toBeCloseTo(expected)
})

test.each([
  ['parts', { smallSparePartCalculationModel: 1 }],
  ['work', { smallSparePartCalculationModel: 2 }],
])(
  'with small parts as a share of the %s, a repair costs the insurer what it costs without what was damaged before',
  (_name, rates) => {
    const repair = [door('I', { processNumber: 5011, time: 3, manualWorkTime: 1 }), door('E', { processNumber: 3010 })]
    // One damaged part is ticked and the other has 100 percent entered; either way the whole
    // position has to go, with what follows from it.
    const damaged = [door('E', { preDamage: true }), door('E', { processNumber: 8010, preDamagePercentage: 100 })]
    const costs = parts({ ...rates, sparePartsDisposalCosts: 2, procurementCostProc: 3, newForOld: percent(5) })
    const all = { ...costs, ...paint({ newForOld: percent(10) }), ...general({ newForOld: percent(10) }) }
    // The paint of the door comes by itself, as does refitting the rails of the roof.
    const known = { paintedParts: [5010, 3010] }
    const claimFor = (positions: RepairPosition[]) => calculate(contractWith(positions, all, known)).claim.net
    // The damaged parts raise the small parts, disposal, procurement and new for old, which are
    // shares of the sums, and each of these has to come off again. Rounding happens in several
    // places, so a difference below 0.05 is accepted.
    expect(claimFor([...repair, ...damaged])).toBeCloseTo(claimFor(repair), 1)
  },
)

test.each([
  { procurementCostProc: 3, bodyInWhiteProcurementCostProc: 20 },
  { smallSparePartPercentOfPartBiw: 15 },
  { smallSparePartCalculationModel: 2, smallSparePartPercentOfWageBiw: 15 },
])(
  'previous damage takes off the claim what comes with a part, also where that is dearer for welded ones: %o',
  (own) => {
    const rates = parts(own)
    const [plain, welded] = [{}, { processNumber: 11080 }]
    // Both directions are needed. If one average share were taken off, a damaged welded part would
    // take too little with it and a damaged plain one too much.
    for (const [own, damaged] of [
      [plain, welded],
      [welded, plain],
    ]) {
      const { claim } = calculate(contractWith([door('E', own), door('E', { ...damaged, preDamage: true })], rates))
      expect(claim.net).toBeCloseTo(calculate(contractWith([door('E', own)], rates)).net, 1)
    }
  },
)

test('the way to the painter is off the claim as far as all that is painted was damaged before', () => {
  const rates = { CalculationFactor: { vehicleTransferCost: 80 } }
  const claimOf = (...shares: number[]): number => {
    const painted = shares.map((preDamagePercentage, index) =>
      door('L', { lnr: index + 1, processNumber: 5010 + index, preDamagePercentage }),
    )
    // The painting itself is in both claims and cancels out, so the difference is what the insurer
    // still pays of the 80.
    const [withTransfer, without] = [rates, {}].map((own) => calculate(contractWith(painted, own)).claim.net)
    return Math.round(withTransfer! - without!)
  }
  // The least damaged part decides, because the vehicle has to go to the painter for that one
  // anyway: with 100 and 25 percent, three quarters of 80 are due, which is 60. One undamaged part
  // keeps the full 80.
  expect([claimOf(0), claimOf(100), claimOf(50), claimOf(100, 25), claimOf(100, 0)]).toEqual([80, 0, 40, 60, 80])
})

test('previous damage of a painted part takes its share of a flat amount for the painting off the claim', () => {
  const flat = { wageMode: 1, wageFlatRate: 400, materialMode: 2, materialFlatRateAbsolute: 100 }
  const claimOf = (...positions: RepairPosition[]): number =>
    calculate(contractWith(positions, { EuroLacquerFactor: { ...flat, discountWage: percent(10) } })).claim.net
  const [one, other] = [door('L'), door('L', { processNumber: 5011 })]
  expect(claimOf(one)).toBe(460)
  expect(claimOf({ ...one, preDamage: true })).toBe(0)
  // The flat amounts come to 400 less 10 percent plus 100, which is 460. Two painted doors share
  // that at 230 each, and half damage of one takes 115, so 345 stay.
  expect(claimOf({ ...one, preDamagePercentage: 50 }, other)).toBe(345)
  // Nobody pays new for old for what was damaged before.
  const rates = { EuroLacquerFactor: { ...flat, newForOld: percent(10) } }
  // The damaged door takes its 230 of the 460. New for old is then 10 percent of the material that
  // is left, 50, and not of the full 100: 230 - 5 = 225.
  expect(calculate(contractWith([{ ...one, preDamage: true }, other], rates)).claim.net).toBe(225)
})

test.each<ProfileName>(['standard', 'italy'])(
  'previous damage takes a share of the flat amount for paint off the claim, too, where parts are painted for flat wages (%s)',
  (profile) => {
    const rates = { EuroLacquerFactor: { materialMode: 2, materialFlatRateAbsolute: 90 } }
    const [one, other] = [5010, 5011].map((processNumber) =>
      door('L', { processNumber, manualWorkTime: 2, workFlatRate: 150 }),
    )
    const claimOf = (...positions: RepairPosition[]): number =>
      calculate(contractWith(positions, rates, { profile })).claim.net
    // Each door has its own flat wage of 150, while the 90 for material is charged once for both.
    // So the damaged one takes 150 and 45 with it, and 195 of the 390 remain.
    expect([claimOf({ ...one!, preDamage: true }), claimOf({ ...one!, preDamage: true }, other!)]).toEqual([0, 195])

    // The wage of the one is as high as the flat amount for painting the other.
    Object.assign(rates.EuroLacquerFactor, { wageMode: 1, wageFlatRate: 150 })
    // Now the second door is paid by the flat wage of the rates, as high as the 150 typed for the
    // first, and the one wage must not pass for the other. The rates were changed in place, so
    // this has to stay below the comparison that needs them unchanged.
    expect(claimOf({ ...one!, preDamage: true }, door('L', { processNumber: 5011 }))).toBe(195)
  },
)

test('previous damage of a part that was typed takes nothing off other typed work', () => {
  // Typed lines share the number 0, so the number can't tell which of them belong together. If it
  // were used for that, the damage of the roof box would also remove the 50 for cleaning.
  const byHand = { type: 2, processNumber: 0 } as const
  const roofBox = { ...byHand, processName: 'Roof box', repairCode: 'E', price: 300 } as const
  const cleaning = { ...byHand, processName: 'Clean the seats', repairCode: 'N', price: 50 } as const
  expect(calculate(contractWith([{ ...roofBox, preDamage: true }, cleaning])).claim.net).toBe(50)
})

test.each([1010, 5010])(
  "the maker's paint method has one share for preparation, which holds for part %i",
  (processNumber) => {
    // The extra fields go to the position, so the same painting can be calculated with and without
    // previous damage under the same rates.
    const costsWith = (ManufacturerLacquerFactor: Factor, more: Partial<RepairPosition> = {}) =>
      calculate(
        contractWith([door('L', { processNumber, ...more })], {
          CalculationFactor: { selectedLacquerMethod: 2 },
          ManufacturerLacquerFactor,
        }),
      )
    const prepared = costsWith({ preparationTimePercent: 10 })
    expect(prepared.paintLabor).toBeCloseTo(costsWith({}).paintLabor * 1.1, 1)
    // A claim of exactly 0 shows that the added preparation leaves together with the damaged
    // painting, and that no more than its cost is taken off.
    expect(costsWith({ preparationTimePercent: 10 }, { preDamage: true }).claim.net).toBe(0)
  },
)

test('previous damage takes off an Italian claim no preparation of the painting, since the result has none', () => {
  const claimWith = (EuroLacquerFactor: Factor): number =>
    calculate(contractWith([door('L', { preDamage: true }), door('E')], { EuroLacquerFactor }, { profile: 'italy' }))
      .claim.net
  // The share of 15 percent may change nothing. Deducting preparation that was never charged would
  // push the claim below the one without a share, at the expense of the new door.
  expect(claimWith({ preparationTimePercent: 15 })).toBe(claimWith({}))
})

test.each([{}, { materialMode: 1, materialFlatRatePercent: 30 }])(
  'previous damage takes the preparation that goes by its painting off the claim, with %o',
  (material) => {
    // The three shares differ, so preparation that was deducted at the wrong one would shift the
    // claim.
    const shares = { preparationTimePercent: 15, preparationTimePlasticPercent: 25, otherPreparationTimePercent: 5 }
    const claimOf = (...positions: RepairPosition[]): number =>
      calculate(contractWith(positions, { EuroLacquerFactor: { ...material, ...shares } })).claim.net
    const bumper = door('L', { processNumber: 1010 })
    // Each of the two parts takes its turn as the damaged one, since their painting may go by
    // different shares. What remains has to equal the claim for the other part alone.
    expect(claimOf(door('L', { preDamage: true }), bumper)).toBeCloseTo(claimOf(bumper), 1)
    expect(claimOf(door('L'), { ...bumper, preDamagePercentage: 100 })).toBeCloseTo(claimOf(door('L')), 1)
  },
)

test.each<[string, Partial<RepairPosition>]>([
  ['in percent', { preDamagePercentage: 50 }],
  ['as an amount', { preDamageFlatValue: 473.32 }],
])('wear and new for old are those of the part that previous damage %s has left', (_name, entered) => {
  const known = { order: { hasWearCalculation: true } }
  // The 473.32 are half of the position, so both ways of entering the damage must give the same
  // deductions. The typed mileage of 0 leaves five years at 4 percent, which is 20 percent of
  // wear.
  const half = door('E', { ...entered, wearAge: 5, wearMileage: 0, nfaPercentage: 10 })
  const { lines, deductions } = calculate(contractWith([half], general({ newForOld: percent(10) }), known))
  // The 946.64 are 612 for the part, 322.40 for the work and 12.24 for small parts. Wear names the
  // whole 612 as its base but takes 20 percent of the half that is left, 61.20; new for old names
  // the 306 and takes 30.60.
  expect(lines[0]!.deductions!.map(({ kind, of, amount }) => [kind, of, amount])).toEqual([
    ['preDamage', 946.64, 473.32],
    ['wear', 612, 61.2],
    ['newForOld', 306, 30.6],
  ])
  // The rates take 10 percent of what previous damage and the part's own new for old have left:
  // 473.32 - 30.60 = 442.72, so 44.27. The wear isn't subtracted first.
  expect(deductions).toContainEqual(expect.objectContaining({ byRates: [expect.objectContaining({ amount: 44.27 })] }))
})

test('previous damage that was entered for the whole repair is left out of new for old, too', () => {
  // The factor that a case passes is merged with the entered damage, not replaced by it, or the
  // new for old of the first case would be lost.
  const taken = (rates: CostRates) =>
    calculate(
      contractWith(newDoor, { ...rates, CalculationFactor: { ...rates.CalculationFactor, preDamageTotal: 266.4 } }),
    ).deductions!.find(({ kind }) => kind === 'newForOld')!.net
  // The repair costs 1266.40, of which the part is 612.
  expect(taken(general({ newForOld: percent(10) }))).toBe(100)
  // For the parts alone, the 266.40 count as spread over the whole repair: 1000 of 1266.40 are
  // left, so about 48.33 of the 61.20 are taken.
  expect(taken(parts({ newForOld: percent(10) }))).toBeCloseTo((61.2 * 1000) / 1266.4, 2)
})

test.each<[string, number, Partial<RepairPosition>?]>([
  ['Abschleppkosten', 126.64],
  ['Abschleppkosten', 126.64, { repairCode: 'A', manualWorkTime: 2, workFlatRate: 200 }],
  ['Leihwagen, 4 Tage', 126.64],
  ['Car hire, 4 days', 126.64],
  ['Véhicule de remplacement', 126.64],
  ['Прокат автомобиля', 126.64],
  ['Vervangende auto', 126.64],
  ['Ersatz-Wagenheber', 146.64],
  ['Standgeld', 126.64],
  ['Vehicle recovery', 126.64],
  ['A/C: refrigerant recovery', 146.64],
  ['Achsvermessung', 146.64],
  ['Achsvermessung lt. SV-Gutachten', 146.64],
  ['Achsvermessung siehe Gutachten', 146.64],
  ['Reparaturkosten Gutachten Müller', 146.64],
  ['Gutachten', 126.64],
  ['Reparaturbestätigung durch Sachverständigen', 126.64],
  ['Repair cost assessment', 126.64],
  ['Bonnet as per assessment', 146.64],
])('new for old on the whole repair is taken off what makes the vehicle newer: %s', (processName, deducted, more) => {
  // The extra 200 raise the deduction by 20 if they make the vehicle newer. The typed name decides
  // that, so cases come in near pairs: recovery of a vehicle against recovery of refrigerant, or
  // an assessor's report against work that refers to one.
  const typed: RepairPosition = { type: 2, processNumber: 0, repairCode: 'N', processName, price: 200, ...more }
  const { deductions } = calculate(contractWith([...newDoor, typed], general({ newForOld: percent(10) })))
  expect(deductions).toMatchObject([{ kind: 'newForOld', net: deducted }])
})

test.each<[string, Partial<RepairPosition>, number]>([
  ['to the same share', {}, 1266.4 / 2],
  ['to the share that was entered for it', { preDamagePercentage: 100 }, 473.32 + 319.76],
])('paint that came with a new part was needed before %s', (_name, entered, deducted) => {
  const parent = { parentProcessNumber: 5010, parentRepairCode: 'E' }
  // The parent fields tie the paint to the new door. A false tick doesn't stop the 50 percent of
  // the door from passing on, so 633.20 are deducted. A share entered for the paint goes first:
  // half of the door's 946.64 and the full 319.76.
  const positions = [door('E', { preDamagePercentage: 50 }), door('L', { ...parent, preDamage: false, ...entered })]
  const { net, claim } = calculate(contractWith(positions))
  expect(net - claim.net).toBeCloseTo(deducted, 2)
})

test.each<[string, CostRates]>([
  ['all parts', parts({ newForOld: percent(10) })],
  ['the whole repair', general({ newForOld: percent(10) })],
])('new for old on %s leaves out what the own share of a worn tyre has taken off', (_name, rates) => {
  const deductedWith = (nfaPercentage: number): number => {
    const tyre = door('E', { processNumber: 12_030, price: 100, nfaPercentage })
    const { net, claim } = calculate(contractWith([tyre, ...newDoor], rates))
    return cents(net - claim.net)
  }
  // Without a share of its own the tyre of 100 loses 10 by the rates. With 40 percent it loses 40
  // and then a tenth of the remaining 60, together 46 and so 36 more. With 100 percent nothing is
  // left for the rates, which makes 90 more. The door adds the same to each run and drops out.
  expect([40, 100].map((share) => cents(deductedWith(share) - deductedWith(0)))).toEqual([36, 90])
})

test.each<[string, CostRates, RepairPosition[]]>([
  ['parts', parts({ newForOld: percent(30) }), [door('E', { nfaPercentage: 30 }), door('L')]],
  ['painting', paint({ newForOld: percent(30) }), [door('E'), door('L', { nfaPercentage: 30 })]],
])(
  'new for old of the %s is the same by the rates as by each position, also with a discount on the total',
  (_name, rates, each) => {
    const discount = general({ discount: percent(10) })
    const byRates = calculate(contractWith(newDoor, { ...discount, ...rates }))
    // A discount on the total has to lower both kinds of deduction alike. If one were reckoned
    // before it and the other after, the two claims would drift apart by a tenth of the deduction.
    expect(byRates.claim).toEqual(calculate(contractWith(each, discount)).claim)
  },
)

const typed = { processName: 'Rear door left, Bonnet', isManualName: true }
/**
 * The mark for a typed name is empty here, so it has to be enough that the line belongs to no
 * part.
 */
const typedLine: RepairPosition = { ...typed, type: 2, repairCode: 'E', isManualName: null }
const typedHail = door('I', { ...typed, type: 7, method: 16, dentsSize: 20, dentsCount: 30, isSetupTime: true })

test.each<[string, RepairPosition, string]>([
  ['of a part', door('E', typed), 'Rear door left, Bonnet'],
  ['of a line without part', typedLine, 'Rear door left, Bonnet'],
  ['beside a remark of ours', typedHail, 'Rear door left, Bonnet (HUK + подготовка)'],
])('a name that the user typed is not translated: %s', (_name, position, expected) => {
  const { lines } = calculate(contractWith([position]))
  // Beside the typed name, which stays English, the remark for the dents is expected in Russian,
  // so one name can hold text in two languages.
  expect(textIn('ru', lines[0]!.name)).toBe(expected)
})

test.each<[string, RepairPosition, string]>([
  ['work by the piece', { type: 13, processNumber: 99104, processName: 'Kennzeichenhalter' }, 'Number plate holder'],
  ['a service', { type: 6, location: 1, processNumber: 99201, processName: 'Ölservice' }, 'Oil service'],
  ['the oil of a service', { type: 6, location: 2, processNumber: 99031, processName: 'Motoröl' }, 'Engine oil'],
  [
    'work of a service',
    { type: 6, location: 3, processNumber: 12090, processName: 'Bremsbeläge unter 3 mm erneuern' },
    'Replace the brake pads if under 3 mm',
  ],
  ['the chosen oil of a service', { type: 6, location: 2, processName: 'Motoröl 5W-30' }, 'Engine oil 5W-30'],
  [
    'the oil chosen for a change of oil',
    { type: 3, processNumber: 99031, processName: 'Motoröl 5W-30' },
    'Engine oil 5W-30',
  ],
  ['refurbishing', { type: 14, processName: 'Politur komplett', repairCode: 'N' }, 'Politur komplett'],
  ['refurbishing from the list', { type: 14, processName: 'Ozonbehandlung' }, 'Treat odour with ozone'],
  [
    'an outside firm’s work on a part, which keeps its name',
    {
      type: 11,
      processNumber: 3010,
      repairCode: 'I',
      processName: 'Motorhaube: Dellen vom Fachbetrieb',
      isManualName: true,
    },
    'Bonnet: dents by a specialist',
  ],
])('everybody reads what comes from a list in his own language: %s', (_name, position, expected) => {
  const { lines } = calculate(contractWith([position]))
  // What follows a name from the list is kept, such as the grade 5W-30 behind the oil. Of the two
  // cases of refurbishing, the one with the code N stays as it was typed in German, and the other
  // is shown by the name in the list.
  expect(textIn('en', lines[0]!.name)).toBe(expected)
})

test('neither is one that the user typed into the Italian table', () => {
  const { lines } = calculate(contractWith([door('E')]))
  // The row finds its line through part number 5010, and the typed description goes before the
  // name of the door. It is read in Russian, because in English a translated bonnet would look the
  // same as an untouched one.
  const [row] = italianRowsOf(lines, [{ processNumber: 5010, description: 'Bonnet' }])
  expect(textIn('ru', row!.name)).toBe('Bonnet')
})
