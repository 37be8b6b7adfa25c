import type { Texts } from '../texts.ts'

/** The list in which the damage of a vehicle without drawings is typed. */
export default {
  'vehicleRepair.lbl.manualTable.empty': [
    'Nothing is entered yet. Begin with “New position”.',
    'Es ist noch nichts eingegeben. Beginnen Sie mit „Neue Position“.',
  ],
  'vehicleRepair.lbl.search.opt.what': ['Search', 'Suchen'],
  'vehicleRepair.lbl.repairCodeShortcut': ['Work', 'Arbeit'],
  'vehicleRepair.lbl.positions.moveUp': ['Move up', 'Nach oben'],
  'vehicleRepair.lbl.positions.moveDown': ['Move down', 'Nach unten'],
  'vehicleRepair.lbl.positions.selectAll': ['Select all', 'Alle auswählen'],
  'vehicleRepair.lbl.positions.error.line': ['Line {0}', 'Zeile {0}'],
  'vehicleRepair.message.error.processname.unique': [
    'Another position has this description. Please change one of them.',
    'Diese Bezeichnung hat schon eine andere Position. Bitte ändern Sie eine davon.',
  ],
} as const satisfies Texts
