import type { SharpOptions } from 'sharp'
import { FileAnswer, Refusal } from '../handler.ts'
import type { FileRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'

const drawing = 'image/svg+xml'

/** Loaded with the first picture, so that the server starts without it. */
export const pictureOf = async (bytes: Uint8Array, options?: SharpOptions) =>
  (await import('sharp')).default(bytes, options).autoOrient()

/** Of a picture that broke off, what is there is better than nothing. */
export const asFarAsReadable: SharpOptions = { failOn: 'none' }

export function storedContent(store: Store, { id }: Pick<FileRecord, 'id'>): FileAnswer {
  const content = store.getFile(id)
  if (!content) throw new Refusal(404, { resultCode: 'FileNotFound' })
  return new FileAnswer(content.bytes, content.type)
}

/** The content of a file. Sample photos are kept as drawings until they are first asked for. */
export async function contentOf(store: Store, file: Pick<FileRecord, 'id' | 'type'>): Promise<FileAnswer> {
  const stored = storedContent(store, file)
  if (stored.type !== drawing || file.type === drawing) return stored
  const photo = await (await pictureOf(stored.bytes)).jpeg({ quality: 88 }).toBuffer()
  // It may have been replaced or deleted meanwhile.
  if (store.getFile(file.id)?.type === drawing) store.setFile(file.id, 'image/jpeg', photo)
  return new FileAnswer(photo, 'image/jpeg')
}

/** The photo within a size such as "320x240". What can't be made smaller is left to the browser as it is. */
export async function thumbnailOf(content: FileAnswer, size: string): Promise<FileAnswer> {
  const [, width, height] = /^([1-9]\d{0,3})x([1-9]\d{0,3})$/.exec(size) ?? []
  if (!width || content.type === drawing) return content
  const picture = await pictureOf(content.bytes, asFarAsReadable).catch(() => undefined)
  const small = await picture
    ?.resize(Number(width), Number(height), { fit: 'inside', withoutEnlargement: true })
    .flatten({ background: 'white' })
    .jpeg()
    .toBuffer()
    .catch(() => undefined)
  return small ? new FileAnswer(small, 'image/jpeg') : content
}

/** A real service finds faces and number plates; this one blurs all. */
export const blurred = async ({ bytes }: FileAnswer): Promise<Uint8Array> =>
  (await pictureOf(bytes, asFarAsReadable)).blur(12).flatten({ background: 'white' }).jpeg().toBuffer()
