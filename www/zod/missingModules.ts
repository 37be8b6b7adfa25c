/**
 * The modules that are still to come, with what their callers expect of them. Who builds one declares it in its own file, deletes
 * both of its entries here, and with them its `isAvailable` guards. With the last one go this file, `isAvailable` and
 * `loadIfAvailable`.
 */
import type { Copies } from './zaziduvarureriv/controller/positionsController/workingCopies.ts'
import type {
  Dvn,
  GraphicEntry,
  Maybe,
  PanelPresenter,
  PartPositions,
  SelectablePart,
} from './zaziduvarureriv/model/records.ts'
import type { groupGraphics } from './zaziduvarureriv/presenter/groupGraphics.ts'
import type { TitleMode } from './zaziduvarureriv/presenter/positionDetails/commonPosDetails/types.ts'
import type { PanelHost, SelectableDetailPanel } from './zaziduvarureriv/presenter/positionDetails/detailPanel.ts'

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
    'zod.presenter.dorodavaZuzazeru': { updatePositions(): void }
    'zod.presenter.editorGallery': { showEditorGallery(): void }
    'zod.presenter.hailGraphics': typeof groupGraphics
    'zod.presenter.imageAssign': { height: number; display(): void }
    'zod.presenter.imagePreview': { centerImage(): void; zoomIn(): void; zoomOut(): void }
    'zod.presenter.partSearch': {
      searchText: string
      /** Opens the panel as it was left, or searches for its text at once. */
      open(state?: 'search'): void
      close(): void
      resize(): void
    }
    'zod.presenter.positionDetails.hailPosDetails': {
      /** Null where the data country has none. */
      getHailMethods(): unknown
      getInstance(
        element: HTMLElement,
        identifier: Dvn | string,
        hailPositions: Copies,
        part: Maybe<SelectablePart>,
        entries: Maybe<GraphicEntry[]>,
        entryIdx: Maybe<number>,
        withTitle: TitleMode,
        host: PanelHost,
        positions: PartPositions,
      ): SelectableDetailPanel
    }
    'zod.presenter.repairManualsPresenter': {
      loadRepairManualsPanel(dvns?: Maybe<Dvn[]>, keyword?: Maybe<string>): void
    }
    'zod.presenter.startImage': PanelPresenter
    'zod.presenter.zodImgGallery': PanelPresenter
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
  typeof import('./zaziduvarureriv/presenter/dorodavaZuzazeru.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/presenter/editorGallery.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/presenter/hailGraphics.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/presenter/imageAssign.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/presenter/imagePreview.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/presenter/partSearch.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/presenter/positionDetails/hailPosDetails.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/presenter/repairManualsPresenter.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/presenter/startImage.ts'),
  // @ts-expect-error
  typeof import('./zaziduvarureriv/presenter/zodImgGallery.ts'),
]
