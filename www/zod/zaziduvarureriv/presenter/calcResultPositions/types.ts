import type { ResultBlock, ResultRow } from '../../../calcResult/model/records.ts'
import type { Maybe, TabPanel } from '../../model/records.ts'
import type { SidePanel } from '../calcResult/sidePanel.ts'
import type { Field } from '../italiaPositions/columns.ts'
import type { PriceField } from '../italiaPositions/priceFields.ts'

/** As delivered, modified, or in error. */
export type FieldState = 'O' | 'M' | 'E'

/** What was typed into a row, in the order in which it is to be entered again. */
export interface TypedRow {
  /** Null for a row that was added. */
  identity: string | null
  texts: (readonly [Field, string])[]
}

/** Lives from one build of the Italian table to the next. Rows are named by their index. */
interface ItalianTableState {
  delivered: ResultRow[]
  /** The delivered rows and the added ones. */
  rows: ResultRow[]
  selected: number[]
  modified: number[]
  withErrors: number[]
  hasAddedRows: boolean
  fieldStates: Partial<Record<Field, FieldState>>[]
  /** Of each row, the price field that was typed into last; the others follow it. */
  leadingPrices: (PriceField | undefined)[]
  /** Rows whose part has no price but the corrected one that is being typed: it changes and goes with that. */
  withoutPrice: number[]
  /** The discount that went with an emptied price. It comes back when another one is typed in its place. */
  formerDiscounts: (readonly (readonly [Field, string])[] | undefined)[]
  /** Edits of a result that is out of date. They come back with the next one. */
  waiting: TypedRow[]
  /** Its inputs hold the edits. */
  body: HTMLTableSectionElement | null
}

export const emptyTable = (): ItalianTableState => ({
  delivered: [],
  rows: [],
  selected: [],
  modified: [],
  withErrors: [],
  hasAddedRows: false,
  fieldStates: [],
  leadingPrices: [],
  withoutPrice: [],
  formerDiscounts: [],
  waiting: [],
  body: null,
})

/** The editable positions of the Italian edition. */
export interface ItalianTable {
  showItaly(block: ResultBlock | undefined): void
  createNewItaliaPosition(): void
  undoItaliaInput(): void
  /** One discount for all selected rows; false when there are none. */
  updateDiscounts(type: string, percentage: Maybe<number>): boolean
  /** False when errors were shown. */
  saveItaliaPositions(): boolean
  /** Takes over the edits of the rows that stay, too. False when nothing is selected, or errors were shown. */
  removeItaliaPositions(): boolean
}

interface Panel extends SidePanel, Required<Omit<TabPanel, 'hide' | 'listErrors'>> {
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

/** The members of the Italian table are loaded with the first Italian result. */
export interface CalcResultPositions extends Panel, Dialogs, Partial<ItalianTable> {}

/** The one shared object. Its members call each other through it. */
export const calcResultPositions = {} as CalcResultPositions

export const isTableShown = (): boolean => calcResultPositions.currentContent === 'italy'
