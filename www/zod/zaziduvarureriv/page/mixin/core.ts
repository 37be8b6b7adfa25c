/** The members that every page around the part selection has. A variant is laid over them. */
import { reportFailure } from '../../../global/reportFailure.ts'
import { loadScript } from '../../../global/resources.ts'
import { message } from '../../../global/zavInstance.ts'
import { withModule } from '../../../modules.ts'
import { calculation } from './calculation.ts'
import { columnWidths } from './columnWidths.ts'
import { forwarders } from './component.ts'
import { dentHelp } from './dentHelp.ts'
import { dialogs } from './dialogs.ts'
import { onReadyUpdateVehicle } from './followUp.ts'
import { manufacturerInfo } from './manufacturerInfo.ts'
import { notices } from './notices.ts'
import { disableButtons } from './outsideFlow.ts'
import { selectionPage as page, type PageCore } from './types.ts'
import { valueInput } from './valueInput.ts'

/**
 * In pixels: what is taken off the screen height, and the height below which the area does not
 * shrink.
 */
const scrollArea = { margin: 35, leastHeight: 200 }

/**
 * The order of the spreads matters, as a later member replaces an earlier one of the same name.
 * Members reach each other through page() and not directly, so that a variant's replacement also
 * takes effect for calls made from here.
 */
export const core: PageCore & typeof columnWidths = {
  ...columnWidths,
  ...calculation,
  ...dentHelp,
  ...dialogs,
  ...forwarders,
  ...manufacturerInfo,
  ...notices,
  ...valueInput,
  targetAfterUpdate: '',
  showEvalResultAsInfo: false,
  calcActive: false,
  calcRequired: false,
  divZirOvOduv: null,
  onChangeVehicleProcess: null,

  onReadyUpdateVehicle,
  disableButtons,
  doSave: () => page().updateVehicle(page().showSavePostInfo, true),

  // The steps form a chain: the update is given showTireDialogAfterUpdate as its follow-up, and
  // that hands reloadAfterTireDialog to the widget. Each is passed as a function, not called here.
  showTireDialog: () => page().updateVehicle(page().showTireDialogAfterUpdate),
  showTireDialogAfterUpdate: () =>
    withModule('vehicleRepair.tiresWidget', (widget) =>
      widget.showTireSelectionDialog(message('vehicleSelection.lbl.tireSelection'), page().reloadAfterTireDialog),
    ),
  reloadAfterTireDialog: () => page().reloadVehicle(true),

  setSizeDivScrollContent: () => page().setSizeDivScrollTableForSwf(page().getClientHeight()),
  setSizeDivScrollTableForSwf(screenHeight) {
    const formId = document.forms[0]?.getAttribute('id') ?? ''
    // The id with the form's prefix is tried first, then the bare one. getElementById takes the
    // colon literally, whereas a selector would need it escaped.
    const area = document.getElementById(`${formId}:pnlFlex`) ?? document.getElementById('pnlFlex')
    // A screen height of 800 gives 765px; 220 would give 185 and is raised to 200px.
    if (area) area.style.height = `${Math.max(screenHeight - scrollArea.margin, scrollArea.leastHeight)}px`
  },

  serverCall(urlSuffix, data, success, failure) {
    page().ajaxCall(data, { url: `${page().serverBasePath}dispatcher--/${urlSuffix}`, done: success, fail: failure })
  },

  getScripts(addresses, onLoaded) {
    // With an empty list onLoaded is not called either.
    if (addresses.length === 0) return
    // onLoaded waits for all the scripts. If one fails it is not called and the failure is
    // reported, as is an error that onLoaded itself throws.
    Promise.all(addresses.map((address) => loadScript(address)))
      .then(() => onLoaded())
      .catch(reportFailure)
  },

  repairTableCell(tableSelector) {
    // The :is() holds a list of selectors together. With "#a, #b" the cells of both tables are
    // found; without it the rest would apply to #b alone.
    const cells = document.querySelectorAll(`:is(${tableSelector}) .ui-widget-content [role="gridcell"]:empty`)
    for (const cell of cells) cell.textContent = ' '
  },

  maintenancePrint: () => page().print('MaintenancePrintAct'),
  onPrintFillQuantityInfo: () => page().print('FillingQuantitiesPrintAct'),
}
