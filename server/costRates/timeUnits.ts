/** Wages by the hour, by the manufacturer's time unit, or by the tenth of an hour. */
import { wageModeIn, wagesIn } from '../../www/zod/global/wageModesFormula.ts'
import { exact, perHour, unitsPerHourOf, valueOf, wageModes, type CostRates, type Factor } from './rates.ts'

/** By the key of the choice: the unit's name in the rates. */
const timeSystems = {
  H: { timeUnit: 'STD' },
  M: { timeUnit: 'AW' },
  AE: { timeUnit: 'AE' },
}
type TimeSystem = keyof typeof timeSystems

export const isTimeSystem = (key: string | null): key is TimeSystem => key !== null && Object.hasOwn(timeSystems, key)

export const timeSystemOf = ({ CalculationFactor }: CostRates): TimeSystem =>
  (Object.keys(timeSystems) as TimeSystem[]).find((key) => timeSystems[key].timeUnit === CalculationFactor?.timeUnit) ??
  'H'

/** A wage by the hour, written in the unit of the group that it belongs to. */
export function wageIn(factor: Factor | undefined, hourly: number | undefined): { value: number | null; mode: number } {
  const mode = wageModeIn(factor)
  const units = mode === wageModes.perHour ? 1 : unitsPerHourOf(factor)
  return { value: hourly === undefined ? null : exact(hourly / units), mode }
}

function changeTimedFactors(rates: CostRates, change: (factor: Factor, before: Factor) => void): CostRates {
  const changed = structuredClone(rates)
  for (const [name, factor] of Object.entries(changed)) if (factor && 'timeUnit' in factor) change(factor, rates[name]!)
  return changed
}

/** The same wages in another unit; an hour costs what it did. */
export const inTimeSystem = (rates: CostRates, system: TimeSystem, manufacturerUnitsPerHour: number): CostRates =>
  changeTimedFactors(rates, (factor, before) => {
    factor.timeUnit = timeSystems[system].timeUnit
    factor.timeUnitsPerHour = { H: 1, M: manufacturerUnitsPerHour, AE: 10 }[system]
    for (const name of wagesIn(factor)) factor[name] = wageIn(factor, perHour(before, name))
    // The part selection knows this rate only by the unit, be that an hour.
    const goodwill = perHour(before, 'materialOpelManufStxPrice')
    if (goodwill !== undefined)
      factor.materialOpelManufStxPrice = { value: exact(goodwill / unitsPerHourOf(factor)), mode: wageModes.perUnit }
  })

/** The form of the cost rates calls every wage one by the hour, also those that it shows by the unit. */
export const fromForm = (rates: CostRates): CostRates =>
  changeTimedFactors(rates, (factor) => {
    for (const name of wagesIn(factor))
      factor[name] = { value: valueOf(factor[name]) ?? null, mode: wageModeIn(factor) }
  })
