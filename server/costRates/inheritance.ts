/** A set below another takes its parent's rates, but for its own ones, as far as the parent allows them. */
import { isDeepStrictEqual } from 'node:util'
import { modeOf, perHour, withRates, type CostRates, type Factor } from './rates.ts'

/** What a set says about a rate in its `blockedPositions`: the sets below can't change it, lower it, or raise it. */
export const blockTypes = { ALWAYS: 1, MIN: 3, MAX: 4 } as const

const hasUnitChoice = /[dD]iscount|^(appreciation|newForOld|rrpIncreaseDecrease|coPaymentReduction)$/

function breaks(blockType: number, parent: Factor, own: Factor, name: string): boolean {
  const [limit, value] = [perHour(parent, name), perHour({ ...parent, ...own }, name)]
  // Ten percent are neither more nor less than ten euros.
  if (hasUnitChoice.test(name) && value !== undefined && modeOf(parent[name]) !== modeOf(own[name])) return true
  if (blockType === blockTypes.MIN) return limit !== undefined && (value ?? 0) < limit
  if (blockType === blockTypes.MAX) return limit !== undefined && (value ?? 0) > limit
  const isNumber = limit !== undefined || value !== undefined || modeOf(parent[name]) !== undefined
  return isNumber ? value !== limit : !isDeepStrictEqual(parent[name], own[name])
}

export interface Rate {
  factor: string
  name: string
}

/** Those of `own` that the parent does not allow. */
export const brokenLocks = (parent: CostRates, own: CostRates): Rate[] =>
  Object.entries(own).flatMap(([factor, rates = {}]) =>
    Object.entries((parent[factor]?.blockedPositions ?? {}) as Record<string, number>)
      .filter(([name, blockType]) => name in rates && breaks(blockType, parent[factor]!, rates, name))
      .map(([name]) => ({ factor, name })),
  )

/** The parent's locks hold further down too. It may have set one after the set below chose its own rate. */
export function inherit(parent: CostRates, own: CostRates): CostRates {
  const allowed = structuredClone(own)
  for (const { factor, name } of brokenLocks(parent, own)) delete allowed[factor]![name]
  for (const [name, factor] of Object.entries(allowed)) {
    if (!factor?.blockedPositions) continue
    factor.blockedPositions = { ...factor.blockedPositions, ...(parent[name]?.blockedPositions as object) }
  }
  return withRates(parent, allowed)
}
