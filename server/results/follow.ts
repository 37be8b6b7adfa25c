/** What follows from an edit of a case's results: net, tax and gross keep together, and a claim goes with the repair cost that it was made from. */
import { calculatedAmounts, memberOf, twinFields, type ResultPart } from '../../www/app/results/resultsFormula.ts'
import { followTaxes } from '../../www/app/results/taxationFormula.ts'
import { cents } from '../calculation/money.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { isByHand, numberIn, selectedContract } from './amounts.ts'

type Parts = Partial<Record<ResultPart, Record<string, unknown>>>

const repairOf = ({ result }: CaseRecord, name: string): number | undefined => numberIn(result.calculation[name])
const [repairNames, claimNames] = (['costs_repair', 'claims_amount'] as const).map((block) =>
  (['net', 'tax', 'gross'] as const).map((side) => memberOf(block, side)),
) as [string[], string[]]

/** Who has never entered repair amounts starts from those of the calculation. */
function startByHand(record: CaseRecord): void {
  const { calculation } = record.result
  const hasOwn = twinFields.some((name) => numberIn(calculation[name]) !== undefined)
  if (isByHand(record) && !hasOwn) Object.assign(calculation, calculatedAmounts(calculation))
}

/** Who corrects an amount may empty its field first. */
const lastRepairOf = (record: CaseRecord): { net?: number; gross?: number } => ({
  net: repairOf(record, 'costs_repair_net') ?? record.by_hand?.last?.net,
  gross: repairOf(record, 'costs_repair_gross') ?? record.by_hand?.last?.gross,
})

/** By how much the calculation's claim is lower than its repair cost. */
function offClaimOf(record: CaseRecord): number | undefined {
  const [repair, claim] = [repairOf(record, 'costs_repair_gross_zav'), repairOf(record, 'claims_amount_gross_zav')]
  return repair === undefined || claim === undefined ? undefined : cents(repair - claim)
}

/** A claim that somebody has agreed stays; one that was the repair cost, or came with it from the calculation, does not. */
function followRepair(record: CaseRecord, before: CaseRecord): void {
  const isAgreed = before.by_hand?.excess === undefined && claimOf(before) !== lastRepairOf(before).gross
  if (isAgreed) return
  const old = lastRepairOf(before)
  const below = before.by_hand?.belowZero
  const [exactNet, exactGross] = (['net', 'gross'] as const).map((side) => {
    const [claim, now] = [repairOf(before, `claims_amount_${side}`), repairOf(record, `costs_repair_${side}`)]
    const was = old[side]
    return claim === undefined || now === undefined || was === undefined
      ? undefined
      : cents(claim - (below?.[side] ?? 0) + now - was)
  })
  if (exactNet === undefined || exactGross === undefined) return
  const [net, gross] = [Math.max(0, exactNet), Math.max(0, exactGross)]
  Object.assign(record.result.calculation, {
    claims_amount_net: net,
    claims_amount_tax: cents(gross - net),
    claims_amount_gross: gross,
  })
  record.by_hand = { ...record.by_hand, belowZero: { net: cents(net - exactNet), gross: cents(gross - exactGross) } }
}
const claimOf = (record: CaseRecord): number | undefined => repairOf(record, 'claims_amount_gross')

/** Brings the results in line after edits of the case, and gives the members that have changed by it. */
export function followResults(store: Store, record: CaseRecord, before: CaseRecord): Parts {
  const entered = structuredClone(record.result)
  startByHand(record)
  const isEdited = (name: string): boolean => repairOf(record, name) !== repairOf(before, name)
  const [isRepairEdited, isClaimEdited] = [twinFields.some(isEdited), claimNames.some(isEdited)]
  const isCostEdited = repairNames.some(isEdited)
  followTaxes(record, before)
  const taxation = record.result.valuation.replacement_value_tax_type
  // Another run must not bring the old one back.
  if (taxation !== before.result.valuation.replacement_value_tax_type)
    Object.assign(record.valuation, { tax_type_doc: taxation ?? null, tax_type_doc_label: null })
  if (isByHand(record) && !isClaimEdited) followRepair(record, before)
  if (isByHand(record) && isRepairEdited) {
    const isCalculated = claimOf(record) === repairOf(record, 'claims_amount_gross_zav')
    const excess = isCalculated ? (selectedContract(store, record)?.result?.deductible ?? 0) : undefined
    const offClaim = isCalculated ? offClaimOf(record) : undefined
    const last = lastRepairOf(before)
    const beside = repairOf(record, 'costs_repair_gross_zav')
    // Who changes another amount says nothing about this one.
    const isNew = isCostEdited || repairOf(record, 'costs_repair_gross') === beside
    record.by_hand = {
      last: {
        net: repairOf(record, 'costs_repair_net') ?? last.net,
        gross: repairOf(record, 'costs_repair_gross') ?? last.gross,
      },
      offClaim: isClaimEdited ? offClaim : (before.by_hand?.offClaim ?? offClaim),
      beside: isNew ? beside : before.by_hand?.beside,
      besideClaim: isNew || isClaimEdited ? beside : before.by_hand?.besideClaim,
      excess: isClaimEdited ? excess : (before.by_hand?.excess ?? excess),
      agreedFor: isClaimEdited ? repairOf(record, 'costs_repair_gross') : before.by_hand?.agreedFor,
      belowZero: isClaimEdited ? undefined : record.by_hand?.belowZero,
    }
  }
  return changesIn(entered, record.result)
}

/** Amounts entered by hand that are older than the calculation beside them, and a claim that is higher than what the repair costs by now. */
export function outdatedByHand(record: CaseRecord): string[] {
  if (!isByHand(record) || !record.by_hand) return []
  const { beside, besideClaim = beside, agreedFor, offClaim } = record.by_hand
  const [calculated, repair] = [repairOf(record, 'costs_repair_gross_zav'), repairOf(record, 'costs_repair_gross')]
  const isOlderThan = (then: number | undefined): boolean =>
    calculated === undefined
      ? then !== undefined && then === repair // They came from a calculation that was deleted.
      : calculated !== then && calculated !== repair
  const isOtherExcess = offClaim !== undefined && (offClaimOf(record) ?? offClaim) !== offClaim
  const isTooHigh = repair !== agreedFor && Number(claimOf(record)) > Number(repair)
  const isClaimOlder = isOlderThan(besideClaim) || isTooHigh || isOtherExcess
  return [...(isOlderThan(beside) ? repairNames : []), ...(isClaimOlder ? claimNames : [])]
}

function changesIn(before: CaseRecord['result'], after: CaseRecord['result']): Parts {
  const parts = (['calculation', 'valuation', 'vehicle'] as const).map((part) => {
    const changed = Object.entries(after[part]).filter(
      ([name, value]) => (before[part][name] ?? null) !== (value ?? null),
    )
    return [part, Object.fromEntries(changed)] as const
  })
  return Object.fromEntries(parts.filter(([, members]) => Object.keys(members).length > 0))
}
