import type { Texts } from '../texts.ts'

/** Vehicle drawings: their context menu, tooltips and failures. */
export default {
  'zozavarudu.lbl.drawingNotLoaded': ['The drawing could not be loaded.', 'Die Zeichnung konnte nicht geladen werden.'],
  'zozavarudu.lbl.tryAgain': ['Try again', 'Erneut versuchen'],
  'zozavarudu.lbl.imageEditorBtn': ['Show images', 'Bilder anzeigen'],
  'zozavarudu.lbl.fastPartSelectionTitle': ['Quick selection', 'Schnellauswahl'],
  'zozavarudu.lbl.extentOfDamageGraphicalSelection': ['Extended selection', 'Erweiterte Auswahl'],
  'zozavarudu.lbl.determinePriceItem': ['Part information', 'Teileinformation'],
  'zozavarudu.lbl.view': ['View', 'Ansicht'],
  'zozavarudu.lbl.suitToScreen': ['Fit to screen', 'An Bildschirm anpassen'],
  'zozavarudu.lbl.opelGoodwillTooltip': ['[Goodwill]', '[Kulanz]'],

  // Materials in the tooltip of a part; 8004 stands for plastics that the catalogue doesn't tell apart.
  'mervalo.lbl.werkStoff8001': ['Plastic', 'Kunststoff'],
  'mervalo.lbl.werkStoff8002': ['Glass fibre', 'Glasfaser'],
  'mervalo.lbl.werkStoff8003': ['Carbon', 'Carbon'],
  'mervalo.lbl.werkStoff8004': ['Plastic', 'Kunststoff'],
  'mervalo.lbl.werkStoff8005': ['High-strength steel', 'Hochfester Stahl'],
  'mervalo.lbl.werkStoff8006': ['Light metal', 'Leichtmetall'],
  'mervalo.lbl.werkStoff8007': ['Aluminium', 'Aluminium'],
  'mervalo.lbl.werkStoff8008': ['Magnesium', 'Magnesium'],
  'mervalo.lbl.werkStoff8009': ['Titanium', 'Titan'],
  'mervalo.lbl.werkStoff8010': ['Interior trim', 'Innenverkleidung'],
  'mervalo.lbl.werkStoff8011': ['High voltage', 'Hochvolt'],
  'mervalo.lbl.werkStoff80010': ['Metal', 'Metall'],
  'mervalo.lbl.werkStoff80011': ['Glass', 'Glas'],
  'mervalo.lbl.werkStoff80012': ['Brake light', 'Bremsleuchte'],
} as const satisfies Texts
