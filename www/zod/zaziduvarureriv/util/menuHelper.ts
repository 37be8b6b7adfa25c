import { reportFailure } from '../../global/reportFailure.ts'
import { load, loaded, use, type ModuleId } from '../../modules.ts'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { graphicsData } from '../model/graphicsData.ts'
import { layoutData, type MenuAnchor } from '../model/layoutData.ts'
import { menuData, type MenuId } from '../model/menuData.ts'
import { positionsData } from '../model/positionsData.ts'
import { tiresData } from '../model/tiresData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { runCommand } from './commands.ts'
import { tabCommands } from './menuHelper/tabCommands.ts'
import type { MenuHelper, MenuPlace, VisibleEntry } from './menuHelper/types.ts'

export type * from './menuHelper/types.ts'

const layout = () => use('zod.view.mainLayout')

/** The event tells of the innermost element, which in an icon is one of its lines. */
function anchorAt(clicked: Element, pos: MenuPlace): MenuAnchor {
  const control = clicked.closest('button, .zidAdToolbarBtn') ?? clicked
  const { left, top, width, height } = control.getBoundingClientRect()
  return { left: left + scrollX, top: top + scrollY, width, height, pos }
}

function open(component: ModuleId, anchor: MenuAnchor | null): void {
  if (anchor) layout().showPopupWindow(component, anchor.left, anchor.top, anchor.width, anchor.height, anchor.pos)
}

async function openSubMenu(anchor: MenuAnchor | null, menuId: MenuId, dropdownButton?: HTMLElement): Promise<void> {
  const subMenu = await load('zod.presenter.subMenu')
  subMenu.setSubMenu(menuId, dropdownButton)
  open('zod.presenter.subMenu', anchor)
}

/** The menus of the part selection, and the commands of its tabs. */
export const menuHelper: MenuHelper = {
  ...tabCommands,

  isVisible: (entry) => entry.display?.(menuHelper.getContext()) ?? true,
  isEnabled: (entry) => entry.enabled?.(menuHelper.getContext()) ?? true,

  getVisibleEntries(menuId) {
    const entries: VisibleEntry[] = []
    for (const entry of menuData[menuId] ?? []) {
      if (!menuHelper.isVisible(entry)) continue
      if (entry.entries && menuHelper.getVisibleEntries(entry.entries).length === 0) continue
      if (entry.separator && entries.at(-1)?.separator) continue
      entries.push({ ...entry, position: entries.length })
    }
    return entries
  },

  getContext: () => ({
    browserData,
    configurationData,
    layoutData,
    graphicsData,
    vehicleDependentData,
    activityRelatedData,
    calculationResultData,
    calculationController: use('zod.controller.calculationController'),
    positionsData,
    tiresData,
    aircTipsDialog: { areTipsAvailable: () => loaded('zod.dialog.aircTipsDialog')?.areTipsAvailable() ?? false },
    menuHelper,
  }),

  async run({ component, method, action }) {
    if (component && method) await runCommand(component, method)
    else action?.()
  },

  showMainMenu() {
    if (!layout().dragging) open('zod.presenter.mainMenu', layoutData.mainMenuPos)
  },

  showSubMenu(event, location, subMenuId) {
    if (layout().dragging) return
    if (!layoutData.mainMenuPos && location && event?.target instanceof Element)
      layoutData.mainMenuPos = anchorAt(event.target, location)
    openSubMenu(layoutData.mainMenuPos, subMenuId).catch(reportFailure)
  },

  showDropdown(event, location, subMenuId, button) {
    if (layout().dragging) return
    layoutData.mainMenuPos = null
    openSubMenu(anchorAt(event.target as Element, location), subMenuId, button).catch(reportFailure)
  },

  executeDropdownDefault(subMenuId) {
    if (layout().dragging) return
    const entries = menuHelper.getVisibleEntries(subMenuId)
    const chosen = layoutData.dropDownDefault[subMenuId]
    const entry = entries.findLast(({ option }) => chosen && option === chosen) ?? entries[0]
    if (entry && menuHelper.isEnabled(entry)) menuHelper.run(entry).catch(reportFailure)
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.menuHelper': MenuHelper
  }
}
