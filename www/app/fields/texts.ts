import type { Texts } from '../shell/texts.ts'

export default {
  'fields.saving': ['Saving …', 'Wird gespeichert …'],
  'fields.saved': ['Saved', 'Gespeichert'],
  'fields.notSaved': ['Not saved', 'Nicht gespeichert'],
  'fields.choose': ['Please choose', 'Bitte wählen'],
} satisfies Texts
