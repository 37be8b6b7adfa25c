import type { Texts } from '../texts.ts'

/** The older result page: part search, valuation data and depreciation. */
export default {
  'mervalo.lbl.reprocurementValue': ['Replacement value (VBW)', 'Wiederbeschaffungswert (VBW)'],
  'vehicleRepair.lbl.sparePartsSearchLabel': ['Search part number', 'Teilenummer suchen'],
  'vehicleRepair.message.partSearch.badPrice': [
    'Enter a price up to 1 billion: digits, with at most two decimals.',
    'Geben Sie einen Preis bis 1 Milliarde ein: Ziffern, höchstens zwei Nachkommastellen.',
  ],
  'vehicleRepair.message.partSearch.unchanged': [
    'Nothing was changed. Choose a part from the list, or enter a price.',
    'Es wurde nichts geändert. Wählen Sie ein Teil aus der Liste oder geben Sie einen Preis ein.',
  ],
  'vehicleRepair.lbl.editEvalRelevantDataTitle': ['Data for the valuation', 'Angaben zur Bewertung'],
  'vehicleRepair.lbl.toVehicleSelection': ['To the vehicle selection', 'Zur Fahrzeugauswahl'],
  'vehicleRepair.lbl.mileageTachometerVm': [
    'Mileage: Please enter a number from 0 to 1000000, of at most 7 characters.',
    'Laufleistung: Bitte geben Sie eine Zahl von 0 bis 1000000 mit höchstens 7 Zeichen ein.',
  ],
  'vehicleRepair.message.registrationDate.invalid': [
    'First registration: Please enter a valid date, today at the latest.',
    'Erstzulassung: Bitte geben Sie ein gültiges Datum ein, spätestens heute.',
  ],
} as const satisfies Texts
