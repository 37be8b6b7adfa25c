import type { Content } from 'pdfmake'
import sharp from 'sharp'
import { asFarAsReadable } from '../handlers/media/pictures.ts'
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
      { text: caption, style: 'label', marginTop: 4 },
    ],
  }
}

const widthOf = (perRow: number): number => (contentWidth - gap * (perRow - 1)) / perRow

async function photoRows(photos: PdfPhoto[], perRow: number, height: number): Promise<Content[]> {
  const width = widthOf(perRow)
  const pictures = await Promise.all(photos.map((photo) => picture(photo, width, height)))
  return Array.from({ length: Math.ceil(pictures.length / perRow) }, (_, row) => ({
    columns: pictures.slice(row * perRow, (row + 1) * perRow),
    columnGap: gap,
    unbreakable: true,
    marginBottom: gap,
  }))
}

/** Rows of photos, each with its caption on the same sheet. Fails for a file that is no picture. */
export const photoPages = (photos: PdfPhoto[], perRow: 1 | 2 | 3 = 2): Promise<Content[]> =>
  photoRows(photos, perRow, heights[perRow])

export const photosPerSheet = [1, 2, 3, 4, 6] as const

/** Points that the first sheet has left below a title and its facts, and the least that a photo keeps beside its caption. */
const [sheetHeight, leastHeight] = [540, 60]

/** Points that it takes with the room around it. A letter counts a little more than it does, since lines end with words. */
function captionHeight({ caption }: PdfPhoto, width: number): number {
  const lines = caption.split('\n').map((line) => Math.max(1, Math.ceil((line.length * 4.8) / width)))
  return 18 + 10 * lines.reduce((sum, count) => sum + count, 0)
}

/** The same with so many on each sheet. */
export async function photoSheets(photos: PdfPhoto[], perSheet: (typeof photosPerSheet)[number]): Promise<Content[]> {
  const perRow = perSheet > 3 ? 2 : 1
  const rowHeight = (sheetHeight * perRow) / perSheet
  const sheets = Array.from({ length: Math.ceil(photos.length / perSheet) }, async (_, sheet): Promise<Content> => {
    const own = photos.slice(sheet * perSheet, (sheet + 1) * perSheet)
    const caption = Math.max(...own.map((photo) => captionHeight(photo, widthOf(perRow))))
    const stack = await photoRows(own, perRow, Math.max(rowHeight - caption, leastHeight))
    // The break that follows would turn room that no longer fits into an empty sheet.
    Object.assign(stack.at(-1)!, { marginBottom: 0 })
    return { stack, pageBreak: sheet > 0 ? 'before' : undefined }
  })
  return Promise.all(sheets)
}
