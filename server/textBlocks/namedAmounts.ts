/** The amounts of money that somebody names in a letter or mail. */
import { withoutGroups } from '../results/comments.ts'
import { anyCurrency, placeholder } from './fillCaseFields.ts'

/** Without markup, data fields and percentages. Two blanks keep what stands in two lines or cells from becoming one number. */
const plain = (markup: string): string =>
  markup
    .replaceAll(placeholder, '  ')
    .replaceAll('&nbsp;', ' ')
    .replaceAll(/<[^>]*>/g, '  ')
    .replaceAll(/\d[\d.,]*\s*%/g, ' ')

/** Not within a date, a case number or a number plate. Cents can be a dash, as in "350,-". */
const number = new RegExp(
  String.raw`(?<![\p{L}\d.,]|[\p{L}\d][-/])(${anyCurrency}\s?)?(\d+)(?:[.,](\d\d)(?!\d|\.\d)|[.,]([–-]+)(?!\d))?(\s*${anyCurrency}(?!\p{L}|\s?\d))?`,
  'gu',
)

/** Smaller ones without cents or a currency are as often a day, a house number or a distance. */
const leastBare = 1000

export const amountsNamedIn = (markup: string): number[] =>
  [...withoutGroups(plain(markup)).matchAll(number)].flatMap(([, before, whole, decimals, dash, behind]) => {
    const isMoney = before ?? decimals ?? dash ?? behind
    return isMoney || Number(whole) >= leastBare ? Number(`${whole}.${decimals ?? 0}`) : []
  })
