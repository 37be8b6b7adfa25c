/** People write the name of one and the same company in many ways. Whatever compares names asks here. */

/** Without capitals, accents, blanks and hyphens. */
const plain = (name: string): string =>
  name
    .toLowerCase()
    .replaceAll(/[äöü]/g, (umlaut) => `${umlaut.normalize('NFD')[0]}e`)
    .replaceAll('ß', 'ss')
    .normalize('NFD')
    .replaceAll(/[^\p{L}\p{N}]/gu, '')

/** Some write the name in full. */
export function isSameCompany(one: string, other: string): boolean {
  const [name, otherName] = [plain(one), plain(other)]
  return name.includes(otherName) || otherName.includes(name)
}

/** The one with just this name, else one whose name is longer or shorter. */
export const companyNamed = <Company extends { name: string }>(name: string, companies: readonly Company[]) =>
  companies.find((own) => plain(own.name) === plain(name)) ?? companies.find((own) => isSameCompany(own.name, name))
