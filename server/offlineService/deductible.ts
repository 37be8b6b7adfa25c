import { flagsOf } from '../samples/dataCountries.ts'
import { profileOf } from '../samples/profiles.ts'
import type { Contract, Insurance } from './contract.ts'

/** In most countries liability has none. */
export const canHaveDeductible = (contract: Contract): boolean =>
  contract.insurance.coverType !== '0' || flagsOf(profileOf(contract).country.iso).deductibleEnabledOnLiabilitySelected

/** One entered before the kind of cover changed waits until it counts again. */
export const deductibleOf = (contract: Contract): Insurance['deductible'] =>
  canHaveDeductible(contract) ? contract.insurance.deductible : undefined
