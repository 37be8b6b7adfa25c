import type { Markup } from '../../../global/markup.ts'
import type { ConstructionGroup, GroupKey, Maybe, PanelPresenter } from '../../model/records.ts'
import type { ScrollButtonHelper } from '../../util/scrollButtonHelper.ts'
import type { GroupFilter } from '../../view/mainLayout/types.ts'

export type Host = HTMLElement | null

/** The list of the construction groups. The drop-down builds, marks and focuses its rows with it, too. */
export interface ConstructionGroups extends PanelPresenter {
  readonly FILTER_ALL: GroupFilter
  readonly FILTER_NORMAL: GroupFilter
  readonly FILTER_HAIL: GroupFilter

  element: Host
  /** Pixels that the list may take, and that its rows took when they were last built. */
  maxHeight: number
  currHeight: number
  /** The groups of divergent vehicles are shown; the drop-down has the same choice. */
  showDiversions: Partial<Record<GroupFilter, boolean>>
  scrollButtonHelper: ScrollButtonHelper | null

  /** Leaves the zone. */
  showAll(): void
  /** Leaves the choice of a group to the caller. */
  showZone(zone: string | number): void
  updateTable(): void
  updateSelection(): void
  /** Moves to the zone of the current group when the list lacks it. */
  checkZoneOfCurrentGroup(): void
  toggleDivergentVehicles(filter: GroupFilter): void
  resize(height?: number): void

  createTableHtml(filter: GroupFilter): Markup

  highlightSavedConstructionGroups(): void
  _highlightSavedConstructionGroups(host: Host): void
  updateConstructionGroup(group: GroupKey): void
  highlightSelectedGroup(host: Host, group: GroupKey): void
  removeSelectedGroup(host: Host): void

  /** Lets the keys of the rows and the pointer move the focus row, the only one in the tab order. */
  addMouseoverEvents(host: HTMLElement): void
  /** Focuses the name or, with `focusDelete`, what removes the positions; neither when it is left out. */
  changeFocusedGroup(previous: Maybe<Element>, row: Maybe<Element>, focusDelete?: boolean): void
  focusedKeyDown(event: KeyboardEvent): void
  focusedKeyUp(event: KeyboardEvent): void

  getGroupCount(filter: GroupFilter): number
  shouldShowGroupSkipButtons(): boolean
  /** The group so many places on, round the ends of the list. */
  getSkipGroup(places: -1 | 1): ConstructionGroup | undefined
  getIndexOfCurrentGroup(groups: readonly ConstructionGroup[]): number
  skipHailGroupsForGetSkipGroup(groups: readonly ConstructionGroup[], index: number, places: -1 | 1): number
}

/** The one shared object. Its members call each other through it. */
export const constructionGroups = {} as ConstructionGroups
