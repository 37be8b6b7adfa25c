/**
 * The modules that are still to come, with what their callers expect of them. Who builds one declares it in its own file, deletes
 * both of its entries here, and with them its `isAvailable` guards. With the last one go this file, `isAvailable` and
 * `loadIfAvailable`.
 */
import type { Dvn, Maybe, PanelPresenter, SelectablePart } from './zaziduvarureriv/model/records.ts'

declare module './modules.ts' {
  interface Modules {
    'vehicleRepair.tiresWidget': { showTireSelectionDialog(title: string, onDone: () => void): void }
    'zod.controller.vazeZaviziController': object
    'zod.dialog.guaranteeGoodwillSystem': { openGoodwillDialog(...args: unknown[]): void }
    'zod.dialog.italia.additionalWorkDialog': { showAdditionalWorkDialog(): void }
    'zod.dialog.italia.calculationOptimizationDialog': { findAlternatives(onStored?: () => void): void }
    'zod.dialog.italia.discountDialog': { showDiscountDialog(): void }
    'zod.dialog.italia.workLogicDialog': { showWorkLogicDialog(): void }
    'zod.dialog.italia.workbenchDialog': { showWorkbenchDialog(): void }
    'zod.dialog.italia.posInformation': { showPosInformation(dvn: Dvn): void }
    'zod.dialog.italiaPartSelection': { showDialog(part: SelectablePart): void }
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
  typeof import('./mervalo/tiresWidget.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/dialog/guaranteeGoodwillSystem.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/dialog/italia/additionalWorkDialog.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/dialog/italia/calculationOptimizationDialog.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/dialog/italia/discountDialog.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/dialog/italia/workLogicDialog.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/dialog/italia/workbenchDialog.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/dialog/italia/posInformation.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/dialog/italiaPartSelection.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/older/controller/vazeZaviziController.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/page/zaziduvarureriv.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/presenter/repairManualsPresenter.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/presenter/startImage.ts'),
]
