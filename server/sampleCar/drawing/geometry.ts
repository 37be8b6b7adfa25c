/** Points on the paper, in drawing units, and in the car, in millimetres: rearwards, to the right-hand side, upwards. */
export type Point = readonly [number, number]
export type Space = readonly [number, number, number]

export const add = (a: Space, b: Space): Space => [a[0] + b[0], a[1] + b[1], a[2] + b[2]]
export const times = (a: Space, factor: number): Space => [a[0] * factor, a[1] * factor, a[2] * factor]
export const minus = (a: Space, b: Space): Space => [a[0] - b[0], a[1] - b[1], a[2] - b[2]]
export const dot = (a: Space, b: Space): number => a[0] * b[0] + a[1] * b[1] + a[2] * b[2]
export const cross = (a: Space, b: Space): Space => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
]
export const unit = (a: Space): Space => times(a, 1 / (Math.hypot(...a) || 1))

/** Counted around a closed line: after the last item comes the first, and before the first (at -1) the last. */
export function itemAt<Item>(items: readonly Item[], index: number): Item {
  const item = items.at(index % items.length)
  if (item === undefined) throw new RangeError('An empty line has no points')
  return item
}

/** Each point of an open line but the last, with the next one. */
export const stepsOf = (line: readonly Point[]): [from: Point, to: Point][] =>
  line.slice(1).map((to, index) => [itemAt(line, index), to])

export const between = (a: Point, b: Point, share: number): Point => [
  a[0] + (b[0] - a[0]) * share,
  a[1] + (b[1] - a[1]) * share,
]
export const distance = (a: Point, b: Point): number => Math.sqrt((a[0] - b[0]) ** 2 + (a[1] - b[1]) ** 2)

interface Knot {
  at: Point
  /** Radius of a corner, 0 for a sharp one; a knot without it is passed smoothly. */
  corner?: number
}

/** Cuts a text into knots: "x,y" is passed smoothly, "x,y!" is a sharp corner, "x,y^30" a corner of radius 30. */
function knotsOf(text: string): Knot[] {
  return text
    .trim()
    .split(/\s+/)
    .map((word) => {
      const match = /^(-?[\d.]+),(-?[\d.]+)(?:(!)|\^([\d.]+))?$/.exec(word)
      if (!match) throw new Error(`Not a point of an outline: ${word}`)
      const at: Point = [Number(match[1]), Number(match[2])]
      if (match[3]) return { at, corner: 0 }
      return match[4] ? { at, corner: Number(match[4]) } : { at }
    })
}

/** A smooth line through all points of one run between two corners. */
function spline(points: Point[], closed: boolean): Point[] {
  if (points.length < 3 && !closed) return points
  const at = (index: number): Point => {
    if (!closed && index < 0) return between(itemAt(points, 0), itemAt(points, 1), -1)
    if (!closed && index >= points.length) return between(itemAt(points, -1), itemAt(points, -2), -1)
    return itemAt(points, index)
  }
  const result: Point[] = []
  const spans = closed ? points.length : points.length - 1
  for (let span = 0; span < spans; span++) {
    const [before, from, to, after] = [at(span - 1), at(span), at(span + 1), at(span + 2)]
    // Tangents as long as the span itself, so that unevenly spaced points make no loops.
    const length = distance(from, to)
    const tangent = (a: Point, b: Point): Point => {
      const whole = distance(a, b) || 1
      return [((b[0] - a[0]) / whole) * length, ((b[1] - a[1]) / whole) * length]
    }
    const [start, end] = [tangent(before, to), tangent(from, after)]
    const steps = 8
    for (let step = 0; step < steps; step++) {
      const t = step / steps
      const [t2, t3] = [t * t, t * t * t]
      const weight = [2 * t3 - 3 * t2 + 1, t3 - 2 * t2 + t, 3 * t2 - 2 * t3, t3 - t2] as const
      result.push([
        weight[0] * from[0] + weight[1] * start[0] + weight[2] * to[0] + weight[3] * end[0],
        weight[0] * from[1] + weight[1] * start[1] + weight[2] * to[1] + weight[3] * end[1],
      ])
    }
  }
  if (!closed) result.push(itemAt(points, -1))
  return result
}

/** Shortens a run at its start by a length along the line. */
function trimStart(run: Point[], length: number): Point[] {
  let left = length
  for (const [index, [from, to]] of stepsOf(run).entries()) {
    const part = distance(from, to)
    if (part > left) return [between(from, to, left / part), ...run.slice(index + 1)]
    left -= part
  }
  return run.slice(-1)
}
const trimEnd = (run: Point[], length: number): Point[] => trimStart(run.toReversed(), length).toReversed()
const lengthOf = (run: Point[]): number => stepsOf(run).reduce((sum, [from, to]) => sum + distance(from, to), 0)

/** Long straight pieces are divided, so that they can follow a curved surface. */
function divide(points: Point[], longest: number, closed: boolean): Point[] {
  const result: Point[] = []
  points.forEach((point, index) => {
    result.push(point)
    const next = points[index + 1] ?? (closed ? points[0] : undefined)
    if (!next) return
    const pieces = Math.ceil(distance(point, next) / longest)
    for (let piece = 1; piece < pieces; piece++) result.push(between(point, next, piece / pieces))
  })
  return result
}

function bend(corner: Point, from: Point, to: Point): Point[] {
  return [0.25, 0.5, 0.75].map((t) => {
    const [a, b] = [between(from, corner, t), between(corner, to, t)]
    return between(a, b, t)
  })
}

const known = new Map<string, Point[]>()

/** The points of a line that is written as text (see `knotsOf`). */
export function line(text: string, { closed = false, longest = 90 } = {}): Point[] {
  const key = `${closed}/${longest}/${text}`
  const found = known.get(key)
  if (found) return found
  const all = knotsOf(text)
  // Halves that are written apart share their ends.
  const knots = all.filter((knot, index) => {
    const before = index || closed ? itemAt(all, index - 1) : undefined
    return !before || distance(before.at, knot.at) > 0
  })
  const first = closed ? knots.findIndex((knot) => knot.corner !== undefined) : 0
  let points: Point[]
  if (first < 0) {
    points = spline(
      knots.map((knot) => knot.at),
      true,
    )
  } else {
    const ordered = closed ? [...knots.slice(first), ...knots.slice(0, first), itemAt(knots, first)] : knots
    let run = ordered.slice(0, 1)
    const runs = [run]
    ordered.slice(1).forEach((knot, index) => {
      run.push(knot)
      if (knot.corner !== undefined && index < ordered.length - 2) runs.push((run = [knot]))
    })
    points = joinRuns(runs, closed)
  }
  const result = divide(points, longest, closed)
  known.set(key, result)
  return result
}

function joinRuns(runs: Knot[][], closed: boolean): Point[] {
  const lines = runs.map((run) =>
    spline(
      run.map((knot) => knot.at),
      false,
    ),
  )
  const room = lines.map((points) => lengthOf(points) * 0.48)
  const radius = runs.map((run, index) => {
    const before = index || closed ? itemAt(room, index - 1) : 0
    return Math.min(itemAt(run, 0).corner ?? 0, before, itemAt(room, index))
  })
  const result: Point[] = []
  lines.forEach((points, index) => {
    const isEnd = !closed && index === lines.length - 1
    const [atStart, atEnd] = [itemAt(radius, index), isEnd ? 0 : itemAt(radius, index + 1)]
    let rest = atStart ? trimStart(points, atStart) : points
    if (atEnd) rest = trimEnd(rest, atEnd)
    result.push(...rest)
    if (atEnd) {
      const next = itemAt(lines, index + 1)
      result.push(...bend(itemAt(next, 0), itemAt(rest, -1), itemAt(trimStart(next, atEnd), 0)))
    } else if (!isEnd) result.pop()
  })
  return result
}

/** Leaves out the points that change a line by less than the tolerance. */
export function simplify(points: Point[], tolerance = 0.03): Point[] {
  if (points.length < 3 || tolerance <= 0) return points
  const keep = new Uint8Array(points.length)
  keep[0] = keep[points.length - 1] = 1
  const open = [0, points.length - 1]
  while (open.length) {
    const [end, start] = [open.pop()!, open.pop()!]
    const [[ax, ay], [bx, by]] = [itemAt(points, start), itemAt(points, end)]
    const [spanX, spanY] = [bx - ax, by - ay]
    const base = Math.sqrt(spanX * spanX + spanY * spanY)
    let farthest = 0
    let most = tolerance * (base || 1)
    for (let index = start + 1; index < end; index++) {
      const [x, y] = itemAt(points, index)
      const away = base
        ? Math.abs(spanX * (ay - y) - (ax - x) * spanY)
        : Math.sqrt((x - ax) * (x - ax) + (y - ay) * (y - ay))
      if (away > most) {
        farthest = index
        most = away
      }
    }
    if (!farthest) continue
    keep[farthest] = 1
    open.push(start, farthest, farthest, end)
  }
  return points.filter((_, index) => keep[index])
}

/** Twice the area; positive when the corners run clockwise on paper, where y grows downwards. */
export const turn = (points: Point[]): number =>
  points.reduce((sum, [x, y], index) => {
    const [nextX, nextY] = itemAt(points, index + 1)
    return sum + x * nextY - nextX * y
  }, 0)

export const clockwise = (points: Point[]): Point[] => (turn(points) < 0 ? points.toReversed() : points)

/** The tightest outline without dents around all points. */
export function hull(points: Point[]): Point[] {
  const sorted = points.toSorted((a, b) => a[0] - b[0] || a[1] - b[1])
  const half = (list: Point[]): Point[] => {
    const chain: Point[] = []
    for (const point of list) {
      while (chain.length > 1) {
        const [a, b] = [itemAt(chain, -2), itemAt(chain, -1)]
        if ((b[0] - a[0]) * (point[1] - a[1]) - (b[1] - a[1]) * (point[0] - a[0]) > 1e-9) break
        chain.pop()
      }
      chain.push(point)
    }
    return chain.slice(0, -1)
  }
  return [...half(sorted), ...half(sorted.toReversed())]
}

/** The middle of the rectangle around all points. */
export function middleOf(points: readonly Point[]): Point {
  const [xs, ys] = [points.map(([x]) => x), points.map(([, y]) => y)]
  return [(Math.min(...xs) + Math.max(...xs)) / 2, (Math.min(...ys) + Math.max(...ys)) / 2]
}

export function inside([x, y]: Point, polygon: Point[]): boolean {
  let result = false
  let b = polygon.at(-1)
  for (const a of polygon) {
    if (b && a[1] > y !== b[1] > y && x < ((b[0] - a[0]) * (y - a[1])) / (b[1] - a[1]) + a[0]) result = !result
    b = a
  }
  return result
}
