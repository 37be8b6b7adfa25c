/*
 * Prepares a case with known photos and opens its page without a user interface. `openMediaOffice`
 * changes the sample case in the server's store, signs in and returns the services; `visit` then
 * sets the page up and loads it. Visits of one office share these services, so marks that one
 * leaves are there for the next. `stored` and `storedOn` read the server's store, `shown` and
 * `entry` the page, so a test can compare the two.
 */
import { effectScope } from 'vue'
import { onTestFinished } from 'vitest'
import { sampleCaseId } from '../../../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../../../server/samples/caseRecord.ts'
import { openOffice } from '../../../testing/office.ts'
import { withMedia } from '../../services.ts'
import type { FileRecord, ListEntry } from '../../store/types.ts'
import { useMediaTab } from '../mediaTab.ts'
import { filterPhotosForCategory, type PhotoTab } from '../photoTabs.ts'
import { withMediaTab } from '../services.ts'

export const caseId = sampleCaseId(1)
export const namesOf = (entries: ListEntry[]): string =>
  entries.map(({ envelope }) => envelope.filename.replace('.jpg', '')).join(' ')

/** Anna at a case with the photos a to d: all are for the assessment, a and b also for salvage. */
export async function openMediaOffice() {
  const office = await openOffice()
  const cases = office.world.store.collection<CaseRecord>('case')
  const record = cases.get(caseId)!
  // With c and d untagged for `salvage`, that tab shows "a b" while `assessment` shows "a b c d".
  record.media.files = record.media.files.slice(0, 4).map((file, index) => ({
    ...file,
    filename: `${'abcd'[index]}.jpg`,
    order: index + 1,
    assessment: true,
    order_assessment: index + 1,
    salvage: index < 2,
    order_salvage: index < 2 ? index + 1 : null,
  }))
  cases.set(caseId, record)
  const app = await office.signIn()
  const services = withMediaTab(withMedia(app.services))
  const stored = (): FileRecord[] => cases.get(caseId)!.media.files

  return {
    ...office,
    services,
    dialogs: app.dialogs,
    stored,
    /** What a tab shows after a reload. */
    storedOn: (tab: PhotoTab): string =>
      namesOf(
        filterPhotosForCategory(
          stored().map((envelope) => ({ envelope })),
          tab,
        ),
      ),

    async visit(shownTab?: PhotoTab) {
      // The scope gathers the watchers that the setup creates, as a component would, and stops
      // them on `leave` or at the end of the test.
      const scope = effectScope()
      onTestFinished(() => scope.stop())
      const tab = scope.run(() => useMediaTab(services, caseId))!
      await tab.init()
      tab.refreshPhotoCategory(shownTab)
      const { view } = tab
      const entry = (name: string) => view.files.PHOTO.find(({ envelope }) => envelope.filename === `${name}.jpg`)!
      return {
        ...tab,
        entry,
        leave: () => scope.stop(),
        shown: (): string => namesOf(view.filteredList),
        // The list is rearranged before the handler runs. `to` counts in the list without the
        // dragged photo: from 0 to 2, "a b c d" becomes "b c a d".
        drag(from: number, to: number): Promise<void> {
          view.filteredList = view.filteredList.toSpliced(from, 1).toSpliced(to, 0, view.filteredList[from]!)
          return tab.handlePhotoDragAndDropStop({ from, to })
        },
        inBulk(operation: Parameters<typeof tab.bulkMode.enterBulkMode>[0], ...names: string[]): Promise<void> {
          tab.bulkMode.enterBulkMode(operation)
          for (const name of names) tab.bulkMode.toggle(entry(name))
          return tab.executeBulkOperation()
        },
      }
    },
  }
}
