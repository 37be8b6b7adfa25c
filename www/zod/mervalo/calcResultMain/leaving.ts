import { saveTypedBlanket } from './blanket.ts'
import { recalculate, recalculated } from './recalculation.ts'
import { hasSelections } from './selections.ts'
import { state } from './state.ts'

/** Each entry makes them anew. */
let unsavedBlanket: typeof state.typedBlanket = null

/**
 * What was ticked or typed on this page counts on the next one, too. Browsers of tablets would lose it without a word. After a failure, of
 * which the user has been told, the next tap leaves without it.
 */
export async function saveBeforeLeaving(goOn: () => void): Promise<void> {
  const { typedBlanket } = state
  // The server may take them by now.
  if (typedBlanket && !(await saveTypedBlanket(typedBlanket)) && typedBlanket !== unsavedBlanket) {
    unsavedBlanket = state.typedBlanket
    return
  }
  await recalculated()
  if (hasSelections() && !state.hasRecalculationFailed) {
    await recalculate()
    if (state.hasRecalculationFailed) return
  }
  goOn()
}
