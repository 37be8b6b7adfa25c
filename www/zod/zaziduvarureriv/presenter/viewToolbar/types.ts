import type { MenuContext, MenuEntry } from '../../model/menuData.ts'
import type { Maybe } from '../../model/records.ts'
import type { ScrollButtonHelper } from '../../util/scrollButtonHelper.ts'

/** A toolbar that can hold the total of the calculation. */
export interface ToolbarWithResult {
  /** What stands at the right edge. */
  rightElements: HTMLElement | null
  /** The total; only one of the toolbars has it at a time. */
  $calcResult: HTMLElement | null
  /** Warns of processes that the calculation left out. */
  $invalidProcesses: HTMLElement | null
  resize(): void
}

interface State {
  element: HTMLElement | null
  /** Holds tabs, actions and panel switches, and scrolls when there are more than fit. */
  scrollArea: HTMLElement | null
  scrollButtonHelper: ScrollButtonHelper | null
  /** What the layout showed at the last build; the toolbar is built for it. */
  hideTitleBar: boolean | null
  calcResultDisplayed: boolean
  /** Ids of the tab buttons. */
  selectionButtons: string[]
  /** Id of the selected tab's button. */
  selectedButton: string
  /** By the option of the action button's menu entry. */
  enableBtnFunctions: Record<string, (context: MenuContext) => boolean>
}

interface Building {
  initialize(element: HTMLElement): void
  showButtons(): void
  toggleFullscreen(): void
  addSaveButton(): void
  addAddPosButton(): void
  addActionButtons(): void
  addDisplayToggleButtons(): void
  addLacquerSystem(): void
  getSubMenuEntry(subMenu: Maybe<readonly MenuEntry[]>, option: Maybe<string>): MenuEntry | undefined
  isSubMenuDisplayed(subMenu: Maybe<readonly MenuEntry[]>, option: Maybe<string>): boolean
  addSubMenuButton(subMenu: Maybe<readonly MenuEntry[]>, option: Maybe<string>): void
  /** Brings the state of every button in line with the data. */
  updateButtons(): void
}

interface CalculationTotal {
  /** Puts the total into a toolbar where the result isn't on the screen anyway. */
  addCalcResult(toolbar: ToolbarWithResult): void
  updateResult(toolbar: Maybe<ToolbarWithResult>): void
  /** The plain total of the phone. */
  refreshTbCalcResult(): void
  removeTbCalcResult(): void
  /** The calculation runs. */
  showThrobber(): void
}

/** The main toolbar: tabs, actions, panel switches and the part search. */
export interface ViewToolbar extends ToolbarWithResult, State, Building, CalculationTotal {}

/** The one shared object. Its members call each other through it. */
export const viewToolbar = {} as ViewToolbar
