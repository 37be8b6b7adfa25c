import type { CarSide } from '../../model/records.ts'
import { emptyMask } from '../../util/svgHelper/overlays.ts'
import { createSvg } from '../../util/svgHelper/svgElements.ts'

/** From the lowest to the topmost. */
const layers = {
  mouseOver: { fill: '#555555', 'fill-opacity': '0.35' },
  selected: { fill: '#FF7722', 'fill-opacity': '0.4' },
  withPositions: { fill: '#7788ff', 'fill-opacity': '0.4' },
}
type Tint = keyof typeof layers

const maskId = (tint: Tint): string => `${tint}MaskZone`

/**
 * Gives the drawing its tints. Each is one coloured rectangle seen through a mask, so that a zone of several overlapping shapes
 * is tinted evenly.
 */
export function createTints(drawing: SVGSVGElement): void {
  let definitions = drawing.querySelector('defs')
  if (!definitions) {
    definitions = createSvg('defs')
    drawing.prepend(definitions)
  }
  for (const [tint, look] of Object.entries(layers)) {
    const mask = createSvg('mask', { id: maskId(tint as Tint) })
    emptyMask(mask)
    definitions.append(mask)
    const layer = createSvg('rect', {
      id: `${tint}LayerZone`,
      x: 0,
      y: 0,
      width: '100%',
      height: '100%',
      'pointer-events': 'none',
      'stroke-opacity': 0,
      display: 'none',
      mask: `url(#${mask.id})`,
      ...look,
    })
    drawing.append(layer)
  }
}

/** The sides of the car that are meant, by the three digits of the zone. */
export type TintedZones = ReadonlyMap<string, ReadonlySet<CarSide>>
export const bothSides: ReadonlySet<CarSide> = new Set(['L', 'R'])

/** Tints these zones and no others. What lies in the middle belongs to both sides, as does a drawing that doesn't tell them apart. */
export function tintZones(drawing: SVGSVGElement | null, tint: Tint, zones: TintedZones = new Map()): void {
  const mask = drawing?.querySelector(`[id="${maskId(tint)}"]`)
  if (!drawing || !mask) return
  emptyMask(mask)
  // Every mask costs a pass over the whole drawing.
  drawing.querySelector(`[id="${tint}LayerZone"]`)?.setAttribute('display', zones.size > 0 ? 'inline' : 'none')
  for (const [zone, sides] of zones)
    for (const path of drawing.querySelectorAll<SVGPathElement>(`g[id^="ZAVID_"][id$="${zone}"] path`)) {
      const { side } = path.dataset
      if (side && !sides.has(side as CarSide)) continue
      const copy = path.cloneNode(true) as SVGPathElement
      copy.removeAttribute('id')
      for (const [name, value] of Object.entries({ fill: 'white', 'fill-opacity': '1', opacity: '1' }))
        copy.setAttribute(name, value)
      mask.append(copy)
    }
}
