/*
 * Holds texts of the app under message keys, each as a pair with English first and German second.
 * The build turns such pairs into one table per language, which loadTranslation hands to vue-i18n;
 * files in `languages/` go into the tables as well. Code asks for a text by its key through
 * translate or t, which also fill in the placeholders. A table has no second language to fall back
 * on, so a key that is absent from it shows as the key itself.
 */
import type { Texts } from '../../shared/translations.ts'

/** In the app's texts, placeholders are {name}; a bare "@" is {'@'}. */
export type { Texts }

/**
 * Keys are looked up whole, so the dots are just part of the name. A misspelt key is reported by
 * translate only when it has three parts or more, or is `common.` and one word; other unknown
 * strings pass as finished texts. Both texts of a pair need the same placeholders: { page: 'Cases'
 * } puts Cases between the quotation marks of 'errors.noRight.Text' in either language, but a name
 * changed in one of them would get no value there. `satisfies` checks the entries and still keeps
 * the exact keys in the type.
 */
export default {
  'common.OK': ['OK', 'OK'],
  'common.Cancel': ['Cancel', 'Abbrechen'],
  'common.Close': ['Close', 'Schließen'],
  'common.Save': ['Save', 'Speichern'],
  'common.Yes': ['Yes', 'Ja'],
  'common.No': ['No', 'Nein'],
  'common.Warning': ['Warning', 'Warnung'],
  'common.offline': ['No connection', 'Keine Verbindung'],
  'common.Menu': ['Menu', 'Menü'],
  /** Between a label and its value. */
  'common.colon': [':', ':'],
  'common.retry': ['Try again', 'Noch einmal versuchen'],
  'common.loading': ['Loading …', 'Wird geladen …'],
  'errors.noConnection.Title': ['No connection', 'Keine Verbindung'],
  'errors.noConnection.Text': [
    'The server could not be reached. Check the connection and try again.',
    'Der Server ist nicht erreichbar. Prüfen Sie die Verbindung und versuchen Sie es noch einmal.',
  ],
  'errors.deviceFull.Title': ['This device has no room left', 'Auf diesem Gerät ist kein Platz mehr'],
  'errors.deviceFull.Text': [
    'What you type cannot be kept here until the server has it. Leave the app open until everything is saved, and delete what you no longer need from the device.',
    'Was Sie eintippen, kann hier nicht aufbewahrt werden, bis der Server es hat. Lassen Sie die App offen, bis alles gespeichert ist, und löschen Sie vom Gerät, was Sie nicht mehr brauchen.',
  ],
  'errors.gone.Text': [
    'It is no longer there. Somebody else has probably deleted it.',
    'Es ist nicht mehr da. Wahrscheinlich hat es jemand anderes gelöscht.',
  ],
  'errors.oldBrowser': [
    'This browser is too old for the app, which needs at least {versions}. Update the browser, or on an iPhone or iPad the system.',
    'Dieser Browser ist zu alt für die App. Sie braucht mindestens {versions}. Aktualisieren Sie den Browser, auf iPhone und iPad das System.',
  ],
  'errors.page.Title': ['The page could not be opened', 'Die Seite konnte nicht geöffnet werden'],
  'errors.page.Text': ['Please try again in a moment.', 'Bitte versuchen Sie es gleich noch einmal.'],
  'errors.page.Restart': [
    'Please restart the app and try again.',
    'Bitte starten Sie die App neu und versuchen Sie es noch einmal.',
  ],
  'errors.noRight.Title': ['This page is not open to you', 'Diese Seite ist für Sie nicht freigegeben'],
  'errors.noRight.Text': [
    'Your account has no right to the page “{page}”. If you need it, ask whoever manages the accounts of your company.',
    'Ihr Konto ist für die Seite „{page}“ nicht freigeschaltet. Wenn Sie sie brauchen, fragen Sie, wer in Ihrer Firma die Konten verwaltet.',
  ],
  'errors.request.Title': ['That did not work', 'Das hat nicht funktioniert'],
  'errors.request.Text': [
    'The server refused the request. Your input is kept; try again.',
    'Der Server hat die Anfrage abgelehnt. Ihre Eingaben bleiben erhalten; versuchen Sie es noch einmal.',
  ],
  'errors.unexpected.Text': [
    'Please try again. If it keeps failing, check the connection and restart the app.',
    'Bitte versuchen Sie es noch einmal. Funktioniert es weiterhin nicht, prüfen Sie die Verbindung und starten Sie die App neu.',
  ],
  'module.google.maps.geocoding.LocationModeError.Text': [
    'Your device does not give exact locations. Open its settings to turn them on?',
    'Ihr Gerät gibt keinen genauen Standort an. Die Einstellungen öffnen, um ihn einzuschalten?',
  ],
} satisfies Texts
