/** The form of the cost rates calls every wage one by the hour, also those that it shows by the time unit. */
type Factor = Record<string, unknown>

export const wageModes = { perHour: 1, perUnit: 2, perTenth: 3 } as const

const modesByUnit: Record<string, number> = { AW: wageModes.perUnit, AE: wageModes.perTenth }

/** The mode of the wages that are kept in the factor's time unit. */
export const wageModeIn = (factor: Factor | undefined): number =>
  modesByUnit[String(factor?.timeUnit)] ?? wageModes.perHour

export const wagesIn = (factor: Factor): string[] =>
  Object.keys(factor).filter((name) => /^((mechanic|body|electric)Wage\d|dentWage|wage|wageInclMaterial)$/.test(name))

/** Some lacquer methods have check boxes for their discounts. */
export const discountSwitches: Record<string, string | undefined> = {
  discountWage: 'isDiscountSparePart',
  discountMaterial: 'isDiscountSparePart',
  discountWageInclMaterial: 'isDiscountCombined',
}

/** One that is switched off keeps its value, but does not count. */
export function discountIn(factor: Factor, name: string): unknown {
  const box = discountSwitches[name]
  return box && box in factor && !factor[box] ? undefined : factor[name]
}

/** A copy of the rates of a form, in which each wage says what it is. */
export function withWageModes<Rates extends Record<string, Factor | undefined>>(rates: Rates): Rates {
  const copy = structuredClone(rates)
  for (const factor of Object.values(copy)) {
    if (!factor || !('timeUnit' in factor)) continue
    for (const name of wagesIn(factor)) {
      const wage = factor[name]
      const { value = null } = (typeof wage === 'object' && wage ? wage : { value: wage }) as { value?: unknown }
      factor[name] = { value, mode: wageModeIn(factor) }
    }
  }
  return copy
}
