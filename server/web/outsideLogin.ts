/** Who may show the pages inside another site: whoever has the service's account, or a token for one contract. */
import { randomUUID } from 'node:crypto'
import type { Language } from '../handler.ts'
import { findAccount } from '../offlineService/accounts.ts'
import type { Store } from '../store.ts'

/** What a login allows: with an account, all contracts of its company. */
interface Admission {
  clientId: string
  contractId?: string
  userId?: string
  language?: Language
}

const tokensIn = (store: Store) => store.collection<Admission & { validUntil: number }>('outsideToken')

/** It is good for one login within a minute. */
export function issueOutsideToken(store: Store, admission: Required<Admission>): string {
  const token = randomUUID()
  tokensIn(store).set(token, { ...admission, validUntil: Date.now() + 60_000 })
  return token
}

export function admit(store: Store, query: Record<string, string | undefined>): Admission | undefined {
  const { 'ZAV-AuthorizationToken': token, custNumber, login, signature, pwd } = query
  if (token) {
    const admission = tokensIn(store).get(token)
    tokensIn(store).delete(token)
    return admission && admission.validUntil > Date.now() ? admission : undefined
  }
  const account = findAccount(store, custNumber, login)
  const isProven = signature === account?.interfacePartnerSignature || pwd === account?.password
  return account && isProven ? { clientId: account.clientId } : undefined
}
