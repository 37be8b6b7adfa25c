/** A repair cost or claim by hand that somebody has taken from the result with alternative parts or that for glass, which the case does not have. */
import { enteredSide } from '../../www/app/results/taxationFormula.ts'
import { isOfFormerAmount, isSameOrRounded } from '../calculation/money.ts'
import { costsOfType } from '../calculation/resultTypes.ts'
import type { ByHand, CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { goesByAlternatives } from '../web/conversations.ts'
import { selectedContract } from './amounts.ts'
import { sideOfRepair } from './repairByHand.ts'

type Taken = NonNullable<ByHand['otherResult']>

/** What is noted of each amount. */
const notes = { costs_repair: 'otherResult', claims_amount: 'otherClaim' } as const
type Block = keyof typeof notes

function costIn(store: Store, record: CaseRecord, block: Block, { type, side }: Omit<Taken, 'cost'>) {
  const contract = selectedContract(store, record)
  const counts = contract && (type === 'glass' || goesByAlternatives(store, contract))
  const costs = counts ? costsOfType(contract, type) : undefined
  return (block === 'claims_amount' ? costs?.claim : costs)?.[side]
}

/** To be noted when such an amount is entered. One that is also the calculation's comes from there. */
export function takenFromOtherResult(store: Store, record: CaseRecord, block: Block): Taken | undefined {
  const side = enteredSide(record, block)
  const own = sideOfRepair(record, block, side)
  if (!own || isSameOrRounded(own, sideOfRepair(record, block, side, '_zav'))) return undefined
  const results = (['spo', 'glass'] as const).map((type) => ({
    type,
    side,
    cost: costIn(store, record, block, { type, side }),
  }))
  return results.find((result): result is Taken => isSameOrRounded(own, result.cost))
}

/** Whether that result still comes to it, whatever else has changed in the calculation. */
export function isOfOtherResult(store: Store, record: CaseRecord, block: Block): boolean {
  const taken = record.by_hand?.[notes[block]]
  return (
    taken !== undefined && isSameOrRounded(sideOfRepair(record, block, taken.side), costIn(store, record, block, taken))
  )
}

/** Whether that result is another by now: other parts are chosen, or the maker's again, or the rates for glass were corrected. */
export function isOfFormerResult(store: Store, record: CaseRecord, block: Block): boolean {
  const taken = record.by_hand?.[notes[block]]
  if (!taken) return false
  const [own, then] = [sideOfRepair(record, block, taken.side), taken.cost]
  const now = costIn(store, record, block, taken) ?? sideOfRepair(record, block, taken.side, '_zav')
  return isOfFormerAmount(own, then, now)
}
