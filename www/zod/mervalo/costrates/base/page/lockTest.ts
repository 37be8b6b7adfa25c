/*
 * Decides whether a rate is locked, from the parent's block type, the set's own and the page's
 * read-only state.
 */
import { blockType } from '../constants.ts'
import type { Factor } from '../records.ts'
import { blockedPositionsOf } from '../values.ts'
import { ratePage, type LockTest } from './types.ts'

/** The factor as the set inherits it. */
export function parentFactor(factorName: string): Factor | undefined {
  // The parent's factors may be keyed in capitals, so that spelling is tried second.
  const inherited = ratePage().hierarchyData?.inheritedCostRates
  return inherited?.[factorName] ?? inherited?.[factorName.toUpperCase()]
}

/** A new set at the top begins with all its rates locked. */
export function beginsLocked(hierarchyLevel: string | null | undefined, factorName: string): boolean {
  const { isNew, newFactors } = ratePage().hierarchyData ?? {}
  // Without a list of new factors, every factor of the new set counts as new.
  return hierarchyLevel === 'TOP' && isNew === true && (newFactors?.includes(factorName) ?? true)
}

export const lockTest: LockTest = {
  getParentBlockType: (factorName, property) =>
    Number(blockedPositionsOf(parentFactor(factorName))[property]) || undefined,

  checkBlockedTypeRestriction(factorName, property, ownBlockType) {
    const page = ratePage()
    if (page.data.isReadOnly || page.getParentBlockType(factorName, property) === blockType.ALWAYS) return true
    // The set's own ALWAYS lock binds unless the page's restriction is 2; the parent's binds
    // regardless.
    return page.blockTypeRestriction !== 2 && Number(ownBlockType) === blockType.ALWAYS
  },
}
