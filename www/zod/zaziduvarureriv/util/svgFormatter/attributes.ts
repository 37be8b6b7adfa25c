import { formattingData, type SvgAttributes } from '../../model/formattingData.ts'

/** One element of a drawing, several, or none. */
export type ElementSet = Element | readonly Element[] | null | undefined

export function elementsOf(set: ElementSet): readonly Element[] {
  if (!set) return []
  return set instanceof Element ? [set] : set
}

const readable = ['stroke', 'stroke-width', 'stroke-dasharray', 'stroke-opacity', 'fill', 'fill-opacity'] as const

function setSvgAttribute(set: ElementSet, attributes: SvgAttributes): void {
  for (const element of elementsOf(set))
    for (const [name, value] of Object.entries(attributes)) element.setAttribute(name, value)
}

/** Applies and reads the outline and fill of drawn elements. */
export const attributes = {
  setSvgAttribute,

  /** The look of the first element; what it doesn't carry is absent. */
  getSvgAttributes(set: ElementSet): SvgAttributes {
    const element = elementsOf(set)[0]
    const found = readable.map((name) => [name, element?.getAttribute(name)] as const)
    return Object.fromEntries(found.filter(([, value]) => value !== null && value !== undefined))
  },

  /** Gives the elements a look. With `setAll` the shapes inside them take its outline too. */
  changeSvgAttributes(set: ElementSet, look: SvgAttributes, setAll = false): void {
    const normal = formattingData.svgAttribsDefault
    const stroke: SvgAttributes = {
      stroke: look.stroke || normal.stroke,
      'stroke-width': look['stroke-width'] || normal['stroke-width'],
      'stroke-opacity': look['stroke-opacity'] || normal['stroke-opacity'],
      'stroke-dasharray': look['stroke-dasharray'] ?? '',
    }
    for (const element of elementsOf(set)) {
      const metadata = [...element.querySelectorAll('metadata')]
      // Metadata keeps the values for a later read.
      setSvgAttribute([...metadata, element], stroke)
      if (look.fill) {
        const filled = [...element.querySelectorAll('[fill]:not(text)')]
        const fill = { fill: look.fill, 'fill-opacity': look['fill-opacity'] || normal['fill-opacity'] }
        setSvgAttribute([...metadata, ...filled], fill)
      }
      if (look.opacity) element.setAttribute('opacity', look.opacity)
      if (setAll) setSvgAttribute([...element.querySelectorAll('path, line, polygon, polyline, rect')], stroke)
    }
  },
}
