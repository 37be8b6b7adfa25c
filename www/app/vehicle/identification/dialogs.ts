import type { OpenDialog } from '../../dialogs/messageService.ts'
import type { KeptDraft } from '../../fields/keptDraft.ts'
import type { OptionField } from '../searchTree/optionField.ts'
import type { KbaDialogParameters } from './dialogs/kbaDialogController.ts'
import type {
  ConstructionTimeAnswer,
  ConstructionTimeOptions,
  ConstructionTimeValues,
  IdentificationOption,
  KbaVehicleChoice,
} from './types.ts'

export interface FieldTextSettings {
  /** The catalogue's own texts by field key. */
  defaults?: Record<string, string | undefined>
  /** The message key of a field's label, for fields that are not the vehicle's. */
  labelOf?: (key: string) => string
  /** Keeps the texts until whoever saves the result drops them. */
  kept?: KeptDraft<Record<string, string>>
}

export const identificationDialogs = (open: OpenDialog) => ({
  selectConstructionTime: (parameters: {
    caseId: string
    options: ConstructionTimeOptions
    values: ConstructionTimeValues
  }) =>
    open<ConstructionTimeAnswer>(import('./dialogs/ConstructionTimeDialog.vue'), parameters, { backdropClose: false }),

  selectMarketIndex: (options: IdentificationOption[]) =>
    open<IdentificationOption>(import('./dialogs/MarketIndexDialog.vue'), { options }, { backdropClose: false }),

  /** Asks which of several candidates the vehicle is. */
  kbaDialog: (parameters: KbaDialogParameters) =>
    open<KbaVehicleChoice>(
      import('./dialogs/KbaDialog.vue'),
      { parameters },
      { backdropClose: false, cssClass: 'app-dialog--wide' },
    ),

  /** Resolves with the new texts by field key. */
  async openEditVehicleIdentificationFieldsModal(
    caseId: string | undefined,
    fields: OptionField[],
    settings: FieldTextSettings = {},
  ): Promise<Record<string, string> | 'USER_CANCEL'> {
    const page = import('./dialogs/EditFieldTextsDialog.vue')
    const modalData = { caseId, fields, settings }
    return (await open<Record<string, string>>(page, { modalData }, { backdropClose: false })) ?? 'USER_CANCEL'
  },
})
