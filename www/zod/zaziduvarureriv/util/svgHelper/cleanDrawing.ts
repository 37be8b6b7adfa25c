/** What a drawing is made of. The maker's own elements carry part numbers and repair codes. */
const known = new Set(
  `svg g defs symbol use switch a title desc metadata style image path polygon polyline line rect circle ellipse text tspan
  textPath linearGradient radialGradient stop pattern marker clipPath mask filter feBlend feColorMatrix feComponentTransfer
  feComposite feConvolveMatrix feDiffuseLighting feDisplacementMap feDistantLight feDropShadow feFlood feFuncA feFuncB feFuncG
  feFuncR feGaussianBlur feMerge feMergeNode feMorphology feOffset fePointLight feSpecularLighting feSpotLight feTile
  feTurbulence`.split(/\s+/),
)
const isKnown = (name: string): boolean => known.has(name) || name.startsWith('zav:')

const embeddedPicture = /^\s*data:image\/(?:png|jpe?g|gif|webp|svg\+xml)[;,]/i
const outsideReference = /@import|url\(\s*["']?\s*(?!["'#]|data:image\/)/i

function isAllowed(element: Element, name: string): boolean {
  const value = element.getAttribute(name)!
  if (/^on/i.test(name)) return false
  if (/(?:^|:)href$/i.test(name))
    return value.startsWith('#') || (element.tagName === 'image' && embeddedPicture.test(value))
  return !outsideReference.test(value)
}

/** Reads a drawing that came from outside and leaves out all that could run or load something. Null when there is no drawing. */
export function readDrawing(markup: string): SVGSVGElement | null {
  const drawing = new DOMParser().parseFromString(markup, 'text/html').querySelector('svg')
  if (!drawing) return null
  for (const element of [drawing, ...drawing.querySelectorAll('*')]) {
    const isUnsafeStyle = element.tagName === 'style' && outsideReference.test(element.textContent)
    if (!isKnown(element.tagName) || isUnsafeStyle) element.remove()
    else for (const name of element.getAttributeNames()) if (!isAllowed(element, name)) element.removeAttribute(name)
  }
  return drawing
}
