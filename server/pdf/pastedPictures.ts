/** The pictures that stand in a text itself, ready for paper. One that can't be read is left out. */
import { FileAnswer } from '../handler.ts'
import { pictureOf, thumbnailOf } from '../media/pictures.ts'
import type { Picture } from './markup.ts'

export async function toPrint(content: FileAnswer): Promise<Picture> {
  const { bytes, type } = await thumbnailOf(content, '1280x1280')
  return { image: `data:${type};base64,${Buffer.from(bytes).toString('base64')}` }
}

/** As large as the editor has shown it, but no higher than there is room. */
async function pastedPicture(content: string, highest: number): Promise<Picture> {
  const bytes = Buffer.from(content, 'base64')
  const { width, height } = await (await pictureOf(bytes)).metadata()
  const shown = Math.min(width * 0.75, (highest * width) / height)
  return { ...(await toPrint(new FileAnswer(bytes, 'image/png'))), width: shown }
}

/** By their addresses. */
export async function pastedPicturesIn(markup: string, highest = Infinity): Promise<Map<string, Picture>> {
  const pictures = new Map<string, Picture>()
  for (const [, address, content] of markup.matchAll(/ src="(data:image\/[\w.+-]+;base64,([\w+/=]+))"/g)) {
    const picture = await pastedPicture(content!, highest).catch(() => undefined)
    if (picture) pictures.set(address!, picture)
  }
  return pictures
}
