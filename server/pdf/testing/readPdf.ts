import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'

/** The words of each sheet, in the order in which they were written. */
export async function readPdf(bytes: Uint8Array | ArrayBuffer): Promise<string[]> {
  const loading = getDocument({ data: new Uint8Array(bytes).slice() })
  const pdf = await loading.promise
  const sheets: string[] = []
  for (let number = 1; number <= pdf.numPages; number += 1) {
    const { items } = await (await pdf.getPage(number)).getTextContent()
    const words = items.map((item) => ('str' in item ? item.str : ''))
    sheets.push(words.join(' ').replaceAll(/\s+/g, ' ').trim())
  }
  await loading.destroy()
  return sheets
}
