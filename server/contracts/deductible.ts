import { flagsOf } from '../samples/dataCountries.ts'
import { profileOf } from '../samples/profiles.ts'
import type { Contract, Insurance } from './contract.ts'

/** What tells whether a claim has an excess, and which. */
export type Insured = Pick<Contract, 'insurance' | 'profile'>

/** In most countries liability has none. */
export const canHaveDeductible = (contract: Insured): boolean =>
  contract.insurance.coverType !== '0' || flagsOf(profileOf(contract).country.iso).deductibleEnabledOnLiabilitySelected

/** One entered before the kind of cover changed waits until it counts again. */
export const deductibleOf = (contract: Insured): Insurance['deductible'] =>
  canHaveDeductible(contract) ? contract.insurance.deductible : undefined
