import type { Dvn, Maybe } from '../model/records.ts'
import { CARD_PADDING } from './imageStrip.ts'
import { display } from './zodImgGalleryHelper/display.ts'
import { ZodImgGalleryHelper, type CardAction } from './zodImgGalleryHelper/gallery.ts'
import { menus } from './zodImgGalleryHelper/menus.ts'

export type { ZodImgGalleryHelper }

/** Galleries of the case images, and ready actions for their cards. */
export const zodImgGalleryHelper = {
  CARD_PADDING,
  ...display,
  ...menus,

  /** Draws nothing yet. */
  getInstance: (
    element: HTMLElement,
    dvns?: Maybe<Maybe<Dvn>[]>,
    clickFunction?: Maybe<CardAction>,
    mouseOverFunction?: Maybe<CardAction>,
    showAssignment = false,
    showEditButton = false,
  ): ZodImgGalleryHelper =>
    new ZodImgGalleryHelper(element, { dvns, clickFunction, mouseOverFunction, showAssignment, showEditButton }),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.zodImgGalleryHelper': typeof zodImgGalleryHelper
  }
}
