/** The record of a valuation need not hold all of its prices; the case's results have them. */
import { readPath, type DataRecord } from '../entities/paths.ts'
import { memberOf, partOf, type ResultBlock } from '../results/resultsFormula.ts'
import { numberIn } from '../results/taxationFormula.ts'
import type { CaseValuation } from './caseValuation.ts'
import { priceOfBlock } from './priceBlocksFormula.ts'
import type { TabServices } from './tab/valuationPage.ts'

const blocks = Object.keys(priceOfBlock) as (keyof typeof priceOfBlock & ResultBlock)[]
const sides = [
  ['net', ''],
  ['gross', '_gross'],
] as const

const members = blocks.flatMap((block) =>
  sides.map(([side, end]) => ({
    path: `valuation.results.${priceOfBlock[block]}${end}`,
    from: `${partOf(block)}.${memberOf(block, side)}`,
  })),
)

/** After a run the server is asked for what it has found; later for what the case holds, which somebody may have corrected. */
export async function addMissingPrices(
  { caseService, valuationService }: Pick<TabServices, 'caseService' | 'valuationService'>,
  valuation: CaseValuation,
  isNew: boolean,
): Promise<void> {
  const missing = members.filter(({ path }) => numberIn(valuation.getProperty(path)) === undefined)
  if (!valuation.isValuated() || missing.length === 0) return
  const id = valuation.getCaseId()
  const results: DataRecord | undefined = isNew
    ? (await valuationService.getValuationResults(id)).content
    : readPath((await caseService.get(id)).casedata, 'result')
  for (const { path, from } of missing) {
    const amount = numberIn(readPath(results, from))
    if (amount !== undefined) valuation.setProperty(path, amount)
  }
}
