/** Typed lines that the accident has cost beside the repair, told by their words. */
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import type { CostLine, Costs } from './costs.ts'
import { cents, sum } from './money.ts'
import { towing } from './towing.ts'

const assessor = /gutacht|sachverständig|\bSV\b|\bassess(or|ment)\b|expertise/
const repair = /reparatur(?!gutacht|bestätig|nachweis)|instandsetz|\brepair(?!( costs?)? assess)|réparation/
const quoted = /\b(laut|lt\.?|gemäß|gem\.?|nach|aus|wie|siehe|s\.|as per|according to|selon) (\S+ )?\S*/

/** A repair can be entered as the assessor has named it, or with the total of his report. */
const assessorsFee = new RegExp(`^(?!.*(${repair.source})).*(?<!${quoted.source})(${assessor.source})`, 'i')

export const besideRepair = [
  towing,
  /bergung|\bkran(wagen|einsatz|kosten)|\bbergen\b|\bberge(kosten|dienst)|pannen(hilfe|dienst)|\broadside/i,
  // Refrigerant is recovered, too, before a condenser is replaced.
  /^(?!.*(refrigerant|coolant|\ba\/?c\b|air.?con)).*\brecovery\b/i,
  /(stand|unterstell)(geld|kosten|gebühr)|\bstorage (costs?|fees?|charges?)|\b(vehicle|car) storage|gardiennage/i,
  assessorsFee,
  /unkosten|auslagen|^kostenpauschale|\bexpenses\b/i,
  /\b(um|ab|an)meld(ung|ekosten|egebühr)|zulassungs(kosten|gebühr)|\bregistration (costs?|fees?)/i,
]

const anyOf = (words: RegExp[]): RegExp => new RegExp(words.map(({ source }) => source).join('|'), 'i')

const rented = [
  /miet-?(wagen|auto|fahrzeug|pkw|kfz)/,
  /\b(rental|hired?) (car|vehicle)|\bcar (rental|hire)/,
  /(voiture|véhicule) de location|location (de |d.une )(voiture|véhicule)/,
  /bér(autó|gépjármű)|huurauto|(прокат|аренда|оренда) авто/,
]

export const rentedCar = anyOf(rented)

/** Rented or lent. A jack is no car. */
export const otherCar = anyOf([
  ...rented,
  /(ersatz|leih)-?(wagen(?!heber)|auto|fahrzeug|pkw|kfz)/,
  /\b(courtesy|replacement|loan) (car|vehicle)/,
  /(voiture|véhicule) de (remplacement|prêt|courtoisie)/,
  /csere(autó|gépjármű)|vervang(ende )?(auto|wagen)|(подменн|підмінн)\S+ авто/,
])

/** The vehicle is none the newer for them. */
export const isBesideRepair = ({ name }: CostLine): boolean =>
  name.typed !== undefined && [...besideRepair, otherCar].some((words) => words.test(name.typed!))

/** What of the cost is no repair. A discount on the whole is off that, too. */
export function besideRepairIn({ lines, net, gross, totalDiscount, vat }: Costs): Record<'net' | 'gross', number> {
  const entered = sum(lines.filter(isBesideRepair).map((line) => line.parts + line.additional + line.labor))
  if (entered <= 0) return { net: 0, gross: 0 }
  const repair = taxedFrom('net', cents(net - (entered * net) / (net - totalDiscount)), vat)
  return { net: cents(net - repair.net), gross: cents(gross - repair.gross) }
}
