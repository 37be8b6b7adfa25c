/**
 * What the manufacturer pays for paint material in guarantee and goodwill work. A contract keeps the rate itself, as the part
 * selection sets it; the form of the cost rates shows and sends the key of its rule.
 */
import type { AdditionalData, StandardRates } from '../../www/zod/mervalo/costrates/base/records.ts'
import { coatsOf } from '../samples/paintMethods.ts'
import type { Profile } from '../samples/profiles.ts'
import { exact, perHour, unitsPerHourOf, wageModes, type CostRates, type Factor } from './rates.ts'

/** The manufacturer names its rates for a tenth of an hour. */
const tenths = 10
const ruleKeys: StandardRates['ruleKeys'] = ['rule1', 'rule2']

export const rulesetFor = (factor: Factor | undefined): '2L' | '3L' => (coatsOf(factor?.type) < 3 ? '2L' : '3L')

/** By rule key, for the time unit of the factor. Empty where the manufacturer has no such system. */
export function goodwillRates(
  { initialData }: Profile,
  factor: Factor | undefined,
  ruleset = rulesetFor(factor),
): Record<string, number> {
  const rates = (initialData?.goodwillRulesets?.[ruleset] ?? []) as number[]
  return Object.fromEntries(
    rates.map((rate, rule) => [ruleKeys[rule], exact((rate * tenths) / unitsPerHourOf(factor))]),
  )
}

const hasGoodwill = ({ initialData }: Profile): boolean => Boolean(initialData?.goodwillRulesets)

export function goodwillLists({ profile, rates }: { profile: Profile; rates: CostRates }): AdditionalData {
  if (!hasGoodwill(profile)) return {}
  const entry = (ruleset: '2L' | '3L'): StandardRates => ({
    ...goodwillRates(profile, rates.ManufacturerLacquerFactor, ruleset),
    ruleKeys,
    msgKey1: 'vehicleRepair.lbl.guaranteeGoodwillSystemRuleset1',
    msgKey2: 'vehicleRepair.lbl.guaranteeGoodwillSystemRuleset2',
  })
  return { canUseGoodwillSystemRuleset: true, opelStandardRateData: { 2: entry('2L'), 3: entry('3L') } }
}

/** For a form. */
export function withGoodwillRule(rates: CostRates, profile: Profile): CostRates {
  const factor = rates.ManufacturerLacquerFactor
  if (!factor || !hasGoodwill(profile)) return rates
  const paid = perHour(factor, 'materialOpelManufStxPrice')
  const offered = Object.entries(goodwillRates(profile, factor))
  const [rule = null] = offered.find(([, rate]) => exact(rate * unitsPerHourOf(factor)) === paid) ?? []
  return { ...rates, ManufacturerLacquerFactor: { ...factor, materialOpelStandardRate: rule } }
}

/** From a form. */
export function withGoodwillRate(rates: CostRates, profile: Profile): CostRates {
  if (!rates.ManufacturerLacquerFactor) return rates
  const { materialOpelStandardRate: rule, ...factor } = rates.ManufacturerLacquerFactor
  const [, value] = Object.entries(goodwillRates(profile, factor)).find(([key]) => key === rule) ?? []
  const price = value !== undefined && { materialOpelManufStxPrice: { value, mode: wageModes.perUnit } }
  return { ...rates, ManufacturerLacquerFactor: { ...factor, ...price } }
}
