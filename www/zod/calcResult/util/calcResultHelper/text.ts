/** Turns an element string of the layout into markup. The layout is ours; every value of the result is escaped. */
import { escapeMarkup, trustedMarkup, type Markup } from '../../../global/markup.ts'
import type { ResultBlock, ResultTree } from '../../model/records.ts'
import { capitalize, escapeQuotes } from '../inputHelper/texts.ts'
import { blockAt } from './blocks.ts'

export const STYLE_PARAGRAPH = 1
export const STYLE_TABLE_HEADER = 2
export const STYLE_TABLE_CELL = 3
type Context = typeof STYLE_PARAGRAPH | typeof STYLE_TABLE_HEADER | typeof STYLE_TABLE_CELL

const styles = [
  ['/', 'i'],
  ['*', 'b'],
  ['_', 'u'],
] as const

/** Tokens come in pairs, and don't count inside a tag or a variable. One that stays open is closed at the end. */
export function replaceStyles(text: string, token: string, opening: string, closing: string): string {
  let found = 0
  const pieces = text.split(/(<[^>]*>?|\{[^}]*\}?)/).map((piece, index) => {
    if (index % 2 === 1) return piece
    return piece.replaceAll(token, () => (found++ % 2 === 0 ? opening : closing))
  })
  return pieces.join('') + (found % 2 === 1 ? closing : '')
}

const isOn = (flag: unknown): boolean => flag === true || flag === 1 || flag === '1'
const isColour = (value: unknown): value is string => typeof value === 'string' && /^[\da-f]{3,8}$/i.test(value)

function styledValue(record: Record<string, unknown>, member: string): string | undefined {
  const value = record[member]
  if (typeof value !== 'string' && typeof value !== 'number') return undefined
  let html = escapeQuotes(value).toString()
  for (const tag of ['u', 'b', 'i']) if (isOn(record[`${member}_${tag}`])) html = `<${tag}>${html}</${tag}>`
  const colour = record[`${member}_tc`]
  return isColour(colour) ? `<span style="color:#${colour}">${html}</span>` : html
}

/** What `formatText` makes of the field's variable, without the search through a text. */
export function formatField(row: Record<string, unknown>, field: string): Markup | null {
  const html = styledValue(row, field)
  return html ? trustedMarkup(html) : null
}

interface Filled {
  html: string | undefined
  /** Labels don't decide whether a text is shown. */
  isValue: boolean
}

function fill(variable: string, result: ResultTree, data: ResultBlock, rowIndex: number | null): Filled | undefined {
  const fromRoot = variable.startsWith('$')
  const path = variable.slice(fromRoot ? 1 : 0).split('.')
  const [, kind, name = ''] = /^([lvct])_(.{2,})$/.exec(path.pop()!) ?? []
  const block = blockAt(fromRoot ? result : data, path)
  if (!block || !kind) return undefined
  if (kind === 't') {
    const row = rowIndex === null ? undefined : block.listData?.[rowIndex]
    return { html: row ? styledValue(row, name) : '', isValue: true }
  }
  const member = kind === 'v' ? name : (kind === 'l' ? 'lbl' : 'cond') + capitalize(name)
  return { html: styledValue(block, member), isValue: kind !== 'l' }
}

/** Null when the text has places for values and none of them is filled. */
export function replaceVariables(
  text: string,
  result: ResultTree,
  data: ResultBlock,
  rowIndex: number | null = null,
): string | null {
  let [hasPlaces, hasValues] = [false, false]
  const html = text.replace(/\{([^}]*)\}/g, (_whole, variable: string) => {
    const filled = fill(variable, result, data, rowIndex)
    hasPlaces ||= filled?.isValue === true
    hasValues ||= filled?.isValue === true && filled.html !== undefined
    return filled?.html ?? ''
  })
  return hasPlaces && !hasValues ? null : html
}

/** Null where there is nothing to show. */
export function formatText(
  text: string,
  result: ResultTree,
  data: ResultBlock,
  context: Context,
  { rowIndex = null, blockName = null }: { rowIndex?: number | null; blockName?: string | null } = {},
): Markup | null {
  if (text === '') return trustedMarkup('&nbsp;')
  const hasSubtitles = context === STYLE_PARAGRAPH
  const tokens = [...(hasSubtitles ? ['=='] : []), ...styles.map(([token]) => token)]
  const bare = tokens.reduce((rest, token) => replaceStyles(rest, token, '', ''), text).replace('>>', '')
  const content = replaceVariables(bare, result, data, rowIndex)
  if (!content) return null
  if (bare === text) return trustedMarkup(content)

  const id = blockName ? ` id="calcResultSubTitle${escapeMarkup(blockName.replaceAll('.', ''))}"` : ''
  let html = hasSubtitles ? replaceStyles(text, '==', `<span class="calcResultSubTitle"${id}>`, '</span>') : text
  for (const [token, tag] of styles) html = replaceStyles(html, token, `<${tag}>`, `</${tag}>`)
  // A tag may end right before the token.
  html = html.replace(/>>(?!>)(.*)$/s, '<span class="calcResultRightEdge">$1</span>')
  return trustedMarkup(replaceVariables(html, result, data, rowIndex)!)
}
