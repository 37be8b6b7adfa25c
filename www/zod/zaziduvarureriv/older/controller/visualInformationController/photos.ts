/** Which photo is shown, and the gallery that follows it. */
import { Sketch } from '../../../../global/drawing/sketch.ts'
import { ZoomedView } from '../../../../global/drawing/zoomedView.ts'
import { find } from '../../view/visualInformationView/page.ts'
import type { ImageEntry, VisualInformationReply } from '../../visualInformation/records.ts'
import { addressOf, entriesIn } from './album.ts'
import { updateControls } from './controls.ts'
import { finishShape } from './gestures.ts'
import { dependencies, type Opening } from './state.ts'
import { chooseTool, placeLayer } from './tools.ts'
import { zoomTool } from './zoomTool.ts'

/** Brings the list up to date with all that the user sees on the photo. */
export function storeShown(opening: Opening): void {
  const { album } = opening
  // Comes first, so that a typed text or an open polygon is part of the drawing before the list
  // takes it over.
  finishShape(opening)
  updateControls(opening)
  album.saveData()
  if (album.shown) dependencies.view.renewThumbnail(addressOf(album.sourceArray[album.selIndex]!.data!), album.selIndex)
}

function clearCanvas(opening: Opening, notice: string): void {
  // Needs the photo and its zoom, as writing a text computes with both, so it runs before they are
  // set to null. `placeLayer` at the end then finds no photo and lays no new layer.
  finishShape(opening)
  opening.album.shown = opening.zoomed = null
  find('#maincanvas')?.replaceChildren()
  dependencies.view.showNotice(notice)
  dependencies.view.navigationButtons()
  placeLayer(opening)
}

async function setImage(opening: Opening, index: number): Promise<void> {
  const { album, panel } = opening
  const original = album.sourceArray[index]!
  // The index is set and the canvas cleared before the wait. The check after it relies on both: a
  // photo shown by then, or another entry at the index, means that this call came too late.
  album.selIndex = index
  dependencies.view.setThumbnailActive(index)
  clearCanvas(opening, 'imageeditor.wait.load')
  const sketch = await Sketch.open(addressOf(original.data!)).catch(() => null)
  // The user has gone on meanwhile.
  if (!panel.isConnected || album.shown || album.sourceArray[album.selIndex] !== original) return
  if (!sketch) return dependencies.view.showNotice('imageeditor.unreadableHint')
  dependencies.view.showNotice(null)
  album.shown = { sketch, index, original }
  // `zoomed` has to be there before the next two calls: without it the zoom tool does nothing, and
  // `placeLayer` appends the layer to its wrapper.
  opening.zoomed = new ZoomedView(find('#maincanvas')!, Object.assign(sketch.canvas, { id: 'paint' }))
  zoomTool.showWhole(opening)
  placeLayer(opening)
}

export async function switchTo(opening: Opening, index: number | undefined): Promise<void> {
  if (index === undefined) return
  // Before `setImage`, which changes the selected index that the thumbnail is renewed by.
  storeShown(opening)
  await setImage(opening, index)
}

/** Gives the indexes of those that can be shown. */
export function addEntries({ album }: Opening, entries: readonly ImageEntry[]): number[] {
  const { view } = dependencies
  return entries.flatMap((entry) => {
    // An entry without data is listed too, so that the indexes stay those of the list, but gets no
    // thumbnail. With two photos there already, three new entries of which the second has no data
    // give 2 and 4.
    const index = album.sourceArray.push(entry) - 1
    if (!entry.data) return []
    view.resizeGalleryContainer(true)
    view.setThumbnailData(addressOf(entry.data), index)
    return [index]
  })
}

export async function loadPhotos({ dvn, panel }: Opening): Promise<void> {
  const { view, bridge } = dependencies
  view.showNotice('imageeditor.wait.load')
  if (!(await bridge.getVisualInfo(dvn)) && panel.isConnected) view.showNotice('visualInformation.lbl.notLoaded', true)
}

export async function takePhotos(opening: Opening, reply: VisualInformationReply | null): Promise<void> {
  opening.hasList = true
  dependencies.view.showSubject(reply?.subject ?? '')
  // After a failed first try the user may have added some already.
  storeShown(opening)
  // The first new photo is shown, else the one shown before is opened again. With neither, the
  // notice of no photos appears.
  const [first = opening.album.shown?.index] = addEntries(opening, entriesIn(reply?.data))
  if (first === undefined) clearCanvas(opening, 'visualInformation.lbl.noPhotos')
  else await setImage(opening, first)
}

export async function removePhoto(opening: Opening): Promise<void> {
  const { album } = opening
  const { view } = dependencies
  // Looked up while the photo is still in the list; the one before is preferred to the one after.
  const next = album.neighbour(-1) ?? album.neighbour(1)
  // Done before the removal, so that no text box or half drawn shape is left over for the next
  // photo.
  finishShape(opening)
  album.removeCurrent()
  view.removeThumbnail(album.selIndex)
  view.resizeGalleryContainer(false)
  if (next !== undefined) return setImage(opening, next)
  clearCanvas(opening, 'visualInformation.lbl.noPhotos')
  chooseTool(opening, null)
}
