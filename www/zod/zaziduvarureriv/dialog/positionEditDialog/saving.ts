/*
 * Checks what was entered in the position edit dialog and hands the result to the positions
 * controller. Saving submits the detail panel first, renames a manual position whose description
 * has changed, adds paint to a new graphical one, and then lets the controller say whether
 * anything differs from before. The steps share the one dialog object, so a rename that replaces
 * its position is seen by those that follow. A read-only calculation skips all this and counts as
 * saved.
 */
import { setMarkup } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { toRecord } from '../../controller/positionsController/copies.ts'
import { addPaintWith } from '../../controller/positionsController/paintInDialogs.ts'
import { changeWork, defaultCopies } from '../../controller/positionsController/workingCopies.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import { keepPaintShopNumber } from '../paintShopNumber.ts'
import { identifierOf } from './fields.ts'
import { dialog, find, type PositionEditDialog } from './types.ts'

const controller = () => use('zod.controller.positionsController')
const newName = (): string => find<HTMLInputElement>('editDesc')?.value.trim() ?? ''
/**
 * A position without a name is compared as null, which an empty field ('') does not equal. It
 * therefore counts as renamed, and problemOf gets to report the missing description.
 */
const isRenamed = (): boolean => dialog.isDescriptionEditable() && newName() !== (dialog.position?.processName ?? null)

function problemOf(name: string): string | null {
  if (!name) return 'zozavarudu.lbl.msgErrorMandatoryFieldMissing'
  // A name is taken only if a position with the same repair code bears it. One that is marked as
  // removed leaves its name free.
  const other = positionsData.getManPositionsByDesc(name)?.[dialog.position!.repairCode!]
  return other && other.internalState !== positionsData.STATE_REMOVED ? 'vehicleRepair.lbl.positions.exists' : null
}

/** The description is a manual position's identity, so the position gives way to a new one with the same values. */
function rename(): void {
  const position = dialog.position!
  const positions = dialog.positions!
  const former = identifierOf(position)
  const code = position.repairCode!
  // internalId and lnr stay behind, so that the new position does not pass for the stored one.
  const { internalId, lnr: _, ...values } = toRecord(position)
  const copiesOfFormer = controller().createTemporaryPartPosition(positions, former)
  const paint = defaultCopies(copiesOfFormer).L
  // A position without an internalId can simply vanish. One that has an id stays in the map as
  // removed, since the map is what the controller is given on saving.
  if ((internalId ?? null) === null) delete positions[former]
  else changeWork(copiesOfFormer, () => (position.internalState = positionsData.STATE_REMOVED))
  const named = { processName: newName(), processNameTextNumber: null, isManualName: true }
  const renamed = { ...values, ...named, internalState: positionsData.STATE_NEW }
  const copies = defaultCopies(controller().createTemporaryPartPosition(positions, identifierOf(renamed)))
  copies[code] = renamed
  // Paint that the parking dents have brought in this dialog goes along.
  if (paint !== position && paint?.internalState === positionsData.STATE_NEW && (paint.internalId ?? null) === null) {
    // An L copy that the new name already has is kept, but the former paint is marked as removed
    // in either case.
    copies.L ??= { ...paint, processName: renamed.processName }
    paint.internalState = positionsData.STATE_REMOVED
  }
  dialog.position = renamed
}

/** It stands below in the list of positions, where it can be removed. */
function addPaint(): void {
  const { position, positions, newPosition, part } = dialog
  const { type, processNumber, repairCode } = position!
  if (!newPosition || !positions || type !== inputTypes.GRAPHICAL || !processNumber) return
  const paint = addPaintWith(positions, processNumber, repairCode!)
  if (paint) controller().updatePartNameAndZodInfo(paint, null, null, null, part)
}

export const saving = {
  isDescriptionEditable: () => dialog.type === inputTypes.MANUAL,

  onDescChange() {
    const problem = isRenamed() ? problemOf(newName()) : null
    const warning = find('zidAdEditDescWarning')
    if (warning) setMarkup(warning, use('zod.util.formattingHelper').formatMessageEscaped(problem ?? ''))
    const row = find('zidAdEditDescWarningRow')
    if (row) row.hidden = !problem
    return problem
  },

  submitDetailPanel() {
    if (!dialog.detailPanel) return true
    const problem = dialog.isDescriptionEditable() ? dialog.onDescChange() : null
    // The panel is submitted even if the description is wrong, so that the user sees all errors at
    // once.
    const errors = [
      ...(problem ? [`${message('vehicleRepair.lbl.description')}${colon()} ${message(problem)}`] : []),
      ...dialog.detailPanel.submitRcData(),
    ]
    if (errors.length > 0) use('zod.util.dialogHelper').showValidationErrors(errors)
    return errors.length === 0
  },

  saveChanges() {
    if (configurationData.readOnly) return true
    if (!dialog.submitDetailPanel()) return false
    keepPaintShopNumber()
    if (isRenamed()) rename()
    addPaint()
    // Read only here, because rename puts another object into dialog.position.
    const { position, positions } = dialog
    const isChanged = positions
      ? controller().handleTemporaryPartPositions(positions)
      : controller().handlePosition(position!)
    // Runs before positionsModified, so that what it changes in the store is part of the same
    // report.
    if (isChanged) dialog.alongWith?.()
    const { lacquerExtWorkNumber, lacquerExtWorkNumberSaved } = configurationData
    // A new external paint work number has to be reported even if no position has changed.
    if (isChanged || lacquerExtWorkNumber !== lacquerExtWorkNumberSaved)
      use('zod.controller.mainEventController').positionsModified(false)
    return true
  },
} satisfies Partial<PositionEditDialog>
