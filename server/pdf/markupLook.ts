/** What the tags, attributes and styles of a letter say about its look. Lengths are points. */
import type { Style } from 'pdfmake/interfaces.js'
import { styleOf, type MarkupElement } from './markupTree.ts'

const bold = { bold: true }
const headings = Object.fromEntries(
  [16, 14, 12, 11, 10, 10].map((fontSize, index) => [`h${index + 1}`, { ...bold, fontSize }]),
)
export const headingTags = Object.keys(headings)

const looks = new Map<string, Style>(
  Object.entries({
    ...headings,
    b: bold,
    strong: bold,
    th: bold,
    i: { italics: true },
    em: { italics: true },
    u: { decoration: 'underline' },
    ins: { decoration: 'underline' },
    s: { decoration: 'lineThrough' },
    strike: { decoration: 'lineThrough' },
    del: { decoration: 'lineThrough' },
    sub: { sub: true },
    sup: { sup: true },
  } as const),
)

/** What the start of a style's value adds to the look, or takes away from it. */
const styled: [property: string, value: RegExp, look: Style][] = [
  ['font', /^[^"',]*\b(bold|[6-9]00)\s/, bold],
  ['font', /^[^"',]*\b(italic|oblique)\s/, { italics: true }],
  ['font-weight', /^(bold|[6-9]00)/, bold],
  ['font-weight', /^(normal|lighter|[1-5]00)/, { bold: false }],
  ['font-style', /^(italic|oblique)/, { italics: true }],
  ['font-style', /^normal/, { italics: false }],
  ['text-decoration', /underline/, { decoration: 'underline' }],
  ['text-decoration', /line-through/, { decoration: 'lineThrough' }],
  ['vertical-align', /^super/, { sup: true }],
  ['vertical-align', /^sub/, { sub: true }],
]

/** Their children stand beside or below each other, never in one line of text. */
export const sharesRoom = (element: MarkupElement): boolean => /flex|grid/i.test(styleOf(element, 'display'))

const blockTags = new Set([
  ...headingTags,
  ...'address article aside blockquote center dd details div dl dt fieldset figcaption figure footer'.split(' '),
  ...'header hgroup legend li main menu nav ol p pre section summary table ul'.split(' '),
])

/** Whether it stands on lines of its own, as a browser shows it. */
export function isBlock(element: MarkupElement): boolean {
  const display = styleOf(element, 'display')
  return display ? !/^(inline|contents)/i.test(display) : blockTags.has(element.tag)
}

/** Before a currency, behind one, and between the thousands of "1 234,56". */
const blankInAmount = /(?<=\d) (?=[€£$%]|(?:EUR|CHF|km)\b)|(?<=[€£$]|\b(?:EUR|CHF)) (?=\d)|(?<=\d) (?=\d{3}(?!\d))/g

/** As a browser shows a text; but an amount stays in one piece. */
export const withoutLineEnds = (text: string): string =>
  text.replaceAll(/[ \t\r\n]+/g, ' ').replaceAll(blankInAmount, '\u00a0')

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

function colourOf(text: string): string | undefined {
  const name = text.toLowerCase().replace(/^(?=[\da-f]{6}$)/, '#')
  if (colourNames.has(name) || /^#([\da-f]{3}){1,2}$/.test(name)) return name
  const [, red, green, blue, opacity] =
    /^rgba?\(\s*([\d.]+)[\s,]+([\d.]+)[\s,]+([\d.]+)(?:\s*[,/]\s*([\d.]+%?))?\s*\)$/.exec(name) ?? []
  if (red) return mixed([red, green, blue].map(Number), fractionOf(opacity))
  const [, digits, last] = /^#([\da-f]{6})([\da-f]{2})$/.exec(name) ?? []
  const parts = digits?.match(/../g)?.map((part) => Number.parseInt(part, 16))
  return parts && mixed(parts, Number.parseInt(last!, 16) / 255)
}

/** The short form begins with it. */
const backgroundIn = (element: MarkupElement): string =>
  styleOf(element, 'background-color') ||
  /^[^\s(]*(\([^)]*\))?/.exec(styleOf(element, 'background'))![0] ||
  (element.attributes.get('bgcolor') ?? '')

/** Such as a picture, or a colour that only newer browsers know. Light letters on it would be lost on white paper. */
export function hasOtherBackground(element: MarkupElement): boolean {
  const background = backgroundIn(element)
  const isNone = /^(|none|transparent|inherit|initial|unset|revert|0|rgba\(.*[,/]\s*0(\.0+)?%?\s*\))$/i.test(background)
  return !isNone && colourOf(background) === undefined
}

const units: Record<string, number> = { px: 0.75, pt: 1, pc: 12, in: 72, cm: 72 / 2.54, mm: 72 / 25.4, em: 10.5 }

/** A bare number counts as pixels, as in an attribute. */
export function lengthOf(text: string | undefined): number | undefined {
  const [, size, unit = 'px'] = /^(-?(?:\d+\.?\d*|\.\d+))([a-z]+)?$/i.exec(text?.trim() ?? '') ?? []
  const factor = units[unit.toLowerCase()]
  return size && factor ? Number(size) * factor : undefined
}

const sides = ['top', 'right', 'bottom', 'left'] as const

/** A short form names the sides in this order; one that it leaves out is like the one across, or like the first. */
export function marginOf(element: MarkupElement, side: (typeof sides)[number]): number | undefined {
  const short = styleOf(element, 'margin').split(/\s+/)
  const index = sides.indexOf(side)
  return lengthOf(styleOf(element, `margin-${side}`)) ?? lengthOf(short[index] ?? short[index - 2] ?? short[0])
}

export function lookOf(element: MarkupElement): Style {
  const { attributes } = element
  const start = attributes.get('dir') === 'rtl' ? 'right' : undefined
  const aligned = styleOf(element, 'text-align') || attributes.get('align')?.toLowerCase() || start
  const alignment = (['left', 'center', 'right', 'justify'] as const).find((name) => name === aligned)
  const color = colourOf(styleOf(element, 'color') || (element.tag === 'font' && attributes.get('color')) || '')
  const background = colourOf(backgroundIn(element))
  const size = lengthOf(styleOf(element, 'font-size')) ?? -1
  const look: Style = { ...looks.get(element.tag) }
  for (const [name, value, own] of styled) if (value.test(styleOf(element, name))) Object.assign(look, own)
  return {
    ...look,
    ...(alignment && { alignment }),
    ...(color && { color }),
    ...(background && { background }),
    // Raised and lowered text is made smaller anyway.
    ...(size >= 0 && !look.sup && !look.sub && { fontSize: Math.min(size, 48) }),
  }
}
