/*
 * Holds the labels and dialogue texts of vehicle identification, each key with its English text
 * first and its German one second.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * `satisfies` checks each entry against `Texts` yet keeps the exact keys in the type. The base
 * model and the model share one English word, so only the German texts tell these two apart.
 */
export default {
  'component.shared.VehicleIdentification.EditVehicleIdentFieldsModal.modal.Title': [
    'Change descriptions',
    'Bezeichnungen ändern',
  ],
  'component.shared.VehicleIdentification.EditVehicleIdentFieldsModal.modal.btn.ZAVLabeling': [
    'Use the catalogue’s descriptions',
    'Katalogbezeichnungen verwenden',
  ],
  'component.shared.VehicleIdentification.EditVehicleIdentFieldsModal.modal.btn.Cancel': ['Cancel', 'Abbrechen'],
  'component.shared.VehicleIdentification.EditVehicleIdentFieldsModal.modal.btn.Ok': ['OK', 'OK'],
  'case.vehicle.hgv.identField.vehicletypes': ['Type of body', 'Aufbauart'],
  'case.vehicle.hgv.identField.manufacturers': ['Manufacturer', 'Hersteller'],
  'case.vehicle.hgv.identField.basemodels': ['Model', 'Haupttyp'],
  'case.vehicle.hgv.identField.submodels': ['Submodel', 'Untertyp'],
  'case.vehicle.hgv.identField.models': ['Model', 'Modell'],
  'vehicle.searchTree.resume': ['Take this choice', 'Auswahl übernehmen'],
} satisfies Texts
