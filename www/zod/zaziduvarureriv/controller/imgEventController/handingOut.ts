/** The current image as a file and on paper. */
import { printPicture } from '../../../global/drawing/printPicture.ts'
import { imageData } from '../../model/imageData.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import { jpegAddress } from '../../util/imageStrip.ts'
import { imageGroupName } from '../../util/imgGroups.ts'
import { canvas, layout } from './panel.ts'

export function exportImage(): void {
  if (!imageData.currentImage) return
  const link = layout().part<HTMLAnchorElement>('imgDownload')
  link.href = jpegAddress(imageData.currentImage)
  link.click()
  link.removeAttribute('href')
}

/** As it is seen, with what has not been saved yet. */
export function printImage(): void {
  const { currentImage, currentGroup, modified } = imageData
  if (!currentImage) return
  const picture = (modified && canvas().getImageData()) || jpegAddress(currentImage)
  if (!printPicture(picture, imageGroupName(currentGroup ?? '')))
    dialogHelper.showMessage('imageeditor.print.error', 'vehicleRepair.message.errorTitle')
}
