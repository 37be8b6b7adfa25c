/** Each character gives its low eight bits. */
function bytesOf(text: string): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(text.length)
  for (let index = 0; index < text.length; index++) bytes[index] = text.charCodeAt(index)
  return bytes
}

/** Throws when the text is no Base64. */
export function b64toBlob(b64Data: string, contentType = '', sliceSize = 512): Blob {
  const decoded = atob(b64Data)
  const slices = []
  // 1300 decoded characters give slices of 512, 512 and 276; an empty text gives none, and so an
  // empty blob. `sliceSize` must be above zero, or the loop would not advance.
  for (let start = 0; start < decoded.length; start += sliceSize)
    slices.push(bytesOf(decoded.slice(start, start + sliceSize)))
  return new Blob(slices, { type: contentType })
}

export async function haveSameBytes(one: Blob, other: Blob): Promise<boolean> {
  // Needed for more than speed: `every` below looks only at the bytes of `one`, so a mere
  // beginning of `other` would pass as equal.
  if (one.size !== other.size) return false
  const [bytes, others] = [new Uint8Array(await one.arrayBuffer()), new Uint8Array(await other.arrayBuffer())]
  return bytes.every((byte, index) => byte === others[index])
}

export function dataURItoBlob(dataURI: string): Blob {
  const comma = dataURI.indexOf(',')
  const header = dataURI.slice(0, comma)
  const content = dataURI.slice(comma + 1)
  const type = header.slice(header.indexOf(':') + 1).split(';')[0]
  if (header.includes('base64')) return b64toBlob(content, type)
  // Each escape becomes one byte, '%FF' for example 255, where `decodeURIComponent` would throw on
  // bytes that are not UTF-8.
  const decoded = content.replace(/%([\da-f]{2})/gi, (_, digits: string) => String.fromCharCode(parseInt(digits, 16)))
  return new Blob([bytesOf(decoded)], { type })
}
