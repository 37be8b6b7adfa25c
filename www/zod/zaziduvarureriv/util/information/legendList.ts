/** What the colours of the drawings stand for; every legend shows this list. */
import '../../css/information.css'
import { attribute, markup, type Markup, type MarkupValue } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { formattingData, type SvgAttributes } from '../../model/formattingData.ts'

/**
 * Each entry of the look becomes an attribute of the swatch's rectangle.
 */
export type LegendRow = [labelKey: string, look: SvgAttributes & { filter?: string }]

/**
 * Taken once when the module loads, so colours replaced in formattingData later do not reach the
 * materials below.
 */
const { svgMaterialAttributeColors, svgMetalColor, svgGlassColor, svgBrakeLightColor } = formattingData

/** It has the colour and the name of 8001. */
const secondPlastic = '8004'

/**
 * The code serves only to form the label key: 80010 becomes mervalo.lbl.werkStoff80010.
 */
const MATERIALS = [
  ...Object.entries(svgMaterialAttributeColors).filter(([code]) => code !== secondPlastic),
  ['80010', svgMetalColor],
  ['80011', svgGlassColor],
  ['80012', svgBrakeLightColor],
].map(([code, color]) => ({ labelKey: `mervalo.lbl.werkStoff${code}`, color: color! }))

export const halfOpaque = (color: string): SvgAttributes => ({ fill: color, 'fill-opacity': '0.5' })

/** Half of a stroke lies outside the swatch and is cut off. */
export const framed = (color: string | undefined, width: number): SvgAttributes => ({
  fill: 'none',
  stroke: color,
  'stroke-width': String(2 * width),
})

/**
 * Gives two items, the swatch and its text, which legendList flattens into separate list entries.
 * Both lists therefore run in pairs, and an item added alone would shift all that follow.
 */
const itemsOf = ([labelKey, look]: LegendRow): MarkupValue[] => [
  markup`<svg aria-hidden="true"><rect width="100%" height="100%"${Object.entries(look).map(([name, value]) =>
    attribute(name, value),
  )}/></svg>`,
  message(labelKey),
]

const head = (key: string): Markup => markup`<b>${message(key)}</b>`

/**
 * The caller decides through lookOf how a material's colour is drawn, for instance with
 * halfOpaque, while further rows bring their finished look.
 */
export function legendList(lookOf: (color: string) => LegendRow[1], further: readonly LegendRow[]): Markup {
  const materialItems = [
    head('mervalo.lbl.legendColorHead'),
    head('mervalo.lbl.legendMaterialHead'),
    ...MATERIALS.flatMap(({ labelKey, color }) => itemsOf([labelKey, lookOf(color)])),
  ]
  // The empty string completes the heading's pair. Since the index goes into the class name, the
  // first further row has numbers 2 and 3.
  const furtherItems = [head('mervalo.lbl.legendMoreColors'), '', ...further.flatMap(itemsOf)]
  return markup`<ul class="zidAdLegend">
    ${materialItems.map((item) => markup`<li class="zidadLegendLi">${item}</li>`)}
    <li class="zidadLegendSpace"></li><li class="zidadLegendSpace"></li>
    ${furtherItems.map((item, index) => markup`<li class="zidadExtendedLegendLi zidadExtendedLegendLi${index}">${item}</li>`)}
  </ul>`
}
