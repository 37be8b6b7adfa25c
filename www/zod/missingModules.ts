/**
 * The modules that are still to come, with what their callers expect of them. Who builds one declares it in its own file, deletes
 * both of its entries here, and with them its `isAvailable` guards. With the last one go this file, `isAvailable` and
 * `loadIfAvailable`.
 */
import type { RequestData } from './global/requests.ts'
import type { Dvn, Maybe, PanelPresenter } from './zaziduvarureriv/model/records.ts'

declare module './modules.ts' {
  interface Modules {
    'calcResult.dialog.sparePartOptimizationDialog': {
      showProfileSelection(
        baseCalcType: number,
        country: string,
        regDate: number | null,
        onDone: (extras: RequestData, chapter: string) => void,
      ): void
    }
    'calcResult.dialog.sparePartOrderDialog': { showSparePartOrderDialog(): void }
    'vehicleRepair.orderBridge': { create(host: HTMLElement, options: { mode: number }): void }
    'vehicleRepair.orderBridge2': { create(host: HTMLElement, options: { id: string }): void }
    'vehicleRepair.tiresWidget': { showTireSelectionDialog(title: string, onDone: () => void): void }
    'zod.controller.vazeZaviziController': object
    'zod.dialog.guaranteeGoodwillSystem': { openGoodwillDialog(...args: unknown[]): void }
    /** The members of the older page. */
    'zod.page.zaziduvarureriv': object
    'zod.presenter.repairManualsPresenter': {
      loadRepairManualsPanel(dvns?: Maybe<Dvn[]>, keyword?: Maybe<string>): void
    }
    'zod.presenter.startImage': PanelPresenter
  }
}

/** The compiler objects as soon as one of these files exists, so that no module hides behind its description above. */
export type MissingFiles = [
  // @ts-expect-error
  typeof import('./calcResult/dialog/sparePartOptimizationDialog.ts'),
  // @ts-expect-error
  typeof import('./calcResult/dialog/sparePartOrderDialog.ts'),
  // @ts-expect-error
  typeof import('./mervalo/orderBridge.ts'),
  // @ts-expect-error
  typeof import('./mervalo/orderBridge2.ts'),
  // @ts-expect-error
  typeof import('./mervalo/tiresWidget.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/dialog/guaranteeGoodwillSystem.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/older/controller/vazeZaviziController.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/page/zaziduvarureriv.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/presenter/repairManualsPresenter.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/presenter/startImage.ts'),
]
