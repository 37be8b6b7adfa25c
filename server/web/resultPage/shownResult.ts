import { sayIn, textIn, filled } from '../../language.ts'
import { entryOf } from '../../joinTables.ts'
import { calcTypeIds, resultsOf, type ResultType, type TypedResult } from '../../calculation/resultTypes.ts'
import { contractOf, type WebCall } from '../call.ts'

const types: Record<string, ResultType> = { common: 'common', glass: 'glass', spo: 'spo' }

/** The result that the user looks at; the standard one when the contract has no such result, and nothing when it has none at all. */
export function shownResultOf(call: WebCall): TypedResult | undefined {
  const { parameters, conversation } = call
  const asked = parameters.get('calculationType')
  const id = asked ? calcTypeIds[entryOf(types, asked) ?? 'common'] : conversation.calcType
  const results = resultsOf(contractOf(call))
  return results.find((result) => result.id === id) ?? results[0]
}

/** Says whose parts these are, where there is a choice. */
export function originOf(call: WebCall): string | undefined {
  const [shown, results] = [shownResultOf(call), resultsOf(contractOf(call))]
  if (!shown || results.length < 2) return undefined
  const name = textIn(call.language, shown.name)
  return filled(sayIn(call.language)('Parts of the result “{0}”', 'Teile des Ergebnisses „{0}“'), name)
}
