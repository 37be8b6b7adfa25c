import { withWageModes } from '../../global/wageModesFormula.ts'
import { fieldId } from '../costrates/base/names.ts'
import { ratePage } from '../costrates/base/page/types.ts'
import type { CostRateFactors } from '../costrates/base/records.ts'
import { _retrieveFactorIds } from '../costrates/base/rows/hierarchyControls.ts'
import { getPlainText, isBlank } from '../costrates/base/values.ts'

/** The fields whose box "inherit" the user sees unticked. */
export const unlinkedFields = (): string[] =>
  [...document.querySelectorAll('.hierarchy.inherit:not(:checked, [hidden])')].flatMap(_retrieveFactorIds)

const isSame = (a: unknown, b: unknown): boolean =>
  JSON.stringify(a) === JSON.stringify(b) || [a, b].map(getPlainText).every(isBlank)

/**
 * The record holds the parent's values too, and not each of them has a box, as on a lacquer tab that was never opened. Saved along,
 * they would stop following the parent.
 */
export function ownRates(record: CostRateFactors): CostRateFactors {
  const { inheritedCostRates: inherited, overriddenPositions = {} } = ratePage().hierarchyData ?? {}
  const own = withWageModes(record)
  const unlinked = new Set(unlinkedFields())
  for (const [name, factor = {}] of Object.entries(own)) {
    const parent = inherited?.[name]
    if (!parent) continue
    for (const [property, value] of Object.entries(factor)) {
      // Of the locks the server knows itself which come from above.
      if (property === 'blockedPositions') continue
      const isOwn = unlinked.has(fieldId(name, property)) || overriddenPositions[name]?.includes(property)
      // An empty field shows no box, so it could never be linked again.
      if ((!isOwn || isBlank(getPlainText(value))) && isSame(value, parent[property])) delete factor[property]
    }
  }
  return own
}
