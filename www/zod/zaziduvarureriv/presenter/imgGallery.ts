/*
 * Lists the thumbnails of the current image group as cards, with a card for adding files in front
 * where that is allowed. `showGallery` rebuilds the whole list from `imageData`, while
 * `updateSelection` only moves the mark between existing cards. Clicks reach the controller
 * through named actions, and chosen files through a change listener on the host. `initialize` has
 * to run first, since the other methods rely on the host element.
 */
import { action, defineActions } from '../../global/actions.ts'
import { createElement, markup, type Markup } from '../../global/markup.ts'
import { fileAddress } from '../../global/staticRoots.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { imageData } from '../model/imageData.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { jpegAddress } from '../util/imageStrip.ts'
import { scrollButtonHelper, type ScrollButtonHelper } from '../util/scrollButtonHelper.ts'

const actions = () => use('zod.controller.imgEventController')

let element: HTMLElement
/**
 * Belongs to the list drawn last, and is null where the gallery scrolls without extra buttons.
 */
let scrolling: ScrollButtonHelper | null = null

// Registered once, when the module loads; the markup refers to the actions by name, so redrawn
// cards need no listeners of their own.
defineActions({
  'imgGallery.load': ([id]) => actions().load(String(id)),
  // The small button asks about unsaved changes only when files are chosen.
  'imgGallery.add': () => (imageData.sidebarMinimized ? element.querySelector('input')!.click() : actions().upload()),
})

function createAddCard(): Markup {
  const label = message('imageeditor.btn.add')
  // `join` without an argument puts commas between the entries: jpg and png become ".jpg,.png".
  const accepted = imageData.suppExt.map((extension) => `.${extension}`).join()
  return markup`<input type="file" id="imgFileUpload" accept="${accepted}" multiple hidden>
    <button type="button" id="imgAddCard" aria-label="${label}"${action('imgGallery.add')}>
      ${formattingHelper.getSvgImage('buttons', 'btnAdd')}${!imageData.sidebarMinimized && label}
    </button>`
}

function createCard(id: string, place: number): Markup {
  // The narrow sidebar shows the same symbol for each image instead of its thumbnail.
  const picture = imageData.sidebarMinimized
    ? fileAddress('zaziduvarureriv/img/camera.svg')
    : jpegAddress(imageData.thumbnails[id] ?? '')
  return markup`<button type="button" id="imgGalleryCard${id}" class="imgSidebarCard"${action('imgGallery.load', id)}>
    <img src="${picture}" alt="${message('imageeditor.lbl.image')} ${place + 1}">
  </button>`
}

/** The images of the shown group, in the sidebar of the image management. */
export const imgGallery = {
  initialize(host: HTMLElement): void {
    element = host
    // Listens on the host, because `showGallery` replaces the file input, whose change event
    // bubbles up to here.
    element.addEventListener('change', () => actions()._upload())
    imgGallery.showGallery()
  },

  showGallery(): void {
    // Read before the old list goes; on the first call there is no child, and it is 0.
    const scrollTop = element.firstElementChild?.scrollTop ?? 0
    const cards = Object.keys(imageData.thumbnails).toSorted().map(createCard)
    const list = createElement(
      markup`<div class="imgSidebarCards">${imageData.isAddAllowed && createAddCard()}${cards}</div>`,
    )
    element.replaceChildren(list)
    // Only an element that is in the page can be scrolled, so this follows `replaceChildren`. The
    // selection comes afterwards and scrolls further only if the current card is out of sight.
    list.scrollTop = scrollTop
    imgGallery.updateSelection()
    scrolling = imageData.galleryScrolling === 'zav' ? scrollButtonHelper.getInstance(list, 'zidAdScrollToolbar') : null
  },

  updateSelection(): void {
    for (const card of element.querySelectorAll('.imgSidebarCard')) {
      const isCurrent = card.id === `imgGalleryCard${imageData.currentImgId}`
      card.classList.toggle('imgGalleryCardSel', isCurrent)
      // Null removes the attribute from cards that are no longer current.
      card.ariaCurrent = isCurrent ? 'true' : null
      if (isCurrent) card.scrollIntoView({ block: 'nearest' })
    }
  },

  resize: (): void => scrolling?.updateScrollButtons(),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.imgGallery': typeof imgGallery
  }
}
