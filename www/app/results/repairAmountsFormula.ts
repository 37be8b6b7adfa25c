/**
 * What the results say about the repair. They keep each amount twice: under its name as it is by hand, and with "_zav" as the selected
 * calculation gave it.
 */
import { numberIn } from './taxationFormula.ts'

type Amounts = Record<string, unknown>

/** With the amounts of this calculation in place of those of the one that was selected before. */
export const withAmountsOf = (calculation: object | undefined, amounts: Amounts): Amounts =>
  Object.fromEntries([
    ...Object.entries(amounts).filter(([name]) => !name.endsWith('_zav')),
    ...Object.entries(calculation ?? {})
      .filter(([name]) => name.startsWith('result_'))
      .map(([name, value]) => [`${name.slice('result_'.length)}_zav`, value]),
  ])

/** Together they are the repair cost without tax. */
export const shareNames = ['costs_parts', 'costs_labor', 'costs_paint', 'costs_additional']
export const deductionNames = ['costs_appreciation', 'appreciation_net', 'costs_previous_damage']

const entriesFor = {
  costs_repair: ['costs_repair', ...shareNames],
  claims_amount: ['costs_repair', ...shareNames, ...deductionNames, 'claims_amount'],
}

/** Whether this amount by hand is another than the calculated one, since somebody has entered it, or what it is worked out from. */
export const isOwnAmount = (
  { calculation_values_source, entered = {} }: { calculation_values_source?: unknown; entered?: object },
  block: keyof typeof entriesFor,
): boolean => calculation_values_source !== 'ZAV' && entriesFor[block].some((entry) => entry in entered)

/** What of a repair cost or claim is no repair, such as towing. */
export function besideRepairIn(
  amounts: Amounts,
  block: 'costs_repair' | 'claims_amount',
  side: 'net' | 'gross' = 'gross',
): number {
  const isUntaxed = side === 'net' || numberIn(amounts[`${block}_tax`]) === 0
  return numberIn(amounts[`beside_repair_${isUntaxed ? 'net' : 'gross'}`]) ?? 0
}
