/** The stored photos of one position. Every change shows at once, and is taken back when the server refuses it. */
import { createOutline, pricetagsOutline, trashOutline } from 'ionicons/icons'
import { shallowRef } from 'vue'
import type { SheetButton } from '../../components/luvanActionSheet.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import type { ExportResult } from '../../media/editor/photoEditing.ts'
import { FailedRequest, gone } from '../../shell/serverRequests.ts'
import type { CheckPosition } from '../entities/checkPosition.ts'
import type { ConditionReportServices } from '../services.ts'
import { dataOf } from '../stateAssessmentService.ts'
import type { ImageRecord } from '../types.ts'

/**
 * The keys are fields of the image record and also the last part of the patch path, so a further
 * tag needs a field of the same name on both sides.
 */
const tagLabels = {
  assessment: 'case.media.categories.Assessment.label',
  salvage: 'case.media.categories.Salvage.label',
}
type Tag = keyof typeof tagLabels

/**
 * An image without an order counts as 0 and comes first.
 */
const byOrder = (a: ImageRecord, b: ImageRecord): number => (a.order ?? 0) - (b.order ?? 0)

/** `leaveFor` closes the editor for another page. */
export function photoOperations(
  services: ConditionReportServices,
  { data }: CheckPosition,
  leaveFor: (open: () => Promise<void>) => Promise<void>,
) {
  const { caseService, i18nService, luvanActionSheet, messageService, photoEditing, reportFailure } = services
  const { conditionReportMarks: marks, salvageCopies, stateAssessmentService: service } = services
  const caseId = data.vehicle_id!
  // A missing list is created in the record itself, so that later splices change the entity and
  // not a copy.
  const images = (): ImageRecord[] => (data.images ??= [])
  // Compared by id, because an edited photo is another object with the same id. Gives -1 for a
  // photo that has left the list.
  const indexOf = (image: ImageRecord): number => images().findIndex(({ id }) => id === image.id)
  const tell = (what: 'UploadFile' | 'UpdateFile' | 'DeleteFile', failure: unknown): void =>
    void messageService.error(`case.media.error.${what}.Title`, `case.media.error.${what}.Text`, failure)
  const operationFor = ({ id }: ImageRecord, name: string, value: unknown) =>
    replaceOperation(`${id}/metadata/${name}`, value)

  // Shows the tag before the server answers and puts the earlier value back on failure. The
  // failure is told here, so callers do not see a rejection.
  async function patchImageData(image: ImageRecord, tag: Tag, value: boolean): Promise<void> {
    const before = image[tag]
    image[tag] = value
    try {
      dataOf(await service.caseStateAssessmentItemImageSort(caseId, data.id, [operationFor(image, tag, value)]))
    } catch (failure) {
      image[tag] = before
      tell('UpdateFile', failure)
    }
  }

  async function replacePicture(image: ImageRecord, { fileBlob }: ExportResult): Promise<void> {
    // Cuts the head of a data URL: "data:image/jpeg;base64,AAAA" leaves "AAAA". Without a comma
    // indexOf gives -1 and the whole string stays.
    const base64 = fileBlob.slice(fileBlob.indexOf(',') + 1)
    const { data: edited } = await service.updateCaseStateAssessmentItemImage(caseId, data.id, image, base64)
    // An answer without an id cannot take the place of the photo. Thrown as a failure, it makes
    // handleEditPhoto give false.
    if (!edited?.id) throw new FailedRequest(200, '', { ...edited })
    // Looked up after the request, since the photo may have moved or been deleted meanwhile. One
    // that is gone is not added again.
    if (indexOf(image) >= 0) images()[indexOf(image)] = edited
  }

  async function copyForSalvage(image: ImageRecord, result: ExportResult): Promise<void> {
    await salvageCopies.store(caseId, image, result)
    marks.positionWithSalvageCopy = data.id
  }

  /**
   * Gives false when it failed, so that the photo editor keeps the edits. An unchanged photo would only lose quality by being stored
   * again.
   */
  async function handleEditPhoto(image: ImageRecord, result: ExportResult): Promise<boolean> {
    const { historyChanged, saveToSalvage } = result
    if (!historyChanged && !saveToSalvage) return true
    try {
      // The copy goes first: with saveToSalvage the edits end up in the copy alone, and the photo
      // of the position keeps its picture.
      await (saveToSalvage ? copyForSalvage : replacePicture)(image, result)
      return true
    } catch (failure) {
      tell('UploadFile', failure)
      return false
    }
  }

  // Index and list are read when leaveFor calls the function, not when the button is tapped.
  const editPhoto = (imageData: ImageRecord): Promise<void> =>
    leaveFor(() =>
      photoEditing.open(caseId, {
        imageData,
        index: indexOf(imageData),
        saveFn: handleEditPhoto,
        imagesList: images(),
      }),
    )

  /** The server still has it, so that the user can take it back. */
  const deleted = shallowRef<{ image: ImageRecord; index: number }>()

  // Puts the photo back at the place it had. Without a waiting deletion nothing happens.
  function restoreDeleted(): void {
    if (deleted.value) images().splice(deleted.value.index, 0, deleted.value.image)
    deleted.value = undefined
  }

  /** Now the photo goes for good. */
  async function finishDeletion(): Promise<void> {
    if (!deleted.value) return
    const { image, index } = deleted.value
    // Emptied before the request, so that a second call does not send the deletion again and
    // restoreDeleted cannot bring back a photo that is just being deleted.
    deleted.value = undefined
    try {
      await gone(service.deleteCaseStateAssessmentItemImage(caseId, data.id, image.id).then(dataOf))
    } catch (failure) {
      images().splice(index, 0, image)
      // Leaves before the renumbering, because the photo still counts.
      return tell('DeleteFile', failure)
    }
    // As the server does, which may not have the newest move yet.
    for (const [place, other] of images().toSorted(byOrder).entries()) other.order = place + 1
  }

  async function deleteImage(image: ImageRecord): Promise<void> {
    // There is room for one deleted photo, so the one before has to go now. The call runs up to
    // its request and frees the place before the new photo is noted below. It is awaited last, so
    // that the tile disappears at once.
    const finished = finishDeletion()
    const index = indexOf(image)
    // A photo that is no longer listed, as after a second tap, is left alone.
    if (index >= 0) {
      images().splice(index, 1)
      deleted.value = { image, index }
    }
    await finished
  }

  /** `order` stays the stored one until the server has the new. */
  async function handlePhotoDragAndDropStop(from: number, to: number): Promise<void> {
    if (from === to) return
    // The remembered index belongs to the list before the move, so a waiting deletion is finished
    // instead of kept.
    void finishDeletion()
    // The inner splice runs first, so `to` counts in the list without the moved photo: from 2 to 0
    // turns a, b, c into c, a, b, and from 0 to 2 gives b, c, a.
    images().splice(to, 0, ...images().splice(from, 1))
    // A copy, because the list can change again before the answer comes.
    const sorted = [...images()]
    try {
      const operations = sorted.map((image, index) => operationFor(image, 'order', index + 1))
      dataOf(await service.caseStateAssessmentItemImageSort(caseId, data.id, operations))
      for (const [index, image] of sorted.entries()) image.order = index + 1
    } catch (failure) {
      tell('UpdateFile', failure)
    }
    // If another move came after this one, sorting by the orders known here would undo it on the
    // screen. The last move does the sorting, and after a refusal that restores the stored order.
    const isNewestMove = sorted.every((image, index) => images()[index] === image)
    if (isNewestMove) images().sort(byOrder)
  }

  function createPhotoItemActionButtons(image: ImageRecord): SheetButton[] {
    const button = (label: string, icon: string, action: () => Promise<void>): SheetButton => ({
      text: i18nService.translate(label),
      icon,
      isDisabled: !caseService.getCanIEditTheCase(),
      callback: () => action().catch(reportFailure),
    })
    // The new value is worked out when the button is tapped, while the mark for the current state
    // is fixed when the menu is built.
    const tagButton = (tag: Tag): SheetButton => ({
      ...button(tagLabels[tag], pricetagsOutline, () => patchImageData(image, tag, !image[tag])),
      isCurrent: Boolean(image[tag]),
    })
    return [
      tagButton('assessment'),
      { ...tagButton('salvage'), className: 'qv-separator' },
      button('case.media.operations.Edit', createOutline, () => editPhoto(image)),
      button('case.media.operations.Delete', trashOutline, () => deleteImage(image)),
    ]
  }

  return {
    patchImageData,
    editPhoto,
    deleteImage,
    deleted,
    restoreDeleted,
    finishDeletion,
    handlePhotoDragAndDropStop,
    createPhotoItemActionButtons,
    photoItemActionSheet: (image: ImageRecord): void =>
      luvanActionSheet.setup(createPhotoItemActionButtons(image), i18nService.translate('common.Cancel')),
  }
}

export type Photos = ReturnType<typeof photoOperations>
