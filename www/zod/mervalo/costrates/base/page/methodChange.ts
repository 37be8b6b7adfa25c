/** Who only looks at the tab of another paint method chooses it, which changes the total. */
import { paintRatesMissingIn } from '../../../../global/paintRatesFormula.ts'
import { findMessage, message } from '../../../../global/zavInstance.ts'
import { COSTRATEPAGE, msgPrefix } from '../constants.ts'
import { capitalize } from '../names.ts'
import { ratePage } from './types.ts'
import type { CostRateFactors, LacquerMethodEntry } from '../records.ts'

export interface MethodChange {
  before: string
  now: string
  /** What was entered and counts no more. */
  missingRates: string[]
  /** Parts whose level of paint the new method lacks. */
  partsAtOtherLevel: string[]
  /** What was typed in the tab of one method counts by the other, too. A set has its rates for each method apart. */
  hasSharedRates: boolean
  /** Opens the tab of the earlier method. */
  undo(): void
}

const methodIn = (factors: CostRateFactors): unknown => factors.CalculationFactor?.selectedLacquerMethod

const headOf = ({ jsFactor }: LacquerMethodEntry): HTMLElement | null => document.getElementById(`${jsFactor}Tab`)

const describesPaint = (name: string): boolean =>
  /^(colou?r(2nd)?(Name|Code)|lacquer(2nd)?Nr|materialPriceCategory)/.test(name)

/** By their labels. What only describes the paint, or changes no amount yet, would only frighten. */
function missingRates(before: LacquerMethodEntry, now: LacquerMethodEntry): string[] {
  const page = ratePage()
  const factors = page.fulfillFactors(true)
  const paintOf = ({ jsFactor = '' }: LacquerMethodEntry) => {
    const name = capitalize(jsFactor)
    return { name, factor: factors[name] ?? {} }
  }
  const [former, other] = [paintOf(before), paintOf(now)]
  const idle = page.data.additionalData?.idleRates?.[former.name] ?? []
  return paintRatesMissingIn(other, former)
    .filter((name) => !idle.includes(name) && !describesPaint(name))
    .flatMap((name) => (findMessage(msgPrefix + name) ? page.setupPlaceholder(message(msgPrefix + name)) : []))
}

/** Since the form was as `savedFactors` has it. A method that the set fixes is none of the user's doing. */
export function methodChange(savedFactors = '{}'): MethodChange | null {
  const { costRateFactors, additionalData } = ratePage().data
  const offered = Object.values(additionalData?.lacquerMethods ?? {})
  const find = (factors: CostRateFactors) => offered.find(({ intKey }) => intKey === methodIn(factors))
  const [before, now] = [find(JSON.parse(savedFactors) as CostRateFactors), find(costRateFactors)]
  if (!before || !now || before === now) return null
  const head = headOf(before)
  if (!head || head.ariaDisabled === 'true') return null
  return {
    before: message(before.msgKey),
    now: message(now.msgKey),
    missingRates: missingRates(before, now),
    partsAtOtherLevel: now.partsAtOtherLevel ?? [],
    hasSharedRates: ratePage().getPageInfo().page !== COSTRATEPAGE.ADMINISTRATION,
    undo: () => head.click(),
  }
}
