/*
 * Lays out the construction groups, either as a bar with a drop-down list across the top or as a
 * side bar that can also hold the zone drawing. resizeConstructionGroups picks one of the two, and
 * each of them hides the panels of the other before it takes its room from the offsets. The side
 * bar is placed first and then measured, and its inner height decides whether the zones fit in
 * with the groups. Settings come from layoutData and are in part corrected there; the panels
 * belong to mainLayout.
 */
import '../../css/groups.css'
import { message } from '../../../global/zavInstance.ts'
import { loaded } from '../../../modules.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { raise, setBox } from './boxes.ts'
import { hasRoomForSideBar } from './limits.ts'
import { titleHeight } from './mainArea.ts'
import { eventCoordinator } from './neighbours.ts'
import { byId } from './panels.ts'
import { hide } from './showing.ts'
import { mainLayout, type MainLayout, type Panel } from './types.ts'

/** A lower side bar holds the groups only. */
const leastHeightWithZones = 400
/** Always left to the groups. */
const leastGroupsHeight = 250
/** Of the bar at the top, for its buttons; and for the one that shows all groups. */
const buttonsWidth = 100
const showAllWidth = 105

/**
 * Both bars share a single button, which is moved into the box of the bar in use and labelled for
 * it. When all groups are shown already, the whole box is hidden.
 */
function placeShowAllButton(box: Panel, label: string): void {
  const { jqBtnShowAllGroups: button } = mainLayout
  if (!box || !button) return
  button.textContent = message(label)
  button.title = message('zozavarudu.tt.btnShowAllConstructionGroupTooltip')
  if (button.parentElement !== box) box.append(button)
  if (layoutData.constructionGroupsAllShown) mainLayout.hidePanel(box)
  else mainLayout.showPanel(box)
}

/** The zone drawing has one place at a time: the zone tab, beside the group, or here. */
function areZonesInSideBar(height: number): boolean {
  const { selectedTab, sideBySidePossible, sideBySideEnabled, zoneGraphicsZoomed } = layoutData
  // A choice that is still null counts as no. The zones may therefore be placed here first, and
  // resizePanels lays out the groups again once it has decided.
  const isBesideGroup = selectedTab === 'group' && sideBySidePossible && Boolean(sideBySideEnabled)
  return (
    Boolean(graphicsData.zone) &&
    selectedTab !== 'zone' &&
    !isBesideGroup &&
    height > leastHeightWithZones &&
    !zoneGraphicsZoomed
  )
}

/** Lays out the zone drawing in the side bar and gives the room that is left to the groups. */
function placeZones(width: number, height: number): { top: number; height: number } {
  const { jqConstructionGroupsSideZone: part, jqConstructionGroupsSideZoneDivider: divider, dividerSize } = mainLayout
  const { jqZoneGraphics: drawing, jqZoneTitleDiv: title } = mainLayout
  // In a bar 431 high, 200 wanted become 431 - 250 = 181. The 250 include the divider. The smaller
  // height is written back, so it also holds for later passes in a higher window.
  layoutData.zoneGraphicsGroupHeight = Math.min(layoutData.zoneGraphicsGroupHeight, height - leastGroupsHeight)
  const zoneHeight = layoutData.zoneGraphicsGroupHeight
  const groupsHeight = height - zoneHeight - dividerSize
  const isAtTop = layoutData.zoneGraphicsGroupsPos === 'top'
  for (const panel of [part, divider, drawing]) mainLayout.preparePanel(panel)
  // There is one zone drawing for all its places, so it is fetched from wherever it stands.
  // Prepending it again when it is already here would take it out of the page and put it back.
  if (drawing && drawing.parentElement !== part) part?.prepend(drawing)

  hide(byId(isAtTop ? 'zidAdZoneToTop' : 'zidAdZoneToBottom'))
  mainLayout.showPanel(byId(isAtTop ? 'zidAdZoneToBottom' : 'zidAdZoneToTop'))
  setBox(part, { left: 0, top: isAtTop ? 0 : height - zoneHeight, width, height: zoneHeight })
  // With a height of 431, zones of 181 and a divider of 7, the groups have 243. Zones at the top
  // put the divider at 181 and the groups at 188; zones at the bottom start at 250, with the
  // divider at 243.
  setBox(divider, { left: 0, top: isAtTop ? zoneHeight : groupsHeight, width, height: dividerSize })
  const titleRow = title?.offsetHeight ?? 0
  setBox(drawing, { left: 0, top: titleRow, width, height: zoneHeight - titleRow })
  raise(drawing, 'panelResize')
  mainLayout.initTitleButton(
    'zidAdZoneZoom',
    layoutData.constructionGroupsPos === 'left' ? 'btnZoomZoneLeft' : 'btnZoomZoneRight',
    'zozavarudu.tt.zone.zoom',
    () => eventCoordinator().showZoneGraphics(),
  )
  for (const panel of [part, divider, drawing]) mainLayout.showPanel(panel)
  return { top: isAtTop ? zoneHeight + dividerSize : 0, height: groupsHeight }
}

export const groupBar = {
  resizeConstructionGroups(offsets) {
    // Only the zone tab has the bar at the top. The flag can be set while another tab is open, and
    // is ignored there.
    if (layoutData.selectedTab === 'zone' && layoutData.constructionGroupsTopZone)
      mainLayout.resizeConstructionGroupsTop(offsets)
    else mainLayout.resizeConstructionGroupsSide(offsets)
  },

  resizeConstructionGroupsTop(offsets) {
    const { jqConstructionGroupsTop: bar, jqConstructionGroupsTopDivider: line } = mainLayout
    const { jqConstructionGroupsSideDivider: divider, jqConstructionGroupsSideDividerHandle: handle } = mainLayout
    // The list is hidden as well, since in this form the groups are reached through the drop-down.
    hide(mainLayout.jqConstructionGroupsSide, divider, handle, mainLayout.jqConstructionGroupsList)
    mainLayout.preparePanel(bar)
    mainLayout.preparePanel(line)
    const width = mainLayout.windowWidth - offsets.left - offsets.right
    // A finger needs more than the bar has for a mouse.
    const height = Math.max(layoutData.constructionGroupsHeight, mainLayout.getToolbarButtonSize())
    mainLayout.positionElement(bar, offsets, 'top', height)
    mainLayout.positionElement(line, offsets, 'top', mainLayout.borderSize)

    placeShowAllButton(mainLayout.jqConstructionGroupsTopShowAll, 'zozavarudu.tt.btnShowAllConstructionGroup')
    // In a narrow window there is no other place for the groups.
    const moveButton = byId('zidAdConstGrpsTopMove')
    if (hasRoomForSideBar()) mainLayout.showPanel(moveButton)
    else mainLayout.hidePanel(moveButton)
    // In a width of 388 the drop-down gets 288, or 183 when the button for all groups needs its
    // place.
    const taken = buttonsWidth + (layoutData.constructionGroupsAllShown ? 0 : showAllWidth)
    mainLayout.jqConstructionGroupsDropdown?.style.setProperty('width', `${width - taken}px`)
    mainLayout.showPanel(bar)
    mainLayout.showPanel(line)
  },

  resizeConstructionGroupsSide(offsets) {
    const { jqConstructionGroupsSide: bar, jqConstructionGroupsSideDivider: divider } = mainLayout
    const { jqConstructionGroupsSideData: data, jqConstructionGroupsList: list } = mainLayout
    hide(mainLayout.jqConstructionGroupsTop, mainLayout.jqConstructionGroupsTopDivider)
    mainLayout.preparePanel(bar)
    mainLayout.preparePanel(divider)

    // What was stored may be a side that there no longer is.
    for (const field of ['constructionGroupsPos', 'constructionGroupsPosZone'] as const)
      if (layoutData[field] !== 'left') layoutData[field] = 'right'
    const side = layoutData[layoutData.selectedTab === 'zone' ? 'constructionGroupsPosZone' : 'constructionGroupsPos']
    // The bar takes its side before the divider does, so that the divider comes between the bar
    // and the drawing.
    mainLayout.positionElement(bar, offsets, side, layoutData.constructionGroupsSideWidth)
    mainLayout.positionElement(divider, offsets, side, mainLayout.dividerSize)
    const handle = mainLayout.jqConstructionGroupsSideDividerHandle
    mainLayout.positionDividerHandle('horizontal', 'constGroupsSide', divider, handle)

    if (list && list.parentElement !== data) data?.append(list)
    const showAllBox = mainLayout.jqConstructionGroupsSideShowAll
    placeShowAllButton(showAllBox, 'zozavarudu.tt.btnShowAllConstructionGroupTooltip')
    for (const panel of [list, bar, mainLayout.jqConstructionGroupsSideGroups, divider]) mainLayout.showPanel(panel)
    // This has to come after the bar is placed, because it works with the bar's measured inner
    // size.
    mainLayout.resizeConstructionGroupsSideZoneAndList()
  },

  resizeConstructionGroupsSideZoneAndList() {
    const { jqConstructionGroupsSide: bar, jqConstructionGroupsSideShowAll: showAllBox } = mainLayout
    if (!bar) return
    const { clientWidth: width, clientHeight: barHeight } = bar
    // Without zones the groups have the whole bar; otherwise placeZones gives the part that is
    // left.
    let groups = { top: 0, height: barHeight }
    if (areZonesInSideBar(barHeight)) groups = placeZones(width, barHeight)
    else {
      const { jqConstructionGroupsSideZone: part, jqConstructionGroupsSideZoneDivider: divider } = mainLayout
      hide(part, divider, byId('zidAdZoneZoom'))
    }
    setBox(mainLayout.jqConstructionGroupsSideGroups, { left: 0, width, ...groups })
    const top = titleHeight + (showAllBox?.offsetHeight ?? 0)
    // The list gets what remains below the title and the row of the button, which counts as 0 if
    // there is no such box.
    const height = groups.height - top
    setBox(mainLayout.jqConstructionGroupsSideData, { left: 0, top, width, height })
    // The presenter is told the new height only if it is there; a layout pass doesn't depend on
    // it.
    loaded('zod.presenter.constructionGroups')?.resize(height)
  },
} satisfies Partial<MainLayout>
