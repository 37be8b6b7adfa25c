/*
 * Writes real PDFs and reads the text of each sheet back, so the layout is judged by which words
 * stand on which sheet and in which order. Where a page break matters, a test repeats itself with
 * a growing number of filler lines, so that the block in question meets the end of the sheet at
 * some of them. The content of a sheet is read before its letterhead and footer, and several
 * patterns rely on that.
 */
import { fileURLToPath } from 'node:url'
import type { Content } from 'pdfmake'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { chapter, facts, signature, sums, table } from './blocks.ts'
import { writePdf } from './document.ts'
import { markupContent } from './markup.ts'
import { photoPages } from './photos.ts'
import { readPdf } from './testing/readPdf.ts'

/**
 * One section titled `Bericht`, so the first sheet begins with that word.
 */
const write = (...content: Content[]) =>
  writePdf({ language: 'de', sender: 'Nordlicht', reference: 'HH-1', sections: [{ title: 'Bericht', content }] })

test('every sheet has the letterhead, its number and the head of a table that goes on', async () => {
  const rows = Array.from({ length: 50 }, (_, index) => [`Tür ${index}`, '1,00'])
  const sheets = await readPdf(
    await write(
      facts([
        ['Halter', 'Ελένη Жукова'],
        ['Kennzeichen', undefined],
      ]),
      table([{ title: 'Teil', isWide: true }, { title: 'Preis' }], rows),
    ),
  )
  expect(sheets).toHaveLength(2)
  // `Kennzeichen` has no value, so the table must follow the holder directly. The name in Greek
  // and Cyrillic letters has to come back unchanged.
  expect(sheets[0]).toContain('Bericht Halter Ελένη Жукова Teil Preis Tür 0')
  expect(sheets[1]).toMatch(/^Teil Preis .*Tür 49 1,00 Nordlicht HH-1 .* Seite 2 von 2$/)
})

test('a fact stays with its label, a table with its head, and neither a long word nor a long text pushes anything off the sheet', async () => {
  // Over this range the block moves across the end of the first sheet.
  for (let lines = 54; lines < 62; lines += 1) {
    const blocks = [facts([['Aufbau', 'Kombi']]), table([{ title: 'Aufbau' }], [['Kombi']])]
    // A label parted from its value would match as `Aufbau` alone, and a head printed twice would
    // match twice. The `|` between sheets keeps a label and a value on two sheets from looking
    // like neighbours.
    for (const block of blocks)
      expect((await readPdf(await write('line\n'.repeat(lines), block))).join('|').match(/Aufbau( Kombi)?/g)).toEqual([
        'Aufbau Kombi',
      ])
  }
  // The holder has 544 characters, below the limit of 600 in `blocks.ts`, but 91 lines, above that
  // of 20. So its row may break, and the last line must still be printed.
  const long = facts([
    ['Schadennummer', 'X1234567890'.repeat(9)],
    ['Halter', `${'Zeile\n'.repeat(90)}Ende`],
    ['Zeichen', 'HH-4095'],
  ])
  // The third fact is read before the end of the second, so the long word in the first column has
  // not pushed it away.
  expect((await readPdf(await write(long))).join()).toMatch(/HH-4095.*Ende/)
})

test('a section that fills its sheet is followed by no empty one', async () => {
  const sum = { name: 'Summe', amount: '1,00' }
  const blocks = [facts([['Aufbau', 'Kombi']]), sums([sum]), markupContent('<p>Gruß</p>')]
  for (let lines = 48; lines < 62; lines += 1) {
    // Each kind of block closes a section of its own, as the room below the last block is what
    // could cause an empty sheet.
    const sections = blocks.map((block) => ({ title: 'Bericht', content: ['line\n'.repeat(lines), block] }))
    const sheets = await readPdf(await writePdf({ language: 'de', sender: 'Nordlicht', reference: 'HH-1', sections }))
    // A sheet without content begins with its letterhead, so its text starts with the sender.
    expect(
      sheets.filter((sheet) => sheet.startsWith('Nordlicht')),
      `${lines} lines`,
    ).toEqual([])
  }
})

test('a signature has no sheet for itself: the last chapter comes along, unless it fills one', async () => {
  const bids = (count: number) =>
    table(
      [{ title: 'Bieter' }],
      Array.from({ length: count }, () => ['Hahn']),
    )
  const lastSheet = async (lines: number, count: number) => {
    const end = [...chapter('Gebote', [bids(count)]), signature('Nach bestem Wissen', 'Anna Lindner')]
    const sheets = await readPdf(await write('line\n'.repeat(lines), ...end))
    // The title must not stay behind alone when the chapter moves to the next sheet.
    expect(sheets[0]).toMatch(/^Bericht (line|Gebote)/)
    return sheets.at(-1)
  }
  // Three bids fit beside the signature, so the chapter has to move with it and be read right
  // before it.
  for (let lines = 44; lines < 54; lines += 1) expect(await lastSheet(lines, 3)).toMatch(/Hahn Nach bestem Wissen/)
  // Here the chapter about fills a sheet and there is no text before it. Only the check inside
  // `lastSheet` counts: moving the chapter would leave the title on a sheet by itself.
  for (let count = 28; count < 33; count += 1) await lastSheet(0, count)
})

// In the last case a sign made of two code points becomes one replacement mark. The legend joins
// its codes by a space and parts different signs by commas.
test.each([
  ['1\u202f234,50 €', '1 234,50 €'],
  ['\uf0b7 Tu\u0308r\u2028Scho\u00adner, 20 ㎡', '• Tür Schoner, 20 m²'],
  ['☐ offen ☑ geprüft ✓ → ▪ ⌀ 12', '☐ offen ☑ geprüft ✓ → ▪ ⌀ 12'],
  ['1️⃣ Tür ✅ ⦁ 2️⃣ Haube ❌ ❗', '1 Tür ✔ • 2 Haube ✘ !'],
  ['👍🏽 Bild 中', '� Bild � � steht für Zeichen, die nicht gedruckt werden können: U+1F44D U+1F3FD, U+4E2D'],
])('what the font lacks in %j is printed by something alike, or named', async (text, printed) => {
  // The sender closes the pattern, so nothing may be printed between the expected text and the
  // letterhead.
  expect((await readPdf(await write(text)))[0]).toContain(`Bericht ${printed} Nordlicht`)
})

test('a word of 20,000 letters is set at once, and keeps a table on the sheet', async () => {
  const long = 'x'.repeat(20_000)
  // The word stands once by itself and once in a cell, which makes the 40,000 letters. `Ende` in
  // the column beside it shows that the cell has not pushed its neighbour off.
  const sheets = await readPdf(await write(long, table([{ title: '' }, { title: '' }], [[long, 'Ende']])))
  expect(sheets.join('').match(/x/g)).toHaveLength(40_000)
  expect(sheets.join('')).toContain('Ende')
})

test('six photos of any format fill a sheet', async () => {
  const bytes = await sharp({ create: { width: 400, height: 300, channels: 3, background: 'red' } })
    .webp()
    .toBuffer()
  const photos = Array.from({ length: 7 }, (_, index) => ({ bytes, caption: `Foto ${index + 1}` }))
  const sheets = await readPdf(await write(...(await photoPages(photos))))
  // Each caption has `Foto` once. A sheet without photos would add an `undefined` to the list.
  expect(sheets.map((sheet) => sheet.match(/Foto/g)?.length)).toEqual([6, 1])
})

test('of a photo that broke off, the part that is there is printed', async () => {
  const whole = sharp({ create: { width: 400, height: 300, channels: 3, background: 'red' } })
  // Only the first 80 per cent of the bytes are kept, so the header is there and the end of the
  // picture is missing.
  for (const bytes of [await whole.jpeg().toBuffer(), await whole.png().toBuffer()])
    expect(await photoPages([{ bytes: bytes.subarray(0, bytes.length * 0.8), caption: 'Foto' }])).toHaveLength(1)
  // Bytes that are no picture at all are refused, with the `fault` that the caller gave as the
  // message.
  await expect(photoPages([{ bytes: Buffer.from('text'), caption: 'Foto', fault: 'no picture' }])).rejects.toThrow(
    'no picture',
  )
})

// The first is this test itself, a file that exists, so only the policy can be what stops it. For
// the address too the message has to be that of the policy and not of a failed connection.
test.each([fileURLToPath(import.meta.url), 'http://localhost:1/photo.png'])('does not read %s', async (image) => {
  await expect(write({ image })).rejects.toThrow(/denied by resource access policy/)
})
