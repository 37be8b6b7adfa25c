/** With the option for it, what of a case's calculation is glass is printed apart: an insurer may settle it by other rates. */
import type { Content } from 'pdfmake'
import { isGlassAlone } from '../calculation/glass.ts'
import { resultsOf, type TypedResult } from '../calculation/resultTypes.ts'
import { allowedCaseRates } from '../costRates/caseLocks.ts'
import { withRates } from '../costRates/rates.ts'
import { sayIn, type WrittenLanguage } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { paragraph } from '../pdf/blocks.ts'
import type { Calculation } from '../samples/caseRecord.ts'

export function separateGlassOf(contract: Contract, calculation: Calculation): TypedResult[] {
  const { CalculationFactor } = allowedCaseRates(contract, calculation)
  const { isGlassCalculation, isGlassCalculationWithoutWork } = CalculationFactor ?? {}
  if (!isGlassCalculation) return []
  const calculated = { ...contract, ...contract.resultBasis }
  const options = { CalculationFactor: { isGlassCalculation, isGlassCalculationWithoutWork } }
  const costRateFactors = withRates(calculated.costRateFactors, options)
  return resultsOf({ ...calculated, costRateFactors }).filter(({ type }) => type === 'glass')
}

/** Whoever reads it beside another calculation must not add them. Where nothing else is repaired, one of them is the bill. */
export function glassNote(contract: Contract, language: WrittenLanguage): Content {
  const say = sayIn(language)
  const note = isGlassAlone(contract)
    ? say(
        'At the rates for glass. A calculation at other rates is for the same repair.',
        'Nach den Sätzen für Glas. Eine Kalkulation nach anderen Sätzen betrifft dieselbe Reparatur.',
      )
    : say(
        'The glass alone, at the rates for glass. The calculation of the whole repair already includes it, at its own rates.',
        'Nur das Glas, nach den Sätzen für Glas. In der Kalkulation der gesamten Reparatur ist es bereits enthalten, nach deren Sätzen.',
      )
  return paragraph(note)
}
