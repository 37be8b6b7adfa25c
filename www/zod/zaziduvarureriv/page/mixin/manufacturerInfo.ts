/** What a flag on the drawing leads to: the maker's note on a part, or the choice between that and the part's photos. */
import './manufacturerInfo.css'
import { dialogOf, openDialog } from '../../../global/dialog.ts'
import { createElement, markup, type Markup } from '../../../global/markup.ts'
import { postAction } from '../../../global/postAction.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { message } from '../../../global/zavInstance.ts'
import type { Bitmaps } from '../../older/model/panelEvents.ts'
import { selectionPage as page } from './types.ts'

/**
 * The selectors are not modal, so more than one can be open; all are closed.
 */
export function closeSelectors(): void {
  for (const selector of document.querySelectorAll('.visualFlagDialog')) dialogOf(selector)?.close()
}

/**
 * The class name is also how openVisualSelectorDialog finds the button again to attach its
 * listener.
 */
const choice = (className: string, icon: string, text: string): Markup =>
  markup`<button type="button" class="webButton visualOptionWrapper ${className}"><span class="${icon}"></span>${message(`visualInformation.dialog.${text}`)}</button>`

/** A browser opens no data address in a window of its own. */
function addressOf(png: string): string {
  // atob gives one character for each byte, with a code from 0 to 255, so the codes can be copied
  // as they are. Encoding the string as UTF-8 would turn codes above 127 into two bytes and spoil
  // the picture.
  const bytes = Uint8Array.from(atob(png), (character) => character.charCodeAt(0))
  // The address keeps the blob in memory until it is revoked, which openManufacturerDialog does on
  // closing.
  return URL.createObjectURL(new Blob([bytes], { type: 'image/png' }))
}

export const manufacturerInfo = {
  /** The component gives its flag as a text. */
  openVisualSelectorDialog(etn: string, dvn: number | string, footnote: string, hasBitmap: boolean | string): void {
    const content = createElement(
      markup`<div>${choice('attachmentOptionFlex', 'icon-blueFlag', 'option1')}${choice('manufacturerOptionFlex', 'icon-orangeFlag', 'option2')}</div>`,
    )
    const title = message('visualInformation.dialog.title')
    openDialog({ content, title, class: 'visualFlagDialog', modal: false, width: 350, resizable: false })
    const onChoice = (className: string, open: () => void): void =>
      content.querySelector(`.${className}`)!.addEventListener('click', () => {
        closeSelectors()
        open()
      })
    onChoice('attachmentOptionFlex', () => page().openVisualEditor(dvn))
    // Compared as text, so that true and "true" both count. A plain truth test would also accept
    // the text "false".
    onChoice('manufacturerOptionFlex', () =>
      page().additionalManufacturerInfoDialog(etn, footnote, String(hasBitmap) === 'true'),
    )
  },

  additionalManufacturerInfoDialog(etn: string, footnote: string, hasBitmap: boolean): void {
    // Without a bitmap nothing is asked of the server, and null tells the dialog to leave out the
    // pictures.
    if (!hasBitmap) return page().openManufacturerDialog(footnote, null)
    postAction<Bitmaps>({ componentName: 'zaziduvarureriv.ZODRemoteHelper', action: 'getManufacturerBitmaps', etn })
      .then((bitmaps) => page().openManufacturerDialog(footnote, bitmaps))
      .catch(reportFailure)
  },

  openManufacturerDialog(footnote: string, bitmaps: Bitmaps | null): void {
    // A bitmap that is missing or empty yields an empty array, which flatMap drops, so none, one
    // or two pictures remain.
    const pictures = (['bitmap1', 'bitmap2'] as const).flatMap((name) =>
      bitmaps?.[name] ? { name, address: addressOf(bitmaps[name]) } : [],
    )
    const links = pictures.map(
      ({ name, address }) => markup`<a href="${address}" target="_blank"><img src="${address}" alt="${name}"></a>`,
    )
    // Null bitmaps give no container at all. Two links give the class ending in 2; one link, or
    // none in an answer without pictures, gives the one ending in 1.
    const row = bitmaps && markup`<div class="visualBitmapContainer${links.length === 2 ? 2 : 1}">${links}</div>`
    openDialog({
      content: markup`<div><p class="visualFlagFootnote">${footnote}</p>${row}</div>`,
      title: message('visualInformation.manufacturerDialog.title'),
      class: bitmaps ? 'manufacturerDialog' : 'manufacturerDialog visualDlgNoImage',
      modal: false,
      resizable: false,
      // Not revoked earlier, because the links open the same addresses for as long as the dialog
      // is shown.
      close: () => pictures.forEach(({ address }) => URL.revokeObjectURL(address)),
    })
  },
}
