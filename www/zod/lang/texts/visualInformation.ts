import type { Texts } from '../texts.ts'

/** The photos of the older page, and the measuring of a dent. Most texts are those of the image management. */
export default {
  'imageeditor.toolbar.tooltip.btnUpload': ['Add photos', 'Fotos hinzufügen'],
  'imageeditor.menu.lbl.sclose': ['Save and close', 'Speichern und schließen'],
  'imageeditor.toolbox.tooltip.btnBold': ['Bold', 'Fett'],
  'imageeditor.toolbox.tooltip.ddlAlpha': ['Opacity of what you draw', 'Deckkraft der Zeichnung'],
  'imageeditor.toolbox.lbl.ddlAlpha': ['Opacity', 'Deckkraft'],
  'imageeditor.toolbox.lbl.chkbFill': ['Fill', 'Füllen'],
  'imageeditor.drawer.tooltip.open': ['Open gallery', 'Galerie öffnen'],
  'imageeditor.drawer.tooltip.close': ['Close gallery', 'Galerie schließen'],

  'visualInformation.btn.vehiclePhotos': ['Vehicle photos', 'Fahrzeugfotos'],
  'visualInformation.lbl.previous': ['Previous photo', 'Vorheriges Foto'],
  'visualInformation.lbl.next': ['Next photo', 'Nächstes Foto'],
  'visualInformation.lbl.noPhotos': ['There are no photos yet.', 'Es gibt noch keine Fotos.'],
  'visualInformation.lbl.notLoaded': ['The photos could not be loaded.', 'Die Fotos konnten nicht geladen werden.'],
  'visualInformation.hint.drag': ['Press and drag.', 'Aufsetzen und ziehen.'],
  'visualInformation.hint.text': [
    'Tap the place, type, then tap beside the box.',
    'Die Stelle antippen, schreiben, dann daneben tippen.',
  ],
  'visualInformation.message.notAllowed': ['not allowed', 'nicht erlaubt'],
  'visualInformation.message.allowedNames': [
    'Only files whose names end in .jpg, .jpeg, .png or .gif can be added. Not added:',
    'Nur Dateien, deren Name auf .jpg, .jpeg, .png oder .gif endet, können hinzugefügt werden. Nicht hinzugefügt:',
  ],
  'visualInformation.message.notUploaded': [
    'The photos were not added. Try again?',
    'Die Fotos wurden nicht hinzugefügt. Erneut versuchen?',
  ],
  'visualInformation.message.unsaved': [
    'The photos were changed. Save the changes?',
    'Die Fotos wurden geändert. Änderungen speichern?',
  ],
  'visualInformation.message.dentHelpGone': [
    'bulgearea_input element in dent help is removed',
    'Das Feld für die Fläche der Ausbeulhilfe ist nicht mehr da.',
  ],
  'visualInformation.message.markedPhotoFailed': [
    'save the image from softedge has a problem',
    'Das Bild der Flächenmessung konnte nicht gespeichert werden.',
  ],

  'visualInformation.marker.noPhoto': [
    'Add a photo of the dent in the first tab. It should also show something of known length, such as a ruler.',
    'Fügen Sie im ersten Reiter ein Foto der Delle hinzu. Es sollte auch etwas von bekannter Länge zeigen, etwa einen Maßstab.',
  ],
  'visualInformation.marker.scale': [
    'Tap both ends of something whose length you know.',
    'Beide Enden einer bekannten Strecke antippen.',
  ],
  'visualInformation.marker.outline': ['Tap corners all around the dent.', 'Ecken rund um die Delle antippen.'],
  'visualInformation.marker.length': ['Known length (cm)', 'Bekannte Länge (cm)'],
  'visualInformation.marker.measure': ['Measure', 'Messen'],
} satisfies Texts
