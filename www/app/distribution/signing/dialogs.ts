import type { OpenDialog } from '../../dialogs/messageService.ts'
import type { FilesList } from '../../entities/fileEntry.ts'

/** A list that is loaded already, or the case whose list is to be loaded. */
export type SignedDocumentsSource = { documentsList: FilesList } | { caseId: string }

export const signingDialogs = (open: OpenDialog) => ({
  signedDocuments: (source: SignedDocumentsSource) => open<void>(import('./SignedDocumentsDialog.vue'), { source }),
})
