/** The dialog with the photos of a part or of the vehicle, and the flags that lead to it or to the manufacturer's notes. */
import { createElement, markup } from '../../../../global/markup.ts'
import { openPageDialog, type PageDialogOptions } from '../../../../global/pageDialogs.ts'
import { message } from '../../../../global/zavInstance.ts'
import { load } from '../../../../modules.ts'
import { touchDialogHelpers } from '../../../dialog/touchDialogHelpers.ts'
import { layoutData } from '../../../model/layoutData.ts'
import { ajaxBridge } from '../../model/ajaxBridge.ts'
import { raise, type VisualInfoFlags, type VisualInfoPage } from '../../model/panelEvents.ts'
import { zodInstance } from '../../model/zodClass.ts'

const dialogId = 'visualInformationDialog'
const shareOfWindow = 0.49
/** In a lower window, such as that of a phone on its side, the tools must have few rows. */
const leastHeightForShare = 500

const isOpen = (): boolean => document.getElementById(dialogId) !== null

/** The page stays usable beside the dialog. Another part must wait, or the open photos would be saved under it. */
export function askForVisualInfo(dvn: string): void {
  if (isOpen()) return zavInstance.showInfo('zozavarudu.message.visualInfoIsOpen')
  zodInstance.dvnNo = dvn
  raise('ajaxBridge:openVisualInfo', {})
}

export async function showVisualInfo({ html, fonts }: VisualInfoPage): Promise<void> {
  const dvn = zodInstance.dvnNo
  const [{ cleanMarkup }, tool] = await Promise.all([
    import('../../../../global/cleanMarkup.ts'),
    load('zod.controller.visualInformationController'),
  ])
  if (isOpen()) return
  zodInstance.dvnNo = dvn
  zodInstance.visualFonts = JSON.parse(fonts || '[]') as string[]
  const content = createElement(markup`<div id="${dialogId}">${cleanMarkup(html, { withFields: true })}</div>`)
  const options: PageDialogOptions = {
    title: message('imageeditor.title'),
    modal: false,
    width: (innerHeight < leastHeightForShare ? 1 : shareOfWindow) * innerWidth,
    // Narrower, the rows of tools would wrap and leave no room for the photo.
    minWidth: 560,
    dialogClass: layoutData.isMobile ? '' : 'atRightEdge',
    // The tool inside refuses by cancelling this event.
    mayClose: () => content.dispatchEvent(new Event('beforeClose', { cancelable: true })),
    closed: () => ajaxBridge.readVisualInfoFlag(),
  }
  if (layoutData.isMobile) touchDialogHelpers.getDialogBoxOptionsDefault(content, options)
  openPageDialog(content, options)
  tool.initialise(dvn)
}

export function takeFlags(data: VisualInfoFlags | null): void {
  if (!data) return
  zodInstance.visualInfoDvns = data.visualInfoDvns ?? []
  const hasPhotos = zodInstance.visualInfoDvns.length > 0
  const button = document.getElementById('btnVisualInfo')
  button?.classList.toggle('btnVisualInfoActive', hasPhotos)
  button?.classList.toggle('btnVisualInfo', !hasPhotos)
  if (data.graphicArray) zodInstance.visualInfoImageFlag = data.graphicArray
}

/** Values on an element are texts. */
const valuesOf = ({ dataset: { etn = '', dvn = '', footnote = '', hasBitmap } }: HTMLElement) => ({
  etn,
  dvn,
  footnote,
  hasBitmap: hasBitmap === 'true',
})

export function askForManufacturerInfo(element: HTMLElement): void {
  const { etn, footnote, hasBitmap } = valuesOf(element)
  if (hasBitmap) raise('ajaxBridge:getManufacturerBitmaps', { etn, footnote })
  else raise('ajaxBridge:getManufacturerBitmapsComplete', { bitmaps: null, footnote })
}

export function followFlag(flag: HTMLElement): void {
  if (flag.matches('.visualManufacturerClass.visualFlagClass'))
    raise('ajaxBridge:openVisualSelectorDialog', valuesOf(flag))
  else if (flag.matches('.visualManufacturerClass')) askForManufacturerInfo(flag)
  else askForVisualInfo(valuesOf(flag).dvn)
}
