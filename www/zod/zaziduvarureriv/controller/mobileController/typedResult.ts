/** What was typed into an Italian result but not saved. It waits on the device, should the app be killed, and comes back into its fields. */
import type { TypedRow } from '../../presenter/calcResultPositions/types.ts'
import type { TypedRate } from '../../presenter/italiaSummary/state.ts'
import { contractFolder, findData, saveDataForOffline } from './storedFiles.ts'
import type { ContractId } from './types.ts'

interface TypedResult {
  rows: TypedRow[]
  rates: TypedRate[]
}
type Panel = keyof TypedResult

const file = 'typedResult'

/** Of the contract that is shown. On the web there is none: the browser asks before the page is left. */
let kept: { folder: string; typed: TypedResult; taken: Set<Panel> } | null = null

/** Tells whether anything waits. */
export async function findTypedResult(contractId: ContractId): Promise<boolean> {
  const folder = contractFolder(contractId)
  const typed = (await findData<TypedResult>(folder, file).catch(console.error)) ?? { rows: [], rates: [] }
  kept = { folder, typed, taken: new Set() }
  return typed.rows.length + typed.rates.length > 0
}

/** What waits for a panel. It is handed out once; from then on the panel says what is to be kept. */
export function takeTyped<Own extends Panel>(panel: Own): TypedResult[Own] {
  if (!kept || kept.taken.has(panel)) return []
  kept.taken.add(panel)
  return kept.typed[panel]
}

export async function keepTyped<Own extends Panel>(panel: Own, typed: TypedResult[Own]): Promise<void> {
  const own = kept
  if (!own?.taken.has(panel) || JSON.stringify(typed) === JSON.stringify(own.typed[panel])) return
  const latest = { ...own.typed, [panel]: typed }
  own.typed = latest
  // One tap may change many fields; they are written together.
  await Promise.resolve()
  if (own.typed !== latest) return
  await saveDataForOffline(own.folder, file, latest).catch((error: unknown) =>
    console.error('What was typed into the result was not stored', error),
  )
}

/** What the user has seen and given up goes. What no panel has shown, as without a connection, waits for a later visit. */
export async function leaveTypedResult(isGivenUp: boolean): Promise<void> {
  const writing = isGivenUp ? [keepTyped('rows', []), keepTyped('rates', [])] : []
  kept = null
  await Promise.all(writing)
}
