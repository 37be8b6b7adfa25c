import type { Content } from 'pdfmake'
import sharp from 'sharp'
import { asFarAsReadable } from '../media/pictures.ts'
import { heightOf } from './document.ts'
import { contentWidth } from './look.ts'

export interface PdfPhoto {
  /** In any format that the file store takes. */
  bytes: Uint8Array
  caption: string
  /** What the failure says if the file is no picture. */
  fault?: string
}

const gap = 12
/** Points; these fill a sheet with two, six and twelve photos. */
const heights = { 1: 300, 2: 182, 3: 122 }
const pixelsPerPoint = 2.5

const captionOf = ({ caption }: Pick<PdfPhoto, 'caption'>): Content => ({ text: caption, style: 'label', marginTop: 4 })

/** Upright, and no larger than paper can show: a case's photos as they are would make a file that no mail takes. */
async function picture({ bytes, caption, fault }: PdfPhoto, width: number, height: number): Promise<Content> {
  const jpeg = await sharp(bytes, asFarAsReadable)
    .rotate()
    .resize(Math.round(width * pixelsPerPoint), Math.round(height * pixelsPerPoint), { fit: 'inside' })
    .flatten({ background: 'white' })
    .jpeg()
    .toBuffer()
    .catch((cause: unknown) => Promise.reject(fault ? new Error(fault, { cause }) : cause))
  return {
    stack: [
      { image: `data:image/jpeg;base64,${jpeg.toString('base64')}`, fit: [width, height] },
      captionOf({ caption }),
    ],
  }
}

const widthOf = (perRow: number): number => (contentWidth - gap * (perRow - 1)) / perRow

const inRows = (blocks: Content[], perRow: number): Content[] =>
  Array.from({ length: Math.ceil(blocks.length / perRow) }, (_, row) => ({
    columns: blocks.slice(row * perRow, (row + 1) * perRow),
    columnGap: gap,
    unbreakable: true,
    marginBottom: gap,
  }))

async function photoRows(photos: PdfPhoto[], perRow: number, height: number): Promise<Content[]> {
  const width = widthOf(perRow)
  return inRows(await Promise.all(photos.map((photo) => picture(photo, width, height))), perRow)
}

/** Rows of photos, each with its caption on the same sheet. Fails for a file that is no picture. */
export const photoPages = (photos: PdfPhoto[], perRow: 1 | 2 | 3 = 2): Promise<Content[]> =>
  photoRows(photos, perRow, heights[perRow])

export const photosPerSheet = [1, 2, 3, 4, 6] as const

/** Points that a photo keeps at least beside its caption. */
const leastHeight = 60

/**
 * The same with so many on each sheet. `rooms` are the points that the first sheet has left below what it begins with, and those of a
 * whole one.
 */
export async function photoSheets(
  photos: PdfPhoto[],
  perSheet: (typeof photosPerSheet)[number],
  [first, whole]: [first: number, whole: number],
): Promise<Content[]> {
  const perRow = perSheet > 3 ? 2 : 1
  // All have the same size, so with little room left they begin on the next one.
  const startsBelow = first > whole / 2
  const room = (startsBelow ? first : whole) - 1
  const sheets = Array.from({ length: Math.ceil(photos.length / perSheet) }, async (_, sheet): Promise<Content> => {
    const own = photos.slice(sheet * perSheet, (sheet + 1) * perSheet)
    const height = (room - (await heightOf(inRows(own.map(captionOf), perRow)))) / (perSheet / perRow)
    const stack = await photoRows(own, perRow, Math.max(height, leastHeight))
    // The break that follows would turn room that no longer fits into an empty sheet.
    Object.assign(stack.at(-1)!, { marginBottom: 0 })
    return { stack, pageBreak: sheet > 0 || !startsBelow ? 'before' : undefined }
  })
  return Promise.all(sheets)
}
