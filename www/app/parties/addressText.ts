/**
 * Turns the parts of names and addresses into display text, and tells whether an address has
 * anything to show. The texts are built by one helper that skips missing and empty parts, so no
 * stray separators appear.
 */
export interface AddressParts {
  street?: string
  number?: string
  postalcode?: string
  city?: string
}
interface Names {
  name1?: string
  name2?: string
  name3?: string
}

const joined = (separator: string, ...parts: (string | undefined)[]): string => parts.filter(Boolean).join(separator)

export const canFormatAddress = ({ street, number, postalcode, city }: AddressParts = {}): boolean =>
  Boolean(street || number || postalcode || city)

export const fullName = ({ name1, name2, name3 }: Names): string => joined(' ', name1, name2, name3)

/**
 * Street 'Lindenallee', number '5' and city 'Hamburg' without a postal code give 'Lindenallee 5,
 * Hamburg'.
 */
export const addressLine = ({ street, number, postalcode, city }: AddressParts = {}): string =>
  joined(', ', joined(' ', street, number), joined(' ', postalcode, city))

export const suggestionLabel = ({ name1, name2, name3, address = {} }: Names & { address?: AddressParts }): string =>
  joined(', ', name1, name2, name3, joined(' ', address.street, address.number), address.postalcode, address.city)
