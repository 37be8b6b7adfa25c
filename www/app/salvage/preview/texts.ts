/*
 * Holds the texts of the preview dialog, each as a pair of English first and German second. The
 * ends of the keys are names from the code: after "salvage.preview.row." comes the name of a row
 * that the controller builds, and several others end in a warning such as "noPhotos" or in a doubt
 * that came with the server's check. Renaming a row or a doubt therefore means renaming its key
 * here, too. Texts and code share no constant for these names, so the two have to be kept in step
 * by hand.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * `satisfies` checks the shape against `Texts` and still keeps the exact keys in the type of the
 * export. The placeholder `{markets}` has to stand in both languages, spelled alike; it is meant
 * for the joined names of a section, so that "CarTV, Regional buyers" reads "To CarTV, Regional
 * buyers".
 */
export default {
  'case.edit.salvage.protocol.modal.title': ['Send this request?', 'Diese Anfrage senden?'],
  'salvage.preview.find': ['Find a value', 'Wert suchen'],
  'salvage.preview.to': ['To {markets}', 'An {markets}'],
  'salvage.preview.noPhotos': ['No photo goes with this request.', 'Diese Anfrage enthält kein Foto.'],
  'salvage.preview.noDamage': [
    'This request does not describe the damage.',
    'Diese Anfrage beschreibt den Schaden nicht.',
  ],
  'salvage.preview.otherModel': [
    'The repair cost was calculated for another vehicle.',
    'Die Reparaturkosten wurden für ein anderes Fahrzeug kalkuliert.',
  ],
  'salvage.preview.outdated': [
    'The calculation was changed after the repair cost was worked out.',
    'Die Kalkulation wurde nach diesen Reparaturkosten geändert.',
  ],
  'salvage.preview.lacksAmounts': [
    'The repair cost lacks the price or the time of at least one part.',
    'In den Reparaturkosten fehlt bei mindestens einem Teil der Preis oder die Zeit.',
  ],
  'salvage.preview.noPaintType': [
    'No paint type is chosen: the paint costs are only an estimate.',
    'Die Lackart fehlt: Die Lackkosten sind nur geschätzt.',
  ],
  'salvage.preview.oldValue': [
    'The vehicle or what is known of it was changed after the valuation.',
    'Das Fahrzeug oder Angaben dazu wurden nach der Bewertung geändert.',
  ],
  'salvage.preview.send': ['Send request', 'Anfrage senden'],
  'salvage.preview.row.recipients': ['E-mail to', 'E-Mail an'],
  'salvage.preview.row.cc': ['Copy to', 'Kopie an'],
  'salvage.preview.row.bcc': ['Blind copy to', 'Blindkopie an'],
  'salvage.preview.row.letter': ['Attached letter', 'Schreiben im Anhang'],
  'salvage.preview.row.valid_until': ['Bids until', 'Gebote bis'],
  'salvage.preview.row.vehicle': ['Vehicle', 'Fahrzeug'],
  'salvage.preview.row.bodies': ['Bodies', 'Aufbauten'],
  'salvage.preview.row.vin': ['VIN', 'FIN'],
  'salvage.preview.row.zav_e_code': ['Vehicle code', 'Fahrzeugcode'],
  'salvage.preview.row.first_registration': ['First registration', 'Erstzulassung'],
  'salvage.preview.row.mileage': ['Mileage', 'Laufleistung'],
  'salvage.preview.row.location_postalcode': ['Postcode', 'Postleitzahl'],
  'salvage.preview.row.location_country': ['Country', 'Land'],
  'salvage.preview.row.replacement_value': ['Replacement value, gross', 'Wiederbeschaffungswert, brutto'],
  'salvage.preview.row.repair_cost': ['Repair cost, gross', 'Reparaturkosten, brutto'],
  'salvage.preview.row.damage_description': ['Damage', 'Schaden'],
  'salvage.preview.row.damage_previous': ['Repaired earlier damage', 'Reparierte Vorschäden'],
  'salvage.preview.row.damage_unrepaired': ['Unrepaired earlier damage', 'Unreparierte Altschäden'],
  'salvage.preview.row.comment': ['Comment', 'Bemerkung'],
  'salvage.preview.row.photos': ['Photos', 'Fotos'],
  'salvage.preview.row.case_no': ['Case number', 'Fallnummer'],
} satisfies Texts
