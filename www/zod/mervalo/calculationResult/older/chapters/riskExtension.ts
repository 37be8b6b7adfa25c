/** Parts, work and paint that may turn out to be needed. None of it is in the total. */
import { markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { fillChapter } from '../cells.ts'
import { asNumber, columns } from '../columns.ts'
import { entryId, setChapterShown, showChapter } from '../frame.ts'
import { resultData, resultPage } from '../page.ts'
import { gridBlock, resultGrid } from '../resultGrid.ts'
import { riskLacquerColumns } from './riskExtension/lacquerColumns.ts'
import { riskTotals } from './riskExtension/totals.ts'
import { workColumnsOf } from './work.ts'

/**
 * The table id has to be the one that resultGrid is given later, since the grid is built into this
 * block.
 */
const section = (id: string, titleKey: string, blockId: string, tableId: string) =>
  markup`<div id="${id}"><p class="summaryHeader">${message(titleKey)}</p>${gridBlock(blockId, tableId)}</div>`

/**
 * Writes the markup of the whole chapter first and builds the grids afterwards, because they are
 * addressed by table ids that exist only then. Sections and grids hang on the same three flags, so
 * the two have to be changed together.
 */
export function renderRiskExtensionChapter(): void {
  const { riskExtension: risk = {}, lacquering, decimalPlaces } = resultData()
  const { hasRiskParts, hasRiskWork, hasRiskLacquering } = risk
  setChapterShown('pnlRiskExtension', Boolean(hasRiskParts || hasRiskWork || hasRiskLacquering))
  const sections = [
    hasRiskParts &&
      section(
        'riskPartCalculation',
        'vehicleRepair.lbl.calculationResultPageRiskPart',
        'riskParts',
        'tblRiscExtension',
      ),
    hasRiskWork &&
      section('riskWorkCalculation', 'vehicleRepair.lbl.calculationResultPageRiskWork', 'riskWork', 'tblRiskWork'),
    hasRiskLacquering &&
      section(
        'riskLacquerCalculation',
        'vehicleRepair.lbl.calculationResultPageRiskLacquer',
        'calculationResultLacqueringLacquer',
        'tblRiskLacquering',
      ),
  ]
  // The totals are written even if none of the flags is set; the chapter is merely hidden then.
  fillChapter(
    'pnlRiskExtension',
    markup`<div id="pnlCalculationResultRiscExtension">${sections}${riskTotals(risk)}</div>`,
  )

  // The columns are borrowed from the work chapter. Taking away the render of the process number
  // leaves it as plain text, without a link to the drawing.
  const { select, code, name, trade, level, time, total } = workColumnsOf({})
  const described = [select, code, columns.processNumber({ render: undefined }), name]
  // Amounts of parts come as numbers and need formatting, 1234.5 to 1.234,50. Those of work come
  // as finished texts, so they keep the borrowed total column.
  const price = { ...total, ...asNumber(undefined, { decimalPlaces }) }
  if (hasRiskParts) resultGrid('tblRiscExtension', [...described, price], risk.riscExtensionData ?? [])
  if (hasRiskWork)
    resultGrid('tblRiskWork', [...described, trade, level, time, total], risk.riscExtensionWorkData ?? [])
  if (!hasRiskLacquering) return
  // Set before the paint grid is built, and reached only when there is paint at risk. If the risk
  // names no method, the page's value becomes undefined.
  resultPage().lacquerMethod = risk.lacquerMethod
  resultGrid('tblRiskLacquering', riskLacquerColumns(risk, lacquering), risk.riskLacqueringData ?? [])
  showChapter('tblRiskLacquering', entryId('pnlLacquering'))
}
