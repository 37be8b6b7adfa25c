/*
 * Decides which tab is shown first. A valid target from the configuration wins; otherwise the
 * vehicle and its drawings decide.
 */
import { use } from '../../modules.ts'
import { configurationData } from '../model/configurationData.ts'
import { graphicsData } from '../model/graphicsData.ts'
import { layoutData, type Tab } from '../model/layoutData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'

function defaultTab(): Tab {
  if (vehicleDependentData.isDisengaged) return 'manualTable'
  return graphicsData.zone ? 'zone' : 'group'
}

/** Opens the tab, group and part with which the page was called. */
export function openStartTab(): void {
  const coordinator = use('zod.controller.mainEventController')
  const { targetTab, targetGroup, targetDvn, recentZone } = configurationData
  if (!targetTab || !layoutData.isValidTabForStart(targetTab)) return coordinator.switchToTab(defaultTab())
  if (targetGroup && vehicleDependentData.isValidGroup(targetGroup)) {
    // With a known zone the group is opened within it, otherwise by itself. A group that isn't
    // valid is passed over, and the wanted tab still opens.
    if (recentZone && vehicleDependentData.isGroupInZone(recentZone, targetGroup)) {
      coordinator.showZoneConstructionGroups(recentZone, targetGroup, targetDvn)
    } else {
      coordinator.constructionGroupSelected(targetGroup, targetDvn)
    }
  }
  // Comes last, so the wanted tab is the final choice, whatever opening the group has shown.
  coordinator.switchToTab(targetTab)
}
