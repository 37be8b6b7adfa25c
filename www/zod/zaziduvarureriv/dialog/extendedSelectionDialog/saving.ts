import { use } from '../../../modules.ts'
import { groupCopies } from '../../controller/positionsController/workingCopies.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Maybe, RepairPosition } from '../../model/records.ts'
import { tellPortal } from '../manualsPortal.ts'
import { keepPaintShopNumber } from '../paintShopNumber.ts'
import { keepCostRates } from './costRates.ts'
import { dialog, type ExtendedSelectionDialog } from './types.ts'

const bvat = 2
const isBvatRepair = (position: Maybe<RepairPosition>): position is RepairPosition =>
  position?.repairCode === 'I' && Number(position.method) === bvat

export const saving = {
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
    const hasPositions = use('zod.controller.positionsController').handleTemporaryPartPositions(dialog.positions)
    keepCostRates()
    keepPaintShopNumber()
    if (hasPositions || lacquerExtWorkNumber !== lacquerExtWorkNumberSaved) {
      dialog.syncGlobalFlags()
      use('zod.controller.mainEventController').positionsModified(false)
    }
    if (!browserData.mobileMode) tellPortal(dialog.entries)
    return true
  },

  /** All hail repairs by this method share whether the set-up time is included. */
  syncGlobalFlags() {
    const own = Object.values(dialog.positions).map((copies) =>
      copies.group === 'hail' ? groupCopies(copies, 'hail')?.I : null,
    )
    const last = own.findLast(isBvatRepair)
    if (!last) return
    const { getPositionForModification, modifyPosition } = use('zod.controller.positionsController')
    for (const { internalId } of (positionsData.positionsByInputType[inputTypes.HAIL_DAMAGE] ?? []).filter(
      isBvatRepair,
    )) {
      const copy = getPositionForModification(internalId!)
      if (!copy) continue
      copy.isSetupTime = last.isSetupTime
      modifyPosition(copy, true)
    }
  },
} satisfies Partial<ExtendedSelectionDialog>
