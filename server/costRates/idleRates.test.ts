/** Every rate that a form asks for changes a result, but for those that are known not to. */
import { expect, onTestFinished, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { startServer } from '../app.ts'
import { calculate, isItalian } from '../calculation/calculate.ts'
import { glassCostsOf } from '../calculation/glass.ts'
import { followWorkLogic } from '../calculation/italy/automaticCorrections.ts'
import type { Contract } from '../contracts/contract.ts'
import { createContracts } from '../sampleCases/cases.ts'
import { contractRateData } from '../offlineService/contractRates.ts'
import { isDescribing, isIdle } from './idleRates.ts'
import { lacquerFactorNames, withRates, type CostRates, type Factor } from './rates.ts'
import { percent } from './standardRates.ts'

/**
 * One position for each letter, all of the same process number: 'EAL' with level 4 gives three, of
 * which only the L has the level.
 */
const drawn = (processNumber: number, codes: string, lacquerLevel?: number): RepairPosition[] =>
  [...codes].map((repairCode) => ({ type: 1, processNumber, repairCode, ...(repairCode === 'L' && { lacquerLevel }) }))

/** What no sample repairs: a tyre, both front doors, a part of another model series, and paint on the levels between. */
const further = [
  { ...drawn(12030, 'E')[0]!, price: 100 },
  ...drawn(5010, 'EAL', 4),
  ...drawn(5011, 'EAL', 3),
  ...drawn(5230, 'E'),
  ...drawn(1010, 'EL', 5),
]

/**
 * Wear calculation is switched on and the further positions are added, so that rates for wear and
 * for rarer work have something to act on.
 */
const samples = ['WEB-108', 'WEB-102', 'WEB-104'].map((wanted): Contract => {
  const sample = createContracts().find(({ name }) => name === wanted)!
  const order = { ...sample.order, hasWearCalculation: true }
  return { ...sample, order, positions: [...sample.positions, ...further] }
})

/** Some rates count only beside others of their group. Each is tried with these. */
const ofLacquer: Factor[] = [
  {},
  { preparationTimePercent: 10, materialPerPointCost: 8 },
  { materialMode: 1, materialFlatRatePercent: 40 },
  { materialMode: 2, materialFlatRateAbsolute: 70 },
  { wageMode: 1 },
  { calculationType: 1, wageInclMaterial: { value: 100, mode: 1 } },
  { calculationType: 1, wageInclMaterialMode: 1 },
  {
    isDiscountCombined: true,
    isDiscountSparePart: true,
    discountWage: percent(7),
    discountWageInclMaterial: percent(7),
  },
]
/**
 * Starting points by factor, where {} leaves the sample as it is. A factor that is neither listed
 * here nor one of a paint method is tried with {} alone.
 */
const beside: Record<string, Factor[]> = {
  CalculationFactor: [{}, { isGlassCalculation: true, isGlassCalculationWithoutWork: true }],
  SparePartFactor: [
    {},
    { smallSparePartCalculationModel: 0 },
    { smallSparePartCalculationModel: 2 },
    { procurementCostProc: 5, bodyInWhiteProcurementCostProc: 5 },
  ],
  DiscountRuleFactor: [{ discountInputFieldName: 3, discontResultFieldName: 1, discountMap: [[1, 5]] }],
  WearoutCalculationFactor: [{}, { tyresTreadDepthCurrent: 5 }],
  GlassFactor: [{}, { reduceCoPayment: 3 }, { coPaymentReduction: percent(7) }],
  VevavCalculationFactor: [{}, { isSurchargeWasteDisposalCosts: true, wasteDisposalCostsPercValue: 7 }],
}
const paintTypes = ['1', '2', '3', '4']

/**
 * The kind of the present value decides what is tried instead. The order of the checks matters:
 * discountMap would otherwise get letters like other arrays, and arrays would pass as objects,
 * since typeof says 'object' for both. An object keeps its other fields, such as its mode. A
 * candidate that equals the present value shows no difference, which is why there are several.
 */
function othersFor(name: string, value: unknown): unknown[] {
  if (name === 'discountMap') return [[[1, 7]]]
  if (Array.isArray(value)) return [['A'], ['P'], ['B']]
  if (typeof value === 'boolean') return [!value]
  if (typeof value === 'string') return paintTypes
  if (typeof value === 'object' && value)
    return [
      { ...value, value: 13 },
      { ...value, value: 0 },
    ]
  return [1, 2, 3, 13, 130, 0, '2025-11-01']
}

function withChange(contract: Contract, rates: CostRates): Contract {
  const changed = { ...contract, costRateFactors: withRates(contract.costRateFactors, rates) }
  // Gets the contract before and after the change. Its return value isn't used, so what it
  // corrects has to be in `changed` before that is calculated.
  if (isItalian(contract)) followWorkLogic(contract, changed)
  return changed
}

/** Glass is calculated as elsewhere in an Italian contract, too, which would hide that a rate doesn't count there. */
const resultsIn = (contract: Contract) => (isItalian(contract) ? [calculate] : [calculate, glassCostsOf])

/**
 * As text, two results can be compared with !==. Only net, gross and claim are in it, so a rate
 * that alters nothing but other details passes for idle.
 */
const resultOf = (contract: Contract): string =>
  JSON.stringify(
    resultsIn(contract)
      .map((costsOf) => costsOf(contract))
      .map(({ net, gross, claim }) => [net, gross, claim]),
  )

/**
 * Looks up the paint method by the name of its factor. Any other factor gives Number(undefined),
 * which is NaN, and becomes undefined here.
 */
const methodOf = (factor: string): number | undefined =>
  Number(Object.entries(lacquerFactorNames).find(([, name]) => name === factor)?.[0]) || undefined

/**
 * Yields one contract after the other, so that `counts` can stop at the first difference without
 * preparing the rest. For the factor of a paint method, that method is selected as well.
 */
function* startsFor(sample: Contract, factor: string): Iterable<Contract> {
  const method = methodOf(factor)
  const types = factor === 'VevavCalculationFactor' ? paintTypes : [undefined]
  for (const type of types)
    for (const own of method ? ofLacquer : (beside[factor] ?? [{}]))
      yield withChange(sample, {
        ...(type && { EuroLacquerFactor: { type } }),
        ...(method && { CalculationFactor: { selectedLacquerMethod: method } }),
        [factor]: own,
      })
}

/**
 * Samples that lack the rate are skipped. A single value that makes a difference at a single
 * starting point is enough.
 */
function counts(factor: string, rate: string, contracts = samples): boolean {
  for (const sample of contracts.filter(({ costRateFactors }) => rate in (costRateFactors[factor] ?? {})))
    for (const start of startsFor(sample, factor)) {
      // Calculated from the starting point and not from the sample, so that the effect of the
      // rates set beside it isn't taken for that of the rate itself.
      const before = resultOf(start)
      const others = othersFor(rate, start.costRateFactors[factor]![rate])
      if (others.some((value) => resultOf(withChange(start, { [factor]: { [rate]: value } })) !== before)) return true
    }
  return false
}

/**
 * Collected from all samples, so a rate that only one of them has is tried, too.
 */
const ratesOf = (factor: string): string[] => [
  ...new Set(samples.flatMap(({ costRateFactors }) => Object.keys(costRateFactors[factor] ?? {}))),
]
const factors = [...new Set(samples.flatMap(({ costRateFactors }) => Object.keys(costRateFactors)))]

test.each(factors)('the rates of %s change a result, unless they are known not to', (factor) => {
  const asked = ratesOf(factor).filter((rate) => rate !== 'blockedPositions' && !isDescribing(factor, rate))
  // Fails both ways: for a rate that changes nothing and isn't known as idle, and for one that is
  // known as idle but changes a result. Both lists are filtered from `asked`, so their order
  // agrees.
  expect(asked.filter((rate) => !counts(factor, rate))).toEqual(asked.filter((rate) => isIdle(factor, rate)))
})

/**
 * Left out below, as resultsIn doesn't run glassCostsOf for an Italian contract, where these two
 * could show.
 */
const forGlassAlone = ['isGlassCalculation', 'isGlassCalculationWithoutWork']

test.each(['CalculationFactor', 'LabourCostFactor', 'SparePartFactor', 'EuroLacquerFactor', 'CzLacquerFactor'])(
  'in an Italian contract, too, the rates of %s change a result, unless they are known not to',
  (factor) => {
    // The same samples under another profile. Their rates stay, so ratesOf can still read the
    // names from `samples`.
    const italian = samples.map((sample): Contract => ({ ...sample, profile: 'italy' }))
    const asked = ratesOf(factor).filter(
      (rate) => !['blockedPositions', ...forGlassAlone].includes(rate) && !isDescribing(factor, rate),
    )
    expect(asked.filter((rate) => !counts(factor, rate, italian))).toEqual(
      asked.filter((rate) => isIdle(factor, rate, true)),
    )
  },
)

test('rates for wear are known to count nothing in a contract that asks for no wear', async () => {
  const server = await startServer()
  onTestFinished(() => server.close())
  const [sample] = samples
  // With wear the pair has to be [false, true], without it [true, false]. So the mark is checked
  // together with what the calculation really does, and a mark that ignored the order would fail
  // in one of the two rounds.
  for (const hasWearCalculation of [true, false]) {
    const contract = { ...sample!, order: { ...sample!.order, hasWearCalculation } }
    const { additionalData } = contractRateData(server.world.store, contract, 'en')
    const worn = withChange(contract, { WearoutCalculationFactor: { componentsAge: 9 } })
    // Where the factor has no list of idle rates, the rate counts as unmarked.
    const isMarked = additionalData!.idleRates!.WearoutCalculationFactor?.includes('componentsAge') ?? false
    expect([isMarked, resultOf(worn) !== resultOf(contract)]).toEqual([!hasWearCalculation, hasWearCalculation])
  }
})
