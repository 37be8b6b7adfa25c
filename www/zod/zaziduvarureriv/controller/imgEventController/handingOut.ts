/** The current image as a file and on paper. */
import { printPicture } from '../../../global/drawing/printPicture.ts'
import { imageData } from '../../model/imageData.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import { jpegAddress } from '../../util/imageStrip.ts'
import { imageGroupName } from '../../util/imgGroups.ts'
import { layout } from './panel.ts'

export function exportImage(): void {
  if (!imageData.currentImage) return
  const link = layout().part<HTMLAnchorElement>('imgDownload')
  link.href = jpegAddress(imageData.currentImage)
  link.click()
  link.removeAttribute('href')
}

export function printImage(): void {
  const { currentImage, currentGroup } = imageData
  if (currentImage && !printPicture(jpegAddress(currentImage), imageGroupName(currentGroup ?? '')))
    dialogHelper.showMessage('imageeditor.print.error', 'vehicleRepair.message.errorTitle')
}
