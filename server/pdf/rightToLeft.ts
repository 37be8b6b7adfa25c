/** The library sets every line from left to right. Hebrew and Arabic words get their order here; the font turns the letters in them. */

const letter = '[\\u0590-\\u065f\\u066e-\\u06ef\\u06fa-\\u08ff\\u200c\\u200d\\ufb1d-\\ufdff\\ufe70-\\ufefc]'
const inBrackets = `\\((?:[^\\p{L}()\\r\\n]|(?=\\p{L})${letter})*\\)`
/** Begins with such a letter, and takes along the numbers, marks and blanks that follow, as far as no other letters come. */
const passages = new RegExp(`${letter}+(?:[^\\p{L}(\\r\\n]*(?:${letter}+|\\p{Nd}+|${inBrackets}))*`, 'gu')
/** Words, numbers and single marks. */
const atoms = new RegExp(`${letter}+|\\p{Nd}+(?:[.,:/-]\\p{Nd}+)*|[^]`, 'gu')
const mirrored = new Map([...'()[]{}<>«»'].map((mark, index, all) => [mark, all[index ^ 1]!]))

/** A line that broke by itself would begin with the end of the sentence, so long passages are cut into lines beforehand. */
const lines = /[^]{1,60}(?=\s|$)|[^]{1,60}/gu

const turned = (line: string): string =>
  (line.trim().match(atoms) ?? [])
    .map((atom) => (/\s/.test(atom) ? '\u00a0' : (mirrored.get(atom) ?? atom)))
    .toReversed()
    .join('')

/** Many blanks in a row may fill a line of their own, which is left out. */
export const inPrintOrder = (text: string): string =>
  text.replaceAll(passages, (passage) => passage.match(lines)!.map(turned).filter(Boolean).join('\n'))
