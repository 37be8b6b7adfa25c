/** In the measuring dialog of the dent help a chosen photo also goes to the marker, and what that measures into the dent help. */
import { Sketch } from '../../../../global/drawing/sketch.ts'
import { markup, setMarkup } from '../../../../global/markup.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import { encodeForm, withQuery } from '../../../../global/requests.ts'
import { activateTab } from '../../../../global/tabs.ts'
import { message } from '../../../../global/zavInstance.ts'
import type { HoverElement } from '../../../../standIn/marker.ts'
import { selectionPage } from '../../../page/mixin/types.ts'
import { showAlert } from '../../visualInformation/boxes.ts'
import type { BulgeParameters } from '../../visualInformation/records.ts'
import { dataOf, newEntry } from './album.ts'
import { storeShown } from './photos.ts'
import { dependencies, type Opening } from './state.ts'

const byId = <E extends HTMLElement>(id: string) => document.getElementById(id) as E | null
const tabSet = () => byId('visualInformation_SoftEdge_tabs')

/**
 * Outside the measuring dialog this does nothing: the tab set is looked for first, and the
 * marker's area only when that is there.
 */
export function explainMeasuring(): void {
  const area = tabSet() && byId('softedge-marker')
  if (area) setMarkup(area, markup`<p>${message('visualInformation.marker.noPhoto')}</p>`)
}

/**
 * Loads the photo apart from the page first and puts it in place of the former one only when it
 * has proved to be a picture.
 */
export async function handOverPhoto(file: File): Promise<void> {
  const tabs = tabSet()
  if (!tabs) return
  // The object URL keeps the file in memory until it is revoked: below if the photo is of no use,
  // else when the next photo takes its place.
  const photo = Object.assign(new Image(), { id: 'photo', hidden: true, src: URL.createObjectURL(file) })
  // A failed decoding is swallowed here because the width of 0 tells of it afterwards. The dialog
  // may also have gone during this wait.
  const [{ startMarker }] = await Promise.all([import('../../../../standIn/marker.ts'), photo.decode().catch(() => {})])
  // The upload tells of what is no picture.
  if (!tabs.isConnected || photo.naturalWidth === 0) return URL.revokeObjectURL(photo.src)
  const area = tabs.querySelector('#image')!
  // Has to come before the replacing, after which the former photo and its address could no longer
  // be found here.
  URL.revokeObjectURL(area.querySelector('img')?.src ?? '')
  area.replaceChildren(photo)
  Object.assign(byId('softEdge_tab')!.style, { background: '#000000', height: '600px' })
  activateTab(tabs, 1)
  const call = { componentName: 'vehicleRepair.calculationResultPage', action: 'getDentDataFromSoftEdge' }
  // The marker is given the photo's id and not the element, so the photo is put into the document
  // before.
  startMarker(byId('softedge-marker')!, {
    imageId: photo.id,
    action: withQuery(`${zavInstance.serverBasePath}dispatcher--/call`, encodeForm({ ...call, cid: zavInstance.cid })),
    callback: () => void dependencies.bridge.putDentDataFromSoftEdgeToClient().catch(reportFailure),
  })
}

/**
 * Takes the reply as JSON text or already parsed. A `square` of 12 gives "12", while 0 or "0"
 * gives an empty field. A reply without `square` throws, which `takeDentData` turns into its
 * alert.
 */
function areaIn(reply: unknown): string {
  const { square } = (typeof reply === 'string' ? JSON.parse(reply) : reply) as { square?: string | number }
  if (square === undefined) throw new Error('The dent data have no area')
  return String(square) === '0' ? '' : String(square)
}

async function markedPhoto(): Promise<string> {
  const sketch = await Sketch.open(byId<HoverElement>('softedge-marker_hover')!['ui-hover'].options.image.src)
  // Drawn from the top left corner without scaling, so the marks fall on the right places only if
  // their canvas has as many pixels as the photo.
  sketch.canvas.getContext('2d')!.drawImage(byId<HTMLCanvasElement>('softedge-marker_hover_hover_canvas')!, 0, 0)
  return dataOf(sketch.toJpeg())
}

/** After a failed save the marks are still there to be sent again, so the marked photo is not kept in the list. */
export async function takeDentData(opening: Opening, reply: unknown): Promise<void> {
  const field = byId<HTMLInputElement>('bulgearea_input')
  if (!field) return showAlert(message('visualInformation.message.dentHelpGone'))
  try {
    field.value = areaIn(reply)
    // Without the marker the area is still filled in, but no photo is added and nothing is saved.
    if (!byId('softedge-marker')) return
    const marked = newEntry('new_Image.jpg', await markedPhoto())
    // The save ends the dialog. The photo without marks may still be on its way.
    await opening.upload?.catch(() => {})
    // After the wait, so that what was drawn during it gets into the list that is sent.
    storeShown(opening)
    await dependencies.bridge.saveVisualInfoOnDentDataUpdate([...opening.album.sourceArray, marked], opening.dvn)
  } catch (error) {
    console.error(error)
    showAlert(message('visualInformation.message.markedPhotoFailed'))
  }
}

export function takeBulgeParameters(reply: BulgeParameters): void {
  const page = selectionPage()
  page.calculateBulgeTime(page.getBulgeDialogValuesBySoftEdge(reply))
}
