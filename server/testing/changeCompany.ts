import { companyIn } from '../company.ts'
import type { Company } from '../samples/companies.ts'
import type { Store } from '../store.ts'

/** As its administration does on the page of the company's data. */
export function changeCompany(store: Store, clientId: string, changes: Partial<Company['fields']>): void {
  const company = companyIn(store, clientId)!
  store.collection<Company>('company').set(clientId, { ...company, fields: { ...company.fields, ...changes } })
}
