import type { Texts } from '../texts.ts'

/** Positions that are picked from a list: the tabs with the lists, and the panels for amount, price and time. */
export default {
  'vehicleRepair.lbl.material': ['Material', 'Material'],
  'vehicleRepair.lbl.operatingSuppliesExist': ['With a choice of supplies', 'Mit Betriebsstoffen zur Auswahl'],
  'vehicleRepair.lbl.errorPartsNotFound': [
    'The part for this work was not found in the data of the vehicle.',
    'Das Teil zu dieser Arbeit wurde in den Fahrzeugdaten nicht gefunden.',
  ],
  'vehicleRepair.lbl.positions.exists.otherType': [
    'The calculation already has this work, as {0}.',
    'Die Kalkulation enthält diese Arbeit bereits als {0}.',
  ],
  'vehicleRepair.lbl.positions.exists.otherType.default': ['a position from the drawing', 'Position aus der Zeichnung'],
  'vehicleRepair.lbl.positions.exists.otherType.manual': ['a position entered by hand', 'manuelle Position'],
  'vehicleRepair.lbl.positions.exists.otherType.additional': ['additional work', 'Zusatzarbeit'],
  'vehicleRepair.lbl.positions.exists.otherType.external': ['work by an outside firm', 'Fremdleistung'],
  'zozavarudu.lbl.additionalPartSelection.tip.1': [
    'A drop marks work with a choice of supplies.',
    'Ein Tropfen kennzeichnet Arbeiten mit Betriebsstoffen.',
  ],

  'zozavarudu.lbl.partDetailInfoName': ['Name', 'Bezeichnung'],
  'zozavarudu.lbl.partDetailInfoPrice': ['Price, net', 'Preis, netto'],
  'zozavarudu.lbl.operatingSupplyTitle': ['Quantity', 'Menge'],
  'zozavarudu.lbl.workingTime': ['Working time', 'Arbeitszeit'],
  'vehicleRepair.lbl.workingType': ['Kind of work', 'Arbeitsart'],
  'vehicleRepair.lbl.defaultWorkTime': ['Time in the catalogue', 'Zeit im Katalog'],
  'vehicleRepair.lbl.costRates.mode.PER_UNIT': ['per unit', 'pro Einheit'],
  'vehicleRepair.lbl.calculationResultPageSummaryBlockWagePerUnit.unit.desc': ['Unit', 'Einheit'],
  'vehicleRepair.lbl.italia.errorNoTimeOrPrice': [
    'Please enter a working time or a price.',
    'Bitte geben Sie eine Arbeitszeit oder einen Preis ein.',
  ],

  'vehicleRepair.lbl.unit.stck': ['pc.', 'Stk.'],
  'vehicleRepair.lbl.unit.stck.long': ['Piece', 'Stück'],
  'vehicleRepair.lbl.unit.l': ['l', 'l'],
  'vehicleRepair.lbl.unit.l.long': ['Litre', 'Liter'],
  'vehicleRepair.lbl.unit.kg': ['kg', 'kg'],
  'vehicleRepair.lbl.unit.kg.long': ['Kilogram', 'Kilogramm'],
  'vehicleRepair.lbl.unit.lfm': ['m', 'm'],
  'vehicleRepair.lbl.unit.lfm.long': ['Running metre', 'Laufender Meter'],
  'vehicleRepair.lbl.unit.qm': ['m²', 'm²'],
  'vehicleRepair.lbl.unit.qm.long': ['Square metre', 'Quadratmeter'],
} as const satisfies Texts
