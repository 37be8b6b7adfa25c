import type { GraphicEntry, Lookup, Maybe, RepairCode } from '../../model/records.ts'
import type { Choice } from './selectionWindow.ts'

/** The codes offered for one side of an entry, completed for the part of its left DVN. */
type CompleteCodes = (codes: readonly RepairCode[], entry: GraphicEntry) => readonly string[]

/** Which polygons offer the chosen repair code on the chosen sides. */
export function divideBySelectability(
  index: Lookup<GraphicEntry[]>,
  choice: Choice,
  complete: CompleteCodes,
): { selectable: string[]; unselectable: string[] } {
  const offers = (codes: Maybe<readonly RepairCode[]>, entry: GraphicEntry): boolean =>
    Boolean(codes) && complete(codes!, entry).includes(choice.repairCode)
  const isOffered = (entry: GraphicEntry): boolean => {
    if (entry.dvnGr) return false
    if (!entry.dvn2) return choice.single && offers(entry.rcsLeft, entry)
    return (choice.left && offers(entry.rcsLeft, entry)) || (choice.right && offers(entry.rcsRight, entry))
  }
  const isSelectable = (key: string): boolean => (index[key] ?? []).some(isOffered)
  const isReached = (key: string): boolean =>
    isSelectable(key) || (index[key] ?? []).some(({ dvnGr }) => dvnGr && isSelectable(String(dvnGr)))

  const polygons = Object.keys(index).filter((key) => !key.startsWith('g'))
  const selectable = new Set(polygons.filter(isReached))
  return { selectable: [...selectable], unselectable: polygons.filter((polygon) => !selectable.has(polygon)) }
}
