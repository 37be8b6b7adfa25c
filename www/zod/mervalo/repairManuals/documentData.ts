import type { ManualDocument } from './records.ts'

export const isDocument = (reply: Partial<ManualDocument>): reply is ManualDocument =>
  Boolean(reply.data && reply.dataType && reply.contentType)

function decode(base64: string, contentType: ManualDocument['contentType']): string | Blob {
  // A browser tells the kind of a picture by its content.
  if (contentType === 'IMAGE') return `data:image/png;base64,${base64}`
  const bytes = Uint8Array.from(atob(base64), (sign) => sign.charCodeAt(0))
  return contentType === 'HTML' ? new TextDecoder().decode(bytes) : new Blob([bytes], { type: 'application/pdf' })
}

/** What the document's viewer takes: an address, markup, or a PDF file. Empty for data of an unknown kind. */
export function contentOf({ data, dataType, contentType }: ManualDocument): string | Blob {
  if (dataType === 'BASE64') return decode(data.replaceAll(/\s/g, ''), contentType)
  if (dataType === 'TEXT') return data.replaceAll(/[\r\n]/g, '')
  return dataType === 'URL' ? data : ''
}
