import type { Language } from '../handler.ts'
import { sayIn, textIn } from '../language.ts'
import { profileOf } from '../samples/profiles.ts'
import type { Contract, ContractParty } from './contract.ts'

const line = (...words: (string | undefined)[]): string => words.filter(Boolean).join(' ')

/** Where its mail goes: that of the box, if it has one. */
function postTownOf(party: Partial<ContractParty>): Pick<ContractParty, 'postalCode' | 'city'> {
  const { hasPoBox, poBoxPostalCode, poBoxCity, postalCode, city } = party
  return hasPoBox ? { postalCode: poBoxPostalCode ?? postalCode, city: poBoxCity ?? city } : { postalCode, city }
}

export function townOf(party: Partial<ContractParty>): string {
  const { postalCode, city } = postTownOf(party)
  return line(postalCode, city)
}

/** Beside the field stands what it is, so that many type the number alone. */
const boxLine = (box: string | undefined, language: Language): string | undefined =>
  box && /^[\d\s]+$/.test(box) ? `${sayIn(language)('PO box', 'Postfach')} ${box}` : box

/** For a page that has the street and the town in fields of their own; a box stands in place of the street. */
export const postAddressOf = (
  party: ContractParty,
  language: Language,
): Pick<ContractParty, 'street' | 'houseNumber' | 'postalCode' | 'city'> => ({
  ...(party.hasPoBox
    ? { street: boxLine(party.poBox, language) }
    : { street: party.street, houseNumber: party.houseNumber }),
  ...postTownOf(party),
})

const abroad = ({ country = '' }: ContractParty, contract: Contract, language: Language): string | undefined =>
  /^[A-Z]{2}$/.test(country) && country !== profileOf(contract).country.iso
    ? new Intl.DisplayNames(language, { type: 'region' }).of(country)
    : undefined

const printTitles: Record<string, Record<'en' | 'de', string>> = {
  titleMr: { en: 'Mr', de: 'Herrn' },
  titleMrs: { en: 'Ms', de: 'Frau' },
}

/** What stands before the name. It is stored only where somebody has entered another one, such as that of a doctor. */
export function printTitleOf({ title = '', printTitle }: Partial<ContractParty>, language: Language): string {
  const usual = printTitles[title]
  return printTitle || (usual ? textIn(language, usual) : '')
}

/** As on a letter from the contract's country. */
export function addressLinesOf(party: ContractParty, contract: Contract, language: Language): string[] {
  const { name, nameAddition, addressLine1, addressLine2 } = party
  const named = name && line(printTitleOf(party, language), name)
  const place = party.hasPoBox
    ? [boxLine(party.poBox, language)]
    : [party.addressAddition, line(party.street, party.houseNumber)]
  const lines = [named, nameAddition, addressLine1, addressLine2, ...place, townOf(party)].flatMap((text) => text || [])
  return lines.length > 0 ? [...lines, abroad(party, contract, language) ?? []].flat() : []
}
