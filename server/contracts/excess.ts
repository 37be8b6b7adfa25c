/**
 * An excess belongs to a kind of cover, as in a policy. The case keeps one for each, and its calculations have that of their own kind. Contracts
 * without a case keep their own.
 */
import { numberIn } from '../../www/app/results/taxationFormula.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { optionLists } from '../samples/settings.ts'
import type { Insurance } from './contract.ts'

/** The kinds of cover by the claim types that are an insurer's. */
export const covers: Record<string, string> = { 10: '0', 20: '2', 30: '1' }

const [ofFullCover, ofPartialCover, ofLiability, share] = [
  'deductible_fullcoverage',
  'deductible_partialcoverage',
  'deductible_liability',
  'deductible_percentage',
] as const
export const excessMembers: string[] = [ofFullCover, ofPartialCover, ofLiability, share]
const memberOfCover: Record<string, string> = { 0: ofLiability, 1: ofPartialCover, 2: ofFullCover }

/** While nobody knows the kind of cover, either can be meant. */
const membersFor = (coverType = ''): string[] =>
  coverType in memberOfCover ? [memberOfCover[coverType]!] : [ofFullCover, ofPartialCover]

type Excess = Insurance['deductible']

export const isSameExcess = (one: Excess, other: Excess): boolean =>
  one?.amount === other?.amount && one?.percent === other?.percent

/** What the case has for this kind of cover. */
export function excessNamed({ result }: CaseRecord, coverType: string | undefined): Excess {
  const { vehicle } = result
  const [amount, other] = new Set(membersFor(coverType).flatMap((name) => numberIn(vehicle[name]) ?? []))
  const percent = numberIn(vehicle[share])
  // Of two that could be meant nobody knows which is due.
  return (amount === undefined && percent === undefined) || other !== undefined ? undefined : { amount, percent }
}

/** Somebody has entered an excess for another kind of cover, but none for this one. Liability mostly has none. */
export const lacksExcess = (record: CaseRecord, { coverType, isInsuredEvent }: Insurance): boolean =>
  coverType !== '0' &&
  isInsuredEvent !== false &&
  !excessNamed(record, coverType) &&
  [ofFullCover, ofPartialCover].some((name) => numberIn(record.result.vehicle[name]))

const excessFor = (record: CaseRecord, { coverType, isInsuredEvent }: Insurance): Excess =>
  isInsuredEvent === false ? undefined : excessNamed(record, coverType)

export const hasExcessOf = (record: CaseRecord, insurance: Insurance): boolean =>
  isSameExcess(excessFor(record, insurance), insurance.deductible)

/** To be called when cover or case have changed. */
export function takeExcess(insurance: Insurance, record: CaseRecord): void {
  if (!hasExcessOf(record, insurance)) insurance.deductible = excessFor(record, insurance)
}

/** One that was entered in a calculation is that of its kind of cover. */
export function nameExcess(record: CaseRecord, { coverType, deductible }: Insurance): void {
  if (isSameExcess(excessNamed(record, coverType), deductible)) return
  const { vehicle } = record.result
  const members = membersFor(coverType)
  const name = members.find((own) => numberIn(vehicle[own]) !== undefined) ?? members[0]!
  Object.assign(vehicle, { [name]: deductible?.amount ?? null, [share]: deductible?.percent ?? null })
}

/** The case names the kind of the selected calculation. Where it is no insurance claim, such as a lease return, it stays what it is. */
export function nameKind({ admin_data: data }: CaseRecord, coverType: string | undefined): void {
  const [code, english] = optionLists.claim_types!.find(([type]) => type in covers && covers[type] === coverType) ?? []
  if (!code || code === data.claim_type_id || (data.claim_type_id && !covers[data.claim_type_id])) return
  Object.assign(data, { claim_type: english, claim_type_id: code, claim_type_code: code })
}
