/*
 * Holds the wording of the photo page as pairs, English first and German second, under the keys
 * that the code passes to the translation. Names in braces, such as `{name}` and `{names}`, are
 * places to be filled in, so both languages of a pair need the same ones. The hints for an empty
 * list come in variants: for a case without photos, for a tab without photos, and for the
 * condition report, whose photos arise from its positions and not from this page. The error texts
 * speak of a missing confirmation, which leaves open whether the server has made the change.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * Some entries depend on each other. `DeleteFiles.Text.Part1` and `Part2` enclose the number of
 * chosen photos: with 3, they read "You have chosen 3 of the photos." In German the verb is split
 * between them, "Sie haben 3 der Fotos ausgewählt", so neither part can be reworded alone.
 * `empty.tab` quotes the label of `categories.All` in both languages and has to change with it.
 * The category keys are those listed in `tabLabels`. `satisfies` checks the shape of the entries
 * but keeps the exact keys in the type, which a plain annotation with `Texts` could widen.
 */
export default {
  'case.media.photos.title': ['Photos', 'Fotos'],
  'case.media.tab': ['Photos shown', 'Angezeigte Fotos'],
  'case.media.more': ['Add or change photos', 'Fotos hinzufügen oder ändern'],
  'case.media.position': ['Go to photo', 'Zu Foto springen'],
  'case.media.drop': ['upload file(s)', 'Datei(en) hochladen'],
  'case.media.hint': [
    'Tap a photo for its menu. Hold and drag it to change the order.',
    'Tippen Sie auf ein Foto für sein Menü. Halten und ziehen Sie es, um die Reihenfolge zu ändern.',
  ],
  'case.media.anonymisation.hint': [
    'Hide faces and number plates from buyers.',
    'Gesichter und Kennzeichen für Aufkäufer verbergen.',
  ],
  'case.media.storedElsewhere': [
    'Stored in the case, but not shown in this list: {names}',
    'Im Fall gespeichert, aber nicht in dieser Liste: {names}',
  ],
  'case.media.unfinished': [
    'Your changes to the photo “{name}” are not saved yet.',
    'Ihre Änderungen am Foto „{name}“ sind noch nicht gespeichert.',
  ],
  'case.media.unfinished.continue': ['Go on editing', 'Weiter bearbeiten'],
  'case.media.empty': ['There are no photos here.', 'Hier gibt es keine Fotos.'],
  'case.media.empty.case': [
    'The case has no photos yet. Take one, or choose some from this device.',
    'Der Fall hat noch keine Fotos. Nehmen Sie eines auf oder laden Sie Fotos von diesem Gerät hoch.',
  ],
  'case.media.empty.tab': [
    'No photos for this purpose yet. Add new ones, or assign some under “All photos”.',
    'Dafür gibt es noch keine Fotos. Fügen Sie neue hinzu oder ordnen Sie unter „Alle Fotos“ welche zu.',
  ],
  'case.media.empty.check': [
    'Photos that are taken for the positions of the condition report appear here.',
    'Hier erscheinen die Fotos, die zu den Positionen des Zustandsberichts aufgenommen werden.',
  ],

  'case.media.categories.Assessment.label': ['Assessment', 'Gutachten'],
  'case.media.categories.Salvage.label': ['Salvage', 'Restwert'],
  'case.media.categories.StateAssessment.label': ['Condition report', 'Zustandsbericht'],
  'case.media.categories.RepairConfirmation.label': ['Repair confirmation', 'Reparaturbestätigung'],
  'case.media.categories.FollowupInspection.label': ['Follow-up inspection', 'Nachbesichtigung'],
  'case.media.categories.All.label': ['All photos', 'Alle Fotos'],

  'case.media.prompt.DeleteFile.What': [
    '“{name}” is deleted from the whole case, wherever it is used.',
    '„{name}“ wird aus dem ganzen Fall gelöscht, überall, wo es verwendet wird.',
  ],
  'case.media.prompt.DeleteFiles.Title': ['Delete these photos?', 'Diese Fotos löschen?'],
  'case.media.prompt.DeleteFiles.Text.Part1': ['You have chosen', 'Sie haben'],
  'case.media.prompt.DeleteFiles.Text.Part2': [
    'of the photos. They are deleted from the whole case, and that cannot be undone.',
    'der Fotos ausgewählt. Sie werden aus dem ganzen Fall gelöscht. Das lässt sich nicht rückgängig machen.',
  ],
  'case.media.error.UpdateFile.Title': ['Change not saved', 'Änderung nicht gespeichert'],
  'case.media.error.UpdateFile.Text': [
    'The server has not confirmed the change. Please check the photos and try again.',
    'Der Server hat die Änderung nicht bestätigt. Bitte prüfen Sie die Fotos und versuchen Sie es noch einmal.',
  ],
  'case.media.error.CopyFile.Title': ['Photo not copied', 'Foto nicht kopiert'],
  'case.media.error.CopyFile.Text': [
    'The server has not confirmed the copy. Please check the list and try again.',
    'Der Server hat die Kopie nicht bestätigt. Bitte prüfen Sie die Liste und versuchen Sie es noch einmal.',
  ],
  'case.media.error.DeleteFile.Title': ['Photo not deleted', 'Foto nicht gelöscht'],
  'case.media.error.DeleteFile.Text': [
    'The server has not confirmed the deletion. Please check the list and try again.',
    'Der Server hat das Löschen nicht bestätigt. Bitte prüfen Sie die Liste und versuchen Sie es noch einmal.',
  ],
  'case.media.error.FileType.Text': [
    'Files of this kind cannot be stored in a case: {names}',
    'Dateien dieser Art lassen sich nicht im Fall speichern: {names}',
  ],
} satisfies Texts
