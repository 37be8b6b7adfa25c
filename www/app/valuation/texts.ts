/*
 * Holds the wording of the valuation, its dialogs and its list of requirements in English and
 * German, as one plain record without logic. Each key leads to a pair with English first and
 * German second, and the position is all that tells the languages apart. `satisfies Texts` checks
 * the record against the shared shape and still keeps the literal keys in its type. Names in
 * braces, such as `{min}`, stand for values that belong to the single case, so both languages of a
 * text must carry the same ones.
 */
import type { Texts } from '../shell/texts.ts'

/**
 * The texts under `mandatory.field` are noun phrases and those under `mandatory.message` are
 * predicates, so that a pair reads as one sentence: “Mileage” with “must be in kilometres”. The
 * three range messages differ in the bounds they name: with a `min` of 1 and no `max`,
 * OUT_OF_RANGE_MIN fits as “must be at least 1”, while OUT_OF_RANGE would have nothing for
 * `{max}`. Some wording stands under two keys, such as the tyres' lack of a tread depth or a
 * price, so a change belongs in both. NO_MARKET and `notSaved` quote labels of the screen and have
 * to follow them when those are renamed.
 */
export default {
  'common.Confirm': ['Confirm', 'Bestätigen'],
  'common.Abort': ['Cancel', 'Abbrechen'],
  'common.MandatoriesMissing': ['The valuation needs these entries:', 'Die Bewertung braucht diese Angaben:'],
  'errors.valuation.mandatory-field-missing.text': [
    'The valuation lacks some of its data.',
    'Für die Bewertung fehlen Angaben.',
  ],

  'case.edit.valuation.pricetype.net': ['Net', 'Netto'],
  'case.edit.valuation.pricetype.gross': ['Gross', 'Brutto'],
  'case.edit.valuation.equipment.pricetype.net': ['Net', 'Netto'],
  'case.edit.valuation.equipment.pricetype.gross': ['Gross', 'Brutto'],
  'case.edit.valuation.valueDefinedBy.ZAV': ['Catalogue', 'Katalog'],
  'case.edit.valuation.valueDefinedBy.ASSESSOR': ['Assessor', 'Sachverständiger'],
  'case.edit.valuation.product.label.zav': ['Used-vehicle valuation', 'Gebrauchtfahrzeugbewertung'],
  'case.edit.valuation.product.label.zav_bafa': ['Valuation for the purchase grant', 'Bewertung für die Kaufförderung'],
  'case.edit.valuation.result.sellingPrice': ['Dealer’s selling price', 'Händlerverkaufswert'],
  'case.edit.results.ReplacementValue': ['Replacement value', 'Wiederbeschaffungswert'],
  'case.edit.results.MarketValue': ['Market value', 'Marktwert'],

  'case.edit.valuation.validation.BackDated.Text': [
    'The valuation date lies well in the past. Value the vehicle as of that day?',
    'Das Bewertungsdatum liegt länger zurück. Fahrzeug zu diesem Stichtag bewerten?',
  ],
  'case.edit.valuation.validation.TiresDataMissing.Text': [
    'The tyres lack a tread depth or a price.',
    'Bei den Reifen fehlt eine Profiltiefe oder ein Preis.',
  ],
  'case.edit.valuation.modal.mandatories.noTireData.Title': ['Tyre data are missing', 'Reifendaten fehlen'],
  'case.edit.valuation.modal.mandatories.noTireData.Text': [
    'Enter tread depth and price for each axle.',
    'Erfassen Sie für jede Achse Profiltiefe und Preis.',
  ],
  'case.edit.valuation.modal.mandatories.noTireData.links.tiresSection': ['Go to the tyres', 'Zu den Reifen'],
  'case.edit.valuation.modal.valuationEquipmentRequestCheck.title': [
    'Data for the equipment',
    'Angaben zur Ausstattung',
  ],
  'case.edit.valuation.modal.valuationEquipmentRequestCheck.text': [
    'To value all of the equipment, this is still missing.',
    'Um die ganze Ausstattung zu bewerten, fehlt noch etwas.',
  ],

  'case.edit.valuation.mandatory.dialog.title': ['Missing data', 'Fehlende Angaben'],
  'case.edit.valuation.mandatory.dialog.text': [
    'The valuation still needs the following.',
    'Für die Bewertung fehlt noch Folgendes.',
  ],
  'case.edit.valuation.mandatory.location.VALUATION': ['Valuation', 'Bewertung'],
  'case.edit.valuation.mandatory.location.EQUIPMENT': ['Equipment', 'Ausstattung'],
  'case.edit.valuation.mandatory.location.HGV': ['Bodies', 'Aufbauten'],
  'case.edit.valuation.mandatory.location.PARTICIPANT': ['Parties', 'Beteiligte'],
  'case.edit.valuation.mandatory.field.vehicle_identification': ['Identified vehicle', 'Identifiziertes Fahrzeug'],
  'case.edit.valuation.mandatory.field.valuation_date': ['Valuation date', 'Bewertungsdatum'],
  'case.edit.valuation.mandatory.field.vehicle_first_registration': ['First registration', 'Erstzulassung'],
  'case.edit.valuation.mandatory.field.vehicle_deregistration': ['Deregistration', 'Außerbetriebsetzung'],
  'case.edit.valuation.mandatory.field.mileage': ['Mileage', 'Laufleistung'],
  'case.edit.valuation.mandatory.field.count_owner': ['Number of owners', 'Anzahl der Halter'],
  'case.edit.valuation.mandatory.field.valuation_original_price_without_equipment': [
    'Price when new, without extras',
    'Neupreis ohne Ausstattung',
  ],
  'case.edit.valuation.mandatory.field.valuation_base_price': ['Base value', 'Grundwert'],
  'case.edit.valuation.mandatory.field.valuation_original_price': ['Price when new', 'Neupreis'],
  'case.edit.valuation.mandatory.field.sales_price_other': ['Assessor’s selling price', 'Eigener Verkaufswert'],
  'case.edit.valuation.mandatory.field.body_identification': ['Identified body', 'Identifizierter Aufbau'],
  'case.edit.valuation.mandatory.message.INVALID': ['is missing or not valid', 'fehlt oder ist ungültig'],
  'case.edit.valuation.mandatory.message.TOO_HIGH': ['lies in the future', 'liegt in der Zukunft'],
  'case.edit.valuation.mandatory.message.TOO_LOW': ['is too early for this vehicle', 'ist zu früh für dieses Fahrzeug'],
  'case.edit.valuation.mandatory.message.UNIT': ['must be in kilometres', 'muss in Kilometern angegeben sein'],
  'case.edit.valuation.mandatory.message.NO_MARKET': [
    'has no market value in the catalogue. Choose “Value manually” in the menu of the valuation.',
    'hat im Katalog keinen Marktwert. Wählen Sie „Manuell bewerten“ im Menü der Bewertung.',
  ],
  'case.edit.valuation.mandatory.message.OUT_OF_RANGE': [
    'must lie between {min} and {max}',
    'muss zwischen {min} und {max} liegen',
  ],
  'case.edit.valuation.mandatory.message.OUT_OF_RANGE_MIN': ['must be at least {min}', 'muss mindestens {min} sein'],
  'case.edit.valuation.mandatory.message.OUT_OF_RANGE_MAX': ['must be at most {max}', 'darf höchstens {max} sein'],

  'valuation.requirements.loading': ['Loading', 'Wird geladen'],
  'valuation.requirements.notLoaded': ['The fields could not be loaded.', 'Die Felder konnten nicht geladen werden.'],
  'valuation.requirements.notSaved': [
    'An entry is not saved yet. Check the connection and try again, or clear the field that says “Not saved”.',
    'Eine Eingabe ist noch nicht gespeichert. Prüfen Sie die Verbindung und versuchen Sie es noch einmal, oder leeren Sie das Feld mit dem Hinweis „Nicht gespeichert“.',
  ],
  'valuation.requirements.futureDate': ['This day lies in the future.', 'Dieser Tag liegt in der Zukunft.'],
  'valuation.requirements.dateTooEarly': [
    'This day lies before the first registration.',
    'Dieser Tag liegt vor der Erstzulassung.',
  ],
  'valuation.requirements.registrationOutOfRange': [
    'The vehicle cannot have been registered on this day.',
    'An diesem Tag kann das Fahrzeug nicht zugelassen worden sein.',
  ],
  'valuation.requirements.onlyKilometres': [
    'The catalogue values by kilometres. Enter kilometres, or value manually.',
    'Der Katalog bewertet nach Kilometern. Geben Sie Kilometer ein oder bewerten Sie manuell.',
  ],
  'valuation.requirements.convertToManual': ['Convert to manual valuation', 'Manuell bewerten'],
  'valuation.requirements.ownersUnknown': ['Not known', 'Unbekannt'],
  'valuation.requirements.tire_data.text': [
    'The tyres lack a tread depth or a price.',
    'Bei den Reifen fehlt eine Profiltiefe oder ein Preis.',
  ],
  'valuation.requirements.tire_data.way': ['Go to the tyres', 'Zu den Reifen'],
  'valuation.requirements.hgv_data.text': [
    'The data of a body are not complete.',
    'Die Angaben zu einem Aufbau sind unvollständig.',
  ],
  'valuation.requirements.hgv_data.way': ['Go to the bodies', 'Zu den Aufbauten'],
  'valuation.requirements.equipment_data.text': [
    'Equipment without a price when new adds nothing to the value. Enter the price with the equipment in the valuation.',
    'Ausstattung ohne Neupreis erhöht den Wert nicht. Den Preis tragen Sie in der Bewertung bei der Ausstattung ein.',
  ],
  'valuation.requirements.equipment_data.way': ['Go to the valuation', 'Zur Bewertung'],
} satisfies Texts
