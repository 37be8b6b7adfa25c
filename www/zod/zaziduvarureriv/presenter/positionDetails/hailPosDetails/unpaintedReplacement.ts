/** Austria and Switzerland store a replacement without its paint. Unless that is said, it looks cheaper than it is. */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import type { RepairPosition } from '../../../model/records.ts'
import type { HailPanel } from './panel.ts'

export const createUnpaintedReplaceTab = (panel: HailPanel): Markup =>
  markup`${panel.createReplaceTab()}<p class="zidAdWarning">${message('zozavarudu.lbl.hailDamageRenewNeedsPaint')}</p>`

export function compareUnpaintedReplacement(panel: HailPanel, replacement: RepairPosition): void {
  panel.comparison.setTitle('replace', message('zozavarudu.lbl.hailDamageRenewUnpainted'))
  panel.costCompareReplace(replacement)
}
