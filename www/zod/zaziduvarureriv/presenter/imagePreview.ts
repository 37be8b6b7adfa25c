/*
 * Shows one picture in a scrollable viewport and sizes it by wheel, pinch or call. `display`
 * builds the elements, and the picture's load event then fits it to the panel. Later size changes
 * pass through `place`, which stores the picture's size and margins; `shareAt` reads them back to
 * find which spot of the picture lies under a point. Until the picture is decoded, the sizing
 * methods return without doing anything.
 */
import '../css/images.css'
import { markup, setMarkup } from '../../global/markup.ts'
import { watchDragAndZoom, type Point } from '../../global/widgets/dragZoom.ts'
import { message } from '../../global/zavInstance.ts'
import { layoutData } from '../model/layoutData.ts'
import type { Maybe } from '../model/records.ts'

/** Pixels by which a step of the zoom changes the picture's width. */
const zoomStep = 50

/**
 * Set by `display` and dropped by `close`; each `display` makes new elements, so don't hold on to
 * the old ones.
 */
let shown: { viewport: HTMLElement; picture: HTMLImageElement } | null = null

/** Nothing can be sized before the browser has decoded it. */
const decoded = () => (shown?.picture.naturalWidth ? shown : null)
/**
 * Call it only after `decoded` has answered, as it divides by the natural width. `heightAt(1)` is
 * the ratio of height to width.
 */
const heightAt = (width: number): number => (width * shown!.picture.naturalHeight) / shown!.picture.naturalWidth

function inPanel({ clientX, clientY }: Point): [x: number, y: number] {
  const { left, top } = imagePreview.element!.getBoundingClientRect()
  return [clientX - left, clientY - top]
}

/** Where a point of the panel lies in the picture, as shares of its width and height. */
function shareAt(x: number, y: number): [across: number, down: number] {
  // Uses the scroll position and margins of the last `place`, so it has to run before the next one
  // overwrites them.
  const { scrollLeft, scrollTop } = shown!.viewport
  const { imageLeft, imageTop, imageWidth, imageHeight } = imagePreview
  return [(scrollLeft + x - imageLeft) / imageWidth, (scrollTop + y - imageTop) / imageHeight]
}

/** Centres the picture where it is smaller than the panel, and else brings that place of it under the point. */
function place(width: number, height: number, [across, down] = [0, 0], [x, y] = [0, 0]): void {
  const { viewport, picture } = shown!
  const { clientWidth, clientHeight } = imagePreview.element!
  const [left, top] = [Math.max(0, (clientWidth - width) / 2), Math.max(0, (clientHeight - height) / 2)]
  Object.assign(imagePreview, { imageWidth: width, imageHeight: height, imageLeft: left, imageTop: top })
  // The style comes before `scrollTo`, because the browser limits scrolling to the size that the
  // content has at that moment.
  Object.assign(picture.style, { width: `${width}px`, height: `${height}px`, margin: `${top}px 0 0 ${left}px` })
  // With a width of 1600 and the share 0.5 to be held at x = 400, it scrolls to 800 - 400 = 400.
  // Where the picture fits the panel there is nothing to scroll, and the margins alone place it.
  viewport.scrollTo(across * width - x, down * height - y)
}

/**
 * Width and anchor are taken once, when the pinch starts. The factor is relative to that start, so
 * successive moves don't multiply each other, and the anchor follows the first finger wherever it
 * goes.
 */
function pinch(first: Point): (factor: number, first: Point) => void {
  if (!decoded()) return () => {}
  const startWidth = imagePreview.imageWidth
  const anchor = shareAt(...inPanel(first))
  // A narrow picture that is fitted must not jump when the fingers come down.
  const least = Math.min(startWidth, imagePreview.element!.clientWidth / 2)
  return (factor, finger) => {
    const width = Math.max(least, startWidth * factor)
    if (decoded()) place(width, heightAt(width), anchor, inPanel(finger))
  }
}

/** One picture, large, over the drawing. Points are pixels from the panel's corner; without one its centre is meant. */
export const imagePreview = {
  element: null as HTMLElement | null,
  displayed: false,
  imageWidth: 0,
  imageHeight: 0,
  imageLeft: 0,
  imageTop: 0,

  initialize(element: HTMLElement): void {
    imagePreview.element = element
    imagePreview.close()
  },

  display(): void {
    const { element } = imagePreview
    const { previewImage, previewImageType, previewImageInfo } = layoutData
    if (!element || previewImage === null) return
    setMarkup(
      element,
      markup`<div id="zidAdPreviewImgViewport"><img id="zidAdPreviewImg" alt="${message('imageeditor.lbl.image')}"></div>${
        previewImageInfo && markup`<p id="zidAdManufacturerGraphicsTm">${previewImageInfo}</p>`
      }`,
    )
    shown = { viewport: element.querySelector('div')!, picture: element.querySelector('img')! }
    // Added before `src` is set, so that the load can't be missed. A late load of a replaced
    // picture finds the new one in `shown`, which is why `centerImage` asks `decoded` again.
    shown.picture.addEventListener('load', imagePreview.centerImage)
    shown.picture.src = `data:${previewImageType};base64,${previewImage}`
    watchDragAndZoom(shown.viewport, {
      isIgnored: () => Boolean(layoutData.dragging),
      zoom: (isIn, at) => imagePreview[isIn ? 'zoomIn' : 'zoomOut'](...inPanel(at)),
      pinch,
    })
    imagePreview.displayed = true
  },

  close(): void {
    imagePreview.element?.replaceChildren()
    imagePreview.displayed = false
    shown = null
  },

  centerImage(): void {
    if (!decoded()) return
    const { clientWidth, clientHeight } = imagePreview.element!
    // The largest width at which both sides fit: 300 / 400 = 0.75 in a panel of 800 x 400 gives
    // min(800, 400 / 0.75) = 533. Small pictures are enlarged too.
    const width = Math.min(clientWidth, clientHeight / heightAt(1))
    place(width, heightAt(width))
  },

  resizeImg(width: number, height: number, x?: Maybe<number>, y?: Maybe<number>): void {
    if (!decoded()) return
    const { clientWidth, clientHeight } = imagePreview.element!
    // Only a coordinate that is null or left out falls back to the centre; 0 is the panel's edge
    // and counts.
    const point: [number, number] = [x ?? clientWidth / 2, y ?? clientHeight / 2]
    place(width, height, shareAt(...point), point)
  },

  zoomIn(x?: Maybe<number>, y?: Maybe<number>): void {
    const width = imagePreview.imageWidth + zoomStep
    if (decoded()) imagePreview.resizeImg(width, heightAt(width), x, y)
  },

  zoomOut(x?: Maybe<number>, y?: Maybe<number>): void {
    if (!decoded()) return
    const { clientWidth, clientHeight } = imagePreview.element!
    const width = imagePreview.imageWidth - zoomStep
    const height = heightAt(width)
    // One side over half the panel is enough to allow the step. Otherwise the size stays as it is,
    // instead of being cut to the limit.
    if (width > clientWidth / 2 || height > clientHeight / 2) imagePreview.resizeImg(width, height, x, y)
  },

  // Fits the picture again and so discards the user's zoom; a closed preview is opened if there is
  // a picture for it.
  resize: (): void => (imagePreview.displayed ? imagePreview.centerImage() : imagePreview.display()),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.imagePreview': typeof imagePreview
  }
}
