/** What was agreed or chosen for one repair alone, or is known of what it renews. All other rates are those of the case. */
import { isDeepStrictEqual } from 'node:util'
import { isRecord } from '../records.ts'
import { appreciationModes, lacquerFactorNames, withRates, type CostRates, type Factor } from './rates.ts'

export const noAgreements: CostRates = {
  CalculationFactor: {
    calculationWithoutWork: false,
    withoutValuesOfAdditionallyRequiredPositions: false,
    preDamageTotal: null,
    appreciation: { value: null, mode: appreciationModes.net },
  },
  SparePartFactor: { sparePartLumpSum: null },
  LabourCostFactor: { labourLumpSum: null },
}

/** `rates` with the agreements of another repair. */
export const withAgreementsOf = (other: CostRates, rates: CostRates): CostRates =>
  withRates(
    rates,
    Object.fromEntries(
      Object.entries(noAgreements).map(([name, factor = {}]) => [
        name,
        Object.fromEntries(Object.entries(factor).map(([rate, none]) => [rate, other[name]?.[rate] ?? none])),
      ]),
    ),
  )

/** `rates` with what has changed in another repair since `before`, but for its agreements. A set may not name what another one does. */
export function withChangesIn(before: CostRates, after: CostRates, rates: CostRates): CostRates {
  const changes = Object.entries(after).map(([name, factor = {}]) => {
    const changed = Object.keys({ ...before[name], ...factor }).filter(
      (rate) =>
        !(rate in (noAgreements[name] ?? {})) && !isDeepStrictEqual(factor[rate] ?? null, before[name]?.[rate] ?? null),
    )
    return [name, Object.fromEntries(changed.map((rate) => [rate, factor[rate] ?? null]))] as const
  })
  return withRates(rates, Object.fromEntries(changes.filter(([, changed]) => Object.keys(changed).length > 0)))
}

/** In one text what says something only together: it stays together, or goes. */
const paintOfVehicle = [
  ...['type', 'colorName', 'colorCode', 'lacquerNr', 'color2ndName', 'color2ndCode', 'lacquer2ndNr'],
  ...['isSurchargeForSecondColor', 'isSurchargeForMatt', 'addition exemplarySheets colourMixCounter'],
  ...['matBlackWindowFrameCount', 'maskingWorkGlassCount', 'maskingWorkPlasticCount', 'isFrameworkUse'],
  ...['materialSpecialLacquer', 'newForOld'],
]

/** The rules of the Italian work logic, which are chosen for the parts of one repair. */
const workLogic = [
  ...['isSurchargePaintingNeighbouringParts', 'isSurchargeWasteDisposalCosts', 'isSurchargeDifferingColourShades'],
  ...['isDeductionNeighbouringMetalParts', 'isDeductionIdenticalParts', 'isDeductionCommonWork'],
]

/** What is known of the vehicle and of what its repair renews. */
const facts: Record<string, string[]> = {
  CalculationFactor: ['preDamageTotal', 'appreciation appreciationUse', 'newForOld'],
  SparePartFactor: ['newForOld', 'priceDate priceSource'],
  ...Object.fromEntries(Object.values(lacquerFactorNames).map((name) => [name, paintOfVehicle])),
  WearoutCalculationFactor: ['tyresTreadDepthCurrent', 'tyresAge', 'componentsAge', 'componentsMilage'],
  VevavCalculationFactor: workLogic,
}

/** Nothing for a box that is not ticked, a count of 0 and an empty list, which are no more than an empty field. */
function saidBy(entry: unknown): unknown {
  const value = isRecord(entry) ? entry.value : entry
  return (Array.isArray(value) ? value.length > 0 : value) ? entry : undefined
}

/**
 * The rates of a newly chosen set. Of the facts those stay that were entered for this repair, that is, which are not as the former set has
 * them; an emptied one stays empty.
 */
export function withFactsOf(entered: CostRates, rates: CostRates, ofFormerSet: CostRates): CostRates {
  const enteredIn = (name: string, factor: Factor): Factor => {
    // Every set names a type of paint. That of the car stays, also where it is the same.
    const former: Factor = { ...ofFormerSet[name], type: undefined }
    const kept = (facts[name] ?? [])
      .map((fact) => fact.split(' '))
      .filter((fact) => fact.some((rate) => !isDeepStrictEqual(saidBy(factor[rate]), saidBy(former[rate]))))
      .flat()
      .filter((rate) => rate in factor || rate in rates[name]!)
    return Object.fromEntries(kept.map((rate) => [rate, factor[rate] ?? null]))
  }
  const shared = Object.entries(entered).filter(([name]) => rates[name])
  return withRates(rates, Object.fromEntries(shared.map(([name, factor = {}]) => [name, enteredIn(name, factor)])))
}
