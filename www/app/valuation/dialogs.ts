import type { OpenDialog } from '../dialogs/messageService.ts'
import type { Case } from '../entities/case.ts'
import type { Equipment } from '../vehicle/equipment/equipment.ts'
import type { CaseValuation } from './caseValuation.ts'
import type { ChangeInValueOptions, ChangeInValueResult, EditEquipmentOptions, MileageLists } from './modals/types.ts'
import type { RequirementsParameters, RequirementsResult } from './requirements/types.ts'

/** A second tap while a dialog is still loading would put a twin above it, whose old figures then undo what the first has stored. */
function oneAtATime(open: OpenDialog): OpenDialog {
  let isOpen = false
  return async <Result>(...request: Parameters<OpenDialog>) => {
    if (isOpen) return undefined
    isOpen = true
    return open<Result>(...request).finally(() => (isOpen = false))
  }
}

export const valuationDialogs = (open: OpenDialog, openByTap = oneAtATime(open)) => ({
  /** Lets the user enter what a valuation still lacks. */
  async caseRequirements(parameters: RequirementsParameters): Promise<RequirementsResult> {
    const page = import('./requirements/CaseRequirementsDialog.vue')
    return (await open<RequirementsResult>(page, { parameters }, { backdropClose: false })) ?? 'USER_CANCEL'
  },

  /** Resolves with the chosen descriptions of earlier damage as one text. */
  copyVehicleComment: (caseInstance: Pick<Case, 'getProperty'>) =>
    openByTap<{ data: string }>(import('./modals/CopyVehicleCommentDialog.vue'), { caseInstance }),

  async changeInValue(
    valuationInstance: CaseValuation,
    modalOptions: ChangeInValueOptions,
  ): Promise<ChangeInValueResult> {
    const page = import('./modals/ChangeInValueDialog.vue')
    const options = { backdropClose: false, cssClass: 'app-dialog--wide' }
    return (await openByTap<ChangeInValueResult>(page, { valuationInstance, modalOptions }, options)) ?? false
  },

  /** Resolves with the valuation once its margin is stored. */
  async tradeMargin(valuationInstance: CaseValuation): Promise<CaseValuation | false> {
    const page = import('./modals/TradeMarginDialog.vue')
    return (await openByTap<CaseValuation | false>(page, { valuationInstance }, { backdropClose: false })) ?? false
  },

  async editValuationEquipment(options: EditEquipmentOptions): Promise<Equipment> {
    await openByTap(import('./modals/EditValuationEquipmentDialog.vue'), { options }, { backdropClose: false })
    return options.equipment
  },

  async valuationEquipmentRequestCheck(valuationInstance: CaseValuation, settings?: MileageLists) {
    const page = import('./modals/EquipmentRequestCheckDialog.vue')
    return (await open<{ valuation: CaseValuation } | false>(page, { valuationInstance, settings })) ?? false
  },
})
