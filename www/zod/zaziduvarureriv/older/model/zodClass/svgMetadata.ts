/** What the maker says about a part inside its drawing. */
const named =
  (name: string) =>
  (element: Element): Element[] => [...element.getElementsByTagName(`zav:${name}`)]

/**
 * Matches the whole tag name, so `zav:dvnleft` and `zav:dvnright` are not among its results.
 */
const dvnsIn = named('dvn')

/**
 * The searches take an element and give an array of its descendants at any depth, in document
 * order, empty when there are none.
 */
export const svgMetadata = {
  svg_getElementsByTagNameForToolTip: named('title'),
  svg_getElementsByTagNameForLang: named('lang'),
  svg_getElementsByTagNameForDvnLeft: named('dvnleft'),
  svg_getElementsByTagNameForDvnRight: named('dvnright'),
  svg_getElementsByTagNameForDvn: dvnsIn,
  svg_getElementsByTagNameForObjectInfo: named('objectinfo'),
  svg_getElementsByTagNameForrcs: named('rcs'),
  svg_getElementsByTagNameForInnerrcs: named('rc'),
  svg_getElementsByTagNameForEtBauart: named('etbauart'),
  svg_getElementsByTagNameForEtBauartOptKz: named('etbauartoptkz'),

  /** The first group of the page that shows the part. */
  getElement: (dvn: number | string): SVGGElement | null =>
    [...document.querySelectorAll<SVGGElement>('g[id*="ZAVID"]')].find((group) =>
      dvnsIn(group).some(({ firstChild }) => firstChild?.textContent === String(dvn)),
    ) ?? null,

  // Looks for a piece of the attribute's text, so 'part' is also found in 'partial'. The attribute
  // is read because `className` of an SVG element is no string.
  checkIfSvghasClass: (element: Element, className: string): boolean =>
    element.getAttribute('class')?.includes(className) ?? false,
}
