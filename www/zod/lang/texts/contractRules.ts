import type { Texts } from '../texts.ts'

/** The rules of the contract page, and its address search. */
export default {
  'vehicleRepair.lbl.day': ['day', 'Tag'],
  'vehicleRepair.lbl.policyholder': ['Policyholder', 'Versicherungsnehmer'],
  'vehicleRepair.lbl.compromiseDeclaration': ['Settlement declaration', 'Vergleichs\u00ADerklärung'],
  'vehicleRepair.lbl.vehicleFiles': ['Vehicles with data', 'Fahrzeuge mit Daten'],
  'vehicleRepair.lbl.contractOpening.warning': ['Please note', 'Bitte beachten'],
  'vehicleRepair.message.contractOpening.countryChanged': [
    'The insurer and the general inspection depend on the data country. Please enter them again.',
    'Versicherung und Hauptuntersuchung hängen vom Datenland ab. Bitte geben Sie sie erneut an.',
  ],
  'vehicleRepair.message.contractOpening.ratesReplaced': [
    'When you save, the cost rates of the new country replace those that were changed for this contract.',
    'Beim Speichern ersetzen die Kostensätze des neuen Landes die für diesen Vorgang geänderten.',
  ],
  'vehicleRepair.message.contractOpening.insurance.not.active': [
    'This insurer is no longer active. Please check who has taken over the policy.',
    'Diese Versicherung ist nicht mehr aktiv. Bitte prüfen Sie, wer den Vertrag übernommen hat.',
  ],
  'vehicleRepair.message.contractOpening.insurance.kzVersaGN': [
    'This insurer takes no cases electronically. You can print the calculation, but not send it.',
    'Diese Versicherung nimmt keine Fälle elektronisch an. Sie können die Kalkulation drucken, aber nicht senden.',
  ],
  'vehicleRepair.message.contractOpening.insurance.query.noPlate': [
    'Please enter the registration number first: the insurer finds the policy by it.',
    'Bitte geben Sie zuerst das Kennzeichen ein: Die Versicherung findet den Vertrag darüber.',
  ],
  'vehicleRepair.message.contractOpening.insurance.query.found': [
    'The insurer has a policy for this vehicle',
    'Die Versicherung führt einen Vertrag für dieses Fahrzeug',
  ],
  'vehicleRepair.reloadInsurances.ok': ['The insurers were reloaded', 'Die Versicherungen wurden neu geladen'],
  'vehicleRepair.reloadInsurances.error': [
    'The insurers could not be reloaded',
    'Die Versicherungen konnten nicht neu geladen werden',
  ],

  'vehicleRepair.lbl.addressSearchTitle': ['Address search', 'Adresssuche'],
  'vehicleRepair.lbl.addressSearchClear': ['Clear', 'Leeren'],
  'vehicleRepair.lbl.addressSearchErrTitle': ['Nothing was searched for', 'Es wurde nicht gesucht'],
  'vehicleRepair.lbl.addressSearchNoFilters': [
    'Please enter at least 3 characters in one of the fields.',
    'Bitte geben Sie in einem der Felder mindestens 3 Zeichen ein.',
  ],
  'vehicleRepair.lbl.addressSearchEmpty': [
    'No address. Search with at least 3 characters of a name, a town or a postcode.',
    'Keine Adresse. Suchen Sie mit mindestens 3 Zeichen eines Namens, eines Orts oder einer PLZ.',
  ],
} satisfies Texts
