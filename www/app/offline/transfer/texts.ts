/*
 * Holds the wording for moving cases between server and device: refusals because of a lock,
 * failures of a download or upload, notices after a download, and the labels of a case's row.
 * Callers pass a key to the message service or the translation, together with the values for the
 * placeholders in braces. Several keys are put together at run time from a prefix and an ending,
 * so a search for the whole key may find no use of it.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * Each key has its English text first and its German one second; both need the same placeholders,
 * as the callers fill them by name. The failure keys follow the direction and the cause: status
 * 423 during an upload gives anywhere.failure.upload.locked, a lost answer gives noConnection and
 * the rest gives other. Renaming one therefore means changing the code that builds it as well. The
 * text for a case taken away is filled in two places, by the notice and by the refused transfer,
 * both with name and number. The satisfies check compares the shape with Texts and keeps the exact
 * keys in the type.
 */
export default {
  'anywhere.case.error.lockedBy.title': ['The case is locked', 'Der Fall ist gesperrt'],
  'anywhere.case.error.lockedBy.textNoDownload': [
    '{user_name} is working on this case. It can be transferred when it is free again.',
    '{user_name} bearbeitet diesen Fall gerade. Er kann übertragen werden, sobald er wieder frei ist.',
  ],
  'anywhere.case.error.lockedBy.textNoDownload_offline': [
    '{user_name} has this case on another device. It must be sent back from there first.',
    '{user_name} hat diesen Fall auf einem anderen Gerät. Er muss erst von dort zurückgesendet werden.',
  ],
  'anywhere.case.error.lockedBy.textNoDownload_state': [
    'In the state “{caseState}” the case cannot be transferred.',
    'Im Status „{caseState}“ kann der Fall nicht übertragen werden.',
  ],
  'anywhere.case.error.lockedBy.textNoDownload_revoked': [
    'The order was revoked, so the case cannot be taken along.',
    'Der Auftrag wurde zurückgezogen. Der Fall kann deshalb nicht mitgenommen werden.',
  ],
  'anywhere.case.error.lockedBy.textNoDownload_default': [
    'The case cannot be transferred while it is locked.',
    'Solange der Fall gesperrt ist, kann er nicht übertragen werden.',
  ],
  'anywhere.case.error.lockedBy.textNoUpload_revoked': [
    'The order was revoked while the case was on this device. Send your work to the server all the same?',
    'Der Auftrag wurde zurückgezogen, während der Fall auf diesem Gerät lag. Ihre Arbeit trotzdem an den Server senden?',
  ],
  'anywhere.case.error.lockedBy.btn.upload.text': ['Send', 'Senden'],
  'case.overview.download.error.no_audatex_download.title': ['Not for offline work', 'Nicht offline verfügbar'],
  'case.overview.download.error.no_audatex_download.text': [
    'A case that comes from Audatex can only be worked on with a connection.',
    'Ein Fall aus Audatex kann nur mit Verbindung bearbeitet werden.',
  ],
  'anywhere.busy.title': ['A transfer is still running', 'Eine Übertragung läuft noch'],
  'anywhere.busy.text': [
    'Another case is being transferred. Please try again in a moment.',
    'Ein anderer Fall wird gerade übertragen. Bitte versuchen Sie es gleich noch einmal.',
  ],

  'anywhere.photosMissing.title': ['Not all photos came along', 'Nicht alle Fotos wurden geladen'],
  'anywhere.photosMissing.text': [
    'The case is on this device. Photos that can only be seen with a connection: {count}. They stay on the server.',
    'Der Fall liegt auf diesem Gerät. Fotos, die nur mit Verbindung zu sehen sind: {count}. Sie bleiben auf dem Server erhalten.',
  ],
  'anywhere.noCalculation.title': ['Without a calculation', 'Ohne Kalkulation'],
  'anywhere.noCalculation.text': [
    'The case is on this device, but damage cannot be marked on the way: it has no calculation yet. If you need one, send the case back, add a calculation and take the case along again.',
    'Der Fall liegt auf diesem Gerät. Schäden lassen sich unterwegs aber nicht markieren, denn er hat noch keine Kalkulation. Brauchen Sie eine, senden Sie den Fall zurück, legen Sie eine Kalkulation an und nehmen Sie ihn erneut mit.',
  ],
  'anywhere.failure.download.title': ['The case is not on this device', 'Der Fall liegt nicht auf diesem Gerät'],
  'anywhere.failure.download.noConnection': [
    'The connection was lost. The case is not on this device yet.',
    'Die Verbindung ist abgerissen. Der Fall liegt noch nicht auf diesem Gerät.',
  ],
  'anywhere.failure.download.locked': [
    'Somebody else has just taken this case. It is not on this device.',
    'Jemand anderes hat diesen Fall gerade übernommen. Er liegt nicht auf diesem Gerät.',
  ],
  'anywhere.failure.download.other': [
    'The case could not be loaded. It is not on this device yet.',
    'Der Fall konnte nicht geladen werden. Er liegt noch nicht auf diesem Gerät.',
  ],
  'anywhere.failure.upload.title': ['The case is not fully sent', 'Der Fall ist nicht vollständig gesendet'],
  'anywhere.failure.upload.noConnection': [
    'The connection was lost before all was sent. Your work stays on this device until the server has it.',
    'Die Verbindung ist abgerissen, bevor alles gesendet war. Ihre Arbeit bleibt auf diesem Gerät, bis der Server sie hat.',
  ],
  'anywhere.failure.upload.locked': [
    'The case is locked just now, so not all was sent. Your work stays on this device until the server has it.',
    'Der Fall ist gerade gesperrt, deshalb wurde nicht alles gesendet. Ihre Arbeit bleibt auf diesem Gerät, bis der Server sie hat.',
  ],
  'anywhere.failure.upload.other': [
    'Not all could be sent. Your work stays on this device until the server has it.',
    'Es konnte nicht alles gesendet werden. Ihre Arbeit bleibt auf diesem Gerät, bis der Server sie hat.',
  ],
  'anywhere.failure.appFiles': [
    'The app could not be stored for work without a connection. Check the connection and the free space, and try again.',
    'Die App konnte nicht für die Arbeit ohne Verbindung gespeichert werden. Prüfen Sie Verbindung und Speicherplatz und versuchen Sie es noch einmal.',
  ],
  'anywhere.failure.deviceFull': [
    'This device could not store the data. Free some space and try again.',
    'Dieses Gerät konnte die Daten nicht speichern. Schaffen Sie Platz und versuchen Sie es noch einmal.',
  ],
  'anywhere.failure.photoUnreadable': [
    'A photo on this device cannot be read. If that stays so after a restart, check the case on the server and then delete it from this device.',
    'Ein Foto auf diesem Gerät ist nicht lesbar. Bleibt das nach einem Neustart so, prüfen Sie den Fall auf dem Server und löschen Sie ihn dann von diesem Gerät.',
  ],
  'anywhere.failure.gone': ['The case is no longer on this device.', 'Der Fall liegt nicht mehr auf diesem Gerät.'],

  'settings.addressBook.edit.confirm': ['Please confirm', 'Bitte bestätigen'],
  'anywhere.dashboard.offline.permissionDenied-ConfirmDelete': [
    'The server no longer accepts this case from this device. You can keep it here to look up what you entered. If you delete it, that is lost.',
    'Der Server nimmt diesen Fall von diesem Gerät nicht mehr an. Sie können ihn behalten, um Ihre Eingaben nachzulesen. Wenn Sie ihn löschen, gehen sie verloren.',
  ],
  'anywhere.keep': ['Keep', 'Behalten'],
  'anywhere.takenAway.Title': ['A case was taken from this device', 'Ein Fall wurde diesem Gerät entzogen'],
  'anywhere.takenAway.Text': [
    '{name} now works on case {number} elsewhere. What you change in it on this device can no longer be sent; you can still look up what you entered.',
    '{name} bearbeitet den Fall {number} jetzt an anderer Stelle. Was Sie auf diesem Gerät daran ändern, kann nicht mehr gesendet werden; Ihre Eingaben können Sie weiterhin nachlesen.',
  ],
  'anywhere.row.continue': ['Send the rest to the server', 'Den Rest an den Server senden'],
  'anywhere.row.onDevice': ['On this device', 'Auf dem Gerät'],
  'anywhere.row.unfinished': ['Partly sent', 'Teilweise gesendet'],
  'anywhere.row.refused': ['Upload refused', 'Senden abgelehnt'],
  'anywhere.row.takenAway': ['Edited elsewhere', 'Anderswo in Arbeit'],
} satisfies Texts
