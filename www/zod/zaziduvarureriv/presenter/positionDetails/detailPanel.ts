/** What the dialogs and the panels that show the fields of a repair position owe each other. */
import type { FieldDialog } from '../../model/fields.ts'
import type { Dvn, Maybe, PartPositions, PositionGroup, RepairCode } from '../../model/records.ts'

/** Fields inside a dialog. They write into the working copy that the dialog hands them; storing it is the dialog's work. */
export interface DetailPanel {
  readonly type?: 'default' | 'additional' | 'hail'
  /**
   * Checks the inputs and writes them into the position. The texts say what is wrong; none means that all is valid. A panel that is
   * deselected, or shown in a read-only calculation, writes nothing.
   */
  submitRcData(): string[]
  /** The dialog has another size. */
  resize(): void
}

/** A panel whose position can be chosen and given up while it is shown. */
export interface SelectableDetailPanel extends DetailPanel {
  /** Enables the inputs, or disables them. The dialog has brought the position into that state already. */
  setSelected(selected: boolean): void
  isSelected(): boolean
  /** For hail damage: the way of repairing that would be stored leaves the paint as it is. */
  leavesPaint?(): boolean
  /** For hail damage: a new part would be stored without its paint, which the user adds. */
  replacesUnpainted?(): boolean
}

/** What a panel may ask of its dialog. A dialog supplies the members that its panels use. */
export interface PanelHost extends FieldDialog {
  /**
   * Brings the position of a repair code into the selected or the removed state and shows it in the list of codes. With a group it
   * is the position inside that group.
   */
  updateRcSelection?(dvn: Dvn, repairCode: RepairCode, selected: boolean, group?: PositionGroup): void
  /** Shows the codes of a part anew; what conflicts with the given code is removed first. */
  updateRcSelections?(dvn: Dvn, repairCode?: Maybe<RepairCode>): void
  _toggleGroupSelection?(group: PositionGroup, dvn: Dvn): void
  closeDialog?(): void
  /** The working copies of all parts in the dialog. */
  positions?: PartPositions
}
