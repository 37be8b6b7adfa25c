/** Shares the width of a table among its columns as a browser does: by what stands in them. Lengths are points. */
import { lengthOf } from './markupLook.ts'
import { styleOf, type MarkupElement, type MarkupNode } from './markupTree.ts'

/** What a column needs so that no word breaks, and what it takes so that no line does. */
interface Need {
  word: number
  line: number
}

const narrowest = 12
const pictureWidth = 100
const fontSize = 10.5

/** A little more than the font takes, so that rounding breaks no word. */
function lengthOfText(text: string): number {
  const narrow = text.match(/[\s.,:;'|!()[\]/fijlrtI-]/g)?.length ?? 0
  const wide = text.match(/[\p{Lu}mw%@]/gu)?.length ?? 0
  return (0.58 * text.length - 0.2 * narrow + 0.15 * wide) * fontSize
}

const breaks = new Set(['br', 'p', 'div', 'li', 'tr', 'td'])
const textOf = (node: MarkupNode): string => {
  if (typeof node === 'string') return node.replaceAll(/[ \t\r\n]+/g, ' ')
  const text = node.children.map(textOf).join('')
  return breaks.has(node.tag) ? `${text}\n` : text
}
const hasPicture = (node: MarkupNode): boolean =>
  typeof node !== 'string' && (node.tag === 'img' || node.children.some(hasPicture))

function needOf(cell: MarkupElement, total: number): Need {
  const text = textOf(cell).trim()
  const least = hasPicture(cell) ? pictureWidth : 0
  const word = Math.max(least, ...text.split(/[ \n-]/).map(lengthOfText))
  const asked = styleOf(cell, 'width') || cell.attributes.get('width')
  const share = /^([\d.]+)%$/.exec(asked ?? '')?.[1]
  const wish = share ? (Number(share) / 100) * total : lengthOf(asked)
  return { word, line: Math.max(word, wish ?? Math.max(...text.split('\n').map(lengthOfText))) }
}

const sumOf = (numbers: number[]): number => numbers.reduce((sum, number) => sum + number, 0)

/** The narrow ones get what they want, the others equal parts of the rest. */
function capped(wishes: number[], total: number): number[] {
  const widths = [...wishes]
  let rest = total
  for (const [rank, index] of [...wishes.keys()].toSorted((a, b) => wishes[a]! - wishes[b]!).entries())
    rest -= widths[index] = Math.min(wishes[index]!, rest / (wishes.length - rank))
  return widths
}

/** `cells` has those of each column that fill it alone. The widths add up to `total`. */
export function columnWidths(cells: MarkupElement[][], total: number): number[] {
  const needs = cells.map((column) => {
    const own = column.map((cell) => needOf(cell, total))
    const word = Math.max(narrowest, ...own.map((need) => need.word))
    return { word, line: Math.max(word, ...own.map((need) => need.line)) }
  })
  const words = needs.map(({ word }) => word)
  const [inWords, inLines] = [sumOf(words), sumOf(needs.map(({ line }) => line))]
  if (inWords >= total) return capped(words, total)
  if (inLines <= total) return needs.map(({ line }) => (line / inLines) * total)
  return needs.map(({ word, line }) => word + ((line - word) / (inLines - inWords)) * (total - inWords))
}
