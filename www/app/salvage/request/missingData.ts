import { marketIds } from '../marketsFormula.ts'
import type { RequestCheck } from '../records.ts'

const prefix = 'missing.salvage.'

/** What a request lacks: the message keys, each once, and the members of the salvage record whose fields are to be marked. */
export function missingIn(check: RequestCheck): { salvageErrors: string[]; members: Set<string> } {
  const found = marketIds.flatMap((id) => (check[id]?.error ? check[id].errors.map((key) => ({ id, key })) : []))
  const members = found
    .filter(({ id, key }) => key.startsWith(prefix) && (id === 'carvalue' || !key.startsWith(`${prefix}cv_`)))
    .map(({ key }) => key.slice(prefix.length))
  return { salvageErrors: [...new Set(found.map(({ key }) => key))], members: new Set(members) }
}
