/** Makes the lines that a selection dialog offers out of parts and positions. */
import type {
  GraphicEntry,
  GroupKey,
  Maybe,
  PartOccurrence,
  RepairCode,
  RepairPosition,
  SelectablePart,
} from '../../model/records.ts'
import type { OldPart, OldPartSide } from './types.ts'

type Side = Pick<GraphicEntry, 'dvn' | 'dvn2' | 'rcsLeft' | 'rcsRight'>

const sidesOfPart = ({ dvnLeft, dvnRight, rcsLeft, rcsRight }: SelectablePart): Side => ({
  dvn: dvnLeft,
  rcsLeft,
  dvn2: dvnRight,
  rcsRight,
})

/**
 * Brings each occurrence into left and right, whichever side it was drawn for. For B the sides
 * come from the part itself, and the numbers in the occurrence are not used.
 */
const sidesOfOccurrence: Record<PartOccurrence['side'], (occurrence: PartOccurrence, part: SelectablePart) => Side> = {
  B: (_, part) => sidesOfPart(part),
  L: ({ dvn, rcs, otherDvn, otherRcs }) => ({ dvn, rcsLeft: rcs, dvn2: otherDvn, rcsRight: otherRcs }),
  // The occurrence is the right side here, so its counterpart moves to the left: dvn 2 with
  // otherDvn 1 gives dvn 1 and dvn2 2.
  R: ({ dvn, rcs, otherDvn, otherRcs }) => ({ dvn: otherDvn, rcsLeft: otherRcs, dvn2: dvn, rcsRight: rcs }),
}

/** One line for each name that the part has in the drawing of the group, or in all drawings. */
export function entriesOfPart(part: SelectablePart, group: Maybe<GroupKey>): GraphicEntry[] {
  const { occ, desc, descId } = part
  // A part without occurrences still gets one line under its own name, whatever group was asked
  // for.
  if (!occ?.length) return [{ desc, descId, ...sidesOfPart(part) }]
  const firstByName = new Map<string, PartOccurrence>()
  for (const occurrence of occ)
    if ((!group || occurrence.group === group) && !firstByName.has(occurrence.desc))
      firstByName.set(occurrence.desc, occurrence)
  // Names are unique in the map, so the comparison need not handle equal ones.
  return [...firstByName.values()]
    .toSorted((a, b) => (a.desc < b.desc ? -1 : 1))
    .flatMap((occurrence) => {
      const sides = sidesOfOccurrence[occurrence.side]
      // The side comes from data, so a value outside the type is possible; it costs one line, not
      // the whole list.
      if (!sides) console.warn(`Unknown side ${occurrence.side}`)
      return sides ? [{ desc: occurrence.desc, descId: occurrence.descId, ...sides(occurrence, part) }] : []
    })
}

/**
 * Each letter is one code: 'EI' gives ['E', 'I'], and an empty or absent text gives undefined.
 */
const codes = (letters = ''): RepairCode[] | undefined => (letters ? [...letters] : undefined)

/** What the drawing offered when the position was made in it. */
export function entryOfPosition({
  zodInfo,
  processName,
  processNameTextNumber,
  ...position
}: RepairPosition): GraphicEntry {
  // Callers must pass a position that has zodInfo. In 'R|EI|100|E|' the last separator leaves a
  // fifth, empty field, which is ignored.
  const [side, rcs, otherDvn, otherRcs] = zodInfo!.split('|')
  const own = { dvn: position.processNumber, rcs: codes(rcs) }
  const other = { dvn: otherDvn ? Number.parseInt(otherDvn, 10) : undefined, rcs: codes(otherRcs) }
  // Only R puts the position on the right; any other value, even an empty one, puts it on the
  // left.
  const [left, right] = side === 'R' ? [other, own] : [own, other]
  return {
    desc: processName,
    descId: processNameTextNumber,
    polygon: position.polygon,
    dvn: left.dvn,
    rcsLeft: left.rcs,
    dvn2: right.dvn,
    rcsRight: right.rcs,
  }
}

/**
 * Spreading 0 or undefined adds nothing, so a side without a number leaves no key behind. The
 * values for et fields belong to the part and are repeated on both sides.
 */
export function convertPartToOldStructure(part: SelectablePart): OldPart {
  const { textNumber, lacquerMethods, desc, dvnLeft, dvnRight, rcsLeft, rcsRight } = part
  const sideOf = (dvn: number, repairCodes: Maybe<RepairCode[]>): OldPartSide => ({
    dvn,
    repairCodes,
    etBauart: part.lacquerPartType,
    etBauartOptKz: part.optimizationType,
  })
  return {
    stnr: textNumber,
    kzite: lacquerMethods,
    tooltiptext: desc,
    desc,
    ...(dvnLeft && { dvnleft: sideOf(dvnLeft, rcsLeft) }),
    ...(dvnRight && { dvnright: sideOf(dvnRight, rcsRight) }),
  }
}
