/*
 * Maps each text key about mileage and registration to a pair, English first and German second.
 * `satisfies` checks the table against Texts but keeps the exact keys in its type.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * The order within a pair carries the language, so it must not change. A placeholder such as
 * {date} has to stand in both texts of its pair. 'mileage.value' and 'mileage.title' share one
 * German word but differ in English, so they can't be merged.
 */
export default {
  'case.state.static_line1': ['Read mileage', 'Abgelesene Laufleistung'],
  'case.state.static_line2': ['Stated mileage', 'Angegebene Laufleistung'],
  'case.state.static_line3': ['Estimated mileage', 'Geschätzte Laufleistung'],
  'mileage.value': ['Mileage', 'Laufleistung'],
  'mileage.title': ['Odometer', 'Laufleistung'],
  'mileage.unit': ['Unit', 'Einheit'],
  'mileage.source': ['Source', 'Herkunft'],
  'mileage.comment': ['Comment on the mileage', 'Bemerkung zur Laufleistung'],
  'mileage.missing': ['Enter one of the three mileages.', 'Geben Sie eine der drei Laufleistungen ein.'],
  'mileage.several': ['More readings or a comment', 'Weitere Werte, Bemerkung'],
  'mileage.single': ['Show one reading only', 'Nur einen Wert zeigen'],
  'mileage.whichCounts': [
    'The read mileage counts, or else the stated one. If the odometer was replaced, enter its reading in the comment only.',
    'Es zählt die abgelesene Laufleistung, sonst die angegebene. Wurde der Tacho ersetzt, gehört sein Stand nur in die Bemerkung.',
  ],
  'mileage.registration': ['Registration', 'Zulassung'],
  'mileage.lastRegistration': ['Last registration', 'Letzte Zulassung'],
  'mileage.copyFirstRegistration': ['Use first registration', 'Erstzulassung übernehmen'],
  'mileage.firstRegistrationIs': ['First registration: {date}', 'Erstzulassung: {date}'],
  'mileage.noFirstRegistration': [
    'No first registration has been entered yet.',
    'Es ist noch keine Erstzulassung eingetragen.',
  ],
} satisfies Texts
