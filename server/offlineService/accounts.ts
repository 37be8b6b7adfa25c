/** The accounts with which a company's devices and partner sites ask for its contracts. */
import { randomUUID } from 'node:crypto'
import type { Store } from '../store.ts'

export interface CompanyAccount {
  clientId: string
  customerNumber: string
  customerLogin: string
  password: string
  interfacePartnerNumber: string
  interfacePartnerSignature: string
}

const accountsIn = (store: Store) => store.collection<CompanyAccount>('companyAccount')

/** A company gets its account when one of its users first needs it. */
export function accountOf(store: Store, clientId: string): CompanyAccount {
  const accounts = accountsIn(store)
  return (
    accounts.get(clientId) ??
    accounts.set(clientId, {
      clientId,
      customerNumber: String(700_100 + accounts.all().length),
      customerLogin: clientId,
      password: randomUUID(),
      interfacePartnerNumber: '42',
      interfacePartnerSignature: randomUUID(),
    })
  )
}

export const findAccount = (store: Store, customerNumber: unknown, login: unknown): CompanyAccount | undefined =>
  accountsIn(store)
    .all()
    .find((account) => account.customerNumber === String(customerNumber) && account.customerLogin === login)
