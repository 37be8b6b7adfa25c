import { layoutData } from '../../model/layoutData.ts'
import { eventCoordinator } from './neighbours.ts'
import { byId } from './panels.ts'
import { mainLayout, type MainLayout } from './types.ts'

function moveZone(position: 'top' | 'bottom'): void {
  layoutData.zoneGraphicsGroupsPos = position
  mainLayout.saveLayout()
  mainLayout.resizePanels()
}

const allGroups = 0

function toggleGroupList(select: HTMLElement): void {
  if (mainLayout.visibleConstGroupDropdown === allGroups) return mainLayout.hideConstGroupDropdown()
  const { left, top } = mainLayout.calcOffsetsInMainPanel(select)
  mainLayout.showConstGroupDropdown(left, top + select.offsetHeight, select.offsetWidth, allGroups)
}

const openingKeys = new Set(['Enter', ' ', 'ArrowDown', 'ArrowUp'])

/** The selection shows the current group; the list of groups opens in place of its own. */
function replaceList(event: Event): void {
  if (event instanceof KeyboardEvent && !openingKeys.has(event.key)) return
  event.preventDefault()
  event.stopPropagation()
  if (event.type !== 'mousedown') toggleGroupList(event.currentTarget as HTMLElement)
}

export function bindGroupSelection(): void {
  // A finger would open the picker of the system before any click.
  for (const type of ['mousedown', 'touchend', 'click', 'keydown'])
    mainLayout.jqConstructionGroupsDropdown?.addEventListener(type, replaceList, true)
}

export const groups = {
  moveZoneToTop: () => moveZone('top'),
  moveZoneToBottom: () => moveZone('bottom'),

  showZoneConstructionGroups() {
    if (layoutData.selectedTab === 'zone') layoutData.constructionGroupsHiddenZone = false
    else if (!mainLayout.isTooNarrowForGroups()) layoutData.constructionGroupsHidden = false
    mainLayout.resizePanels()
  },

  toggleConstructionGroupsSmallScreen() {
    if (mainLayout.visibleConstGroupDropdown !== null) return mainLayout.hideConstGroupDropdown()
    // Who asks for the groups here wants to leave the zone as well.
    eventCoordinator().showAllConstructionGroups()
    const { left, top, right } = mainLayout.calcOffsetsInMainPanel(byId('zidAdSideBySideArea'))
    mainLayout.showConstGroupDropdown(left, top, mainLayout.windowWidth - left - right, allGroups)
  },
} satisfies Partial<MainLayout>
