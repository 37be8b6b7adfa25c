/** The closed car in flat views, for marking damage on its outer parts. */
import {
  across,
  bonnetEdge,
  front,
  frontEdge,
  halfWidth,
  level,
  railHeight,
  railWidth,
  rear,
  rearEdge,
  top,
  trace,
} from './body.ts'
import type { Point, Space } from './drawing/geometry.ts'
import { drawingOf, fillsMarkup, pathOf } from './drawing/page.ts'
import { mirrored, sheet, type Shape, type SheetLook } from './drawing/shapes.ts'
import type { View } from './drawing/view.ts'
import { partAt } from './groups.ts'
import { frontPanels, half, rearPanels, slats, topPanels } from './panels.ts'
import { lamp, mirror, sides } from './wholeCar.ts'

/** A shape with the process number of its part, or 0 for scenery; from the farthest to the nearest. */
type Layer = readonly [dvn: number, shape: Shape]

/**
 * Used as a class, not as an id, since one part can have areas in several places and views.
 */
export const sketchIdOf = (dvn: number): string => `ZAVID_${dvn}`

/**
 * The right part of a pair has the next number, so 4010 becomes 4011, while a part without a pair
 * keeps its own. Scenery is 0 and must not reach `partAt`.
 */
const onTheRight = (dvn: number): number => (dvn && partAt(dvn).pair ? dvn + 1 : dvn)
/**
 * Expects the shape of the left side and its number.
 */
const bothSides = (dvn: number, shape: Shape): Layer[] => [
  [dvn, shape],
  [onTheRight(dvn), mirrored(shape)],
]

/** How far a band reaches to the right: 0 to the middle of the car, which is its outline seen from the side; 1 all the way. */
type Reach = 0 | 1

/**
 * Outlines a strip across the car between two places: along the left edge, across, back along the
 * other side, and across to the start. `edge` gives half the width at a place, and a share of it
 * runs from -1 on the left to `reach`. On `top` the places are lengths, on the other surfaces
 * heights.
 */
function band(surface: typeof top, [from, to]: Point, edge: (at: number) => number, reach: Reach, look?: SheetLook) {
  const place = (at: number, y: number): Point => (surface === top ? [at, y] : [y, at])
  const along = (start: number, end: number, share: number) => trace(start, end, 8, (at) => place(at, edge(at) * share))
  const over = (at: number, start: number, end: number) => trace(start, end, 8, (share) => place(at, edge(at) * share))
  // Each run begins where the one before it ended, so its first point is dropped to avoid a double
  // one. The `!` goes to its last point, a corner of the band.
  const edges = [along(from, to, -1), over(to, -1, reach), along(to, from, reach), over(from, reach, -1)]
  return sheet(surface, edges.map((points) => `${points.slice(points.indexOf(' ') + 1)}!`).join(' '), look)
}
const topBand = (places: Point, reach: Reach, look?: SheetLook) => band(top, places, railWidth, reach, look)
/**
 * The front is curved, so the width at each height is taken at the length where the front edge
 * lies at that height.
 */
const frontBand = (heights: Point, reach: Reach, look?: SheetLook) =>
  band(front, heights, (z) => halfWidth(frontEdge(z), z), reach, look)
const rearBand = (heights: Point, reach: Reach, look?: SheetLook) =>
  band(rear, heights, (z) => halfWidth(rearEdge(z), z), reach, look)

// No lamp is red: that is the colour of a mark.
const [glass, black, light] = (['glass', 'black', 'lamp'] as const).map((tone) => ({ tone }))

function sideLayers(): Layer[] {
  const byZone: Record<number, number> = { 1: 1010, 2: 2010, 4: 4010, 6: 5010, 7: 6010, 8: 7010, 9: 7120, 12: 11010 }
  // The shapes of zone 16 take these numbers in turn, the front window first, so the result
  // depends on the order of `sides`. The list is used up and therefore made anew in each call.
  const [wheels, windows] = [12010, [5030, 6230]]
  const partIn = (zone: number): number =>
    zone === 16 ? windows.shift()! : zone === 13 || zone === 14 ? wheels : (byZone[zone] ?? 0)
  // The bands come first and reach only to the middle, so that the side panels and at last the
  // mirror cover them.
  return [
    [3010, topBand([bonnetEdge(0), 1215], 0)],
    [44910, topBand([1215, 1930], 0, glass)],
    [8010, topBand([1930, 3650], 0)],
    [10010, rearBand([640, 1392], 0)],
    [10040, rearBand([1060, 1330], 0, glass)],
    [11060, rearBand([720, 960], 0, light)],
    [11010, rearBand([250, 640], 0)],
    [2010, frontBand([645, 760], 0, light)],
    [1010, frontBand([250, 645], 0)],
    ...sides.map(([zone, shape]): Layer => [partIn(zone), shape]),
    [5190, mirror],
  ]
}

/** The body where it is widest. */
const waist = half((sign) => {
  // Follows the end of the car at a height of 620 between two distances from the middle.
  const end = (surface: typeof front, from: number, to: number) =>
    trace(from, to, 8, (y) => [surface(y, 620)[0], y * sign])
  const flank = trace(frontEdge(620), rearEdge(620), 12, (x) => [x, halfWidth(x, 620) * sign])
  // Outwards along the front, back along the flank and inwards along the rear, so that the half is
  // one unbroken line.
  return `${end(front, 40, 760)} ${flank} ${end(rear, 760, 40)}`
})

/**
 * The waist and the bands lie beneath and show only where the panels drawn after them leave them
 * uncovered.
 */
const fromAbove: Layer[] = [
  [0, sheet(level(620), waist)],
  [1010, frontBand([480, 760], 1)],
  [11010, rearBand([520, 720], 1)],
  [0, topBand([600, 3700], 1)],
  [10010, sheet(rear, rearPanels.gate)],
  [10040, sheet(rear, rearPanels.window, glass)],
  [3010, sheet(top, topPanels.bonnet, { lines: ['235,-330 600,-395 1190,-420', '235,330 600,395 1190,420'] })],
  [44910, sheet(top, topPanels.windscreen, glass)],
  [8010, sheet(top, topPanels.roof, { lines: ['1960,-420 2700,-440 3600,-410', '1960,420 2700,440 3600,410'] })],
]

/**
 * The length at which the body is cut for its cross-section.
 */
const widest = 2300
/** What stands behind either end of the car. */
const crossSection: Layer[] = [
  ...bothSides(0, sheet(across(widest), '-820,0^30 -820,400! -610,400! -610,0^30', { tone: 'rubber' })),
  ...bothSides(5190, sheet(across(1400), '-800,1000^10 -830,1110^30 -1040,1125^40 -1040,1005^40')),
  [
    0,
    sheet(
      across(widest),
      half((sign) => {
        const flank = trace(railHeight(widest), 240, 14, (z) => [halfWidth(widest, z) * sign, z])
        // Goes from the middle of the roof outwards, down the flank and in along the bottom to the
        // middle.
        return `${trace(0, 500 * sign, 4, (y) => [y, top(widest, y)[2]])} ${flank}! 0,240`
      }),
    ),
  ],
]

/**
 * The cross-section has to stay first, as all that follows stands in front of it.
 */
const fromFront: Layer[] = [
  ...crossSection,
  [44910, sheet(top, topPanels.windscreen, glass)],
  [3010, sheet(top, topPanels.bonnet, { lines: ['235,-330 600,-395 1190,-420', '235,330 600,395 1190,420'] })],
  [1010, sheet(front, frontPanels.bumper)],
  [0, sheet(front, frontPanels.intake, { ...black, lines: slats(285, 430, 3, () => 400) })],
  [1030, sheet(front, frontPanels.grille, { ...black, lines: slats(505, 655, 4, () => 345) })],
  ...bothSides(1070, sheet(front, frontPanels.fogLamp(-1), light)),
  ...bothSides(2010, sheet(front, lamp(-1), light)),
]

const fromBehind: Layer[] = [
  ...crossSection,
  [
    10010,
    sheet(rear, rearPanels.gate, { rings: [half((sign) => `0,905 ${290 * sign},905^16 ${280 * sign},770^16 0,770`)] }),
  ],
  [10040, sheet(rear, rearPanels.window, glass)],
  [
    11010,
    sheet(
      rear,
      half((sign) => `0,628 ${865 * sign},640^24 ${875 * sign},440 ${840 * sign},240^50 0,228`),
    ),
  ],
  ...bothSides(11060, sheet(rear, '-680,965^20 -660,720^24 -860,700^16 -855,820 -820,960^20', light)),
]

const scale = 0.05
/** `onPaper` gives millimetres. */
const flat = (eye: Space, onPaper: (place: Space) => Point): View => ({
  scale,
  eye,
  // `onPaper` picks two axes and their direction, and the scale is applied here alone: 2400
  // millimetres become 120 on paper. Distance from the eye changes nothing in size.
  at(place) {
    const [x, y] = onPaper(place)
    return [x * scale, y * scale]
  },
})

type Seen = readonly [layers: readonly Layer[], view: View]

const left = sideLayers()
/**
 * Only the numbers change. A part without a pair keeps its number and can be marked from either
 * side.
 */
const right = left.map(([dvn, shape]): Layer => [onTheRight(dvn), shape])
/** Both sides have the shapes of the left one. */
const sideEye: Space = [0, -1, 0]
/**
 * How far from the middle line the ground lies in the folded sides, in millimetres. On the left a
 * height of 0 lands at -120 on paper and one of 1400 at -50, so the wheels point outwards.
 */
const foldedOut = 2400

/** From above, the nose points up and the sides are folded out, so that this view alone shows nearly every part. */
const views = {
  top: [
    [fromAbove, flat([0, 0, 1], ([x, y]) => [y, x])],
    [left, flat(sideEye, ([x, , z]) => [z - foldedOut, x])],
    [right, flat(sideEye, ([x, , z]) => [foldedOut - z, x])],
  ],
  front: [[fromFront, flat([-1, 0, 0], ([, y, z]) => [-y, -z])]],
  left: [[left, flat(sideEye, ([x, , z]) => [x, -z])]],
  rear: [[fromBehind, flat([1, 0, 0], ([, y, z]) => [y, -z])]],
  right: [[right, flat(sideEye, ([x, , z]) => [-x, -z])]],
} satisfies Record<string, Seen[]>

type SketchView = keyof typeof views
/**
 * The order is that of the keys above.
 */
export const sketchViews = Object.keys(views) as SketchView[]

/** The process numbers of all that can be marked. */
export const sketchedParts: number[] = [
  ...new Set(Object.values<Seen[]>(views).flatMap((seen) => seen.flatMap(([layers]) => layers.map(([dvn]) => dvn)))),
].filter(Boolean)

/**
 * Projects every layer with the view it belongs to, fits the paper around all borders, and writes
 * the layers in their order, later ones on top. The view from above combines three sets of layers
 * on one sheet.
 */
function draw(name: SketchView): string {
  const seen: Seen[] = views[name]
  const drawn = seen.flatMap(([layers, view]) =>
    layers.map(([dvn, shape]) => ({ dvn, ...drawingOf(shape(view), name) })),
  )
  // Scenery is included, so that it is not cut off either.
  const points = drawn.flatMap(({ borders }) => borders.flat())
  // Rounds outwards and adds a margin of 4 at both ends: places from 3.2 to 10.5 give a start of
  // -1 and a length of 16.
  const extent = (places: number[]): [start: number, length: number] => {
    const start = Math.floor(Math.min(...places)) - 4
    return [start, Math.ceil(Math.max(...places)) + 4 - start]
  }
  const [x, width] = extent(points.map(([across]) => across))
  const [y, height] = extent(points.map(([, down]) => down))
  // Each area lies right above its own picture, so that its mark does not tint the parts in front of it.
  const layers = drawn.map(({ dvn, art, borders }) => {
    // A transparent fill still receives the pointer, which `none` would not, and the even-odd rule
    // leaves openings out of the area. The art lets the pointer through, and scenery gets no area
    // at all.
    const area = `<path class="element ${sketchIdOf(dvn)}" d="${pathOf(borders, true)}" fill="transparent" fill-rule="evenodd"/>`
    return `<g pointer-events="none">${art}</g>${dvn ? area : ''}`
  })
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${x} ${y} ${width} ${height}">${fillsMarkup(name)}${layers.join('')}</svg>`
}

/**
 * A view depends on nothing but its name, so each is drawn on first request and then kept.
 */
const sketches: Partial<Record<SketchView, string>> = {}
export const sketchMarkup = (name: SketchView): string => (sketches[name] ??= draw(name))
