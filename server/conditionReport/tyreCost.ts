/** A repair cost that the user has typed for new tyres, at the price that the case has for them. */
import { isSameOrRounded, sum } from '../calculation/money.ts'
import { numberIn } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Position } from './report.ts'

/** What one new tyre costs, then two, and so on: the most worn ones are replaced first. Nothing as soon as one has no price. */
function tyreCostsOf({ vehicle_data: { vehicle_axle: axles } }: CaseRecord): number[] {
  const tyres = (axles?.mounted ?? []).flatMap((axle) =>
    ['left_outer', 'right_outer', ...(axle.twins ? ['left_inner', 'right_inner'] : [])].map((wheel) => ({
      depth: numberIn(axle[`tread_depth_${wheel}`]) ?? Number.MAX_VALUE,
      price: numberIn(axle.price) ?? 0,
    })),
  )
  const prices = tyres.toSorted((a, b) => a.depth - b.depth).map(({ price }) => price)
  const known = prices.includes(0) ? prices.slice(0, prices.indexOf(0)) : prices
  return known.map((_, index) => sum(known.slice(0, index + 1)))
}

/** Whole euros at most: one of these amounts, rounded more coarsely, would soon be that of a scratched rim. */
const isFor = (cost: number | null, tyres: number): boolean => isSameOrRounded(cost, tyres, 1)

/** How many it is for; 0 if it is for anything else. */
export const newTyresIn = (record: CaseRecord, { key, repair_cost_total: cost }: Position): number =>
  key === 'wheels' ? tyreCostsOf(record).findIndex((tyres) => isFor(cost, tyres)) + 1 : 0

const tyreWords = /((?<!st)reifen|tyres?|tires?)\b|\b(profil|tread)\b/i
/** Brakes and seats are, too, but of a wheel nothing else. */
const wornWords = /abgefahren|worn/i
const otherWords = /felge|\brims?\b|bordstein|kerb|fehl|missing|sensor/i

/** Where a rim is named as well, nobody knows what an amount is for. */
export const isOfTyres = (text: string, isOfWheel = false): boolean =>
  (tyreWords.test(text) || (isOfWheel && wornWords.test(text))) && !otherWords.test(text)

const areTyresNamed = ({ key, title, comment }: Position): boolean =>
  key === 'wheels' && [title, comment].flatMap((texts) => Object.values(texts)).some((text) => isOfTyres(text, true))

/** Whoever has them fitted, too, pays another amount, but writes what it is for. */
export const isForNewTyres = (record: CaseRecord, position: Position): boolean =>
  newTyresIn(record, position) > 0 || areTyresNamed(position)

/** They have another price by now. */
export function areNewTyresOutdated(record: CaseRecord, { newTyres, repair_cost_total: cost }: Position): boolean {
  const now = newTyres ? tyreCostsOf(record)[newTyres - 1] : 0
  return Boolean(now) && !isFor(cost, now!)
}
