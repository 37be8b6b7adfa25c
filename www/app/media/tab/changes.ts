/*
 * Edits the page's photo records, sends them to the server, and undoes the edited fields when the
 * sending fails. A request is started first, and its promise then goes to carryOut, which waits
 * for the whole group, rebuilds the shown list and starts a new reading after a failure.
 * orTakeBack wraps an edit and its request, and passes the error on once the old values are back.
 * Copies and deletions need no such step, because they touch the lists after the server has
 * answered. carryOut resolves with false instead of rejecting, so callers go on after a failure
 * and have to look at the result where it matters.
 */
import { forgetEntriesOf } from '../../fields/keptEntries.ts'
import { gone } from '../../shell/serverRequests.ts'
import { waitFor } from '../../shell/waitFor.ts'
import {
  fileTags,
  orderFieldOf,
  type FileRecord,
  type FileTag,
  type ListEntry,
  type OrderedTab,
} from '../store/types.ts'
import type { MediaLists } from './lists.ts'
import { filterPhotosForCategory, getNextOrderNumberForCategory, isTag } from './photoTabs.ts'
import type { MediaTabServices } from './services.ts'

export type MediaChanges = ReturnType<typeof createChanges>
type Field = FileTag | ReturnType<typeof orderFieldOf>

/**
 * Gives the records themselves and not copies, so that an edit made through them shows in the
 * view's lists.
 */
const recordsOf = (entries: readonly ListEntry[]): FileRecord[] => entries.map(({ envelope }) => envelope)

/** Tags, order, copies and deletion. A change shows at once, and is taken back when the server doesn't confirm it. */
export function createChanges(services: MediaTabServices, lists: MediaLists) {
  const { caseMediaService, i18nService, imageSlider, messageService, state } = services
  const { caseId, view } = lists
  // Reads the photos afresh at each call, so a number given a moment ago already counts for the
  // next one.
  const nextNumber = (tag: FileTag): number => getNextOrderNumberForCategory(view.files.PHOTO, tag)

  /** One message for all that fail. */
  async function carryOut(
    requests: Promise<unknown>[],
    kind: 'UpdateFile' | 'CopyFile' | 'DeleteFile',
  ): Promise<boolean> {
    // Waits until the slowest request has ended, so that the list is not rebuilt while others of
    // the group are still open. The failure reported is the first in the order of the requests,
    // not in time.
    const failure = (await lists.track(Promise.allSettled(requests))).find((result) => result.status === 'rejected')
    lists.filterList()
    if (!failure) return true
    void messageService.error(`case.media.error.${kind}.Title`, `case.media.error.${kind}.Text`, failure.reason)
    // Not awaited: the caller gets false before the new listing has come.
    void lists.readAgain()
    return false
  }

  /** Gives these fields their former values when the change fails. */
  async function orTakeBack(files: FileRecord[], fields: Field[], change: () => Promise<unknown>): Promise<void> {
    // Taken before the change runs, and just for the named fields, so that taking back leaves the
    // record's other fields as they are by then.
    const before = files.map((file) => Object.fromEntries(fields.map((field) => [field, file[field]])))
    try {
      await change()
    } catch (failure) {
      files.forEach((file, index) => Object.assign(file, before[index]))
      throw failure
    }
  }

  const setTag = (file: FileRecord, tag: FileTag, isSet: boolean): Promise<void> =>
    orTakeBack([file], [tag, `order_${tag}`], () => {
      file[tag] = isSet
      // The number goes with the tag: null when it is taken off, a new last number when it is set,
      // even if the photo had the tag before.
      file[`order_${tag}`] = isSet ? nextNumber(tag) : null
      return caseMediaService.updateFileMetadata(caseId, file.id, file)
    })

  async function fileTagChange(file: FileRecord, tag: FileTag): Promise<void> {
    await carryOut([setTag(file, tag, !file[tag])], 'UpdateFile')
  }

  /** They go behind the tag's other photos, in the order in which they were chosen. */
  async function assignTag(entries: readonly ListEntry[], tag: FileTag): Promise<void> {
    if (entries.length === 0) return
    // orTakeBack runs its change before its first await, so each photo has its number before the
    // next one asks for one. That keeps the order of choosing.
    const assign = () => recordsOf(entries).map((file) => setTag(file, tag, true))
    await waitFor(state, () => carryOut(assign(), 'UpdateFile'))
    lists.bulkMode.exitBulkMode()
  }

  /** Numbers the entries from 1. The device's store takes one record at a time, and keeps the plain order by itself. */
  const renumber = (tab: OrderedTab, entries = filterPhotosForCategory(view.files.PHOTO, tab)): Promise<void> =>
    orTakeBack(recordsOf(entries), [orderFieldOf(tab)], async () => {
      if (!lists.isOffline()) return caseMediaService.updateFileOrderForCategory(caseId, tab, entries)
      // Without a connection the tab of all photos ends here, with nothing sent; the tags go on
      // and are numbered below.
      if (!isTag(tab)) return undefined
      const files = recordsOf(entries)
      files.forEach((file, index) => (file[`order_${tab}`] = index + 1))
      return Promise.all(files.map((file) => caseMediaService.updateFileMetadata(caseId, file.id, file)))
    })

  /** Each tab keeps the order in which it shows its photos. */
  async function closeGaps(tabs: readonly OrderedTab[]): Promise<void> {
    await carryOut(
      tabs.map((tab) => renumber(tab)),
      'UpdateFile',
    )
  }

  function moveAmongAll(position: number): Promise<void> {
    const files = recordsOf(view.filteredList)
    const moved = files[position]!
    return orTakeBack(files, ['order'], () => {
      // Dragging the first of a b c d to position 2 shows b c a d: they get 1, 2, 3, 4 here, and a
      // alone is sent, with 3.
      files.forEach((file, index) => (file.order = index + 1))
      // As it is now: the next drag may give it another number before this one is sent.
      return caseMediaService.updateFileMetadata(caseId, moved.id, { ...moved }, true)
    })
  }

  /** The shown list has its new order already. */
  async function handlePhotoDragAndDropStop({ from, to }: { from: number; to: number }): Promise<void> {
    const tab = view.photosCategory
    // Building the list anew from the unchanged records puts a photo that may not be moved back in
    // its place.
    if (from === to || tab === 'state_assessment' || !lists.canEdit()) return lists.filterList()
    // The shown list is passed on because renumber's default would sort by the old numbers and
    // lose the drag.
    await carryOut([tab === 'all' ? moveAmongAll(to) : renumber(tab, view.filteredList)], 'UpdateFile')
  }

  async function copy(file: FileRecord): Promise<void> {
    view.copying++
    try {
      const made = await caseMediaService.copyFile(caseId, file.id)
      // A copy goes behind the tag's other photos. No await stands between this numbering and the
      // adding, so two copies that arrive together cannot get the same number.
      for (const tag of fileTags)
        if (made[tag] && made[`order_${tag}`] !== undefined) made[`order_${tag}`] = nextNumber(tag)
      lists.add(made)
    } finally {
      view.copying--
    }
  }

  async function copyFile(file: FileRecord): Promise<void> {
    await carryOut([copy(file)], 'CopyFile')
  }

  async function copyFiles(entries: readonly ListEntry[]): Promise<void> {
    // A longer list afterwards shows that some copies were made although others failed; those
    // still need their numbers stored.
    const before = view.files.PHOTO.length
    const isWhole = await carryOut(recordsOf(entries).map(copy), 'CopyFile')
    // Without a connection this would fail too, and its message replace the one that matters.
    if (isWhole || view.files.PHOTO.length > before) await closeGaps(['all', ...fileTags])
  }

  async function remove({ id, category }: FileRecord): Promise<void> {
    // Comes first, so that a refused deletion leaves the kept entries, the lists and the slider
    // untouched.
    await gone(caseMediaService.deleteFile(caseId, id))
    forgetEntriesOf(services.storage.getStorage(), caseId, id)
    for (const list of [view.files[category], state.slides as ListEntry[]]) {
      const index = list.findIndex(({ envelope }) => envelope.id === id)
      // Without this check, -1 would make splice remove the last entry of a list that lacks the
      // file.
      if (index >= 0) list.splice(index, 1)
    }
    // Deleting the last of four slides leaves three, so the active place 3 becomes 2.
    if (state.slides.length === 0) imageSlider.closeImageSliderModal()
    else imageSlider.slideHasChanged(Math.min(state.activeSlide, state.slides.length - 1))
  }

  async function deleteFile(file: FileRecord): Promise<void> {
    const { translate } = i18nService
    const name = file.description || file.filename
    const answer = await messageService.confirmDelete({
      title: 'case.media.prompt.DeleteFile.Title',
      text: `${translate('case.media.prompt.DeleteFile.What', { name })} ${translate('case.media.prompt.DeleteFile.Text')}`,
      events: { ok: 'confirm-delete-file:ok' },
      returnData: {
        fileObject: file,
        fileIndex: view.filteredList.findIndex(({ envelope }) => envelope.id === file.id),
      },
    })
    if (answer === 'USER_OK') await waitFor(state, () => carryOut([remove(file)], 'DeleteFile'))
  }

  /** Tells whether all are gone; gives nothing when none was to be deleted. */
  async function askAndDelete(entries: readonly ListEntry[]): Promise<boolean | undefined> {
    if (entries.length === 0) return undefined
    const part = (number: 1 | 2): string => i18nService.translate(`case.media.prompt.DeleteFiles.Text.Part${number}`)
    const text = `${part(1)} ${entries.length} ${part(2)}`
    if ((await messageService.prompt('case.media.prompt.DeleteFiles.Title', text)) !== 'USER_OK') return undefined
    return waitFor(state, () => carryOut(recordsOf(entries).map(remove), 'DeleteFile'))
  }

  async function deleteFiles(entries: readonly ListEntry[]): Promise<void> {
    // A refused deletion gives false and ends the bulk mode too; a cancelled question gives
    // undefined and keeps the choice.
    if ((await askAndDelete(entries)) !== undefined) lists.bulkMode.exitBulkMode()
  }

  return {
    carryOut,
    orTakeBack,
    renumber,
    askAndDelete,
    fileTagChange,
    assignTag,
    closeGaps,
    handlePhotoDragAndDropStop,
    copyFile,
    copyFiles,
    deleteFile,
    deleteFiles,
  }
}
