import type { Dvn, GraphicEntry } from '../../model/records.ts'

/** Single part, left, right or both parts of a pair; with "H" for hail damage. Empty without positions. */
export type HighlightState = '' | 'S' | 'L' | 'R' | 'B' | 'H' | 'HL' | 'HR'

interface Facts {
  /** Whether the positions of a part mark this polygon. */
  isMarked(dvn: Dvn): boolean
  isHail(dvn: Dvn): boolean
  /** Hail drawings tell hail on one side of a pair from hail on both. */
  isHailDrawing: boolean
}

export function highlightStateOf(entries: readonly GraphicEntry[], facts: Facts): HighlightState {
  /** Undefined without positions, else whether they are hail damage. The last entry decides. */
  let single: boolean | undefined
  let left: boolean | undefined
  let right: boolean | undefined
  for (const { dvn, dvn2 } of entries) {
    if (dvn && facts.isMarked(dvn)) {
      if (dvn2) left = facts.isHail(dvn)
      else single = facts.isHail(dvn)
    }
    if (dvn2 && facts.isMarked(dvn2)) right = facts.isHail(dvn2)
  }
  if (left !== undefined && right !== undefined) {
    if (left && right) return 'H'
    if (facts.isHailDrawing && (left || right)) return left ? 'HL' : 'HR'
    return 'B'
  }
  if (single !== undefined) return single ? 'H' : 'S'
  if (left !== undefined) return left ? 'HL' : 'L'
  if (right !== undefined) return right ? 'HR' : 'R'
  return ''
}
