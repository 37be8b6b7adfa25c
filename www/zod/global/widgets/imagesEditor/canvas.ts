/** The canvas that the handlers share, and the events by which they talk. One unit of it is one pixel of the picture. */
import { Canvas, FabricImage, PencilBrush, type FabricObject } from 'fabric'

/** As the editor's fields hold them. */
export type DrawingOptions = Partial<Record<'stroke' | 'fill' | 'strokeWidth' | 'fontFamily' | 'fontSize', string>>

type Notice = Record<string, never>

declare module 'fabric' {
  interface CanvasEvents {
    'object:finishedDrawing': { target?: FabricObject }
    'object:cropped': Notice
    'object:cleared': Notice
    'options:modified': DrawingOptions
    'edition:undo': Notice
    'edition:redo': Notice
    'edition:undoDisabled': Notice
    'edition:undoEnabled': Notice
    'edition:redoDisabled': Notice
    'edition:redoEnabled': Notice
    'zoom:changed': { zoom: number }
  }
}

export const fromCorner = { originX: 'left', originY: 'top' } as const

export function createCanvas(element: HTMLCanvasElement): Canvas {
  // A dense screen would multiply the pixels of a photo that has millions already.
  const canvas = new Canvas(element, { enableRetinaScaling: false, allowTouchScrolling: true })
  canvas.freeDrawingBrush = new PencilBrush(canvas)
  return canvas
}

export type Picture = HTMLImageElement | HTMLCanvasElement

export const pictureOf = ({ backgroundImage }: Canvas): Picture | undefined =>
  (backgroundImage as FabricImage | undefined)?.getElement() as Picture | undefined

/** The canvas takes the picture's size. */
export function setPicture(canvas: Canvas, picture: Picture): void {
  const backgroundImage = new FabricImage(picture, { ...fromCorner, left: 0, top: 0 })
  // In a JPEG what is transparent would turn black.
  canvas.set({ backgroundImage, backgroundColor: 'white' })
  canvas.setDimensions({ width: backgroundImage.width, height: backgroundImage.height }, { backstoreOnly: true })
  canvas.requestRenderAll()
}

/** Pixels of the screen for one of the picture. */
export const shownScale = (canvas: Canvas): number => canvas.upperCanvasEl.clientWidth / canvas.width || 1

/** With all that is drawn on it, as a data address. */
export function toJpeg(canvas: Canvas, quality: number): string {
  const address = canvas.toDataURL({ format: 'jpeg', quality, multiplier: 1 })
  // A device that is short of memory gives an empty address in place of an error.
  if (!address.startsWith('data:image/')) throw new Error('The picture could not be made')
  return address
}
