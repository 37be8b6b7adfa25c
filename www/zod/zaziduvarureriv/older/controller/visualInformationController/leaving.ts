/** The ways out of the dialog. None of them loses a drawing unasked. */
import { dialogOf } from '../../../../global/dialog.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import { selectionPage } from '../../../page/mixin/types.ts'
import { askAboutChanges } from '../../visualInformation/boxes.ts'
import type { Flag, SaveReply } from '../../visualInformation/records.ts'
import { find } from '../../view/visualInformationView/page.ts'
import { storeShown } from './photos.ts'
import { dependencies, type Opening } from './state.ts'

const close = ({ panel }: Opening): void => dialogOf(panel)?.close()

export async function saveAndClose(opening: Opening): Promise<void> {
  const { panel, album, dvn } = opening
  // What were drawn meanwhile would be lost, and a second save would add the new photos twice.
  panel.inert = true
  const hasArrived = await Promise.resolve(opening.upload).then(
    () => true,
    () => false,
  )
  if (!hasArrived) return void (panel.inert = false)
  storeShown(opening)
  // The box is seen to the end, and may have been changed since the upload.
  const forInsurer: Flag = find<HTMLInputElement>('#sendtoinsurance')?.checked ? 'true' : 'false'
  const list = album.sourceArray.map((entry) => (entry.id === '-1' ? { ...entry, forInsurer } : entry))
  const isSaved = await dependencies.bridge.saveVisualInformation(list, dvn)
  panel.inert = false
  if (isSaved) close(opening)
}

/** The part selection may hold work that is not saved yet. */
export function reloadIfOrdered(reply: SaveReply | null): void {
  if (reply?.reloadFlag === 'true') selectionPage().updateVehicle(() => location.reload(), true)
}

export function hasUnsavedWork(opening: Opening): boolean {
  if (!opening.panel.isConnected) return false
  storeShown(opening)
  return opening.album.hasChanges || opening.upload !== null
}

/** The dialog asks by an event, and stays open when that is cancelled. */
export function guardClosing(opening: Opening): void {
  dialogOf(opening.panel)?.content.addEventListener('beforeClose', (event) => {
    if (!hasUnsavedWork(opening)) return
    event.preventDefault()
    if (opening.panel.inert) return
    askAboutChanges(
      () => void saveAndClose(opening).catch(reportFailure),
      () => close(opening),
    )
  })
}
