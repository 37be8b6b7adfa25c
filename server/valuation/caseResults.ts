import { partOf, type ResultBlock } from '../../www/app/results/resultsFormula.ts'
import { between, memberNamesOf, membersOf, noteTaxation } from '../../www/app/results/taxationFormula.ts'
import type { Taxed } from '../../www/shared/taxFormula.ts'
import { blocksLessRepair, priceOfBlock } from '../../www/app/valuation/priceBlocksFormula.ts'
import type { ValuationResults } from '../../www/app/valuation/types.ts'
import { unpricedIn } from '../../www/app/valuation/unpricedFormula.ts'
import { unknownAggregates } from '../../www/app/vehicle/bodies/aggregateFormula.ts'
import { sum } from '../calculation/money.ts'
import { joined } from '../joined.ts'
import { entryOf, forgetEntry, isEntered } from '../results/entries.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { BodyRecord } from '../vehicleCatalogue/bodies.ts'
import { bodiesOf, bodiesWhenNew, entriesIn, titleOf } from './bodies.ts'
import { dayOfValuation, enteredDay, entriesOf, isManual } from './entries.ts'
import { extrasWhenNew } from './equipment.ts'
import { valuate } from './valuate.ts'

/** What the last run has found. Its bodies are named as the case names them now, since another language is no change. */
export function lastResultsOf(record: CaseRecord): ValuationResults | undefined {
  const results = record.valuation.results as ValuationResults | null | undefined
  if (!results) return undefined
  const titles = new Map(bodiesOf(record).map((body) => [body.id, titleOf(body)]))
  return { ...results, bodies: results.bodies.map((body) => ({ ...body, title: titles.get(body.id) ?? body.title })) }
}

/** Values by all that was known, before the first run. */
interface Estimate {
  results: ValuationResults
  /** On which they held. */
  day: string
}
const estimateOf = ({ valuation }: CaseRecord) => valuation.estimate as Estimate | undefined

/** From which the case's results have their values. */
export const sourceOf = (record: CaseRecord): ValuationResults | undefined =>
  lastResultsOf(record) ?? estimateOf(record)?.results

/**
 * The titles of the bodies that the case's values lack, also because the catalogue does not know them, and units of which it knows only the
 * make; also extras and tyres without a price. A value that the assessor has set himself may mean them, too. So may an amount of his that
 * is part of the value, for what the catalogue does not know.
 */
export function leftOutOfValue(record: CaseRecord, say: (english: string, german: string) => string): string {
  const [results, { product, values_source }] = [sourceOf(record), entriesOf(record)]
  if (!results || product !== 'ZAV' || values_source === 'ASSESSOR') return ''
  const isValued = ({ id }: BodyRecord): boolean => results.bodies.some((body) => body.id === id)
  const leftOut = bodiesOf(record).filter((body) => !isValued(body))
  const titles = (isKnown: boolean) => leftOut.filter(({ locked }) => Boolean(locked) === isKnown).map(titleOf)
  const included = bodiesOf(record).filter(isValued)
  const units = unknownAggregates(included, say('Auxiliary unit', 'Aggregat'))
  const unpriced = unpricedIn(record.vehicle_data, included, say('Unmounted tyres', 'Nicht montierte Reifen'))
  const unless = isManual(record)
    ? say(' (unless the base value means it)', ' (sofern nicht im Grundwert enthalten)')
    : results.increase_in_value_gross > 0
      ? say(' (unless the increase in value means it)', ' (sofern nicht in der Werterhöhung enthalten)')
      : ''
  return joined(
    [...titles(true), ...[...titles(false), ...units, ...unpriced].map((title) => title && title + unless)],
    '\n',
  )
}

/** The same of the case's replacement value. One that was entered since may mean it, too. */
export const leftOutOfReplacementValue: typeof leftOutOfValue = (record, say) =>
  valuesFoundIn(record, ['replacement_value']).length > 0 ? leftOutOfValue(record, say) : ''

/** Until the first run asks about the bodies, the vehicle is worth what it is with them. */
function withBodies(record: CaseRecord): CaseRecord {
  const vehicle_truck_bodies = bodiesOf(record).map((body) => ({
    ...body,
    valuation: { valuate: body.locked, ...entriesIn(body) },
  }))
  return { ...record, vehicle_data: { ...record.vehicle_data, vehicle_truck_bodies } }
}

const valuedOn = (record: CaseRecord, date: unknown): CaseRecord => ({
  ...record,
  valuation: { ...record.valuation, date, date_is_of_loss: false },
})

export function estimate(record: CaseRecord): ValuationResults {
  const results = valuate(withBodies(record))
  record.valuation.estimate = { results, day: dayOfValuation(record) } satisfies Estimate
  return results
}

/** What the vehicle has cost, with the extras and bodies that its value has. */
export function priceWhenNew(record: CaseRecord): number | undefined {
  const valued = lastResultsOf(record) ? record : withBodies(record)
  const { original_price_gross: price } = valuate(valued)
  return price
    ? sum([price, extrasWhenNew(record, record.vehicle_data.vehicle_equipment), bodiesWhenNew(valued)])
    : undefined
}

type Block = keyof typeof priceOfBlock
const allBlocks: readonly Block[] = Object.keys(priceOfBlock) as Block[]

const amountsOf = (results: ValuationResults) =>
  allBlocks.map((block) => {
    const price = priceOfBlock[block]
    return { block, part: partOf(block), amounts: membersOf(block, between(results[price], results[`${price}_gross`])) }
  })

/** From there the values reach the overview's chart, the results page and the report. */
export function writeCaseResults(record: CaseRecord, results: ValuationResults): void {
  const { result } = record
  noteTaxation(record, () => (result.valuation.replacement_value_tax_type = results.tax_type))
  for (const { part, amounts, block } of amountsOf(results)) {
    Object.assign(result[part], amounts)
    forgetEntry(record, block)
  }
}

/** What the valuation has found for this result of the case. */
export function valueFoundFor(record: CaseRecord, block: ResultBlock): Partial<Taxed> | undefined {
  const results = block in priceOfBlock ? sourceOf(record) : undefined
  if (!results) return undefined
  const price = priceOfBlock[block as Block]
  return between(results[price], results[`${price}_gross`])
}

/** What was found last, where another run would find another amount by now. */
function outdatedAmountsOf(record: CaseRecord) {
  const results = sourceOf(record)
  if (!results) return []
  // That a day has passed is no change.
  const estimated = () => withBodies(valuedOn(record, enteredDay(record) || estimateOf(record)?.day))
  const found = valuate(lastResultsOf(record) ? record : estimated())
  const now = amountsOf(found)
  return amountsOf(results).flatMap(({ part, amounts }, index) =>
    Object.entries(amounts).flatMap(([name, amount]) => {
      const anew = now[index]!.amounts[name]
      return anew === amount ? [] : { part, name, anew }
    }),
  )
}

export const isRunOutdated = (record: CaseRecord): boolean =>
  lastResultsOf(record) !== undefined && outdatedAmountsOf(record).length > 0

/** The members of the case's results that still hold such an amount. */
export const outdatedValuesIn = (record: CaseRecord): string[] =>
  outdatedAmountsOf(record).flatMap(({ part, name, anew }) => {
    const own = record.result[part][name] ?? null
    // By another taxation it has followed already.
    return own !== null && own !== anew && !isEntered(record, entryOf(name)) ? name : []
  })

/** The members of the case's results that hold a value which was found here. */
export function valuesFoundIn(record: CaseRecord, blocks = allBlocks): string[] {
  if (!sourceOf(record)) return []
  const found = blocks.filter((block) => !isEntered(record, block))
  return found.flatMap((block) =>
    memberNamesOf(block).filter((name) => (record.result[partOf(block)][name] ?? null) !== null),
  )
}

/** Those from which repair costs were deducted. */
export const valuesLessRepairIn = (record: CaseRecord): string[] => valuesFoundIn(record, blocksLessRepair)

/** What somebody has entered since stays. */
export function takeBackCaseResults(record: CaseRecord): void {
  const [{ result }, results] = [record, sourceOf(record)]
  if (!results) return
  for (const block of allBlocks.filter((own) => !isEntered(record, own)))
    Object.assign(result[partOf(block)], membersOf(block, {}))
  const { valuation } = result
  const isOfRun = record.valuation.taxation_is_usual || valuation.replacement_value_tax_type === results.tax_type
  if (valuation.replacement_value_gross === null && isOfRun) valuation.replacement_value_tax_type = null
}
