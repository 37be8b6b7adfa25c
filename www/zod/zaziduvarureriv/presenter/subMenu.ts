import { use } from '../../modules.ts'
import { layoutData } from '../model/layoutData.ts'
import { menuData, type MenuEntry, type MenuId } from '../model/menuData.ts'
import { menuHelper } from '../util/menuHelper.ts'
import { toolbarHelper } from '../util/toolbarHelper.ts'
import type { PopupComponent } from '../view/mainLayout/popups.ts'
import { createLine, createSeparator, onChoice } from './menuLine.ts'

interface SubMenu extends PopupComponent {
  element: HTMLElement | null
  height: number
  /** Prepared lines, until the popup window takes them. */
  contents: HTMLElement | null
  /** With a button the menu is its drop-down list, else it leads back to the main menu. */
  setSubMenu(menuId: MenuId, dropdownButton?: HTMLElement): void
}

const layout = () => use('zod.view.mainLayout')

const backEntry: MenuEntry = {
  id: 'vorAzUveectBack',
  image: 'btnMenuBack',
  label: 'zozavarudu.lbl.menu.back',
  component: 'zod.controller.mainEventController',
  method: 'showMainMenu',
}

function addSeparator(): void {
  subMenu.contents!.append(createSeparator())
  subMenu.height += 1
}

function addLine(entry: MenuEntry, menuId: MenuId | '', dropdownButton?: HTMLElement): void {
  const name = `${menuId}_${entry.option ?? ''}`
  const line = createLine(entry, {
    id: `zidAdSubMenu_${name}`,
    textId: `zidAdSubMenuLbl_${name}`,
    image: entry.image!,
    text: entry.label,
  })
  subMenu.contents!.append(line)
  subMenu.height += layout().getToolbarButtonSize()
  if (line.ariaDisabled === 'true') return
  onChoice(line, async () => {
    if (dropdownButton) {
      toolbarHelper.modifyButton(dropdownButton, entry.image!, entry.label)
      layoutData.dropDownDefault[menuId] = entry.option!
    }
    layout().hidePopupWindow()
    await menuHelper.run(entry)
  })
}

/** One menu in the popup window: a sub menu of the main menu, or the drop-down list of a toolbar button. */
export const subMenu: SubMenu = {
  element: null,
  height: 0,
  contents: null,

  initialize(container) {
    subMenu.element = container
    if (!subMenu.contents) return
    container.replaceChildren(...subMenu.contents.childNodes)
    subMenu.contents = null
  },
  getWidth: () => 200,
  getHeight: () => subMenu.height,

  setSubMenu(menuId, dropdownButton) {
    subMenu.contents = document.createElement('div')
    subMenu.height = 0
    if (!dropdownButton) {
      addLine(backEntry, '')
      addSeparator()
    }
    for (const entry of menuData[menuId] ?? []) {
      if (entry.separator) addSeparator()
      else if (menuHelper.isVisible(entry)) addLine(entry, menuId, dropdownButton)
    }
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.subMenu': typeof subMenu
  }
}
