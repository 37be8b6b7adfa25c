/*
 * Carries out the zoom commands on the shown photo. Each works out a `Zoom` and hands it to
 * `apply`, which does nothing while no photo is open. The percent for the next step belongs to the
 * module and not to an opening, so it outlasts both.
 */
import { find } from '../../view/visualInformationView/page.ts'
import { dependencies, type Opening } from './state.ts'
import { scaleTextBox } from './textTool.ts'
import { fitted, whole, zoomAt, zoomedIn, zoomedOut, type Zoom } from './zoomSteps.ts'

/** Percent. */
let currentZoom = 100

const dropDown = () => find<HTMLSelectElement>('#drppercentage')!

function apply(opening: Opening, { applied, kept, entry }: Zoom): void {
  if (!opening.zoomed) return
  // May be less than what is shown: after a fit at 62 percent 60 is kept, and the next step in
  // goes to 65.
  currentZoom = kept
  opening.zoomed.zoomTo(applied)
  scaleTextBox(opening)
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

  /** For a photo that has just come: of a camera's, its own size would show a piece of sheet metal. */
  showWhole: (opening: Opening): void => apply(opening, whole(opening.zoomed?.zoom ?? 100)),
}
