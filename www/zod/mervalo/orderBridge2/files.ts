/** The spreadsheets that go to a partner and come back. They travel inside the order, in Base64. */
import { saveFile } from '../../global/download.ts'

const workbook = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

const isExcelType = (type: string): boolean => type === workbook || type === 'application/vnd.ms-excel'

/** Where no program for them is installed, a browser knows no type of spreadsheets. */
export const isExcelFile = ({ name, type }: File): boolean => (type ? isExcelType(type) : /\.xlsx?$/i.test(name))

export const readFileAsBase64 = async (file: Blob): Promise<string> =>
  btoa(Array.from(new Uint8Array(await file.arrayBuffer()), (byte) => String.fromCodePoint(byte)).join(''))

export function downloadDocument(base64: string, filename: string): void {
  const bytes = Uint8Array.from(atob(base64.replaceAll(/\s/g, '')), (sign) => sign.codePointAt(0)!)
  saveFile(new File([bytes], filename, { type: workbook }))
}
