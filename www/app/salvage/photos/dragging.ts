import type { ListEntry } from '../../media/store/types.ts'
import type { MediaChanges } from '../../media/tab/changes.ts'
import { filterPhotosForCategory } from '../../media/tab/photoTabs.ts'
import type { MediaTabServices } from '../../media/tab/services.ts'
import type { PhotoLists } from './photoLists.ts'

const withEntryAt = (list: ListEntry[], entry: ListEntry, position: number): ListEntry[] =>
  list.filter((other) => other !== entry).toSpliced(position, 0, entry)

/** Dragging photos into the offer, out of it, and into its order. */
export function createDragging({ caseMediaService }: MediaTabServices, lists: PhotoLists, changes: MediaChanges) {
  const { caseId, files, view } = lists

  /** Tag and place travel in one record, or the older of two could arrive last. The offer is printed by its own numbers. */
  function storeInOffer(entry: ListEntry, position: number): Promise<void> {
    const moved = entry.envelope
    const offer = withEntryAt(files.salvage, entry, position)
    const all = withEntryAt(filterPhotosForCategory(view.files.PHOTO, 'all'), entry, position)
    const records = all.map(({ envelope }) => envelope)
    return changes.orTakeBack(records, ['salvage', 'order', 'order_salvage'], () => {
      // The server moves the others likewise, and their next store must not undo that.
      records.forEach((file, index) => (file.order = index + 1))
      Object.assign(moved, { salvage: true, order_salvage: position + 1 })
      const stored = caseMediaService.updateFileMetadata(caseId, moved.id, { ...moved }, true)
      return Promise.all([stored, changes.renumber('salvage', offer)])
    })
  }

  async function placeInOffer(entry: ListEntry, position: number): Promise<void> {
    const storing = storeInOffer(entry, position)
    lists.filterList()
    await changes.carryOut([storing], 'UpdateFile')
  }

  return {
    /** A drag within the offer, whose list has its new order already. */
    async handlePhotoDragAndDropStop({ from, to }: { from: number; to: number }): Promise<void> {
      if (from !== to) await placeInOffer(files.salvage[to]!, to)
    },

    /** A drag from one list to this position of the other. */
    async handlePhotoDragAndDropReceive({ item, to }: { item: ListEntry; to: number }): Promise<void> {
      if (!item.envelope.salvage) return placeInOffer(item, to)
      const storing = changes.fileTagChange(item.envelope, 'salvage')
      lists.filterList()
      files.available = withEntryAt(files.available, item, to)
      await storing
    },
  }
}
