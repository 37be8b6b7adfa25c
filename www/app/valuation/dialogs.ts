/*
 * Opens the dialogs of the valuation through the `open` function that is handed in, and passes
 * their results to the caller. A dialog's component is imported only when its method is called.
 * Where a method has a fallback, it replaces a result of null or undefined, so that the caller
 * need not check for these.
 */
import type { OpenDialog } from '../dialogs/messageService.ts'
import type { Case } from '../entities/case.ts'
import type { Equipment } from '../vehicle/equipment/equipment.ts'
import type { CaseValuation } from './caseValuation.ts'
import type { ChangeInValueOptions, ChangeInValueResult, EditEquipmentOptions, MileageLists } from './modals/types.ts'
import type { RequirementsParameters, RequirementsResult } from './requirements/types.ts'

export const valuationDialogs = (open: OpenDialog) => ({
  /** Lets the user enter what a valuation still lacks. */
  async caseRequirements(parameters: RequirementsParameters): Promise<RequirementsResult> {
    // Not awaited here: `open` gets the promise, is called without delay, and also receives a
    // failure to load the component.
    const page = import('./requirements/CaseRequirementsDialog.vue')
    return (await open<RequirementsResult>(page, { parameters }, { backdropClose: false })) ?? 'USER_CANCEL'
  },

  /** Resolves with the chosen descriptions of earlier damage as one text. */
  copyVehicleComment: (caseInstance: Pick<Case, 'getProperty'>) =>
    open<{ data: string }>(import('./modals/CopyVehicleCommentDialog.vue'), { caseInstance }),

  async changeInValue(
    valuationInstance: CaseValuation,
    modalOptions: ChangeInValueOptions,
  ): Promise<ChangeInValueResult> {
    const page = import('./modals/ChangeInValueDialog.vue')
    const options = { backdropClose: false, cssClass: 'app-dialog--wide' }
    // With `??` a falsy result other than null and undefined would still reach the caller.
    return (await open<ChangeInValueResult>(page, { valuationInstance, modalOptions }, options)) ?? false
  },

  /** Resolves with the valuation once its margin is stored. */
  async tradeMargin(valuationInstance: CaseValuation): Promise<CaseValuation | false> {
    const page = import('./modals/TradeMarginDialog.vue')
    return (await open<CaseValuation | false>(page, { valuationInstance }, { backdropClose: false })) ?? false
  },

  // What the dialog resolves with is ignored. The caller gets what `options.equipment` holds after
  // closing, which does not tell whether anything was changed.
  async editValuationEquipment(options: EditEquipmentOptions): Promise<Equipment> {
    await open(import('./modals/EditValuationEquipmentDialog.vue'), { options }, { backdropClose: false })
    return options.equipment
  },

  // Passes no options to `open`, so its defaults decide how this dialog can be closed.
  async valuationEquipmentRequestCheck(valuationInstance: CaseValuation, settings?: MileageLists) {
    const page = import('./modals/EquipmentRequestCheckDialog.vue')
    return (await open<{ valuation: CaseValuation } | false>(page, { valuationInstance, settings })) ?? false
  },
})
