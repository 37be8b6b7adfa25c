/** A pasted text only names its pictures. Those that others can't reach are taken from the clipboard, as far as it has them. */

/** Pixels; paper shows no more, and the text is sent with each save. */
const largest = 1280

async function addressOf(file: Blob): Promise<string> {
  const picture = await createImageBitmap(file)
  const scale = Math.min(1, largest / Math.max(picture.width, picture.height))
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: Math.round(picture.width * scale), height: Math.round(picture.height * scale) })
  const context = canvas.getContext('2d')!
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const [exact, photo] = [canvas.toDataURL('image/png'), canvas.toDataURL('image/jpeg', 0.85)]
  return exact.length < photo.length ? exact : photo
}

const inHex = /\\(png|jpeg)blip(?:\\[a-z]+-?\d*|\{[^{}]*\}|\s)*([\da-f\s]+)\}/gi

/** Word processors put the pictures themselves only into this form of the text. */
function picturesInRtf(text: string): Blob[] {
  return [...text.matchAll(inHex)].map(([, kind, digits]) => {
    const hex = digits!.replaceAll(/\s/g, '')
    const bytes = Uint8Array.from({ length: hex.length / 2 }, (_, index) =>
      Number.parseInt(hex.slice(2 * index, 2 * index + 2), 16),
    )
    return new Blob([bytes], { type: `image/${kind!.toLowerCase()}` })
  })
}

export interface PastedText {
  nodes: Node[]
  /** Empty texts that stand where a picture is missing. */
  gaps: Text[]
}

/**
 * Gives the text with its pictures, or nothing if it has none that need help. `read` makes the clipboard's markup safe, and `isReachable`
 * says whether a picture can stay as it is. The clipboard can only be read at once, the pictures in it take a moment.
 */
export function pasteWithPictures(
  clipboard: DataTransfer,
  read: (html: string) => HTMLElement,
  isReachable: (picture: HTMLImageElement) => boolean,
): Promise<PastedText> | undefined {
  const files = [...clipboard.files].filter(({ type }) => type.startsWith('image/'))
  const html = clipboard.getData('text/html')
  const text = read(html || '<img>'.repeat(files.length))
  const pictures = [...text.querySelectorAll('img')].filter((picture) => !isReachable(picture))
  if (pictures.length === 0) return undefined
  // Beside words, a file may be a picture of them all.
  const own = text.textContent.trim() ? [] : files
  const found = own.length > 0 ? own : picturesInRtf(clipboard.getData('text/rtf'))
  return fill(text, pictures, found.length === pictures.length ? found : [])
}

async function fill(text: HTMLElement, pictures: HTMLImageElement[], found: Blob[]): Promise<PastedText> {
  const gaps: Text[] = []
  for (const [index, picture] of pictures.entries()) {
    const address = found[index] && (await addressOf(found[index]).catch(() => undefined))
    if (address) {
      picture.src = address
      continue
    }
    const gap = new Text()
    picture.replaceWith(gap)
    gaps.push(gap)
  }
  const isSomething = text.textContent.trim() || text.querySelector('img, [data-widget]')
  const nodes = [...text.childNodes].filter(
    (node) => !(node instanceof Text) || gaps.includes(node) || node.data.trim(),
  )
  return { nodes: isSomething ? nodes : [], gaps }
}
