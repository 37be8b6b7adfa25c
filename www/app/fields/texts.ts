import type { Texts } from '../shell/texts.ts'

export default {
  'fields.saving': ['Saving …', 'Wird gespeichert …'],
  'fields.saved': ['Saved', 'Gespeichert'],
  'fields.notSaved': ['Not saved', 'Nicht gespeichert'],
  'fields.unreadableDate': [
    'Please enter a date such as {example}',
    'Bitte geben Sie ein Datum ein, zum Beispiel {example}',
  ],
  'fields.min': ['At least {min}', 'Mindestens {min}'],
  'fields.max': ['At most {max}', 'Höchstens {max}'],
  'fields.openCalendar': ['Open the calendar', 'Kalender öffnen'],
  'fields.removeTag': ['Remove {text}', '{text} entfernen'],
  'emailListField.placeholder': ['Add an e-mail address', 'E-Mail-Adresse hinzufügen'],
  'fields.today': ['Today', 'Heute'],
  'fields.clear': ['Clear', 'Leeren'],

  'errors.UnknownDatetimeFormatTitle': ['This is no date', 'Das ist kein Datum'],
  'errors.UnknownDatetimeFormatText': [
    'The date was not saved. Please write it like 2026-12-24 or as your language does.',
    'Das Datum wurde nicht gespeichert. Bitte schreiben Sie es wie 24.12.2026.',
  ],
} satisfies Texts
