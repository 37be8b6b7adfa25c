import type { Api, Options } from 'datatables.net'
import type { Markup } from '../../../global/markup.ts'
import type { FieldContext, FieldName, RelatedPositions } from '../../model/fields.ts'
import type { EditablePosition, Maybe, PanelPresenter, RepairPosition, SelectablePart } from '../../model/records.ts'

/** Names the tables that show a position. "pos" is both materials and work, and the empty name no table. */
export type Routing = 'pos' | 'mat' | 'wrk' | 'lacquer' | 'spot' | 'hail' | 'opelgoodwill' | 'rem' | 'inv' | ''

export type TableId =
  | 'materialPos'
  | 'workPos'
  | 'hailPos'
  | 'lacquerPos'
  | 'spotPos'
  | 'opelGoodwillPos'
  | 'removedPos'
  | 'invalidPos'

/** Tells the inputs of a row apart by table; what materials and work show of one position belongs together under "pos". */
export type TableKey = 'pos' | 'mat' | 'lacquer' | 'spot' | 'hail'

/** The kinds of positions that can be chosen above the tables. */
export type RowType =
  | 'graphical'
  | 'extensiongraphical'
  | 'manual'
  | 'extensionman'
  | 'hail'
  | 'additional'
  | 'refurbish'
  | 'ifl'
  | 'external'
  | 'removed'
  | 'invalid'
  | 'opelgoodwill'
  | 'maintenance'

/** What a row shows: a copy of a stored position. */
export interface WorkingRow extends RepairPosition {
  /** Its place in `positions`, the same in all tables. */
  _index: number
  _table: Routing
  methodName?: string
  dentsCountDisplay?: string
}

export interface RowContext {
  /** The ids of the row's inputs begin so. */
  prefix: string
  pos: WorkingRow
  fields: FieldName[]
  part: SelectablePart | null
  relatedPos: RelatedPositions | null
}

/** "O" unchanged, "M" changed, "E|" and what is wrong. */
export type FieldState = string
type FieldStates = Record<string, FieldState>

type Table = Api<WorkingRow>
export type ColumnName =
  | 'type'
  | 'processNumber'
  | 'partName'
  | 'repairCode'
  | 'processName'
  | 'parentProcessNumber'
  | 'parentRepairCode'
/** The one column without a `width` takes what the others leave. */
export type Column = NonNullable<NonNullable<Options['columns']>[number]> & {
  /** It does not grow with its table. */
  isFixed?: boolean
  /** The columns that put rows in order that are alike in this one, each by its `name`, or else its `data`. */
  thenBy?: ColumnName[]
}
export type Columns = Column[]
export type CellContent = Markup | string | number | boolean | null | undefined
/** The purpose "display" asks for what the cell shows, every other one for the value to sort, search or judge by. */
export type Cell = (data: never, purpose: string, row: WorkingRow) => CellContent
type FieldCell<Field = FieldName> = (
  key: TableKey,
  field: Field,
  data: never,
  purpose: string,
  row: WorkingRow,
) => CellContent
type KeyCell = (key: TableKey, data: never, purpose: string, row: WorkingRow) => CellContent

interface State {
  element: HTMLElement | null
  /** The tables are there. */
  displayed: boolean
  positions: WorkingRow[]
  /** Only these kinds are shown; all when it is empty. */
  selectedTypes: RowType[]
  allTables: Partial<Record<TableId, Table>>
  $materialPosTable: Table | null
  $workPosTable: Table | null
  $hailPosTable: Table | null
  $lacquerPosTable: Table | null
  $spotPosTable: Table | null
  $opelGoodwillPosTable: Table | null
  $removedPosTable: Table | null
  $invalidPosTable: Table | null
  /** By row index. */
  rowContexts: Record<number, Partial<Record<TableKey, RowContext>>>
  /** By `internalId`, then by field. */
  fieldStates: Record<number, FieldStates>
  /** By `internalId`. */
  modifiedPositions: Record<number, EditablePosition>
  /** Each an `internalId`. */
  errorPositions: number[]
  /** Row indexes. */
  selectedPositions: number[]
  /** Description in capitals, "|" and repair code to the positions that have them. */
  manualDescriptions: Record<string, number[]>
  manualDescriptionsById: Record<number, string>
  /** Row of the work on a part with hail damage, and of its painting, by part. */
  hailWork: Record<string, number>
  hailLacquer: Record<string, number>
  pressPosMethod: Maybe<string | number>
  prePressPosMethod: Maybe<string | number>
  iconSize: number
  readonly TYPE_MATERIAL: 2
}

interface Building {
  setFocus(): void
  display(): void
  createTableHtml(baseName: TableId, titleKey: string): Markup
  createFilterButtons(): Markup
  toggleFilterSelection(button: HTMLElement): void
}

interface Showing {
  updatePositions(): void
  showPositions(): void
  updateAllTableVisibilities(): void
  /** Answers whether the table has anything to show. */
  updateTableVisibility(tableId: TableId): boolean
}

interface Rows {
  updateFilteredPositions(): void
  /** Answers the new row's index. */
  addPositionToTables(position: RepairPosition, routing: Routing): number
  addCommonPosition(position: RepairPosition): void
  addHailPosition(position: RepairPosition): void
  getHailMethodName(position: RepairPosition): string | undefined
  /** Sets the number and how it is written. */
  getHailDentsCount(row: WorkingRow): void
  updateHailMethod(): void
}

interface Tables {
  createMaterialPosTable(): void
  createWorkPosTable(): void
  createLacquerPosTable(): void
  createSpotPosTable(): void
  createHailPosTable(): void
  createOpelGoodwillPosTable(): void
  createRemovedPosTable(): void
  createInvalidPosTable(): void
  getColumnsLacquerDefault(): Columns
  getColumnsLacquerCz(): Columns
  getColumnsLacquerCesvi(): Columns
  getColumnsLacquerMin(): Columns
  getEditColWidth(): number
  initTableFields(): void
}

interface Cells {
  renderEditButton: Cell
  renderSelectionCheckbox: Cell
  renderInputType: Cell
  renderRepairCode: FieldCell<string>
  renderDescription: FieldCell
  renderDefaultInputField: FieldCell
  renderDefaultInputFieldRo: FieldCell
  renderPartNumber: KeyCell
  renderPrice: KeyCell
  renderWorkTime: KeyCell
  renderLacquerTime: FieldCell
  renderLacquerMaterial: FieldCell
  renderLacquerDataCz: KeyCell
  renderLacquerDataCesvi: KeyCell
  renderWearGroup: FieldCell<string>
  renderHailTimeRO: Cell
  renderDentsCountRO: Cell
  renderPartNameByDvn: Cell
  renderTimeRO: Cell
  renderPriceRO: Cell
  renderRemovedCombi: Cell
  /** The value as the user knows it: of a choice, the text. */
  getFieldValue(field: FieldName, key: TableKey, row: WorkingRow): CellContent
}

interface Editing {
  isEditAllowed(row: RepairPosition, field: string): boolean
  getRowContextData(rowIndex: number, key: TableKey): RowContext
  /** Follows every change of an input. */
  checkModifications(context: FieldContext): void
  checkProcessName(input: HTMLInputElement, context: FieldContext, internalId: number, states: FieldStates): void
  updatePositionState(internalId: number, states: FieldStates): void
  updateButtons(): void

  toggleSelection(event: Event): void
  /** Adds the rows that are selected together with this one. */
  copySelectionToOtherTables(row: WorkingRow, rowIndexes: number[]): void
  highlightSelectedRows(rowIndex: number, linked: readonly number[], status: 0 | 1): void
  removeSelection(): void

  editPosition(rowIndex: number): void
  onDblClick(rowIndex: number): void
}

interface Commands {
  /**
   * Whether a position can be opened or deleted now, which draws the tables anew. On the phone there is no button to save or undo, so
   * what was typed is taken over.
   */
  isSettled(): boolean
  saveModifications(): boolean
  undoModifications(): void
  hasModifications(): boolean
  hasInputErrors(): boolean
  listErrors?(): string[]
  isUndoPossible(): boolean
  isDeletePossible(): boolean
  /** False when the user has to settle something first. */
  deleteSelected(): boolean
}

/** The list of all repair positions, in tables by kind of work, in which they are changed and deleted. */
export interface DamageScope extends PanelPresenter, State, Building, Showing, Rows, Tables, Cells, Editing, Commands {
  resize(): void
}

/** The one shared object. Its members call each other through it. */
export const damageScope = {} as DamageScope
