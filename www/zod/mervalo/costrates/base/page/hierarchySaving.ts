/*
 * Applies the inherit boxes and lock selects to a copy of the rates. A ticked box deletes the
 * values of its fields, so that they are inherited; a select writes its number into
 * `blockedPositions`.
 */
import { splitId } from '../names.ts'
import type { BlockedPositions, CostRateFactors, Factor } from '../records.ts'
import { _retrieveFactorIds, isInheritControl } from '../rows/hierarchyControls.ts'
import { getPlainText, isBlank } from '../values.ts'
import { ratePage } from './types.ts'

function writeLock(factor: Factor, property: string, { value, disabled }: HTMLSelectElement): void {
  const positions = (factor.blockedPositions ??= {}) as BlockedPositions
  // An empty choice removes the lock even when the select is disabled. A number is stored only if
  // the select is enabled and the rate has a value.
  if (value === '') delete positions[property]
  else if (!disabled && !isBlank(getPlainText(factor[property]))) positions[property] = Number(value)
}

/** The page's own record keeps its properties: one that it lacks would never be read back again. */
export function applyHiearchyToBlockedPositions(): CostRateFactors {
  const page = ratePage()
  const record = structuredClone(page.data.costRateFactors)
  for (const control of document.querySelectorAll<HTMLInputElement | HTMLSelectElement>('.hierarchy')) {
    for (const [factorName, property] of _retrieveFactorIds(control).map(splitId)) {
      const factor = record[factorName]
      if (!factor) continue
      if (!isInheritControl(control)) writeLock(factor, property, control)
      else if (control.checked) delete factor[property]
    }
  }
  return record
}
