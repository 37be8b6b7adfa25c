import type { Texts } from '../texts.ts'

/** Dialogs, message boxes, tables and scroll buttons. */
export default {
  'common.btn.ok': ['OK', 'OK'],
  'common.btn.abort': ['Cancel', 'Abbrechen'],

  'zozavarudu.lbl.tableSearch': ['Search the table', 'Tabelle durchsuchen'],
  'zozavarudu.lbl.tableSearchClear': ['Show all', 'Alle anzeigen'],
  'vehicleRepair.lbl.tableSortAscending': ['sort ascending', 'aufsteigend sortieren'],
  'vehicleRepair.lbl.tableSortDescending': ['sort descending', 'absteigend sortieren'],
  'zozavarudu.lbl.hailDamageManualDescription': ['Hail damage', 'Hagelschaden'],

  'zozavarudu.lbl.up': ['Up', 'Nach oben'],
  'zozavarudu.lbl.down': ['Down', 'Nach unten'],
  'zozavarudu.lbl.toLeft': ['To the left', 'Nach links'],
  'zozavarudu.lbl.toRight': ['To the right', 'Nach rechts'],
  'zozavarudu.lbl.scrollBtnInfo': ['Double-click for a whole page', 'Doppelklick für eine ganze Seite'],
} as const satisfies Texts
