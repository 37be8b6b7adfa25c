/** Work and fees that the accident has cost although the vehicle is not repaired. They are entered with its repair, the only place for them. */
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { besideRepair, rentedCar } from '../calculation/accidentCosts.ts'
import type { CostLine } from '../calculation/costs.ts'
import { sum } from '../calculation/money.ts'
import { formatted } from '../calculation/reportTables.ts'
import { sayIn, textIn } from '../language.ts'
import type { Insurance } from '../offlineService/contract.ts'
import { deductsTaxIn } from '../offlineService/toCase.ts'
import type { PrintJob } from './printProduct.ts'
import type { CostsBeside } from './settledResults.ts'

/** Where a rent is agreed on by the day, that is paid. A body shop only lends its own car for a repair. */
function isOfAccident({ name }: CostLine, { hasReplacementCar, replacementCarPerDay }: Insurance): boolean {
  const isRentOpen = hasReplacementCar !== false && replacementCarPerDay === undefined
  const known = isRentOpen ? [...besideRepair, rentedCar] : besideRepair
  return name.typed !== undefined && known.some((words) => words.test(name.typed!))
}

/** Each by itself: a claim often has the towing in it, and not the fee that the assessor gets. */
export function accidentCostsIn({ store, contract, costs, language }: PrintJob): CostsBeside[] {
  const side = deductsTaxIn(store, contract) ? 'net' : 'gross'
  const say = sayIn(language)
  const tax = side === 'net' ? say('without tax', 'ohne MwSt.') : say('with tax', 'mit MwSt.')
  return costs.lines
    .filter((line) => isOfAccident(line, contract.insurance))
    .flatMap((line) => {
      const { net, gross } = taxedFrom('net', sum([line.parts, line.additional, line.labor]), costs.vat)
      const amount = `${formatted(side === 'net' ? net : gross, language, costs.currency)} ${costs.currency}`
      return gross > 0 ? { rows: [{ name: `${textIn(language, line.name)} ${tax}`, amount }], net, gross } : []
    })
}
