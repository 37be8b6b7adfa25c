/*
 * Shows the construction groups of the vehicle or of one zone and keeps the zone, the marked group
 * and the scroll position in agreement. A change of zone is written to layoutData, then the table
 * is filled, measured and resized; updateSelection afterwards marks the current group and may
 * itself change the zone to one that contains it. The methods here are merged with those for rows,
 * marks, focus and stepping into one shared object, through which they call each other.
 */
import { reportFailure } from '../../global/reportFailure.ts'
import '../css/groups.css'
import { markup, setMarkup } from '../../global/markup.ts'
import { load, use } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { scrollButtonHelper } from '../util/scrollButtonHelper.ts'
import type { GroupFilter } from '../view/mainLayout/types.ts'
import { focus } from './constructionGroups/focus.ts'
import { marks, rowOf, selectedRow } from './constructionGroups/marks.ts'
import { focusBesideTitle, rows, writeRows } from './constructionGroups/rows.ts'
import { isSameGroup, stepping } from './constructionGroups/stepping.ts'
import { constructionGroups, type ConstructionGroups } from './constructionGroups/types.ts'

const leastHeight = 150
/** Pixels of the popup's border at the top and at the bottom. */
export const popupBorder = 2

const child = (id: string): HTMLElement => constructionGroups.element!.querySelector<HTMLElement>(`#${id}`)!
const scrollArea = (): HTMLElement => child('zidAdConstructionGroupsScroll')
const table = (): HTMLElement => child('zidAdConstructionGroupsTable')

/**
 * Null stands for the whole vehicle. The side belongs to a zone, so it is given up when the zone
 * changes.
 */
function changeZone(zone: string | number | null): void {
  const isWholeVehicle = zone === null
  // Has to be read before the flag is overwritten below.
  const hasChanged = layoutData.constructionGroupsAllShown !== isWholeVehicle
  if (zone !== layoutData.currentZone) layoutData.currentSide = null
  layoutData.currentZone = zone
  layoutData.constructionGroupsAllShown = isWholeVehicle
  constructionGroups.updateTable()
  // The button that leads back to all groups comes or goes.
  if (hasChanged && !layoutData.isConstructionGroupsHidden()) use('zod.view.mainLayout').resizePanels()
}

/**
 * New rows carry no marks, so those for positions are set again. The mark of the current group is
 * left to updateSelection.
 */
function fillTable(filter: GroupFilter): void {
  writeRows(table(), filter, constructionGroups.toggleDivergentVehicles)
  constructionGroups.highlightSavedConstructionGroups()
}

function selectZone(zone: number): void {
  // In the app no zone is marked as the selected one.
  if (browserData.mobileMode) return
  // The graphics know zones by three digits, so 2 becomes '002'.
  load('zod.presenter.zoneGraphics')
    .then((zones) => zones.setSelection(String(zone).padStart(3, '0')))
    .catch(reportFailure)
}

/**
 * Scrolls by no more than is needed: a row ending at 700 in an area ending at 600 moves the
 * content by 100, and a row in full view moves nothing.
 */
function scrollToSelected(): void {
  const area = scrollArea()
  const row = selectedRow(area)
  if (!row) return
  const visible = area.getBoundingClientRect()
  const { top, bottom } = row.getBoundingClientRect()
  if (top < visible.top) area.scrollTop += top - visible.top
  else if (bottom > visible.bottom) area.scrollTop += bottom - visible.bottom
}

const list = {
  FILTER_ALL: 0,
  FILTER_NORMAL: 1,
  FILTER_HAIL: 2,
  element: null,
  maxHeight: 200,
  currHeight: 0,
  showDiversions: {},
  scrollButtonHelper: null,

  initialize(element) {
    constructionGroups.element = element
    setMarkup(
      element,
      markup`<div id="zidAdConstructionGroupsScroll"><table id="zidAdConstructionGroupsTable" class="zidAdGroupTable"
        role="presentation"></table></div>`,
    )
    // The scroll area and the table are looked up inside the element, so the markup above must
    // already be there.
    constructionGroups.scrollButtonHelper = scrollButtonHelper.getInstance(scrollArea(), 'zidAdScrollToolbar')
    constructionGroups.addMouseoverEvents(element)
    use('zod.view.mainLayout').addTooltipEvents(table())
  },

  showAll() {
    changeZone(null)
    constructionGroups.updateSelection()
  },

  showZone: changeZone,

  updateTable() {
    fillTable(configurationData.isRevudade() ? constructionGroups.FILTER_NORMAL : constructionGroups.FILTER_ALL)
    // Measured once the rows are in place and before resize, which derives the popup's height from
    // it.
    constructionGroups.currHeight = table().offsetHeight
    constructionGroups.resize()
  },

  updateSelection() {
    const { element } = constructionGroups
    const { currentGroup, currentHailGroup, selectedTab } = layoutData
    // The old mark goes first. The zone is checked before the new one is set, because a change of
    // zone replaces the rows.
    constructionGroups.removeSelectedGroup(element)
    if (currentGroup > 0) {
      constructionGroups.checkZoneOfCurrentGroup()
      constructionGroups.highlightSelectedGroup(element, currentGroup)
      // Without a third argument the row enters the tab order but doesn't take the focus.
      constructionGroups.changeFocusedGroup(null, rowOf(element, currentGroup))
    } else constructionGroups.changeFocusedGroup(null, element?.querySelector('.zidAdConstructionGroup')?.closest('tr'))
    if (selectedTab === 'hail' && currentHailGroup > 0)
      constructionGroups.highlightSelectedGroup(element, currentHailGroup)
  },

  checkZoneOfCurrentGroup() {
    const { currentZone, currentGroup } = layoutData
    const { getGroupsForZone, groupsByZone, constructionGroups: all } = vehicleDependentData
    // With all groups on display there is nothing to check. This also ends the recursion through
    // showAll, which sets the zone to null and calls updateSelection again.
    if (currentZone === null || getGroupsForZone(currentZone).some(({ key }) => isSameGroup(key, currentGroup))) return
    const group = all?.find(({ key, zones }) => isSameGroup(key, currentGroup) && zones?.length)
    // Takes the number before the dash of the first entry: '2-1' gives 2. A group without zones
    // gives NaN, for which there are no groups, and all groups are shown.
    const zone = Number.parseInt(/^\d+(?=-)/.exec(group?.zones?.[0] ?? '')?.[0] ?? '', 10)
    if (!groupsByZone[zone]) return constructionGroups.showAll()
    constructionGroups.showZone(zone)
    selectZone(zone)
  },

  toggleDivergentVehicles(filter) {
    const { showDiversions } = constructionGroups
    // Stored by filter, so lists with different filters fold independently.
    showDiversions[filter] = !showDiversions[filter]
    fillTable(filter)
    constructionGroups.scrollButtonHelper?.updateScrollButtons()
    focusBesideTitle(table(), showDiversions[filter])
  },

  resize(height) {
    const { element } = constructionGroups
    // Without a height the last limit stays in force. A height of 20 is raised to 150.
    if (height !== undefined) constructionGroups.maxHeight = Math.max(leastHeight, height)
    if (!element) return
    const popup = element.parentElement
    if (popup?.id === 'zidAdConstructionGroupsDropdownPopup') {
      // Both borders count towards the popup's height: rows of 192 with a limit of 150 give a
      // popup of 150 and a content of 148.
      const popupHeight = Math.min(constructionGroups.currHeight + popupBorder, constructionGroups.maxHeight)
      popup.style.height = `${popupHeight}px`
      element.style.height = `${popupHeight - popupBorder}px`
    } else scrollToSelected()
    constructionGroups.scrollButtonHelper?.updateScrollButtons()
  },
} satisfies Partial<ConstructionGroups>

// Fills the object that the other modules already hold instead of making a new one. They look up
// its methods when they call them, so the parts may refer to each other freely.
Object.assign(constructionGroups, { ...list, ...rows, ...marks, ...focus, ...stepping } satisfies ConstructionGroups)

export { constructionGroups }

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.constructionGroups': ConstructionGroups
  }
}
