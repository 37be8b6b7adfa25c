/** The current image as a file and on paper. */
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

/** Without a margin of the page the browser prints no header and footer. */
const printStyle = '@page { margin: 0 } @media print { body { margin: 1.6cm } } img { max-width: 100% }'

export function printImage(): void {
  const { currentImage, currentGroup } = imageData
  if (!currentImage) return
  const opened = window.open('about:blank', '_new')
  if (!opened) return dialogHelper.showMessage('imageeditor.print.error', 'vehicleRepair.message.errorTitle')
  const page = opened.document
  page.head.replaceChildren(Object.assign(page.createElement('style'), { textContent: printStyle }))
  page.title = imageGroupName(currentGroup ?? '')
  const picture = page.createElement('img')
  picture.addEventListener('load', () => opened.print())
  picture.src = jpegAddress(currentImage)
  page.body.replaceChildren(picture)
}
