/** A repair cost that somebody has entered in place of the calculated one, the amounts that it is the sum of, and what its deductions leave. */
import { withoutLook, withOwnAmounts } from '../../www/app/results/repairAmountsFormula.ts'
import { memberOf } from '../../www/app/results/resultsFormula.ts'
import { memberNamesOf, membersOf, taxRateOf } from '../../www/app/results/taxationFormula.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { isBettermentStated } from '../calculation/deductions.ts'
import { cents, sum } from '../calculation/money.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { contractOfClaim, isByHand, numberIn } from './amounts.ts'

export const repairOf = ({ result }: CaseRecord, name: string): number | undefined => numberIn(result.calculation[name])

/** With tax or without. `suffix`: "_zav" for the calculated one. */
export const sideOfRepair = (
  record: CaseRecord,
  block: 'costs_repair' | 'claims_amount',
  side: 'net' | 'gross',
  suffix = '',
): number | undefined => repairOf(record, `${memberOf(block, side)}${suffix}`)

export const repairNames = memberNamesOf('costs_repair')
export const claimNames = memberNamesOf('claims_amount')

/** Together they are the repair cost without tax. */
export const shareNames = ['costs_parts', 'costs_labor', 'costs_paint', 'costs_additional']

export const deductionNames = ['costs_appreciation', 'appreciation_net', 'costs_previous_damage']

export const isUnset = (record: CaseRecord, names: string[]): boolean =>
  names.every((name) => repairOf(record, name) === undefined)

const sumOf = (record: CaseRecord, names: string[]): number => sum(names.map((name) => repairOf(record, name) ?? 0))

/** To be called when the amounts of the calculation count again. */
export function endByHand(record: CaseRecord): void {
  const { calculation } = record.result
  record.result.calculation = withoutLook(calculation)
  if (record.result.calculation !== calculation) delete record.by_hand
}

export function startByHand({ result }: CaseRecord): void {
  Object.assign(result.calculation, withOwnAmounts(result.calculation))
}

/** In percent, as the repair cost has it: a calculation can have another rate than its case. */
function repairRateIn(record: CaseRecord): number | undefined {
  const [net, gross] = [repairOf(record, 'costs_repair_net'), repairOf(record, 'costs_repair_gross')]
  const usual = taxRateOf(record, 'costs_repair')
  if (!net || gross === undefined) return usual
  const shown = (gross / net - 1) * 100
  const isRate = (rate: number | undefined): boolean =>
    rate !== undefined && taxedFrom('net', net, rate).gross === gross
  return [usual, Number(shown.toFixed(1))].find(isRate) ?? shown
}

/** Whoever enters a cost of its own, such as an agreed one, keeps it. */
export function followShares(record: CaseRecord, before: CaseRecord, edited: string[]): void {
  const isSum = isUnset(before, repairNames) || repairOf(before, 'costs_repair_net') === sumOf(before, shareNames)
  const isShareEdited = edited.some((name) => shareNames.includes(name))
  if (!isSum || !isShareEdited || edited.some((name) => repairNames.includes(name))) return
  const [usual, usualBefore] = [taxRateOf(record, 'costs_repair'), taxRateOf(before, 'costs_repair')]
  const rate = usual === usualBefore ? repairRateIn(before) : (usual ?? repairRateIn(before))
  if (rate === undefined) return
  const isEmpty = shareNames.every((name) => repairOf(record, name) === undefined)
  Object.assign(
    record.result.calculation,
    membersOf('costs_repair', isEmpty ? {} : taxedFrom('net', sumOf(record, shareNames), rate)),
  )
}

/** What the amounts come to that a repair cost of its own is not the sum of. */
export function otherSumIn(record: CaseRecord): number | undefined {
  const [cost, shares] = [repairOf(record, 'costs_repair_net'), sumOf(record, shareNames)]
  return isByHand(record) && cost !== undefined && shares !== 0 && shares !== cost ? shares : undefined
}

/** Whether a betterment is only named, and not taken off the claim. */
export function isBettermentStatedIn(store: Store, record: CaseRecord): boolean {
  const contract = contractOfClaim(store, record)
  return contract !== undefined && isBettermentStated(contract.costRateFactors)
}

/** The repair cost after its deductions. */
export function coveredIn(store: Store, record: CaseRecord): { net: number; gross: number } | undefined {
  const [net, gross] = [repairOf(record, 'costs_repair_net'), repairOf(record, 'costs_repair_gross')]
  if (net === undefined || gross === undefined) return undefined
  const isStated = isBettermentStatedIn(store, record)
  const deducted = sumOf(
    record,
    deductionNames.filter((name) => !isStated || name !== 'appreciation_net'),
  )
  const rate = repairRateIn(record)
  if (deducted === 0 || rate === undefined) return { net, gross }
  return taxedFrom('net', Math.max(0, cents(net - deducted)), rate)
}
