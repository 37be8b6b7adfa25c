/** A company's own header and footer, and the room that they take on every sheet. */
import type { Content } from 'pdfmake'
import { contentWidth } from './look.ts'
import { markupContent, type Picture } from './markup.ts'
import { pastedPicturesIn } from './pastedPictures.ts'

export interface SheetText {
  markup: string
  /** Centimetres. The height is a least one, so that paper with a printed head can be used; the text takes what it needs. */
  height: number | null
  indent: number | null
  /** By the addresses in the markup, such as a logo. */
  pictures?: Map<string, Picture>
}

const pointsPerCentimetre = 72 / 2.54
/** A third of the sheet for each leaves room for the document, whatever was set. */
const highest = 250
const narrowest = 120

export const withPictures = async (text: SheetText): Promise<SheetText> => ({
  ...text,
  pictures: await pastedPicturesIn(text.markup, highest),
})

/** Made anew for each sheet, since the library writes into what it lays out. */
export const sheetContent = ({ markup, indent, pictures }: SheetText): Content => ({
  stack: [markupContent(markup, (address) => pictures?.get(address))],
  marginLeft: Math.min((indent ?? 0) * pointsPerCentimetre, contentWidth - narrowest),
})

/** Points. `measure` tells how high a content is. */
export async function roomFor(
  text: SheetText | undefined,
  measure: (content: Content) => Promise<number>,
): Promise<number> {
  if (!text) return 0
  const needed = text.markup ? await measure(sheetContent(text)) : 0
  return Math.min(Math.max(needed, (text.height ?? 0) * pointsPerCentimetre), highest)
}
