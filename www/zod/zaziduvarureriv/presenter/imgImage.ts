/*
 * Holds the image being edited and turns pointer input into shapes on its sketch. `updateImage`
 * opens the picture asynchronously; until then drawing calls do nothing. `startStroke`, `moveTo`
 * and `click` collect points in image coordinates, `#shape` combines them with the options in
 * `imageData`, and the sketch either previews the result or adds it for good. Changes end in
 * `#updateFlags`, which tells the toolbar what can be undone, redone or saved.
 */
import { endOf, weighted, weightOn, type Point, type Shape, type Tool } from '../../global/drawing/shapes.ts'
import { Sketch } from '../../global/drawing/sketch.ts'
import { ZoomedView } from '../../global/drawing/zoomedView.ts'
import { markup, setMarkup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { imageData } from '../model/imageData.ts'
import { jpegAddress } from '../util/imageStrip.ts'
import { base64Of } from '../util/imgGroups.ts'
import { fontFamilyOf, isFontLoaded, loadFont } from './imgImage/fonts.ts'
import { followPointer } from './imgImage/pointer.ts'

/** The current image, with what the user draws on it. */
class ImgImage {
  currAction: Tool | null = null
  /** Of the shape that is being drawn. */
  currPoints: Point[] = []
  /**
   * Where the pointer was last, in image coordinates; null means that there is nothing to preview.
   */
  #lastPoint: Point | null = null
  #element!: HTMLElement
  #shown: { sketch: Sketch; view: ZoomedView } | null = null
  /** The picture whose decoding is still wanted. */
  #opening: Promise<Sketch> | null = null

  initialize(element: HTMLElement): void {
    this.#element = element
    followPointer(element, this)
    this.updateImage()
  }

  /** Shows the bean's image anew, without a history. */
  updateImage(): void {
    // Cleared before `#changed`, which then finds no sketch and resets the flags for modified,
    // undo and redo.
    this.#shown = this.#opening = null
    this.#changed()
    if (!imageData.currentImage) return this.#showHint('imageeditor.noImageHint')
    // The picture before stays in sight for the moment, which spares a flash after every save.
    const opening = (this.#opening = Sketch.open(jpegAddress(imageData.currentImage)))
    opening.then(
      (sketch) => {
        // Only the latest opening may take effect: if a second image is requested while the first
        // is still decoding, the first result is dropped here, whichever finishes first.
        if (opening !== this.#opening) return
        this.#shown = { sketch, view: new ZoomedView(this.#element, sketch.canvas, sketch.tmpCanvas) }
        this.#element.ariaBusy = null
      },
      () => opening === this.#opening && this.#showHint('imageeditor.unreadableHint'),
    )
    // Promise callbacks run after this method has returned, so they can't clear the mark before it
    // is set.
    this.#element.ariaBusy = 'true'
  }

  #showHint(key: string): void {
    setMarkup(this.#element, markup`<p class="imgHint">${message(key)}</p>`)
    this.#element.ariaBusy = null
  }

  /** A JPEG data address. */
  getImageData = (): string | null => this.#shown?.sketch.toJpeg() ?? null

  resize = (): void => this.#shown?.view.resize()
  fitToScreen = (): void => this.#shown?.view.fitToScreen()
  originalSize = (): void => this.#shown?.view.originalSize()
  zoomIn = (): void => this.#shown?.view.zoomIn()
  zoomOut = (): void => this.#shown?.view.zoomOut()

  startAction(tool: Tool | null): void {
    // Has to precede the change of tool, because `#isClosable` looks at the tool that drew the
    // points.
    this.finishShape()
    this.currAction = tool
    this.#element.toggleAttribute('data-drawing', tool !== null)
    this.optionsChanged()
  }

  cancelAction = (): void => this.startAction(null)

  optionsChanged(): void {
    // Draws at once with the font at hand, and again below when the chosen one has arrived.
    this.#preview()
    if (this.currAction !== 'text' || isFontLoaded(imageData.font)) return
    loadFont(imageData.font)
      .then(() => this.#preview())
      .catch(reportFailure)
  }

  /** A polygon that lacks only its closing is kept; any other shape that is half drawn goes. */
  finishShape(): void {
    // The first corner serves as the last position, which closes the polygon. `#changed` then
    // drops the collected points of whatever tool was used.
    if (this.#isClosable) this.#shown?.sketch.add(this.#shape('polygon', this.currPoints[0]!))
    this.#changed()
  }

  /** Drops the shape that is being drawn. */
  abandon(): void {
    // A new array instead of an emptied one, because a shape just added was built with the old
    // one.
    this.currPoints = []
    this.#lastPoint = null
    this.#preview()
  }

  startStroke(clientX: number, clientY: number): void {
    if (this.#shown) this.currPoints = [this.#shown.view.calcImgPos(clientX, clientY)]
  }

  moveTo(clientX: number, clientY: number): void {
    if (!this.#shown || !this.currAction) return
    const point = (this.#lastPoint = this.#shown.view.calcImgPos(clientX, clientY))
    // Only the pen gathers points while moving, and only after `startStroke` has set a first one,
    // so hovering draws nothing. A repeated position is skipped.
    const last = this.currAction === 'pen' && this.currPoints.at(-1)
    if (last && (last[0] !== point[0] || last[1] !== point[1])) this.currPoints.push(point)
    this.#preview()
  }

  /** Adds a point to the shape or finishes it. `reach` is how near to a corner of a polygon ends it, in window pixels. */
  click(clientX: number, clientY: number, reach: number): void {
    const { currAction: tool, currPoints: points } = this
    if (!this.#shown || !tool) return
    const { sketch, view } = this.#shown
    const point = view.calcImgPos(clientX, clientY)
    // Converts `reach` from window to image pixels, with the zoom in percent: 5 px at a zoom of 50
    // are 10 pixels of the image.
    const end = endOf(tool, points, point, (reach * 100) / view.zoom)
    if (tool === 'text' && !isFontLoaded(imageData.font)) this.#addWithFont(sketch, point).catch(reportFailure)
    else if (end) {
      sketch.add(this.#shape(tool, end))
      this.#changed()
    } else if (tool !== 'pen') {
      // `points` is the same array as `currPoints`, so the shape in progress grows with it.
      points.push(point)
      this.#updateFlags()
      // A finger doesn't hover, and is to see what it has set.
      this.moveTo(clientX, clientY)
    }
  }

  /** A canvas doesn't wait for a font, and would burn another one into the photo. */
  async #addWithFont(sketch: Sketch, point: Point): Promise<void> {
    const layout = use('zod.view.imagesLayout')
    const { $element } = layout
    layout.showWaitScreen()
    await loadFont(imageData.font)
    // While the font was loading, the view may have been closed or built anew; the text then
    // belongs to nothing in sight and is dropped.
    if (layout.$element !== $element) return
    layout.hideWaitScreen()
    sketch.add(this.#shape('text', point))
    this.#changed()
  }

  undo(): void {
    // A shape in progress counts as the latest step: `#changed` drops it, and the sketch's own
    // history stays as it is.
    if (this.currPoints.length === 0) this.#shown?.sketch.undo()
    this.#changed()
  }

  redo(): void {
    if (!this.#shown?.sketch.history.canRedo) return
    this.#shown.sketch.redo()
    this.#changed()
  }

  rotateLeft = (): void => this.#rotateImage(270)
  rotateRight = (): void => this.#rotateImage(90)

  #rotateImage(degrees: 90 | 270): void {
    if (!this.#shown) return
    const { sketch, view } = this.#shown
    // Comes before the rotation, so that a polygon ready to be closed is added in the orientation
    // in which it was drawn.
    this.finishShape()
    sketch.rotate(degrees)
    imageData.currentImage = base64Of(sketch.toJpeg())
    // A quarter turn swaps width and height, so the old zoom may no longer fit.
    view.fitToScreen()
    this.#changed()
  }

  #shape(action: Tool, lastPos: Point): Shape {
    const { lineColor: line, fillColor: fill, lineWidth: width, fontSize } = imageData
    const text = imageData.text ?? message('imageeditor.toolbox.tooltip.defaultText')
    const font = fontFamilyOf(imageData.font)
    const shape = { action, points: this.currPoints, lastPos, line, fill, width, font, fontSize, text }
    // Needs an opened image, which its callers make sure of.
    return weighted(shape, weightOn(this.#shown!.sketch.canvas))
  }

  #preview(): void {
    // Without an image the optional chaining skips the argument too, so `#shape` isn't reached.
    this.#shown?.sketch.preview(this.currAction && this.#lastPoint && this.#shape(this.currAction, this.#lastPoint))
  }

  get #isClosable(): boolean {
    // Three corners are the least that enclose an area.
    return this.currAction === 'polygon' && this.currPoints.length > 2
  }

  #changed(): void {
    this.abandon()
    this.#updateFlags()
  }

  #updateFlags(): void {
    const sketch = this.#shown?.sketch
    // A closable polygon counts as a change already, because `finishShape` would keep it.
    imageData.modified = this.#isClosable || (sketch?.isModified ?? false)
    imageData.undoPossible = this.currPoints.length > 0 || (sketch?.history.canUndo ?? false)
    imageData.redoPossible = sketch?.history.canRedo ?? false
    // Comes last, so that the toolbar finds the new flags.
    use('zod.controller.imgEventController').updateToolbar()
  }
}

export type { ImgImage }
export const imgImage = new ImgImage()

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.imgImage': ImgImage
  }
}
