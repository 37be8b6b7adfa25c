/** The caller's company, as its administration keeps it. */
import { companyIn } from '../company.ts'
import { defaultSetOf, type RateSet } from '../costRates/rateSets.ts'
import type { Company } from '../samples/companies.ts'
import { profileFor, profiles, type Country } from '../samples/profiles.ts'
import type { ServerClient } from '../samples/users.ts'
import type { WebCall } from './call.ts'

/**
 * The conversation's client has to be in the store; the exclamation mark checks nothing at run
 * time.
 */
const clientOf = ({ store, conversation }: WebCall): ServerClient =>
  store.collection<ServerClient>('client').get(conversation.clientId)!

/**
 * Follows from the profile that suits the client, not from the contract that is open.
 */
export const homeCountryOf = (call: WebCall): Country => profiles[profileFor(clientOf(call))].country

/**
 * Undefined when the company has no default set for its home country.
 */
export const homeSetOf = (call: WebCall): RateSet | undefined =>
  defaultSetOf(call.store, call.conversation.clientId, homeCountryOf(call).iso)

export const companyOf = (call: WebCall): Company => companyIn(call.store, call.conversation.clientId)!

/**
 * The merge is shallow: a nested object among the changes replaces the stored one whole, and
 * members that aren't named keep their value.
 */
export const changeCompany = (call: WebCall, changes: Partial<Company>): Company =>
  call.store.collection<Company>('company').set(call.conversation.clientId, { ...companyOf(call), ...changes })
