/** A repair cost by hand that somebody has taken from the result with alternative parts or that for glass, which the case does not have. */
import { memberOf } from '../../www/app/results/resultsFormula.ts'
import { enteredSide, numberIn } from '../../www/app/results/taxationFormula.ts'
import { isSameOrRounded, isStillRounded } from '../calculation/money.ts'
import { costsOfType } from '../calculation/resultTypes.ts'
import type { ByHand, CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { goesByAlternatives } from '../web/conversations.ts'
import { selectedContract } from './amounts.ts'

type Taken = NonNullable<ByHand['otherResult']>

const repairCostIn = ({ result }: CaseRecord, side: Taken['side'], suffix = ''): number | undefined =>
  numberIn(result.calculation[`${memberOf('costs_repair', side)}${suffix}`])

function costIn(store: Store, record: CaseRecord, { type, side }: Omit<Taken, 'cost'>): number | undefined {
  const contract = selectedContract(store, record)
  const counts = contract && (type === 'glass' || goesByAlternatives(store, contract))
  return counts ? costsOfType(contract, type)?.[side] : undefined
}

/** To be noted when a repair cost is entered. One that is also the calculation's comes from there. */
export function takenFromOtherResult(store: Store, record: CaseRecord): Taken | undefined {
  const side = enteredSide(record, 'costs_repair')
  const own = repairCostIn(record, side)
  if (!own || isSameOrRounded(own, repairCostIn(record, side, '_zav'))) return undefined
  const results = (['spo', 'glass'] as const).map((type) => ({
    type,
    side,
    cost: costIn(store, record, { type, side }),
  }))
  return results.find((result): result is Taken => isSameOrRounded(own, result.cost))
}

/** Whether that result is another by now: other parts are chosen, or the maker's again, or the rates for glass were corrected. */
export function isOfFormerResult(store: Store, record: CaseRecord): boolean {
  const taken = record.by_hand?.otherResult
  if (!taken) return false
  const [own, then] = [repairCostIn(record, taken.side), taken.cost]
  const now = costIn(store, record, taken) ?? repairCostIn(record, taken.side, '_zav')
  return now !== then && isSameOrRounded(own, then) && own !== now && !isStillRounded(own, then, now)
}
