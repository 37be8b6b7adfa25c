/*
 * Builds the working area of the picture editor and joins its parts: the canvas, the handlers for
 * drawing, history and zoom, and the toolbar that drives them. They all share the one canvas,
 * whose events also lead to the host's `onChange`. Either the picture or a hint is visible: `show`
 * loads a picture and swaps it in, `clear` empties the canvas and brings back the hint.
 */
import { IText, util, type Canvas } from 'fabric'
import { markup, setMarkup } from '../../markup.ts'
import { createCanvas, pictureOf, setPicture, toJpeg } from './canvas.ts'
import { DrawableHandler } from './drawableHandler.ts'
import { EditionHandler } from './editionHandler.ts'
import { jpegName } from './files.ts'
import { tell } from './questions.ts'
import type { Translate } from './records.ts'
import { RectOverlay } from './shapes.ts'
import { showText } from './texts.ts'
import { Toolbar } from './toolbar.ts'
import { ZoomHandler } from './zoomHandler.ts'

interface WorkbenchHost {
  translate?: Translate
  /**
   * Asked at each export or print, since the workbench keeps no name itself.
   */
  nameOfPicture(): string
  onChange(): void
  onDelete?(): unknown
}

/** The canvas with its handlers and its toolbar. It knows one picture, and nothing of the records. */
export class Workbench {
  readonly canvas: Canvas
  /**
   * The toolbar starts from this value and writes each new choice back, and `toJpeg` reads it.
   */
  jpegQuality = 0.8
  readonly #edition: EditionHandler
  readonly #zooming: ZoomHandler
  readonly #toolbar: Toolbar
  readonly #hint: HTMLElement
  readonly #translate: Translate | undefined

  constructor(element: HTMLElement, { translate, nameOfPicture, onChange, onDelete }: WorkbenchHost) {
    setMarkup(
      element,
      markup`<div class="imagesEditorToolbar"></div><div class="imagesEditorStage"><canvas></canvas><p role="status"></p></div>`,
    )
    this.#translate = translate
    this.#hint = element.querySelector('p')!
    const canvas = (this.canvas = createCanvas(element.querySelector('canvas')!))
    const drawing = new DrawableHandler(canvas)
    const edition = (this.#edition = new EditionHandler(canvas))
    const zooming = (this.#zooming = new ZoomHandler(canvas, 0.1, 3))
    // `showText` sets '...' first and the real text once it has come; with no translator the
    // handler's own start text stays.
    if (translate) showText(translate, 'lbl.startText', (text) => (drawing.startText = text))
    this.#toolbar = new Toolbar(element.querySelector('.imagesEditorToolbar')!, {
      canvas,
      drawing,
      zooming,
      jpegQuality: this.jpegQuality,
      onQuality: (quality) => (this.jpegQuality = quality),
      commands: {
        zoomIn: () => zooming.zoomIn(),
        zoomOut: () => zooming.zoomOut(),
        undo: () => edition.undo(),
        redo: () => edition.redo(),
        export: () => edition.exportImg(jpegName(nameOfPicture())),
        print: () => edition.print(nameOfPicture()) || tell('print.error', translate),
        remove: () => edition.removeActiveObjects(),
        ...(onDelete && { delete: onDelete }),
      },
    })
    // A crop frame changes nothing until it is confirmed.
    for (const name of ['object:finishedDrawing', 'object:modified', 'object:removed'] as const)
      canvas.on(name, ({ target }) => void (target instanceof RectOverlay || onChange()))
    for (const name of ['object:cleared', 'object:cropped', 'text:changed', 'edition:undo', 'edition:redo'] as const)
      canvas.on(name, onChange)
    // Comes last, as it uses the toolbar, the edition handler and the hint set up above.
    this.clear()
  }

  get hasPicture(): boolean {
    return pictureOf(this.canvas) !== undefined
  }

  /** Stands in place of the canvas. */
  showHint(key: string): void {
    this.canvas.wrapperEl.hidden = true
    this.#hint.hidden = false
    showText(this.#translate, key, (text) => (this.#hint.textContent = text))
  }

  /** Once it has arrived, and only if it is still wanted then. */
  async show(address: string, isWanted: () => boolean): Promise<void> {
    // Without `crossOrigin` a picture from another origin would taint the canvas, and the browser
    // would refuse to export it.
    const picture = await util.loadImage(address, { crossOrigin: 'anonymous' })
    // The wish may have changed during the load; then nothing on screen is touched.
    if (!isWanted()) return
    this.#hint.hidden = true
    this.canvas.wrapperEl.hidden = false
    setPicture(this.canvas, picture)
    // Works from the canvas's width and height, so it must follow `setPicture`.
    this.#zooming.adapt()
    this.#edition.saveState()
  }

  /** Ends what is being drawn or typed, so that it counts; an unconfirmed crop frame goes. */
  finish(): void {
    const selected = this.canvas.getActiveObject()
    if (selected instanceof IText && selected.isEditing) selected.exitEditing()
    this.#toolbar.endTool()
  }

  toJpeg(): string {
    return toJpeg(this.canvas, this.jpegQuality)
  }

  clear(): void {
    // Typing has to end while the text is still on the canvas.
    this.finish()
    this.canvas.clear()
    this.#edition.reset()
    this.showHint('noImageHint')
  }
}
