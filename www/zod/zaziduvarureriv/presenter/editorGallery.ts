/*
 * Draws the manufacturer's graphics as a strip of cards and opens a large preview of the one
 * clicked. `showEditorGallery` measures the panel, lets the strip run along its longer side and
 * builds the cards from the data in memory. The large picture is requested only on a click.
 * `strip` keeps the strip drawn last, so that `resize` can update its scroll buttons.
 */
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { REMOTE_HELPER } from '../controller/calculationController/controller.ts'
import { editorGalleryData, type ManufacturerGraphic } from '../model/editorGalleryData.ts'
import type { Lookup, Maybe } from '../model/records.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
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
} from '../util/imageStrip.ts'
import { whenStillWanted } from '../util/previewWish.ts'

/** By the manufacturer's code, for a vehicle whose data name no holder of the rights. */
const tmText: Lookup<string> = { 650: '©Opel Automobile GmbH', 905: '©Volkswagen AG' }

function rightsNotice(): string {
  // The holder named in the vehicle's data comes first, then the table by manufacturer. For 650
  // without a named holder the table's text is used, and for a code in neither the notice is
  // empty.
  const { manufacturerImageCopyright, manufacturer } = vehicleDependentData
  return manufacturerImageCopyright ? `© ${manufacturerImageCopyright}` : (tmText[manufacturer] ?? '')
}

let strip: Strip | undefined

function createImage(index: number, { id, data }: ManufacturerGraphic, size: number, horizontal: boolean): HTMLElement {
  const name = `${message('zozavarudu.lbl.manufacturerGraphic')} ${index + 1}`
  const [card, picture] = createCard(`editorGalleryImg${index}`, name, data)
  // In a horizontal strip the height is the fixed side and the width follows the picture; in a
  // vertical one it is the other way round.
  const [across, along] = horizontal ? (['height', 'width'] as const) : (['width', 'height'] as const)
  fixSize(card, across, size)
  // The length is not known before the picture has loaded, so the card starts out square apart
  // from the padding. The load handler then sets the real length and updates the scroll buttons,
  // because the strip has changed.
  fixSize(card, along, size + CARD_PADDING)
  picture.addEventListener('load', () => {
    fixSize(card, along, pictureLength(naturalSize(picture), size, horizontal) + CARD_PADDING)
    editorGallery.resize()
  })
  card.addEventListener('click', () => editorGallery.showManufacturerGraphic(id))
  return card
}

/** The manufacturer's graphics of the construction group, below its drawing. */
export const editorGallery = {
  element: null as HTMLElement | null,

  initialize(element: HTMLElement): void {
    editorGallery.element = element
    editorGallery.showEditorGallery()
  },

  showEditorGallery(): void {
    const { element } = editorGallery
    if (!element) return
    const { width, height } = measurePanel(element)
    const horizontal = width > height
    // A panel of 600 by 200 gives a horizontal strip with cards of 200 less `cardMargin`.
    const size = Math.min(width, height) - cardMargin
    const graphics = editorGalleryData.manufacturerGraphics ?? []
    const cards = graphics.map((graphic, index) => createImage(index, graphic, size, horizontal))
    strip = drawStrip(element, 'zidAdEditorGallery', horizontal, cards)
  },

  showManufacturerGraphic(id: ManufacturerGraphic['id']): void {
    const show = whenStillWanted(({ [id]: graphic }: Lookup<{ data: string; desc?: Maybe<string> }>) => {
      // The answer is keyed by id. When it holds nothing for this one, no preview opens.
      if (!graphic) return
      const info = rightsNotice() + (graphic.desc ? `\n${graphic.desc}` : '')
      use('zod.view.mainLayout').showImagePreview('image/jpg', graphic.data, info)
    })
    zavInstance
      .ajaxCall<Parameters<typeof show>[0]>(
        { componentName: REMOTE_HELPER, action: 'getManufacturerGraphicForPart', id },
        { dataType: 'json', cache: false },
      )
      .done(show)
  },

  resize: (): void => strip?.scrollButtons.updateScrollButtons(),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.editorGallery': typeof editorGallery
  }
}
