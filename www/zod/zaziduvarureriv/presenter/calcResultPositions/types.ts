import type { ResultBlock, ResultRow } from '../../../calcResult/model/records.ts'
import type { TabPanel } from '../../model/records.ts'
import type { SidePanel } from '../calcResult/sidePanel.ts'

/** Lives from one build of the Italian table to the next. Rows are named by their index. */
export interface ItalianTableState {
  delivered: ResultRow[]
  /** The delivered rows and the added ones. */
  rows: ResultRow[]
  selected: number[]
  modified: number[]
  withErrors: number[]
  hasAddedRows: boolean
}

export const emptyTable = (): ItalianTableState => ({
  delivered: [],
  rows: [],
  selected: [],
  modified: [],
  withErrors: [],
  hasAddedRows: false,
})

/** The editable positions of the Italian edition. */
interface ItalianTable {
  showItaly(block: ResultBlock | undefined): void
  createNewItaliaPosition(): void
  undoItaliaInput(): void
  /** False when errors were shown. */
  saveItaliaPositions(): boolean
  /** The recalculation rebuilds the table, so it has to take over the edits of the rows that stay first. */
  removeItaliaPositions(): boolean
}

interface Panel extends SidePanel, Required<Omit<TabPanel, 'hide'>> {
  table: ItalianTableState
  updateResult(): void
  showStandard(): void
  showThrobber(): void
}

interface Dialogs {
  showProtocolHintsDialog(): void
  showAltPartsDialog(): void
  /** Reads the result again, after other parts were chosen and stored. */
  updateOptimizePositions(): void
  showDiscountDialog(): void
  showWorkbenchDialog(): void
  showWorkLogicDialog(): void
}

/** Members in `Partial` are still to come: without them there is no Italian table, and no button leads to it. */
export interface CalcResultPositions extends Panel, Dialogs, Partial<ItalianTable> {}

/** The one shared object. Its members call each other through it. */
export const calcResultPositions = {} as CalcResultPositions

export const isTableShown = (): boolean => calcResultPositions.currentContent === 'italy'
