/** The photos of a part or of the vehicle: they are added, drawn on, removed, and saved together. */
import type { Tool } from '../../../global/drawing/shapes.ts'
import { setMarkup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { zodInstance } from '../model/zodClass.ts'
import { drawPage, find, panelId } from '../view/visualInformationView/page.ts'
import { hear } from '../visualInformation/events.ts'
import { updateControls } from './visualInformationController/controls.ts'
import { exportPhoto, uploadPhotos } from './visualInformationController/files.ts'
import { serveFormats } from './visualInformationController/format.ts'
import { guardClosing, hasUnsavedWork, reloadIfOrdered, saveAndClose } from './visualInformationController/leaving.ts'
import { explainMeasuring, takeBulgeParameters, takeDentData } from './visualInformationController/measuring.ts'
import { loadPhotos, removePhoto, switchTo, takePhotos } from './visualInformationController/photos.ts'
import { dependencies, Opening } from './visualInformationController/state.ts'
import { chooseTool, redo, tools, undo } from './visualInformationController/tools.ts'
import { percentages } from './visualInformationController/zoomSteps.ts'
import { zoomTool } from './visualInformationController/zoomTool.ts'

/**
 * May work at once or return a promise. Only the failure of a returned promise is passed to
 * reportFailure by run.
 */
type Command = (opening: Opening) => void | Promise<void>

/**
 * Looked up anew each time, because initialise draws the panel again and with it a new input.
 */
const chooser = () => find<HTMLInputElement>('#file')!

/** By the id of their button. */
const commands: Record<string, Command> = {
  // Only opens the browser's file choice; the upload starts from the change event of the chooser.
  btnupload: () => chooser().click(),
  btnexport: exportPhoto,
  btnundo: undo,
  btnredo: redo,
  btnremove: removePhoto,
  btnsave: saveAndClose,
  btnVisualInfoRetry: loadPhotos,
  // Removed photos have no data and are passed over: from index 2, with index 1 removed, this
  // leads to 0. At either end the neighbour is undefined.
  prevImageBtn: (opening) => switchTo(opening, opening.album.neighbour(-1)),
  nextImageBtn: (opening) => switchTo(opening, opening.album.neighbour(1)),
  btnzoomin: zoomTool.onZoomIn,
  btnzoomout: zoomTool.onZoomOut,
  btnzoomorg: zoomTool.onZoomOrginal,
  btnfittosize: zoomTool.onFitToScreen,
  btnOpnGallery: () => dependencies.view.modifyGalleryProperties('inline', 'none'),
  btnClsGallery: () => dependencies.view.modifyGalleryProperties('none', 'inline'),
  ...Object.fromEntries(
    Object.entries(tools).map(([tool, { id }]): [string, Command] => [
      id,
      (opening) => chooseTool(opening, tool as Tool),
    ]),
  ),
}

/**
 * Also tells whether the page already has its listeners, so it is never set back to undefined.
 */
let latest: Opening | undefined

/** On the dialog that is open; nothing when it is closed. */
function run(command: Command): void {
  if (latest?.panel.isConnected) command(latest)?.catch(reportFailure)
}

/**
 * Must run once for the page, not for each dialog: these listeners stay, and a second set would
 * handle every reply twice.
 */
function listenOnPage(): void {
  hear('onVisualInformationComplete', ({ result, dvn }) =>
    // It may be the answer for a dialog that was closed before it came.
    run((opening) => (dvn === opening.dvn && !opening.hasList ? takePhotos(opening, result) : undefined)),
  )
  // Not passed through run, so it is also heard when the dialog has closed.
  hear('onSaveComplete', reloadIfOrdered)
  hear('putDentDataOnClientComplete', (reply) => run((opening) => takeDentData(opening, reply)))
  hear('bulgeParameterdone', takeBulgeParameters)
  // The latest opening is set by then, since initialise assigns it directly after this function
  // returns.
  addEventListener('beforeunload', (event) => hasUnsavedWork(latest!) && event.preventDefault())
}

/**
 * Needs the drawn page, as the chooser and the zoom list are looked up here. Clicks are heard on
 * the panel, which also covers gallery items that are added later.
 */
function serveControls({ panel }: Opening): void {
  panel.addEventListener('click', ({ target, detail }) => {
    // The click may land on an image inside the button.
    const button = (target as Element).closest('button')
    // The second half of a double click would remove a photo that the user has not seen yet.
    if (button?.id === 'btnremove' && detail > 1) return
    // The value of a gallery button is the photo's index in the album. Other buttons count only if
    // their id is an own key of commands, so that an inherited name such as 'constructor' finds
    // nothing.
    if (button?.matches('#items *')) run((opening) => switchTo(opening, Number(button.value)))
    else if (button && Object.hasOwn(commands, button.id)) run(commands[button.id]!)
  })
  // Enter in a field would otherwise send the form and leave the page.
  panel.addEventListener('submit', (event) => event.preventDefault())
  chooser().addEventListener('change', () => run((opening) => uploadPhotos(opening, chooser())))
  find('#drppercentage')!.addEventListener('change', () => run(zoomTool.onChangeOfZoomPercentage))
}

export const visualInformationController = {
  /** Each time that the server's panel has been put into an open dialog. */
  initialise(dvn = zodInstance.dvnNo): void {
    const panel = document.getElementById(panelId)
    if (!panel) return
    if (!latest) listenOnPage()
    const opening = (latest = new Opening(panel, dvn))
    const { view } = dependencies
    // Comes before the steps below, which look for their elements in this markup.
    setMarkup(panel, drawPage(percentages))
    view.initButtonHide()
    view.setTitle()
    view.navigationButtons()
    serveControls(opening)
    serveFormats(opening)
    // No photo is loaded yet, so this disables the tools until one is shown.
    updateControls(opening)
    guardClosing(opening)
    explainMeasuring()
    // Started through run, so that a failed loading is reported.
    run(loadPhotos)
  },

  setDependencies(view: typeof dependencies.view, bridge: typeof dependencies.bridge): void {
    // Changes the shared object in place, because the other modules read view and bridge from that
    // same object.
    Object.assign(dependencies, { view, bridge })
  },
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.controller.visualInformationController': typeof visualInformationController
  }
}
