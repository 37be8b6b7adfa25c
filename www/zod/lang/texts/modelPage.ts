import type { Texts } from '../texts.ts'

/** The vehicle page and the equipment page. */
export default {
  'vehicleSelection.lbl.identification': ['Identification', 'Identifikation'],
  'vehicleSelection.lbl.vehicleType': ['Vehicle type', 'Fahrzeugart'],
  'vehicleSelection.lbl.manufacturer': ['Manufacturer', 'Hersteller'],
  'vehicleSelection.lbl.mainType': ['Main type', 'Haupttyp'],
  'vehicleSelection.lbl.subType': ['Sub type', 'Untertyp'],
  'vehicleSelection.lbl.identifyByVin': ['Look up', 'Abfragen'],
  'vehicleSelection.lbl.notInCatalogue': ['Not in the catalogue', 'Nicht im Katalog'],
  'vehicleSelection.message.identifiedByVin': [
    'The vehicle was found by its VIN.',
    'Das Fahrzeug wurde per FIN gefunden.',
  ],
  'vehicleSelection.message.unknownVin': [
    'No vehicle was found for this VIN. Check its 17 characters, or choose the vehicle yourself.',
    'Zu dieser FIN wurde kein Fahrzeug gefunden. Prüfen Sie ihre 17 Zeichen oder wählen Sie das Fahrzeug selbst.',
  ],
  'vehicleSelection.message.vehicleIncomplete': [
    'Choose the vehicle down to its sub type. One that is not in the catalogue needs manufacturer and main type.',
    'Wählen Sie das Fahrzeug bis zum Untertyp. Eines, das nicht im Katalog steht, braucht Hersteller und Haupttyp.',
  ],
  'common.validation.vinCharacters': [
    'Please enter letters and digits only.',
    'Bitte geben Sie nur Buchstaben und Ziffern ein.',
  ],
  'common.validation.pastDate': [
    'Please enter a date between 1971 and today.',
    'Bitte geben Sie ein Datum zwischen 1971 und heute ein.',
  ],
  'vehicleRepair.message.removePartsAfterDisengagedChangedTitle': ['Remove the positions?', 'Positionen entfernen?'],
  'vehicleRepair.message.removePartsAfterDisengagedChanged': [
    'A vehicle that is not in the catalogue has no drawings or prices. All repair positions will be removed when you save. Go on?',
    'Ein Fahrzeug außerhalb des Katalogs hat keine Zeichnungen und Preise. Beim Speichern werden alle Reparaturpositionen entfernt. Fortfahren?',
  ],
  'vehicleRepair.message.removePartsAfterMainTypeChangedTitle': ['Another main type', 'Anderer Haupttyp'],
  'vehicleRepair.message.removePartsAfterMainTypeChangedMessage': [
    'The repair positions were entered for another main type. Remove them?',
    'Die Reparaturpositionen wurden für einen anderen Haupttyp erfasst. Sollen sie entfernt werden?',
  ],

  'vehicleSelection.lbl.equipmentGroup.extras': ['Extras', 'Sonderausstattung'],
  'vehicleSelection.lbl.equipmentGroup.rims': ['Rims', 'Felgen'],
  'vehicleSelection.lbl.equipmentGroup.windscreen': ['Windscreen', 'Windschutzscheibe'],
  'vehicleSelection.lbl.equipmentGroup.standard': ['Standard equipment', 'Serienausstattung'],
  'vehicleSelection.message.noEquipment': [
    'A vehicle that is not in the catalogue has no equipment to choose. Go on with the part selection.',
    'Ein Fahrzeug außerhalb des Katalogs hat keine Ausstattung zur Auswahl. Fahren Sie mit der Teileauswahl fort.',
  ],
} as const satisfies Texts
