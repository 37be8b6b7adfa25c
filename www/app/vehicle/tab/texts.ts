/*
 * Gives slides of the vehicle tab their titles, each a pair with English first and German second.
 */
import type { Texts } from '../../shell/texts.ts'

export default {
  'vehicle.slide.identification': ['Identification', 'Identifikation'],
  'vehicle.slide.inspections': ['Inspection', 'Besichtigung'],
  'vehicle.slide.mileage': ['Mileage', 'Laufleistung'],
  'vehicle.slide.equipment': ['Equipment', 'Ausstattung'],
  'vehicle.slide.damageAreas': ['Damage', 'Schaden'],
  'vehicle.slide.bodies': ['Bodies', 'Aufbauten'],
  'vehicle.slide.tyres': ['Tyres', 'Bereifung'],
} satisfies Texts
