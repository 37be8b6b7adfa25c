import { zodImgGalleryHelper, type ZodImgGalleryHelper } from '../../util/zodImgGalleryHelper.ts'

/** All case images in a column, whatever the part; a click opens an image's menu. */
export const posImgGallery = {
  zodImgGalleryHelperInstance: null as ZodImgGalleryHelper | null,

  initialize(element: HTMLElement): void {
    const { getInstance, showMenu, mouseOverAssingedParts } = zodImgGalleryHelper
    posImgGallery.zodImgGalleryHelperInstance = getInstance(element, {
      clickFunction: showMenu,
      mouseOverFunction: mouseOverAssingedParts,
      showEditButton: true,
    })
  },

  setDvn(): void {},
  reload: (): void => posImgGallery.zodImgGalleryHelperInstance?.showGallery(),
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.presenter.positionDetails.posImgGallery': typeof posImgGallery
  }
}
