/** The accounts with which a company's devices and partner sites ask for its contracts. */
import { randomUUID } from 'node:crypto'
import type { Store } from '../store.ts'

export interface CompanyAccount {
  clientId: string
  /** Whose device it is; absent for partner sites. */
  userId?: string
  customerNumber: string
  customerLogin: string
  password: string
  interfacePartnerNumber: string
  interfacePartnerSignature: string
}

const accountsIn = (store: Store) => store.collection<CompanyAccount>('companyAccount')

/** A company gets its account when one of its users first needs it. On devices each user has a login of their own. */
export function accountOf(store: Store, clientId: string, userId?: string): CompanyAccount {
  const accounts = accountsIn(store)
  const id = userId === undefined ? clientId : `${clientId} ${userId}`
  return (
    accounts.get(id) ??
    accounts.set(id, {
      clientId,
      ...(userId && { userId }),
      customerNumber: String(700_100 + accounts.all().length),
      customerLogin: id,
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
