/*
 * Holds the words with which the offline store warns the user, each as a pair of English and then
 * German. Apart from `Title`, the heading, the end of a key is the trouble that `warn` in
 * services.ts receives, so a key renamed here must be renamed where the trouble is raised.
 */
import type { Texts } from '../../shell/texts.ts'

export default {
  'offline.store.Title': ['Cases on this device', 'Fälle auf diesem Gerät'],
  'offline.store.unreadable': [
    'The cases on this device cannot be read just now. Nothing was deleted. Please restart the app.',
    'Die Fälle auf diesem Gerät können gerade nicht gelesen werden. Es wurde nichts gelöscht. Bitte starten Sie die App neu.',
  ],
  'offline.store.damaged': [
    'Some of the offline data on this device is damaged and was set aside. If a case is missing, do not reinstall the app and contact support.',
    'Ein Teil der Offline-Daten auf diesem Gerät ist beschädigt und wurde beiseitegelegt. Fehlt ein Fall, installieren Sie die App nicht neu und wenden Sie sich an den Support.',
  ],
  'offline.store.onlyPhotos': [
    'While the case is on this device, only photos can be added. Send this file again when the case has been uploaded.',
    'Solange der Fall auf diesem Gerät liegt, lassen sich nur Fotos hinzufügen. Senden Sie diese Datei erneut, wenn der Fall hochgeladen ist.',
  ],
} satisfies Texts
