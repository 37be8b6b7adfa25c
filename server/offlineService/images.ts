/** The images of a contract: their files, the parts that they show, and their options. */
import { contentOf, thumbnailOf } from '../media/pictures.ts'
import type { Store } from '../store.ts'

export interface ContractImage {
  /** A decimal number that no other image has. */
  id: string
  contractId: string
  desc: string
  /** Pixels. */
  width: number
  height: number
  /** The parts that it shows; none for an image of the case as a whole. */
  dvns: number[]
  options: Record<string, unknown>
}

/** Stands in the place of a part for the images that have none. */
export const wholeCase = -123456789
const usualThumbnailSize = 100

export const imagesIn = (store: Store) => store.collection<ContractImage>('contractImage')
/** Its id among the store's files. */
export const imageFileId = (id: string): string => `contractImage-${id}`

/** Never that of a deleted image, which an open page may still show. The samples have lower ones. */
export function newImageId(store: Store): string {
  const counters = store.collection<{ last: number }>('contractImageCounter')
  return String(counters.set('id', { last: (counters.get('id')?.last ?? 100_000) + 1 }).last)
}

export const listImages = (store: Store, contractId: string): ContractImage[] =>
  imagesIn(store)
    .all()
    .filter((image) => image.contractId === contractId)

export const groupsOfImage = ({ dvns }: ContractImage): number[] => (dvns.length > 0 ? dvns : [wholeCase])

const fileOf = (store: Store, id: string) => contentOf(store, { id: imageFileId(id), type: 'image/jpeg' })
const base64 = ({ bytes }: { bytes: Uint8Array }): string => Buffer.from(bytes).toString('base64')

export const imageAsBase64 = async (store: Store, id: string): Promise<string> => base64(await fileOf(store, id))

/** A JPEG within a square of this many pixels. */
export const thumbnailAsBase64 = async (store: Store, id: string, size = usualThumbnailSize): Promise<string> =>
  base64(await thumbnailOf(await fileOf(store, id), `${size}x${size}`))

export const thumbnailsOf = async (store: Store, images: ContractImage[]): Promise<Record<string, string>> =>
  Object.fromEntries(await Promise.all(images.map(async ({ id }) => [id, await thumbnailAsBase64(store, id)])))

function idsByDvnOf(images: ContractImage[]): Record<string, string[]> {
  const idsByDvn: Record<string, string[]> = {}
  for (const { id, dvns } of images) for (const dvn of dvns) (idsByDvn[dvn] ??= []).push(id)
  return idsByDvn
}

/** What the galleries and the marks in the drawing work with. */
export const zodImageDataOf = async (store: Store, images: ContractImage[]) => ({
  order: images.map(({ id }) => id),
  imageData: Object.fromEntries(images.map(({ id, width, height, desc }) => [id, { width, height, desc }])),
  dvnsById: Object.fromEntries(images.map((image) => [image.id, groupsOfImage(image)])),
  idsByDvn: idsByDvnOf(images),
  thumbnails: await thumbnailsOf(store, images),
})

/** The groups of the image management that hold images, and how many. */
export function imageGroupsOf(images: ContractImage[]) {
  const groupImageCount: Record<string, number> = {}
  for (const group of images.flatMap(groupsOfImage)) groupImageCount[group] = (groupImageCount[group] ?? 0) + 1
  return { groups: Object.keys(groupImageCount), groupImageCount }
}

export function assignImage(store: Store, id: string, assigned: number[], unassigned: number[]): void {
  imagesIn(store).update(id, (image) => {
    image.dvns = [...new Set([...image.dvns, ...assigned])].filter((dvn) => dvn > 0 && !unassigned.includes(dvn))
  })
}
