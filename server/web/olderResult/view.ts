import type { CalcType } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import { calculate, type Costs } from '../../calculation/calculate.ts'
import { writerFor, type Writer } from '../../calculation/result/writer.ts'
import { resultsOf, type TypedResult } from '../../calculation/resultTypes.ts'
import { contractOf, readOnlyReason, type WebCall } from '../call.ts'
import { shownIn } from '../resultPage/shownResult.ts'

/** What the record of a chapter is made from, with the words and the notation to write it in. */
export interface ResultView extends Writer {
  call: WebCall
  /** Of the type that the user looks at. */
  costs: Costs
  calcType: CalcType
  /** All that the contract has, the standard one first; none without positions. */
  results: TypedResult[]
  /** The stored result, and so the case, lags behind the contract. */
  isRecalcRequired: boolean
}

export function viewOf(call: WebCall): ResultView {
  const contract = contractOf(call)
  const results = resultsOf(contract)
  const shown = shownIn(results, call)
  const lagsBehind = contract.result ? contract.isResultObsolete : results.length > 0
  return {
    ...writerFor(contract, call.language),
    call,
    costs: shown?.costs ?? calculate(contract),
    calcType: (shown?.id ?? 1) as CalcType,
    results,
    isRecalcRequired: lagsBehind && !readOnlyReason(call, contract),
  }
}
