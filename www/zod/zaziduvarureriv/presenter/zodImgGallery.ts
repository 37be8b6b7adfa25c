/*
 * Ties the image gallery helper to one panel: initialize creates the helper for the element, and
 * reload shows it again in the direction that suits its position. Until initialize has run, reload
 * and resize do nothing.
 */
import { layoutData } from '../model/layoutData.ts'
import { zodImgGalleryHelper, type ZodImgGalleryHelper } from '../util/zodImgGalleryHelper.ts'

/** The case images beside the drawing. */
export const zodImgGallery = {
  zodImgGalleryHelperInstance: null as ZodImgGalleryHelper | null,

  initialize(element: HTMLElement): void {
    const { getInstance, mouseOverAssingedParts } = zodImgGalleryHelper
    zodImgGallery.zodImgGalleryHelperInstance = getInstance(element, {
      mouseOverFunction: mouseOverAssingedParts,
    })
  },

  reload(): void {
    const gallery = zodImgGallery.zodImgGalleryHelperInstance
    if (!gallery) return
    // "top" gives a horizontal gallery, "left" a vertical one.
    gallery.horizontal = layoutData.imageGalleryPos === 'top' || layoutData.imageGalleryPos === 'bottom'
    gallery.showGallery()
  },

  resize: (): void => zodImgGallery.reload(),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.zodImgGallery': typeof zodImgGallery
  }
}
