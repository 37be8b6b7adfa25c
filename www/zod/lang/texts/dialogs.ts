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
} as const satisfies Texts
