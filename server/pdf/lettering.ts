/** Readies texts for the fonts: no sign prints as an empty box, and no word is too long to be set. */
import type { Content } from 'pdfmake/interfaces.js'
import { signsFor, strayedSign } from '../../www/shared/signFontsFormula.ts'
import { inPrintOrder } from './rightToLeft.ts'

export interface FontFamily {
  name: string
  has(codePoint: number): boolean
}

/** A piece of text with a font of its own, and with the end of a line allowed behind it. */
interface Run {
  text: string
  font?: string
  wordBreak?: 'break-all'
}

/** A block of the library, as far as it holds text. Its own type is too wide to be walked through. */
interface Block {
  text?: unknown
  stack?: unknown[]
  columns?: unknown[]
  ul?: unknown[]
  ol?: unknown[]
  table?: { body: unknown[][] }
}
const parts = ['stack', 'columns', 'ul', 'ol'] as const
const isBlock = (content: unknown): content is Block => typeof content === 'object' && content !== null

/** Stands for what no font has. */
export const missingSign = '\ufffd'

/** What is better than that which Unicode gives for them. */
const alike = new Map([
  ['\u202f', '\u00a0'],
  ['\u2028', '\n'],
  ['\u2029', '\n'],
  ['\v', '\n'],
  // The library would end a line here without a hyphen.
  ['\u00ad', ''],
  ['㎡', 'm²'],
  ['㎥', 'm³'],
  // Ticks, marks and bullets of phones and of other programs' lists.
  ...signsFor('✅❌❎🗹🗷❗❓➕➖⦁🔹🔸⮕⎯', '✔✘☒☑☒!?+−•◆◆→—'),
])
const unseen = /[\p{Cf}\p{Cc}\p{Variation_Selector}]/gu

/** Forms of a sign that say the same, the best one first. */
const formsOf = (sign: string): string[] =>
  [
    alike.get(sign),
    sign,
    /^[\uf021-\uf0ff]$/.test(sign) ? strayedSign(sign) : undefined,
    sign.replaceAll(unseen, ''),
    // A number on a key is still that number.
    /^\d/.test(sign) ? sign[0] : undefined,
    // Of "1⅓" it would make "11⁄3".
    /\p{No}/u.test(sign) ? undefined : sign.normalize('NFKC'),
  ].filter((form) => form !== undefined)

/** One sign may be several characters. */
const signs = new Intl.Segmenter()

/**
 * So many letters of a word stay together; then every tenth may end a line. The library takes minutes for a word without end, and lets
 * a long one push the columns of a table off the sheet.
 */
const longest = { inText: 80, inTable: 40 }
interface Word {
  /** Letters since the last blank, which may stand in an earlier text. */
  length: number
  longest: number
}
const fixedBlank = /^[\u00a0\u2007\ufeff]$/

/** For the texts of one document. Of the families, the first that has a sign is taken. */
export function letteringWith(families: FontFamily[]) {
  const missing = new Set<string>()
  const known = new Map<string, Run>()

  function find(sign: string): Run {
    for (const text of formsOf(sign)) {
      const codes = [...text.replaceAll(/[\t\r\n]/g, '')].map((character) => character.codePointAt(0)!)
      const family = families.find(({ has }) => codes.every(has))
      if (family) return { text, ...(family !== families[0] && { font: family.name }) }
    }
    missing.add(sign)
    return { text: missingSign }
  }

  function runsOf(text: string, word: Word): Run[] {
    const runs: Run[] = []
    for (const { segment: sign } of signs.segment(inPrintOrder(text.normalize('NFC')))) {
      const found = known.get(sign) ?? find(sign)
      known.set(sign, found)
      const run = word.length >= word.longest && fixedBlank.test(found.text) ? { text: ' ' } : { ...found }
      word.length = /^\s/.test(run.text) && !fixedBlank.test(run.text) ? 0 : word.length + 1
      const last = runs.at(-1)
      if (word.length > word.longest && word.length % 10 === 0) runs.push({ ...run, wordBreak: 'break-all' })
      else if (last && last.font === run.font && !last.wordBreak) last.text += run.text
      else runs.push(run)
    }
    return runs.length > 0 ? runs : [{ text }]
  }

  /** Of texts within texts, the library forgets the outer look. */
  function inline(text: unknown, word: Word): Run[] {
    if (Array.isArray(text)) return text.flatMap((part) => inline(part, word))
    if (!isBlock(text)) return runsOf(String(text), word)
    return inline(text.text, word).map((run) => ({ ...text, ...run }))
  }

  /** The same content with its texts readied. */
  function ready(content: unknown, longestWord: number): unknown {
    const readyAll = (list: unknown[], most = longestWord): unknown[] => list.map((part) => ready(part, most))
    const inlineOf = (text: unknown): Run[] => inline(text, { length: 0, longest: longestWord })
    if (Array.isArray(content)) return readyAll(content)
    if (!isBlock(content)) return { text: inlineOf(content) }
    const block = { ...content }
    if (block.text !== undefined) block.text = inlineOf(block.text)
    for (const part of parts) if (block[part]) block[part] = readyAll(block[part])
    if (block.table)
      block.table = { ...block.table, body: block.table.body.map((row) => readyAll(row, longest.inTable)) }
    return block
  }

  return { missing, ready: (content: Content): Content => ready(content, longest.inText) as Content }
}
