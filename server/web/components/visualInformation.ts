/** The photos of the older page. They are the contract's images, as the image management shows them too. */
import type {
  ImageEntry,
  SaveReply,
  UploadReply,
  VisualInformationReply,
} from '../../../www/zod/zaziduvarureriv/older/visualInformation/records.ts'
import { FileAnswer } from '../../handler.ts'
import {
  assignImage,
  groupsOfImage,
  imageAsBase64,
  imageFileId,
  imagesIn,
  listImages,
  wholeCase,
  type ContractImage,
} from '../../offlineService/images.ts'
import { carParts } from '../../sampleCar/groups.ts'
import { description, dvnsOf } from '../../sampleCar/records.ts'
import { contractOf, readOnlyReason, writableContractOf, type Component, type WebCall } from '../call.ts'
import { conversationsIn } from '../conversations.ts'
import { refusal } from '../../refusals.ts'
import { asJpeg, formIn, picturesIn, storeImage, type Picture } from './imagesRemoteHelper/uploads.ts'
import { textIn } from '../../language.ts'

const fonts = ['Verdana', 'Arial', 'Georgia', 'Times New Roman', 'Courier New']
const wholeVehicle = { en: 'The vehicle as a whole', de: 'Das Fahrzeug insgesamt' }

/**
 * Accepts the number of the whole case or a positive one of up to nine digits without leading
 * zeros. A missing value, 0 and other negative numbers are refused, so the callers can tell a real
 * part by its being above 0.
 */
function askedDvn({ parameters, language }: WebCall): number {
  const dvn = parameters.get('dvn') ?? ''
  if (dvn !== String(wholeCase) && !/^[1-9]\d{0,8}$/.test(dvn)) throw refusal('unreadable', language)
  return Number(dvn)
}

/**
 * Reads the store at each call, so images that were added or removed in the meantime count.
 */
const imagesOf = (call: WebCall, dvn: number): ContractImage[] =>
  listImages(call.store, contractOf(call).id).filter((image) => groupsOfImage(image).includes(dvn))

/**
 * A description can hold several names parted by @, one for each number that the part covers,
 * counted from its own. If part.dvn is 4010, then 4011 takes the second name. A number that no
 * part covers is shown as it is.
 */
function subjectOf({ language }: WebCall, dvn: number): string {
  if (dvn === wholeCase) return textIn(language, wholeVehicle)
  const part = [...carParts.values()].find((one) => dvnsOf(one).includes(dvn))
  return part ? description(part, language).split('@')[dvn - part.dvn]! : String(dvn)
}

/**
 * Looks at id and name alone, and turns down null as well. The remaining fields are not checked
 * here, which is why changesIn makes a text of the data before decoding it.
 */
const isEntry = (sent: Partial<ImageEntry> | null): sent is ImageEntry =>
  typeof sent?.id === 'string' && typeof sent.name === 'string'

/** With the pictures that are new or drawn on. One that can't be read refuses the whole list. */
function changesIn({ body, language }: WebCall): Promise<{ entry: ImageEntry; picture?: Picture }[]> {
  if (!Array.isArray(body) || !body.every(isEntry)) throw refusal('unreadable', language)
  // The result keeps the order of the list. One failure rejects the whole promise, and as nothing
  // is stored here, the caller has changed nothing by then.
  return Promise.all(
    body.map(async (entry) => {
      // A new photo counts if it is to be sent, a stored one if it was drawn on. Entries that are
      // deleted or not wanted come back without a picture, and the save then has nothing to write
      // for them.
      const isWanted = entry.id === '-1' ? entry.send === 'true' : entry.dataModified === 'true'
      if (entry.deleted === 'true' || !isWanted) return { entry }
      const picture = await asJpeg(Buffer.from(String(entry.data), 'base64'))
      if (!picture) throw refusal('unreadable', language)
      return { entry, picture }
    }),
  )
}

/** One that shows other parts as well stays with those. */
function remove({ store }: WebCall, { id, dvns }: ContractImage, dvn: number): void {
  // An image with two or more parts just loses this one. With one part or none, the record and its
  // file both go.
  if (dvns.length > 1) return assignImage(store, id, [], [dvn])
  imagesIn(store).delete(id)
  store.deleteFile(imageFileId(id))
}

function replace({ store }: WebCall, { id }: ContractImage, { bytes, size }: Picture): void {
  // The new bytes take the place of the old under the same id. In the record just the fields of
  // the size change, so name, parts and options stay.
  store.setFile(imageFileId(id), 'image/jpeg', bytes)
  imagesIn(store).update(id, (image) => Object.assign(image, size))
}

function add(call: WebCall, { name: desc, forInsurer }: ImageEntry, picture: Picture, dvn: number): void {
  const { store, conversation } = call
  // Name and bytes must both agree, so a different photo of the same name is still added. An image
  // without a file is compared as if it were empty.
  const isSame = (image: ContractImage): boolean =>
    image.desc === desc && Buffer.from(picture.bytes).equals(store.getFile(imageFileId(image.id))?.bytes ?? Buffer.of())
  // A save whose answer was lost comes again.
  if (imagesOf(call, dvn).some(isSame)) return
  // What the entry says itself comes first. Otherwise the names that uploadVisualInformation noted
  // in the conversation decide, and without either the photo is not for the insurer.
  const isWanted = forInsurer ? forInsurer === 'true' : conversation.uploadsForInsurer?.includes(desc)
  const options = { sendToInsurance: Number(isWanted ?? false) }
  // The whole vehicle has a negative number and is stored as an empty list of parts.
  storeImage(store, picture, { contractId: contractOf(call).id, desc, dvns: dvn > 0 ? [dvn] : [], options })
}

export const visualInformationActions: Component = {
  /** The page's script draws the controls. */
  openVisualInformation: (call) => ({
    html: `<div id="pnlVisualInformationTool"${readOnlyReason(call, contractOf(call)) ? ' class="readOnly"' : ''}></div>`,
    fonts: JSON.stringify(fonts),
  }),

  async getVisualInformation(call): Promise<VisualInformationReply> {
    const dvn = askedDvn(call)
    const entries = imagesOf(call, dvn).map(async ({ id, desc }): Promise<ImageEntry> => ({
      id,
      name: desc,
      data: await imageAsBase64(call.store, id),
      deleted: 'false',
      send: 'true',
      dvn: String(dvn),
      dataModified: 'false',
    }))
    // The entries are sent as JSON text inside the JSON answer, so the page has to parse them a
    // second time.
    return { data: JSON.stringify(await Promise.all(entries)), subject: subjectOf(call, dvn) }
  },

  /** New photos go to the part of the address. What the list lacks stays: it may have been added elsewhere meanwhile. */
  async saveVisualInformation(call): Promise<SaveReply> {
    const dvn = askedDvn(call)
    // Pictures are decoded and the right to write is checked before the loop, so a list that is
    // refused for either reason leaves the images as they were.
    const changes = await changesIn(call)
    writableContractOf(call)
    // Read once for the loop, and limited to this contract and part. An id from elsewhere is not
    // found here, so it can neither delete nor replace an image.
    const stored = imagesOf(call, dvn)
    for (const { entry, picture } of changes) {
      const image = stored.find(({ id }) => id === entry.id)
      // The order of the cases matters. Deletion comes first, and an entry with a picture but no
      // stored image is added under a new record. An unchanged entry matches none of the cases.
      if (image && entry.deleted === 'true') remove(call, image, dvn)
      else if (image && picture) replace(call, image, picture)
      else if (picture) add(call, entry, picture, dvn)
    }
    return { reloadFlag: 'false' }
  },

  /** Turns the files into JPEG. They are stored with the next save. */
  async uploadVisualInformation(call): Promise<UploadReply> {
    writableContractOf(call)
    const form = await formIn(call)
    const { taken, messages } = await picturesIn(form, call.language)
    const names = taken.map(({ name }) => name)
    // Names of this upload are first taken off the list and put back if the box is ticked. With
    // a.png and b.png noted, uploading b.png again without the tick leaves a.png.
    conversationsIn(call.store).update(call.conversation.cid, (stored) => {
      const others = stored.uploadsForInsurer?.filter((name) => !names.includes(name)) ?? []
      stored.uploadsForInsurer = form.has('sendtoinsurance') ? [...others, ...names] : others
    })
    // The converted pictures go back to the page, which has to send them again with
    // saveVisualInformation to have them stored.
    const dataSet = taken.map(({ name, bytes }) => ({ fileName: name, content: Buffer.from(bytes).toString('base64') }))
    return { dataSet, messages }
  },

  // Hands the drawn picture back as a download and stores nothing.
  async exportImage(call) {
    const form = await formIn(call)
    const picture = await asJpeg(Buffer.from(String(form.get('canvasdata')), 'base64'))
    if (!picture) throw refusal('unreadable', call.language)
    // The ending is cut off because the content is now JPEG: dent.png becomes dent.jpg. If no name
    // is left, the file is called image.jpg.
    const name = String(form.get('filename') ?? '').replace(/\.(jpe?g|png|gif)$/i, '')
    return new FileAnswer(picture.bytes, 'image/jpeg', `${name || 'image'}.jpg`)
  },
}
