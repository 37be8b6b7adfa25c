/** The images of the open contract, and the manufacturer's graphics. */
import { carIn } from '../../../offlineService/contractData.ts'
import {
  assignImage,
  imageAsBase64,
  imageGroupsOf,
  imagesIn,
  listImages,
  thumbnailAsBase64,
  zodImageDataOf,
  type ContractImage,
} from '../../../offlineService/images.ts'
import { makerGraphics, makerPicture } from '../../../sampleCar/makerGraphics.ts'
import { profileOf } from '../../../samples/profiles.ts'
import { contractOf, writableContractOf, type Component, type WebCall } from '../../call.ts'
import { refusal } from '../../../refusals.ts'
import { textIn } from '../../../language.ts'

/**
 * A larger wish is not refused but cut down: 5000 gives a thumbnail of 2000.
 */
const largestThumbnail = 2000

/** The image that the parameter `id` names; refused unless it is one of the open contract. */
export function askedImage(call: WebCall): ContractImage {
  // A missing id finds no image, and its undefined contractId then differs from the open
  // contract's id. An unknown image and one of another contract are therefore refused alike.
  const image = imagesIn(call.store).get(call.parameters.get('id') ?? '')
  if (image?.contractId !== contractOf(call).id) throw refusal('unknownItem', call.language)
  return image
}

const imagesOf = (call: WebCall) => listImages(call.store, contractOf(call).id)

async function imageRecordsOf(call: WebCall) {
  const images = imagesOf(call)
  // Without a current group the image management asks anew, and shows nothing that is out of date.
  const imageData = { ...imageGroupsOf(images), currentGroup: null }
  return { zodImageData: await zodImageDataOf(call.store, images), imageData }
}

/** With the parts in the images, whose names are shown before their groups are loaded. */
export async function imageStartOf(call: WebCall) {
  const dvns = new Set<unknown>(imagesOf(call).flatMap((image) => image.dvns))
  // With no parts in the images the car's groups need not be searched, and selectablePartsData is
  // left out.
  if (dvns.size === 0) return imageRecordsOf(call)
  // A part is kept if the number of either side occurs in an image, so a picture of the left door
  // alone is enough.
  const allParts = Object.values(carIn(call.language, contractOf(call).vehicleKey).groups)
    .flatMap((group) => group.parts)
    .filter(({ dvnLeft, dvnRight }) => dvns.has(dvnLeft) || dvns.has(dvnRight))
  return { ...(await imageRecordsOf(call)), selectablePartsData: { allParts, completeGroups: [] } }
}

/**
 * Without graphics in the profile the list is empty: a group then has no cards, and asking for a
 * single graphic is refused as unknown.
 */
const publishedFor = (call: WebCall) =>
  profileOf(contractOf(call)).initialData?.hasManufacturerGraphics ? makerGraphics : []

export const makerCardsOf = (call: WebCall, group: number) =>
  Promise.all(
    publishedFor(call)
      .filter((graphic) => graphic.group === group)
      .map(async (graphic) => ({ id: graphic.id, data: await makerPicture(graphic, 320) })),
  )

/**
 * A list that was not sent is empty and changes nothing. One unreadable number refuses the whole
 * list.
 */
function dvnsIn({ parameters, language }: WebCall, name: string): number[] {
  const dvns = parameters.getAll(`${name}[]`).map(Number)
  if (!dvns.every(Number.isSafeInteger)) throw refusal('unreadable', language)
  return dvns
}

export const imageActions: Component = {
  readZodImageData: (call) => zodImageDataOf(call.store, imagesOf(call)),
  getImageForId: (call) => imageAsBase64(call.store, askedImage(call).id),

  getImageThumbForId(call) {
    // A missing size becomes 0 and is refused together with negative, broken and unreadable ones.
    const size = Number(call.parameters.get('size'))
    if (!Number.isInteger(size) || size < 1) throw refusal('unreadable', call.language)
    return thumbnailAsBase64(call.store, askedImage(call).id, Math.min(size, largestThumbnail))
  },

  updateImageAssignments(call) {
    // Called for its refusal alone, and before the image is looked up, so that a closed contract
    // is reported as such.
    writableContractOf(call)
    // Both lists are read before the assignment begins, so an unreadable number in the second
    // leaves the first without effect.
    assignImage(call.store, askedImage(call).id, dvnsIn(call, 'assignedDvns'), dvnsIn(call, 'unassignedDvns'))
    return imageRecordsOf(call)
  },

  async getManufacturerGraphicsForGroup(call) {
    const group = Number(call.parameters.get('constructionGroup'))
    return { [group]: await makerCardsOf(call, group) }
  },

  async getManufacturerGraphicForPart(call) {
    // Searches only what the profile publishes, so knowing an id does not open a graphic that the
    // contract lacks. The picture is larger than on the cards, 1600 instead of 320.
    const graphic = publishedFor(call).find(({ id }) => id === call.parameters.get('id'))
    if (!graphic) throw refusal('unknownItem', call.language)
    return { [graphic.id]: { data: await makerPicture(graphic, 1600), desc: textIn(call.language, graphic.desc) } }
  },
}
