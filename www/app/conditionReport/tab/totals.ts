/** What stands beside the totals of the report: whether anybody knows them, and which positions make them wrong. */
import { amounts } from '../amountsFormula.ts'
import type { CheckPosition } from '../entities/checkPosition.ts'
import type { Amount } from '../types.ts'

const isEntered = ({ data }: CheckPosition, amount: Amount): boolean => (data[amount] ?? '') !== ''

/** There are defects, but for none of them has this amount been entered. */
export function isUnknown(positions: CheckPosition[], amount: Amount): boolean {
  const entered = amounts.filter((name) => positions.some((position) => isEntered(position, name)))
  return entered.length > 0 && !entered.includes(amount)
}

const lacksLoss = (position: CheckPosition): boolean =>
  Number(position.data.repair_cost_total) > 0 && !isEntered(position, 'value_red_there_of_above_average')

/** With them the total of the losses would be wrong. */
export const lossesToRenew = (positions: CheckPosition[]) =>
  [
    { label: 'assessment.documents.withoutLoss', positions: positions.filter(lacksLoss) },
    { label: 'assessment.documents.oldLosses', positions: positions.filter(({ data }) => data.loss_outdated) },
  ].filter((group) => group.positions.length > 0)
