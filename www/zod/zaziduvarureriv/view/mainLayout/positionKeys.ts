import type { Maybe } from '../../model/records.ts'

/** Nearer to an edge than this, in pixels, a floating window snaps to it. */
const snapDistance = 10

/** One direction: an area inside the main panel, and the window that floats in it. */
export interface Axis {
  /** Letters of the edges, the near one first. */
  edges: readonly [string, string]
  /** From the edges of the main panel to those of the area. */
  before: number
  after: number
  room: number
  size: number
}

/** Distance of the window from the near or from the far edge of the main panel. */
interface Place {
  part: string
  near?: number
  far?: number
}

/**
 * The two parts of a position key: "r,300" is held at the right edge and stands 300 pixels below the top. Without a comma it
 * is no key.
 */
export function splitKey(key: Maybe<string>): [string, string] {
  const comma = key?.indexOf(',') ?? -1
  return comma < 0 ? ['l', 't'] : [key!.slice(0, comma), key!.slice(comma + 1)]
}

function snap(part: string, { edges: [near, far], before, after, room, size }: Axis, padding: number): string {
  if (part === near || part === far) return part
  const position = Number.parseInt(part, 10)
  if (Number.isNaN(position) || position < before + padding + snapDistance) return near
  return position > room - after - size - padding - snapDistance ? far : String(position)
}

export function placeAlong(part: string, axis: Axis, padding: number): Place {
  const place = snap(part, axis, padding)
  // In an area that is too small the window reaches over its edge, but not over that of the main panel.
  const inPanel = (distance: number): number => Math.min(distance, Math.max(0, axis.room - axis.size))
  if (place === axis.edges[0]) return { part: place, near: inPanel(axis.before + padding) }
  if (place === axis.edges[1]) return { part: place, far: inPanel(axis.after + padding) }
  return { part: place, near: Number(place) }
}
