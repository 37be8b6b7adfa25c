/** The actions that change the images on the server. */
import { imageData, type ImageId } from '../../model/imageData.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import { base64Of } from '../../util/imgGroups.ts'
import { canvas, dropCurrentImage, gallery, showStored, state, waitFor } from './panel.ts'
import {
  askGroup,
  askImages,
  countImages,
  doubt,
  sendFiles,
  takeGroup,
  tellFailure,
  type ImageRecord,
} from './requests.ts'
import { askToDelete, hasChanges, storedImage } from './unsaved.ts'

const write: typeof waitFor = (key, request, { done, fail }) => {
  const outcome = waitFor(key, request, {
    done,
    fail(failure) {
      // Only the answer may have been lost.
      doubt.aboutGroup = true
      fail(failure)
    },
  })
  state.writing = outcome.catch(() => {})
  return outcome
}

function showModifiedGroup(): void {
  const group = imageData.currentGroup ?? ''
  if (!imageData.modifiedGroups.includes(group)) imageData.modifiedGroups.push(group)
  countImages()
  showStored()
}

const askShownGroup = () => askGroup(imageData.currentGroup ?? '')

/** Shows what a failed request has done all the same, so that nobody adds the same images twice. */
async function readListAgain(): Promise<void> {
  await waitFor('imageeditor.wait.load', askShownGroup(), {
    done({ thumbnails = {} }) {
      // Not the group's first image, which a second try would delete in place of the one that was meant.
      takeGroup({ thumbnails })
      gallery().showGallery()
    },
    fail: console.warn,
  })
}

type SaveReply = ImageRecord & { thumbnail?: string; kept?: string | null }

class DrawnOnOlderImage extends Error {}

const askImage = (id: ImageId) => askImages({ action: 'getImageDataById', id })

/** Its answer may have been lost: then the server has it, and another try replaces nobody else's. */
let lastSent: string | undefined

/** Not over what somebody else has drawn meanwhile. Gives the image as the server keeps it, to which the next one is compared. */
async function replacePicture(id: ImageId, picture: string, send: () => Promise<SaveReply>): Promise<SaveReply> {
  const { currentImage: newest } = await askImage(id)
  // Some servers write line ends into it.
  if (newest !== storedImage() && newest?.replaceAll(/\s/g, '') !== lastSent) throw new DrawnOnOlderImage()
  lastSent = base64Of(picture)
  const reply = await send()
  if (!reply.thumbnail) return reply
  const { currentImage: kept }: ImageRecord = await askImage(id).catch(() => ({}))
  return { ...reply, kept }
}

function tellSaveFailure(failure: unknown): void {
  if (failure instanceof DrawnOnOlderImage)
    dialogHelper.showMessage('imageeditor.save.older', 'vehicleRepair.message.errorTitle')
  else tellFailure('imageeditor.save.error', failure)
}

/** Gives whether the server has the changes now. If not, they are still there for another try. */
export async function saveImage(): Promise<boolean> {
  const { currentImgId: id, currentImage, modified, modifiedOptions, currentOptions } = imageData
  if (!imageData.isSaveAllowed || !currentImage || id === null || !hasChanges()) return false
  if (modified && imageData.optionsPanelComponent?.validate() === false) return false
  canvas().finishShape()
  const picture = modified ? canvas().getImageData() : null
  const fields = {
    action: 'updateImage',
    id,
    imageData: encodeURIComponent(picture ?? ''),
    imageOptions: modifiedOptions ? JSON.stringify(currentOptions) : '',
  }
  const send = (): Promise<SaveReply> => askImages(fields, { type: 'POST' })
  return write('imageeditor.wait.save', picture ? replacePicture(id, picture, send) : send(), {
    done({ thumbnail, kept, ...record }) {
      // Sent again with a later change, they would undo what has been assigned elsewhere meanwhile.
      delete currentOptions.groupsAssigned
      delete currentOptions.groupsUnassigned
      if (picture) imageData.currentImage = kept ?? base64Of(picture)
      if (thumbnail) imageData.thumbnails[id] = thumbnail
      else takeGroup(record)
      showModifiedGroup()
    },
    fail: tellSaveFailure,
  })
}

export async function deleteImage(): Promise<void> {
  const id = imageData.currentImgId
  if (!imageData.isDeleteAllowed || id === null || !(await askToDelete())) return
  const isDone = await write('common.lbl.pleaseWait', askImages({ action: 'removeImage', id }), {
    done() {
      delete imageData.thumbnails[id]
      dropCurrentImage()
      showModifiedGroup()
    },
    fail(failure) {
      dropCurrentImage()
      showStored()
      tellFailure('imageeditor.delete.error', failure)
    },
  })
  if (!isDone) await readListAgain()
}

/** Names those that are of a kind that is not taken. The user chooses anew, so that no image is missing unnoticed. */
export function areAccepted(files: readonly File[]): boolean {
  const { suppExt } = imageData
  const refused = files.flatMap(({ name }) => (suppExt.includes(name.split('.').at(-1)!.toLowerCase()) ? [] : name))
  if (refused.length === 0) return true
  const lists = [suppExt, refused].map((names) => names.join(', '))
  dialogHelper.showMessage('imageeditor.upload.error.ext', 'vehicleRepair.message.errorTitle', lists)
  return false
}

/** The server puts the files into the group that it was last asked for. */
async function sendToShownGroup(files: readonly File[]) {
  if (doubt.aboutGroup) await askShownGroup()
  return sendFiles(files)
}

export async function uploadImages(files: readonly File[]): Promise<void> {
  const isDone = await write('imageeditor.wait.save', sendToShownGroup(files), {
    done({ thumbnails, currentImgId, currentImage, currentOptions, currentImgGroups, messages }) {
      const group = imageData.currentGroup ?? ''
      Object.assign(imageData.thumbnails, thumbnails)
      if (!imageData.groups.includes(group)) imageData.groups.push(group)
      dropCurrentImage()
      if (currentImgId) {
        Object.assign(imageData, { currentImgId, currentImage })
        imageData.currentOptions = currentOptions ?? {}
        imageData.currentImgGroups = currentImgGroups ?? null
      }
      showModifiedGroup()
      if (messages?.length) dialogHelper.showMessage(`*${messages.join('\n')}`, 'vehicleRepair.lbl.information')
    },
    fail: (failure) => tellFailure('imageeditor.upload.error.transfer', failure),
  })
  if (!isDone) await readListAgain()
}
