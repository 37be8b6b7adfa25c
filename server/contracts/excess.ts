/**
 * Each calculation has its own kind of cover and its own excess. The results of the case name that of the selected one, by the kind of cover that
 * it is for; before the first calculation they are all that is known.
 */
import { numberIn } from '../../www/app/results/taxationFormula.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Contract, Insurance } from './contract.ts'
import { canHaveDeductible } from './deductible.ts'

const [ofFullCover, ofPartialCover, share] = [
  'deductible_fullcoverage',
  'deductible_partialcoverage',
  'deductible_percentage',
] as const
export const excessMembers: string[] = [ofFullCover, ofPartialCover, share]

/** While nobody knows the kind of cover, either can be meant. */
const membersFor = (coverType: string | undefined) =>
  coverType === '1' ? [ofPartialCover] : coverType ? [ofFullCover] : [ofFullCover, ofPartialCover]

/** The excess that the results name for this kind of cover. */
export function excessNamed({ result }: CaseRecord, coverType: string | undefined): Insurance['deductible'] {
  const { vehicle } = result
  const [amount, other] = new Set(membersFor(coverType).flatMap((name) => numberIn(vehicle[name]) ?? []))
  const percent = numberIn(vehicle[share])
  // Of two that could be meant nobody knows which is due.
  return (amount === undefined && percent === undefined) || other !== undefined ? undefined : { amount, percent }
}

/** To be called when another calculation counts, or has another excess. What is named for the other kind of cover waits there. */
export function nameExcess({ result }: CaseRecord, { insurance, profile }: Contract): void {
  if (!canHaveDeductible({ insurance, profile })) return
  const { deductible, coverType } = insurance
  const [first, second] = membersFor(deductible?.ofCover ?? coverType)
  const { vehicle } = result
  const name = second && numberIn(vehicle[second]) !== undefined ? second : first!
  for (const [member, value] of [
    [name, deductible?.amount],
    [share, deductible?.percent],
  ] as const)
    if ((vehicle[member] ?? undefined) !== value) vehicle[member] = value ?? null
}
