/*
 * Checks what a copied contract takes over from the first and what it must have for itself. Both
 * tests make a contract in a store of their own, copy it and look at the copy: one at its files,
 * claim and order, the other at the result type it settles on.
 */
import { expect, test } from 'vitest'
import { calcTypeIds } from '../calculation/resultTypes.ts'
import { newDoor } from '../calculation/testing/testContract.ts'
import { fillWithSamples } from '../samples.ts'
import { Store } from '../store.ts'
import { beginConversation, chooseResult } from '../web/conversations.ts'
import { settledTypeOf } from '../web/resultPage/shownResult.ts'
import { addContract, findContract } from './contracts.ts'
import { copyContract } from './copyContract.ts'
import { imageFileId, imagesIn, listImages } from './images.ts'

test('a copy has files and an invoice number of its own, and was sent to nobody', () => {
  const store = new Store(':memory:')
  fillWithSamples(store)
  const { id } = addContract(store, {
    clientId: 'nordlicht',
    order: { invoiceNumber: 'R-7', jobNumber: 'A-1' },
    claim: { id: 'Z-1', networkType: 'OPEN', sent: '2031-05-02T08:00:00.000Z', sendingId: '1' },
    attachments: [{ id: 'letter', filename: 'letter.pdf', description: 'Letter', docType: 'PDF' }],
  })
  store.setFile('letter', 'application/pdf', new Uint8Array([1]))
  const image = { id: '900', contractId: id, desc: 'Dent', width: 4, height: 3, dvns: [3010], options: {} }
  imagesIn(store).set(image.id, image)
  store.setFile(imageFileId(image.id), 'image/jpeg', new Uint8Array([2]))

  const copy = copyContract(store, id)
  expect(copy.claim).toBeUndefined()
  // The job number goes along; only the invoice number has to stay unique.
  expect(copy.order).toEqual({ jobNumber: 'A-1' })
  expect(listImages(store, copy.id)).toMatchObject([{ desc: 'Dent', dvns: [3010] }])
  const files = [copy.attachments[0]!.id, imageFileId(listImages(store, copy.id)[0]!.id)]
  // The originals are deleted before the copies are read. Had the copy kept the old file ids,
  // `getFile` would have nothing left to give for them. The bytes 1 and 2 tell the letter from the
  // image.
  for (const original of [findContract(store, id).attachments[0]!.id, imageFileId(image.id)]) store.deleteFile(original)
  expect(files.map((file) => [...store.getFile(file)!.bytes])).toEqual([[1], [2]])
  store.close()
})

test('a copy is billed like the first, by the alternative parts that were chosen there', () => {
  const store = new Store(':memory:')
  const known = { clientId: 'nordlicht', positions: newDoor, chosenAlternatives: ['TW-50510100'] }
  const { id: contractId } = addContract(store, known)
  // The choice is made in a conversation about the first contract, and the copy has to settle on
  // it without a conversation of its own.
  chooseResult(store, beginConversation(store, { clientId: 'nordlicht', language: 'en', contractId }), calcTypeIds.spo)
  expect(settledTypeOf(store, copyContract(store, contractId))).toBe('spo')
  store.close()
})
