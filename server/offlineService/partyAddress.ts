import type { ContractParty } from './contract.ts'

const line = (...words: (string | undefined)[]): string => words.filter(Boolean).join(' ')

/** Where its mail goes: that of the box, if it has one. */
export const townOf = ({ hasPoBox, poBoxPostalCode, poBoxCity, postalCode, city }: Partial<ContractParty>): string =>
  hasPoBox ? line(poBoxPostalCode ?? postalCode, poBoxCity ?? city) : line(postalCode, city)

/** As on a letter. */
export function addressLinesOf(party: ContractParty): string[] {
  const { name, nameAddition, addressLine1, addressLine2 } = party
  const place = party.hasPoBox ? [party.poBox] : [party.addressAddition, line(party.street, party.houseNumber)]
  return [name, nameAddition, addressLine1, addressLine2, ...place, townOf(party)].flatMap((text) => text || [])
}
