/** What owner and insurer have agreed on, for both to sign. */
import type { Content } from 'pdfmake'
import { sidesIn } from '../../www/app/results/taxationFormula.ts'
import { claimOf, excessOf } from '../calculation/calculate.ts'
import type { Costs, Totals } from '../calculation/costs.ts'
import { figuresSince } from '../calculation/depreciationData.ts'
import { isGlassAlone } from '../calculation/glass.ts'
import { cents } from '../calculation/money.ts'
import { claimRows, formatted, reportTexts } from '../calculation/reportTables.ts'
import { sayIn, type Text } from '../language.ts'
import { noticesOf } from '../documents/outdatedNotice.ts'
import { resultRows } from '../documents/results.ts'
import { canHaveDeductible, deductibleOf } from '../offlineService/deductible.ts'
import { caseOfContract } from '../offlineService/toCase.ts'
import { paragraph, sums, type SumRow } from '../pdf/blocks.ts'
import { isByHand, isClaimEntered, isTotalLoss, numberIn, resultsIn, selectedContract } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { profileOf } from '../samples/profiles.ts'
import { asTyped } from '../sayings.ts'
import { priceCurrencyOf } from '../web/contractOpening/fields.ts'
import type { PrintJob, PrintProduct } from './printProduct.ts'

const excessNames = ['deductible_fullcoverage', 'deductible_partialcoverage', 'deductible_percentage']
const sidesOf = (value: string): string[] => [`${value}_net`, `${value}_gross`]

const signature = (name: string): Content => ({ text: `${'_'.repeat(36)}\n${name}`, lineHeight: 1.3 })

/**
 * Only a third party's insurer owes it. What an assessor has written into the case holds, unless he has taken it over from the calculation,
 * where it may have been corrected since, or be older than the repair cost.
 */
function diminutionIn({ store, contract, language }: PrintJob): [amount?: number, changedSince?: string] {
  if (contract.insurance.coverType !== '0') return []
  const record = caseOfContract(store, contract)
  const written = numberIn(record?.result.calculation.reduced_market_value)
  if (written !== record?.looked_up?.reduced_market_value) return [written]
  return [contract.depreciation?.result ?? written, figuresSince(store, contract, language)]
}

type Settled = Costs & {
  /** By which the claim is less, beside the excess. A calculation names them one by one. */
  deducted?: number
  /** Its gross amounts are without tax. */
  isUntaxed?: boolean
  /** What speaks against them. */
  notices?: Content[]
}

/** As the case's report tells them. */
function toldResults({ store, contract, language }: PrintJob, members: string[]): ReturnType<typeof resultRows> {
  const record = caseOfContract(store, contract)
  return record ? resultRows({ world: { store }, record, language }, members) : { rows: [], notices: [] }
}

/** What is left to pay only whoever has entered a claim knows: either side may sell the wreck. */
function totalLossIn(job: PrintJob, isAgreed: boolean) {
  const record = caseOfContract(job.store, job.contract)
  const values = sidesOf('replacement_value')
  if (!record || !isTotalLoss(record) || toldResults(job, values).rows.length === 0) return undefined
  const hasClaim = !isAgreed && isClaimEntered(record)
  const claim = hasClaim ? ['claims_amount_gross'] : []
  const members = [...values, 'replacement_value_tax_type', ...sidesOf('price_salvage'), ...claim]
  return { hasClaim, ...toldResults(job, members) }
}

function totalsIn({ result }: CaseRecord, block: 'costs_repair' | 'claims_amount'): Totals | undefined {
  const { net: given, tax = 0, gross } = sidesIn(result, block)
  if (gross === undefined) return undefined
  const net = given ?? cents(gross - tax)
  return { net, tax: cents(gross - net), gross }
}

/** Says which amount the case has in place of the one that is printed. */
function noticeOfOther({ costs, language }: PrintJob, text: Text, told?: number, printed?: number): Content[] {
  if (told === undefined || printed === undefined || told === printed) return []
  const amount = asTyped(`${formatted(told, language, costs.currency)} ${costs.currency}`)
  return noticesOf([{ text, lists: [[amount]] }], language)
}

/** On the web, all calculations of a case look alike. */
function otherCostIn(job: PrintJob, record: CaseRecord): Content[] {
  const text = {
    en: 'The case goes by another repair cost: {0} with tax.',
    de: 'Für den Fall gelten andere Reparaturkosten: {0} mit MwSt.',
  }
  return noticeOfOther(job, text, numberIn(resultsIn(record, 'calculation').costs_repair_gross), job.costs.gross)
}

/** The app enters it in the results, the web in the calculation, and neither follows the other. */
function otherExcessIn(job: PrintJob): Content[] {
  const text = {
    en: 'The results of the case name another excess: {0}.',
    de: 'In den Ergebnissen des Falls steht eine andere Selbstbeteiligung: {0}.',
  }
  const cover = job.contract.insurance.coverType === '1' ? 'deductible_partialcoverage' : 'deductible_fullcoverage'
  const told = caseOfContract(job.store, job.contract)?.result.vehicle[cover]
  return noticeOfOther(job, text, numberIn(told), deductibleOf(job.contract)?.amount)
}

/**
 * What the case goes by in place of its calculation, such as a repair cost that an insurer has cut. Of a claim that is paid without tax, the
 * repair cost is told without it, too, or the amounts would not add up.
 */
function enteredByHand(job: PrintJob): Partial<Settled> {
  const { store, contract, costs } = job
  const record = caseOfContract(store, contract)
  if (!record) return {}
  if (selectedContract(store, record)?.id !== contract.id) return { notices: otherCostIn(job, record) }
  if (!isByHand(record)) return {}
  const [repair, entered] = [totalsIn(record, 'costs_repair'), totalsIn(record, 'claims_amount')]
  if (!repair) return {}
  if (repair.gross === costs.gross && (entered ?? costs.claim).gross === costs.claim.gross) return {}
  const { off, excess = 0 } = record.by_hand ?? {}
  // Of a claim that was emptied, only the excess is known to be off.
  const deductible = entered ? excess : excessOf(deductibleOf(contract), repair.gross)
  const claim = entered ?? claimOf(repair, deductible)
  const isUntaxed = claim.gross > 0 && claim.tax === 0 && repair.tax !== 0
  const gross = isUntaxed ? repair.net : repair.gross
  const deducted = off && cents(gross - deductible - claim.gross)
  const { notices } = toldResults(job, ['costs_repair_gross', 'claims_amount_gross'])
  return { gross, claim, deductions: [], deductible, deducted, isUntaxed, notices }
}

function content(job: PrintJob): Content[] {
  const { contract, language, result } = job
  // The chosen result, unless that is about the glass while more is damaged.
  const glass = result?.type === 'glass' && isGlassAlone(contract) ? result : undefined
  const other = result?.type === 'spo' ? result : glass
  const costs: Settled = other?.costs ?? { ...job.costs, ...enteredByHand(job) }
  const say = sayIn(language)
  const excessName = reportTexts.deductible[language]
  const { commitmentToPay, flatRateNet, flatRateGross } = contract.insurance
  const { hasReplacementCar, replacementCarPerDay } = contract.insurance
  const { amount: least, percent } = deductibleOf(contract) ?? {}
  const money = (amount: number | undefined, currency = costs.currency) =>
    amount === undefined ? undefined : `${formatted(amount, language, costs.currency)} ${currency}`
  // Beside their fields stands the currency of the part prices, where the country leaves a choice.
  const agreed = (amount: number | undefined) =>
    money(amount, priceCurrencyOf(contract, profileOf(contract).country.iso) || undefined)
  const row = (name: string, amount: string | undefined): SumRow[] => (amount ? [{ name, amount }] : [])
  const claimRow = (name: Text, amount: number): SumRow => ({ name: name[language], amount: money(amount)! })
  // Many enter the rate alone.
  const rate = hasReplacementCar === false ? undefined : agreed(replacementCarPerDay)
  const share = percent ? `${formatted(percent, language, costs.currency)} %` : undefined
  const excess = [share, money(least)].filter(Boolean).join(say(', at least ', ', mindestens '))
  // An agreed amount holds in place of what the calculation leaves.
  const isAgreed = [commitmentToPay, flatRateNet, flatRateGross].some((amount) => amount !== undefined)
  const totalLoss = totalLossIn(job, isAgreed)
  const isOpen = !isAgreed && !totalLoss && costs.lines.length > 0
  const claim = claimRows(costs, claimRow, claimRow)
  const isWithoutReason = claim.length === 0 && costs.claim.gross !== costs.gross
  const [diminution, changedSince] = isOpen ? diminutionIn(job) : []
  const repairCost = costs.isUntaxed
    ? reportTexts.net[language]
    : say('Repair cost with tax', 'Reparaturkosten mit MwSt.')
  const whole = row(repairCost + (other ? ` (${other.name[language]})` : ''), money(costs.gross))
  const left = [
    ...whole,
    ...row(say('Deductions', 'Abzüge'), costs.deducted ? money(-costs.deducted) : undefined),
    ...claim,
    ...row(say('Claim amount', 'Schadenbetrag'), isWithoutReason ? money(costs.claim.gross) : undefined),
    ...row(
      say('Without tax (the owner deducts input tax)', 'Ohne MwSt. (Halter ist vorsteuerabzugsberechtigt)'),
      contract.parties.owner?.deductsTax && !costs.isUntaxed ? money(costs.claim.net) : undefined,
    ),
  ]
  const fixed = [
    ...(totalLoss?.rows.map(([name, amount]) => ({ name, amount })) ?? (costs.lines.length > 0 ? whole : [])),
    ...row(say('Commitment to pay', 'Kostenübernahme'), agreed(commitmentToPay)),
    ...row(say('Flat rate without VAT', 'Pauschale ohne MwSt.'), agreed(flatRateNet)),
    ...row(say('Flat rate with VAT', 'Pauschale mit MwSt.'), agreed(flatRateGross)),
    // An insurer may have agreed on another one for glass.
    ...row(excessName, totalLoss?.hasClaim ? undefined : glass ? money(costs.deductible || undefined) : excess),
  ]
  // One that only the results name isn't off what the calculation leaves.
  const isExcessOpen = !totalLoss?.hasClaim && !(isOpen && isWithoutReason) && !excess && canHaveDeductible(contract)
  const openExcess = isExcessOpen ? toldResults(job, excessNames).rows : []
  const toPay = openExcess.length > 0 ? undefined : left.at(-1)
  const terms = [
    ...(isOpen ? left.map((own) => ({ ...own, isTotal: own === toPay })) : fixed),
    ...openExcess.map(([name, amount]) => ({ name, amount })),
    ...row(say('Also the diminution in value', 'Dazu die Wertminderung'), money(diminution || undefined)),
    ...row(say('Replacement car', 'Ersatzwagen'), rate && `${rate} ${say('per day', 'je Tag')}`),
  ]
  return [
    ...((totalLoss ?? costs).notices ?? []),
    ...(terms.some(({ name }) => name === excessName) ? otherExcessIn(job) : []),
    paragraph(
      say(
        'Owner and insurer agree to settle the damage to this vehicle on the following terms.',
        'Halter und Versicherung vereinbaren, den Schaden an diesem Fahrzeug zu den folgenden Bedingungen zu regulieren.',
      ),
    ),
    ...(terms.length > 0 ? [sums(terms)] : []),
    ...(changedSince ? [paragraph(changedSince)] : []),
    {
      columns: [signature(say('Date, owner', 'Datum, Halter')), signature(say('Date, insurer', 'Datum, Versicherung'))],
      marginTop: 48,
    },
  ]
}

export const CompromiseDeclarationPP: PrintProduct = {
  lnr: 56,
  title: { en: 'Settlement declaration', de: 'Vergleichserklärung' },
  acts: ['CompromiseDeclarationPrintAct'],
  content,
}
