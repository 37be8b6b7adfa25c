/** People write the name of one and the same company in many ways. Whatever compares names asks here. */

/** Without capitals and accents. */
const wordsOf = (name: string): string[] =>
  name
    .normalize('NFC')
    .toLowerCase()
    .replaceAll(/[äöü]/g, (umlaut) => `${umlaut.normalize('NFD')[0]}e`)
    .replaceAll('ß', 'ss')
    .normalize('NFD')
    .replaceAll(/\p{M}/gu, '')
    .split(/[^\p{L}\p{N}]+/u)

/** Nor with blanks and hyphens. */
const plain = (name: string): string => wordsOf(name).join('')

/** A few letters may also stand at the end of one word and the beginning of the next, which says nothing. */
function isWithin(name: string, longer: string): boolean {
  const words = wordsOf(longer)
  return words.some((_, index) => words.slice(index).join('').startsWith(plain(name)))
}

/** Some write the name in full. */
export const isSameCompany = (one: string, other: string): boolean => isWithin(one, other) || isWithin(other, one)

/** The one with just this name, else one whose name is longer or shorter. */
export const companyNamed = <Company extends { name: string }>(name: string, companies: readonly Company[]) =>
  companies.find((own) => plain(own.name) === plain(name)) ?? companies.find((own) => isSameCompany(own.name, name))
