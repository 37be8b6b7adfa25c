/** What the marks beside positions, part numbers and prices mean. */
import { cleanOnDemand } from '../../../../global/cleanOnDemand.ts'
import { markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { fillChapter } from '../cells.ts'
import { resultData } from '../page.ts'
import './legend.css'
import { cells, gridClasses, tableOf } from './plainTable.ts'

/**
 * Three cells, so that sign, equals sign and label line up in columns of their own.
 */
const mark = (sign: string, key: string): string[] => [sign, '=', message(key)]
/**
 * The non-breaking space is a cell that parts the two marks. With both marks given a row has 3 + 1
 * + 3 = 7 cells; without a second it ends after the space, at 4.
 */
const row = (first: string[], second: string[] = []) => cells(...first, '\u00A0', ...second)

export function renderLegendChapter(): void {
  const { legend = {} } = resultData()
  const rows = [
    row(mark('#', 'mervalo.lbl.noManufacturerData'), mark('+', 'mervalo.lbl.newPositionFromRepLogic')),
    row(mark('(', 'mervalo.lbl.partNumberNotSuitableForOrdering'), mark('*', 'mervalo.lbl.manuallyUserOverride')),
    row(mark(')', 'mervalo.lbl.noLongerInStockOfManufacturer'), mark('!', 'mervalo.lbl.priceDerived')),
    row(mark('»', 'mervalo.lbl.tagFremdleistung'), mark('A', 'mervalo.lbl.bulgehelp.legend')),
    row(mark('d', 'mervalo.lbl.priceFromDMS')),
    row(mark('T', 'vehicleRepair.lbl.repaircode.T.Desc'), ['', '', '', '']),
    legend.showPriceAlternativeLegend &&
      row(mark('e', 'mervalo.lbl.priceAlternativeReplaced'), mark('@', 'mervalo.lbl.priceAlternative')),
    legend.showIflBfaPositions &&
      row(mark('IFL', 'vehicleRepair.lbl.legend.IFLPosition'), mark('BFA', 'vehicleRepair.lbl.legend.BFAPosition')),
    legend.showEquipmentLegends &&
      row(mark('>', 'vehicleRepair.lbl.equipmentLegend.man'), mark('✓', 'vehicleRepair.lbl.equipmentLegend.vin')),
  ]
  // A flag that is not set leaves its falsy value among the rows, and `tableOf` drops it, so the
  // order above is also the order shown.
  const table = tableOf(rows, { id: 'legendChTable', class: gridClasses })
  // The disclaimer is markup from the record and has to pass `cleanOnDemand` before it goes into
  // the page. Its cleaned text may arrive after the table is there.
  fillChapter('pnlLegend', markup`<div class="lblSpan">${cleanOnDemand(legend.disclaimer ?? '')}</div>${table}`)
}
