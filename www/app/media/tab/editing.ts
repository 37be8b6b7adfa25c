import { computed } from 'vue'
import { photosWithEdits } from '../editor/keptEdits.ts'
import type { ExportResult } from '../editor/photoEditing.ts'
import type { FileRecord, ListEntry } from '../store/types.ts'
import type { MediaLists } from './lists.ts'
import type { MediaTabServices } from './services.ts'

/** The ways from a photo's tile to its large picture: to look at it, and to edit it. */
export function createEditing(services: MediaTabServices, { caseId, view }: MediaLists) {
  const { caseMediaService, events, imageSlider, mediaHelper, mediaMarks, messageService, photoEditing } = services
  const { salvageCopies, state } = services
  const placeOf = ({ envelope: { id } }: ListEntry, list = view.filteredList): number =>
    list.findIndex(({ envelope }) => envelope.id === id)

  events.on('files:loaded', () => {
    const edited = mediaMarks.fileToEdit?.envelope.id
    mediaMarks.fileToEdit = undefined
    if (view.files.PHOTO.some(({ envelope }) => envelope.id === edited)) mediaMarks.rand = Date.now()
  })

  function getPhotoThumbnailUrl(file: FileRecord): string | undefined {
    const link = mediaHelper.getFileThumbnailUrl(file)
    // A picture that the browser holds itself has no query, and would be unreadable with one.
    return link?.startsWith('http') ? `${link}&rand=${mediaMarks.rand}` : link
  }

  function showImageSlider(entry: ListEntry, list = view.filteredList): void {
    state.slides = list
    const now = Date.now()
    for (const { envelope } of list) envelope.rand = now
    imageSlider.slideHasChanged(Math.max(0, placeOf(entry, list))).showImageSliderModal()
  }

  async function replacePicture(file: FileRecord, dataUrl: string): Promise<void> {
    const { data } = await caseMediaService.updateFile64(caseId, dataUrl.slice(dataUrl.indexOf(',') + 1), file)
    // The device's own store answers without a status.
    const { responseStatus = 'OK', content } = data ?? {}
    if (responseStatus !== 'OK' && responseStatus !== 200) throw new Error('PictureNotReplaced')
    // The editor goes through these entries, and may come back to this one.
    const entry = view.files.PHOTO.find(({ envelope }) => envelope.id === file.id)
    if (entry && content) entry.envelope = content
  }

  /** Gives false when it failed, so that the editor keeps the edits. */
  async function updatePhoto(file: FileRecord, result: ExportResult): Promise<boolean> {
    const { saveToSalvage, fileBlob } = result
    try {
      await (saveToSalvage ? salvageCopies.store(caseId, file, result) : replacePicture(file, fileBlob))
      return true
    } catch (failure) {
      const area = saveToSalvage ? 'case.media.error.UploadFile' : 'case.media.error.UpdateFile'
      void messageService.error(`${area}.Title`, `${area}.Text`, failure)
      return false
    }
  }

  /** An unchanged photo would only lose quality by being stored again. */
  const saveFn = async (file: FileRecord, result: ExportResult): Promise<boolean> =>
    (!result.historyChanged && !result.saveToSalvage) || updatePhoto(file, result)

  async function openEditor(entry: ListEntry): Promise<void> {
    imageSlider.closeImageSliderModal()
    const context = { imageData: entry.envelope, index: placeOf(entry), saveFn, imagesList: view.filteredList }
    await photoEditing.open(caseId, context)
  }

  function editPhoto(entry: ListEntry): Promise<void> {
    // Now and not with the save: also who leaves the editor without one comes back to his tab.
    mediaMarks.previouslySelectedPhotosCategory = view.photosCategory
    return openEditor(entry)
  }

  /** The app was closed while they were edited. */
  const unfinished = computed(() => {
    const ids = photosWithEdits(services, caseId)
    return view.files.PHOTO.filter(({ envelope }) => ids.includes(envelope.id))
  })

  return { getPhotoThumbnailUrl, showImageSlider, openEditor, editPhoto, unfinished }
}
