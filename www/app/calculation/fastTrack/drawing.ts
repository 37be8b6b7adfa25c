/** A view of the sketch as the server sends it, made into something that can be shown. */
import DOMPurify from 'dompurify'
import type { Box } from './viewport.ts'

/** Any address but one within the drawing; an escape could hide one. */
const outsideAddress = /\\|@import|image-set|url\((?!\s*['"]?#)/i

function removeOutsideLinks(element: Element): void {
  if (element.localName === 'style' && outsideAddress.test(element.textContent)) element.remove()
  for (const { name, localName, value } of [...element.attributes]) {
    const leadsOut = localName === 'href' ? !/^(#|data:image\/)/.test(value) : outsideAddress.test(value)
    if (leadsOut) element.removeAttribute(name)
  }
}

/** The first drawing in the text, without anything that could run or call another server. */
export function parseDrawing(text: string): SVGSVGElement | undefined {
  const nodes = DOMPurify.sanitize(text, {
    USE_PROFILES: { svg: true, svgFilters: true },
    ADD_TAGS: ['use'],
    ADD_ATTR: ['pointer-events'],
    RETURN_DOM_FRAGMENT: true,
  })
  const svg = nodes?.querySelector<SVGSVGElement>('svg')
  if (!svg) return undefined
  for (const element of [svg, ...svg.querySelectorAll('*')]) removeOutsideLinks(element)
  // The document that it was parsed in compares class names by other rules than the app's.
  return document.importNode(svg, true)
}

/** Makes a drawing fill its area, and gives its extent in its own units. */
export function fillArea(svg: SVGSVGElement): Box {
  const own = (name: 'width' | 'height'): number => Number.parseFloat(svg.getAttribute(name) ?? '') || 100
  const {
    x = 0,
    y = 0,
    width = own('width'),
    height = own('height'),
  } = svg.hasAttribute('viewBox') ? svg.viewBox.baseVal : {}
  svg.setAttribute('width', '100%')
  svg.setAttribute('height', '100%')
  svg.removeAttribute('preserveAspectRatio')
  return { x, y, width, height }
}

export const getZAVIDForSVGElement = (shape: Element): string | undefined =>
  [...shape.classList].findLast((name) => name.startsWith('ZAVID_'))

export function setSVGElementsSelectedByZAVId(svg: SVGSVGElement, id: string, isSelected: boolean): void {
  for (const shape of svg.getElementsByClassName(id)) {
    shape.classList.toggle('selected', isSelected)
    if (shape.role === 'button') shape.ariaPressed = String(isSelected)
  }
}

/** Makes the first shape of each named part a button for keyboards and screen readers. */
export function nameParts(svg: SVGSVGElement, nameOf: (id: string) => string | undefined): void {
  const shapes = [...svg.querySelectorAll<SVGElement>('.element')].toReversed()
  for (const [id, shape] of new Map(shapes.map((one) => [getZAVIDForSVGElement(one), one]))) {
    const ariaLabel = id && nameOf(id)
    if (ariaLabel) Object.assign(shape, { role: 'button', tabIndex: 0, ariaLabel, ariaPressed: 'false' })
  }
}
