import type { ContractParty } from './contract.ts'

const line = (...words: (string | undefined)[]): string => words.filter(Boolean).join(' ')

/** As on a letter. */
export function addressLinesOf(party: ContractParty): string[] {
  const { name, nameAddition, addressLine1, addressLine2, postalCode, city } = party
  const place = party.hasPoBox
    ? [party.poBox, line(party.poBoxPostalCode ?? postalCode, party.poBoxCity ?? city)]
    : [party.addressAddition, line(party.street, party.houseNumber), line(postalCode, city)]
  return [name, nameAddition, addressLine1, addressLine2, ...place].flatMap((text) => text || [])
}
