import type { Texts } from '../texts.ts'

/** The catalogue of service packages. */
export default {
  'vehicleRepair.lbl.vazeZavizi.title': ['Fixed-price services', 'Festpreisleistungen'],
  'vehicleRepair.lbl.vazeZavizi.apply': ['Apply', 'Übernehmen'],
  'vehicleRepair.lbl.vazeZavizi.cancel': ['Cancel', 'Abbrechen'],
  'vehicleRepair.lbl.vazeZavizi.chosen': [
    'These services are part of the calculation. They are changed in the part selection of the older pages.',
    'Diese Leistungen gehören zur Kalkulation. Geändert werden sie in der Teileauswahl der älteren Seiten.',
  ],
  'vehicleRepair.lbl.vazeZavizi.noneChosen': [
    'No service has been chosen for this calculation. They are chosen in the part selection of the older pages.',
    'Für diese Kalkulation ist keine Leistung gewählt. Gewählt werden sie in der Teileauswahl der älteren Seiten.',
  ],
  'vehicleRepair.lbl.vazeZavizi.staying': [
    'The parts of these services were marked by hand and stay in the calculation: {0}. Remove them in the drawing or in the list of positions.',
    'Die Teile dieser Leistungen wurden von Hand markiert und bleiben in der Kalkulation: {0}. Entfernen Sie sie in der Zeichnung oder in der Positionsliste.',
  ],
} satisfies Texts
