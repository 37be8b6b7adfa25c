import type { Texts } from '../texts.ts'

/** Titles of the panels and their buttons. */
export default {
  'vehicleRepair.lbl.constructionGroup': ['Construction groups', 'Baugruppen'],
  'vehicleRepair.lbl.calculation.positions': ['Positions', 'Positionen'],
  'vehicleRepair.lbl.calculation.summary': ['Summary', 'Zusammenfassung'],
  'vehicleRepair.lbl.images': ['Images', 'Bilder'],
  'zozavarudu.lbl.imageView': ['Image', 'Bild'],

  'zozavarudu.tt.btnShowAllConstructionGroupTooltip': ['Show all construction groups', 'Alle Baugruppen anzeigen'],
  'zozavarudu.lbl.move.constructionGroups': ['Move construction groups', 'Baugruppen verschieben'],
  'zozavarudu.lbl.move.images': ['Move images', 'Bilder verschieben'],
  'zozavarudu.tt.zone.moveUp': ['Move zones above the groups', 'Zonen über die Baugruppen verschieben'],
  'zozavarudu.tt.zone.moveDown': ['Move zones below the groups', 'Zonen unter die Baugruppen verschieben'],
  'zozavarudu.lbl.imageEditor': ['Edit images', 'Bilder bearbeiten'],
  'zozavarudu.window.maximize': ['Full screen', 'Vollbild'],
  'zozavarudu.window.restore': ['Leave full screen', 'Vollbild verlassen'],
  'offlineClient.eventList.dialogClose': ['Close', 'Schließen'],
} as const satisfies Texts
