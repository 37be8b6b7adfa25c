/** What was agreed or chosen for one repair alone, or is known of what it renews. All other rates are those of the case. */
import { isDeepStrictEqual } from 'node:util'
import { appreciationModes, withRates, type CostRates } from './rates.ts'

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
