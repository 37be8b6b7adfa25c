/** What was agreed or chosen for one repair alone, or is known of what it renews. All other rates are those of the case. */
import { isDeepStrictEqual } from 'node:util'
import { isRecord } from '../records.ts'
import { appreciationModes, lacquerFactorNames, withRates, type CostRates } from './rates.ts'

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

const paintOfVehicle = [
  ...['type', 'colorName', 'colorCode', 'lacquerNr', 'color2ndName', 'color2ndCode', 'lacquer2ndNr'],
  ...['isSurchargeForSecondColor', 'isSurchargeForMatt', 'addition', 'exemplarySheets', 'colourMixCounter'],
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
  CalculationFactor: ['preDamageTotal', 'appreciation', 'appreciationUse', 'newForOld'],
  SparePartFactor: ['newForOld', 'priceDate', 'priceSource'],
  ...Object.fromEntries(Object.values(lacquerFactorNames).map((name) => [name, paintOfVehicle])),
  WearoutCalculationFactor: ['tyresTreadDepthCurrent', 'tyresAge', 'componentsAge', 'componentsMilage'],
  VevavCalculationFactor: workLogic,
}

/** A box that is not ticked, a count of 0 and an empty list say nothing: the set may name something there. */
function isKnown(entry: unknown): boolean {
  const value = isRecord(entry) ? entry.value : entry
  return Array.isArray(value) ? value.length > 0 : Boolean(value)
}

/**
 * The rates of a newly chosen set, with the facts that were entered beside the rates before. What the former set has named itself, such
 * as a sample sheet for every repair, goes with it.
 */
export const withFactsOf = (entered: CostRates, rates: CostRates, ofFormerSet: CostRates = {}): CostRates =>
  withRates(
    rates,
    Object.fromEntries(
      Object.keys(rates).map((name) => {
        // Every set names a type of paint, which can well be that of the car.
        const isOfSet = (rate: string, entry: unknown): boolean =>
          rate !== 'type' && isDeepStrictEqual(entry, ofFormerSet[name]?.[rate])
        const known = Object.entries(entered[name] ?? {}).filter(
          ([rate, entry]) => facts[name]?.includes(rate) && isKnown(entry) && !isOfSet(rate, entry),
        )
        return [name, Object.fromEntries(known)]
      }),
    ),
  )
