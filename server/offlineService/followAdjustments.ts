import { isDeepStrictEqual } from 'node:util'
import { adjustmentKey, isOptional } from '../calculation/adjustments.ts'
import { resultsOf } from '../calculation/resultTypes.ts'
import type { Contract } from '../contracts/contract.ts'

const withoutValue = (key: string): string => key.slice(0, key.lastIndexOf(' '))

/** A discount that was left out counts again once it has another value, and goes on counting when the old one returns. */
export function followAdjustments(before: Contract, contract: Contract): void {
  const { omittedAdjustments: omitted = [] } = contract
  if (omitted.length === 0 || isDeepStrictEqual(before.costRateFactors, contract.costRateFactors)) return
  const offered = resultsOf({ ...contract, omittedAdjustments: [] }).flatMap(({ costs }) =>
    costs.adjustments.filter(isOptional).map(adjustmentKey),
  )
  const hasOtherValue = (key: string): boolean =>
    !offered.includes(key) && offered.some((own) => withoutValue(own) === withoutValue(key))
  contract.omittedAdjustments = omitted.filter((key) => !hasOtherValue(key))
}
