import type { RequestFailure } from '../../../global/requests.ts'
import { zodImageData } from '../../model/zodImageData.ts'
import { jpegAddress, type Strip } from '../imageStrip.ts'
import { componentName, dropIfDeleted } from './display.ts'

export const cardPrefix = 'imgGalleryCard'
export const loadingClass = 'zidAdImgGalleryThumbLoading'

/** Milliseconds until the cards in view are looked at, so that resizing and scrolling ask for nothing in passing. */
const checkDelay = 500
const loadsPerCheck = 2

/** Nobody has asked for a thumbnail, so that of a deleted image is not missed. */
function onFailure(failure: RequestFailure): void {
  if (!dropIfDeleted(failure)) zavInstance.ajaxErrorCallback(failure)
}

/** Loads the thumbnails of the cards in view, in the size that they are shown in. */
export class ThumbnailLoader {
  #strip?: Strip
  #size = 0
  /** One that has failed stays here, and so is not asked for again. */
  readonly #loading = new Set<string>()
  #queue: string[] = []
  #timer?: ReturnType<typeof setTimeout>

  /** To be called after each drawing. */
  follow(strip: Strip, size: number): void {
    this.#strip = strip
    this.#size = size
    clearTimeout(this.#timer)
    this.#timer = undefined
    this.#schedule()
    strip.element.addEventListener('scroll', () => this.#schedule())
  }

  #schedule(): void {
    this.#timer ??= setTimeout(() => this.#check(), checkDelay)
  }

  #check(): void {
    this.#timer = undefined
    const { element, horizontal } = this.#strip!
    const [start, end] = horizontal ? (['left', 'right'] as const) : (['top', 'bottom'] as const)
    const view = element.getBoundingClientRect()
    this.#queue = [...element.querySelectorAll(`.imgGalleryCard:has(.${loadingClass})`)]
      .filter((card) => {
        const box = card.getBoundingClientRect()
        return box[start] < view[end] && box[end] > view[start]
      })
      .map(({ id }) => id.slice(cardPrefix.length))
    for (const id of this.#queue.splice(0, loadsPerCheck)) this.#load(id)
  }

  #load(id: string | undefined): void {
    if (id === undefined || this.#loading.has(id)) return
    this.#loading.add(id)
    const size = this.#size
    zavInstance
      .ajaxCall<string>(
        { componentName, action: 'getImageThumbForId', id, size },
        { dataType: 'text', cache: false, global: false, fail: onFailure },
      )
      .done((thumbnail) => thumbnail && this.#take(id, thumbnail, size))
  }

  #take(id: string, thumbnail: string, size: number): void {
    this.#loading.delete(id)
    const record = zodImageData.imageData[id]
    // An image that was deleted meanwhile must not come back.
    if (record || zodImageData.thumbnails[id]) zodImageData.thumbnails[id] = thumbnail
    if (record) record.thumbSize = size
    // Other galleries have cards of the same id.
    const card = this.#strip!.element.querySelector(`#${CSS.escape(cardPrefix + id)}`)
    if (card) card.querySelector('img')!.src = jpegAddress(thumbnail)
    if (card && size !== this.#size) return this.#load(id)
    card?.querySelector(`.${loadingClass}`)?.remove()
    this.#load(this.#queue.shift())
  }
}
