/** The dialogs that the page opens for the part selection. Each is fetched when it is first wanted. */
import { reportFailure } from '../../global/reportFailure.ts'
import type { RequestData } from '../../global/requests.ts'
import { withModule } from '../../modules.ts'
import type { VehicleOptions } from '../../standIn/vehicleWidgets.ts'
import { chapterId, page, type Dialogs } from './types.ts'

const componentName = 'zaziduvarureriv.ZidAdRemoteHelper'

/**
 * `data` is spread last, so an entry named `action` or `componentName` would replace the one set
 * here. `Reply` is only the caller's assertion; nothing checks the answer against it.
 */
const store = <Reply>(action: string, data: RequestData): Promise<Reply> =>
  zavInstance.ajaxCall<Reply>({ componentName, action, ...data }, { type: 'POST', dataType: 'json' })

type VehicleAnswer = Omit<VehicleOptions, 'releaseRestriction' | 'positionForDlg'> & { rimActual: number | null }

/**
 * The widget code and the vehicle data are requested at the same time. If either fails, the whole
 * promise rejects and no dialog is opened.
 */
const prepareWidget = (getRimActual: boolean) =>
  Promise.all([
    import('../../standIn/vehicleWidgets.ts'),
    zavInstance.ajaxCall<VehicleAnswer>({ componentName, action: 'getVehicleDataForDialogs', getRimActual }),
  ])

/** A second tap has asked a second time. */
const isWidgetOpen = (): boolean => document.querySelector('.widgetContainer') !== null

/**
 * The chosen rim goes to the server, which answers with the equipment numbers to add and to
 * remove. These go on through the page's `updateEquipment`, and so to the embedded component or
 * the equipment controller.
 */
async function chooseRim(): Promise<void> {
  const [{ addWidgetContainer, selectRimEquipment }, vehicle] = await prepareWidget(true)
  // Checked after the wait, because two taps can both be fetching at once. Keep it free of any
  // `await` before `addWidgetContainer`, or both could pass the check.
  if (isWidgetOpen()) return
  await selectRimEquipment(addWidgetContainer('selectRimEquipment'), {
    ...vehicle,
    releaseRestriction: 'REPAIR',
    positionForDlg: 'center',
    async onReady({ rim }) {
      const { toAdd, toRemove } = await store<Record<'toAdd' | 'toRemove', number[]>>('updateRimSelection', { rim })
      page().updateEquipment(toAdd, toRemove)
    },
  })
}

async function chooseConstructionTime(): Promise<void> {
  const [{ addWidgetContainer, selectConstructionTime }, vehicle] = await prepareWidget(false)
  if (isWidgetOpen()) return
  selectConstructionTime(addWidgetContainer('selectConstructionTime'), {
    ...vehicle,
    releaseRestriction: 'REPAIR',
    positionForDlg: 'top',
    // The new time has to be stored before the reload, or the reload could still work with the old
    // one.
    async onReady({ constructionTime }) {
      await store('updateConstructionTime', { constructionTime })
      // Discounts may go by the vehicle's age.
      page().reloadVehicle(true)
    },
  })
}

export const dialogs: Dialogs = {
  // The caller gets no promise, so a failed import or vehicle request has to be caught here;
  // otherwise it would end as an unhandled rejection.
  openRimDialog: () => void chooseRim().catch(reportFailure),
  openConstructionTimeDialog: () => void chooseConstructionTime().catch(reportFailure),

  openDamageReportPopup: (component, openCallback) =>
    withModule('vehicleRepair.damageReportPopup', (popup) => popup.openDamageReportPopup(component, openCallback)),

  // In full screen the browser paints that element's subtree and hides the rest of the document,
  // so the dialog is told which element it is. Outside full screen the value is null.
  showZidAdSettings: (openCallback) =>
    withModule('vehicleRepair.zidAdSettings', (settings) =>
      settings.showZidAdSettingsDialog(document.fullscreenElement as HTMLElement | null, openCallback),
    ),

  showPredifinedManPosDlg(closeCallback) {
    import('../../standIn/companyDataMan.ts')
      .then(({ companyDataMan }) => companyDataMan.showDialog(null, document.fullscreenElement, closeCallback))
      .catch(reportFailure)
  },

  // Goes through the page's `doLegend`, so a version laid over it also serves this button.
  showPartSelectionLegend() {
    const options = { useHostFrameLayout: true, embeddedHost: true }
    page().doLegend('displayLegend', document.getElementById('btnPartSelectionLegend'), null, options)
  },
  // The panel id has no effect here: the legend opened is that of `chapterId`, whatever the caller
  // names.
  doLegend: (_panelId, button, parent, options) =>
    withModule('zod.view.legend', (legend) => legend.openDialog(chapterId, button, parent, options)),

  onFillQuantityInfo: () => withModule('zod.view.quantityInfo', (quantityInfo) => quantityInfo.openDialog()),
}
