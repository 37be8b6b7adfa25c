/*
 * Focuses the first usable control below the toolbars: the groups dropdown if it is shown,
 * otherwise a control in the leftmost title bar.
 */
import { layoutData } from '../../model/layoutData.ts'
import { byId, isShown } from './panels.ts'
import { mainLayout, type MainLayout } from './types.ts'

/**
 * Groups at the right, or hidden ones, don't count, as another title bar comes first then.
 */
function firstTitleBar(): string {
  const side = layoutData[layoutData.selectedTab === 'zone' ? 'constructionGroupsPosZone' : 'constructionGroupsPos']
  if (side === 'left' && isShown(mainLayout.jqConstructionGroupsSide)) return 'zidAdConstructionGroupsSideGroupsTitle'
  return mainLayout.sideBySide ? 'zidAdSideTitle' : 'zidAdMainTitle'
}

export const firstFocus = {
  focusFirstElementBelowToolbars() {
    const groups = byId('zidAdConstructionGroupsDropdown')
    // Without that title bar the list is empty and the focus stays where it is.
    const buttons = byId(firstTitleBar())?.querySelectorAll<HTMLElement>('button:enabled, [tabindex="0"]') ?? []
    ;[groups, ...buttons].find(isShown)?.focus()
  },
} satisfies Partial<MainLayout>
