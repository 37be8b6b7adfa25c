/** The results of a case as they count. */
import { besideRepairIn } from '../../www/app/results/repairAmountsFormula.ts'
import {
  calculatedAmounts,
  isLost,
  memberOf,
  printFlags,
  type ResultBlock,
  type ResultPart,
} from '../../www/app/results/resultsFormula.ts'
import { numberIn, payeeDeductsTax, taxRateOf, wholeBlock } from '../../www/app/results/taxationFormula.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { cents } from '../calculation/money.ts'
import type { Contract } from '../contracts/contract.ts'
import { claimOf, ownerDeductsTax } from '../contracts/fromCase.ts'
import type { Insured } from '../contracts/deductible.ts'
import {
  calculationIn,
  contractOfClaim,
  existingContract,
  selectedCalculation,
  selectedContract,
} from '../contracts/toCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { profileFor } from '../samples/profiles.ts'
import type { ServerClient } from '../samples/users.ts'
import type { Store } from '../store.ts'
import { isEntered } from './entries.ts'

export { contractOfClaim, numberIn, selectedContract }

/** Whether the repair amounts that somebody has entered count, and not those of the calculation. */
export const isByHand = ({ calculation_values_source }: CaseRecord): boolean => calculation_values_source !== 'ZAV'
/** Somebody has entered this amount of the repair, and it counts. */
export const countsAsEntered = (record: CaseRecord, entry: string): boolean =>
  isByHand(record) && isEntered(record, entry)

export function resultsIn(record: CaseRecord, part: ResultPart): Record<string, unknown> {
  const values = record.result[part] ?? {}
  return part === 'calculation' && !isByHand(record) ? { ...values, ...calculatedAmounts(values) } : values
}

export const isTotalLoss = ({ result }: CaseRecord): boolean => isLost(result.vehicle)

export const amountOn = (record: CaseRecord, block: ResultBlock, side: 'net' | 'gross'): number | undefined =>
  wholeBlock(record, block)?.[side]

/**
 * Whether the repair costs its owner more than the vehicle is worth, without earlier damage that is repaired along, or towing. Nobody knows until
 * both have an amount. Who deducts input tax has none on the repair, but mostly little in the value.
 */
export function isRepairDearer(record: CaseRecord): boolean | undefined {
  const side = ownerDeductsTax(record) ? 'net' : 'gross'
  const [repair, value] = [repairOfThisDamage(record, side), amountOn(record, 'replacement_value', side)]
  return repair === undefined || value === undefined ? undefined : repair > value
}

/** Without what is beside the repair. */
export function repairOfThisDamage(record: CaseRecord, side: 'net' | 'gross'): number | undefined {
  const amounts = resultsIn(record, 'calculation')
  const { [memberOf('costs_repair', side)]: cost, costs_previous_damage: damage } = amounts
  const repair = numberIn(cost)
  const earlier = taxedFrom('net', numberIn(damage) ?? 0, taxRateOf(record, 'costs_repair') ?? 0)[side]
  return repair === undefined ? undefined : cents(repair - earlier - besideRepairIn(amounts, 'costs_repair', side))
}

/** What is lost with the vehicle. Only who deducts input tax owes that of the salvage value. */
export function lossIn(record: CaseRecord): Record<'net' | 'gross', number> | undefined {
  const [value, salvage] = (['replacement_value', 'price_salvage'] as const).map((block) => wholeBlock(record, block))
  if (!value || !salvage) return undefined
  const kept = payeeDeductsTax(record) ? salvage.net : salvage.gross
  return { net: cents(value.net - kept), gross: cents(value.gross - salvage.gross) }
}

/** A lost vehicle is not repaired, and has lost no value by it. */
export const isClaimTold = (record: CaseRecord, member: string): boolean =>
  !isTotalLoss(record) || member !== 'reduced_market_value'

/** A flag that was never set leaves its figure in. */
export const resultWithFlags = ({ result }: CaseRecord): CaseRecord['result'] & Record<string, unknown> => ({
  ...Object.fromEntries(printFlags.map((flag) => [flag, true])),
  ...result,
})

/** Before a calculation has any damage, only the case tells it. */
export function insuredIn(store: Store, record: CaseRecord): Insured {
  const contract = selectedContract(store, record)
  if (contract) return contract
  return {
    profile: profileFor(store.collection<ServerClient>('client').get(record.client_id)),
    insurance: claimOf(record),
  }
}

/** The one that the case's repair amounts come from. */
export const countingContract = (store: Store, record: CaseRecord): Contract | undefined =>
  isByHand(record) ? undefined : selectedContract(store, record)

/** What an insurer has agreed to pay for the repair. */
export const agreedOf = ({ insurance }: Pick<Contract, 'insurance'>): number | undefined =>
  insurance.commitmentToPay ?? insurance.flatRateGross ?? insurance.flatRateNet

/** What somebody has entered as the repair cost in place of that of this calculation. */
export function agreedCostIn(store: Store, record: CaseRecord, { id }: Contract): number | undefined {
  const isAgreed = countsAsEntered(record, 'costs_repair')
  return isAgreed && selectedContract(store, record)?.id === id ? repairOfThisDamage(record, 'gross') : undefined
}

/**
 * With the diminution in value that was worked out on the web. A claim has one, so that of another calculation of the case counts where this
 * one has none.
 */
export function withDepreciationOfClaim(store: Store, record: CaseRecord | undefined, contract: Contract): Contract {
  if (!record || !calculationIn(record, contract)) return contract
  const others = [selectedCalculation(record), ...record.calculations.calculations.toReversed()]
  const depreciation =
    contract.depreciation ?? others.map((own) => existingContract(store, own)?.depreciation).find(Boolean)
  if (!depreciation) return contract
  return { ...contract, depreciation: { ...depreciation, agreedCost: agreedCostIn(store, record, contract) } }
}

export function selectedWithDepreciation(store: Store, record: CaseRecord): Contract | undefined {
  const contract = selectedContract(store, record)
  return contract && withDepreciationOfClaim(store, record, contract)
}
