/** Work and fees that the accident has cost although the vehicle is not repaired. They are entered with its repair, the only place for them. */
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import type { CostLine } from '../calculation/costs.ts'
import { sum } from '../calculation/money.ts'
import { formatted } from '../calculation/reportTables.ts'
import { sayIn, textIn } from '../language.ts'
import type { Insurance } from '../offlineService/contract.ts'
import { deductsTaxIn } from '../offlineService/toCase.ts'
import type { PrintJob } from './printProduct.ts'
import type { CostsBeside } from './settledResults.ts'

/** Not what only sounds like it, such as the eye for towing. */
const ofAccident = [
  /schlepp(?!ö|oe|haken|kupplung|seil|stange|hebel|halter|schutz|warn)|\btow(ing|age)?\b(?! (eye|hook|bar|hitch|bracket|cap))/i,
  /bergung|\bbergen\b|\bberge(kosten|dienst)|pannen(hilfe|dienst)|\brecovery\b|\broadside/i,
  /stand(geld|kosten|gebühr)|\bstorage (costs?|fees?|charges?)|\b(vehicle|car) storage/i,
  /gutacht|sachverständig|\bSV\b|\bassess(or|ment)\b/i,
  /unkosten|auslagen|^kostenpauschale|\bexpenses\b/i,
  /\b(um|ab|an)meld(ung|ekosten|egebühr)|zulassungs(kosten|gebühr)|\bregistration (costs?|fees?)/i,
]

/** A body shop only lends its own car for a repair. */
const rented = /miet(wagen|fahrzeug|auto|pkw|kfz)|\b(rental|hired?) (car|vehicle)/i

/** Where a rent is agreed on by the day, that is paid. */
function isOfAccident({ name }: CostLine, { hasReplacementCar, replacementCarPerDay }: Insurance): boolean {
  const isRentOpen = hasReplacementCar !== false && replacementCarPerDay === undefined
  const known = isRentOpen ? [...ofAccident, rented] : ofAccident
  return name.typed !== undefined && known.some((words) => words.test(name.typed!))
}

export function accidentCostsIn({ store, contract, costs, language }: PrintJob): CostsBeside {
  const side = deductsTaxIn(store, contract) ? 'net' : 'gross'
  const say = sayIn(language)
  const told = costs.lines
    .filter((line) => isOfAccident(line, contract.insurance))
    .flatMap((line) => {
      const amounts = taxedFrom('net', sum([line.parts, line.additional, line.labor]), costs.vat)
      return amounts.gross > 0 ? { name: textIn(language, line.name), ...amounts } : []
    })
  const tax = side === 'net' ? say('without tax', 'ohne MwSt.') : say('with tax', 'mit MwSt.')
  return {
    rows: told.map((own) => ({
      name: `${own.name} ${tax}`,
      amount: `${formatted(own[side], language, costs.currency)} ${costs.currency}`,
    })),
    net: sum(told.map(({ net }) => net)),
    gross: sum(told.map(({ gross }) => gross)),
  }
}
