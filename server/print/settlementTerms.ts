/** The terms of a settlement: what case and calculation hold, each under its name. */
import { lessorDeductsTax, typedSides } from '../../www/app/results/taxationFormula.ts'
import { besideRepairIn } from '../calculation/accidentCosts.ts'
import { claimOf, excessOf } from '../calculation/calculate.ts'
import type { Costs } from '../calculation/costs.ts'
import { isGlassAlone } from '../calculation/glass.ts'
import { claimRows, formatted, reportTexts } from '../calculation/reportTables.ts'
import { sayIn, type Text } from '../language.ts'
import { deductibleOf } from '../contracts/deductible.ts'
import { caseOfContract, deductsTaxIn } from '../contracts/toCase.ts'
import type { SumRow } from '../pdf/blocks.ts'
import { isTotalLoss, lossIn, numberIn } from '../results/amounts.ts'
import { isEntered } from '../results/entries.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { agreedForDamage, agreedRows } from './agreedAmounts.ts'
import { hasEnteredAmounts, toldResults } from './caseResults.ts'
import type { PrintJob } from './printProduct.ts'

const texts = {
  gross: { en: 'Repair cost with tax', de: 'Reparaturkosten mit MwSt.' },
  loss: { en: 'Replacement value less salvage value', de: 'Wiederbeschaffungswert abzüglich Restwert' },
  untaxed: { en: 'Without tax', de: 'Ohne MwSt.' },
  owner: { en: 'the owner deducts input tax', de: 'Halter ist vorsteuerabzugsberechtigt' },
  lessor: { en: 'the leasing company deducts input tax', de: 'Leasinggesellschaft ist vorsteuerabzugsberechtigt' },
  diminution: { en: 'Diminution in value', de: 'Merkantile Wertminderung' },
}
const towing = {
  net: { en: 'Towing and the like without tax', de: 'Abschleppen und Ähnliches ohne MwSt.' },
  gross: { en: 'Towing and the like with tax', de: 'Abschleppen und Ähnliches mit MwSt.' },
}

/** A result of the case by its name there, or a row of its own. */
export type Term = string | SumRow

export const rowsOf = (job: PrintJob, terms: Term[]): SumRow[] =>
  terms.flatMap((term) => (typeof term === 'string' ? toldResults(job, [term]).rows : term))

const moneyIn = ({ costs, language }: PrintJob, amount: number): string =>
  `${formatted(amount, language, costs.currency)} ${costs.currency}`

const rowIn = (job: PrintJob, name: Text, amount: number, note?: Text): SumRow => ({
  name: name[job.language] + (note ? ` (${note[job.language]})` : ''),
  amount: moneyIn(job, amount),
})

/** The case, if its vehicle is paid and not repaired. */
export function lostIn({ store, contract }: PrintJob): CaseRecord | undefined {
  const record = caseOfContract(store, contract)
  return record && isTotalLoss(record) ? record : undefined
}

/** Why the claim is paid without tax, if it is. A lost vehicle is paid to the leasing company, a repair to the owner. */
function untaxedIn(job: PrintJob): Text | undefined {
  const lost = lostIn(job)
  const ofLease = lost && lessorDeductsTax(lost)
  if (ofLease !== undefined) return ofLease ? texts.lessor : undefined
  return deductsTaxIn(job.store, job.contract) ? texts.owner : undefined
}

/** From a repair cost or a loss to what is paid of it. */
function calculatedClaim(job: PrintJob, costs: Costs): SumRow[] {
  const row = (name: Text, amount: number): SumRow => rowIn(job, name, amount)
  const reason = untaxedIn(job)
  const isTaxed = costs.claim.tax !== 0
  return [
    ...claimRows(costs, row, row),
    ...(reason && isTaxed ? [rowIn(job, texts.untaxed, costs.claim.net, reason)] : []),
  ]
}

/** As it was agreed on, where nothing is reckoned with it. */
function excessRow(job: PrintJob): SumRow[] {
  const { amount, percent } = deductibleOf(job.contract) ?? {}
  const parts = [
    ...(percent ? [`${formatted(percent, job.language, job.costs.currency)} %`] : []),
    ...(amount ? [moneyIn(job, amount)] : []),
  ]
  const least = sayIn(job.language)(', at least ', ', mindestens ')
  return parts.length > 0 ? [{ name: reportTexts.deductible[job.language], amount: parts.join(least) }] : []
}

/** With tax, unless there is none in it. */
function enteredAmount(job: PrintJob, name: 'costs_repair' | 'claims_amount', isUntaxed = false): string[] {
  const tax = caseOfContract(job.store, job.contract)?.result.calculation[`${name}_tax`]
  const sides = [`${name}_gross`, `${name}_net`]
  const wanted = isUntaxed || tax === 0 ? sides.toReversed() : sides
  return wanted.filter((side) => rowsOf(job, [side]).length > 0).slice(0, 1)
}

const enteredClaim = (job: PrintJob): Term[] => enteredAmount(job, 'claims_amount', untaxedIn(job) !== undefined)
const isClaimEntered = (job: PrintJob, record: CaseRecord): boolean =>
  hasEnteredAmounts(job) && isEntered(record, 'claims_amount')

/** By the chosen result, unless that is about the glass while more is damaged. */
export function calculatedIn({ contract, costs, result }: PrintJob): { costs: Costs; name?: Text } {
  const isChosen = result?.type === 'spo' || (result?.type === 'glass' && isGlassAlone(contract))
  return isChosen ? result : { costs }
}

function repairTerms(job: PrintJob): Term[] {
  if (hasEnteredAmounts(job)) {
    const deductions = ['costs_appreciation', 'appreciation_net', 'costs_previous_damage']
    return [...enteredAmount(job, 'costs_repair'), ...deductions, ...enteredClaim(job)]
  }
  const { costs, name } = calculatedIn(job)
  if (costs.lines.length === 0) return excessRow(job)
  const repair = rowIn(job, costs.vat === 0 ? reportTexts.net : texts.gross, costs.gross, name)
  return [repair, ...calculatedClaim(job, costs)]
}

/** What the excess leaves of a loss. */
function lossLeft(job: PrintJob, loss: ReturnType<typeof lossIn>, side: 'net' | 'gross'): SumRow[] {
  if (!loss) return excessRow(job)
  const deductible = excessOf(deductibleOf(job.contract), loss.gross)
  const claim = claimOf({ net: loss[side], tax: 0, gross: loss[side] }, deductible)
  return calculatedClaim(job, { ...job.costs, deductions: [], deductible, claim })
}

/** All without tax for whoever deducts it: he owes that of the salvage value, so that more can be left to him than with tax. */
function lossTerms(job: PrintJob, record: CaseRecord): Term[] {
  const side = untaxedIn(job) ? 'net' : 'gross'
  const hasValue = numberIn(record.result.valuation.replacement_value_gross) !== undefined
  const value = hasValue ? [`replacement_value_${side}`, 'replacement_value_tax_type'] : []
  const loss = lossIn(record)
  // Without tax by hand is no entry, but another claim than what is left.
  const isUntaxed = hasEnteredAmounts(job) && typedSides(record, 'claims_amount').join() === 'tax'
  const entered = isUntaxed || isClaimEntered(job, record) ? enteredClaim(job) : []
  return [
    ...value,
    `price_salvage_${side}`,
    ...(loss ? [rowIn(job, texts.loss, loss[side], untaxedIn(job))] : []),
    ...(entered.length > 0 ? entered : lossLeft(job, loss, side)),
  ]
}

/** Without a case, only the calculation has it. */
function diminutionTerms(job: PrintJob): Term[] {
  const { depreciation } = job.contract
  if (caseOfContract(job.store, job.contract)) return ['reduced_market_value']
  return depreciation ? [rowIn(job, texts.diminution, depreciation.result)] : []
}

/** A repair cost has it in it. So may a claim that somebody has entered. */
function towingTerms(job: PrintJob, side: 'net' | 'gross'): Term[] {
  const lost = lostIn(job)
  if (!lost || isClaimEntered(job, lost)) return []
  const amount = besideRepairIn(job.costs)[side]
  return amount ? [rowIn(job, towing[side], amount)] : []
}

/** Another car or the loss of use, never both. Until the contract has an answer, the one that the case has. */
function termsPerDay(job: PrintJob, isOwed: boolean): Term[] {
  const { hasReplacementCar: hasCar, replacementCarPerDay } = job.contract.insurance
  if (hasCar !== false && replacementCarPerDay) return agreedRows(job, ['replacementCarPerDay'])
  const costs = [...(hasCar ? [] : ['costs_downtime']), ...(hasCar === false ? [] : ['costs_rental_car'])]
  return isOwed ? rowsOf(job, costs).slice(0, 1) : []
}

/** Only a third party's insurer owes more than repair or vehicle, but for a car that was agreed on. */
function termsBeside(job: PrintJob): Term[] {
  const { coverType = '0' } = job.contract.insurance
  const isOwed = coverType === '0'
  const side = untaxedIn(job) ? 'net' : 'gross'
  const costs = ['costs_conversion', 'costs_temporary_repair', 'costs_disposal'].map((name) => `${name}_${side}`)
  const perDay = termsPerDay(job, isOwed)
  const days = lostIn(job) ? 'duration_replacement' : 'duration_repair'
  return [
    ...(isOwed ? [...towingTerms(job, side), ...diminutionTerms(job), ...costs] : []),
    ...perDay,
    ...(rowsOf(job, perDay).length > 0 ? [days] : []),
  ]
}

export function settlementTerms(job: PrintJob): Term[] {
  const lost = lostIn(job)
  return [...(lost ? lossTerms(job, lost) : repairTerms(job)), ...termsBeside(job), ...agreedRows(job, agreedForDamage)]
}
