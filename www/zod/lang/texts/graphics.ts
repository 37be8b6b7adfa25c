import type { Texts } from '../texts.ts'

/** Vehicle drawings: their context menu, tooltips and failures. */
export default {
  'zozavarudu.lbl.drawingNotLoaded': [
    'The drawing could not be loaded.',
    'Die Zeichnung konnte nicht geladen werden.',
  ],
  'zozavarudu.lbl.tryAgain': ['Try again', 'Erneut versuchen'],
  'zozavarudu.lbl.imageEditorBtn': ['Show images', 'Bilder anzeigen'],
  'zozavarudu.lbl.fastPartSelectionTitle': ['Quick selection', 'Schnellauswahl'],
  'zozavarudu.lbl.extentOfDamageGraphicalSelection': ['Extended selection', 'Erweiterte Auswahl'],
  'zozavarudu.lbl.determinePriceItem': ['Part information', 'Teileinformation'],
  'zozavarudu.lbl.view': ['View', 'Ansicht'],
  'zozavarudu.lbl.suitToScreen': ['Fit to screen', 'An Bildschirm anpassen'],
  'zozavarudu.lbl.opelGoodwillTooltip': ['[Goodwill]', '[Kulanz]'],
} as const satisfies Texts
