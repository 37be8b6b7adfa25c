/** How stored values are shown on the pages. */
import { call, chatbubbleOutline, logoSkype, mailOutline, phonePortraitOutline } from 'ionicons/icons'

const cut = (text: string, ends: number[]): string[] => ends.map((end, index) => text.slice(ends[index - 1] ?? 0, end))
const eCodeGroups = (code: string): string[] => cut(code, [2, 5, 8, 11, 15, 20, Infinity])

const formatters: Record<string, (code: string) => string> = {
  KBA: (code) => (code.includes('/') ? code : `${code.slice(0, 4)}/${code.slice(4)}`),
  ECODE: (code) => eCodeGroups(code).join(' '),
  ECODEDASHED: (code) => eCodeGroups(code).join('-'),
}

/** Type-approval numbers ("KBA") and vehicle codes ("ECODE", "ECODEDASHED") in the groups in which people read them. */
export const qvFormatter = (code: string | null | undefined, type: string): string | undefined =>
  code ? (Object.hasOwn(formatters, type) ? formatters[type]!(code) : code) : undefined

/** An entry of a party's contacts; its name is what somebody entered, in any language. */
export interface Contact {
  name?: string
  value?: string | null
}

interface ContactService {
  names: readonly string[]
  icon: string
  link: (value: string) => string
}

/** Keeps a stored value from adding anything to its link, such as further recipients. */
const inLink = (value: string): string => value.replaceAll(/[?&#%]/g, encodeURIComponent)

const mobileNames = ['mobile', 'mobil', 'handy', 'gms']
/** The first row that lists a name holds for it. */
const services: Record<string, ContactService> = {
  phone: { names: ['phone', 'telephone', 'telefon'], icon: call, link: (value) => `tel:${inLink(value)}` },
  mobile: { names: mobileNames, icon: phonePortraitOutline, link: (value) => `tel:${inLink(value)}` },
  sms: { names: mobileNames, icon: chatbubbleOutline, link: (value) => value },
  email: { names: ['email', 'e-mail'], icon: mailOutline, link: (value) => `mailto:${inLink(value)}` },
  skype: { names: ['skype'], icon: logoSkype, link: (value) => `skype:${inLink(value)}?call` },
}
const isNamed = ({ names }: ContactService, contact: Contact): boolean =>
  names.includes(contact.name?.toLowerCase() ?? '')

/**
 * The link to a party by one of the services above; empty when the party has no such contact. For "sms" it is the bare number, which
 * pages open behind "sms:".
 */
export function callTo(contacts: readonly Contact[], serviceName: string): string {
  const service = Object.hasOwn(services, serviceName) ? services[serviceName] : undefined
  const contact = service && contacts.find((entry) => entry.value && isNamed(service, entry))
  return contact ? service.link(contact.value!) : ''
}

interface ContactLink {
  icon: string
  value: string | ContactLink[]
}

/**
 * A contact as a link with its icon; a mobile number gives two entries, to call and to write to. The second is no link but a mark,
 * "sendSms('...')", by which the page knows that it has to send a text message.
 */
export function participantContact(contact: Contact | undefined): ContactLink | '' | undefined {
  if (!contact) return undefined
  const service = Object.values(services).find((row) => isNamed(row, contact))
  if (!service) return ''
  const number = contact.value ?? ''
  const { icon, link } = service
  if (service !== services.mobile) return { icon, value: link(number) }
  const message = { icon: services.sms!.icon, value: `sendSms('${number}')` }
  return { icon, value: [{ icon, value: link(number) }, message] }
}
