/** Figures that the user has had looked up or worked out for the results, and that a later change of the case leaves behind. */
import { isSalvageValueOfOther } from '../handlers/salvage/salvage.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { selectedContract } from './amounts.ts'
import { downtimeOf, rentalClassOf, workingDaysOf } from './vehicleFigures.ts'

export function keepFigures(record: CaseRecord, found: Record<string, string | number>): void {
  Object.assign(record.result.vehicle, found)
  record.looked_up = { ...record.looked_up, ...found }
}

/** Those that would come out differently by now; one that somebody has changed himself is his. */
export function outdatedFiguresIn(store: Store, record: CaseRecord): string[] {
  const rentalClass = rentalClassOf(record)
  const costs = selectedContract(store, record)?.result
  const { costs_contingency, costs_downtime } = downtimeOf(record) ?? {}
  const now = {
    duration_repair: costs?.lines.length ? workingDaysOf(costs) : undefined,
    rental_car_group: rentalClass && String(rentalClass),
    costs_contingency,
    costs_downtime,
  }
  const outdated = Object.entries(now).flatMap(([name, value]) => {
    const found = record.looked_up?.[name]
    const isLeft = found !== undefined && record.result.vehicle[name] === found
    return isLeft && value !== undefined && value !== found ? name : []
  })
  return isSalvageValueOfOther(record) ? [...outdated, 'price_salvage_gross'] : outdated
}
