/** The entries of a record, and how they are shown. */
import { isNumber } from '../../../global/digits.ts'
import type { NumberOptions } from '../../../global/numbers.ts'
import { manufMaterials } from './constants.ts'
import { ratePage } from './page/types.ts'
import type { BlockedPositions, CostRateFactors, Factor, ModeValue } from './records.ts'
import type { FieldRule } from './types.ts'

/**
 * Null has to be ruled out by name because its `typeof` is 'object' too. An object without `value`
 * or `mode` also passes.
 */
export const isModeValue = (entry: unknown): entry is ModeValue =>
  typeof entry === 'object' && entry !== null && !Array.isArray(entry)

/**
 * Finiteness is checked last, so after this guard `Number(value)` is neither NaN nor infinite.
 */
export const isNumeric = (value: unknown): value is number | string =>
  (typeof value === 'number' || (typeof value === 'string' && isNumber(value))) && Number.isFinite(Number(value))

/**
 * Zero and false are entries, not blanks.
 */
export const isBlank = (value: unknown): value is null | undefined | '' =>
  value === null || value === undefined || value === ''

/**
 * An object whose `value` is null gives undefined, whereas a bare null comes back as null.
 */
export const getPlainText = (entry: unknown): unknown => (isModeValue(entry) ? (entry.value ?? undefined) : entry)

export const getCostratesFactorValue = (
  costRates: CostRateFactors | undefined,
  factorName: string,
  property: string,
): unknown => getPlainText(costRates?.[factorName]?.[property])

export const blockedPositionsOf = (factor: Factor | undefined): BlockedPositions =>
  (factor?.blockedPositions ?? {}) as BlockedPositions

export function getformatOptions({
  decimalPlaces,
  decimalSeparator,
  groupingSeparator,
}: FieldRule = {}): NumberOptions {
  // A missing setting is left out rather than set to undefined. Zero decimal places are kept, as
  // the check is for a number and not for truth.
  return {
    ...(isNumeric(decimalPlaces) && { decimalPlaces }),
    ...(decimalSeparator && { decimalSeparator }),
    ...(groupingSeparator && { groupingSeparator }),
  }
}

export interface TextParameters {
  value?: unknown
  rules?: FieldRule
  /** The property. */
  id?: string
  /** The factor's name. */
  prefix?: string
  timeSystem?: string
}

/** Of the values that need more decimals than their rule has. */
function moreDecimals(value: number, { id = '', prefix, timeSystem }: TextParameters): number | undefined {
  const page = ratePage()
  const perUnit = page.hasVehicleManufTimeUnit && timeSystem ? 4 : undefined
  // This comes before the rules of the page: 0.005 gets four places everywhere, while 0 goes on to
  // the lines below.
  if (value > 0 && value < 0.01) return 4
  if (manufMaterials.includes(id)) return page.isVehicleOpel ? 3 : undefined
  if (page.isAETimeUnitSystem) return perUnit
  if (page.isAztLacquerInHours && prefix === 'AztLacquerFactor') return undefined
  return page.isManufacturerTimeUnitSystem ? perUnit : undefined
}

export function getTextValue(parameters: TextParameters = {}): string {
  const value = getPlainText(parameters.value)
  // What is no number is shown as it stands, so a mistyped "abc" stays readable; null gives an
  // empty text.
  if (!isNumeric(value)) return String(value ?? '')
  const decimalPlaces = moreDecimals(Number(value), parameters)
  // Spread last, the extra decimals win over those of the rule; undefined adds nothing and leaves
  // the rule in force.
  const options = { ...getformatOptions(parameters.rules), ...(decimalPlaces && { decimalPlaces }) }
  return zavInstance.formatNumber(Number(value), null, options)
}

/** What the country suggests, to stand beside a field. */
export const renderSpanText = (value: number | null | undefined, suffix = '', prefix = ''): string =>
  value ? `(${prefix}${zavInstance.formatNumber(value, null, ratePage().formatOptions)}${suffix})` : ''
