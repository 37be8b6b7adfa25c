/** The technical record of the calculation. It shows its values as they come. */
import { markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { fillChapter } from '../cells.ts'
import { resultData } from '../page.ts'
import { mainTable } from './protocol/facts.ts'
import { fillProtocolGrids, hailBlocks } from './protocol/positions.ts'
import './protocol/protocol.css'
import { renderProtocolSummary, renderProtocolTipTable } from './protocol/totals.ts'

/**
 * Builds the whole chapter as markup, puts it into the page and then fills the grids. Without a
 * protocol record the summaries and tips fall away, while the main table and the hail title
 * remain.
 */
export function renderProtocolChapter(): void {
  const { summaryCalcType, tipsCalcType } = resultData().protocol ?? {}
  const summaries = summaryCalcType?.map((type) => {
    const title = message('vehicleRepair.lbl.calculationResultPageProtocolSummary')
    return markup`<h3 class="resultItemTitelLevel0">${title} ${type.calcTypeInfoProtocol}</h3>${renderProtocolSummary(type)}`
  })
  // Tips belong to the summary at the same index. With two summaries and three lists, the last
  // list is titled with the common type.
  const tips = tipsCalcType?.map((list, index) => {
    const title = message('vehicleRepair.lbl.calculationResultPageProtocolTip')
    const type = summaryCalcType?.[index]?.calcTypeInfoProtocol ?? message('vehicleRepair.lbl.calcType.common')
    return markup`<h3 class="resultItemTitelLevel0 summaryItemTitelLevel0">${title} ${type}</h3>${renderProtocolTipTable(list, index)}`
  })
  const hailTitle = markup`<h3 class="resultItemTitelLevel0">${message('vehicleRepair.lbl.hailDamagePrePress')}</h3>`
  const content = [mainTable(), summaries, tips, hailTitle, hailBlocks()]
  fillChapter('pnlProtocol', markup`<div id="pnlCalculationResultProtocol" class="resultGrids">${content}</div>`)
  // Has to come after `fillChapter`, since the grids are filled by the ids of blocks which that
  // call brings into the page.
  fillProtocolGrids()
}
