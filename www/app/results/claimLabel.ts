import { numberIn } from './taxationFormula.ts'

type Members = Record<string, unknown>

/** By the type of the claim, if it is an insurer's. There is none on liability. */
const excessesOf: Partial<Record<string, string[]>> = {
  10: [],
  20: ['deductible_fullcoverage', 'deductible_percentage'],
  30: ['deductible_partialcoverage', 'deductible_percentage'],
}
const allExcesses = ['deductible_fullcoverage', 'deductible_partialcoverage', 'deductible_percentage']

interface ClaimOfCase {
  admin_data?: Members
  result?: { vehicle?: Members }
  calculation_values_source?: unknown
}

/** Whether an excess means anything for the case: its claim can have one, or somebody has entered one all the same. */
export const concernsExcess = ({ admin_data, result }: ClaimOfCase): boolean =>
  excessesOf[String(admin_data?.claim_type_id)]?.length !== 0 ||
  allExcesses.some((name) => numberIn(result?.vehicle?.[name]) !== undefined)

/** Sums of rounded amounts can differ by a few cents. */
const isAlike = (one: number, other: number): boolean => Math.abs(one - other) <= 0.05

/** What the claim is less by. Betterment is either deducted or only stated, and nobody knows which where an excess is off, too. */
function offClaim(amountOf: (name: string) => number) {
  const reductions = amountOf('costs_appreciation') + amountOf('costs_previous_damage')
  const betterment = amountOf('appreciation_net')
  const rest = amountOf('costs_repair_net') - reductions - amountOf('claims_amount_net')
  const excess = isAlike(rest, 0) || isAlike(rest, betterment) ? 0 : rest
  const isExcess = (amount: number): boolean => isAlike(amount, rest) || isAlike(amount, rest - betterment)
  return { excess, isExcess, isDeducted: reductions + betterment > 0 && !isAlike(reductions + rest, 0) }
}

/**
 * What to say beside the claim of a calculation or of a case. An excess that was entered on the web is off it, but one that only the results
 * of the case name is not. A claim that was agreed on may be less by anything.
 */
export function claimLabel(amounts: Members = {}, record: ClaimOfCase = {}): string {
  const amountOf = (name: string): number => numberIn(amounts[name] ?? amounts[`result_${name}`]) ?? 0
  const { excess, isExcess, isDeducted } = offClaim(amountOf)
  const names = excessesOf[String(record.admin_data?.claim_type_id)] ?? allExcesses
  const named = names.flatMap((name) => numberIn(record.result?.vehicle?.[name]) || [])
  if (excess) {
    const isOfCase = 'claims_amount_net' in amounts
    const known = [...named, offClaim((name) => amountOf(`${name}_zav`)).excess]
    const isAgreed =
      isOfCase && record.calculation_values_source !== 'ZAV' && !known.some((own) => isAlike(own, excess))
    if (excess < 0 || isAgreed) return 'results.group.claims_amount'
    // A share is known only to the server, and a small repair cost is taken up by any excess.
    const isComparable = !numberIn(record.result?.vehicle?.deductible_percentage) && amountOf('claims_amount_net') > 0
    if (named.length > 0 && isComparable && !named.some(isExcess)) return 'calculation.claimAfterOtherExcess'
    return isDeducted ? 'calculation.claim' : 'calculation.claimAfterExcess'
  }
  if (named.length > 0) return isDeducted ? 'calculation.claimBeforeExcess' : 'calculation.wholeBeforeExcess'
  return isDeducted ? 'calculation.afterDeductions' : 'results.group.claims_amount'
}
