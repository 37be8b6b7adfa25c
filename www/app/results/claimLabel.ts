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
}

/** Sums of rounded amounts can differ by a few cents. */
const rounding = 0.05

/** Betterment is either deducted or only stated. */
function isExcessOff(amounts: Members): boolean {
  const amountOf = (name: string): number => numberIn(amounts[name] ?? amounts[`result_${name}`]) ?? 0
  const reductions = amountOf('costs_appreciation') + amountOf('costs_previous_damage')
  const left = amountOf('costs_repair_net') - reductions - amountOf('claims_amount_net')
  return left > rounding && Math.abs(left - amountOf('appreciation_net')) > rounding
}

/**
 * What to say beside the claim of a calculation or of a case. An excess that was entered on the web is off it, but one that only the results
 * of the case name is not.
 */
export function claimLabel(amounts: Members = {}, { admin_data, result }: ClaimOfCase = {}): string {
  const excesses = excessesOf[String(admin_data?.claim_type_id)] ?? allExcesses
  const isNamed = excesses.some((name) => numberIn(result?.vehicle?.[name]))
  return isNamed && !isExcessOff(amounts) ? 'calculation.claimBeforeExcess' : 'calculation.claim'
}
