import type { Texts } from '../texts.ts'

/** The editor for attached pictures. It shares most of its texts with the image management. */
export default {
  'imageeditor.title.edit': ['Edit image', 'Bild bearbeiten'],
  'imageeditor.btn.edit': ['Edit', 'Bearbeiten'],
  'imageeditor.btn.addOne': ['Add image', 'Bild hinzufügen'],
  'imageeditor.btn.confirmCrop': ['Crop', 'Zuschneiden'],
  'imageeditor.btn.cancelCrop': ['Cancel', 'Abbrechen'],
  'imageeditor.lbl.zoom': ['Zoom', 'Zoom'],
  'imageeditor.lbl.quality': ['Quality', 'Qualität'],
  'imageeditor.lbl.startText': ['Type your text', 'Text eingeben'],
  'imageeditor.menu.lbl.redo': ['Redo', 'Wiederholen'],
  'imageeditor.menu.lbl.export': ['Download image', 'Bild herunterladen'],
  'imageeditor.menu.lbl.saveAsCopy': ['Save as a copy', 'Als Kopie speichern'],
  'imageeditor.toolbar.tooltip.btnCrop': ['Crop: drag a frame', 'Zuschneiden: Rahmen aufziehen'],
  'imageeditor.toolbar.tooltip.btnRemoveShapes': ['Remove the selected shapes', 'Ausgewählte Formen entfernen'],
  'imageeditor.toolbox.tooltip.btnSelect': ['Select and move', 'Auswählen und verschieben'],
  'imageeditor.waitwindow.btnCancel.label': ['Discard', 'Verwerfen'],
  'imageeditor.error.maximumSizeReached': [
    'The file is too large. Choose a smaller one.',
    'Die Datei ist zu groß. Wählen Sie eine kleinere.',
  ],
} satisfies Texts
