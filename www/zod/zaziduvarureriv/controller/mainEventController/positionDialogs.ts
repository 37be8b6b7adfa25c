/*
 * Opens the dialogs for adding, editing and explaining positions, each through withModule, which
 * hands over the dialog to call. Most methods only pass their arguments on. The manual and the
 * goodwill dialog may first ask the server and open with its answer, and certain descriptions lead
 * to a group without a drawing instead of a dialog.
 */
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { use, withModule } from '../../../modules.ts'
import type { PartPrices } from '../../dialog/positionAddManualDialog.ts'
import { REMOTE_HELPER } from '../calculationController/controller.ts'
import type { GoodwillRow } from '../guaranteeGoodwillSystemController.ts'
import { mainEventController, type MainEventController } from './types.ts'

/** Group -1 has no drawing of the vehicle. */
function showHiddenGroup(): void {
  // Tab and group are set inside the callback, so both stay as they are until the check for
  // unsaved input lets the change go on. They come before the resizing and the button update,
  // which follow the new view.
  mainEventController.checkForUnsavedModifications('group', () => {
    layoutData.selectedTab = 'group'
    layoutData.currentGroup = -1
    use('zod.view.mainLayout').resizePanels()
    mainEventController.updateButtons()
  })
}

export const positionDialogs = {
  showPartInformation: (dvn) => withModule('zod.dialog.processInfo', (dialog) => dialog.showPartProcessInfo(dvn)),
  showPartSearchDialog: () => withModule('zod.dialog.partSearchDialog', (dialog) => dialog.openSearchDialog()),

  showAddDialog: (tab, repairCode) =>
    withModule('zod.dialog.positionAddDialog', (dialog) => dialog.showPositionAddDialog(tab, repairCode)),
  // No tab and no repair code are passed, so the dialog starts without a preselection.
  addPosition: () => mainEventController.showAddDialog(),
  showEditDialog: (position) => withModule('zod.dialog.positionEditDialog', (dialog) => dialog.showDialog(position)),

  showAddManualDialog(description, partNumbers) {
    withModule('zod.dialog.positionAddManualDialog', (dialog) => {
      // Only the description is put into lower case, so hiddenGroupNames has to hold lower-case
      // names to match. "ABC" finds the entry "abc".
      if (configurationData.hiddenGroupNames.includes(description.toLowerCase())) return showHiddenGroup()
      // Prices are requested only on the web and only for part numbers that are more than blanks.
      // Otherwise the dialog opens at once without them.
      if (!partNumbers?.trim() || browserData.mobileMode) return dialog.showDialog(description)
      zavInstance
        .ajaxCall<PartPrices>(
          { componentName: REMOTE_HELPER, action: 'getPricesForParts', parts: partNumbers },
          { dataType: 'json', cache: false },
        )
        .done((prices) => dialog.showDialog(description, prices))
    })
  },

  showGoodwillDialog(parent, dvn, ...choice) {
    withModule('zod.dialog.guaranteeGoodwillSystem', (dialog) => {
      // The server answers either with the bare rows or with an object that holds them in
      // dvnsData. Both forms are reduced to the rows, and the remaining choice arguments reach the
      // dialog unchanged.
      zavInstance
        .ajaxCall<GoodwillRow[] | { dvnsData: GoodwillRow[] }>(
          { componentName: REMOTE_HELPER, action: 'getGuaranteeGoodwillInfoForDvn', dvn },
          { dataType: 'json', cache: false },
        )
        .done((answer) =>
          dialog.openGoodwillDialog(parent, Array.isArray(answer) ? answer : answer.dvnsData, dvn, ...choice),
        )
    })
  },

  // The panel need not offer this method. Where it is absent, the call does nothing.
  addPositionItalia: () =>
    withModule('zod.presenter.calcResultPositions', (panel) => panel.createNewItaliaPosition?.()),
  showItaliaCalcInfo: (dvn) =>
    withModule('zod.dialog.italia.posInformation', (dialog) => dialog.showPosInformation(dvn)),
} satisfies Partial<MainEventController>
