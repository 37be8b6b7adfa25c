/** Word processors write bullets and ticks as letters of fonts that hold signs in the letters' places. Few devices have these fonts. */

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

/** The signs that the first of the named fonts has for letters; none if it is a font of letters. */
export const signsOfFont = (names: string): Map<string, string> =>
  fonts.get(names.split(',')[0]!.replaceAll(/["']/g, '').trim().toLowerCase()) ?? lettersOnly

export const withSigns = (text: string, signs: Map<string, string>): string =>
  signs.size > 0 ? text.replaceAll(/[^]/gu, (letter) => signs.get(letter) ?? letter) : text

/** Where the font has got lost, the signs stand at U+F000 and above, and no other font has any there. */
export function strayedSign(character: string): string | undefined {
  const letter = String.fromCharCode(character.charCodeAt(0) - 0xf000)
  return (letter === '·' ? symbol : wingdings).get(letter) ?? symbol.get(letter)
}
