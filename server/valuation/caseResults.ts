import { memberOf, partOf } from '../../www/app/results/resultsFormula.ts'
import { priceOfBlock } from '../../www/app/valuation/priceBlocksFormula.ts'
import type { ValuationResults } from '../../www/app/valuation/types.ts'
import { cents } from '../calculation/money.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { bodiesOf, titleOf } from './bodies.ts'
import { valuate } from './valuate.ts'

/** What the last run has found. Its bodies are named as the case names them now, since another language is no change. */
export function lastResultsOf(record: CaseRecord): ValuationResults | undefined {
  const results = record.valuation.results as ValuationResults | null | undefined
  if (!results) return undefined
  const titles = new Map(bodiesOf(record).map((body) => [body.id, titleOf(body)]))
  return { ...results, bodies: results.bodies.map((body) => ({ ...body, title: titles.get(body.id) ?? body.title })) }
}

const amountsOf = (results: ValuationResults) =>
  (Object.keys(priceOfBlock) as (keyof typeof priceOfBlock)[]).map((block) => {
    const [net, gross] = [results[priceOfBlock[block]], results[`${priceOfBlock[block]}_gross`]]
    const amounts = {
      [memberOf(block, 'net')]: net,
      [memberOf(block, 'tax')]: cents(gross - net),
      [memberOf(block, 'gross')]: gross,
    }
    return { part: partOf(block), amounts }
  })

/** From there the values reach the overview's chart, the results page and the report. */
export function writeCaseResults({ result }: CaseRecord, results: ValuationResults): void {
  result.valuation.replacement_value_tax_type = results.tax_type
  for (const { part, amounts } of amountsOf(results)) Object.assign(result[part], amounts)
}

/** What the last run has found, where another run would find another amount by now. */
function outdatedAmountsOf(record: CaseRecord) {
  const results = lastResultsOf(record)
  if (!results) return []
  const now = amountsOf(valuate(record))
  return amountsOf(results).flatMap(({ part, amounts }, index) =>
    Object.entries(amounts).flatMap(([name, amount]) =>
      now[index]!.amounts[name] === amount ? [] : { part, name, amount },
    ),
  )
}

export const isRunOutdated = (record: CaseRecord): boolean => outdatedAmountsOf(record).length > 0

/** The members of the case's results that still hold such an amount. */
export const outdatedValuesIn = (record: CaseRecord): string[] =>
  outdatedAmountsOf(record).flatMap(({ part, name, amount }) => (record.result[part][name] === amount ? name : []))

/** An amount that somebody has changed since stays. */
export function takeBackCaseResults({ result }: CaseRecord, results: ValuationResults): void {
  for (const { part, amounts } of amountsOf(results)) {
    const names = Object.keys(amounts)
    if (names.every((name) => result[part][name] === amounts[name])) for (const name of names) result[part][name] = null
  }
  const { valuation } = result
  if (valuation.replacement_value_gross === null && valuation.replacement_value_tax_type === results.tax_type)
    valuation.replacement_value_tax_type = null
}
