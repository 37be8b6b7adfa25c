/**
 * Typed lines that the accident has cost beside the repair. Only their words tell towing from cleaning, so this list is the one exception: all
 * other work counts as the kind that its user has chosen, whatever he calls it. The list grows no more.
 */
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import type { CostLine, Costs } from './costs.ts'
import { cents, sum } from './money.ts'

/** Taking a vehicle away that no longer drives. Not what only sounds like it, such as the eye for towing and its painted cover. */
const towing = [
  /schlepp(?!ö|oe|haken|kupplung|seil|stange|hebel|halter|schutz|warn)/,
  /\btow(?:ing|ed|age)?\b(?! (?:eye|hook|bar|hitch|bracket|cap))/,
  /remorquage|dépannage|vontatás|эвакуа|евакуа/,
]

const assessor = /gutacht|sachverständig|\bSV\b|\bassess(or|ment)\b|expertise/
const repair = /reparatur(?!gutacht|bestätig|nachweis)|instandsetz|\brepair(?!( costs?)? assess)|réparation/
const quoted = /\b(laut|lt\.?|gemäß|gem\.?|nach|aus|wie|siehe|s\.|as per|according to|selon) (\S+ )?\S*/

/** A repair can be entered as the assessor has named it, or with the total of his report. */
const assessorsFee = new RegExp(`^(?!.*(${repair.source})).*(?<!${quoted.source})(${assessor.source})`)

/** Rented or lent. A jack is no car. */
const otherCar = [
  /(miet|ersatz|leih)-?(wagen(?!heber)|auto|fahrzeug|pkw|kfz)/,
  /\b(rental|hired?|courtesy|replacement|loan) (car|vehicle)|\bcar (rental|hire)/,
  /(voiture|véhicule) de (location|remplacement|prêt|courtoisie)|location (de |d.une )(voiture|véhicule)/,
  /(bér|csere)(autó|gépjármű)|huurauto|vervang(ende )?(auto|wagen)|(прокат|аренда|оренда|(подменн|підмінн)\S+) авто/,
]

const words = [
  ...towing,
  /bergung|\bkran(wagen|einsatz|kosten)|\bbergen\b|\bberge(kosten|dienst)|pannen(hilfe|dienst)|\broadside/,
  // Refrigerant is recovered, too, before a condenser is replaced.
  /^(?!.*(refrigerant|coolant|\ba\/?c\b|air.?con)).*\brecovery\b/,
  /(stand|unterstell)(geld|kosten|gebühr)|\bstorage (costs?|fees?|charges?)|\b(vehicle|car) storage|gardiennage/,
  assessorsFee,
  /unkosten|auslagen|^kostenpauschale|\bexpenses\b/,
  /\b(um|ab|an)meld(ung|ekosten|egebühr)|zulassungs(kosten|gebühr)|\bregistration (costs?|fees?)/,
  ...otherCar,
]
const besideRepair = new RegExp(words.map(({ source }) => source).join('|'), 'i')

/** The vehicle is none the newer for them. */
export const isBesideRepair = ({ name }: CostLine): boolean => name.typed !== undefined && besideRepair.test(name.typed)

/** What of the cost is no repair. A discount on the whole is off that, too. */
export function besideRepairIn({ lines, net, gross, totalDiscount, vat }: Costs): Record<'net' | 'gross', number> {
  const entered = sum(lines.filter(isBesideRepair).map((line) => line.parts + line.additional + line.labor))
  if (entered <= 0) return { net: 0, gross: 0 }
  const repair = taxedFrom('net', cents(net - (entered * net) / (net - totalDiscount)), vat)
  return { net: cents(net - repair.net), gross: cents(gross - repair.gross) }
}
