import type { Point } from './drawing/geometry.ts'
import { pageMarkup, pathOf } from './drawing/page.ts'
import { bordersOf } from './drawing/shapes.ts'
import { mirroredView, viewOf, type View } from './drawing/view.ts'
import { fromBehind, fromFront, pairedZones, type Zoned } from './wholeCar.ts'

const width = 212
const height = 224
const seenFrom = (turn: number, paper: Point) => viewOf({ turn, rise: 18, scale: 0.05, centre: [2150, 0, 700], paper })

type Side = 'L' | 'R'
/** A zone stands for both sides of the car, so each side is shown once. */
const views: readonly (readonly [drawn: readonly Zoned[], view: View, near: Side, far: Side])[] = [
  [fromFront, seenFrom(38, [106, 58]), 'L', 'R'],
  [fromBehind, mirroredView(seenFrom(218, [106, 162])), 'R', 'L'],
]

/**
 * The overview: a picture of the car from both ends and, invisible above it, the areas that a finger meets. Where zones
 * overlap on paper the nearer one comes later. An area of a pair tells on which side of the car it lies.
 */
export function zoneMarkup(): string {
  const seen = views.map(([drawn, view, nearSide, farSide]) =>
    drawn.map(([zone, shape, far]) => {
      const side = pairedZones.has(zone) ? ` data-side="${far ? farSide : nearSide}"` : ''
      return { zone, picture: shape(view), side }
    }),
  )
  const picture = pageMarkup({
    name: 'car',
    width,
    height,
    parts: [],
    ghosts: seen.flat().map(({ picture }) => picture),
    faint: false,
  })
  const areas = seen.flatMap((drawn, view) => {
    const zones = [...new Set(drawn.map(({ zone }) => zone).toReversed())].filter(Boolean).toReversed()
    return zones.map((zone) => {
      const paths = drawn
        .filter((one) => one.zone === zone)
        .map((one) => `<path d="${pathOf(bordersOf(one.picture), true, 0.08)}" fill-rule="evenodd"${one.side}/>`)
      return `<g id="ZAVID_${String(view + 1).padStart(3, '0')}${String(zone).padStart(3, '0')}">${paths.join('')}</g>`
    })
  })
  // Not as base64, which packs badly.
  const image = `data:image/svg+xml,${encodeURIComponent(picture)}`
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width * 4}" height="${height * 4}"><image width="${width}" height="${height}" href="${image}"/><g fill="#ffffff" fill-opacity="0">${areas.join('')}</g></svg>`
}
