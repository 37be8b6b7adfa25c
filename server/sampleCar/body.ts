import { itemAt } from './drawing/geometry.ts'
import type { Surface } from './drawing/shapes.ts'

/**
 * The body of the sample car, a five-door hatchback 4.3 m long. Four surfaces meet in common edges, so that panels drawn
 * on different ones fit together. Places are millimetres from the nose, from the middle and from the ground.
 */

type Curve = (at: number) => number

/** A smooth curve through a few values, flat beyond its ends. */
const curve = (...values: [place: number, value: number][]): Curve => {
  const knots = values.map(([place, value], index) => {
    const [before, after] = [values[index - 1], values[index + 1]]
    if (!before || !after) return { place, value, slope: 0 }
    const [left, right] = [(value - before[1]) / (place - before[0]), (after[1] - value) / (after[0] - place)]
    return { place, value, slope: left * right <= 0 ? 0 : (2 * left * right) / (left + right) }
  })
  return (at) => {
    const next = knots.findIndex(({ place }) => place > at)
    // The first knot, or at -1 the last one.
    if (next <= 0) return itemAt(knots, next).value
    const [from, to] = [itemAt(knots, next - 1), itemAt(knots, next)]
    const span = to.place - from.place
    const t = (at - from.place) / span
    const [t2, t3] = [t * t, t * t * t]
    return (
      (2 * t3 - 3 * t2 + 1) * from.value +
      (t3 - 2 * t2 + t) * span * from.slope +
      (3 * t2 - 2 * t3) * to.value +
      (t3 - t2) * span * to.slope
    )
  }
}

const plan = curve([0, 0.8], [350, 0.93], [750, 0.985], [1400, 1], [3000, 1], [3700, 0.975], [4100, 0.92], [4300, 0.84])
const section = curve([180, 0.93], [330, 0.965], [620, 1], [800, 0.99], [1000, 0.945], [1250, 0.83], [1440, 0.69])
const ridge = curve(
  [100, 700],
  [250, 795],
  [700, 905],
  [1190, 985],
  [1500, 1195],
  [1950, 1425],
  [2450, 1470],
  [3100, 1450],
  [3640, 1395],
  [3900, 1340],
)
const nose = curve([200, 70], [330, 22], [480, 0], [600, 18], [720, 75], [820, 150], [900, 260])
const tail = curve(
  [220, 4190],
  [330, 4275],
  [520, 4300],
  [640, 4280],
  [720, 4235],
  [930, 4195],
  [1050, 4100],
  [1330, 3790],
  [1400, 3650],
)

const crown = (y: number): number => 55 * Math.abs(y / 700) ** 2.6
const wrapFront = (y: number): number => 430 * Math.abs(y / 845) ** 3.6
const wrapRear = (y: number): number => 230 * Math.abs(y / 845) ** 3.4

/** Where the upper panels end towards the sides: bonnet, windscreen and roof. */
export const railWidth = curve([250, 640], [700, 715], [1200, 735], [1500, 668], [1900, 600], [3000, 590], [3700, 560])
export const railHeight: Curve = (x) => ridge(x) - crown(railWidth(x))
const rounding = curve([900, 120], [1200, 110], [1900, 55])

/** Half the width of the body. Towards the upper panels the side rounds off and meets their edge. */
export function halfWidth(x: number, z: number): number {
  const full = 890 * plan(x) * section(z)
  const rise = (z - railHeight(x)) / rounding(x) + 1
  if (rise <= 0) return full
  const edge = Math.min(railWidth(x), full)
  // A quarter of an ellipse, cut short before it gets level: there a millimetre of height would be much width.
  const bend = (at: number): number => Math.sqrt(1 - (0.94 * Math.min(at, 1)) ** 2)
  return edge + ((full - edge) * (bend(rise) - bend(1))) / (1 - bend(1))
}

/** Left-hand side, by place along the car and height. */
export const side: Surface = (x, z) => [x, -halfWidth(x, z), z]
/** Bonnet, windscreen and roof, by place along the car and across it. */
export const top: Surface = (x, y) => [x, y, ridge(x) - crown(y)]
/** Front end, by place across the car and height. */
export const front: Surface = (y, z) => [nose(z) + wrapFront(y), y, z]
/** Rear end, by place across the car and height. */
export const rear: Surface = (y, z) => [tail(z) - wrapRear(y), y, z]

const settle = (start: number, step: (value: number) => number): number => {
  let value = start
  for (let round = 0; round < 12; round++) value = (value + step(value)) / 2
  return value
}
/** Where the side meets the front end and the rear end, at a height. */
export const frontEdge: Curve = (z) => settle(400, (x) => nose(z) + wrapFront(halfWidth(x, z)))
export const rearEdge: Curve = (z) => settle(4100, (x) => tail(z) - wrapRear(halfWidth(x, z)))
/** Where the bonnet meets the front end, and the roof the tailgate, at a place across the car. */
export const bonnetEdge: Curve = (y) => settle(250, (x) => nose(ridge(x) - crown(y)) + wrapFront(y))

/** Points of an edge as text of an outline. */
export const trace = (
  from: number,
  to: number,
  steps: number,
  place: (at: number) => readonly [number, number],
): string =>
  Array.from({ length: steps + 1 }, (_, step) =>
    place(from + ((to - from) * step) / steps)
      .map((value) => Math.round(value))
      .join(','),
  ).join(' ')

/** Flat planes for what stands inside the body. */
export const upright =
  (y: number): Surface =>
  (x, z) => [x, y, z]
export const across =
  (x: number): Surface =>
  (y, z) => [x, y, z]
export const level =
  (z: number): Surface =>
  (x, y) => [x, y, z]

/** A surface that ends at a place across the car, where it turns away from the reader. */
export const until =
  (surface: Surface, edge: number): Surface =>
  (y, z) =>
    surface(edge > 0 ? Math.min(y, edge) : Math.max(y, edge), z)
