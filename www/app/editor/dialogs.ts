import type { OpenDialog } from '../dialogs/messageService.ts'
import type { TextEditParameters } from './useTextEditing.ts'

export const editorDialogs = (open: OpenDialog) => ({
  /** Resolves with the text once OK has stored it, else with nothing. Pages open it through `TextEditModalService`. */
  editRichText: (parameters: TextEditParameters): Promise<string | undefined> =>
    open<string>(
      import('./TextEditDialog.vue'),
      { ...parameters },
      { cssClass: 'text-edit-dialog', backdropClose: false },
    ),
})
