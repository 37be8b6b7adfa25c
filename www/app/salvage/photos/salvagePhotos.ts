/*
 * Puts together what the salvage page can do with its photos from the shared modules of the media
 * tab. `usePhotoLists` gives one set of lists, and the modules for changing, editing, adding,
 * dragging and bulk work all get that same set. Uploading, deleting and updating several files go
 * through functions here, which sort out what is no picture or end the bulk mode after a success.
 * What the other modules offer is mostly handed on as it is, in one flat object.
 */
import type { ListEntry } from '../../media/store/types.ts'
import { createAdding } from '../../media/tab/adding.ts'
import { createChanges } from '../../media/tab/changes.ts'
import { createEditing } from '../../media/tab/editing.ts'
import { getNextOrderNumberForCategory } from '../../media/tab/photoTabs.ts'
import type { MediaTabServices } from '../../media/tab/services.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { createSalvageBulk } from './bulk.ts'
import { createDragging } from './dragging.ts'
import { usePhotoLists } from './photoLists.ts'

/**
 * Inferred from the returned object, so a member renamed or removed there breaks the menus that
 * call it at compile time.
 */
export type SalvagePhotos = ReturnType<typeof useSalvagePhotos>

/** All that the salvage page does with photos. They are those of the page "Photos and files", and are changed by its means. */
export function useSalvagePhotos(services: MediaTabServices, caseId: string) {
  const { caseMediaService, mediaHelper, mediaMarks, messageService, state } = services
  const lists = usePhotoLists(services, caseId)
  const { bulkMode, files, outgoing } = lists
  const changes = createChanges(services, lists)
  const editing = createEditing(services, lists)
  // Passed as a function, so that the place is worked out from the lists as they are when it is
  // called. The files in `outgoing` count as well: if the next number is 4 and two files are
  // outgoing, `order_salvage` becomes 6.
  const adding = createAdding(services, lists, changes, () => ({
    order: files.salvage.length,
    order_salvage: getNextOrderNumberForCategory(files.salvage, 'salvage') + outgoing.files.length,
  }))

  // Files that are no pictures are named together in one error, which isn't awaited, so the
  // pictures among them are uploaded all the same. The stored name decides what a picture is, not
  // the type that the browser reports.
  async function uploadFiles(chosen: readonly File[]): Promise<void> {
    const isPicture = (file: File) => mediaHelper.isImage(mediaHelper.storedNameOf(file))
    const name = chosen.flatMap((file) => (isPicture(file) ? [] : file.name)).join(', ')
    if (name)
      void messageService.error('case.media.error.UploadFile.Title', 'case.media.error.NoPicture.Text', undefined, {
        name,
      })
    await adding.uploadFiles(chosen.filter(isPicture))
  }

  /** Here and in `updateFiles`, what fails stays chosen for another try. */
  async function deleteFiles(entries: readonly ListEntry[]): Promise<void> {
    // Any result other than exactly `true` leaves the bulk mode on.
    if ((await changes.askAndDelete(entries)) === true) bulkMode.exitBulkMode()
  }

  async function updateFiles(entries: readonly ListEntry[]): Promise<void> {
    if (entries.length === 0) return
    // A function, so that the requests start only once `waitFor` runs its callback, not on this
    // line.
    const store = () =>
      entries.map(({ envelope }) => caseMediaService.updateFileMetadata(caseId, envelope.id, envelope))
    if (await waitFor(state, () => changes.carryOut(store(), 'UpdateFile'))) bulkMode.exitBulkMode()
  }

  function editPhoto(entry: ListEntry): Promise<void> {
    mediaMarks.fileToEdit = entry
    return editing.openEditor(entry)
  }

  // Members spread later replace those of the same name from `lists`, so the order matters if
  // names ever coincide.
  return {
    ...lists,
    ...createDragging(services, lists, changes),
    ...createSalvageBulk(lists, { copyFiles: changes.copyFiles, deleteFiles, updateFiles }),
    fileTagChange: changes.fileTagChange,
    copyFile: changes.copyFile,
    deleteFile: changes.deleteFile,
    transfer: adding.transfer,
    nextPlace: adding.nextPlace,
    retry: adding.retry,
    uploadFiles,
    getPhotoThumbnailUrl: editing.getPhotoThumbnailUrl,
    // The slider gets the list that the photo's own mark points to, so it moves among photos of
    // the same kind.
    showImageSlider: (entry: ListEntry): void =>
      editing.showImageSlider(entry, entry.envelope.salvage ? files.salvage : files.available),
    editPhoto,
  }
}
