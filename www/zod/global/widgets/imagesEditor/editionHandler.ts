import { IText, util, type Canvas, type FabricObject, type TMat2D } from 'fabric'
import { saveFile } from '../../download.ts'
import { printPicture } from '../../drawing/printPicture.ts'
import { UndoHistory } from '../../drawing/undoHistory.ts'
import { pictureOf, setPicture, toJpeg, type Picture } from './canvas.ts'
import { jpegBlob } from './files.ts'
import { RectOverlay } from './shapes.ts'

/** The shapes themselves with what can be changed about them, so that a step is taken back at once and costs no copy of the photo. */
interface State {
  picture: Picture
  shapes: { shape: FabricObject; place: TMat2D; text?: string }[]
}

function isSame(one: State, other: State): boolean {
  const poses = ({ shapes }: State) => JSON.stringify(shapes.map(({ place, text }) => [place, text]))
  return one.picture === other.picture && poses(one) === poses(other)
}

const fullQuality = 0.92

/** The history of the canvas, and the picture as a file and on paper. */
export class EditionHandler {
  readonly #canvas: Canvas
  readonly #steps = new UndoHistory<State>()
  /** The picture as it was loaded. */
  #first: State | undefined

  constructor(canvas: Canvas) {
    this.#canvas = canvas
    for (const name of ['object:finishedDrawing', 'object:modified', 'object:cropped', 'object:cleared'] as const)
      canvas.on(name, () => void (this.#first && this.saveState()))
  }

  saveState(): void {
    const picture = pictureOf(this.#canvas)
    if (!picture) return
    const shapes = this.#canvas
      .getObjects()
      .filter((shape) => !(shape instanceof RectOverlay))
      .map((shape) => ({
        shape,
        place: shape.calcTransformMatrix(),
        ...(shape instanceof IText && { text: shape.text }),
      }))
    const state = { picture, shapes }
    if (!this.#current) this.#first = state
    else if (!isSame(state, this.#current)) this.#steps.add(state)
    this.#announce()
  }

  undo(): void {
    this.#go('undo')
  }

  redo(): void {
    this.#go('redo')
  }

  reset(): void {
    this.#first = undefined
    this.#steps.clear()
    this.#announce()
  }

  removeActiveObjects(): void {
    const selected = this.#canvas.getActiveObjects()
    if (selected.length === 0) return
    this.#canvas.discardActiveObject()
    this.#canvas.remove(...selected)
    this.#canvas.fire('object:cleared')
  }

  exportImg(name = 'image.jpg'): void {
    if (this.#first) saveFile(new File([jpegBlob(toJpeg(this.#canvas, fullQuality))], name, { type: 'image/jpeg' }))
  }

  /** False when the browser refuses the window for it. */
  print(title = ''): boolean {
    return !this.#first || printPicture(toJpeg(this.#canvas, fullQuality), title)
  }

  get #current(): State | undefined {
    return this.#steps.applied.at(-1) ?? this.#first
  }

  #go(direction: 'undo' | 'redo'): void {
    const canvas = this.#canvas
    // A text that is being typed becomes a step first.
    const selected = canvas.getActiveObject()
    if (selected instanceof IText && selected.isEditing) selected.exitEditing()
    if (!this.#steps[direction]()) return
    const { picture, shapes } = this.#current!
    canvas.discardActiveObject()
    canvas.remove(...canvas.getObjects())
    if (picture !== pictureOf(canvas)) setPicture(canvas, picture)
    for (const { shape, place, text } of shapes) {
      if (text !== undefined) shape.set({ text })
      util.applyTransformToObject(shape, place)
      canvas.add(shape)
    }
    // As they are now: placing them has rounded, which must not pass for a change.
    for (const entry of shapes) entry.place = entry.shape.calcTransformMatrix()
    canvas.fire(`edition:${direction}`)
    this.#announce()
  }

  #announce(): void {
    this.#canvas.fire(this.#steps.canUndo ? 'edition:undoEnabled' : 'edition:undoDisabled')
    this.#canvas.fire(this.#steps.canRedo ? 'edition:redoEnabled' : 'edition:redoDisabled')
  }
}
