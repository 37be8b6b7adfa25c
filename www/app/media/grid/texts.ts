/*
 * Maps each text key of the photo area to a pair, English first and German second. Words in
 * braces, such as {count} or {name}, are places for values that are known only when the text is
 * shown. A key and its places are a contract with the code that asks for the text, so renaming
 * either here alone breaks that link.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * Both languages of a pair need the same names in braces, though their order in the sentence is
 * free: with number 2 and total 5, the progress reads "Sending 2 of 5" or "Datei 2 von 5 wird
 * übertragen". The check with satisfies compares the table with Texts but keeps the exact keys in
 * its type, which an annotation would widen. Some English words are also what the page tests
 * search for: "All", "None", "Delete" and "Discard" as whole button texts, "No preview" inside a
 * tile, and "Assessment" and "Salvage" with a count behind them. Changing one of these means
 * changing the test as well.
 */
export default {
  'case.media.texts.LoadingImage': ['Loading the photo', 'Foto wird geladen'],
  'case.media.texts.NoImage': ['No preview', 'Keine Vorschau'],
  'case.media.marks.assessment': ['Assessment', 'Gutachten'],
  'case.media.marks.salvage': ['Salvage', 'Restwert'],
  'case.media.marks.state_assessment': ['Condition', 'Zustand'],
  'case.media.marks.repair_confirmation': ['Repair', 'Reparatur'],
  'case.media.marks.followup_inspection': ['Follow-up', 'Nachbesichtigung'],
  'case.media.anonymisation.PROCESSING': ['Being anonymised', 'Wird anonymisiert'],
  'case.media.anonymisation.SUCCESS': ['Original', 'Original'],
  'case.media.anonymisation.ERROR': ['Not anonymised', 'Nicht anonymisiert'],
  'case.media.anonymisation.COPY': ['Anonymised', 'Anonymisiert'],

  'case.media.operations.newPicture': ['Take photo', 'Neues Foto'],
  'case.media.operations.existingPicture': ['Choose photos', 'Fotos auswählen'],
  'case.media.operations.AssignToAssessment': ['Use for assessment', 'Zum Gutachten'],
  'case.media.operations.AssignToSalvage': ['Use for salvage', 'Zum Restwert'],
  'case.media.operations.AssignToRepairConfirmation': ['Use for repair confirmation', 'Zur Reparaturbestätigung'],
  'case.media.operations.AssignToFollowUpInspection': ['Use for follow-up inspection', 'Zur Nachbesichtigung'],
  'case.media.operations.Anonymize': ['Anonymise', 'Anonymisieren'],
  'case.media.operations.Copy': ['Copy', 'Kopieren'],
  'case.media.operations.Delete': ['Delete', 'Löschen'],
  'case.media.operations.Edit': ['Edit', 'Bearbeiten'],
  'case.media.operations.View': ['View', 'Ansehen'],
  'case.media.operations.SelectAll': ['All', 'Alle'],
  'case.media.operations.UnSelectAll': ['None', 'Keine'],
  'case.media.bulk.choose': ['Tap the photos', 'Fotos antippen'],
  'case.media.bulk.chosen': ['{count} chosen', '{count} ausgewählt'],

  'case.media.outgoing.progress': ['Sending {number} of {total}', 'Datei {number} von {total} wird übertragen'],
  'case.media.outgoing.failed': ['Not sent', 'Nicht übertragen'],
  'case.media.outgoing.kept': [
    'These files wait on this device for another try.',
    'Diese Dateien warten auf diesem Gerät auf einen neuen Versuch.',
  ],
  'case.media.outgoing.unreadable': ['Not a readable picture', 'Kein lesbares Bild'],
  'case.media.outgoing.discard': ['Discard', 'Verwerfen'],
  'case.media.prompt.Discard.Title': ['Discard this file?', 'Diese Datei verwerfen?'],
  'case.media.prompt.Discard.Text': [
    'It is not in the case. A photo that you took with this app is lost then.',
    'Sie ist nicht im Fall. Ein Foto, das Sie mit dieser App aufgenommen haben, geht damit verloren.',
  ],
  'case.media.error.NoAccess.Title': ['No access', 'Kein Zugriff'],
  'case.media.error.NoAccess.Text': [
    'Please allow this app to use the camera and the photos in the settings of your device.',
    'Bitte erlauben Sie dieser App in den Einstellungen Ihres Geräts den Zugriff auf Kamera und Fotos.',
  ],
  'case.media.error.Anonymize.Title': ['Photos not anonymised', 'Fotos nicht anonymisiert'],
  'case.media.error.Anonymize.Text': [
    'The server has not confirmed the request, so faces and number plates may still be visible. Please check the photos and try again.',
    'Der Server hat den Auftrag nicht bestätigt. Gesichter und Kennzeichen sind womöglich noch zu sehen. Bitte prüfen Sie die Fotos und versuchen Sie es noch einmal.',
  ],
  'case.media.error.NoPicture.Text': [
    '“{name}” is damaged, or no picture that can be read here. Please save it as JPEG and add that, or choose another file.',
    '„{name}“ ist beschädigt oder kein Bild, das hier lesbar ist. Bitte speichern Sie es als JPEG und fügen Sie dieses hinzu, oder wählen Sie eine andere Datei.',
  ],
} satisfies Texts
