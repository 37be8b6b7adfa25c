/*
 * Supplies the wording for other cases about the same vehicle or claim, for taking over the
 * vehicle of one of them, and for the warning that the construction time moves with the first
 * registration. Each entry is a pair, English first and German second. Both languages of an entry
 * must keep {caseNo} as it is, or the number of the source case is missing.
 */
import type { Texts } from '../shell/texts.ts'

export default {
  'vehicle.commissioned.title': ['Already known', 'Schon bekannt'],
  'vehicle.commissioned.text': [
    'Your company has these cases about the same vehicle or claim:',
    'In Ihrer Firma gibt es diese Fälle zum selben Fahrzeug oder Schaden:',
  ],
  'vehicle.commissioned.none': [
    'There is no other case about this vehicle or claim.',
    'Es gibt keinen anderen Fall zu diesem Fahrzeug oder Schaden.',
  ],
  'vehicle.commissioned.copy': ['Take over this vehicle', 'Dieses Fahrzeug übernehmen'],
  'vehicle.commissioned.copyText': [
    'The vehicle data of case {caseNo} replace those of this case.',
    'Die Fahrzeugdaten des Falls {caseNo} ersetzen die dieses Falls.',
  ],
  'case.business.vehicle_first_registration_is_selected_construction_time.title': [
    'The construction time changes too',
    'Die Bauzeit ändert sich mit',
  ],
  'case.business.vehicle_first_registration_is_selected_construction_time.text': [
    'The construction time of this vehicle follows its first registration. Check calculations and valuations that were made before.',
    'Die Bauzeit dieses Fahrzeugs richtet sich nach der Erstzulassung. Prüfen Sie Kalkulationen und Bewertungen, die vorher entstanden sind.',
  ],
} satisfies Texts
