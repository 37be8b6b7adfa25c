import {
  add,
  between,
  clockwise,
  cross,
  dot,
  hull,
  inside,
  itemAt,
  line,
  middleOf,
  minus,
  simplify,
  times,
  turn,
  unit,
  type Point,
  type Space,
} from './geometry.ts'
import { merge } from './outline.ts'
import { mirroredView, movedView, type View } from './view.ts'

/** What a surface is made of, which decides its shade on paper; a gap is the dark behind an opening. */
export type Tone =
  | 'paint'
  | 'steel'
  | 'aluminium'
  | 'plastic'
  | 'black'
  | 'rubber'
  | 'glass'
  | 'lamp'
  | 'red'
  | 'amber'
  | 'foam'
  | 'cloth'
  | 'copper'
  | 'gap'

/** One stroke or area of a part's picture, in the order in which it is drawn. */
export interface Ink {
  points: Point[][]
  closed: boolean
  fill?: Tone | 'edge' | 'shade' | 'shine'
  /** Width of the line; 0 for none. */
  pen: number
  /** A round thing with this thickness, such as a cable: the pen draws its border, the fill its inside. */
  thick?: number
}

export interface Picture {
  /** Bodies whose common border is the part's outline; holes are cut out of it. */
  bodies: Point[][]
  holes: Point[][]
  ink: Ink[]
  /** Centre lines to where the part belongs. */
  guides?: Point[][]
}

export type Shape = (view: View) => Picture
export type Surface = (a: number, b: number) => Space

export const pens = { border: 0.3, inner: 0.16, fine: 0.1 }

export const all =
  (...shapes: Shape[]): Shape =>
  (view) => {
    const pictures = shapes.map((shape) => shape(view))
    const isFilled = (hole: Point[], owner: Picture): boolean =>
      pictures.some((picture) => picture !== owner && picture.bodies.some((body) => inside(middleOf(hole), body)))
    return {
      bodies: pictures.flatMap((picture) => picture.bodies),
      holes: pictures.flatMap((picture) => picture.holes.filter((hole) => !isFilled(hole, picture))),
      ink: pictures.flatMap((picture) => picture.ink),
      guides: pictures.flatMap((picture) => picture.guides ?? []),
    }
  }

export const moved =
  (by: Space, ...shapes: Shape[]): Shape =>
  (view) =>
    all(...shapes)(movedView(view, by))

export const mirrored =
  (...shapes: Shape[]): Shape =>
  (view) =>
    all(...shapes)(mirroredView(view))

/** Takes a part out of its place and puts its middle onto a spot of the paper; a centre line leads back to its place. */
export const put =
  (spot: Point, shape: Shape, { size = 1, guide = false } = {}): Shape =>
  (view) => {
    const picture = shape(view)
    const home = middleOf(picture.bodies.flat())
    const move = (points: Point[][]): Point[][] =>
      points.map((line) =>
        line.map(([x, y]): Point => [spot[0] + (x - home[0]) * size, spot[1] + (y - home[1]) * size]),
      )
    return {
      bodies: move(picture.bodies),
      holes: move(picture.holes),
      ink: picture.ink.map((ink) => ({ ...ink, points: move(ink.points), thick: ink.thick && ink.thick * size })),
      guides: [...move(picture.guides ?? []), ...(guide ? [[spot, home]] : [])],
    }
  }

/** Pulls a drawing apart from top to bottom: a part keeps its size, and its distance from the upper edge grows by the factor. */
export const spread =
  (shape: Shape, factor: number): Shape =>
  (view) => {
    const picture = shape(view)
    const [x, y] = middleOf(picture.bodies.flat())
    return {
      ...put([x, y * factor], () => picture)(view),
      guides: picture.guides?.map((guide) => guide.map(([left, top]): Point => [left, top * factor])),
    }
  }

export interface SheetLook {
  tone?: Tone
  /** Cut-outs. */
  holes?: string[]
  /** Folds and edges that the reader sees. */
  lines?: string[]
  /** Closed lines, such as a pressed-in field. */
  rings?: string[]
  fine?: string[]
  /** Areas that lie in the shade or shine. */
  shade?: string[]
  shine?: string[]
  /** Where the other face lies. */
  depth?: Space
  pen?: number
}

function onPaper(view: View, surface: Surface, text: string, closed: boolean): Point[] {
  return line(text, { closed }).map(([a, b]) => view.at(surface(a, b)))
}

/** The side walls that the reader sees between an outline and its copy further back. */
function walls(outline: Point[], back: Point): { strips: Point[][]; edges: Point[][] } {
  const count = outline.length
  const open = outline.map((from, index) => {
    const to = itemAt(outline, index + 1)
    return back[0] * (to[1] - from[1]) - back[1] * (to[0] - from[0]) > 1e-6
  })
  const behind = ([x, y]: Point): Point => [x + back[0], y + back[1]]
  const strips: Point[][] = []
  const edges: Point[][] = []
  const first = open.findIndex((shown, index) => shown && !itemAt(open, index - 1))
  if (first < 0) return { strips, edges }
  let run: Point[] = []
  for (let step = 0; step <= count; step++) {
    const index = first + step
    if (itemAt(open, index) && step < count) {
      if (!run.length) run.push(itemAt(outline, index))
      run.push(itemAt(outline, index + 1))
    } else if (run.length) {
      strips.push([...run, ...run.toReversed().map(behind)])
      for (let corner = 1; corner < run.length - 1; corner++) {
        const [a, b, c] = [itemAt(run, corner - 1), itemAt(run, corner), itemAt(run, corner + 1)]
        const bend = Math.abs(
          Math.atan2(
            (b[0] - a[0]) * (c[1] - b[1]) - (b[1] - a[1]) * (c[0] - b[0]),
            (b[0] - a[0]) * (c[0] - b[0]) + (b[1] - a[1]) * (c[1] - b[1]),
          ),
        )
        if (bend > 0.5) edges.push([b, behind(b)])
      }
      run = []
    }
  }
  return { strips, edges }
}

/** A panel, plate or block: an outline on a surface of the car, with the thickness that `depth` gives it. */
export function sheet(surface: Surface, outline: string, look: SheetLook = {}): Shape {
  return (view) => {
    const lines = (texts: string[] | undefined, closed: boolean) =>
      (texts ?? []).map((text) => onPaper(view, surface, text, closed))
    const face = clockwise(onPaper(view, surface, outline, true))
    const holes = lines(look.holes, true).map((hole) => clockwise(hole).toReversed())
    const tone = look.tone ?? 'paint'
    const ink: Ink[] = []
    const bodies = [face]
    if (look.depth) {
      const origin = view.at([0, 0, 0])
      const far = view.at(look.depth)
      const back: Point = [far[0] - origin[0], far[1] - origin[1]]
      const { strips, edges } = walls(face, back)
      bodies.push(...strips)
      // Inside a cut-out the reader sees the far part of its rim.
      for (const hole of holes) {
        const inner = walls(hole, back)
        ink.push({ points: inner.strips, closed: true, fill: 'edge', pen: pens.inner })
      }
      ink.push({ points: strips, closed: true, fill: 'edge', pen: look.pen ?? pens.border })
      if (edges.length) ink.push({ points: edges, closed: false, pen: pens.inner })
    }
    ink.push({ points: [face, ...holes], closed: true, fill: tone, pen: look.pen ?? pens.border })
    for (const fill of ['shade', 'shine'] as const)
      if (look[fill]) ink.push({ points: lines(look[fill], true), closed: true, fill, pen: 0 })
    if (look.rings) ink.push({ points: lines(look.rings, true), closed: true, pen: pens.inner })
    if (look.lines) ink.push({ points: lines(look.lines, false), closed: false, pen: pens.inner })
    if (look.fine) ink.push({ points: lines(look.fine, false), closed: false, pen: pens.fine })
    return { bodies, holes, ink }
  }
}

/** Places in the car written as "x,y,z x,y,z". */
const places = (text: string): Space[] =>
  text.split(' ').map((place) => {
    const [x = 0, y = 0, z = 0] = place.split(',').map(Number)
    return [x, y, z]
  })

/** A bar with a rectangular section along a line in the car; `up` is the direction of its height. */
export function beam(
  line: string | Space[],
  width: number,
  height: number,
  { tone = 'steel' as Tone, up = [0, 0, 1] as Space, lines = 0 } = {},
): Shape {
  const path = typeof line === 'string' ? places(line) : line
  return (view) => {
    const corners = path.map((place, index) => {
      const along = unit(minus(path[index + 1] ?? place, path[index - 1] ?? place))
      const side = times(unit(cross(along, up)), width / 2)
      const top = times(unit(cross(side, along)), height / 2)
      return [
        add(add(place, side), top),
        minus(add(place, top), side),
        minus(minus(place, side), top),
        minus(add(place, side), top),
      ]
    })
    const faces = [0, 1, 2, 3].map((edge) => {
      const other = (edge + 1) % 4
      const half = path.length >> 1
      const middle = itemAt(corners, half)
      const out = minus(times(add(itemAt(middle, edge), itemAt(middle, other)), 0.5), itemAt(path, half))
      const rim = (corner: number) => corners.map((section) => view.at(itemAt(section, corner)))
      const [a, b] = [rim(edge), rim(other)]
      const grooves = Array.from({ length: lines }, (_, index) => (index + 1) / (lines + 1)).map((share) =>
        a.map((point, at) => between(point, itemAt(b, at), share)),
      )
      return {
        facing: dot(unit(out), view.eye),
        high: out[2] > Math.abs(out[0]) + Math.abs(out[1]),
        points: [...a, ...b.toReversed()],
        grooves,
      }
    })
    const ends = [0, -1].map((end) => itemAt(corners, end).map((corner) => view.at(corner)))
    const shown = faces.toSorted((a, b) => a.facing - b.facing)
    const ink: Ink[] = ends.map((end) => ({ points: [end], closed: true, fill: 'edge' as const, pen: pens.inner }))
    for (const face of shown) {
      ink.push({ points: [face.points], closed: true, fill: tone, pen: pens.border })
      if (face.facing > 0 && !face.high) {
        ink.push({ points: [face.points], closed: true, fill: 'shade', pen: 0 })
        if (lines) ink.push({ points: face.grooves, closed: false, pen: pens.fine })
      }
    }
    return { bodies: [...shown.map((face) => face.points), ...ends], holes: [], ink }
  }
}

/** A cable, hose or seal along a line that is written as text; `ring` closes it. */
export const strip = (surface: Surface, text: string, thickness: number, tone: Tone = 'rubber', ring = false): Shape =>
  tube(
    line(text, { closed: ring }).map(([a, b]) => surface(a, b)),
    thickness,
    tone,
    ring,
  )

/** A round thing of even thickness along a line. */
export function tube(path: Space[], thickness: number, tone: Tone = 'rubber', ring = false): Shape {
  return (view) => {
    const points = path.map((place) => view.at(place))
    const half = Math.max((thickness * view.scale) / 2, 0.35)
    const rim = (side: number) =>
      points.map((point, index): Point => {
        const before = ring ? itemAt(points, index - 1) : (points[index - 1] ?? point)
        const after = ring ? itemAt(points, index + 1) : (points[index + 1] ?? point)
        const length = Math.hypot(after[0] - before[0], after[1] - before[1]) || 1
        return [
          point[0] + ((after[1] - before[1]) / length) * half * side,
          point[1] - ((after[0] - before[0]) / length) * half * side,
        ]
      })
    const [one, other] = [rim(1), rim(-1)]
    const ink: Ink[] = [{ points: [points], closed: ring, fill: tone, pen: pens.inner, thick: half * 2 }]
    if (!ring) return { bodies: [[...one, ...other.toReversed()]], holes: [], ink }
    const [outer, inner] = Math.abs(turn(one)) > Math.abs(turn(other)) ? [one, other] : [other, one]
    return { bodies: [clockwise(outer)], holes: [clockwise(inner).toReversed()], ink }
  }
}

export function circle(centre: Space, axis: Space, radius: number, corners = 28, start = 0): Space[] {
  const along = unit(axis)
  const one = unit(cross(along, Math.abs(along[2]) > 0.9 ? [1, 0, 0] : [0, 0, 1]))
  const two = cross(along, one)
  return Array.from({ length: corners }, (_, index) => {
    const angle = start + (index / corners) * Math.PI * 2
    return add(centre, add(times(one, Math.cos(angle) * radius), times(two, Math.sin(angle) * radius)))
  })
}

interface Turned {
  tone?: Tone
  corners?: number
  /** Multiplies all measures of the profile. */
  grow?: number
}

/**
 * A turned part. Each step of its profile, "radius,place" or "radius,place:tone", is a radius and the place along the
 * axis where it lies.
 */
export function turned(
  centre: Space,
  axis: Space,
  profile: string,
  { tone = 'steel', corners = 28, grow = 1 }: Turned = {},
): Shape {
  const steps = profile.split(' ').map((step) => {
    const [measures = '', own] = step.split(':')
    const [radius = 0, place = 0] = measures.split(',').map((measure) => Number(measure) * grow)
    return { radius, place, own: own as Tone | 'edge' | undefined }
  })
  return (view) => {
    const along = unit(axis)
    const rings = steps.map(({ radius, place, own }) => ({
      points: circle(add(centre, times(along, place)), axis, radius, corners).map((spot) => view.at(spot)),
      tone: own ?? tone,
    }))
    if (dot(along, view.eye) < 0) rings.reverse()
    const ink: Ink[] = []
    const bodies: Point[][] = []
    rings.forEach((ring, index) => {
      const before = rings[index - 1]
      if (before) {
        const wall = hull([...before.points, ...ring.points])
        bodies.push(wall)
        ink.push({ points: [wall], closed: true, fill: ring.tone, pen: pens.inner })
      }
      ink.push({ points: [ring.points], closed: true, fill: ring.tone, pen: pens.inner })
    })
    return { bodies: bodies.length > 0 ? bodies : rings.map(({ points }) => points), holes: [], ink }
  }
}

/** The common border of a picture's bodies with the cut-outs that nothing fills. */
export const bordersOf = (picture: Picture): Point[][] => [
  ...merge(picture.bodies.map((body) => simplify([...body, ...body.slice(0, 1)], 0.02))),
  ...picture.holes,
]
