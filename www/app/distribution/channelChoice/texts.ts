/*
 * Holds the channel dialog's title, English first, then German.
 */
import type { Texts } from '../../shell/texts.ts'

export default {
  'case.edit.documents.modal.SelectChannel.Title': [
    'How should the documents go out?',
    'Wie sollen die Dokumente hinausgehen?',
  ],
} satisfies Texts
