/*
 * Makes SVG fragments for dents, scratches, crumpled metal and hail, which the views place in
 * their own coordinates. Crumpled metal ends with scratches and hail is made of dents. Shapes vary
 * by numbers seeded from the arguments, so equal arguments give equal markup, and adding or moving
 * a call of `random` changes what is drawn after it.
 */
import { irregular } from './scene.ts'

/** Damage as it looks on paint; `url(#dent)` comes from the gradients of the scene. */
export const dent = (x: number, y: number, width: number, height = width): string =>
  `<ellipse cx="${x}" cy="${y}" rx="${width}" ry="${height}" fill="url(#dent)"/>`

export function scratches(x: number, y: number, width: number, height: number, count: number): string {
  const random = irregular(x + y + count)
  return Array.from({ length: count }, () => {
    // Each scratch starts in the left 35% of the width and ends between 60% and 100% of it, so it
    // runs from left to right: with x 0 and width 100, from below 35 to at least 60.
    const top = y + random() * height
    const start = x + random() * width * 0.35
    const end = x + width * (0.6 + random() * 0.4)
    const bend = top + (random() - 0.5) * height * 0.4
    const thick = 0.8 + random() * 2.6
    return `<path d="M${start} ${top} Q${(start + end) / 2} ${bend} ${end} ${top + (random() - 0.4) * height * 0.35}"
      fill="none" stroke="${random() > 0.3 ? '#f3f1ea' : '#2b2b2b'}" stroke-width="${thick}" stroke-linecap="round" opacity="${0.5 + random() * 0.5}"/>`
  }).join('')
}

/** Metal pushed together: facets in light and shade around a dark fold. */
export function crumple(x: number, y: number, width: number, height: number): string {
  // `near` picks a point in the middle half of the area: for x 520 and width 640, between 360 and
  // 680.
  const random = irregular(x * 3 + y)
  const near = (): [number, number] => [x + (random() - 0.5) * width * 0.5, y + (random() - 0.5) * height * 0.5]
  const rim = Array.from({ length: 11 }, (_, index): [number, number] => {
    const angle = (index / 11) * Math.PI * 2
    const reach = 0.36 + random() * 0.16
    return [x + Math.cos(angle) * width * reach, y + Math.sin(angle) * height * reach]
  })
  // Each facet joins two neighbours on the rim with a point near the middle. The remainder closes
  // the ring, as the last point, 10, is followed by 0. A point written into the path becomes
  // "x,y", which SVG reads as a pair.
  const facets = rim.map((point, index) => {
    const next = rim[(index + 1) % rim.length]!
    // The text closes the fill's quotation mark itself and leaves that of the opacity open, for
    // the markup below to close.
    const shade =
      random() > 0.45 ? `#000" opacity="${0.2 + random() * 0.45}` : `#fff" opacity="${0.12 + random() * 0.35}`
    return `<path d="M${point} L${next} L${near()}z" fill="${shade}"/>`
  })
  return `${facets.join('')}<path d="M${near()} L${near()} L${near()}z" fill="#0c0d0f" opacity=".75"/>
    ${scratches(x - width / 2, y - height / 4, width, height / 2, 9)}`
}

type Area = [x: number, y: number, width: number, height: number]

/**
 * Radii range from 0.6 to 1.4 times the size, so 44 gives about 26 to 62, flattened to 70% in
 * height. Only the centres keep to the area; dents can reach beyond its edge.
 */
export function hail([x, y, width, height]: Area, count: number, size: number): string {
  const random = irregular(count + width)
  return Array.from({ length: count }, () => {
    const radius = size * (0.6 + random() * 0.8)
    return dent(x + random() * width, y + random() * height, radius, radius * 0.7)
  }).join('')
}
