/*
 * Runs the photo operations of a check position through an opened editor, with a test server
 * behind it that keeps what it receives. withPhotos uploads the named photos and returns two views
 * of them: the list that the editor shows and the files in the stored case. The tests disturb a
 * request by the name of its service method, carry on as a user would, and compare both views. A
 * disturbance is used up by one request, so the next try goes through. A deleted photo stays on
 * the server until its deletion is finished, which the tests do themselves or bring about by
 * leaving the position.
 */
import { expect, it, vi } from 'vitest'
import { imagesOf } from '../../../../server/conditionReport/report.ts'
import { testPhoto } from '../../media/testing/testPhoto.ts'
import { openEditor } from '../testing/openEditor.ts'

async function withPhotos(...names: string[]) {
  const test = await openEditor()
  const { data, position, services } = test
  // All files are made before the first upload starts. The uploads then start in the order of the
  // names without waiting for each other, so their answers may overtake one another.
  async function add(...added: string[]): Promise<boolean[]> {
    const files = await Promise.all(added.map((name) => testPhoto(name)))
    return Promise.all(files.map((file) => services.positionUploads.upload(position, file)))
  }
  await add(...names)
  return {
    ...test,
    add,
    outgoing: services.positionUploads.outgoingOf(position),
    shown: () => data.images!.map(({ filename }) => filename),
    // Read from the stored case at each call, so that a test sees what the server has by then and
    // not what the page hopes for.
    storedFiles: () => imagesOf(test.storedCase(), test.storedPosition()),
  }
}

it('keeps the order of picking whichever answer comes first, and names amount and photos in the header', async () => {
  const { add, control, data, editor, enter, shown, storedFiles } = await withPhotos()
  expect(editor.calculationTabHeader.value).toBe('0,00 EUR / Photos: 0')
  // The delay holds up the first upload, so the answers for b.jpg and c.jpg arrive before it. The
  // photo with order 1 must then be put in front of the two that are already listed.
  control.disturb('caseStateAssessmentItemImage', { kind: 'delay', milliseconds: 100 })
  await add('a.jpg', 'b.jpg', 'c.jpg')
  await enter('repair_cost_total', 1234.5)
  expect(shown()).toEqual(['a.jpg', 'b.jpg', 'c.jpg'])
  expect(storedFiles().map(({ order_in_position }) => order_in_position)).toEqual([1, 2, 3])
  expect(editor.calculationTabHeader.value).toBe('1.234,50 EUR / Photos: 3')
  // The header drops the amount as soon as repair costs do not apply, although the 1234.5 was not
  // removed.
  data.repair_costs_available = false
  expect(editor.calculationTabHeader.value).toBe('Photos: 3')
})

it('keeps a refused photo for another try, and stores one only once whose answer was lost', async () => {
  const { add, control, outgoing, shown, storedFiles, told } = await withPhotos()
  control.disturb('caseStateAssessmentItemImage', { kind: 'fail', status: 500 })
  // It is kept as "a.jpg".
  expect([await add('a.jfif'), await told()]).toEqual([[false], 'File not sent'])
  // This upload passes, and a.jpg keeps the number it got before it failed. That is why it stands
  // before b.jpg after the retry.
  await add('b.jpg')
  // Here the server stores the photo and the connection breaks afterwards. The retry still has to
  // end with true, with two stored files and nothing left to send.
  control.disturb('caseStateAssessmentItemImage', { kind: 'break', after: true })
  expect(await outgoing.retry(outgoing.failed[0]!)).toBe(true)
  expect([shown(), storedFiles().length, outgoing.files]).toEqual([['a.jpg', 'b.jpg'], 2, []])
})

it('has a photo once whose upload the browser repeats', async () => {
  const { caseId, data, service, storedFiles } = await withPhotos('a.jpg')
  const photo = await testPhoto('b.jpg')
  const image = { filename: photo.name, order: 2, description: '' }
  // Both calls carry the same name, order and content, as a repeated request does. The server
  // answers with one id for both, and two files are stored instead of three.
  const send = () => service.saveCaseStateAssessmentItemImage(caseId, data.id, image, photo)
  expect((await send()).id).toBe((await send()).id)
  expect(storedFiles()).toHaveLength(2)
})

it('sends a photo of the device, and needs its file until it is stored', async () => {
  const { control, outgoing, position, services, shown } = await withPhotos('a.jpg')
  const address = URL.createObjectURL(await testPhoto())
  // An object URL holds no file name, so the name is supplied here.
  vi.spyOn(services.mediaHelper, 'parseFileNameFromUrl').mockReturnValue('camera.jpg')
  control.disturb('postAssessmentPhoto', { kind: 'fail', status: 500 })
  const isFree = vi.fn()
  const transfer = services.positionUploads.transfer(position, address).then(isFree)
  const failed = await vi.waitUntil(() => outgoing.failed[0], { timeout: 15_000 })
  // A retry reads the file again, so transfer must stay pending after a failure. It resolves once
  // the photo is stored.
  expect(isFree).not.toHaveBeenCalled()
  await outgoing.retry(failed)
  await transfer
  expect(shown()).toEqual(['a.jpg', 'camera.jpg'])
})

it('stores a move as one patch, and takes a refused one back', async () => {
  const { control, data, patches, photos, shown } = await withPhotos('a.jpg', 'b.jpg', 'c.jpg')
  // A move to its own place returns before any request. The single patch expected below therefore
  // belongs to the move from 2 to 0.
  await photos.handlePhotoDragAndDropStop(1, 1)
  await photos.handlePhotoDragAndDropStop(2, 0)
  expect(shown()).toEqual(['c.jpg', 'a.jpg', 'b.jpg'])
  expect(patches('caseStateAssessmentItemImageSort')).toEqual([
    data.images!.map(({ id }, index) => ({ op: 'replace', path: `${id}/metadata/order`, value: index + 1 })),
  ])
  control.disturb('caseStateAssessmentItemImageSort', { kind: 'fail', status: 500 })
  // The list shows a, b, c at once. The refusal leaves the stored orders as they were, and sorting
  // by them brings c, a, b back.
  await photos.handlePhotoDragAndDropStop(0, 2)
  expect(shown()).toEqual(['c.jpg', 'a.jpg', 'b.jpg'])
})

it('deletes the chosen photos while the list changes, and keeps one that the server does', async () => {
  const { add, control, data, photos, shown, storedFiles } = await withPhotos('a.jpg', 'b.jpg', 'c.jpg')
  const [a, b, c] = data.images!
  // The second call starts while the first is under way. It sends the deletion of a.jpg and takes
  // c.jpg out by its id, since the places have shifted by then.
  await Promise.all([photos.deleteImage(a!), photos.deleteImage(c!)])
  await photos.finishDeletion()
  control.disturb('caseStateAssessmentItemImage', { kind: 'fail', status: 500 })
  // The refused deletion puts b.jpg back. It has order 1 since the others went, so d.jpg gets 2.
  await photos.deleteImage(b!)
  await photos.finishDeletion()
  await add('d.jpg')
  expect(shown()).toEqual(['b.jpg', 'd.jpg'])
  expect(storedFiles().map(({ filename, order_in_position }) => [filename, order_in_position])).toEqual([
    ['b.jpg', 1],
    ['d.jpg', 2],
  ])
})

it('gives a deleted photo back until the user leaves the position', async () => {
  const { data, editor, photos, shown, storedFiles } = await withPhotos('a.jpg', 'b.jpg')
  await photos.deleteImage(data.images![0]!)
  expect(shown()).toEqual(['b.jpg'])
  photos.restoreDeleted()
  expect(shown()).toEqual(['a.jpg', 'b.jpg'])
  await photos.deleteImage(data.images![1]!)
  // Leaving the position sends the waiting deletion without a promise to wait for, hence the
  // polling. Afterwards restoreDeleted finds nothing to give back.
  editor.getNextCheckPosition()
  await vi.waitFor(() => expect(storedFiles().map(({ filename }) => filename)).toEqual(['a.jpg']))
  photos.restoreDeleted()
  expect(shown()).toEqual(['a.jpg'])
})

it('switches a tag from the menu, unless the server refuses or the case is locked', async () => {
  const { control, data, photos, services, storedFiles } = await withPhotos('a.jpg')
  // Built anew for each look, because a button takes isCurrent and isDisabled at the moment it is
  // created. Index 1 is the salvage tag.
  const buttons = () => photos.createPhotoItemActionButtons(data.images![0]!)
  await buttons()[1]!.callback!()
  expect([storedFiles()[0]!.salvage, buttons()[1]!.isCurrent]).toEqual([true, true])
  control.disturb('caseStateAssessmentItemImageSort', { kind: 'fail', status: 500 })
  await buttons()[1]!.callback!()
  expect(buttons()[1]!.isCurrent).toBe(true)
  services.caseService.canIEditTheCase = false
  expect(buttons().map(({ isDisabled }) => isDisabled)).toEqual([true, true, true, true])
})

it('leaves for the photo editor, which stays while its picture is not stored', async () => {
  const { caseId, closed, control, data, photos, services, storedCase, storedFiles } = await withPhotos(
    'a.jpg',
    'b.jpg',
  )
  const image = data.images![1]!
  await photos.editPhoto(image)
  await closed
  expect(services.conditionReportMarks.lastOpenedCheckPosition).toMatchObject({ positionIndex: 1, slideIndex: 3 })

  const { saveFn, index } = services.photoEditing.contextFor(caseId)!
  const picture = Buffer.from(await (await testPhoto('b.jpg', { width: 20 })).arrayBuffer()).toString('base64')
  const result = {
    fileBlob: `data:image/jpeg;base64,${picture}`,
    saveToSalvage: false,
    action: 'EXPORT',
    index,
  } as const
  // Neither changed nor meant for salvage, so it succeeds without a PUT.
  await saveFn(image, { ...result, historyChanged: false })
  expect(control.received('caseStateAssessmentItemImage', 'PUT')).toEqual([])
  control.disturb('caseStateAssessmentItemImage', { kind: 'break' })
  expect(await saveFn(image, { ...result, historyChanged: true })).toBe(false)
  // The same save again: the first one gave false because of the broken connection, and now the
  // edited picture takes the place of the old one with the same id and the next version.
  expect(await saveFn(image, { ...result, historyChanged: true })).toBe(true)
  const edited = { id: image.id, version: image.version! + 1 }
  expect(data.images![1]).toMatchObject({ ...edited, order: 2 })

  // A copy for salvage is stored even without edits. The original keeps its version, and the copy
  // begins at version 1 under an id of its own.
  expect(await saveFn(data.images![1]!, { ...result, historyChanged: false, saveToSalvage: true })).toBe(true)
  expect(storedFiles()[1]).toMatchObject(edited)
  const copy = storedCase()
    .media.files.filter(({ salvage }) => salvage)
    .at(-1)
  expect(copy).toMatchObject({ filename: 'b.jpg', version: 1 })
  expect([copy?.id === image.id, copy?.properties]).toEqual([false, undefined])
})
