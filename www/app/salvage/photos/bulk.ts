/*
 * Maps the operation chosen in bulk mode to the change that carries it out on the chosen photos.
 * `switchBulkMode` starts or ends the choosing, and `executeBulkOperation` then looks up the
 * action and gives it the chosen items. Copying and anonymising leave the mode before their work
 * begins; the other actions leave that to `changes`.
 */
import type { BulkOperation } from '../../media/grid/bulkButtons.ts'
import type { ListEntry } from '../../media/store/types.ts'
import type { PhotoLists } from './photoLists.ts'

type SalvageBulkOperation = Exclude<BulkOperation, 'assign_to_repair_confirmation' | 'assign_to_followup_inspection'>

type Change = (entries: ListEntry[]) => Promise<void>

/** Deleting and updating end the choosing themselves, once all of it has succeeded. */
type PhotoChanges = Record<'copyFiles' | 'deleteFiles' | 'updateFiles', Change>

/** Choosing several of the offer's photos for one operation. */
export function createSalvageBulk(lists: PhotoLists, changes: PhotoChanges) {
  const { bulkMode } = lists

  const leavingAtOnce =
    (change: Change): Change =>
    (entries) => {
      bulkMode.exitBulkMode()
      return change(entries)
    }
  const assigning =
    (tag: 'assessment' | 'salvage'): Change =>
    (entries) => {
      // The tags are set before `updateFiles` runs, which receives the entries already changed.
      // Tags are only added here, never cleared.
      for (const { envelope } of entries) envelope[tag] = true
      return changes.updateFiles(entries)
    }
  const actions: Partial<Record<BulkOperation, Change>> = {
    delete: (entries) => changes.deleteFiles(entries),
    copy: leavingAtOnce((entries) => changes.copyFiles(entries)),
    assign_to_assessment: assigning('assessment'),
    assign_to_salvage: assigning('salvage'),
    anonymize: leavingAtOnce(lists.anonymize),
  }

  return {
    bulkMode,
    // While the mode is active, a call ends it, even if it names another operation.
    switchBulkMode: (operation: SalvageBulkOperation): void =>
      bulkMode.active ? bulkMode.exitBulkMode() : bulkMode.enterBulkMode(operation),
    async executeBulkOperation(): Promise<void> {
      // Nothing happens without a chosen operation, without the right to edit, or for an operation
      // that has no action above.
      if (bulkMode.operation && lists.canEdit()) await actions[bulkMode.operation]?.(bulkMode.items)
    },
  }
}
