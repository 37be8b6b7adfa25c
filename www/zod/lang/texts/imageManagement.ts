import type { Texts } from '../texts.ts'

/** The image management, its drawing tools and their colours. */
export default {
  'common.lbl.chooseColor': ['Choose a colour', 'Farbe wählen'],
  'common.lbl.opacity': ['Opacity', 'Deckkraft'],
  'common.lbl.noColor': ['None', 'Keine'],

  'imageeditor.title': ['Image management', 'Bildverwaltung'],
  'imageeditor.title.all': ['All images', 'Alle Bilder'],
  'imageeditor.title.global': ['Images without a part', 'Bilder ohne Teil'],
  'imageeditor.title.for': ['Images for {0}', 'Bilder zu {0}'],
  'imageeditor.lbl.group': ['Show', 'Anzeigen'],
  'imageeditor.noImageHint': [
    'No image is open. Choose one at the left, or add one.',
    'Kein Bild geöffnet. Wählen Sie links eines aus oder fügen Sie eines hinzu.',
  ],
  'imageeditor.unreadableHint': ['This image cannot be shown.', 'Dieses Bild kann nicht angezeigt werden.'],
  'imageeditor.btn.add': ['Add images', 'Bilder hinzufügen'],
  'imageeditor.btn.delete': ['Delete', 'Löschen'],
  'imageeditor.btn.discard': ['Discard', 'Verwerfen'],
  'imageeditor.btn.minimizeSidebar': ['Hide the thumbnails', 'Vorschaubilder ausblenden'],
  'imageeditor.btn.restoreSidebar': ['Show the thumbnails', 'Vorschaubilder einblenden'],

  'imageeditor.waitwindow.btnSaveToFile.label': ['Save image', 'Bild speichern'],
  'imageeditor.saveChanges': [
    'The image was changed. Save the changes?',
    'Das Bild wurde geändert. Änderungen speichern?',
  ],
  'imageeditor.discardChanges': [
    'The changes to this image cannot be saved. Discard them?',
    'Die Änderungen an diesem Bild können nicht gespeichert werden. Verwerfen?',
  ],
  'imageeditor.menu.lbl.remove': ['Delete this image', 'Dieses Bild löschen'],
  'imageeditor.wait.save': ['Saving ...', 'Wird gespeichert …'],
  'imageeditor.wait.load': ['Loading ...', 'Wird geladen …'],
  'imageeditor.load.error': [
    'error retrieving image information {0}',
    'Fehler beim Abrufen der Bildinformationen: {0}',
  ],
  'imageeditor.save.error': [
    'The image was not saved. Your changes are still there; please try again.\n{0}',
    'Das Bild wurde nicht gespeichert. Ihre Änderungen sind noch da; bitte versuchen Sie es erneut.\n{0}',
  ],
  'imageeditor.save.older': [
    'This image has been changed elsewhere since you opened it, so yours was not saved. Open it again from the list, discard your changes and draw on the newer image.',
    'Dieses Bild wurde anderswo geändert, seit Sie es geöffnet haben. Ihres wurde deshalb nicht gespeichert. Öffnen Sie es noch einmal aus der Liste, verwerfen Sie Ihre Änderungen und zeichnen Sie auf das neuere Bild.',
  ],
  'imageeditor.delete.error': [
    'The server has not confirmed that the image is deleted.\n{0}',
    'Der Server hat das Löschen des Bildes nicht bestätigt.\n{0}',
  ],
  'imageeditor.print.error': [
    'The browser has blocked the print window. Allow pop-ups for this site and try again.',
    'Der Browser hat das Druckfenster blockiert. Erlauben Sie Pop-ups für diese Seite und versuchen Sie es erneut.',
  ],
  'imageeditor.upload.choose': ['Now choose the files.', 'Wählen Sie nun die Dateien.'],
  'imageeditor.upload.error.ext': [
    'Nothing was added. Only files with these endings are taken: {0}\nPlease leave out: {1}',
    'Es wurde nichts hinzugefügt. Erlaubt sind nur Dateien mit diesen Endungen: {0}\nBitte weglassen: {1}',
  ],
  'imageeditor.upload.error.transfer': [
    'The transfer has failed. Add the images that the list lacks again, fewer or smaller ones if need be.\n{0}',
    'Die Übertragung ist fehlgeschlagen. Fügen Sie Bilder, die in der Liste fehlen, erneut hinzu, notfalls weniger oder kleinere.\n{0}',
  ],

  'imageeditor.toolbar.tooltip.btnRemove': ['Delete image', 'Bild löschen'],
  'imageeditor.toolbar.tooltip.btnExport': ['Download image', 'Bild herunterladen'],
  'imageeditor.toolbar.tooltip.btnPrint': ['Print image', 'Bild drucken'],
  'imageeditor.toolbar.tooltip.btnUndo': ['Undo', 'Rückgängig'],
  'imageeditor.toolbar.tooltip.btnRedo': ['Redo', 'Wiederholen'],
  'imageeditor.toolbar.tooltip.rotateLeft': ['Rotate left', 'Nach links drehen'],
  'imageeditor.toolbar.tooltip.rotateRight': ['Rotate right', 'Nach rechts drehen'],
  'imageeditor.view.toolbar.tooltip.originalSize': ['Original size', 'Originalgröße'],
  'imageeditor.view.toolbar.tooltip.zoomIn': ['Zoom in', 'Vergrößern'],
  'imageeditor.view.toolbar.tooltip.zoomOut': ['Zoom out', 'Verkleinern'],
  'imageeditor.view.toolbar.tooltip.sendToInsurance': ['Send to the insurer', 'An die Versicherung senden'],

  'imageeditor.toolbox.lbl.toolbox': ['Tools', 'Werkzeuge'],
  'imageeditor.toolbox.lblImgOptTitle': ['Image options', 'Bildoptionen'],
  'imageeditor.toolbox.tooltip.btnPaintSquare': ['Rectangle', 'Rechteck'],
  'imageeditor.toolbox.tooltip.btnPaintEllipse': ['Ellipse', 'Ellipse'],
  'imageeditor.toolbox.tooltip.btnPaintPolygon': ['Polygon', 'Polygon'],
  'imageeditor.toolbox.tooltip.btnPaintTriangle': ['Triangle', 'Dreieck'],
  'imageeditor.toolbox.tooltip.btnPaintPen': ['Pen', 'Stift'],
  'imageeditor.toolbox.tooltip.btnPaintArrow': ['Arrow', 'Pfeil'],
  'imageeditor.toolbox.tooltip.btnPaintText': ['Text', 'Text'],
  'imageeditor.toolbox.tooltip.color': ['Colour', 'Farbe'],
  'imageeditor.toolbox.tooltip.colorFill': ['Fill', 'Füllung'],
  'imageeditor.toolbox.tooltip.ddlTickness': ['Line width', 'Linienstärke'],
  'imageeditor.toolbox.tooltip.font': ['Font', 'Schrift'],
  'imageeditor.toolbox.tooltip.fontSize': ['Size', 'Größe'],
  'imageeditor.toolbox.tooltip.textPlaceholder': ['Your text', 'Ihr Text'],
  'imageeditor.toolbox.tooltip.defaultText': ['Text', 'Text'],
  'imageeditor.toolbox.hint.square': ['Tap two opposite corners.', 'Zwei gegenüberliegende Ecken antippen.'],
  'imageeditor.toolbox.hint.ellipse': [
    'Tap two opposite corners of its frame.',
    'Zwei gegenüberliegende Ecken des Rahmens antippen.',
  ],
  'imageeditor.toolbox.hint.polygon': [
    'Tap the corners, then the first or the last one again.',
    'Die Ecken antippen, dann die erste oder letzte noch einmal.',
  ],
  'imageeditor.toolbox.hint.triangle': ['Tap the three corners.', 'Die drei Ecken antippen.'],
  'imageeditor.toolbox.hint.pen': ['Press and draw.', 'Aufsetzen und zeichnen.'],
  'imageeditor.toolbox.hint.arrow': ['Tap the start, then the tip.', 'Den Anfang antippen, dann die Spitze.'],
  'imageeditor.toolbox.hint.text': ['Type the text, then tap its place.', 'Text eingeben, dann die Stelle antippen.'],
} satisfies Texts
