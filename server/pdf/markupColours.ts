/** The colours of a letter as paper can show them. */
import { styleOf, type MarkupElement } from './markupTree.ts'

/** Those that browsers know by their names; the library has all of them. */
const colourNames = new Set(
  `aliceblue antiquewhite aqua aquamarine azure beige bisque black blanchedalmond blue blueviolet brown burlywood cadetblue chartreuse
  chocolate coral cornflowerblue cornsilk crimson cyan darkblue darkcyan darkgoldenrod darkgray darkgreen darkgrey darkkhaki darkmagenta
  darkolivegreen darkorange darkorchid darkred darksalmon darkseagreen darkslateblue darkslategray darkslategrey darkturquoise darkviolet
  deeppink deepskyblue dimgray dimgrey dodgerblue firebrick floralwhite forestgreen fuchsia gainsboro ghostwhite gold goldenrod gray green
  greenyellow grey honeydew hotpink indianred indigo ivory khaki lavender lavenderblush lawngreen lemonchiffon lightblue lightcoral
  lightcyan lightgoldenrodyellow lightgray lightgreen lightgrey lightpink lightsalmon lightseagreen lightskyblue lightslategray
  lightslategrey lightsteelblue lightyellow lime limegreen linen magenta maroon mediumaquamarine mediumblue mediumorchid mediumpurple
  mediumseagreen mediumslateblue mediumspringgreen mediumturquoise mediumvioletred midnightblue mintcream mistyrose moccasin navajowhite
  navy oldlace olive olivedrab orange orangered orchid palegoldenrod palegreen paleturquoise palevioletred papayawhip peachpuff peru pink
  plum powderblue purple red rosybrown royalblue saddlebrown salmon sandybrown seagreen seashell sienna silver skyblue slateblue slategray
  slategrey snow springgreen steelblue tan teal thistle tomato turquoise violet wheat white whitesmoke yellow yellowgreen`.split(
    /\s+/,
  ),
)

const fractionOf = (text = '1'): number => Number.parseFloat(text) / (text.endsWith('%') ? 100 : 1)

/** On white, since nothing shines through on paper. A colour that can't be seen is none. */
function mixed([red, green, blue]: number[], opacity: number): string | undefined {
  if (opacity <= 0) return undefined
  const parts = [red!, green!, blue!].map((part) =>
    Math.round(255 - (255 - Math.min(part, 255)) * Math.min(opacity, 1)),
  )
  return `#${parts.map((part) => part.toString(16).padStart(2, '0')).join('')}`
}

export function colourOf(text: string): string | undefined {
  const name = text.toLowerCase().replace(/^(?=[\da-f]{6}$)/, '#')
  if (colourNames.has(name) || /^#([\da-f]{3}){1,2}$/.test(name)) return name
  const [, red, green, blue, opacity] =
    /^rgba?\(\s*([\d.]+)[\s,]+([\d.]+)[\s,]+([\d.]+)(?:\s*[,/]\s*([\d.]+%?))?\s*\)$/.exec(name) ?? []
  if (red) return mixed([red, green, blue].map(Number), fractionOf(opacity))
  const [, digits, last] = /^#([\da-f]{6})([\da-f]{2})$/.exec(name) ?? []
  const parts = digits?.match(/../g)?.map((part) => Number.parseInt(part, 16))
  return parts && mixed(parts, Number.parseInt(last!, 16) / 255)
}

/** In the short form the colour can stand anywhere. */
function backgroundIn(element: MarkupElement): string {
  const short = styleOf(element, 'background').match(/[^\s(,]+(\([^)]*\))?/g) ?? []
  const own = styleOf(element, 'background-color') || (short.find(colourOf) ?? short[0])
  return own || (element.attributes.get('bgcolor') ?? '')
}

export const backgroundOf = (element: MarkupElement): string | undefined => colourOf(backgroundIn(element))

const isNoBackground = (value: string): boolean =>
  /^(|none|transparent|inherit|initial|unset|revert|0|rgba\(.*[,/]\s*0(\.0+)?%?\s*\))$/i.test(value)

/** Such as a picture, or a colour that only newer browsers know. Light letters on it would be lost on white paper. */
export function hasOtherBackground(element: MarkupElement): boolean {
  const isColourLost = !isNoBackground(backgroundIn(element)) && !backgroundOf(element)
  return isColourLost || !isNoBackground(styleOf(element, 'background-image'))
}
