/** A company as its administration keeps it: the name and the address that stand on all papers. */
import { isDeepStrictEqual } from 'node:util'
import type { CompanyContact } from '../www/zod/mervalo/administration/records.ts'
import type { Contract } from './contracts/contract.ts'
import { sampleCompany, type Company } from './samples/companies.ts'
import { headOfficeOf } from './samples/settings.ts'
import type { ServerClient } from './samples/users.ts'
import type { Store } from './store.ts'

export interface OfficeAddress {
  street?: string
  zip?: string
  city?: string
  country?: string
}

const clientIn = (store: Store, id: string) => store.collection<ServerClient>('client').get(id)

export function companyIn(store: Store, clientId: string): Company | undefined {
  const client = clientIn(store, clientId)
  return store.collection<Company>('company').get(clientId) ?? (client && sampleCompany(client))
}

/** Whom a contract can name. Its own contact person stays with it, also once the company's list has lost him. */
export function contactsFor(store: Store, { clientId, order }: Pick<Contract, 'clientId' | 'order'>): CompanyContact[] {
  const { contacts = [], formerContacts = [] } = companyIn(store, clientId) ?? {}
  return [...contacts, ...formerContacts.filter(({ id }) => String(id) === order?.contactPerson)]
}

export const contactOf = (store: Store, contract: Contract): CompanyContact | undefined =>
  contactsFor(store, contract).find(({ id }) => String(id) === contract.order?.contactPerson)

export const isBodyShop = (store: Store, clientId: string): boolean => clientIn(store, clientId)?.isBodyShop === true

/** As on a letterhead. */
export function companyNameIn(store: Store, clientId: string): string {
  const { txtNameShort, txtNameLong } = companyIn(store, clientId)?.fields ?? {}
  return txtNameShort || txtNameLong || (clientIn(store, clientId)?.companyname ?? '')
}

/** One that was deleted since is nobody's. */
export function isForeignOffice(store: Store, clientId: string, officeId: unknown): boolean {
  const office = store.collection<{ clientId: string }>('office').get(String(officeId))
  return office !== undefined && office.clientId !== clientId
}

/** Where a case's office is. It has an address of its own only when one was entered for it. */
export function addressOfOffice(store: Store, clientId: string, officeId?: string): OfficeAddress {
  const own = store.collection<{ address?: OfficeAddress }>('office').get(officeId ?? '')?.address
  const hasOwn = Boolean(own?.street || own?.city) && !isDeepStrictEqual(own, headOfficeOf(clientId)?.address)
  if (own && hasOwn) return own
  const { txtStreet, txtStreetNumber, txtZip: zip, txtCity: city } = companyIn(store, clientId)?.fields ?? {}
  const street = [txtStreet, txtStreetNumber].filter(Boolean).join(' ')
  return { street, zip, city, country: clientIn(store, clientId)?.locale?.country }
}
