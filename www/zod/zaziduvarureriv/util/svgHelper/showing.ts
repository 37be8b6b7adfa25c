/*
 * Replaces the drawing in the container: whatever runs for the old one is ended, then markup is
 * shown at once, while a reference is loaded first and comes back as markup. Preparation waits
 * until the browser has rendered the main layer, checked by a repeating timer. All state lives on
 * the viewer, and release resets it between drawings.
 */
import { createElement, setMarkup } from '../../../global/markup.ts'
import { use } from '../../../modules.ts'
import { configurationData } from '../../model/configurationData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { inHailRange } from '../../model/vehicleDependentData.ts'
import { readDrawing } from './cleanDrawing.ts'
import { mainLayerId } from './drawingIds.ts'
import { measure } from './svgElements.ts'
import { offerRetry, waitingPanel } from './waitingPanel.ts'
import { renderCheckDelay, type Showing, type Subject } from './viewer.ts'
import { endWheelZoom } from './wheel.ts'

/**
 * Release clears these and sets them to null. A timer missing here could still fire for the next
 * drawing unless something else ends it.
 */
const timers = [
  'displayedRetryTimeout',
  'labelsRetryTimeout',
  'flagsRetryTimeout',
  'snapshotTimer',
  'touchTimer',
] as const

/** Brings a drawing into the container and takes it out again. */
export const showing: Subject<Showing> = {
  initialize(group, drawing, animatePartDvn = null) {
    this.release()
    if (!drawing.startsWith('<')) {
      this.load(group, drawing, animatePartDvn)
      return
    }
    this.group = group
    this.animatePartDvn = animatePartDvn
    this.$svgElement = readDrawing(drawing)
    this.$waitElement = createElement(waitingPanel(`zidAdWaitGroup${group}`))
    // Without a readable drawing the waiting panel stands alone, and updateWhenDisplayed stops at
    // the missing layer.
    this.element.replaceChildren(...(this.$svgElement ? [this.$svgElement] : []), this.$waitElement)
    this.element.classList.add('zidAdGraphicViewer')
    this.bindInput()
    this.updateWhenDisplayed()
  },

  load(group, reference, animatePartDvn) {
    // A fresh object equals only itself, so it tells this request from a later one, even for the
    // same group.
    const request = {}
    this.loading = request
    this.$svgElement = null
    setMarkup(this.element, use('zod.util.dialogHelper').createWaitHtml())
    use('zod.view.mainLayout').loadImage(group, reference, (drawing, error) => {
      // Stored before the check for lateness, so a late drawing is kept too. Hail drawings are
      // indexed from the first hail group: with 10000 as first, group 10001 goes to index 1.
      if (drawing) {
        if (inHailRange(group)) graphicsData.hail[group - configurationData.firstHailGroup] = [drawing]
        else graphicsData.addGroup(group, drawing)
      }
      // Release sets the field to null and another load replaces it, so either makes this answer
      // late.
      if (this.loading !== request) return
      if (drawing) {
        this.initialize(group, drawing, animatePartDvn)
        return
      }
      console.error(`Drawing of group ${group} could not be loaded`, error)
      offerRetry(this.element, () => this.initialize(group, reference, animatePartDvn))
    })
  },

  updateWhenDisplayed() {
    this.displayedRetryTimeout = null
    const layer = this.$svgElement?.querySelector<SVGGraphicsElement>(`[id="${mainLayerId}"]`)
    // Without the main layer there is no retry, and the waiting panel stays visible.
    if (!layer) return
    const box = measure(layer)
    // Both sides must be 0 to count as not rendered, since a single flat line has one side of 0.
    if (!box || (box.width === 0 && box.height === 0)) {
      this.displayedRetryTimeout = setTimeout(() => this.updateWhenDisplayed(), renderCheckDelay)
      return
    }
    this.restoreOriTexts()
    this.prepareSvgElements()
    this.createSnapshotForPinchZoom()
    this.updateHighlights()
    // The size counts as changed, so that the drawing is fitted into the container.
    this.elementWidth = 0
    // Must follow prepareSvgElements, because layout is skipped while the drawing's width is 0.
    this.resize()
    this.resizeTextBoxes()
    this.updateImageFlags()
    this.addFTImage()
    this.$waitElement?.style.setProperty('display', 'none')
    if (this.animatePartDvn) this.spotlightPart(this.animatePartDvn)
    // Cleared so that the part is spotlighted once only.
    this.animatePartDvn = null
  },

  release() {
    endWheelZoom(this)
    // What was chosen belongs to the drawing that goes.
    if (this.getCurrentSelectionMode()) this.closeSelection()
    this.listeners?.abort()
    for (const timer of timers) {
      if (this[timer]) clearTimeout(this[timer])
      this[timer] = null
    }
    this.loading = null
    this.cancelTooltip()
    this.removeSpotlight()
    this.areas.clear()
    // A width of 0 keeps zooming and fitting from laying anything out until the next drawing is
    // prepared.
    Object.assign(this, {
      mouseOverElemId: null,
      mouseOverElem: null,
      $snapshot: null,
      svgWidth: 0,
      svgHeight: 0,
      touchMode: 0,
    })
  },

  cleanup() {
    this.release()
    // Release leaves the reference to the drawing in place, so it can be emptied here.
    this.$svgElement?.replaceChildren()
  },
}
