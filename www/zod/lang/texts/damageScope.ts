import type { Texts } from '../texts.ts'

/** The list of all positions: its tables, their columns, and what to filter by. */
export default {
  'common.lbl.search': ['Search', 'Suchen'],
  'zozavarudu.lbl.extendDamage.PositionSelectionFilter': ['Show only', 'Nur anzeigen'],
  'vehicleRepair.lbl.positions.origin': ['Origin', 'Herkunft'],
  'vehicleRepair.lbl.inputTypes.graphical': ['Chosen in the drawing', 'In der Zeichnung gewählt'],
  'vehicleRepair.lbl.inputTypes.graphical.ext': [
    'Extension, chosen in the drawing',
    'Erweiterung, in der Zeichnung gewählt',
  ],
  'vehicleRepair.lbl.inputTypes.manual': ['Entered by hand', 'Von Hand eingegeben'],
  'vehicleRepair.lbl.inputTypes.manual.ext': ['Extension, entered by hand', 'Erweiterung, von Hand eingegeben'],
  'vehicleRepair.lbl.inputTypes.additional': ['Additional work', 'Zusatzarbeiten'],
  'vehicleRepair.lbl.inputTypes.ifl': ['From the work catalogue', 'Aus dem Arbeitskatalog'],
  'vehicleRepair.lbl.inputTypes.refurbish': ['Refurbishing', 'Aufbereitung'],
  'mervalo.lbl.tagFremdleistung': ['Work by other firms', 'Fremdleistungen'],
  'vehicleRepair.lbl.positions.noneFound': ['No position matches', 'Keine Position gefunden'],

  'zozavarudu.lbl.damageScope.material': ['Spare parts', 'Ersatzteile'],
  'zozavarudu.lbl.damageScope.work': ['Work', 'Arbeiten'],
  'vehicleRepair.lbl.lacquering': ['Painting', 'Lackierung'],
  'vehicleRepair.lbl.spotRepair': ['Spot repair', 'Spot-Repair'],
  'zozavarudu.lbl.extentOfDamageRemovedPositions': ['Positions left out', 'Entfallene Positionen'],
  'zozavarudu.lbl.extentOfDamageNotAllowedItems': ['Positions not allowed', 'Nicht zulässige Positionen'],
  'zozavarudu.lbl.extentOfDamageAdditionalItems': ['Additional work', 'Zusatzarbeit'],
  'zozavarudu.lbl.extentOfDamageIFLItems': ['From the work catalogue', 'Aus dem Arbeitskatalog'],
  'zozavarudu.lbl.extentOfDamageTreatmentItems': ['Refurbishing', 'Aufbereitung'],

  'vehicleRepair.lbl.processNumber': ['Position no.', 'Positionsnr.'],
  'vehicleRepair.lbl.repairCodeAbbr': ['Work', 'Arbeit'],
  'vehicleRepair.lbl.sparePartsPrice': ['Price, net', 'Preis, netto'],
  'vehicleRepair.lbl.time': ['Time', 'Zeit'],
  'vehicleRepair.lbl.wear': ['Wear', 'Abnutzung'],
  'vehicleRepair.lbl.km': ['km', 'km'],
  'solvenra.lbl.summary.lacquer.title': ['Paint work', 'Lackierarbeit'],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.parentNumber': ['Because of', 'Wegen'],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.parentRc': ['and its work', 'und Arbeit'],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.removedCombi': ['Reason', 'Grund'],
  'vehicleRepair.lbl.calculationResultPageProtocolSpareLogik': ['Contained in the part', 'Im Ersatzteil enthalten'],
  'vehicleRepair.lbl.calculationResultPageProtocolWorkLogik': ['Contained in the work', 'In der Arbeit enthalten'],
  'vehicleRepair.lbl.calculationResultPageProtocolLacquerLogik': [
    'Contained in the painting',
    'In der Lackierung enthalten',
  ],

  'zozavarudu.lbl.hailDamagePressMethod': ['Method', 'Verfahren'],
  'zozavarudu.lbl.hailDamagePressDentsCount': ['Dents', 'Dellen'],
  'zozavarudu.lbl.hailDamageSparepartName': ['Part', 'Teil'],
  'zozavarudu.lbl.hailDamageCostComparePress': ['Press out', 'Drücken'],
  'zozavarudu.lbl.hailDamageCostComparePrePress': ['Press out, then paint', 'Vordrücken'],
  'zozavarudu.lbl.hailDamageCostComparePrePull': ['Pull out, then paint', 'Vorziehen'],
  'zozavarudu.lbl.hailDamageSoftRepair': ['Gentle repair', 'Sanfte Instandsetzung'],
  'zozavarudu.lbl.hailDamagePressMethod1': ['German Commission', 'Deutsche Kommission'],
  'zozavarudu.lbl.hailDamagePressMethod2': ['BVAT', 'BVAT'],
  'zozavarudu.lbl.hailDamagePressMethodLegacy': ['Earlier method', 'Früheres Verfahren'],

  'vehicleRepair.lbl.information': ['Please note', 'Bitte beachten'],
  'zozavarudu.lbl.warning': ['Warning', 'Warnung'],
  'vehicleRepair.lbl.positions.modifications': [
    'There are changes in the list that are not saved yet. Please save or undo them first.',
    'In der Liste sind noch Änderungen, die nicht gespeichert sind. Bitte speichern Sie diese zuerst oder machen Sie sie rückgängig.',
  ],
  'vehicleRepair.lbl.positions.stillPainted': [
    'This is still painted: {0}. If it should not be, delete it under “Painting”, too.',
    'Lackiert wird weiterhin: {0}. Soll das nicht sein, löschen Sie es auch unter „Lackierung“.',
  ],
  'vehicleRepair.lbl.positions.stillBalanced': [
    'Balancing the tyre is still charged. If it should not be, delete it in the damage list, too.',
    'Das Auswuchten des Reifens wird weiterhin berechnet. Soll das nicht sein, löschen Sie es auch in der Schadenliste.',
  ],
} as const satisfies Texts
