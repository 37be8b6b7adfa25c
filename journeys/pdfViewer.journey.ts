/** The page that shows a manual as PDF: documents that hold nothing but a scan, or that are locked. */
import pdfmake from 'pdfmake'
import type { Page } from 'playwright'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { writePdf } from '../server/pdf/document.ts'
import { closeBrowser, openDevice, startSystem } from './support.ts'

let system: RunningServer
let page: Page
beforeAll(async () => {
  system = await startSystem()
  page = await (await openDevice()).newPage()
})
beforeEach(async () => void (await page.goto(`${system.address}/pdfViewer.html`)))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/** One sheet, filled by a picture of 16 by 16 points. */
function scanOf(filter: string, hex: string, more = ''): string {
  const stream = (entries: string, content: string) =>
    `<< ${entries} /Length ${content.length} >> stream\n${content}\nendstream`
  const size = '/Width 16 /Height 16 /BitsPerComponent 1 /ColorSpace /DeviceGray'
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 16 16] /Contents 4 0 R /Resources << /XObject << /Scan 5 0 R >> >> >>',
    stream('', '16 0 0 16 0 0 cm /Scan Do'),
    stream(`/Type /XObject /Subtype /Image ${size} /Filter [/ASCIIHexDecode /${filter}] ${more}`, `${hex}>`),
  ]
  return `%PDF-1.7\n${objects.map((object, index) => `${index + 1} 0 obj\n${object}\nendobj\n`).join('')}trailer << /Root 1 0 R >>`
}

const show = (bytes: Uint8Array): Promise<void> =>
  page.evaluate(
    (content) => postMessage({ file: new Blob([Uint8Array.from(content)]) }, location.origin),
    Array.from(bytes),
  )

test.each<[filter: string, hex: string, more?: string, grey?: number]>([
  // Sixteen lines like the white one above them, shown inverted.
  ['CCITTFaxDecode', 'FFFF001001', '/DecodeParms [null << /K -1 /Columns 16 /Rows 16 >>] /Decode [1 0]'],
  // Nothing but the description of a page that is black from the start.
  ['JBIG2Decode', '000000003000010000001300000010000000100000000000000000040000'],
  // A picture without details is as grey as the middle of its range.
  [
    'JPXDecode',
    'FF4FFF510029000000000010000000100000000000000000000000100000001000000000000000000001070101' +
      'FF52000C00000001000004040001FF5C00044040FF90000A00000000000F0001FF9300FFD9',
    '',
    128,
  ],
])('a scan packed by %s is no blank sheet', async (filter, hex, more = '', grey = 0) => {
  await show(Buffer.from(scanOf(filter, hex, more)))
  const middle = () =>
    page.evaluate(() => {
      const canvas = document.querySelector<HTMLCanvasElement>('#sheets canvas')
      return canvas && [...canvas.getContext('2d')!.getImageData(canvas.width / 2, canvas.height / 2, 1, 1).data]
    })
  await expect.poll(middle).toEqual([grey, grey, grey, 255])
})

test('a document with a password says so', async () => {
  // The library has its fonts from the first document on.
  await writePdf({ language: 'en', sender: '', reference: '', sections: [] })
  const locked = await pdfmake.createPdf({ content: 'Locked', userPassword: 'secret' }).getBuffer()
  await show(locked)
  await page.getByText('protected by a password').waitFor()
})
