import { CARD_PADDING } from './imageStrip.ts'
import { display } from './zodImgGalleryHelper/display.ts'
import { ZodImgGalleryHelper, type GalleryOptions } from './zodImgGalleryHelper/gallery.ts'
import { menus } from './zodImgGalleryHelper/menus.ts'

export type { ZodImgGalleryHelper }

/** Galleries of the case images, and ready actions for their cards. */
export const zodImgGalleryHelper = {
  CARD_PADDING,
  ...display,
  ...menus,

  /** Draws nothing yet. */
  getInstance: (element: HTMLElement, options: GalleryOptions = {}): ZodImgGalleryHelper =>
    new ZodImgGalleryHelper(element, options),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.zodImgGalleryHelper': typeof zodImgGalleryHelper
  }
}
