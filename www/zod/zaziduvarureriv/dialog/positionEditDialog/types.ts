import type { InputType } from '../../enum/inputTypes.ts'
import type { Maybe, PartPositions, RepairPosition, SelectablePart } from '../../model/records.ts'
import type { DetailPanel } from '../../presenter/positionDetails/detailPanel.ts'

export type EditCallback = (position: RepairPosition) => void

interface State {
  /** The content; null while the dialog is closed. */
  $dialog: HTMLElement | null
  part: SelectablePart | null
  type: InputType | null
  position: RepairPosition | null
  /** Null for kinds of positions that stand alone. */
  positions: PartPositions | null
  /** Not stored yet: the caller has made it. */
  newPosition: boolean
  detailPanel: DetailPanel | null
  callback: EditCallback | null
  alongWith: (() => void) | null
}

/** Shows the fields of one position. A position that a caller has made is added when the dialog is confirmed. */
export interface PositionEditDialog extends State {
  /** The callback runs after the position was stored. What `alongWith` changes in the store is reported and saved with it. */
  showDialog(position: RepairPosition, callback?: Maybe<EditCallback>, alongWith?: () => void): void
  open(): void
  /** Closes without storing. */
  closeDialog(): void
  isDescriptionEditable(): boolean
  /** The message key of what is wrong with the description, which is shown below it. */
  onDescChange(): string | null
  submitDetailPanel(): boolean
  /** False when the dialog has to stay open. */
  saveChanges(): boolean
  resize(): void
}

export const closedState = (): State => ({
  $dialog: null,
  part: null,
  type: null,
  position: null,
  positions: null,
  newPosition: false,
  detailPanel: null,
  callback: null,
  alongWith: null,
})

/** The one shared object. Its members call each other through it. */
export const dialog = {} as PositionEditDialog

/** Other dialogs may show the same ids. */
export const find = <E extends HTMLElement>(id: string): E | null =>
  dialog.$dialog?.closest('dialog')?.querySelector<E>(`#${CSS.escape(id)}`) ?? null
