/** What somebody has judged by the repair cost as it was then, and should look at again once the repair is quite another. */
import { repairCostIn } from '../../www/app/salvage/offerFormula.ts'
import { isOtherDamage } from '../calculation/depreciation.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { depreciationTaken, isClaimTold, numberIn } from './amounts.ts'
import { forgetFigures } from './lookedUp.ts'

/** Nobody asks again for one more clip. */
const isMuchDearer = (then: number, now: number): boolean => now > then * 1.1

interface Judgement {
  /** Gives what was judged; another one was judged anew. */
  held(record: CaseRecord): unknown
  isOld(then: number, now: number): boolean
}

const judgements: Record<string, Judgement> = {
  /** Whoever has a repair approved again enters another day. */
  repair_approval: {
    held: ({ result: { vehicle } }) => vehicle.repair_approval === true && `on ${vehicle.repair_approval_date ?? ''}`,
    isOld: isMuchDearer,
  },
  /** One that the web has worked out goes by its method. */
  reduced_market_value: {
    held: (record) =>
      depreciationTaken(record, undefined) === undefined && numberIn(record.result.calculation.reduced_market_value),
    isOld: isOtherDamage,
  },
}

const costFor = (name: string): string => `repair_cost_for_${name}`

export function noteJudgements(record: CaseRecord, before: CaseRecord): void {
  for (const [name, { held }] of Object.entries(judgements)) {
    if (held(record) === held(before)) continue
    forgetFigures(record, [costFor(name)])
    const cost = held(record) ? repairCostIn(record) : undefined
    if (cost) record.looked_up = { ...record.looked_up, [costFor(name)]: cost }
  }
}

export function outdatedJudgements(record: CaseRecord): string[] {
  const now = repairCostIn(record)
  return Object.entries(judgements).flatMap(([name, { held, isOld }]) => {
    const then = numberIn(record.looked_up?.[costFor(name)])
    return then && now && held(record) && isClaimTold(record, name) && isOld(then, now) ? name : []
  })
}
