import { numberIn } from './taxationFormula.ts'

type Members = Record<string, unknown>

const excesses = ['deductible_fullcoverage', 'deductible_partialcoverage', 'deductible_percentage']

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
export const claimLabel = (amounts: Members = {}, { vehicle = {} }: { vehicle?: Members } = {}): string =>
  excesses.some((name) => numberIn(vehicle[name])) && !isExcessOff(amounts)
    ? 'calculation.claimBeforeExcess'
    : 'calculation.claim'
