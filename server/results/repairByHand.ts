/**
 * Repair cost and claim by hand: what somebody has entered counts in place of the calculated amount, and all else goes on being worked out.
 */
import { memberOf, type ResultBlock } from '../../www/app/results/resultsFormula.ts'
import { deductionNames, isOwnAmount, shareNames } from '../../www/app/results/repairAmountsFormula.ts'
import {
  between,
  memberNamesOf,
  membersOf,
  taxRateOf,
  typedSides,
  withTyped,
} from '../../www/app/results/taxationFormula.ts'
import { taxedFrom, type Taxed } from '../../www/shared/taxFormula.ts'
import { excessOf } from '../calculation/calculate.ts'
import { isBettermentStated } from '../calculation/deductions.ts'
import { cents, sum } from '../calculation/money.ts'
import { deductibleOf } from '../contracts/deductible.ts'
import { selectedCalculation } from '../contracts/toCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { contractOfClaim, insuredIn, isTotalLoss, lossIn, numberIn, resultsIn } from './amounts.ts'
import { isEntered } from './entries.ts'

type Sides = Partial<Taxed>

export const repairOf = ({ result }: CaseRecord, name: string): number | undefined => numberIn(result.calculation[name])

const claimNames = memberNamesOf('claims_amount')

export { deductionNames, shareNames }

const sumOf = (record: CaseRecord, names: string[]): number => sum(names.map((name) => repairOf(record, name) ?? 0))

const calculatedSides = (record: CaseRecord, block: ResultBlock): Sides => ({
  net: repairOf(record, `${memberOf(block, 'net')}_zav`),
  tax: repairOf(record, `${memberOf(block, 'tax')}_zav`),
  gross: repairOf(record, `${memberOf(block, 'gross')}_zav`),
})

/** What the repair costs until somebody enters that as a whole: the sum of its amounts. */
function repairCostIn(record: CaseRecord): Sides {
  if (!shareNames.some((name) => isEntered(record, name))) return calculatedSides(record, 'costs_repair')
  const [net, rate] = [sumOf(record, shareNames), taxRateOf(record, 'costs_repair')]
  return rate === undefined ? { net } : taxedFrom('net', net, rate)
}

/** Whether a betterment is only named, and not taken off the claim. */
export function isBettermentStatedIn(store: Store, record: CaseRecord): boolean {
  const contract = contractOfClaim(store, record)
  return contract !== undefined && isBettermentStated(contract.costRateFactors)
}

/** What there is to pay for, before the excess: the repair less its deductions, or what is lost with the vehicle. */
export function claimedIn(store: Store, record: CaseRecord): Record<'net' | 'gross', number> | undefined {
  if (isTotalLoss(record)) return lossIn(record)
  const [net, gross] = [repairOf(record, 'costs_repair_net'), repairOf(record, 'costs_repair_gross')]
  if (net === undefined || gross === undefined) return undefined
  const isStated = isBettermentStatedIn(store, record)
  const deducted = sumOf(
    record,
    deductionNames.filter((name) => !isStated || name !== 'appreciation_net'),
  )
  // They are taxed as the repair is.
  const left = Math.max(0, cents(net - deducted))
  return { net: left, gross: net ? cents((gross * left) / net) : gross }
}

/** What the owner pays himself. */
export function excessIn(store: Store, record: CaseRecord): number {
  return excessOf(deductibleOf(insuredIn(store, record)), claimedIn(store, record)?.gross ?? 0)
}

/** What of the excess is off the claim. Of one that somebody has entered it is no more than that is lower than the damage. */
function excessOff(store: Store, record: CaseRecord): number {
  const excess = excessIn(store, record)
  const side = typedSides(record, 'claims_amount').find((own) => own !== 'tax')
  if (!side) return excess
  const [damage, claim] = [claimedIn(store, record)?.[side], repairOf(record, memberOf('claims_amount', side))]
  return Math.min(excess, Math.max(0, cents((damage ?? 0) - (claim ?? 0))))
}

/** The claim is what the excess leaves. */
export const excessOffClaim = (record: CaseRecord): number => numberIn(resultsIn(record, 'calculation').deductible) ?? 0

function claimAfterExcess(store: Store, record: CaseRecord): Sides {
  const claimed = claimedIn(store, record)
  if (!claimed) return {}
  const excess = excessIn(store, record)
  const [net, gross] = [claimed.net, claimed.gross].map((side) => Math.max(0, cents(side - excess))) as [number, number]
  return { net, tax: cents(gross - net), gross }
}

/** Until somebody enters anything. For a lost vehicle nobody pays what its repair would cost. */
function calculatedClaim(store: Store, record: CaseRecord): Record<string, unknown> {
  if (isTotalLoss(record))
    return { ...membersOf('claims_amount', claimAfterExcess(store, record)), deductible: excessIn(store, record) }
  const calculation = selectedCalculation(record)
  return Object.fromEntries([...claimNames, 'deductible'].map((name) => [name, calculation?.[`result_${name}`]]))
}

function claimIn(store: Store, record: CaseRecord): Sides {
  const isCalculated = !['costs_repair', ...shareNames, ...deductionNames].some((name) => isEntered(record, name))
  return isCalculated && !isTotalLoss(record)
    ? calculatedSides(record, 'claims_amount')
    : claimAfterExcess(store, record)
}

/** Of a lost vehicle its value is taxed, and mostly less than a repair. */
function taxRateOfClaim(record: CaseRecord): number | undefined {
  const loss = isTotalLoss(record) ? lossIn(record) : undefined
  return loss && loss.net > 0 ? (loss.gross / loss.net - 1) * 100 : taxRateOf(record, 'claims_amount')
}

/** The other sides of a claim that somebody has entered. There is no tax in the excess that is off it, and none in nothing. */
function claimFrom(store: Store, record: CaseRecord, side: 'net' | 'gross', amount: number): Sides {
  const rate = taxRateOfClaim(record)
  if (rate === undefined) return { [side]: amount }
  if (amount === 0) return between(0, 0)
  const excess = excessOff(store, record)
  const { net, gross } = taxedFrom(side, amount + excess, rate)
  return between(Math.max(0, cents(net - excess)), cents(gross - excess))
}

/** What an entry would be without it, by the names of its members. */
export const unentered: Partial<Record<string, (store: Store, record: CaseRecord) => Sides>> = {
  costs_repair: (_store, record) => repairCostIn(record),
  claims_amount: claimIn,
}

/** Repair cost and claim, where nobody has entered them, and the other sides of those that somebody has. */
export function workOutRepair(store: Store, record: CaseRecord): void {
  const write = (amounts: Record<string, number | null | undefined>): void => {
    const { calculation } = record.result
    for (const [name, amount] of Object.entries(amounts))
      if ((calculation[name] ?? null) !== (amount ?? null)) calculation[name] = amount ?? null
  }
  for (const [name, amount] of Object.entries(calculatedClaim(store, record)))
    write({ [`${name}_zav`]: numberIn(amount) })
  write(membersOf('costs_repair', withTyped(record, 'costs_repair', repairCostIn(record))))
  write(
    membersOf(
      'claims_amount',
      withTyped(record, 'claims_amount', claimIn(store, record), (...typed) => claimFrom(store, record, ...typed)),
    ),
  )
  write({ deductible: excessOff(store, record) || null })
  // An agreed repair cost is that of the repair alone.
  for (const name of ['beside_repair_net', 'beside_repair_gross'])
    write({ [name]: isOwnAmount(record, 'costs_repair') ? null : repairOf(record, `${name}_zav`) || null })
}
