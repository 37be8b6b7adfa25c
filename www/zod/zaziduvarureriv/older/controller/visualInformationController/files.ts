/** Photos that come from the device, and the one that goes to it. */
import { saveFile } from '../../../../global/download.ts'
import { postAction } from '../../../../global/postAction.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import { encodeForm, withQuery } from '../../../../global/requests.ts'
import { noticeRemover } from '../../../../global/statusPanel.ts'
import { message } from '../../../../global/zavInstance.ts'
import { ZOD_HELPER } from '../../model/ajaxBridge.ts'
import { find } from '../../view/visualInformationView/page.ts'
import { offerRetry, showAlert } from '../../visualInformation/boxes.ts'
import type { UploadReply } from '../../visualInformation/records.ts'
import { dataOf, isAllowedName, newEntry } from './album.ts'
import { handOverPhoto } from './measuring.ts'
import { addEntries, storeShown, switchTo } from './photos.ts'
import type { Opening } from './state.ts'

/**
 * Kept as a whole, so that a failed upload can be sent again unchanged.
 */
interface FormPost {
  url: string
  files: FormData
}

function formPost(action: string): FormPost {
  const query = encodeForm({ cid: zavInstance.cid, mode: 'submit', componentName: ZOD_HELPER, action })
  return {
    url: withQuery(`${zavInstance.serverBasePath}dispatcher--/fileUpload`, query),
    files: new FormData(find<HTMLFormElement>('#visualInfo')!),
  }
}

export async function uploadPhotos(opening: Opening, chooser: HTMLInputElement): Promise<void> {
  // Copied first, because clearing the value below empties the chooser's own list.
  const chosen = [...chooser.files!]
  const post = formPost('uploadVisualInformation')
  // Else the same files could not be chosen again.
  chooser.value = ''
  if (!chosen[0]) return
  // The first file goes to the measuring whatever its name is. It isn't awaited, so a failure
  // there doesn't hold up the upload.
  handOverPhoto(chosen[0]).catch(reportFailure)
  // Two passes over the same files: b.pdf and a.png become [a.png] and [b.pdf], each in the order
  // chosen.
  const [allowed, others] = [true, false].map((isWanted) =>
    chosen.filter(({ name }) => isAllowedName(name) === isWanted),
  )
  if (others!.length > 0) {
    const names = others!.map(({ name }) => name).join(', ')
    const text = `${message('visualInformation.message.allowedNames')} ${names}`
    showAlert(text, message('visualInformation.message.notAllowed'))
  }
  if (allowed!.length === 0) return
  // The form data has already taken in every chosen file under this name, so the refused ones must
  // go before the allowed ones are added.
  post.files.delete(chooser.name)
  for (const file of allowed!) post.files.append(chooser.name, file)
  await upload(opening, post, chooser)
}

/** A photo that was taken just now may be nowhere else, so after a failure it can be sent again. */
async function upload(opening: Opening, post: FormPost, chooser: HTMLInputElement): Promise<void> {
  chooser.disabled = true
  try {
    // The promise is kept on the opening while the photos are on their way, so that a save can
    // wait for it.
    await (opening.upload = send(opening, post))
  } catch (error) {
    const sendAgain = (): void => {
      noticeRemover()()
      upload(opening, post, chooser).catch(reportFailure)
    }
    // With the dialog closed there is nowhere to add the photos, but the error is still thrown on
    // and reported.
    if (opening.panel.isConnected) offerRetry(message('visualInformation.message.notUploaded'), sendAgain)
    throw error
  } finally {
    // Cleared after a failure too, else the opening would seem to be uploading for ever.
    opening.upload = null
    chooser.disabled = false
  }
}

async function send(opening: Opening, post: FormPost): Promise<void> {
  const reply = await postAction<UploadReply | null>({}, post)
  // A reply for a dialog that has closed meanwhile is dropped.
  if (!opening.panel.isConnected) return
  if (reply?.messages?.length) zavInstance.showExceptions(reply.messages)
  // A reply that is null or has no dataSet gives an empty list, and then there is no last index to
  // switch to.
  const added = (reply?.dataSet ?? []).map(({ fileName, content }) => newEntry(fileName, content))
  await switchTo(opening, addEntries(opening, added).at(-1))
}

export async function exportPhoto(opening: Opening): Promise<void> {
  storeShown(opening)
  // Never null here, as the export button is enabled only while a photo is shown.
  const { sketch, original } = opening.album.shown!
  const post = formPost('exportImage')
  // Encoded from the canvas at the highest quality, so the drawings are part of the exported
  // photo.
  post.files.append('canvasdata', dataOf(sketch.canvas.toDataURL('image/jpeg', 1)))
  post.files.append('filename', original.name)
  saveFile(await zavInstance.ajaxCall<File>(null, { ...post, type: 'POST', dataType: 'file' }))
}
