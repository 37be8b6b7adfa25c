/** The dialog in which the area of a dent is measured on a photo. The image tool fills its two tabs. */
import { createElement, markup, setMarkup } from '../../../global/markup.ts'
import { openPageDialog } from '../../../global/pageDialogs.ts'
import { postAction } from '../../../global/postAction.ts'
import { createTabs, startTabs } from '../../../global/tabs.ts'
import { message } from '../../../global/zavInstance.ts'
import { load, loaded } from '../../../modules.ts'
import { ZOD_HELPER } from '../../older/model/ajaxBridge.ts'
import type { VisualInfoPage } from '../../older/model/panelEvents.ts'
import { wholeVehicle, zodInstance } from '../../older/model/zodClass.ts'

const dialogId = 'visualInformation_softEdge_dialog'
const tabsId = 'visualInformation_SoftEdge_tabs'
/**
 * Fractions of the window's inner size. A window of 1000 by 800 pixels gives a dialog of 980 by
 * 592; one of 500 by 800 is below the phone width and gives 490 by 768.
 */
const shareOfWindow = { width: 0.98, height: 0.74, heightOnPhone: 0.96 }
const phoneWidth = 600

/**
 * Only builds the element; openMeasuring fills the first tab and shows it.
 */
export const measuringContent = (): HTMLElement =>
  createElement(
    markup`<div id="${dialogId}">${createTabs(tabsId, [
      { id: 'visualInformation_tab', label: message('imageeditor.title') },
      {
        id: 'softEdge_tab',
        label: message('imageeditor.surfacemeasurement'),
        content: markup`<div id="image"></div><div id="softedge-marker"></div>`,
      },
    ])}</div>`,
  )

/**
 * The reply, the cleaner and the tool are awaited together, so if one of them fails nothing is
 * opened and the promise rejects.
 */
export async function openMeasuring(content: HTMLElement): Promise<void> {
  const [{ html, fonts }, { cleanMarkup }, tool] = await Promise.all([
    postAction<VisualInfoPage>({ componentName: ZOD_HELPER, action: 'openVisualInformation' }),
    import('../../../global/cleanMarkup.ts'),
    load('zod.controller.visualInformationController'),
  ])
  // A second tap has asked a second time.
  if (document.getElementById(dialogId)) return
  // JSON.parse throws on an empty text, so absent or empty fonts are read as an empty list.
  Object.assign(zodInstance, { dvnNo: wholeVehicle, visualFonts: JSON.parse(fonts || '[]') as string[] })
  // The content is not in the document yet, so its parts are looked up within it.
  setMarkup(content.querySelector<HTMLElement>('#visualInformation_tab')!, cleanMarkup(html, { withFields: true }))
  startTabs(content.querySelector(`#${tabsId}`)!)
  openPageDialog(content, {
    title: message('imageeditor.title'),
    width: shareOfWindow.width * innerWidth,
    height: shareOfWindow[innerWidth < phoneWidth ? 'heightOnPhone' : 'height'] * innerHeight,
    resizable: false,
    // The tool refuses by cancelling this event.
    mayClose: () => content.dispatchEvent(new Event('beforeClose', { cancelable: true })),
    // Does nothing if the controller is absent.
    closed: () => loaded('zod.controller.mainEventController')?.imagesUpdated(),
  })
  // Comes last: the markup, the fonts and the open dialog are in place by now.
  tool.initialise()
}
