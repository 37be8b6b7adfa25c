/** Word processors write bullets and ticks as letters of fonts that hold signs in the letters' places. */
import { styleOf, type MarkupElement } from './markupTree.ts'

/** Gives each letter the sign at its place. */
export const signsFor = (letters: string, signs: string): Map<string, string> =>
  new Map([...letters].map((letter, index) => [letter, [...signs][index]!]))

const wingdings = signsFor('§nlquvwo¨¡Øüûþýàáâßèð(*FJ', '▪■●❑◆❖◆□☐○➢✓✗☑☒→↑↓←➔⇨☎✉☞☺')
const symbol = signsFor(
  '·®¬¯Þ³£¹´¸±°»¥Æ¶åÖDWSFGLPQXYCRUabgdezhqiklmnxprsVtufjcyw',
  '•→←↓⇒≥≤≠×÷±°≈∞∅∂∑√ΔΩΣΦΓΛΠΘΞΨΧΡΥαβγδεζηθικλμνξπρσςτυφφχψω',
)
const fonts = new Map([
  ['wingdings', wingdings],
  ['wingdings 2', signsFor('POQRST£¢—–', '✓✗☒☑☒☒☐■●•')],
  ['symbol', symbol],
])
const lettersOnly = new Map<string, string>()

/** The signs that an element's font has for letters, or nothing if it names no font. */
export function signsOf(element: MarkupElement): Map<string, string> | undefined {
  const named = styleOf(element, 'font-family') || styleOf(element, 'font') || element.attributes.get('face')
  if (!named) return undefined
  const family = named
    .split(',')[0]!
    // What a short form has before the name ends with the size.
    .replace(/^.*\d\S*\s+/, '')
    .replaceAll(/["']/g, '')
  return fonts.get(family.trim().toLowerCase()) ?? lettersOnly
}

export const withSigns = (text: string, signs: Map<string, string>): string =>
  signs.size > 0 ? text.replaceAll(/[^]/gu, (letter) => signs.get(letter) ?? letter) : text

/** Where the font has got lost, the signs stand at U+F000 and above, and no other font has any there. */
export function strayedSign(character: string): string | undefined {
  const letter = String.fromCharCode(character.charCodeAt(0) - 0xf000)
  return (letter === '·' ? symbol : wingdings).get(letter) ?? symbol.get(letter)
}
