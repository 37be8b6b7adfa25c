import type { OpenDialog } from '../dialogs/messageService.ts'
import type { ChosenTypes, TypesDialogParameters } from './types/participantsModalController.ts'

export const partyDialogs = (open: OpenDialog) => ({
  /** Asks what a party is in the case. The notices named in `events` tell the answer, too. */
  participantsDialog: (parameters: TypesDialogParameters) =>
    open<ChosenTypes>(import('./types/ParticipantTypesDialog.vue'), { parameters }, { backdropClose: false }),
})
