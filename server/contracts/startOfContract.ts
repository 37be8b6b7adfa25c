/** With which rates a contract begins. */
import { copyOfSet, type CopiedSet } from '../costRates/limits.ts'
import { withRates, type CostRates } from '../costRates/rates.ts'
import { defaultSetOf } from '../costRates/rateSets.ts'
import { ratesFor } from '../costRates/sampleSets.ts'
import { withOwnMethod, withOwnVat } from '../customerSettings.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { profileFor, profiles, type ProfileName } from '../samples/profiles.ts'
import type { ServerClient } from '../samples/users.ts'
import type { Store } from '../store.ts'
import type { Contract } from './contract.ts'

/** Also those of a condition report, which are in no list of calculations. */
export const contractsOfCase = (store: Store, { id }: Pick<CaseRecord, 'id'>): Contract[] =>
  store
    .collection<Contract>('contract')
    .all()
    .filter(({ caseId }) => caseId === id)

/** That of the company's country. How many time units make an hour is the vehicle's matter, and so the same in all contracts of a case. */
function usualProfile(store: Store, { clientId, caseId }: Pick<Contract, 'clientId'> & Partial<Contract>): ProfileName {
  const usual = profileFor(store.collection<ServerClient>('client').get(clientId))
  const hasOtherUnits = ({ profile }: Contract): boolean =>
    profiles[profile].timeUnitsPerHour !== profiles[usual].timeUnitsPerHour
  return (caseId && contractsOfCase(store, { id: caseId }).find(hasOtherUnits)?.profile) || usual
}

/** The first contract of a repair begins with the default rate set of its company. */
export function startOfContract(
  store: Store,
  known: Partial<Contract> & Pick<Contract, 'clientId'>,
): Pick<Contract, 'profile'> & CopiedSet {
  const profile = known.profile ?? usualProfile(store, known)
  const { country } = profiles[profile]
  const taxed = (rates: CostRates): CostRates => withOwnVat(store, known.clientId, country, rates)
  const set = defaultSetOf(store, known.clientId, country.iso)
  if (!set)
    return {
      profile,
      costRateFactors: taxed(withOwnMethod(store, known.clientId, country, ratesFor(profiles[profile]))),
    }
  const copy = copyOfSet(store, set, profiles[profile])
  const costRateFactors = withRates(copy.costRateFactors, { GarageRulesFactor: { baseGarageRule: set.name } })
  return { profile, ...copy, costRateFactors: taxed(costRateFactors) }
}
