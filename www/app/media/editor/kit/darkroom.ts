import type { Size } from './crop.ts'
import { develop, type Look } from './develop.ts'

export function newCanvas({ width, height }: Size): CanvasRenderingContext2D {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  return Object.assign(canvas.getContext('2d', { willReadFrequently: true })!, { imageSmoothingQuality: 'high' })
}

function drawn(source: CanvasImageSource, size: Size): CanvasRenderingContext2D {
  const context = newCanvas(size)
  context.drawImage(source, 0, 0, size.width, size.height)
  return context
}

const pixelsOf = (context: CanvasRenderingContext2D): ImageData =>
  context.getImageData(0, 0, context.canvas.width, context.canvas.height)

/** Gives a photo its look, on a canvas whose longer side has at most so many pixels. */
export class Darkroom {
  readonly #photo: HTMLImageElement
  readonly #context: CanvasRenderingContext2D
  #original: ImageData | undefined
  #blurred: Uint8ClampedArray | undefined

  constructor(photo: HTMLImageElement, longestSide = Infinity) {
    this.#photo = photo
    this.#context = drawn(photo, this.#within(longestSide))
  }

  get canvas(): HTMLCanvasElement {
    return this.#context.canvas
  }

  show(look: Look): void {
    const { data, width, height } = (this.#original ??= pixelsOf(this.#context))
    const picture = new ImageData(data.slice(), width, height)
    develop(picture, look, () => (this.#blurred ??= this.#blur()))
    this.#context.putImageData(picture, 0, 0)
  }

  /** By making it tiny and large again: not every web view has a blur for canvases. It looks the same at every size. */
  #blur(): Uint8ClampedArray {
    let small: CanvasImageSource = this.#photo
    for (const side of [384, 192, 96, 192, 384]) small = drawn(small, this.#within(side)).canvas
    return pixelsOf(drawn(small, this.canvas)).data
  }

  #within(longestSide: number): Size {
    const { naturalWidth: width, naturalHeight: height } = this.#photo
    const scale = Math.min(1, longestSide / Math.max(width, height))
    return { width: Math.ceil(width * scale), height: Math.ceil(height * scale) }
  }
}
