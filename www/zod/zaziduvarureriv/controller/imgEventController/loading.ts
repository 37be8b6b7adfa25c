/*
 * Fetches another group or image while `waitFor` covers the panel. The answer goes into
 * `imageData` before `showStored` runs, since that takes the bean as the server's state and draws
 * from it. A failed group request keeps the shown images; a failed image request clears the
 * current one.
 */
import { imageData, type ImageGroup, type ImageId } from '../../model/imageData.ts'
import { dropCurrentImage, groupSelection, showStored, waitFor } from './panel.ts'
import { askGroup, askImages, takeGroup, tellLoadFailure } from './requests.ts'

export async function loadGroup(group: ImageGroup): Promise<void> {
  if (group === imageData.currentGroup) return
  await waitFor('imageeditor.wait.load', askGroup(group), {
    done(record) {
      takeGroup(record)
      showStored()
    },
    fail(failure) {
      groupSelection().showGroupDropdown()
      tellLoadFailure(failure)
    },
  })
}

export async function loadImage(id: ImageId): Promise<void> {
  await waitFor('imageeditor.wait.load', askImages({ action: 'getImageDataById', id }), {
    done(record) {
      imageData.initializeData(record)
      showStored()
    },
    fail(failure) {
      dropCurrentImage()
      showStored()
      tellLoadFailure(failure)
    },
  })
}
