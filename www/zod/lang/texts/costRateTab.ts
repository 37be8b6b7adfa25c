import type { Texts } from '../texts.ts'

/** The part selection's tab of the cost rates. */
export default {
  'zozavarudu.message.noCostRates': [
    'No cost rates came with this calculation. Close it and open it again with a connection.',
    'Zu dieser Kalkulation wurden keine Kostensätze geladen. Schließen Sie sie und öffnen Sie sie mit Verbindung erneut.',
  ],
  'zozavarudu.message.costRatesNotLoaded': [
    'The cost rates could not be loaded.',
    'Die Kostensätze konnten nicht geladen werden.',
  ],
  'zozavarudu.message.costRatesNotSaved': [
    'The cost rates were not saved. Your entries are still here: save them again, or undo them to go on.',
    'Die Kostensätze wurden nicht gespeichert. Ihre Eingaben sind noch da: Speichern Sie erneut, oder machen Sie sie rückgängig, um weiterzuarbeiten.',
  ],
  'zozavarudu.message.costRatesRestored': [
    'You had changed cost rates without saving them. They are back in their fields: save them, or undo them.',
    'Sie hatten Kostensätze geändert, aber nicht gespeichert. Sie stehen wieder in ihren Feldern: Speichern Sie sie, oder machen Sie sie rückgängig.',
  ],
  'zozavarudu.message.costRatesNeedConnection': [
    'Cost rates can only be saved with a connection. Your entries are still here: save them later, or undo them to go on.',
    'Kostensätze lassen sich nur mit Verbindung speichern. Ihre Eingaben sind noch da: Speichern Sie später, oder machen Sie sie rückgängig, um weiterzuarbeiten.',
  ],
  'zozavarudu.message.costRatesLocked': [
    'The rate set does not allow the change of the cost rates, so they stay as they were. Everything else was saved.',
    'Die Kostensatzvorlage lässt die Änderung der Sätze nicht zu; sie bleiben wie zuvor. Alles andere wurde gespeichert.',
  ],
} satisfies Texts
