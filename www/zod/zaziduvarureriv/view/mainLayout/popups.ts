/*
 * Opens and closes what floats over the main panel, and keeps the display of the current
 * construction group in step. Opening first loads a module by name; if another one was asked for
 * meanwhile, the earlier request ends without showing anything. The popup window and the list of
 * groups share one lock element, whose click handler is set anew at each opening, so that it
 * closes what was opened last. Methods are called through mainLayout, where the parts of the
 * layout meet.
 */
import { reportFailure } from '../../../global/reportFailure.ts'
import '../../css/menus.css'
import { message } from '../../../global/zavInstance.ts'
import { loadByName, type ModuleId, type Modules } from '../../../modules.ts'
import { layoutData } from '../../model/layoutData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { contextMenuHelper } from '../../util/contextMenuHelper.ts'
import { setBox } from './boxes.ts'
import { byId } from './panels.ts'
import { pixels, pointInMainPanel } from './placement.ts'
import { placePopup } from './popupPlace.ts'
import { mainLayout, type GroupFilter, type MainLayout } from './types.ts'

/** A module that is shown in the popup window. */
export interface PopupComponent {
  /** Fills the window. */
  initialize(container: HTMLElement): void
  getWidth(): number
  getHeight(): number
  /** Runs when the window has its size, and may give it another height. */
  resize?(): void
}

/** Covers the main panel, so that a click beside what has opened closes it. */
export function lock(close: () => void): HTMLElement | null {
  const element = byId('zidAdLock')
  mainLayout.preparePanel(element)
  // The size is that of the panel at this moment. A later layout pass closes the popups instead of
  // stretching the lock.
  setBox(element, { left: 0, top: 0, width: mainLayout.windowWidth, height: mainLayout.windowHeight })
  if (element) element.onclick = close
  return element
}

/** The latest module that was asked for; others may still be loading. */
let wanted: ModuleId | null = null

async function loadWanted<Module>(id: ModuleId): Promise<Module | null> {
  wanted = id
  const module = (await loadByName(id)) as Module
  // If A is asked for and then B, A gets null here even when it arrives last, and its caller gives
  // up.
  return wanted === id ? module : null
}

/** The button that the keyboard goes back to when the popup closes. */
let opener: Element | null = null

async function openPopup(...args: Parameters<MainLayout['showPopupWindow']>): Promise<void> {
  const [componentName, left, top, width, height, pos] = args
  const component = await loadWanted<PopupComponent>(componentName)
  const popup = byId('zidAdPopupWindow')
  if (!component || !popup) return
  const lockElement = lock(mainLayout.hidePopupWindow)
  // A menu opened from within the popup keeps the first opener. This has to come before the old
  // content is removed, since removing the focused element would lose the focus.
  if (!popup.contains(document.activeElement)) opener = document.activeElement
  popup.replaceChildren()
  component.initialize(popup)
  const size = { width: component.getWidth(), height: component.getHeight() }
  // Edges and height limit of the previous popup are cleared before the component adjusts itself
  // to the new size.
  Object.assign(popup.style, { inset: '', maxHeight: '', width: pixels(size.width), height: pixels(size.height) })
  mainLayout.preparePanel(popup)
  component.resize?.()
  // The caller gives page coordinates; without the scroll offset they become those of the window.
  const { x, y } = pointInMainPanel(left - scrollX, top - scrollY)
  const room = { width: mainLayout.windowWidth, height: mainLayout.windowHeight }
  const place = placePopup(pos, { left: x, top: y, width, height }, size, room)
  for (const edge of ['left', 'right', 'top', 'bottom'] as const) popup.style[edge] = pixels(place[edge])
  // On a phone the last lines of a long menu are reached by scrolling.
  popup.style.maxHeight = pixels(room.height - (place.top ?? place.bottom ?? 0))
  mainLayout.showPanel(popup)
  mainLayout.showPanel(lockElement)
}

async function openGroupList(left: number, top: number, width: number, filter: GroupFilter): Promise<void> {
  const list = await loadWanted<Modules['zod.presenter.constructionGroupsDropdown']>(
    'zod.presenter.constructionGroupsDropdown',
  )
  if (!list) return
  const { jqConstructionGroupsDropdownPopup: panel } = mainLayout
  mainLayout.preparePanel(panel)
  const lockElement = lock(mainLayout.hideConstGroupDropdown)
  // With a panel of 800 and a top of 300 the list gets 495 pixels, which leaves 5 free below it.
  list.show(left, top, width, mainLayout.windowHeight - top - 5, filter)
  mainLayout.showPanel(lockElement)
  mainLayout.showPanel(panel)
  mainLayout.visibleConstGroupDropdown = filter
}

/** A group was chosen, so the choosers give way to its drawing. */
function endZoom(field: 'zoneGraphicsZoomed' | 'hailGraphicsZoomed'): void {
  layoutData[field] = false
  mainLayout.hideConstGroupDropdown()
  mainLayout.hidePanel(mainLayout.jqConstructionGroupsList)
  mainLayout.resizePanels()
}

export const popups = {
  // Callers get no promise back, so a module that fails to load is reported here.
  showPopupWindow: (...args) => void openPopup(...args).catch(reportFailure),

  hidePopupWindow() {
    const popup = byId('zidAdPopupWindow')
    // This has to run before the popup is hidden, because a hidden element cannot keep the focus.
    // If the user is already elsewhere, the focus stays there.
    if (popup?.contains(document.activeElement) && opener instanceof HTMLElement) opener.focus()
    mainLayout.hidePanel(popup)
    mainLayout.hidePanel(byId('zidAdLock'))
  },

  showConstGroupDropdown: (...args) => void openGroupList(...args).catch(reportFailure),

  hideConstGroupDropdown() {
    mainLayout.hidePanel(mainLayout.jqConstructionGroupsDropdownPopup)
    mainLayout.hidePanel(byId('zidAdLock'))
    // Null stands for closed, as 0 is a valid filter.
    mainLayout.visibleConstGroupDropdown = null
  },

  hideContextMenu: () => contextMenuHelper.removeMenu(),

  selectConstructionGroup(id, constructionGroupName) {
    // Only a missing name is looked up, and then for the current group, not for the id.
    const name = constructionGroupName ?? vehicleDependentData.getNameForGroup(layoutData.currentGroup)
    const option = mainLayout.jqConstructionGroupsDropdown?.querySelector('option')
    // The first option serves as the label. Without an id, or with an empty name, it shows the
    // prompt.
    if (option) option.textContent = (id && name) || message('common.lbl.pleaseSelect')
  },

  showConstructionGroup(id, constructionGroupName) {
    mainLayout.selectConstructionGroup(id, constructionGroupName)
    layoutData.zoneGraphicsZoomed = false
    layoutData.hailGraphicsZoomed = false
    // The hail tab shows groups itself and stays selected.
    if (layoutData.selectedTab !== 'hail') layoutData.selectedTab = 'group'
    // The next layout pass decides.
    layoutData.sideBySideEnabled = null
    mainLayout.resizePanels()
  },

  scrollToHighlightedGroup() {
    const { jqConstructionGroupsList: list, jqConstructionGroupsSideData: side } = mainLayout
    const group = list?.querySelector('td.vorAzUveectedGroup')
    if (!group || !side) return
    // Adding scrollTop turns the distance on the screen into one within the content: a group at
    // 300, a side at 100 and 40 already scrolled give 240, so the side scrolls to 190.
    const top = group.getBoundingClientRect().top - side.getBoundingClientRect().top + side.scrollTop
    side.scrollTop = Math.max(0, top - 50)
  },

  restoreZoneGraphics: () => endZoom('zoneGraphicsZoomed'),
  restoreHailGraphics: () => endZoom('hailGraphicsZoomed'),
} satisfies Partial<MainLayout>
