/** A row or column of picture cards that fills a panel and scrolls. */
import '../css/images.css'
import { createElement, markup } from '../../global/markup.ts'
import { scrollButtonHelper, type ScrollButtonHelper } from './scrollButtonHelper.ts'

/** Border and padding of a card, on both sides together. */
export const CARD_PADDING = 10
/** Across the strip, beside a card. */
export const cardMargin = 4
const leastPanelSize = 50

interface Size {
  width: number
  height: number
}

export interface Strip {
  element: HTMLElement
  horizontal: boolean
  scrollButtons: ScrollButtonHelper
}

/** The address under which the browser shows a picture that the server gave as base64. */
export const jpegAddress = (base64: string): string => `data:image/jpg;base64,${base64}`

export function measurePanel(panel: HTMLElement): Size {
  const { width, height } = panel.getBoundingClientRect()
  return { width: Math.max(leastPanelSize, width), height: Math.max(leastPanelSize, height) }
}

/** Of a picture along the strip, in a square box: never longer than the box or than the picture itself. */
export function pictureLength({ width, height }: Size, box: number, horizontal: boolean): number {
  const [along, across] = horizontal ? [width, height] : [height, width]
  return Math.min(along, across > along ? (along * box) / across : box)
}

export function fixSize({ style }: HTMLElement, side: keyof Size, pixels: number): void {
  for (const name of [side, `min-${side}`]) style.setProperty(name, `${pixels}px`)
}

/** Takes the place of all that the panel holds. Every layout pass draws anew, so it goes on where the strip before was scrolled to. */
export function drawStrip(panel: HTMLElement, className: string, horizontal: boolean, content: HTMLElement[]): Strip {
  const { scrollLeft = 0, scrollTop = 0 } = panel.querySelector('.zidAdCardStrip') ?? {}
  const direction = horizontal ? 'horizontal' : 'vertical'
  const element = createElement(markup`<div class="${className} zidAdCardStrip" data-direction="${direction}"></div>`)
  element.append(...content)
  panel.replaceChildren(element)
  const scrollButtons = scrollButtonHelper.getInstance(element, 'zidAdScrollToolbar')
  scrollButtons.setDirection(horizontal)
  element.scrollTo(scrollLeft, scrollTop)
  scrollButtons.updateScrollButtons()
  return { element, horizontal, scrollButtons }
}

export function createCard(id: string, name: string, base64: string | undefined): [HTMLElement, HTMLImageElement] {
  const card = createElement(
    markup`<button type="button" id="${id}" class="imgGalleryCard" aria-label="${name}"><img class="zidAdImgGalleryThumb" alt=""></button>`,
  )
  const picture = card.querySelector('img')!
  if (base64) picture.src = jpegAddress(base64)
  return [card, picture]
}

export const naturalSize = (picture: HTMLImageElement): Size => ({
  width: picture.naturalWidth,
  height: picture.naturalHeight,
})
