import { readPath, type DataRecord } from '../../entities/paths.ts'
import { blocksLessRepair, priceOfBlock } from '../../valuation/priceBlocksFormula.ts'
import { memberOf, partOf } from '../resultsFormula.ts'
import { numberIn } from '../taxationFormula.ts'
import type { Results } from './results.ts'

/**
 * The repair costs with tax that a valuation has deducted, and the results that still hold a value which is less by them. Whoever reads
 * such a value would deduct the damage once more.
 */
export function deductedRepair(results: Results, valuation: DataRecord | undefined) {
  const found = (name: string): number | undefined => numberIn(readPath(valuation, `results.${name}_gross`))
  const cost = found('repair_costs')
  const blocks = blocksLessRepair.filter((block) => {
    const value = found(priceOfBlock[block])
    return cost && value !== undefined && numberIn(results[partOf(block)][memberOf(block, 'gross')]) === value
  })
  return { cost, blocks }
}
