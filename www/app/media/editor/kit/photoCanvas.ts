import { Canvas, FabricImage, PencilBrush, Point, util, type FabricObject } from 'fabric'
import { reactive, shallowRef, watch } from 'vue'
import { clamp, inPixels, turnedCrop, wholePicture, type Crop, type Size } from './crop.ts'
import { Darkroom, newCanvas } from './darkroom.ts'
import type { Look } from './develop.ts'
import { History } from './history.ts'
import { newSticker, newText, paint, placed, textOf, untouchable, type PlacedMark } from './marks.ts'
import { brushWidths, colours } from './stickers.ts'

export type Tool = 'transform' | 'filter' | 'adjust' | 'focus' | 'text' | 'sticker' | 'brush'

/** All that was done to the photo. The photo itself is never touched, so every step can be taken back. */
export interface Edits {
  /** Quarter turns to the right. */
  turns: number
  crop: Crop
  look: Look
  marks: PlacedMark[]
}

const untouched: Edits = { turns: 0, crop: wholePicture, look: { filter: 'none', amounts: {} }, marks: [] }

/** A slider must be followed at once; only the export takes all pixels. */
const previewSide = 1280

/** A photo with its edits on a canvas. Marks are placed in pixels of the whole photo as it is turned now. */
export class PhotoCanvas {
  readonly history: History<Edits>
  readonly choice = reactive({ tool: 'transform' as Tool, colour: colours.red, brushWidth: brushWidths.medium })
  readonly selected = shallowRef<FabricObject>()
  readonly #photo: HTMLImageElement
  readonly #canvas: Canvas
  readonly #preview: Darkroom
  readonly #onStep: () => void
  readonly #stopWatching: () => void
  #room: Size = { width: 1, height: 1 }
  #shownLook = untouched.look

  constructor(
    element: HTMLCanvasElement,
    photo: HTMLImageElement,
    onStep: () => void,
    history = new History(untouched),
  ) {
    this.history = history
    this.#photo = photo
    this.#onStep = onStep
    this.#preview = new Darkroom(photo, previewSide)
    this.#canvas = new Canvas(element, { selection: false, skipOffscreen: false, uniScaleKey: null })
    this.#canvas.freeDrawingBrush = new PencilBrush(this.#canvas)
    this.#placeMarks()
    this.#listen()
    this.#stopWatching = watch(this.choice, () => this.#arrange(), { flush: 'sync' })
  }

  get edits(): Edits {
    return this.history.current
  }

  /** The text of the selected mark, if that is one. */
  get selectedText(): string | undefined {
    return textOf(this.edits.marks.find(({ mark }) => mark === this.selected.value)?.mark)
  }

  get #size(): Size {
    const { naturalWidth: width, naturalHeight: height } = this.#photo
    return this.edits.turns % 2 ? { width: height, height: width } : { width, height }
  }

  /** While it is being cropped, all of the photo shows. */
  get #view() {
    const view = inPixels(this.choice.tool === 'transform' ? wholePicture : this.edits.crop, this.#size)
    return { ...view, side: Math.max(view.width, view.height) }
  }

  fitInto(room: Size): void {
    this.#room = room
    this.#arrange()
  }

  useTool(tool: Tool): void {
    this.deselect()
    this.choice.tool = tool
  }

  /** Makes a step of these changes and of the marks as they are now. */
  change(changes: Partial<Edits> = {}, gesture?: string): void {
    this.history.add({ ...this.edits, marks: this.#canvas.getObjects().map(placed), ...changes }, gesture)
    this.#arrange()
    this.#onStep()
  }

  changeLook(changes: Partial<Look>, gesture?: string): void {
    this.change({ look: { ...this.edits.look, ...changes } }, gesture)
  }

  /** Undoes or redoes a step. */
  go(step: -1 | 1): void {
    this.deselect()
    this.history.go(step)
    this.#placeMarks()
    this.#arrange()
    this.#onStep()
  }

  /** Turns the photo with all that is on it, by quarter turns to the right. */
  turn(quarters: 1 | 3): void {
    let { crop } = this.edits
    let { width, height } = this.#size
    for (let turned = 0; turned < quarters; turned++) {
      for (const mark of this.#canvas.getObjects())
        mark.set({ left: height - mark.top, top: mark.left, angle: mark.angle + 90 })
      crop = turnedCrop(crop)
      ;[width, height] = [height, width]
    }
    this.change({ crop, turns: (this.edits.turns + quarters) % 4 })
  }

  addSticker(outline: string): void {
    this.#add(newSticker(outline, this.#view.side))
    this.change()
  }

  /** Rewrites the selected text, or begins a new one. */
  write(text: string): void {
    if (this.selectedText === undefined) this.#add(newText(text, this.#view.side))
    const mark = this.selected.value!.set({ text })
    const widest = this.#view.width * 0.94
    if (mark.getScaledWidth() > widest) mark.scale(widest / mark.width)
    if (!text) this.#canvas.remove(mark)
    this.change({}, 'writing')
  }

  useColour(colour: string): void {
    this.choice.colour = colour
    this.#changeSelected((mark) => paint(mark, colour))
  }

  resizeSelected(factor: number): void {
    this.#changeSelected((mark) => mark.scale(mark.scaleX * factor))
  }

  turnSelected(degrees: number): void {
    this.#changeSelected((mark) => mark.rotate(mark.angle + degrees))
  }

  removeSelected(): void {
    this.#changeSelected((mark) => this.#canvas.remove(mark))
  }

  deselect(): void {
    this.#canvas.discardActiveObject()
    this.#canvas.requestRenderAll()
  }

  /** The edited picture in the photo's own resolution, as a data URL. */
  export(type: string): string {
    const { look, crop } = this.edits
    const darkroom = new Darkroom(this.#photo)
    darkroom.show(look)
    const part = inPixels(crop, this.#size)
    const context = newCanvas(part)
    context.translate(-part.left, -part.top)
    for (const layer of [this.#layerOf(darkroom), ...this.#canvas.getObjects()]) layer.render(context)
    const picture = context.canvas.toDataURL(type, 0.92)
    // A device that is short of memory gives an empty address in place of an error.
    if (!picture.startsWith('data:image/')) throw new Error('The picture could not be made')
    return picture
  }

  async dispose(): Promise<void> {
    this.#stopWatching()
    // The marks belong to the history, with which another canvas may go on.
    this.#canvas.remove(...this.#canvas.getObjects())
    await this.#canvas.dispose()
  }

  #placeMarks(): void {
    this.#canvas.remove(...this.#canvas.getObjects())
    this.#canvas.add(...this.edits.marks.map(({ mark, pose }) => mark.set(pose)))
  }

  #add(mark: FabricObject): void {
    const { left, top, width, height } = this.#view
    // Each starts a little beside the last one, so that it doesn't hide it.
    const shift = ((this.edits.marks.length % 4) * Math.min(width, height)) / 10
    paint(mark.set({ left: left + width / 2, top: top + height * 0.4 + shift }), this.choice.colour)
    this.#canvas.add(mark)
    this.#canvas.setActiveObject(mark)
  }

  #changeSelected(change: (mark: FabricObject) => void): void {
    if (!this.selected.value) return
    change(this.selected.value)
    this.change()
  }

  #layerOf({ canvas }: Darkroom): FabricImage {
    const { width, height } = this.#size
    const scale = { scaleX: this.#photo.naturalWidth / canvas.width, scaleY: this.#photo.naturalHeight / canvas.height }
    return new FabricImage(canvas, { left: width / 2, top: height / 2, angle: this.edits.turns * 90, ...scale })
  }

  #arrange(): void {
    const canvas = this.#canvas
    const { tool, colour, brushWidth } = this.choice
    const view = this.#view
    const zoom = Math.min(this.#room.width / view.width, this.#room.height / view.height)
    const size = { width: Math.ceil(view.width * zoom), height: Math.ceil(view.height * zoom) }
    if (size.width !== canvas.width || size.height !== canvas.height) canvas.setDimensions(size)
    canvas.backgroundImage = this.#layerOf(this.#preview)
    canvas.setViewportTransform([zoom, 0, 0, zoom, -view.left * zoom, -view.top * zoom])
    canvas.isDrawingMode = tool === 'brush'
    canvas.skipTargetFind = tool !== 'text' && tool !== 'sticker'
    Object.assign(canvas.freeDrawingBrush!, { color: colour, width: (view.side * brushWidth) / 100 })
    canvas.requestRenderAll()
  }

  #moveFocus(point: Point): void {
    const { focus } = this.edits.look
    if (this.choice.tool !== 'focus' || !focus) return
    const layer = this.#layerOf(this.#preview)
    const { x, y } = point.transform(util.invertTransform(layer.calcTransformMatrix()))
    this.changeLook({ focus: { ...focus, x: x / layer.width + 0.5, y: y / layer.height + 0.5 } }, 'focusing')
  }

  #listen(): void {
    const canvas = this.#canvas
    // Once for each frame, however often a slider has moved meanwhile.
    canvas.on('before:render', () => {
      if (this.#shownLook !== this.edits.look) this.#preview.show((this.#shownLook = this.edits.look))
    })
    for (const name of ['selection:created', 'selection:updated', 'selection:cleared'] as const)
      canvas.on(name, () => {
        this.selected.value = canvas.getActiveObject()
        this.history.endGesture()
      })
    canvas.on('path:created', ({ path }) => {
      path.set(untouchable)
      this.change()
    })
    canvas.on('object:modified', () => this.change())
    canvas.on('object:moving', ({ target }) => {
      const { left, top, width, height } = this.#view
      target.setXY(new Point(clamp(target.left, left, left + width), clamp(target.top, top, top + height)))
    })

    let isPressed = false
    canvas.on('mouse:down', ({ scenePoint }) => {
      isPressed = true
      this.#moveFocus(scenePoint)
    })
    canvas.on('mouse:move', ({ scenePoint }) => isPressed && this.#moveFocus(scenePoint))
    canvas.on('mouse:up', () => {
      isPressed = false
      this.history.endGesture()
    })
  }
}
