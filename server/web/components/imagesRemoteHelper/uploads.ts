/** Pictures that come from a browser. All of them are kept as JPEG. */
import type { Language } from '../../../handler.ts'
import { pictureOf } from '../../../media/pictures.ts'
import { imageFileId, imagesIn, newImageId, type ContractImage } from '../../../offlineService/images.ts'
import type { Store } from '../../../store.ts'
import { writableContractOf, type WebCall } from '../../call.ts'
import { refusal } from '../../../refusals.ts'
import { filled, textIn } from '../../../language.ts'

const largestMegabytes = 20

const reasons = {
  tooLarge: {
    en: '{0} is larger than {1} MB and was not added.',
    de: '{0} ist größer als {1} MB und wurde nicht hinzugefügt.',
  },
  noPicture: { en: '{0} is no picture and was not added.', de: '{0} ist kein Bild und wurde nicht hinzugefügt.' },
}

export interface Picture {
  bytes: Uint8Array
  size: { width: number; height: number }
}

/** Nothing for what is no picture of a kind that is taken. */
export async function asJpeg(sent: Uint8Array): Promise<Picture | undefined> {
  try {
    const picture = await pictureOf(sent)
    const { format, orientation = 1 } = await picture.metadata()
    if (!['jpeg', 'png', 'gif'].includes(format)) return undefined
    const { data, info } = await picture
      .flatten({ background: 'white' })
      .jpeg({ quality: 92 })
      .toBuffer({ resolveWithObject: true })
    // Every encoding costs detail.
    return {
      bytes: format === 'jpeg' && orientation === 1 ? sent : data,
      size: { width: info.width, height: info.height },
    }
  } catch {
    return undefined
  }
}

/** The changed picture of a save: a data address, encoded once more than the form does. */
export async function pictureIn({ parameters, language }: WebCall) {
  const sent = parameters.get('imageData')
  if (!sent) return undefined
  const address = new URLSearchParams(`address=${sent}`).get('address')!
  const picture = await asJpeg(Buffer.from(address.slice(address.indexOf(',') + 1), 'base64'))
  if (!picture) throw refusal('unreadable', language)
  return picture
}

/** A multipart body begins with its boundary. */
export async function formIn({ body, language }: WebCall): Promise<FormData> {
  const boundary = Buffer.isBuffer(body) && /^--(.+)\r\n/.exec(body.toString('latin1', 0, 80))?.[1]
  const headers = { 'Content-Type': `multipart/form-data; boundary="${boundary}"` }
  const form = boundary && (await new Response(new Uint8Array(body), { headers }).formData().catch(() => null))
  if (!form) throw refusal('unreadable', language)
  return form
}

const filesOf = (form: FormData): File[] => [...form.values()].filter((value) => value instanceof File)

export const filesIn = async (call: WebCall): Promise<File[]> => filesOf(await formIn(call))

/** The pictures among a form's files, and a message for each that is refused. */
export async function picturesIn(form: FormData, language: Language) {
  const taken: (Picture & { name: string })[] = []
  const messages: string[] = []
  for (const file of filesOf(form)) {
    const isTooLarge = file.size > largestMegabytes * 2 ** 20
    const picture = isTooLarge ? undefined : await asJpeg(await file.bytes())
    if (picture) taken.push({ ...picture, name: file.name })
    else
      messages.push(
        filled(textIn(language, reasons[isTooLarge ? 'tooLarge' : 'noPicture']), file.name, largestMegabytes),
      )
  }
  return { taken, messages }
}

export function storeImage(
  store: Store,
  { bytes, size }: Picture,
  facts: Omit<ContractImage, 'id' | 'width' | 'height'>,
): ContractImage {
  const id = newImageId(store)
  store.setFile(imageFileId(id), 'image/jpeg', bytes)
  return imagesIn(store).set(id, { id, ...facts, ...size })
}

/** Adds the files to the group that is shown, and tells of each that is refused. */
export async function addImages(call: WebCall): Promise<{ added: ContractImage[]; messages: string[] }> {
  const { store, conversation, language } = call
  const contractId = writableContractOf(call).id
  const dvns = [Number(conversation.imageGroup)].filter((dvn) => dvn > 0)
  const { taken, messages } = await picturesIn(await formIn(call), language)
  const added = taken.map((picture) =>
    storeImage(store, picture, { contractId, desc: picture.name, dvns, options: {} }),
  )
  return { added, messages }
}
