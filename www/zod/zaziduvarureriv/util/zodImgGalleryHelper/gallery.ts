/*
 * Draws the case images as a strip of cards that can be filtered by parts, clicked and hovered
 * over. Each drawing measures the panel first, derives card sizes from it, builds the cards from
 * the shared image data and then hands the strip to the thumbnail loader. Changes of the filter or
 * of the images lead to a complete new drawing. The owner must set the direction before the first
 * one, because it decides which side is fixed and which follows the picture.
 */
import { createElement, markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { browserData } from '../../model/browserData.ts'
import type { ImageId } from '../../model/imageData.ts'
import type { Dvn, Maybe } from '../../model/records.ts'
import { zodImageData } from '../../model/zodImageData.ts'
import { dvnsOfImage } from '../imageParts.ts'
import {
  CARD_PADDING,
  cardMargin,
  createCard,
  drawStrip,
  fixSize,
  measurePanel,
  naturalSize,
  pictureLength,
  type Strip,
} from '../imageStrip.ts'
import { setStatus, toolbarHelper } from '../toolbarHelper.ts'
import { coordinator, display } from './display.ts'
import { cardPrefix, loadingClass, ThumbnailLoader } from './thumbnails.ts'

export type CardAction = (event: MouseEvent, id: ImageId) => void

export interface GalleryOptions {
  /** The parts by which the cards are filtered and marked. */
  dvns?: Maybe<Maybe<Dvn>[]>
  /**
   * Runs on a single click in place of the preview. A double click then opens the image in a
   * dialog and no longer the editor.
   */
  clickFunction?: Maybe<CardAction>
  /**
   * Runs when the pointer enters a card; leaving or clicking the card hides the tooltip again.
   */
  mouseOverFunction?: Maybe<CardAction>
  /** The parts are the left and the right side of one. */
  showAssignment?: boolean
  showEditButton?: boolean
}

/** Milliseconds for which a further click is awaited. */
const clickDelay = 500

const note = (key: string): HTMLElement => createElement(markup`<p class="zidAdImgGalleryNote">${message(key)}</p>`)

function imageIds(): string[] {
  // Without any image records, the ids of the thumbnails are used. The order is that of texts, so
  // "100" comes before "7".
  const described = Object.keys(zodImageData.imageData)
  return (described.length > 0 ? described : Object.keys(zodImageData.thumbnails)).toSorted()
}

/** A strip with one card for each case image. */
export class ZodImgGalleryHelper {
  /** Set by the owner before it is drawn. */
  horizontal = false
  /** Only the images of the gallery's parts have a card. */
  showAssignedLeft: boolean
  readonly element: HTMLElement
  readonly dvns: Dvn[]
  readonly #options: GalleryOptions
  /**
   * Lives as long as the gallery, across all its drawings.
   */
  readonly #thumbnails = new ThumbnailLoader()
  #strip?: Strip
  /** Of a card across the strip. */
  #crossSize = 0
  /**
   * The series of clicks still waiting for its end; undefined when none is open.
   */
  #clicks?: { id: string; count: number; timer: ReturnType<typeof setTimeout> }

  constructor(element: HTMLElement, options: GalleryOptions) {
    this.element = element
    this.#options = options
    // Drops empty entries, so the remaining parts move up. With only a right side given, one part
    // is left and no side is marked.
    this.dvns = options.dvns?.filter((dvn): dvn is Dvn => Boolean(dvn)) ?? []
    this.showAssignedLeft = this.dvns.length > 0
  }

  showGallery(): void {
    // Must come before cards and options are built, since both take their size from it. A
    // horizontal strip in a panel 114 high gives 110 with a margin of 4, and with a padding of 10
    // a picture box of 100.
    this.#crossSize = Math.floor(measurePanel(this.element)[this.#across]) - cardMargin
    const ids = imageIds()
    const shown = this.showAssignedLeft ? ids.filter((id) => this.#markOf(id)) : ids
    const content = shown.map((id) => this.#createCard(id))
    // The two notes differ: either the filter hides everything, or the case has no images at all.
    if (shown.length === 0)
      content.push(note(ids.length > 0 ? 'zozavarudu.lbl.noAssignedImages' : 'zozavarudu.lbl.noImages'))
    if (this.#options.showEditButton || this.dvns.length > 0) content.unshift(this.#createOptions())
    this.#strip = drawStrip(this.element, 'zidAdImgGallery', this.horizontal, content)
    // Lets others ask for a new drawing by an event on the strip, without holding the gallery.
    this.#strip.element.addEventListener('imagesUpdated', () => this.showGallery())
    this.#thumbnails.follow(this.#strip, this.#crossSize - CARD_PADDING)
  }

  onToggleShowAssigned(): void {
    this.showAssignedLeft = !this.showAssignedLeft
    this.showGallery()
  }

  /**
   * Collects clicks until 500 milliseconds pass without another, then acts once. Even a single
   * click therefore takes effect only after this delay.
   */
  handleMultiClick(event: MouseEvent, id: string): void {
    clearTimeout(this.#clicks?.timer)
    // Two clicks on image 7 count 2. A click on 7 and then on 8 counts 1 for 8, and the action for
    // 7 is lost with its timer.
    const count = this.#clicks?.id === id ? this.#clicks.count + 1 : 1
    const act = (): void => {
      this.#clicks = undefined
      // Its dialog may have been closed meanwhile.
      if (!this.#strip?.element.isConnected) return
      const { clickFunction } = this.#options
      // Any count above one is treated as a double click. Without a clickFunction it opens the
      // editor, which gets the id as a number although the cards carry it as text.
      if (count === 1) (clickFunction ?? display.displayImage)(event, id)
      else if (clickFunction) display.displayImageDialog(event, id)
      else coordinator().editImage(Number(id))
    }
    this.#clicks = { id, count, timer: setTimeout(act, clickDelay) }
  }

  /**
   * The side that the panel fixes for all cards; the other follows each picture.
   */
  get #across() {
    return this.horizontal ? 'height' : 'width'
  }

  get #along() {
    return this.horizontal ? 'width' : 'height'
  }

  #createOptions(): HTMLElement {
    const block = createElement(markup`<div class="zidAdImgOptions"></div>`)
    fixSize(block, this.#across, this.#crossSize)
    fixSize(block, this.#along, browserData.touch ? 50 : this.horizontal ? 36 : 40)
    const add = (id: string, image: string, label: string, click: () => void) =>
      toolbarHelper.addCallbackButton(block, { id, image, label, enforceFlat: true }, click)
    if (this.#options.showEditButton) {
      // No parts are passed as null, not as an empty list.
      const edit = () => coordinator().openImageManagement(this.dvns.length > 0 ? this.dvns : null, null)
      add('zidAdExtSelEditImages', 'btnImageEditor', 'zozavarudu.lbl.imageEditorBtn', edit)
    }
    if (this.dvns.length > 0) {
      const toggle = () => this.onToggleShowAssigned()
      const filter = add('zidAdExtSelImgShowAssignedLeft', 'btnAssigned', 'zozavarudu.lbl.assingedOnly', toggle)
      // Needs no update on a click, as toggling draws the options anew.
      setStatus(filter, this.showAssignedLeft ? 'active' : null)
    }
    return block
  }

  /** None for an image that shows none of the gallery's parts. */
  #markOf(id: string): string | null {
    const assigned = dvnsOfImage(id)
    const matches = this.dvns.map((dvn) => assigned.includes(dvn))
    if (!matches.includes(true)) return null
    const [left, right] = matches
    // The side comes from the position in dvns. For parts 1 and 2, an image of part 1 alone is
    // "Left", one of part 2 alone "Right", one of both has no side.
    const isOneSided = this.#options.showAssignment && matches.length === 2 && left !== right
    return `zidAdImgGalleryCardAssigned${isOneSided ? (left ? 'Left' : 'Right') : ''}`
  }

  #createCard(id: string): HTMLElement {
    const thumbnail = zodImageData.thumbnails[id]
    const record = zodImageData.imageData[id]
    const { width, height, desc, thumbSize } = record ?? {}
    const box = this.#crossSize - CARD_PADDING
    const [card, picture] = createCard(cardPrefix + id, desc || message('imageeditor.lbl.image'), thumbnail)
    const setLength = (length: number) => fixSize(card, this.#along, length + CARD_PADDING)
    fixSize(card, this.#across, this.#crossSize)
    // Without a known size the card starts as long as the box and is corrected once its picture
    // has loaded.
    setLength(width && height ? Math.round(pictureLength({ width, height }, box, this.horizontal)) : box)
    if (!width || !height)
      picture.addEventListener('load', () => {
        setLength(pictureLength(naturalSize(picture), box, this.horizontal))
        // The strip's length has changed, so its scroll buttons may have to appear or go.
        this.#strip?.scrollButtons.updateScrollButtons()
      })
    // Also marks a thumbnail made for another box size, as after a resize. Where there is no
    // record, an existing thumbnail is accepted at any size.
    if (!thumbnail || (record && thumbSize !== box))
      card.append(createElement(markup`<div class="${loadingClass}"></div>`))
    const mark = this.#markOf(id)
    if (mark) card.classList.add(mark)
    card.addEventListener('click', (event) => this.handleMultiClick(event, id))
    const { mouseOverFunction } = this.#options
    if (mouseOverFunction) {
      card.addEventListener('pointerenter', (event) => mouseOverFunction(event, id))
      for (const type of ['pointerleave', 'click']) card.addEventListener(type, () => coordinator().hideTooltip())
    }
    return card
  }
}
