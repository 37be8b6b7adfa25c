/*
 * Checks the Italian calculation from the single row of a part to the totals of the case. A
 * contract is built with the Italian profile and then read in up to three ways: calculate gives
 * the sums, previewOf the written rows and blocks, and standardCostsOf the standard result beside
 * them. Several tests hold one of these against another, since they must not disagree about the
 * same repair. Entries reach the calculation by two routes, on the position itself or as a record
 * in italiaOverwrites that was typed in the result. Expected amounts mostly follow from one door
 * at 612 and a few hourly wages.
 */
import { expect, test } from 'vitest'
import type { ResultBlock, ResultRow, ResultTree } from '../../../www/zod/calcResult/model/records.ts'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { rowIds, summarise } from '../../../www/zod/zaziduvarureriv/presenter/italiaSummary/summaryFormula.ts'
import type { CostRates } from '../../costRates/rates.ts'
import { hourly, percent } from '../../costRates/standardRates.ts'
import type { Contract } from '../../contracts/contract.ts'
import { initialData } from '../../offlineService/contractData.ts'
import { alternativesOf } from '../../sampleCar/alternatives.ts'
import { italianFacts } from '../../sampleCar/italianTimes.ts'
import { carParts, carWork } from '../../sampleCar/sampleCar.ts'
import { positionsOfEveryKind } from '../../samples/repairs.ts'
import { calculate, italianCalculationOf, standardCostsOf, type Costs } from '../calculate.ts'
import { caseAmountsOf } from '../caseAmounts.ts'
import { invalidProcessesOf } from '../invalidProcesses.ts'
import { previewOf } from '../preview.ts'
import { resultsOf } from '../resultTypes.ts'
import { contractWith, door, newDoor } from '../testing/testContract.ts'

/**
 * Further fields of the contract are spread last, so a test can add overwrites or chosen
 * alternatives, or even replace the profile.
 */
const italian = (positions: RepairPosition[], rates: CostRates = {}, known: Partial<Contract> = {}): Contract =>
  contractWith(positions, rates, { profile: 'italy', ...known })

/**
 * The tree is null for a contract without positions, so this helper needs at least one.
 */
const treeOf = (contract: Contract) => previewOf(contract).italyCommon!
const rowsOf = (contract: Contract): ResultRow[] => (treeOf(contract).ItaliaPositions as ResultBlock).listData!
/**
 * Mode 0 is a sum of money, in contrast to percent: a discount of amount(20) takes off 20 and not
 * a fifth.
 */
const amount = (value: number) => ({ value, mode: 0 })

test('a new door, from its row to the total that the case gets', () => {
  const removal = door('A', { italiaTime: 0.7, italiaWorkLevel: '2avg' })
  const contract = italian([door('E', { italiaTime: 2.6 }), removal, door('L')])
  // Three positions share one row, as they concern the same part. Each fills its own column of
  // time.
  expect(rowsOf(contract)).toMatchObject([
    { partNoItalia: '25010', timeSR: '0,70', levelSR: '2avg', timeLA: '2,60', timeVE: '1,70', partPrice: '612,00' },
  ])
  const { Totals, Lacquer } = treeOf(contract).ItaliaSummary as Record<string, ResultBlock>
  // The 15 percent come off 1.70 hours and give 0.26. The 10 percent are then reckoned on 1.96,
  // not on 1.70, and give 0.20.
  expect(Lacquer!.listData!.map(({ hours }) => hours)).toEqual(['1,70', '0,26', '0,20', '2,16'])
  // 3.3 hours at 124 and 2.16 at 138; 1.7 hours of paint at 22.40; 2 % for small parts.
  expect(Totals!.listData!.map(({ net }) => net)).toEqual([
    '612,00',
    '707,28',
    '38,08',
    '12,24',
    '1.369,60',
    '1.369,60',
  ])
  // Tax of 22 percent makes 1670.91 of 1369.60. Labour is 409.20 here and painting 298.08, which
  // the summary shows together as 707.28.
  expect(calculate(contract)).toMatchObject({
    net: 1369.6,
    gross: 1670.91,
    labor: 409.2,
    paintHours: 2.16,
    paintLabor: 298.08,
  })
  expect(previewOf(contract)).toMatchObject({ defaultCalculationResult: 'italyCommon', stickyTotalGross: 1670.91 })
  // The standard result pays 2.6 hours for the replacement, with the removal contained in it, so
  // labour is 322.40 and not 409.20.
  expect(standardCostsOf(contract).labor).toBe(322.4)
})

test("a new part costs the same by the insurers' times as by the maker's, and is taken off once", () => {
  // The Italian net total stands first and the standard one second, so one comparison covers both
  // results.
  const amountsOf = (positions: RepairPosition[]) => {
    const contract = italian(positions)
    return [calculate(contract).net, standardCostsOf(contract).net]
  }
  // Left out are parts without Italian times for a replacement, and those listed for another model
  // series, which would have no price or time to compare.
  const panels = [...carParts.values()].flatMap((part) => {
    const { timesItaliaReplace } = italianFacts(part, 'en')
    return timesItaliaReplace && !part.otherSeries ? [{ processNumber: part.dvn, timesItaliaReplace }] : []
  })
  // Without this the loop below could run over an empty list and the test would pass without
  // checking anything.
  expect(panels.length).toBeGreaterThan(20)
  for (const { processNumber, timesItaliaReplace } of panels) {
    const work = (code: string, italiaTime?: number) => door(code, { processNumber, ...(italiaTime && { italiaTime }) })
    // The insurers' times come as a list in the order replacement, removal, painting, and the
    // index of the code picks the right one.
    const chosen = ['E', 'A', 'L'].map((code, index) => work(code, timesItaliaReplace[index]))
    const byMaker = amountsOf([work('E'), work('L')])
    // The removal is part of the maker's time for the replacement. Entering it as well must
    // therefore leave both totals as they were.
    expect([amountsOf(chosen), amountsOf([work('E'), work('A'), work('L')])]).toEqual([byMaker, byMaker])
    // It was to be repaired at first, or the time typed for its replacement was emptied.
    expect(amountsOf([work('E'), ...chosen.slice(1)])).toEqual(byMaker)
  }
  // The removal has no Italian time, so it takes the listed 1.2 hours. With the 1.4 for the
  // replacement that is again 2.6.
  const [replacement] = rowsOf(italian([door('E', { italiaTime: 1.4 }), door('A')]))
  expect(replacement).toMatchObject({ timeSR: '1,20', timeLA: '1,40' })
  // Less time than the removal alone, which is paid apart, leaves nothing to pay for the part itself.
  const lessTime = door('E', { manualWorkTime: 4, time: 2 })
  expect(rowsOf(italian([lessTime, door('A', { italiaTime: 1.2 })]))).toMatchObject([{ timeSR: '1,20' }])
  const headlamp = { processNumber: 2010 }
  const typed = italian([door('A', { ...headlamp, manualWorkTime: 1, time: 0.5 }), door('E', headlamp)])
  // The half hour typed for the removal fills its own column. The 0.90 stand under the mechanic
  // and not under bodywork.
  expect(rowsOf(typed)).toMatchObject([{ timeSR: '0,50', timeME: '0,90' }])
})

test('a headlamp, which a mechanic fits, stands in one line with its price and work', () => {
  // One line carries price and work together: 0.9 hours at 118 are 106.20.
  const { lines } = calculate(italian([door('E', { processNumber: 2010 })]))
  expect(lines).toMatchObject([{ parts: 742, hours: 0.9, labor: 106.2 }])
})

test('the standard calculation beside it names itself at its total, and the bench in its protocol', () => {
  const bench = { type: 10 as const, repairCode: 'N', partNumber: '99999', processName: 'universal', price: 140 }
  const { common, protocol } = previewOf(italian([door('E'), bench]))
  const { Totals } = common!.Summary as Record<string, ResultBlock>
  expect(Totals!.lblSubBlockTitle).toBe('Standard calculation in EUR')
  const { Changed } = (protocol as ResultTree).Protocol as Record<string, ResultBlock>
  // The bench appears as changed because its price was typed. The door was left as listed, so it
  // is not in the list.
  expect(Changed!.listData).toMatchObject([{ description: 'Straightening bench', value: 'Price' }])
})

test.each([
  [{ discount: 10 }, [550.8, 61.2]],
  [{ discount: 7, partPrice: 44.5 }, [41.39, 3.11]],
  [{ discount: 7, processNumber: null, partNoItalia: '99999' }, [612, 3.11]],
])('a discount typed in the result is among those of the case, to the cent: %o', (values, amounts) => {
  // The bench has no process number to be found by. Its case empties that field through the spread
  // and names the part number instead.
  const typed = { processNumber: 5010, discountType: 'S', internalState: 0 as const, ...values }
  const bench = { type: 10 as const, repairCode: 'N', partNumber: '99999', price: 44.5 }
  const costs = calculate(italian([door('E'), bench], {}, { italiaOverwrites: [typed] }))
  // Price and discount must add up to the cent: 7 percent of 44.50 is 3.115, and 41.39 with 3.11
  // makes 44.50 again. In the third case the parts stay at 612, since the bench is not counted
  // among them.
  expect([costs.parts, caseAmountsOf(costs).result_discount_net]).toEqual(amounts)
})

test('the discount of a painted part lowers the painting by its share', () => {
  const paintOf = (discountPercentage?: number): number =>
    calculate(italian([door('L', { discountPercentage }), door('L', { processNumber: 3010 })])).paint
  // The second part has no discount, so even at 100 percent some painting is left to pay.
  const [whole, half, none] = [paintOf(), paintOf(50), paintOf(100)]
  // A clear gap is asked for first. Three equal amounts would pass the next comparison without any
  // discount at work.
  expect(whole - half).toBeGreaterThan(100)
  expect(half - none).toBeCloseTo(whole - half, 0)
})

test.each([
  ['by the hour', {}, 298.08],
  ['at a lump sum', { wageMode: 1, wageFlatRate: 250 }, 250],
])('an amount off the painting is taken from what the discount of its part leaves: %s', (_, rates, whole) => {
  const EuroLacquerFactor = { ...rates, isDiscountCombined: true, discountWageInclMaterial: amount(20) }
  const paid = [0, 50, 100].map(
    (discountPercentage) => calculate(italian([door('L', { discountPercentage })], { EuroLacquerFactor })).paintLabor,
  )
  // The share of the part comes first and the 20 after it: half of 298.08 is 149.04, which leaves
  // 129.04. Where nothing is left, the 20 must not push the amount below zero.
  expect(paid).toEqual([whole - 20, whole / 2 - 20, 0])
})

test('a part of another model series lacks nothing once its price and times are typed in the result', () => {
  const typed = { processNumber: 5230, internalState: 0 as const, partPrice: 100, timeLA: 1.5, timeVE: 2 }
  const positions = ['E', 'L'].map((repairCode) => door(repairCode, { processNumber: 5230 }))
  // One value is changed at a time. A price of 0 is an entry and lacks nothing, while null means
  // that nothing was typed.
  const changes = [{}, { partPrice: 0 }, { timeLA: null }, { partPrice: null }, { timeVE: null }]
  const missing = changes.map((change) => {
    const contract = italian(positions, {}, { italiaOverwrites: [{ ...typed, ...change }] })
    return invalidProcessesOf(calculate(contract), contract)
  })
  // The codes name the position that lacks something: an emptied price or bodywork time falls to
  // the replacement, an emptied time for painting to the painting.
  expect(missing).toEqual([[], [], ['5230E'], ['5230E'], ['5230L']])
})

test("a part of another model series lacks no time that was chosen from the insurers'", () => {
  const chosen = { processNumber: 5230, italiaTime: 1.5, italiaWorkLevel: 'S' }
  // The replacement has a typed price, so that its price cannot be what is lacking. Just the
  // painting loses its time in the second case.
  const missing = [{}, { italiaTime: null }].map((change) => {
    const contract = italian([door('E', { ...chosen, price: 100 }), door('L', { ...chosen, ...change })])
    return invalidProcessesOf(calculate(contract), contract)
  })
  expect(missing).toEqual([[], ['5230L']])
})

const [ten, twenty] = [percent(10), percent(20)]
/**
 * Selects the third method for painting and gives it its rates, at 100 an hour. What a case passes
 * is spread last and wins over these defaults.
 */
const byMethod3 = (CzLacquerFactor: CostRates[string]): CostRates => ({
  CalculationFactor: { selectedLacquerMethod: 3 },
  CzLacquerFactor: { calculationType: 0, wage: hourly(100), type: '2', ...CzLacquerFactor },
})

// 1.7 hours; 15 % for several layers and 10 % on top make 2.16.
test.each<[string, CostRates, number]>([
  ['solid paint has one layer', { EuroLacquerFactor: { type: '1', wage: hourly(100) } }, 187],
  ['a discount whose box is off', byMethod3({ discountWage: ten, isDiscountSparePart: false }), 216],
  ['a discount whose box is on', byMethod3({ discountWage: ten, isDiscountSparePart: true }), 194.4],
  [
    'a wage with material has its own discount',
    {
      EuroLacquerFactor: {
        calculationType: 1,
        wageInclMaterial: hourly(100),
        discountWage: ten,
        discountWageInclMaterial: twenty,
      },
    },
    172.8,
  ],
])('the wage for painting: %s', (_, rates, paintLabor) => {
  // At 100 an hour the amounts show the hours directly: 2.16 hours are 216, less 10 percent
  // 194.40, less 20 percent 172.80. One layer leaves out the 15 percent, so 1.87 hours make 187.
  expect(calculate(italian([door('E'), door('L')], rates)).paintLabor).toBe(paintLabor)
})

/**
 * A pair in the map is the sum from which the step counts, and its percentage. The two numbers
 * before it choose which sum is looked at and which one is changed.
 */
const steps = (input: number, result: number, ...discountMap: number[][]): CostRates => ({
  DiscountRuleFactor: { discountInputFieldName: input, discontResultFieldName: result, discountMap },
})

test.each<[string, CostRates, Partial<Costs>]>([
  ['no labour', { CalculationFactor: { calculationWithoutWork: true } }, { labor: 0, paintLabor: 298.08, net: 960.4 }],
  [
    'a lump sum for labour, and the discount on all work',
    { LabourCostFactor: { labourLumpSum: 250, discount: ten } },
    { labor: 225, paintLabor: 268.27 },
  ],
  [
    'a step on parts, after their discount',
    { ...steps(3, 2, [600, 50]), SparePartFactor: { discount: ten } },
    { parts: 275.4 },
  ],
  ['a rising step on parts', steps(3, 4, [600, 50]), { parts: 918 }],
  ['a step on labour', steps(3, 3, [600, 50]), { labor: 161.2, paintLabor: 298.08 }],
  ['a step on the whole', steps(1, 1, [2, 10]), { totalDiscount: -128.28 }],
  [
    'lump sums for painting and for paint',
    { EuroLacquerFactor: { wageMode: 1, wageFlatRate: 250, materialMode: 2, materialFlatRateAbsolute: 40 } },
    { paintLabor: 250, paintMaterial: 40, net: 1236.64 },
  ],
  [
    'one lump sum for painting with its paint, less the discount',
    {
      EuroLacquerFactor: {
        calculationType: 1,
        wageInclMaterialMode: 1,
        wageInclMaterialFlatRate: 300,
        discountWageInclMaterial: ten,
      },
    },
    { paintLabor: 270, paintMaterial: 0 },
  ],
  [
    'one discount on painting and paint',
    byMethod3({ isDiscountCombined: true, discountWageInclMaterial: ten }),
    { paintLabor: 194.4, paintMaterial: 34.27 },
  ],
])('the Italian result has %s', (_, rates, expected) => {
  // Without discounts the parts are 612, labour 322.40, painting 298.08, paint 38.08 and small
  // parts 12.24, together 1282.80. A tenth of that is the 128.28 of the step on the whole. The
  // step on parts halves 550.80, what their own discount leaves, while the rising step makes 918
  // of 612.
  expect(calculate(italian([door('E'), door('L')], rates))).toMatchObject(expected)
})

test('where results are offered by name, the Italian one does not pass for the standard one', () => {
  const names = [italian(newDoor), contractWith(newDoor)].map((contract) => resultsOf(contract)[0]!.name.en)
  expect(names).toEqual(['Italian', 'Standard'])
})

test('the sums of the case add up to the summary, with every discount and every kind of position', () => {
  // The uneven percentages and wages leave fractions of a cent at many places, so sums that were
  // rounded in a different order would drift apart here.
  const contract = italian([...positionsOfEveryKind(), door('I', { italiaTime: 0.33, workType: 1 })], {
    CalculationFactor: { discount: amount(33.33) },
    SparePartFactor: { discount: percent(7.77), increaseDecrease: 3 },
    LabourCostFactor: { discount: percent(3.33), bodyWage1: hourly(47.77), mechanicWage1: hourly(51.13) },
    EuroLacquerFactor: { discountWage: amount(11.11), discountMaterial: percent(9) },
    VevavCalculationFactor: { discountTotalAmountBody: percent(1.11), discountTotalAmountConsumbles: amount(2) },
  })
  // The figures of the summary are one side, and the sums that the case stores are the other. Both
  // start from the same contract.
  const { netCorrected, gross } = italianCalculationOf(contract).figures.total
  expect(calculate(contract)).toMatchObject({ net: netCorrected, gross })
})

test('the total that shows while a discount on labour is typed is the one that is saved, also with small parts by the wage', () => {
  const byWage = { SparePartFactor: { smallSparePartCalculationModel: 2, smallSparePartPercentOfWage: 3 } }
  const { input } = italianCalculationOf(italian(newDoor, byWage))
  // Just the discount in the row for labour is replaced, as when a user types it. The rest of the
  // input still comes from the contract without a discount.
  const typed = input.totals.map((row) =>
    row.identifier === rowIds.work ? { ...row, discount: { disc: 10, type: '%' as const } } : row,
  )
  const saved = calculate(italian(newDoor, { ...byWage, LabourCostFactor: { discount: percent(10) } }))
  // Small parts go by the wage here, so the discount must lower them, too. Otherwise the shown
  // total would be higher than the saved one.
  expect(summarise({ ...input, totals: typed }).total.gross).toBe(saved.gross)
})

test('a discount on the labour of welded parts, which an Italian calculation does not know, lowers no small parts by the wage', () => {
  const work = [...newDoor, door('E', { processNumber: 11080 })]
  const netWith = (discountBiw: object): number => {
    const SparePartFactor = { smallSparePartCalculationModel: 2, smallSparePartPercentOfWage: 3 }
    return calculate(italian(work, { SparePartFactor, LabourCostFactor: { discountBiw } })).net
  }
  // The second total has the same setting without a value, so any difference could come from the
  // discount alone.
  expect(netWith(percent(50))).toBe(netWith(percent(null)))
})

test.each([
  ['one of both trades stands there once', 10, { percent: -10, amount: -64.48 }],
  ['one of the bodywork alone names no share of all', null, { amount: -32.24 }],
])('discounts on labour: %s', (_, ofMechanic, expected) => {
  // The wage is the same for both trades, and each has 2.6 hours, or 322.40. Ten percent of one is
  // 32.24, and of both 64.48. With null for the mechanic just one half is lowered, and 10 percent
  // would be wrong as a share of all labour.
  const rates = { discountTotalAmountBody: percent(10), discountTotalAmountMechanic: percent(ofMechanic) }
  const { adjustments } = calculate(
    italian([door('E'), door('I', { processNumber: 5011, manualWorkTime: 1, time: 2.6, workType: 1 })], {
      LabourCostFactor: { mechanicWage1: hourly(124) },
      VevavCalculationFactor: rates,
    }),
  )
  expect(adjustments.filter((own) => own.sum === 'labor')).toEqual([{ kind: 'discount', sum: 'labor', ...expected }])
})

test.each<[string, Partial<RepairPosition>, Record<string, unknown>, Record<string, unknown>]>([
  ['a discount', { discountPercentage: 10 }, {}, { discountType: 'S', partPriceCorrected: '550,80' }],
  ['a mark-up', { discountPercentage: 10, discountType: 'M' }, {}, { partPriceCorrected: '673,20' }],
  ['mechanic’s work', { workType: 1 }, {}, { timeME: '2,60', timeLA: undefined }],
  ['an overwritten time', { italiaTime: 2 }, { timeLA: 1, timeSR: null }, { timeLA: '1,00', levelLA: '#' }],
  ['an emptied time', {}, { timeLA: 0 }, { timeLA: undefined }],
  ['an overwritten price', {}, { partPrice: 100, discount: 5, discountType: 'D' }, { partPriceCorrected: '95,00' }],
  ['a part for nothing', {}, { partPrice: 0 }, { partPrice: '0,00', partPriceCorrected: '0,00' }],
  ['a discount taken back', { discountPercentage: 10 }, { discount: 0 }, { partPriceCorrected: '612,00' }],
  ['the other side’s record', {}, { processNumber: 5011, partPrice: 1 }, { partPrice: '612,00' }],
])('the row of a part with %s', (_, position, overwrite, expected) => {
  // The overwrite is recorded for the left door unless the case names another process number. The
  // last case does so, and the price must then stay at 612.
  const [row] = rowsOf(
    italian([door('E', position)], {}, { italiaOverwrites: [{ processNumber: 5010, ...overwrite }] }),
  )
  // Just the columns that the case names are compared. An expected undefined demands that the
  // column is empty, so a time that moved to another trade may not stand in both.
  expect(Object.fromEntries(Object.keys(expected).map((name) => [name, row![name]]))).toEqual(expected)
})

test.each([
  ['I', 'A', 'L'],
  ['A', 'L', 'I'],
])('previous damage of a repaired part is off the claim, whatever was entered first: %s, %s, %s', (...codes) => {
  // The flag stands on the repair alone. The removal has to follow it off the claim, while the
  // painting of the same part stays on it.
  const repair = { manualWorkTime: 1, time: 2, preDamage: true }
  const { net, claim } = calculate(italian(codes.map((code) => door(code, code === 'I' ? repair : { italiaTime: 1 }))))
  // Two hours of repair and one of removal, at 124.
  expect(net - claim.net).toBeCloseTo(372)
})

test('new for old is owed for a new part, and not for the flat wage of its replacement', () => {
  const { net, claim } = calculate(italian([door('E', { manualWorkTime: 2, workFlatRate: 150, nfaPercentage: 10 })]))
  // A tenth of the part at 612 is 61.20. If the flat 150 counted as well, it would be 76.20.
  expect(net - claim.net).toBeCloseTo(61.2)
})

test('servicing the vehicle is paid as mechanic’s work, as in every other result', () => {
  const service = {
    type: 6,
    processName: 'Oil change',
    repairCode: 'A',
    location: 3,
    manualWorkTime: 1,
    time: 2,
  } as const
  const rates = { LabourCostFactor: { mechanicWage1: hourly(50), bodyWage1: hourly(40) } }
  const laborOf = (work: RepairPosition): number => calculate(italian([work], rates)).labor
  // Two hours at the mechanic's 50 make 100. With another kind of work entered they go by 40 and
  // make 80, and the listed 1.2 hours of the door make 48.
  expect([laborOf(service), laborOf({ ...service, workType: 2 }), laborOf(door('A'))]).toEqual([100, 80, 48])
})

test('typed lines of one name share a row, a flat wage has its own, and a small part has no Italian number', () => {
  const line = { type: 2, processNumber: 0 } as const
  const contract = italian([
    { ...line, processName: 'Clip', repairCode: 'E', price: 2.5, amount: 4 },
    { ...line, processName: 'CLIP', repairCode: 'L', italiaTime: 0.5 },
    door('E', { processNumber: 5070, manualWorkTime: 2, workFlatRate: 40 }),
  ])
  // The names differ in capitals and still share the first row, which takes its price from one
  // line and its painting time from the other. The flat wage gets a row with a plus sign, and its
  // 40 stands in the column for prices.
  expect(
    rowsOf(contract).map((row) => [row.aggregateComponentType, row.partNoItalia, row.partPrice, row.timeVE]),
  ).toEqual([
    ['E', undefined, '2,50', '0,50'],
    ['E', undefined, '72,30', undefined],
    ['+', undefined, '40,00', undefined],
  ])
  // Four clips at 2.50 and the part at 72.30 are 82.30. The flat 40 counts as additional, together
  // with 2 percent of the parts for small ones, 1.65.
  expect(calculate(contract)).toMatchObject({ parts: 82.3, additional: 41.65 })
})

test.each<[string, Partial<RepairPosition>, CostRates, number]>([
  ['leaves the paint of the listed time to pay', {}, {}, 38.08],
  ['comes with the paint that was typed', { lacquerMaterial: 50, isPaintedArea: false }, {}, 50],
  ['has its discount on the paint, too', { discountPercentage: 50 }, {}, 19.04],
  ['and material has no paint beside it', { manualWorkTime: 6, price: 200, workFlatRate: null }, {}, 0],
  ['has no paint beside a wage with material', {}, { EuroLacquerFactor: { calculationType: 1 } }, 0],
])('a flat wage for painting a part %s', (_, position, rates, material) => {
  // The fields of the case come last, so it can turn the flat wage into a flat price with material
  // by another manualWorkTime.
  const flat = { manualWorkTime: 2, workFlatRate: 200, ...position }
  const { paintMaterial } = calculate(italian([door('E'), door('L', flat)], rates))
  expect(paintMaterial).toBe(material)
})

test('a chosen alternative counts, and its row says so', () => {
  const [other] = alternativesOf(carWork.get(5010)!)
  const contract = italian(newDoor, {}, { chosenAlternatives: [other!.partNumber] })
  expect(rowsOf(contract)[0]).toMatchObject({ partNo: other!.partNumber, optimizedPart: 'common.lbl.yes' })
  // The price of the alternative takes the place of the original one, and is not added to it.
  expect(calculate(contract).parts).toBe(other!.price)
})

const bothDoors = [5010, 5011].flatMap((processNumber) => [...'EAL'].map((code) => door(code, { processNumber })))

/** All layers add a tenth to the time for painting. */
test.each<[Partial<RepairPosition>[], { hours?: number; paintHours?: number; additional?: number }]>([
  [[{ partNumber: '99999', price: 100, amount: 3, time: 4 }], { hours: 4, additional: 100 }],
  [[{ partNumber: '99999', processName: 'universal', amount: 0 }], { additional: 140 }],
  [[{ partNumber: '9999A', time: 0.5 }], { hours: 0.5 }],
  [[{ partNumber: '99991', amount: 2 }], { paintHours: 0.75 }],
  [[{ partNumber: 'SHADE' }], { paintHours: 0.44 }],
  [[{ partNumber: 'WASTE' }], { additional: 18 }],
  [[{ partNumber: 'B0001', processName: '25010L' }], { hours: -0.24 }],
  [[{ partNumber: 'B0001', processName: '26010L' }], {}],
  [['25010L', '25010R'].map((processName) => ({ partNumber: 'B0002', processName })), { hours: -0.2 }],
  [[{ partNumber: 'B0003', processName: '25010', amount: 2 }], { hours: -0.2 }],
  [[{ partNumber: 'B0003', processName: '25010', italiaWorkLogicPositionType: 3 }], {}],
  [[{ partNumber: 'B0004', time: 1 }], { hours: -1 }],
  [[{ partNumber: 'B0004', time: -1.5 }], { hours: -1.5 }],
])('the correction %j', (added, expected) => {
  // The common fields come first, so a case has to name just what sets its correction apart.
  const corrections = added.map((own): RepairPosition => ({ type: 10, processNumber: 0, repairCode: 'N', ...own }))
  // The same repair is calculated without and with the corrections, and the difference is
  // compared. A name that matches no part in the repair, or one that was deselected, must change
  // nothing. An indirect time is taken off whether it was typed with a minus or without.
  const [before, after] = [calculate(italian(bothDoors)), calculate(italian([...bothDoors, ...corrections]))]
  // A sum that the case does not name is expected to stay the same, so a correction that spills
  // over into another sum is noticed as well.
  for (const name of ['hours', 'paintHours', 'additional'] as const)
    expect(after[name] - before[name], name).toBeCloseTo(expected[name] ?? 0)
})

test.each([
  [[door('E'), door('L')], 0.44],
  [[door('E')], 0],
  [
    [door('I', { type: 7, costComparision: 3, method: 15, dentsCount: 10, dentsSize: 20, length: 1000, width: 1000 })],
    0.44,
  ],
])('a different shade that the user has chosen is matched only where something is painted: %#', (work, expected) => {
  const shade: RepairPosition = { type: 10, processNumber: 0, repairCode: 'N', partNumber: 'SHADE' }
  // The hail repair in the last case is charged as painting, so it counts as painted although no
  // position has the code for painting.
  const [before, after] = [work, [...work, shade]].map((positions) => calculate(italian(positions)).paintHours)
  expect(after! - before!).toBeCloseTo(expected)
})

test.each([
  [{}, 61.2],
  [{ discount: 50, discountType: 'S' }, 30.6],
  [{ partPrice: 100 }, 10],
])('the disposal of a part with %j in its row costs a tenth of what it then costs', (typed, expected) => {
  const waste = { type: 10, processNumber: 0, repairCode: 'N', partNumber: 'WASTE' } as const
  const contract = italian(
    [door('E'), waste],
    { VevavCalculationFactor: { wasteDisposalCostsPercValue: 10 } },
    { italiaOverwrites: [{ processNumber: 5010, ...typed }] },
  )
  // The disposal was entered last, so its line is the last one. Its base is the corrected price:
  // half of 612 is 306 and gives 30.60, and a typed 100 gives 10.
  expect(calculate(contract).lines.at(-1)!.additional).toBe(expected)
})

test('the app knows from the start that the result is Italian', () => {
  expect(initialData(italian([]), 'en')).toMatchObject({
    calculationResultData: {
      defaultCalculationResult: 'italyCommon',
      italiaPositionsHeader: { lblPartPrice: 'Price' },
    },
    addDialogData: { italiaWorkbench: { defaultPriceTrad: 95 } },
  })
  // Without positions there is a preview but no result in it, and the total is 0 and not empty.
  expect(previewOf(italian([]))).toMatchObject({ hasCalcResult: false, italyCommon: null, stickyTotalGross: 0 })
})
