/** The one place that writes PDF: A4 sheets with a letterhead and page numbers around the blocks of `blocks.ts` and `photos.ts`. */
import type { WrittenLanguage } from '../language.ts'
import { fileURLToPath } from 'node:url'
import type { Content } from 'pdfmake'
import { FileAnswer } from '../handler.ts'
import { timeZone } from '../localTime.ts'
import { headingLevel, signatureLevel } from './blocks.ts'
import { letteringWith, missingSign, type FontFamily } from './lettering.ts'
import { colours, contentWidth, margin, styles } from './look.ts'
import { roomFor, sheetContent, type SheetText } from './sheetTexts.ts'

/** Begins on a sheet of its own. */
export interface PdfSection {
  title: string
  content: Content[]
}

export interface PdfDocument {
  language: WrittenLanguage
  /** The company that the document comes from. */
  sender: string
  /** What it is about, such as a case number. It stands on every sheet. */
  reference: string
  sections: PdfSection[]
  /** The sender's own: they stand above the letterhead and above the page number. */
  header?: SheetText
  footer?: SheetText
}

const robotoFile = (name: string): string =>
  fileURLToPath(import.meta.resolve(`pdfmake/fonts/Roboto/Roboto-${name}.ttf`))
const dejaVuFile = (name: string): string => fileURLToPath(import.meta.resolve(`dejavu-fonts-ttf/ttf/${name}.ttf`))
const [plain, bold] = [dejaVuFile('DejaVuSans'), dejaVuFile('DejaVuSans-Bold')]

/** The first is that of all texts; the others have what it lacks. */
const fonts = {
  Roboto: {
    normal: robotoFile('Regular'),
    bold: robotoFile('Medium'),
    italics: robotoFile('Italic'),
    bolditalics: robotoFile('MediumItalic'),
  },
  DejaVu: { normal: plain, bold, italics: plain, bolditalics: bold },
}
const fontFiles = Object.values(fonts).flatMap((family) => Object.values(family))

/** The part of the library that knows what a font has. Its types leave it out. */
interface FontShelf {
  provideFont(
    name: string,
    isBold: boolean,
    isItalic: boolean,
  ): { font: { hasGlyphForCodePoint(code: number): boolean } }
}

/** The library is large, and most runs of the server never print. */
async function loadWriter() {
  const { default: pdfmake } = await import('pdfmake')
  pdfmake.setFonts(fonts)
  // Nothing that a user has typed may make the server fetch an address or read a file.
  pdfmake.setUrlAccessPolicy(() => false)
  pdfmake.setLocalAccessPolicy((path) => fontFiles.includes(path))
  const shelf = (await pdfmake.createPdf({ content: '' }).getStream()) as unknown as FontShelf
  const families = Object.keys(fonts).map((name): FontFamily => {
    const { font } = shelf.provideFont(name, false, false)
    return { name, has: (codePoint) => font.hasGlyphForCodePoint(codePoint) }
  })
  return { pdfmake, families }
}
let writer: ReturnType<typeof loadWriter> | undefined

const letterhead = ({ sender, reference }: PdfDocument): Content => ({
  margin: [margin, 32, margin, 0],
  stack: [
    {
      columns: [
        { text: sender, style: 'sender' },
        { text: reference, width: 160, alignment: 'right', marginTop: 3 },
      ],
    },
    { canvas: [{ type: 'line', x1: 0, y1: 6, x2: contentWidth, y2: 6, lineWidth: 1, lineColor: colours.accent }] },
  ],
})

const footerOf = (language: WrittenLanguage, page: number, pages: number): Content => ({
  margin: [margin, 16, margin, 0],
  style: 'label',
  columns: [
    new Date().toLocaleDateString(language === 'de' ? 'de' : 'en-GB', { dateStyle: 'long', timeZone }),
    { text: language === 'de' ? `Seite ${page} von ${pages}` : `Page ${page} of ${pages}`, alignment: 'right' },
  ],
})

const defaultStyle = { fontSize: 9.5, color: colours.text }

/** The library tells a place only while it lays out, so the content is set once, on a sheet without end. */
export async function heightOf(content: Content): Promise<number> {
  const { pdfmake, families } = await (writer ??= loadWriter())
  let height = 0
  await pdfmake
    .createPdf({
      pageSize: { width: contentWidth, height: 100_000 },
      pageMargins: 0,
      defaultStyle,
      styles,
      content: [letteringWith(families).ready(content), { text: '.', id: 'end' }],
      pageBreakBefore({ id, startPosition }) {
        if (id === 'end') height = startPosition.top
        return false
      },
    })
    .getBuffer()
  return height
}

const heightOfSheet = 841.89
const [roomAbove, roomBelow] = [80, 56]

/** Points for the content of each sheet. */
export const roomOn = async ({ header, footer }: Pick<PdfDocument, 'header' | 'footer'>): Promise<number> =>
  heightOfSheet - roomAbove - roomBelow - (await roomFor(header, heightOf)) - (await roomFor(footer, heightOf))

/** At a place of its own, so that a text which is too long pushes nothing aside. */
const placed = (text: SheetText | undefined, top: number): Content[] =>
  text?.markup
    ? [{ columns: [{ width: contentWidth, stack: [sheetContent(text)] }], relativePosition: { x: margin, y: top } }]
    : []

/** Says what became of the signs that no font has, so that nobody takes the sheet for what was written. */
function legendOf(missing: Set<string>, language: WrittenLanguage): Content[] {
  if (missing.size === 0) return []
  const codes = [...missing]
    .slice(0, 40)
    .map((sign) =>
      [...sign]
        .map((character) => `U+${character.codePointAt(0)!.toString(16).toUpperCase().padStart(4, '0')}`)
        .join(' '),
    )
  const meaning =
    language === 'de'
      ? 'steht für Zeichen, die nicht gedruckt werden können'
      : 'stands for characters that cannot be printed'
  return [
    {
      text: `${missingSign} ${meaning}: ${codes.join(', ')}${missing.size > 40 ? ' …' : ''}`,
      style: 'label',
      marginTop: 12,
    },
  ]
}

/** Where the room below the last block no longer fits, the library would add an empty sheet for it. */
function withoutRoomBelow(content: Content): Content {
  if (Array.isArray(content)) return [...content.slice(0, -1), ...content.slice(-1).map(withoutRoomBelow)]
  if (typeof content !== 'object') return content
  const block = { ...content, marginBottom: 0 }
  // The library prefers the list of all four to a single one.
  if ('margin' in block && Array.isArray(block.margin)) {
    const [left, top, right = left] = block.margin
    block.margin = [left, top, right, 0]
  }
  return 'stack' in block && block.stack ? { ...block, stack: [withoutRoomBelow(block.stack)] } : block
}

/** The signs of a text that can't be printed, for the one who has written it. */
export async function missingIn(sections: PdfSection[]): Promise<string[]> {
  const { families } = await (writer ??= loadWriter())
  const { ready, missing } = letteringWith(families)
  for (const { title, content } of sections) ready([title, ...content])
  return [...missing]
}

export async function writePdf(document: PdfDocument): Promise<Uint8Array> {
  const { language, sender, reference, sections, header, footer } = document
  const [above, below] = [await roomFor(header, heightOf), await roomFor(footer, heightOf)]
  const { pdfmake, families } = await (writer ??= loadWriter())
  const { ready, missing } = letteringWith(families)
  const head = (): Content => ready([...placed(header, 32), { stack: [letterhead(document)], marginTop: above }])
  const foot = (page: number, pages: number): Content =>
    ready([...placed(footer, 16), { stack: [footerOf(language, page, pages)], marginTop: below }])
  const content = ready(
    sections.flatMap((section, index): Content[] => [
      { text: section.title, style: 'title', pageBreak: index > 0 ? 'before' : undefined },
      withoutRoomBelow(section.content),
    ]),
  )
  // The library makes them later, when the legend stands.
  head()
  foot(1, 1)
  return pdfmake
    .createPdf({
      info: {
        title: [reference, ...sections.map(({ title }) => title)].join(' · '),
        author: sender,
        // The day, as it stands on the sheets: what is written twice is the same file, and can be recognised.
        creationDate: new Date(new Date().setHours(0, 0, 0, 0)),
      },
      language,
      pageSize: 'A4',
      pageMargins: [margin, roomAbove + above, margin, roomBelow + below],
      defaultStyle,
      styles,
      header: head,
      footer: foot,
      content: [content, ...legendOf(missing, language)],
      // A heading goes with what it announces, also where that has gone to the next sheet as a whole. The last one takes its chapter to a
      // signature that would have a sheet for itself, if both have room there.
      pageBreakBefore: ({ headlineLevel, startPosition }, { getFollowingNodesOnPage, getNodesOnNextPage }) =>
        headlineLevel === headingLevel &&
        (startPosition.verticalRatio > 0.88 ||
          getFollowingNodesOnPage().length === 0 ||
          (startPosition.verticalRatio > 0.15 &&
            getNodesOnNextPage()[0]?.headlineLevel === signatureLevel &&
            getFollowingNodesOnPage().every((node) => node.headlineLevel !== headingLevel))),
    })
    .getBuffer()
}

export const pdfAnswer = async (document: PdfDocument, filename?: string): Promise<FileAnswer> =>
  new FileAnswer(await writePdf(document), 'application/pdf', filename)
