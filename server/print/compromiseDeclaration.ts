/** What owner and insurer have agreed on, for both to sign. */
import type { Content } from 'pdfmake'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { otherCar } from '../calculation/accidentCosts.ts'
import type { Costs } from '../calculation/costs.ts'
import { excessOf } from '../calculation/calculate.ts'
import { judgementOf } from '../calculation/evaluation.ts'
import { writerFor } from '../calculation/result/writer.ts'
import { cents, isSameOrRounded, isStillRounded } from '../calculation/money.ts'
import { claimRows, formatted, reportTexts } from '../calculation/reportTables.ts'
import { filled, sayIn, type Text } from '../language.ts'
import type { Insurance } from '../offlineService/contract.ts'
import { deductibleOf } from '../offlineService/deductible.ts'
import { caseOfContract, deductsTaxIn } from '../offlineService/toCase.ts'
import { paragraph, sums, type SumRow } from '../pdf/blocks.ts'
import { agreedRentIn, lossIn, numberIn, repairOfThisDamage, type SideOfLoss } from '../results/amounts.ts'
import { accidentCostsIn } from './accidentCosts.ts'
import { agreementSince, otherResultIn } from './agreementSince.ts'
import { paidWithin, type AmountsBeside, type Beside, type Whole } from './paidWithin.ts'
import type { PrintJob, PrintProduct } from './printProduct.ts'
import {
  agreedCurrencyOf,
  chosenCosts,
  claimNoticeIn,
  costsBesideIn,
  diminutionIn,
  excessIn,
  excessOfChosen,
  hasExcessOfGlass,
  flatRateIn,
  isAgreedInCurrencyOf,
  isOfThirdParty,
  noticesOfDecision,
  otherExcessIn,
  otherFlatPriceIn,
  paidIn,
  repairNoticeIn,
  settledCosts,
  toldResults,
  totalLossIn,
  withDueExcess,
  type CostsBeside,
  type Settled,
} from './settledResults.ts'

type Excess = NonNullable<Insurance['deductible']>

const texts = {
  gross: { en: 'Repair cost with tax', de: 'Reparaturkosten mit MwSt.' },
  deductions: { en: 'Deductions', de: 'Abzüge' },
  claim: { en: 'Claim amount', de: 'Schadenbetrag' },
  withoutTax: {
    en: 'Without tax (the owner deducts input tax)',
    de: 'Ohne MwSt. (Halter ist vorsteuerabzugsberechtigt)',
  },
  loss: { en: 'Replacement value less salvage value', de: 'Wiederbeschaffungswert abzüglich Restwert' },
  untaxedLoss: {
    en: 'Replacement value less salvage value, without tax',
    de: 'Wiederbeschaffungswert abzüglich Restwert, ohne MwSt.',
  },
  diminution: { en: 'Also the diminution in value', de: 'Dazu die Wertminderung' },
  diminutionWithin: { en: 'Of this the diminution in value', de: 'Davon Wertminderung' },
}

const signature = (name: string): Content => ({ text: `${'_'.repeat(36)}\n${name}`, lineHeight: 1.3 })

/** Gives a row, or none without an amount. */
function rowsOf({ costs, language }: PrintJob) {
  const money = (amount: number, currency = costs.currency) =>
    `${formatted(amount, language, costs.currency)} ${currency}`
  const row = (name: Text, amount: number | undefined): SumRow[] =>
    amount === undefined ? [] : [{ name: name[language], amount: money(amount) }]
  return { money, row }
}

const hasReason = ({ deductible, deductions = [] }: Costs): boolean => Boolean(deductible) || deductions.length > 0

/** From the repair cost to what is paid of it. */
function claimTerms(job: PrintJob, costs: Settled, whole: SumRow): SumRow[] {
  const { row } = rowsOf(job)
  const { claim, deducted, gross, isUntaxed } = costs
  const deductsTax = deductsTaxIn(job.store, job.contract) && !isUntaxed
  return [
    whole,
    ...row(texts.deductions, deducted ? -deducted : undefined),
    ...claimRows(costs, row, row).flat(),
    ...row(texts.claim, hasReason(costs) || claim.gross === gross ? undefined : claim.gross),
    ...row(texts.withoutTax, deductsTax ? claim.net : undefined),
  ]
}

/** The rent of the case has tax in it. Of any other rate nobody knows that. */
function untaxedRentIn({ store, contract, costs }: PrintJob): number | undefined {
  const { replacementCarPerDay: agreed } = contract.insurance
  const record = caseOfContract(store, contract)
  const rents = [record?.result.vehicle.costs_rental_car, record?.looked_up?.settled_rent].map(numberIn)
  const isOfCase = rents.some((rent) => isSameOrRounded(agreed, rent, 5))
  return agreed && isOfCase && deductsTaxIn(store, contract) ? taxedFrom('gross', agreed, costs.vat).net : undefined
}

/** Each holds in place of what the calculation leaves. */
function agreedTerms(job: PrintJob) {
  const { contract, language } = job
  const say = sayIn(language)
  const { money } = rowsOf(job)
  const { commitmentToPay, flatRateGross, flatRateNet, hasReplacementCar, replacementCarPerDay } = contract.insurance
  const currency = agreedCurrencyOf(contract)
  const row = (name: string, amount: number | undefined): SumRow[] =>
    amount === undefined ? [] : [{ name, amount: money(amount, currency) }]
  return {
    amounts: [
      ...row(say('Commitment to pay', 'Kostenübernahme'), commitmentToPay),
      ...row(say('Flat rate without VAT', 'Pauschale ohne MwSt.'), flatRateNet),
      ...row(say('Flat rate with VAT', 'Pauschale mit MwSt.'), flatRateGross),
    ],
    left: flatRateIn(job),
    // Many enter the rate alone.
    replacementCar:
      hasReplacementCar === false
        ? []
        : [
            ...row(say('Replacement car, per day', 'Ersatzwagen, je Tag'), replacementCarPerDay),
            ...row(texts.withoutTax[language], untaxedRentIn(job)),
          ],
  }
}

/** Less than the rent of the case is often agreed on. But a rate that was just that one is older once it is corrected there. */
function rentSince({ store, contract, language, costs }: PrintJob): string | undefined {
  const { hasReplacementCar, replacementCarPerDay: agreed } = contract.insurance
  const record = caseOfContract(store, contract)
  const rent = numberIn(record?.result.vehicle.costs_rental_car)
  if (hasReplacementCar === false || agreed === rent) return undefined
  const then = numberIn(record?.looked_up?.settled_rent)
  const taken = agreedRentIn(store, contract, then)
  if (!then || !taken) return undefined
  const say = sayIn(language)
  if (rent === undefined)
    return say('The results of the case name no rent any more.', 'In den Ergebnissen des Falls steht keine Miete mehr.')
  const now = taken.sideOf(rent)
  if (agreed === now || isStillRounded(agreed, taken.sideOf(then), now)) return undefined
  const text =
    taken.side === 'gross'
      ? say(
          'The results of the case name another rent by now: {0} per day.',
          'In den Ergebnissen des Falls steht inzwischen eine andere Miete: {0} je Tag.',
        )
      : say(
          'The results of the case name another rent by now: {0} per day without tax.',
          'In den Ergebnissen des Falls steht inzwischen eine andere Miete: {0} je Tag ohne MwSt.',
        )
  return filled(text, `${formatted(now, language, costs.currency)} ${costs.currency}`)
}

const perDayIn = ({ store, contract }: PrintJob, name: 'costs_rental_car' | 'costs_downtime'): number | undefined =>
  numberIn(caseOfContract(store, contract)?.result.vehicle[name])

const rentOfCase = (job: PrintJob): number | undefined => perDayIn(job, 'costs_rental_car')

/** What speaks against the rent of the case, where that is what was agreed on. */
function doubtsAboutRent(job: PrintJob): Content[] {
  const { hasReplacementCar } = job.contract.insurance
  const rent = rentOfCase(job)
  const isOfCase = hasReplacementCar !== false && agreedRentIn(job.store, job.contract, rent)
  return isOfCase ? toldResults(job, ['costs_rental_car']).notices : []
}

/** An owner whose claim the third party refuses turns to his own insurance, which seldom pays for another car. */
function rentOfThirdParty({ contract: { insurance }, language }: PrintJob): string | undefined {
  const { coverType, hasReplacementCar, replacementCarCover, replacementCarPerDay } = insurance
  if (hasReplacementCar === false || replacementCarPerDay === undefined) return undefined
  if (replacementCarCover !== '0' || !coverType || coverType === '0') return undefined
  return sayIn(language)(
    'The replacement car was agreed on for a liability claim.',
    'Der Ersatzwagen wurde für einen Haftpflichtschaden vereinbart.',
  )
}

const otherCarsIn = ({ lines }: Costs): Costs['lines'] => lines.filter(({ name }) => otherCar.test(name.de))

/** A body shop that lends its own car charges it with the repair. */
const chargesOtherCar = (costs: Costs): boolean =>
  otherCarsIn(costs).some(({ parts, additional, labor }) => parts + additional + labor > 0)

/**
 * A third party owes it to whoever takes no other car. Companies have other costs, which nobody agrees on by the day. An assessor often names a rent
 * beside it, since the owner has the choice.
 */
function lossOfUseIn(job: PrintJob, isTotalLoss: boolean): ReturnType<typeof toldResults> {
  const { hasReplacementCar, replacementCarPerDay } = job.contract.insurance
  const isCarCharged = !isTotalLoss && chargesOtherCar(job.costs)
  const hasOtherCar = hasReplacementCar ?? (Boolean(replacementCarPerDay) || isCarCharged)
  const isOwed = isOfThirdParty(job) && !hasOtherCar && !deductsTaxIn(job.store, job.contract)
  if (!isOwed) return { rows: [], notices: [] }
  const { rows, notices } = toldResults(job, ['costs_downtime'])
  // A car for nothing may stand in the calculation, or that none was needed.
  const isOpen = hasReplacementCar === undefined && (Boolean(rentOfCase(job)) || otherCarsIn(job.costs).length > 0)
  const condition = sayIn(job.language)(', without a rental car', ', ohne Mietwagen')
  return { rows: rows.map((own) => (isOpen ? { ...own, name: own.name + condition } : own)), notices }
}

/** Another car and the loss of use are paid for all days of the repair, or until another vehicle is found. */
const durationOf = (isTotalLoss: boolean) => (isTotalLoss ? 'duration_replacement' : 'duration_repair')

function forAllDays({ store, contract }: PrintJob, perDay: number | undefined, isTotalLoss: boolean): number {
  const days = numberIn(caseOfContract(store, contract)?.result.vehicle[durationOf(isTotalLoss)])
  return cents((perDay ?? 0) * (days ?? 0))
}

/** Who has answered that there is one, and has left its rate empty, hires it for the rent of the case. A body shop that lends its own charges that. */
function withRentOfCar(job: PrintJob): PrintJob {
  const { insurance } = job.contract
  const isOpen = insurance.hasReplacementCar && insurance.replacementCarPerDay === undefined
  const isRented = isOpen && isOfThirdParty(job) && isAgreedInCurrencyOf(job) && otherCarsIn(job.costs).length === 0
  const replacementCarPerDay = isRented ? rentOfCase(job) : undefined
  return replacementCarPerDay
    ? { ...job, contract: { ...job.contract, insurance: { ...insurance, replacementCarPerDay } } }
    : job
}

/** How to reckon the excess from whatever is paid. */
function excessTerm(job: PrintJob, { amount: least, percent }: Excess = {}): SumRow[] {
  const { costs, language } = job
  const share = percent ? `${formatted(percent, language, costs.currency)} %` : undefined
  const parts = [share, least ? rowsOf(job).money(least) : undefined].filter(Boolean)
  const amount = parts.join(sayIn(language)(', at least ', ', mindestens '))
  return amount ? [{ name: reportTexts.deductible[language], amount }] : []
}

interface Left {
  net?: number
  gross: number
}

/** From a flat rate or the loss of the vehicle to what is paid of it. */
function termsAfter(job: PrintJob, { net, gross }: Left, excess: Excess | undefined): SumRow[] {
  const { row } = rowsOf(job)
  const off = excessOf(excess, gross)
  const deductsTax = deductsTaxIn(job.store, job.contract)
  return [
    ...(off ? [...row(reportTexts.deductible, -off), ...row(reportTexts.claim, cents(gross - off))] : []),
    ...row(texts.withoutTax, deductsTax && net !== undefined ? Math.max(0, cents(net - off)) : undefined),
  ]
}

/** Whoever deducts the tax is paid without it, also where the insurer has committed himself to the whole repair cost, as it is or was then. */
function untaxedCommitment({ store, contract }: PrintJob, costs: Settled): number | undefined {
  const { commitmentToPay, agreedForCost = 0 } = contract.insurance
  const costThen = taxedFrom('gross', agreedForCost, costs.vat)
  const whole = [costs, costThen].find(({ gross }) => isSameOrRounded(commitmentToPay, gross))
  const isTaxed = !costs.isUntaxed && deductsTaxIn(store, contract)
  return isTaxed && isAgreedInCurrencyOf({ contract, costs }) ? whole?.net : undefined
}

/** What was to be paid when somebody agreed on an amount, if that was less than the whole cost or loss. */
function leftThen({ contract: { insurance }, costs }: PrintJob): number | undefined {
  const { agreedForClaim, agreedForCost = 0, agreedForLostValue } = insurance
  const whole = [agreedForCost, taxedFrom('gross', agreedForCost, costs.vat).net, agreedForLostValue]
  return whole.includes(agreedForClaim) ? undefined : agreedForClaim
}

/** An insurer mostly commits himself to just what he has to pay. The excess is off that already, also when another amount is due by now. */
function isCommittedAfterExcess(asked: PrintJob, job: PrintJob, other: Costs | undefined): boolean {
  const { store, contract } = job
  const { commitmentToPay, flatRateGross, flatRateNet } = contract.insurance
  const { amount, percent } = excessOfChosen(job) ?? {}
  const isAlone = flatRateGross === undefined && flatRateNet === undefined
  if (!(amount || percent) || !isAlone || !isAgreedInCurrencyOf(job)) return false
  const paid = other ? other.claim[deductsTaxIn(store, contract) ? 'net' : 'gross'] : paidIn(store, asked.contract)
  // Rounded by more, it may as well be the whole repair cost.
  return [paid, leftThen(job)].some((left) => isSameOrRounded(commitmentToPay, left, 5))
}

/** What is paid for the repair, where that is in its currency. */
function agreedIn(job: PrintJob, { claim }: Settled): number | undefined {
  const { commitmentToPay, flatRateGross, flatRateNet } = job.contract.insurance
  const agreed = commitmentToPay ?? flatRateGross ?? flatRateNet
  if (agreed === undefined) return claim.gross
  return isAgreedInCurrencyOf(job) ? agreed : undefined
}

/** Nobody agrees to pay what is deducted, such as for a worn tyre. But a claim that is paid itself can have more than the repair in it. */
function wholeRepair({ claim, gross, vat }: Settled, agreed: number | undefined): Whole {
  const taxed = claim.gross < gross && claim.gross !== agreed ? [gross, claim.gross] : [gross]
  return { taxed, untaxed: [taxedFrom('gross', gross, vat).net] }
}

function wholeLoss({ store, contract }: PrintJob): Whole {
  const record = caseOfContract(store, contract)
  const lossesOn = (...sides: SideOfLoss[]): number[] =>
    sides.flatMap((side) => (record ? (lossIn(record, side) ?? []) : []))
  return { taxed: lossesOn('gross'), untaxed: lossesOn('net', 'paidOut') }
}

/** The own insurance pays what the excess leaves. */
function withLeftOfLoss({ contract }: PrintJob, { taxed, untaxed }: Whole): Whole {
  const leftOf = (loss: number): number => cents(loss - excessOf(deductibleOf(contract), loss))
  return { taxed: [...taxed, ...taxed.map(leftOf)], untaxed: [...untaxed, ...untaxed.map(leftOf)] }
}

const untaxed = (amount = 0) => ({ net: amount, gross: amount })

/** Somebody may have agreed on what is paid. But no own insurance pays more than the excess leaves of the repair cost. */
function excessLeftIn(job: PrintJob, { claim, gross }: Record<'claim', Left> & Left): string | undefined {
  const excess = excessOf(excessOfChosen(job), gross)
  const left = cents(gross - excess)
  if (excess === 0 || claim.gross <= left || isSameOrRounded(claim.gross, left)) return undefined
  const text = sayIn(job.language)(
    'The excess of {0} has not been taken off the claim amount.',
    'Die Selbstbeteiligung von {0} ist vom Schadenbetrag nicht abgezogen.',
  )
  return filled(text, rowsOf(job).money(excess))
}

/** No insurer pays for such a repair unseen. Who has decided on it in the case knows that. */
function dearerThanVehicle({ store, contract, language }: PrintJob, costs: Settled): string | undefined {
  const record = caseOfContract(store, contract)
  if (record?.result.vehicle.total_loss_code) return undefined
  // An amount by hand names no deductions, and can be without tax.
  const isByHand = record && costs.isUntaxed !== undefined
  const costOn = (side: 'net' | 'gross') => (record && repairOfThisDamage(record, side)) ?? costs[side]
  const repair = isByHand ? { net: costOn('net'), gross: costOn('gross') } : costs
  const judgement = judgementOf(store, writerFor(contract, language), repair)
  return judgement && 'level' in judgement && judgement.level === 2 ? judgement.desc : undefined
}

/** It can have a diminution in it that was corrected since, or taken out of the case. */
function isMoreThanRepair(job: PrintJob, costs: Settled): boolean {
  const agreed = agreedIn(job, costs)
  // An amount by hand can be older than the calculation, by which somebody has agreed.
  const repairs = [costs.gross, job.costs.gross]
  return (
    isOfThirdParty(job) &&
    agreed !== undefined &&
    repairs.every((repair) => agreed > repair && !isSameOrRounded(agreed, repair))
  )
}

/** Whether the own insurance pays them, such as boards in place of a broken window, is for both to say. */
function notAgreedIn(rows: SumRow[], { language }: PrintJob): string | undefined {
  const text = sayIn(language)('Not part of these terms: {0}', 'In dieser Vereinbarung nicht enthalten: {0}')
  return rows.length > 0 ? filled(text, rows.map(({ name, amount }) => `${name} ${amount}`).join(', ')) : undefined
}

/** The last one is what is paid. */
const withTotal = (rows: SumRow[]): SumRow[] => rows.map((own) => ({ ...own, isTotal: own === rows.at(-1) }))

function content(printed: PrintJob): Content[] {
  const asked = withRentOfCar(printed)
  const job = withDueExcess(asked)
  const { contract, language } = job
  const { money, row } = rowsOf(job)
  const say = sayIn(language)
  const other = otherResultIn(job)
  const costs = other ? chosenCosts(job, other.costs) : settledCosts(asked, job)
  const isWithoutTax = costs.isUntaxed || costs.vat === 0
  const name = (isWithoutTax ? reportTexts.net : texts.gross)[language]
  const whole = { name: name + (other ? ` (${other.name[language]})` : ''), amount: money(costs.gross) }

  const agreed = agreedTerms(job)
  const isAfterExcess = isCommittedAfterExcess(asked, job, other?.costs)
  const replacing = isAfterExcess ? [] : agreed.amounts
  const totalLoss = totalLossIn(job, replacing.length > 0)
  const isLost = totalLoss !== undefined
  const isOpen = replacing.length === 0 && !totalLoss && costs.lines.length > 0
  const excess = excessOfChosen(job)
  // One of several that only the results name isn't off what the calculation leaves.
  const isAgreed = !hasReason(costs) && !costs.deducted && costs.claim.gross !== costs.gross
  const isOff = totalLoss?.hasClaim || (isOpen && isAgreed)
  const isLiability = contract.insurance.coverType === '0'
  const openExcess = isOff || deductibleOf(contract) || isLiability ? [] : excessIn(job)

  function claimed(): SumRow[] {
    if (isOpen) {
      const rows = claimTerms(job, costs, whole)
      return openExcess.length > 0 ? rows : withTotal(rows)
    }
    const repair = costs.lines.length > 0 ? [whole] : []
    const rows = [...(totalLoss?.rows ?? repair), ...replacing]
    if (totalLoss?.openClaim) return withTotal([...rows, ...termsAfter(job, { gross: totalLoss.openClaim }, excess)])
    if (totalLoss?.hasClaim) return withTotal(rows)
    const loss = totalLoss?.loss
    const left = agreed.left ?? (loss === undefined ? undefined : { gross: loss })
    if (!left) {
      const untaxedRepair = totalLoss ? undefined : untaxedCommitment(job, costs)
      return [...rows, ...row(texts.withoutTax, untaxedRepair), ...excessTerm(job, excess)]
    }
    const lossRow = row(totalLoss?.isUntaxed ? texts.untaxedLoss : texts.loss, loss)
    const paid = [...rows, ...lossRow, ...termsAfter(job, left, excess)]
    return openExcess.length > 0 ? paid : withTotal(paid)
  }

  const agreedSince = agreed.amounts.length > 0 ? agreementSince(asked, isLost) : undefined
  const lossOfUse = lossOfUseIn(job, isLost)
  const [diminution, changedSince, ofDiminution = []] = totalLoss ? [] : diminutionIn(job)
  const ofAccident = totalLoss ? accidentCostsIn(job) : []
  const costsBeside: [name: Beside, own: CostsBeside][] = [
    ['costs', costsBesideIn(job)],
    ...ofAccident.map((own, index): [Beside, CostsBeside] => [`accidentCost${index}`, own]),
  ]
  const claimOfLoss = totalLoss?.hasClaim ? (totalLoss.openClaim ?? totalLoss.paid) : undefined
  const paid = totalLoss && agreed.amounts.length === 0 ? claimOfLoss : agreedIn(job, costs)
  const rent = agreed.replacementCar.length > 0 ? contract.insurance.replacementCarPerDay : undefined
  const beside: AmountsBeside = {
    diminution: untaxed(diminution),
    ...Object.fromEntries(costsBeside),
    lossOfUse: untaxed(lossOfUse.rows.length > 0 ? forAllDays(job, perDayIn(job, 'costs_downtime'), isLost) : 0),
    replacementCar: {
      net: forAllDays(job, untaxedRentIn(job) ?? rent, isLost),
      gross: forAllDays(job, rent, isLost),
    },
  }
  const loss = wholeLoss(job)
  const within = paidWithin(paid, totalLoss ? withLeftOfLoss(job, loss) : wholeRepair(costs, paid), beside)
  // Just the loss has the excess taken off above. With towing in it, say, that is for both to settle.
  const isClaimOpen = paid === claimOfLoss && !totalLoss?.openClaim && within.length > 0
  const beforeExcess = isClaimOpen && paidWithin(paid, loss, beside).length > 0 ? untaxed(paid) : undefined
  const isWithin = (name: Beside): boolean => within.includes(name)
  const ofThis = (rows: SumRow[]): SumRow[] =>
    rows.map((own) => ({ ...own, name: say('Of this: ', 'Davon ') + own.name }))
  const told = (name: Beside, rows: SumRow[]): SumRow[] => (isWithin(name) ? ofThis(rows) : rows)
  const costsWhere = (isPaid: boolean): SumRow[] =>
    costsBeside
      .filter(([name]) => (areOwed || isWithin(name)) === isPaid)
      .flatMap(([name, { rows }]) => told(name, rows))
  const calculated = (other ?? job).costs
  // Amounts by hand bring what speaks against them, and say whether they have tax in them.
  const isCalculated = !totalLoss && costs.gross === calculated.gross && costs.isUntaxed === undefined
  // An agreed cost that was only rounded has the car in it, too. Of another one it may have been taken out.
  const isWhole = isSameOrRounded(costs.gross, costs.isUntaxed ? calculated.net : calculated.gross)
  const isCarWithin = isOpen && isWhole && chargesOtherCar(calculated)
  const isHigher =
    !totalLoss && !agreedSince && costs.lines.length > 0 && within.length === 0 && isMoreThanRepair(job, costs)
  const areOwed = isOfThirdParty(job)
  const isPaidByDay = lossOfUse.rows.length > 0 || (agreed.replacementCar.length > 0 && !isCarWithin)
  const duration = isPaidByDay ? toldResults(job, [durationOf(isLost)]) : undefined
  const terms = [
    ...(isAfterExcess ? withTotal([...claimed(), ...agreed.amounts]) : claimed()),
    ...openExcess,
    ...row(isWithin('diminution') ? texts.diminutionWithin : texts.diminution, diminution || undefined),
    ...costsWhere(true),
    ...(isCarWithin || isWithin('replacementCar') ? ofThis(agreed.replacementCar.slice(0, 1)) : agreed.replacementCar),
    ...told('lossOfUse', lossOfUse.rows),
    ...(duration?.rows ?? []),
  ]
  const namesExcess = terms.some((term) => term.name === reportTexts.deductible[language])
  return [
    ...noticesOfDecision(job),
    ...((totalLoss ?? costs).notices ?? []),
    ...(isCalculated ? repairNoticeIn({ ...job, costs: calculated }) : []),
    ...(isCalculated && isOpen && !other ? otherFlatPriceIn(job) : []),
    ...ofDiminution,
    ...lossOfUse.notices,
    ...doubtsAboutRent(job),
    ...(duration?.notices ?? []),
    ...(namesExcess ? otherExcessIn(job) : []),
    ...(namesExcess && !(other && hasExcessOfGlass(job)) ? claimNoticeIn(job) : []),
    paragraph(
      say(
        'Owner and insurer agree to settle the damage to this vehicle on the following terms.',
        'Halter und Versicherung vereinbaren, den Schaden an diesem Fahrzeug zu den folgenden Bedingungen zu regulieren.',
      ),
    ),
    ...(terms.length > 0 ? [sums(terms)] : []),
    ...[
      notAgreedIn(costsWhere(false), job),
      agreedSince,
      isOpen && !isAfterExcess ? dearerThanVehicle(job, costs) : undefined,
      isOpen && isAgreed ? excessLeftIn(job, costs) : undefined,
      beforeExcess && excessLeftIn(job, { ...beforeExcess, claim: beforeExcess }),
      isHigher
        ? say(
            'More was agreed on than the repair costs. That can include a diminution in value.',
            'Vereinbart ist mehr, als die Reparatur kostet. Darin kann eine Wertminderung enthalten sein.',
          )
        : undefined,
      changedSince,
      rentOfThirdParty(job),
      rentSince(job),
    ].flatMap((note) => (note ? [paragraph(note)] : [])),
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
