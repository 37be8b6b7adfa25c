import type { Dvn, EntriesOfGroup, GraphicEntry, Lookup, Maybe, SelectablePart } from '../../model/records.ts'

type PartsByDvn = Lookup<SelectablePart>

/**
 * The entries of the polygons, in order. An entry that stands for a DVN group brings the whole group once; with a single
 * polygon asked for, the group's entries of that polygon come first.
 */
export function entriesOfPolygons(index: Maybe<Lookup<GraphicEntry[]>>, polygons: readonly string[]): GraphicEntry[] {
  const taken = new Set<string>()
  return polygons.flatMap((polygon) =>
    (index?.[polygon] ?? []).flatMap((entry): readonly GraphicEntry[] => {
      if (!entry.dvnGr) return [entry]
      const group = String(entry.dvnGr)
      if (taken.has(group)) return []
      taken.add(group)
      const members = index?.[group] ?? []
      if (polygons.length > 1) return members
      const isHere = (member: GraphicEntry) => String(member.pos ?? '') === polygon
      return [...members.filter(isHere), ...members.filter((member) => !isHere(member))]
    }),
  )
}

/** The parts of the entries, each once; a drawing may name DVNs without a part. */
export function partsOfEntries(parts: PartsByDvn, entries: Maybe<readonly GraphicEntry[]>): SelectablePart[] {
  const dvns = (entries ?? []).flatMap((entry) => [entry.dvn, entry.dvn2])
  const found = dvns.map((dvn) => (dvn ? parts[dvn] : undefined)).filter((part) => part !== undefined)
  return [...new Set(found)]
}

function isHidden(parts: PartsByDvn, dvn: Maybe<Dvn>): boolean {
  const part = dvn ? parts[dvn] : undefined
  if (!part) return false
  return Boolean(part.dvnRight === dvn ? part.hideRight : part.hideLeft)
}

/** Takes out the sides that are not to be offered, on copies of the entries. */
export function removeHiddenEntries(parts: PartsByDvn, entries: readonly GraphicEntry[]): GraphicEntry[] {
  return entries.flatMap((entry): readonly GraphicEntry[] => {
    const hideLeft = isHidden(parts, entry.dvn)
    const hideRight = isHidden(parts, entry.dvn2)
    if (!hideLeft && !hideRight) return [entry]
    const shown = { ...entry }
    if (hideLeft) delete shown.dvn
    if (hideRight) delete shown.dvn2
    if (!shown.dvn && !shown.dvn2) return []
    const halves = entry.desc?.split('@') ?? []
    if (halves.length > 1) shown.desc = (hideLeft ? halves.slice(1).join('@') : halves[0]!).trim()
    return [shown]
  })
}

const codes = (list: Maybe<readonly string[]>): string => (list ?? []).join('')

export function removeDuplicateEntries(entries: readonly GraphicEntry[]): GraphicEntry[] {
  const seen = new Set<string>()
  return entries.filter((entry) => {
    const left = entry.dvn ? `${entry.dvn}${codes(entry.rcsLeft)}` : ''
    const right = entry.dvn2 ? `${entry.dvn2}${codes(entry.rcsRight)}` : ''
    const key = `${left}/${right}${entry.desc ?? ''}`
    if (seen.has(key)) return false
    seen.add(key)
    return true
  })
}

/** Entries with a right part alone first, then from the highest DVN down; for one DVN the code "E" comes first. */
export function compareEntriesByDvn(a: GraphicEntry, b: GraphicEntry): number {
  if (!a.dvn !== !b.dvn) return a.dvn ? 1 : -1
  if (a.dvn && b.dvn && a.dvn !== b.dvn) return b.dvn - a.dvn
  if (a.dvn2 && b.dvn2 && a.dvn2 !== b.dvn2) return a.dvn ? 0 : b.dvn2 - a.dvn2
  const side = a.dvn ? 'rcsLeft' : 'rcsRight'
  const text = (entry: GraphicEntry) => codes(entry[side]).replace('E', ' ')
  return text(a).localeCompare(text(b))
}

/** Adds the DVN drawn in a polygon to the index of a group that came without one. */
export function indexDvn(
  polygon: string,
  dvn: Dvn,
  parts: PartsByDvn,
  entriesByPolygon: EntriesOfGroup,
  polygonsByDvn: Record<string, string[]>,
): void {
  const polygons = (polygonsByDvn[dvn] ??= [])
  if (!polygons.includes(polygon)) polygons.push(polygon)
  const entries = (entriesByPolygon[polygon] ??= [])
  const part = parts[dvn]
  if (!part) return
  const isRight = part.dvnRight === dvn && part.dvnLeft !== dvn
  const side: GraphicEntry = isRight ? { dvn2: dvn, rcsRight: part.rcsRight } : { dvn, rcsLeft: part.rcsLeft }
  // The left and the right DVN of a part share one entry.
  const known = entries.find((entry) => [entry.dvn, entry.dvn2].some((other) => other && parts[other] === part))
  if (known) Object.assign(known, side)
  else entries.push({ ...side, desc: part.desc })
}
