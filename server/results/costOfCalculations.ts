/**
 * A repair cost or claim by hand that somebody has added up from all calculations of the case, such as those before and after dismantling, or taken
 * from one that isn't selected. It doesn't follow them, but is named once they come to another.
 */
import { memberOf } from '../../www/app/results/resultsFormula.ts'
import { enteredSide, numberIn } from '../../www/app/results/taxationFormula.ts'
import { isOfFormerAmount, isSameOrRounded, sum } from '../calculation/money.ts'
import type { ByHand, CaseRecord } from '../samples/caseRecord.ts'
import { sideOfRepair } from './repairByHand.ts'

type Taken = NonNullable<ByHand['ofCalculations']>

/** What is noted of each amount. */
const notes = { costs_repair: 'ofCalculations', claims_amount: 'claimOfCalculations' } as const
type Block = keyof typeof notes

/** Nothing once all of them are deleted. */
function totalIn({ calculations }: CaseRecord, block: Block, { of, side }: Omit<Taken, 'total'>): number | undefined {
  const meant = calculations.calculations.filter(({ id }) => of.includes(id))
  const totals = meant.flatMap((own) => numberIn(own[`result_${memberOf(block, side)}`]) ?? [])
  return totals.length > 0 ? sum(totals) : undefined
}

/** To be noted when such an amount is entered. One that is also the selected calculation's comes from there. */
export function takenFromCalculations(record: CaseRecord, block: Block): Taken | undefined {
  const side = enteredSide(record, block)
  const own = sideOfRepair(record, block, side)
  if (!own || isSameOrRounded(own, sideOfRepair(record, block, side, '_zav'))) return undefined
  const { calculations, selected } = record.calculations
  const all = calculations.map(({ id }) => id)
  const taken = [all, ...all.filter((id) => id !== selected).map((id) => [id])].flatMap((of) => {
    const total = totalIn(record, block, { of, side })
    return total ? { of, side, total } : []
  })
  return taken.find(({ total }) => total === own) ?? taken.find(({ total }) => isSameOrRounded(own, total))
}

/** Whether they still come to it, whichever of them is selected by now. */
export function isOfCalculations(record: CaseRecord, block: Block): boolean {
  const taken = record.by_hand?.[notes[block]]
  return taken !== undefined && isSameOrRounded(sideOfRepair(record, block, taken.side), totalIn(record, block, taken))
}

export function isOfFormerCalculations(record: CaseRecord, block: Block): boolean {
  const taken = record.by_hand?.[notes[block]]
  if (!taken) return false
  const [own, then, now] = [sideOfRepair(record, block, taken.side), taken.total, totalIn(record, block, taken)]
  return isOfFormerAmount(own, then, now)
}
