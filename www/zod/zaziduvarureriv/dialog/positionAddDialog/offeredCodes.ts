import { configurationData } from '../../model/configurationData.ts'
import type { RepairCode } from '../../model/records.ts'
import { manRcs, rcOrder } from '../../util/inputHelper/domainSelections.ts'
import { findPanel } from '../detailPanels.ts'

const separator = '-'

function isPossible(code: RepairCode): boolean {
  if (code === 'hail') return (findPanel('hailPosDetails')?.getHailMethods() ?? null) !== null
  return code !== 'R' || !configurationData.newRiskExtension
}

/** For a position without part. */
export const manualCodes = (): RepairCode[] => manRcs.filter(isPossible)

/** The codes of a part first, then all others. Lines part their families, never two in a row or one at an end. */
export function codesWithOffered(offered: readonly RepairCode[]): RepairCode[] {
  const own = rcOrder.filter((code) => code === separator || offered.includes(code))
  const others = rcOrder.filter((code) => code === separator || (code.length === 1 && !offered.includes(code)))
  const codes = [...own, separator, ...others]
    .filter(isPossible)
    .filter((code, index, all) => code !== separator || (all[index - 1] ?? separator) !== separator)
  return codes.at(-1) === separator ? codes.slice(0, -1) : codes
}
