/** What a picture says of itself before its pixels. */
interface PictureHeader {
  type: string
  /** As stored, before any turning. */
  width: number
  height: number
  /** The camera's note of how to turn or mirror it; 1 for upright. */
  orientation: number
}

const startsWith = (view: DataView, start: number, text: string): boolean =>
  [...text].every((letter, index) => view.getUint8(start + index) === letter.charCodeAt(0))

const orientationTag = 0x0112

function orientationIn(view: DataView, start: number): number | undefined {
  const isLittleEndian = startsWith(view, start, 'II')
  const directory = start + view.getUint32(start + 4, isLittleEndian)
  for (let index = 0; index < view.getUint16(directory, isLittleEndian); index++) {
    const entry = directory + 2 + index * 12
    if (view.getUint16(entry, isLittleEndian) === orientationTag) return view.getUint16(entry + 8, isLittleEndian)
  }
  return undefined
}

const isFrameStart = (marker: number): boolean => marker >> 4 === 0xffc && ![0xffc4, 0xffc8, 0xffcc].includes(marker)

function jpegHeader(view: DataView): PictureHeader {
  let orientation: number | undefined
  for (let start = 2; ; start += 2 + view.getUint16(start + 2)) {
    const marker = view.getUint16(start)
    if (marker === 0xffe1 && startsWith(view, start + 4, 'Exif')) orientation ??= orientationIn(view, start + 10)
    if (!isFrameStart(marker)) continue
    const [height, width] = [view.getUint16(start + 5), view.getUint16(start + 7)]
    return { type: 'image/jpeg', width, height, orientation: orientation || 1 }
  }
}

/** Nothing for what is no JPEG, PNG or GIF, or breaks off within its header. */
export function readPictureHeader(bytes: ArrayBuffer): PictureHeader | undefined {
  const view = new DataView(bytes)
  try {
    if (startsWith(view, 0, '\xff\xd8')) return jpegHeader(view)
    if (startsWith(view, 0, '\x89PNG'))
      return { type: 'image/png', width: view.getUint32(16), height: view.getUint32(20), orientation: 1 }
    if (startsWith(view, 0, 'GIF8'))
      return { type: 'image/gif', width: view.getUint16(6, true), height: view.getUint16(8, true), orientation: 1 }
  } catch (error) {
    if (!(error instanceof RangeError)) throw error
  }
  return undefined
}
