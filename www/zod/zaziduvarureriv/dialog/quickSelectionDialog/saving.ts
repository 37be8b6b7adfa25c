/*
 * Saves what was ticked, as positions or, in image mode, as an assignment of parts to an image.
 * Every save goes through saveChanges, which gives true only when the work is done and the same
 * dialog is still open. Because saving waits for other work, each step remembers the content
 * element at its start and compares it afterwards. The flag isSaving blocks a second save and
 * keeps the frame from closing meanwhile.
 */
import { reportFailure } from '../../../global/reportFailure.ts'
import { use } from '../../../modules.ts'
import { refusedPaintIn } from '../../controller/positionsController/paintInDialogs.ts'
import { defaultCopies, isSelected, type Copies } from '../../controller/positionsController/workingCopies.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Maybe, RepairPosition } from '../../model/records.ts'
import { forgetEntries } from '../../util/dialogHelper/questions.ts'
import { tellPortal } from '../manualsPortal.ts'
import { changedAssignment, sendAssignment } from './imageAssignment.ts'
import { partOf } from './offer.ts'
import { dialog, isImageMode, type EndCallback, type QuickSelectionDialog } from './types.ts'

/** The caller hears of the end once. */
export function takeEndCallback(): EndCallback | null {
  // Emptied before the caller runs it, so closeDialog finds no callback left to call a second
  // time.
  const { endCallback } = dialog
  dialog.endCallback = null
  return endCallback
}

/**
 * The flag serves the code, while inert takes the whole frame, buttons included, away from the
 * user.
 */
function setSaving(isSaving: boolean): void {
  dialog.isSaving = isSaving
  dialog.$dialog?.closest('dialog')?.toggleAttribute('data-saving', isSaving)
  for (const part of dialog.$dialog?.closest('dialog')?.children ?? []) part.toggleAttribute('inert', isSaving)
}

function whileSaving<Result>(work: Promise<Result>): Promise<Result> {
  const content = dialog.$dialog
  setSaving(true)
  // Runs after a failure too. A dialog that was opened in the meantime keeps its own state.
  return work.finally(() => dialog.$dialog === content && setSaving(false))
}

async function saveAssignment(): Promise<boolean> {
  const content = dialog.$dialog
  const assignment = changedAssignment()
  // For imgMgmt the caller receives the changes and nothing is sent from here. Without changes it
  // isn't called, yet the save counts as done.
  if (dialog.type === 'imgMgmt') {
    if (assignment) takeEndCallback()?.(assignment.assignedDvns, assignment.unassignedDvns)
    return true
  }
  // The dialog keeps the ticks until the server has them.
  const isSaved = !assignment || (await whileSaving(sendAssignment(dialog.imgId!, assignment)))
  if (!isSaved || dialog.$dialog !== content) return false
  takeEndCallback()?.()
  return true
}

/** A repair whose work was entered here, of a part whose price is known. */
function repairToCompare(copies: Copies): RepairPosition[] {
  const repair = [copies.I, copies['/']].find(isSelected)
  const isChanged = repair?.internalState !== positionsData.STATE_ORIGINAL
  const part = partOf(repair?.processNumber)
  // Without a repair the list is empty, although isChanged is then true. A manualWorkTime of 0
  // means that no work was entered.
  return repair?.manualWorkTime && isChanged && part && !part.noDefPrice ? [repair] : []
}

function collectWarnings(): Promise<Maybe<string>> {
  const { checkPartPrice, checkRepairCostsMulti } = use('zod.util.inputHelper')
  const parts = Object.values(dialog.positions)
    .filter(({ group }) => group === 'default')
    .map(defaultCopies)
  // The text is handed from check to check, each taking what the earlier ones found. Only new
  // replacements have their price checked.
  let warnings: Maybe<string>
  for (const { E: replacement } of parts)
    if (replacement?.internalState === positionsData.STATE_NEW) warnings = checkPartPrice(replacement, warnings)
  return checkRepairCostsMulti(parts.flatMap(repairToCompare), warnings)
}

/** Ends when the user has closed the warnings of the last save. */
let warningsRead = Promise.resolve()

async function savePositions(): Promise<boolean> {
  const content = dialog.$dialog
  const warnings = await whileSaving(collectWarnings())
  if (dialog.$dialog !== content) return false
  // The message isn't waited for here, so a plain save can close the dialog behind it. Only
  // saveBeforeDetails waits for warningsRead.
  if (warnings) {
    warningsRead = new Promise((resolve) =>
      use('zod.util.dialogHelper').showMessage(`*${warnings}`, 'zozavarudu.lbl.warning', null, resolve),
    )
  }
  takeEndCallback()?.()
  const { addPosition, handleTemporaryPartPositions } = use('zod.controller.positionsController')
  // Collected while the working copies are still as the user left them, before the store takes
  // them over.
  const refused = refusedPaintIn(dialog.positions)
  // In read-only mode nothing is written, but the save still counts as done and the dialog may
  // close.
  if (!configurationData.readOnly && handleTemporaryPartPositions(dialog.positions)) {
    for (const position of refused) addPosition(position, true)
    use('zod.controller.mainEventController').positionsModified(false)
  }
  // They were made from what the store held before.
  dialog.positions = {}
  if (content) forgetEntries(content)
  tellPortal(dialog.entries)
  return true
}

/** Also waits until the user has closed the warnings, which the next dialog would cover. */
export async function saveBeforeDetails(): Promise<boolean> {
  const content = dialog.$dialog
  // Starts as already resolved, so that a save without warnings doesn't wait for a message of an
  // earlier one.
  warningsRead = Promise.resolve()
  if (!(await dialog.saveChanges())) return false
  await warningsRead
  return dialog.$dialog === content
}

export const saving = {
  // Shows the messages in table order, which the sorted keys give, and returns whether there were
  // any. It therefore both informs the user and decides whether the save goes on.
  showErrors() {
    const errors = Object.keys(dialog.errors)
      .toSorted()
      .map((key) => dialog.errors[key]!)
    if (errors.length > 0) use('zod.util.dialogHelper').showValidationErrors(errors)
    return errors.length > 0
  },

  async saveChanges() {
    // The running save is tested first, so a second press doesn't bring up the error message.
    if (dialog.isSaving || dialog.showErrors()) return false
    return isImageMode() ? saveAssignment() : savePositions()
  },

  saveAndClose() {
    dialog
      .saveChanges()
      .then((isSaved) => isSaved && dialog.closeDialog(true))
      .catch(reportFailure)
  },

  async showDetail(row, preselDvn, preselRc) {
    // Read before closing, because closeDialog resets them. Unlike the row menu, this way leaves
    // the quick selection for good.
    const { type, group, shownEntries } = dialog
    if (!(await saveBeforeDetails())) return
    dialog.closeDialog(true)
    use('zod.controller.mainEventController').showExtendedPartSelectionWithEntries(
      type === 'hail' ? 'hail' : null,
      group,
      shownEntries,
      { selectedIndex: row, dvn: preselDvn, repairCode: preselRc },
    )
  },
} satisfies Partial<QuickSelectionDialog>
