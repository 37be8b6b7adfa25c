/**
 * Each calculation has its own kind of cover and its own excess. The case names those of the selected one; before the first calculation it is all
 * that is known.
 */
import { numberIn } from '../../www/app/results/taxationFormula.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { optionLists } from '../samples/settings.ts'
import type { Contract, Insurance } from './contract.ts'
import { canHaveDeductible } from './deductible.ts'

/** The kinds of cover by the claim types that are an insurer's. */
export const covers: Record<string, string> = { 10: '0', 20: '2', 30: '1' }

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

/** Where the case is no insurance claim, such as a lease return, it stays what it is. */
function nameKind({ admin_data: data }: CaseRecord, { insurance: { coverType } }: Contract): void {
  const [code, english] = optionLists.claim_types!.find(([type]) => type in covers && covers[type] === coverType) ?? []
  if (!code || code === data.claim_type_id || (data.claim_type_id && !covers[data.claim_type_id])) return
  Object.assign(data, { claim_type: english, claim_type_id: code, claim_type_code: code })
}

/** What is named for the other kind of cover waits there. */
function nameExcess({ result }: CaseRecord, { insurance, profile }: Contract): void {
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

/** To be called when another calculation counts, or has another cover or excess. */
export function nameCover(record: CaseRecord, contract: Contract): void {
  nameKind(record, contract)
  nameExcess(record, contract)
}
