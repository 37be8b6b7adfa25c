import { find } from '../../view/visualInformationView/page.ts'
import { dependencies, type Opening } from './state.ts'
import { entryUpTo, fitted, zoomAt, zoomedIn, zoomedOut, type Zoom } from './zoomSteps.ts'

/** Percent. It outlives the dialog. */
let currentZoom = 100

const dropDown = () => find<HTMLSelectElement>('#drppercentage')!

function apply({ zoomed }: Opening, { applied, kept, entry }: Zoom): void {
  if (!zoomed) return
  currentZoom = kept
  zoomed.zoomTo(applied)
  if (entry) dropDown().value = String(entry)
}

export const zoomTool = {
  onChangeOfZoomPercentage: (opening: Opening): void => apply(opening, zoomAt(Number(dropDown().value))),
  onZoomIn: (opening: Opening): void => apply(opening, zoomedIn(currentZoom)),
  onZoomOut: (opening: Opening): void => apply(opening, zoomedOut(currentZoom)),
  onZoomOrginal: (opening: Opening): void => apply(opening, zoomAt(100)),

  onFitToScreen(opening: Opening): void {
    const { shown } = opening.album
    if (shown) apply(opening, fitted(dependencies.view.getDivHeight(), shown.sketch.canvas.height))
  },

  /** As it was when the dialog was open last. */
  resume: (opening: Opening): void => apply(opening, { ...zoomAt(currentZoom), entry: entryUpTo(currentZoom) }),
}
