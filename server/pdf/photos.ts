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

async function photoRows(photos: PdfPhoto[], perRow: number, height: number): Promise<Content[]> {
  const width = (contentWidth - gap * (perRow - 1)) / perRow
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

/** Points that the first sheet has left below a title and its facts, and those that a caption takes. */
const [sheetHeight, captionHeight] = [540, 28]

/** The same with so many on each sheet. */
export async function photoSheets(photos: PdfPhoto[], perSheet: (typeof photosPerSheet)[number]): Promise<Content[]> {
  const perRow = perSheet > 3 ? 2 : 1
  const rows = perSheet / perRow
  const blocks = await photoRows(photos, perRow, sheetHeight / rows - captionHeight)
  return blocks.map((block, row) => ({ stack: [block], pageBreak: row > 0 && row % rows === 0 ? 'before' : undefined }))
}
