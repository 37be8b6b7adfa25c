import { generateAddressContacts, type ContactSlot } from '../entities/contacts.ts'
import { addLanguage, type Translation } from '../shell/translation.ts'

/** Stored codes: they are sent and compared as they stand. */
const CONST = {
  PHONE: 'Telefon',
  MOBILE: 'Mobil',
  EMAIL: 'E-Mail',
  MAIL: 'Mail',
  FAX: 'Fax',
  URL: 'URL',
} as const
const TYPE = { ADDRESS: 'ADDRESS', OFFICE: 'OFFICE', USER: 'USER' } as const

const { PHONE, MOBILE, EMAIL, MAIL, FAX, URL } = CONST
const address = generateAddressContacts().map(({ name }) => name)

/** Documents refer to the contacts of a record by position, so the order is fixed. */
const slots: Record<string, { predefined: string[]; defaults: string[] }> = {
  ADDRESS: { predefined: [...address, URL], defaults: address },
  OFFICE: { predefined: [FAX, MAIL, MOBILE, PHONE, URL], defaults: [FAX, MAIL, MOBILE, PHONE, URL] },
  USER: { predefined: [EMAIL, FAX, PHONE, MOBILE, URL], defaults: [EMAIL, FAX, PHONE] },
}
const slotsOf = (type: string) => (Object.hasOwn(slots, type) ? slots[type]! : slots.ADDRESS!)

interface ContactKind {
  readonly PREDEFINED: readonly string[]
  readonly DEFAULT: readonly string[]
  isPredefined(contact: string): boolean
  getDisplayName(contact: string, language?: string): string
  generateContacts(): ContactSlot[]
}

/** The ways to reach somebody that each kind of record offers, and how they are called. */
export class ContactsHelperService {
  readonly CONST = CONST
  readonly TYPE = TYPE
  readonly ADDRESS: ContactKind = this.#kind(TYPE.ADDRESS)
  readonly OFFICE: ContactKind = this.#kind(TYPE.OFFICE)
  readonly USER: ContactKind = this.#kind(TYPE.USER)
  readonly #translation: Translation

  constructor(translation: Translation) {
    this.#translation = translation
  }

  #kind(type: string): ContactKind {
    const [PREDEFINED, DEFAULT] = [this.getPredefined(type), this.getDefaults(type)]
    return {
      PREDEFINED,
      DEFAULT,
      isPredefined: (contact) => PREDEFINED.includes(contact),
      getDisplayName: (contact, language) => this.getDisplayName(contact, PREDEFINED, language),
      generateContacts: () => this.generateContacts(DEFAULT),
    }
  }

  getPredefined(type: string): string[] {
    return [...slotsOf(type).predefined]
  }

  getDefaults(type: string): string[] {
    return [...slotsOf(type).defaults]
  }

  generateContacts(names: readonly string[] = []): ContactSlot[] {
    return names.map((name) => ({ name, value: '' }))
  }

  /** Names of the user's own are shown as they are, and so are codes that this kind of record doesn't have. */
  getDisplayName(contact: string, predefined?: readonly string[], language?: string): string {
    const member = Object.entries(CONST).find(([, code]) => code === contact)?.[0]
    if (!member || !predefined?.includes(contact)) return contact
    if (language) addLanguage(this.#translation, language).catch((error: unknown) => console.warn('No texts', error))
    const { t, locale } = this.#translation.global
    return t(`common.${member}`, {}, { locale: language ?? locale.value })
  }
}
