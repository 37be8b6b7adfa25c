/** Starts the older page's modules: it hears the main panel's events and serves the page's controls. */
import { postAction } from '../../../global/postAction.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { followUpdate } from '../../page/mixin/followUp.ts'
import { closeSelectors } from '../../page/mixin/manufacturerInfo.ts'
import { olderPage } from '../../page/zaziduvarureriv.ts'
import { ZOD_HELPER } from '../model/ajaxBridge.ts'
import { listen, raise } from '../model/panelEvents.ts'
import { wholeVehicle, zodInstance } from '../model/zodClass.ts'
import { initialDataView } from '../view/initialDataView.ts'
import { displayCalculator, openKeyPad } from './initialDataController/inputAids.ts'
import { loadModule } from './initialDataController/moduleFactory.ts'
import { takeStartData } from './initialDataController/startData.ts'
import {
  askForManufacturerInfo,
  askForVisualInfo,
  followFlag,
  showVisualInfo,
  takeFlags,
} from './initialDataController/visualInformation.ts'

/** The vehicle update of a page without the component. */
function updateVehicleDetails(): void {
  // Read when the update is asked for, so the request carries the group and flags of that moment.
  const { currentConstructionGroupKey, manufacturerFlags } = zodInstance
  const update = postAction({
    componentName: ZOD_HELPER,
    action: 'updateVehicle',
    lastConstructionGroupKey: currentConstructionGroupKey,
    manufacturerFlags: manufacturerFlags ? JSON.stringify(manufacturerFlags) : '',
  })
  // Any answer of the server counts as true; a rejected request stays a rejection.
  followUpdate(update.then(() => true))
}

function listenOnPanel(): void {
  listen('ajaxBridge:onGetAllDataForStartComplete', ({ result }) => takeStartData(result))
  // Nothing waits for this asynchronous function, so its failures must be caught here.
  listen('ajaxBridge:onOpenVisualInfoComplete', ({ result }) => void showVisualInfo(result).catch(reportFailure))
  listen('ajaxBridge:onReadVisualInfoFlagComplete', ({ data }) => takeFlags(data))
  listen('ajaxBridge:openVisualSelectorDialog', ({ etn, dvn, footnote, hasBitmap }) =>
    olderPage().openVisualSelectorDialog(etn, dvn, footnote, hasBitmap),
  )
  // Follows a request for the pictures, or comes straight from askForManufacturerInfo with null
  // for a flag without any.
  listen('ajaxBridge:getManufacturerBitmapsComplete', ({ bitmaps, footnote }) =>
    olderPage().openManufacturerDialog(footnote, bitmaps),
  )
  listen('removeHailDamageDeleteIcon', () =>
    initialDataView.removeHailDamageDeleteIcon(zodInstance.currentConstructionGroupKey),
  )
  listen('displayCalculator', displayCalculator)
  // The flag is cleared before loading, so it already holds when the search controller starts.
  listen('openPartSearchDialog', () => {
    zodInstance.loadSearchDirectly = false
    loadModule('search', true)
  })
  // The controller is loaded but not started; the event with what was found waits until the module
  // is there.
  listen('loadDamageScopeFromSearch', (found) =>
    loadModule('damageScope', false, () => raise('openDamageScopeDialogFromSearch', found)),
  )
  // Shares one pending follow-up with the listeners before and after it: while loads are under
  // way, only the latest request still gets its event.
  listen('loadManualSelectionFromSearch', (found) =>
    loadModule('damageScope', false, () => raise('openManualSelectionTabFromSearch', found)),
  )
  listen('loadZkfTips', () => loadModule('zkfTips', false, () => raise('setDistinctConsGrpKey')))
}

/** By selector, also for elements that come later. */
const controls: Record<string, (element: HTMLElement, click: Event) => void> = {
  '#btnVisualInfo': () => askForVisualInfo(wholeVehicle),
  '#pnlGraphicalPartSelectionActionlegend': (button) => olderPage().showLegend(button, 'pnlGraphicalPartSelection'),
  '.keyPadDisplay': (field, click) => openKeyPad(field as HTMLInputElement, click),
  '#btnIFLShortCut'(button) {
    // Without the class of the same name the button still opens the dialog, but leaves the flag as
    // it was.
    if (button.matches('.btnIFLShortCut')) zodInstance.loadIflItemsFlag = true
    loadModule('damageScope', true)
  },
  '.visualManufacturerClass, .visualFlagClass': followFlag,
  '.attachmentOption'({ dataset }) {
    // If photos are open already, this only shows a message, and the selectors close all the same.
    askForVisualInfo(dataset.dvn ?? '')
    closeSelectors()
  },
  '.manufacturerOption'(option) {
    askForManufacturerInfo(option)
    closeSelectors()
  },
}

/**
 * Does not stop at the first match: a click inside elements of two selectors serves both, in the
 * order of the controls. A click on something within a control, such as an icon, counts for the
 * control too.
 */
function serveClick(click: Event): void {
  for (const [selector, serve] of Object.entries(controls)) {
    const element = click.target instanceof Element && click.target.closest<HTMLElement>(selector)
    if (element) serve(element, click)
  }
}

export const initialDataController = {
  /** Once for a page, when its main panel is there. Loading the file does nothing, since other pages fetch it with its neighbours. */
  start(): void {
    listenOnPanel()
    // The same function added to the document twice counts once, whereas the arrows in
    // listenOnPanel are new at each call and would be added again.
    document.addEventListener('click', serveClick)
    olderPage().updateVehicleDetails = updateVehicleDetails
  },
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.controller.initialDataController': typeof initialDataController
  }
}
