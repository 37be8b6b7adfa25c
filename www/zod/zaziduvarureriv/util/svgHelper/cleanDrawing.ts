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

/** Leaves out what names something for the whole page, such as fonts and animations. */
function ownRules(rules: CSSRuleList): string {
  const texts = [...rules].map((rule) => {
    if (rule instanceof CSSMediaRule) return `@media ${rule.conditionText} { ${ownRules(rule.cssRules)} }`
    if (!(rule instanceof CSSStyleRule)) return ''
    // By themselves the selectors of a scope can't name its root.
    return `:where(:scope, :scope *):is(${rule.selectorText}) { ${rule.style.cssText} }`
  })
  return texts.filter((text) => !outsideReference.test(text)).join(' ')
}

/** A style sheet holds for the whole page, wherever it stands. It is read first, so that no stray brace ends its scope. */
function confineStyles(drawing: SVGSVGElement): void {
  for (const style of drawing.querySelectorAll('style')) {
    const sheet = new CSSStyleSheet()
    sheet.replaceSync(style.textContent)
    style.textContent = `@scope { ${ownRules(sheet.cssRules)} }`
    // The scope is the element in which the sheet stands.
    drawing.append(style)
  }
}

/** Reads a drawing that came from outside and leaves out all that could run, load or restyle something. Null when there is no drawing. */
export function readDrawing(markup: string): SVGSVGElement | null {
  const drawing = new DOMParser().parseFromString(markup, 'text/html').querySelector<SVGSVGElement>('svg')
  if (!drawing) return null
  for (const element of [drawing, ...drawing.querySelectorAll('*')]) {
    const isUnsafeStyle = element.tagName === 'style' && outsideReference.test(element.textContent)
    if (!isKnown(element.tagName) || isUnsafeStyle) element.remove()
    else for (const name of element.getAttributeNames()) if (!isAllowed(element, name)) element.removeAttribute(name)
  }
  confineStyles(drawing)
  return drawing
}
