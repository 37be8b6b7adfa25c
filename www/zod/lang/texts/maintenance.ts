import type { Texts } from '../texts.ts'

/** The maintenance tab. */
export default {
  'printSrv.report.printAct.MaintenancePrintAct': ['Maintenance plan', 'Wartungsplan'],
  'zozavarudu.lbl.maintenancePlanSelectionTitle': ['Maintenance plan', 'Wartungsplan'],
  'zozavarudu.lbl.noMaintenance': ['No maintenance', 'Keine Wartung'],
  'zozavarudu.lbl.maintenanceNextDateTitle': ['Next inspection:', 'Nächste Inspektion:'],
  'zozavarudu.lbl.maintenanceNextMileage': ['At mileage', 'Bei Laufleistung'],
  'zozavarudu.lbl.maintenanceNextDateLabel': ['On', 'Am'],
  'zozavarudu.lbl.hailDamageCostCompareSelect': ['Select', 'Wahl'],
  'zozavarudu.lbl.maintenanceMaterialName': ['Material', 'Material'],
  'zozavarudu.lbl.maintenanceMaterialQuantity': ['Quantity', 'Menge'],
  'zozavarudu.lbl.maintenanceMaterialPrice': ['Price, net', 'Preis, netto'],
  'zozavarudu.lbl.maintenanceMaterialTotal': ['Total', 'Gesamt'],
  'zozavarudu.lbl.maintenance.noMaterials': [
    'The materials of the checked work will stand here.',
    'Hier steht das Material der gewählten Arbeiten.',
  ],
  'zozavarudu.lbl.maintenance.invalidMileage': [
    'The mileage must be a whole number from 0 to 999999.',
    'Die Laufleistung muss eine ganze Zahl von 0 bis 999999 sein.',
  ],
  'zozavarudu.lbl.maintenance.notLoaded': [
    'The maintenance plans could not be loaded.',
    'Die Wartungspläne konnten nicht geladen werden.',
  ],
  'zozavarudu.lbl.maintenance.migratedPositions.noPlan': [
    'The additional work and the materials of the plan now stand among the ordinary positions, as far as the vehicle has them outside a plan. Please check them in the damage list.',
    'Zusatzarbeiten und Material des Plans stehen jetzt bei den übrigen Positionen, soweit es sie außerhalb eines Plans gibt. Bitte prüfen Sie sie in der Schadenliste.',
  ],
  'zozavarudu.lbl.maintenance.migratedPositions.newPlan': [
    'What the new plan lacks now stands among the ordinary positions, as far as the vehicle has it outside a plan. Please check them in the damage list.',
    'Was dem neuen Plan fehlt, steht jetzt bei den übrigen Positionen, soweit es das außerhalb eines Plans gibt. Bitte prüfen Sie sie in der Schadenliste.',
  ],
  'zozavarudu.lbl.confirmMessage.maintenancePlan.warrantyDisclaimerHeader': ['Warranty', 'Garantie'],
  'zozavarudu.lbl.confirmMessage.maintenancePlan.warrantyDisclaimer': [
    'These plans are for calculating. For the warranty, only the manufacturer’s present instructions count.',
    'Diese Pläne dienen der Kalkulation. Für die Garantie gelten allein die aktuellen Vorgaben des Herstellers.',
  ],
} as const satisfies Texts
