import { isRefusal } from '../../fields/useSaving.ts'
import { refusalIn } from '../../shell/serverRequests.ts'
import type { ResultCodeEnvelope } from '../../shell/types.ts'

/** What the choice of a rim needs of an entry of the equipment. */
export interface Rim {
  getId(): unknown
  getDescription(): string | undefined
  isSelected(): boolean | undefined
  setSelected(isSelected: boolean): unknown
  storeProperty(path: string, value: unknown): Promise<unknown>
}

/**
 * Stores the rim that the user has just switched on or off. A vehicle has one kind of rim, so the others go off first. When a store fails,
 * what is not stored goes back to what the server has.
 */
export async function storeSelectedRim(rim: Rim, rims: readonly Rim[]): Promise<void> {
  const others = rims.filter((other) => other.isSelected() && other.getId() !== rim.getId())
  for (const other of others) other.setSelected(false)
  const changes = [...others, rim].map((entry) => ({ entry, isSelected: Boolean(entry.isSelected()) }))
  for (const [index, change] of changes.entries()) {
    try {
      const answer = await change.entry.storeProperty('selected', change.isSelected)
      if (isRefusal(answer)) throw refusalIn(answer as ResultCodeEnvelope)
    } catch (failure) {
      for (const { entry, isSelected } of changes.slice(index)) entry.setSelected(!isSelected)
      throw failure
    }
  }
}
