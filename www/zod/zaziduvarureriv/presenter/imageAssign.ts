/*
 * Builds the content of a panel with one button for each part that the previewed case image shows,
 * followed by the commands that change them. `display` reads the image and the kind of device from
 * the models and draws everything anew; clicks go on to the main event controller. `initialize`
 * has to supply the element first, as `display` returns without it. The panel's height is added up
 * from constants instead of being measured, so `heights` has to agree with what the styles
 * produce.
 */
import '../css/images.css'
import { createElement, markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { layoutData } from '../model/layoutData.ts'
import { dvnsOfImage, partLabel, waysToAssign } from '../util/imageParts.ts'

/** The frame is title, border and padding. */
const heights = { frame: 48, heading: 14, row: 23, button: 36, forFinger: 44 }

/**
 * Looked up on each click, so that this module can load before the controller is registered.
 */
const coordinator = () => use('zod.controller.mainEventController')

function createButton(className: string, text: string, height: number, click: () => void): HTMLElement {
  const button = createElement(markup`<button type="button" class="${className}" title="${text}">${text}</button>`)
  button.style.height = `${height}px`
  button.addEventListener('click', click)
  return button
}

/** Floats over the preview of a case image: the parts that it shows, and the ways to change them. */
export const imageAssign = {
  element: null as HTMLElement | null,
  displayed: false,
  /** As it was drawn last; the layout gives the panel this size. */
  height: 0,

  initialize(element: HTMLElement): void {
    imageAssign.element = element
    imageAssign.displayed = false
  },

  display(): void {
    const { element } = imageAssign
    const id = layoutData.previewImageId
    // Compared with null and undefined, so that an id of 0 would still count as an image.
    if (!element || id === null || id === undefined) return
    const [row, button] = browserData.touch ? [heights.forFinger, heights.forFinger] : [heights.row, heights.button]
    const parts = dvnsOfImage(id).map((dvn) =>
      createButton('zidAdImageAssignPart', partLabel(dvn), row, () =>
        coordinator().constructionGroupSelected(null, dvn),
      ),
    )
    const ways = waysToAssign().map(({ label, command }) =>
      createButton('zidAdImageAssignButton', message(label), button, () => coordinator()[command](id)),
    )
    const heading = message(parts.length > 0 ? 'zozavarudu.lbl.assingedParts' : 'zozavarudu.lbl.noAssingedParts')
    const body = createElement(markup`<div class="zidAdImageAssignBody"><p>${heading}</p></div>`)
    body.append(...parts, ...ways)
    const title = message('zozavarudu.lbl.assignPartsToImage')
    element.replaceChildren(
      createElement(markup`<div id="zidAdImageAssignTitle" class="zidAdTitle">${title}</div>`),
      body,
    )
    // With a mouse, two parts and one command give 48 + 14 + 2 * 23 + 36 = 144; with touch they
    // give 48 + 14 + 3 * 44 = 194.
    imageAssign.height = heights.frame + heights.heading + parts.length * row + ways.length * button
    imageAssign.displayed = true
  },

  close(): void {
    imageAssign.element?.replaceChildren()
    imageAssign.displayed = false
  },

  // A panel in sight keeps its content, since its rows don't depend on the window; after `close`
  // the next resize draws it again.
  resize(): void {
    if (!imageAssign.displayed) imageAssign.display()
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.imageAssign': typeof imageAssign
  }
}
