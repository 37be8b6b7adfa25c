/** Whether what was agreed on with an insurer was meant for what is settled or invoiced now. */
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { excessOf } from '../calculation/calculate.ts'
import { changeSaid } from '../calculation/depreciation.ts'
import { isGlassAlone } from '../calculation/glass.ts'
import { cents, isSameOrRounded, isStillRounded } from '../calculation/money.ts'
import type { TypedResult } from '../calculation/resultTypes.ts'
import { isSameCompany } from '../companyNames.ts'
import { filled, sayIn } from '../language.ts'
import type { Insurance } from '../offlineService/contract.ts'
import { caseOfContract } from '../offlineService/toCase.ts'
import { isTotalLoss, lossIn, settledRepairCost } from '../results/amounts.ts'
import type { PrintJob } from './printProduct.ts'
import { excessOfChosen, isAgreedInCurrencyOf, paidIn, withDueExcess } from './settledResults.ts'

/** The chosen result, unless that is about the glass while more is damaged. */
export function otherResultIn({ contract, result }: PrintJob): TypedResult | undefined {
  const isSettled = result?.type === 'spo' || (result?.type === 'glass' && isGlassAlone(contract))
  return isSettled ? result : undefined
}

/** Nobody agrees anew for less than a hundredth. */
const isNear = (then: number, now: number): boolean => Math.abs(now - then) <= then / 100

type Agreed = Pick<Insurance, 'commitmentToPay' | 'flatRateGross' | 'flatRateNet'>

/** As far as they can be compared with the amounts of the case. */
const agreedIn = (job: PrintJob): Agreed => (isAgreedInCurrencyOf(job) ? job.contract.insurance : {})

/**
 * Many agree on just what the repair costs, or round it. More damage may have come to light since. `other` is settled in place of it, and
 * `paidNow` would be paid without the agreement.
 */
function repairSince(job: PrintJob, paidNow: number | undefined, other: TypedResult | undefined): string | undefined {
  const { store, contract, language, costs } = job
  const { agreedForCost, agreedForResults, agreedForClaim } = contract.insurance
  const { commitmentToPay, flatRateNet, flatRateGross } = agreedIn(job)
  const then = other ? agreedForResults?.[other.type] : agreedForCost
  const now = other ? other.costs.gross : settledRepairCost(store, contract)
  if (!then || !now || now === then) return undefined
  const withoutTax = (gross: number): number => taxedFrom('gross', gross, costs.vat).net
  const isStillMeant =
    isStillRounded(commitmentToPay, then, now) ||
    isStillRounded(commitmentToPay, agreedForClaim, paidNow) ||
    isStillRounded(flatRateNet, withoutTax(then), withoutTax(now)) ||
    isStillRounded(flatRateGross, then, now)
  const isOfCost =
    isSameOrRounded(flatRateNet, withoutTax(then)) ||
    [commitmentToPay, flatRateGross].some((agreed) => isSameOrRounded(agreed, then))
  if (isStillMeant || (!isOfCost && isNear(then, now))) return undefined
  const text = sayIn(language)(
    'Agreed when the repair cost was {0}; it is {1} now.',
    'Vereinbart bei Reparaturkosten von {0}, jetzt sind es {1}.',
  )
  return changeSaid(text, [then, now], language, costs.currency)
}

/** The agreed amount, if it is what was to be paid then, or was rounded from that. */
function agreedFor(job: PrintJob, then: number | undefined): number | undefined {
  const { commitmentToPay, flatRateGross, flatRateNet } = agreedIn(job)
  // A rate without tax can be near what an excess leaves with it.
  const agreed = commitmentToPay ?? (flatRateNet === then ? flatRateNet : flatRateGross)
  return isSameOrRounded(agreed, then) ? agreed : undefined
}

/**
 * Many agree on just what is paid, or round it. Then another deduction, excess, salvage value or right to deduct tax changes that, too. Of a flat
 * rate the excess comes off.
 */
function claimSince(job: PrintJob, then: number | undefined, now: number | undefined): string | undefined {
  const { contract, language, costs } = job
  const agreed = agreedFor(job, then)
  if (!then || now === undefined || now === then || agreed === undefined) return undefined
  const off = contract.insurance.commitmentToPay === undefined ? excessOf(excessOfChosen(job), agreed) : 0
  const whole = cents(now + off)
  if (whole === then || isStillRounded(agreed, then, whole)) return undefined
  const text = sayIn(language)(
    'Agreed when {0} was to be paid; it is {1} now.',
    'Vereinbart, als {0} zu zahlen waren, jetzt sind es {1}.',
  )
  return changeSaid(text, [then, now], language, costs.currency)
}

/** Any amount that was agreed on for a lost vehicle was meant for its value, as it was then. */
function lossSince(job: PrintJob): string | undefined {
  const { store, contract, language, costs } = job
  const { agreedForLostValue: then } = contract.insurance
  const { commitmentToPay, flatRateGross, flatRateNet } = agreedIn(job)
  const record = caseOfContract(store, contract)
  const now = record && lossIn(record, 'gross')
  if (!then || now === undefined || isNear(then, now)) return undefined
  if (isStillRounded(commitmentToPay ?? flatRateGross ?? flatRateNet, then, now)) return undefined
  const text = sayIn(language)(
    'Agreed when the replacement value less the salvage value was {0}; it is {1} now.',
    'Vereinbart bei einem Wiederbeschaffungswert abzüglich Restwert von {0}, jetzt sind es {1}.',
  )
  return changeSaid(text, [then, now], language, costs.currency)
}

/** What was agreed on for a repair says nothing of a lost vehicle, nor the other way round. */
function decisionSince({ store, contract, language }: PrintJob): string | undefined {
  const { agreedForLoss } = contract.insurance
  const record = caseOfContract(store, contract)
  if (!record || agreedForLoss === undefined || agreedForLoss === isTotalLoss(record)) return undefined
  const say = sayIn(language)
  return agreedForLoss
    ? say(
        'Agreed for a total loss; the vehicle is repaired by now.',
        'Vereinbart für einen Totalschaden, inzwischen wird das Fahrzeug repariert.',
      )
    : say(
        'Agreed for the repair; the vehicle is a total loss by now.',
        'Vereinbart für die Reparatur, inzwischen ist das Fahrzeug ein Totalschaden.',
      )
}

/** A claim often goes to another insurer than it was begun with. */
function insurerSince({ contract: { insurance, parties }, language }: PrintJob): string | undefined {
  const [then, now] = [insurance.agreedInsurer, parties.insurer?.name]
  if (!then || !now || isSameCompany(then, now)) return undefined
  const text = sayIn(language)(
    'Agreed with {0}; the insurer is {1} now.',
    'Vereinbart mit {0}, die Versicherung ist jetzt {1}.',
  )
  return filled(text, then, now)
}

/** Says for what it was agreed on, if that is another by now. */
export function agreementSince(asked: PrintJob, isLoss: boolean): string | undefined {
  const job = withDueExcess(asked)
  const paidNow = paidIn(asked.store, asked.contract)
  const { agreedForClaim, agreedForNetClaim } = asked.contract.insurance
  // Where tax is low, an amount that was rounded with it is near the one without, too.
  const isWithoutTax = agreedFor(job, agreedForClaim) === undefined
  return (
    insurerSince(job) ??
    decisionSince(job) ??
    (isLoss ? undefined : repairSince(job, paidNow, otherResultIn(job))) ??
    (isWithoutTax
      ? claimSince(job, agreedForNetClaim, paidIn(asked.store, asked.contract, true))
      : claimSince(job, agreedForClaim, paidNow)) ??
    (isLoss ? lossSince(job) : undefined)
  )
}
