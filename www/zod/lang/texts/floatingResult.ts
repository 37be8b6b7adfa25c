import type { Texts } from '../texts.ts'

/** The floating result and what surrounds it: its settings and those of the toolbar, the valuation, the invalid processes. */
export default {
  'vehicleRepair.lbl.calculationResultPageSummaryBlockTotalPartsSum': ['Parts', 'Ersatzteile'],
  'vehicleRepair.lbl.calculationResultPageRiskPart': ['Parts', 'Ersatzteile'],
  'vehicleRepair.lbl.calculationResultPageSummaryBlockTotalAddCostsSum': ['Additional costs', 'Nebenkosten'],
  'vehicleRepair.lbl.calculationResultPageSummaryBlockTotalWorkingPrice': ['Labour', 'Arbeitslohn'],
  'vehicleRepair.lbl.calculationResultPageSummaryBlockTotalLacquerPrice': ['Paint labour', 'Lacklohn'],
  'vehicleRepair.lbl.calculationResultPageRiskLacquerWageMaterialSum': ['Paint with material', 'Lack mit Material'],
  'vehicleRepair.lbl.calculationResultPageSummaryTotalNet': ['Total, net', 'Summe netto'],
  'vehicleRepair.lbl.calculationResultPageSummaryTotalGross': ['Total, gross', 'Summe brutto'],
  'vehicleRepair.lbl.calculationResultPageProtocolTotalNetAfterDiscounts': [
    'After deductions, net',
    'Nach Abzügen netto',
  ],
  'vehicleRepair.lbl.calculationResultPageProtocolTotalGrossAfterDiscounts': [
    'After deductions, gross',
    'Nach Abzügen brutto',
  ],
  'vehicleRepair.lbl.calculationResultPageEvalValueNet': ['Vehicle value, net', 'Fahrzeugwert netto'],
  'vehicleRepair.lbl.calculationResultPageEvalValueGross': ['Vehicle value, gross', 'Fahrzeugwert brutto'],
  'zozavarudu.lbl.drag.toolbar.free': ['Drag to move', 'Zum Verschieben ziehen'],
  'zozavarudu.lbl.editStickyResult': ['Choose totals', 'Summen auswählen'],
  'zozavarudu.lbl.noDataForStickyResult': [
    'No totals to show. Choose some in the settings above.',
    'Keine Summen zu zeigen. Bitte wählen Sie oben in den Einstellungen welche aus.',
  ],

  'common.lbl.language': ['Language', 'Sprache'],
  'zidadOffline.lbl.changeLanguage': [
    'Another language needs a connection. The part selection then starts again; your work is kept.',
    'Für eine andere Sprache ist eine Verbindung nötig. Die Teileauswahl startet dann neu; Ihre Arbeit bleibt erhalten.',
  ],

  'vehicleRepair.lbl.registrationDate': ['First registration', 'Erstzulassung'],
  'vehicleRepair.lbl.mileageTachometer': ['Mileage', 'Laufleistung'],
  'vehicleSelection.lbl.additionalElement': ['Equipment line', 'Ausstattungslinie'],

  'vehicleRepair.lbl.noInvalidProcesses': [
    'No position is left to put right.',
    'Es ist keine Position mehr zu klären.',
  ],
  'vehicleRepair.lbl.invalidProcessesAdvice': [
    'These positions could not be calculated in full. Check their details or the equipment, turn them into manual positions with a price of your own, or delete them.',
    'Diese Positionen ließen sich nicht vollständig kalkulieren. Prüfen Sie Details oder Ausstattung, machen Sie daraus manuelle Positionen mit eigenem Preis oder löschen Sie sie.',
  ],
  'vehicleRepair.lbl.equipments': ['Equipment', 'Ausstattung'],
  'vehicleRepair.lbl.convertToManual': ['Turn into a manual position', 'In manuelle Position umwandeln'],
} satisfies Texts
