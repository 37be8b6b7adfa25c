/** Austria and Switzerland store a replacement without its paint. Unless that is said, it looks cheaper than it is. */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { paintAsBefore, paintAsNewPart } from '../../../controller/positionsController/hailPaint.ts'
import type { Maybe, PartPosition, RepairPosition } from '../../../model/records.ts'
import { livePosition } from './hailMap.ts'
import type { HailPanel } from './panel.ts'
import type { Variant } from './variantFormula.ts'

export const createUnpaintedReplaceTab = (panel: HailPanel): Markup =>
  markup`${panel.createReplaceTab()}<p class="zidAdWarning">${message('zozavarudu.lbl.hailDamageRenewNeedsPaint')}</p>`

export function compareUnpaintedReplacement(panel: HailPanel, replacement: RepairPosition): void {
  panel.comparison.setTitle('replace', message('zozavarudu.lbl.hailDamageRenewUnpainted'))
  panel.costCompareReplace(replacement)
}

/** The working copies of a part with hail damage, whose paint is chosen beside that. */
export function paintedBeside({ dialogInstance, processNumber }: HailPanel): Maybe<PartPosition> {
  const part = dialogInstance?.positions?.[processNumber]
  return part?.group === 'hail' ? part : null
}

/** Before the user goes to another tab. A stored replacement has its paint as it was chosen. */
export function fitPaintBeside(panel: HailPanel, variant: Variant): void {
  const part = paintedBeside(panel)
  if (!part) return
  if (variant !== 'replace') paintAsBefore(part)
  else if (!livePosition(panel.positionsByRc, 'E')) paintAsNewPart(part)
}
