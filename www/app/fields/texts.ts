import type { Texts } from '../shell/texts.ts'

export default {
  'fields.saving': ['Saving …', 'Wird gespeichert …'],
  'fields.saved': ['Saved', 'Gespeichert'],
  'fields.notSaved': ['Not saved', 'Nicht gespeichert'],
  'fields.unreadableDate': [
    'Please enter a date such as {example}',
    'Bitte geben Sie ein Datum ein, zum Beispiel {example}',
  ],
  'fields.openCalendar': ['Open the calendar', 'Kalender öffnen'],
  'fields.today': ['Today', 'Heute'],
  'fields.clear': ['Clear', 'Leeren'],
} satisfies Texts
