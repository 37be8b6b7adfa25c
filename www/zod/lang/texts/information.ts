import type { Texts } from '../texts.ts'

/** Filling quantities, legend, repair tips and rims. */
export default {
  'mervalo.lbl.fillQuantitiesDlgTitel': ['Filling quantities', 'Füllmengen'],
  'mervalo.lbl.fillQuantitiesDlgCapacity': ['Capacity', 'Füllmenge'],
  'mervalo.lbl.fillQuantitiesDlgUseCase': ['Use', 'Verwendung'],
  'mervalo.lbl.fillQuantitiesDlgInterval': ['Interval', 'Intervall'],
  'mervalo.lbl.fillQuantitiesDlgProducts': ['Products', 'Produkte'],
  'mervalo.message.noFillQuantities': [
    'No filling quantities are known for this vehicle.',
    'Für dieses Fahrzeug sind keine Füllmengen bekannt.',
  ],
  'vehicleRepair.lbl.costrates.blockType.max': ['max.', 'max.'],

  'vehicleRepair.lbl.legend': ['Legend', 'Legende'],
  'mervalo.lbl.legendColorHead': ['Colour', 'Farbe'],
  'mervalo.lbl.legendMaterialHead': ['Material', 'Werkstoff'],
  'mervalo.lbl.legendMoreColors': ['Further colours', 'Weitere Farben'],
  'mervalo.lbl.assemblyGroupCodes': ['Leads to another group', 'Führt zu einer anderen Baugruppe'],
  'mervalo.lbl.dvnSelectedLeft': ['Marked on the left', 'Links markiert'],
  'mervalo.lbl.dvnSelectedRight': ['Marked on the right', 'Rechts markiert'],
  'mervalo.lbl.dvnSelectedBoth': ['Marked on both sides, or without a side', 'Beidseitig oder ohne Seite markiert'],

  'zozavarudu.lbl.zkfTipsGeneral': ['For the whole vehicle', 'Zum ganzen Fahrzeug'],
  'zozavarudu.lbl.zkfTipsSpecific': ['For this group', 'Zu dieser Baugruppe'],

  'vehicleRepair.lbl.rims.title': ['Rims', 'Felgen'],
  'vehicleRepair.message.rimNotStored': [
    'The rims could not be changed. Check the connection and try again.',
    'Die Felgen konnten nicht geändert werden. Bitte prüfen Sie die Verbindung und versuchen Sie es noch einmal.',
  ],
} satisfies Texts
