/** A repair cost that the user has typed for new tyres, at the price that the case has for them. */
import { cents, isSameOrRounded } from '../calculation/money.ts'
import { numberIn } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Position } from './report.ts'

/** What any number of the mounted tyres costs. Empty while nobody knows their price. */
function tyreCostsOf({ vehicle_data: { vehicle_axle: axles } }: CaseRecord): number[] {
  let costs = [0]
  for (const axle of axles?.mounted ?? []) {
    const price = numberIn(axle.price) ?? 0
    const counts = Array.from({ length: price > 0 ? (axle.twins ? 5 : 3) : 1 }, (_, count) => count)
    costs = [...new Set(costs.flatMap((cost) => counts.map((count) => cents(cost + count * price))))]
  }
  return costs.filter((cost) => cost > 0)
}

/** Rounded to whole euros at most: among so many amounts a coarser one would soon be that of a scratched rim. */
const isAmong = (costs: number[], cost: number | null): boolean => costs.some((own) => isSameOrRounded(cost, own, 1))

export const isTyreCost = (record: CaseRecord, { key, repair_cost_total: cost }: Position): boolean =>
  key === 'wheels' && isAmong(tyreCostsOf(record), cost)

export function isTyreCostOutdated(record: CaseRecord, { isCostOfTyres, repair_cost_total: cost }: Position): boolean {
  const costs = isCostOfTyres ? tyreCostsOf(record) : []
  return costs.length > 0 && !isAmong(costs, cost)
}
