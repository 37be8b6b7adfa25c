/** How cost rates are read. They come from forms, so any of them may be empty. */
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import type { Contract } from '../contracts/contract.ts'
import { usualVatOf } from '../samples/profiles.ts'
import { discountSwitches, wageModes } from '../../www/zod/global/wageModesFormula.ts'
import type { Factor, FactorValue } from '../../www/zod/zaziduvarureriv/model/activityRelatedData.ts'

export type { Factor }
/** Groups of rates by their name, such as "LabourCostFactor". */
export type CostRates = Record<string, Factor | undefined>

export { discountIn } from '../../www/zod/global/wageModesFormula.ts'
export { wageModes }
export const discountModes = { amount: 0, percent: 1 } as const
export const appreciationModes = { net: 4, gross: 5 } as const

const hasMode = (entry: unknown): entry is FactorValue => typeof entry === 'object' && entry !== null
export const modeOf = (entry: unknown): number | undefined => (hasMode(entry) ? (entry.mode ?? undefined) : undefined)

/** The number of a rate, with or without a mode; nothing for an empty one. */
export function valueOf(entry: unknown): number | undefined {
  const value = hasMode(entry) ? entry.value : entry
  if (value === null || value === undefined || value === '') return undefined
  return Number.isFinite(Number(value)) ? Number(value) : undefined
}

/** Some paint methods have a box for their discounts. One that is entered is ticked there, too. */
export function discountEntry(factor: Factor, name: string, discount: FactorValue): Factor {
  const box = discountSwitches[name]
  return { [name]: discount, ...(discount.value && box && box in factor && { [box]: true }) }
}

/** Drops what binary fractions add to a product or a quotient. */
export const exact = (value: number): number => Number(value.toPrecision(12))

export const unitsPerHourOf = (factor: Factor | undefined): number => valueOf(factor?.timeUnitsPerHour) || 1

/** What a wage makes in an hour, in whatever unit it is kept. */
export function perHour(factor: Factor | undefined, name: string): number | undefined {
  const wage = valueOf(factor?.[name])
  if (wage === undefined) return undefined
  const units: Record<number, number> = { [wageModes.perUnit]: unitsPerHourOf(factor), [wageModes.perTenth]: 10 }
  return exact(wage * (units[modeOf(factor?.[name]) ?? wageModes.perHour] ?? 1))
}

/** By the number in `selectedLacquerMethod`. */
export const lacquerFactorNames: Record<number, string> = {
  1: 'EuroLacquerFactor',
  2: 'ManufacturerLacquerFactor',
  3: 'CzLacquerFactor',
  4: 'CesvimapLacquerFactor',
  5: 'AztLacquerFactor',
  6: 'FullyManualLacquerFactor',
}

/** In the order of their numbers, as a case and the part selection name them. */
export const paintMethods = ['euro', 'manufacturer', 'cz', 'cesvimap', 'azt', 'fullyManual'] as const

export const paintMethodOf = ({ CalculationFactor }: CostRates): (typeof paintMethods)[number] =>
  paintMethods[Number(CalculationFactor?.selectedLacquerMethod) - 1] ?? 'euro'

export const lacquerFactorName = ({ CalculationFactor }: CostRates): string =>
  lacquerFactorNames[Number(CalculationFactor?.selectedLacquerMethod)] ?? 'EuroLacquerFactor'

/** Only Italian rates have a discount on bodywork and one on mechanic's work. */
export const hasDiscountsByTrade = ({ VevavCalculationFactor: factor }: CostRates): boolean =>
  'discountTotalAmountBody' in (factor ?? {})

/** Lays rates over others, one by one. What is not named stays. */
export function withRates(rates: CostRates, changes: CostRates): CostRates {
  const changed = structuredClone(rates)
  for (const [name, factor] of Object.entries(changes)) changed[name] = { ...changed[name], ...structuredClone(factor) }
  return changed
}

/** That of the country, unless the cost rates name one. */
export const vatOf = (contract: Pick<Contract, 'costRateFactors' | 'profile'>): number =>
  valueOf(contract.costRateFactors.CalculationFactor?.vatRate) ?? usualVatOf(contract)

export const isWithTax = (appreciation: unknown): boolean => modeOf(appreciation) === appreciationModes.gross

/** It can be entered with tax, too. */
export function netAppreciationIn({ appreciation }: Factor, vat: number): number | undefined {
  const value = valueOf(appreciation)
  return value !== undefined && isWithTax(appreciation) ? taxedFrom('gross', value, vat).net : value
}
