/*
 * Wording for the preview of a calculation and for swapping a part for an alternative one, with a
 * few captions for the toolbar and the cost rates. Each key holds a pair, English first and German
 * second, and only the position tells the two languages apart.
 */
import type { Texts } from '../texts.ts'

/**
 * The satisfies check compares the object with Texts without widening it, and as const keeps each
 * pair a readonly literal. The three-character minimum of the number search is plain wording here,
 * so a changed limit means editing both languages.
 */
export default {
  'zozavarudu.lbl.toolbar.result': ['Result', 'Kosten'],
  'zozavarudu.lbl.toolbar.more': ['More', 'Mehr'],
  'vehicleRepair.lbl.mobile.costRates': ['Cost rates', 'Kostensätze'],
  'zozavarudu.lbl.calcPreview.riskHint': [
    'Mark the parts that must be replaced after all, then calculate.',
    'Markieren Sie die Teile, die doch erneuert werden müssen, und kalkulieren Sie dann.',
  ],
  'zozavarudu.message.calcPreview.outdated': [
    'The marked parts were taken over, but the new amounts are missing. Please calculate again.',
    'Die markierten Teile sind übernommen, aber die neuen Beträge fehlen. Bitte kalkulieren Sie noch einmal.',
  ],

  'vehicleRepair.lbl.altPart.default': ['Catalogue', 'Katalog'],
  'vehicleRepair.lbl.altPart.current': ['Current', 'Bisher'],
  'vehicleRepair.lbl.altPart.new': ['New', 'Neu'],
  'vehicleRepair.lbl.altPart.forPart': ['For this part', 'Für dieses Teil'],
  'vehicleRepair.lbl.altPart.forPart.info': [
    'Choose a part, or type a number and a price above.',
    'Wählen Sie ein Teil, oder geben Sie oben Nummer und Preis ein.',
  ],
  'vehicleRepair.lbl.altPart.extSearch': ['Search by number', 'Suche nach Nummer'],
  'vehicleRepair.lbl.altPart.extSearch.info': [
    'A piece of the number is enough, from three characters on.',
    'Ein Stück der Nummer genügt, ab drei Zeichen.',
  ],
  'vehicleRepair.lbl.altPart.none': [
    'No part is listed. You can search for a number.',
    'Kein Teil gelistet. Sie können nach einer Nummer suchen.',
  ],
  'vehicleRepair.lbl.altPart.notFound': [
    'Nothing found. You can type number and price above.',
    'Nichts gefunden. Sie können Nummer und Preis oben eingeben.',
  ],
} as const satisfies Texts
