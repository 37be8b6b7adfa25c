/** An overview at the left, the zones or the hail drawing, and the drawing of the current group at the right. */
import { message } from '../../../global/zavInstance.ts'
import { configurationData } from '../../model/configurationData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { freeRectangle, setBox, type Room } from './boxes.ts'
import { within } from './dragBindings.ts'
import { isHailAvailable } from './layoutPass.ts'
import { hideViewsExcept, showGroup, titleHeight } from './mainArea.ts'
import { byId } from './panels.ts'
import { mainLayout, type MainLayout, type Offsets } from './types.ts'

const hailGroupsOnly = 2
const showGroups = 'zozavarudu.tt.showConstructionGroups'

/**
 * Decides between hail and zones throughout, so any tab other than hail is treated as the zones.
 */
const isHailTab = (): boolean => layoutData.selectedTab === 'hail'

function setShown(id: string, isShown: boolean): void {
  if (isShown) mainLayout.showPanel(byId(id))
  else mainLayout.hidePanel(byId(id))
}

/** Where the user has dragged the divider to. Else hail gets half, and the zones a third but no more than a square. */
function dividerPosition({ width, height }: Room): number {
  const { dividerSize } = mainLayout
  // Centres the divider on the share: a third of 1200 is 400, less 4 gives 396, and a bar of 7
  // then covers 396 to 403.
  const after = (share: number): number => Math.floor(width / share) - Math.ceil(dividerSize / 2)
  // Each overview has its own stored position. A stored 0 is kept as a position; just a missing
  // value leads to the default.
  const position = isHailTab()
    ? (layoutData.sideBySideDividerPosHail ?? after(2))
    : (layoutData.sideBySideDividerPosZone ?? Math.min(after(3), height))
  // The stored position may come from a wider window. The limit keeps the whole divider inside:
  // 1500 in a width of 1000 becomes 993.
  return within(position, width - dividerSize)
}

function titleText(): string {
  if (!isHailTab()) return message('vehicleRepair.lbl.zoneGraphics')
  return vehicleDependentData.groupNamesById[layoutData.currentHailGroup] ?? message('vehicleRepair.lbl.hail')
}

/** With several hail groups the title opens their list. */
function fillSideTitle(title: HTMLElement, text: HTMLElement): void {
  const hasList = isHailTab() && vehicleDependentData.hailGroupIds.length > 1
  const openList = (): void => mainLayout.showHailConstGrpDropdown()
  text.textContent = titleText()
  text.className = hasList ? 'zidAdTitleDropdown' : 'zidAdTitleText'
  text.dataset.title = hasList ? message(showGroups) : ''
  // Assigned rather than added as a listener, because this runs on every layout pass and listeners
  // would pile up. Null takes the click away again in the zones.
  text.onclick = hasList ? openList : null
  // The placeholder is swapped for a button with the same id, so once a button is found there is
  // nothing left to create.
  if (hasList && !byId('zidAdSideTitleDDArrow')?.matches('button'))
    mainLayout
      .initTitleButton('zidAdSideTitleDDArrow', 'btnMenuShow', showGroups, openList)
      ?.classList.add('zidAdTitleDropdownArrow')
  setShown('zidAdSideTitleDDArrow', hasList)
  setShown('zidAdSideHail', isHailTab() && isHailAvailable())
  // In the hail tab it is the group that is closed, by its own title.
  setShown('zidAdSideClose', !isHailTab())

  // Measured after the buttons were shown or hidden above, since a hidden button takes no width.
  const buttons = title.querySelector<HTMLElement>('.zidAdTitleButtons')!
  const arrow = hasList ? mainLayout.getToolbarButtonSize() : 0
  // A title of 400 with 72 of buttons and an arrow of 36 leaves 286 for the text. CSS ignores a
  // negative max-width and would keep the former value, hence the 0.
  text.style.maxWidth = `${Math.max(0, title.clientWidth - buttons.offsetWidth - 6 - arrow)}px`
}

/**
 * The other overview is hidden even when the wanted one has no drawing, so the left side then
 * stays empty instead of showing the wrong one.
 */
function showOverview(offsets: Offsets): void {
  if (isHailTab()) {
    mainLayout.hideZoneGraphics()
    if (isHailAvailable()) mainLayout.resizeHailGraphics(offsets)
  } else {
    mainLayout.hideHailGraphics()
    if (graphicsData.zone) mainLayout.resizeZoneGraphics(offsets)
  }
}

export const sideBySide = {
  validateSideBySideType() {
    const has = { zone: Boolean(graphicsData.zone), hail: isHailAvailable(), none: false }
    const chosen = layoutData.sideBySideLeft ?? layoutData.sideBySideLeftRecent ?? 'none'
    const usual = configurationData.productVariant === 'morvatel' ? 'hail' : 'zone'
    // Takes the first kind that can be shown: the choice, the usual one, then zones and hail. If
    // zones were chosen but have no drawing while hail is available, the result is hail. The kind
    // none is never found in the list and comes just from the fallback at the end.
    layoutData.sideBySideLeft = ([chosen, usual, 'zone', 'hail'] as const).find((kind) => has[kind]) ?? 'none'
  },

  resizeMainPanelSideBySide(offsets) {
    const { windowWidth, windowHeight, dividerSize } = mainLayout
    const { jqSideBySideDivider: bar, jqSideBySideDividerHandle: handle } = mainLayout
    const [sideTitle, mainTitle] = [byId('zidAdSideTitle')!, byId('zidAdMainTitle')]
    // In the layout but still invisible, so they can be measured while they are being placed. The
    // last line of the method makes the divider and the titles visible.
    for (const panel of [bar, handle, sideTitle, mainTitle]) mainLayout.preparePanel(panel)

    const free = freeRectangle(offsets, { width: windowWidth, height: windowHeight })
    layoutData.sideBySideDividerPos = dividerPosition(free)
    // With 50 at the left and a position of 396 the middle is 446, and the right side starts at
    // 453. Each side gets its own copy of the offsets, so a change to one doesn't reach the other.
    const middle = offsets.left + layoutData.sideBySideDividerPos
    const left = { ...offsets, right: windowWidth - middle }
    const right = { ...offsets, left: middle + dividerSize }
    mainLayout.positionElement(mainTitle, right, 'top', titleHeight)
    mainLayout.positionElement(sideTitle, left, 'top', titleHeight)
    // Needs the title in its final place, because the room for the text is taken from its width.
    fillSideTitle(sideTitle, byId('zidAdSideTitleText')!)
    mainLayout.positionElement(byId('zidAdSideBySideArea'), offsets)
    mainLayout.positionElement(byId('zidAdLeftTbArea'), left)
    mainLayout.positionElement(byId('zidAdGraphicTbArea'), right)

    showOverview(left)
    // Takes top and height from the free rectangle, so the divider also runs between the two
    // titles.
    setBox(bar, { ...free, left: middle, width: dividerSize })
    mainLayout.positionDividerHandle('horizontal', 'sideBySide', bar, handle)
    showGroup(right)
    // Both overviews are spared here, as showOverview has already hidden the one not in use.
    hideViewsExcept('zone', 'hail', 'group')
    for (const panel of [bar, byId('zidAdMainPanel'), mainTitle, sideTitle]) mainLayout.showPanel(panel)
  },

  showHailConstGrpDropdown() {
    const text = byId('zidAdSideTitleText')!
    const { left, top } = mainLayout.calcOffsetsInMainPanel(text)
    // Reads the max-width that fillSideTitle wrote, so the title must have been filled before. A
    // text of 286 and a button of 36 give a list 316 wide.
    const width = Number.parseInt(text.style.maxWidth, 10) + mainLayout.getToolbarButtonSize() - 6
    mainLayout.showConstGroupDropdown(left, top + text.offsetHeight, width, hailGroupsOnly)
  },
} satisfies Partial<MainLayout>
