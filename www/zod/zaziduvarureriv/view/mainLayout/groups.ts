import { layoutData } from '../../model/layoutData.ts'
import { byId } from './panels.ts'
import { mainLayout, type MainLayout } from './types.ts'

function moveZone(position: 'top' | 'bottom'): void {
  layoutData.zoneGraphicsGroupsPos = position
  mainLayout.saveLayout()
  mainLayout.resizePanels()
}

export const groups = {
  moveZoneToTop: () => moveZone('top'),
  moveZoneToBottom: () => moveZone('bottom'),

  showZoneConstructionGroups() {
    if (layoutData.selectedTab === 'zone') layoutData.constructionGroupsHiddenZone = false
    else layoutData.constructionGroupsHidden = false
    mainLayout.resizePanels()
  },

  toggleConstructionGroupsSmallScreen() {
    if (mainLayout.visibleConstGroupDropdown !== null) return mainLayout.hideConstGroupDropdown()
    const { left, top, right } = mainLayout.calcOffsetsInMainPanel(byId('zidAdSideBySideArea'))
    mainLayout.showConstGroupDropdown(left, top, mainLayout.windowWidth - left - right, 0)
  },
} satisfies Partial<MainLayout>
