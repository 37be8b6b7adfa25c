/** Marking a risk in the preview does what its plus does in the result tab: the part is replaced after all. */
import type { ResultRow } from '../../../calcResult/model/records.ts'
import { configurationData } from '../../model/configurationData.ts'
import { boxesOf } from '../../presenter/calcResult/boxes.ts'
import { setTick } from '../../presenter/calcResult/pending.ts'
import { applyTicks } from '../../presenter/calcResult/saving.ts'

export const canBeTaken = (row: ResultRow): boolean =>
  !configurationData.readOnly && boxesOf('riskParts', row).some(({ list }) => list === 'partPosToAdd')

/** A part that is taken already stays as it is. Reports nothing. */
export function takeRiskParts(rows: readonly ResultRow[]): void {
  for (const row of rows) setTick('partPosToAdd', row, true)
  applyTicks()
}
