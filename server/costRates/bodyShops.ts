/** The body shops of a case, and the rates that a calculation has taken over from one. */
import { codeOf, exchangeRates, takenIn, valueAt } from '../../www/app/calculation/bodyShopOptionsFormula.ts'
import type { Calculation, CaseRecord, Participant } from '../samples/caseRecord.ts'
import { ratesOfBodyShop } from './bodyShopRates.ts'
import { isPaint, isWage, methodPath } from './caseBindings.ts'
import {
  followMethod,
  makersUnitsIn,
  ratesByMethodOf,
  setValue,
  shownValues,
  unitsPerHourIn,
  type CaseRates,
} from './caseRates.ts'
import type { CostRates } from './rates.ts'

/** The address of the calculation's shop, with its rates. */
export function shopOf({ participants }: CaseRecord, calculation: Calculation) {
  const party = participants.participants.find(({ id }) => id === calculation.bodyshop_id)
  return party?.bodyshop_details.find(({ id }) => id === calculation.bodyshop_detail_id)
}

const bodyShopsIn = ({ participants }: CaseRecord): Participant[] =>
  participants.participants.filter(({ type }) => type?.includes('BS'))

/** All rates of body shops that the app offers to a calculation of the case. */
export const offeredRatesIn = (record: CaseRecord) =>
  bodyShopsIn(record).flatMap((party) =>
    (party.bodyshop_details ?? []).filter(({ type_code }) => type_code === 'ZAV').map((shop) => ({ party, shop })),
  )

/** The wage of the level below stands in for one that a calculation does not have. */
function rateIn(calculation: Calculation, path: string): unknown {
  const rate = codeOf(valueAt(calculation, path))
  const level = Number(/^repair_wages\/.*([23])$/.exec(path)?.[1])
  return rate === null && level ? rateIn(calculation, path.replace(/\d$/, String(level - 1))) : rate
}

/** Whether they would change the calculation. Undefined where the shop names none. */
export function hasOtherRates(calculation: Calculation, shop: Record<string, unknown>): boolean | undefined {
  const rates = ratesOfBodyShop(shop, unitsPerHourIn(calculation), makersUnitsIn(calculation))
  if (rates.length === 0) return undefined
  return rates.some(([path, rate]) => (rateIn(calculation, path) || null) !== (codeOf(rate) || null))
}

/** The calculation still has a wage of a body shop that is no longer there, while the case has another one. */
export const hasRatesOfFormerShop = (record: CaseRecord, calculation: Calculation): boolean =>
  exchangeRates(calculation, {}).some(([path]) => isWage(path)) &&
  bodyShopsIn(record).some(({ name1 }) => name1) &&
  !bodyShopsIn(record).some(({ bodyshop_details: shops }) =>
    shops.some((shop) => shop === shopOf(record, calculation) || hasOtherRates(calculation, shop) === false),
  )

/**
 * Takes out what the calculation has from its body shop, as far as nobody has typed over that, but for the paths in `stays`. The paint wage is
 * then that of the method that counts by now.
 */
export function giveBackRates(
  calculation: CaseRates,
  set: CostRates,
  usualVat: number,
  stays: ReadonlySet<string> = new Set(),
): void {
  const usual = shownValues(calculation, ratesByMethodOf(calculation, set), usualVat)
  const returned = new Map(exchangeRates(calculation, {}).filter(([path]) => !stays.has(path)))
  returned.delete('bodyshop_taken')
  const method = returned.get(methodPath)
  returned.delete(methodPath)
  for (const [path, before] of returned) {
    const former = isPaint(path) && isWage(path) ? null : codeOf(before)
    setValue(calculation, path, former ?? (isWage(path) ? usual[path] : null) ?? null)
  }
  calculation.bodyshop_taken = takenIn(calculation).filter(({ path }) => stays.has(path))
  if (!method) return
  const before = structuredClone(calculation)
  setValue(calculation, methodPath, codeOf(method))
  followMethod(before, calculation, set, usualVat)
}
