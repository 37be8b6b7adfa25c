/** What the sections of a document are made of. Every value is text, and is printed as it is. */
import type { Content, CustomTableLayout, TableCell } from 'pdfmake'
import type { Saying } from '../sayings.ts'
import { colours, contentWidth } from './look.ts'

const gap = 12

/** By these the end of a sheet knows what belongs together. */
export const [headingLevel, signatureLevel] = [1, 2]

export const heading = (text: string): Content => ({ text, style: 'heading', headlineLevel: headingLevel })

export const paragraph = (text: string): Content => ({ text, lineHeight: 1.2, marginBottom: gap })

/** Who answers for all that stands above. */
export const signature = (assurance: string, signed: string): Content => ({
  unbreakable: true,
  headlineLevel: signatureLevel,
  marginTop: gap,
  stack: [paragraph(assurance), paragraph(signed)],
})

/** Without content it has no heading either. */
export const chapter = (title: string, content: Content[]): Content[] =>
  content.length > 0 ? [heading(title), ...content] : []

const sayings = new WeakMap<object, Saying>()

/** What the reader must not miss. Who sends the document reads it before, and perhaps in another language. */
export function notice(text: string, saying: Saying = { text: { en: text, de: text } }): Content {
  const block: Content = {
    layout: 'noBorders',
    marginBottom: gap,
    table: { widths: ['*'], body: [[{ text, bold: true, margin: 8, fillColor: colours.warning }]] },
  }
  sayings.set(block, saying)
  return block
}

export function noticesIn(content: unknown): Saying[] {
  if (typeof content !== 'object' || content === null) return []
  const saying = sayings.get(content)
  return saying ? [saying] : Object.values(content).flatMap(noticesIn)
}

export type Fact = [label: string, value: string | null | undefined]

/** Fixed, since a column that is left to itself grows with its longest word, and pushes its neighbours off the sheet. */
const factWidth = (contentWidth - 2 * gap) / 3

/** Of an unbreakable block that is higher than a sheet, the rest would be dropped. */
const isShort = ([, value]: Fact): boolean => value!.length < 600 && value!.split('\n').length < 20

/** Three in a row, each below its label. Those without a value are left out. */
export function facts(list: Fact[]): Content {
  const given = list.filter(([, value]) => value)
  const rows = Array.from({ length: Math.ceil(given.length / 3) }, (_, row) => given.slice(3 * row, 3 * row + 3))
  const stack = rows.map((row) => ({
    columns: row.map(([label, value]) => ({ width: factWidth, stack: [{ text: label, style: 'label' }, value!] })),
    columnGap: gap,
    marginBottom: 6,
    unbreakable: row.every(isShort),
  }))
  return { stack, marginBottom: gap }
}

/** Longer texts, each below its label. */
export const passages = (list: Fact[]): Content[] =>
  list.flatMap(([label, text]): Content[] =>
    text ? [{ text: label, style: 'label', headlineLevel: headingLevel }, paragraph(text)] : [],
  )

export interface PdfColumn {
  title: string
  /** Stands at the right. */
  isNumber?: boolean
  /** Takes the room that the others leave. */
  isWide?: boolean
}

const ruled: CustomTableLayout = {
  hLineWidth: (line) => (line === 0 ? 0 : 0.5),
  vLineWidth: () => 0,
  hLineColor: () => colours.line,
  paddingLeft: (column) => (column === 0 ? 4 : 8),
  paddingTop: () => 4,
  paddingBottom: () => 4,
}

/** So many columns fit on a sheet at the usual size, also with long part numbers and amounts. */
const mostColumns = 8

/** Its head is repeated on every sheet. */
export function table(columns: PdfColumn[], rows: string[][]): Content {
  const cell = (text: string, column: number) =>
    ({ text, alignment: columns[column]!.isNumber ? 'right' : 'left' }) as const
  const head = columns.map(({ title }, column) => ({
    ...cell(title, column),
    style: 'label',
    fillColor: colours.shade,
  }))
  return {
    layout: ruled,
    marginBottom: gap,
    ...(columns.length > mostColumns && { fontSize: 8 }),
    table: {
      headerRows: 1,
      keepWithHeaderRows: 1,
      dontBreakRows: true,
      widths: columns.map(({ isWide }) => (isWide ? '*' : 'auto')),
      body: [head, ...rows.map((row) => row.map(cell))],
    },
  }
}

export interface SumRow {
  name: string
  amount: string
  isTotal?: boolean
}

/** At the right edge, and never torn apart by the end of a sheet. The note beside them takes no room of its own. */
export function sums(rows: SumRow[], note = ''): Content {
  const body = rows.map(({ name, amount, isTotal }): TableCell[] => {
    const look = isTotal ? { bold: true, fillColor: colours.shade } : {}
    return [
      { text: name, ...look },
      { text: amount, alignment: 'right', noWrap: true, ...look },
    ]
  })
  return {
    unbreakable: true,
    marginBottom: gap,
    columns: [
      { width: 200, text: note, style: 'label', margin: [0, 4, gap, 0] },
      { layout: ruled, table: { widths: ['*', 'auto'], body } },
    ],
  }
}
