/** What stands beside the totals of the report: whether anybody knows them, and which positions make them wrong. */
import { doubtTexts, type Doubt } from '../../calculation/doubts.ts'
import type { CheckPosition } from '../entities/checkPosition.ts'
import { amounts, isEntered, lacksLoss } from '../findingsFormula.ts'
import type { Amount } from '../types.ts'

/** There are defects, but for none of them has this amount been entered. */
export function isUnknown(positions: CheckPosition[], amount: Amount): boolean {
  const entered = amounts.filter((name) => positions.some(({ data }) => isEntered(data, name)))
  return entered.length > 0 && !entered.includes(amount)
}

const isIn = (positions: CheckPosition[], doubt: Doubt['kind']): CheckPosition[] =>
  positions.filter(({ data }) => data.doubts?.some(({ kind }) => kind === doubt))

/**
 * With them the total of the losses would be wrong. Who has entered none need not care if he prints none, or if he has said of each defect what
 * counts in the purchase price. Where that is missing since a cost was corrected, he is asked for that alone.
 */
export function lossesToRenew(positions: CheckPosition[], arePrinted: boolean) {
  const withoutLoss = positions.filter(({ data }) => lacksLoss(data))
  const isOnlyForPurchase = withoutLoss.every(
    ({ data }) =>
      isEntered(data, 'dealer_proc_price_considered') || data.doubts?.some(({ kind }) => kind === 'noPrice'),
  )
  if (isUnknown(positions, 'value_red_there_of_above_average') && (!arePrinted || isOnlyForPurchase)) return []
  const toEnter = isIn(withoutLoss, 'noLoss')
  return [
    {
      label: 'assessment.documents.withoutLoss',
      positions: withoutLoss.filter((position) => !toEnter.includes(position)),
      isCalculated: true,
    },
    { label: 'assessment.documents.oldLosses', positions: isIn(positions, 'oldLoss'), isCalculated: true },
    // The relative vehicle value says nothing of them.
    { label: 'assessment.documents.lossToEnter', positions: toEnter, isCalculated: false },
  ].filter((group) => group.positions.length > 0)
}

const costDoubts = ({ data }: CheckPosition): string[] =>
  data.doubts?.flatMap(({ kind }) => doubtTexts.inReport[kind] ?? []) ?? []

/** With them the total of the repair costs would be wrong. */
export const costsToRenew = (positions: CheckPosition[]) =>
  [...new Set(positions.flatMap(costDoubts))].map((label) => ({
    label,
    positions: positions.filter((position) => costDoubts(position).includes(label)),
  }))
