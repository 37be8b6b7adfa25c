import { clockwise, distance, inside, itemAt, stepsOf, turn, type Point } from './geometry.ts'

interface Edge {
  from: Point
  to: Point
  body: number
  cuts: number[]
  left: number
  right: number
  upper: number
  lower: number
}

const nameOf = (point: Point): string => `${point[0]},${point[1]}`

/** Rounded to a grid, without neighbours that fall onto one point. */
export function onGrid(points: readonly Point[], cells = 100): Point[] {
  const same = (a: Point | undefined, b: Point | undefined): boolean => a?.[0] === b?.[0] && a?.[1] === b?.[1]
  const result: Point[] = []
  for (const [x, y] of points) {
    const point: Point = [Math.round(x * cells) / cells, Math.round(y * cells) / cells]
    if (!same(point, result.at(-1))) result.push(point)
  }
  while (result.length > 1 && same(result[0], result.at(-1))) result.pop()
  return result
}

function cut(a: Edge, b: Edge): void {
  const [ax, ay] = [a.to[0] - a.from[0], a.to[1] - a.from[1]]
  const [bx, by] = [b.to[0] - b.from[0], b.to[1] - b.from[1]]
  const [gapX, gapY] = [b.from[0] - a.from[0], b.from[1] - a.from[1]]
  const spread = ax * by - ay * bx
  if (Math.abs(spread) < 1e-9) return
  const [onA, onB] = [(gapX * by - gapY * bx) / spread, (gapX * ay - gapY * ax) / spread]
  if (onA < -1e-6 || onA > 1 + 1e-6 || onB < -1e-6 || onB > 1 + 1e-6) return
  a.cuts.push(onA)
  b.cuts.push(onB)
}

const apart = (a: Edge, b: Edge): boolean =>
  a.right < b.left || b.right < a.left || a.lower < b.upper || b.lower < a.upper

function edgesOf(points: Point[], body: number): Edge[] {
  return points.map((from, index) => {
    const to = itemAt(points, index + 1)
    return {
      from,
      to,
      body,
      cuts: [],
      left: Math.min(from[0], to[0]),
      right: Math.max(from[0], to[0]),
      upper: Math.min(from[1], to[1]),
      lower: Math.max(from[1], to[1]),
    }
  })
}

/** While bodies are merged their points lie on a grid much finer than the paper's. */
const cells = 20_000
const beside = 4 / cells

/** The borders around overlapping bodies taken together: outer ones clockwise, holes the other way round. */
export function merge(outlines: readonly (readonly Point[])[]): Point[][] {
  const bodies = outlines
    .map((outline) => clockwise(onGrid(outline, cells)))
    .filter((body) => body.length > 2 && turn(body) > 0.01)
  if (bodies.length < 2) return bodies
  const edges = bodies.flatMap(edgesOf)
  edges.forEach((edge, index) => {
    for (const other of edges.slice(index + 1)) if (other.body !== edge.body && !apart(edge, other)) cut(edge, other)
  })
  const next = new Map<string, Point[]>()
  const starts = new Map<string, Point>()
  for (const { from, to, body, cuts } of edges) {
    const places = onGrid(
      [0, ...cuts.toSorted((a, b) => a - b), 1].map((share): Point => [
        from[0] + (to[0] - from[0]) * share,
        from[1] + (to[1] - from[1]) * share,
      ]),
      cells,
    )
    for (const [start, end] of stepsOf(places)) {
      const length = distance(start, end)
      // A spot just outside this piece of the border: when another body covers it, the piece lies inside the whole.
      const spot: Point = [
        (start[0] + end[0]) / 2 + ((end[1] - start[1]) / length) * beside,
        (start[1] + end[1]) / 2 - ((end[0] - start[0]) / length) * beside,
      ]
      if (bodies.some((other, number) => number !== body && inside(spot, other))) continue
      const targets = next.get(nameOf(start)) ?? []
      if (targets.some((target) => nameOf(target) === nameOf(end))) continue
      next.set(nameOf(start), [...targets, end])
      starts.set(nameOf(start), start)
    }
  }
  const loops = follow(next, starts)
  const main = bodies.reduce((best, body) => (turn(body) > turn(best) ? body : best))
  const largest = turn(main)
  const whole = loops.reduce((sum, loop) => sum + turn(loop), 0)
  // Edges that run along each other within the grid may leave gaps; then the main body has to do.
  if (whole < largest * 0.99) return [main]
  return loops.filter((loop) => Math.abs(turn(loop)) > Math.max(0.5, largest * 0.004))
}

function follow(next: Map<string, Point[]>, starts: Map<string, Point>): Point[][] {
  const loops: Point[][] = []
  const nearby = (point: Point): Point | undefined => {
    for (const [name, start] of starts)
      if (next.get(name)?.length && distance(start, point) < 0.02) return next.get(name)!.pop()
    return undefined
  }
  for (const [name, start] of starts) {
    while (next.get(name)?.length) {
      const loop: Point[] = []
      let point: Point | undefined = start
      while (point) {
        const here: Point = point
        const seen = loop.findIndex((earlier) => distance(earlier, here) < 0.001)
        if (seen >= 0) {
          loops.push(loop.splice(seen))
          if (!loop.length) break
        }
        loop.push(here)
        point = next.get(nameOf(here))?.pop() ?? nearby(here)
      }
    }
  }
  return loops.filter((loop) => loop.length > 2)
}

/**
 * One polygon for a part with several borders: it runs round the first border, over to the next one and back. No point
 * but the ends of these connections occurs twice, so that a reader can tell borders from connections.
 */
export function joinBorders(borders: readonly (readonly Point[])[]): Point[] {
  if (borders.length < 2) return [...(borders[0] ?? [])]
  const used = new Set<string>()
  const single = borders.map((border) =>
    border.filter((point) => {
      const name = nameOf(point)
      return !used.has(name) && used.add(name)
    }),
  )
  const start = itemAt(single.flat(), 0)
  return single.flatMap((border, index) => [...border, ...border.slice(0, 1), ...(index ? [start] : [])])
}
