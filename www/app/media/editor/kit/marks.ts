import { FabricText, Path, util, type FabricObject } from 'fabric'
import { colours, isSolid } from './stickers.ts'

/** Handles for a finger: few, large, and clear of the mark. */
const handled = {
  objectCaching: false,
  lockScalingFlip: true,
  padding: 14,
  cornerSize: 22,
  touchCornerSize: 48,
  cornerStyle: 'circle',
  transparentCorners: false,
  cornerColor: 'white',
  cornerStrokeColor: 'black',
  borderColor: 'white',
  borderScaleFactor: 2,
} as const

function withCorners<Mark extends FabricObject>(mark: Mark): Mark {
  mark.setControlsVisibility({ ml: false, mt: false, mr: false, mb: false })
  return mark
}

/** `side` is the longer side of what is shown: a mark starts equally large on the screen, however far the photo is cropped. */
export const newText = (text: string, side: number): FabricText =>
  withCorners(new FabricText(text, { ...handled, fontFamily: 'sans-serif', fontWeight: 'bold', fontSize: side / 20 }))

export const newSticker = (outline: string, side: number): Path =>
  withCorners(
    new Path(outline, {
      ...handled,
      fill: isSolid(outline) ? 'black' : null,
      scaleX: side / 400,
      scaleY: side / 400,
      strokeWidth: side / 110,
      strokeUniform: true,
      strokeLineCap: 'round',
      strokeLineJoin: 'round',
    }),
  )

export const textOf = (mark: FabricObject | undefined): string | undefined =>
  mark instanceof FabricText ? mark.text : undefined

/** A text stands on a plate of its colour, so that it can be read on any photo. */
export function paint(mark: FabricObject, colour: string): void {
  const isLight = colour === colours.white || colour === colours.yellow
  if (mark instanceof FabricText) mark.set({ backgroundColor: colour, fill: isLight ? 'black' : 'white' })
  else mark.set({ stroke: colour, fill: mark.fill && colour })
}

/** The box around a stroke would catch the taps that are meant for texts and stickers. */
export const untouchable = { selectable: false, evented: false, objectCaching: false } as const

/** For marks that were stored as records of the library. */
export async function revived(records: object[]): Promise<FabricObject[]> {
  const marks = await util.enlivenObjects<FabricObject>(records)
  return marks.map((mark) => (mark.selectable ? withCorners(mark.set(handled)) : mark.set(untouchable)))
}

/** A mark with all that can be changed about it, as it is at one moment. */
export interface PlacedMark {
  mark: FabricObject
  pose: object
}

export function placed(mark: FabricObject): PlacedMark {
  const { left, top, angle, scaleX, scaleY, fill, stroke, backgroundColor } = mark
  const text = mark instanceof FabricText && { text: mark.text }
  return { mark, pose: { left, top, angle, scaleX, scaleY, fill, stroke, backgroundColor, ...text } }
}
