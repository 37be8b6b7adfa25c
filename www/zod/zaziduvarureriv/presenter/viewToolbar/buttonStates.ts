/*
 * Brings the look of the toolbar's buttons in line with the current data, without rebuilding them.
 * `updateButtons` finds them by id in the document and sets their status, so it can be repeated
 * after each change of data. Its order matters on the phone, where the connection has the last
 * word over the status of the tabs.
 */
import { message } from '../../../global/zavInstance.ts'
import { loaded, use } from '../../../modules.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { menuHelper } from '../../util/menuHelper.ts'
import { setStatus, toolbarHelper } from '../../util/toolbarHelper.ts'
import { hasUnsavedWork } from '../saveCommand.ts'
import { updatePanelSwitches } from './panelSwitches.ts'
import { buttonOfTab } from './tabButtons.ts'
import { viewToolbar, type ViewToolbar } from './types.ts'

const lacquerMethods: Record<string, string> = {
  euro: 'vehicleRepair.lbl.lacquerMethodEuroLacquer',
  manufacturer: 'vehicleRepair.lbl.lacquerMethodManufacturerLacquer',
  cz: 'vehicleRepair.lbl.lacquerMethodCz',
  cesvimap: 'vehicleRepair.lbl.lacquerMethodCesvimap',
  azt: 'vehicleRepair.lbl.lacquerMethodAZT',
}

/**
 * A null status takes the mark away, which makes the button usable again.
 */
const setDisabled = (button: Element | null, isDisabled: boolean): void =>
  setStatus(button, isDisabled ? 'disabled' : null)

/**
 * Shows the lacquer method as a caption on a button that is always disabled, as it only informs. A
 * method missing from the table is shown as fully manual. Editions without the indicator return
 * early.
 */
function updateLacquerSystem(): void {
  const indicator = document.getElementById('btnPsZav')
  if (!indicator) return
  setDisabled(indicator, true)
  const method = message(
    lacquerMethods[activityRelatedData.getLacquerMethod()] ?? 'vehicleRepair.lbl.lacquerMethodFullyManualLacquer',
  )
  // What it says changes, so it has the browser's tooltip instead of the layout's.
  delete indicator.dataset.title
  indicator.title = method
  toolbarHelper.showCaption(indicator, method)
}

export const buttonStates = {
  addLacquerSystem(): void {
    const indicator = toolbarHelper.addCallbackButton(viewToolbar.rightElements!, {
      id: 'btnPsZav',
      image: 'btnZidadLacquerInv',
      label: 'zozavarudu.lbl.methodSelectionTitle',
    })
    if (indicator.classList.contains('btnSquare32')) indicator.classList.replace('btnSquare32', 'zidAdBtnFlat')
  },

  updateButtons(): void {
    updateLacquerSystem()
    if (configurationData.isSolvenra()) setDisabled(document.getElementById('zidAdTbSaveBtn'), !hasUnsavedWork())

    const switches = updatePanelSwitches()
    // On the phone, with the `calcPreview` switch off, the spacer stays hidden however many
    // display buttons are counted.
    const countsNone = browserData.mobileMode && !layoutData.toolbar.calcPreview
    const layout = use('zod.view.mainLayout')
    const spacer = document.getElementById('zidAdShowBtnSpacer')
    if (switches > 0 && !countsNone) layout.showPanel(spacer)
    else layout.hidePanel(spacer)

    // For a tab without a button, such as `fillingQuantities`, no id matches and all the tabs
    // become selectable.
    viewToolbar.selectedButton = buttonOfTab(layoutData.selectedTab)
    for (const id of viewToolbar.selectionButtons)
      setStatus(document.getElementById(id), id === viewToolbar.selectedButton ? 'selected' : 'selectable')
    // The context is fetched for each condition, so it reflects the data at the time of this
    // update.
    for (const [option, isEnabled] of Object.entries(viewToolbar.enableBtnFunctions))
      setDisabled(document.getElementById(`zidAdActBtn_${option}`), !isEnabled(menuHelper.getContext()))
    const contract = loaded('zod.controller.mobileController')
    // Has to follow the loop over the tabs, which would otherwise turn those disabled for lack of
    // a connection back into selectable ones.
    if (browserData.mobileMode) contract?.disableComponents(contract.isOffline)
    // Last, because showing and hiding buttons above can change how much there is to scroll.
    viewToolbar.scrollButtonHelper?.updateScrollButtons()
  },
} satisfies Partial<ViewToolbar>
