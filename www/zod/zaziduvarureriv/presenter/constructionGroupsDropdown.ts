/*
 * Opens a popup with the construction groups and keeps its rows, marks, height and focus in step.
 * `initialize` has to run first, because it stores the element and writes the markup that the
 * later lookups search. `show` then places the popup, and `fill` writes the rows before it marks
 * them and measures their height. Marking, focus and the choice of divergent vehicles are shared
 * with the `constructionGroups` panel.
 */
import '../css/groups.css'
import { markup, setMarkup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { layoutData } from '../model/layoutData.ts'
import { scrollButtonHelper, type ScrollButtonHelper } from '../util/scrollButtonHelper.ts'
import type { GroupFilter } from '../view/mainLayout/types.ts'
import { constructionGroups, popupBorder } from './constructionGroups.ts'
import { rowOf } from './constructionGroups/marks.ts'
import { focusBesideTitle, focusDelay, writeRows } from './constructionGroups/rows.ts'

/**
 * Pixels that the popup may take even where the caller offers less room.
 */
const leastHeight = 150

/**
 * `Object.assign` below returns this very object, so what is written here is seen by users of the
 * export.
 */
const state = {
  element: null as HTMLElement | null,
  maxHeight: leastHeight,
  /** The groups that the open list offers; null while it is closed. */
  visible: null as GroupFilter | null,
  scrollButtonHelper: null as ScrollButtonHelper | null,
}

/**
 * The element is null until `initialize` has run, and a lookup before that throws.
 */
const child = (id: string): HTMLElement => state.element!.querySelector<HTMLElement>(`#${id}`)!
const scrollArea = (): HTMLElement => child('zidAdConstructionGroupsDDScroll')
const showAllButton = (): HTMLElement => child('zidAdConstGroupsDDShowAll')
const table = (): HTMLElement => child('zidAdConstructionGroupsDDTable')

/** The popup is as high as its content, as far as there is room. */
function fitHeight(): void {
  const area = scrollArea()
  // Without this the area would still have the height set last time, and a list that has changed
  // would be measured wrongly. Content of 400 pixels with room for 300 ends in a popup of 300.
  area.style.height = ''
  const height = Math.min(area.offsetHeight + popupBorder, state.maxHeight)
  area.style.height = `${height - popupBorder}px`
  state.element!.style.height = `${height}px`
  state.scrollButtonHelper!.updateScrollButtons()
}

function markGroups(): void {
  const { element } = state
  const { currentGroup, currentHailGroup, selectedTab } = layoutData
  constructionGroups._highlightSavedConstructionGroups(element)
  // Only numbers above 0 stand for a chosen group.
  if (currentGroup > 0) constructionGroups.highlightSelectedGroup(element, currentGroup)
  if (selectedTab === 'hail' && currentHailGroup > 0)
    constructionGroups.highlightSelectedGroup(element, currentHailGroup)
}

/**
 * Marks and height depend on the rows, so both are renewed whenever the rows are written.
 */
function fill(filter: GroupFilter): void {
  writeRows(table(), filter, constructionGroupsDropdown.toggleDivergentVehicles)
  // The button leaves the zone, so it has no use while none is chosen.
  showAllButton().hidden = filter !== constructionGroups.FILTER_NORMAL || layoutData.currentZone === null
  markGroups()
  fitHeight()
}

/** The popup can take the focus only once it is seen. */
function focusCurrentGroup(): void {
  setTimeout(() => {
    const { currentGroup } = layoutData
    const firstGroup = table().querySelector('.zidAdConstructionGroup')?.closest('tr')
    constructionGroups.changeFocusedGroup(null, currentGroup > 0 ? rowOf(table(), currentGroup) : firstGroup, false)
  }, focusDelay)
}

/** Leaves the zone and opens the list anew, below the title that opened it. */
function showAllGroups(): void {
  // The zone has to be left before the title opens the list again, or the new list would still be
  // limited to it.
  constructionGroupsDropdown.hide()
  use('zod.controller.mainEventController').showAllConstructionGroups()
  use('zod.presenter.mainPanelTitle').showConstGrpDropdown()
}

const operations = {
  initialize(element: HTMLElement): void {
    state.element = element
    setMarkup(
      element,
      markup`<div id="zidAdConstructionGroupsDDScroll"><button id="zidAdConstGroupsDDShowAll" type="button"
        class="zidAdActionBtn">${message('zozavarudu.tt.btnShowAllConstructionGroupTooltip')}</button><table
        id="zidAdConstructionGroupsDDTable" class="zidAdGroupTable" role="presentation"></table></div>`,
    )
    // The lookups from here on need the markup that was just set.
    state.scrollButtonHelper = scrollButtonHelper.getInstance(scrollArea(), 'zidAdScrollToolbar')
    showAllButton().addEventListener('click', showAllGroups)
    constructionGroups.addMouseoverEvents(element)
    use('zod.view.mainLayout').addTooltipEvents(table())
  },

  /** Pixels in the main panel. */
  show(left: number, top: number, width: number, maxHeight: number, filter: GroupFilter): void {
    state.maxHeight = Math.max(leastHeight, maxHeight)
    state.visible = filter
    // The width has to stand before the rows are measured, since it decides where their text
    // wraps.
    Object.assign(state.element!.style, { left: `${left}px`, top: `${top}px`, width: `${width}px` })
    fill(filter)
    focusCurrentGroup()
  },

  hide(): void {
    use('zod.view.mainLayout').hidePanel(state.element)
    state.visible = null
  },

  toggleDivergentVehicles(filter: GroupFilter): void {
    const { showDiversions } = constructionGroups
    // The choice is kept in the panel's object, so it holds for both lists. An entry that is not
    // set yet becomes true.
    showDiversions[filter] = !showDiversions[filter]
    fill(filter)
    focusBesideTitle(table(), showDiversions[filter])
  },
}

/** The construction groups as a list that opens below a title or a button. */
export const constructionGroupsDropdown: typeof state & typeof operations = Object.assign(state, operations)

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.constructionGroupsDropdown': typeof constructionGroupsDropdown
  }
}
