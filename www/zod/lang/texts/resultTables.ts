import type { Texts } from '../texts.ts'

/** The tables of a calculation result. Their headings come with the result. */
export default {
  'vehicleRepair.lbl.select': ['Take into the calculation', 'In die Kalkulation übernehmen'],
  'vehicleRepair.lbl.deselect': ['Leave out of the calculation', 'Aus der Kalkulation nehmen'],
  'vehicleRepair.lbl.sparePartsSearchTitle': ['Choose another part', 'Anderes Teil wählen'],
  'vehicleRepair.lbl.combinationDetails.show': ['Show what it contains', 'Enthaltenes zeigen'],
  'vehicleRepair.lbl.combinationDetails.hide': ['Hide what it contains', 'Enthaltenes ausblenden'],
} as const satisfies Texts
