/** What follows from an edit of a case's results: net, tax and gross keep together, and a claim goes with the repair cost that it was made from. */
import { calculatedAmounts, memberOf, twinFields, type ResultPart } from '../../www/app/results/resultsFormula.ts'
import { followTaxes } from '../../www/app/results/taxationFormula.ts'
import { cents } from '../calculation/money.ts'
import type { ByHand, CaseRecord } from '../samples/caseRecord.ts'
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

/** What is off the repair cost in the claim, as entered or, with the ending "_zav", as calculated. */
function offClaimIn(record: CaseRecord, ending = ''): { net: number; gross: number } | undefined {
  const [net, gross] = (['net', 'gross'] as const).map((side) => {
    const [repair, claim] = ['costs_repair', 'claims_amount'].map((name) =>
      repairOf(record, `${name}_${side}${ending}`),
    )
    return repair === undefined || claim === undefined ? undefined : cents(repair - claim)
  })
  return net === undefined || gross === undefined ? undefined : { net, gross }
}

/** A claim goes with the repair cost if it is just that, or stands beside it as in the calculation. Any other was agreed. */
function claimIn(store: Store, record: CaseRecord): Pick<ByHand, 'off' | 'excess'> {
  const off = offClaimIn(record)
  const isCalculated = ['costs_repair_gross', 'claims_amount_gross'].every(
    (name) => repairOf(record, name) === repairOf(record, `${name}_zav`),
  )
  if (off && isCalculated) return { off, excess: selectedContract(store, record)?.result?.deductible ?? 0 }
  return off?.gross === 0 ? { off } : {}
}

/** Waits while the field of the repair cost is empty. */
function followRepair(record: CaseRecord, off: Required<ByHand>['off']): void {
  const [repairNet, repairGross] = [repairOf(record, 'costs_repair_net'), repairOf(record, 'costs_repair_gross')]
  if (repairNet === undefined || repairGross === undefined) return
  const [net, gross] = [Math.max(0, cents(repairNet - off.net)), Math.max(0, cents(repairGross - off.gross))]
  Object.assign(record.result.calculation, {
    claims_amount_net: net,
    claims_amount_tax: cents(gross - net),
    claims_amount_gross: gross,
  })
}

/** `edited` are the repair amounts that the user has changed himself. */
function followByHand(store: Store, record: CaseRecord, before: CaseRecord, edited: string[]): void {
  const isClaimEdited = edited.some((name) => claimNames.includes(name))
  const known = isClaimEdited ? undefined : before.by_hand
  const { off, excess } = known?.off ? known : claimIn(store, isClaimEdited ? record : before)
  if (off && !isClaimEdited) followRepair(record, off)
  if (edited.length === 0) return
  const [repair, beside] = [repairOf(record, 'costs_repair_gross'), repairOf(record, 'costs_repair_gross_zav')]
  // Who changes another amount says nothing about this one.
  const isNew = edited.some((name) => repairNames.includes(name)) || repair === beside
  record.by_hand = {
    off,
    excess,
    agreedFor: isClaimEdited ? repair : known?.agreedFor,
    beside: isNew ? beside : before.by_hand?.beside,
    besideClaim: isNew || isClaimEdited ? beside : known?.besideClaim,
  }
}

/** Brings the results in line after edits of the case, and gives the members that have changed by it. */
export function followResults(store: Store, record: CaseRecord, before: CaseRecord): Parts {
  const entered = structuredClone(record.result)
  startByHand(record)
  const edited = twinFields.filter((name) => repairOf(record, name) !== repairOf(before, name))
  followTaxes(record, before)
  const taxation = record.result.valuation.replacement_value_tax_type
  // Another run must not bring the old one back.
  if (taxation !== before.result.valuation.replacement_value_tax_type)
    Object.assign(record.valuation, { tax_type_doc: taxation ?? null, tax_type_doc_label: null })
  if (isByHand(record)) followByHand(store, record, before, edited)
  return changesIn(entered, record.result)
}

/** Amounts entered by hand that are older than the calculation beside them, and a claim that is higher than what the repair costs by now. */
export function outdatedByHand(record: CaseRecord): string[] {
  if (!isByHand(record) || !record.by_hand) return []
  const { beside, besideClaim = beside, agreedFor, off, excess } = record.by_hand
  const [calculated, repair] = [repairOf(record, 'costs_repair_gross_zav'), repairOf(record, 'costs_repair_gross')]
  const isOlderThan = (then: number | undefined): boolean =>
    calculated === undefined
      ? then !== undefined && then === repair // They came from a calculation that was deleted.
      : calculated !== then && calculated !== repair
  const calculatedOff = excess === undefined ? undefined : offClaimIn(record, '_zav')
  const isOtherExcess = Boolean(off && calculatedOff) && off?.gross !== calculatedOff?.gross
  const isTooHigh = repair !== agreedFor && Number(repairOf(record, 'claims_amount_gross')) > Number(repair)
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
