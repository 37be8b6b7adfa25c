/** The actions that change the images on the server. */
import { imageData } from '../../model/imageData.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import { base64Of } from '../../util/imgGroups.ts'
import { canvas, dropCurrentImage, showStored, state, waitFor } from './panel.ts'
import { askImages, countImages, sendFiles, takeGroup, tellFailure, type ImageRecord } from './requests.ts'
import { askToDelete, hasChanges } from './unsaved.ts'

const write: typeof waitFor = (...request) => {
  const outcome = waitFor(...request)
  state.writing = outcome.catch(() => {})
  return outcome
}

function showModifiedGroup(): void {
  const group = imageData.currentGroup ?? ''
  if (!imageData.modifiedGroups.includes(group)) imageData.modifiedGroups.push(group)
  countImages()
  showStored()
}

/** Gives whether the server has the changes now. If not, they are still there for another try. */
export async function saveImage(): Promise<boolean> {
  const { currentImgId: id, currentImage, modified, modifiedOptions, currentOptions } = imageData
  if (!imageData.isSaveAllowed || !currentImage || id === null || !hasChanges()) return false
  if (modified && imageData.optionsPanelComponent?.validate() === false) return false
  const picture = modified ? canvas().getImageData() : null
  const request = askImages<ImageRecord & { thumbnail?: string }>(
    {
      action: 'updateImage',
      id,
      imageData: encodeURIComponent(picture ?? ''),
      imageOptions: modifiedOptions ? JSON.stringify(currentOptions) : '',
    },
    { type: 'POST' },
  )
  return write('imageeditor.wait.save', request, {
    done({ thumbnail, ...record }) {
      // Sent again with a later change, they would undo what has been assigned elsewhere meanwhile.
      delete currentOptions.groupsAssigned
      delete currentOptions.groupsUnassigned
      if (picture) imageData.currentImage = base64Of(picture)
      if (thumbnail) imageData.thumbnails[id] = thumbnail
      else takeGroup(record)
      showModifiedGroup()
    },
    fail: (failure) => tellFailure('imageeditor.save.error', failure),
  })
}

export async function deleteImage(): Promise<void> {
  const id = imageData.currentImgId
  if (!imageData.isDeleteAllowed || id === null || !(await askToDelete())) return
  await write('common.lbl.pleaseWait', askImages({ action: 'removeImage', id }), {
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
}

/** Tells the user when one of them is of a kind that is not taken. */
export function areAccepted(files: readonly File[]): boolean {
  const { suppExt } = imageData
  if (files.every(({ name }) => suppExt.includes(name.split('.').at(-1)!.toLowerCase()))) return true
  dialogHelper.showMessage('imageeditor.upload.error.ext', 'vehicleRepair.message.errorTitle', [suppExt.join(', ')])
  return false
}

export async function uploadImages(files: readonly File[]): Promise<void> {
  await write('imageeditor.wait.save', sendFiles(files), {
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
}
