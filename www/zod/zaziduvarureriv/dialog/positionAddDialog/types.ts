import type { Api } from 'datatables.net'
import type { Markup } from '../../../global/markup.ts'
import type { Dvn, Maybe, RepairCode, SelectablePart } from '../../model/records.ts'

export type TabId = 'manDvn' | 'manSel' | 'man' | 'add' | 'ifl' | 'refurbish' | 'ext' | 'tires'

/** What a tab that has been built does for the dialog. It lives until the dialog closes. */
export interface BuiltTab {
  /** Gets the height that the controls above it leave, and is destroyed with the dialog. */
  table?: Api
  /** Gets the cursor; else the search field of the table does. */
  firstControl?: HTMLElement
  /** Positions with a DVN have changed. */
  updateCommonPos?(): void
  /** Positions without a DVN have changed. */
  updateManPos?(): void
  /** Writes the input on OK; false keeps the dialog open, with this tab in front. */
  submit?(): boolean
}

export interface TabContent {
  /** One element: the controls, and last the table as its direct child. */
  create(): Markup
  /** Runs once the markup is in the page. */
  init(panel: HTMLElement): BuiltTab
}

interface State {
  /** The content; null while the dialog is closed. */
  $dialog: HTMLElement | null
  dialogState: 'wait' | 'init' | null
  /** The tab shown first. */
  selectedTab: string
  preselRc: RepairCode
  visibleTabs: TabId[]
  builtTabs: Map<TabId, BuiltTab>
}

/** Adds the positions that are not picked in a drawing, and lists those of each kind. The edit dialog stores them. */
export interface PositionAddDialog extends State {
  showPositionAddDialog(selectedTab?: Maybe<string>, preselRc?: Maybe<RepairCode>): void
  /** Closes without storing. */
  closeDialog(): void
  /** False when the dialog has to stay open. */
  saveChanges(): boolean
  isTabInitialized(tab: TabId): boolean
  /** For a tab that finds it has nothing to offer. */
  hideTabHeader(tab: TabId): void
  updateCommonPosTables(): void
  updateManPosTables(): void
  /** Finds the part of a DVN, with its group if need be. Calls neither handler after a failure or when the field has changed. */
  loadDvnInfo(
    dvn: Dvn,
    dvnField: Maybe<HTMLInputElement>,
    success: (dvn: Dvn, part: SelectablePart) => void,
    fail: (dvn: Dvn) => void,
  ): Promise<void>
  showConflictingRcs(warnings: HTMLElement, conflictingRcs: Maybe<readonly RepairCode[]>): void
  /** Of the column that holds the two buttons of a row. */
  getEditButtonWidth(): string
}

export const closedState = (): State => ({
  $dialog: null,
  dialogState: null,
  selectedTab: 'man',
  preselRc: 'E',
  visibleTabs: [],
  builtTabs: new Map(),
})

/** The one shared object. Its members call each other through it. */
export const dialog = {} as PositionAddDialog
