/** The hint behind a wage: the same wage in the other time unit. */
import { message } from '../../../../global/zavInstance.ts'
import { ratePage } from '../page/types.ts'
import type { Factor } from '../records.ts'
import { getPlainText, isNumeric } from '../values.ts'

/** What a wage is divided by. */
export function getConvensionRatio(isAztWageInHour = false): number {
  // With 12 units an hour, a wage of 5 per unit is divided by 1/12 and gives 60 per hour. In the
  // other direction 60 per hour is divided by 12 and gives 5 per unit.
  const { isAETimeUnitSystem, AEUnitsPerHour, isManufacturerTimeUnitSystem, manufacturerUnitsPerHour } = ratePage()
  if (isAETimeUnitSystem) return 1 / AEUnitsPerHour
  return isManufacturerTimeUnitSystem && !isAztWageInHour ? 1 / manufacturerUnitsPerHour : manufacturerUnitsPerHour
}

export function formatPrice(price: unknown, use4DecimalPlaces = false): string {
  const number = isNumeric(price) ? Number(price) : 0
  if (number === 0) return ''
  // A price such as 0.004 would look like zero with two decimals. When the condition is false,
  // spreading it adds nothing to the options.
  const decimals = (use4DecimalPlaces || (number > 0 && number < 0.01)) && { decimalPlaces: 4 }
  return zavInstance.formatNumber(number, null, { ...ratePage().formatOptions, ...decimals, withGrouping: true })
}

const isAztInHours = (prefix: string): boolean => prefix === 'AztLacquerFactor' && ratePage().isAztLacquerInHours

function _addLacquerWageAddtional(timeUnit: unknown, prefix: string): string {
  const page = ratePage()
  // The unit named is that of the converted price: a wage kept per STD is shown per work unit, any
  // other per hour.
  const unit = page.isManufacturerTimeUnitSystem && isAztInHours(prefix) ? page.dataTimeUnitName : page.workTimeUnitName
  return ` (${page.dataCurrency}/${timeUnit === 'STD' ? unit : message('vehicleRepair.lbl.hourLong')})`
}

/** Empty when there is nothing to convert. */
export function getWageProXxxx({ prefix, factor }: { prefix: string; factor: Factor }, property: string): string {
  const { isAETimeUnitSystem, isManufacturerTimeUnitSystem } = ratePage()
  const ratio = getConvensionRatio(isAztInHours(prefix))
  const wage = getPlainText(factor[property])
  if (ratio === 1 || !isNumeric(wage)) return ''
  // True in just the cases where getConvensionRatio returns the units per hour undivided. The
  // result is then a small price per unit and needs four decimals; a change to one condition has
  // to be made in both.
  const isPerUnit = !isAETimeUnitSystem && (!isManufacturerTimeUnitSystem || isAztInHours(prefix))
  const price = formatPrice(Number(wage) / ratio, isPerUnit)
  return price && prefix.endsWith('LacquerFactor') ? price + _addLacquerWageAddtional(factor.timeUnit, prefix) : price
}
