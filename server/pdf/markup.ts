/** Puts the markup of a letter on paper: paragraphs, headings, emphasis, lists, tables, lines and pictures. */
import type { Content, ContentText, OrderedListElement, OrderedListType, Style, TableCell } from 'pdfmake/interfaces.js'
import { withSigns } from '../../www/shared/signFontsFormula.ts'
import { columnWidths } from './columnWidths.ts'
import { colours, contentWidth } from './look.ts'
import { hasOtherBackground } from './markupColours.ts'
import { headingTags, isBlock, lengthOf, lookOf, marginOf, sharesRoom, withoutLineEnds } from './markupLook.ts'
import { signsOf } from './signFonts.ts'
import { elementsIn, readMarkup, styleOf, type MarkupElement, type MarkupNode } from './markupTree.ts'

/**
 * The width is a wish: one given by the element goes before it, and the room at hand limits both.
 */
export interface Picture {
  /** A data address. */
  image: string
  /** Points. Without it the picture takes half the sheet, unless its element says more. */
  width?: number
}
/** Gives the picture that an address stands for, or nothing. No address is ever fetched. */
type PictureOf = (address: string) => Picture | undefined

/**
 * What an element hands down to its content. `within` makes a new one for an element instead of
 * changing that of its parent, so nothing leaks to the neighbours. The width shrinks on the way
 * down with indents, lists and cells, and tables, lines and pictures measure themselves by it.
 */
interface Setting {
  look: Style
  /** Points. */
  width: number
  /** What letters stand for, in a font of signs. */
  signs: Map<string, string>
  /** Blanks and line ends count as they are written. */
  isAsWritten: boolean
  /**
   * Set by a list and kept for everything inside, so that a list within a list leaves out the gap
   * below it.
   */
  isInList?: boolean
  /** Takes its room, if any, but is not seen. */
  isInvisible?: boolean
  /** Each element in it stands for itself. */
  isShared?: boolean
  /** The page has something behind the text that paper doesn't show. */
  isOnOther?: boolean
  /** How much smaller than said the letters are. */
  scale: number
  pictureOf: PictureOf
}

/**
 * Points below paragraphs, lists, tables and lines. Four times as much is the most that a margin
 * from the markup can get.
 */
const gap = 8
const fontSize = 10.5
/**
 * These have a gap below when their style names no bottom margin; other blocks then have none.
 */
const spaced = new Set(['p', 'blockquote', 'pre', 'dl', 'figure', ...headingTags])
/**
 * Dropped with all that they hold, since `walk` turns back before it reaches their children.
 */
const unseen = new Set(['script', 'style', 'template', 'title'])

/**
 * The setting for what stands in the element. Callers must make it before they pass the element to
 * `blockOf`, `list` or `table`, which don't read its look again.
 */
function within(setting: Setting, element: MarkupElement, width = setting.width): Setting {
  const blanks = element.tag === 'pre' ? 'pre' : styleOf(element, 'white-space')
  const visibility = styleOf(element, 'visibility')
  const own = lookOf(element)
  // A plain background of its own covers whatever lies behind, so the text can keep its colour.
  // Otherwise the state is inherited, and the text colour is put in last, to win over a white that
  // an inner element asks for.
  const isOnOther = !own.background && (setting.isOnOther || hasOtherBackground(element))
  return {
    ...setting,
    width,
    look: { ...setting.look, ...own, ...(isOnOther && { color: colours.text }) },
    isOnOther,
    isShared: sharesRoom(element),
    signs: signsOf(element) ?? setting.signs,
    isAsWritten: blanks ? blanks.startsWith('pre') : setting.isAsWritten,
    isInvisible: visibility ? !/^visible/i.test(visibility) : setting.isInvisible,
  }
}

/** How each style of a line is drawn: the heights of its strokes, and their dashes. */
const lineStyles: Record<string, { strokes: number[]; dash?: { length: number; space: number } }> = {
  solid: { strokes: [0] },
  dotted: { strokes: [0], dash: { length: 1, space: 2 } },
  dashed: { strokes: [0], dash: { length: 4, space: 3 } },
  double: { strokes: [0, 2] },
}

function line(element: MarkupElement, { width }: Setting): Content {
  // Without a match the style is solid. The pattern can give no word that `lineStyles` lacks, so
  // the lookup finds an entry.
  const [style = 'solid'] = /dotted|dashed|double/.exec(element.attributes.get('style') ?? '') ?? []
  const { strokes, dash } = lineStyles[style]!
  const stroke = { type: 'line', x1: 0, x2: width, lineWidth: 0.75, lineColor: colours.text, dash } as const
  return { margin: [0, 4, 0, gap], canvas: strokes.map((y) => ({ ...stroke, y1: y, y2: y })) }
}

function picture(element: MarkupElement, { width, pictureOf, look }: Setting): Content {
  const found = pictureOf(element.attributes.get('src') ?? '')
  if (!found) return { text: element.attributes.get('alt') ?? '', style: 'label' }
  const own = styleOf(element, 'width') || element.attributes.get('width')
  // Not a number unless the width is a whole percentage, and then the next choice counts. With
  // room for 400 points, "50%" gives 200; without any width at all the picture gets half the room.
  const percent = Number(/^(\d+)%$/.exec(own ?? '')?.[1])
  const wanted = percent ? (width * percent) / 100 : (lengthOf(own) ?? found.width ?? width / 2)
  const fit: [number, number] = [Math.min(wanted, width), 500]
  return { image: found.image, fit, alignment: look.alignment, margin: [0, 4, 0, 4] }
}

/** Points; at most half of what there is. */
const indentOf = (element: MarkupElement, { width }: Setting): number =>
  Math.min(Math.max(marginOf(element, 'left') ?? 0, 0), width / 2)

const isList = ({ tag }: MarkupElement): boolean => tag === 'ul' || tag === 'ol'
const listTypes = new Map<string, OrderedListType>([
  ['a', 'lower-alpha'],
  ['A', 'upper-alpha'],
  ['i', 'lower-roman'],
  ['I', 'upper-roman'],
])
/** The library takes any other for the usual one. */
const listTypeOf = (element: MarkupElement) =>
  ((styleOf(element, 'list-style-type') || styleOf(element, 'list-style').split(' ')[0]!).replace(
    'latin',
    'alpha',
  ) as OrderedListType) || listTypes.get(element.attributes.get('type') ?? '')
/**
 * Signs, fractions and more than six digits count as not given, so the caller's own number stands.
 */
const numberIn = ({ attributes }: MarkupElement, name: string): number | undefined =>
  /^\d{1,6}$/.test(attributes.get(name) ?? '') ? Number(attributes.get(name)) : undefined

function list(element: MarkupElement, outer: Setting): Content {
  const marginLeft = indentOf(element, outer)
  const setting = { ...outer, isInList: true, width: outer.width - 16 - marginLeft }
  const step = element.attributes.has('reversed') ? -1 : 1
  // Just the items directly in this list, not those of inner ones: a reversed list of two starts
  // at 2 and goes on to 1.
  const count = elementsIn(element.children).filter(({ tag }) => tag === 'li').length
  let counter = numberIn(element, 'start') ?? (step > 0 ? 1 : count)
  const items = element.children.flatMap((node): OrderedListElement[] => {
    if (typeof node === 'string') return node.trim() ? [{ stack: flow([node], setting), listType: 'none' }] : []
    // Word processors write the list that belongs to an item behind it. The library gives it no number.
    if (isList(node)) return [list(node, within(setting, node))]
    // Text and foreign elements between the items keep their place but get no mark, and the
    // counter stays as it is.
    if (node.tag !== 'li') return [{ stack: flow([node], setting), listType: 'none' }]
    const indent = indentOf(node, setting)
    // A value given to an item also moves those after it: with 7 on one, the next is 8.
    counter = numberIn(node, 'value') ?? counter
    const stack = flow(node.children, within(setting, node, setting.width - indent))
    const item = { stack, marginLeft: indent, listType: listTypeOf(node), counter }
    counter += step
    return [item]
  })
  const margin: [number, number, number, number] = [marginLeft, 0, 0, outer.isInList ? 0 : gap]
  const type = listTypeOf(element)
  return element.tag === 'ol' ? { ol: items, type, margin } : ({ ul: items, type, margin } as Content)
}

interface Row {
  children: MarkupNode[]
  setting: Setting
}
/**
 * Goes through groups of rows down to the rows themselves and hands on the look of each group. It
 * stops at a row, so the rows of a table inside a cell stay with that table. The caption is left
 * to `tableWithCaption`.
 */
const rowsIn = ({ children }: MarkupElement, outer: Setting): Row[] =>
  elementsIn(children).flatMap((child) => {
    const setting = within(outer, child)
    if (child.tag === 'caption') return []
    return child.tag === 'tr' ? { children: child.children, setting } : rowsIn(child, setting)
  })
/**
 * Between 1 and `most`: "0" or a word becomes 1, and a rowspan of 9 in the first of three rows
 * becomes 3, so no cell reaches below the table.
 */
const spanOf = ({ attributes }: MarkupElement, name: string, most: number): number =>
  Math.max(1, Math.min(Number.parseInt(attributes.get(name) ?? '') || 1, most))

/** Points; 0 for a cell that was given no border of its own. */
const borderOf = (cell: MarkupElement | null | undefined): number =>
  Math.min(Number(cell && /([\d.]+)px/.exec(styleOf(cell, 'border'))?.[1]) * 0.75 || 0, 3)

/** Points that the library leaves between two cells. */
const padding = 9

/** The library wants every row equally long, with an empty cell wherever another one reaches. */
function table(element: MarkupElement, setting: Setting): Content {
  const rows = rowsIn(element, setting)
  // In a row, an element stands where its cell begins, null where a cell reaches over, and
  // undefined where nothing is yet.
  const grid = rows.map((): (MarkupElement | null)[] => [])
  const spansOf = (cell: MarkupElement, row: number) => ({
    colSpan: spanOf(cell, 'colspan', 20),
    rowSpan: spanOf(cell, 'rowspan', rows.length - row),
  })
  for (const [row, { children }] of rows.entries()) {
    let column = 0
    for (const cell of elementsIn(children)) {
      // Cells that reach down from earlier rows have taken their places already, so this one moves
      // on to the next free place.
      while (grid[row]![column] !== undefined) column++
      const { colSpan, rowSpan } = spansOf(cell, row)
      // First the whole area is marked as covered, then the cell is put in its corner. The other
      // way round it would be wiped out.
      for (const covered of grid.slice(row, row + rowSpan))
        for (let step = 0; step < colSpan; step++) covered[column + step] = null
      grid[row]![column] = cell
    }
  }
  const count = Math.max(0, ...grid.map(({ length }) => length))
  if (count === 0) return ''
  // Cells over several columns are left out, as they don't tell how wide any single one must be.
  const columns = Array.from({ length: count }, (_, column) =>
    grid.flatMap((cells, row) => {
      const cell = cells[column]
      return cell && spansOf(cell, row).colSpan === 1 ? cell : []
    }),
  )
  // The widths are reckoned for letters in full size, so the room is enlarged by the scale and the
  // result is shrunk again below. At a scale of 0.5, 200 points count as 400. Very many columns
  // still get 8 points each.
  const room = Math.max(setting.width - padding * count, 8 * count) / setting.scale
  const shared = columnWidths(columns, room, setting.look.fontSize ?? fontSize)
  const widths = shared.widths.map((width) => width * setting.scale)
  // Scales multiply: a table shrunk to 0.5 in a cell shrunk to 0.8 has letters of 0.4.
  const scale = setting.scale * shared.scale
  const body = grid.map((cells, row) =>
    Array.from({ length: count }, (_, column): TableCell => {
      const cell = cells[column]
      if (!cell) return ''
      const { text: black } = colours
      const spans = spansOf(cell, row)
      const covered = widths.slice(column, column + spans.colSpan)
      // Between n columns lie n − 1 paddings, hence the start below zero: 100 and 50 points give
      // −9 + 109 + 59 = 159.
      const width = covered.reduce((sum, own) => sum + own + padding, -padding)
      const own = within({ ...rows[row]!.setting, scale }, cell, width)
      // Taken out of the look, so that the colour fills the cell and doesn't lie behind its
      // letters a second time.
      const { background, ...look } = own.look
      return {
        stack: flow(cell.children, { ...own, look }),
        fontSize: fontSize * scale,
        ...(background && { fillColor: background }),
        ...spans,
        ...(borderOf(cell) > 0 && { borderColor: [black, black, black, black] }),
      }
    }),
  )
  // It draws a line with one width from end to end: that of the strongest border along it.
  const beside = <Item>(items: Item[], index: number): Item[] => items.slice(Math.max(index - 1, 0), index + 1)
  const layout = {
    // Places that a cell reaches over add nothing, and where no cell has a border the line is half
    // a point.
    hLineWidth: (row: number) => Math.max(0.5, ...beside(grid, row).flat().map(borderOf)),
    vLineWidth: (column: number) => Math.max(0.5, ...grid.flatMap((cells) => beside(cells, column)).map(borderOf)),
    hLineColor: colours.line,
    vLineColor: colours.line,
  }
  return { table: { widths, body }, layout, marginBottom: gap }
}

function tableWithCaption(element: MarkupElement, setting: Setting): Content {
  const caption = elementsIn(element.children).find(({ tag }) => tag === 'caption')
  const rows = table(element, setting)
  return caption ? { stack: [...flow(caption.children, within(setting, caption)), rows] } : rows
}

/**
 * Gives undefined for an element that runs on in the line; `walk` then goes into its children.
 * With `isForItself` such an element becomes a block all the same, because its parent lays out its
 * children one by one.
 */
function blockOf(element: MarkupElement, setting: Setting, isForItself = false): Content | undefined {
  const { tag, attributes, children } = element
  if (tag === 'hr' || attributes.get('class')?.includes('qv-horizontal-separator')) return line(element, setting)
  if (tag === 'img') return setting.isInvisible ? '' : picture(element, setting)
  if (isList(element)) return list(element, setting)
  if (tag === 'table') return tableWithCaption(element, setting)
  if (!isBlock(element) && !isForItself) return undefined
  const indent = indentOf(element, setting)
  const stack = flow(children, { ...setting, width: setting.width - indent })
  const [first] = stack
  // Bullets that a word processor has written as text stand before the lines that follow.
  const leadingIndent = Math.min(Math.max(lengthOf(styleOf(element, 'text-indent')) ?? 0, -indent), setting.width / 2)
  // Only a line of text can take it, not a list or table that comes first. To the left it goes no
  // further than the indent of the block.
  if (leadingIndent && typeof first === 'object' && 'text' in first) Object.assign(first, { leadingIndent })
  const below = Math.min(Math.max(marginOf(element, 'bottom') ?? (spaced.has(tag) ? gap : 0), 0), 4 * gap)
  return { stack, margin: [indent, 0, 0, below] }
}

/** Text runs on until a block interrupts it. */
function flow(nodes: MarkupNode[], outer: Setting): Content[] {
  const blocks: Content[] = []
  let words: (ContentText & { text: string })[] = []
  // Closes the line that is being gathered. Blanks alone are dropped, but a forced end leaves one
  // blank, which keeps the height of an empty line. A fixed blank counts as text.
  function endLine(isForced = false): void {
    const hasText = words.some(({ text }) => /[^ \t\r\n]/.test(text))
    if (hasText || isForced) blocks.push({ text: hasText ? words : ' ', alignment: outer.look.alignment })
    // A new list, since the block just added holds the old one; emptying that would take its words
    // away.
    words = []
  }
  function walk(node: MarkupNode, setting: Setting): void {
    if (typeof node === 'string') {
      const { look, scale } = setting
      // Words that can't be seen are left out here and not further up, because an element inside
      // may be visible again.
      if (setting.isInvisible || look.fontSize === 0) return undefined
      const text = setting.isAsWritten ? node : withoutLineEnds(node)
      const smaller = scale < 1 && { fontSize: (look.fontSize ?? fontSize) * scale }
      return void words.push({ ...look, ...smaller, text: withSigns(text, setting.signs) })
    }
    if (node.tag === 'br') return endLine(true)
    if (unseen.has(node.tag)) return
    const own = within(setting, node)
    // The setting of the parent decides whether this element stands for itself, not its own, which
    // is meant for its children.
    const block = blockOf(node, own, setting.isShared)
    if (block === undefined) return node.children.forEach((child) => walk(child, own))
    // The words before the block must be put down first, or they would come after it on paper.
    endLine()
    blocks.push(block)
  }
  for (const node of nodes) walk(node, outer)
  // Words after the last block have nothing behind them that would end their line.
  endLine()
  return blocks
}

/**
 * Where every letter starts: the full width between the margins, 595.28 − 96 = 499.28 points, and
 * letters in full size.
 */
const plain = { look: {}, width: contentWidth, signs: new Map<string, string>(), isAsWritten: false, scale: 1 }

/**
 * Text without a size of its own takes the one given here. Without a `pictureOf`, pictures are
 * replaced by their alt text.
 */
export const markupContent = (markup: string, pictureOf: PictureOf = () => undefined): Content => ({
  stack: flow(readMarkup(markup), { ...plain, pictureOf }),
  fontSize,
  lineHeight: 1.2,
})
