/**
 * What the results say about the repair. They keep each amount twice: under its name as somebody has entered it by hand, and with "_zav" as
 * the selected calculation gave it.
 */
import { calculatedAmounts, twinFields } from './resultsFormula.ts'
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

/** Who has never entered repair amounts starts from those of the calculation. */
export const withOwnAmounts = (amounts: Amounts): Amounts =>
  twinFields.some((name) => numberIn(amounts[name]) !== undefined)
    ? amounts
    : { ...amounts, ...calculatedAmounts(amounts) }

/** Whoever has only taken the tax out still has what was there. */
function isAsCalculated(amounts: Amounts, block: 'costs_repair' | 'claims_amount'): boolean {
  const own = numberIn(amounts[`${block}_gross`])
  const side = numberIn(amounts[`${block}_tax`]) === 0 ? 'net' : 'gross'
  return own !== undefined && own === numberIn(amounts[`${block}_${side}_zav`])
}

/** Whether the repair cost by hand is just what was there: then it is as old as the calculation. */
export const holdsCalculated = (amounts: Amounts): boolean => isAsCalculated(amounts, 'costs_repair')

/** A claim of one's own may be for other parts, or less another excess. */
export const holdsCalculatedClaim = (amounts: Amounts): boolean =>
  holdsCalculated(amounts) && isAsCalculated(amounts, 'claims_amount')

/** What of a repair cost or claim is no repair, such as towing. An agreed amount is that of the repair alone. */
export function besideRepairIn(
  amounts: Amounts,
  block: 'costs_repair' | 'claims_amount',
  side: 'net' | 'gross' = 'gross',
): number {
  const isUntaxed = side === 'net' || numberIn(amounts[`${block}_tax`]) === 0
  const beside = numberIn(amounts[`beside_repair_${isUntaxed ? 'net' : 'gross'}_zav`]) ?? 0
  return isAsCalculated(amounts, block) ? beside : 0
}

/** Who has only had a look at the amounts by hand leaves none there: next time they start from the calculation as it is then. */
export const withoutLook = <Value>(amounts: Record<string, Value>): Record<string, Value> =>
  twinFields.every((name) => numberIn(amounts[name]) === numberIn(amounts[`${name}_zav`]))
    ? Object.fromEntries(Object.entries(amounts).filter(([name]) => !twinFields.includes(name)))
    : amounts
