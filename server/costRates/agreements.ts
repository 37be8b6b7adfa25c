/** What was agreed or chosen for one repair alone, or is known of what it renews. All other rates are those of the case. */
import { isDeepStrictEqual } from 'node:util'
import { appreciationModes, discountModes, lacquerFactorNames, withRates, type CostRates } from './rates.ts'

const newForOld = { value: null, mode: discountModes.percent }

export const noAgreements: CostRates = {
  CalculationFactor: {
    calculationWithoutWork: false,
    withoutValuesOfAdditionallyRequiredPositions: false,
    preDamageTotal: null,
    appreciation: { value: null, mode: appreciationModes.net },
    newForOld,
  },
  SparePartFactor: { sparePartLumpSum: null, newForOld },
  LabourCostFactor: { labourLumpSum: null },
  ...Object.fromEntries(Object.values(lacquerFactorNames).map((name) => [name, { newForOld }])),
}

/** `rates` with the agreements of another repair. A form shows what its rates name, so they name no more than before. */
export function withAgreementsOf(other: CostRates, rates: CostRates): CostRates {
  const agreed = Object.entries(noAgreements).flatMap(([name, factor = {}]) => {
    const named = Object.entries(factor).filter(([rate]) => [other, rates].some((own) => rate in (own[name] ?? {})))
    return named.length > 0
      ? [[name, Object.fromEntries(named.map(([rate, none]) => [rate, other[name]?.[rate] ?? none]))]]
      : []
  })
  return withRates(rates, Object.fromEntries(agreed) as CostRates)
}

/** `rates` with what has changed in another repair since `before`, but for its agreements. */
export function withChangesIn(before: CostRates, after: CostRates, rates: CostRates): CostRates {
  const changes = Object.entries(after).map(([name, factor = {}]) => {
    const changed = Object.entries(factor).filter(
      ([rate, value]) =>
        !(rate in (noAgreements[name] ?? {})) && !isDeepStrictEqual(value ?? null, before[name]?.[rate] ?? null),
    )
    return [name, Object.fromEntries(changed)] as const
  })
  return withRates(rates, Object.fromEntries(changes.filter(([, changed]) => Object.keys(changed).length > 0)))
}
