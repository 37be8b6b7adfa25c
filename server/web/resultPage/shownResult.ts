/** The one answer to which result a user has chosen: for what is sent, printed and ordered, on every web page. */
import { calculate, isItalian, type Costs } from '../../calculation/calculate.ts'
import { evaluatedResultOf } from '../../results/evaluation.ts'
import { sumsInSight } from '../../calculation/preview.ts'
import { formatted } from '../../calculation/reportTables.ts'
import {
  calcTypeIds,
  costsOfType,
  resultsOf,
  type ResultType,
  type TypedResult,
} from '../../calculation/resultTypes.ts'
import { entryOf } from '../../joinTables.ts'
import { filled, sayIn, textIn } from '../../language.ts'
import { isGlassAlone } from '../../calculation/glass.ts'
import type { Contract } from '../../contracts/contract.ts'
import type { Store } from '../../store.ts'
import { contractOf, type WebCall } from '../call.ts'
import { choiceIn, chooseResult } from '../conversations.ts'
import { goesByAlternatives, goesByGlass } from '../../calculation/chosenResult.ts'

const types: Record<string, ResultType> = { common: 'common', glass: 'glass', spo: 'spo' }

/** By which a repair is settled and billed: that of a colleague, too, but never its glass as a part of it. */
export function settledTypeOf(store: Store, contract: Contract): ResultType {
  if (goesByAlternatives(store, contract)) return 'spo'
  return isGlassAlone(contract) && goesByGlass(store, contract) ? 'glass' : 'common'
}

/** For whoever is told one total of a repair, and not of which result. */
export const billedCostsOf = (store: Store, contract: Contract): Costs =>
  costsOfType(contract, settledTypeOf(store, contract)) ?? calculate(contract)

/** With which one a user begins who has chosen none, and goes on when his own is gone. */
export const firstTypeOf = (call: WebCall): ResultType => settledTypeOf(call.store, contractOf(call))

/** For the part selection. The Italian edition begins with its own table. */
export function selectionResultOf(call: WebCall) {
  const contract = contractOf(call)
  const result = evaluatedResultOf(call.store, contract, call.language)
  return isItalian(contract) ? result : { ...result, ...billedIn(result, call) }
}

/** What the part selection shows beside its drawings, which changes with the choice of a result. */
function billedIn(result: ReturnType<typeof evaluatedResultOf>, call: WebCall) {
  const [contract, type] = [contractOf(call), firstTypeOf(call)]
  const sums = sumsInSight(contract, billedCostsOf(call.store, contract))
  // With alternative parts the vehicle may be worth its repair.
  const { evalWarnLevel = null, evalWarnDesc = null } = result[type] ?? result
  return { ...sums, evalWarnLevel, evalWarnDesc, defaultCalculationResult: type }
}

export function billedInSight(call: WebCall): object {
  const contract = contractOf(call)
  return isItalian(contract) ? {} : billedIn(evaluatedResultOf(call.store, contract, call.language), call)
}

/** Nothing when the contract has none at all. */
export function shownIn(results: TypedResult[], call: WebCall): TypedResult | undefined {
  const asked = call.parameters.get('calculationType')
  const id = asked ? calcTypeIds[entryOf(types, asked) ?? 'common'] : choiceIn(call.store, call.conversation)
  const chosen = results.find((result) => result.id === id)
  return chosen ?? results.find(({ type }) => type === firstTypeOf(call)) ?? results[0]
}

export const shownResultOf = (call: WebCall): TypedResult | undefined => shownIn(resultsOf(contractOf(call)), call)

/** Nothing until he has chosen one. */
export const chosenTypeOf = (call: WebCall): ResultType | undefined =>
  choiceIn(call.store, call.conversation) ? shownResultOf(call)?.type : undefined

/** Changes only what the user looks at, so it is allowed in a contract that is read-only. */
export const showResult = ({ store, conversation }: WebCall, type: ResultType): void =>
  chooseResult(store, conversation, calcTypeIds[type])

/**
 * By the names of the result's pages. Where nothing was chosen there, the choice made elsewhere holds, but not that of a result which is gone:
 * the page stays with the one that it had instead when it comes back.
 */
export function showResultNamed(call: WebCall, name: string): void {
  const type = entryOf(types, name.replace(/^italy/, '').toLowerCase()) ?? chosenTypeOf(call)
  if (type) showResult(call, type)
}

/** Its name and its total, for whoever is about to pass it on. */
export function resultNoteOf({ language }: WebCall, { name, costs: { gross, currency } }: TypedResult): string {
  const text = sayIn(language)('{0}: {1} with tax', '{0}: {1} mit MwSt.')
  return filled(text, textIn(language, name), `${formatted(gross, language, currency)} ${currency}`)
}

/** Where another calculation would go out than the one that a dialog has named: that one, for the next try, and what to tell. */
export function otherThanNamed(call: WebCall, named: string | null) {
  const shown = shownResultOf(call)
  if (!shown || !named) return undefined
  const resultNote = resultNoteOf(call, shown)
  const text = sayIn(call.language)(
    'The calculation has changed meanwhile ({0}). Press “Send” again to send it as it is now.',
    'Die Kalkulation hat sich inzwischen geändert ({0}). Drücken Sie noch einmal „Senden“, um sie so zu senden.',
  )
  return named === resultNote ? undefined : { resultNote, text: filled(text, resultNote) }
}

/** Says whose parts these are, where there is a choice. */
export function originOf(call: WebCall): string | undefined {
  const results = resultsOf(contractOf(call))
  const shown = shownIn(results, call)
  if (!shown || results.length < 2) return undefined
  const name = textIn(call.language, shown.name)
  return filled(sayIn(call.language)('Parts of the result “{0}”', 'Teile des Ergebnisses „{0}“'), name)
}
