import type { Texts } from '../texts.ts'

/** The Italian work logic, the details of a position and the choice of alternative parts. */
export default {
  'solvenra.lbl.adjacentPaint.complete': ['Complete', 'Vollständig'],
  'solvenra.lbl.adjacentPaint.partial': ['Partial', 'Teilweise'],
  'solvenra.lbl.adjacentPaint.surcharge': [
    'Surcharge for painting neighbouring parts',
    'Zuschlag für Lackierung angrenzender Teile',
  ],
  'solvenra.lbl.adjacentPaint.noLacquer': ['Needs a painted panel.', 'Setzt ein lackiertes Teil voraus.'],
  'solvenra.lbl.wasteDisposalCosts.surcharge': ['Surcharge for waste disposal', 'Zuschlag für Entsorgung'],
  'solvenra.lbl.differentShade.surcharge': ['Surcharge for a different shade', 'Zuschlag für abweichenden Farbton'],
  'solvenra.lbl.sameParts.none': ['No identical parts are replaced.', 'Es werden keine gleichen Teile erneuert.'],
  'solvenra.lbl.adjacentMetal.none': [
    'No neighbouring metal panels are replaced.',
    'Es werden keine angrenzenden Blechteile erneuert.',
  ],
  'solvenra.lbl.commonTimes.none': ['No parts share work.', 'Keine Teile haben gemeinsame Arbeiten.'],
  'solvenra.lbl.commonTimes.direct': ['Direct time', 'Direkte Zeit'],
  'solvenra.lbl.commonTimes.indirect': ['Indirect time', 'Indirekte Zeit'],
  'solvenra.lbl.worklogic.added': ['Time added', 'Mehrzeit'],
  'solvenra.lbl.worklogic.deducted': ['Time taken off', 'Abgezogene Zeit'],

  'vehicleRepair.message.info.title': ['Information', 'Information'],
  'solvenra.message.posInformationFailed': [
    'error retrieving position information ',
    'Die Angaben zur Position konnten nicht geladen werden: ',
  ],

  'vehicleRepair.lbl.calculationOptimizer.onlyPartsWithAlt': [
    'Only parts with alternatives',
    'Nur Teile mit Alternativen',
  ],
  'vehicleRepair.lbl.calculationOptimizer.search': ['Type to search...', 'Suchtext eingeben …'],
  'vehicleRepair.lbl.calculationOptimizer.noRows': [
    'No part matches. Change the search, or show the parts without alternatives too.',
    'Kein Teil passt. Ändern Sie die Suche, oder zeigen Sie auch die Teile ohne Alternativen.',
  ],
  'vehicleRepair.lbl.calculationOptimizer.dvn': ['No.', 'Nr.'],
  'vehicleRepair.lbl.calculationOptimizer.partNumber': ['Part number', 'Teilenummer'],
  'vehicleRepair.lbl.calculationOptimizer.description': ['Description', 'Bezeichnung'],
  'vehicleRepair.lbl.calculationOptimizer.manufacturer': ['Maker', 'Hersteller'],
  'vehicleRepair.lbl.calculationOptimizer.distributor': ['Supplier', 'Lieferant'],
  'vehicleRepair.lbl.calculationOptimizer.price': ['Price', 'Preis'],
  'vehicleRepair.lbl.calculationOptimizer.quality': ['Quality', 'Qualität'],
  'vehicleRepair.lbl.calculationOptimizer.savings': ['Saving', 'Ersparnis'],
  'vehicleRepair.lbl.calculationOptimizer.availability': ['Stock', 'Lager'],
  'vehicleRepair.lbl.calculationOptimizer.available': ['Available', 'Lieferbar'],
  'vehicleRepair.lbl.calculationOptimizer.inOrder': ['On order', 'Bestellt'],
  'vehicleRepair.lbl.calculationOptimizer.unavailable': ['Unavailable', 'Nicht lieferbar'],
  'vehicleRepair.lbl.spo.autoSelected': ['Automatic choice', 'Automatische Auswahl'],
} as const satisfies Texts
