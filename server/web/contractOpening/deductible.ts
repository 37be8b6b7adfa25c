/** Spain asks for a flat amount or a percentage, all other countries for one amount. */
import type { Contract, Insurance } from '../../contracts/contract.ts'
import { canHaveDeductible } from '../../contracts/deductible.ts'
import { covers, excessNamed } from '../../contracts/excess.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { profileOf } from '../../samples/profiles.ts'
import { amount, type Form, type Separators } from './kinds.ts'

const isExtended = (contract: Contract): boolean => profileOf(contract).country.iso === 'ES'

export function deductibleFormOf(
  contract: Contract,
  separators: Separators,
  deductible?: Insurance['deductible'],
): Form {
  const extended = isExtended(contract)
  // The page requires the amount, also beside a share that only the app asks for.
  const { percent: share, amount: sum = share && !extended ? 0 : undefined } = deductible ?? {}
  const [flat, percent] = [sum, share].map((value) => amount().show(value, separators))
  return {
    rbsFranchise: deductible ? '1' : '0',
    rbsInsuranceSelf: extended && percent ? '1' : '0',
    txtInsuranceSelb: extended ? '' : flat!,
    txtInsuranceSelfFlat: extended ? flat! : '',
    txtInsuranceSelfPercent: extended ? percent! : '',
  }
}

/** What the page shows once another kind of cover is chosen. Without a case there is one for all kinds, which waits while liability has none. */
export function otherDeductiblesOf(contract: Contract, record?: CaseRecord): Record<string, Form> {
  const { deductible, showsDeductibleInInvoice } = contract.insurance
  const formWith = (own: Insurance['deductible']): Form => ({
    ...deductibleFormOf(contract, profileOf(contract).country.separators, own),
    rbsDeductibleInvoice: showsDeductibleInInvoice ? '1' : '0',
  })
  if (record)
    return Object.fromEntries(Object.values(covers).map((type) => [type, formWith(excessNamed(record, type))]))
  return deductible && !canHaveDeductible(contract) ? { '': formWith(deductible) } : {}
}

/** The page disables what does not count, so here a field that was not sent is an empty one. */
export function writeDeductible(contract: Contract, posted: Form, separators: Separators): void {
  const typed = (name: string, most?: number) => amount(most).parse(posted[name] ?? '', separators)
  const { insurance } = contract
  if (posted.rbInsuredEvent === '0') delete insurance.deductible
  else if (!canHaveDeductible(contract)) return
  else if (posted.rbsFranchise !== '1') delete insurance.deductible
  // The app asks for a share beside it.
  else if (!isExtended(contract)) insurance.deductible = { ...insurance.deductible, amount: typed('txtInsuranceSelb') }
  else if (posted.rbsInsuranceSelf === '1') insurance.deductible = { percent: typed('txtInsuranceSelfPercent', 100) }
  else insurance.deductible = { amount: typed('txtInsuranceSelfFlat') }
}
