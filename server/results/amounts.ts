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
import { completedBlock, numberIn, sidesIn, taxRateOf } from '../../www/app/results/taxationFormula.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { agreedExcess, excessOf, vatOf } from '../calculation/calculate.ts'
import { cents, isSameOrRounded, isStillRounded, sum } from '../calculation/money.ts'
import type { Contract, Insurance } from '../offlineService/contract.ts'
import { entryOf } from '../joinTables.ts'
import { canHaveDeductible, deductibleOf, type Insured } from '../offlineService/deductible.ts'
import { claimOf, ownerDeductsTax } from '../offlineService/fromCase.ts'
import {
  calculationIn,
  caseOfContract,
  deductsTaxIn,
  existingContract,
  selectedCalculation,
} from '../offlineService/toCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { profileFor } from '../samples/profiles.ts'
import type { ServerClient } from '../samples/users.ts'
import type { Store } from '../store.ts'

export { completedBlock, numberIn }

/** Whether the repair amounts that somebody has entered count, and not those of the calculation. */
export const isByHand = ({ calculation_values_source }: CaseRecord): boolean => calculation_values_source !== 'ZAV'

/** Agreed, and not just what is left of the repair cost. */
export const isClaimEntered = (record: CaseRecord): boolean =>
  isByHand(record) && record.by_hand !== undefined && !record.by_hand.off

/**
 * The whole repair cost, and not what an excess leaves of it, that somebody has only rounded, such as to five centimes or ten euros. Who takes
 * the money in place of the repair is paid without tax.
 */
export function isClaimRounded(record: CaseRecord): boolean {
  const { costs_repair_net, costs_repair_gross, claims_amount_tax, claims_amount_gross } = record.result.calculation
  const repair = numberIn(numberIn(claims_amount_tax) === 0 ? costs_repair_net : costs_repair_gross) ?? 0
  const claim = numberIn(claims_amount_gross) ?? 0
  const isRounded = Math.abs(repair - claim) < 1 || isSameOrRounded(claim, repair)
  return isClaimEntered(record) && claim !== repair && isRounded
}

export function resultsIn(record: CaseRecord, part: ResultPart): Record<string, unknown> {
  const values = record.result[part] ?? {}
  return part === 'calculation' && !isByHand(record) ? { ...values, ...calculatedAmounts(values) } : values
}

/**
 * What the web had worked out when an assessor entered it as the diminution, mostly rounded. Any other diminution is his own. Of what is worked
 * out there by `now`, it can still be the rounded amount.
 */
export function depreciationTaken({ looked_up, result }: CaseRecord, now: number | undefined): number | undefined {
  const entered = numberIn(result.calculation.reduced_market_value)
  if (entered !== looked_up?.reduced_market_value) return undefined
  const taken = numberIn(looked_up?.depreciation_taken) ?? entered
  return isStillRounded(entered, taken, now) ? now : taken
}

export const isTotalLoss = ({ result }: CaseRecord): boolean => isLost(result.vehicle)

/** Worked out from the other side where that alone was entered. */
export const amountOn = (record: CaseRecord, block: ResultBlock, side: 'net' | 'gross'): number | undefined =>
  sidesIn(record.result, block)[side] ?? numberIn(completedBlock(record, block, side)?.[memberOf(block, side)])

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

/**
 * By which amounts of value and salvage value a loss is reckoned. Who takes the money in place of another vehicle is paid its value without tax,
 * and owes none of what he gets for the old one, unless he deducts input tax.
 */
const sidesOfLoss = { gross: ['gross', 'gross'], net: ['net', 'net'], paidOut: ['net', 'gross'] } as const
export type SideOfLoss = keyof typeof sidesOfLoss

/**
 * What the owner loses with the vehicle: by amounts without tax if he deducts input tax, since he owes that of the salvage value. Some covers
 * pay what a vehicle cost when new.
 */
export function lossIn(
  record: CaseRecord,
  side: SideOfLoss,
  worth: 'replacement_value' | 'price_original' = 'replacement_value',
): number | undefined {
  const [ofValue, ofSalvage] = sidesOfLoss[side]
  const [value, salvage] = [amountOn(record, worth, ofValue), amountOn(record, 'price_salvage', ofSalvage)]
  return value === undefined || salvage === undefined ? undefined : cents(value - salvage)
}

/** Which amount of a claim for a lost vehicle is paid: the other one was worked out from that by the tax of a repair. */
export const paidSideOfLoss = (record: CaseRecord): 'net' | 'gross' =>
  record.entered_amounts?.claims_amount?.side === 'net' ? 'net' : 'gross'

/**
 * Of a total loss no claim follows from what its repair would cost, nor has it lost in value by one. Of a claim that was entered, tax and the
 * other side are worked out by the standard rate, which mostly is not that of the vehicle's value. Who takes the money in place of another
 * vehicle is paid no tax.
 */
export function isClaimTold(record: CaseRecord, member: string): boolean {
  if (!isTotalLoss(record)) return true
  if (member === 'reduced_market_value') return false
  if (!isClaimEntered(record)) return false
  const isPaid = member === memberOf('claims_amount', paidSideOfLoss(record))
  if (isPaid || record.by_hand?.paidOutLoss !== undefined) return isPaid
  const { net, gross } = sidesIn(record.result, 'claims_amount')
  const rate = taxRateOf(record, 'claims_amount')
  if (net === undefined || gross === undefined || rate === undefined) return true
  const isWorkedOut = taxedFrom('net', net, rate).gross === gross || taxedFrom('gross', gross, rate).net === net
  const hasOtherTax = isWorkedOut && taxRateOf(record, 'replacement_value') !== rate
  return !hasOtherTax
}

/** A flag that was never set leaves its figure in. */
export const resultWithFlags = ({ result }: CaseRecord): CaseRecord['result'] & Record<string, unknown> => ({
  ...Object.fromEntries(printFlags.map((flag) => [flag, true])),
  ...result,
})

export const selectedContract = (store: Store, record: CaseRecord): Contract | undefined =>
  existingContract(store, selectedCalculation(record))

/**
 * The one whose excess holds for the case. Who goes on with a new calculation has selected that, which has no contract yet: then that of any
 * other one counts, or of the one that was deleted to begin anew.
 */
export function contractOfClaim(store: Store, record: CaseRecord): Contract | undefined {
  const contracts = store.collection<Contract>('contract')
  const { calculations, deleted_contract_number: deleted } = record.calculations
  const numbers = calculations.flatMap(({ zav_contract_number }) => zav_contract_number ?? [])
  const others = (numbers.length > 0 ? numbers : [deleted]).flatMap((number) => contracts.get(String(number)) ?? [])
  return selectedContract(store, record) ?? others.findLast(({ insurance }) => insurance.deductible) ?? others.at(-1)
}

type Depreciation = NonNullable<Contract['depreciation']>

/**
 * What the repair costs by hand, unless that is the rounded calculation, the diminution was worked out for it, or somebody has entered that beside
 * it.
 */
function agreedCostFor(record: CaseRecord, { rkFaktor, hw_rkFaktor, rs_rkFaktor }: Depreciation): number | undefined {
  if (!isByHand(record)) return undefined
  const { calculation } = record.result
  // Without its tax it is the same repair.
  const isCalculated = ['costs_repair_net', 'costs_repair_gross'].some((name) =>
    isSameOrRounded(numberIn(calculation[name]), numberIn(calculation[`${name}_zav`])),
  )
  const agreed = repairOfThisDamage(record, 'gross')
  const known = [rkFaktor, hw_rkFaktor, rs_rkFaktor, record.looked_up?.cost_of_diminution]
  return isCalculated || known.includes(agreed) ? undefined : agreed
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
  const isSelected = selectedContract(store, record)?.id === contract.id
  const agreedCost = isSelected ? agreedCostFor(record, depreciation) : undefined
  return { ...contract, depreciation: { ...depreciation, agreedCost } }
}

/** To be noted when a diminution is entered. */
export const costBesideDiminution = (record: CaseRecord): number | undefined =>
  isByHand(record) ? repairOfThisDamage(record, 'gross') : undefined

export function selectedWithDepreciation(store: Store, record: CaseRecord): Contract | undefined {
  const contract = selectedContract(store, record)
  return contract && withDepreciationOfClaim(store, record, contract)
}

/** Before the first calculation only the case tells it. */
export const insuredIn = (store: Store, record: CaseRecord): Calculated =>
  contractOfClaim(store, record) ?? {
    profile: profileFor(store.collection<ServerClient>('client').get(record.client_id)),
    insurance: claimOf(record),
  }

/** The one that the case's repair amounts come from. */
export const countingContract = (store: Store, record: CaseRecord): Contract | undefined =>
  isByHand(record) ? undefined : selectedContract(store, record)

/** With tax, as it is settled: an agreed one counts in place of that of the case's calculation. */
export function settledRepairCost(store: Store, contract: Contract): number | undefined {
  const record = caseOfContract(store, contract)
  const isOfCase = record && isByHand(record) && selectedContract(store, record)?.id === contract.id
  return (isOfCase ? amountOn(record, 'costs_repair', 'gross') : undefined) ?? contract.result?.gross
}

export const excessMembers = ['deductible_fullcoverage', 'deductible_partialcoverage', 'deductible_percentage']

/** Of this kind of cover, or of any while nobody knows it. Liability has none. */
function excessMembersOf({ insurance: { coverType } }: Pick<Insured, 'insurance'>): string[] {
  const [full, partial] = excessMembers as [string, string]
  return entryOf({ 0: [], 1: [partial], 2: [full] }, coverType ?? '') ?? [full, partial]
}

/** The amounts that the results name. */
export const excessesNamed = ({ result }: CaseRecord, insured: Pick<Insured, 'insurance'>): number[] =>
  excessMembersOf(insured).flatMap((name) => numberIn(result.vehicle[name]) ?? [])

type Calculated = Insured & Partial<Pick<Contract, 'result'>>

/** In money, a share of the repair cost too. */
function agreedIn({ result }: Calculated, deductible: Insurance['deductible']): number {
  const covered = result ? sum([result.claim.gross, result.deductible]) : 0
  return agreedExcess(deductible, covered)
}

/** Beside a share, the amount is the least that the owner pays. */
const namesShareOf = (vehicle: CaseRecord['result']['vehicle'], deductible: Insurance['deductible']): boolean =>
  Boolean(deductible?.percent) && numberIn(vehicle.deductible_percentage) === deductible?.percent

const isExcess = (deductible: Insurance['deductible']): boolean => Boolean(deductible?.amount || deductible?.percent)

/** Whoever has entered one of 0 has said that there is none, and whoever has left its amount empty that there is one. */
const isNoExcess = (deductible: Insurance['deductible']): boolean =>
  !isExcess(deductible) && (deductible?.amount ?? deductible?.percent) === 0

/**
 * To be called once the excess of a calculation was corrected on the web, or the repair cost of which it is a share: where the results name just
 * that, they would go on with the old one.
 */
export function followExcess(record: CaseRecord, before: Calculated, after: Calculated): void {
  const { vehicle } = record.result
  const [former, now] = [before, after].map(deductibleOf)
  // Who enters there that none is due means the one that only the results have named.
  const then = former ?? (isNoExcess(now) ? excessOfResults(record, after) : undefined)
  if (!then || (former && before.insurance.coverType !== after.insurance.coverType)) return
  const namesShare = namesShareOf(vehicle, then)
  const [named, due] = namesShare ? [then.amount, now?.amount] : [agreedIn(before, then), agreedIn(after, now)]
  // Without any work, a share is nothing for the moment.
  const isDecided = due || namesShare || !now?.percent
  for (const name of excessMembersOf(after))
    if (named && isDecided && numberIn(vehicle[name]) === named) vehicle[name] = due || null
  if (namesShare) vehicle.deductible_percentage = now?.percent ?? null
}

/** The excess that only the results of the case name, where it is plain which one is due. The claim of the calculation is still without it. */
export function excessOfResults(record: CaseRecord, insured: Insured): Insurance['deductible'] {
  if (!canHaveDeductible(insured) || isExcess(deductibleOf(insured))) return undefined
  const [amount, other] = new Set(excessesNamed(record, insured).filter(Boolean))
  const percent = numberIn(record.result.vehicle.deductible_percentage) || undefined
  return other === undefined && (amount || percent) ? { amount, percent } : undefined
}

/** As if it had been entered in the contract. */
export function withExcessOfResults(record: CaseRecord, contract: Contract): Contract {
  const deductible = excessOfResults(record, contract)
  return deductible ? { ...contract, insurance: { ...contract.insurance, deductible } } : contract
}

/** Where the smallest coin is that of five centimes, who enters by hand what the excess leaves rounds it to that. */
function excessOffCoins(store: Store, record: CaseRecord): number | undefined {
  const contract = selectedContract(store, record)
  const { costs_repair_gross, claims_amount_gross } = record.result.calculation
  if (!contract?.result || numberIn(costs_repair_gross) !== contract.result.gross) return undefined
  const covered = sum([contract.result.claim.gross, contract.result.deductible])
  const excess = excessOf(deductibleOf(withExcessOfResults(record, contract)), covered)
  return isSameOrRounded(numberIn(claims_amount_gross), cents(covered - excess), 0.05) ? excess : undefined
}

/** What is off the claim as an excess. */
export function excessOffClaim(store: Store, record: CaseRecord): number | undefined {
  const result = countingContract(store, record)?.result
  return (result ? result.deductible : (record.by_hand?.excess ?? excessOffCoins(store, record))) || undefined
}

/** All that was lost with the vehicle, and not what an excess leaves of it. */
export function isClaimWholeLoss(record: CaseRecord): boolean {
  const { claimedLoss, excessOfLoss, claimedWhenNew } = record.by_hand ?? {}
  const isWhole = claimedLoss === undefined ? claimedWhenNew?.isWhole === true : !excessOfLoss
  return isTotalLoss(record) && isClaimEntered(record) && isWhole
}

/** The claim is what is left of the repair cost, but for an excess that only the results name, or the whole loss of the vehicle. */
export function isBeforeExcess(store: Store, record: CaseRecord): boolean {
  if (isClaimWholeLoss(record)) {
    const insured = insuredIn(store, record)
    const claim = amountOn(record, 'claims_amount', paidSideOfLoss(record)) ?? 0
    return excessOf(excessOfResults(record, insured) ?? deductibleOf(insured), claim) > 0
  }
  const isOfRepair = Boolean(countingContract(store, record)?.result || record.by_hand?.off) || isClaimRounded(record)
  const isOff = excessOffClaim(store, record) !== undefined
  return isOfRepair && !isOff && excessOfResults(record, insuredIn(store, record)) !== undefined
}

/** The app enters it in the results, the web in the calculation, and these can differ. Gives that of the results if it is another. */
export function otherExcessOfResults(record: CaseRecord, insured: Calculated): number | undefined {
  const [told, deductible] = [excessesNamed(record, insured), deductibleOf(insured)]
  const known = agreedIn(insured, deductible)
  return !known || namesShareOf(record.result.vehicle, deductible) || told.includes(known) ? undefined : told[0]
}

/** What is off the claim although the results name another excess. */
export const disputedExcess = (store: Store, record: CaseRecord): number | undefined =>
  otherExcessOfResults(record, insuredIn(store, record)) === undefined ? undefined : excessOffClaim(store, record)

/**
 * The side of this rent of the case that was agreed on with an insurer, maybe rounded, and that side of any rent. Whoever deducts tax is often paid
 * only the rent without it.
 */
export function agreedRentIn(store: Store, contract: Contract, rent: number | undefined) {
  const sidesOfRent = (gross: number) => taxedFrom('gross', gross, vatOf(contract))
  const sides = deductsTaxIn(store, contract) ? (['gross', 'net'] as const) : (['gross'] as const)
  const { replacementCarPerDay } = contract.insurance
  const side = rent && sides.find((own) => isSameOrRounded(replacementCarPerDay, sidesOfRent(rent)[own], 5))
  return side ? { side, sideOf: (gross: number) => sidesOfRent(gross)[side] } : undefined
}
