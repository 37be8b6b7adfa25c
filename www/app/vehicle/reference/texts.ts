/*
 * Supplies the wordings about reference vehicles as a table from message key to a pair of texts,
 * English first and German second. Other code names a text by its key alone, so a key is an
 * agreement between this table and its users, while the wordings can change without touching them.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * `satisfies` checks the entries against `Texts` and still leaves the exact keys in the exported
 * type, which an annotation would replace by those of `Texts`. The key that ends in
 * `UVT.modal.Title` is repeated letter by letter in `constructionTimeOptions` of the UVT
 * identification, so whoever respells it here has to do the same there.
 */
export default {
  'component.shared.VehicleIdentification.SelectContructionTimeModal.Phantom.modal.Title': [
    'Construction time of the phantom vehicle',
    'Bauzeit des Phantomfahrzeugs',
  ],
  'component.shared.VehicleIdentification.SelectContructionTimeModal.UVT.modal.Title': [
    'Construction time of the vehicle and its UVT',
    'Bauzeit von Fahrzeug und UVT',
  ],
  'vehicle.reference.title': ['Reference vehicle', 'Referenzfahrzeug'],
  'vehicle.reference.add': ['Use a reference vehicle', 'Referenzfahrzeug verwenden'],
  'vehicle.reference.needed': [
    'There are no drawings of this vehicle. Choose a similar one to mark the damage on, or enter the positions by hand in the calculation.',
    'Für dieses Fahrzeug gibt es keine Zeichnungen. Wählen Sie ein ähnliches, um den Schaden darauf zu markieren, oder erfassen Sie die Positionen in der Kalkulation von Hand.',
  ],
  'vehicle.reference.optional': [
    'This vehicle has drawings of its own. New calculations would use those of the reference vehicle instead.',
    'Dieses Fahrzeug hat eigene Zeichnungen. Neue Kalkulationen würden stattdessen die des Referenzfahrzeugs verwenden.',
  ],
  'vehicle.reference.inUse': [
    'The damage is marked on the drawings of this vehicle.',
    'Der Schaden wird auf den Zeichnungen dieses Fahrzeugs markiert.',
  ],
  'vehicle.reference.kind': ['Kind', 'Art'],
  'vehicle.reference.phantom': ['Phantom vehicle', 'Phantomfahrzeug'],
  'vehicle.reference.phantomDetail': [
    'Chosen freely, with a construction time of its own',
    'Frei gewählt, mit eigener Bauzeit',
  ],
  'vehicle.reference.uvt': ['UVT vehicle', 'UVT-Fahrzeug'],
  'vehicle.reference.uvtDetail': ['Only model and submodel are chosen', 'Nur Modell und Untertyp werden gewählt'],
  'vehicle.reference.impossible': ['Not available for this vehicle', 'Für dieses Fahrzeug nicht verfügbar'],
  'vehicle.reference.lock': ['Take this reference vehicle', 'Referenzfahrzeug übernehmen'],
  'vehicle.reference.unlock': ['Remove reference vehicle', 'Referenzfahrzeug entfernen'],
  'vehicle.reference.discard': ['No reference vehicle', 'Kein Referenzfahrzeug'],
} satisfies Texts
