/*
 * Opens the dialogs of a condition report through the function it is handed, and loads each
 * component only when its dialog is asked for.
 */
import type { OpenDialog } from '../dialogs/messageService.ts'
import type { LocalesCollection } from '../entities/locales.ts'
import type { EditorParameters } from './editor/parameters.ts'
import type { DefinitionRecord } from './types.ts'

/**
 * Locales are the user's choice. A dialog that ends with null or undefined counts as USER_CLOSE,
 * so callers need not check for a missing result.
 */
export type LanguagesResult = LocalesCollection | 'USER_CANCEL' | 'USER_CLOSE'

export const conditionReportDialogs = (open: OpenDialog) => ({
  schemeLanguages: async (locales: LocalesCollection): Promise<LanguagesResult> =>
    (await open<LanguagesResult>(import('./languages/LanguagesDialog.vue'), { locales })) ?? 'USER_CLOSE',

  /** Resolves when the editor has closed, in whatever way. */
  checkPositionEditor: (parameters: EditorParameters) =>
    open(
      import('./editor/CheckPositionDialog.vue'),
      { parameters },
      { backdropClose: false, cssClass: 'app-dialog--position' },
    ),

  conditionSummary: (parameters: { items: Partial<DefinitionRecord>[]; language?: string; currency: string }) =>
    open(import('./tab/SummaryDialog.vue'), parameters),
})
