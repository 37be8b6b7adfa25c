/** A way to reach a party: a stored code or a name of the user's own, and the number or address. */
export interface ContactSlot {
  name: string
  value: string
}

/** Stored codes, never translated. Documents refer to the contacts of an address by position, so the order is fixed. */
const addressContacts = ['Telefon', 'E-Mail', 'Fax', 'Mobil']

export const generateAddressContacts = (): ContactSlot[] => addressContacts.map((name) => ({ name, value: '' }))

/** The contacts that a record brings, that very list, or the default ones. The two are never merged. */
export const contactsOf = (contacts: unknown): ContactSlot[] =>
  Array.isArray(contacts) && contacts.length > 0 ? contacts : generateAddressContacts()
