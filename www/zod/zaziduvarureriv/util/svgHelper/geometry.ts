export interface Point {
  x: number
  y: number
}
export interface Box extends Point {
  width: number
  height: number
}

export const middleOf = (box: Box): Point => ({ x: box.x + box.width / 2, y: box.y + box.height / 2 })

export function boxAround(points: readonly Point[]): Box {
  const x = points.map((point) => point.x)
  const y = points.map((point) => point.y)
  const [left, top] = [Math.min(...x), Math.min(...y)]
  return { x: left, y: top, width: Math.max(...x) - left, height: Math.max(...y) - top }
}

export function joinBoxes(boxes: readonly Box[]): Box {
  return boxAround(
    boxes.flatMap(({ x, y, width, height }) => [
      { x, y },
      { x: x + width, y: y + height },
    ]),
  )
}

/** The numbers of a `points` attribute, two by two. */
export function readPoints(text: string): Point[] {
  const numbers = text.split(/[\s,]+/).filter((part) => part !== '')
  const points: Point[] = []
  for (let i = 0; i + 1 < numbers.length; i += 2) points.push({ x: Number(numbers[i]), y: Number(numbers[i + 1]) })
  return points
}

const turnsLeft = (from: Point, a: Point, b: Point): boolean =>
  (a.x - from.x) * (b.y - from.y) - (a.y - from.y) * (b.x - from.x) > 0

/** The unsigned angle at a point between the directions to two others. */
function angleAt(from: Point, a: Point, b: Point): number {
  const turn = Math.abs(Math.atan2(a.y - from.y, a.x - from.x) - Math.atan2(b.y - from.y, b.x - from.x))
  return turn > Math.PI ? 2 * Math.PI - turn : turn
}

/** Whether a closed outline, its first corner repeated at the end, winds around the point once. */
export function isInside(outline: readonly Point[], point: Point): boolean {
  let sum = 0
  for (let i = 0; i + 1 < outline.length; i += 1) {
    const angle = angleAt(point, outline[i]!, outline[i + 1]!)
    sum += turnsLeft(point, outline[i]!, outline[i + 1]!) ? angle : -angle
  }
  return Math.abs(Math.abs(sum) - 2 * Math.PI) < 0.000001
}

/**
 * Where a mark sits on a shape: on the vertical line through the middle of its box, halfway between the outermost crossings
 * with its edges, so that it doesn't float beside an unusual shape.
 */
export function markPoint(box: Box, corners: readonly Point[]): Point {
  const middle = middleOf(box)
  const crossings: number[] = []
  for (let i = 0; i + 1 < corners.length; i += 1) {
    const [a, b] = [corners[i]!, corners[i + 1]!]
    if (a.x === b.x || middle.x < Math.min(a.x, b.x) || middle.x > Math.max(a.x, b.x)) continue
    crossings.push(a.y + ((b.y - a.y) * (middle.x - a.x)) / (b.x - a.x))
  }
  if (crossings.length > 0) middle.y = (Math.min(...crossings) + Math.max(...crossings)) / 2
  return middle
}

/**
 * Path data that draws only the borders of a polygon with several, without the lines that lead from one border to the next.
 * Null when there is one border.
 */
export function bordersPath(pointsText: string): string | null {
  const numbers = pointsText.trim().split(/[\s,]+/)
  const points: string[] = []
  for (let i = 0; i + 1 < numbers.length; i += 2) {
    const point = `${numbers[i]} ${numbers[i + 1]}`
    if (point !== points.at(-1)) points.push(point)
  }

  const first = new Map<string, number>()
  /** Where borders start and end, or are left for another one: first and last place in the list. */
  const joints = new Map<string, [first: number, last: number]>()
  points.forEach((point, index) => {
    if (first.has(point)) joints.set(point, [first.get(point)!, index])
    else first.set(point, index)
  })
  if (joints.size < 2) return null
  const places = points.flatMap((point, index) => (joints.has(point) ? [{ point, index }] : []))
  const interrupts = new Set(
    [...joints]
      .filter(([joint, [from, to]]) => places.some(({ point, index }) => point !== joint && index > from && index < to))
      .map(([joint]) => joint),
  )

  return points
    .map((point, index) => {
      if (index === 0) return `M ${point}`
      const before = points[index - 1]!
      if (!joints.has(before)) return index === 1 ? ` L ${point}` : `, ${point}`
      const isConnection = joints.has(point) && !(interrupts.has(before) && interrupts.has(point))
      return isConnection ? ` M ${point}` : ` L ${point}`
    })
    .join('')
}
