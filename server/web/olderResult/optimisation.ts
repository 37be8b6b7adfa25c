import type { ChapterRecords } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import { standardCostsOf } from '../../calculation/calculate.ts'
import { sum } from '../../calculation/money.ts'
import { calcTypeIds } from '../../calculation/resultTypes.ts'
import type { ResultView } from './view.ts'

/** Of the parts that have an alternative. Both results have the same lines in the same order. */
export function spoDataOf({ calcType, contract, costs }: ResultView): ChapterRecords['spoData'] {
  if (calcType !== calcTypeIds.spo) return undefined
  const pairs = standardCostsOf(contract)
    .lines.map((original, index) => ({ original, alternative: costs.lines[index]! }))
    .filter(({ original, alternative }) => original.partNumber !== alternative.partNumber)
  return {
    before: sum(pairs.map(({ original }) => original.parts)),
    // Written as the page writes the amounts beside it.
    after: sum(pairs.map(({ alternative }) => alternative.parts)).toFixed(2),
  }
}
