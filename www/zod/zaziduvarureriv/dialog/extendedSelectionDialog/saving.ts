/*
 * Takes what was entered in the dialog over into the calculation. saveChanges first submits the
 * open panel, then hands over the working copies, and reports a change at the end. Its answer
 * tells the caller whether the dialog may close. Flags shared by hail repairs are carried over to
 * the other positions before the change is reported.
 */
import { use } from '../../../modules.ts'
import { settleGoodwillRate } from '../../controller/goodwillMaterial.ts'
import { refusedPaintIn } from '../../controller/positionsController/paintInDialogs.ts'
import { groupCopies } from '../../controller/positionsController/workingCopies.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import { methodOf, paidOnceOf } from '../../presenter/positionDetails/hailPosDetailsDE/methodFormula.ts'
import { tellPortal } from '../manualsPortal.ts'
import { keepPaintShopNumber } from '../paintShopNumber.ts'
import { keepCostRates } from './costRates.ts'
import { dialog, type ExtendedSelectionDialog } from './types.ts'

export const saving = {
  // A panel whose work isn't selected is not submitted. With `showErrors` false, errors are passed
  // over: the comment is still saved and the answer is true.
  submitDetailPanel(showErrors = true) {
    const { detailPanel } = dialog
    const errors = detailPanel?.isSelected() ? detailPanel.submitRcData() : []
    if (errors.length > 0 && showErrors) {
      use('zod.util.dialogHelper').showValidationErrors(errors)
      return false
    }
    dialog.saveComment()
    return true
  },

  saveChanges() {
    if (configurationData.readOnly) return true
    if (!dialog.submitDetailPanel()) return false
    const { lacquerExtWorkNumber, lacquerExtWorkNumberSaved } = configurationData
    const { addPosition, handleTemporaryPartPositions } = use('zod.controller.positionsController')
    // Collected before the working copies are handed over and added after it, so the order of
    // these three steps has to stay.
    const refused = refusedPaintIn(dialog.positions)
    const hasPositions = handleTemporaryPartPositions(dialog.positions)
    for (const position of refused) addPosition(position, true)
    settleGoodwillRate()
    keepCostRates()
    keepPaintShopNumber()
    // A changed number counts as a change too, even if no position came out of the dialog.
    if (hasPositions || lacquerExtWorkNumber !== lacquerExtWorkNumberSaved) {
      dialog.syncGlobalFlags()
      use('zod.controller.mainEventController').positionsModified(false)
    }
    tellPortal(dialog.entries)
    return true
  },

  /** All hail repairs by a method share what is paid once for the vehicle. */
  syncGlobalFlags() {
    const own = Object.values(dialog.positions).map((copies) =>
      copies.group === 'hail' ? groupCopies(copies, 'hail')?.I : null,
    )
    // If both sides have such a repair, the later one in the list decides.
    const last = own.findLast((position) => position && paidOnceOf(position).length > 0)
    if (!last) return
    const { getPositionForModification, modifyPosition } = use('zod.controller.positionsController')
    const flags = paidOnceOf(last)
    // Compared as booleans, so a missing flag and a false one count as equal and cause no
    // modification.
    const differing = (positionsData.positionsByInputType[inputTypes.HAIL_DAMAGE] ?? []).filter(
      (repair) =>
        repair.repairCode === 'I' &&
        methodOf(repair) === methodOf(last) &&
        flags.some((flag) => Boolean(repair[flag]) !== Boolean(last[flag])),
    )
    for (const { internalId } of differing) {
      const copy = getPositionForModification(internalId!)
      if (!copy) continue
      for (const flag of flags) copy[flag] = last[flag]
      modifyPosition(copy, true)
    }
  },
} satisfies Partial<ExtendedSelectionDialog>
