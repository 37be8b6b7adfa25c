/**
 * How the amounts of a calculation reach the results of its case. Whoever takes the money in place of the repair has entered none of them, but only
 * that it is paid without tax: his results by hand go with the calculation, too.
 */
import { calculatedAmounts } from '../../www/app/results/resultsFormula.ts'
import { numberIn, sidesIn } from '../../www/app/results/taxationFormula.ts'
import { withAmountsOf } from '../../www/app/results/repairAmountsFormula.ts'
import { caseAmountsOf } from '../calculation/caseAmounts.ts'
import type { Costs } from '../calculation/costs.ts'
import type { Contract } from '../offlineService/contract.ts'
import { changeCalculation, lacksAmounts, useCalculation } from '../offlineService/toCase.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { claimLeftIn, followRepair } from './claimByHand.ts'
import { claimNames, deductionNames, repairOf } from './repairByHand.ts'

type Block = 'costs_repair' | 'claims_amount'

const isTyped = ({ entered_amounts, result }: CaseRecord, block: Block): boolean => {
  const entered = entered_amounts?.[block]
  return entered !== undefined && sidesIn(result, block)[entered.side] === entered.amount
}

/** The repair as this calculation has it, under the names that amounts by hand have. */
function repairBy(amounts: Record<string, unknown>, isUntaxed: boolean): Record<string, unknown> {
  const repair = Object.fromEntries(
    Object.entries(calculatedAmounts(amounts)).filter(([name]) => !claimNames.includes(name)),
  )
  return isUntaxed ? { ...repair, costs_repair_tax: 0, costs_repair_gross: repair.costs_repair_net } : repair
}

/** The amounts that those by hand were taken from. A calculation that was selected since may have none yet. */
const formerAmounts = ({ calculations, result }: CaseRecord): Record<string, unknown>[] =>
  result.calculation.costs_repair_gross_zav === undefined
    ? calculations.calculations.map((calculation) => withAmountsOf(calculation, {}))
    : [result.calculation]

/** Whether these come from there, and were not typed before a calculation has come to them. */
function areFrom(record: CaseRecord, calculated: Record<string, unknown>, repair: Record<string, unknown>): boolean {
  const { beside, deducted = {} } = record.by_hand ?? {}
  return (
    beside === numberIn(calculated.costs_repair_gross_zav) &&
    deductionNames.every((name) => (deducted[name] ?? 0) === (repairOf(record, name) ?? 0)) &&
    Object.entries(repair).every(([name, amount]) => repairOf(record, name) === numberIn(amount))
  )
}

/** Of which amount the tax was taken out, if nobody has entered anything else. */
function untaxedIn(store: Store, record: CaseRecord): Block | undefined {
  const { off } = record.by_hand ?? {}
  const left = off && claimLeftIn(store, record, { off })
  if (!left || claimNames.some((name) => repairOf(record, name) !== left[name])) return undefined
  if (isTyped(record, 'costs_repair') || isTyped(record, 'claims_amount')) return undefined
  const former = formerAmounts(record)
  if ((off.isUntaxed || off.isForOwner) && former.some((amounts) => areFrom(record, amounts, repairBy(amounts, false))))
    return 'claims_amount'
  const taxed = former.filter(({ costs_repair_tax_zav: tax }) => Number(tax) > 0)
  return taxed.some((amounts) => areFrom(record, amounts, repairBy(amounts, true))) ? 'costs_repair' : undefined
}

/** The case's results have the amounts of the calculation that is selected now. */
export function takeCalculation(store: Store, record: CaseRecord): Record<string, unknown> {
  const untaxed = untaxedIn(store, record)
  const amounts = useCalculation(record)
  // Without any cost nobody could tell later that its tax was taken out.
  const isKnown = repairOf(record, untaxed === 'costs_repair' ? 'costs_repair_tax_zav' : 'costs_repair_gross_zav')
  if (!untaxed || !isKnown) return amounts
  Object.assign(amounts, repairBy(amounts, untaxed === 'costs_repair'))
  record.by_hand = {
    ...record.by_hand,
    ...followRepair(store, record, record.by_hand!),
    beside: repairOf(record, 'costs_repair_gross_zav'),
    besideClaim: repairOf(record, 'claims_amount_gross_zav'),
    besideClaimAnew: undefined,
    deducted: Object.fromEntries(deductionNames.map((name) => [name, repairOf(record, `${name}_zav`)])),
  }
  return amounts
}

export function writeAmounts(
  store: Store,
  record: CaseRecord,
  calculation: Calculation,
  contract: Contract & { result: Costs },
): void {
  Object.assign(calculation, caseAmountsOf(contract.result), {
    calculated: new Date().toISOString(),
    lacks_amounts: lacksAmounts(contract),
  })
  if (record.calculations.selected === calculation.id) takeCalculation(store, record)
}

export const passAmountsToCase = (store: Store, contract: Contract & { result: Costs }): void =>
  changeCalculation(store, contract, (calculation, record) => writeAmounts(store, record, calculation, contract))
