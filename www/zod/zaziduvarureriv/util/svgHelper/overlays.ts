import { elementsOf } from '../svgFormatter/attributes.ts'
import { bordersPath, joinBoxes, type Box } from './geometry.ts'
import { boxInDrawing, copyInPlace, createSvg } from './svgElements.ts'
import type { OverlayType, Overlays, Subject } from './viewer.ts'

const looks: Record<OverlayType, { color: string; opacity: number }> = {
  selectableParts: { color: '#ffffff', opacity: 0.7 },
  included: { color: '#e08a00', opacity: 0.25 },
  mouseOver: { color: '#1565c0', opacity: 0.3 },
  spotlight: { color: '#d50000', opacity: 0.55 },
}

/** The coloured layers of a drawing, each seen only where its mask is white. */
export function createOverlays(group: number, area: Box): SVGGElement[] {
  return Object.entries(looks).map(([type, { color, opacity }]) => {
    const mask = createSvg('mask', { id: `${type}Mask${group}` })
    const layer = createSvg('rect', {
      id: `${type}Layer${group}`,
      ...area,
      fill: color,
      'fill-opacity': opacity,
      mask: `url(#${mask.id})`,
    })
    const overlay = createSvg('g', { class: 'zidAdOverlay', 'pointer-events': 'none' })
    overlay.append(mask, layer)
    emptyMask(mask)
    return overlay
  })
}

/** Browsers may not refresh a mask without content, so an emptied one keeps a white rectangle without size. */
export function emptyMask(mask: Element): void {
  mask.replaceChildren(createSvg('rect', { width: 0, height: 0, fill: 'white' }))
  // Every mask costs a pass over the whole drawing, so a layer with nothing to show takes no part in the rendering.
  mask.closest('.zidAdOverlay')?.setAttribute('display', 'none')
}

/** With room for the outlines. */
function areaAround(elements: readonly Element[]): Box {
  const { x, y, width, height } = joinBoxes(elements.map(boxInDrawing).filter((box) => box !== null))
  return { x: x - 1, y: y - 1, width: width + 2, height: height + 2 }
}

export const overlays: Subject<Overlays> = {
  createOverlay(type, shown, hidden, background) {
    const mask = this.$svgElement?.querySelector(`[id="${type}Mask${this.group}"]`)
    if (!mask) return
    this.clearMask(mask)
    const drawing = { x: this.svgLeft, y: this.svgTop, width: this.svgWidth, height: this.svgHeight }
    if (background) mask.append(createSvg('rect', { ...drawing, fill: 'white' }))
    // A layer no larger than what it shows spares the browser from painting the whole drawing again.
    const area = background ? drawing : areaAround(elementsOf(shown))
    for (const [name, value] of Object.entries(area)) mask.nextElementSibling?.setAttribute(name, String(value))
    for (const element of elementsOf(shown)) this.createOverlayElement(mask, type, element, 'white')
    for (const element of elementsOf(hidden)) this.createOverlayElement(mask, type, element, 'black')
    mask.closest('.zidAdOverlay')?.removeAttribute('display')
  },

  createOverlayElement(mask, type, element, color) {
    const copy = copyInPlace(element)
    if (copy.id) copy.id = copy.id.includes('selection') ? copy.id.replace('selection', type) : `${copy.id}_${type}`
    for (const detail of copy.querySelectorAll(':scope > * *'))
      if (detail.tagName !== 'g' && !detail.hasAttribute('fill')) detail.remove()
    for (const part of [copy, ...copy.querySelectorAll('*')]) {
      part.removeAttribute('filter')
      part.setAttribute('fill', color)
      part.setAttribute('stroke', color)
      part.setAttribute('fill-opacity', '1')
      part.setAttribute('stroke-opacity', '1')
      // The lines that join the borders of a part are no part of it.
      part.setAttribute('stroke-width', bordersPath(part.getAttribute('points') ?? '') === null ? '.5' : '0')
    }
    mask.append(copy)
  },

  clearMask: emptyMask,
}
