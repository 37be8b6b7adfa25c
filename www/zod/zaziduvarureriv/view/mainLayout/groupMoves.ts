/*
 * Changes where the construction groups stand, through a menu, by dropping them or by closing
 * them. Each way writes the new state into layoutData first and then runs a layout pass, which
 * reads it from there. The zone tab has fields of its own, so a change on it leaves the side used
 * by the other tabs alone.
 */
import { message } from '../../../global/zavInstance.ts'
import { layoutData } from '../../model/layoutData.ts'
import { noOffsets } from './boxes.ts'
import { eventCoordinator } from './neighbours.ts'
import { mainLayout, type MainLayout } from './types.ts'

type Place = 'top' | 'left' | 'right'

const labels: Record<Place, string> = {
  top: 'zozavarudu.lbl.up.dropdown',
  left: 'zozavarudu.lbl.toLeft',
  right: 'zozavarudu.lbl.toRight',
}

/** The zone tab keeps a place of its own. */
const isZoneTab = (): boolean => layoutData.selectedTab === 'zone'

function currentPlace(): Place {
  if (!isZoneTab()) return layoutData.constructionGroupsPos
  return layoutData.constructionGroupsTopZone ? 'top' : layoutData.constructionGroupsPosZone
}

function moveGroups(place: Place): void {
  if (isZoneTab()) layoutData.constructionGroupsTopZone = place === 'top'
  // A move to the top keeps the stored side. Only the zone tab's menu offers the top.
  if (place !== 'top') layoutData[isZoneTab() ? 'constructionGroupsPosZone' : 'constructionGroupsPos'] = place
  // The next layout pass decides.
  layoutData.sideBySideEnabled = null
  mainLayout.saveLayout()
  mainLayout.resizePanels()
}

export const groupMoves = {
  showConstGrpsMoveOptions(event) {
    const { left, bottom } = (event.currentTarget as Element).getBoundingClientRect()
    const places: Place[] = isZoneTab() ? ['top', 'left', 'right'] : ['left', 'right']
    const entries = places
      .filter((place) => place !== currentPlace())
      .map((place) => ({ label: message(labels[place]), function: () => moveGroups(place) }))
    eventCoordinator().showContextMenu(left, bottom, entries)
  },

  constructionGroupsDragging({ posX, posY }) {
    const offsets = noOffsets()
    mainLayout.removeCalcResultOffset(offsets)
    // The middle is that of the room beside the calculation result. With 300 taken at the right of
    // a window 1178 wide it is (1178 - 300) / 2 = 439.
    const middle = (mainLayout.windowWidth + offsets.left - offsets.right) / 2
    const isAtTop = posY! <= mainLayout.getToolbarButtonSize() + 1 + layoutData.constructionGroupsHeight
    layoutData.constructionGroupsTopZone = isAtTop
    if (!isAtTop)
      layoutData[isZoneTab() ? 'constructionGroupsPosZone' : 'constructionGroupsPos'] =
        posX! <= middle ? 'left' : 'right'
    // Only a change between top and side counts; going from left to right keeps the places of the
    // dividers.
    if (isAtTop !== mainLayout.oldConstGroupsTop) {
      // The drawings have another width now.
      layoutData.sideBySideDividerPos = null
      layoutData.sideBySideDividerPosHail = null
      layoutData.sideBySideDividerPosZone = null
      mainLayout.oldConstGroupsTop = isAtTop
    }
    mainLayout.resizePanels()
    eventCoordinator().updateButtons()
  },

  closeConstGrps() {
    layoutData[isZoneTab() ? 'constructionGroupsHiddenZone' : 'constructionGroupsHidden'] = true
    mainLayout.saveLayout()
    mainLayout.resizePanels()
    eventCoordinator().updateButtons()
  },
} satisfies Partial<MainLayout>
