import { participantContact, type Contact } from '../../fields/filters.ts'

interface ContactRow extends Contact {
  icon?: string
  /** What a tap on the row opens; absent for contacts such as fax numbers. */
  href?: string
}

const isSms = (target: string): boolean => target.startsWith('sendSms(')

/** A row for each way to use a contact: a mobile number can be called and written to. */
export const contactRows = (contacts: readonly Contact[]): ContactRow[] =>
  contacts
    .filter(({ value }) => value)
    .flatMap((contact): ContactRow[] => {
      const link = participantContact(contact)
      if (!link) return [contact]
      const targets = typeof link.value === 'string' ? [link] : link.value
      return targets.map(({ icon, value }) => {
        const target = String(value)
        return { ...contact, icon, href: isSms(target) ? `sms:${encodeURIComponent(contact.value!)}` : target }
      })
    })
