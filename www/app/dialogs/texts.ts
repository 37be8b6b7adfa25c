/*
 * Holds the wording of the dialogs as a table from message key to a pair of texts, English first
 * and German second. The order in the pair is what tells the languages apart, so a swapped pair
 * would still pass the type check and show the wrong language. Parts of the app refer to an entry
 * by its key, for example `common.Continue`, which the modal dialog controller uses as the default
 * label of its continue button. Renaming a key here therefore needs the same change wherever the
 * key is written as a string.
 */
import type { Texts } from '../shell/texts.ts'

/**
 * A name in braces, such as `{dossierId}`, is a placeholder that has to be spelled alike in both
 * languages, or one of them would lack the number. `satisfies` checks the table against `Texts`
 * but keeps the exact keys in the exported type. The two offline texts exclude each other:
 * `dialogs.offline.Text` promises that typed input is kept on the device, while
 * `dialogs.offline.TextFull` is for a device without room for it.
 */
export default {
  'common.Continue': ['Continue', 'Weiter'],
  'dialogs.notLoaded': [
    'This page could not be loaded. Check the connection and try again.',
    'Diese Seite konnte nicht geladen werden. Prüfen Sie die Verbindung und versuchen Sie es noch einmal.',
  ],
  'dialogs.filter': ['Search', 'Suchen'],
  'dialogs.filter.nothing': ['Nothing matches this text.', 'Nichts passt zu diesem Text.'],
  'dialogs.revert': ['Undo the change', 'Änderung zurücknehmen'],
  'dialogs.offline.Title': ['The connection was lost', 'Die Verbindung wurde unterbrochen'],
  'dialogs.offline.Text': [
    'Without a connection nothing can be loaded. What you type is kept on this device, and sent later.',
    'Ohne Verbindung kann nichts geladen werden. Was Sie eintippen, bleibt auf diesem Gerät und wird später gesendet.',
  ],
  'dialogs.offline.TextFull': [
    'Without a connection nothing can be loaded. Leave the app open until there is one again: this device has no room to keep what you type.',
    'Ohne Verbindung kann nichts geladen werden. Lassen Sie die App offen, bis es wieder eine gibt: Auf diesem Gerät ist kein Platz, um Ihre Eingaben aufzubewahren.',
  ],
  'dialogs.offline.TextWithCases': [
    'Cases that are kept on this device can be edited without a connection.',
    'Fälle auf diesem Gerät können Sie auch ohne Verbindung bearbeiten.',
  ],
  'dialogs.offline.Cases': ['Cases on this device', 'Fälle auf diesem Gerät'],
  'dialogs.translations': ['Text in all languages', 'Text in allen Sprachen'],
  'dialogs.memo.Title': ['Order', 'Auftrag'],
  'dialogs.blockedWindow.Title': ['The document is ready', 'Das Dokument ist bereit'],
  'dialogs.blockedWindow.Text': [
    'The browser kept the window from opening. Tap the link to open it.',
    'Der Browser hat das Fenster nicht geöffnet. Tippen Sie auf den Link, um es zu öffnen.',
  ],
  'dialogs.blockedWindow.Link': ['Open the document', 'Dokument öffnen'],
  'dialogs.openZavTool.Copy': ['Keep a copy', 'Kopie behalten'],
  'dialogs.openZavTool.Open': ['Open', 'Öffnen'],
  'dialogs.transfer.minions': ['Lists', 'Listen'],
  'dialogs.transfer.casedata': ['Case data', 'Falldaten'],
  'dialogs.transfer.zidad': ['Parts and drawings', 'Teile und Zeichnungen'],
  'dialogs.transfer.damage': ['Marked damage', 'Markierte Schäden'],
  'dialogs.transfer.media': ['Photos', 'Fotos'],
  'zidad.downloadingZidad': ['Loading parts and drawings', 'Teile und Zeichnungen werden geladen'],
  'anywhere.dashboard.caseUpload': ['Sending the case to the server', 'Fall wird an den Server übertragen'],
  'anywhere.dashboard.caseDownload': ['Loading the case onto this device', 'Fall wird auf dieses Gerät geladen'],
  'case.edit.modal.no-ZAV-contract.title': ['Part selection not found', 'Teileauswahl nicht gefunden'],
  'case.edit.modal.no-ZAV-contract.body': [
    'The part selection does not know contract {dossierId} any more, and the damage marked in it is lost. Start a new one without damage? Its amounts are 0 at first.',
    'Die Teileauswahl kennt den Vorgang {dossierId} nicht mehr, und die darin markierten Schäden sind verloren. Einen neuen ohne Schäden beginnen? Seine Beträge sind zuerst 0.',
  ],
  'case.edit.modal.no-ZAV-contract.notice': [
    'The part selection does not know contract {dossierId} any more. The work goes on without it.',
    'Die Teileauswahl kennt den Vorgang {dossierId} nicht mehr. Es geht ohne ihn weiter.',
  ],
} satisfies Texts
