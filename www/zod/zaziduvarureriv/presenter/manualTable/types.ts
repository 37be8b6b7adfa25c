import type { InputType } from '../../enum/inputTypes.ts'
import type { FieldContext, FieldName } from '../../model/fields.ts'
import type { Maybe, RepairCode, RepairPosition, TabPanel } from '../../model/records.ts'
import type { Column, ColumnName } from './columns.ts'

/** By field: "O" unchanged, "M" changed, "E|" and what is wrong. */
export type FieldStates = Record<string, string>

/** The keys are internal ids. */
interface State {
  element: HTMLElement | null
  /** The rows are there. */
  displayed: boolean
  /** What the rows show. */
  positions: Record<number, RepairPosition>
  processNames: Record<number, string>
  /** Only these kinds are shown; all when it is empty. */
  selectedTypes: InputType[]
  fieldStates: Record<number, FieldStates>
  /** Changed copies of stored positions, and the new ones. The store gets them when the input is saved. */
  modifiedPositions: Record<number, RepairPosition>
  errorPositions: number[]
  selectedPositions: number[]
}

interface Rows {
  getColumns(): Readonly<Record<ColumnName, Column>>
  /** The fields that a row with this repair code shows. */
  getDataPerRc(repairCode: Maybe<RepairCode>): readonly FieldName[]
  getDataPerRcLacquerManual(): readonly FieldName[]

  display(): void
  /** Draws all rows. `withoutChanges` leaves the positions as they are also where they lack a number. */
  showPositions(withoutChanges?: boolean): void
  /** Follows a change of the store. `withoutChanges` drops what was typed. */
  updatePositions(withoutChanges?: boolean): void
  addRowToTable(position: RepairPosition): void
  /** Makes the inputs of a row work. */
  initRow(position: RepairPosition): void
  getPosById(internalId: number): RepairPosition
  /** Without the number before, the next one that is free. */
  getNextWorkNumber(internalId?: Maybe<number>, previousNo?: Maybe<number>): string
}

interface Editing {
  /** Follows every change of an input. */
  checkModifications(context: FieldContext): void
  /** After a change of description or code: others may be free now to keep theirs, or be no longer. */
  checkNamesakes(position: RepairPosition): void
  updatePositionState(internalId: number): void
  addToModifiedPosition(position: RepairPosition): RepairPosition
  updateButtons(): void
  updateFilterButtons(): void

  changedRc(internalId: number): void
  editPosition(internalId: number): void
  moveUp(internalId: number): void
  moveDown(internalId: number): void
}

/** The list of all repair positions of a vehicle without drawings. Each is typed in a row of its own. */
export interface ManualTable extends TabPanel, State, Rows, Editing {
  resize(): void
  isNewPositionPossible(): boolean
  createNewPosition(): void
  isDeletePossible(): boolean
  deleteSelected(): boolean
}

/** The one shared object. Its members call each other through it. */
export const manualTable = {} as ManualTable

export const noEdits = () => ({ fieldStates: {}, modifiedPositions: {}, errorPositions: [], selectedPositions: [] })

export const statesOf = ({ internalId }: RepairPosition): FieldStates => (manualTable.fieldStates[internalId!] ??= {})
