/** What the tags, attributes and styles of a letter say about its look. Lengths are points. */
import type { Style } from 'pdfmake/interfaces.js'
import { backgroundOf, colourOf } from './markupColours.ts'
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
  const background = backgroundOf(element)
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
