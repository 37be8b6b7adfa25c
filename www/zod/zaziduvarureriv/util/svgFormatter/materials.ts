/*
 * Finds the colour and identifier for a part's material and paints drawn shapes with it.
 * `materialOf` makes the decision for both getters, so colour and identifier always belong
 * together. The painting methods search the elements below those they are given, and
 * `colorizeElement` may also fall back on the given elements themselves.
 */
import { browserData } from '../../model/browserData.ts'
import { formattingData } from '../../model/formattingData.ts'
import type { Maybe } from '../../model/records.ts'
import { elementsOf, type ElementSet } from './attributes.ts'

/** Lacquer part types of metal parts. */
const metalEtBauart = ['1', '3', '4', '5', '6', '7']
/** Lacquer part types of plastic parts. */
const plasticEtBauart = ['0', 'E', 'H']

const white = '#FFFFFF'
/**
 * Compares the attribute's text, so `white` or `#FFF` are not found.
 */
const whiteFill = '[fill="#FFFFFF"], [fill="#ffffff"]'
const whiteStroke = '[stroke="#FFFFFF"], [stroke="#ffffff"]'

interface Material {
  color: string
  id: string | null
}

/**
 * The first match wins: material code, then glass, then lacquer part type, and white if nothing
 * fits.
 */
function materialOf(
  materialAttr: Maybe<string | number>,
  lacquerPartType: Maybe<string>,
  glasAttr: Maybe<string>,
): Material {
  // Null, an empty string and text that isn't a number all fail the comparison, and a code without
  // a colour gives undefined. Both lead on to the glass.
  const color = Number(materialAttr) > 0 ? formattingData.svgMaterialAttributeColors[String(materialAttr)] : undefined
  if (color) return { color, id: `material${materialAttr}` }
  if (glasAttr === 'J') return { color: formattingData.svgGlassColor, id: 'materialGlass' }
  if (glasAttr === 'R') return { color: formattingData.svgBrakeLightColor, id: 'materialBrakelight' }
  const type = lacquerPartType ?? ''
  if (metalEtBauart.includes(type)) return { color: formattingData.svgMetalColor, id: 'materialMetal' }
  if (plasticEtBauart.includes(type)) return { color: formattingData.svgMaterialAttributeColors['8001']!, id: null }
  return { color: white, id: null }
}

/**
 * Finds descendants only, not the given elements. The set drops duplicates, which arise when one
 * given element lies inside another.
 */
const below = (set: ElementSet, selector: string): Element[] => [
  ...new Set(elementsOf(set).flatMap((element) => [...element.querySelectorAll(selector)])),
]

const uncolored = new Set(['g', 'metadata', 'text'])

/** Background shapes keep their look, except those that carry the class of a coloured sketch. */
function isBackground(element: Element): boolean {
  // Both -1 (no `SK`) and 0 (`SK` at the very start) count as background; `a SK` gives 2 and
  // doesn't.
  const parent = element.parentElement
  return parent?.id === 'ZAVID_000000' && (parent.getAttribute('class') ?? '').indexOf('SK') < 1
}

/**
 * Narrows down in steps: elements with `pointer-events` if there are any, else all descendants,
 * and within these the white areas. Without white areas the given elements are taken if they can
 * be filled, and otherwise the candidates from the first step.
 */
function elementsToColor(set: ElementSet): Element[] {
  const sensitive = below(set, '[pointer-events]')
  const candidates = sensitive.length > 0 ? sensitive : below(set, '*')
  const whiteAreas = below(candidates, whiteFill)
  if (whiteAreas.length > 0) return whiteAreas
  const filled = elementsOf(set).filter(
    (element) => !uncolored.has(element.tagName) && element.getAttribute('fill') !== 'none',
  )
  return filled.length > 0 ? filled : candidates
}

/** How a drawing shows what its parts are made of. */
export const materials = {
  metalEtBauart,
  plasticEtBauart,

  getMaterialColor: (
    materialAttr: Maybe<string | number>,
    lacquerPartType: Maybe<string>,
    glasAttr: Maybe<string>,
  ): string => materialOf(materialAttr, lacquerPartType, glasAttr).color,

  /** Plastic parts without a material code have the colour of plastic, but no identifier. */
  getMaterialId: (
    materialAttr: Maybe<string | number>,
    lacquerPartType: Maybe<string>,
    glasAttr: Maybe<string>,
  ): string | null => materialOf(materialAttr, lacquerPartType, glasAttr).id,

  makeTransparent(set: ElementSet): void {
    for (const area of below(set, whiteFill))
      for (const name of ['fill', 'pointer-events', 'cursor']) area.removeAttribute(name)
    for (const line of below(set, whiteStroke)) line.setAttribute('stroke-opacity', '0')
  },

  replaceWhiteWithColor(set: ElementSet, color: string): void {
    for (const area of below(set, whiteFill)) {
      area.setAttribute('fill', color)
      // Without this attribute `colorizeElement` no longer picks the area out as one that responds
      // to the mouse.
      area.removeAttribute('pointer-events')
      area.removeAttribute('cursor')
    }
    for (const line of below(set, whiteStroke)) line.setAttribute('stroke', color)
  },

  colorizeElement(set: ElementSet, color: string): void {
    const isWhite = color === white
    for (const element of elementsToColor(set)) {
      // Shapes with a fill opacity of 0 are passed over, and that includes those which an earlier
      // call painted white.
      if (uncolored.has(element.tagName) || element.getAttribute('fill-opacity') === '0' || isBackground(element))
        continue
      element.setAttribute('fill', color)
      // A white layer would frost the drawing below it.
      element.setAttribute('fill-opacity', isWhite ? '0' : formattingData.svgAttribsDefault['fill-opacity'])
      if (browserData.supportsSvgFilter && !isWhite) element.setAttribute('filter', 'url(#bevel)')
    }
  },
}
