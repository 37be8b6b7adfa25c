/** A repair cost by hand that somebody has taken from the result with alternative parts, which the calculation of the case does not have. */
import { memberOf } from '../../www/app/results/resultsFormula.ts'
import { enteredSide, numberIn } from '../../www/app/results/taxationFormula.ts'
import { isSameOrRounded, isStillRounded } from '../calculation/money.ts'
import { optimisedCostsOf } from '../calculation/optimisation.ts'
import type { ByHand, CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { goesByAlternatives } from '../web/conversations.ts'
import { selectedContract } from './amounts.ts'

type Side = 'net' | 'gross'

const repairCostIn = ({ result }: CaseRecord, side: Side, suffix = ''): number | undefined =>
  numberIn(result.calculation[`${memberOf('costs_repair', side)}${suffix}`])

function costWithAlternatives(store: Store, record: CaseRecord, side: Side): number | undefined {
  const contract = selectedContract(store, record)
  return contract && goesByAlternatives(store, contract) ? optimisedCostsOf(contract)?.[side] : undefined
}

/** To be noted when a repair cost is entered. One that is also the calculation's comes from there. */
export function takenWithAlternatives(store: Store, record: CaseRecord): ByHand['withAlternatives'] {
  const side = enteredSide(record, 'costs_repair')
  const [own, cost] = [repairCostIn(record, side), costWithAlternatives(store, record, side)]
  const isTaken = isSameOrRounded(own, cost) && !isSameOrRounded(own, repairCostIn(record, side, '_zav'))
  return isTaken ? { side, cost: cost! } : undefined
}

/** Whether other parts are chosen by now, or the maker's again. */
export function hasFormerAlternatives(store: Store, record: CaseRecord): boolean {
  const { side, cost: then } = record.by_hand?.withAlternatives ?? {}
  if (!side) return false
  const own = repairCostIn(record, side)
  const now = costWithAlternatives(store, record, side) ?? repairCostIn(record, side, '_zav')
  return now !== then && isSameOrRounded(own, then) && own !== now && !isStillRounded(own, then, now)
}
