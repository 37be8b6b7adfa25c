import type { Texts } from '../texts.ts'

/** The dialog for adding positions, with its tabs for typed ones. */
export default {
  'zozavarudu.addTab.man': ['By hand', 'Von Hand'],
  'zozavarudu.addTab.manSel': ['Templates', 'Vorlagen'],
  'zozavarudu.addTab.manDvn': ['By number', 'Nach Nummer'],
  'zozavarudu.addTab.add': ['Extras', 'Zusatz'],
  'zozavarudu.addTab.ifl': ['IFL', 'IFL'],
  'zozavarudu.addTab.refurbish': ['Refurbish', 'Aufbereiten'],
  'zozavarudu.addTab.ext': ['External', 'Fremd'],
  'zozavarudu.addTab.tires': ['Tyres', 'Reifen'],
  'zozavarudu.addTab.nothingYet': ['None yet. Add the first one above.', 'Noch keine. Fügen Sie oben die erste hinzu.'],
  'zozavarudu.addTab.unknownDvn': [
    'This vehicle has no part with that number.',
    'Dieses Fahrzeug hat kein Teil mit dieser Nummer.',
  ],
  'zozavarudu.lbl.addGraphicRepairProcess': ['Add a part by its number', 'Teil nach seiner Nummer hinzufügen'],
  'zozavarudu.lbl.addIFLPositions': ['Work from the IFL list', 'Arbeiten aus der IFL-Liste'],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.dvn': ['No.', 'Nr.'],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.rc': ['Work', 'Arbeit'],
  'zozavarudu.lbl.maintenance.positionHint': ['Part of the maintenance plan', 'Teil des Wartungsplans'],
  'common.btn.reset': ['Reset', 'Zurücksetzen'],
  'common.lbl.info': ['Information', 'Information'],
  'vehicleRepair.lbl.conflictingRcs.single': [
    'OK removes the existing position with this work:',
    'Mit OK entfällt die vorhandene Position mit dieser Arbeit:',
  ],
  'vehicleRepair.lbl.conflictingRcs.multiple': [
    'OK removes the existing positions with this work:',
    'Mit OK entfallen die vorhandenen Positionen mit diesen Arbeiten:',
  ],
  'vehicleRepair.lbl.positions.existing': ['Existing positions', 'Vorhandene Positionen'],
  'vehicleRepair.lbl.positions.additional.add': ['Add additional work', 'Zusatzarbeit hinzufügen'],
  'vehicleRepair.lbl.positions.additional.edit': ['Edit additional work', 'Zusatzarbeit bearbeiten'],
  'vehicleRepair.lbl.positions.external.edit': ['Edit outside work', 'Fremdleistung bearbeiten'],
  'vehicleRepair.lbl.positions.predefined': ['Predefined positions', 'Vordefinierte Positionen'],
  'vehicleRepair.lbl.positions.predefined.edit': ['Edit predefined position', 'Vordefinierte Position bearbeiten'],
  'vehicleRepair.lbl.search.manDvnInfo': [
    'Parts of the group shown and parts with positions are found while you type. For any other number, press Search.',
    'Teile der gezeigten Baugruppe und Teile mit Positionen werden beim Tippen gefunden. Für jede andere Nummer drücken Sie auf Suchen.',
  ],
} as const satisfies Texts
