/** Shares the width of a table among its columns as a browser does: by what stands in them. Lengths are points. */
import { isBlock, lengthOf, lookOf, withoutLineEnds } from './markupLook.ts'
import { styleOf, type MarkupElement, type MarkupNode } from './markupTree.ts'

/** What a column needs so that no word breaks, the same with its pictures, and what it takes so that no line breaks. */
interface Need {
  word: number
  least: number
  line: number
}

const narrowest = 12
const pictureWidth = 100
/** Characters; a longer word, such as an address on the web, may break. */
const longestWord = 25
/** Letters any smaller are no longer read. */
const smallest = 0.6

/** In heights of the font. A little more than it takes, so that rounding breaks no word. */
function lengthOfText(text: string): number {
  const narrow = text.match(/[()/frt]/g)?.length ?? 0
  const thin = text.match(/[\s.,:;'|![\]ijlI-]/g)?.length ?? 0
  const wide = text.match(/[\p{Lu}mw%@]/gu)?.length ?? 0
  const widest = text.match(/[mMWœ]/g)?.length ?? 0
  return 0.58 * text.length - 0.2 * narrow - 0.28 * thin + 0.15 * (wide + widest)
}

const breaks = new Set(['br', 'tr', 'td', 'th'])
const textOf = (node: MarkupNode): string => {
  if (typeof node === 'string') return withoutLineEnds(node)
  const text = node.children.map(textOf).join('')
  return breaks.has(node.tag) || isBlock(node) ? `${text}\n` : text
}
const hasPicture = (node: MarkupNode): boolean =>
  typeof node !== 'string' && (node.tag === 'img' || node.children.some(hasPicture))

/** That of the largest text in it. */
function fontSizeIn(node: MarkupNode, outer: number): number {
  if (typeof node === 'string') return node.trim() ? outer : 0
  const own = lookOf(node).fontSize ?? outer
  return Math.max(0, ...node.children.map((child) => fontSizeIn(child, own)))
}

function needOf(cell: MarkupElement, total: number, outerSize: number): Need {
  const text = textOf(cell).trim()
  const fontSize = fontSizeIn(cell, outerSize)
  const widest = (parts: string[]): number => fontSize * Math.max(0, ...parts.map(lengthOfText))
  const word = Math.max(narrowest, widest(text.split(/[ \n-]/).map((part) => part.slice(0, longestWord))))
  const least = Math.max(word, hasPicture(cell) ? pictureWidth : 0)
  const asked = styleOf(cell, 'width') || cell.attributes.get('width')
  const share = /^([\d.]+)%$/.exec(asked ?? '')?.[1]
  const wish = share ? (Number(share) / 100) * total : lengthOf(asked)
  return { word, least, line: Math.max(least, wish ?? widest(text.split('\n'))) }
}

/** The narrow ones get what they want, the others equal parts of the rest. */
function capped(wishes: number[], total: number): number[] {
  const widths = [...wishes]
  let rest = total
  for (const [rank, index] of [...wishes.keys()].toSorted((a, b) => wishes[a]! - wishes[b]!).entries())
    rest -= widths[index] = Math.min(wishes[index]!, rest / (wishes.length - rank))
  return widths
}

/**
 * `cells` has those of each column that fill it alone. The widths add up to `total`. Where the words don't fit beside each other, the
 * letters become smaller by `scale`, so that no amount is torn apart.
 */
export function columnWidths(
  cells: MarkupElement[][],
  total: number,
  fontSize: number,
): { widths: number[]; scale: number } {
  const needs = cells.map((column) => {
    const own = column.map((cell) => needOf(cell, total, fontSize))
    const most = (kind: keyof Need): number => Math.max(narrowest, ...own.map((need) => need[kind]))
    return { word: most('word'), least: most('least'), line: most('line') }
  })
  const sumOf = (kind: keyof Need): number => needs.reduce((sum, need) => sum + need[kind], 0)
  const scale = Math.max(smallest, Math.min(total / sumOf('word'), 1))
  const [inLeast, inLines] = [sumOf('least'), sumOf('line')]
  const widthOf = ({ least, line }: Need): number =>
    inLines <= total ? (line / inLines) * total : least + ((line - least) / (inLines - inLeast)) * (total - inLeast)
  const isTight = inLeast >= total
  const widths = isTight
    ? capped(
        needs.map(({ least }) => least * scale),
        total,
      )
    : needs.map(widthOf)
  return { widths, scale }
}
