import type { MenuContext, MenuEntry, MenuId } from '../../model/menuData.ts'
import type { MenuAnchor } from '../../model/layoutData.ts'

/** The lower or other side of a control on which its menu opens. */
export type MenuPlace = MenuAnchor['pos']

export interface VisibleEntry extends MenuEntry {
  /** Place in the list of visible entries. */
  position: number
}

interface Menus {
  isVisible(entry: MenuEntry): boolean
  isEnabled(entry: MenuEntry): boolean
  getVisibleEntries(menuId: MenuId): VisibleEntry[]
  getContext(): MenuContext
  /** Does what the entry is for. */
  run(entry: MenuEntry): Promise<void>

  /** Opens the main menu at the control that the layout data remember. */
  showMainMenu(): void
  showSubMenu(event: Event | undefined, location: MenuPlace | undefined, subMenuId: MenuId): void
  /** Opens a menu whose choice the button shows and repeats from then on. */
  showDropdown(event: Event, location: MenuPlace, subMenuId: MenuId, button: HTMLElement): void
  /** Repeats the last choice of a drop-down menu. */
  executeDropdownDefault(subMenuId: MenuId): void
}

/** What the selected tab can do with its input, or the calculation result where that is in view. */
export interface TabCommands {
  hasModifications(): boolean
  hasInputErrors(): boolean
  isCreateNewPositionPossible(): boolean
  createNewPosition(): void
  isDeletePossible(): boolean
  delete(): void
  isUndoPossible(): boolean
  undo(): void
}

export interface MenuHelper extends Menus, TabCommands {}
