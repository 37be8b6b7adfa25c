/*
 * Puts the page's functions together from parts that share one state. `createLists` runs first,
 * because the changing, anonymising, editing and adding parts are built on the lists it returns,
 * and `view` and `bulkMode` come from there too. `init` reads the case, then its files, and
 * resumes the polling only if both succeed. The result spreads the parts one after another, so a
 * later part would hide an earlier member of the same name.
 */
import type { BulkOperation } from '../grid/bulkButtons.ts'
import type { ListEntry } from '../store/types.ts'
import { createAdding } from './adding.ts'
import { createAnonymising } from './anonymising.ts'
import { createChanges } from './changes.ts'
import { createEditing } from './editing.ts'
import { createLists } from './lists.ts'
import type { MediaTabServices } from './services.ts'

export type MediaTab = ReturnType<typeof useMediaTab>

/** All that the page of a case's photos does. To be called while it is set up; `init` loads it. */
export function useMediaTab(services: MediaTabServices, caseId: string) {
  const { casePermissionDenied, caseService, mediaMarks, messageService } = services
  const lists = createLists(services, caseId)
  const changes = createChanges(services, lists)
  const anonymising = createAnonymising(services, lists)
  const editing = createEditing(services, lists)
  const { view, bulkMode } = lists

  // Reading the mark uses it up: the next visit opens on `assessment` again unless something has
  // set it anew.
  view.photosCategory = mediaMarks.previouslySelectedPhotosCategory ?? 'assessment'
  mediaMarks.previouslySelectedPhotosCategory = undefined

  async function readCase(): Promise<boolean> {
    try {
      const { casedata } = await caseService.get(caseId)
      if (casedata) view.case = caseService.format(casedata)
      else void messageService.error('errors.UnknownResponseFormatTitle', 'errors.UnknownResponseFormatText')
    } catch (failure) {
      casePermissionDenied(failure)
    }
    // An answer without `casedata` counts as a failure just like a rejected request, so the result
    // rests on whether a case is there.
    return view.case !== undefined
  }

  async function init(): Promise<void> {
    view.listing = 'loading'
    if (!(await readCase())) return void (view.listing = 'failed')
    if (await lists.listFiles()) anonymising.resumePolling()
  }

  /** For operations that show their progress on the tiles. */
  const leavingAtOnce = (operation: (items: ListEntry[]) => Promise<void>) => (items: ListEntry[]) => {
    // `bulkMode.items` has already been read as the argument of the call when the mode ends here.
    bulkMode.exitBulkMode()
    return operation(items)
  }
  const bulkActions: Record<BulkOperation, (items: ListEntry[]) => Promise<void>> = {
    assign_to_assessment: (items) => changes.assignTag(items, 'assessment'),
    assign_to_salvage: (items) => changes.assignTag(items, 'salvage'),
    assign_to_repair_confirmation: (items) => changes.assignTag(items, 'repair_confirmation'),
    assign_to_followup_inspection: (items) => changes.assignTag(items, 'followup_inspection'),
    copy: leavingAtOnce(changes.copyFiles),
    anonymize: leavingAtOnce(anonymising.anonymize),
    delete: changes.deleteFiles,
  }

  async function executeBulkOperation(): Promise<void> {
    // The right to edit is asked again at the moment of execution, not just when the mode was
    // entered.
    if (bulkMode.operation && lists.canEdit()) await bulkActions[bulkMode.operation](bulkMode.items)
  }

  return {
    ...lists,
    ...changes,
    ...anonymising,
    ...createAdding(services, lists, changes),
    ...editing,
    init,
    getPhotoThumbnailUrl2: editing.getPhotoThumbnailUrl,
    executeBulkOperation,
  }
}
