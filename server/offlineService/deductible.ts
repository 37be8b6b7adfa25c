import { flagsOf } from '../samples/dataCountries.ts'
import { profileOf } from '../samples/profiles.ts'
import type { Contract, Insurance } from './contract.ts'

/** In most countries liability has none. One entered before the kind of cover changed waits until it counts again. */
export function deductibleOf(contract: Contract): Insurance['deductible'] {
  const { coverType, deductible } = contract.insurance
  const counts = coverType !== '0' || flagsOf(profileOf(contract).country.iso).deductibleEnabledOnLiabilitySelected
  return counts ? deductible : undefined
}
