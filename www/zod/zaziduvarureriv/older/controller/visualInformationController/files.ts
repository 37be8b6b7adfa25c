/** Photos that come from the device, and the one that goes to it. */
import { saveFile } from '../../../../global/download.ts'
import { postAction } from '../../../../global/postAction.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import { encodeForm, withQuery } from '../../../../global/requests.ts'
import { message } from '../../../../global/zavInstance.ts'
import { ZOD_HELPER } from '../../model/ajaxBridge.ts'
import { find } from '../../view/visualInformationView/page.ts'
import { showAlert } from '../../visualInformation/boxes.ts'
import type { UploadReply } from '../../visualInformation/records.ts'
import { dataOf, isAllowedName, newEntry } from './album.ts'
import { handOverPhoto } from './measuring.ts'
import { addEntries, storeShown, switchTo } from './photos.ts'
import type { Opening } from './state.ts'

function formPost(action: string) {
  const query = encodeForm({ cid: zavInstance.cid, mode: 'submit', componentName: ZOD_HELPER, action })
  return {
    url: withQuery(`${zavInstance.serverBasePath}dispatcher--/fileUpload`, query),
    files: new FormData(find<HTMLFormElement>('#visualInfo')!),
  }
}

export async function uploadPhotos(opening: Opening, chooser: HTMLInputElement): Promise<void> {
  const chosen = [...chooser.files!]
  const post = formPost('uploadVisualInformation')
  // Else the same files could not be chosen again.
  chooser.value = ''
  if (!chosen[0]) return
  handOverPhoto(chosen[0]).catch(reportFailure)
  if (!chosen.every(({ name }) => isAllowedName(name)))
    return showAlert(message('visualInformation.message.allowedNames'), message('visualInformation.message.notAllowed'))
  chooser.disabled = true
  const reply = await postAction<UploadReply | null>({}, post).finally(() => (chooser.disabled = false))
  if (!opening.panel.isConnected) return
  if (reply?.messages?.length) zavInstance.showExceptions(reply.messages)
  const added = (reply?.dataSet ?? []).map(({ fileName, content }) => newEntry(fileName, content))
  await switchTo(opening, addEntries(opening, added).at(-1))
}

export async function exportPhoto(opening: Opening): Promise<void> {
  storeShown(opening)
  const { sketch, original } = opening.album.shown!
  const post = formPost('exportImage')
  post.files.append('canvasdata', dataOf(sketch.canvas.toDataURL('image/jpeg', 1)))
  post.files.append('filename', original.name)
  saveFile(await zavInstance.ajaxCall<File>(null, { ...post, type: 'POST', dataType: 'file' }))
}
