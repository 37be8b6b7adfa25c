/** The tools that menus and toolbars offer beside the drawings. */
import { reportFailure } from '../../../global/reportFailure.ts'
import { use, withModule } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { openPreviewDialog } from './previewDialog.ts'
import { chooseRimOnPhone, chooseRimOnWeb } from './rims.ts'
import { showServices } from './serviceCatalogue.ts'
import { mainEventController, type MainEventController } from './types.ts'

/**
 * Merges these members into the existing interface. They are optional because a page may lack the
 * dialogs; the calls below then do nothing.
 */
declare module '../../../global/zavInstance.ts' {
  /** The dialogs of the web page around the part selection. */
  interface ZavInstance {
    openConstructionTimeDialog?(): void
    showZidAdSettings?(openCallback?: (dialog: HTMLElement) => void): void
    showPredifinedManPosDlg?(closeCallback?: () => void): void
  }
}

export const tools = {
  // The parentheses put both choices under the same catch, so a failure on the phone and on the
  // web is reported alike.
  openRimDialog: () => void (browserData.mobileMode ? chooseRimOnPhone() : chooseRimOnWeb()).catch(reportFailure),

  // Another time brings a new result, as the valuation does.
  openConstructionTimeDialog() {
    // Happens before the guard asks, so full screen is left even when the user then goes back to
    // the input.
    use('zod.view.mainLayout').leaveFullscreenMode()
    // The target null says that no other tab is being opened; the dialog waits until the typed
    // input is taken over.
    mainEventController.checkForUnsavedModifications(null, () => zavInstance.openConstructionTimeDialog?.())
  },

  openFgServices: () => void showServices().catch(reportFailure),

  showFillingQuantities: (types, callback) =>
    withModule('zod.dialog.fillingQuantitiesDialog', (dialog) => dialog.showFillingQuantities(types, callback)),
  // Its answer brings a new result, in which nothing is ticked or typed.
  showEvalData: (): void =>
    mainEventController.checkForUnsavedModifications(null, () =>
      withModule('zod.dialog.evalDataDialog', (dialog) => dialog.showEvalDataDialog()),
    ),
  showMaterialLegend: () => withModule('zod.dialog.legendDialog', (dialog) => dialog.showDialog()),
  zavodiDudezLink: () => withModule('zod.dialog.zavodiDudezDialog', (portal) => portal.showZavodiDudezDialog()),

  showTireSelection: () => zavInstance.showTireDialog?.(),
  // The positions are read anew when the page's dialog closes, as it may have changed them.
  showPredifinedManPosDlg: () =>
    zavInstance.showPredifinedManPosDlg?.(() => mainEventController.reloadManualPositions()),
  showZidAdSettings: () =>
    zavInstance.showZidAdSettings?.((dialog) => use('zod.util.dialogHelper').adjustStyles(dialog)),

  // Hides the phone's menu before the dialog opens. Both parameters may be missing, so the command
  // also works without a menu.
  showRimsDialog(_line, hidePopup) {
    hidePopup?.()
    mainEventController.openRimDialog()
  },
  showCalcPreview(_line, hidePopup) {
    hidePopup?.()
    openPreviewDialog()
  },
  // Despite its name this opens the cost rates as a tab, and so passes the guard for unsaved
  // input.
  showCostRatesDialog(_line, hidePopup) {
    hidePopup?.()
    mainEventController.openActivityRelatedData()
  },
} satisfies Partial<MainEventController>
