/** Puts the markup of a letter on paper: paragraphs, headings, emphasis, lists, tables, lines and pictures. */
import type { Content, ContentText, Style, TableCell } from 'pdfmake/interfaces.js'
import { colours, contentWidth } from './look.ts'
import { elementsIn, readMarkup, styleOf, type MarkupElement, type MarkupNode } from './markupTree.ts'

export interface Picture {
  /** A data address. */
  image: string
  /** Points. Without it the picture takes half the sheet, unless its element says more. */
  width?: number
}
/** Gives the picture that an address stands for, or nothing. No address is ever fetched. */
type PictureOf = (address: string) => Picture | undefined

interface Setting {
  look: Style
  /** Points. */
  width: number
  pictureOf: PictureOf
}

const gap = 8
const bold = { bold: true }
const headings = Object.fromEntries(
  [16, 14, 12, 11, 10, 10].map((fontSize, index) => [`h${index + 1}`, { ...bold, fontSize }]),
)
const looks = new Map<string, Style>(
  Object.entries({
    ...headings,
    b: bold,
    strong: bold,
    th: bold,
    i: { italics: true },
    em: { italics: true },
    u: { decoration: 'underline' },
    s: { decoration: 'lineThrough' },
    sub: { sub: true },
    sup: { sup: true },
  } as const),
)
const paragraphs = new Set(['p', 'div', 'blockquote', 'pre', 'li', ...Object.keys(headings)])
const unseen = new Set(['script', 'style', 'template', 'title'])

function colourOf(text: string): string | undefined {
  const [, ...parts] = /^rgb\((\d+),\s*(\d+),\s*(\d+)\)$/.exec(text) ?? []
  const colour =
    parts.length > 0 ? `#${parts.map((part) => Number(part).toString(16).padStart(2, '0')).join('')}` : text
  return /^#([\da-f]{3}){1,2}$/i.test(colour) ? colour : undefined
}

function lookOf(element: MarkupElement): Style {
  const alignment = (['left', 'center', 'right', 'justify'] as const).find(
    (name) => name === styleOf(element, 'text-align'),
  )
  const [color, background] = ['color', 'background-color'].map((name) => colourOf(styleOf(element, name)))
  const [, size, unit] = /^([\d.]+)(px|pt)$/.exec(styleOf(element, 'font-size')) ?? []
  const fontSize = Math.min(Number(size) * (unit === 'px' ? 0.75 : 1), 48)
  return {
    ...looks.get(element.tag),
    ...(/^(bold|[6-9]00)$/.test(styleOf(element, 'font-weight')) && bold),
    ...(alignment && { alignment }),
    ...(color && { color }),
    ...(background && { background }),
    ...(fontSize > 0 && { fontSize }),
  }
}

const within = (setting: Setting, element: MarkupElement, width = setting.width): Setting => ({
  ...setting,
  width,
  look: { ...setting.look, ...lookOf(element) },
})

/** How each style of a line is drawn: the heights of its strokes, and their dashes. */
const lineStyles: Record<string, { strokes: number[]; dash?: { length: number; space: number } }> = {
  solid: { strokes: [0] },
  dotted: { strokes: [0], dash: { length: 1, space: 2 } },
  dashed: { strokes: [0], dash: { length: 4, space: 3 } },
  double: { strokes: [0, 2] },
}

function line(element: MarkupElement, { width }: Setting): Content {
  const [style = 'solid'] = /dotted|dashed|double/.exec(element.attributes.get('style') ?? '') ?? []
  const { strokes, dash } = lineStyles[style]!
  const stroke = { type: 'line', x1: 0, x2: width, lineWidth: 0.75, lineColor: colours.text, dash } as const
  return { margin: [0, 4, 0, gap], canvas: strokes.map((y) => ({ ...stroke, y1: y, y2: y })) }
}

function picture(element: MarkupElement, { width, pictureOf, look }: Setting): Content {
  const found = pictureOf(element.attributes.get('src') ?? '')
  if (!found) return { text: element.attributes.get('alt') ?? '', style: 'label' }
  const percent = Number(/^(\d+)%$/.exec(styleOf(element, 'width'))?.[1])
  const wanted = percent ? (width * percent) / 100 : (found.width ?? width / 2)
  const fit: [number, number] = [Math.min(wanted, width), 500]
  return { image: found.image, fit, alignment: look.alignment, margin: [0, 4, 0, 4] }
}

/** Points. */
const indentOf = (element: MarkupElement, { width }: Setting): number =>
  Math.min(Math.max(Number.parseInt(styleOf(element, 'margin-left')) * 0.75 || 0, 0), width / 2)

function list(element: MarkupElement, setting: Setting): Content {
  const items = elementsIn(element.children).map((item) => {
    const marginLeft = indentOf(item, setting)
    return { stack: flow(item.children, within(setting, item, setting.width - 16 - marginLeft)), marginLeft }
  })
  return { ...(element.tag === 'ol' ? { ol: items } : { ul: items }), marginBottom: gap }
}

const rowsIn = ({ children }: MarkupElement): MarkupElement[] =>
  elementsIn(children).flatMap((child) => (child.tag === 'tr' ? child : rowsIn(child)))
const spanOf = ({ attributes }: MarkupElement, name: string, most: number): number =>
  Math.max(1, Math.min(Number.parseInt(attributes.get(name) ?? '') || 1, most))

/** Points; 0 for a cell that was given no border of its own. */
const borderOf = (cell: MarkupElement | null | undefined): number =>
  Math.min(Number(cell && /([\d.]+)px/.exec(styleOf(cell, 'border'))?.[1]) * 0.75 || 0, 3)

/** The library wants every row equally long, with an empty cell wherever another one reaches. */
function table(element: MarkupElement, setting: Setting): Content {
  const rows = rowsIn(element)
  const grid = rows.map((): (MarkupElement | null)[] => [])
  const spansOf = (cell: MarkupElement, row: number) => ({
    colSpan: spanOf(cell, 'colspan', 20),
    rowSpan: spanOf(cell, 'rowspan', rows.length - row),
  })
  for (const [row, { children }] of rows.entries()) {
    let column = 0
    for (const cell of elementsIn(children)) {
      while (grid[row]![column] !== undefined) column++
      const { colSpan, rowSpan } = spansOf(cell, row)
      for (const covered of grid.slice(row, row + rowSpan))
        for (let step = 0; step < colSpan; step++) covered[column + step] = null
      grid[row]![column] = cell
    }
  }
  const count = Math.max(0, ...grid.map(({ length }) => length))
  if (count === 0) return ''
  const width = Math.max(setting.width / count - 9, 8)
  const body = grid.map((cells, row) =>
    Array.from({ length: count }, (_, column): TableCell => {
      const cell = cells[column]
      if (!cell) return ''
      const { text: black } = colours
      return {
        stack: flow(cell.children, within(setting, cell, width)),
        ...spansOf(cell, row),
        ...(borderOf(cell) > 0 && { borderColor: [black, black, black, black] }),
      }
    }),
  )
  // It draws a line with one width from end to end: that of the strongest border along it.
  const beside = <Item>(items: Item[], index: number): Item[] => items.slice(Math.max(index - 1, 0), index + 1)
  const layout = {
    hLineWidth: (row: number) => Math.max(0.5, ...beside(grid, row).flat().map(borderOf)),
    vLineWidth: (column: number) => Math.max(0.5, ...grid.flatMap((cells) => beside(cells, column)).map(borderOf)),
    hLineColor: colours.line,
    vLineColor: colours.line,
  }
  return { table: { widths: body[0]!.map(() => width), body }, layout, marginBottom: gap }
}

function blockOf(element: MarkupElement, setting: Setting): Content | undefined {
  const { tag, attributes, children } = element
  if (tag === 'hr' || attributes.get('class')?.includes('qv-horizontal-separator')) return line(element, setting)
  if (tag === 'img') return picture(element, setting)
  if (tag === 'ul' || tag === 'ol') return list(element, setting)
  if (tag === 'table') return table(element, setting)
  if (!paragraphs.has(tag)) return undefined
  const indent = indentOf(element, setting)
  const stack = flow(children, { ...setting, width: setting.width - indent })
  return { stack, margin: [indent, 0, 0, tag === 'div' ? 0 : gap] }
}

/** Text runs on until a block interrupts it. */
function flow(nodes: MarkupNode[], outer: Setting): Content[] {
  const blocks: Content[] = []
  let words: (ContentText & { text: string })[] = []
  function endLine(isForced = false): void {
    const hasText = words.some(({ text }) => text !== ' ')
    if (hasText || isForced) blocks.push({ text: hasText ? words : ' ', alignment: outer.look.alignment })
    words = []
  }
  function walk(node: MarkupNode, setting: Setting): void {
    if (typeof node === 'string') return void words.push({ ...setting.look, text: node.replaceAll(/[ \t\r\n]+/g, ' ') })
    if (node.tag === 'br') return endLine(true)
    if (unseen.has(node.tag)) return
    const own = within(setting, node)
    const block = blockOf(node, own)
    if (block === undefined) return node.children.forEach((child) => walk(child, own))
    endLine()
    blocks.push(block)
  }
  for (const node of nodes) walk(node, outer)
  endLine()
  return blocks
}

export const markupContent = (markup: string, pictureOf: PictureOf = () => undefined): Content => ({
  stack: flow(readMarkup(markup), { look: {}, width: contentWidth, pictureOf }),
  fontSize: 10.5,
  lineHeight: 1.2,
})
