import { randomUUID } from 'node:crypto'
import type { Store } from '../store.ts'
import { copyChoice } from '../calculation/chosenResult.ts'
import { addContract, findContract, type Contract } from './contracts.ts'
import { imageFileId, imagesIn, listImages, newImageId } from './images.ts'

function copyFile(store: Store, from: string, to: string): void {
  const file = store.getFile(from)
  if (file) store.setFile(to, file.type, file.bytes)
}

function copyImages(store: Store, from: string, to: string): void {
  for (const image of listImages(store, from)) {
    const id = newImageId(store)
    copyFile(store, imageFileId(image.id), imageFileId(id))
    imagesIn(store).set(id, { ...image, id, contractId: to })
  }
}

/**
 * A contract with the same positions and rates. Its files are its own, so that deleting one leaves the other's, and no insurer has
 * got it: sent, it must not pass for a change of the first. Nor may two invoices have one number.
 */
export function copyContract(store: Store, contractId: unknown): Contract {
  const { id, claim: _claim, attachments, ...contract } = structuredClone(findContract(store, contractId))
  if (contract.order) delete contract.order.invoiceNumber
  const copies = attachments.map((attachment) => ({ ...attachment, id: randomUUID() }))
  copies.forEach((copy, index) => copyFile(store, attachments[index]!.id, copy.id))
  const copied = addContract(store, { ...contract, attachments: copies })
  copyImages(store, id, copied.id)
  copyChoice(store, id, copied.id)
  return copied
}
