/** Who only looks at the tab of another paint method chooses it, which changes the total. */
import { message } from '../../../../global/zavInstance.ts'
import { ratePage } from './types.ts'
import type { CostRateFactors, LacquerMethodEntry } from '../records.ts'

export interface MethodChange {
  before: string
  now: string
  /** Opens the tab of the earlier method. */
  undo(): void
}

const methodIn = (factors: CostRateFactors): unknown => factors.CalculationFactor?.selectedLacquerMethod

const headOf = ({ jsFactor }: LacquerMethodEntry): HTMLElement | null => document.getElementById(`${jsFactor}Tab`)

/** Since the form was as `savedFactors` has it. A method that the set fixes is none of the user's doing. */
export function methodChange(savedFactors = '{}'): MethodChange | null {
  const { costRateFactors, additionalData } = ratePage().data
  const offered = Object.values(additionalData?.lacquerMethods ?? {})
  const find = (factors: CostRateFactors) => offered.find(({ intKey }) => intKey === methodIn(factors))
  const [before, now] = [find(JSON.parse(savedFactors) as CostRateFactors), find(costRateFactors)]
  if (!before || !now || before === now) return null
  const head = headOf(before)
  if (!head || head.ariaDisabled === 'true') return null
  return { before: message(before.msgKey), now: message(now.msgKey), undo: () => head.click() }
}
