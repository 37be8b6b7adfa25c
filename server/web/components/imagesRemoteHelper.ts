/** What the image management asks: the images of the open contract by group, and their changes. */
import { nameOf } from '../../calculation/catalogue.ts'
import { inputTypes } from '../../inputTypes.ts'
import { sayIn, textIn } from '../../language.ts'
import {
  assignImage,
  groupsOfImage,
  imageAsBase64,
  imageFileId,
  imageGroupsOf,
  imagesIn,
  listImages,
  thumbnailAsBase64,
  thumbnailsOf,
  type ContractImage,
} from '../../offlineService/images.ts'
import { carWork } from '../../sampleCar/sampleCar.ts'
import { contractOf, jsonIn, readOnlyReason, writableContractOf, type Component, type WebCall } from '../call.ts'
import { conversationsIn } from '../conversations.ts'
import { refusal } from '../../refusals.ts'
import { addImages, pictureIn } from './imagesRemoteHelper/uploads.ts'
import { askedImage } from './zidAdRemoteHelper/images.ts'

/**
 * Being negative, it is dropped when an upload looks for its part, so pictures added in this group
 * belong to none.
 */
const withoutPart = '-123456789'

/**
 * The empty group takes in every image.
 */
const isIn = (group: string, image: ContractImage): boolean => !group || groupsOfImage(image).includes(Number(group))

async function currentImageOf({ store }: WebCall, image: ContractImage | undefined) {
  return {
    currentImgId: image?.id ?? null,
    currentFilename: image?.desc ?? null,
    currentImage: image ? await imageAsBase64(store, image.id) : null,
    currentOptions: image?.options ?? {},
    currentImgGroups: image ? groupsOfImage(image).map(String) : null,
  }
}

/** The group is remembered, since an upload doesn't name the one that it goes into. */
async function showGroup(call: WebCall, group: string, imgId: string | null) {
  const contract = contractOf(call)
  const all = listImages(call.store, contract.id)
  // Ids are compared as text, so '10' comes before '9'. The order also decides which image is
  // current when none is asked for.
  const images = all.filter((image) => isIn(group, image)).toSorted((a, b) => (a.id < b.id ? -1 : 1))
  const isWritable = readOnlyReason(call, contract) === undefined
  conversationsIn(call.store).update(call.conversation.cid, (stored) => (stored.imageGroup = group))
  // The counts cover all images of the contract, the thumbnails only the group. An asked image
  // that isn't in the group gives way to the first one there; an empty group has no current image.
  return {
    currentGroup: group,
    groupImageCount: imageGroupsOf(all).groupImageCount,
    thumbnails: await thumbnailsOf(call.store, images),
    ...(await currentImageOf(call, images.find(({ id }) => id === imgId) ?? images[0])),
    // Tablets name their photos ".jpeg", which the page would refuse by itself.
    suppExt: ['gif', 'png', 'jpg', 'jpeg'],
    isAddAllowed: isWritable,
    isEditAllowed: isWritable,
    isSaveAllowed: isWritable,
    isDeleteAllowed: isWritable,
    optionsPanel: 'zod.presenter.imgOptionsPartSel',
  }
}

function optionsIn(call: WebCall) {
  const sent = jsonIn<Record<string, unknown>>(call, 'imageOptions')
  // Null means that no options were sent and the stored ones stay. An empty object, by contrast,
  // sets sendToInsurance to 0.
  if (!sent) return null
  // A missing list counts as empty; a list with anything but whole numbers is refused.
  const dvnsIn = (list: unknown = []): number[] => {
    if (Array.isArray(list) && list.every(Number.isSafeInteger)) return list
    throw refusal('unreadable', call.language)
  }
  return {
    options: { sendToInsurance: Number(sent.sendToInsurance) === 1 ? 1 : 0 },
    assigned: dvnsIn(sent.groupsAssigned),
    unassigned: dvnsIn(sent.groupsUnassigned),
  }
}

/** All images, those of no part, and those of each part that has images or work. */
function groupsOf(call: WebCall) {
  const { id, positions } = contractOf(call)
  const say = sayIn(call.language)
  const named = [
    ...listImages(call.store, id).flatMap(({ dvns }) => dvns),
    ...positions.map(({ processNumber }) => Number(processNumber)),
  ]
  // A part with several images or positions appears once: 4010, 1010 and 4010 become 1010 and
  // 4010. Numbers that the sample car's work doesn't know are left out.
  const dvns = [...new Set(named)].filter((dvn) => carWork.has(dvn)).toSorted((a, b) => a - b)
  const descriptions = [
    ['', say('All images', 'Alle Bilder')],
    [withoutPart, '<global>'],
    ...dvns.map((dvn) => [
      String(dvn),
      textIn(call.language, nameOf({ type: inputTypes.GRAPHICAL, processNumber: dvn })),
    ]),
  ]
  // The list carries the order, since an object would put keys like 1010 before the empty one.
  return { groups: descriptions.map(([group]) => group), groupDescriptions: Object.fromEntries(descriptions) }
}

export const imagesRemoteHelper: Component = {
  getBaseImageData: async (call) => ({ ...groupsOf(call), ...(await showGroup(call, '', null)) }),

  getImageDataByGroup(call) {
    const group = call.parameters.get('group') ?? ''
    // Allowed are nothing at all or up to nine digits, with or without a minus.
    if (!/^(-?\d{1,9})?$/.test(group)) throw refusal('unreadable', call.language)
    return showGroup(call, group, call.parameters.get('imgId'))
  },

  getImageDataById: (call) => currentImageOf(call, askedImage(call)),

  async updateImage(call) {
    const { store } = call
    // Everything that can be refused is read before the first write, so a bad option, picture or
    // id leaves the image as it was.
    writableContractOf(call)
    const sent = optionsIn(call)
    const picture = await pictureIn(call)
    const { id } = askedImage(call)
    if (picture) store.setFile(imageFileId(id), 'image/jpeg', picture.bytes)
    // Object.assign skips undefined and null, so without a new picture the size stays, and without
    // sent options the old ones do.
    imagesIn(store).update(id, (image) => Object.assign(image, picture?.size, sent && { options: sent.options }))
    if (!sent || sent.assigned.length + sent.unassigned.length === 0)
      return { thumbnail: await thumbnailAsBase64(store, id) }
    assignImage(store, id, sent.assigned, sent.unassigned)
    // The image stays in sight, also when it has left the group.
    const group = call.conversation.imageGroup ?? ''
    // The image is looked up again, because its groups have just changed. If it was moved from the
    // shown 1010 to 4010, the answer shows all images.
    return showGroup(call, isIn(group, askedImage(call)) ? group : '', id)
  },

  removeImage(call) {
    writableContractOf(call)
    const { id } = askedImage(call)
    // Record and file are stored apart, so both have to go.
    imagesIn(call.store).delete(id)
    call.store.deleteFile(imageFileId(id))
    return {}
  },

  async addImage(call) {
    // This also refuses a read-only contract. The last picture added becomes the current one; if
    // none was taken, the answer has only the messages and no image.
    const { added, messages } = await addImages(call)
    return {
      thumbnails: await thumbnailsOf(call.store, added),
      ...(await currentImageOf(call, added.at(-1))),
      messages,
    }
  },
}
