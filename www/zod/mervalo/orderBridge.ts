/** The parts basket on the newer result page. */
import { use } from '../modules.ts'
import { showBasket } from './orderBridge/basketDialog.ts'
import { linkedDvn } from './orderBridge/partColumns.ts'

export const orderBridge = {
  // The mode picks the entry in stages: 0 offers Send, 1 Fetch and 2 Calculate. Any higher mode
  // leaves only Cancel.
  create: (element: HTMLElement, { mode = 0 }: { mode?: number } = {}): Promise<void> =>
    showBasket(
      {
        element,
        stages: [['Send'], ['Fetch'], ['Calculate']],
        namesMode: false,
        goesOnToFetch: true,
        warnsOfChange: true,
        sentText: 'vehicleRepair.lbl.partsKorb.successful.sent',
        dvnCell: linkedDvn,
        // The result module is looked up when the basket calls this, not when the basket is
        // created.
        recalculate: () => use('vehicleRepair.calcResultMain').recalculate(),
      },
      mode,
    ),
}

/**
 * Merges the basket into the interface of modules under its name.
 */
declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.orderBridge': typeof orderBridge
  }
}
