import type { Texts } from '../texts.ts'

/** The lists of the construction groups and the bar that holds them. */
export default {
  'zozavarudu.tt.btnShowAllConstructionGroup': ['Show all', 'Alle zeigen'],
  'zozavarudu.lbl.divergentVehicles': ['Differing vehicles', 'Abweichende Fahrzeuge'],
  'vehicleRepair.lbl.show': ['Show', 'Einblenden'],
  'vehicleRepair.lbl.hide': ['Hide', 'Ausblenden'],
  'zozavarudu.tt.zone.zoom': ['Enlarge zones', 'Zonen vergrößern'],
  'zozavarudu.lbl.up.dropdown': ['To the top, as a drop-down list', 'Nach oben, als Auswahlliste'],
} as const satisfies Texts
