import { loaded } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { GroupFilter } from '../../view/mainLayout/types.ts'
import type { ConstructionGroups } from '../constructionGroups/types.ts'

export const groupList = (): ConstructionGroups | undefined => loaded('zod.presenter.constructionGroups')

/** A construction group is shown, alone or beside the hail drawing. */
export const isGroupShown = (): boolean =>
  layoutData.currentGroup > 0 &&
  (layoutData.selectedTab === 'group' || (layoutData.selectedTab === 'hail' && layoutData.sideBySideEnabled === true))

export const canSkipGroups = (): boolean => Boolean(groupList()?.shouldShowGroupSkipButtons())

const isHailAlone = (): boolean => layoutData.selectedTab === 'hail' && !layoutData.sideBySideEnabled

/** The groups that the title offers. */
export function offeredGroups(): GroupFilter {
  const list = groupList()!
  return isHailAlone() ? list.FILTER_HAIL : list.FILTER_NORMAL
}

const isPhone = (): boolean => browserData.mobileMode && innerWidth <= 600

/** The title opens the groups while no other panel lists them. */
export function isGroupChooser(): boolean {
  const { selectedTab, currentGroup } = layoutData
  const list = groupList()
  // A phone's toolbar has no button that would bring their closed bar back.
  const isClosedOnPhone = selectedTab === 'zone' && isPhone()
  const hasGroups = (selectedTab === 'group' && currentGroup > 0) || selectedTab === 'hail' || isClosedOnPhone
  if (!hasGroups || !list) return false
  // On a phone no other button leads from the groups of a zone to all of them.
  const isOnlyWay = !isHailAlone() && layoutData.currentZone !== null && isPhone()
  const hasChoice = isOnlyWay || list.getGroupCount(offeredGroups()) > 1
  return hasChoice && (isHailAlone() || layoutData.isConstructionGroupsHidden())
}
