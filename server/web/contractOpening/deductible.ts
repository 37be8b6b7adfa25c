/** Spain asks for a flat amount or a percentage, all other countries for one amount. */
import type { Contract } from '../../contracts/contract.ts'
import { canHaveDeductible, deductibleOf } from '../../contracts/deductible.ts'
import { profileOf } from '../../samples/profiles.ts'
import { amount, type Form, type Separators } from './kinds.ts'

const isExtended = (contract: Contract): boolean => profileOf(contract).country.iso === 'ES'

export function deductibleFormOf(
  contract: Contract,
  separators: Separators,
  deductible = deductibleOf(contract),
): Form {
  const [flat, percent] = [deductible?.amount, deductible?.percent].map((value) => amount().show(value, separators))
  const extended = isExtended(contract)
  return {
    rbsFranchise: deductible ? '1' : '0',
    rbsInsuranceSelf: extended && percent ? '1' : '0',
    txtInsuranceSelb: extended ? '' : flat!,
    txtInsuranceSelfFlat: extended ? flat! : '',
    txtInsuranceSelfPercent: extended ? percent! : '',
  }
}

/** What the page brings back when liability cover is taken back. */
export function waitingDeductibleOf(contract: Contract, separators: Separators): Form | undefined {
  const { deductible, showsDeductibleInInvoice } = contract.insurance
  if (!deductible || canHaveDeductible(contract)) return undefined
  return {
    ...deductibleFormOf(contract, separators, deductible),
    rbsDeductibleInvoice: showsDeductibleInInvoice ? '1' : '0',
  }
}

/** The page disables what does not count, so here a field that was not sent is an empty one. */
export function writeDeductible(contract: Contract, posted: Form, separators: Separators): void {
  const typed = (name: string, most?: number) => amount(most).parse(posted[name] ?? '', separators)
  const { insurance } = contract
  if (posted.rbInsuredEvent === '0') delete insurance.deductible
  else if (!canHaveDeductible(contract)) return
  else if (posted.rbsFranchise !== '1') delete insurance.deductible
  else if (!isExtended(contract)) insurance.deductible = { amount: typed('txtInsuranceSelb') }
  else if (posted.rbsInsuranceSelf === '1') insurance.deductible = { percent: typed('txtInsuranceSelfPercent', 100) }
  else insurance.deductible = { amount: typed('txtInsuranceSelfFlat') }
}
