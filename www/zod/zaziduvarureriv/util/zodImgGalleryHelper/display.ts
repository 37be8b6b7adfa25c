/** Shows a case image large, and tells what it shows. */
import { createElement, markup } from '../../../global/markup.ts'
import type { RequestFailure } from '../../../global/requests.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import type { ImageId } from '../../model/imageData.ts'
import type { Maybe } from '../../model/records.ts'
import { dvnsOfImage, partName } from '../imageParts.ts'
import { jpegAddress } from '../imageStrip.ts'
import { whenStillWanted } from '../previewWish.ts'

export const componentName = 'zaziduvarureriv.ZidAdRemoteHelper'
/**
 * Looked up at each call, so importing this module doesn't need the controller to be there yet.
 */
export const coordinator = () => use('zod.controller.mainEventController')

/** Pixels from the pointer to what opens beside it. */
export const besidePointer = 5

/** An image that was deleted in another window leaves the galleries. */
export function dropIfDeleted({ status }: RequestFailure): boolean {
  // The result is true only for a 404, which lets a caller tell a deleted image from other
  // failures.
  const isDeleted = status === 404
  if (isDeleted) coordinator().imagesUpdated()
  return isDeleted
}

const requestImage = (id: ImageId) =>
  zavInstance.ajaxCall<string>(
    { componentName, action: 'getImageForId', id },
    { dataType: 'text', cache: false, error: dropIfDeleted },
  )

/**
 * The actions take event and id in the order of a gallery's CardAction, so they can serve as card
 * actions directly. They refer to display by name and not by "this", and so also work when spread
 * into another object or called detached.
 */
export const display = {
  displayImage(_event: Maybe<MouseEvent>, id: ImageId): void {
    // Wrapped before the request is sent: a later wish, or hiding the preview, makes this answer
    // void even if it arrives last.
    const show = whenStillWanted((image: string) =>
      use('zod.view.mainLayout').showImagePreview('image/jpg', image, null, id),
    )
    requestImage(id).done(show)
  },

  displayImageDialog(_event: Maybe<MouseEvent>, id: ImageId): void {
    // Not tied to the latest wish, so each answer opens its dialog.
    requestImage(id).done(display.displayImageData)
  },

  displayImageData(image: string): void {
    const title = message('zozavarudu.lbl.imageView')
    const content = createElement(
      markup`<div class="zidAdImgDisplayDlg"><img src="${jpegAddress(image)}" alt="${title}"></div>`,
    )
    use('zod.util.dialogHelper').openSized(
      { content, title, buttons: [{ id: 'btnExtSelOK', class: 'btn_ok btn32px', click: (dialog) => dialog.close() }] },
      [null, null, null, null],
    )
  },

  mouseOverAssingedParts({ clientX, clientY }: MouseEvent, id: ImageId): void {
    const parts = dvnsOfImage(id).map((dvn) => markup`<p><b>${dvn}</b> ${partName(dvn)}</p>`)
    // With parts the tooltip opens 5 pixels off the pointer, at 105, 45 for a pointer at 100, 40;
    // without parts exactly at the pointer.
    const [heading, offset] =
      parts.length > 0 ? ['zozavarudu.lbl.assingedParts', besidePointer] : ['zozavarudu.lbl.noAssingedParts', 0]
    coordinator().showTooltip(clientX + offset, clientY + offset, markup`<p>${message(heading)}</p>${parts}`, 'image')
  },
}
