/*
 * Lists the former prices of one part number in a small dialog. `entryDialog` does the opening,
 * the request and the closing; given here are the action, the texts and the drawing of the answer.
 */
import { markup, setMarkup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import type { Dvn } from '../model/records.ts'
import { showListTable } from '../util/dataTableHelper/listTable.ts'
import { renderers } from '../util/dataTableHelper/renderers.ts'
import { entryDialog } from './processInfo/entryDialog.ts'
import type { SparePartEntry } from './processInfo/types.ts'

export interface OldPrice {
  date: string
  price: number
}

const { open, closeDialog } = entryDialog<OldPrice[]>({
  action: 'getProcessInfoPriceHistory',
  className: 'processInfoPriceHistoryDialog',
  titleKey: 'vehicleRepair.lbl.ArchivePriceList',
  buttonId: 'btnProcInfoPriceHistoryOK',
  size: [400, 350],
  showResult(content, prices) {
    // A missing answer and an empty list both end in the message, so the table is built with at
    // least one row.
    if (!prices?.length) return setMarkup(content, markup`<p>${message('common.lbl.emptyrecords')}</p>`)
    const price = message('mervalo.lbl.sparepartPriceInfoPrice')
    // With sorting switched off the rows stay in the order in which the server sent them.
    showListTable(content, 'zidAdProcessPriceHistory', prices, {
      ordering: false,
      searching: false,
      columns: [
        {
          title: message('vehicleRepair.lbl.date'),
          data: 'date',
          className: 'dt-left',
          render: renderers.renderString,
        },
        { title: price, data: 'price', className: 'dt-right', render: renderers.renderCurrency },
      ],
    })
  },
})

/** What a part number has cost in the past. */
export const processInfoPriceHistory = {
  // Without further request data, `open` asks by `dvn` and the entry's `noInt`.
  showProcessInfoPriceHistory: (dvn: Dvn, part: SparePartEntry): void => open(dvn, part),
  closeDialog,
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.processInfoPriceHistory': typeof processInfoPriceHistory
  }
}
