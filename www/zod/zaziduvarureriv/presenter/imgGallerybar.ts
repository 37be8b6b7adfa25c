/*
 * Offers two buttons that narrow and widen the sidebar, of which `updateButtons` shows the one
 * that fits `imageData.sidebarMinimized`. `initialize` creates both before the first update.
 */
import { use } from '../../modules.ts'
import { imageData } from '../model/imageData.ts'
import { toolbarHelper } from '../util/toolbarHelper.ts'

/**
 * The order counts: `updateButtons` takes the first as minimize and the second as restore.
 */
const buttons = [
  ['imgMinimizeSidebar', 'btnArrowLeft', 'imageeditor.btn.minimizeSidebar', 'minimizeSidebar'],
  ['imgRestoreSidebar', 'btnArrowRight', 'imageeditor.btn.restoreSidebar', 'restoreSidebar'],
] as const

let shown: HTMLElement[] = []

/** Makes the sidebar of the image management narrow, and wide again. */
export const imgGallerybar = {
  initialize(element: HTMLElement): void {
    element.replaceChildren()
    shown = buttons.map(([id, icon, label, action]) => {
      const run = () => {
        use('zod.controller.imgEventController')[action]()
        // A button that gets hidden loses the focus, so keyboard users are moved to the one now
        // visible.
        shown.find(({ hidden }) => !hidden)?.focus()
      }
      return toolbarHelper.addCallbackButton(element, { id, image: icon, label, enforceFlat: true }, run)
    })
    imgGallerybar.updateButtons()
  },

  updateButtons(): void {
    const [minimize, restore] = shown
    minimize!.hidden = imageData.sidebarMinimized
    restore!.hidden = !imageData.sidebarMinimized
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.imgGallerybar': typeof imgGallerybar
  }
}
