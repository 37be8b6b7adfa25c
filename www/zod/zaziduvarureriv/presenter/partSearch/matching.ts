import type { Dvn, GroupKey, Maybe, PartOccurrence, SelectablePart } from '../../model/records.ts'

const spelledOut: Record<string, string> = { Ä: 'AE', Ö: 'OE', Ü: 'UE', ẞ: 'SS' }

/** Makers write the names of groups with umlauts or without. */
export const foldText = (text: string): string =>
  text.toLocaleUpperCase().replaceAll(/[ÄÖÜẞ]/g, (letter) => spelledOut[letter]!)

/** Every word must occur, in any order and case. A phrase in double quotes is one word. */
export function wordFilter(searchText: string): (text: string) => boolean {
  const words = [...searchText.toLowerCase().matchAll(/"([^"]+)"|[^\s"]+/g)].map(([word, phrase]) => phrase ?? word)
  return (text) => {
    const lower = text.toLowerCase()
    return words.every((word) => lower.includes(word))
  }
}

/** The stored parts stay as they are. */
export const removeHiddenParts = (parts: readonly SelectablePart[]): SelectablePart[] =>
  parts.flatMap((part) => {
    const { dvnLeft, dvnRight, hideLeft, hideRight, desc } = part
    const [isLeftHidden, isRightHidden] = [dvnLeft && hideLeft, dvnRight && hideRight]
    if (!isLeftHidden && !isRightHidden) return [part]
    if ((isLeftHidden || !dvnLeft) && (isRightHidden || !dvnRight)) return []
    const [, left, right] = /^(.*?)@(.*)$/s.exec(desc ?? '') ?? []
    return isLeftHidden
      ? [{ ...part, dvnLeft: null, desc: right?.trim() ?? desc }]
      : [{ ...part, dvnRight: null, desc: left?.trim() ?? desc }]
  })

export const formatDvns = ({ dvnLeft, dvnRight }: { dvnLeft?: Maybe<Dvn>; dvnRight?: Maybe<Dvn> }): string =>
  [dvnLeft, dvnRight].filter((dvn) => typeof dvn === 'number').join(' / ') || '-'

interface PartName {
  desc: Maybe<string>
  side?: PartOccurrence['side']
}

/** A part that occurs several times goes by the names that it has in this group. */
export function namesInGroup(part: SelectablePart, group: Maybe<GroupKey>): PartName[] {
  const occurrences = part.occ ?? []
  const here = occurrences.length < 2 ? [] : occurrences.filter((occurrence) => occurrence.group === group)
  if (here.length === 0) return [{ desc: part.desc }]
  return here
    .filter(({ desc }, index) => here.findIndex((other) => other.desc === desc) === index)
    .toSorted((a, b) => a.desc.localeCompare(b.desc))
}

export const nameText = (part: SelectablePart, group: Maybe<GroupKey>): string =>
  namesInGroup(part, group)
    .map(({ desc }) => desc?.replace('@', ' / '))
    .join(' ')

/** Searches all that the row of a part shows. */
export function findInGroup(parts: readonly SelectablePart[], group: GroupKey, searchText: string): SelectablePart[] {
  const isHit = wordFilter(searchText)
  return removeHiddenParts(parts).filter((part) =>
    isHit(`${formatDvns(part)}  ${nameText(part, group)}  ${part.partNo ?? ''}`),
  )
}
