import { use } from '../../../modules.ts'
import { groupCopies } from '../../controller/positionsController/workingCopies.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, Maybe, RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { keepCostRates } from './costRates.ts'
import { dialog, type ExtendedSelectionDialog } from './types.ts'

function partNumberOf(dvn: Dvn): string | null {
  const part = selectablePartsData.partsByDvn[dvn]
  if (Number(part?.dvnLeft) === Number(dvn)) return part?.partNoLeft ?? null
  return Number(part?.dvnRight) === Number(dvn) ? (part?.partNoRight ?? null) : null
}

/** The portal for repair manuals looks for the parts that were worked on last. */
function tellPortal(): void {
  for (const entry of dialog.entries) {
    if (entry.dvn) entry.partNoLeft = partNumberOf(entry.dvn)
    if (entry.dvn2) entry.partNoRight = partNumberOf(entry.dvn2)
  }
  zavInstance.zavodidudezSelectedData = dialog.entries
  zavInstance.ajaxCall(
    {
      componentName: 'vehicleRepair.zavodiDudez',
      action: 'rpBuildListOfEntriesToJson',
      rpListOfEntries: JSON.stringify(dialog.entries),
    },
    { type: 'POST' },
  )
}

const bvat = 2
const isBvatRepair = (position: Maybe<RepairPosition>): position is RepairPosition =>
  position?.repairCode === 'I' && Number(position.method) === bvat

export const saving = {
  submitDetailPanel(showErrors = true) {
    const { detailPanel } = dialog
    const errors = detailPanel?.isSelected() ? detailPanel.submitRcData() : []
    if (errors.length === 0 || !showErrors) return true
    use('zod.util.dialogHelper').showValidationErrors(errors)
    return false
  },

  saveChanges() {
    if (configurationData.readOnly) return true
    if (!dialog.submitDetailPanel()) return false
    const { lacquerExtWorkNumber, lacquerExtWorkNumberSaved } = configurationData
    const hasPositions = use('zod.controller.positionsController').handleTemporaryPartPositions(dialog.positions)
    keepCostRates()
    if (hasPositions || lacquerExtWorkNumber !== lacquerExtWorkNumberSaved) {
      dialog.syncGlobalFlags()
      use('zod.controller.mainEventController').positionsModified(false)
    }
    if (!browserData.mobileMode) tellPortal()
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
