import { formats } from '../offlineService/contractData.ts'
import { profileOf, type Country } from '../samples/profiles.ts'
import { findOwnContract, type WebCall } from './call.ts'

/** How the caller's pages write numbers: as the country of the open contract does, else as the language does. */
export function separatorsOf(call: WebCall): Country['separators'] {
  const contract = findOwnContract(call)
  return contract ? profileOf(contract).country.separators : formats[call.language]
}
