import { fileTags, type FileRecord, type FileTag, type ListEntry, type OrderedTab } from '../store/types.ts'

export type PhotoTab = OrderedTab | 'state_assessment'

/** The tabs that the user can choose, in their order. */
export const tabLabels = {
  assessment: 'case.media.categories.Assessment.label',
  salvage: 'case.media.categories.Salvage.label',
  state_assessment: 'case.media.categories.StateAssessment.label',
  repair_confirmation: 'case.media.categories.RepairConfirmation.label',
  followup_inspection: 'case.media.categories.FollowupInspection.label',
  all: 'case.media.categories.All.label',
} as const

export const isTag = (tab: string): tab is FileTag => (fileTags as readonly string[]).includes(tab)

const isOfCheckItem = (file: FileRecord): boolean => Boolean(file.properties?.stateassessment_item_id)

export function isShownOn(tab: PhotoTab, file: FileRecord): boolean {
  if (isTag(tab)) return Boolean(file[tab])
  if (tab === 'state_assessment') return isOfCheckItem(file)
  return tab !== 'additional' || !(isOfCheckItem(file) || fileTags.some((tag) => file[tag]))
}

/** What has no number comes last. */
const compare = (a?: number | null, b?: number | null): number => (a ?? Number.MAX_VALUE) - (b ?? Number.MAX_VALUE)

/** The photos of a tab in the order in which it shows them, as a new list. */
export function filterPhotosForCategory(photos: readonly ListEntry[], tab: PhotoTab): ListEntry[] {
  const shown = photos.filter(({ envelope }) => isShownOn(tab, envelope))
  if (tab === 'state_assessment') return shown
  return shown.toSorted(
    ({ envelope: a }, { envelope: b }) =>
      (isTag(tab) && compare(a[`order_${tab}`], b[`order_${tab}`])) || compare(a.order, b.order),
  )
}

/** The number that puts a photo behind all others of a tag. */
export const getNextOrderNumberForCategory = (photos: readonly ListEntry[], tag: FileTag): number =>
  Math.max(0, ...photos.map(({ envelope }) => (envelope[tag] && envelope[`order_${tag}`]) || 0)) + 1
