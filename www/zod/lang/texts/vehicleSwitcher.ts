import type { Texts } from '../texts.ts'

/** The vehicles of the parts-information edition. */
export default {
  'vehicleSelection.lbl.modelListTitle': ['Vehicles', 'Fahrzeuge'],
  'vehicleSelection.lbl.selected': ['Vehicles selected', 'Gewählte Fahrzeuge'],
  'vehicleSelection.lbl.notLoaded': [
    'The vehicles could not be loaded.',
    'Die Fahrzeuge konnten nicht geladen werden.',
  ],
  'vehicleSelection.btn.retry': ['Try again', 'Noch einmal versuchen'],
  'vehicleSelection.lbl.notSwitched': [
    'The vehicle was not changed, because the positions could not be saved. Please try again.',
    'Das Fahrzeug wurde nicht gewechselt, weil die Positionen nicht gespeichert werden konnten. Bitte versuchen Sie es noch einmal.',
  ],
} as const satisfies Texts
