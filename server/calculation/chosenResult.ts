/** By which result a repair is settled on the web: another one than the standard, where somebody has chosen it. */
import type { Contract } from '../contracts/contract.ts'
import type { Store } from '../store.ts'
import { isSettledAsGlass } from './glass.ts'
import { optimisedCostsOf } from './optimisation.ts'
import { calcTypeIds } from './resultTypes.ts'

/** By user and contract: who prints or sends a calculation the next day means the result that he has chosen. */
export const choicesIn = (store: Store) => store.collection<{ calcType?: number }>('chosenResult')

/** A copied contract costs as much as the first. */
export function copyChoice(store: Store, from: string, to: string): void {
  const choice = choicesIn(store).get(from)
  if (choice) choicesIn(store).set(to, choice)
}

/** Whoever has chosen last: the case has one result for all. Alternative parts that are gone are no choice. */
export function lastChosen(store: Store, contract: Contract): number | undefined {
  const calcType = choicesIn(store).get(contract.id)?.calcType
  return calcType === calcTypeIds.spo && !optimisedCostsOf(contract) ? undefined : calcType
}

export const goesByAlternatives = (store: Store, contract: Contract): boolean =>
  lastChosen(store, contract) === calcTypeIds.spo

/** Also without a choice, where nothing but glass is repaired and has rates of its own. */
export function goesByGlass(store: Store, contract: Contract): boolean {
  const chosen = lastChosen(store, contract)
  return chosen === undefined ? isSettledAsGlass(contract) : chosen === calcTypeIds.glass
}
