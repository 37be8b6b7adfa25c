import { readPath, type DataRecord } from '../../entities/paths.ts'

/** Whether wages are by the manufacturer's time unit, not by the hour; nothing where that was never said. */
function isInUnits(rates: DataRecord): boolean | undefined {
  const choice = readPath(rates, 'repair_parameters.timeUnitsOfManufacturer')
  return typeof choice === 'boolean' ? choice : undefined
}

/** The wages of these rates in the time system of the calculation, empty ones included; nothing when they are in it already. */
export function wagesFor(calculation: DataRecord, rates: DataRecord): DataRecord | undefined {
  const [from, to] = [isInUnits(rates), isInUnits(calculation) ?? false]
  const unitsPerHour = Number(readPath(calculation, 'repair_parameters.timeUnitsPerHour'))
  if (from === undefined || from === to || !unitsPerHour) return undefined
  const factor = to ? 1 / unitsPerHour : unitsPerHour
  const scaled = (wage: unknown): unknown => (Number(wage) ? Number((Number(wage) * factor).toPrecision(12)) : wage)
  return Object.fromEntries(Object.entries(rates.repair_wages ?? {}).map(([name, wage]) => [name, scaled(wage)]))
}
