import type { Language } from '../handler.ts'
import { sayIn } from '../language.ts'
import { profileOf } from '../samples/profiles.ts'
import type { Contract, ContractParty } from './contract.ts'

const line = (...words: (string | undefined)[]): string => words.filter(Boolean).join(' ')

/** Where its mail goes: that of the box, if it has one. */
export const townOf = ({ hasPoBox, poBoxPostalCode, poBoxCity, postalCode, city }: Partial<ContractParty>): string =>
  hasPoBox ? line(poBoxPostalCode ?? postalCode, poBoxCity ?? city) : line(postalCode, city)

/** Beside the field stands what it is, so that many type the number alone. */
const boxLine = (box: string | undefined, language: Language): string | undefined =>
  box && /^[\d\s]+$/.test(box) ? `${sayIn(language)('PO box', 'Postfach')} ${box}` : box

const abroad = ({ country = '' }: ContractParty, contract: Contract, language: Language): string | undefined =>
  /^[A-Z]{2}$/.test(country) && country !== profileOf(contract).country.iso
    ? new Intl.DisplayNames(language, { type: 'region' }).of(country)
    : undefined

/** As on a letter from the contract's country. */
export function addressLinesOf(party: ContractParty, contract: Contract, language: Language): string[] {
  const { name, nameAddition, addressLine1, addressLine2 } = party
  const place = party.hasPoBox
    ? [boxLine(party.poBox, language)]
    : [party.addressAddition, line(party.street, party.houseNumber)]
  const lines = [name, nameAddition, addressLine1, addressLine2, ...place, townOf(party)].flatMap((text) => text || [])
  return lines.length > 0 ? [...lines, abroad(party, contract, language) ?? []].flat() : []
}
