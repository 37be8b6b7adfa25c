/*
 * Starts, runs and ends the selection of parts in a drawing. Starting a mode closes whatever ran
 * before, and clicks then collect element ids or corner points on the viewer. Ending it turns the
 * choice into entries and hands them to a dialog, whose closing callback leads back to
 * closeSelection. The mode lives in layoutData for the whole page, and running names the one
 * viewer that owns it, so both are set and cleared together.
 */
import { reportFailure } from '../../../global/reportFailure.ts'
import { load, use, type Modules } from '../../../modules.ts'
import { formattingData } from '../../model/formattingData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, GraphicEntry, SelectablePart } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { svgFormatter } from '../svgFormatter.ts'
import { polygonOf } from './drawingIds.ts'
import { overlayOf } from './layout.ts'
import { eventCoordinator } from './neighbours.ts'
import { divideBySelectability } from './selectableParts.ts'
import { enableChoice, enableOk, readChoice, resetWindow, showMode } from './selectionWindow.ts'
import type { Selection, Subject, SvgHelper } from './viewer.ts'

/** The mode is one for the page, but only the drawing that it was started on takes part. */
const running: { viewer: SvgHelper | null } = { viewer: null }

/** Over parts the crosshair shows only while they have no cursor of their own. */
function hideCursors(drawing: SVGSVGElement): void {
  // The cursor is kept in an attribute of its own, from which restoreCursors brings it back.
  // Either function does nothing on a drawing that is already in the wanted state.
  for (const shape of drawing.querySelectorAll('[cursor]')) {
    shape.setAttribute('cursorOri', shape.getAttribute('cursor')!)
    shape.removeAttribute('cursor')
  }
}
function restoreCursors(drawing: SVGSVGElement): void {
  for (const shape of drawing.querySelectorAll('[cursorOri]')) {
    shape.setAttribute('cursor', shape.getAttribute('cursorOri')!)
    shape.removeAttribute('cursorOri')
  }
}

function clearSelectableParts(viewer: SvgHelper): void {
  // Null means that sides and code set no limit, unlike an empty list, which says that no polygon
  // fits.
  viewer.selectablePositions = null
  viewer.unselectablePositions = null
  const mask = viewer.$svgElement?.querySelector(`[id="selectablePartsMask${viewer.group}"]`)
  if (mask) viewer.clearMask(mask)
}

/** One entry for each part, to which the image can be assigned. */
export function imageEntries(entries: readonly GraphicEntry[]): GraphicEntry[] {
  const partOf = (dvn: Dvn | null | undefined): SelectablePart | undefined =>
    dvn ? selectablePartsData.partsByDvn[dvn] : undefined
  // Entries that only point to a group, or whose DVN has no part, drop out here. Of several
  // records with the same key, the Map below keeps the place of the first and the content of the
  // last.
  const parts = entries.map(({ dvn }) => partOf(dvn)).filter((part) => part !== undefined)
  // The two sides of a part may each have a record of their own.
  return [...new Map(parts.map((part) => [part.dvnLeft || part.dvnRight, part])).values()].map(
    ({ dvnLeft, dvnRight, desc }) => ({
      dvn: dvnLeft,
      dvn2: dvnRight,
      rcsLeft: ['img'],
      rcsRight: ['img'],
      desc,
    }),
  )
}

/** Several parts chosen one after the other, and what all selection modes have in common. */
export const selection: Subject<Selection> = {
  getCurrentSelectionMode() {
    // While another viewer owns the mode, this one answers null, so it takes no part in the
    // selection.
    return running.viewer === null || running.viewer === this ? layoutData.selectionMode : null
  },

  startSquareSelection() {
    this.startSelection('square')
  },
  startPolygonSelection() {
    this.startSelection('poly')
  },
  startMultipleSelection() {
    this.startSelection('multi')
  },
  startMultipleImgSelection(imageId) {
    this.startSelection('multiImg', imageId)
  },

  startSelection(mode, imageId) {
    // Has to be read before closing, which sets the mode to null. It makes a second start of the
    // same mode switch it off.
    const previous = this.getCurrentSelectionMode()
    // The other viewer must close first: while it is running, closeSelection on this one returns
    // without doing anything.
    if (running.viewer !== this) running.viewer?.closeSelection()
    this.closeSelection()
    if (previous === mode || !this.$svgElement) return
    const isArea = mode === 'square' || mode === 'poly'
    showMode(mode)
    this.imageId = imageId ?? null
    if (mode === 'multiImg') layoutData.selectionImgId = this.imageId
    layoutData.selectionMode = mode
    running.viewer = this
    if (isArea) {
      // Only square and polygon draw on the overlay, which closeSelection has just hidden.
      overlayOf(this)?.style.removeProperty('display')
      this.adjustSvgSelElementPos()
    }
    eventCoordinator().updateButtons()
    eventCoordinator().updateGraphicsToolbar()
    this.element.style.cursor = isArea ? 'crosshair' : ''
    // Without a cursor of its own the drawing inherits the one of the element around it. Shapes
    // with a cursor attribute would still override the crosshair, so those are hidden next.
    this.$svgElement.style.cursor = ''
    if (isArea) hideCursors(this.$svgElement)
  },

  closeSelection() {
    // With no selection running this goes on and serves as a reset, which startSelection relies
    // on.
    if (!this.$svgElement || (running.viewer && running.viewer !== this)) return
    overlayOf(this)?.style.setProperty('display', 'none')
    showMode(null)
    resetWindow()
    clearSelectableParts(this)
    const selectedDvns = positionsData.getSelectedProcessNumbers()
    // The saved style goes back first and the highlight is worked out after it; the other way
    // round, the old style would wipe out the mark of a position added meanwhile.
    for (const id of this.selectedElements) {
      svgFormatter.changeSvgAttributes(this.getMarkedElements(id), this.selectedElementsOldStyle[id]!, true)
      // Positions may have come and gone while the part was marked as chosen.
      this.updatePolygonHighlight(polygonOf(id), selectedDvns)
    }
    this.selectedElements = []
    this.selectedElementsOldStyle = {}
    this.$selectionElement?.remove()
    this.$selectionElement = null
    this.selectionPoints = []
    this.selectionDrag = false
    layoutData.selectionMode = null
    running.viewer = null
    this.element.style.cursor = 'default'
    eventCoordinator().updateButtons()
    eventCoordinator().updateGraphicsToolbar()
    restoreCursors(this.$svgElement)
  },

  markElement(id) {
    const elements = this.getMarkedElements(id)
    // The id must not be marked already: a second call would save the selection colours as the old
    // style, and the part could never get its own look back. toggleElement checks this before it
    // calls.
    this.selectedElements.push(id)
    this.selectedElementsOldStyle[id] = svgFormatter.getSvgAttributes(elements)
    svgFormatter.changeSvgAttributes(elements, formattingData.svgAttribsSelection, true)
  },

  toggleElement(id) {
    if (this.selectedElements.includes(id)) {
      this.selectedElements = this.selectedElements.filter((chosen) => chosen !== id)
      svgFormatter.changeSvgAttributes(this.getMarkedElements(id), this.selectedElementsOldStyle[id]!, true)
      delete this.selectedElementsOldStyle[id]
    } else this.markElement(id)
    // The two are opposites. The first part chosen enables OK and locks code and sides, and taking
    // out the last one reverses both.
    enableOk(this.selectedElements.length > 0)
    enableChoice(this.selectedElements.length === 0)
  },

  updateSelectableParts() {
    const choice = readChoice()
    if (!choice.left && !choice.right && !choice.single) {
      clearSelectableParts(this)
      return
    }
    const { selectable, unselectable } = divideBySelectability(
      selectablePartsData.entriesByGroup[this.group] ?? {},
      choice,
      (codes, { dvn }) =>
        selectablePartsData.getAdditionalRepairCodes(codes, dvn ? selectablePartsData.partsByDvn[dvn] : null),
    )
    this.selectablePositions = selectable
    this.unselectablePositions = unselectable
    // The order of the lists matters: the first is drawn white in the mask and gets covered, the
    // second black and stays clear.
    this.createOverlay(
      'selectableParts',
      this.getElementsForPositions(unselectable),
      this.getElementsForPositions(selectable),
      true,
    )
  },

  endSelection() {
    // Kept from before the polygon is handled, so a finished polygon leaves at the check below and
    // isn't handed over twice.
    const mode = this.getCurrentSelectionMode()
    if (mode === 'poly' && this.selectionPoints.length > 2) {
      // Three corners become four points, the last being the same object as the first.
      this.selectionPoints.push(this.selectionPoints[0]!)
      this.showSelectedParts()
    }
    if ((mode !== 'multi' && mode !== 'multiImg') || this.selectedElements.length === 0) return
    const entries = this.getEntriesForIds(this.selectedElements)
    if (mode === 'multi') this.handOver(entries)
    else this.handOverForImage(imageEntries(entries))
  },

  handOver(entries) {
    // Read before anything closes, since closeSelection resets the code to E. The dialog gets the
    // values of this moment, however long it takes to load.
    const { repairCode, left, right, single } = readChoice()
    if (entries.length === 0) {
      this.closeSelection()
      use('zod.util.dialogHelper').showMessage('zozavarudu.lbl.selectionWithoutParts', 'common.lbl.comment')
      return
    }
    const close = () => this.closeSelection()
    openDialog(this, (dialog) => {
      if (dialog.isQuickSelectionPossible(entries, true))
        dialog.showQuickSelection(this.group, entries, 'multi', {
          endCallback: close,
          rc: repairCode,
          left,
          right,
          single,
        })
      else
        eventCoordinator().showExtendedPartSelectionWithEntries(null, this.group, entries, {
          onClose: close,
        })
    })
  },

  handOverForImage(entries) {
    // Called only for its side effect of storing the sides in layoutData; the dialog gets the
    // image id as its code.
    readChoice()
    // Unlike handOver, this closes without a message.
    if (entries.length === 0) {
      this.closeSelection()
      return
    }
    const close = () => this.closeSelection()
    // A part without sides was chosen in the drawing already.
    openDialog(this, (dialog) =>
      dialog.showQuickSelection(null, entries, 'img', { endCallback: close, rc: this.imageId, single: true }),
    )
  },
}

function openDialog(viewer: SvgHelper, open: (dialog: Modules['zod.dialog.quickSelectionDialog']) => void): void {
  // The catch stands after the then, so it covers a failed load as well as an error while the
  // dialog opens. Either way the selection is closed, since no callback would come to end it.
  load('zod.dialog.quickSelectionDialog')
    .then(open)
    .catch((error: unknown) => {
      reportFailure(error)
      viewer.closeSelection()
    })
}
