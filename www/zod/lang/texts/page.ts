import type { Texts } from '../texts.ts'

/** What every page says: its status panel and its talk with the server. */
export default {
  'common.lbl.statusBarHeaderException': ['Something went wrong', 'Es ist ein Fehler aufgetreten'],
  'common.lbl.statusBarHeaderValidationError': ['Please check your input', 'Bitte prüfen Sie Ihre Eingaben'],
  'common.lbl.statusBarHeaderPostSave': ['Saved', 'Gespeichert'],
  'common.message.noConnection': [
    "The server can't be reached. Please check the connection and try again.",
    'Der Server ist nicht erreichbar. Bitte prüfen Sie die Verbindung und versuchen Sie es noch einmal.',
  ],
  'common.message.needsWeb': [
    'This function is not available in the app. Open the case in the web application to use it.',
    'Diese Funktion gibt es in der App nicht. Öffnen Sie den Fall dafür in der Webanwendung.',
  ],
} as const satisfies Texts
